namespace Duskhollow;

/// <summary>Dresses the loading screen for the season.</summary>
public sealed class LoadingThemeUIController : Component
{
    /// <summary>Shows what the theme of today brings along for this screen.</summary>
    public Task ShowLoadingThemeIfNeeded() => Task.CompletedTask;
}
