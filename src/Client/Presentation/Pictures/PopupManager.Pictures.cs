using SkiaSharp;

namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Lets the player choose a picture of this machine and cut a part of it out. Null when they changed their mind.</summary>
    /// <param name="width">How large the part gets, whatever the picture was.</param>
    public async Task<SKImage?> ChoosePicture(int width, int height)
    {
        var chosen = await ShowPopup<PictureChooserPopup>(UtilityUI.canvasOverlayTf!).Choose();
        return chosen is null ? null : await ShowPopup<CropPicturePopup>(UtilityUI.canvasOverlayTf!).Cut(chosen, width, height);
    }
}
