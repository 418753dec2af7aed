/*
 * Checks that home, left open while something changes, ends up showing the same as after a
 * restart. A test prepares its player in the service's store through Live, lets Begin start the
 * game and visit the tabs, makes its changes and takes a Sight, a dictionary from scene paths to
 * texts and sprites. Begin then starts the game again, a second Sight follows, and Differences
 * lists the paths where the two disagree. The first sight has to come before the second Begin,
 * since that loads the game anew.
 */
using System.Text.RegularExpressions;
using Duskhollow.LocalService;

namespace Duskhollow.Road.Tests;

/// <summary>Whatever changes while the player is at home: all that home shows then is what a new start shows.</summary>
public sealed class SightTests(ITestOutputHelper output)
{
    /// <summary>
    /// Look clicks them in this order, so home has to stay last for the walk to end there. The
    /// storm presses no other tabs than these.
    /// </summary>
    private static readonly string[] tabs = ["shopTabBtn", "inventoryTabBtn", "friendTabBtn", "clanTabBtn", "homeTabBtn"];

    /// <summary>What moves or counts by itself, and what only the first visits show.</summary>
    private static readonly HashSet<string> restless =
    [
        "_bannerManager", "Announcements", "Cover", "txt_ping_", "_timeLeftTxt", "_txtRemainingTime", "_txtEventBigTime", "_txtEventSmallTime", "HomeOnline", "quantityPlayerOnlineByContryTxt",
        "notificationShopObj", "obj_tutorial_hand_right_inventory",
    ];

    // what ends the visit, or leads to a browser or into a match
    private static readonly Regex dangerous = new("logout|delete|quit|btnStart|_btnPlay|quickPlay|playNow|playAgain|restart|howToPlay|language|topUI", RegexOptions.IgnoreCase);

    /// <summary>
    /// The service takes its time from this clock, so a skip moves the village's date under a
    /// running game. xUnit builds the class anew for each case, so a skipped week doesn't reach the
    /// next one.
    /// </summary>
    private readonly LeapingClock almanac = new();

    /// <summary>
    /// The four cases share one course and differ in the change made between the first start and
    /// the first sight. No tab is opened after that change, so what is on screen must have followed
    /// it by itself.
    /// </summary>
    [Theory]
    [InlineData("another language")]
    [InlineData("another life")]
    [InlineData("first levels")]
    [InlineData("another week")]
    public void Home_shows_what_a_new_start_would_show(string change)
    {
        using var player = new Traveller(clock: almanac);
        player.ComeHome();
        // With 100 points the player starts without ties to villagers, since 100 / 2000 is 0; with
        // 12,000 there are six.
        player.Change(store => Live(store, "Hazel", change == "first levels" ? 100 : 12_000));
        player.Change(store => Beliefs.Bind(player, store, [.. store.All<Player>().Where(static other => other.IsVillager).Take(2).Select(static other => other.Id)]));
        Begin(player);
        // The language changes within the game, the two lives in the service's store, and the week
        // only on the clock. "another life" and "first levels" both end as Roland with 20,000
        // points and differ only in where they began.
        if (change == "another language")
            SetLanguage.Speak(player.Game.Root.Find<HomeController>()!, "vi");
        else if (change != "another week")
            player.Change(static store => Live(store, "Roland", 20_000));
        else
            almanac.Skip(TimeSpan.FromDays(7));
        Wait(player, 15);
        Rest(player);
        // a new start brings the new day's gift by itself
        if (change == "another week")
        {
            // Opens the gift by hand, so that Rest can close it and both sights are taken with the
            // gift already seen.
            player.Game.Root.Named("_dailyLoginBtn")!.Get<Button>()!.Click();
            Wait(player, 1);
            Rest(player);
            Wait(player, 3);
        }

        var shown = Sight(player.Game.Root);
        Begin(player);
        var told = Sight(player.Game.Root);
        var faults = Differences(shown, told);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Presses anything at home while the line breaks and others do their part. DUSKHOLLOW_WALKS tells how often, DUSKHOLLOW_SEED where the luck begins.</summary>
    [Fact(Explicit = true)]
    public void Home_shows_what_a_new_start_would_show_after_a_storm()
    {
        // Faults are gathered over all seeds and judged at the end, so one bad walk doesn't hide
        // the others. With the defaults the seeds are 1 to 5.
        var faults = new List<string>();
        var first = Number("DUSKHOLLOW_SEED", 1);
        for (var seed = first; seed < first + Number("DUSKHOLLOW_WALKS", 5); seed++)
        {
            var luck = new Random(seed);
            using var player = new Traveller();
            player.ComeHome();
            player.Change(store => Live(store, "Hazel", 12_000));
            player.Change(store => Beliefs.Bind(player, store, [.. store.All<Player>().Where(static other => other.IsVillager).Take(2).Select(static other => other.Id)]));
            // Mira connects to the service's own address and not through the player's link, so the
            // broken line doesn't touch her.
            using var mira = new Neighbour(player.Link.Target!, "Mira");
            Begin(player);
            var story = new List<string>();
            for (var press = 0; press < 40; press++)
            {
                // 0 leaves the line alone, 1 to 3 set a state that lasts until the wait after the
                // press is over, and 4 cuts the connection once. The same number picks the word
                // for the story.
                var how = luck.Next(5);
                (player.Link.Deaf, player.Link.Dead, player.Link.Held) = (how == 1, how == 2, how == 3);
                if (how == 4)
                    player.Link.Cut();
                if (luck.Next(12) == 0)
                {
                    story.Add("Mira asks");
                    mira.Ask(player.Id);
                }

                if (luck.Next(5) == 0)
                    player.Bed.Press(Key.Escape);
                // Only buttons that a tap at their middle would really hit are drawn from; one
                // covered by a popup is left out.
                Button[] buttons = [.. player.Game.Root.FindAll<Button>().Where(button => (button is not Tab || tabs.Contains(button.Object.Name)) && !dangerous.IsMatch(button.Object.Name) && player.IsInReach(button))];
                if (buttons.Length > 0)
                {
                    var button = buttons[luck.Next(buttons.Length)];
                    story.Add($"{(new[] { "", "deaf ", "dead ", "held ", "cut " })[how]}{button.Object.Name}");
                    player.Bed.Tap(button.ToScreen(new(button.Frame.Width / 2, button.Frame.Height / 2)));
                }

                // The trouble lasts 0.5 to 3.5 seconds of the game, then the line has 1 to 3
                // seconds to recover before the next press.
                Wait(player, luck.Next(1, 8) / 2.0);
                (player.Link.Deaf, player.Link.Dead, player.Link.Held) = (false, false, false);
                // What a deaf or dead line swallowed doesn't come by itself; a new connection
                // gives both sides the occasion to catch up.
                if (how is 1 or 2)
                    player.Link.Cut();
                Wait(player, luck.Next(1, 4));
                if (!player.Game.Shows("Menu"))
                    break;
            }

            output.WriteLine($"{seed}: {string.Join(", ", story)}");
            // A walk that has left home has nothing to compare, so the next seed begins.
            if (!player.Game.Shows("Menu"))
                continue;
            Rest(player);
            // Low popups are closed too, as a new start wouldn't show them. Nine tries are the
            // limit, so one that ignores Escape can't hold up the test.
            for (var tries = 0; tries < 9 && UtilityUI.LowPopupContainerTf!.Object.Children.Count > 0; tries++)
            {
                player.Bed.Press(Key.Escape);
                Wait(player, 0.6);
            }

            Wait(player, 12);
            Look(player);
            var shown = Sight(player.Game.Root);
            Begin(player);
            var told = Sight(player.Game.Root);
            faults.AddRange(Differences(shown, told).Select(fault => $"{seed}: {fault}"));
            faults.AddRange(player.Bed.Failures.Select(failure => $"{seed}: {failure}"));
        }

        faults.ForEach(output.WriteLine);
        Assert.Empty(faults);
    }

    /// <summary>
    /// A variable that is missing or is no whole number gives the fallback.
    /// </summary>
    private static int Number(string name, int otherwise) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>
    /// Goes through the paths of both sights, so a part that stands in only one of them counts as a
    /// difference too. A text "5" that is gone after the restart reads "path: 5, but then nothing".
    /// </summary>
    internal static List<string> Differences(SortedDictionary<string, string> shown, SortedDictionary<string, string> told) =>
        [.. shown.Keys.Union(told.Keys).Where(part => shown.GetValueOrDefault(part) != told.GetValueOrDefault(part))
            .Select(part => $"{part}: {shown.GetValueOrDefault(part) ?? "nothing"}, but then {told.GetValueOrDefault(part) ?? "nothing"}")];

    /// <summary>
    /// Writes a whole life into the store, everything derived from the points: 12,000 give 400 VIP
    /// points, 24,000 GL, 36,000 GM and 3,000 pass points. Single throws unless exactly one player
    /// is no villager.
    /// </summary>
    private static void Live(Store store, string name, int points)
    {
        var self = store.Find<Player>(store.All<Player>().Single(static player => !player.IsVillager).Id)!;
        (self.DisplayName, self.Avatar, self.LevelPoints, self.VipPoints) = (name, $"avatar_{name.Length}", points, points / 30);
        var purse = store.Of<Purse>(self.Id);
        (purse.Money["GL"], purse.Money["GM"]) = (points * 2, points * 3);
        store.Of<PassRecord>(self.Id).Points = points / 4;
        var friends = store.Of<FriendBook>(self.Id);
        // One villager for each 2,000 points, by id, so a later life keeps the earlier ties and
        // adds more. Both books are written so that they agree. Of six villagers, numbers 0 and 4
        // become invitations and the rest friends.
        foreach (var (villager, index) in store.All<Player>().Where(static player => player.IsVillager).OrderBy(static player => player.Id, StringComparer.Ordinal).Take(points / 2000).Select(static (villager, index) => (villager.Id, index)))
            (friends.Ties[villager], store.Of<FriendBook>(villager).Ties[self.Id]) = index % 4 > 0 ? (new Tie("friend", index * 120), new Tie("friend", index * 120)) : (new Tie("invitation", 0), new Tie("pending", 0));
    }

    /// <summary>
    /// Visits the tabs after each start, so that both sights show a home whose tabs have been
    /// opened before.
    /// </summary>
    private static void Begin(Traveller player)
    {
        player.StartGame();
        player.See("Menu");
        Wait(player, 4);
        Rest(player);
        Look(player);
    }

    /// <summary>Goes through all tabs.</summary>
    private static void Look(Traveller player)
    {
        foreach (var tab in tabs)
        {
            player.Game.Root.Named(tab)!.Get<Button>()!.Click();
            Wait(player, 1);
        }

        Rest(player);
    }

    /// <summary>Closes what greets the player.</summary>
    private static void Rest(Traveller player)
    {
        // A popup found sets the count back, so this returns only after two checks in a row find
        // none. Each popup has to give way to Escape, as the loop has no other end.
        for (var quiet = 0; quiet < 2; quiet++)
            for (; player.Game.Root.Find<BasePopup>() is not null; quiet = 0)
            {
                player.Bed.Press(Key.Escape);
                Wait(player, 0.6);
            }
    }

    // what the service has to tell takes its time
    private static void Wait(Traveller player, double seconds)
    {
        // Each step gives the game 0.2 seconds and the service 70 real milliseconds, so the game
        // runs at most about three times as fast as the clock on the wall.
        for (var left = seconds; left > 0; left -= 0.2)
        {
            player.Bed.Run(0.2);
            Thread.Sleep(70);
        }
    }

    /// <summary>All texts and pictures by their places.</summary>
    internal static SortedDictionary<string, string> Sight(SceneObject root)
    {
        var seen = new SortedDictionary<string, string>(StringComparer.Ordinal);
        Look(root, "");
        return seen;

        // Leaving out a part leaves out everything below it as well. A text is preferred to a
        // sprite, and a part with neither is still noted as "there", so its coming or going is
        // seen.
        void Look(SceneObject part, string place)
        {
            // a list keeps some rows ready below its edge
            if (!part.ActiveSelf || restless.Contains(part.Name) || (part.Box?.Outer is Scroll list && part.Box.Frame.Top > list.Frame.Height))
                return;
            var here = $"{place}/{part.Name}";
            // Siblings of the same name get a number by their order: two rows become "/list/row"
            // and "/list/row~2". The children go under the numbered path, so they don't mix.
            for (var twin = 2; !seen.TryAdd(here, part.Get<Text>()?.Value ?? part.Get<Image>()?.Sprite ?? "there"); twin++)
                here = $"{place}/{part.Name}~{twin}";
            foreach (var inner in part.Children)
                Look(inner, here);
        }
    }
}
