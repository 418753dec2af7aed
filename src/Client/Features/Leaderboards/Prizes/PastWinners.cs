namespace Duskhollow;

/// <summary>Reads who has won the earlier periods of boards, each of them once.</summary>
internal sealed class PastWinners
{
    private const string TAG = "PastWinners";
    private const int Winners = 3;

    private readonly Dictionary<(string Name, int Version), (List<PlayerLb?> Top, PlayerLb? Own)> known = [];

    /// <summary>The first ones and the player's own place. What can't be read counts as empty, and is asked for again the next time.</summary>
    public async Task<(List<PlayerLb?> Top, PlayerLb? Own)> Read(string name, int version)
    {
        if (version < 1)
            return ([], null);
        if (known.TryGetValue((name, version), out var board))
            return board;
        try
        {
            var top = await LeaderboardUtil.GetListLeaderboard(Playfab, name, Winners, false, version, 0);
            var own = (await Playfab.PlayerService.GetLeaderboardAroundPlayer(1, name, version))?.LbPlayer;
            if (top is null)
                return ([], null);
            return known[(name, version)] = (top, own?.OriginalData is { StatValue: not 0 } ? own : null);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"Load data of {name} failed with exception: {error.Message}");
            return ([], null);
        }
    }
}
