/*
 * Ranks the accepted friends and the player by one of four point counts, worked out on the client.
 * GetData collects the entries, and LoadScroll ranks them again for each tab, so a change of tab
 * needs no request. The friends come from FriendManager, and only the player's own points are
 * asked from the service. If those are missing while the connection is lost, the friends are shown
 * first and the whole read runs again once it is back.
 */
namespace Duskhollow;

/// <summary>Ranks the player among their friends.</summary>
public sealed class FriendLeaderboardPopup : BasePopup, IReadsAgain
{
    /// <summary>
    /// The boards that can be ranked here; Rank throws for an LbTab without an entry, such as Clan,
    /// as soon as there is a player to look at.
    /// </summary>
    private static readonly Dictionary<LbTab, Func<AdditionalData, int>> values = new()
    {
        [LbTab.PlayRanked] = static data => data.Trophy,
        [LbTab.Rich] = static data => data.Rich,
        [LbTab.Attractive] = static data => data.Attractive,
        [LbTab.IntimatePoint] = static data => data.IntimatePoint,
    };

    [FromTemplate] private Tab _rankBtn = null!;
    [FromTemplate] private Tab _richBtn = null!;
    [FromTemplate] private Tab _attracticeBtn = null!;
    [FromTemplate] private Tab _btnIntimatePoint = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private List _scrollView = null!;
    [FromTemplate] private Pattern<LbCell> lbCell = null!;
    [FromTemplate] private string[] iconRanks = null!;
    [FromTemplate] private LbCell _myRankCell = null!;
    [FromTemplate] private SceneObject _noRanking = null!;

    private List<PlayerLb> _lsPlayerLb = [];
    private PlayerLb? _myData;
    private LbTab _lbTab = LbTab.Attractive;

    /// <summary>By what the friends are ranked.</summary>
    public LbTab lbTab
    {
        get => _lbTab;
        set
        {
            _lbTab = value;
            // Back to the top before the rows change, so a new board starts at its best place.
            _scrollView.ScrollPosition = 0;
            LoadScroll();
        }
    }

    /// <summary>Everybody with at least one point, the best first. Equal ones keep their order.</summary>
    public static List<PlayerLb> Rank(IEnumerable<PlayerLb> players, LbTab board)
    {
        // Points of 5, 0, 9 and 5 give 9 at Position 0 and the two fives at 1 and 2: zero is
        // dropped and equals don't share a place. Position counts from 0, as LbCell adds 1. New
        // objects are made, so the entries in _lsPlayerLb stay as they are for the next board.
        var places = players.Where(player => values[board](player.AdditionalData!) > 0).OrderByDescending(player => values[board](player.AdditionalData!))
            .Select((player, place) => new PlayerLb
            {
                OriginalData = new() { DisplayName = player.OriginalData!.DisplayName, PlayFabId = player.OriginalData.PlayFabId, Position = place, StatValue = values[board](player.AdditionalData!) },
                AdditionalData = player.AdditionalData,
            });
        return [.. places];
    }

    public void ReadAgain() => GetData();

    protected override void OnCreate()
    {
        base.OnCreate();
        _noRanking.SetActive(false);
        (Tab, LbTab)[] tabs = [(_rankBtn, LbTab.PlayRanked), (_richBtn, LbTab.Rich), (_attracticeBtn, LbTab.Attractive), (_btnIntimatePoint, LbTab.IntimatePoint)];
        foreach (var (tab, board) in tabs)
            tab.Clicked += () => lbTab = board;
        _btnInfo.Clicked += BtnInfo_OnClicked;
    }

    protected override void OnFirstFrame() => GetData();

    private async void GetData()
    {
        _goLoading.SetActive(true);
        _scrollView.Object.SetActive(false);
        _myRankCell.Object.SetActive(false);
        _myData = await this.Still(GetMyData());
        _lsPlayerLb = [.. _gameInstaller.GetManager<FriendManager>().LsAcceptedFriend.Select(static friend => Entry(
            friend.Info.FriendPlayFabId, friend.Info.TitleDisplayName,
            new() { Trophy = friend.Trophy, Rich = friend.Rich, Attractive = friend.Attractive, IntimatePoint = friend.IntimatePoint }))];
        // Without own points the friends are ranked alone.
        if (_myData is not null)
            _lsPlayerLb.Add(_myData);
        _goLoading.SetActive(false);
        _scrollView.Object.SetActive(true);
        LoadScroll();

        // the friends are known, so the list itself doesn't ask again
        if (_myData is null && HttpTransport.IsLost)
            Start(async routine =>
            {
                // Starts over from the loading sign once the connection is back; if it is lost
                // again during that read, the next GetData waits in the same way.
                await routine.Until(static () => !HttpTransport.IsLost);
                GetData();
            });
    }

    /// <summary>
    /// Null when no mastery points could be read; LoadScroll then shows neither the own row nor the
    /// notice for unranked players.
    /// </summary>
    private async Task<PlayerLb?> GetMyData()
    {
        var me = Admin.playerData;
        var service = Playfab.PlayerService;
        var record = service.GetPlayfabPlayerDataFromCombinedInfo((await service.GetUserCombinedData(me.playerId, true, true, true))?.InfoResultPayload);
        return record?.masteryPoint is { } points
            ? Entry(me.playerId, me.displayName, new() { Trophy = points.TotalTrophy, Rich = points.TotalRichPoint, Attractive = points.TotalAttractivePoint })
            : null;
    }

    private static PlayerLb Entry(string id, string name, AdditionalData points) => new() { OriginalData = new() { PlayFabId = id, DisplayName = name }, AdditionalData = points };

    private void LoadScroll()
    {
        var places = Rank(_lsPlayerLb, _lbTab);
        // iconRanks has to stand in the order of LbTab, as the board's number picks the sign.
        var icon = iconRanks[(int)_lbTab];
        _scrollView.Show(places, (row, place) => row.SetData(place, icon, _lbTab), lbCell);
        var own = places.Find(place => place.OriginalData!.PlayFabId == _myData?.OriginalData?.PlayFabId);

        // of whom nothing could be read, nothing is said
        _noRanking.SetActive(own is null && _myData is not null);
        _myRankCell.Object.SetActive(own is not null);
        // LbCell only tells clans from the rest, and the icon already says which board it is, so
        // PlayRanked does for all four.
        if (own is not null)
            _myRankCell.SetData(own, icon, LbTab.PlayRanked);
    }

    private void BtnInfo_OnClicked() =>
        Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(false, "NOTICE", Utilities.GetLocalize("friend_leaderboard_info"));
}
