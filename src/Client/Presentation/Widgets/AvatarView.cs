namespace Duskhollow;

/// <summary>Keeps an image at the picture of one player or clan, for every screen that shows somebody.</summary>
public sealed class AvatarView : IDisposable
{
    private readonly ManagerAvatar manager;
    private readonly Image image;
    private string key = "";
    private string? path;
    private bool inUse;

    public AvatarView(Image image)
    {
        this.image = image;
        manager = GameInstaller.Instance.GetManager<ManagerAvatar>();
        manager.OnAvatarDownloadCompleted += OnCompleted;
    }

    /// <summary>Shows somebody else.</summary>
    /// <param name="id">The player, or whoever has a picture.</param>
    /// <param name="standIn">Shows until the picture is there, and without a path.</param>
    public void Show(string id, string? path, string standIn = Constant.DEFAULT_AVATAR_ID)
    {
        Release();
        (key, this.path) = (id, path);
        image.Show(new Sprite(standIn));
        if (!string.IsNullOrEmpty(path))
            manager.DownloadAvatar(id, path);
    }

    /// <summary>Shows a picture that belongs to nobody.</summary>
    public void Show(Sprite picture)
    {
        Release();
        key = "";
        image.Show(picture);
    }

    public void Dispose()
    {
        manager.OnAvatarDownloadCompleted -= OnCompleted;
        Release();
    }

    // old lines in a chat carry the picture that the player had then
    private void OnCompleted(string id, string of, Sprite? sprite)
    {
        if (id != key || of != path || sprite is null || !image.Exists())
            return;
        image.Show(sprite);
        if (inUse)
            return;
        manager.AddIdToDictSpriteInUse(id);
        inUse = true;
    }

    private void Release()
    {
        if (inUse)
            manager.RemoveIdToDictSpriteInUse(key);
        inUse = false;
    }
}
