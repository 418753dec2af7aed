using SkiaSharp;

namespace Duskhollow;

public static partial class Utilities
{
    public const string TAG = "Utilities";

    private const int largestPicture = 5 << 20;

    private static readonly TimeSpan pictureTime = TimeSpan.FromSeconds(15);

    /// <summary>A routine that fetches a picture from the web. One of the two is called, except for an empty address; a picture that is none gives null.</summary>
    public static async Task IDownLoadImageFromURL(Routine routine, string url, Action<SKImage?>? onCompleted, Action? onFailed = null)
    {
        if (string.IsNullOrEmpty(url))
            return;
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Log.Error(TAG, "IDownLoadImageFromURL: this is no web address");
            onFailed?.Invoke();
            return;
        }

        var reply = await routine.For(HttpTransport.Fetch(address, pictureTime, largestPicture));
        if (reply.Result != ResponseResult.Success)
            onCompleted?.Invoke(null);
        else if (reply.Body.Length == 0)
            onFailed?.Invoke();
        else
            onCompleted?.Invoke(await routine.For(Task.Run(() => ReadPicture(reply.Body))));
    }

    /// <summary>Makes a picture of a file's content; null when it is none, or far too large.</summary>
    public static SKImage? ReadPicture(byte[] file) => (Pictures.Read(file) ?? Pictures.ReadDrawing(file)) is { } image && ValidateDownloadTexture(image) ? image : null;

    /// <summary>Pictures of exactly this size stand for those that couldn't be read.</summary>
    public static bool ValidateDownloadTexture(SKImage texture) => (texture.Width, texture.Height) != (8, 8);

    /// <summary>A copy whose pixels can be read and changed.</summary>
    public static SKBitmap DuplicateTexture(SKImage source) => Pictures.Copy(source);

    /// <summary>Makes a surface transparent.</summary>
    public static void ClearOutRenderTexture(SKSurface target) => target.Canvas.Clear();
}
