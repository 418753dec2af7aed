/*
 * Shows one article after another on the same page: SetData replaces text, date and scroll
 * position at once, while the picture follows through NewsManager.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The page of one article.</summary>
public sealed class NewsInfoView : Component
{
    [FromTemplate] private Scroll _scroller = null!;
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Text _txtDate = null!;
    [FromTemplate] private Image _imgNews = null!;

    private string shown = "";
    /// <summary>
    /// The template's sprite, kept at the first SetData, before an article's picture replaces it.
    /// </summary>
    private string? plain;

    public void SetData(NewsManager newsManager, TitleNews article)
    {
        shown = article.NewsId;
        _txtMessage.Value = NewsText.WithLinks(article.Body.newsBody, "#5AB7FF");
        _txtDate.Value = article.Timestamp.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
        _scroller.ScrollTo(0, 0);
        _imgNews.Show(new Sprite(plain ??= _imgNews.Sprite));
        newsManager.DownloadNewsImage(article.NewsId, article.Body.newsPicturePath, picture =>
        {
            // If A's picture comes after B was opened, shown holds B's id and the picture is
            // dropped.
            if (picture is not null && this.Exists() && shown == article.NewsId)
                _imgNews.Show(picture);
        });
    }

    protected override void OnCreate() => _txtMessage.LinkClicked += static link => OutsideLink.Open(link);
}
