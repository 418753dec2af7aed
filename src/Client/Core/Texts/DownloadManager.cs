/*
 * Turns a web address into text with one request. A bad address or an unsuccessful reply is logged
 * and comes back as an empty string, which LocalizeManager takes as failure.
 */
using System.Text;

namespace Duskhollow;

/// <summary>Fetches text files that the service names.</summary>
public sealed class DownloadManager : Component
{
    private const string TAG = nameof(DownloadManager);
    private const int LargestFile = 8 << 20;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    /// <summary>The text at an address; empty when it can't be had.</summary>
    public async Task<string> DownloadFileWithUrl(string url)
    {
        var error = "no web address";
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
        {
            var reply = await HttpTransport.Fetch(address, patience, LargestFile);
            // The reader drops a leading byte order mark, which would otherwise stick to the first
            // cell and fail LocalizeManager's check for "Key".
            if (reply.Result == ResponseResult.Success)
                return new StreamReader(new MemoryStream(reply.Body), Encoding.UTF8).ReadToEnd();
            error = reply.Error != "" ? reply.Error : $"{reply.Status}";
        }

        Log.Error(TAG, $"DownloadFileWithUrl: File download failed: error={error} url={url}, trace={Environment.StackTrace}");
        return "";
    }
}
