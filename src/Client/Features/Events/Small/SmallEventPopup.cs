/*
 * Holds the state of one small event and shares it with its four menus. OnFirstFrame takes
 * SmallEventData from GlobalData, sorts the shop, fills the menus and starts the countdown; tabs
 * then merely switch which menu is visible. The menus read their data through the properties here
 * and report gains and costs through the Add and Consume methods, which meet in Change and store
 * the data in GlobalData again. OnGlobalDataUpdated brings stored changes back to the menus and
 * marks. Most of this needs _data, which stays null if no event was loaded by the first frame.
 */
namespace Duskhollow;

/// <summary>The small event: visits, a wheel, an exchange and a shop. Its money and tickets live and end with it.</summary>
public sealed class SmallEventPopup : BasePopup
{
    private const string TAG = nameof(SmallEventPopup);

    [FromTemplate] private SceneObject _goTitle = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private TabButton[] _tabBtns = null!;
    [FromTemplate] private SmallEventLoginMenu _loginMenu = null!;
    [FromTemplate] private SmallEventSpinMenu _spinMenu = null!;
    [FromTemplate] private SmallEventTradeMenu _tradeMenu = null!;
    [FromTemplate] private SmallEventShopMenu _shopMenu = null!;
    [FromTemplate] private Image _imgStaticBanner = null!;
    [FromTemplate] private Button _btnPreviewAllSkin = null!;
    [FromTemplate] private Text _txtTimeLeft = null!;
    [FromTemplate] private SceneObject _goSpinBg = null!;
    [FromTemplate] private List<CharacterPrefab> _winners = null!;

    /// <summary>
    /// Null until OnFirstFrame. The plain numbers and EventId fall back to 0 or an empty string
    /// without it, while LoginData, TradeData, ShopData and SpinData throw.
    /// </summary>
    private SmallEventData? _data;

    /// <summary>
    /// The values index _tabBtns and Menus, and the names are the keys that OnTabClick receives. A
    /// new tab needs the same place here, in both arrays and in the labels of OnFirstFrame.
    /// </summary>
    private enum Tab
    {
        Login,
        Spin,
        Trade,
        Shop,
    }

    /// <summary>Lies over everything while the wheel turns.</summary>
    [FromTemplate] public SceneObject GoBlock { get; private set; } = null!;

    /// <summary>Set by whoever opens it: the marks outside have to follow.</summary>
    public Action? CbRefreshNoti { get; set; }

    public string EventId => _data?.eventId ?? "";

    public int TicketNumber => _data?.spinData.ticket ?? 0;

    public int CurrencyNumber => _data?.eventCurrency ?? 0;

    public int TicketPrice => _data?.ticketPrice ?? 0;

    public long Ends => _data?.tsEndDate ?? 0;

    public SmallEventCheckinData LoginData => _data!.checkinData;

    public List<SmallEventExchangeReward> TradeData => _data!.exchangeData;

    public SmallEventShopData ShopData => _data!.shopData;

    public SmallEventSpinData SpinData => _data!.spinData;

    public bool IsExpired => EventScreens.SecondsTo(Ends) <= 0;

    /// <summary>
    /// The order must match Tab, because OnTabClick compares each menu's index with the tab's name.
    /// </summary>
    private SmallEventMenu[] Menus => [_loginMenu, _spinMenu, _tradeMenu, _shopMenu];

    /// <summary>Whether something waits in an event: a gift, a ticket, or a pack for a video.</summary>
    public static bool HasNews(SmallEventData data) =>
        HasFreePack(data.shopData) || HasGift(data.checkinData) || data.spinData.ticket > 0;

    public void AddCurrency(int amount) => Change(amount, 0);

    public void ConsumeCurrency(int amount) => Change(-amount, 0);

    public void AddTicket(int amount) => Change(0, amount);

    public void ConsumeTicket(int amount) => Change(0, -amount);

    /// <summary>Takes the packs as they are now: free ones first, then the smaller ones.</summary>
    public void SetShopData(SmallEventShopData data)
    {
        // Sorted here, so that the shop menu can show listIAP as it stands. With packs worth 500
        // and 100 and a free one, the free one leads, then 100, then 500.
        data.listIAP = [.. data.listIAP.OrderBy(static pack => !EventPackRow.IsFree(pack.itemId)).ThenBy(static pack => pack.customData.currencyEvent)];
        _data!.shopData = data;
    }

    /// <summary>Marks the tabs in which something waits.</summary>
    public void CheckNotify()
    {
        _tabBtns[(int)Tab.Shop].ShowNotify(HasFreePack(ShopData));
        _tabBtns[(int)Tab.Login].ShowNotify(HasGift(LoginData));
        _tabBtns[(int)Tab.Spin].ShowNotify(TicketNumber > 0);
        CbRefreshNoti?.Invoke();
    }

    /// <summary>The player has won a part of an outfit.</summary>
    public void AddSkinToInventory(string itemId)
    {
        // A skin list that isn't loaded gives null, which is not true, so that case ends in the
        // log as well.
        if (GlobalData.Get<List<ItemSkin>>()?.Exists(skin => skin.item_id == itemId) == true)
            _gameInstaller.GetManager<InventoryManager>().UnlockSkinById(itemId);
        else
            Log.Info(TAG, "Not found skin id " + itemId);
    }

    public override void Hide(Action? onComplete = null)
    {
        _goSpinBg.SetActive(false);
        base.Hide(onComplete);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        _btnPreviewAllSkin.Clicked += BtnPreviewAllSkins_OnClicked;
    }

    /// <summary>
    /// The event outlives the popup: a handler left on it would keep the popup in memory and still
    /// be called after its end.
    /// </summary>
    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    protected override void OnFirstFrame()
    {
        string[] labels = ["event_checkin", "event_spin", "event_exchange", "SHOP"];
        for (var i = 0; i < _tabBtns.Length; i++)
            _tabBtns[i].SetData(((Tab)i).ToString(), Utilities.GetLocalize(labels[i]), false, OnTabClick);
        // Without an event the title and the preview button are hidden and the rest stays
        // unfilled. Data that arrives later is ignored too, since OnGlobalDataUpdated returns
        // while _data is null.
        _data = GlobalData.Get<SmallEventData>();
        _goTitle.SetActive(_data is not null);
        _btnPreviewAllSkin.Object.SetActive(_data is not null);
        if (_data is null)
            return;

        _txtTitle.Value = Utilities.GetLocalize("event_small_title_" + EventId);
        _imgStaticBanner.Sprite = Assets.GetIcon(EventId + "_banner");
        SetShopData(_data.shopData);
        // Wings are rows of their own in the exchange, so they are added to every outfit that the
        // figures wear.
        var wings = TradeData.Select(static row => row.reward.itemId).Where(static id => id.StartsWith("wing_", StringComparison.Ordinal));
        CharacterPrefab.Dress(_winners, TradeData.Where(static row => row.reward.lsItems.Count > 0).Select(row => row.reward.lsItems.Concat(wings)));
        // All menus are filled at once, so a change of tab needs no loading. Each is switched on
        // for it, and afterwards just the login menu stays on.
        foreach (var menu in Menus)
        {
            menu.Object.SetActive(true);
            menu.SetData(this);
            menu.UpdateCurrency(CurrencyNumber, TicketNumber);
            menu.Object.SetActive(menu == _loginMenu);
        }

        foreach (var tab in _tabBtns)
            tab.Object.Get<UITabBaseEffect>()?.SetSprites(SmallEventUtils.GetTabSprite(EventId, true), SmallEventUtils.GetTabSprite(EventId, false));
        _tabBtns[0].Object.Get<UITab>()?.OnBaseClick();
        // The end is passed as a function, not a number, so that it can follow _data when that is
        // replaced.
        Start(routine => EventScreens.CountDown(routine, _txtTimeLeft, () => Ends));
        CheckNotify();
    }

    private static bool HasFreePack(SmallEventShopData shop) => shop.listIAP.Exists(static pack => EventPackRow.IsFree(pack.itemId) && pack.customData.limit > 0);

    private static bool HasGift(SmallEventCheckinData days) => days.checkinProcess.Exists(static day => day is { canClaim: true, isClaim: false });

    private void OnGlobalDataUpdated(Type type)
    {
        // Data of another event is left alone: this popup stays with the event it was opened for.
        if (type != typeof(SmallEventData) || _data is null || GlobalData.Get<SmallEventData>() is not { } now || now.eventId != EventId)
            return;
        // After Change the stored object is the one already held, so the menus needn't be filled
        // again and their balances are enough.
        if (now != _data)
        {
            // it was read anew, or has begun anew
            _data = now;
            // Has to come before the menus' SetData, as the shop menu lists the packs in the order
            // it finds.
            SetShopData(now.shopData);
            foreach (var menu in Menus)
                menu.SetData(this);
        }

        foreach (var menu in Menus)
            menu.UpdateCurrency(CurrencyNumber, TicketNumber);
        CheckNotify();
    }

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private void OnTabClick(string tab)
    {
        for (var i = 0; i < Menus.Length; i++)
            Menus[i].Object.SetActive(((Tab)i).ToString() == tab);
    }

    /// <summary>
    /// Takes signed amounts and checks no lower bound; Spin, for one, compares TicketNumber with
    /// its cost before it consumes.
    /// </summary>
    private void Change(int currency, int tickets)
    {
        // While IsTold is true the call changes nothing, so callers can't count on a new balance
        // afterwards.
        if (CurrencyManager.Instance.IsTold)
            return;
        _data!.eventCurrency += currency;
        _data.spinData.ticket += tickets;
        GlobalData.Set(_data);
    }

    private void BtnPreviewAllSkins_OnClicked()
    {
        // A row with parts gives those parts, any other row its own id. A row with three parts and
        // a single wing thus make four ids, and those of unknown type drop out.
        var skins = TradeData.SelectMany(static row => row.reward.lsItems.Count > 0 ? row.reward.lsItems : [row.reward.itemId])
            .Where(static id => Utilities.GetTypeSkin(id) is not TypeSkin.unknown).ToList();
        var preview = Assets.LoadSceneObject(Constant.PATH_PREVIEW_POPUP_VIEW, UtilityUI.LowPopupContainerTf!);
        preview.Get<PreviewViewController>()!.SetData([skins], "");
    }
}
