using SkiaSharp;

namespace Duskhollow;

/// <summary>The stall with the rings.</summary>
public sealed class CoupleRingShopController : Component
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<TripleCoupleRingItemCellView> _tripleCell = null!;
    [FromTemplate] private Button _btnInfo = null!;

    [Manager] private PopupManager _popupManager = null!;
    [Manager] private PlayfabManager _playfabManager = null!;

    private static bool IsTaken => GameInstaller.Instance.GetManager<CoupleController>().CoupleId != "";

    /// <summary>Shows rings, the cheapest first.</summary>
    public void SetData(IEnumerable<CoupleRingItem> lsCoupleRingItem) =>
        _scroller.Show([.. lsCoupleRingItem.OrderBy(static ring => ring.price).Chunk(TripleCoupleRingItemCellView.Places)], (row, rings) => row.SetData(rings, OnBuyRing), _tripleCell);

    protected override void OnCreate() => _btnInfo.Clicked += () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalizeParameter(Utilities.GetLocalize("COUPLE_RING_SHOP_DESC"), $"{SendProposalPopup.Closeness}"));

    private void OnBuyRing(CoupleRingItem ring)
    {
        if (GlobalData.Get<CoupleSetting>()?.minLevelToUnlockCouple is { } level && GameInstaller.Instance.GetManager<DataAdmin>().playerData.levelData.level < level)
        {
            Notice("NOT_ENOUGH_LEVEL_TO_BUY_COUPLE_RING", $"{level}");
            return;
        }

        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, ring.price))
        {
            Notice("NOT_ENOUGH_GEM");
            return;
        }

        // rings are dear, and the shop is scrolled over them
        _popupManager.AskToSpend(ring.price, () => Buy(ring), WhatForbidsToPropose());
    }

    private static string WhatForbidsToPropose() =>
        IsTaken ? Utilities.GetLocalize("COUPLE_TAKEN")
        : SendProposalPopup.CloseFriends.Count == 0 ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("COUPLE_NOBODY_CLOSE"), $"{SendProposalPopup.Closeness}")
        : "";

    private async void Buy(CoupleRingItem ring)
    {
        var granted = await Waiting.For(_playfabManager.PlayerService.PurchaseItem(ring.ringId, 1, ring.price, Currency.GEM));
        if (granted is null)
        {
            Notice("ERROR_FROM_SERVER");
            return;
        }

        CurrencyManager.Instance.Consume(Currency.GEM, ring.price, "");
        _popupManager.ShowGrantedReward(granted, () => Offer(ring));
    }

    // whoever has a ring and somebody for it needn't look for it in the bag
    private void Offer(CoupleRingItem ring)
    {
        if (!IsTaken && SendProposalPopup.CloseFriends.Count > 0)
            _popupManager.ShowPopup<SendProposalPopup>(Constant.PATH_SEND_PROPOSAL_POPUP, UtilityUI.LowPopupContainerTf!).SetData(ring, null);
    }

    private void Notice(string key, string? value = null) =>
        _popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), value), NoticeSeconds);
}

/// <summary>Three rings side by side.</summary>
public sealed class TripleCoupleRingItemCellView : Component
{
    public const int Places = 3;

    [FromTemplate] private List<CoupleRingItemCellView> _lsCoupleRingItemCellView = null!;

    public void SetData(IReadOnlyList<CoupleRingItem> rings, Action<CoupleRingItem> cbBuyRing)
    {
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
        var assets = GameInstaller.Instance.GetManager<AssetsManager>();
        _txtName.Value = Utilities.GetLocalize(coupleRingItem.ringId);
        _txtName.Color = GetColorByRarity(coupleRingItem.rarity);
        _txtDescription.Value = Utilities.GetLocalize(coupleRingItem.ringId + "_desc");
        _txtPrice.Value = Utilities.FormatNumberWithCommas(coupleRingItem.price);
        _imgBg.Sprite = assets.GetIcon("frame_big_" + coupleRingItem.rarity);
        _imgIcon.Sprite = assets.GetIcon(coupleRingItem.ringId);
    }

    public SKColor GetColorByRarity(Rarity rarity) => rarity switch
    {
        Rarity.Common => _colorCommon,
        Rarity.Rare => _colorRare,
        Rarity.Epic => _colorEpic,
        Rarity.Legendary => _colorLegendary,
        Rarity.Mythical => _colorMythical,
        _ => SKColors.White,
    };

    protected override void OnCreate() => _btnBuy.Clicked += () => _cbBuyRing?.Invoke(_coupleRingItem);
}
