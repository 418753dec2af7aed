using SkiaSharp;

namespace Duskhollow.Engine;

// A box records what it draws itself, below and above its children, and replays that until it changes.
public partial class Box
{
    // room for everything that an element may draw around itself
    private static readonly SKRect anywhere = new(-20000, -20000, 20000, 20000);

    private SKPicture? below;
    private SKPicture? above;
    private SKPicture? alive;
    private bool recorded;
    private float sharpness;
    private List<ArtSheet>? sheets;
    private (SKColor Top, SKColor Bottom)? wash;

    /// <summary>Two colours, from top to bottom, with which everything in here is multiplied, opacity included.</summary>
    public (SKColor Top, SKColor Bottom)? Wash
    {
        get => wash;
        set
        {
            if (wash == value)
                return;
            wash = value;
            Moved();
        }
    }

    /// <summary>How much shows now, with the state's word counted.</summary>
    internal float VisibleAlpha => Math.Clamp(alpha, 0, 1) * (moving?.Alpha ?? 1);

    /// <summary>What draws it instead, at a place and moment of its own: an effect that moves a figure. See <see cref="Painter.DrawLent"/>.</summary>
    internal Box? LentTo { get; set; }

    /// <summary>The edges that fade out now.</summary>
    internal virtual Sides SoftNow => Soft;

    /// <summary>Whether it draws something else in each frame, so that recording it would only cost time. Then <see cref="DrawContent"/> mustn't allocate.</summary>
    protected internal virtual bool Lively => false;

    /// <summary>Draws what the element shows itself, on its ground and below its children, in its own points. It is drawn again only after <see cref="Redraw"/>.</summary>
    protected internal virtual void DrawContent(SKCanvas canvas)
    {
    }

    /// <summary>Draws what lies above the children, such as a scroll bar.</summary>
    protected internal virtual void DrawOver(SKCanvas canvas)
    {
    }

    /// <summary>The face without padding, where content stands.</summary>
    protected SKRect Inner
    {
        get
        {
            var face = Face;
            return new SKRect(face.Left + Padding.Left, face.Top + Padding.Top, face.Right - Padding.Right, face.Bottom - Padding.Bottom);
        }
    }

    /// <summary>Everything in here is drawn anew.</summary>
    internal void RedrawInside()
    {
        Redraw();
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            children[i].Box?.RedrawInside();
    }

    /// <summary>What it draws below its children, recorded for so many pixels a unit; null for nothing.</summary>
    /// <param name="loose">Its pictures needn't be of the very size, because that changes all the time.</param>
    internal SKPicture? Below(float sharp, bool loose)
    {
        if (recorded && (sheets is null || MathF.Abs(sharp / sharpness - 1) < 0.02f || (loose && sharp < sharpness * 1.4f)))
        {
            if (sheets is not null)
                Content.Current.Art.Touch(sheets);
            return below;
        }

        DropPicture();
        recorded = true;
        sharpness = sharp;
        Record(sharp);
        return below;
    }

    private void Record(float sharp)
    {
        using var recorder = new SKPictureRecorder();
        var art = Content.Current.Art;
        var (before, who, used) = (art.Sharpness, art.Recording, art.Used);
        (art.Sharpness, art.Recording, art.Used) = (sharp, this, []);
        try
        {
            var canvas = recorder.BeginRecording(anywhere, useRTree: true);
            GroundPainter.Draw(canvas, this, ShapeLayer.Ground);
            if (!Lively)
            {
                GroundPainter.ClipTo(canvas, this);
                art.Solid = default;
                DrawContent(canvas);
                Solid = Ground.Radius != default || this is Image { Amount: < 1 } ? default : Ground.Fill is { Solid: true } ? Face : art.Solid;
            }

            GroundPainter.Draw(canvas, this, ShapeLayer.Over);
            below = Finished();
            canvas = recorder.BeginRecording(anywhere, useRTree: true);
            GroundPainter.Draw(canvas, this, ShapeLayer.Top);
            DrawOver(canvas);
            above = Finished();
            Bounds = below is null ? above?.CullRect ?? default : above is null ? below.CullRect : SKRect.Union(below.CullRect, above.CullRect);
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

    /// <summary>What it draws above its children, recorded together with what lies below them.</summary>
    internal SKPicture? Above => above;

    /// <summary>Whether it is known what it draws.</summary>
    internal bool Recorded => recorded;

    /// <summary>Everything that it draws itself lies in here.</summary>
    internal SKRect Bounds { get; private set; }

    /// <summary>What lies in here can't be seen through its own drawing.</summary>
    internal SKRect Solid { get; private set; }

    /// <summary>How it looks out of focus.</summary>
    internal SKImage? Haze { get; private set; }

    internal SKRect HazePlace { get; private set; }

    /// <summary>When that was drawn.</summary>
    internal double HazeTime { get; private set; }

    /// <summary>Whether an effect in it has moved since.</summary>
    internal bool HazeStale { get; private set; }

    /// <summary>Pixels a unit in what <see cref="Alive"/> draws.</summary>
    internal float AliveScale { get; private set; } = 1;

    internal void KeepHaze(SKImage picture, SKRect place)
    {
        Haze?.Dispose();
        (Haze, HazePlace, HazeTime, HazeStale) = (picture, place, Game.Current.Real.Time, false);
    }

    /// <summary>Where in the last picture of <see cref="Alive"/> something is; null when it may be anywhere.</summary>
    internal List<SKRect>? Spots { get; set; }

    /// <summary>What a lively element draws at the moment.</summary>
    internal SKPicture? Alive(float sharp)
    {
        if (alive is not null)
            return alive;
        var art = Content.Current.Art;
        var (before, who) = (art.Sharpness, art.Recording);
        (art.Sharpness, art.Recording) = (0, this);
        try
        {
            using var recorder = new SKPictureRecorder();
            var canvas = recorder.BeginRecording(anywhere, useRTree: true);
            canvas.Scale(AliveScale = sharp);
            DrawContent(canvas);
            return alive = recorder.EndRecording();
        }
        finally
        {
            (art.Sharpness, art.Recording) = (before, who);
        }
    }

    // something in here has changed
    private void MovedInside(bool lively)
    {
        alive?.Dispose();
        alive = null;
        if (lively)
            HazeStale = true;
        else
            DropHaze();
        if (LentTo is { alive: not null } borrower)
            borrower.Moved();
    }

    private void DropHaze()
    {
        Haze?.Dispose();
        Haze = null;
    }

    // pictures of the content take much memory; letters and grounds hardly any
    internal override void LetGo()
    {
        DropHaze();
        if (sheets is not null || Destroyed)
            DropPicture();
    }

    partial void DropPicture()
    {
        recorded = false;
        below?.Dispose();
        above?.Dispose();
        below = above = null;
        alive?.Dispose();
        alive = null;
        sheets = null;
        Solid = default;
    }
}
