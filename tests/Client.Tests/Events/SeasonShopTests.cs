/*
 * Plays the season shops of Noel2020 and Summer2021 through the game's own screens against a local
 * service, and checks prices, purses and the way out. Each test starts a SessionBed for one season
 * and settles it; most then enter through Open, which first gives the player an exact balance. Tap
 * presses buttons by name, and the bed's waits hold the test until a condition is met. After
 * purchases the money is compared as the game has it and, through Counted, again once the service
 * has answered.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Events;

/// <summary>Winter and summer sell for their own money, only summer's outfits cost gems; the game counts it as the service does.</summary>
public sealed class SeasonShopTests
{
    /// <summary>
    /// The last value is how much season money stands for one gem of an outfit's price; 0 means
    /// that outfits are paid in gems. An outfit with a price_gem of 50 costs 500 candy in the first
    /// case, and 50 gems and no pearls in the second.
    /// </summary>
    [Theory]
    [InlineData("Noel2020", "_noel2020EventBtn", "candy", 10)]
    [InlineData("Summer2021", "_btnSummer2021", "pearl", 0)]
    public void Outfits_boxes_and_frames_cost_what_stands_on_them(string season, string button, string money, int forAGem)
    {
        using var session = new SessionBed(running: season);
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        Open(session, button, money, 10_000);
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [KeyValuePair.Create(Currency.GEM, 1000)]));
        // The wait is for at least 1000, so gems owned before the gift do no harm; the amount read
        // next is the base for the later comparison.
        session.Bed.Until(static () => SessionBed.Admin.playerData.gem >= 1000, "there are gems, too");
        var gems = SessionBed.Admin.playerData.gem;

        // an outfit
        Tap("tabButtonShopNoelSkin");
        session.Bed.Until(() => Cell() is not null, "an outfit is on sale");
        // The cell is kept, because Cell() looks for an outfit that isn't owned and would no
        // longer find this one after the purchase.
        var cell = Cell()!;
        // NumberStyles.Number accepts the thousands separators of the current culture, so a label
        // of 1,500 under an English culture becomes 1500.
        var shown = int.Parse(cell.Object.FindAll<Engine.Text>().First(static text => text.Object.Name == "priceTxt").Value, NumberStyles.Number, CultureInfo.CurrentCulture);
        var (outfit, price) = (cell.itemSkin!.item_id, cell.itemSkin.price_gem * forAGem);
        Assert.Equal(forAGem > 0 ? price : cell.itemSkin.price_gem, shown);
        // What the label shows beyond the season money is paid in gems: 500 - 500 = 0 for candy,
        // 50 - 0 = 50 for pearls.
        gems -= shown - price;
        cell.ItemClick();
        Tap("_buyBtn");
        session.Bed.Until(() => GameInstaller.Instance.GetManager<InventoryManager>().IsSkinOwned(outfit) && Shown() == 10_000 - price, "it is bought");
        // Tuples are evaluated from left to right, so Counted has its answer from the service
        // before the gems are read.
        Assert.Equal((10_000 - price, gems), (Counted(session, money), SessionBed.Admin.playerData.gem));

        // a frame, which is still there after a look at something else
        foreach (var tab in new[] { "tabButtonShopCandy", "tabButtonShopGiftBox", "tabButtonShopCandy" })
            Tap(tab);
        Assert.NotNull(session.Game.Root.FindAll<Noel2020ProductCandyCellController>()[^1].Object.Find<FrameController>());
        session.Game.Root.FindAll<Noel2020ProductCandyCellController>()[^1].Object.Find<Engine.Button>()!.Click();
        Tap("_buyBtn");
        // The last frame costs 1500, which takes the balance from 10,000 to 8500, each less the
        // outfit's price.
        session.Bed.Until(() => Shown() == 8500 - price, "it is bought");
        Assert.Equal(8500 - price, Counted(session, money));

        // a box, which may hold some of the money itself
        Tap("tabButtonShopGiftBox");
        Tap("btnBuyAndOpen");
        Tap("_buyBtn");
        session.Bed.Until(() => session.Game.Root.Find<Noel2020RewardPopup>() is not null, "it is opened");

        // nobody loses sight of cards that are still turning
        session.Bed.Press(Key.Escape);
        // The game runs on for half a second, so that a popup that obeyed Escape would have time
        // to go.
        session.Bed.Run(0.5);
        Assert.NotNull(session.Game.Root.Find<Noel2020RewardPopup>());
        // The box costs 850, from 8500 down to 7650, but may give back up to 9 * 120 = 1080, so
        // only a range can be checked.
        Assert.InRange(Counted(session, money), 7650 - price, 7650 - price + (9 * 120));

        // what was put on there is worn at home and in matches
        session.Game.Root.Named("btnBack")!.Get<Engine.Button>()!.Click();
        // The wardrobe is read from the service's store, not from the game, until some female or
        // male set contains the outfit.
        session.Bed.Until(
            () => store.Run(() => store.Find<LocalService.Player>(SessionBed.Admin.playerData.playerId)!.Wardrobe) is var worn && worn.Female.Concat(worn.Male).Any(set => set.ContainsKey(outfit)),
            "the service knows what is worn");
        Assert.Empty(session.Bed.Failures);

        CellViewItemSkin? Cell() => session.Game.Root.FindAll<CellViewItemSkin>().Find(static cell => cell.itemSkin is { is_owned: false });

        int Shown() => CurrencyManager.Instance.Quantity(money);

        void Tap(string name) => SeasonShopTests.Tap(session, name);
    }

    [Fact]
    public void Whoever_spends_all_sees_an_empty_purse()
    {
        using var session = new SessionBed(running: "Noel2020");
        session.Settle();
        // The balance is exactly the price of the last frame, so a single purchase empties the
        // purse.
        Open(session, "_noel2020EventBtn", "candy", 1500);
        Assert.Equal(1500.ToString("N0", CultureInfo.CurrentCulture), Purse());
        Tap(session, "tabButtonShopCandy");
        session.Game.Root.FindAll<Noel2020ProductCandyCellController>()[^1].Object.Find<Engine.Button>()!.Click();
        Tap(session, "_buyBtn");
        session.Bed.Until(() => Purse() == "0", "the purse is empty");

        string Purse() => session.Game.Root.Named("txtCandyQuantity")!.Get<Engine.Text>()!.Value;
    }

    [Theory]
    [InlineData("Noel2020", "_noel2020EventBtn", "candy", "Noel2020Popup")]
    [InlineData("Summer2021", "_btnSummer2021", "pearl", "Summer2021Popup")]
    public void The_way_to_more_gems_leads_out_of_the_season(string season, string button, string money, string screen)
    {
        using var session = new SessionBed(running: season);
        session.Settle();
        Open(session, button, money, 1500);
        Tap(session, "btnGem");
        session.Bed.Until(() => !session.Game.Shows(screen), "the season no longer hides the shop");
        Assert.Equal(ScreenGame.Shop, GameInstaller.Instance.GetManager<GameManager>().screen);
        Assert.Empty(session.Bed.Failures);
    }

    [Fact]
    public void A_season_for_which_there_are_no_prizes_opens_and_sells_no_turns()
    {
        using var session = new SessionBed(running: "Noel2020");
        session.Settle().See("_noel2020EventBtn");
        // Only the game's event data changes, after a start with Noel2020; ReadAnew then has to
        // bring the button of the new event onto the home screen.
        GameInstaller.Instance.GetManager<GameManager>().eventData.eventGame = EventGame.LunaNewYear2021;
        session.Game.Root.Find<HomeEvents>()!.ReadAnew().Forget();
        session.See("_btnTet2021").Get<Engine.Button>()!.Click();
        session.See("_introObj");
        Assert.False(session.Game.Root.Named("_spinBtn")!.Get<Engine.Button>()!.Interactable);
        Assert.Empty(session.Bed.Failures);
    }

    // a new player has a hundred already
    private static void Open(SessionBed session, string button, string money, int balance)
    {
        // This needs a player who still has just the starting hundred, as the wait below is for an
        // exact balance: for 10,000 it gives 9900.
        session.Village.GetRequiredService<LocalService.Store>().Run(() =>
            session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [KeyValuePair.Create(money, balance - 100)]));
        session.Bed.Until(() => CurrencyManager.Instance.Quantity(money) == balance, "the game has heard of it");
        session.See(button).Get<Engine.Button>()!.Click();
        session.See("eventInfoController");
        for (var i = 0; i < 3; i++)
            session.Bed.Press(Key.Return);
        // The callers tap buttons of the shop next, so the three key presses must have cleared
        // this away.
        Assert.False(session.Game.Shows("eventInfoController"));
    }

    private static int Counted(SessionBed session, string money)
    {
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        session.Bed.Until(() => answer.IsCompleted, "the service has counted");
        return CurrencyManager.Instance.Quantity(money);
    }

    /// <summary>
    /// Taps follow each other closely, so each one first waits until the screen has stopped
    /// changing from the one before.
    /// </summary>
    private static void Tap(SessionBed session, string name)
    {
        session.Bed.Until(() => session.Game.AtRest, "the screen is at rest");
        session.Bed.Tap(name);
    }
}
