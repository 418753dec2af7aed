namespace Duskhollow;

/// <summary>Counts down to the end of the ranked season, and has the next one read when it is due.</summary>
public sealed class RankTimeManager : Component
{
    private const int _maxResetTime = 3;

    /// <summary>Seconds that the service has to begin the next season.</summary>
    private const long _delayCheckNextSeason = 60;

    private Action<Action>? _loadNewDataRankAction;
    private int _timeReset;
    private long _curSeason;
    private long _nextSeason;
    private Routine? _coTime;

    /// <summary>Every second: seconds left in the season, and until the next one is looked for.</summary>
    public event Action<long, long>? OnTimeChange;

    /// <summary>The next season is there.</summary>
    public event Action? NextSeasonAction;

    /// <summary>Counts down to other dates. After some such changes, later ones are ignored; the same dates are no change.</summary>
    /// <param name="curSeason">End of the running season.</param>
    /// <param name="nextSeason">Start of the next one.</param>
    /// <param name="loadNewDataRankAction">Reads the new season, and calls back when it is there.</param>
    public void SetUp(DateTime curSeason, DateTime nextSeason, Action<Action>? loadNewDataRankAction)
    {
        _loadNewDataRankAction = loadNewDataRankAction;
        var (end, start) = (Utilities.GetTimeStampFromDateTime(curSeason), Utilities.GetTimeStampFromDateTime(nextSeason));
        if (end == 0 || start == 0)
            return;
        if ((end, start) != (_curSeason, _nextSeason))
        {
            if (_timeReset > _maxResetTime)
                return;
            (_curSeason, _nextSeason) = (end, start);
            _timeReset++;
        }
        else if (_coTime is { Running: true })
        {
            return;
        }

        StopCountDownTime();
        _coTime = Start(CountDownTime);
    }

    public void StopCountDownTime() => _coTime?.Stop();

    private async Task CountDownTime(Routine routine)
    {
        var left = _nextSeason - Utilities.GetServerEstimateDateTimeAsTimestamp();
        while (left > 0)
        {
            var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
            left = _nextSeason + _delayCheckNextSeason - now;
            OnTimeChange?.Invoke(_curSeason - now, left);
            await routine.Seconds(1);
        }

        _loadNewDataRankAction?.Invoke(() => NextSeasonAction?.Invoke());
    }
}
