using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Events;

/// <summary>Winter and summer sell for their own money, and the game counts it as the service does.</summary>
public sealed class SeasonShopTests
{
    [Theory]
    [InlineData("Noel2020", "_noel2020EventBtn", "candy")]
    [InlineData("Summer2021", "_btnSummer2021", "pearl")]
    public void Outfits_boxes_and_frames_cost_what_stands_on_them(string season, string button, string money)
    {
        using var session = new SessionBed(running: season);
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [KeyValuePair.Create(money, 9900)]));
        Assert.Equal(10_000, Counted());
        session.See(button).Get<Engine.Button>()!.Click();
        session.See("eventInfoController");
        for (var i = 0; i < 3; i++)
            Tap("_btnNext");

        // an outfit
        Tap("tabButtonShopNoelSkin");
        session.Bed.Until(() => Cell() is not null, "an outfit is on sale");
        var cell = Cell()!;
        var price = int.Parse(cell.Object.FindAll<Engine.Text>().First(static text => text.Object.Name == "priceTxt").Value, NumberStyles.Number, CultureInfo.CurrentCulture);
        Assert.Equal(cell.itemSkin!.price_gem * 10, price);
        var outfit = cell.itemSkin.item_id;
        cell.ItemClick();
        Tap("_buyBtn");
        session.Bed.Until(() => GameInstaller.Instance.GetManager<InventoryManager>().IsSkinOwned(outfit) && Shown() == 10_000 - price, "it is bought");
        Assert.Equal(10_000 - price, Counted());

        // a frame
        Tap("tabButtonShopCandy");
        session.Game.Root.FindAll<Noel2020ProductCandyCellController>()[^1].Object.Find<Engine.Button>()!.Click();
        Tap("_buyBtn");
        session.Bed.Until(() => Shown() == 8500 - price, "it is bought");
        Assert.Equal(8500 - price, Counted());

        // a box, which may hold some of the money itself
        Tap("tabButtonShopGiftBox");
        Tap("btnBuyAndOpen");
        Tap("_buyBtn");
        session.Bed.Until(() => session.Game.Root.Find<Noel2020RewardPopup>() is not null, "it is opened");
        Assert.InRange(Counted(), 7650 - price, 7650 - price + (9 * 20));

        // what was put on there is worn at home and in matches
        session.Game.Root.Named("btnBack")!.Get<Engine.Button>()!.Click();
        session.Bed.Until(
            () => store.Run(() => store.Find<LocalService.Player>(SessionBed.Admin.playerData.playerId)!.Wardrobe) is var worn && worn.Female.Concat(worn.Male).Any(set => set.ContainsKey(outfit)),
            "the service knows what is worn");
        Assert.Empty(session.Bed.Failures);

        CellViewItemSkin? Cell() => session.Game.Root.FindAll<CellViewItemSkin>().Find(static cell => cell.itemSkin is { is_owned: false });

        int Shown() => CurrencyManager.Instance.Quantity(money);

        int Counted()
        {
            var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
            session.Bed.Until(() => answer.IsCompleted, "the service has counted");
            return Shown();
        }

        void Tap(string name)
        {
            session.Bed.Until(() => session.Game.AtRest, "the screen is at rest");
            session.Bed.Tap(name);
        }
    }
}
