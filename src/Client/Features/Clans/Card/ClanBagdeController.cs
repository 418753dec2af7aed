namespace Duskhollow;

/// <summary>A badge on a clan's card: its level, or one that it has earned, with a word of its own.</summary>
public sealed class ClanBagdeController : Component
{
    [FromTemplate] private Button btnBadge = null!;
    [FromTemplate] private Text txtInfo = null!;

    private string badgeId = "";
    private bool isCustomBadge;

    /// <param name="isCustomBadge">Whether the clan has earned it.</param>
    /// <param name="isAllowEditDescription">Whether its word can be changed from here.</param>
    public void SetData(string info, string badgeId, bool isCustomBadge, bool isAllowEditDescription)
    {
        txtInfo.Value = PlayerText.AsWritten(info);
        this.badgeId = badgeId;
        this.isCustomBadge = isCustomBadge;

        // what can't be changed lets the card behind it be tapped
        btnBadge.BlocksPointer = isCustomBadge && isAllowEditDescription;
    }

    protected override void OnCreate() => btnBadge.Clicked += BtnChangeDescription_OnClicked;

    private void BtnChangeDescription_OnClicked()
    {
        if (!isCustomBadge)
            return;
        if (!ClanScreens.MayDecide)
        {
            Notices.Show("CLAN_CANNOT_CHANGE_BADGE_DESCRIPTION");
            return;
        }

        Popups.ShowPopup<ClanChangeBadgeDescriptionPopup>(UtilityUI.canvasOverlayTf!).SetData(badgeId, text =>
        {
            if (this.Exists())
                txtInfo.Value = PlayerText.AsWritten(text);
        });
    }
}

/// <summary>Writes another word on a badge of the clan.</summary>
public sealed class ClanChangeBadgeDescriptionPopup : BasePopup
{
    [FromTemplate] private Field ipDescription = null!;
    [FromTemplate] private Button btnOk = null!;

    private Action<string>? onChangeDescriptionSuccess;
    private string badgeId = "";

    /// <param name="onChangeDescriptionSuccess">Gets the new word, once the service has it.</param>
    public void SetData(string badgeId, Action<string> onChangeDescriptionSuccess)
    {
        this.badgeId = badgeId;
        this.onChangeDescriptionSuccess = onChangeDescriptionSuccess;
        ipDescription.Value = ClanScreens.World.clanInfo?.lsClanBadge.Find(badge => badge.badgeId == badgeId)?.badgeDescription ?? "";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ipDescription.Limit = ClanScreens.Setting.clanBadgeDescriptionMaxLength;
        btnOk.Clicked += () => ClanScreens.Wait(Send).Forget();
    }

    private async Task Send()
    {
        var text = ipDescription.Value;
        var setting = ClanScreens.Setting;
        if (text == "")
            return;
        if (text.Length < setting.clanBadgeDescriptionMinLength || text.Length > setting.clanBadgeDescriptionMaxLength)
        {
            Notices.Show(Utilities.GetLocalizeParameter(
                Utilities.GetLocalize("CLAN_BADGE_DESCRIPTION_MAX_LENGTH"),
                $"{setting.clanBadgeDescriptionMaxLength}",
                $"{setting.clanBadgeDescriptionMinLength}"));
            return;
        }

        if (BadWordFilterManager.CheckBadWords(text))
        {
            Notices.Show("bad_word_alert");
            return;
        }

        if (!await ClanScreens.World.ChangeClanBadgeDescription(badgeId, text))
            return;
        onChangeDescriptionSuccess?.Invoke(text);
        if (this.Exists())
            Hide();
    }
}
