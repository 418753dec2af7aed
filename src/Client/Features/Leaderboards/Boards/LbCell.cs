/*
 * Draws one row of a board from an entry and opens the matching page when its button is clicked.
 * SetData keeps the entry and the board, and ViewInfoPlayer reads them at the click, so a row
 * filled anew opens its new entry. LbTab.Clan is the only board treated apart: clans have their
 * prefix cut off, show no VIP level and open the clan page.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A place on a board: a player or a clan.</summary>
public sealed class LbCell : Component
{
    private const int Podium = 3;

    [FromTemplate] private Text _rankTxt = null!;
    [FromTemplate] private Text _nameTxt = null!;
    [FromTemplate] private Text _scoreTxt = null!;
    [FromTemplate] private Image _scoreImg = null!;
    [FromTemplate] private Image _topImg = null!;
    [FromTemplate] private SceneObject _vipImg = null!;
    [FromTemplate] private Text _vipTxt = null!;
    [FromTemplate] private Button _infoPlayerBtn = null!;

    private PlayerLb? _playerLb;
    private LbTab _lbTab;

    /// <summary>How a clan is called. Boards put a word before its name.</summary>
    public static string ClanName(string displayName) => PlayerText.AsWritten(displayName.Replace($"{LbTab.Clan}_", ""));

    /// <summary>Opens the page of a clan on a board.</summary>
    public static void ViewInfoClan(PlayerLb? clan)
    {
        // A null entry and an empty id both end here without a popup.
        if (clan?.OriginalData?.PlayFabId is { Length: > 0 } id)
            Popups.ShowPopupClanInfo(id, false, null);
    }

    /// <param name="iconRank">The sign of what the board counts.</param>
    public void SetData(PlayerLb? playerLb, string iconRank, LbTab lbTab)
    {
        (_playerLb, _lbTab) = (playerLb, lbTab);
        // Without an entry the old texts stay, but _playerLb is already replaced, so a click no
        // longer opens the former one.
        if (playerLb?.OriginalData is not { } entry)
            return;
        var place = entry.Position + 1;
        _rankTxt.Value = place.ToString(CultureInfo.InvariantCulture);
        _scoreTxt.Value = entry.StatValue.ToString("N0", CultureInfo.CurrentCulture);
        _scoreImg.Sprite = iconRank;
        _nameTxt.Value = lbTab == LbTab.Clan ? ClanName(entry.DisplayName) : PlayerText.AsWritten(BadWordFilterManager.FilterBadWords(entry.DisplayName));
        var vip = lbTab == LbTab.Clan ? 0 : TopPlayerCell.VipLevelOf(entry);
        _vipImg.SetActive(vip > 0);
        _vipTxt.Value = vip.ToString(CultureInfo.InvariantCulture);
        // Places 1 to 3 swap the number for a medal: Position 0 shows top_1, Position 3 shows the
        // text 4.
        var hasMedal = place is > 0 and <= Podium;
        _rankTxt.Object.SetActive(!hasMedal);
        _topImg.Object.SetActive(hasMedal);
        if (hasMedal)
            _topImg.Sprite = Assets.GetIcon($"top_{place}");
    }

    protected override void OnCreate() => _infoPlayerBtn.Clicked += ViewInfoPlayer;

    private void ViewInfoPlayer()
    {
        if (_lbTab == LbTab.Clan)
            ViewInfoClan(_playerLb);
        else if (_playerLb?.OriginalData is { PlayFabId.Length: > 0 } player)
            ViewInfoPlayerPopup.Open(player.PlayFabId);
    }
}
