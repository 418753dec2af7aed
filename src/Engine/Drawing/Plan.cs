using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What a step of a plan does.</summary>
internal enum StepKind
{
    /// <summary>Replays what a box has recorded.</summary>
    Picture,

    /// <summary>Shows something out of focus.</summary>
    Haze,

    /// <summary>Begins a box that fades, softens or cuts off what is in it.</summary>
    Open,

    /// <summary>From here on it cuts.</summary>
    Cut,

    Close,
}

/// <summary>One step of a plan.</summary>
/// <param name="Place">What it can touch, in units of the screen.</param>
internal readonly record struct Step(StepKind Kind, Box Box, SKMatrix Matrix, SKRect Place)
{
    public SKPicture? Picture { get; init; }

    public SKImage? Image { get; init; }

    public float Alpha { get; init; } = 1;

    public Sides Soft { get; init; }

    public (SKColor Top, SKColor Bottom)? Wash { get; init; }

    /// <summary>Which of the plan's spots belong to it, if it is known more closely where something is: most of a rain of leaves is air.</summary>
    public (int From, int To)? Spots { get; init; }

    /// <summary>Whether all of it is drawn on a layer of its own first.</summary>
    public bool Layered => Alpha < 1 || Soft != default || Wash is not null;

    /// <summary>Whether it draws the same as another step.</summary>
    public bool Same(in Step other) =>
        Kind == other.Kind && Picture == other.Picture && Image == other.Image && Alpha == other.Alpha && Soft == other.Soft && Wash == other.Wash &&
        Box == other.Box && Matrix == other.Matrix && (Kind != StepKind.Cut || Place == other.Place);
}

/// <summary>A display list: everything that is to be drawn, step by step. Two plans tell where their pictures differ.</summary>
internal sealed class Plan
{
    private static readonly SKPaint fade = new();
    private static readonly SKPaint plain = new();
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);
    private static readonly Dictionary<(SKColor, SKColor), SKPaint> washes = [];

    private static readonly SKPaint edge = new()
    {
        BlendMode = SKBlendMode.DstIn,
        Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, 1), [SKColors.Transparent, SKColors.White], SKShaderTileMode.Clamp),
    };

    private readonly List<Step> steps = [];
    private readonly List<SKRect> spots = [];

    public void Clear()
    {
        steps.Clear();
        spots.Clear();
    }

    public void Add(in Step step) => steps.Add(step);

    /// <param name="where">Where something is in its picture.</param>
    public void Add(in Step step, List<SKRect> where)
    {
        steps.Add(step with { Spots = (spots.Count, spots.Count + where.Count) });
        foreach (var spot in where)
            spots.Add(step.Matrix.MapRect(spot));
    }

    /// <summary>Draws what can be seen in a rectangle.</summary>
    /// <param name="first">What comes before this step lies there already.</param>
    /// <param name="end">What comes from this step on is left out.</param>
    public void Play(SKCanvas canvas, SKRect view, int first = 0, int end = int.MaxValue)
    {
        var start = canvas.TotalMatrix;
        for (var i = 0; i < Math.Min(end, steps.Count); i++)
        {
            var step = steps[i];
            // of what lies there already, only the boxes count that go on
            if (i < first && step.Kind != StepKind.Cut)
            {
                if (step.Kind != StepKind.Open)
                    continue;
                if (CloseOf(i) is var close && close < first)
                {
                    i = close;
                    continue;
                }
            }

            if (step.Kind is not (StepKind.Cut or StepKind.Close) && !Overlap(step.Place, view))
            {
                if (step.Kind == StepKind.Open)
                    i = CloseOf(i);
                continue;
            }

            switch (step.Kind)
            {
                case StepKind.Picture:
                    canvas.DrawPicture(step.Picture, step.Matrix, Fading(step.Alpha));
                    break;
                case StepKind.Haze:
                    canvas.Save();
                    canvas.Concat(step.Matrix);
                    canvas.DrawImage(step.Image, step.Box.Recording.HazePlace, smooth, null);
                    canvas.Restore();
                    break;
                case StepKind.Open when step.Layered:
                    canvas.SaveLayer(step.Place, Fading(step.Alpha) ?? plain);
                    break;
                case StepKind.Open:
                    canvas.Save();
                    break;
                case StepKind.Cut:
                    canvas.Concat(step.Matrix);
                    GroundPainter.ClipTo(canvas, step.Box);
                    canvas.SetMatrix(start);
                    break;
                case StepKind.Close:
                    if (step.Soft != default)
                        Soften(canvas, step.Matrix, step.Box.Face, step.Soft);
                    if (step.Wash is { } wash)
                        Color(canvas, step.Matrix, SKRect.Create(step.Box.Frame.Size), wash);
                    canvas.Restore();
                    break;
            }
        }
    }

    /// <summary>How many of its first steps can be drawn apart from the others: what fades as a whole stays together.</summary>
    /// <param name="most">At most so many.</param>
    public int Apart(int most)
    {
        for (var i = 0; i < most; i++)
            if (steps[i] is { Kind: StepKind.Open, Layered: true })
            {
                var close = CloseOf(i);
                if (close >= most)
                    return i;
                i = close;
            }

        return most;
    }

    /// <summary>Notes all places where another plan draws something else, and returns how many first steps both have in common.</summary>
    public int Compare(Plan before, Damage damage)
    {
        var (old, now) = (before.steps, steps);
        int first = 0, oldEnd = old.Count, end = now.Count;
        while (first < end && first < oldEnd && now[first].Same(old[first]))
            first++;
        while (end > first && oldEnd > first && now[end - 1].Same(old[oldEnd - 1]))
            (end, oldEnd) = (end - 1, oldEnd - 1);
        // mostly the same steps with other pictures or places
        var paired = end - first == oldEnd - first;
        for (var i = first; i < Math.Max(end, oldEnd); i++)
        {
            if (paired && now[i].Same(old[i]))
                continue;
            if (i < oldEnd)
                before.Spoil(i, damage);
            if (i < end)
                Spoil(i, damage);
        }

        return first;
    }

    private void Spoil(int step, Damage damage)
    {
        if (steps[step].Spots is not { } own)
        {
            damage.Add(steps[step].Place);
            return;
        }

        for (var i = own.From; i < own.To; i++)
            damage.Add(spots[i]);
    }

    public static bool Overlap(SKRect a, SKRect b) => a.Left < b.Right && a.Right > b.Left && a.Top < b.Bottom && a.Bottom > b.Top;

    private int CloseOf(int open)
    {
        for (int i = open + 1, depth = 1; ; i++)
            if (steps[i].Kind == StepKind.Open)
                depth++;
            else if (steps[i].Kind == StepKind.Close && --depth == 0)
                return i;
    }

    private static SKPaint? Fading(float alpha)
    {
        if (alpha >= 1)
            return null;
        fade.Color = SKColors.Black.WithAlpha((byte)(255 * alpha));
        return fade;
    }

    // each edge is the same fading square, brought to its place: first its outer side
    private static void Soften(SKCanvas canvas, SKMatrix matrix, SKRect face, Sides soft)
    {
        canvas.Save();
        canvas.Concat(matrix);
        if (soft.Top > 0)
            Square(canvas, edge, new SKMatrix(face.Width, 0, face.Left, 0, soft.Top, face.Top, 0, 0, 1));
        if (soft.Bottom > 0)
            Square(canvas, edge, new SKMatrix(face.Width, 0, face.Left, 0, -soft.Bottom, face.Bottom, 0, 0, 1));
        if (soft.Left > 0)
            Square(canvas, edge, new SKMatrix(0, soft.Left, face.Left, face.Height, 0, face.Top, 0, 0, 1));
        if (soft.Right > 0)
            Square(canvas, edge, new SKMatrix(0, -soft.Right, face.Right, face.Height, 0, face.Top, 0, 0, 1));
        canvas.Restore();
    }

    private static void Color(SKCanvas canvas, SKMatrix matrix, SKRect place, (SKColor Top, SKColor Bottom) wash)
    {
        if (!washes.TryGetValue(wash, out var paint))
            washes[wash] = paint = new SKPaint
            {
                BlendMode = SKBlendMode.Modulate, Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, 1), [wash.Top, wash.Bottom], SKShaderTileMode.Clamp),
            };
        canvas.Save();
        canvas.Concat(matrix);
        Square(canvas, paint, new SKMatrix(place.Width, 0, place.Left, 0, place.Height, place.Top, 0, 0, 1));
        canvas.Restore();
    }

    private static void Square(SKCanvas canvas, SKPaint paint, SKMatrix place)
    {
        canvas.Save();
        canvas.Concat(place);
        canvas.DrawRect(0, 0, 1, 1, paint);
        canvas.Restore();
    }
}

/// <summary>The dirty rectangles: the few parts of the screen that have to be drawn anew.</summary>
internal sealed class Damage
{
    private const int Most = 20;

    // to draw a little more at once is cheaper than to begin again
    private const float Waste = 1.3f;

    private readonly List<SKRect> parts = [];
    private SKRect view;

    public IReadOnlyList<SKRect> Parts => parts;

    /// <param name="seen">What lies outside needn't be drawn.</param>
    public void Begin(SKRect seen)
    {
        parts.Clear();
        view = seen;
    }

    public void Add(SKRect part)
    {
        part.Intersect(view);
        if (part.IsEmpty)
            return;
        var (nearest, least) = (-1, float.PositiveInfinity);
        for (var i = 0; i < parts.Count; i++)
        {
            var more = Area(SKRect.Union(parts[i], part)) - (Area(parts[i]) + Area(part)) * Waste;
            if (more < least)
                (nearest, least) = (i, more);
        }

        if (least > 0 && parts.Count < Most)
        {
            parts.Add(part);
            return;
        }

        // the larger part may now meet others
        part.Union(parts[nearest]);
        parts.RemoveAt(nearest);
        Add(part);
    }

    private static float Area(SKRect rect) => rect.Width * rect.Height;
}
