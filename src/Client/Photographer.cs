using SkiaSharp;

namespace Duskhollow;

/// <summary>Waits until a screen or template is up and at rest, saves a picture of the window and closes it.</summary>
internal sealed class Photographer(Window window, Game game, string file, string name)
{
    private const double Patience = 60;
    private const double Rest = 1;
    private double? since;

    /// <summary>Whether the picture was taken.</summary>
    public bool Done { get; private set; }

    /// <summary>Looks once a frame.</summary>
    public void Look()
    {
        if (Done)
            return;
        if (!game.Shows(name) || !game.AtRest)
            since = null;
        else if (game.Real.Time - (since ??= game.Real.Time) >= Rest)
            Save();
        if (Done || game.Real.Time > Patience)
            window.Close();
    }

    private void Save()
    {
        using var picture = window.Capture(game);
        if (IsBlank(picture))
        {
            // something shows by name but not to the eye: wait on, and fail in the end
            since = null;
            return;
        }

        using var data = picture.Encode(SKEncodedImageFormat.Png, 95);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, data.ToArray());
        Done = true;
    }

    private static bool IsBlank(SKImage picture)
    {
        using var bitmap = SKBitmap.FromImage(picture);
        var colors = new HashSet<SKColor>();
        for (var y = 0; y < bitmap.Height; y += 16)
            for (var x = 0; x < bitmap.Width; x += 16)
                if (colors.Add(bitmap.GetPixel(x, y)) && colors.Count > 30)
                    return false;
        return true;
    }
}
