/*
 * Runs the timed scenes of the table as routines. When the betting timer runs out, OnBettingEnd
 * closes the betting, raises onBettingEnd, flies a notice across and only then raises
 * onRequestResult. ShowResult plays a result that it is given and hands back a task to wait on.
 */
using Duskhollow.QBT;

namespace Duskhollow;

// What the table plays: the hat goes up, the dice show, a word flies across.
public sealed partial class QBTTableController
{
    private const float BowlTurn = 24;

    private Routine? show;

    /// <summary>Lifts the hat and shows which roles have won. Ends when all lies in its place again.</summary>
    public Task ShowResult(RoundResult result)
    {
        // A show still running is stopped first, or two routines would move the same hat and
        // panel.
        show?.Stop();
        show = Start(routine => PlayResult(routine, result));
        return show.Done;
    }

    private async Task PlayResult(Routine routine, RoundResult result)
    {
        // Spreads the counts into one entry per die: a role with 2 and another with 1 give three
        // entries. Enumerable.Repeat throws on a negative count, so that is raised to 0.
        var dice = result.SelectMany(static role => Enumerable.Repeat(role.Key, Math.Max(0, role.Value))).ToArray();
        for (var i = 0; i < Math.Min(dice.Length, _lsDice.Count); i++)
            _lsDice[i].Sprite = _lsResult[i].Sprite = QBTBetRoleCell.IconOf(dice[i]);
        try
        {
            MoveBowl(_rtHideBowl, BowlTurn, 0.8f);
            await routine.Seconds(1.5f);
            _goResultPanel.SetActive(true);
            foreach (var (target, count) in result)
                if (count > 0)
                    _dictBetTargetCell.GetValueOrDefault(target)?.SetResult(true, count);
            Play(AUDIOLIST.mo_bau_cua);
            await routine.Seconds(2.5f);
        }
        finally
        {
            // The waits above can outlast the table, so its parts are touched only while it
            // exists.
            if (this.Exists())
            {
                foreach (var target in result.Keys)
                    _dictBetTargetCell.GetValueOrDefault(target)?.SetResult(false, 0);
                _goResultPanel.SetActive(false);
                MoveBowl(_rtBowlOriginal, 0, 0.5f);
            }
        }
    }

    private void MoveBowl(Box place, float turn, float seconds)
    {
        _rtBowl.PositionTo(place.Position, seconds);
        _rtBowl.TurnTo(turn, seconds);
    }

    private async Task PlayTxtNoticeAnim(Routine routine, string desc)
    {
        _txtNotice.Value = desc;
        _rtTxtNotice.Object.SetActive(true);
        _rtTxtNotice.WorldPosition = _rtTxtSpawn.WorldPosition;
        await routine.For(_rtTxtNotice.WorldTo(_rtTxtDestination.WorldPosition, 1));
        Play(AUDIOLIST.btn_switch_tab);
        await routine.Seconds(0.5f);
        await routine.For(_rtTxtNotice.WorldTo(_rtTxtHide.WorldPosition, 1));
        _rtTxtNotice.Object.SetActive(false);
    }

    private void OnBettingEnd()
    {
        // Set before anything is awaited: PlayPlaceBetAnim throws piles only while the state is
        // Betting, so this ends throws under way.
        _currentState = State.ShowResult;
        Start(DelayBeforeOpen);
    }

    private async Task DelayBeforeOpen(Routine routine)
    {
        onBettingEnd?.Invoke();
        await PlayTxtNoticeAnim(routine, Utilities.GetLocalize("QBT_Open_Result"));
        onRequestResult?.Invoke();
    }
}
