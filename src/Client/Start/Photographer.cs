using SkiaSharp;

namespace Duskhollow;

/// <summary>Taps its way to a screen or template, waits until that is at rest, saves a picture of the window and closes it.</summary>
internal sealed class Photographer(Window window, Game game, string file, string name, IEnumerable<string> taps, double stay)
{
    private const double Patience = 60;
    private const double LongestMatch = 1800;
    private const double Rest = 1;
    private readonly Queue<string> way = new(taps);
    private double moved;
    private double? since;
    private double? reached;

    /// <summary>What it looks for at the moment.</summary>
    public string Next => way.TryPeek(out var tap) ? tap : name;

    /// <summary>The screen is at rest and about to be taken.</summary>
    public event Action? Arrived;

    /// <summary>Whether the picture was taken.</summary>
    public bool Done { get; private set; }

    /// <summary>Looks once a frame.</summary>
    public void Look()
    {
        if (Done)
            return;
        if (game.Shown(Next)?.Box is not { } box || (way.Count > 0 && !box.Usable) || !game.AtRest)
            since = null;
        else if (game.Real.Time - (since ??= game.Real.Time) >= Rest)
            Arrive(box);
        var waited = game.Real.Time - moved - stay;
        if (Done || (waited > Patience && (waited > LongestMatch || game.Shown(Constant.SCENE_GAME) is null)))
            window.Close();
    }

    private void Arrive(Box box)
    {
        if (way.Count == 0)
        {
            reached ??= game.Real.Time;
            if (game.Real.Time - reached < stay)
                return;
            Arrived?.Invoke();
            Save();
            return;
        }

        since = null;
        var at = box.ToScreen(new SKPoint(box.Frame.Width / 2, box.Frame.Height / 2));
        if (game.Pointer.ElementAt(at)?.Object is { } top && !top.IsIn(box.Object) && !box.Object.IsIn(top))
        {
            // news and offers open by themselves; a player would close them first
            game.Push(new InputEvent.KeyPress(Key.Escape, Modifiers.None));
            return;
        }

        way.Dequeue();
        moved = game.Real.Time;
        foreach (var phase in (PointerPhase[])[PointerPhase.Move, PointerPhase.Down, PointerPhase.Up])
            game.Push(new InputEvent.Pointer(phase, at));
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
