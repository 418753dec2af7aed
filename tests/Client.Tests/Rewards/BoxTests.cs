/*
 * Grants rewards through the popup manager and plays the opening of a box the way a player does,
 * up to the summary of cards where ticked clothes are put on. Each test settles the session first,
 * and those that pick skins load the inventory before they search it. What is shown comes from the
 * granted data, so most tests need nothing booked by the service; the newcomer's test books its
 * skins there through Own. TapUntil carries the taps whose effect may be delayed, and what is worn
 * is read back from InventoryManager.
 */
using Microsoft.Extensions.DependencyInjection;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Rewards;

public sealed class BoxTests : IDisposable
{
    /// <summary>
    /// A constant, because attributes take nothing else. The test sends it through GetLocalize
    /// together with the message keys.
    /// </summary>
    private const string Grave = "Your new gravestone shows when you die in a match.";

    /// <summary>
    /// The test framework makes a new instance of this class for each case, so no case sees the
    /// inventory or popups of another.
    /// </summary>
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    private static PopupManager Popups => GameInstaller.Instance.GetManager<PopupManager>();

    private static InventoryManager Inventory => GameInstaller.Instance.GetManager<InventoryManager>();

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_box_gives_its_things_one_by_one_and_what_is_chosen_is_worn()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        // One hat and one hand item the player doesn't own yet. DistinctBy keeps the first of each
        // type, so both can be worn at the same time.
        var skins = Inventory.lsItemSkins.FindAll(static skin => skin is { is_owned: false, gender: GenderSkin.female, item_type: TypeSkin.hat or TypeSkin.hand }).DistinctBy(static skin => skin.item_type).ToList();
        var closed = false;
        Popups.ShowGrantedReward(
            new()
            {
                lsGrantedItem = [new() { itemId = nameof(TypeLotteryBox.BigBox), quantity = 1, lsContainedItem = skins.ConvertAll(static skin => new GrandedItem { itemId = skin.item_id, quantity = 1 }) }],
                lsGrantedCurrency = [new() { currencyId = Currency.GOLD, quantity = 300 }],
            },
            () => closed = true);
        var box = session.See("goRareBox");
        // Two skins and the gold make three things.
        Assert.Equal("3", Bed.TextOf("txtCount"));
        // The count is read before the tap, so the first thing comes out without one: 2 left, tap,
        // 1 left, tap, 0 left. The last tap, under the closing hint, leads on to the summary.
        for (var left = 2; left >= 0; left--)
        {
            Bed.Until(() => Bed.Game.Shows(left > 0 ? "txtTapHint" : "txtCloseHint"), "a tap goes on");
            Assert.Equal($"{left}", Bed.TextOf("txtCount"));
            Bed.Tap("btnTapToContinue");
        }

        session.See("btnEquip");
        Assert.Equal(3, box.Named("cardContainer")!.FindAll<LotteryRewardItem>().Count);

        // without a choice there is nothing to put on
        var (wear, ticks) = (Bed.Game.Root.Named("btnEquip")!.Get<Button>()!, box.Named("cardContainer")!.FindAll<Toggle>().Where(static tick => tick.Object.Active).ToList());
        // The ticks start chosen: one round of clicks clears them and locks the button, and a
        // second round brings them back before it is tapped.
        ticks.ForEach(static tick => tick.Click());
        Assert.False(wear.Interactable);
        ticks.ForEach(static tick => tick.Click());
        TapUntil("btnEquip", () => closed);
        Assert.All(skins, static skin => Assert.True(Inventory.GetSkinCharacter(GenderSkin.female).IsSkinEquipped(skin)));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Nobody_loses_sight_of_what_is_left_in_a_box()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        // A hat and a pet make two things, so one is left once the first is out.
        var skins = Inventory.lsItemSkins.FindAll(static skin => skin is { is_owned: false, item_type: TypeSkin.hat or TypeSkin.pet }).DistinctBy(static skin => skin.item_type).ToList();
        Popups.ShowGrantedReward(new() { lsGrantedItem = [new() { itemId = nameof(TypeLotteryBox.SmallBox), quantity = 1, lsContainedItem = skins.ConvertAll(static skin => new GrandedItem { itemId = skin.item_id, quantity = 1 }) }] });
        Bed.Until(() => Bed.Game.Shows("txtTapHint"), "the first thing is out");

        // into a friend's room
        Popups.Uncover();
        Bed.Run(1);
        Assert.Equal("1", Bed.TextOf("txtCount"));

        // into a match, and home again
        session.See(nameof(OpenLotteryBoxPopup)).DestroyNow();
        Bed.Until(() => Bed.Game.Shows(nameof(OpenLotteryBoxPopup)), "it is told again");
        TapUntil("btnSkip", () => Bed.Game.Shows("btnOk"));
        // Both cards are back, also the thing that had come out before the popup was destroyed.
        Assert.Equal(2, Bed.Game.Shown("cardContainer")!.FindAll<LotteryRewardItem>().Count);
        TapUntil("btnOk", () => !Bed.Game.Shows(nameof(OpenLotteryBoxPopup)));
        // Once the box has been closed properly nothing may be left waiting, or it would open once
        // more.
        Assert.False(GameInstaller.Instance.GetManager<LateRewards>().IsTelling);
        Assert.Empty(Bed.Failures);
    }

    /// <summary>The letter about a season's end brings boxes together with what was earned beside them.</summary>
    [Fact]
    public void Only_clothes_out_of_a_box_can_be_put_on()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        // Builds a nested grant: without further arguments the thing holds nothing, as with the
        // charm, the frame and the tag.
        GrandedItem Thing(string id, params List<GrandedItem> inside) => new() { itemId = id, quantity = 1, lsContainedItem = inside };
        Popups.ShowGrantedReward(new() { lsGrantedItem = [Thing("charm_lantern"), Thing("frame_011"), Thing("tag_moonlight"), Thing(nameof(TypeLotteryBox.SmallBox), Thing("wing_001"))] });
        session.See("btnSkip");
        TapUntil("btnSkip", () => Bed.Game.Shows("btnEquip"));
        // The cards follow the order of the grant, with the box replaced by its content. A card
        // without an Item has nothing to wear, so just the wing counts as clothing.
        Assert.Equal([null, null, null, "wing_001"], Bed.Game.Shown("cardContainer")!.FindAll<LotteryRewardItem>().Select(static card => card.Item?.item_id));
    }

    [Fact]
    public void A_frame_for_the_clan_shows_the_clans_picture()
    {
        session.Settle();
        // The clan has both an image and an avatar, so the check below shows which of them the
        // cell takes. It is set before the cell is filled.
        GlobalData.Set(new Clan { clanId = "owls", currentImage = "image_1", clanAvatar = new() { currentAvatar = "avatar_clan_3" } });
        var cell = Content.Current.Templates.Make("HomeReward", UtilityUI.canvasOverlayTf!.Object)!;
        // 86400 seconds are one day.
        cell.Get<RewardCellView>()!.SetItemWithDurationData("frame_clan_moon", 86400, isShowAvatar: true);
        Assert.Equal("avatar_clan_3", cell.Named("_imgAvatar")!.Get<Image>()!.Sprite);
    }

    [Fact]
    public void Whatever_can_be_received_has_a_name_and_a_picture()
    {
        session.Settle();

        // what belongs to a star sign comes with its outfit, and isn't told by itself; every clan has the plain frame
        string[] classes = ["BattlePass", "Charm", "ClanFrame", "ClanGiftBox", "ClanSupportGift", "ClanTag", "CoupleRing", "KeyItem", "ProfileTag", "attractive_gift_box", "fragment", "frame"];
        // Starts from the service's catalogue and adds the event money codes, so a new item in one
        // of these classes is checked without a change here.
        var things = session.Village.GetRequiredService<LocalService.GameData>().Catalogue.Items.Where(item => classes.Contains(item.Class) && !item.Id.Contains("zodiac") && item.Id != Constant.PATH_DEFAULT_CLAN_FRAME).Select(static item => item.Id).Concat(LocalService.EventMoney.Codes).ToList();
        Assert.DoesNotContain(things, static id => RewardCellView.NameOf(id, 1) == "");

        // frames, tags and charms are made of more than a picture
        var assets = GameInstaller.Instance.GetManager<AssetsManager>();
        // GetIcon is asked with the id in lower case, and the default sprite as its answer means
        // that no picture was found.
        Assert.DoesNotContain(things, id => !id.Contains("frame") && !id.Contains("tag_") && assets.GetIcon(id.ToLowerInvariant()) == assets.DefaultSpr);
    }

    /// <summary>
    /// The second value is the figure the skins are made for. The wardrobe is set to the female
    /// one, so male skins belong to the other figure and bring another message.
    /// </summary>
    [Theory]
    [InlineData(new[] { TypeSkin.hat }, GenderSkin.female, "EQUIP_SUCCESS")]
    [InlineData(new[] { TypeSkin.tombstone }, GenderSkin.female, Grave)]
    [InlineData(new[] { TypeSkin.hat, TypeSkin.tombstone }, GenderSkin.female, "EQUIP_SUCCESS", Grave)]
    [InlineData(new[] { TypeSkin.hat, TypeSkin.tombstone }, GenderSkin.male, "Your other figure wears it now. You find both in the wardrobe.", Grave)]
    public void What_does_not_show_on_the_figure_is_called_by_its_kind(TypeSkin[] kinds, GenderSkin whose, params string[] told)
    {
        session.Settle();
        Inventory.LoadDataInventory();
        Inventory.gender = GenderSkin.female;
        // Skins for both figures fit either case. First throws when the catalogue has no match, so
        // a missing skin can't pass unnoticed.
        var skins = kinds.Select(kind => Inventory.lsItemSkins.First(skin => skin.item_type == kind && !skin.is_owned && (skin.gender == whose || skin.gender == GenderSkin.both))).ToList();
        Popups.ShowGrantedReward(new() { lsGrantedItem = [new() { itemId = nameof(TypeLotteryBox.SmallBox), quantity = 1, lsContainedItem = skins.ConvertAll(static skin => new GrandedItem { itemId = skin.item_id, quantity = 1 }) }] });
        session.See("btnSkip");
        TapUntil("btnSkip", () => Bed.Game.Shows("btnEquip"));
        var cards = Bed.Game.Shown("cardContainer")!.FindAll<LotteryRewardItem>();
        Assert.Equal(kinds.Select(static kind => kind == TypeSkin.tombstone), cards.Select(static card => card.Object.Named("txtGravestone")!.Active));

        // what the other figure wears is only put on when the player says so
        foreach (var tick in cards.Select(static card => card.Object.Find<Toggle>()).OfType<Toggle>().Where(static tick => !tick.Chosen))
            tick.Click();
        TapUntil("btnEquip", () => session.Messages.Any());
        // One message with a line for each text, in the order told, and not one message after
        // another.
        Assert.Equal([string.Join('\n', told.Select(Utilities.GetLocalize))], session.Messages);
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_newcomer_wears_the_first_clothes_at_once()
    {
        session.Settle();
        Inventory.LoadDataInventory();
        Inventory.gender = GenderSkin.female;
        var skins = Inventory.lsItemSkins.FindAll(static skin => skin is { is_owned: false, item_type: TypeSkin.hat or TypeSkin.pet } && skin.gender != GenderSkin.male).DistinctBy(static skin => skin.item_type).ToList();
        var closed = false;
        // The skins are booked first, because GiftNewbie gets no more than their ids.
        Own([.. skins]);
        MatchRewards.GiftNewbie(new() { lsNewbieSkin = skins.ConvertAll(static skin => skin.item_id) }, () => closed = true);
        session.See("btnSkip");
        TapUntil("btnSkip", () => Bed.Game.Shows("btnOk"));
        // There is no choice to make here: the clothes are worn without the equip button.
        Assert.False(Bed.Game.Shows("btnEquip"));
        Assert.Equal(skins.ConvertAll(static skin => skin.item_name), Bed.Game.Shown("cardContainer")!.FindAll<Engine.Text>().Where(static text => text.Object.Name == "txtName").Select(static text => text.Value));
        TapUntil("btnOk", () => closed);
        // Guards the check below, which would also pass on an empty list.
        Assert.Equal(2, skins.Count);
        Assert.All(skins, static skin => Assert.True(Inventory.GetSkinCharacter(GenderSkin.female).IsSkinEquipped(skin)));
        Assert.Empty(Bed.Failures);
    }

    private void Own(params ItemSkin[] skins)
    {
        // The gift is made inside the store's Run, straight at the service and without a popup.
        var store = session.Village.GetRequiredService<LocalService.Store>();
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, skins.Select(static skin => KeyValuePair.Create(skin.item_id, 1))));
    }

    // a greeting of home may open over the box, and takes the first tap
    private void TapUntil(string name, Func<bool> done)
    {
        // Looks at the goal before each tap, so a screen that has been reached isn't tapped away.
        // Five taps with half a second after each are the limit, and the assertion then names the
        // button.
        for (var taps = 0; taps < 5 && !done(); taps++)
        {
            Bed.Tap(name);
            Bed.Run(0.5);
        }

        Assert.True(done(), name);
    }
}
