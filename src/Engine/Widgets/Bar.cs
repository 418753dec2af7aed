using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A progress bar or ring, or a slider. What stands in it rides on the end of its filling.</summary>
public partial class Bar : Image
{
    public override string Element => "Bar";

    /// <summary>Paint of the filling.</summary>
    public Paint? Filling { get; private set; }

    /// <summary>The light stripe on the filling.</summary>
    public Paint? Shine { get; private set; }

    /// <summary>Width of the line when the bar is a ring; 0 for a straight one.</summary>
    public float Thick { get; private set; }

    /// <summary>Whether the player can move it.</summary>
    public bool Slides { get; private set; }

    /// <summary>What an empty bar means.</summary>
    public float Min { get; private set; }

    /// <summary>What a full bar means.</summary>
    public float Max { get; private set; } = 1;

    /// <summary>Whether it only takes whole numbers.</summary>
    public bool Whole { get; private set; }

    /// <summary>Where it stands between <see cref="Min"/> and <see cref="Max"/>. Setting it tells everybody who listens.</summary>
    public float Value
    {
        get => Whole ? MathF.Round(Min + Amount * (Max - Min)) : Min + Amount * (Max - Min);
        set
        {
            var before = Value;
            Amount = Share(value);
            if (Value == before)
                return;
            Changed?.Invoke(Value);
            Operations.Call(this, "change", Value);
        }
    }

    /// <summary>The player or code has moved it to another value.</summary>
    public event Action<float>? Changed;

    public override float Amount
    {
        get => base.Amount;
        set
        {
            base.Amount = Math.Clamp(value, 0, 1);
            InvalidateLayout();
        }
    }

    /// <summary>Says between which numbers it moves. Its value stays, as far as it lies between them.</summary>
    public void SetRange(float min, float max, bool whole = false)
    {
        var value = Value;
        (Min, Max, Whole) = (min, max, whole);
        Value = value;
        Amount = Share(value);
    }

    protected internal override bool TakesPresses => Slides || base.TakesPresses;

    protected internal override bool TakesDrags => Slides || base.TakesDrags;

    protected internal override bool SuitsDrag(SKPoint way) => !Slides || Math.Abs(way.X) >= Math.Abs(way.Y);

    public override void OnPointerDown(PointerEvent press)
    {
        base.OnPointerDown(press);
        Slide(press);
    }

    public override void OnDrag(PointerEvent drag)
    {
        base.OnDrag(drag);
        Slide(drag);
    }

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        Filling = style.Paint("bar") ?? Content.Current.Styles.Paints.Paint("Gold");
        Shine = style.Paint("shine");
        Thick = style.Number("thick");
        Slides = style.Flag("drag");
    }

    protected override void OnArranged(SKRect inner)
    {
        var wide = Math.Max(inner.Height, inner.Width * Math.Clamp(Amount, 0, 1));
        var end = inner.Left + wide - inner.Height / 2;
        foreach (var child in Object.Children)
            if (child.Box is { TakesPlace: true, Pinned: false } rider)
            {
                var size = rider.Measure(Endless, Endless);
                rider.Arrange(SKRect.Create(end - size.Width / 2, inner.MidY - size.Height / 2, size.Width, size.Height));
            }
    }

    private float Share(float value)
    {
        if (Max <= Min)
            return 0;
        value = Math.Clamp(value, Min, Max);
        return ((Whole ? MathF.Round(value) : value) - Min) / (Max - Min);
    }

    // the middle of the knob goes under the pointer
    private void Slide(PointerEvent to)
    {
        var inner = Inner;
        if (Slides && inner.Width > 0)
            Value = Min + (this.FromScreen(to.At).X - inner.Left + inner.Height / 2) / inner.Width * (Max - Min);
    }
}
