using SkiaSharp;

namespace Duskhollow.Engine;

// The place and size that code gives an element.
public partial class Box
{
    private Placement? placed;
    private SKPoint shift;

    /// <summary>How far it is moved from its place in the layout, to the right and down.</summary>
    public SKPoint Shift
    {
        get => shift;
        set
        {
            if (shift == value)
                return;
            var frame = Frame;
            frame.Offset(value.X - shift.X, value.Y - shift.Y);
            Frame = frame;
            shift = value;
            Moved();
        }
    }

    /// <summary>Width and height. Setting it gives the element a fixed size.</summary>
    public SKSize Size
    {
        get
        {
            Game.Current.LayoutNow();
            return Frame.Size;
        }
        set => Resize(value.Width, value.Height);
    }

    public float Width
    {
        get => Size.Width;
        set => Resize(value, null);
    }

    public float Height
    {
        get => Size.Height;
        set => Resize(null, value);
    }

    /// <summary>The place that code gave it, out of the layout of its neighbours.</summary>
    internal Placement? Placed
    {
        get => placed;
        set
        {
            if (placed == value)
                return;
            placed = value;
            shift = default;
            Pinned = true;
            InvalidateLayout();
        }
    }

    /// <summary>The point around which it scales and turns, in its own units.</summary>
    internal SKPoint Middle => new(Frame.Width * Center.X, Frame.Height * Center.Y);

    /// <summary>Forgets the size that code has given it: the template and what stands inside decide again.</summary>
    public void FitContent()
    {
        Extent.Free();
        Restyle();
    }

    private void Resize(float? width, float? height)
    {
        if (placed is { } place)
            placed = place.Grown((width ?? Width) - Width, (height ?? Height) - Height, Center);
        else if (!Extent.Fix(width, height))
            return;
        InvalidateLayout();
    }
}
