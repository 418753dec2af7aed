using System.Globalization;

namespace Duskhollow;

/// <summary>Counts down the seconds in which the player can bet.</summary>
public sealed class QBTBettingTimer : Component
{
    /// <summary>So long before the server the player's own betting ends, so that his last stakes arrive.</summary>
    private const int EarlySeconds = 2;

    private const int LastSeconds = 2;

    [FromTemplate] private Text _txtRemainTime = null!;
    [FromTemplate] private Bar _imgCircle = null!;

    private long _endTime;
    private Action? _cbBettingEnd;
    private Action? _cbCheckBetBeforeEnd;
    private Routine? countdown;

    private long Left => _endTime - (GlobalData.Get<DailyData>()?.estimatedServerTimeQBT ?? 0);

    /// <summary>Starts to count, and says whether there is anything to count.</summary>
    /// <param name="endTime">When the server takes the last bets.</param>
    public bool CheckTimer(long endTime, Action cbBettingEnd, Action cbCheckBetBeforeEnd)
    {
        countdown?.Stop();
        (_endTime, _cbBettingEnd, _cbCheckBetBeforeEnd) = (endTime - EarlySeconds, cbBettingEnd, cbCheckBetBeforeEnd);
        _imgCircle.Amount = 1;
        if (Left <= 0)
        {
            OnTimeOut();
            return false;
        }

        countdown = Start(CountDownTimer);
        return true;
    }

    private async Task CountDownTimer(Routine routine)
    {
        _imgCircle.AmountTo(0, Left).Ease(Ease.InOutSine);
        for (; Left >= 0; await routine.Seconds(1))
        {
            _txtRemainTime.Value = Left.ToString(CultureInfo.InvariantCulture);
            if (Left <= LastSeconds)
                _cbCheckBetBeforeEnd?.Invoke();
        }

        OnTimeOut();
    }

    private void OnTimeOut()
    {
        _cbBettingEnd?.Invoke();
        Object.SetActive(false);
    }
}
