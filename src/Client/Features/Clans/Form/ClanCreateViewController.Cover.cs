/*
 * Shows the cover of the clan form, lets the player pick another from the device, and sends the
 * picked one along with the form. ShowCoverOf starts a download whose answer comes back to
 * LoadAvatar through the avatar manager's event; Send calls GetCoverImage. The fields newCover and
 * isInitAvatar settle which of the two pictures counts.
 */
using SkiaSharp;

namespace Duskhollow;

// The picture behind the clan.
public sealed partial class ClanCreateViewController
{
    private const string TAG = "ClanCreateViewControllerTag";
    private const int CoverWidth = 1080;
    private const int CoverHeight = 360;

    [FromTemplate] private Image imgCover = null!;
    [FromTemplate] private Button btnPreview = null!;
    [FromTemplate] private Button btnLoadImageFromDevice = null!;

    private SKImage? newCover;
    /// <summary>
    /// True only while a download may still replace the cover. Picking a picture ends that, so a
    /// late answer can't hide the player's choice.
    /// </summary>
    private bool isInitAvatar;

    /// <summary>Asks somebody to show the cover in full.</summary>
    public Action<Sprite?>? OnShowPreviewCover { get; set; }

    private void ListenToPictureButtons()
    {
        // Decided once, while the form is created, so OnShowPreviewCover must be set before that
        // for the button to appear.
        btnPreview.Object.SetActive(OnShowPreviewCover is not null);
        btnPreview.Clicked += () => OnShowPreviewCover?.Invoke(new Sprite(imgCover.Sprite, imgCover.Picture));
        btnLoadImageFromDevice.Clicked += BtnLoadImageFromDevice_OnClicked;
    }

    /// <summary>
    /// clanId must be set first, because the key of the download is made from it.
    /// </summary>
    private void ShowCoverOf(Clan clan)
    {
        newCover = null;
        isInitAvatar = clan.currentImage is not ("" or Constant.CLAN_IMAGE_DEFAULT);
        imgCover.Show(new Sprite("clan_cover"));
        if (isInitAvatar)
            ManagerAvatar.DownloadAvatar(ClanWorld.GetClanBackgroundDownloadKey(clanId), clan.currentImage);
    }

    private void LoadAvatar(string id, string path, Sprite? picture)
    {
        if (!isInitAvatar || picture is null || id != ClanWorld.GetClanBackgroundDownloadKey(clanId))
            return;
        isInitAvatar = false;
        imgCover.Show(picture);
    }

    private async void BtnLoadImageFromDevice_OnClicked()
    {
        if (await Popups.ChoosePicture(CoverWidth, CoverHeight) is not { } picture || !this.Exists())
            return;
        (newCover, isInitAvatar) = (picture, false);
        imgCover.Show(new Sprite("", picture));
    }

    /// <summary>Where the service keeps the new cover; empty when there is none. The clan takes it with its other papers.</summary>
    private async Task<string> GetCoverImage()
    {
        if (newCover is null)
            return "";
        var path = await PictureUpload.Send(newCover, "custom_avatar");
        // The path counts only once the service has accepted it as a clan background; a refusal
        // gives the same empty string as no cover.
        return path != "" && !(await ClanScreens.Api.ExecuteClanBackground(path)).HasError ? path : "";
    }
}
