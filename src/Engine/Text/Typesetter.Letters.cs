/*
 * Turns a text into lines with places and into ink to draw. Lay is the way through: Fill takes out
 * the tags and puts runs of letters into a block, the block breaks them into lines, and Write
 * makes ink of each line. The block counts whole characters, texts count 16-bit units, and a map
 * made by Fill leads from one to the other. Lists, block and blob builder are static and used
 * again by the next call, so calls must not overlap, on other threads either.
 */
using SkiaSharp;
using Topten.RichTextKit;
using Topten.RichTextKit.Utils;

namespace Duskhollow.Engine;

// from a text to letters in their places
public static partial class Typesetter
{
    // how large a picture is among letters, as a factor on their size
    private const float InlaySize = 1.15f;

    // of the fonts of the game, as factors on the size
    private const float Ascent = 0.927734f;
    private const float Descent = 0.244141f;

    // a Thai letter, as a factor on the size
    private const float ThaiLetter = 0.6f;

    /// <summary>
    /// Keeps fonts for reuse; whatever FontFor makes a font from has to be in the key, or two looks
    /// would share one font.
    /// </summary>
    private static readonly Dictionary<(SKTypeface Face, float Size, bool Bold, bool Slanted), SKFont> fonts = [];
    private static readonly List<TextSpan> spans = [];
    private static readonly List<int> points = [];
    /// <summary>
    /// For each character in the block the unit it came from. Whatever Add puts into the block
    /// needs as many entries here, or carets and line ends land on wrong letters.
    /// </summary>
    private static readonly List<int> units = [];
    private static readonly TextBlock shared = new();
    private static readonly SKTextBlobBuilder blobs = new();

    internal static Setting Lay(string source, TextStyle style, float width)
    {
        Fill(shared, source, style, width, out var text, out var map);
        // What the line height has beyond the letters, as a factor on the size: leading 50 at size
        // 40 gives 1.25 - 1.171875 = 0.078125. Below zero the lines move closer together.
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
                // The largest letters set the height of the whole line: with the usual 1.28, one
                // run of 60 among 40s makes it 76.8 high.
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
        return new Setting(text, [.. lines], ink, cut);

        // Reads top as it is at the call, so top may grow only after a line is made. Half of the
        // leading goes above the letters: size 40 with leading 50 gives height 50 and a baseline
        // at about 38.7.
        TextLine Line(int start, int length, float width, float size) =>
            new(start, length, width, top, size * (Ascent + Descent + leading), size * (Ascent + leading / 2));
        // With a character of two units between "a" and "b" the map is 0, 1, 3, 4, so place 2 of
        // the block is unit 3. Places beyond the map count as the end of the text.
        int Unit(int point) => map is null ? point : map[Math.Min(point, map.Length - 1)];
    }

    /// <summary>For each letter whether a Thai word begins with it; null without any.</summary>
    internal static bool[]? Breaks(string text, Font font, float width) => Content.Current.Texts.Thai.Breaks(text, width / (font.Size * ThaiLetter));

    /// <summary>Puts a text into a block.</summary>
    /// <param name="text">What can be read of it.</param>
    /// <param name="map">For each character of the block its place in that; null when they are the same.</param>
    internal static TextBlock Fill(TextBlock block, string source, TextStyle style, float width, out string text, out int[]? map)
    {
        block.Clear();
        block.FontMapper = Fonts.Instance;
        block.MaxWidth = width >= Box.Endless ? null : width + Slack;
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
        // A simple text has no surrogates and nothing that is left out or added, so block and text
        // count alike and no map is needed.
        var simple = IsSimple(text);
        var breaks = simple || width >= Box.Endless ? null : Breaks(text, style.Font, width);
        foreach (var span in spans)
            if (simple)
                block.AddText(text.AsSpan(span.Start, span.Length), new RunStyle(style.Font, span.Marks));
            else
                Add(block, text, span, style.Font, breaks);
        // One entry more than characters, for the caret behind the last one. The map is a copy,
        // since the next call clears the list.
        units.Add(text.Length);
        map = simple ? null : [.. units];
        return block;
    }

    // without anything that needs a closer look
    private static bool IsSimple(string text)
    {
        // Surrogates and the sign for a picture lie above U+2190; the others named here lie below
        // it and need their own test.
        foreach (var c in text)
            if (c >= '\u2190' || Thai.Is(c) || c is Markup.Guard or Markup.Struck or '\r' or '\t')
                return false;
        return true;
    }

    private static void Add(TextBlock block, string text, TextSpan span, Font font, bool[]? breaks)
    {
        var end = span.Start + span.Length;
        var struck = false;
        points.Clear();
        for (int i = span.Start, next; i < end; i = next)
        {
            // Half a surrogate pair comes out as U+FFFD with length 1, so the loop still moves on.
            System.Text.Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var length);
            next = i + length;
            // These get no entry in units either, so the caret steps over them.
            if (rune.Value is Markup.Guard or Markup.Struck or '\r' || Emoji.IsNeedless(text, i))
                continue;
            // The stroke is written behind its letter, hence the look ahead. Letters gathered so
            // far must be flushed before struck changes, because Flush gives them its present
            // value.
            var strikes = next < text.Length && text[next] == Markup.Struck;
            if (strikes != struck)
                Flush();
            struck = strikes;
            // Next goes in by reference, so that several units can become one picture with a
            // single entry in units.
            var sprite = rune.Value == Markup.Picture ? span.Marks.Sprite : Emoji.Sprite(text, rune.Value, ref next);
            if (sprite is not null)
            {
                Flush();
                if (Content.Current.Sprites.Size(sprite) is { } size)
                    Inlay(sprite, size);
                continue;
            }

            // a digit on its key is one picture
            if (Emoji.IsKey(text, i))
            {
                Flush();
                next = i + 3;
                units.AddRange([i, i + 1, i + 2]);
                block.AddText(new Slice<int>([text[i], text[i + 1], text[i + 2]]), new RunStyle(font, span.Marks) { FontFamily = Fonts.Pictures });
                continue;
            }

            // An unseen blank lets the block end a line before a Thai word. It shares the unit of
            // the letter behind it, so units holds that number twice; TextLayout.Point counts on
            // this.
            if (breaks?[i] == true)
                Take('\u200B');
            Take(breaks is not null && Thai.IsBeforeNumber(text, i) ? '\u00A0' : rune.Value == '\t' ? ' ' : rune.Value);

            void Take(int point)
            {
                points.Add(point);
                units.Add(i);
            }

            void Inlay(string sprite, SKSize size)
            {
                var look = new RunStyle(font, span.Marks with { Sprite = sprite }) { ReplacementCharacter = ' ' };
                // The picture is a blank widened by letter spacing. At size 40 a sprite of 64 by
                // 32 needs 40 * 1.15 * 2 = 92; if the blank is 10 wide, the spacing is 82.
                look.LetterSpacing = look.FontSize * InlaySize * size.Width / size.Height - FontFor(Fonts.Instance.TypefaceFromStyle(look, false), look).MeasureText(" ");
                units.Add(i);
                block.AddText([Markup.Picture], look);
            }
        }

        Flush();

        void Flush()
        {
            // The block gets a copy, as points is cleared right after.
            if (points.Count > 0)
                block.AddText(new Slice<int>(points.ToArray()), new RunStyle(font, span.Marks) { Struck = struck });
            points.Clear();
        }
    }

    /// <summary>
    /// Neighbouring runs with the same tone go into one blob; links, pictures and strokes are added
    /// run by run.
    /// </summary>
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
            // A run of another kind, such as the ellipsis, goes on as letters even if its look
            // names a sprite.
            if (marks.Sprite is { } sprite && run.RunKind == FontRunKind.Normal)
            {
                var high = look.FontSize * InlaySize;
                // in the middle of the capitals
                ink.Add(new Ink.Inlay(number, SKRect.Create(run.XCoord, baseline - look.FontSize * 0.355f - high / 2, run.Width, high), sprite, marks.Tone));
                continue;
            }

            var pictures = Fonts.Instance.IsEmoji(run.Typeface);
            // Has to come before tone and colored take their new values, as Flush writes the
            // gathered letters with the old ones. Red, red, blue gives two blobs.
            if (any && (marks.Tone != tone || pictures != colored))
                Flush();
            (tone, colored, any) = (marks.Tone, pictures, true);
            // The block stacks lines by its own heights, not by those from Lay. Taking off its
            // baseline leaves heights relative to the line, and the ink brings the baseline of
            // place.
            Letters(run, look, line.YCoord + line.BaseLine);
            if (marks.Underlined)
                Stroke(look.FontSize * 0.1f);
            if (look.Struck)
                Stroke(look.FontSize * -0.27f);

            // Down counts from the baseline: at size 40 the underline begins 4 below it and the
            // strike 10.8 above, both 2.2 thick.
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
        // Works on a copy, so that the positions in the block stay as they are.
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

    /// <summary>What comes out when a text is set.</summary>
    internal sealed record Setting(string Text, TextLine[] Lines, Ink Ink, bool Cut);

    /// <summary>The looks of some letters, with what the block itself has no use for.</summary>
    private sealed class RunStyle : Topten.RichTextKit.Style
    {
        public RunStyle(Font font, Marks marks)
        {
            Marks = marks;
            FontFamily = "Roboto";
            FontSize = font.Size * marks.Size;
            // Bold lifts 400 to 700 but leaves 900 alone.
            FontWeight = marks.Bold ? Math.Max(700, font.Weight) : font.Weight;
            FontItalic = marks.Italic || font.Italic;
        }

        public Marks Marks { get; }

        public bool Struck { get; init; }
    }
}
