namespace Duskhollow;

/// <summary>Keeps the news.</summary>
public sealed class NewsManager : Component;
