/*
 * Shows a small event with an outfit tab and a shop tab, and holds the shop menu and the picture
 * tab that big events use too. SetData stores the event, wires the tabs, opens the first, starts
 * the countdown and then fills both menus, which call UpdateEventCurrency back after a change. The
 * countdown closes the screen in the end. The shop menu keeps its pack ids until it is running,
 * and makes the cells only then.
 */
namespace Duskhollow;

/// <summary>A small event of the list: outfits to win on a wheel, and a shop. It closes when its time is up.</summary>
public sealed class EventMenuController : EventMenuScreen
{
    [FromTemplate] private EventSkinMenu _skinMenu = null!;
    [FromTemplate] private EventShopMenu _shopMenu = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private ShopButton[] _tabBtns = null!;
    [FromTemplate] private Button _btnClose2 = null!;

    protected override string InfoKey => "EVENT_SPIN_INFO";

    public async void SetData(EventMenuData eventData)
    {
        // Comes first: setting it also picks the scenery, and the balance and the countdown below
        // read the event from here.
        Data = eventData;
        TrackingService.LogEvent(eventData.eventId + "_open");
        _txtName.Value = Utilities.GetLocalize(eventData.title);
        _tabBtns[0].SetData(() => Open(0), false, true);
        _tabBtns[1].SetData(() => Open(1), false, true);
        // Needs the actions given to the buttons just above, so it can't move up.
        _tabBtns[0].Clicked();
        UpdateEventCurrency();
        Start(CountDownRemainingTime);
        await EventScreens.Wait(() =>
        {
            _skinMenu.SetData(eventData, UpdateEventCurrency);
            _shopMenu.SetData(eventData.shopCurrency, UpdateEventCurrency);
            _shopMenu.ShowWinners(eventData);
            // Nothing here has to be awaited; the finished task only satisfies what Wait expects.
            return Task.CompletedTask;
        });
    }

    public override void Close()
    {
        _skinMenu.Object.SetActive(false);
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnClose2.Clicked += Close;
    }

    /// <summary>
    /// Tab 0 is the outfits and tab 1 the shop, in step with the order of _tabBtns.
    /// </summary>
    private void Open(int tab)
    {
        _skinMenu.Object.SetActive(tab == 0);
        _shopMenu.Object.SetActive(tab == 1);
        for (var i = 0; i < _tabBtns.Length; i++)
            Mark(_tabBtns[i], i == tab);
    }

    private async Task CountDownRemainingTime(Routine routine)
    {
        long left;
        // The time left is worked out anew in each round, not counted down, so late rounds don't
        // add up to an error. If the event is over already, the loop is skipped and the zeros show
        // at once.
        while ((left = EventScreens.SecondsTo(Data.GetEndTimeTimestamp())) > 0)
        {
            _txtTime.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("End_After_Short_Time"), Utilities.GetTimesFormat(left).Trim());
            await routine.RealSeconds(1);
        }

        _txtTime.Value = "00:00:00";
        await EventScreens.End(routine, this, Data);
        Close();
    }
}

/// <summary>The shop tab of an event.</summary>
public sealed class EventShopMenu : Component
{
    [FromTemplate] private Pattern<PackCell> _packTemplate = null!;
    [FromTemplate] private Box _container = null!;
    [FromTemplate] private List<CharacterPrefab> _winners = null!;

    /// <summary>
    /// Packs still to be made into cells, not all that are on sale: Fill empties it.
    /// </summary>
    private IReadOnlyList<string> ids = [];
    private Action? success;

    /// <param name="lsId">The packs of the shop that this event sells.</param>
    /// <param name="success">Runs after a purchase.</param>
    public void SetData(IReadOnlyList<string>? lsId, Action success)
    {
        (ids, this.success) = (lsId ?? [], success);
        // While the menu is inactive nothing is planned here; the ids wait for OnActivated. Should
        // both plan a Fill, the second finds no ids and adds nothing.
        if (Running)
            Later(Fill, 0);
    }

    public void ShowWinners(EventMenuData eventData) => EventOutfits.Show(_winners, eventData);

    // what stands in it wakes up after it
    protected override void OnActivated() => Later(Fill, 0);

    private void Fill()
    {
        // The tab may have been left between planning and running. The ids are kept then, and the
        // next activation tries again.
        if (!Running)
            return;
        var packs = GlobalData.Get<ShopEvent>()?.lsShopPack ?? [];
        // Cells follow the order of the ids, not that of the shop, and an id without a pack is
        // skipped: of a, b and c with b unknown, a and c appear.
        foreach (var id in ids)
            if (packs.Find(pack => pack.uid == id) is { } pack)
                _packTemplate.Copy(_container).SetData(pack, success);
        // Without this, each return to the tab would add the same packs once more.
        ids = [];
    }
}

/// <summary>A tab of an event's menu, with a picture and a name.</summary>
public sealed class EventShopButton : ShopButton
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtTitle = null!;

    public void SetEventData(string icon, string title)
    {
        _imgIcon.Sprite = icon;
        _txtTitle.Value = title;
    }
}
