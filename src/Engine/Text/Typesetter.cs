using SkiaSharp;
using Topten.RichTextKit;
using Topten.RichTextKit.Utils;

namespace Duskhollow.Engine;

/// <summary>Gives the letters of a text their places. Each text is set once for a look and a width and then kept, so measuring it again costs nothing. Works without a window, on the main thread.</summary>
public static class Typesetter
{
    /// <summary>Height of a line where nobody names it, as a factor on the size.</summary>
    public const float UsualLeading = 1.28f;

    /// <summary>How large a picture is among letters, as a factor on their size.</summary>
    private const float InlaySize = 1.15f;

    // of the fonts of the game, as factors on the size
    private const float Ascent = 0.927734f;
    private const float Descent = 0.244141f;

    // so many texts keep their letters, and so many more at least their places
    private const int MostWarm = 3000;
    private const int MostKnown = 60_000;

    private static readonly Dictionary<(string Text, TextStyle Style), Entry> known = [];
    private static readonly Dictionary<(SKTypeface Face, float Size, bool Bold, bool Slanted), SKFont> fonts = [];
    private static readonly List<TextSpan> spans = [];
    private static readonly List<int> points = [];
    private static readonly List<int> units = [];
    private static readonly TextBlock shared = new();
    private static readonly SKTextBlobBuilder blobs = new();
    private static int warm;
    private static long uses;

    /// <summary>The text with a place for each letter.</summary>
    /// <param name="width">Room for a line; without it a line ends only where the text says so.</param>
    public static TextLayout Set(string text, TextStyle style, float width = Box.Endless)
    {
        if (style.Lines > 0)
        {
            var whole = Set(text, style with { Lines = 0 }, width);
            if (whole.Lines.Count <= style.Lines)
                return whole;
        }

        var key = (text, style);
        if (!known.TryGetValue(key, out var entry))
            known[key] = entry = new Entry();
        entry.LastUse = ++uses;
        foreach (var one in entry.Layouts)
            if (one.Fits(width))
                return one;
        var setting = Lay(text, style, width);
        // a text that wasn't broken is the same in any wider room
        var broken = setting.Cut || setting.Lines.Length > setting.Text.AsSpan().Count('\n') + 1;
        var layout = new TextLayout(text, style, broken ? width : float.PositiveInfinity, setting);
        entry.Layouts.Add(layout);
        warm++;
        Trim();
        return layout;
    }

    /// <summary>The largest size, in whole steps below that of the style, with which a text fits into its lines.</summary>
    /// <param name="smallest">Not smaller than this.</param>
    public static float FittingSize(string text, TextStyle style, float width, float smallest)
    {
        var size = style.Font.Size;
        if (smallest <= 0 || smallest >= size)
            return size;
        var lines = Math.Max(1, style.Lines);
        var most = (int)MathF.Ceiling(size - smallest);
        if (lines == 1 && Set(text, style with { Lines = 0 }) is { Lines.Count: 1 } line)
            return size - Math.Clamp((int)MathF.Ceiling(size - size * (width + 1) / line.Width), 0, most);
        int low = 0, high = most;
        while (low < high)
        {
            var steps = (low + high) / 2;
            var tried = Set(text, style with { Lines = 0, Font = style.Font with { Size = size - steps } }, width);
            if (tried.Lines.Count <= lines && tried.Width <= width + 1)
                high = steps;
            else
                low = steps + 1;
        }

        return size - low;
    }

    /// <summary>Forgets everything, because pictures among the letters have changed.</summary>
    internal static void Forget()
    {
        known.Clear();
        warm = 0;
    }

    internal static Setting Lay(string source, TextStyle style, float width)
    {
        Fill(shared, source, style, width, out var text, out var map);
        var leading = (style.Leading > 0 ? style.Leading / style.Font.Size : UsualLeading) - Ascent - Descent;
        var ink = new Ink();
        var lines = new List<TextLine>(shared.Lines.Count);
        var top = 0f;
        var cut = false;
        for (var i = 0; i < shared.Lines.Count; i++)
        {
            var line = shared.Lines[i];
            var largest = 0f;
            foreach (var run in line.Runs)
            {
                largest = Math.Max(largest, run.Style.FontSize);
                cut |= run.RunKind == FontRunKind.Ellipsis;
            }

            var (start, end) = (Unit(line.Start), Unit(line.End));
            lines.Add(Line(start, end - start, line.Width, largest));
            Write(ink, line, i, lines[i]);
            top += lines[i].Height;
        }

        // the caret can also stand where nothing is written yet
        if (text.Length == 0 || (text[^1] == '\n' && !cut && (style.Lines == 0 || lines.Count < style.Lines)))
            lines.Add(Line(text.Length, 0, 0, style.Font.Size));
        return new Setting(text, map, [.. lines], ink, cut);

        TextLine Line(int start, int length, float width, float size) =>
            new(start, length, width, top, size * (Ascent + Descent + leading), size * (Ascent + leading / 2));
        int Unit(int point) => map is null ? point : map[Math.Min(point, map.Length - 1)];
    }

    /// <summary>Puts a text into a block.</summary>
    /// <param name="text">What can be read of it.</param>
    /// <param name="map">For each character of the block its place in that; null when they are the same.</param>
    internal static TextBlock Fill(TextBlock block, string source, TextStyle style, float width, out string text, out int[]? map)
    {
        block.Clear();
        block.FontMapper = Fonts.Instance;
        block.MaxWidth = width >= Box.Endless ? null : width + 0.5f;
        block.MaxLines = style.Lines > 0 ? style.Lines : null;
        block.EllipsisEnabled = true;
        block.Alignment = TextAlignment.Left;
        spans.Clear();
        units.Clear();
        text = source;
        if (style.Rich)
            text = Markup.Read(source, style.Font.Size, spans);
        else
            spans.Add(new TextSpan(0, text.Length, Marks.None));
        var simple = IsSimple(text);
        foreach (var span in spans)
            if (simple)
                block.AddText(text.AsSpan(span.Start, span.Length), new RunStyle(style.Font, span.Marks));
            else
                Add(block, text, span, style.Font, width < Box.Endless);
        units.Add(text.Length);
        map = simple ? null : [.. units];
        return block;
    }

    // without anything that needs a closer look
    private static bool IsSimple(string text)
    {
        foreach (var c in text)
            if (c >= '\u2190' || Thai.Is(c) || c is Markup.Guard or Markup.Struck or '\r' or '\t')
                return false;
        return true;
    }

    private static void Add(TextBlock block, string text, TextSpan span, Font font, bool wraps)
    {
        var end = span.Start + span.Length;
        var struck = false;
        points.Clear();
        for (int i = span.Start, next; i < end; i = next)
        {
            System.Text.Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var length);
            next = i + length;
            if (rune.Value is Markup.Guard or Markup.Struck or '\r')
                continue;
            var strikes = next < text.Length && text[next] == Markup.Struck;
            if (strikes != struck)
                Flush();
            struck = strikes;
            var sprite = rune.Value == Markup.Picture ? span.Marks.Sprite : Emoji.Sprite(text, rune.Value, ref next);
            if (sprite is not null)
            {
                Flush();
                if (Content.Current.Sprites.Size(sprite) is { } size)
                    Inlay(sprite, size);
                continue;
            }

            if (wraps && Thai.Breaks(text, i))
                Take('\u200B');
            Take(rune.Value == '\t' ? ' ' : rune.Value);

            void Take(int point)
            {
                points.Add(point);
                units.Add(i);
            }

            void Inlay(string sprite, SKSize size)
            {
                var look = new RunStyle(font, span.Marks with { Sprite = sprite }) { ReplacementCharacter = ' ' };
                look.LetterSpacing = look.FontSize * InlaySize * size.Width / size.Height - FontFor(Fonts.Instance.TypefaceFromStyle(look, false), look).MeasureText(" ");
                units.Add(i);
                block.AddText([Markup.Picture], look);
            }
        }

        Flush();

        void Flush()
        {
            if (points.Count > 0)
                block.AddText(new Slice<int>(points.ToArray()), new RunStyle(font, span.Marks) { Struck = struck });
            points.Clear();
        }
    }

    private static void Write(Ink ink, Topten.RichTextKit.TextLine line, int number, TextLine place)
    {
        Tone? tone = null;
        var colored = false;
        var any = false;
        var baseline = place.Top + place.Baseline;
        foreach (var run in line.Runs)
        {
            if (run.RunKind == FontRunKind.TrailingWhitespace || run.Style is not RunStyle look || run.Glyphs.Length == 0)
                continue;
            var marks = look.Marks;
            if (marks.Link is { } link)
                ink.Add(link, new SKRect(run.XCoord, place.Top, run.XCoord + run.Width, place.Top + place.Height));
            if (marks.Sprite is { } sprite && run.RunKind == FontRunKind.Normal)
            {
                var high = look.FontSize * InlaySize;
                // in the middle of the capitals
                ink.Add(new Ink.Inlay(number, SKRect.Create(run.XCoord, baseline - look.FontSize * 0.355f - high / 2, run.Width, high), sprite, marks.Tone));
                continue;
            }

            var pictures = Fonts.Instance.IsEmoji(run.Typeface);
            if (any && (marks.Tone != tone || pictures != colored))
                Flush();
            (tone, colored, any) = (marks.Tone, pictures, true);
            Letters(run, look, line.YCoord + line.BaseLine);
            if (marks.Underlined)
                Stroke(look.FontSize * 0.1f);
            if (look.Struck)
                Stroke(look.FontSize * -0.27f);

            void Stroke(float down) => ink.Add(new Ink.Stroke(number, SKRect.Create(run.XCoord, baseline + down, run.Width, look.FontSize * 0.055f), marks.Tone));
        }

        Flush();

        void Flush()
        {
            if (any && blobs.Build() is { } blob)
                ink.Add(new Ink.Letters(number, baseline, blob, tone, colored));
            any = false;
        }
    }

    private static void Letters(FontRun run, RunStyle look, float baseline)
    {
        Span<SKPoint> places = run.GlyphPositions.Length <= 256 ? stackalloc SKPoint[run.GlyphPositions.Length] : new SKPoint[run.GlyphPositions.Length];
        run.GlyphPositions.AsSpan().CopyTo(places);
        foreach (ref var place in places)
            place.Y -= baseline;
        blobs.AddPositionedRun(run.Glyphs.AsSpan(), FontFor(run.Typeface, look), places);
    }

    private static SKFont FontFor(SKTypeface face, RunStyle look)
    {
        // what a font of the machine lacks is made of what it has
        var bold = look.FontWeight >= 600 && face.FontWeight < 600 && !Fonts.Instance.IsEmoji(face);
        var slanted = look.FontItalic && face.FontSlant == SKFontStyleSlant.Upright;
        var key = (face, look.FontSize, bold, slanted);
        if (!fonts.TryGetValue(key, out var font))
            fonts[key] = font = new SKFont(face, look.FontSize, 1, slanted ? -0.2f : 0) { Subpixel = true, Edging = SKFontEdging.Antialias, Embolden = bold };
        return font;
    }

    private static void Trim()
    {
        if (warm <= MostWarm && known.Count <= MostKnown)
            return;
        var ages = known.Values.Select(static entry => entry.LastUse).Order().ToArray();
        // the older half of those that have letters loses them, and the older half of all is forgotten when there are too many
        var cold = ages[Math.Max(0, ages.Length - MostWarm / 2)];
        var old = known.Count > MostKnown ? ages[ages.Length / 2] : 0;
        warm = 0;
        foreach (var (key, entry) in known)
        {
            if (entry.LastUse < old)
                known.Remove(key);
            else if (entry.LastUse < cold)
                entry.Layouts.ForEach(static layout => layout.DropInk());
            else
                warm += entry.Layouts.Count;
        }
    }

    /// <summary>What comes out when a text is set.</summary>
    internal sealed record Setting(string Text, int[]? Units, TextLine[] Lines, Ink Ink, bool Cut);

    private sealed class Entry
    {
        public List<TextLayout> Layouts { get; } = [];

        public long LastUse { get; set; }
    }

    /// <summary>The looks of some letters, with what the block itself has no use for.</summary>
    private sealed class RunStyle : Topten.RichTextKit.Style
    {
        public RunStyle(Font font, Marks marks)
        {
            Marks = marks;
            FontFamily = "Roboto";
            FontSize = font.Size * marks.Size;
            FontWeight = marks.Bold ? Math.Max(700, font.Weight) : font.Weight;
            FontItalic = marks.Italic || font.Italic;
        }

        public Marks Marks { get; }

        public bool Struck { get; init; }
    }
}
