/*
 * Shows the player's name, avatar and balance, and keeps the amount that one tap stakes. SetData
 * fills the cell and, the first time amounts are there, picks the smallest; the three amount
 * buttons and the x10 toggle change it later, and each change is reported through changeBetAmount.
 * OnCreate must run before SetData, as it reads the bet settings and makes the avatar view.
 */
namespace Duskhollow;

/// <summary>The player's own seat: what he has, and how much a tap on a role stakes.</summary>
public sealed class QBTMeCell : Component
{
    private const int Times = 10;

    [FromTemplate] private Toggle _btnX10 = null!;
    [FromTemplate] private Image _imgX10 = null!;
    [FromTemplate] private Button _btnWithdraw = null!;
    [FromTemplate] private Button _btnPlaceBet1 = null!;
    [FromTemplate] private Button _btnPlaceBet2 = null!;
    [FromTemplate] private Button _btnPlaceBet3 = null!;
    [FromTemplate] private Text _txtPlaceBet1 = null!;
    [FromTemplate] private Text _txtPlaceBet2 = null!;
    [FromTemplate] private Text _txtPlaceBet3 = null!;
    [FromTemplate] private Button _btnBuyCurrency = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtBudget = null!;

    private Box _rtCell = null!;
    private QBT.PlayerData? _mineData;
    private string _playCurrency = "";
    private int _betAmount = 100;
    private QBTBetSetting? _betSetting;
    private List<int> _lsBetAmount = [];
    private string _isSetAvartar = "";
    private AvatarView avatar = null!;

    public event Action? withDrawBet;

    public event Action<int>? changeBetAmount;

    /// <summary>What a tap on a role stakes.</summary>
    public int BetAmount => _betAmount;

    public Box GetCellTransform => _rtCell;

    public void SetData(QBT.PlayerData playerData, string displayName, string playCurrency)
    {
        _mineData = playerData;
        _playCurrency = playCurrency;
        // The amounts are taken over once only, so later updates keep the player's choice and its
        // scaling. With no settings the list stays empty, Choose does nothing and the next call
        // tries again.
        if (_lsBetAmount.Count == 0)
        {
            _lsBetAmount = [.. ((playCurrency == QBTManager.Gems ? _betSetting?.lsGemBet : _betSetting?.lsGoldBet) ?? []).Order()];
            Choose(0);
        }

        ShowOptions();
        _txtName.Value = PlayerText.AsWritten(displayName);
        UpdateBudget(playerData.budget);
        _imgCurrency.Sprite = Assets.GetIcon(playCurrency.ToLowerInvariant());
        // SetData runs again with updates of the room, so the avatar is shown anew only when the
        // player's id differs from the last one.
        if (_isSetAvartar == playerData.playerId)
            return;
        _isSetAvartar = playerData.playerId;
        avatar.Show(playerData.playerId, playerData.avatar?.currentAvatar);
    }

    public void UpdateBudget(int newBudget)
    {
        // The seating hands over the room's own record, so a balance set here is also the one that
        // the next stake is checked against.
        if (_mineData is not null)
            _mineData.budget = newBudget;
        _txtBudget.Value = Utilities.FormatNumberWithCommas(newBudget);
    }

    protected override void OnCreate()
    {
        _betSetting = GlobalData.Get<QBTConfig>()?.setting?.client?.betSetting;
        _rtCell = _imgAvatar;
        avatar = new AvatarView(_imgAvatar);
        _btnBuyCurrency.Clicked += BtnBuyCurrency_OnClicked;
        _btnX10.Changed += BtnX10_OnClicked;
        _btnWithdraw.Clicked += () => withDrawBet?.Invoke();
        _btnPlaceBet1.Clicked += () => Choose(0);
        _btnPlaceBet2.Clicked += () => Choose(1);
        _btnPlaceBet3.Clicked += () => Choose(2);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void Choose(int option)
    {
        // With fewer than three amounts, a button without one does nothing.
        if (option < _lsBetAmount.Count)
            BtnPlaceBet_OnClicked(_lsBetAmount[option]);
    }

    private void BtnPlaceBet_OnClicked(int amount)
    {
        _betAmount = amount;
        changeBetAmount?.Invoke(amount);
    }

    private void BtnX10_OnClicked(bool isOn)
    {
        _imgX10.Alpha = isOn ? 1 : 0.5f;
        // The chosen amount and the offered ones are scaled together, so both stay in step: 100
        // becomes 1000 when switched on and 100 again when switched off.
        _betAmount = Scale(_betAmount);
        _lsBetAmount = _lsBetAmount.ConvertAll(Scale);
        ShowOptions();
        changeBetAmount?.Invoke(_betAmount);

        int Scale(int amount) => isOn ? amount * Times : amount / Times;
    }

    private void ShowOptions()
    {
        // Zip stops at the shorter side: with two amounts the third label keeps its text, and a
        // fourth amount gets no label.
        foreach (var (label, amount) in new[] { _txtPlaceBet1, _txtPlaceBet2, _txtPlaceBet3 }.Zip(_lsBetAmount))
            label.Value = Utilities.FormatNumberWithCommas(amount);
    }

    private void BtnBuyCurrency_OnClicked()
    {
        if (_playCurrency != QBTManager.Gems)
            Notices.Show("COMING_SOON");
        else if (IAPManager.Instance.Service is not { Initialized: true } || UtilityUI.LowPopupContainerTf is not { } container)
            Notices.Show("IAP_INITIALIZING");
        else
        {
            // home's page with the shop would open behind the table, so the shop comes as a screen of its own over it
            var shop = Assets.LoadSceneObject(Constant.PATH_SHOP_MENU_PREFAB, container);
            shop.Get<ShopMenuController>()!.SetData("gem");
        }
    }
}
