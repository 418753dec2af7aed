using SkiaSharp;

namespace Duskhollow;

/// <summary>Brings the pictures of players: the game's own by name, uploaded ones from the web, one after the other.</summary>
public sealed class ManagerAvatar : Component
{
    private const int LargestSide = 512;

    private const string TAG = nameof(ManagerAvatar);

    private readonly Dictionary<string, ImageSpriteInfo> _dictCachedImage = [];
    private readonly Dictionary<string, int> _dictIdSpriteInUse = [];
    private readonly Queue<(string Path, string PlayerId)> _downloadQueue = [];
    private AssetsManager _assetsManager = null!;
    private DataAdmin _dataAdmin = null!;
    private Routine? _currentTask;

    /// <summary>A player's picture is there, or can't be had (none): his id, the path, and the picture. Everybody gets every answer and keeps their own.</summary>
    public event Action<string, string, Sprite?>? OnAvatarDownloadCompleted;

    public void Init(AssetsManager assetsManager, DataAdmin dataAdmin)
    {
        _assetsManager = assetsManager;
        _dataAdmin = dataAdmin;
    }

    /// <summary>Asks for a player's picture; the answer comes through the event, perhaps at once.</summary>
    public void DownloadAvatar(string playerId, string avatarPath)
    {
        if (string.IsNullOrEmpty(avatarPath))
            Log.Warning(TAG, "Try to load null avatar");
        else if (_dictCachedImage.TryGetValue(playerId, out var known) && known.Path == avatarPath)
            OnAvatarDownloadCompleted?.Invoke(playerId, avatarPath, known.Sprite);
        else if (avatarPath.StartsWith("https://", StringComparison.Ordinal))
            _downloadQueue.Enqueue((avatarPath, playerId));
        else
            OnAvatarDownloadCompleted?.Invoke(playerId, avatarPath, new Sprite(_assetsManager.GetIcon(avatarPath)));
    }

    /// <summary>One more view shows the player, so the picture stays.</summary>
    public void AddIdToDictSpriteInUse(string playerId)
    {
        if (_dictCachedImage.ContainsKey(playerId))
            _dictIdSpriteInUse[playerId] = _dictIdSpriteInUse.GetValueOrDefault(playerId) + 1;
    }

    /// <summary>One view less shows the player.</summary>
    public void RemoveIdToDictSpriteInUse(string playerId)
    {
        if (_dictIdSpriteInUse.TryGetValue(playerId, out var count) && count > 1)
            _dictIdSpriteInUse[playerId] = count - 1;
        else
            _dictIdSpriteInUse.Remove(playerId);
    }

    /// <summary>Fetches what couldn't be had while the line was down.</summary>
    public void LoadMissing()
    {
        foreach (var (id, missing) in _dictCachedImage.Where(static entry => entry.Value.Sprite is null).ToArray())
        {
            _dictCachedImage.Remove(id);
            _downloadQueue.Enqueue((missing.Path, id));
        }
    }

    protected override void LateTick()
    {
        if (_downloadQueue.Count > 0 && _currentTask is not { Running: true })
            _currentTask = Start(Download);
    }

    private async Task Download(Routine routine)
    {
        var (path, playerId) = _downloadQueue.Dequeue();
        if (_dictCachedImage.TryGetValue(playerId, out var known) && known.Path == path)
            return;
        if (path == Constant.LINK_AVATAR_DEFAULT)
        {
            Complete(playerId, path, new Sprite(_assetsManager.GetIcon("avatarDefault")));
            return;
        }

        Sprite? sprite = null;
        await Utilities.IDownLoadImageFromURL(routine, path, picture => sprite = picture is null ? null : new Sprite("", Small(picture)));
        Complete(playerId, path, sprite);
    }

    // no place shows them larger, and many are kept
    private static SKImage Small(SKImage picture)
    {
        var scale = LargestSide / (float)Math.Max(picture.Width, picture.Height);
        if (scale >= 1)
            return picture;
        using (picture)
            return Pictures.Resize(picture, Math.Max(1, (int)(picture.Width * scale)), Math.Max(1, (int)(picture.Height * scale)));
    }

    private void Complete(string playerId, string path, Sprite? sprite)
    {
        if (_dictCachedImage.TryGetValue(playerId, out var known))
        {
            known.Sprite = sprite;
            known.Path = path;
        }
        else
        {
            _dictCachedImage[playerId] = new ImageSpriteInfo(path, sprite) { Inserted = Game.Current.Real.Time };
            if (_dictCachedImage.Count > _dataAdmin.clientSettingSystemData.setting.numberLimitOfCacheImage)
                ClearOldestSpriteToFreeUpMemory();
        }

        OnAvatarDownloadCompleted?.Invoke(playerId, path, sprite);
    }

    // views may still draw the picture that they hold, so its memory is left to the collector
    private void ClearOldestSpriteToFreeUpMemory()
    {
        var (id, oldest) = _dictCachedImage.MinBy(static entry => entry.Value.Inserted);
        if (_dictIdSpriteInUse.ContainsKey(id))
            oldest.Inserted = Game.Current.Real.Time;
        else
            _dictCachedImage.Remove(id);
    }

    private sealed class ImageSpriteInfo(string path, Sprite? sprite)
    {
        public string Path { get; set; } = path;

        /// <summary>None after a download that failed: it isn't tried again until a lost connection is back.</summary>
        public Sprite? Sprite { get; set; } = sprite;

        public double Inserted { get; set; }
    }
}
