using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>From where a picture or a bar fills up.</summary>
public enum FillFrom
{
    Left,
    Right,
    Center,
    Bottom,
    Clock,
}

/// <summary>A picture, or a drawn shape that code tints and fills.</summary>
public partial class Image : Box
{
    private string? codeSprite;
    private string sprite = "";
    private SKColor? tint;
    private float? codeAmount;
    private float amount = 1;

    public override string Element => "Image";

    /// <summary>Name of the picture; empty for none. An unknown name shows nothing.</summary>
    public string Sprite
    {
        get => codeSprite ?? sprite;
        set
        {
            if (codeSprite == value)
                return;
            codeSprite = value;
            Restyle();
        }
    }

    /// <summary>Colour that the picture is multiplied with; null leaves it as it is.</summary>
    public SKColor? Tint
    {
        get => tint;
        set
        {
            if (CodeTint == value)
                return;
            CodeTint = value;
            Restyle();
        }
    }

    /// <summary>Share that shows, from 0 to 1.</summary>
    public virtual float Amount
    {
        get => amount;
        set
        {
            codeAmount = value;
            if (amount == value)
                return;
            amount = value;
            Redraw();
        }
    }

    public FillFrom From { get; private set; }

    /// <summary>Widths of the four borders that keep their size when the picture is stretched.</summary>
    public Sides? Slice { get; private set; }

    /// <summary>Whether there is a picture to show.</summary>
    public bool HasSprite => sprite.Length > 0 && NativeSize is not null;

    /// <summary>A picture that code made or loaded, in place of one of the content.</summary>
    public SKImage? Picture
    {
        get => picture;
        set
        {
            if (picture == value)
                return;
            picture = value;
            InvalidateLayout();
            Redraw();
        }
    }

    private SKImage? picture;

    /// <summary>Repeats the picture in its own size over the whole element, moved right and down by a share of it; null shows it once.</summary>
    public SKPoint? Tiles
    {
        get => tilesShift;
        set
        {
            if (tilesShift == value)
                return;
            var other = tilesShift is null || value is null;
            tilesShift = value;
            if (other)
                Redraw();
            else
                Moved();
        }
    }

    private SKPoint? tilesShift;

    /// <summary>Whether it belongs to the element around as its icon and takes its size from there.</summary>
    internal bool IsIcon { get; set; }

    protected override bool CatchesPointer => !Ground.IsLight;

    protected override SKSize? NativeSize =>
        picture is not null ? new SKSize(picture.Width, picture.Height) : sprite.Length > 0 && Slice is null ? Content.Current.Sprites.Size(sprite) : null;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        sprite = style.Text("sprite", codeSprite) ?? "";
        tint = style.Color("tint", CodeTint);
        amount = style.Number("amount", codeAmount, 1);
        From = style.Choice("from", FillFrom.Left);
        Slice = style.Text("slice") is null ? null : style.Sides("slice");
    }

    private protected override float? PictureSize()
    {
        if (Outer is not { } outer || !(IsIcon || (outer.IconSize is not null && outer.Flow != Flow.Box)))
            return null;
        return outer.IconSize ?? 1.4f * TextLook.Font.Size;
    }
}
