/*
 * Lays sets of pictures over each other on the loading screen: OnCreate applies the normal set
 * first and, during the Summer2021 event, the summer set on top. As empty names are skipped, a
 * picture that the season lacks stays as the normal set or the template left it.
 */
namespace Duskhollow;

/// <summary>Pictures that an event brings to the loading screen; empty ones change nothing.</summary>
public sealed class LoadingSeasonTheme
{
    public string sprWolf { get; set; } = "";
    public string sprMoon { get; set; } = "";
    public string sprBg { get; set; } = "";
    public string sprDecor { get; set; } = "";
}

/// <summary>Chooses the pictures of the loading screen by the event of the season.</summary>
public sealed class LoadingThemeEvent : Component
{
    [FromTemplate] private Image _imgWolf = null!;
    [FromTemplate] private Image _imgMoon = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Image _imgDecor = null!;
    [FromTemplate(Optional = true)] private LoadingSeasonTheme _themeNormal = new();
    [FromTemplate(Optional = true)] private LoadingSeasonTheme _themeSummer2021 = new();

    public void ApplyTheme(LoadingSeasonTheme theme)
    {
        foreach (var (image, sprite) in ((Image, string)[])[(_imgWolf, theme.sprWolf), (_imgMoon, theme.sprMoon), (_imgBg, theme.sprBg), (_imgDecor, theme.sprDecor)])
            if (sprite != "")
                image.Sprite = sprite;
        // The decoration is only ever switched on here, so a second set without one leaves that of
        // the first visible.
        if (theme.sprDecor != "")
            _imgDecor.Object.SetActive(true);
    }

    protected override void OnCreate()
    {
        ApplyTheme(_themeNormal);
        if (Screens.eventData.eventGame == EventGame.Summer2021)
            ApplyTheme(_themeSummer2021);
    }
}
