namespace Duskhollow;

/// <summary>The one way to the pictures of skins. It knows which are in use, and forgets the others when they have become many.</summary>
public sealed class SkinCachingController : Component
{
    private const string TAG = nameof(SkinCachingController);

    private readonly HashSet<string> _dictSkinCache = [];
    private float _totalCachedValue;

    private SkinCachingSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting.skinCachingSetting;

    /// <summary>The picture of a skin; null when there is none.</summary>
    public SkinReference? LoadSprite(string skinId) => Keep(skinId) ? new SkinReference(skinId, skinId) : null;

    /// <summary>Makes the part of a figure; null when the skin doesn't exist.</summary>
    public SkinReference? LoadSkinPrefab(string skinId, string key, SceneObject parent)
    {
        if (!Keep(skinId))
            return null;
        return new SkinReference(skinId, skinId, Assets.LoadSkinPrefab(key, parent));
    }

    /// <summary>Has the parts of an outfit drawn before a figure needs them, as large as home shows it.</summary>
    public void Warm(IEnumerable<string> skinIds) => Content.Current.Art.Preload(skinIds, Game.Current.Density);

    /// <summary>Forgets all skins that nobody shows, with their pictures.</summary>
    public void ClearPartialCached()
    {
        Content.Current.Art.ForgetUnseen();
        foreach (var id in _dictSkinCache.Where(static id => SkinReference.GetRefCount(id) < 1).ToArray())
            ClearCachedById(id);
        _totalCachedValue = 0;
    }

    public void ClearCachedById(string skinId)
    {
        if (!_dictSkinCache.Remove(skinId))
            return;
        _totalCachedValue -= GetSkinCacheValue(skinId);
        SkinReference.ClearRefCountById(skinId);
    }

    /// <summary>What a skin counts in the memory: the larger the part, the more.</summary>
    public float GetSkinCacheValue(string skinId) => Setting.dictBaseSkinCacheValueByType.GetValueOrDefault(Utilities.GetTypeSkin(skinId), 1);

    protected override void OnCreate()
    {
        Start(async routine =>
        {
            while (true)
            {
                await routine.Seconds(Setting.waitTimeBetweenCachedValueValidation);
                if (_totalCachedValue > Setting.maxCachedValue)
                    ClearPartialCached();
            }
        });
    }

    private bool Keep(string skinId)
    {
        if (_dictSkinCache.Contains(skinId))
            return true;
        if (!Content.Current.Sprites.Has(skinId))
        {
            Log.Error(TAG, $"LoadSprite: load skinId={skinId} failed. ex.Message=there is none");
            return false;
        }

        _dictSkinCache.Add(skinId);
        _totalCachedValue += GetSkinCacheValue(skinId);
        return true;
    }
}
