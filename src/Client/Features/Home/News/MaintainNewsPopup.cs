/*
 * Fills a popup from one MaintainNews: text, date and link button are set at once, while the
 * picture follows through NewsManager.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Tells why the village is closed, and where players meet meanwhile.</summary>
public sealed class MaintainNewsPopup : BasePopup
{
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Text _txtDate = null!;
    [FromTemplate] private Image _imgNews = null!;
    [FromTemplate] private Button _btnLink = null!;

    /// <summary>
    /// Call it once per popup, since each call adds another handler to the text and the button.
    /// </summary>
    public void SetData(NewsManager newsManager, MaintainNews news, string buttonLink)
    {
        _txtMessage.Value = NewsText.WithLinks(news.data);
        _txtMessage.LinkClicked += link => OutsideLink.Open(link);
        _txtDate.Value = news.start_time.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
        newsManager.DownloadNewsImage("maintain", news.image, picture =>
        {
            // Without a picture, the template's image stays.
            if (picture is not null && this.Exists())
                _imgNews.Show(picture);
        });
        _btnLink.Object.SetActive(buttonLink != "");
        _btnLink.Clicked += () => OutsideLink.Open(buttonLink);
    }
}
