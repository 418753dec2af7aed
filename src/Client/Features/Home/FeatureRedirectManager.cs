namespace Duskhollow;

/// <summary>Brings the player to the view that a link names, at once or when they are home again.</summary>
public sealed class FeatureRedirectManager : Component
{
    private const string PATH_TYPE_MENU = "menu";
    private const string Mark = "dkv";

    private GameManager _gameManager = null!;
    private string _redirectType = "";
    private string _redirectPath = "";

    public void Init(GameManager gameManager)
    {
        _gameManager = gameManager;
        (_redirectType, _redirectPath) = ("", "");
        if (Platform.Current.Links is not { } links)
            return;
        links.Opened += OnLinkOpened;
        if (links.TakeFirst() is { } link)
            OnDeepLinkActivated(link);
    }

    protected override void OnDestroyed()
    {
        if (Platform.Current.Links is { } links)
            links.Opened -= OnLinkOpened;
    }

    private void OnLinkOpened(string link) => Game.Current.Main.Post(() => OnDeepLinkActivated(link));

    /// <summary>A link was opened, such as "duskhollow://open/dkv/menu?Leaderboard".</summary>
    public void OnDeepLinkActivated(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || !address.PathAndQuery.Contains(Mark, StringComparison.Ordinal))
            return;
        var pieces = address.PathAndQuery.Replace(Mark, "", StringComparison.Ordinal).Replace("/", "", StringComparison.Ordinal).Split('?');
        if (pieces.Length < 2)
            return;
        (_redirectType, _redirectPath) = (pieces[0], pieces[1]);

        // before home is there for the first time, nobody could open anything
        if (Game.Current.Find<HomeController>() is not null && _gameManager.IsInMenu())
            CheckForRedirect();
    }

    /// <summary>Home is ready: a link that waits is followed now.</summary>
    public void CheckForRedirect()
    {
        if (_redirectType == PATH_TYPE_MENU)
            ShowPopupMenu();
        (_redirectType, _redirectPath) = ("", "");
    }

    private void ShowPopupMenu()
    {
        if (Enum.TryParse<PopupHomeType>(_redirectPath, out var type) && _gameManager.IsInMenu() && (type != PopupHomeType.News || _gameManager.IsShowedNewsPopup))
            GoTo.View(type);
    }
}
