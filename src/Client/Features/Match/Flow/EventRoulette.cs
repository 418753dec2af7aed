/*
 * Plays the draw of the event's reward as a light that is already bound to stop at a known seat:
 * the winner comes from the match data, and chance has no part in it. Spin finds the seat and
 * starts the routine, RunLight moves and slows the light, and PlayEventRouletteAnim then shows the
 * reward for four seconds and clears the frames.
 */
namespace Duskhollow;

/// <summary>On the first day of a match a light runs round the seats, and stops at whoever gets the event's reward.</summary>
public sealed class EventRoulette : Component
{
    private const float RouletteSeconds = 3;

    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private SoundManager _soundManager = null!;
    /// <summary>
    /// True while the animation runs, and Spin does nothing meanwhile. It is cleared in a finally,
    /// so a routine that breaks off doesn't block the next one.
    /// </summary>
    private bool isSpinning;

    private static InGameDataAdmin Match => GameWorld.Instance.inGameDataAdmin;

    /// <summary>Shows who gets the reward, if the match has one.</summary>
    public void Spin()
    {
        if (isSpinning || GetEventRewardSeatIndex() is not (>= 0 and var winner))
            return;
        Start(routine => PlayEventRouletteAnim(routine, winner));
        if (Match.matchingData.eventRewardId == _dataAdmin.playerData.playerId)
            CurrencyManager.Instance.Earn("PK", 1);
    }

    private int GetEventRewardSeatIndex()
    {
        var id = Match.matchingData.eventRewardId;
        // The check for an empty id comes first because a null id would otherwise match the first
        // empty place, whose id reads as null too.
        return string.IsNullOrEmpty(id) ? -1 : Array.FindIndex(Match.lsPlayerController, seat => seat?.playerData.id == id);
    }

    private async Task PlayEventRouletteAnim(Routine routine, int winResult)
    {
        isSpinning = true;
        try
        {
            await RunLight(routine, winResult);
            var winner = Match.lsPlayerController[winResult];
            winner?.Gestures.ShowEventSelectFrame(true);
            winner?.Gestures.ShowEventReward(true);
            _soundManager.PlaySound(AUDIOLIST.pumpkin_spin_reward);
            await routine.Seconds(4);
            foreach (var seat in Match.Seats())
                seat.Gestures.ShowEventSelectFrame(false);
            winner?.Gestures.ShowEventReward(false);
        }
        finally
        {
            isSpinning = false;
        }
    }

    /// <summary>Lets a light run round the seats, ever slower, until it comes to the winner.</summary>
    private async Task RunLight(Routine routine, int winResult)
    {
        var seats = Match.lsPlayerController;
        var (index, moves, speed, lastSpeed, timeLeft) = (0, 0, 0, 0, RouletteSeconds);
        var isTimeout = false;
        while (index != winResult || timeLeft > 0)
        {
            // Steps left to the winner, counted round the end of the array: with 16 seats, from 14
            // to 2 it is 4. Once time is up, the pace is held while six or more remain, and slows
            // again over the last five.
            var ahead = (winResult - index + seats.Length) % seats.Length;
            var wait = 0.01f * (speed == 0 ? 1 : timeLeft <= 0 && ahead >= 6 ? lastSpeed : speed);
            seats[index]?.Gestures.ShowEventSelectFrame(true);
            timeLeft -= wait;
            await routine.Seconds(wait);
            index = (index + 1) % seats.Length;
            timeLeft -= wait;
            await routine.Seconds(wait);
            // Whole-number division makes the light slower every five steps. The first ten take
            // 0.02 seconds each, the next five 0.04, and the three seconds run out at step 41,
            // which sets lastSpeed to 8.
            speed = ++moves / 5;
            if (timeLeft > 0 || isTimeout)
                continue;
            isTimeout = true;
            lastSpeed = speed;
        }
    }
}
