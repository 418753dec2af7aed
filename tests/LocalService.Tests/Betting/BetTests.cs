/*
 * Tests that coins staked on a round are neither lost nor paid twice: when the service stops, when
 * two connections of one player bet at once, and over many rounds. Open makes a BetGame on a given
 * Store and begins a round that takes bets. The purse lives in that Store, so stakes leave it with
 * Bet and come back through Finish, BreakOff or the next start of the service.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

public sealed class BetTests
{
    private const string Gold = "GL";

    /// <summary>However far the round was when the service died, nobody loses a coin, and nobody is paid twice.</summary>
    [Theory]
    [InlineData("open")]
    [InlineData("closed")]
    [InlineData("paid")]
    [InlineData("failed")]
    public async Task A_round_that_breaks_off_gives_the_stakes_back(string phase)
    {
        var folder = Directory.CreateTempSubdirectory("bets-").FullName;
        try
        {
            int expected;
            await using (var village = await Village.Start(folder))
            {
                var mira = await village.Player();
                expected = (await mira.Bag())[Gold];
                var game = Open(village.Parts.GetRequiredService<Store>());
                game.Bet(mira.Id, "Seer", 100);
                game.Bet(mira.Id, "Fool", 200);
                Assert.Equal(expected - 300, (await mira.Bag())[Gold]);
                // "closed" ends the betting without finishing the round, so like "open" it leaves
                // 300 staked when the village goes down.
                game.Now.TakesBets = phase == "open";
                if (phase == "paid")
                {
                    game.Finish();
                    expected = (await mira.Bag())[Gold];
                }
                else if (phase == "failed")
                {
                    game.BreakOff();
                    Assert.Equal(expected, (await mira.Bag())[Gold]);
                }
            }

            // Starting again on the same folder has to give open stakes back. After "paid" or
            // "failed" the 300 are settled, and mustn't be returned a second time.
            await using (var village = await Village.Start(folder))
            {
                var mira = village.Guest("Mira");
                await mira.Login();
                Assert.Equal(expected, (await mira.Bag())[Gold]);
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public async Task Two_windows_of_one_player_share_his_coins()
    {
        await using var village = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await village.Player();
        var all = (await mira.Bag())[Gold];
        using var first = await SocketLine.Open(village.Address, "/events/qbt", mira.Token, currency: Gold);
        using var second = await SocketLine.Open(village.Address, "/events/qbt", mira.Token, currency: Gold);
        JsonNode? mine;
        JsonNode room;
        do
        {
            // Both lines stake the whole purse at once, so only one bet can be covered. The loop
            // asks again until one of them is on the table, as the round may not be taking bets
            // just then.
            await Task.WhenAll(first.Tell("bet", new { room_id = "table_GL", target = "Seer", amount = all }), second.Tell("bet", new { room_id = "table_GL", target = "Fool", amount = all }));
            room = (await first.Expect("message"))["room"]!;
            mine = room["currentPlayTable"]!["dictPlayerBet"]![mira.Id];
        }
        while (mine is null);

        Assert.Equal(all, mine.AsObject().Sum(bet => bet.Value!["amount"]!.GetValue<int>()));
        Assert.Equal(0, room["dictPlayer"]![mira.Id]!["budget"]!.GetValue<int>());

        // one window closes: the other one still plays. With the last one the money goes home.
        second.Dispose();
        await first.Expect("message");
        Assert.Equal(0, (await mira.Bag())[Gold]);
        first.Dispose();
        // The service learns of the closed line in its own time, so the purse is polled.
        await Village.Until(async () => (await mira.Bag())[Gold] > 0);
        Assert.Equal(all, (await mira.Bag())[Gold]);
    }

    /// <summary>Of 216 throws 91 show a role, 15 of them twice and one three times; so of 216 coins 199 come back.</summary>
    [Fact]
    public void Over_100_000_rounds_the_table_pays_what_its_odds_say()
    {
        const int Rounds = 100_000;
        const int Coins = 10;
        using var store = new Store(new ServiceOptions());
        // The purse gets exactly what will be staked, 100,000 * 10, so its final balance is what
        // the table paid back.
        store.Run(() => store.Of<Purse>("mira").Return(Gold, Rounds * Coins));
        var game = Open(store);
        for (var round = 0; round < Rounds; round++)
        {
            game.Begin(round, 20, 3);
            game.Now.TakesBets = true;
            game.Bet("mira", BetGame.Targets[round % BetGame.Targets.Count], Coins);
            game.Finish();
        }

        var back = store.Run(() => store.Of<Purse>("mira").Balance(Gold)) / (double)(Rounds * Coins);
        // 199 is 75 * 2 + 15 * 3 + 1 * 4: the stake, and as much again for each die that shows the
        // role.
        Assert.InRange(back, (199 / 216.0) - 0.01, (199 / 216.0) + 0.01);
    }

    private static BetGame Open(Store store)
    {
        // The fixed seed makes the dice fall the same way in each run.
        var game = new BetGame(Gold, store, new Random(7));
        game.Begin(0, 20, 3);
        game.Now.TakesBets = true;
        return game;
    }
}
