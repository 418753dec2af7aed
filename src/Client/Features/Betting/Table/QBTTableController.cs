using Duskhollow.QBT;

namespace Duskhollow;

/// <summary>The table itself: six roles to bet on, dice under a hat, and money that flies to and fro. It shows what it is told and knows no rules.</summary>
public sealed partial class QBTTableController : Component
{
    private const int MostPiles = 99;
    private const float PileSeconds = 0.3f;

    [FromTemplate] private QBTBetRoleCell[] _lsBetTargetCell = null!;
    [FromTemplate] private List<Image> _lsDice = null!;
    [FromTemplate] private List<Image> _lsResult = null!;
    [FromTemplate] private SceneObject _goResultPanel = null!;
    [FromTemplate] private Box _rtBowlOriginal = null!;
    [FromTemplate] private Box _rtHideBowl = null!;
    [FromTemplate] private Box _rtBowl = null!;
    [FromTemplate] private Box _rtTxtSpawn = null!;
    [FromTemplate] private Box _rtTxtDestination = null!;
    [FromTemplate] private Box _rtTxtHide = null!;
    [FromTemplate] private Box _rtTxtNotice = null!;
    [FromTemplate] private Text _txtNotice = null!;
    [FromTemplate] private QBTBettingTimer _bettingTimer = null!;
    [FromTemplate] private SceneObject _goWolf = null!;
    [FromTemplate] private Pattern<CurrencyPileCell> _goCurrencyPile = null!;

    private readonly Dictionary<string, List<Routine>> _dictPlaceBetCouroutine = [];
    private Dictionary<string, QBTBetRoleCell> _dictBetTargetCell = [];
    private string _playCurrency = "";
    private QBTClientSetting _clientSetting = new();
    private State _currentState;

    /// <summary>The player has chosen a role to bet on.</summary>
    public event Action<string>? onPlaceBetForSelf;

    public event System.Action? onBettingEnd;

    public event System.Action? onRequestResult;

    /// <summary>The last seconds for bets.</summary>
    public event System.Action? onCheckBetBeforeEnd;

    private static string Me => Admin.playerData.playerId;

    /// <summary>Clears the table.</summary>
    /// <param name="clientSetting">Null keeps the present one.</param>
    public void Init(string playCurrency, QBTClientSetting? clientSetting)
    {
        _clientSetting = clientSetting ?? _clientSetting;
        _playCurrency = playCurrency;
        _dictBetTargetCell = BetTarget.All.Zip(_lsBetTargetCell).ToDictionary();
        _rtTxtNotice.Object.SetActive(false);
        foreach (var (target, cell) in _dictBetTargetCell)
        {
            cell.Init(target, playCurrency);
            cell.onPlaceBet = PlaceBetForSelf;
        }
    }

    /// <summary>Shows the stakes of a round.</summary>
    public void SetData(BetData? betData)
    {
        if (betData is not { Count: > 0 })
        {
            Init(_playCurrency, null);
            return;
        }

        foreach (var (playerId, stakes) in betData)
            foreach (var stake in stakes?.Values.ToArray() ?? [])
                _dictBetTargetCell.GetValueOrDefault(stake.betTarget)?.SetData(stake.amount, playerId == Me);
    }

    /// <summary>Shows how much the player himself has on a role.</summary>
    public void ShowMine(string target, int amount) => _dictBetTargetCell[target].SetData(amount, true);

    /// <summary>Opens the betting until a time of the server.</summary>
    public void SetTimer(long endTime)
    {
        _bettingTimer.Object.SetActive(true);
        if (!_bettingTimer.CheckTimer(endTime, OnBettingEnd, () => onCheckBetBeforeEnd?.Invoke()))
            return;
        _rtBowl.Shake(0.6f, 14, 5);
        Play(AUDIOLIST.soc_bau_cua);
        Start(routine => PlayTxtNoticeAnim(routine, Utilities.GetLocalize("QBT_Place_Bet")));
    }

    /// <summary>Throws somebody's money onto a role.</summary>
    /// <param name="rtPlayer">The seat; without one the money just lies there.</param>
    public void UpdateBetCell(Box? rtPlayer, string playerId, string target, int amount)
    {
        if (!_dictBetTargetCell.TryGetValue(target, out var cell))
            return;
        if (!_dictPlaceBetCouroutine.TryGetValue(playerId, out var running))
            _dictPlaceBetCouroutine[playerId] = running = [];
        running.RemoveAll(static routine => !routine.Running);
        running.Add(Start(routine => PlayPlaceBetAnim(routine, rtPlayer, playerId, cell, amount)));
    }

    /// <summary>Takes a player's money off the table.</summary>
    public void WithdrawBet(string playerId)
    {
        if (_dictPlaceBetCouroutine.Remove(playerId, out var running))
            foreach (var routine in running)
                routine.Stop();
        foreach (var cell in _lsBetTargetCell)
            cell.WithdrawCurrencyPile(playerId);
    }

    /// <summary>Pays a winner: money flies from the role to the seat.</summary>
    public void SendReward(Box? rtPlayer, string target)
    {
        if (!_dictBetTargetCell.TryGetValue(target, out var cell))
            return;
        if (rtPlayer is not null)
            _goCurrencyPile.Copy(cell.GetTransform()).SetData("", _playCurrency, rtPlayer, true);
        cell.Init(target, _playCurrency);
    }

    public void ShowWolf() => _goWolf.SetActive(true);

    public void HideWolf() => _goWolf.SetActive(false);

    public void OnCurrentStateChange(State state) => _currentState = state;

    protected override void OnDestroyed()
    {
        foreach (var cell in _lsBetTargetCell)
            cell.onPlaceBet = null;
    }

    private static void Play(AUDIOLIST sound) => Sounds.PlaySound(sound);

    private void PlaceBetForSelf(string target) => onPlaceBetForSelf?.Invoke(target);

    /// <summary>How many piles a stake is.</summary>
    internal static int PilesOf(int amount, int leastPerPile) => Math.Clamp(amount / Math.Max(1, leastPerPile), 1, MostPiles);

    private async Task PlayPlaceBetAnim(Routine routine, Box? seat, string playerId, QBTBetRoleCell cell, int amount)
    {
        var isMine = playerId == Me;
        var piles = isMine ? 1 : PilesOf(amount, _playCurrency == QBTManager.Gems ? _clientSetting.minGemPerBet : _clientSetting.minGoldPerBet);
        for (; piles > 0 && _currentState == State.Betting; piles--)
        {
            var pile = _goCurrencyPile.Copy(seat ?? cell.GetTransform());
            pile.SetData(playerId, _playCurrency, cell.GetTransform(), false);
            cell.SetData(amount, isMine);
            cell.AddCurrencyPile(playerId, pile);
            await routine.Seconds(PileSeconds);
        }
    }
}
