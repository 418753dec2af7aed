namespace Duskhollow;

/// <summary>Says that somebody shows a skin, until it is disposed. As long as anybody does, its picture is kept.</summary>
public sealed class SkinReference : IDisposable
{
    private static readonly Dictionary<string, int> _dictRefCounter = [];

    private bool _isDisposed;

    public SkinReference(string skinId, string sprSkin, SceneObject? skinInstance = null)
    {
        this.skinId = skinId;
        this.sprSkin = sprSkin;
        this.skinInstance = skinInstance;
        _dictRefCounter[skinId] = GetRefCount(skinId) + 1;
    }

    public string skinId { get; }

    /// <summary>The picture for cells.</summary>
    public string sprSkin { get; }

    /// <summary>The part in a figure, when it was asked for.</summary>
    public SceneObject? skinInstance { get; }

    /// <summary>How many show a skin.</summary>
    public static int GetRefCount(string skinId) => _dictRefCounter.GetValueOrDefault(skinId);

    public static void ClearRefCountById(string skinId) => _dictRefCounter.Remove(skinId);

    public static void ClearAllRefCount() => _dictRefCounter.Clear();

    public void Dispose()
    {
        if (_isDisposed)
            return;
        _isDisposed = true;
        if (_dictRefCounter.TryGetValue(skinId, out var count))
            _dictRefCounter[skinId] = count - 1;
    }
}
