/*
 * Shows the player's own clan: its head and card, its news, its voice room and its chat.
 * ClanManager hands in a clan after each successful read, and RefreshUIClan redraws the parts from
 * it, ending with UpdateNewsUI, which also decides where the chat begins. Clicks and the change of
 * language don't use that clan but read the shared ClanScreens.World at that moment. OnCreate must
 * come first, because it makes the background that RefreshUIClan draws on.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The player's clan on its tab: who it is, its news, its voice room and its chat.</summary>
public sealed class MyClanViewController : Component
{
    [FromTemplate] private Box _rtChatView = null!;
    [FromTemplate] private ClanChatViewController clanChatViewController = null!;
    [FromTemplate] private Image _imgClanBackground = null!;
    [FromTemplate] private ClanCardViewController _clanCardViewController = null!;
    [FromTemplate] private Button infoMyClanBtn = null!;
    [FromTemplate] private Text nameMyClanTxt = null!;
    [FromTemplate] private Text trophyClanTxt = null!;
    [FromTemplate] private Text onlineTxt = null!;
    [FromTemplate] private Image badgeMyClanImg = null!;
    [FromTemplate] private SceneObject _goNews = null!;
    [FromTemplate] private Button _btnEditNews = null!;
    [FromTemplate] private Text _txtNews = null!;
    [FromTemplate] private SceneObject _goEmptyNews = null!;
    [FromTemplate(Optional = true)] private float _chatViewTopNormal = 630;
    [FromTemplate(Optional = true)] private float _chatViewTopWhenNoNews = 402;
    /// <summary>
    /// Stays 0 unless the template sets it, and then a closed voice room doesn't move the chat.
    /// </summary>
    [FromTemplate(Optional = true)] private float _voiceHeight;

    private AvatarView background = null!;

    [FromTemplate] public VoiceClanViewController voiceClanViewController { get; private set; } = null!;

    public void LoadUIMyClan(Clan clan) => RefreshUIClan(clan);

    public void RefreshUIClan(Clan? clan)
    {
        // the clan's page may close after the player has left the clan
        if (clan is null || !this.Exists())
            return;
        badgeMyClanImg.Sprite = Assets.GetIcon(clan.clanBadge);
        nameMyClanTxt.Value = PlayerText.AsWritten(clan.clanName);
        trophyClanTxt.Value = clan.clanTrophy.ToString("N0", CultureInfo.CurrentCulture);
        // ClanManager hides this text when it begins to read the clan; here it returns with fresh
        // numbers, such as 12/30.
        SetActiveOnlineTxt(true);
        onlineTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{clan.member}/{clan.maxMember}");
        ClanHeaderCellViewController.ShowBackground(background, clan);
        _clanCardViewController.SetData(ClanScreens.World.clanInfo, isShowBg: true, isShowClanCurrency: true, isAllowEditBadge: true);
        _clanCardViewController.SetAllowEditAvatar(false);
        UpdateNewsUI(clan.clanNews);
    }

    public void RefreshUIMicClan(IReadOnlyList<string>? micInfo) => voiceClanViewController.RefreshUIMicClan(micInfo);

    public void SetActiveOnlineTxt(bool isActive) => onlineTxt.Object.SetActive(isActive);

    /// <summary>Shows the news. Without any, only those who can write some see their place.</summary>
    public void UpdateNewsUI(string news)
    {
        // News of nothing but blanks counts as none.
        var (isThere, mayEdit) = (!string.IsNullOrWhiteSpace(news), ClanScreens.MayDecide);
        // Line breaks become blanks, so "War\nat eight" runs on as "War at eight". The full text
        // with its breaks opens at a tap.
        _txtNews.Value = isThere ? PlayerText.OfClan(news.ReplaceLineEndings(" ")) : "";
        _goEmptyNews.SetActive(!isThere);
        _btnEditNews.Object.SetActive(mayEdit);
        // Those who may edit see the place even when it is empty, for otherwise they couldn't
        // reach the edit button.
        _goNews.SetActive(isThere || mayEdit);

        // seats that nobody can take only stand in the way
        var hasVoice = VoiceClanViewController.IsOpen;
        voiceClanViewController.Object.SetActive(hasVoice);
        // With news and voice the chat begins at 630, without news for a plain reader at 402. If
        // the voice room is closed, its height is taken off: a height of 100 would give 530 and
        // 302.
        var top = (isThere || mayEdit ? _chatViewTopNormal : _chatViewTopWhenNoNews) - (hasVoice ? 0 : _voiceHeight);
        // The value is written as text, so the culture is fixed; the player's own might put a
        // comma in a fraction.
        _rtChatView.Write("top", top.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>The chat follows the clan.</summary>
    public void ReloadChat() => clanChatViewController.ReloadClanChatScroller();

    public void ClearChat() => clanChatViewController.ClearAllChatWhenLeaveClan();

    protected override void OnCreate()
    {
        background = new AvatarView(_imgClanBackground);
        // The trophies are written in the current culture's format, so a new language needs a full
        // redraw.
        this.RegisterListener<OnChangeLanguageSignal>(_ => RefreshUIClan(ClanScreens.World.clanInfo));
        _btnEditNews.Clicked += EditClanNewsClicked;

        // only their beginning has room here
        _goNews.Box!.Tapped += _ =>
        {
            if (ClanScreens.World.clanInfo is { clanNews: { Length: > 0 } news })
                Popups.ShowPopupGenericInfo(PlayerText.AsWritten(news));
        };
        infoMyClanBtn.Clicked += () =>
        {
            if (ClanScreens.World.clanInfo is { } clan)
                Popups.ShowPopupClanInfo(clan.clanId, ClanScreens.World.isJoinedClan, RefreshUIClan);
        };
    }

    protected override void OnDestroyed() => background.Dispose();

    private void EditClanNewsClicked()
    {
        // The button was shown or hidden at the last redraw, and the player's role may have
        // changed since, so the right is checked again at the click.
        if (!ClanScreens.MayDecide)
        {
            Notices.Show("CANNOT_EDIT_CLAN_NEWS");
            return;
        }

        Popups.ShowPopup<ChangeClanNewsPopup>(UtilityUI.canvasOverlayTf!).InitData(ClanScreens.World.clanInfo?.clanNews ?? "", OnChangeClanNewsSuccess);
    }

    private void OnChangeClanNewsSuccess(string news)
    {
        // The shared clan is updated even if the tab has gone, because a tap on the news and the
        // next redraw take the text from there.
        if (ClanScreens.World.clanInfo is { } clan)
            clan.clanNews = news;
        if (this.Exists())
            UpdateNewsUI(news);
    }
}
