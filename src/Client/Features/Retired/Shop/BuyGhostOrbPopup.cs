/*
 * Trades pumpkins for ghost orbs at a fixed rate, in a quantity set by a slider or the buttons
 * beside it. SetData derives the range from what the player has, and each change of the slider
 * leads to ShowQuantity, which redraws quantity, price and buttons. Buy takes the pumpkins from
 * CurrencyManager, adds the orbs, runs the caller's callback and closes.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Changes the pumpkins of autumn into ghost orbs.</summary>
public sealed class BuyGhostOrbPopup : BasePopup
{
    private const int PumpkinsForAnOrb = 600;
    private const int MostOrbs = 999;

    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private Text _itemNameTxt = null!;
    [FromTemplate] private Text _priceTxt = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;
    [FromTemplate] private Button _buyBtn = null!;
    [FromTemplate] private Button _minusBtn = null!;
    [FromTemplate] private Button _plusBtn = null!;
    [FromTemplate] private Bar _quantitySlider = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Image _iconItemImg = null!;
    [FromTemplate] private Text _txtDetailInfo = null!;

    private CurrentEventData _eventData = new();
    private Action? _cbSuccess;

    /// <param name="dictHalloweenItems">How many the player has, by name.</param>
    public void SetData(CurrentEventData eventData, IReadOnlyDictionary<string, long> dictHalloweenItems, Action? cbSuccess)
    {
        (_eventData, _cbSuccess) = (eventData, cbSuccess);
        // The first currency is paid and the second is received. Both names must be set; in lower
        // case they form the icon names and text keys.
        var (pumpkin, orb) = (eventData.currencyName1!.ToLowerInvariant(), eventData.currencyName2!.ToLowerInvariant());
        _iconItemImg.Sprite = Assets.GetIcon(orb);
        _imgPriceIcon.Sprite = Assets.GetIcon(pumpkin);
        _itemNameTxt.Value = Utilities.GetLocalize("currency_" + orb);
        _txtDetailInfo.Value = Utilities.GetLocalize(orb + "_short_intro");
        // Whole orbs that the pumpkins pay for, held between 1 and 999: 2500 / 600 gives 4. With
        // 100 pumpkins, or no entry at all, the 0 is raised to 1, so a price can still be shown,
        // and Buy decides by the real balance.
        var most = (int)Math.Clamp(dictHalloweenItems.GetValueOrDefault("Pumpkin") / PumpkinsForAnOrb, 1, MostOrbs);
        // When only one orb is possible the range starts at 0, because from 1 to 1 the slider
        // would have no length. It can then stand at 0, which Buy turns down.
        _quantitySlider.SetRange(most == 1 ? 0 : 1, most, whole: true);
        _quantitySlider.Value = most;
        // Drawn here too, so the texts don't depend on the slider raising Changed for the values
        // just set.
        ShowQuantity();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _quantitySlider.Changed += _ => ShowQuantity();
        _minusBtn.Clicked += () => _quantitySlider.Value--;
        _plusBtn.Clicked += () => _quantitySlider.Value++;
        _buyBtn.Clicked += Buy;
    }

    private void ShowQuantity()
    {
        var (value, most) = ((int)_quantitySlider.Value, (int)_quantitySlider.Max);
        _quantityTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{value}/{most}");
        _priceTxt.Value = Utilities.FormatNumberWithCommas(value * PumpkinsForAnOrb);
        _minusBtn.Interactable = most > 1 && value > _quantitySlider.Min;
        _plusBtn.Interactable = most > 1 && value < most;
    }

    private void Buy()
    {
        var (orbs, money) = ((int)_quantitySlider.Value, CurrencyManager.Instance);
        // The order counts: each test runs only if the one before it passed, so Consume is reached
        // only with at least one orb and enough pumpkins. For 4 orbs it takes 2400, and the orbs
        // are added only after it agreed.
        if (orbs < 1 || !money.HasEnough(Currency.PUMPKIN, orbs * PumpkinsForAnOrb) || !money.Consume(Currency.PUMPKIN, orbs * PumpkinsForAnOrb, Currency.GHOST_ORB))
        {
            Notices.Show("not_enough_" + _eventData.currencyName1, 1.5f);
            return;
        }

        _loadingObj.SetActive(true);
        money.Earn(Currency.GHOST_ORB, orbs);
        Sounds.PlaySound("buy_item_success");
        _cbSuccess?.Invoke();
        Hide();
    }
}
