using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What a box draws itself, below and above its children. It is drawn once and replayed until the box changes.</summary>
internal sealed class Recording(Box box)
{
    // room for everything that an element may draw around itself
    private static readonly SKRect anywhere = new(-20000, -20000, 20000, 20000);

    private SKPicture? below;
    private SKPicture? alive;
    private float sharpness;
    private List<ArtSheet>? sheets;

    /// <summary>Whether it is known what it draws.</summary>
    public bool Known { get; private set; }

    /// <summary>What it draws above its children, recorded together with what lies below them.</summary>
    public SKPicture? Above { get; private set; }

    /// <summary>Everything that it draws itself lies in here.</summary>
    public SKRect Bounds { get; private set; }

    /// <summary>What lies in here can't be seen through its own drawing.</summary>
    public SKRect Solid { get; private set; }

    /// <summary>How it looks out of focus.</summary>
    public SKImage? Haze { get; private set; }

    public SKRect HazePlace { get; private set; }

    /// <summary>When that was drawn.</summary>
    public double HazeTime { get; private set; }

    /// <summary>Whether an effect in it has moved since.</summary>
    public bool HazeStale { get; private set; }

    /// <summary>Whether the last picture of <see cref="Alive"/> still counts.</summary>
    public bool Lives => alive is not null;

    /// <summary>Pixels a unit in what <see cref="Alive"/> draws.</summary>
    public float AliveScale { get; private set; } = 1;

    /// <summary>Where in the last picture of <see cref="Alive"/> something is; null when it may be anywhere.</summary>
    public List<SKRect>? Spots { get; set; }

    /// <summary>What it draws below its children, recorded for so many pixels a unit; null for nothing.</summary>
    /// <param name="loose">Its pictures needn't be of the very size, because that changes all the time.</param>
    public SKPicture? Below(float sharp, bool loose)
    {
        if (Known && (sheets is null || MathF.Abs(sharp / sharpness - 1) < 0.02f || (loose && sharp < sharpness * 1.4f)))
        {
            if (sheets is not null)
                Content.Current.Art.Touch(sheets);
            return below;
        }

        Drop();
        Known = true;
        sharpness = sharp;
        Record(sharp);
        return below;
    }

    /// <summary>What a lively element draws at the moment.</summary>
    public SKPicture? Alive(float sharp)
    {
        if (alive is not null)
            return alive;
        var art = Content.Current.Art;
        var (before, who) = (art.Sharpness, art.Recording);
        (art.Sharpness, art.Recording) = (0, box);
        try
        {
            using var recorder = new SKPictureRecorder();
            var canvas = recorder.BeginRecording(anywhere, useRTree: true);
            canvas.Scale(AliveScale = sharp);
            box.DrawContent(canvas);
            return alive = recorder.EndRecording();
        }
        finally
        {
            (art.Sharpness, art.Recording) = (before, who);
        }
    }

    public void KeepHaze(SKImage picture, SKRect place)
    {
        Haze?.Dispose();
        (Haze, HazePlace, HazeTime, HazeStale) = (picture, place, Game.Current.Real.Time, false);
    }

    /// <summary>Something in the box has changed.</summary>
    public void ChangedInside(bool lively)
    {
        alive?.Dispose();
        alive = null;
        if (lively)
            HazeStale = true;
        else
            DropHaze();
    }

    /// <summary>Pictures of the content take much memory; letters and grounds hardly any.</summary>
    public void LetGo(bool forGood)
    {
        DropHaze();
        if (sheets is not null || forGood)
            Drop();
    }

    /// <summary>It is drawn anew.</summary>
    public void Drop()
    {
        Known = false;
        below?.Dispose();
        Above?.Dispose();
        below = Above = null;
        alive?.Dispose();
        alive = null;
        sheets = null;
        Solid = default;
    }

    private void DropHaze()
    {
        Haze?.Dispose();
        Haze = null;
    }

    private void Record(float sharp)
    {
        using var recorder = new SKPictureRecorder();
        var art = Content.Current.Art;
        var (before, who, used) = (art.Sharpness, art.Recording, art.Used);
        (art.Sharpness, art.Recording, art.Used) = (sharp, box, []);
        try
        {
            var canvas = recorder.BeginRecording(anywhere, useRTree: true);
            GroundPainter.Draw(canvas, box, ShapeLayer.Ground);
            if (!box.Lively)
            {
                GroundPainter.ClipTo(canvas, box);
                art.Solid = default;
                box.DrawContent(canvas);
                Solid = box.Ground.Radius != default || box is Image { Amount: < 1 } ? default : box.Ground.Fill is { Solid: true } ? box.Face : art.Solid;
            }

            GroundPainter.Draw(canvas, box, ShapeLayer.Over);
            below = Finished();
            canvas = recorder.BeginRecording(anywhere, useRTree: true);
            GroundPainter.Draw(canvas, box, ShapeLayer.Top);
            box.DrawOver(canvas);
            Above = Finished();
            Bounds = below is null ? Above?.CullRect ?? default : Above is null ? below.CullRect : SKRect.Union(below.CullRect, Above.CullRect);
            sheets = art.Used.Count > 0 ? art.Used : null;
        }
        finally
        {
            (art.Sharpness, art.Recording, art.Used) = (before, who, used);
        }

        SKPicture? Finished()
        {
            var picture = recorder.EndRecording();
            if (!picture.CullRect.IsEmpty)
                return picture;
            picture.Dispose();
            return null;
        }
    }
}
