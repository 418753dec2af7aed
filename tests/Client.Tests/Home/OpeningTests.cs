/*
 * Checks from which level a feature of the home opens, that its opening counts as new until it is
 * unlocked, and that texts about events name those levels. The constructor starts a game whose
 * remote switches come from a temporary file. The tests on features and rewards set the player's
 * level through the shared admin before they ask for anything. Dispose ends the bed before it
 * deletes the file the switches were read from.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.Client.Tests.Home;

public sealed class OpeningTests : IDisposable
{
    private readonly string switches = Path.GetTempFileName();
    private readonly TestBed bed;
    private readonly DataAdmin admin;

    public OpeningTests()
    {
        File.WriteAllText(switches, """{ "config_minimal_ui": true }""");
        bed = new TestBed(data => new Platform(data) { RemoteValues = new LocalRemoteValues(switches) });
        var game = bed.StartGame();
        admin = game.GetManager<DataAdmin>();
        // Holds the tests back until the manager hands out the value from the file, as they would
        // otherwise run with switches that haven't arrived.
        bed.Until(() => game.GetManager<RemoteConfigManager>().GetValue<bool>("config_minimal_ui"), "the switches are known");
    }

    public void Dispose()
    {
        bed.Dispose();
        File.Delete(switches);
    }

    [Fact]
    public void Features_open_with_the_level_and_are_announced_once()
    {
        admin.playerData.levelData.level = 1;
        var home = Home();
        var level = home.GetUnlockLevel(Feature.Clan);
        Assert.False(home.IsFeatureUnlocked(Feature.Clan, false));
        Assert.True(HomeFeatureManager.TellClansLater());

        admin.playerData.levelData.level = level;
        Assert.True(home.IsFeatureUnlocked(Feature.Clan, false));
        Assert.True(home.IsNewFeatureUnlock(Feature.Clan));
        Assert.False(HomeFeatureManager.TellClansLater());
        home.UnlockFeature(Feature.Clan);

        // the next home remembers it, and what is known stays open
        admin.playerData.levelData.level = 1;
        // The level is back at 1, below the one needed, so an open feature can only come from what
        // UnlockFeature kept.
        var next = Home();
        Assert.True(next.IsFeatureUnlocked(Feature.Clan, false));
        Assert.DoesNotContain(next.GetUnlockedFeature(), rule => next.IsNewFeatureUnlock(rule.feature));
    }

    [Fact]
    public void The_news_of_events_name_the_levels_from_which_they_are_open()
    {
        var news = File.ReadAllLines(Path.Combine(AppContext.BaseDirectory, "service-data", "calls", "news.json"));
        var rules = new FeatureData();
        // The lines are read as raw JSON, so a blank line in a text is still a written backslash-n
        // twice. From "(from level 4): " the pattern takes the 4; texts without such a mark drop
        // out.
        var told = news.Where(static line => line.Contains("\\n\\n", StringComparison.Ordinal)).Select(static line => Regex.Matches(line, @"\(\D+ (\d+)\): ").Select(static match => int.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture))).Where(static levels => levels.Any()).ToList();
        Assert.Equal(9, told.Count);
        // Each text has to name exactly two levels, the small event's before the big one's.
        Assert.All(told, levels => Assert.Equal([rules.GetLevelUnlock(Feature.EventSmall), rules.GetLevelUnlock(Feature.EventBig)], levels));
    }

    /// <summary>Matches pay the coins of an event also before it is open.</summary>
    [Theory]
    [InlineData(3, "Starlight night (from level 4)")]
    [InlineData(4, "Starlight night")]
    public void The_rewards_say_where_coins_are_spent_and_from_when_on(int level, string told)
    {
        admin.playerData.levelData.level = level;
        GlobalData.Set(new SmallEventData { eventId = "starlight_night" });
        Assert.Equal(told, EventMoneyCount.EventOf(Constant.SMALL_EVENT_CURRENCY_SERVER));
    }

    private HomeFeatureManager Home() => new SceneObject("Home", bed.Game.Root).Add<HomeFeatureManager>();
}
