namespace Duskhollow;

/// <summary>Dresses the home screen for the season.</summary>
public sealed class ThemeManager : Component
{
    /// <summary>Loads the theme of today, if there is one.</summary>
    public Task LoadTheme() => Task.CompletedTask;
}
