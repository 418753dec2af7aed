/*
 * Drives the running game through buttons and popups, as a player would, and checks that
 * purchases, sales, crafting and a box agree with the service's store. One long test holds the
 * scenario; Fill seeds the store before the first step, and Compare later sets the game's numbers
 * against that same store. The steps build on each other: the hat bought first is remembered and
 * looked for again in the match. Rest stands between steps so that the next tap meets a settled
 * screen.
 */
using Duskhollow.LocalService;

namespace Duskhollow.Road.Tests;

public sealed class ShoppingTests
{
    /// <summary>
    /// The order matters, since Compare builds both of its lists from this array and matches them
    /// by position.
    /// </summary>
    private static readonly string[] purse = ["GL", "GM", "fragCommon", "fragRare", "fragEpic"];

    private static InventoryManager Wardrobe => GameInstaller.Instance.GetManager<InventoryManager>();

    /// <summary>
    /// Looked up anew on each use, so a wait that reads it sees the outfit change.
    /// </summary>
    private static SkinCharacter Outfit => Wardrobe.GetSkinCharacter(Wardrobe.gender);

    /// <summary>Everything that has to do with clothes, in one visit; then a match and the next day in them.</summary>
    [Fact]
    public void What_is_bought_won_and_made_is_counted_right_and_worn()
    {
        using var player = new Traveller(album: Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES"));
        player.ComeHome();
        player.Change(Fill);
        player.ComeBack();

        // a hat for gems
        player.Tap("inventoryTabBtn");
        player.See("skinRowPrefab");
        Rest(player);
        player.Tap("sortToggle");
        Rest(player);
        player.Until(() => Cell(static skin => skin is { is_owned: false, price_gem: > 0, shopType: ShopType.Normal }) is not null, "there is something to buy");
        // Taken after the sort toggle and before the purchase, so that the later comparison shows
        // that buying leaves the order of the cells alone.
        var first = First();
        Cell(static skin => skin is { is_owned: false, price_gem: > 0, shopType: ShopType.Normal })!.Object.Named("tapBtn")!.Get<Button>()!.Click();
        player.Tap("_buyBtn");
        // Owning is not enough: the same skin must also be the hat of the current outfit, so the
        // wait ends only when the purchase has been put on.
        player.Until(() => Cell(static skin => skin is { is_owned: true, price_gem: > 0 } && skin.item_id == Outfit.hat) is not null, "the hat is bought and worn");
        var hat = Outfit.hat;
        Rest(player);
        Assert.Equal(first, First());
        Assert.False(player.Game.Shown("sortToggle")!.Get<Toggle>()!.Chosen, "the cheapest still come first");
        player.Photograph("hat");

        // the first two rows
        IEnumerable<string?> First() => [.. player.Game.Root.FindAll<CellViewItemSkin>().Take(8).Select(static cell => cell.itemSkin?.item_id)];

        // Searches only the cells that are in the scene at this moment, and gives null when none
        // fits, which is why callers wait for it first.
        CellViewItemSkin? Cell(Predicate<ItemSkin> fits) => player.Game.Root.FindAll<CellViewItemSkin>().Find(cell => cell.itemSkin is { } skin && fits(skin));

        // three spare copies become fragments
        player.Tap("infoBtn");
        player.Tap("_btnSellNow");
        Rest(player);
        player.Photograph("spares");
        player.Tap("_btnSell");
        player.SeeNoMore("SellAllSkinsPopup");

        // fragments become a skin
        player.Tap("homeTabBtn");
        Rest(player);
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<BagPopup>(UtilityUI.LowPopupContainerTf!);
        player.See("_tapBtn");
        Rest(player);
        player.Photograph("bag");
        // The cell is found by its picture, whose name is all lower case, unlike the purse key
        // fragCommon.
        player.Game.Root.FindAll<CellViewItemBag>().Find(static cell => cell.Object.FindAll<Image>().Exists(static image => image.Sprite == "fragcommon"))!.Object.Named("_tapBtn")!.Get<Button>()!.Click();
        player.See("ItemInBagPopup");
        Rest(player);
        player.Photograph("fragments");
        player.Tap("_combineBtn");
        player.See("RewardsPopup");
        Rest(player);
        player.Photograph("made");
        for (var tries = 0; player.Game.Root.FindAll<BasePopup>().Count > 0; tries++)
        {
            // Escape is pressed at most six times, with tries from 0 to 5; a popup still there at
            // 6 fails the test instead of looping forever.
            Assert.True(tries < 6, "the bag doesn't close");
            player.Bed.Press(Key.Escape);
            Rest(player);
        }

        // a box
        player.Tap("shopTabBtn");
        Rest(player);
        player.Tap("_btnUse");
        player.See("btnSkip");
        player.Photograph("box");
        player.Tap("btnSkip");
        player.Tap("btnOk");
        Rest(player);
        Compare(player);

        // others see the hat, and so does the player on the next day
        player.Tap("homeTabBtn");
        Rest(player);
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.See("Game");
        var own = GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId;
        player.Until(() => player.Game.Root.FindAll<PlayerController>().Exists(seat => seat.playerData.id == own && seat.playerData.skin_character?.hat == hat), "the hat is worn in the match");
        player.Bed.Run(2);
        player.Photograph("match");
        Assert.Empty(player.Bed.Failures);
    }

    private static void Fill(Store store)
    {
        // Single throws unless exactly one player is not a villager.
        var self = store.All<Player>().Single(static player => !player.IsVillager).Id;
        var own = store.Of<Purse>(self);
        foreach (var (money, amount) in new[] { ("GL", 5000), ("GM", 3000) })
            own.Money[money] = amount;
        // Four copies leave three to sell and one to keep.
        own.Items["f_hat_001"] = new Stock(4);
        own.Items["fragCommon"] = new Stock(70);
    }

    // what the game shows is what stands in the service's book
    private static void Compare(Traveller player)
    {
        player.CountMoney();
        // Copied into lists before the store is opened, so both sides can be compared afterwards.
        var shown = purse.Select(static money => CurrencyManager.Instance.Quantity(money)).ToList();
        var skins = GlobalData.Get<InventoryData>()!.Where(static item => item.Key.Contains("_hat_")).OrderBy(static item => item.Key).ToList();
        List<int> counted = [];
        List<KeyValuePair<string, int>> kept = [];
        player.Change(store =>
        {
            var own = store.Of<Purse>(store.All<Player>().Single(static player => !player.IsVillager).Id);
            // Fill puts GL and GM under Money but fragments under Items, so adding balance and
            // count covers either kind of key.
            counted = [.. purse.Select(money => own.Balance(money) + own.Count(money))];
            // Sorted by key like the list from the game, because the lists are compared pair by
            // pair, key and quantity together.
            kept = [.. own.Items.Where(static item => item.Key.Contains("_hat_")).Select(static item => KeyValuePair.Create(item.Key, item.Value.Quantity)).OrderBy(static item => item.Key)];
        });
        Assert.Equal(counted, shown);
        Assert.Equal(kept, skins);
        // Each change of the store is followed by a return to the game, and the caller goes on
        // tapping after this.
        player.ComeBack();
    }

    /// <summary>
    /// Both conditions are needed: a screen can be still while an answer from the service is
    /// outstanding.
    /// </summary>
    private static void Rest(Traveller player) => player.Until(() => player.Game.AtRest && !UtilityUI.IsWaiting, "the screen is at rest");
}
