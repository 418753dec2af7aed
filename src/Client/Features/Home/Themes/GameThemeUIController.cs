namespace Duskhollow;

/// <summary>Dresses the match in the theme of the day.</summary>
public sealed class GameThemeUIController : Component
{
    /// <summary>The pictures of the theme are there.</summary>
    public static event Action? OnApplyThemeUI;

    /// <summary>Ground of a seat by day; empty for the usual one.</summary>
    public string sprPlayerDayBg { get; private set; } = "";

    /// <summary>Ground of a seat by night; empty for the usual one.</summary>
    public string sprPlayerNightBg { get; private set; } = "";

    public void InvokeApplyThemeEvent() => OnApplyThemeUI?.Invoke();
}
