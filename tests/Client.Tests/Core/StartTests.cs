/*
 * Checks how the game starts and when it begins anew. One test starts it normally, one lets the
 * start fail for want of managers and taps the restart button, and one returns after a pause.
 * Whether the old scene or installer still exists tells a restart from a mere return.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class StartTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void Managers_are_found_by_exactly_their_own_type()
    {
        var installer = bed.StartGame();
        Assert.Same(GameInstaller.Instance, installer);
        Assert.Same(installer.GetManager<DataAdmin>(), installer.GetManager<DataAdmin>());
        Assert.Equal("Missing Box", Assert.Throws<InvalidOperationException>(installer.GetManager<Box>).Message);
        Assert.Empty(bed.Failures);
        Assert.Empty(Content.Current.Mistakes.All);
        Assert.Equal(2, DataManager.GetInt(SaveTag.COUNT_OPEN_GAME));
    }

    [Fact]
    public void A_start_that_fails_says_so_and_a_tap_begins_anew()
    {
        // most managers are missing
        var scene = new SceneObject("scene", bed.Game.Root, active: false);
        scene.Add<Box>();
        scene.Add<GameInstaller>().Register([new SceneObject("support", scene).Add<UserSupportController>()]);
        Content.Current.Templates.Make("Init", scene);
        scene.SetActive(true);

        var splash = bed.Game.Find<SplashScreenController>()!;
        Assert.Equal(Utilities.GetLocalize("START_FAILED"), splash.Progress);
        // Proves that the key has a translation. If the lookup merely returned the key, the line
        // above would pass all the same.
        Assert.NotEqual("START_FAILED", splash.Progress);
        // Stored only to be gone later: a restart has to empty the global store too.
        GlobalData.Set(new ShopIAP());
        splash.Object.Named("_btnRestart")!.Get<Button>()!.Click();
        bed.Run(0.2);

        Assert.False(scene.Exists());
        Assert.Null(GlobalData.Get<ShopIAP>());
        Assert.NotNull(GameInstaller.Instance.GetManager<DataAdmin>());
        Assert.NotEqual(splash.Progress, bed.Game.Find<SplashScreenController>()!.Progress);
    }

    [Theory]
    [InlineData(299, false)]
    [InlineData(300, true)]
    public void After_a_long_absence_the_game_begins_anew(double seconds, bool anew)
    {
        var installer = FirstScene.Load();
        var back = new List<AppUnpauseSignal>();
        installer.RegisterListener<AppUnpauseSignal>(back.Add);
        bed.Game.Pause(true);
        // This one frame is the whole absence. At 300 seconds the old installer is gone, at 299 it
        // lives on.
        bed.Game.Frame(seconds);
        bed.Game.Focus(false);
        bed.Game.Focus(true);
        bed.Game.Pause(false);
        bed.Run(0.2);

        Assert.Equal(anew, !installer.Exists());
        // The focus changed as well during the pause, yet a short absence gives exactly one
        // signal, carrying the seconds away. When the game begins anew, the old listener hears
        // nothing.
        Assert.Equal(anew ? [] : [new AppUnpauseSignal(299)], back);
        installer.RemoveListener<AppUnpauseSignal>(back.Add);
    }
}
