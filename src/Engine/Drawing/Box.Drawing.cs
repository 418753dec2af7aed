using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Box
{
    private Recording? recording;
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

    /// <summary>What it draws itself, kept until it changes.</summary>
    internal Recording Recording => recording ??= new Recording(this);

    /// <summary>What this element draws has changed.</summary>
    protected internal void Redraw()
    {
        recording?.Drop();
        Moved();
    }

    /// <summary>It shows in another way or place, but draws the same.</summary>
    protected internal void Moved()
    {
        Game.Current.NeedsDrawing = true;
        var lively = Lively;
        for (var at = this; at is not null; at = at.Outer)
        {
            at.recording?.ChangedInside(lively);
            if (at.LentTo is { recording.Lives: true } borrower)
                borrower.Moved();
        }
    }

    internal override void LetGo() => recording?.LetGo(Destroyed);
}
