namespace Duskhollow;

/// <summary>Keeps an image at the picture of one player or clan, whatever else arrives.</summary>
internal sealed class ClanPicture : IDisposable
{
    private readonly ManagerAvatar manager = ClanScreens.Manager<ManagerAvatar>();
    private readonly Image image;
    private string key = "";

    public ClanPicture(Image image)
    {
        this.image = image;
        manager.OnAvatarDownloadCompleted += OnArrived;
    }

    /// <summary>Shows the picture of a path as soon as it is there.</summary>
    /// <param name="key">Whose picture it is.</param>
    /// <param name="standIn">What shows until then, and without a path.</param>
    public void Show(string key, string? path, string standIn)
    {
        this.key = key;
        image.Show(new Sprite(standIn));
        if (!string.IsNullOrEmpty(path))
            manager.DownloadAvatar(key, path);
    }

    public void Dispose() => manager.OnAvatarDownloadCompleted -= OnArrived;

    private void OnArrived(string id, Sprite? picture)
    {
        if (id == key && picture is not null && image.Exists())
            image.Show(picture);
    }
}
