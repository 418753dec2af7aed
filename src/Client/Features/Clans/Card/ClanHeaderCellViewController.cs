/*
 * Shows a clan at the top of its pages and, in a row of its own, the facts about it. The header
 * passes the clan to the card, then narrows what can be edited, and draws the background through
 * its own picture view, which OnCreate makes and OnDestroyed disposes. The info row fills its
 * texts and keeps the id for the copy button.
 */
namespace Duskhollow;

/// <summary>The head of the clan's pages: its card on its own picture.</summary>
public sealed class ClanHeaderCellViewController : Component
{
    [FromTemplate] private Image _imgClanBackground = null!;
    [FromTemplate] private Button _btnChangeClanBackground = null!;
    [FromTemplate] private ClanCardViewController _clanCardViewController = null!;

    private AvatarView picture = null!;

    public void SetData(Clan? clan, bool isMyClan, bool isShowBackground)
    {
        if (clan is null)
            return;
        _clanCardViewController.SetData(clan, isShowBackground, isShowClanCurrency: true, isAllowEditBadge: isMyClan);
        // Must follow the card's SetData, which turns picture editing on for every clan it is
        // given.
        if (!isMyClan)
            _clanCardViewController.SetAllowEditAvatar(false);
        ShowBackground(picture, clan);
        // Belonging to the clan isn't enough here: the player must also be one who may decide.
        _btnChangeClanBackground.Object.SetActive(isMyClan && ClanScreens.MayDecide);
    }

    /// <summary>Shows a clan's own picture, or the one that stands for all others.</summary>
    internal static void ShowBackground(AvatarView picture, Clan clan) =>
        picture.Show(ClanWorld.GetClanBackgroundDownloadKey(clan.clanId), clan.currentImage is Constant.CLAN_IMAGE_DEFAULT ? "" : clan.currentImage, "clan_cover");

    protected override void OnCreate()
    {
        picture = new AvatarView(_imgClanBackground);
        // The popup is looked up at the tap; a header outside an InfoClanPopup does nothing.
        _btnChangeClanBackground.Clicked += () => Object.Above<InfoClanPopup>()?.OnUserRequestChangeClanInfo();
    }

    protected override void OnDestroyed() => picture.Dispose();
}

/// <summary>What a clan says about itself, and how one joins it.</summary>
public sealed class ClanInfoRowViewController : Component
{
    [FromTemplate] private Text _txtNickName = null!;
    [FromTemplate] private Text _txtClanType = null!;
    [FromTemplate] private Text _txtRequiredTrophy = null!;
    [FromTemplate] private Text _txtClanId = null!;
    [FromTemplate] private Text _txtClanDesc = null!;
    [FromTemplate] private Button _btnCopyClanId = null!;

    private string clanId = "";

    public void SetData(Clan clan)
    {
        clanId = clan.clanId;
        _txtNickName.Value = PlayerText.AsWritten(clan.nickname);
        // The name of the enum value itself is the key of the translation.
        _txtClanType.Value = Utilities.GetLocalize(clan.clanType.ToString());
        _txtRequiredTrophy.Value = Utilities.FormatNumberWithCommas(clan.requireTrophy);
        _txtClanId.Value = PlayerText.AsWritten(clanId);
        _txtClanDesc.Value = PlayerText.OfClan(clan.description);
    }

    protected override void OnCreate() => _btnCopyClanId.Clicked += () =>
    {
        _btnCopyClanId.Write("text", "Copied");
        Notices.Show("COPIED");
        // Copies the stored id and not the label, whose text has gone through PlayerText.
        Game.Current.Platform.Clipboard = clanId;
    };
}
