using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A rectangle on the screen, and the base of everything that can be seen.</summary>
public partial class Box : Component
{
    internal void ChildrenChanged()
    {
    }

    internal void ParentChanged()
    {
    }

    public SKPoint ToScreen(SKPoint point) => point;

    public void MoveTo(SKPoint corner)
    {
    }
}
