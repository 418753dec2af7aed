namespace Duskhollow;

/// <summary>The way from the shop's page to the offers that end. A mark says that one of them is free.</summary>
public sealed class OffersEntry : Component
{
    [FromTemplate] private Button _btnOffers = null!;
    [FromTemplate] private SceneObject _goGift = null!;

    protected override void OnCreate() => _btnOffers.Clicked += OpenOffers;

    protected override void OnActivated() => ShowGift();

    private void OpenOffers()
    {
        var screen = Assets.LoadSceneObject(Constant.PATH_SHOP_MENU_PREFAB, UtilityUI.canvasOverlayTf!);
        var menu = screen.Get<ShopMenuController>()!;
        menu.Closed += ShowGift;
        menu.SetData("daily");
    }

    private void ShowGift()
    {
        if (this.Exists())
            _goGift.SetActive(OfferPeriod.HasGift());
    }
}
