/*
 * Plays through the wardrobe screen: buying, trying on, filtering, saving outfits and the place of
 * the figure. Enter settles the session and opens the tab; Offer picks a skin that is for sale,
 * Give makes the player own one, and Find or TapSkin reach its cell in the list. Outfits change in
 * the game first and are sent to the service when the player goes to the home tab, so tests about
 * saving leave the wardrobe and then look into the service's store or start the game again.
 * session.Script lets a test refuse or delay single calls.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Inventory;

public sealed class WardrobeTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    /// <summary>
    /// Looks among inactive objects, too, so the view is found while another tab is shown.
    /// </summary>
    private InventoryViewController View => Bed.Game.Root.Find<InventoryViewController>(inactive: true)!;

    private static InventoryManager Inventory => GameInstaller.Instance.GetManager<InventoryManager>();

    /// <summary>
    /// Read anew at each use, so it follows the gender and the outfit, A or B, that are chosen at
    /// that moment.
    /// </summary>
    private static SkinCharacter Outfit => Inventory.GetSkinCharacter(Inventory.gender);

    public void Dispose() => session.Dispose();

    [Fact]
    public void What_is_bought_is_worn_paid_once_and_still_worn_after_the_next_start()
    {
        Enter();
        // The player begins with 50 gems, so the limit of 50 makes sure that the hat can be paid.
        var hat = Offer(TypeSkin.hat, 50);
        TapSkin(hat);
        session.See("BuySkinPopup");
        Rest();
        var buy = Bed.Game.Shown("_buyBtn")!.Get<Button>()!;
        buy.Click();
        // The second click comes before the game has run on, so nothing has closed the popup yet.
        // Still only one purchase may be sent and one price paid.
        buy.Click();
        Bed.Until(() => Outfit.hat == hat.item_id, "the hat is worn");
        Bed.Until(() => SessionBed.Admin.playerData.gem == 50 - hat.price_gem, "the hat is paid");
        Assert.Single(session.Sent("PurchaseItem"));

        // another outfit, and this one is kept, too
        Rest();
        Bed.Tap("setBBtn");
        Bed.Until(() => Inventory.setSkinEquipmentFemale == SetSkinQuipment.setB, "outfit B shows");
        Assert.NotEqual(hat.item_id, Outfit.hat);
        // The hat is owned by now, so the same tap puts it on at once instead of opening the
        // purchase popup.
        TapSkin(hat);
        Bed.Until(() => Outfit.hat == hat.item_id, "the hat is worn again");
        Bed.Tap("homeTabBtn");
        // Going home starts the save, and the marks go when it is done. Clearing the cache earlier
        // could lose the outfits that the next start is to show.
        Bed.Until(static () => !GlobalData.Get<SkinCollection>()!.Outfits().Any(static outfit => outfit.isChange), "the outfits are saved");

        GlobalData.ClearCache();
        session.Begin().See("Menu");
        var saved = GlobalData.Get<SkinCollection>()!;
        Assert.Equal((SetSkinQuipment.setB, hat.item_id, hat.item_id), (saved.femaleSetIndex, saved.skinFemaleA.hat, saved.skinFemaleB.hat));
        Assert.Equal(50 - hat.price_gem, SessionBed.Admin.playerData.gem);
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_double_click_puts_a_hat_on_and_leaves_it_on()
    {
        Enter();
        var hat = Give(TypeSkin.hat);
        // The first search brings the hat's row into view. Once the list is at rest, the double
        // click hits a cell that no longer moves.
        Find(hat);
        Rest();
        Bed.DoubleClick(Find(hat).Box);
        // Leaves time for the second click to take effect, which would take the hat off again if
        // it counted as a tap of its own.
        Bed.Run(0.5);
        Assert.Equal(hat.item_id, Outfit.hat);
    }

    [Fact]
    public void A_hand_shows_the_mirror_on_the_first_two_visits()
    {
        session.Settle();
        var seen = new List<bool>();
        for (var visit = 0; visit < 3; visit++)
        {
            Bed.Tap("inventoryTabBtn");
            Bed.Run(0.6);
            seen.Add(Bed.Game.Shows("obj_tutorial_hand_right_inventory"));
            Bed.Tap("homeTabBtn");
            Bed.Run(0.6);
        }

        Assert.Equal([true, true, false], seen);
    }

    [Fact]
    public void A_purchase_that_is_refused_says_so_and_costs_nothing()
    {
        Enter();
        session.Script = static request => request.Call.EndsWith("PurchaseItem", StringComparison.Ordinal) ? Answer.Refusal("NO") : null;
        TapSkin(Offer(TypeSkin.hat, 50));
        session.See("BuySkinPopup");
        Rest();
        Bed.Game.Shown("_buyBtn")!.Get<Button>()!.Click();
        Bed.Until(() => session.Messages.Any(), "the player is told");
        Assert.Equal([Utilities.GetLocalize("BUY_FAILED")], session.Messages);
        Assert.Equal(50, SessionBed.Admin.playerData.gem);
    }

    [Fact]
    public void Trying_on_changes_nothing_and_leads_to_one_purchase_that_is_worn_at_once()
    {
        Enter();
        var before = Outfit.ToList();
        // At most 25 gems each, so that both together stay within the player's 50.
        var (first, second) = (Offer(TypeSkin.hat, 25), Offer(TypeSkin.glasses, 25));
        Bed.Tap("tryOutBtn");
        Assert.False(Bed.Game.Shows("buyTryOutBtn"));
        // Another hat is tried on first. The next one takes its place, so it must not appear in
        // the total, which is the price of first and second alone.
        TapSkin(Inventory.lsItemSkins.Find(skin => skin is { item_type: TypeSkin.hat, gender: GenderSkin.female } && skin != first && !skin.is_owned)!);
        TapSkin(first);
        TapSkin(second);
        Assert.Equal(second.item_id, Bed.Game.Root.Find<InventoryViewController>()!.IdSkinUse());
        // Trying on dresses the figure only; the outfit that would be saved still has the pieces
        // it had before.
        Assert.Equal(before, Outfit.ToList());
        Rest();
        Bed.Tap("buyTryOutBtn");
        session.See("BuySkinsTryPopup");
        Rest();
        Assert.EndsWith($"{first.price_gem + second.price_gem}", Bed.TextOf("_totalTxt"));
        Bed.Tap("_buyBtn");
        Bed.Until(() => Inventory.IsOwner(first.item_id) && Inventory.IsOwner(second.item_id), "both are owned");
        Assert.Equal((first.item_id, second.item_id), (Outfit.hat, Outfit.glasses));
        Assert.False(Bed.Game.Shows("buyTryOutBtn") || Bed.Game.Shows("tryOnDescriptionTxt"));
        // Two skins are bought, but in a single call.
        Assert.Single(session.Sent("PurchaseItem"));
        Assert.Equal(50 - first.price_gem - second.price_gem, SessionBed.Admin.playerData.gem);
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void What_is_tried_on_and_not_for_sale_says_where_it_comes_from()
    {
        Enter();
        var sold = Offer(TypeSkin.glasses, 25);
        // A skin of the zodiac shop, which can't be bought here: the game names its source in
        // place of a buy button.
        var won = Inventory.lsItemSkins.Find(static skin => skin is { item_type: TypeSkin.hat, gender: GenderSkin.female, is_owned: false, specialShop: SpecialShopName.Zodiac })!;
        Bed.Tap("tryOutBtn");
        TapSkin(won);
        Assert.Contains(Utilities.GetLocalize("inventory_tag_zodiac"), Bed.TextOf("tryOnDescriptionTxt"));
        Assert.False(Bed.Game.Shows("buyTryOutBtn"));

        // together with something else only that is for sale
        TapSkin(sold);
        Assert.DoesNotContain(Utilities.GetLocalize("inventory_tag_zodiac"), Bed.TextOf("tryOnDescriptionTxt"));
        Rest();
        Bed.Tap("buyTryOutBtn");
        session.See("BuySkinsTryPopup");
        // The space before the price makes the whole number count: a total of 120 would also end
        // in 20, but not in " 20".
        Assert.EndsWith($" {sold.price_gem}", Bed.TextOf("_totalTxt"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_sign_shows_its_packs_in_both_menus_and_the_collection_leads_back_to_all_signs()
    {
        session.Settle();
        Rest();
        var collection = Open(Constant.PATH_ZODIAC_SHOP_PREFAB);
        // Noted before a sign is chosen, as it is what closing the sign must lead back to.
        var all = Look(collection);
        collection.Get<ZodiacMenuController>()!.ShowTab(ZodiacShopType.Leo);
        Assert.Equal(("Leo", true), Look(collection));
        // On a sign's page the close button goes back to the overview of signs and leaves the menu
        // open.
        collection.Named("_btnClose")!.Get<Button>()!.Click();
        Assert.Equal(("Star signs", false), all);
        Assert.Equal(all, Look(collection));

        var sign = Open(Constant.PATH_ZODIAC_PACKS_SHOP_PREFAB);
        sign.Get<ZodiacPacksMenuController>()!.SetData("Leo");
        Assert.Equal(("Leo", true), Look(sign));
        Assert.Empty(Bed.Failures);

        SceneObject Open(string key)
        {
            var menu = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(key, UtilityUI.canvasOverlayTf!);
            Bed.Until(() => Bed.Game.Shows(key), key + " opens");
            return menu;
        }

        // The title and whether at least one pack cell is active tell a sign's page from the
        // overview.
        static (string Title, bool Packs) Look(SceneObject menu) => (menu.Named("_txtTitle")!.Get<Text>()!.Value, menu.FindAll<ZodiacPackCell>().Exists(static cell => cell.Object.Active));
    }

    /// <summary>Skins by owner's mark and gem price, the order in which they are listed, and how many wishes the filter counts. An N is for sale, a C a clan's; a capital one is owned.</summary>
    [Theory]
    [InlineData("", "N50 N10 n80 c30 n20", "")]
    [InlineData("price", "N10 N50 n20 c30 n80", "6")]
    [InlineData("owned", "n80 c30 n20", "6")]
    [InlineData("zodiac", "c30", "6")]
    [InlineData("clan", "", "6")]
    public void What_is_owned_comes_first_unless_the_button_sorts_by_price_alone(string off, string listed, string count)
    {
        Enter();
        // A mark is split into its parts: "N50" is an owned skin of the normal shop for 50 gems,
        // "c30" a clan skin for 30 that isn't owned. As they share one id, the name is what tells
        // them apart in the list.
        var skins = new[] { "n20", "N10", "c30", "n80", "N50" }.Select(static mark => new ItemSkin
        {
            item_id = "f_hat_001", item_name = mark, item_type = TypeSkin.hat, gender = GenderSkin.both, price_gem = int.Parse(mark[1..]), is_owned = char.IsUpper(mark[0]),
            shopType = mark[0] == 'c' ? ShopType.Clan : ShopType.Normal,
        }).ToList();
        GlobalData.Set(skins);
        Inventory.LoadDataInventory();
        // The word in off names the one wish that is dropped; an empty word keeps them all.
        // Dropping a source leaves only skins of the other sources: without zodiac just c30
        // remains, and without clan nothing does, since no skin here is a zodiac one.
        View.ApplyFilter(new InventoryFilterSetting { SortByPriceDescending = off != "price", IncludeOwnedSkin = off != "owned", IncludeZodiac = off != "zodiac", IncludeClan = off != "clan" });
        Bed.Run(0.5);
        Assert.Equal((listed, count), (Listed(), Bed.Game.Shows("filterCountObj") ? Bed.TextOf("filterCountTxt") : ""));
        if (off != "")
            return;
        // The first tap sorts by price upwards and the second downwards, both without regard to
        // who owns what: n20 comes before N50, and n80 before it on the way down.
        Bed.Tap("sortToggle");
        Bed.Run(0.5);
        Assert.Equal("N10 n20 c30 N50 n80", Listed());
        Bed.Tap("sortToggle");
        Bed.Run(0.5);
        Assert.Equal("n80 N50 c30 n20 N10", Listed());

        // the next list follows the filter again
        Bed.Tap("sortToggle");
        View.ApplyFilter(new());
        Bed.Run(0.5);
        Assert.Equal(listed, Listed());
        Assert.True(Bed.Game.Shown("sortToggle")!.Get<Toggle>()!.Chosen);

        // Places in a row that hold no skin are left out.
        string Listed() => string.Join(' ', View.Object.FindAll<CellViewItemSkin>().Where(static cell => cell.itemSkin is not null).Select(static cell => cell.itemSkin!.item_name));
    }

    [Fact]
    public void What_a_clan_has_lent_goes_with_it()
    {
        Enter();
        var hat = Offer(TypeSkin.hat, 50);
        // The hat is lent in the first round and gone in the second. Its mark has to follow the
        // counts both ways, without a reload of the list.
        foreach (var count in new[] { 1, 0 })
        {
            var counts = new InventoryData();
            // The other counts are carried over, so only the hat differs between the rounds.
            foreach (var (id, number) in InventoryManager.dictInventory!.Where(entry => entry.Key != hat.item_id))
                counts[id] = number;
            // A thing that is gone has no entry at all, rather than one with the number 0.
            if (count > 0)
                counts[hat.item_id] = count;
            GlobalData.Set(counts);
            Assert.Equal(count > 0, hat.is_owned);
        }
    }

    [Fact]
    public void Whole_outfits_have_no_price_and_are_all_listed()
    {
        Enter();
        View.TabTypeSkinClicked(TypeSkin.skinSet);
        Rest();
        Assert.Equal((false, false), (Bed.Game.Shows("sortToggle"), Bed.Game.Shows("filterBtn")));
        Bed.Run(0.3);
        var set = View.Object.FindAll<SkinSetCellViewController>()[0].Object;
        set.Named("tryOutBtn")!.Get<Button>()!.Click();
        Rest();
        // Trying on a set must mark its pieces as chosen, except a tombstone, which isn't checked.
        Assert.All(set.FindAll<CellViewItemSkin>().Where(static cell => cell.itemSkin is { item_type: not TypeSkin.tombstone }), static cell => Assert.True(cell.Object.Named("selectedObj")!.ActiveSelf));

        // a shop that sells nothing of them has none
        View.SetShopType("halloween");
        View.ReloadDataInventory();
        Rest();
        Bed.Run(0.3);
        Assert.Equal(0, View.Object.Named("tableView")!.Get<List>()!.Count);
        Assert.Empty(Bed.Failures);
    }

    /// <summary>The service tells what it has saved after each save, and an answer may be under way while the next thing is put on.</summary>
    [Fact]
    public void An_answer_from_before_takes_nothing_off()
    {
        Enter();
        var hat = Give(TypeSkin.hat);
        var told = false;
        using var late = new ManualResetEventSlim();
        session.Script = request =>
        {
            if (!request.Call.EndsWith("GetUserReadOnlyData", StringComparison.Ordinal) || !request.Text.Contains(PlayFabEquipmentKey.EquipKey))
                return null;
            // The service is asked at once, while the hat isn't on yet, and its answer is then
            // held back until late is set. So the game receives it after the change, when it is
            // out of date.
            var answer = Answer.From(session.Address, request);
            told = true;
            late.Wait();
            return answer;
        };
        var reading = Inventory.ReadOutfits();
        Bed.Until(() => told, "the service has told what it knows");
        Inventory.EquipSkin(hat);
        Bed.Tap("homeTabBtn");
        // Twenty rounds give the game one second of its own time and at least 0.4 seconds of real
        // time, in which it can try to save while the old answer is still held.
        for (var i = 0; i < 20; i++, Thread.Sleep(20))
            Bed.Run(0.05);
        late.Set();
        // Both must have happened before the check: the old answer has been taken in, and the hat
        // is known to the service.
        Bed.Until(() => reading.IsCompleted && IsSaved(hat), "the hat is saved, and the old answer is here");
        Assert.Equal(hat.item_id, Outfit.hat);
    }

    /// <param name="ends">Whether the game ends before the service answers again.</param>
    /// <param name="changes">Whether another machine puts on something else then.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void What_cant_be_saved_stays_on_until_it_can(bool ends, bool changes)
    {
        Enter();
        // Give returns once the skin is owned, so the second call passes over the first hat and
        // yields a different one.
        var (newer, hat) = (Give(TypeSkin.hat), Give(TypeSkin.hat));
        session.Script = static request => request.Call.EndsWith("equip-skin", StringComparison.Ordinal) ? Answer.Status(500) : null;
        Inventory.EquipSkin(hat);
        Bed.Tap("homeTabBtn");
        // Waits for a save that names the hat, as an earlier one may have carried the outfit
        // without it.
        Bed.Until(() => session.Sent("equip-skin").Any(text => text.Contains(hat.item_id)), "the game has tried");
        Bed.Run(1);
        if (ends)
        {
            // The game has to be over before the other machine changes the outfit, so that the
            // change is found only at the next start.
            Bed.Game.Quit();
            if (changes)
                WearElsewhere(newer);
            GlobalData.ClearCache();
            session.Begin().See("Menu");
        }

        // If nothing else was put on meanwhile, the unsaved hat survives the restart. A newer
        // choice from elsewhere wins over it, and the old one must not be sent on top.
        var worn = changes ? newer : hat;
        Assert.Equal(worn.item_id, Outfit.hat);
        session.Script = null;
        Bed.Until(() => IsSaved(worn), "the service knows the hat");
    }

    private void WearElsewhere(ItemSkin hat)
    {
        var store = session.Village.GetRequiredService<Store>();
        Task.Run(() => store.Run(() =>
        {
            var outfit = store.Find<Player>(SessionBed.Admin.playerData.playerId)!.Wardrobe.Female[0];
            // An outfit holds its pieces by item id, so the old hat is found by the "_hat_" in its
            // id. The ids are collected first, because the loop removes from what it would
            // otherwise be reading.
            foreach (var other in outfit.Keys.Where(static id => id.Contains("_hat_")).ToList())
                outfit.Remove(other);
            outfit[hat.item_id] = 1;
        })).Wait();
    }

    /// <summary>A body is drawn anew together with the clothes on it.</summary>
    [Fact]
    public void Another_skin_colour_leaves_the_clothes_on()
    {
        Enter();
        var clothes = Give(TypeSkin.outfit);
        // Waits until the first save is over and no call is under way, so that its answer can't
        // redraw the figures during the check.
        Bed.Until(() => session.Sent("equip-skin").Any() && !GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.IsBusy, "the outfits were saved once");
        // The clothes go on before the body, since only a body that changes under them can show
        // whether they are kept.
        foreach (var skin in new[] { clothes, Inventory.lsItemSkins.Find(static skin => skin.item_id == "f_body_003")! })
            Inventory.EquipItemSkin(Inventory.setSkinEquipmentFemale, skin, GenderSkin.female);
        var figures = Bed.Game.Root.FindAll<CharacterPrefab>();
        Assert.Equal(2, figures.Count);
        Assert.All(figures, figure => Assert.Contains(figure.GetTransform(TypeSkin.outfit).Object.Children, part => part.Name == clothes.item_id));
    }

    /// <summary>
    /// Puts the skin straight into the player's purse on the service, so no gems are spent and the
    /// price limit of 500 only widens the choice. It returns when the game itself has learnt of the
    /// gift.
    /// </summary>
    private ItemSkin Give(TypeSkin part)
    {
        var (skin, store) = (Offer(part, 500), session.Village.GetRequiredService<Store>());
        Task.Run(() => store.Run(() => store.Of<Purse>(SessionBed.Admin.playerData.playerId).Add(skin.item_id, 1, DateTimeOffset.UtcNow))).Wait();
        Bed.Until(() => skin.is_owned, "the game knows of the gift");
        return skin;
    }

    private bool IsSaved(ItemSkin skin)
    {
        var store = session.Village.GetRequiredService<Store>();
        // Looks at the first female outfit only, so it doesn't see a hat that was saved with
        // outfit B.
        return Task.Run(() => store.Run(() => store.Look<Player>(SessionBed.Admin.playerData.playerId).Wardrobe.Female[0].ContainsKey(skin.item_id))).Result;
    }

    [Fact]
    public void A_double_click_takes_one_piece_off_the_list()
    {
        Enter();
        var (first, second) = (Offer(TypeSkin.hat, 25), Offer(TypeSkin.glasses, 25));
        Bed.Tap("tryOutBtn");
        TapSkin(first);
        TapSkin(second);
        Rest();
        Bed.Tap("buyTryOutBtn");
        session.See("BuySkinsTryPopup");
        Rest();
        Bed.Run(1);
        Bed.DoubleClick(Bed.Game.Root.FindAll<CellViewItemBuySkinTry>().Find(static cell => cell.itemSkin is not null)!.Object.Find<Button>()!);
        Bed.Run(1);
        // Two pieces were listed and one remains: the second click must not also take off the
        // piece that has moved up.
        Assert.Equal(1, Bed.Game.Root.FindAll<CellViewItemBuySkinTry>().Count(static cell => cell.itemSkin is not null));
    }

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(1000, 880)]
    [InlineData(800, 600)]
    [InlineData(3840, 2160)]
    [InlineData(5120, 1440)]
    public void The_figure_stands_on_its_plinth_and_nothing_covers_its_feet(int width, int height)
    {
        Enter();
        Bed.Game.Resize(width, height);
        Bed.Run(0.1);
        var (figure, plinth) = (View.Object.Named("character_prefab")!.Box!, View.Object.FindAll<Image>().Find(static image => image.Sprite == "match_plinth")!);
        // Y grows downwards, so a box's origin is its top and the point at its height is its
        // bottom, where the figure has its feet.
        var (head, feet) = (figure.ToScreen(default).Y, figure.ToScreen(new(0, figure.Height)));
        // The feet have to lie between the upper and lower edge of the plinth, and the head below
        // the top of the screen, at each size.
        Assert.InRange(feet.Y, plinth.ToScreen(default).Y, plinth.ToScreen(new(0, plinth.Height)).Y);
        Assert.InRange(head, 0, feet.Y);
        var clothes = View.Object.Named("tableView")!.Box!.Outer!;
        // A box that starts to the right of the feet or below them can't cover them, so its upper
        // left corner is enough to tell.
        Assert.All([clothes, Bed.Game.Shown("inventoryTabBtn")!.Box!], over => Assert.True(over.ToScreen(default).X > feet.X || over.ToScreen(default).Y > feet.Y, $"{over.Object} covers {feet}"));
    }

    /// <summary>
    /// The screen has to be at rest before the tab is tapped and again once the rows are there, so
    /// that the test's first tap finds everything in place.
    /// </summary>
    private void Enter()
    {
        session.Settle();
        Rest();
        Bed.Tap("inventoryTabBtn");
        session.See("skinRowPrefab");
        Rest();
    }

    private void TapSkin(ItemSkin skin) => Find(skin).ItemClick();

    // its cell, wherever it stands
    private CellViewItemSkin Find(ItemSkin skin)
    {
        // Chooses the tab of the skin's type and then jumps from row to row, looking for the cell
        // after each jump, so a skin far down is found as well. Cells are compared by the skin
        // object itself, so it has to come from the list the game uses.
        View.TabTypeSkinClicked(skin.item_type);
        Bed.Run(0.3);
        var list = View.Object.Named("tableView")!.Get<List>()!;
        for (var row = 0; row < list.Count; row++)
        {
            list.JumpToDataIndex(row);
            Bed.Run(0.05);
            if (View.Object.FindAll<CellViewItemSkin>().Find(cell => cell.itemSkin == skin) is { } cell)
                return cell;
        }

        throw new InvalidOperationException($"{skin.item_id} isn't listed");
    }

    /// <summary>
    /// Takes the first match, so it gives the same skin until that one is owned. Skins for both
    /// genders count, too, and First throws if nothing is cheap enough.
    /// </summary>
    private static ItemSkin Offer(TypeSkin part, int gems) =>
        Inventory.lsItemSkins.First(skin => skin.item_type == part && skin is { gender: not GenderSkin.male, is_owned: false, price_gem: > 0, shopType: ShopType.Normal } && skin.price_gem <= gems);

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
