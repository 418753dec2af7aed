using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>How much of an element shows, how large and how far turned, and above what: what its style says, and what code has said over that. Only a state goes before code.</summary>
internal sealed class Stance(Box box)
{
    private StyleValues? style;
    private float alpha = 1;
    private float? codeAlpha;
    private SKPoint scale = new(1, 1);
    private SKPoint? codeScale;
    private float turn;
    private float? codeTurn;
    private SKPoint center = new(0.5f, 0.5f);
    private SKPoint? codeCenter;
    private int? order;
    private int? codeOrder;

    public float Alpha
    {
        get => codeAlpha ?? alpha;
        set
        {
            codeAlpha = value;
            Show(ref alpha, value, "alpha");
        }
    }

    public SKPoint Scale
    {
        get => codeScale ?? scale;
        set
        {
            codeScale = value;
            Show(ref scale, value, "scale");
        }
    }

    public float Turn
    {
        get => codeTurn ?? turn;
        set
        {
            codeTurn = value;
            Show(ref turn, value, "turn");
        }
    }

    public SKPoint Center
    {
        get => center;
        set
        {
            codeCenter = center = value;
            box.Moved();
        }
    }

    public int? Order
    {
        get => order;
        set
        {
            codeOrder = order = value;
            box.Moved();
        }
    }

    /// <summary>How much shows now, with the state's word and motions counted.</summary>
    public float VisibleAlpha => Math.Clamp(alpha, 0, 1) * (box.Moving?.Alpha ?? 1);

    /// <summary>How large it shows now, with the state's word counted.</summary>
    public SKPoint VisibleScale => scale;

    /// <summary>How far turned it shows now, with the state's word counted.</summary>
    public float VisibleTurn => turn;

    /// <summary>How much finer the pictures in it must be than those around it. Code that makes it smaller or a little larger for a moment doesn't count.</summary>
    public float Sharpening
    {
        get
        {
            var factor = MathF.Sqrt(MathF.Abs(scale.X * scale.Y));
            if (codeScale is not null)
                factor = factor <= 1.2f ? 1 : MathF.Ceiling(factor * 2) / 2;
            return factor * box.Zoom;
        }
    }

    public void Read(StyleValues style)
    {
        this.style = style;
        alpha = style.Number("alpha", codeAlpha, 1);
        var factor = style.Number("scale", null, 1);
        var flip = style.Text("flip") ?? "";
        scale = codeScale is { } set && !style.Ruled("scale") ? set : new SKPoint(flip.Contains('x') ? -factor : factor, flip.Contains('y') ? -factor : factor);
        turn = style.Number("turn", codeTurn);
        order = codeOrder ?? (style.Text("order") is { } text && Length.Number(text, out var number) ? (int)number : null);
        center = codeCenter ?? style.Point("pivot") ?? new SKPoint(0.5f, 0.5f);
    }

    private void Show<T>(ref T shown, T value, string word)
        where T : struct, IEquatable<T>
    {
        if (shown.Equals(value) || style?.Ruled(word) == true)
            return;
        shown = value;
        box.Moved();
    }
}
