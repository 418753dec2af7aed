using SkiaSharp;
using Topten.RichTextKit;

namespace Duskhollow.Engine;

/// <summary>Everything that counts for the places of letters; colours don't.</summary>
/// <param name="Lines">Most lines; what is longer ends in "...". 0: as many as needed.</param>
/// <param name="Leading">Height of a line; 0: 1.28 times the size.</param>
/// <param name="Rich">Whether tags such as &lt;b&gt; count.</param>
public readonly record struct TextStyle(Font Font, int Lines = 0, float Leading = 0, bool Rich = false);

/// <summary>One line of a text that has its places.</summary>
/// <param name="Start">Its first character, in 16-bit units of <see cref="TextLayout.Text"/>.</param>
/// <param name="Length">Its characters in 16-bit units, with the blank at its end.</param>
/// <param name="Top">Way from the top of the text.</param>
/// <param name="Baseline">Way from the top of the line to where the letters stand.</param>
public readonly record struct TextLine(int Start, int Length, float Width, float Top, float Height, float Baseline)
{
    public int End => Start + Length;
}

/// <summary>
/// A text with a place for each letter, flush left from its upper left corner. It never changes, so everybody may keep it.
/// Characters are counted in 16-bit units of <see cref="Text"/>.
/// </summary>
public sealed class TextLayout
{
    private readonly string source;
    private readonly TextStyle style;
    private readonly float room;
    private readonly TextLine[] lines;
    private int[]? units;
    private TextBlock? block;
    private Ink? ink;

    internal TextLayout(string source, TextStyle style, float room, Typesetter.Setting setting)
    {
        this.source = source;
        this.style = style;
        this.room = room;
        Text = setting.Text;
        lines = setting.Lines;
        ink = setting.Ink;
        Cut = setting.Cut;
        foreach (var line in lines)
            Width = Math.Max(Width, line.Width);
        Height = lines.Length == 0 ? 0 : lines[^1].Top + lines[^1].Height;
    }

    /// <summary>What can be read: the text without its tags.</summary>
    public string Text { get; }

    /// <summary>Width of the longest line.</summary>
    public float Width { get; }

    public float Height { get; }

    public IReadOnlyList<TextLine> Lines => lines;

    /// <summary>Whether something is left out and "..." stands in its place.</summary>
    public bool Cut { get; }

    /// <summary>For each letter whether a Thai word begins with it; null without any.</summary>
    internal bool[]? Breaks => Typesetter.Breaks(Text, style.Font, room);

    /// <summary>Whether the same places hold for this width, too.</summary>
    internal bool Fits(float width) => width >= Width && width <= room;

    /// <summary>Forgets what is needed to draw it; that comes back by itself.</summary>
    internal void DropInk()
    {
        ink = null;
        block = null;
    }

    /// <summary>Way from the left edge to a line within a wider room.</summary>
    public float Indent(int line, TextAlign align, float width) =>
        align switch { TextAlign.Center => (width - lines[line].Width) / 2, TextAlign.Right => width - lines[line].Width, _ => 0 };

    /// <summary>The line in which a character stands.</summary>
    public int LineOf(int index)
    {
        var line = 0;
        while (line + 1 < lines.Length && lines[line + 1].Start <= index)
            line++;
        return line;
    }

    /// <summary>Where the caret stands in front of a character: a rectangle without width, as high as the line.</summary>
    public SKRect Caret(int index)
    {
        if (lines.Length == 0)
            return default;
        var line = LineOf(index);
        return SKRect.Create(Across(index, line), lines[line].Top, 0, lines[line].Height);
    }

    /// <summary>The place between two characters that is nearest to a point.</summary>
    public int IndexAt(SKPoint point)
    {
        if (lines.Length == 0)
            return 0;
        var line = LineAt(point.Y);
        if (lines[line].Length == 0)
            return lines[line].Start;
        var nearest = Block.Lines[line].HitTest(point.X).ClosestCodePointIndex;
        return Math.Min(units is null ? nearest : units[Math.Min(nearest, units.Length - 1)], Text.Length);
    }

    /// <summary>What lies behind some characters, line by line, to mark them.</summary>
    public IReadOnlyList<SKRect> Marks(int from, int to)
    {
        var marks = new List<SKRect>();
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            if (line.End <= from || line.Start >= to)
                continue;
            float left = Across(Math.Max(from, line.Start), i), right = to >= line.End ? line.Width : Across(to, i);
            marks.Add(new SKRect(Math.Min(left, right), line.Top, Math.Max(left, right), line.Top + line.Height));
        }

        return marks;
    }

    /// <summary>The link under a point, or null.</summary>
    public string? LinkAt(SKPoint point)
    {
        foreach (var link in TheInk.Links)
            if (link.Place.Contains(point))
                return link.Id;
        return null;
    }

    /// <summary>Draws the text with its upper left corner at a point.</summary>
    /// <param name="width">Room in which the lines are aligned.</param>
    /// <param name="named">Finds colours that the text calls by a name.</param>
    public void Draw(SKCanvas canvas, SKPoint at, TextLook look, float width, Func<string, SKColor?>? named = null) => TheInk.Draw(canvas, this, at, look, width, named);

    internal int LineAt(float y)
    {
        var line = 0;
        while (line + 1 < lines.Length && lines[line + 1].Top <= y)
            line++;
        return line;
    }

    private Ink TheInk => ink ??= Typesetter.Lay(source, style, room).Ink;

    private TextBlock Block
    {
        get
        {
            if (block is not null)
                return block;
            block = Typesetter.Fill(new TextBlock(), source, style, room, out _, out units);
            block.Layout();
            return block;
        }
    }

    private float Across(int index, int line)
    {
        if (lines[line].Length == 0)
            return 0;
        var letters = Block;
        return letters.GetCaretInfo(new CaretPosition(Point(index), index > lines[line].Start && index == lines[line].End)).CaretXCoord;
    }

    // the block counts whole characters, and has some that can't be seen: these stand before the letter with the same place
    private int Point(int unit)
    {
        if (units is null)
            return unit;
        var at = Array.BinarySearch(units, unit);
        if (at < 0)
            return ~at;
        while (at + 1 < units.Length && units[at + 1] == unit)
            at++;
        return at;
    }
}
