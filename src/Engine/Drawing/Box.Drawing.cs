using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Box
{
    /// <summary>How much shows now, with the state's word counted.</summary>
    internal float VisibleAlpha => Math.Clamp(alpha, 0, 1) * (moving?.Alpha ?? 1);

    /// <summary>What draws it instead, at a place and moment of its own: an effect that moves a figure. See <see cref="Painter.DrawLent"/>.</summary>
    internal Box? LentTo { get; set; }

    /// <summary>Whether it draws something else in every frame, so that keeping its drawing isn't worth it.</summary>
    protected internal virtual bool Lively => false;

    /// <summary>The edges that fade out now.</summary>
    internal virtual Sides SoftNow => Soft;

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
}
