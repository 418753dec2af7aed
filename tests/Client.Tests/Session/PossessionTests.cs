/*
 * Buys a lottery box and follows gems and gold from the purchase until the inventory is asked for
 * again, then compares them with the purse that the service keeps. Watch looks at both counters
 * while the game runs, and Note writes down only changes, so a wrong number shown in between
 * lengthens a list and fails the test.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Session;

public sealed class PossessionTests
{
    /// <summary>The price goes at once; what was in the box waits until it has been seen; and no counter ever shows anything else.</summary>
    [Theory]
    [InlineData("SmallBox")]
    [InlineData("HugeBox")]
    public void Money_changes_once_to_what_the_service_has(string kind)
    {
        using var session = new SessionBed();
        session.Settle();
        var me = SessionBed.Admin.playerData;
        var store = session.Village.GetRequiredService<LocalService.Store>();
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(me.playerId, [KeyValuePair.Create("GM", 20_000)]));
        session.Bed.Until(static () => SessionBed.Admin.playerData.gem >= 20_000, "the gems are known");
        session.Bed.Run(1);

        // Both lists start with the present value, which Note needs for its comparison and which
        // Skip(1) leaves out below.
        var (gems, gold) = (new List<int> { SessionBed.Admin.playerData.gem }, new List<int> { SessionBed.Admin.playerData.gold });
        var box = GlobalData.Get<LotteryBox>()!.lsShopInGamePack!.Find(box => $"{box.uid}" == kind)!;
        Content.Current.Templates.Make("ShopBox", session.Game.Root)!.Get<LotteryItemInShop>()!.BuyBoxAndOpen(box);
        Watch(() => session.Game.Shows("txtTapHint"));
        // The 20,000 given above come on top of 50 that the account had. One entry after the first
        // means that the price went in a single step.
        Assert.Equal([20_050 - box.price], gems.Skip(1));
        Assert.Single(gold);

        session.Bed.Tap("btnSkip");
        session.See("btnOk");
        session.Bed.Tap("btnOk");
        // Counted before watching, so that only a newer request for the inventory ends the watch.
        var asked = session.Asked.Count(static call => call == "GetUserInventory");
        Watch(() => session.Asked.Count(static call => call == "GetUserInventory") > asked);
        session.Bed.Run(1);
        var purse = store.Run(() => store.Of<LocalService.Purse>(me.playerId));
        Assert.Equal((purse.Balance("GM"), purse.Balance("GL")), (gems[^1], gold[^1]));
        Assert.Equal(2, gems.Count);
        // One entry if the box held no gold, two if it did.
        Assert.InRange(gold.Count, 1, 2);
        Assert.Empty(session.Bed.Failures);

        void Watch(Func<bool> end) => session.Bed.Until(
            () =>
            {
                // Noted before the end is tested, so the values of the last step count too.
                Note(gems, SessionBed.Admin.playerData.gem);
                Note(gold, SessionBed.Admin.playerData.gold);
                return end();
            },
            "all is seen");
    }

    private static void Note(List<int> shown, int now)
    {
        if (shown[^1] != now)
            shown.Add(now);
    }
}
