namespace Duskhollow;

/// <summary>Dresses the home screen for the season.</summary>
public sealed class ThemeManager : Component;
