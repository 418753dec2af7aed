namespace Duskhollow;

/// <summary>Keeps an image at the picture of one skin, for every cell that shows one.</summary>
public sealed class SkinPicture(Image image) : IDisposable
{
    private SkinReference? shown;

    /// <summary>The picture that stands for a skin: of a body its face.</summary>
    public static string IconOf(string skinId) => skinId.Contains("_body") ? skinId + "_face" : skinId;

    /// <summary>Shows another skin. Without a picture it is the one for pictures that don't exist.</summary>
    public string Show(string iconId)
    {
        var before = shown;
        shown = GameInstaller.Instance.GetManager<SkinCachingController>().LoadSprite(iconId);
        before?.Dispose();
        return image.Sprite = shown?.sprSkin ?? Assets.DefaultSpr;
    }

    public void Dispose()
    {
        shown?.Dispose();
        shown = null;
    }
}
