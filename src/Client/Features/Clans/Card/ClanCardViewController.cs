/*
 * Fills one card from either of two sources: a full Clan, or the shorter clan data in a player's
 * profile. Both SetData overloads store the clan's id, then pass their values to the same private
 * setters for texts, picture, badges and tags. They differ in what they switch on: the first shows
 * the points panel and hides the info button, the second hides the points and never allows
 * editing. The stored id later serves the download key, the log and both tap handlers. OnCreate
 * must have run before either SetData, because it makes the picture view that they use.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Who a clan is: on its tab, in its popup and on the profiles of its members.</summary>
public sealed class ClanCardViewController : Component
{
    private const string TAG = "ClanCardViewController";
    /// <summary>
    /// Compared with a rank counted from 0, so 8 stands for the ninth place.
    /// </summary>
    private const int LastRankShown = 8;

    /// <summary>The badges of the level and of the roles stand before the earned ones.</summary>
    private const int FirstEarnedBadge = 4;

    [FromTemplate] private Image imgBg = null!;
    [FromTemplate] private Button btnClanInfo = null!;
    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Box rtAvatar = null!;
    [FromTemplate] private Button btnChangeAvatar = null!;
    [FromTemplate] private SceneObject goChangeAvatarIcon = null!;
    [FromTemplate] private Text txtClanName = null!;
    [FromTemplate] private Box rtClanBadge = null!;
    [FromTemplate] private ClanBagdeController levelBadge = null!;
    [FromTemplate] private SceneObject goClanLeaderBadge = null!;
    [FromTemplate] private SceneObject goClanElderBadge = null!;
    [FromTemplate] private SceneObject goClanMemberBadge = null!;
    [FromTemplate] private Box rtClanTag = null!;
    [FromTemplate] private SceneObject goClanPoints = null!;
    [FromTemplate] private Text txtClanActivePoint = null!;
    [FromTemplate] private Text txtClanTrophy = null!;
    [FromTemplate] private Text txtClanGem = null!;
    [FromTemplate] private SceneObject goClanRank = null!;
    [FromTemplate] private Image imgClanRank = null!;
    [FromTemplate] private Text txtClanRank = null!;

    private AvatarView picture = null!;
    private string clanId = "";

    /// <summary>Shows a clan whose papers are known.</summary>
    /// <param name="isAllowEditBadge">Whether the words on its badges can be changed from here.</param>
    public void SetData(Clan? clan, bool isShowBg, bool isShowClanCurrency, bool isAllowEditBadge)
    {
        // Without a clan the card keeps whatever it showed before, its id included.
        if (clan is null)
            return;
        imgBg.Object.SetActive(isShowBg);
        btnClanInfo.Object.SetActive(false);
        goClanPoints.SetActive(true);
        // Has to come before SetAvatar, which builds the download key from this field; set later,
        // the key would belong to the clan shown before.
        clanId = clan.clanId;
        SetClanInfo(clan.clanName, clan.clanActivePoint, clan.gemFund, clan.clanTrophy, clan.rank, isShowClanCurrency);
        // Picture editing is switched on here for any clan, so a caller that shows somebody else's
        // must call SetAllowEditAvatar(false) afterwards.
        SetAvatar(clan.clanAvatar.currentAvatar, clan.currentFrame, isEnableChangeAvatar: true);
        SetClanBadge(clan.level, ClanRole.None, clan.lsClanBadge, isAllowEditBadge);
        SetClanTag(clan.lsCurrentTag);
    }

    /// <summary>Shows a player's clan, as their profile tells it.</summary>
    /// <param name="isAllowOpenClanInfo">Whether a tap leads to the clan's page.</param>
    public void SetData(PlayfabPlayerClanData playerClanData, bool isShowBg, bool isAllowOpenClanInfo)
    {
        btnClanInfo.Object.SetActive(isAllowOpenClanInfo);
        goClanPoints.SetActive(false);
        imgBg.Object.SetActive(isShowBg);
        clanId = playerClanData.clanId;
        // The profile data is given no points, gems or trophies here; the zeros are written to
        // texts that the last argument hides.
        SetClanInfo(playerClanData.clanName, 0, 0, 0, playerClanData.clanRankInWeek, false);
        SetAvatar(playerClanData.clanAvatar, playerClanData.clanFrame, isEnableChangeAvatar: false);
        SetClanBadge(playerClanData.level, playerClanData.roleName, playerClanData.lsClanBadge, false);
        SetClanTag(playerClanData.lsClanTag);
    }

    /// <summary>Whether the clan's picture can be changed from here.</summary>
    public void SetAllowEditAvatar(bool isEnable)
    {
        btnChangeAvatar.Object.SetActive(isEnable);
        goChangeAvatarIcon.SetActive(isEnable);
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(imgAvatar);
        btnChangeAvatar.Clicked += BtnChangeAvatar_OnClicked;
        btnClanInfo.Clicked += BtnClanInfo_OnClicked;
    }

    protected override void OnDestroyed() => picture.Dispose();

    /// <param name="rank">Last week's place, counted from 0.</param>
    private void SetClanInfo(string name, int activePoint, int clanGem, int clanTrophy, int rank, bool isShowClanCurrency)
    {
        txtClanName.Value = PlayerText.AsWritten(name);
        // The three numbers are written even when hidden, so a reused card doesn't keep those of
        // another clan.
        foreach (var (text, number) in new[] { (txtClanActivePoint, activePoint), (txtClanTrophy, clanTrophy), (txtClanGem, clanGem) })
        {
            text.Value = Utilities.FormatNumberWithCommas(number);
            text.Object.SetActive(isShowClanCurrency);
        }

        // Ranks 0 to 8 are shown as places 1 to 9; a negative rank, or one above 8, hides the
        // whole sign.
        goClanRank.SetActive(rank is >= 0 and <= LastRankShown);
        // The first three places have a picture each and the rest share the fourth: rank 0 gives
        // bg_rank_top1, rank 3 and rank 8 both give bg_rank_top4. The lower bound keeps the name
        // valid for a negative rank, though the sign is hidden then.
        imgClanRank.Sprite = Assets.GetIcon(string.Create(CultureInfo.InvariantCulture, $"bg_rank_top{Math.Clamp(rank + 1, 1, 4)}"));
        txtClanRank.Value = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("CLAN_RANK_LAST_WEEK")} {rank + 1}");
    }

    private void SetAvatar(string avatarPath, string framePath, bool isEnableChangeAvatar)
    {
        // An empty path means that no picture was chosen, and the default one takes its place.
        picture.Show(ClanWorld.GetClanAvatarDownloadKey(clanId), avatarPath == "" ? Constant.CLAN_AVATAR_DEFAULT : avatarPath, Constant.CLAN_AVATAR_DEFAULT);
        SetAllowEditAvatar(isEnableChangeAvatar);
        // The old frame goes first, or each new SetData would lay another frame over it.
        rtAvatar.Object.DestroyChildren();
        var frame = Assets.LoadSkinPrefab((framePath == "" ? Constant.PATH_DEFAULT_CLAN_FRAME : framePath).ToLowerInvariant(), rtAvatar.Object);

        // others would go with the page that is left
        if (frame?.Get<FrameController>() is { } controller)
            controller.IsProfile = true;
    }

    private void SetClanBadge(int clanLevel, ClanRole playerClanRole, List<ClanBadge> badges, bool allowEditBadgeDescription)
    {
        // The level badge has no id and isn't a custom one, so a tap on it changes nothing.
        levelBadge.SetData(string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("LEVEL")} {clanLevel}"), "", false, false);
        // At most one of the three role badges is lit; ClanRole.None, which the clan's own view
        // passes, lights none.
        goClanLeaderBadge.SetActive(playerClanRole == ClanRole.Leader);
        goClanElderBadge.SetActive(playerClanRole == ClanRole.Elder);
        goClanMemberBadge.SetActive(playerClanRole == ClanRole.Member);
        // Only the earned badges are cleared, since the loop below makes them anew; the fixed ones
        // before them are fields of this card and must survive.
        rtClanBadge.Object.DestroyChildren(FirstEarnedBadge);
        foreach (var badge in badges)
            if (Assets.LoadSkinPrefab(badge.badgeId, rtClanBadge.Object) is { } made)
                made.Get<ClanBagdeController>()?.SetData(badge.badgeDescription, badge.badgeId, true, allowEditBadgeDescription);
            else
                Log.Error(TAG, $"SetClanBadge: failed clanId={clanId} clanBadgePath={badge.badgeId}");
    }

    private void SetClanTag(List<string> tagPaths)
    {
        // An empty list hides the whole row, while tags of an earlier clan are still removed
        // below.
        rtClanTag.Object.SetActive(tagPaths.Count > 0);
        rtClanTag.Object.DestroyChildren();
        foreach (var path in tagPaths)
        {
            // A tag that can't be loaded, or has no box, is skipped and the others still appear.
            if (Assets.LoadSkinPrefab(path, rtClanTag.Object) is not { Box: { } tag })
                continue;

            // side by side, not one on the other
            tag.Write("inset", "");
            (tag.Width, tag.Height) = (190, 42);
        }
    }

    private void BtnChangeAvatar_OnClicked()
    {
        var world = ClanScreens.World;
        // The button can be showing on a clan that isn't the player's own; a tap there ends
        // silently.
        if (clanId != world.MyClanId || world.clanInfo is not { } clan)
            return;
        // Level comes before role, so a plain member of a clan below the level is told about the
        // level and not about the role.
        if (clan.level < ClanScreens.Setting.unlockChangeAvatarLevel)
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("CLAN_CHANGE_AVATAR_LEVEL_NOT_ENOUGH"), $"{ClanScreens.Setting.unlockChangeAvatarLevel}"));
        else if (!ClanScreens.MayDecide)
            Notices.Show("CLAN_CHANGE_AVATAR_ROLE_NOT_VALID");
        else
            Popups.ShowPopup<ClanChangeAvatarPopup>(UtilityUI.canvasOverlayTf!);
    }

    private void BtnClanInfo_OnClicked()
    {
        // During a game the tap does nothing, so the clan's page doesn't open over it.
        if (Screens.IsSceneGame())
            return;
        Popups.ShowPopup<InfoClanPopup>(Constant.PATH_INFO_CLAN_V2_POPUP, UtilityUI.LowPopupContainerTf!).SetData(clanId, null, null, null, null, null, isShowInfoOnly: true);
    }
}
