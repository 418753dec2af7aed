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
        var next = Home();
        Assert.True(next.IsFeatureUnlocked(Feature.Clan, false));
        Assert.DoesNotContain(next.GetUnlockedFeature(), rule => next.IsNewFeatureUnlock(rule.feature));
    }

    private HomeFeatureManager Home() => new SceneObject("Home", bed.Game.Root).Add<HomeFeatureManager>();
}
