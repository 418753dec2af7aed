using System.Globalization;

namespace Duskhollow;

/// <summary>What the screens of all listed events have: a name, the player's money, and the way out.</summary>
public abstract class EventMenuScreen : Component
{
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnBuyGem = null!;
    [FromTemplate] private SceneObject _goCurrency = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtCurrency = null!;
    [FromTemplate] private Text _txtGem = null!;

    [FromTemplate] private SceneObject _placeFair = null!;
    [FromTemplate] private SceneObject _placeWinter = null!;
    [FromTemplate] private SceneObject _placeAutumn = null!;

    private EventMenuData data = new();
    private bool isClosing;

    /// <summary>The event. Some take place in a season of their own, the others at the fair.</summary>
    protected EventMenuData Data
    {
        get => data;
        set
        {
            data = value;
            var place = value.eventId.Contains("winter") ? _placeWinter : value.eventId.Contains("pumpkin") ? _placeAutumn : _placeFair;
            foreach (var other in (SceneObject[])[_placeFair, _placeWinter, _placeAutumn])
                other.SetActive(other == place);
        }
    }

    /// <summary>Key of what the info button tells.</summary>
    protected abstract string InfoKey { get; }

    /// <summary>Shows what the player has now.</summary>
    public void UpdateEventCurrency()
    {
        if (!this.Exists())
            return;
        var (player, gems) = (Admin.playerData, CurrencyManager.Instance.Shown(Currency.GEM));
        var hasOwn = !Data.currency.Equals(Currency.GEM, StringComparison.OrdinalIgnoreCase);
        _goCurrency.SetActive(hasOwn);
        _imgCurrency.Sprite = Assets.GetIcon(Data.currency.ToLowerInvariant());
        _txtCurrency.Value = player.currencyEvent.GetValueOrDefault(Data.currency, gems).ToString("N0", CultureInfo.CurrentCulture);
        _txtGem.Value = gems.ToString("N0", CultureInfo.CurrentCulture);
    }

    /// <summary>Leaves the event. What was won there is in the wardrobe.</summary>
    public virtual void Close()
    {
        if (isClosing)
            return;
        isClosing = true;
        var wardrobe = EventScreens.Manager<InventoryManager>();
        wardrobe.ReloadDataInventory();
        wardrobe.ReloadEquippedSkin();
        Assets.UnloadSceneObject(Object);
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += Close;
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize(InfoKey));
        _btnBuyGem.Clicked += EventScreens.LeaveForShop;
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, OnGemUpdate);
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
    }

    protected override void OnDestroyed() => CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, OnGemUpdate);

    /// <summary>Marks which tab is open.</summary>
    protected static void Mark(ShopButton tab, bool isOpen) => tab.Object.Box!.SetState("chosen", isOpen);

    private void OnGemUpdate(int gems) => UpdateEventCurrency();

    private bool GoBack()
    {
        if (!UtilityUI.IsWaiting)
            Close();
        return true;
    }
}
