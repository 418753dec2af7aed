using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

// Dialogs with fixed titles, buttons and sounds. Titles are keys of the text table.
public partial class PopupManager
{
    private ConfirmPopup? failure;

    /// <summary>Whether the player is just being told of something that went wrong.</summary>
    public bool IsTellingFailure => failure.Exists();

    /// <summary>Closes what tells of it: it isn't true any more.</summary>
    public void StopTellingFailure()
    {
        if (failure is { IsClosing: false } popup && popup.Exists())
            popup.Hide();
    }

    /// <summary>Whether a dialog with these words lies open: it needn't be opened a second time.</summary>
    public static bool IsTelling(string description) => Telling(description).Count > 0;

    /// <summary>Closes the dialogs with these words: they aren't true any more.</summary>
    public static void StopTelling(string description) => Telling(description).ForEach(static popup => popup.Hide());

    private static List<ConfirmPopup> Telling(string description) =>
        UtilityUI.canvasOverlayTf?.Object.FindAll<ConfirmPopup>().FindAll(popup => !popup.IsClosing && popup.Description == description) ?? [];

    /// <summary>Tells the player what went wrong, with a smaller line for the makers.</summary>
    public virtual void ShowPopupGenericError(string errorDescription, string? detailError = null, Action? cbOK = null, bool isAlignCenter = false)
    {
        if (cbOK is null && IsTelling(errorDescription))
            return;
        Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
        {
            failure = popup;
            popup.SetTitle("NOTICE");
            popup.SetDescription(errorDescription, detailError, isAlignCenter);
            popup.EnableOkButton(cbOK);
            popup.DisableCancelButton();
            Play(AUDIOLIST.not_ready);
        });
    }

    /// <summary>Tells the player that something failed without which there is nothing to see. However they close it, it is tried again.</summary>
    public virtual void ShowPopupTryAgain(string errorDescription, Action again) => Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
    {
        popup.SetTitle("NOTICE");
        popup.SetDescription(errorDescription);
        popup.EnableOkButton(null);
        popup.DisableCancelButton();
        popup.CallbackClosePopup += again;
        Play(AUDIOLIST.not_ready);
    });

    /// <summary>Tells the player why they can't go on. OK opens the address, if there is one.</summary>
    public virtual void ShowLocalPopupGenericError(string errorDescription, string redirectUrl = "", Action? cbOK = null, bool isAlignCenter = false)
    {
        // every call that is under way fails for the same reason
        if (IsTelling(errorDescription))
            return;
        Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
        {
            popup.SetTitle("NOTICE");
            popup.SetDescription(errorDescription, isAlignCenter: isAlignCenter);
            popup.EnableOkButton(
                () =>
                {
                    if (redirectUrl != "")
                        OutsideLink.Open(redirectUrl);
                    cbOK?.Invoke();
                },
                isHide: cbOK is null && redirectUrl == "");
            popup.DisableCancelButton();
            Play(AUDIOLIST.not_ready);
        });
    }

    /// <summary>Tells the player something.</summary>
    public virtual void ShowPopupGenericInfo(string infoDes, Action? cbOK = null)
    {
        // who presses the same key again and again is told once
        if (cbOK is null && IsTelling(infoDes))
            return;
        Confirm(Constant.PATH_CONFIRM_POPUP, popup => Tell(popup, infoDes, cbOK));
    }

    /// <summary>Tells the player where something is to be had; OK leads there.</summary>
    public virtual void ShowPopupGoTo(string description, Action cbOK) => Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
    {
        popup.SetTitle("NOTICE");
        popup.SetDescription(description);
        popup.SetAlignmentLeftDes();
        popup.SetOkButtonText(Utilities.GetLocalize("GO_TO"));
        popup.EnableOkButton(cbOK);
        popup.DisableCancelButton();
    });

    /// <summary>The same for a long text: the popup grows with it.</summary>
    public virtual void ShowPopupFlexibleInfo(string infoDes, Action? cbOK = null) => Confirm(Constant.PATH_CONFIRM_FLEXIBLE_POPUP, popup => Tell(popup, infoDes, cbOK));

    /// <summary>Asks the player something; the title is a key of the text table.</summary>
    public virtual void ShowPopupGenericConfirm(string description, Action? cbOK, string titleKey, Action? cbCancel = null) =>
        Confirm(Constant.PATH_CONFIRM_POPUP, popup => Ask(popup, description, cbOK, titleKey, cbCancel));

    /// <summary>The same, and hands out the popup.</summary>
    public ConfirmPopup GetPopupGenericConfirm(string description, Action? cbOK, string titleKey, Action? cbCancel = null)
    {
        var popup = Open<ConfirmPopup>(Constant.PATH_CONFIRM_POPUP);
        Ask(popup, description, cbOK, titleKey, cbCancel);
        return popup;
    }

    /// <summary>The same with room for a long text.</summary>
    public virtual void ShowPopupGenericConfirmBig(string description, Action? cbOK, string titleKey) =>
        Confirm(Constant.PATH_CONFIRM_POPUP_BIG, popup => Ask(popup, description, cbOK, titleKey, null));

    /// <summary>Says that the village is closed. It stays until the game is left.</summary>
    public virtual void ShowPopupMaintaining(string buttonLink) => Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
    {
        popup.SetTitle("SERVER_MAINTENANCE_ALERT");
        popup.SetDescription(Utilities.GetLocalize("SERVER_MAINTENANCE_INFO"));
        popup.EnableOkButton(() => OutsideLink.Open(buttonLink), isHide: false);
        popup.DisableCancelButton();
        popup.DisableCloseButton();
        popup.DisableTapOutCloseButton();
        Play(AUDIOLIST.not_ready);
    });

    /// <summary>Says that this game is too old, and leads to the new one.</summary>
    public virtual void ShowPopupClientUpdate(string buttonLink)
    {
        Open<ForceUpdatePopup>(Constant.PATH_FORCE_UPDATE_POPUP).SetData(buttonLink);
        Play(AUDIOLIST.not_ready);
    }

    /// <summary>Tells a player until when and why their account is banned.</summary>
    public virtual void ShowPopupBanInfo(IReadOnlyDictionary<string, string> dictLocalized)
    {
        // every call that is under way is refused for the same reason
        if (UtilityUI.canvasOverlayTf?.Object.Find<BanNoticePopup>() is { IsClosing: false })
            return;
        Open<BanNoticePopup>(Constant.PATH_BAN_NOTICE_POPUP).SetData(dictLocalized);
        Play(AUDIOLIST.not_ready);
    }

    /// <summary>Asks whether the player comes along into a friend's room.</summary>
    public virtual void ShowPlayInvitationPopup(CustomGameRoomSystem.LobbyInvitation invitation, Action? cbSuccess, Action? cbFailed) => Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
    {
        popup.SetTitle(invitation.MessageData.GetValueOrDefault("Title", "NOTICE"));
        popup.SetDescription(invitation.MessageData.GetValueOrDefault("Message", ""));
        popup.EnableOkButton(cbSuccess);
        popup.EnableCancelButton(cbFailed);
        popup.DisableTapOutCloseButton();
    });

    /// <summary>Shows a text that goes away by itself.</summary>
    /// <param name="parentTransform">Where it hangs; over everything by default.</param>
    public virtual void ShowNotice(Box? parentTransform, string des, float seconds) => Notice(Constant.PATH_NOTICE_POPUP, parentTransform, des, seconds);

    /// <summary>Lets a text go before its time.</summary>
    public void HideNotice(string des) => Standing(UtilityUI.canvasOverlayTf, des)?.UnloadSceneObject();

    /// <summary>The same in the colours of an event.</summary>
    public virtual void ShowEventNotice(Box? parentTransform, string des, float seconds) => Notice(Constant.PATH_EVENT_NOTICE_POPUP, parentTransform, des, seconds);

    /// <summary>Nothing is noticed meanwhile; dialogs still open.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>How far from above, and from the middle, notices appear where something stands that they mustn't cover; null for the usual place.</summary>
    public Func<(float Top, float X)>? NoticePlace { get; set; }

    /// <summary>News at the top of the screen; notices appear below it.</summary>
    public SKRect? Banner { get; set; }

    /// <summary>Where something is being said on the screen; notices stand below it.</summary>
    public Func<IEnumerable<SKRect>>? Words { get; set; }

    /// <summary>Somebody says something, or there is news, where notices may stand already.</summary>
    public void MakeRoomFor(SKRect words)
    {
        if (!NoticePopup.Spares(words))
            return;
        var above = new List<SKRect> { words };
        foreach (var notice in NoticesIn(UtilityUI.canvasOverlayTf).OrderBy(static notice => notice.Box.Frame.Top))
        {
            above.ForEach(notice.StandBelow);
            Game.Current.LayoutNow();
            above.Add(notice.Box.Frame);
        }
    }

    /// <summary>Whether a notice lies over a part of it.</summary>
    public bool IsCovered(Box thing) => NoticesIn(UtilityUI.canvasOverlayTf).Any(notice => notice.Box.Frame.IntersectsWith(SKRect.Create(thing.ToScreen(default), thing.Size)));

    /// <summary>The party beside a match; notices leave it in sight.</summary>
    public Box? PartyBar { get; set; }

    // whoever can't follow a link here may do so elsewhere; the address can be long, and its beginning tells enough
    private void OnLinkNotOpened(LinkNotOpenedSignal signal)
    {
        var isMail = signal.link.Scheme == Uri.UriSchemeMailto;
        var address = isMail ? $"{signal.link.UserInfo}@{signal.link.Host}" : signal.link.GetLeftPart(UriPartial.Path);
        Game.Current.Platform.Clipboard = isMail ? address : signal.link.AbsoluteUri;
        ShowLocalPopupGenericError(Utilities.GetLocalizeParameter(Utilities.GetLocalize(isMail ? "NO_MAIL_PROGRAM" : "NO_BROWSER"), address));
    }

    private void Tell(ConfirmPopup popup, string infoDes, Action? cbOK)
    {
        popup.SetTitle("NOTICE");
        popup.SetDescription(infoDes);
        popup.SetAlignmentLeftDes();
        popup.EnableOkButton(cbOK);
        if (cbOK is not null)
            popup.SetEventCloseButton(cbOK);
        popup.DisableCancelButton();
        Play(AUDIOLIST.btn_tap);
    }

    private static void Ask(ConfirmPopup popup, string description, Action? cbOK, string titleKey, Action? cbCancel)
    {
        popup.SetTitle(Utilities.GetLocalize(titleKey));
        popup.SetDescription(description);
        popup.EnableOkButton(cbOK);
        popup.EnableCancelButton(cbCancel);

        // where nothing hangs on the answer there is nothing to cancel
        if (cbOK is null && cbCancel is null)
            popup.DisableCancelButton();
    }

    private void Confirm(string key, Action<ConfirmPopup> fill)
    {
        try
        {
            fill(Open<ConfirmPopup>(key));
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{key} can't be shown: {error.Message}");
        }
    }

    private static IEnumerable<NoticePopup> NoticesIn(Box? parent) => parent?.Object.Children.Select(static child => child.Get<NoticePopup>()).OfType<NoticePopup>() ?? [];

    private static NoticePopup? Standing(Box? parent, string des) => NoticesIn(parent).FirstOrDefault(notice => notice.Says(des));

    private void Notice(string key, Box? parent, string des, float seconds)
    {
        if (IsQuiet)
            return;
        if (Standing(parent ?? UtilityUI.canvasOverlayTf, des) is { } same)
        {
            // who does the same again reads the same again
            same.Stay(seconds);
            return;
        }

        try
        {
            var popup = Open<NoticePopup>(key, parent);
            var place = NoticePlace?.Invoke();
            if ((popup.Below(Banner) ?? place?.Top) is { } top)
                popup.Box.Write("top", top.ToString(CultureInfo.InvariantCulture));
            if (place is { X: var x })
                popup.Box.Write("x", x.ToString(CultureInfo.InvariantCulture));
            popup.Box.SetState("slim", place is not null);
            popup.Box.SetState("broad", place is not null && Game.Current.Root.Box!.Has("wide"));
            popup.Init(des, seconds);
            if (PartyBar is { Object.Active: true } bar)
                popup.Spare(bar);
            foreach (var said in Words?.Invoke().Where(NoticePopup.Spares).OrderBy(static words => words.Top) ?? Enumerable.Empty<SKRect>())
                popup.StandBelow(said);
            popup.SpareHeadings();
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{key} can't be shown: {error.Message}");
        }
    }
}
