using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Words on the screen, plain or rich.</summary>
public partial class Text : Box
{
    private string? codeValue;
    private string value = "";
    private SKColor? codeColor;

    public override string Element => "Text";

    /// <summary>The text as it was given: a key of the text table, English words, or anything that code sets.</summary>
    public string Value
    {
        get => codeValue ?? value;
        set
        {
            if (codeValue == value)
                return;
            codeValue = value;
            if (this.value == value)
                return;
            this.value = value;
            Rewrite();
        }
    }

    /// <summary>Colour that code gives it; null takes that of the styles.</summary>
    public SKColor? Color
    {
        get => codeColor;
        set
        {
            if (codeColor == value)
                return;
            codeColor = value;
            Rewrite(sameSize: true);
        }
    }

    /// <summary>The player has tapped a link in it.</summary>
    public event Action<string>? LinkClicked;

    /// <summary>Whether tags such as &lt;b&gt; count.</summary>
    public bool Rich { get; set; }

    /// <summary>Most lines that show; 0: as many as needed.</summary>
    public int Lines { get; private set; }

    /// <summary>Smallest size that is tried before the text is cut; 0: never shrinks.</summary>
    public float Shrink { get; private set; }

    /// <summary>Height of a line; 0: 1.28 times the size.</summary>
    public float Leading { get; private set; }

    public override bool TakesPlace => base.TakesPlace && value.Length > 0;

    // only where somebody follows the links
    internal override bool Catches => base.Catches || LinkClicked is not null;

    protected internal override bool TakesPresses => base.TakesPresses || LinkClicked is not null;

    protected internal override PointerShape ShapeAt(SKPoint at) => LinkClicked is not null && LinkAt(at) is not null ? PointerShape.Hand : PointerShape.Arrow;

    public override void OnPointerClick(PointerEvent press)
    {
        base.OnPointerClick(press);
        if (LinkClicked is not null && LinkAt(press.At) is { } link)
            LinkClicked(link);
    }

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        value = style.Text("text", codeValue) ?? "";
        Rich |= style.Flag("rich");
        Lines = (int)style.Number("lines");
        Shrink = style.Number("shrink");
        Leading = style.Number("leading");
        Rewrite();
    }

    /// <summary>Its words or their looks have changed.</summary>
    private void Rewrite(bool sameSize = false)
    {
        if (!sameSize)
            InvalidateLayout();
        Redraw();
    }
}
