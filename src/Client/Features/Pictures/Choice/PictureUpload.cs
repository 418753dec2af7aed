using SkiaSharp;

namespace Duskhollow;

/// <summary>Brings pictures of players to the service.</summary>
public static class PictureUpload
{
    private const string TAG = nameof(PictureUpload);

    /// <summary>Sends a picture. Where the service keeps it, or nothing; then the player has been told.</summary>
    public static async Task<string> Send(SKImage picture, string name)
    {
        var file = await Task.Run(() => Engine.Pictures.Jpeg(picture));
        var response = await Playfab.ApiService.UploadCustomAvatar(file, name + ".jpg", "image/jpg", Utilities.GetMD5Checksum(file));
        if (response.HasError)
            return "";
        if (Utilities.DeserializeObject<UploadAvatarResponse>(response.result?.data?.ToString() ?? "") is { path.Length: > 0 } stored)
            return stored.path;
        Log.Error(TAG, $"Upload Avatar Custom Failed to parse\n{response.result?.data}");
        Notices.Show("UPLOAD_AVATAR_FAILED");
        return "";
    }

    private sealed class UploadAvatarResponse
    {
        public string path { get; set; } = "";
    }
}
