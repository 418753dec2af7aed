/*
 * Draws the summary of one clan and offers buttons to the pages of the player's own clan. SetData
 * copies the clan into the texts, images and bar, taking either the clan it was given or the one
 * in `ClanScreens.World`. OnCreate makes the picture, connects the buttons and asks to be told of
 * changes to the clan, upon which SetData runs again with the same choice. It must have run before
 * SetData, which uses the picture.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A clan at a glance, with the ways to the other pages of the player's own.</summary>
public sealed class InfoClanRow : Component
{
    [FromTemplate] private Image clanLevelImg = null!;
    [FromTemplate] private Image badgeImg = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Text gemTxt = null!;
    [FromTemplate] private Text _txtNickname = null!;
    [FromTemplate] private Text trophyTxt = null!;
    [FromTemplate] private Text levelTxt = null!;
    [FromTemplate] private Text expProcessTxt = null!;
    [FromTemplate] private Text typeClanTxt = null!;
    [FromTemplate] private Text requireTrophyTxt = null!;
    [FromTemplate] private Text clanIdTxt = null!;
    [FromTemplate] private Text rankTxt = null!;
    [FromTemplate] private Bar expSlider = null!;
    [FromTemplate] private Button _editBtn = null!;
    [FromTemplate] private Button _ledger = null!;
    [FromTemplate] private Button _quest = null!;
    [FromTemplate] private Button _infoLevelBtn = null!;
    [FromTemplate] private Button _shop = null!;
    [FromTemplate] private Button copyBtn = null!;

    private AvatarView picture = null!;
    /// <summary>
    /// Remembered so that a change notice redraws the same clan; null stands for the player's own,
    /// which is looked up again at each SetData.
    /// </summary>
    private Clan? other;

    /// <param name="other">Another clan than the player's own.</param>
    public void SetData(Clan? other = null)
    {
        this.other = other;
        // With no clan to show, the row keeps what it showed before.
        if ((other ?? ClanScreens.World.clanInfo) is not { } clan)
            return;
        clanLevelImg.Sprite = badgeImg.Sprite = Assets.GetIcon(clan.clanBadge);
        nameTxt.Value = PlayerText.AsWritten(BadWordFilterManager.FilterBadWords(clan.clanName));
        desTxt.Value = PlayerText.OfClan(BadWordFilterManager.FilterBadWords(clan.description));
        _txtNickname.Value = PlayerText.AsWritten(clan.nickname);
        trophyTxt.Value = Utilities.FormatNumberWithCommas(clan.clanTrophy);
        requireTrophyTxt.Value = Utilities.FormatNumberWithCommas(clan.requireTrophy);
        gemTxt.Value = Utilities.FormatNumberWithCommas(clan.gemFund);
        levelTxt.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {clan.level}");

        // last week's place is counted from 0
        rankTxt.Object.Parent!.SetActive(clan.rank >= 0);
        // A rank of 0 reads "# 1". Below 0 there is no place to show, and the parent hidden above
        // takes this text with it.
        rankTxt.Value = string.Create(CultureInfo.InvariantCulture, $"# {clan.rank + 1}");
        expProcessTxt.Value = $"{clan.exp:N0}/{clan.nextLevel:N0}";
        // An exp of 150 with a `nextLevel` of 200 fills the bar to 0.75, and more than 200 stays
        // at 1. A `nextLevel` of 0 or less would spoil the division, so it shows a full bar.
        expSlider.Value = clan.nextLevel > 0 ? Math.Min(1, (float)clan.exp / clan.nextLevel) : 1;
        typeClanTxt.Value = Utilities.GetLocalize(clan.clanType.ToString());
        clanIdTxt.Value = clan.clanId;
        // Both conditions matter: the player may lead a clan and still be looking at another one
        // here.
        _editBtn.Object.SetActive(other is null && ClanScreens.World.roleInClan == ClanRole.Leader);
        // The default image is passed on as an empty name, so that it isn't treated as a picture
        // of the clan's own.
        picture.Show(clan.clanId, clan.currentImage is Constant.CLAN_IMAGE_DEFAULT ? "" : clan.currentImage, "avatar_clan_default");
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(_imgAvatar);
        ClanScreens.World.notifyWhenInfoChange.Add((() => SetData(other), Object));
        // Each pass of the loop has its own `page`, so every button keeps the tab it is paired
        // with.
        foreach (var (button, page) in new[]
                 {
                     (_editBtn, InfoClanPopupTab.GeneralInfo),
                     (_ledger, InfoClanPopupTab.Ledger),
                     (_quest, InfoClanPopupTab.DailyQuest),
                     (_infoLevelBtn, InfoClanPopupTab.LevelInfo),
                     (_shop, InfoClanPopupTab.Shop),
                 })
            button.Clicked += () => Open(page);
        copyBtn.Clicked += () =>
        {
            // Copies the text on show, which is the id of the clan that SetData drew last.
            Game.Current.Platform.Clipboard = clanIdTxt.Value;
            Notices.Show("Copied");
        };
    }

    protected override void OnDestroyed() => picture.Dispose();

    /// <summary>
    /// Opens a page of the player's own clan, even from a row that shows another; a player without
    /// a clan gets a notice instead.
    /// </summary>
    private static void Open(InfoClanPopupTab page)
    {
        if (ClanScreens.World.clanInfo is not { } clan)
        {
            Notices.Show("not_in_clan");
            return;
        }

        var popup = Popups.ShowPopup<InfoClanPopup>(Constant.PATH_INFO_CLAN_V2_POPUP, UtilityUI.canvasOverlayTf!);
        // The popup gets its clan first and is then turned to the page that was asked for.
        popup.SetData(clan.clanId, null, null, null, null, null, isShowInfoOnly: false);
        popup.ShowPage(page);
    }
}
