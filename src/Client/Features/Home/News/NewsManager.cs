namespace Duskhollow;

/// <summary>Keeps the news.</summary>
public sealed class NewsManager : Component
{
    /// <summary>The articles that there are now.</summary>
    public void SetListNews(List<TitleNews>? news)
    {
    }

    /// <summary>Whether there are articles that the player hasn't read.</summary>
    public bool IsNotifyNewsMenuButton() => false;
}
