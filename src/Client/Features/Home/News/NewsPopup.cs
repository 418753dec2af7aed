/*
 * Fills a list with the stored articles in the player's language, four at first and the rest
 * behind a row that asks for more, and opens a clicked one by its action type. Three pages share
 * the popup: the list, the message and the web address. Turn shows one and hides the others, and
 * the back button is visible just while the list isn't. SetData has to run before a click can find
 * its article, as the lookup goes through _sources, the rows on display.
 */
namespace Duskhollow;

/// <summary>The news of the village: the latest articles, and the page of each.</summary>
public sealed class NewsPopup : BasePopup
{
    private const int MaxMessageFirstTime = 4;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<NewsCell> _newsCell = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private SceneObject _newsContentObj = null!;
    [FromTemplate] private SceneObject _webViewObj = null!;
    [FromTemplate] private Text _txtWebTitle = null!;
    [FromTemplate] private Text _txtWebAddress = null!;
    [FromTemplate] private Button _btnOpenWeb = null!;
    [FromTemplate] private NewsInfoView _newsInfoView = null!;
    [FromTemplate] private Button _backBtn = null!;

    private List<TitleNews> _titleNews = [];
    /// <summary>
    /// What the list shows now: a shortened copy with the extra row, or _titleNews itself once the
    /// player has asked for more.
    /// </summary>
    private List<TitleNews> _sources = [];
    [Manager] private NewsManager _newsManager = null!;
    /// <summary>
    /// Set by ShowWebView and read at the moment _btnOpenWeb is clicked, so the button opens the
    /// address of the web page shown last.
    /// </summary>
    private string address = "";

    /// <summary>Shows the latest articles in the player's language.</summary>
    public void SetData()
    {
        SetTitle("");
        if (GlobalData.Get<List<TitleNews>>() is not { } news)
            return;
        _titleNews = news.FindAll(NewsManager.IsInLanguage);
        // With 6 articles the list gets 4 and a fifth row that leads to the rest; with exactly 4
        // it gets no such row.
        _sources = _titleNews.Take(MaxMessageFirstTime).ToList();
        if (_titleNews.Count > MaxMessageFirstTime)
            _sources.Add(new TitleNews { Body = new NewsBody { actionType = nameof(NewsActionType.ShowMore) } });
        ShowRows();
    }

    /// <summary>Opens an article as it wants to be opened.</summary>
    public void OnNewsClicked(string newsId)
    {
        _newsManager.TrackingNews(newsId);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        if (GetNewsData(newsId) is not { } news)
            return;
        // An action type that can't be parsed counts as Message, so the article still opens as
        // text. ShowMore matches no case and opens nothing here.
        switch (Enum.TryParse<NewsActionType>(news.Body.actionType, out var action) ? action : NewsActionType.Message)
        {
            case NewsActionType.Game:
                GoToGameView(news);
                break;
            case NewsActionType.WebView:
                ShowWebView(news);
                break;
            case NewsActionType.Link:
                OutsideLink.Open(news.Body.newsBody);
                break;
            case NewsActionType.Message:
                ShowMessage(news);
                break;
        }
    }

    public override void Hide(Action? onComplete = null)
    {
        _webViewObj.SetActive(false);
        base.Hide(onComplete);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _backBtn.Clicked += MoveBack;
        _btnOpenWeb.Clicked += () => OutsideLink.Open(address);
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
    }

    /// <summary>
    /// A visible back button is the sign that another page than the list is open. Then the popup
    /// stays and the list returns; on the list itself the base class decides.
    /// </summary>
    protected override bool GoBack()
    {
        // from an article to the others first
        if (!_backBtn.Object.ActiveSelf)
            return base.GoBack();
        MoveBack();
        return true;
    }

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private TitleNews? GetNewsData(string newsId) => _sources.Find(article => article.NewsId == newsId);

    private void ShowRows() => _scroller.Show(_sources, FillRow, _newsCell);

    private void FillRow(NewsCell row, TitleNews article)
    {
        row.onNewsClicked = OnNewsClicked;
        row.showMoreAction = ShowMoreClick;
        row.SetData(article, _newsManager.IsNotifyNews(article.NewsId));
        if (article.NewsId != "")
            _newsManager.DownloadNewsImage(article.NewsId, article.Body.newsPicturePath, picture => row.SetImgFromSprite(article.NewsId, picture));
    }

    // the older ones take the place of the button
    private void ShowMoreClick(TitleNews more)
    {
        // From here both fields hold the same list, so the extra row is gone and GetNewsData finds
        // the older articles, too.
        _sources = _titleNews;
        ShowRows();
    }

    private void SetTitle(string title) => _txtTitle.Value = title != "" ? title : Utilities.GetLocalize("NEWS_DKV");

    private void ShowMessage(TitleNews news)
    {
        SetTitle(news.Body.newsTitle);
        _newsInfoView.SetData(_newsManager, news);
        Turn(_newsInfoView.Object);
    }

    private void ShowWebView(TitleNews news)
    {
        address = news.Body.newsBody;
        _txtWebTitle.Value = news.Body.newsTitle;
        _txtWebAddress.Value = address;
        Turn(_webViewObj);
    }

    private void GoToGameView(TitleNews news)
    {
        // The body is read as the name of a PopupHomeType. When it isn't one, nothing happens and
        // the popup stays open.
        if (!Enum.TryParse<PopupHomeType>(news.Body.newsBody, out var view))
            return;
        // the news themselves count as open until they are closed
        Hide();
        GoTo.View(view);
    }

    private void MoveBack()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        SetTitle("");
        Turn(_newsContentObj);
    }

    private void Turn(SceneObject page)
    {
        // The page asked for has to be one of these three, otherwise all of them would be hidden.
        foreach (var one in (SceneObject[])[_newsContentObj, _newsInfoView.Object, _webViewObj])
            one.SetActive(one == page);
        _backBtn.Object.SetActive(page != _newsContentObj);
    }
}
