namespace Duskhollow;

/// <summary>Keeps an image at the picture of one player, for every screen that shows somebody.</summary>
public sealed class AvatarView : IDisposable
{
    private readonly ManagerAvatar manager;
    private readonly Image image;
    private string playerId = "";
    private bool inUse;

    public AvatarView(Image image)
    {
        this.image = image;
        manager = GameInstaller.Instance.GetManager<ManagerAvatar>();
        manager.OnAvatarDownloadCompleted += OnCompleted;
    }

    /// <summary>Shows another player. Until the picture is there, the first of the game's own shows.</summary>
    public void Show(string id, string path)
    {
        Release();
        playerId = id;
        image.Show(new Sprite(Constant.DEFAULT_AVATAR_ID));
        manager.DownloadAvatar(id, path);
    }

    /// <summary>Shows a picture that belongs to nobody.</summary>
    public void Show(Sprite picture)
    {
        Release();
        playerId = "";
        image.Show(picture);
    }

    public void Dispose()
    {
        manager.OnAvatarDownloadCompleted -= OnCompleted;
        Release();
    }

    private void OnCompleted(string id, Sprite? sprite)
    {
        if (id != playerId || sprite is null || !image.Exists())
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
            manager.RemoveIdToDictSpriteInUse(playerId);
        inUse = false;
    }
}
