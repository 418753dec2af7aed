namespace Duskhollow;

/// <summary>Dresses the match in the theme of the day.</summary>
public sealed class GameThemeUIController : Component
{
    [FromTemplate(Optional = true)] private Image? _imgLoadingBg;
    [FromTemplate(Optional = true)] private Image? _imgSetupRoleBg;
    [FromTemplate] private Image _imgMainBg = null!;

    /// <summary>The pictures of the theme are there.</summary>
    public static event Action? OnApplyThemeUI;

    /// <summary>Ground of a seat by day; empty for the usual one.</summary>
    public string sprPlayerDayBg { get; private set; } = "";

    /// <summary>Ground of a seat by night; empty for the usual one.</summary>
    public string sprPlayerNightBg { get; private set; } = "";

    public void InvokeApplyThemeEvent() => OnApplyThemeUI?.Invoke();

    protected override void OnCreate()
    {
        if (GameInstaller.Instance.GetManager<ThemeManager>().Setting is not { } theme)
            return;
        try
        {
            sprPlayerDayBg = theme.GetThemeAsset("gameplay_player_day_bg");
            sprPlayerNightBg = theme.GetThemeAsset("gameplay_player_night_bg");
            Dress(_imgLoadingBg, theme.GetThemeAsset("gameplay_loading_bg"));
            Dress(_imgSetupRoleBg, theme.GetThemeAsset("gameplay_loading_bg"));
            Dress(_imgMainBg, theme.GetThemeAsset("gameplay_main_bg"));
            Start(Object.Get<InGameDataAdmin>()!.WaitHasPlayerControllerMine(InvokeApplyThemeEvent));
        }
        catch (KeyNotFoundException error)
        {
            Log.Error("GameThemUIController", "Load Game Theme UI failed " + error.Message);
        }
    }

    private static void Dress(Image? image, string sprite)
    {
        if (image is not null && sprite != "")
            image.Sprite = sprite;
    }
}
