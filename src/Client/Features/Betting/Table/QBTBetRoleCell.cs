namespace Duskhollow;

/// <summary>A role to bet on, with the money that lies there.</summary>
public sealed class QBTBetRoleCell : Component
{
    [FromTemplate] private Box _rtBetCell = null!;
    [FromTemplate] private Box _cellCanvas = null!;
    [FromTemplate] private Button _btnPlaceBet = null!;
    [FromTemplate] private Image _imgTargetIcon = null!;
    [FromTemplate] private Image _imgTargetBg = null!;
    [FromTemplate] private SceneObject _goMineBet = null!;
    [FromTemplate] private Image _imgHighlight = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtMineBet = null!;

    private readonly Dictionary<string, List<CurrencyPileCell>> _dictCurrencyPile = [];
    private int _mineBetAmount;
    private string _target = "";

    /// <summary>Whom a tap is told, with the role.</summary>
    public Action<string>? onPlaceBet { get; set; }

    /// <summary>The picture of a role.</summary>
    public static string IconOf(string target) => Assets.GetIcon(target.ToUpperInvariant());

    /// <summary>Clears it.</summary>
    public void Init(string target, string playCurrency)
    {
        _target = target;
        _imgTargetIcon.Sprite = IconOf(target);
        _imgCurrency.Sprite = Assets.GetIcon(playCurrency.ToLowerInvariant());
        foreach (var pile in _dictCurrencyPile.Values.SelectMany(static piles => piles))
            pile.WithdrawPile();
        _dictCurrencyPile.Clear();
        _imgHighlight.Object.SetActive(false);
        SetData(0, true);
    }

    /// <summary>Somebody's stake is new. Only the player's own is shown in numbers.</summary>
    public void SetData(int newBetAmount, bool isMine)
    {
        if (isMine)
            _mineBetAmount = newBetAmount;
        _goMineBet.SetActive(_mineBetAmount > 0);
        _txtMineBet.Value = Utilities.FormatNumberWithCommas(_mineBetAmount);
    }

    public Box GetTransform() => _rtBetCell;

    public void AddCurrencyPile(string playerId, CurrencyPileCell cell)
    {
        if (!_dictCurrencyPile.TryGetValue(playerId, out var piles))
            _dictCurrencyPile[playerId] = piles = [];
        piles.Add(cell);
    }

    /// <summary>Takes away what a player has thrown here.</summary>
    public void WithdrawCurrencyPile(string playerId)
    {
        if (!_dictCurrencyPile.Remove(playerId, out var piles))
            return;
        foreach (var pile in piles)
            pile.WithdrawPile();
        SetData(0, true);
    }

    /// <summary>Shines when the role has won, and shows what the own stake has become: each die pays it once, and it comes back.</summary>
    public void SetResult(bool isShow, int amount)
    {
        _cellCanvas.Order = isShow ? 1 : 0;
        _imgHighlight.Object.SetActive(isShow);
        if (isShow && _mineBetAmount > 0)
            SetData(_mineBetAmount + amount * _mineBetAmount, true);
    }

    protected override void OnCreate()
    {
        _btnPlaceBet.Clicked += () => onPlaceBet?.Invoke(_target);
        _imgTargetBg.Touch = false;
    }
}
