namespace Duskhollow;

/// <summary>Measures messages.</summary>
public sealed class CalculateTextSize : Component;
