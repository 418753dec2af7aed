/*
 * Gives the home screen the pictures, effects, tap sound and music of the theme that ThemeManager
 * holds. This happens on the first frame and again through ReadAnew, which fetches the schedule,
 * has the manager load its theme and dresses the screen anew if the id differs from worn. Without
 * a theme the usual music plays and the pictures stay as they are.
 */
namespace Duskhollow;

/// <summary>Dresses the home screen in the theme of the day, with its own music and taps.</summary>
public sealed class MenuThemeUIController : Component
{
    private const string Music = "home";

    [FromTemplate] private Image _imgMenuBg = null!;
    [FromTemplate] private Image _imgBtnGameMode = null!;
    [FromTemplate] private Image _imgBgFront = null!;
    [FromTemplate] private Image _imgBgBehind = null!;
    [FromTemplate] private Image _imgBgTop = null!;
    [FromTemplate] private Image _imgBgBottom = null!;
    [FromTemplate] private SceneObject _tfSpawnFx = null!;
    [FromTemplate] private SceneObject _goPlainSquare = null!;

    /// <summary>
    /// Id of the theme applied last; null when there was none.
    /// </summary>
    private string? worn;

    /// <summary>Changes clothes with the season.</summary>
    public async Task ReadAnew()
    {
        var schedule = await Playfab.ApiService.GetThemeData();
        if (schedule.HasError || schedule.result?.data is not { } themes)
            return;
        GlobalData.Set(themes);
        var manager = GameInstaller.Instance.GetManager<ThemeManager>();
        manager.LoadTheme();
        // The screen may be gone after the wait. An unchanged id, null included, leaves the
        // running effects alone.
        if (!this.Exists() || manager.Setting?.Id == worn)
            return;
        // Old effects go first, as new ones are added to the same place. The plain square returns
        // here because without a theme the next call doesn't touch it.
        _tfSpawnFx.DestroyChildren();
        _goPlainSquare.SetActive(true);
        ApplyThemeToMenuIfNeeded();
    }

    protected override void OnFirstFrame() => ApplyThemeToMenuIfNeeded();

    private void ApplyThemeToMenuIfNeeded()
    {
        var installer = GameInstaller.Instance;
        worn = installer.GetManager<ThemeManager>().Setting?.Id;
        if (installer.GetManager<ThemeManager>().Setting is not { } theme)
        {
            Sounds.PlayBgMusic(Music);
            return;
        }

        try
        {
            // A theme may lack this id, so it is asked for first. The ids below are fetched
            // directly, and a KeyNotFoundException from one skips all steps after it.
            if (theme.IsContain("menu_bg_main"))
                Dress(_imgMenuBg, "menu_bg_main");
            Dress(_imgBtnGameMode, "btn_game_mode");
            Dress(_imgBgFront, "menu_bg_front");
            Dress(_imgBgBehind, "menu_bg_behind");
            Dress(_imgBgTop, "menu_bg_top");
            Dress(_imgBgBottom, "menu_bg_bottom");

            // the first effect is the whole square in its season, so the plain one needn't be drawn below it
            _goPlainSquare.SetActive(Assets.LoadSkinPrefab(theme.GetThemeAsset("menu_fx_prefab_1"), _tfSpawnFx) is null);
            Assets.LoadSkinPrefab(theme.GetThemeAsset("menu_fx_prefab_2"), _tfSpawnFx);
            Sounds.ApplyThemeSound(nameof(AUDIOLIST.btn_tap), Sounds.ClipOf(theme.GetThemeAsset("sfx_button")));
            if (Sounds.ClipOf(theme.GetThemeAsset("bg_music")) is { } music)
                Sounds.ApplyThemeMusic([music]);
        }
        catch (KeyNotFoundException error)
        {
            Log.Error("MenuThemUIController", "Apply Menu Theme UI failed " + error.Message);
        }

        void Dress(Image image, string id)
        {
            if (theme.GetThemeAsset(id) is { Length: > 0 } sprite)
                image.Sprite = sprite;
        }
    }
}
