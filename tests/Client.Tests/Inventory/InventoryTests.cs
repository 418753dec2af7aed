/*
 * Checks the inventory manager without its screen: buying, putting on, saving and being given
 * skins, and what is left of that after a restart. LoadDataInventory fills the list of skins the
 * manager works on, so it precedes the search for something to buy. Outfits are changed in memory
 * and marked with isChange, and EquipSetSkin sends them to the service.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Inventory;

public sealed class InventoryTests : IDisposable
{
    private readonly SessionBed session = new();

    private static InventoryManager Inventory => GameInstaller.Instance.GetManager<InventoryManager>();

    public void Dispose() => session.Dispose();

    [Fact]
    public void What_a_player_buys_and_puts_on_is_there_after_the_next_start()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        var hat = Cheapest(TypeSkin.hat);
        Assert.False(Inventory.IsOwner(hat.item_id));
        var purchase = Inventory.BuyItemById([hat], Currency.GEM);
        session.Bed.Until(() => purchase.IsCompleted, "the hat is bought");
        Assert.True(purchase.Result);
        Assert.True(Inventory.IsSkinOwned(hat.item_id));

        Inventory.EquipSkin(hat);
        Wait(done => Inventory.EquipSetSkin(done), "the outfit is saved");
        Assert.Equal(hat.item_id, GlobalData.Get<SkinCollection>()!.skinFemaleA.hat);

        // With the cache emptied, the outfit found after the new start has to have been read
        // again.
        GlobalData.ClearCache();
        session.Begin().See("Menu");
        Assert.Equal(hat.item_id, GlobalData.Get<SkinCollection>()!.skinFemaleA.hat);
        Inventory.LoadDataInventory();
        Assert.True(Inventory.IsOwner(hat.item_id));

        // a second tap takes a hat off, but never a face
        Inventory.GetSkinCollection();
        Assert.True(Inventory.CheckRemoveItem(hat, GenderSkin.female));
        Assert.False(Inventory.CheckRemoveItem(new ItemSkin { item_type = TypeSkin.face, item_id = Inventory.GetSkinCharacter(GenderSkin.female).face }, GenderSkin.female));
    }

    [Fact]
    public void A_change_during_a_save_is_kept_for_the_next_one()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        Inventory.GetSkinCollection();
        var outfit = Inventory.GetSkinCharacter(GenderSkin.female);
        var body = outfit.body;
        (outfit.body, outfit.isChange) = ("f_body_003", true);
        var saved = false;
        // The save starts with f_body_003, and the line after it puts the old body back while the
        // answer is still awaited.
        Inventory.EquipSetSkin(() => saved = true);
        (outfit.body, outfit.isChange) = (body, true);
        session.Bed.Until(() => saved, "the outfit is saved");
        // The finished save must neither bring back the body it sent nor clear the mark of the
        // later change. Otherwise the second save would have nothing to send and the service would
        // keep f_body_003.
        Assert.Equal((body, true), (GlobalData.Get<SkinCollection>()!.skinFemaleA.body, GlobalData.Get<SkinCollection>()!.skinFemaleA.isChange));
        Wait(done => Inventory.EquipSetSkin(done), "the change is saved, too");
        Assert.Equal(2, session.Sent("equip-skin").Count());
    }

    [Fact]
    public void What_is_given_before_the_wardrobe_was_ever_open_hangs_in_it()
    {
        session.Settle();
        session.Bed.Until(static () => GlobalData.Get<List<ItemSkin>>() is { Count: > 0 }, "the catalogue is known");
        // Both hats are picked before either is given. Once the first is owned, the filter in Hat
        // would drop it and the numbers would shift.
        var (first, second) = (Hat(0), Hat(1));
        Inventory.UnlockSkinById(first);

        // the service tells anew what there is, and something more is given
        GlobalData.Set(new InventoryData { [first] = 2 });
        // The second gift has to be counted in the new data, which gives 2 and 1. Counting it in
        // the data from before would lose it.
        Inventory.UnlockSkinById(second);
        Assert.Equal((2, 1), (GlobalData.Get<InventoryData>()![first], GlobalData.Get<InventoryData>()![second]));
        Inventory.LoadDataInventory();
        Assert.True(Inventory.IsOwner(first) && Inventory.IsOwner(second));

        static string Hat(int number) => GlobalData.Get<List<ItemSkin>>()!.Where(static skin => skin is { item_type: TypeSkin.hat, is_owned: false }).ElementAt(number).item_id;
    }

    /// <summary>
    /// Takes skins sold for gems in the normal shop only, so BuyItemById can get them. Without a
    /// match MinBy gives null, which the caller would meet as soon as it reads the id.
    /// </summary>
    private static ItemSkin Cheapest(TypeSkin part) =>
        Inventory.lsItemSkins.Where(skin => skin.item_type == part && skin is { gender: GenderSkin.female, is_owned: false, price_gem: > 0, specialShop: "", shopType: ShopType.Normal }).MinBy(static skin => skin.price_gem)!;

    /// <summary>
    /// Turns a method that reports through a callback into a wait: the callback sets done while
    /// Until keeps the game going.
    /// </summary>
    private void Wait(Action<Action> begin, string what)
    {
        var done = false;
        begin(() => done = true);
        session.Bed.Until(() => done, what);
    }
}
