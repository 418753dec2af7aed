using System.Globalization;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The letters of a field in the room that it has for them. Points count from the upper left of the text.</summary>
internal readonly record struct FieldText(TextLayout Letters, TextAlign Align, float Room)
{
    /// <summary>Room in which the lines are aligned: a line that is longer than the field begins at its edge.</summary>
    public float Width => Math.Max(Room, Letters.Width);

    /// <summary>Where the caret stands: a line without width.</summary>
    public SKRect Caret(int at) => Placed(Letters.Caret(at));

    /// <summary>What lies behind some characters, line by line.</summary>
    public IEnumerable<SKRect> Marks(int from, int to) => Letters.Marks(from, to).Select(Placed);

    /// <summary>The place in the text that is nearest to a point.</summary>
    public int IndexAt(SKPoint point)
    {
        if (Letters.Lines.Count == 0)
            return 0;
        var line = Letters.LineAt(point.Y);
        return Math.Min(Letters.IndexAt(new SKPoint(point.X - Letters.Indent(line, Align, Width), point.Y)), EndOf(line));
    }

    /// <summary>The place straight above or below another one.</summary>
    public int Beside(int at, int way)
    {
        var line = Letters.LineOf(at) + way;
        if (line < 0)
            return 0;
        return line >= Letters.Lines.Count ? Letters.Text.Length : IndexAt(new SKPoint(Caret(at).Left, Letters.Lines[line].Top + Letters.Lines[line].Height / 2));
    }

    /// <summary>The beginning or the end of the line in which a place is.</summary>
    public int Edge(int at, int way) => Letters.Lines.Count == 0 ? 0 : way < 0 ? Letters.Lines[Letters.LineOf(at)].Start : EndOf(Letters.LineOf(at));

    // behind the blank at which a line was broken, the caret would stand in the next one
    private int EndOf(int line)
    {
        var place = Letters.Lines[line];
        if (line + 1 >= Letters.Lines.Count || place.Length == 0)
            return place.End;
        // where there was none, as in Thai, it stands before the last letter, with the signs of that
        var last = place.Start;
        for (var next = last; next < place.End; next += StringInfo.GetNextTextElementLength(Letters.Text, next))
            last = next;
        return last;
    }

    private SKRect Placed(SKRect mark)
    {
        if (Letters.Lines.Count > 0)
            mark.Offset(Letters.Indent(Letters.LineAt(mark.MidY), Align, Width), 0);
        return mark;
    }
}
