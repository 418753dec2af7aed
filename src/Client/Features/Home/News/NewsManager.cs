namespace Duskhollow;

/// <summary>What a tap on an article does.</summary>
public enum NewsActionType
{
    Message = 0,
    Game = 1,
    WebView = 2,
    Link = 3,

    /// <summary>Only the list's own last row has it.</summary>
    ShowMore = 4,
}

/// <summary>Keeps the news, knows which of them the player has read, and brings their pictures.</summary>
public sealed class NewsManager : Component
{
    private const string TAG = nameof(NewsManager);
    private const int UnreadAtFirst = 3;

    private readonly Dictionary<string, (Sprite? Picture, string Path)> _dictNewsImage = [];
    private List<TitleNews> _newsData = [];
    private List<string> _lsCacheNews = [];

    /// <summary>Takes the articles that there are now, newest first, and forgets what was read of those that are gone.</summary>
    public void SetListNews(List<TitleNews>? news)
    {
        // without an answer, what was read isn't forgotten
        if (news is null)
            return;
        _newsData = news;
        _newsData.Sort(static (one, other) => other.Timestamp.CompareTo(one.Timestamp));
        if (Utilities.DeserializeObject<List<string>>(DataManager.GetString(SaveTag.NewsNotify)) is { } read)
        {
            _lsCacheNews = read.FindAll(id => _newsData.Exists(article => article.NewsId == id));
            return;
        }

        // whoever is new finds only the latest ones unread
        _lsCacheNews = [.. _newsData.Where(IsInLanguage).Skip(UnreadAtFirst).Select(static article => article.NewsId)];
        SaveCacheNews();
    }

    /// <summary>Whether there are articles in the player's language that they haven't read.</summary>
    public bool IsNotifyNewsMenuButton() => _newsData.Exists(article => IsInLanguage(article) && !_lsCacheNews.Contains(article.NewsId));

    public bool IsNotifyNews(string newsId) => !_lsCacheNews.Contains(newsId);

    /// <summary>The player reads an article.</summary>
    public void TrackingNews(string newsId)
    {
        if (!_lsCacheNews.Contains(newsId))
            _lsCacheNews.Add(newsId);
        SaveCacheNews();
    }

    public void SaveCacheNews() => DataManager.SetString(SaveTag.NewsNotify, Utilities.SerializeObject(_lsCacheNews));

    /// <summary>Brings the picture of an address, each once in a run of the game; none when it can't be had.</summary>
    /// <param name="newsId">Whose picture it is; a new address for the same one is fetched again.</param>
    public void DownloadNewsImage(string newsId, string imagePath, Action<Sprite?>? OnDownloadCompleted)
    {
        if (_dictNewsImage.TryGetValue(newsId, out var known) && known.Path == imagePath)
        {
            Tell(known.Picture);
            return;
        }

        Start(routine => Utilities.IDownLoadImageFromURL(routine, imagePath, picture =>
        {
            var sprite = picture is null ? null : new Sprite("", picture);
            _dictNewsImage[newsId] = (sprite, imagePath);
            Tell(sprite);
        }));

        void Tell(Sprite? sprite)
        {
            try
            {
                OnDownloadCompleted?.Invoke(sprite);
            }
            catch (Exception error)
            {
                Log.Error(TAG, $"DownloadNewsImage: error={error.Message} newsId={newsId} imagePath={imagePath}\n{error.StackTrace}");
            }
        }
    }

    /// <summary>Whether an article is written in the language in which the game speaks now.</summary>
    internal static bool IsInLanguage(TitleNews article) => article.Localize.Equals(Utilities.Language, StringComparison.OrdinalIgnoreCase);
}
