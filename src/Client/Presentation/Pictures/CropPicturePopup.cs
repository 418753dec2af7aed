using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets the player cut a part out of a picture: it is moved and enlarged behind a fixed frame.</summary>
public sealed class CropPicturePopup : BasePopup
{
    private const float Closest = 5;
    private const float WheelStep = 0.15f;

    [FromTemplate] private Box _imgCropArea = null!;
    [FromTemplate] private Image _imgRaw = null!;
    [FromTemplate] private Bar barZoom = null!;
    [FromTemplate] private Button _btnConfirm = null!;
    [FromTemplate] private Button _btnCancel = null!;

    private readonly TaskCompletionSource<SKImage?> choice = new();
    private SKImage picture = null!;
    private int width = 1;
    private int height = 1;
    private float least = 1;
    private SKPoint middle;

    /// <summary>The part that the player wants, in the size asked for; null when they changed their mind.</summary>
    public Task<SKImage?> Cut(SKImage picture, int width, int height)
    {
        (this.picture, this.width, this.height) = (picture, width, height);
        var room = _imgCropArea.Width;
        _imgCropArea.Size = new SKSize(room, room * height / width);
        _imgRaw.Picture = picture;
        // at first as much of it shows as can without a gap
        least = Math.Max(room / picture.Width, room * height / width / picture.Height);
        middle = new SKPoint(picture.Width / 2f, picture.Height / 2f);
        Draw();
        return choice.Task;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        CallbackClosePopup += () => choice.TrySetResult(null);
        barZoom.SetRange(1, Closest);
        barZoom.Changed += _ => Draw();
        _imgCropArea.Dragged += Move;
        _imgCropArea.Wheeled += wheel => barZoom.Value *= 1 + wheel.Wheel.Y * WheelStep;
        _btnCancel.Clicked += () => Hide();
        _btnConfirm.Clicked += Confirm;
    }

    // it may also go without being closed, with its screen
    protected override void OnDestroyed() => choice.TrySetResult(null);

    private float Scale => least * Math.Max(1, barZoom.Value);

    /// <summary>The part of the picture that lies in the frame.</summary>
    private SKRect Part
    {
        get
        {
            var size = new SKSize(_imgCropArea.Width / Scale, _imgCropArea.Width * height / width / Scale);
            return SKRect.Create(middle.X - size.Width / 2, middle.Y - size.Height / 2, size.Width, size.Height);
        }
    }

    private void Move(PointerEvent drag)
    {
        var unit = _imgCropArea.FromScreen(drag.At) - _imgCropArea.FromScreen(drag.At - drag.Step);
        middle -= new SKPoint(unit.X / Scale, unit.Y / Scale);
        Draw();
    }

    private void Draw()
    {
        if (picture is null)
            return;
        // the frame is always full
        var half = new SKSize(Part.Width / 2, Part.Height / 2);
        middle = new SKPoint(
            Math.Clamp(middle.X, half.Width, Math.Max(half.Width, picture.Width - half.Width)),
            Math.Clamp(middle.Y, half.Height, Math.Max(half.Height, picture.Height - half.Height)));
        _imgRaw.Size = new SKSize(picture.Width * Scale, picture.Height * Scale);
        _imgRaw.Shift = new SKPoint((picture.Width / 2f - middle.X) * Scale, (picture.Height / 2f - middle.Y) * Scale);
    }

    private void Confirm()
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        surface.Canvas.DrawImage(picture, Part, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        choice.TrySetResult(surface.Snapshot());
        Hide();
    }
}
