using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Tells why the village is closed, and where players meet meanwhile.</summary>
public sealed partial class MaintainNewsPopup : BasePopup
{
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Text _txtDate = null!;
    [FromTemplate] private Image _imgNews = null!;
    [FromTemplate] private Button _btnLink = null!;

    public void SetData(MaintainNews news, string buttonLink)
    {
        _txtMessage.Value = Address().Replace(news.data, static found => $"<link=\"{found.Value}\"><color=#2F79C4>{found.Value}</color></link>");
        _txtMessage.LinkClicked += link => OutsideLink.Open(link);
        _txtDate.Value = news.start_time.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
        Start(routine => Utilities.IDownLoadImageFromURL(routine, news.image, picture =>
        {
            if (picture is not null)
                _imgNews.Picture = picture;
        }));
        _btnLink.Object.SetActive(buttonLink != "");
        _btnLink.Clicked += () => OutsideLink.Open(buttonLink);
    }

    [GeneratedRegex(@"((https?|ftp)://)?([wW]{3}\.)?(\w+\.)+[a-zA-Z]{2,}(/\S*)?", RegexOptions.None, matchTimeoutMilliseconds: 100)]
    private static partial Regex Address();
}
