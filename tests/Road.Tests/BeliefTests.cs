/*
 * Puts one player through gifts, purchases, matches, clan and couple news and a midnight, and
 * checks after each that the running game knows what the service has booked. Do carries out a deed
 * and hands over to Look, which lets the game run until Beliefs.Differences is empty or the tries
 * are used up. What is left goes into a shared list, and Tell asserts on it at the end, so one run
 * reports all differences instead of stopping at the first. The player and beliefs fields must be
 * set before Do or Look is called.
 */
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>Whatever happens to a player at home, by others, by post or by the clock, the game soon knows it.</summary>
public sealed class BeliefTests(ITestOutputHelper output)
{
    private const string OfPlayer = "v1/api/pf/player/";
    private const string OfClan = "v1/api/pf/clan/";
    private const string OfCouple = "v1/api/pf/couple/";

    /// <summary>
    /// Shared by the Traveller and by Win, so a match paid after a Skip is dated on the new day.
    /// </summary>
    private readonly LeapingClock almanac = new();
    private readonly List<string> wrong = [];
    private Traveller player = null!;
    private Beliefs beliefs = null!;

    [Fact]
    public void What_happens_to_a_player_shows_at_once()
    {
        using (player = new Traveller(clock: almanac))
        {
            // Enrich looks for the player in the store, so somebody has to have come home before
            // it runs. ComeBack then lets the game start with the richer state.
            player.ComeHome();
            player.Change(Enrich);
            player.ComeBack();
            beliefs = new Beliefs(player);
            Look("a fresh start");
            using var nora = new Neighbour(player.Link.Target!, "Nora");
            using var theo = new Neighbour(player.Link.Target!, "Theodor");
            player.Change(store => Bind(store, nora.Id, theo.Id));
            Look("new friends");

            // The neighbours act through their own requests, so the player's game does not take
            // part in the change and has to learn of it.
            Do("a friend's new name", () => nora.Post(OfPlayer + "change-display-name", new JsonObject { ["new_user_name"] = "Nora Noon" }));
            Do("a gift for all to see", () => Give(nora, isSecret: false));
            Do("a secret gift", () => Give(nora, isSecret: true));
            foreach (var box in new[] { "SmallBox", "BigBox" })
                Do($"a friend's {box}", () => nora.Post("v1/api/pf/inventory/send-gift", new JsonObject { ["ItemID"] = box, ["Message"] = "", ["PlayFabId"] = player.Id, ["SenderName"] = "", ["Type"] = 0 }));
            // Pays the player's side alone; Nora merely appears among the others of the match.
            Do("a match that ends late", () => Win(player.Id, nora.Id));
            Do("a season's end", () => player.Change(store => player.Village.GetRequiredService<Post>().Send(player.Id, LetterKind.SeasonReward, "", "", [], [new Reward("GM", 500)])));
            Do("a purchase in another window", () => player.Change(store => player.Village.GetRequiredService<Rewards>().Give(player.Id, [KeyValuePair.Create("GM", 70), KeyValuePair.Create("fragRare", 3), KeyValuePair.Create("f_hat_002", 1)])));
            almanac.Skip(TimeSpan.FromDays(1));
            Look("midnight");
            Assert.Empty(player.Bed.Failures);
        }

        // Comes after the player is disposed, so the differences are reported once the game is
        // down.
        Tell();
    }

    [Fact]
    public void What_clan_and_partner_do_shows_at_once()
    {
        using (player = new Traveller(clock: almanac))
        {
            player.ComeHome();
            using var nora = new Neighbour(player.Link.Target!, "Nora");
            using var theo = new Neighbour(player.Link.Target!, "Theodor");
            player.Change(store =>
            {
                Enrich(store);
                Bind(store, nora.Id, theo.Id);
                // Nora is named first and so becomes the partner, while Theodor is just a member
                // of the clan. The deeds below rely on these roles.
                Beliefs.Bind(player, store, nora.Id, theo.Id);
            });
            player.ComeBack();
            beliefs = new Beliefs(player);
            // Differences passes over whatever the game hasn't loaded. Opening the clan tab and
            // the couple's page makes the game fetch both, so that they are compared from here on.
            player.Tap("clanTabBtn");
            player.Rest();
            player.Tap("homeTabBtn");
            player.Rest();
            player.Tap("_btnCouple");
            player.See("txtCoupleName");
            Look("a fresh start");

            Do("a member's gems", () => nora.Post(OfClan + "donate", new JsonObject { ["gem"] = 30 }));
            Do("a member's support", () => nora.Post(OfClan + "sent-clan-gift", new JsonObject { ["gift_id"] = "support_gift_clan_1" }));
            Do("a member's turn of the wheel", () => theo.Post(OfClan + "spin", new JsonObject { ["quantity"] = 10, ["clan_id"] = "lanterns" }));
            Do("an outfit for all", () => theo.Post(OfClan + "buy-skin-clan", new JsonObject { ["item_id"] = "clan_skin_5" }));
            Do("news", () => theo.Post(OfClan + "Group/News", new JsonObject { ["content"] = "More soup" }));
            Do("others' matches", () => Win(nora.Id, theo.Id));
            Do("a match together", () =>
            {
                // Win pays one player at a time, so a match that counts for both takes two calls
                // with the names swapped.
                Win(player.Id, nora.Id);
                Win(nora.Id, player.Id);
            });
            Do("VIP points from a purchase", () => player.Change(store => store.Find<Player>(player.Id)!.VipPoints += 300));
            Do("the couple's new name", () => nora.Post(OfCouple + "change-info", new JsonObject { ["info_type"] = "couple_name", ["new_info"] = "The two" }));
            Do("the partner's new clothes", () => nora.Post("p/ex/Client/UpdateUserData", new JsonObject { ["Gender"] = "Male" }));
            Do("a gift for both", () => theo.Post(OfPlayer + "send_attractive_gift", Present("us", "couple", false)));
            almanac.Skip(TimeSpan.FromDays(1));
            Look("midnight");
            // Stands last because the deeds before it need the player in the clan. The removal is
            // booked first and announced afterwards, so whoever reacts to the announcement finds
            // the new state.
            Do("the clan sends the player away", () => player.Change(store =>
            {
                var clans = player.Village.GetRequiredService<Clans>();
                clans.Remove(clans.Find("lanterns")!, player.Id);
                clans.AnnounceTo(player.Id, "");
            }));
            Assert.Empty(player.Bed.Failures);
        }

        Tell();
    }

    [Fact]
    public void Home_opens_up_and_counts_on_when_a_match_ends_without_the_player()
    {
        using (player = new Traveller(clock: almanac, grows: true))
        {
            player.ComeHome();
            // Both buttons have to be hidden at first, or finding them later would prove nothing.
            Assert.False(player.Game.Shows("bagBtn") || player.Game.Shows("_battlePassMenuBtn"));
            Task.Run(() => Win(player.Id)).Wait();
            player.Change(Enrich);
            player.See("bagBtn");
            player.See("_battlePassMenuBtn");
            player.Until(() => player.Bed.TextOf("_txtLevelProgress") == "100 / 500", "the match's stars show");
            // No Enrich and no new start in between: the open home screen itself has to count from
            // 100 to 200.
            Task.Run(() => Win(player.Id)).Wait();
            player.Until(() => player.Bed.TextOf("_txtLevelProgress") == "200 / 500", "the next one's show, too");
        }
    }

    private void Tell()
    {
        // The full list is written out first, since the assertion's message may shorten a long
        // collection.
        output.WriteLine(string.Join(Environment.NewLine, wrong));
        Assert.Empty(wrong);
    }

    private void Give(Neighbour friend, bool isSecret) => friend.Post(OfPlayer + "send_attractive_gift", Present(player.Id, "player", isSecret));

    /// <summary>
    /// The target is a player's id with the kind "player", or the couple's id "us" with the kind
    /// "couple".
    /// </summary>
    private static JsonObject Present(string to, string kind, bool isSecret) => new()
    {
        ["target_player_id"] = to, ["gift_id"] = "gift_4", ["quantity"] = 3, ["is_anonymous"] = isSecret, ["target_type"] = kind, ["match_id"] = "", ["is_player_alive"] = false, ["is_target_player_alive"] = false,
    };

    /// <summary>
    /// A fresh id for each call keeps two wins from being taken for the same match. Only the one
    /// named first is paid.
    /// </summary>
    private void Win(string who, params string[] others) => player.Village.GetRequiredService<IPlayers>().Pay(who, new MatchOutcome(Guid.NewGuid().ToString("N"), "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: (int)RoleCode.Villager, Gang: (int)GangCode.Villager, almanac.GetUtcNow())
    {
        Others = others,
        Deeds = new Dictionary<string, int> { ["ThrowWeapon"] = 2 },
    });

    private void Do(string what, Action deed)
    {
        // The deed runs on a pool thread and is waited for; if it throws, Wait throws too and the
        // test ends here.
        Task.Run(deed).Wait();
        Look(what);
    }

    // what is still wrong after some seconds stays wrong
    private readonly HashSet<string> known = [];

    private void Look(string after)
    {
        IReadOnlyList<string> left = [];
        // Differences is asked before each step, so a game that is already right costs no waiting.
        // Otherwise each round grants 0.1 of game time and 50 ms of real time, which makes at
        // least 3 seconds over 60 rounds.
        for (var tries = 0; tries < 60 && (left = beliefs.Differences()).Count > 0; tries++)
        {
            player.Bed.Run(0.1);
            // the service looks at its calendar once a second
            Thread.Sleep(50);
        }

        // Add returns false for a fact seen before, so a lasting difference is listed once, under
        // the deed that first showed it. The text contains both values: if one of them changes
        // later, it counts as a new difference.
        wrong.AddRange(left.Where(known.Add).Select(fact => $"{after} > {fact}"));
    }

    private void Bind(Store store, params string[] friends)
    {
        foreach (var other in friends)
        {
            (store.Find<Player>(other)!.LevelPoints, store.Of<Purse>(other).Money["GM"]) = (12000, 100_000);
            // The tie is entered in both books, so each side finds the other as a friend.
            store.Of<FriendBook>(other).Ties[player.Id] = store.Of<FriendBook>(player.Id).Ties[other] = new Tie("friend", 5000);
        }
    }

    private static void Enrich(Store store)
    {
        // Neighbours aren't villagers either, and in the clan test they exist by now. The player
        // came first, so the earliest creation time picks the right one.
        var self = store.Find<Player>(store.All<Player>().Where(static player => !player.IsVillager).MinBy(static player => player.Created)!.Id)!;
        (self.LevelPoints, self.Trophy) = (12000, 220);
        store.Of<Purse>(self.Id).Money["GM"] = 3000;
    }
}
