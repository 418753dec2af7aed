namespace Duskhollow;

/// <summary>Keeps an image at the picture of one skin, for every cell that shows one.</summary>
public sealed class SkinPicture(Image image) : IDisposable
{
    private SkinReference? shown;
    private string wanted = "";

    /// <summary>The picture that stands for a skin: of a body its face.</summary>
    public static string IconOf(string skinId) => skinId.Contains("_body") ? skinId + "_face" : skinId;

    /// <summary>Shows another skin. Without a picture it is the one for pictures that don't exist.</summary>
    /// <returns>The picture, or null when another one was asked for meanwhile.</returns>
    public async Task<string?> Show(string iconId)
    {
        wanted = iconId;
        var picture = await GameInstaller.Instance.GetManager<SkinCachingController>().LoadSprite(iconId);
        if (!image.Exists() || wanted != iconId)
        {
            picture?.Dispose();
            return null;
        }

        shown?.Dispose();
        shown = picture;
        return image.Sprite = picture?.sprSkin ?? GameInstaller.Instance.GetManager<AssetsManager>().DefaultSpr;
    }

    public void Dispose()
    {
        wanted = "";
        shown?.Dispose();
        shown = null;
    }
}
