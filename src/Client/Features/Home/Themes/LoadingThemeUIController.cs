namespace Duskhollow;

/// <summary>Dresses the loading screen for the season.</summary>
public sealed class LoadingThemeUIController : Component
{
    [FromTemplate] private SceneObject _tfLoadingFxSpawn = null!;

    /// <summary>Shows what the theme of today brings along for this screen.</summary>
    public void ShowLoadingThemeIfNeeded()
    {
        var installer = GameInstaller.Instance;
        if (installer.GetManager<ThemeManager>().Setting is not { } theme)
            return;
        try
        {
            Assets.LoadSkinPrefab(theme.GetThemeAsset("loading_fx"), _tfLoadingFxSpawn);
        }
        catch (KeyNotFoundException error)
        {
            Log.Error(nameof(LoadingThemeUIController), "Load Loading Theme UI failed " + error.Message);
        }
    }
}
