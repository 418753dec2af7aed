/*
 * Takes each room update from the server and turns it into what the table shows. The first one
 * joins the room, one with the same start time refreshes stakes and seats, and one with another
 * start time means a new round: dice, rewards, a cleared table, then the wait until bets open.
 * These longer parts run through Play, which keeps a single routine in round and stops the old one
 * first. CurrentState follows along, and taps count as stakes only while it is Betting.
 */
using Duskhollow.QBT;

namespace Duskhollow;

// The rounds as the player sees them: the wolf waits, bets are taken, the dice show, winners are paid.
public sealed partial class QBTManager
{
    private const float RewardSeconds = 1.2f;

    private void OnRoom(Room room)
    {
        if (_currentRoom is null)
        {
            OnJoinRoom(room);
            return;
        }

        // Set before the stakes are compared, so that Mine is already the record with the server's
        // new budget.
        _currentRoom = room;
        if (_currentTable!.tsStartReceiveBet == room.currentPlayTable.tsStartReceiveBet)
        {
            Guard(() => UpdateBetting(room.currentPlayTable));
            return;
        }

        // Closes betting before the dice start; the table itself is swapped only inside
        // OnResultReturn.
        CurrentState = State.ShowResult;
        Play(routine => OnResultReturn(routine, room.currentPlayTable, room.lastPlayTable ?? new()));
    }

    private void OnJoinRoom(Room room)
    {
        UtilityUI.ShowLoadingWaiting(false);
        _currentRoom = room;
        _currentTable = room.currentPlayTable;
        Repeat(CountDownTimeNow, 0, 1);
        Repeat(CountDownToBet, _clientSetting.durationPerBet, Math.Max(0.5f, _clientSetting.durationPerBet));
        Play(async routine =>
        {
            var options = (_playCurrency == Gems ? _betSetting.lsGemBet : _betSetting.lsGoldBet) ?? [];
            _mineBetAmount = options.Count > 0 ? options.Min() : _mineBetAmount;
            _betThreshold = _playCurrency == Gems ? _clientSetting.gemThreshold : _clientSetting.goldThreshold;
            ShowSeatsAndStakes();
            await TakeBets(routine);
        });
    }

    // one thing at a time: a round that comes early ends what is still shown of the last one
    private void Play(Func<Routine, Task> part)
    {
        round?.Stop();
        round = Start(async routine =>
        {
            try
            {
                // A stopped routine isn't an error and is let through; all else goes to
                // HandleError.
                await part(routine);
            }
            catch (Exception error) when (error is not RoutineStopped)
            {
                HandleError(error);
            }
        });
    }

    private void Guard(System.Action part)
    {
        try
        {
            part();
        }
        catch (Exception error)
        {
            HandleError(error);
        }
    }

    private async Task OnResultReturn(Routine routine, PlayTable newTable, PlayTable lastTable)
    {
        // Stakes not sent by now belong to the ended round and must not be counted in the new one.
        _mineBet.Reset();
        _currentTable = newTable;
        await routine.For(_tableController.ShowResult(lastTable.result ?? []));
        await CheckForReward(routine, lastTable);
        // what was lost still lies there
        _tableController.Init(_playCurrency, null);
        ShowSeatsAndStakes();
        await TakeBets(routine);
    }

    private async Task CheckForReward(Routine routine, PlayTable lastTable)
    {
        foreach (var (playerId, stakes) in lastTable.dictPlayerBet ?? [])
            foreach (var (target, stake) in stakes ?? [])
                if (lastTable.result?.GetValueOrDefault(stake.betTarget) >= 1)
                    _tableController.SendReward(_playerController.GetPlayerTransform(playerId), target);
        await routine.Seconds(RewardSeconds);
    }

    private async Task TakeBets(Routine routine)
    {
        _tableController.ShowWolf();
        try
        {
            // On joining in the middle of a round the start has passed, so the loop ends at once
            // and betting opens.
            while (Now < _currentTable!.tsStartReceiveBet)
                await routine.Seconds(0.1f);
        }
        finally
        {
            if (_tableController.Exists())
                _tableController.HideWolf();
        }

        // The player may have left during the wait, and Leaving must not turn back into Betting.
        if (CurrentState == State.Leaving)
            return;
        CurrentState = State.Betting;
        _tableController.SetTimer(_currentTable.tsStopReceiveBet);
    }

    /// <summary>
    /// Counts the server's clock on by one each second; the next room brings its own tsNow and so
    /// corrects any drift.
    /// </summary>
    private void CountDownTimeNow() => _dailyData.estimatedServerTimeQBT = ++_currentRoom!.tsNow;

    /// <summary>The same round with other stakes or people.</summary>
    private void UpdateBetting(PlayTable updateTable)
    {
        var (old, now) = (_currentTable!.dictPlayerBet ?? [], updateTable.dictPlayerBet ?? []);
        foreach (var (playerId, stakes) in old)
            if (!now.TryGetValue(playerId, out var left) || (stakes is { Count: > 0 } && left is not { Count: > 0 }))
                _tableController.WithdrawBet(playerId);
        foreach (var (playerId, stakes) in now)
            foreach (var stake in playerId == _playerData.playerId ? [] : stakes?.Values.ToArray() ?? [])
            {
                // Only the rise is shown: a stake that goes from 100 to 300 gives 200, a new one
                // its full amount. The player's own are left out, as ShowMyStakes draws them.
                var before = old.GetValueOrDefault(playerId)?.Values.FirstOrDefault(known => known.betTarget == stake.betTarget)?.amount ?? 0;
                if (stake.amount > before)
                    _tableController.UpdateBetCell(_playerController.GetPlayerTransform(playerId), stake.playerId, stake.betTarget, stake.amount - before);
            }

        _currentTable = updateTable;
        // what is on its way to the server isn't in its numbers yet
        Mine.budget -= _mineBet.totalBetAmount;
        ShowSeatsAndStakes();
    }

    private void ShowSeatsAndStakes()
    {
        // Throws when the player isn't in the room, and by way of Guard or Play this ends the
        // visit.
        _playerController.SetData(_playerData, _currentRoom!.dictPlayer);
        _tableController.SetData(_currentTable!.dictPlayerBet);
        ShowMyStakes();
    }

    /// <summary>The player's timer has run out. The server closes a little later.</summary>
    private void OnBettingEnd()
    {
        _currentAmountBetted = 0;
        // The setter raises its event on every call, so a result already being shown isn't
        // announced again, and Leaving is kept.
        if (CurrentState is not (State.ShowResult or State.Leaving))
            CurrentState = State.ShowResult;
    }

    private void GetResult()
    {
        if (CurrentState != State.Leaving)
            SendNoDataRequest();
    }

    // the dice come by themselves with the next update
    private static void SendNoDataRequest()
    {
    }
}
