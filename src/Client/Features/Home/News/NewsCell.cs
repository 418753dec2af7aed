using System.Globalization;

namespace Duskhollow;

/// <summary>One article in the list of news, or the button behind the last one that brings the older ones.</summary>
public sealed class NewsCell : CellView
{
    [FromTemplate] private Button _newsBtn = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _typeTxt = null!;
    [FromTemplate] private Text _createdTxt = null!;
    [FromTemplate] private Image NewsImg = null!;
    [FromTemplate] private SceneObject LoadingObj = null!;
    [FromTemplate] private Button _showMoreButton = null!;
    [FromTemplate] private SceneObject _goNoti = null!;

    private string _defautlSprite = "";
    private TitleNews _data = new();

    /// <summary>The player opens the article of this id.</summary>
    public Action<string>? onNewsClicked { get; set; }

    public Action<TitleNews>? showMoreAction { get; set; }

    /// <summary>Shows another article.</summary>
    /// <param name="isNotify">Whether the player hasn't read it.</param>
    public void SetData(TitleNews article, bool isNotify)
    {
        _data = article;
        var isArticle = article.Body.actionType != nameof(NewsActionType.ShowMore);
        _newsBtn.Object.SetActive(isArticle);
        _showMoreButton.Object.SetActive(!isArticle);
        _goNoti.SetActive(isArticle && isNotify);
        NewsImg.Show(new Sprite(_defautlSprite));
        LoadingObj.SetActive(isArticle && article.Body.newsPicturePath != "");
        _titleTxt.Value = article.Body.newsTitle;
        _typeTxt.Value = article.Body.newTypes;
        _createdTxt.Value = article.Timestamp.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
    }

    /// <summary>The picture of an article has come, perhaps when the row shows another one already.</summary>
    public void SetImgFromSprite(string newsId, Sprite? sprite)
    {
        if (!this.Exists() || newsId != _data.NewsId)
            return;
        LoadingObj.SetActive(false);
        if (sprite is not null)
            NewsImg.Show(sprite);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _defautlSprite = NewsImg.Sprite;
        _newsBtn.Clicked += ShowNews;
        _showMoreButton.Clicked += () => showMoreAction?.Invoke(_data);
    }

    private void ShowNews()
    {
        _goNoti.SetActive(false);
        onNewsClicked?.Invoke(_data.NewsId);
    }
}
