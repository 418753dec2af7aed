/*
 * Gathers the player's own stakes and sends them to the server in batches. A tap lowers the budget
 * and shows the stake at once, adds it to _mineBet, and sends the batch when it is big enough and
 * the last one is old enough; otherwise a repeating call or the check before betting ends sends
 * it. _semaphore guards the batch, and PlaceBet takes over the duty of releasing it. ShowMyStakes
 * draws the confirmed stakes plus the gathered ones after an update.
 */
using Duskhollow.QBT;

namespace Duskhollow;

// The player's own stakes. They are shown at the tap, gathered, and sent in batches.
public sealed partial class QBTManager
{
    /// <summary>After so many seconds the server has answered a stake, or has never got it.</summary>
    private const int AnswerSeconds = 2;

    private readonly MineBet _mineBet = new();
    private readonly SemaphoreSlim _semaphore = new(1, 1);
    private int _mineBetAmount = 200;
    private int _betThreshold;
    private long _lastPlaceBetTime;
    private long unanswered;
    private bool _isShowNotice;

    private IEnumerable<PlayerBetData> MyStakes() => _currentTable?.dictPlayerBet?.GetValueOrDefault(_playerData.playerId)?.Values ?? Enumerable.Empty<PlayerBetData>();

    private int MyStakeOn(string target) => MyStakes().FirstOrDefault(stake => stake.betTarget == target)?.amount ?? 0;

    private void OnBetAmountChanged(int amount) => _mineBetAmount = amount;

    private async void OnPlaceBetForSelf(string target)
    {
        await _semaphore.WaitAsync();
        // Tells who releases the lock: PlaceBet when it is true, the finally block here otherwise.
        // A second release would go over the limit of one and throw.
        var isSending = false;
        try
        {
            if (CurrentState != State.Betting)
            {
                ShowNotTime();
                return;
            }

            var mine = Mine;
            if (mine.budget < _mineBetAmount)
            {
                Notices.Show(_playCurrency == Gems ? "NOT_ENOUGH_GEM" : "NOT_ENOUGH_GOLD");
                return;
            }

            _mineBet.Add(target, _mineBetAmount);
            mine.budget -= _mineBetAmount;
            _playerController.SetData(_playerData, _currentRoom!.dictPlayer);
            _tableController.UpdateBetCell(_playerController.GetPlayerTransform(_playerData.playerId), _playerData.playerId, target, MyStakeOn(target) + _mineBet.dictBet[target]);
            isSending = _mineBet.totalBetAmount >= _betThreshold && Now >= _lastPlaceBetTime + _clientSetting.timeLimitPerRequest;
        }
        catch (Exception error)
        {
            HandleError(error);
        }
        finally
        {
            if (isSending)
                PlaceBet();
            else
                _semaphore.Release();
        }
    }

    private void ShowNotTime()
    {
        if (_isShowNotice)
            return;
        _isShowNotice = true;
        Start(CheckShowNotice);
        Notices.Show("NOT_TIME_BETTING", 1);
    }

    private async Task CheckShowNotice(Routine routine)
    {
        // Taps within this second bring no further notice.
        await routine.Seconds(1);
        _isShowNotice = false;
    }

    /// <summary>Sends what has been gathered. Whoever calls it holds the lock, and it lets go.</summary>
    private void PlaceBet()
    {
        try
        {
            foreach (var (target, amount) in _mineBet.dictBet)
                Send("bet", ("target", target), ("amount", amount));
            _lastPlaceBetTime = unanswered = Now;
            _mineBet.Reset();
        }
        finally
        {
            _semaphore.Release();
        }
    }

    private async void CountDownToBet() => await SendGathered();

    private async void OnCheckBetBeforeBettingEnd() => await SendGathered();

    private async Task SendGathered()
    {
        await _semaphore.WaitAsync();
        if (CurrentState == State.Betting && !_mineBet.IsEmpty)
            PlaceBet();
        else
            _semaphore.Release();
    }

    private async void WithDrawMyBet()
    {
        if (CurrentState != State.Betting)
        {
            ShowNotTime();
            return;
        }

        // the server can only give back what it has got
        await SendGathered();
        Send("withdraw");
        // Lets the next update redraw the stakes at once, without the wait for an answer.
        unanswered = 0;
        // SendGathered leaves a batch unsent when betting ended while it waited for the lock; such
        // a batch is dropped here and cleared from the table.
        if (_mineBet.IsEmpty)
            return;
        _tableController.WithdrawBet(_playerData.playerId);
        _mineBet.Reset();
    }

    /// <summary>Stakes that haven't arrived vanish, those of another window appear. What was sent a moment ago has time to arrive.</summary>
    private void ShowMyStakes()
    {
        // For a batch sent at 100, an update at 101 changes nothing, and one at 102 draws the
        // server's numbers. Newly gathered stakes or the end of betting lift the wait.
        if (_mineBet.IsEmpty && Now < unanswered + AnswerSeconds && CurrentState == State.Betting)
            return;
        foreach (var target in BetTarget.All)
            _tableController.ShowMine(target, MyStakeOn(target) + _mineBet.dictBet.GetValueOrDefault(target));
    }
}
