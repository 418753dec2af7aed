using Duskhollow.QBT;

namespace Duskhollow;

/// <summary>The seats round the table. Whoever stays keeps his seat; newcomers take the first free one.</summary>
public sealed class QBTPlayerController : Component
{
    /// <summary>Seats with lower numbers are on the left.</summary>
    public const int LeftSeats = 4;

    private const string TAG = nameof(QBTPlayerController);

    [FromTemplate] private List<QBTPlayerCell> _lsPlayer = null!;
    [FromTemplate] private QBTMeCell _mineCell = null!;

    private PlayfabPlayerData? _minePlayerData;
    private string _playCurrency = "";

    /// <summary>The player wants back what he has staked.</summary>
    public event System.Action? onWithdrawBet;

    /// <summary>A tap stakes another amount from now on.</summary>
    public event Action<int>? onBetAmountChanged;

    /// <summary>What is thrown when the player himself doesn't sit at the table.</summary>
    internal static Exception NotInRoom()
    {
        Log.Error(TAG, "Mine data is not in room ???");
        return new InvalidOperationException(Utilities.GetLocalize("SOME_THING_GONE_WRONG")) { Data = { [ErrorType.CRITICAL] = "Mine Data is not in room" } };
    }

    public void Init(string playCurrency)
    {
        _playCurrency = playCurrency;
        foreach (var seat in _lsPlayer)
            seat.Object.SetActive(false);
    }

    /// <summary>Seats everybody.</summary>
    public void SetData(PlayfabPlayerData mineData, IReadOnlyDictionary<string, QBT.PlayerData> dictPlayerData)
    {
        _minePlayerData = mineData;
        var others = new OrderedDictionary<string, QBT.PlayerData>(dictPlayerData);
        if (!others.Remove(mineData.playerId, out var mine))
            throw NotInRoom();
        _mineCell.SetData(mine, mineData.displayName, _playCurrency);
        for (var i = 0; i < _lsPlayer.Count; i++)
        {
            var seat = _lsPlayer[i];
            if (!others.TryGetValue(seat.PlayerId, out var player))
            {
                seat.Object.SetActive(false);
                player = others.Values.FirstOrDefault(other => !_lsPlayer.Skip(i + 1).Any(later => later.PlayerId == other.playerId));
            }

            if (player is null)
                continue;
            seat.Object.SetActive(true);
            seat.SetData(player, _playCurrency);
            others.Remove(player.playerId);
        }
    }

    /// <summary>Where somebody sits; null without a seat.</summary>
    public Box? GetPlayerTransform(string playerId) =>
        playerId == _minePlayerData?.playerId ? _mineCell.GetCellTransform : playerId == "" ? null : _lsPlayer.FindLast(seat => seat.PlayerId == playerId)?.GetCellTransform;

    /// <summary>The number of somebody's seat, 0 for the player himself, -1 for nobody.</summary>
    public int GetPlayerSeat(string playerId) => playerId == _minePlayerData?.playerId ? 0 : _lsPlayer.FindIndex(seat => seat.PlayerId == playerId);

    public void UpdateMineBudget(int newBudget) => _mineCell.UpdateBudget(newBudget);

    protected override void OnCreate()
    {
        _mineCell.withDrawBet += Withdraw;
        _mineCell.changeBetAmount += ChangeAmount;
    }

    protected override void OnDestroyed()
    {
        _mineCell.withDrawBet -= Withdraw;
        _mineCell.changeBetAmount -= ChangeAmount;
    }

    private void Withdraw() => onWithdrawBet?.Invoke();

    private void ChangeAmount(int amount) => onBetAmountChanged?.Invoke(amount);
}
