namespace Duskhollow;

// The picture behind the clan.
public sealed partial class ClanCreateViewController
{
    private const string TAG = "ClanCreateViewControllerTag";

    [FromTemplate] private Image imgCover = null!;
    [FromTemplate] private Button btnPreview = null!;
    [FromTemplate] private Button btnLoadImageFromDevice = null!;

    private bool isChangeCover;
    private bool isInitAvatar;

    /// <summary>Asks somebody to show the cover in full.</summary>
    public Action<Sprite?>? OnShowPreviewCover { get; set; }

    private void ListenToPictureButtons()
    {
        btnPreview.Object.SetActive(OnShowPreviewCover is not null);
        btnPreview.Clicked += () => OnShowPreviewCover?.Invoke(new Sprite(imgCover.Sprite, imgCover.Picture));
        btnLoadImageFromDevice.Object.SetActive(false);
    }

    private void ShowCoverOf(Clan clan)
    {
        isChangeCover = false;
        isInitAvatar = clan.currentImage is not ("" or CLAN_IMAGE_DEFAULT);
        imgCover.Show(new Sprite(isInitAvatar ? "clan_cover" : "avatar_clan_default"));
        if (isInitAvatar)
            ManagerAvatar.DownloadAvatar(ClanWorld.GetClanBackgroundDownloadKey(clanId), clan.currentImage);
    }

    private void LoadAvatar(string id, Sprite? picture)
    {
        if (!isInitAvatar || picture is null || id != ClanWorld.GetClanBackgroundDownloadKey(clanId))
            return;
        isInitAvatar = false;
        imgCover.Show(picture);
    }

    /// <summary>Where the service keeps the new cover; empty when there is none.</summary>
    private async Task<string> GetCoverImage()
    {
        await Task.CompletedTask;
        return isChangeCover ? "" : "";
    }
}
