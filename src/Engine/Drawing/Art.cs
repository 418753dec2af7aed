using System.Diagnostics;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>
/// Draws the pictures of the content. Each is drawn once into a bitmap, as large as it shows, and then kept. Large ones come a
/// moment later from other threads, and what waits for them is drawn again by itself.
/// </summary>
public sealed class Art
{
    internal const int LargestSide = 2800;

    // larger ones are never drawn while the game waits
    private const int SmallArea = 260 * 260;
    private const int MiddleArea = 700 * 700;
    private const int Unseen = 2;
    private const double PatienceInFrame = 0.002;

    // an effect that came late would be over
    private const double PatienceWithEffects = 0.006;
    private const long Budget = 160L << 20;

    // a slow machine draws few frames, and what shows is in each of them
    private const int UnseenFrames = 3;

    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);
    private static readonly SKSamplingOptions reduced = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private readonly SpriteIndex sprites;
    private readonly ArtMaker maker;
    private readonly Dictionary<string, Original> originals = [];
    private readonly Dictionary<SKColor, SKColorFilter> tints = [];
    private readonly SKPaint paint = new();

    // small pictures come before large ones, which would hold up many of them, and what nobody sees yet comes last
    private readonly Queue<ArtSheet>[] queue = [[], [], []];
    private readonly Queue<(ArtSheet Sheet, DrawnArt? Art)> ready = [];
    private readonly int mostWorkers = Math.Max(1, Environment.ProcessorCount - 1);
    private int workers;
    private int pending;
    private long bytes;
    private long drawn;
    private bool shown;
    private double spent;

    /// <param name="folder">Where drawn pictures are kept; null keeps them in memory only.</param>
    public Art(SpriteIndex sprites, string? folder = null)
    {
        this.sprites = sprites;
        var kept = folder is null ? null : new ArtFolder(folder);
        maker = new ArtMaker(kept);
        Silhouettes = new Silhouettes(this);
        sprites.Changed += Forget;
        if (kept is not null)
            ThreadPool.UnsafeQueueUserWorkItem(static folder => folder.Tidy(), kept, preferLocal: false);
    }

    /// <summary>Where pictures aren't empty.</summary>
    internal Silhouettes Silhouettes { get; }

    /// <summary>Whether pictures are on their way.</summary>
    public bool Busy => pending > 0 || Silhouettes.Busy;

    /// <summary>Whether drawn pictures are still being saved.</summary>
    internal bool Saving => maker.Saving;

    /// <summary>Told the name of each picture that has arrived late; everything that showed without it is drawn again anyway.</summary>
    public event Action<string>? Arrived;

    /// <summary>How many bitmaps were drawn so far, how many came from disk, and how much memory all take.</summary>
    public (int Made, int Found, long Bytes) Count => (maker.Count.Made, maker.Count.Found, bytes);

    /// <summary>Pixels to a unit for what is being recorded; 0 asks the canvas.</summary>
    internal float Sharpness { get; set; }

    /// <summary>Gets every bitmap that is used, while something is being recorded.</summary>
    internal List<ArtSheet>? Used { get; set; }

    /// <summary>Who is being drawn, to be drawn again when a late picture arrives.</summary>
    internal Box? Recording { get; set; }

    /// <summary>The last picture that hides all that is behind it stood here.</summary>
    internal SKRect Solid { get; set; }

    /// <summary>Draws a picture into a rectangle; an unknown one shows nothing.</summary>
    /// <param name="tint">Colour to multiply with; its opacity counts, too.</param>
    /// <param name="slice">Widths of the borders that keep their size.</param>
    public void Draw(SKCanvas canvas, string name, SKRect to, SKColor? tint = null, Sides? slice = null)
    {
        if (to.Width <= 0 || to.Height <= 0 || sprites.FileOf(name) is not { } file || sprites.Size(name) is not { } size)
            return;
        var exact = Sharpness > 0;
        var matrix = canvas.TotalMatrix;
        var scale = (exact ? Sharpness : 1) * MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        var shown = slice is null ? to.Size : size;
        // colouring takes longer than all the rest: a large picture has its colour from the start, unless code changes that
        var large = exact && slice is null && shown.Width * shown.Height * scale * scale > SmallArea;
        var tone = large && tint is { } lasting && Recording?.CodeTint is null ? lasting.WithAlpha(255) : SKColors.White;
        if (Find(name, file, size, shown.Width * scale, shown.Height * scale, exact, whole: slice is not null, tone) is not ({ Image: { } image } sheet, var standsIn))
            return;
        Color(sheet.Tone == SKColors.White ? tint ?? SKColors.White : SKColors.White.WithAlpha(tint!.Value.Alpha));
        // what shrinks a lot needs care, but a stand-in that is gone in a moment isn't worth it: that took up to a fifth of a second
        var sampling = sheet.Width > shown.Width * scale * 2 && !standsIn ? reduced : smooth;
        if (slice is { } keep)
            DrawSliced(canvas, image, size, to, keep, sampling);
        else
            canvas.DrawImage(image, sheet.Part(to), sampling, paint);
        if (image.AlphaType == SKAlphaType.Opaque && slice is null && paint.Color.Alpha == 255 && matrix.IsIdentity)
            Solid = to;
    }

    /// <summary>Draws a picture that isn't one of the content, coloured as they are.</summary>
    public void Draw(SKCanvas canvas, SKImage picture, SKRect to, SKColor? tint = null)
    {
        Color(tint ?? SKColors.White);
        canvas.DrawImage(picture, to, reduced, paint);
    }

    /// <summary>Draws something into a bitmap as large as it shows, while it is being recorded: then only that is copied.</summary>
    public void DrawOnce(SKCanvas canvas, SKRect place, Action<SKCanvas> draw)
    {
        int width = (int)MathF.Ceiling(place.Width * Sharpness), height = (int)MathF.Ceiling(place.Height * Sharpness);
        if (width <= 0 || height <= 0 || width > LargestSide || height > LargestSide)
            return;
        var sharp = Sharpness;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Scale(width / place.Width, height / place.Height);
        surface.Canvas.Translate(-place.Left, -place.Top);
        Sharpness = 1;
        draw(surface.Canvas);
        Sharpness = sharp;
        using var drawn = surface.Snapshot();
        canvas.DrawImage(drawn, place, smooth, null);
    }

    /// <summary>
    /// A bitmap for something that grows and shrinks all the time, at least as fine as so many pixels a unit; null while it is on
    /// its way. It belongs to the art, so ask again in each frame.
    /// </summary>
    public SKImage? Near(string name, float scale) =>
        scale > 0 && sprites.FileOf(name) is { } file && sprites.Size(name) is { } size
            ? Find(
                name, file, size, size.Width * scale, size.Height * scale, exact: false, whole: true, SKColors.White, effect: true).Sheet?.Image
            : null;

    /// <summary>Has a bitmap for <see cref="Near"/> drawn on another thread, before it is needed.</summary>
    public void Ahead(string name, float scale)
    {
        if (scale > 0 && sprites.FileOf(name) is { } file && sprites.Size(name) is { } size)
            Later(SheetNear(name, file, size, Math.Max(1, (int)MathF.Ceiling(size.Width * scale)), Math.Max(1, (int)MathF.Ceiling(size.Height * scale))));
    }

    /// <summary>A picture as a bitmap of the caller's own, at once; null when there is none of that name. Any thread may ask.</summary>
    public SKImage? Bitmap(string name, int width, int height) =>
        width > 0 && height > 0 && sprites.FileOf(name) is { } file && sprites.Size(name) is { } size ? maker.Make(file, size, width, height, whole: true, SKColors.White)?.Image : null;

    /// <summary>Draws pictures ahead of time, in the size in which they were drawn by their author.</summary>
    /// <param name="scale">Pixels to a unit.</param>
    public void Preload(IEnumerable<string> names, float scale = 1)
    {
        foreach (var name in names)
            if (sprites.FileOf(name) is { } file && sprites.Size(name) is { } size)
                Later(SheetOf(name, file, size, (int)MathF.Ceiling(size.Width * scale), (int)MathF.Ceiling(size.Height * scale), whole: false, SKColors.White), Unseen);
    }

    /// <summary>Waits for everything that is on its way, for tools and tests. True when something has come.</summary>
    public bool Finish()
    {
        if (pending == 0)
            return false;
        while (pending > 0)
        {
            lock (queue)
                if (ready.Count == 0)
                    Monitor.Wait(queue);
            Deliver();
        }

        return true;
    }

    /// <summary>Lets go of all pictures that aren't in sight, though there would be room for them. Most come back from disk when they are needed.</summary>
    public void ForgetUnseen()
    {
        foreach (var sheet in originals.Values.SelectMany(static original => original.Sheets).Where(sheet => sheet.Image is not null && sheet.LastUse < drawn - UnseenFrames).ToList())
            Drop(sheet);
        maker.Rest();
    }

    /// <summary>Takes over what other threads have drawn. Called in each frame.</summary>
    internal void Deliver()
    {
        spent = 0;
        // on a screen at rest nothing is drawn, and nothing grows old
        drawn += shown ? 1 : 0;
        shown = false;
        if (pending == 0)
            return;
        while (true)
        {
            (ArtSheet Sheet, DrawnArt? Art) next;
            lock (queue)
                if (!ready.TryDequeue(out next))
                    return;
            pending--;
            var sheet = next.Sheet;
            sheet.Late = false;
            if (next.Art is { } art)
                Keep(sheet, art);
            else
                sheet.Broken = true;
            foreach (var box in sheet.Waiting)
                if (box.Exists())
                    box.Redraw();
            sheet.Waiting.Clear();
            Arrived?.Invoke(sheet.Name);
        }
    }

    /// <summary>Notes that a recording with these bitmaps is shown.</summary>
    internal void Touch(List<ArtSheet> used)
    {
        shown = true;
        foreach (var sheet in used)
            sheet.LastUse = drawn;
    }

    // opacity goes by the paint, the rest by a filter: so a picture that only fades needs none
    private void Color(SKColor tint)
    {
        paint.Color = SKColors.Black.WithAlpha(tint.Alpha);
        var tone = tint.WithAlpha(255);
        if (tone == SKColors.White)
        {
            paint.ColorFilter = null;
            return;
        }

        if (!tints.TryGetValue(tone, out var filter))
        {
            if (tints.Count > 500)
                tints.Clear();
            tints[tone] = filter = SKColorFilter.CreateBlendMode(tone, SKBlendMode.Modulate);
        }

        paint.ColorFilter = filter;
    }

    private void DrawSliced(SKCanvas canvas, SKImage image, SKSize size, SKRect to, Sides keep, SKSamplingOptions sampling)
    {
        float across = image.Width / size.Width, down = image.Height / size.Height;
        ReadOnlySpan<float> fromX = [0, keep.Left * across, image.Width - keep.Right * across, image.Width], fromY = [0, keep.Top * down, image.Height - keep.Bottom * down, image.Height];
        ReadOnlySpan<float> toX = [to.Left, to.Left + keep.Left, to.Right - keep.Right, to.Right], toY = [to.Top, to.Top + keep.Top, to.Bottom - keep.Bottom, to.Bottom];
        for (var i = 0; i < 3; i++)
            for (var j = 0; j < 3; j++)
            {
                SKRect source = new(fromX[i], fromY[j], fromX[i + 1], fromY[j + 1]), target = new(toX[i], toY[j], toX[i + 1], toY[j + 1]);
                if (source.Width > 0 && source.Height > 0 && target.Width > 0 && target.Height > 0)
                    canvas.DrawImage(image, source, target, sampling, paint);
            }
    }

    private (ArtSheet? Sheet, bool StandsIn) Find(string name, string file, SKSize size, float across, float down, bool exact, bool whole, SKColor tone, bool effect = false)
    {
        var most = Math.Min(1, LargestSide / Math.Max(across, down));
        int width = Math.Max(1, (int)MathF.Ceiling(across * most - 0.01f)), height = Math.Max(1, (int)MathF.Ceiling(down * most - 0.01f));
        var sheet = exact ? SheetOf(name, file, size, width, height, whole, tone) : SheetNear(name, file, size, width, height);
        if (sheet.Image is not null || sheet.Broken)
            return (Use(sheet), false);
        // to read a drawing can take longer than a frame lasts
        if (!sheet.Late
            && sheet.Width * sheet.Height <= SmallArea
            && (effect ? spent < PatienceWithEffects
                : spent < PatienceInFrame && maker.IsQuick(file, sheet.Width, sheet.Height, whole, tone)))
        {
            var start = Stopwatch.GetTimestamp();
            var made = maker.Make(file, size, sheet.Width, sheet.Height, whole, tone);
            spent += Stopwatch.GetElapsedTime(start).TotalSeconds;
            if (made is { } art)
                Keep(sheet, art);
            else
                sheet.Broken = true;
            return (Use(sheet), false);
        }

        Later(sheet);
        if (Recording is { } box && !sheet.Waiting.Contains(box))
            sheet.Waiting.Add(box);
        // until it comes, another size of the same picture is better than nothing
        ArtSheet? other = null;
        foreach (var one in originals[file].Sheets)
            if (one.Image is not null && one.Whole == whole && (one.Tone == tone || one.Tone == SKColors.White) && (other is null || one.Width > other.Width))
                other = one;
        return (other is null ? null : Use(other), true);
    }

    private ArtSheet Use(ArtSheet sheet)
    {
        shown = true;
        sheet.LastUse = drawn;
        Used?.Add(sheet);
        return sheet;
    }

    // what moves may grow and shrink in every frame: any bitmap that is large enough serves, and few sizes are made
    private ArtSheet SheetNear(string name, string file, SKSize size, int width, int height)
    {
        if (originals.TryGetValue(file, out var known))
            foreach (var one in known.Sheets)
                if (one is { Image: not null, Whole: true } && one.Width >= width && one.Width <= width * 2.5f && one.Height >= height)
                    return one;
        var step = 16;
        while (step < Math.Max(width, height))
            step += step / 2;
        // larger ones aren't kept on disk, and would be drawn anew at each start
        var larger = (float)Math.Min(step, LargestSide) / Math.Max(width, height);
        return SheetOf(name, file, size, Math.Min(LargestSide, (int)MathF.Ceiling(width * larger)), Math.Min(LargestSide, (int)MathF.Ceiling(height * larger)), whole: true, SKColors.White);
    }

    private ArtSheet SheetOf(string name, string file, SKSize size, int width, int height, bool whole, SKColor tone)
    {
        if (!originals.TryGetValue(file, out var original))
            originals[file] = original = new Original();
        foreach (var sheet in original.Sheets)
            if (sheet.Width == width && sheet.Height == height && sheet.Whole == whole && sheet.Tone == tone)
                return sheet;
        var made = new ArtSheet(name, file, size, width, height, whole, tone);
        original.Sheets.Add(made);
        return made;
    }

    private void Keep(ArtSheet sheet, DrawnArt art)
    {
        (sheet.Image, sheet.At) = (art.Image, art.At);
        sheet.LastUse = drawn;
        bytes += sheet.Bytes;
        if (bytes > Budget)
            Trim();
    }

    private void Trim()
    {
        // what was shown in the last second stays in any case: to drop it would free nothing
        var old = originals.Values
            .SelectMany(static original => original.Sheets)
            .Where(sheet => sheet.Image is not null && sheet.LastUse < drawn - 60)
            .OrderBy(static sheet => sheet.LastUse)
            .ToList();
        foreach (var sheet in old)
        {
            if (bytes < Budget * 3 / 4)
                return;
            Drop(sheet);
        }
    }

    private void Drop(ArtSheet sheet)
    {
        if (sheet.Late)
            return;
        originals[sheet.File].Sheets.Remove(sheet);
        if (sheet.Image is null)
            return;
        bytes -= sheet.Bytes;
        // recordings keep what they need of it
        sheet.Image.Dispose();
        sheet.Image = null;
    }

    private void Later(ArtSheet sheet) => Later(sheet, sheet.Width * sheet.Height <= MiddleArea ? 0 : 1);

    private void Later(ArtSheet sheet, int turn)
    {
        if (sheet.Broken || sheet.Image is not null)
            return;
        lock (queue)
        {
            // somebody looks at it now
            if (sheet.Late && turn >= sheet.Turn)
                return;
            sheet.Turn = turn;
            queue[turn].Enqueue(sheet);
            if (sheet.Late)
                return;
            sheet.Late = true;
            pending++;
            if (workers >= mostWorkers)
                return;
            workers++;
        }

        ThreadPool.UnsafeQueueUserWorkItem(static art => art.Work(), this, preferLocal: false);
    }

    private void Work()
    {
        while (true)
        {
            ArtSheet? sheet;
            lock (queue)
                if ((sheet = Next()) is null)
                {
                    workers--;
                    return;
                }

            DrawnArt? art = null;
            try
            {
                art = maker.Make(sheet.File, sheet.Size, sheet.Width, sheet.Height, sheet.Whole, sheet.Tone);
            }
            catch (Exception error)
            {
                EngineLog.Exception(error);
            }

            lock (queue)
            {
                ready.Enqueue((sheet, art));
                Monitor.PulseAll(queue);
            }
        }
    }

    private ArtSheet? Next()
    {
        for (var turn = 0; turn < queue.Length; turn++)
            while (queue[turn].TryDequeue(out var sheet))
                if (sheet.Turn == turn)
                {
                    sheet.Turn = -1;
                    return sheet;
                }

        return null;
    }

    private void Forget(string file)
    {
        maker.Forget(file);
        Silhouettes.Forget();
        if (originals.TryGetValue(file, out var original))
            foreach (var sheet in original.Sheets.ToArray())
                Drop(sheet);
    }

    private sealed class Original
    {
        public List<ArtSheet> Sheets { get; } = [];
    }
}
