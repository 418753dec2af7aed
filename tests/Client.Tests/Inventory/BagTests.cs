/*
 * Plays through the bag popup: what it lists, its pages, combining and upgrading fragments,
 * wearing effects and being refused. A test fills the things dictionary and then calls Open, which
 * settles the session, puts the scripted inventory in place and shows the popup. From then on the
 * bag is read through Answers, which builds the inventory from things at each request. A test that
 * needs another call answered differently sets session.Script again, wrapped in Answers, or the
 * made-up things would vanish with the next read.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Inventory;

/// <summary>The bag, with things that a new player hasn't got: the service's answer is filled up.</summary>
public sealed class BagTests : IDisposable
{
    private readonly SessionBed session = new();
    /// <summary>
    /// What the service claims the player owns, by item id: class, number, and the time left, where
    /// null stands for no expiry. It is read at each inventory request, so a change shows only once
    /// the game asks again.
    /// </summary>
    private readonly Dictionary<string, (string Class, int Number, TimeSpan? Left)> things = [];

    private TestBed Bed => session.Bed;

    private BagPopup Bag => UtilityUI.LowPopupContainerTf!.Object.Find<BagPopup>()!;

    private static CurrencyManager Money => CurrencyManager.Instance;

    public void Dispose() => session.Dispose();

    [Fact]
    public void The_bag_lists_what_is_there_rarest_last_and_each_box_for_itself()
    {
        things["fragRare"] = ("fragment", 72, null);
        things["fragCommon"] = ("fragment", 134, null);
        things["key_rename"] = ("KeyItem", 2, null);
        things["key_event_spin"] = ("KeyItem", 0, null);
        things["iap_zodiac_leo_female"] = ("GiftBox", 2, null);
        things["join_room_effect_bats"] = ("join_room_effect", 1, TimeSpan.FromSeconds(-5));
        things["join_room_effect_ghost"] = ("join_room_effect", 1, TimeSpan.FromDays(500));
        Open();
        // Six cells are left: 134 common fragments, 2 rename keys, two boxes without a number, the
        // effect and 72 rare fragments. The two empty texts make the three spaces before
        // "Forever". The key with number 0 and the effect that ended five seconds ago get no cell.
        Assert.Equal("134 2   Forever 72", string.Join(' ', Cells().Select(static cell => cell.Object.Named("_quantityTxt")!.Get<Text>()!.Value)));

        // what is spent elsewhere goes from the list
        things.Remove("key_rename");
        // The entry is gone from things before the game forgets its copy, so the read that follows
        // finds five cells' worth.
        GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData().Forget();
        Bed.Until(() => Cells().Count == 5, "the empty cell goes");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Another_page_of_the_bag_begins_at_its_top()
    {
        // Boxes get a cell each, so 30 of them make the first page long enough to be scrolled to
        // 400.
        things["iap_zodiac_leo_female"] = ("GiftBox", 30, null);
        foreach (var badge in Enumerable.Range(0, 30))
            things[$"badge_{badge}"] = ("badge", 1, null);
        Open();
        var list = Bag.Object.Named("tableView")!.Get<List>()!;
        list.ScrollPosition = 400;
        Bag.Object.FindAll<Tab>()[2].Click();
        // Waiting for the first badge and for rest makes sure that the position belongs to the new
        // page and not to the old one.
        Bed.Until(() => Cells() is [{ Item.type: BagItemType.BADGE }, ..] && Bed.Game.AtRest, "the badges show");
        Assert.Equal(0, list.ScrollPosition);
    }

    [Fact]
    public void No_frame_stays_on_what_lies_in_its_place_afterwards()
    {
        things["fragCommon"] = ("fragment", 134, null);
        things["frame_default"] = ("frame", 1, null);
        Open();
        var tabs = Bag.Object.FindAll<Tab>();
        tabs[1].Click();
        Bed.Until(() => Cells() is [{ Item.type: BagItemType.FRAME } cell] && Looks(cell) > 0, "the frame shows");
        tabs[0].Click();
        Bed.Until(() => Cells() is [{ Item.type: BagItemType.FRAGMENT }], "the items are back");
        // A frame hangs as a child under the icon. The fragment now shown first must have none, or
        // the frame was left behind when the page changed.
        Assert.Equal(0, Looks(Cells()[0]));

        static int Looks(CellViewItemBag cell) => cell.Object.Named("_iconImg")!.Children.Count;
    }

    [Fact]
    public void Fragments_become_skins_and_better_fragments_and_nothing_is_lost_on_a_refusal()
    {
        things["fragCommon"] = ("fragment", 134, null);
        Open();
        Tap(0);
        session.See("ItemInBagPopup");
        // A skin takes 60 fragments: 134 are enough for two, which uses 120. One step down leaves
        // one skin and 60 of 134.
        Assert.Equal(("2/2", "120/134"), (Bed.TextOf("_resultCombineTxt"), Bed.TextOf("_resultSliderTxt")));
        Click("_minusBnt");
        Assert.Equal("60/134", Bed.TextOf("_resultSliderTxt"));

        var skin = GlobalData.Get<List<ItemSkin>>()!.First(static skin => !skin.is_owned);
        // The refusal stands in the body alone: the HTTP status is 200, the status inside is 500.
        // The game has to look inside to notice it.
        var answer = Answer.Status(200, """{"status":500,"message":"NOT_ENOUGHT_FRAG","data":null}""");
        // The lambda captures the variable, not its present value, so giving answer a new reply
        // below changes what the next combine gets.
        session.Script = Answers(request => request.Call.EndsWith("/fragment", StringComparison.Ordinal) ? answer : null);
        Click("_combineBtn");
        Bed.Until(() => !Bed.Game.Shows("_loadingObj"), "the refusal has arrived");
        Assert.Equal(134, Money.Quantity("fragCommon"));

        // The skin comes as two grants of one each, while possessions gives totals: 2 of the skin
        // and 134 - 60 = 74 fragments. Adding the grants on top of the totals would give 4 skins,
        // which the check below would catch.
        answer = Answer.Status(200, $$"""
            {"status":200,"message":"","data":{"ListGrantedItem":[{"ItemId":"{{skin.item_id}}","Quantity":1},{"ItemId":"{{skin.item_id}}","Quantity":1}],"ListGrantedCurrency":[]},
            "possessions":{"at":9000000000000000000,"changed":[{"ItemId":"{{skin.item_id}}","ItemClass":"hat","RemainingUses":2,"came":2},{"ItemId":"fragCommon","ItemClass":"fragment","RemainingUses":74}]} }
            """);
        Click("_combineBtn");

        // whoever reads the bag anew finds the same
        (things["fragCommon"], things[skin.item_id]) = (("fragment", 74, null), ("hat", 2, null));
        session.See("RewardsPopup");
        Assert.Equal((74, 2, true), (Money.Quantity("fragCommon"), GlobalData.Get<InventoryData>()![skin.item_id], skin.is_owned));
        Assert.Empty(Bed.Failures);
    }

    /// <summary>What the player does in the bag, the call that is refused, and what they read about it.</summary>
    [Theory]
    [InlineData("join_room_effect_ghost", "join_room_effect", "_tapBtn", "equip-ingame-effect", "UNKNOWN_ERROR\nBUSY")]
    [InlineData("fragCommon", "fragment", "_tapBtn _upgradeBtn _upgradeBtn", "fragment", "BUSY")]
    [InlineData("iap_zodiac_leo_female", "GiftBox", "_tapBtn _useBtn", "UnlockContainerItem", "ERROR_UNKNOW")]
    public void A_refusal_is_told_once(string thing, string kind, string taps, string call, string told)
    {
        things[thing] = (kind, 200, null);
        Open();
        session.Script = Answers(request => request.Call.EndsWith("/" + call, StringComparison.Ordinal) ? Answer.Refusal("BUSY") : null);
        foreach (var tap in taps.Split(' '))
        {
            // A later button appears only after the tap before it, so each is awaited by name,
            // with the screen at rest, before it is clicked.
            Bed.Until(() => Bed.Game.AtRest && Bed.Game.Shows(tap), tap);
            Click(tap);
        }

        Bed.Until(() => session.Messages.Any(), "the player is told");
        // The extra half second gives a second message time to turn up, which would break the
        // comparison with exactly one.
        Bed.Run(0.5);
        // Each line of told is a key of its own, so "UNKNOWN_ERROR\nBUSY" stands for one message
        // of two translated lines, not for two messages.
        Assert.Equal([string.Join('\n', told.Split('\n').Select(Utilities.GetLocalize))], session.Messages);
    }

    [Fact]
    public void Only_what_was_put_on_last_is_marked_as_worn()
    {
        foreach (var effect in new[] { "join_room_effect_bats", "join_room_effect_ghost" })
            things[effect] = ("join_room_effect", 1, TimeSpan.FromDays(500));
        Open();
        session.Script = Answers(static request => request.Call.EndsWith("/equip-ingame-effect", StringComparison.Ordinal) ? Answer.Data("{}") : null);
        for (var worn = 0; worn < 2; worn++)
        {
            Tap(worn);
            // The wait must also be over before the next round taps the other effect.
            Bed.Until(() => Cells()[worn].IsEquipped && !UtilityUI.IsWaiting, "it is worn");

            // after each change the player's record is read anew
            SessionBed.Admin.PostEvent(Tool.Clone(SessionBed.Admin.playerData)!);
            Bed.Run(0.2);
        }

        // The first effect was marked in the first round, so false in its place shows that putting
        // on the second took the mark away.
        Assert.Equal([false, true], Cells().Select(static cell => cell.IsEquipped));
    }

    [Fact]
    public void An_answer_without_outfits_is_none()
    {
        things["fragCommon"] = ("fragment", 134, null);
        Open();
        // The call succeeds, but its data has no list of grants. The game has to end in a plain
        // notice, without rewards and without taking fragments off the count.
        session.Script = Answers(static request => request.Call.EndsWith("/fragment", StringComparison.Ordinal) ? Answer.Data("{}") : null);
        Tap(0);
        session.See("ItemInBagPopup");
        Click("_combineBtn");
        session.See("ConfirmPopup");
        Bed.Until(() => !Bed.Game.Shows("ItemInBagPopup"), "it is over");
        Assert.False(Bed.Game.Shows("RewardsPopup"));
        Assert.Equal(134, Money.Quantity("fragCommon"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_thing_that_is_spent_counts_down_and_its_list_hears_of_the_last_one()
    {
        things["fragCommon"] = ("fragment", 3, null);
        Open();
        var (cell, gone) = (Cells()[0], new List<ItemBagCallbackParam>());
        cell.SetData(cell.Item, SessionBed.Admin.playerData, gone.Add, IBaseItemBag.RequireManagerData.Find(), true);
        // The argument is the number spent, not the number left: 3 - 2 leaves 1 and the list hears
        // nothing, then 1 - 1 leaves 0 and the callback gets the fragment's id.
        cell.OnQuantityChanged(2);
        Assert.Empty(gone);
        cell.OnQuantityChanged(1);
        Assert.Equal("fragCommon", Assert.IsType<FragmentCallbackParam>(Assert.Single(gone)).id);
        Assert.Equal("0", cell.Object.Named("_quantityTxt")!.Get<Text>()!.Value);
    }

    private void Open()
    {
        // Settle comes before the script, so the session gets that far on the service's own
        // inventory.
        session.Settle();
        session.Script = Answers(static _ => null);
        Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<BagPopup>(UtilityUI.LowPopupContainerTf!);
        Bed.Until(() => Bag.Object.FindAll<CellViewItemBag>().Count > 0, "the bag is read");
        Bed.Run(0.5);
    }

    /// <summary>
    /// The inventory is caught before others is asked, so a test's own rule can't replace it. A
    /// null from others is handed on as it is.
    /// </summary>
    private Func<ReceivedRequest, Answer?> Answers(Func<ReceivedRequest, Answer?> others) => request => request.Call.EndsWith("GetUserInventory", StringComparison.Ordinal)
        ? Answer.Data($$"""{"Inventory":[{{string.Join(',', things.Select(static thing => Describe(thing.Key, thing.Value)))}}],"VirtualCurrency":{"GL":1,"GM":2},"at":{{DateTime.UtcNow.Ticks}} }""")
        : others(request);

    private static string Describe(string id, (string Class, int Number, TimeSpan? Left) thing)
    {
        // The end is given in Unix milliseconds counted from now, so a negative time left makes a
        // thing that has already expired. Without a time the whole field is left out.
        var end = thing.Left is { } left ? $",\"CustomData\":{{\"expired\":\"{(DateTimeOffset.UtcNow + left).ToUnixTimeMilliseconds()}\"}}" : "";
        return $$"""{"ItemId":"{{id}}","ItemInstanceId":"{{id}}","ItemClass":"{{thing.Class}}","RemainingUses":{{thing.Number}}{{end}} }""";
    }

    /// <summary>
    /// Cells whose first child is switched off show nothing and are skipped, so an index here
    /// counts filled cells only.
    /// </summary>
    private List<CellViewItemBag> Cells() => Bag.Object.FindAll<CellViewItemBag>().FindAll(static cell => cell.Object.Children[0].ActiveSelf);

    private void Tap(int cell) => Cells()[cell].Object.Named("_tapBtn")!.Get<Button>()!.Click();

    private void Click(string name) => Bed.Game.Shown(name)!.Get<Button>()!.Click();
}
