/*
 * The frame of the season menu: its tabs, counters, intro pages, discount and the shop for the
 * avatar frame. OnCreate takes the running event and wires the buttons, and the first frame opens
 * the spin tab through Show. Each tab goes through Open, which shows one panel and fills it. The
 * wheels in the class's other part share _dictHalloweenItems, and they lock the menu through
 * SetIsPlayAnim while they turn.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The tabs of a season's menu.</summary>
public enum HalloweenMenu
{
    /// <summary>
    /// The numbers are places in _tabBtns, in the actions of Show and in the panels of Open. All of
    /// them have to keep the same order.
    /// </summary>
    Spin = 0,
    Orbs = 1,
    Pumpkins = 2,
    Frame = 3,
}

/// <summary>A season with a roulette, orbs that bring outfits in three shards, a shop for outfits and a frame.</summary>
public sealed partial class HalloweenMenuController : Component
{
    private const string Pumpkin = "Pumpkin";
    private const string GhostOrb = "GhostOrb";
    /// <summary>
    /// Serves as the item's name in the purchase and, in lower case, as the name of its sprite.
    /// </summary>
    private const string SeasonFrame = "frame_LunarNewYear2021";
    private const int FRAME_PRICE = 3000;

    [FromTemplate] private SceneObject _spinMenuObj = null!;
    [FromTemplate] private SceneObject _orbMenuObj = null!;
    [FromTemplate] private SceneObject _frameShopObj = null!;
    [FromTemplate] private InventoryViewController _pumpkinShopController = null!;
    [FromTemplate] private ShopButton[] _tabBtns = null!;
    [FromTemplate] private SceneObject _stopPanel = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Button _infoBtn = null!;
    [FromTemplate] private Text _pumpkinTxt = null!;
    [FromTemplate] private Text _orbTxt = null!;
    [FromTemplate] private Text _gemTxt = null!;
    [FromTemplate] private SceneObject _introObj = null!;
    [FromTemplate] private SceneObject _page1 = null!;
    [FromTemplate] private SceneObject _page2 = null!;
    [FromTemplate] private SceneObject _page3 = null!;
    [FromTemplate] private Text _eventTimeTxt = null!;
    [FromTemplate] private Text _spinInfoTxt = null!;
    [FromTemplate] private Button _nextBtn = null!;
    [FromTemplate] private SceneObject _titleDiscountObj = null!;
    [FromTemplate] private Text _nbDiscountGbj = null!;
    [FromTemplate] private Box _rtAvatar = null!;
    [FromTemplate] private Text _txtFramePrice = null!;
    [FromTemplate] private SceneObject _objOwned = null!;
    [FromTemplate] private Button _buyFrameBtn = null!;

    /// <summary>
    /// Counts by type: "Pumpkin", "GhostOrb" and one entry for each kind of shard. A missing key
    /// counts as zero. The reward views and the orb popup get this same dictionary, so it must not
    /// be replaced by a new one.
    /// </summary>
    private readonly Dictionary<string, long> _dictHalloweenItems = [];
    private readonly HashSet<string> _framesInBag = [];
    private CurrentEventData running = new();
    [Manager] private InventoryManager _inventoryManager = null!;
    /// <summary>
    /// Set only through SetIsPlayAnim. While it is true, Open, ShowIntro and GoBack leave the menu
    /// as it is.
    /// </summary>
    private bool _isAnimPlaying;
    private int _currentPage;

    /// <summary>Says what so many turns of a wheel bring. Nobody can turn without it.</summary>
    public Func<string, int, Task<List<SpinResult>?>>? Draw { get; set; }

    /// <summary>
    /// Null when no event is going on. The discount and the dates are then hidden, and prices stay
    /// full.
    /// </summary>
    private static EventData? Season => Admin.clientSettingSystemData.setting.ongoingEvent;

    /// <summary>Opens the season on one of its tabs.</summary>
    public void Show(HalloweenMenu menu)
    {
        UpdateCurrency();
        // Same order as HalloweenMenu. The shop needs no filling here, hence the null.
        Action[] opens = [() => Open(_spinMenuObj, OpenSpinMenu), () => Open(_orbMenuObj, LoadOrbShopData), () => Open(_pumpkinShopController.Object, null), () => Open(_frameShopObj, LoadShopFrame)];
        for (var i = 0; i < _tabBtns.Length; i++)
            _tabBtns[i].SetData(opens[i], false, true);
        // Goes through the button's own action, so SetData must have been called on it before.
        _tabBtns[(int)menu].Clicked();
        // The intro comes by itself only until this flag is saved. After that it takes the info
        // button.
        if (DataManager.GetBool(SaveTag.hasStartHalloweenEvent))
            return;
        ShowIntro();
        DataManager.SetBool(SaveTag.hasStartHalloweenEvent, true);
    }

    protected override void OnCreate()
    {
        // First of all, because the shop type on the next line is read from it.
        running = Screens.eventData;
        _pumpkinShopController.SetShopType(running.shopType);
        _pumpkinShopController.OnBuySuccess += UpdateCurrency;
        _closeBtn.Clicked += Close;
        _infoBtn.Clicked += ShowIntro;
        _nextBtn.Clicked += () => LoadPage(_currentPage + 1);
        _buyFrameBtn.Clicked += BuyFrame;
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        ListenToWheels();
        ShowDiscount();
    }

    /// <summary>
    /// The first tab opens here and not in OnCreate, because the spin button is enabled only if
    /// Draw is set, and FestivalDoors sets Draw after the menu is loaded.
    /// </summary>
    protected override void OnFirstFrame() => Show(HalloweenMenu.Spin);

    // the wardrobe is everybody's again
    protected override void OnDestroyed() => _inventoryManager.SetShopType("");

    /// <summary>
    /// Escape closes the intro first and the menu only on the next press. While a wheel turns it
    /// does nothing, but the answer is true all the same.
    /// </summary>
    private bool GoBack()
    {
        if (_introObj.Active)
            _introObj.SetActive(false);
        else if (!_isAnimPlaying)
            Close();
        return true;
    }

    private void Close()
    {
        // the wardrobe lists everything again
        _inventoryManager.SetShopType("");
        // Comes after the shop type is cleared, so that the lists are loaded without it.
        // OnDestroyed clears the type as well, for a menu that goes without Close.
        _inventoryManager.ReloadDataInventory();
        _inventoryManager.ReloadEquippedSkin();
        Assets.UnloadSceneObject(Object);
    }

    private void Open(SceneObject panel, Action? fill)
    {
        if (_isAnimPlaying)
            return;
        // Same order as _tabBtns, because one index serves both the panel and its button.
        SceneObject[] panels = [_spinMenuObj, _orbMenuObj, _pumpkinShopController.Object, _frameShopObj];
        for (var i = 0; i < panels.Length; i++)
        {
            panels[i].SetActive(panels[i] == panel);
            _tabBtns[i].Box.SetState("chosen", panels[i] == panel);
        }

        fill?.Invoke();
    }

    /// <summary>
    /// Nothing watches the counts, so whoever changes one has to call this afterwards. Gems come
    /// from CurrencyManager, pumpkins and orbs from the dictionary.
    /// </summary>
    private void UpdateCurrency()
    {
        _pumpkinTxt.Value = _dictHalloweenItems.GetValueOrDefault(Pumpkin).ToString("N0", CultureInfo.CurrentCulture);
        _orbTxt.Value = _dictHalloweenItems.GetValueOrDefault(GhostOrb).ToString("N0", CultureInfo.CurrentCulture);
        _gemTxt.Value = CurrencyManager.Instance.Quantity(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);
    }

    private void SetIsPlayAnim(bool isPlaying)
    {
        _isAnimPlaying = isPlaying;
        _stopPanel.SetActive(isPlaying);
        // Turning needs Draw as well as a wheel at rest. Without Draw these two buttons stay off,
        // while buying orbs and changing the mode still work. Setting Draw does not refresh them;
        // the next call here does.
        _useOrbBtn.Interactable = _spinBtn.Interactable = !isPlaying && Draw is not null;
        _buyOrbBtn.Interactable = _spinModeBtn.Interactable = !isPlaying;
    }

    // what it is about

    private void ShowDiscount()
    {
        var isOn = Season?.shouldEnablePromotion == true;
        _titleDiscountObj.SetActive(isOn);
        _nbDiscountGbj.Object.SetActive(isOn);
        // Past this point Season cannot be null, which the code below relies on.
        if (!isOn)
            return;
        // At most two decimals and no trailing zeros: 0.25 gives "25" and 0.125 gives "12.5".
        var percent = (Season!.promotionDiscount * 100).ToString("0.##", CultureInfo.InvariantCulture);
        _titleDiscountObj.Find<Text>()!.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("halloween_discount_title"), percent);
        _nbDiscountGbj.Value = $"-{percent}%";
    }

    private void ShowIntro()
    {
        if (_isAnimPlaying)
            return;
        _introObj.SetActive(true);
        // An event without an end time shows no dates.
        _eventTimeTxt.Object.SetActive(Season is { endTime: > 0 });
        if (Season is { } season)
            _eventTimeTxt.Value = Utilities.DateSpan(Utilities.GetDateTimeFromTimeStamp(season.startTime), Utilities.GetDateTimeFromTimeStamp(season.endTime));
        var about = running.eventGame switch
        {
            EventGame.LunaNewYear2021 => "tet2021_spin_info",
            EventGame.Halloween2020 => "halloween_spin_info",
            _ => "",
        };
        // An event that has no text of its own leaves the field empty and looks nothing up. The
        // price given is that of a single turn before any discount.
        _spinInfoTxt.Value = about == "" ? "" : Utilities.GetLocalizeParameter(Utilities.GetLocalize(about), PriceGem.ToString(CultureInfo.CurrentCulture));
        LoadPage(0);
    }

    /// <summary>
    /// The next button asks for the current page plus one. After 0, 1 and 2 comes 3, which matches
    /// no page: all three are hidden and the intro closes.
    /// </summary>
    private void LoadPage(int page)
    {
        _currentPage = page;
        SceneObject[] pages = [_page1, _page2, _page3];
        for (var i = 0; i < pages.Length; i++)
            pages[i].SetActive(i == page);
        if (page >= pages.Length)
            _introObj.SetActive(false);
    }

    // the frame

    private void LoadShopFrame()
    {
        _txtFramePrice.Value = FRAME_PRICE.ToString("N0", CultureInfo.CurrentCulture);
        ShowFrameOwned();
        // The tab can be opened again and again, so the picture from last time has to go before a
        // new one is loaded.
        _rtAvatar.Object.DestroyChildren();
        // If the content has no sprite for the season's frame, "frame_007" is shown in its place.
        Assets.LoadSkinPrefab(Content.Current.Sprites.Has(SeasonFrame.ToLowerInvariant()) ? SeasonFrame.ToLowerInvariant() : "frame_007", _rtAvatar.Object);
    }

    private void BuyFrame()
    {
        // Either check can refuse. The frame is added only when Consume itself has said yes.
        if (!CurrencyManager.Instance.HasEnough(Currency.PUMPKIN, FRAME_PRICE) || !CurrencyManager.Instance.Consume(Currency.PUMPKIN, FRAME_PRICE, SeasonFrame))
        {
            Notices.Show("not_enough_" + running.currencyName1, 1.5f);
            return;
        }

        _framesInBag.Add(SeasonFrame);
        UpdateCurrency();
        ShowFrameOwned();
    }

    private void ShowFrameOwned()
    {
        _objOwned.SetActive(_framesInBag.Contains(SeasonFrame));
        _buyFrameBtn.Interactable = !_framesInBag.Contains(SeasonFrame);
    }
}
