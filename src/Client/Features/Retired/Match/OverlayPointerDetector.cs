using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows developers where the game believes the pointer to be, and whether a press hits this field.</summary>
public sealed class OverlayPointerDetector : Component
{
    private const string TAG = nameof(OverlayPointerDetector);

    private static readonly SKColor inside = new(0, 200, 0), outside = new(200, 0, 0);

    [FromTemplate] private Box pointer = null!;
    [FromTemplate] private Image image = null!;
    [FromTemplate] private float size;

    /// <summary>Whether the pointer is strictly inside the field. Colours it, and tells the log.</summary>
    public bool CheckPointerIsOnUIObject()
    {
        var at = Game.Current.Pointer.At;
        var middle = Box.ToScreen(new(Box.Size.Width / 2, Box.Size.Height / 2));
        var isIn = Math.Abs(at.X - middle.X) < size && Math.Abs(at.Y - middle.Y) < size;
        image.Tint = isIn ? inside : outside;
        Log.Info(TAG, string.Format(isIn ? "Is In!!!! {0}" : "Is NOT In!!!! {0}", at));
        return isIn;
    }

    protected override void OnActivated() => Start(async routine =>
    {
        for (; ; await routine.NextFrame())
        {
            pointer.MoveTo(Game.Current.Pointer.At);
            if (Game.Current.Pointer.WentDown)
                CheckPointerIsOnUIObject();
        }
    });

    /// <summary>Comes with the first call and goes with the second.</summary>
    [DeveloperDoor("Screen: where the pointer is")]
    public static void Switch()
    {
        if (Game.Current.Root.Find<OverlayPointerDetector>() is { } shown)
            shown.Object.Destroy();
        else
            Content.Current.Templates.Make(nameof(OverlayPointerDetector), UtilityUI.canvasOutsideTf!.Object);
    }
}
