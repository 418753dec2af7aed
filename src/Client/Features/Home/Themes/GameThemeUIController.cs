namespace Duskhollow;

/// <summary>Dresses the match in the theme of the day.</summary>
public sealed class GameThemeUIController : Component
{
    // the square in which the village gathers, with all its layers
    [FromTemplate] private SceneObject _imgLoadingBg = null!;
    [FromTemplate] private Image _imgMainBg = null!;

    /// <summary>Ground of a seat by day; empty for the usual one.</summary>
    public string sprPlayerDayBg { get; private set; } = "";

    /// <summary>Ground of a seat by night; empty for the usual one.</summary>
    public string sprPlayerNightBg { get; private set; } = "";

    /// <summary>The pictures of the theme are there.</summary>
    public void InvokeApplyThemeEvent()
    {
        var world = GameWorld.Instance;
        world.gameMiscController.OnApplyThemeUI();
        foreach (var seat in world.inGameDataAdmin.Seats())
            seat.OnApplyThemeUI();
    }

    protected override void OnCreate()
    {
        if (GameInstaller.Instance.GetManager<ThemeManager>().Setting is not { } theme)
            return;
        try
        {
            sprPlayerDayBg = theme.GetThemeAsset("gameplay_player_day_bg");
            sprPlayerNightBg = theme.GetThemeAsset("gameplay_player_night_bg");
            Exchange(_imgLoadingBg, theme.GetThemeAsset("gameplay_loading_bg"));
            if (theme.GetThemeAsset("gameplay_main_bg") is { Length: > 0 } ground)
                _imgMainBg.Sprite = ground;
            Start(Object.Get<InGameDataAdmin>()!.WaitHasPlayerControllerMine(InvokeApplyThemeEvent));
        }
        catch (KeyNotFoundException error)
        {
            Log.Error("GameThemUIController", "Load Game Theme UI failed " + error.Message);
        }
    }

    private static void Exchange(SceneObject place, string season)
    {
        var plain = place.Children.ToList();
        if (season != "" && Assets.LoadSkinPrefab(season, place) is not null)
            plain.ForEach(static layer => layer.Destroy());
    }
}
