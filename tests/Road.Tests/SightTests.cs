using Duskhollow.LocalService;

namespace Duskhollow.Road.Tests;

/// <summary>Whatever changes while the player is at home: all that home shows then is what a new start shows.</summary>
public sealed class SightTests
{
    private static readonly string[] tabs = ["shopTabBtn", "inventoryTabBtn", "friendTabBtn", "clanTabBtn", "homeTabBtn"];

    /// <summary>What moves or counts by itself, and what only the first visits show.</summary>
    private static readonly HashSet<string> restless =
    [
        "_bannerManager", "Announcements", "Cover", "txt_ping_", "_timeLeftTxt", "_txtRemainingTime", "_txtEventBigTime", "_txtEventSmallTime", "HomeOnline", "quantityPlayerOnlineByContryTxt",
        "notificationShopObj", "obj_tutorial_hand_right_inventory",
    ];

    private readonly Almanac almanac = new();

    [Theory]
    [InlineData("another language")]
    [InlineData("another life")]
    [InlineData("first levels")]
    [InlineData("another week")]
    public void Home_shows_what_a_new_start_would_show(string change)
    {
        using var player = new Traveller(clock: almanac);
        player.ComeHome();
        player.Change(store => Live(store, "Hazel", change == "first levels" ? 100 : 12_000));
        player.Change(store => Beliefs.Bind(player, store, [.. store.All<Player>().Where(static other => other.IsVillager).Take(2).Select(static other => other.Id)]));
        Begin(player);
        if (change == "another language")
            SetLanguage.Speak(player.Game.Root.Find<HomeController>()!, "vi");
        else if (change != "another week")
            player.Change(static store => Live(store, "Roland", 20_000));
        else
            almanac.Skip(TimeSpan.FromDays(7));
        Wait(player, 15);
        Rest(player);
        var shown = Sight(player.Game.Root);
        Begin(player);
        var told = Sight(player.Game.Root);
        var faults = shown.Keys.Union(told.Keys).Where(part => shown.GetValueOrDefault(part) != told.GetValueOrDefault(part))
            .Select(part => $"{part}: {shown.GetValueOrDefault(part) ?? "nothing"}, but then {told.GetValueOrDefault(part) ?? "nothing"}").ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(player.Bed.Failures);
    }

    private static void Live(Store store, string name, int points)
    {
        var self = store.Find<Player>(store.All<Player>().Single(static player => !player.IsVillager).Id)!;
        (self.DisplayName, self.Avatar, self.LevelPoints, self.VipPoints) = (name, $"avatar_{name.Length}", points, points / 30);
        var purse = store.Of<Purse>(self.Id);
        (purse.Money["GL"], purse.Money["GM"]) = (points * 2, points * 3);
        store.Of<PassRecord>(self.Id).Points = points / 4;
        var friends = store.Of<FriendBook>(self.Id);
        foreach (var (villager, index) in store.All<Player>().Where(static player => player.IsVillager).OrderBy(static player => player.Id, StringComparer.Ordinal).Take(points / 2000).Select(static (villager, index) => (villager.Id, index)))
            (friends.Ties[villager], store.Of<FriendBook>(villager).Ties[self.Id]) = index % 4 > 0 ? (new Tie("friend", index * 120), new Tie("friend", index * 120)) : (new Tie("invitation", 0), new Tie("pending", 0));
    }

    private static void Begin(Traveller player)
    {
        player.StartGame();
        player.See("Menu");
        Wait(player, 4);
        Rest(player);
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
        for (var left = seconds; left > 0; left -= 0.2)
        {
            player.Bed.Run(0.2);
            Thread.Sleep(70);
        }
    }

    /// <summary>All texts and pictures by their places.</summary>
    private static SortedDictionary<string, string> Sight(SceneObject root)
    {
        var seen = new SortedDictionary<string, string>(StringComparer.Ordinal);
        Look(root, "");
        return seen;

        void Look(SceneObject part, string place)
        {
            // a list keeps some rows ready below its edge
            if (!part.ActiveSelf || restless.Contains(part.Name) || (part.Box?.Outer is Scroll list && part.Box.Frame.Top > list.Frame.Height))
                return;
            var here = $"{place}/{part.Name}";
            for (var twin = 2; !seen.TryAdd(here, part.Get<Text>()?.Value ?? part.Get<Image>()?.Sprite ?? "there"); twin++)
                here = $"{place}/{part.Name}~{twin}";
            foreach (var inner in part.Children)
                Look(inner, here);
        }
    }

    private sealed class Almanac : TimeProvider
    {
        private TimeSpan ahead;

        public void Skip(TimeSpan time) => ahead += time;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
    }
}
