/*
 * Sells rings in a list of rows with three places each. SetData sorts the rings by price and cuts
 * them into rows; each row passes its rings and the OnBuyRing callback down to its cells. A tap on
 * a cell's buy button brings its ring back up to OnBuyRing, which checks level and gems, asks the
 * server to make the purchase, and then updates the gems and shows the reward.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The stall with the rings.</summary>
public sealed class CoupleRingShopController : Component
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<TripleCoupleRingItemCellView> _tripleCell = null!;
    [FromTemplate] private Button _btnInfo = null!;

    /// <summary>Shows rings, the cheapest first.</summary>
    public void SetData(IEnumerable<CoupleRingItem> lsCoupleRingItem) =>
        _scroller.Show([.. lsCoupleRingItem.OrderBy(static ring => ring.price).Chunk(TripleCoupleRingItemCellView.Places)], (row, rings) => row.SetData(rings, OnBuyRing), _tripleCell);

    protected override void OnCreate() => _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(
        Utilities.GetLocalizeParameter(Utilities.GetLocalize("COUPLE_RING_SHOP_DESC"), $"{SendProposalPopup.Closeness}"));

    private async void OnBuyRing(CoupleRingItem ring)
    {
        // Without a loaded setting or a minimum level the check is skipped. The minimum itself is
        // enough: with 10 required, level 10 may buy and level 9 gets the notice.
        if (GlobalData.Get<CoupleSetting>()?.minLevelToUnlockCouple is { } level && Admin.playerData.levelData.level < level)
        {
            Notice("NOT_ENOUGH_LEVEL_TO_BUY_COUPLE_RING", $"{level}");
            return;
        }

        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, ring.price))
        {
            Notice("NOT_ENOUGH_GEM");
            return;
        }

        // A null result means that the purchase failed; the method ends before any gems are taken
        // from the local balance.
        if (await Waiting.For(Playfab.PlayerService.PurchaseItem(ring.ringId, 1, ring.price, Currency.GEM)) is not { } granted)
        {
            Notice("ERROR_FROM_SERVER");
            return;
        }

        // Brings the local balance in line with the price sent to the server, so it must come
        // after the purchase has succeeded.
        CurrencyManager.Instance.Consume(Currency.GEM, ring.price, "");
        Popups.ShowGrantedReward(granted);
    }

    private void Notice(string key, string? value = null) =>
        Popups.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), value), NoticeSeconds);
}

/// <summary>Three rings side by side.</summary>
public sealed class TripleCoupleRingItemCellView : Component
{
    /// <summary>
    /// Sets how many rings SetData of the shop puts into a row. The template needs at least this
    /// many cells, or the rings beyond them would not be shown.
    /// </summary>
    public const int Places = 3;

    [FromTemplate] private List<CoupleRingItemCellView> _lsCoupleRingItemCellView = null!;

    public void SetData(IReadOnlyList<CoupleRingItem> rings, Action<CoupleRingItem> cbBuyRing)
    {
        // Goes over the cells, not the rings, because the last row may be short. Seven rings make
        // rows of 3, 3 and 1, and in the last one the second and third cells are hidden.
        for (var i = 0; i < _lsCoupleRingItemCellView.Count; i++)
        {
            _lsCoupleRingItemCellView[i].Object.SetActive(i < rings.Count);
            if (i < rings.Count)
                _lsCoupleRingItemCellView[i].SetData(rings[i], cbBuyRing);
        }
    }
}

/// <summary>One ring with its price.</summary>
public sealed class CoupleRingItemCellView : Component
{
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Text _txtPrice = null!;
    /// <summary>
    /// The colours come from the template, one for each rarity, with white as the starting value.
    /// </summary>
    [FromTemplate] private SKColor _colorCommon = SKColors.White;
    [FromTemplate] private SKColor _colorRare = SKColors.White;
    [FromTemplate] private SKColor _colorEpic = SKColors.White;
    [FromTemplate] private SKColor _colorLegendary = SKColors.White;
    [FromTemplate] private SKColor _colorMythical = SKColors.White;

    private CoupleRingItem _coupleRingItem = new();
    private Action<CoupleRingItem>? _cbBuyRing;

    public void SetData(CoupleRingItem coupleRingItem, Action<CoupleRingItem> cbBuyRing)
    {
        (_coupleRingItem, _cbBuyRing) = (coupleRingItem, cbBuyRing);
        var assets = Assets;
        _txtName.Value = Utilities.GetLocalize(coupleRingItem.ringId);
        _txtName.Color = GetColorByRarity(coupleRingItem.rarity);
        _txtDescription.Value = Utilities.GetLocalize(coupleRingItem.ringId + "_desc");
        _txtPrice.Value = Utilities.FormatNumberWithCommas(coupleRingItem.price);
        // Built from the enum name, as in "frame_big_Rare", so the icons have to be named after
        // the members of Rarity.
        _imgBg.Sprite = assets.GetIcon("frame_big_" + coupleRingItem.rarity);
        _imgIcon.Sprite = assets.GetIcon(coupleRingItem.ringId);
    }

    /// <summary>
    /// A rarity without a colour of its own falls back to white instead of throwing.
    /// </summary>
    public SKColor GetColorByRarity(Rarity rarity) => rarity switch
    {
        Rarity.Common => _colorCommon,
        Rarity.Rare => _colorRare,
        Rarity.Epic => _colorEpic,
        Rarity.Legendary => _colorLegendary,
        Rarity.Mythical => _colorMythical,
        _ => SKColors.White,
    };

    /// <summary>
    /// Attached once; the ring and callback are read at the tap, so a refilled cell sells the ring
    /// it shows now.
    /// </summary>
    protected override void OnCreate() => _btnBuy.Clicked += () => _cbBuyRing?.Invoke(_coupleRingItem);
}
