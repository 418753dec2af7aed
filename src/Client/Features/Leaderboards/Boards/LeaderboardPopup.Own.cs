/*
 * Finds the player's own place for the board on show and the period numbers that the history
 * needs. LoadMyRank looks in the page already read and turns to ReadOwnPlace only if the player
 * isn't on it; ReadOwnPlace keeps each answer by the board's name and notes its version. The
 * history button goes through ReadOwnPlace too, so that _dictVersion is filled before the panel is
 * drawn.
 */
namespace Duskhollow;

// The player's own place, and with it the number of each board's period.
public sealed partial class LeaderboardPopup
{
    [FromTemplate] private SceneObject _loadingMyRankObj = null!;
    [FromTemplate] private LbCell _myRankCell = null!;
    [FromTemplate] private SceneObject _noRanking = null!;

    // a null place: not on that board
    private readonly Dictionary<string, PlayerLb?> dictMyRankLb = [];
    private readonly Dictionary<string, int> _dictVersion = [];
    private readonly Latest historyLoad = new();

    private async void LoadMyRank(string name)
    {
        var me = Admin.playerData.playerId;
        var own = known.GetValueOrDefault(name)?.Find(place => place?.OriginalData?.PlayFabId == me);
        if (own is null)
        {
            _loadingMyRankObj.SetActive(!dictMyRankLb.ContainsKey(name));
            _myRankCell.Object.SetActive(false);
            _noRanking.SetActive(false);
            own = await ReadOwnPlace(name);
        }

        // During the wait the popup may have closed or another board been chosen, whose own call
        // then draws the row.
        if (!this.Exists() || name != LeaderboardUtil.NameOf(_lbTab, _lbTabSub))
            return;
        _loadingMyRankObj.SetActive(false);
        // A score of 0 counts as not ranked, even with an entry.
        var isRanked = own?.OriginalData is { StatValue: not 0 };
        _noRanking.SetActive(!isRanked);
        _myRankCell.Object.SetActive(isRanked);
        if (isRanked)
            _myRankCell.SetData(own, GetIconRank(), _lbTab == LbTab.Clan ? LbTab.Clan : LbTab.PlayRanked);
    }

    private async Task<PlayerLb?> ReadOwnPlace(string name)
    {
        if (dictMyRankLb.TryGetValue(name, out var known))
            return known;
        // A null answer isn't kept, so the next call asks again; an answer without a place is kept
        // as null and isn't asked for again until ReadAnew clears it.
        if (await Playfab.PlayerService.GetLeaderboardAroundPlayer(1, name, -1) is not { } answer)
            return null;
        _dictVersion[name] = answer.Version;
        return dictMyRankLb[name] = answer.LbPlayer;
    }

    private async void LbHistoryBtn_OnClicked()
    {
        if (IsWithoutRewards())
            return;
        var (mine, board) = (historyLoad.Next(), _lbTab);
        Utilities.FadeInPanel(_lbHistory.Object, FadeSeconds);

        // the periods before the present ones are known by their numbers
        await Task.WhenAll(new[] { LbTabSub.day, LbTabSub.week, LbTabSub.month }.Select(period => ReadOwnPlace(LeaderboardUtil.NameOf(board, period))));
        if (!mine.IsOver && this.Exists() && _lbHistory.Object.Active)
            _lbHistory.SetData(board, GlobalData.Get<LeaderboardRewardConfig>() ?? new(), _dictVersion);
    }
}
