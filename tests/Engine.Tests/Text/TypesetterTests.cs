/*
 * The layout of text is tested without a screen: where lines end, how large they are, where carets
 * and links stand, and what becomes of tags. Typesetter does the work for most of it, while Thai
 * finds the breaks in Thai words and Markup strips or shields tags. Expected lines are cut out of
 * the text by the start and length of each line, so blanks and line ends belong to the line that
 * they close.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class TypesetterTests
{
    /// <summary>What a text measures: the characters of its lines, the longest line and the height.</summary>
    [Theory]
    [InlineData("Hello", 1000, 36, 400, new[] { "Hello" }, 83, 46)]
    [InlineData("Hello", 1000, 38, 700, new[] { "Hello" }, 89, 49)]
    [InlineData("The moon is up", 150, 36, 400, new[] { "The ", "moon is ", "up" }, 129, 138)]
    [InlineData("one\ntwo\n", 1000, 42, 400, new[] { "one\n", "two\n", "" }, 69, 161)]
    [InlineData("a\u0336b\u0336 c", 1000, 36, 400, new[] { "a\u0336b\u0336 c" }, 68, 46)]
    [InlineData("a\u200Bb", 1000, 36, 400, new[] { "a\u200Bb" }, 40, 46)]
    [InlineData("", 1000, 36, 400, new[] { "" }, 0, 46)]
    public void A_text_is_measured_without_being_drawn(string text, float room, float size, int weight, string[] lines, float width, float height)
    {
        // At size 36 a line is 46 high, so the three lines of the moon make 138. An empty text
        // still has one line, and a line end at the very end opens another empty one.
        var layout = Typesetter.Set(text, new TextStyle(new Font(size, weight)), room);
        Assert.Equal(lines, layout.Lines.Select(line => text.Substring(line.Start, line.Length)));
        Assert.Equal((width, height), (MathF.Round(layout.Width), MathF.Round(layout.Height)));
    }

    /// <summary>Thai has no blanks between words, and yet its lines end between syllables.</summary>
    [Theory]
    [InlineData("สวัสดีตอนเช้าทุกคนในหมู่บ้านของเรา", 300, "สวัสดีตอนเช้าทุกคน|ในหมู่บ้านของเรา")]
    [InlineData("ทุกคนไปโหวตเบอร์ 6 กัน", 250, "ทุกคนไปโหวต|เบอร์ 6 กัน")]
    public void Thai_is_broken_between_syllables(string text, float room, string lines)
    {
        var layout = Typesetter.Set(text, new TextStyle(new Font(36)), room);
        Assert.Equal(lines, string.Join('|', layout.Lines.Select(line => layout.Text.Substring(line.Start, line.Length))));
    }

    /// <summary>Words of the list stay whole, in the reading that needs the fewest; unknown letters are left to the syllables, and signs never lose their letter.</summary>
    [Theory]
    [InlineData("ความจริง", "ความ|จริง")]
    [InlineData("ตากลม", "ตากลม")]
    [InlineData("ความฮฮฮจริง", "ความ|ฮฮฮ|จริง")]
    [InlineData("a ความจริง b", "a ความ|จริง b")]
    [InlineData("ตาก็", "ตา|ก็")]
    [InlineData("ตากๆจริง", "ตากๆ|จริง")]
    public void Known_thai_words_stay_whole(string text, string parts)
    {
        // The list is small so that its words compete. "ตากลม" could also be read as two words of
        // the list, but one is fewer. In "ตาก็" the word "ตาก" would fit, yet it would tear the
        // sign from its letter, so "ตา" is taken.
        var file = Path.GetTempFileName();
        File.WriteAllLines(file, ["ความ", "จริง", "ตา", "กลม", "ตากลม", "ตาก"]);
        var breaks = new Thai(file).Breaks(text)!;
        File.Delete(file);
        // A true at i allows a line to end before letter i: for "ความจริง" that is at 4, after the
        // four letters of the first word.
        Assert.Equal(parts, string.Concat(text.Select((letter, i) => breaks[i] ? $"|{letter}" : $"{letter}")));
    }

    /// <summary>No line is added, no word broken, and a text of one line or of many stays as it is.</summary>
    [Theory]
    [InlineData("Do you really want to leave? They will be told.", 640, true, "Do you really want to |leave? They will be told.")]
    [InlineData("Do you really want to leave? They will be told.", 640, false, "Do you really want to leave? They |will be told.")]
    [InlineData("A friend of the whole village now", 500, false, "A friend of the whole |village now")]
    [InlineData("A friend of the whole\nvillage now", 500, false, "A friend of the whole\n|village now")]
    [InlineData("A friend of the whole village now\nand for ever", 500, false, "A friend of the whole |village now\n|and for ever")]
    [InlineData("a Anaesthetist b", 220, true, "a |Anaesthetist |b")]
    [InlineData("Tinkerer's Lenses", 230, true, "Tinkerer's |Lenses")]
    [InlineData("Everybody! Hi", 190, true, "Everybody! |Hi")]
    [InlineData("30\u00A0เช้า 30\u00A0ของขวัญ", 200, false, "30\u00A0เช้า |30\u00A0ของขวัญ")]
    [InlineData("ถนนสายโคมไฟ", 150, true, "ถนนสาย|โคมไฟ")]
    [InlineData("Hello", 500, true, "Hello")]
    public void No_word_is_left_alone(string text, float room, bool centred, string lines)
    {
        // Text that isn't centred only gives its last line company: "now" alone would be left
        // over, so "village" comes down with it. Centred text is spread more evenly, which is why
        // the same question breaks after "to" when centred and after "They" when not.
        var layout = Typesetter.SetNeatly(text, new TextStyle(new Font(36)), room, centred);
        Assert.Equal(lines, string.Join('|', layout.Lines.Select(line => text.Substring(line.Start, line.Length))));

        // it is drawn as it was measured
        Assert.Equal(layout.Lines, Typesetter.SetNeatly(text, new TextStyle(new Font(36)), MathF.Ceiling(layout.Width) + 1, centred).Lines);
    }

    [Fact]
    public void A_text_that_is_made_fitting_fits()
    {
        // The widths go from 100 to 111.7 in small steps, so that the size found is tried at many
        // fractions, where rounding could make the text a hair too wide.
        foreach (var width in Enumerable.Range(0, 40).Select(static i => 100 + i * 0.3f))
        {
            var style = new TextStyle(new Font(36), Lines: 1);
            var size = Typesetter.FittingSize("Full moon", style, width, 10);
            Assert.False(Typesetter.Set("Full moon", style with { Font = new Font(size) }, width).Cut, $"{width}");
        }
    }

    /// <summary>Also with the list of Thai words, after which a line may end.</summary>
    [Theory]
    [InlineData("Hello\nthere, 😀 you", 1000)]
    [InlineData("vote 7️⃣ or 🇹🇭 or 👨‍👩‍👧 now", 1000)]
    [InlineData("ยินดีต้อนรับสู่หมู่บ้าน", 1000)]
    [InlineData("ยินดีต้อนรับสู่หมู่บ้าน", 250)]
    [InlineData("ยินดีต้อนรับสู่หมู่บ้าน", 190)]
    [InlineData("a long line that has to be broken somewhere", 300)]
    public void The_caret_comes_back_to_where_it_stands(string text, float room)
    {
        // The first folder has no list of words, so Thai is broken by syllables alone. The second
        // is the real content, which stays loaded after the test.
        foreach (var folder in (string[])["no-content", ContentFolder.Find()])
        {
            Content.Load(folder, TestGame.Drawn);
            var layout = Typesetter.Set(text, new TextStyle(new Font(40)), room);
            // a caret never stands within a letter
            foreach (var at in StringInfo.ParseCombiningCharacters(text).Append(text.Length))
            {
                var caret = layout.Caret(at);
                // Half a point to the right of the caret is still nearest to it, and the middle of
                // its height picks the right line where there are several.
                Assert.Equal(at, layout.IndexAt(new SKPoint(caret.Left + 0.5f, caret.MidY)));
            }

            // A point far beyond the text counts as its end.
            Assert.Equal(text.Length, layout.IndexAt(new SKPoint(5000, 5000)));
            // Marking the whole text takes one rectangle a line.
            Assert.Equal(layout.Lines.Count, layout.Marks(0, text.Length).Count);
        }
    }

    /// <summary>Tags count where they are whole and known. Everything else shows as it stands.</summary>
    [Theory]
    [InlineData("<b>bold</b> and <i>slanted</i>", "bold and slanted")]
    [InlineData("a <b>crossed <i>pair</b> of</i> tags", "a crossed pair of tags")]
    [InlineData("</b>stray</color></size>", "stray")]
    [InlineData("never <b><color=#FF0000>closed", "never closed")]
    [InlineData("I <3 you, 1 < 2 > 0 <", "I <3 you, 1 < 2 > 0 <")]
    [InlineData("<unknown>tag</unknown> <> </> <b", "<unknown>tag</unknown> <> </> <b")]
    [InlineData("<color=>no value</color>, <size=abc>no size</size>, <color=#GG0000>no colour</color>", "<color=>no value, no size, no colour")]
    [InlineData("<size=99999999999>huge</size><size=-5>less than nothing</size><size=1e38%>more</size>", "hugeless than nothingmore")]
    [InlineData("<link=\"a b\">here</link> <sprite name=\"nothing\">", "here \uFFFC")]
    [InlineData("\uD83D<b>half an emoji</b>\uDE00", "\uD83Dhalf an emoji\uDE00")]
    public void Broken_tags_do_no_harm(string text, string shown)
    {
        var layout = Typesetter.Set(text, new TextStyle(new Font(36), Rich: true), 500);
        // A tag without a value, as "<color=>", isn't known and shows. One with a useless value,
        // as "<size=abc>", is swallowed without effect, and so is a closing tag that closes
        // nothing. A sprite stands in the text as the one character U+FFFC.
        Assert.Equal(shown, layout.Text);
        Assert.Equal(shown, Markup.Strip(text));
        // Sizes such as 99999999999 have to be held within bounds, and negative ones must not take
        // away the height.
        Assert.InRange(layout.Height, 1, 3000);
    }

    [Fact]
    public void A_name_put_in_literally_is_no_markup()
    {
        const string Name = "<color=red>Mira</color> <3";
        // Only the outer tags are stripped. Those in the name show as letters, so a player can't
        // colour a message by his name.
        Assert.Equal($"{Name} joined", Markup.Strip($"<b>{Markup.Literal(Name)}</b> joined"));
    }

    [Fact]
    public void Tags_change_sizes_and_name_links()
    {
        var plain = Typesetter.Set("word word", new TextStyle(new Font(40), Rich: true));
        var rich = Typesetter.Set("word <size=200%><link=\"https://a.b\">word</link></size>", new TextStyle(new Font(40), Rich: true));
        // 200% of 40 is 80, and the largest letters decide the height of the line.
        Assert.Equal(plain.Height * 2, rich.Height, 0.1);
        Assert.Null(rich.LinkAt(new SKPoint(10, rich.Height / 2)));
        Assert.Equal("https://a.b", rich.LinkAt(new SKPoint(rich.Width - 10, rich.Height / 2)));
    }

    [Fact]
    public void A_text_shrinks_before_it_is_cut()
    {
        const string Text = "A rather long label of a button";
        var style = new TextStyle(new Font(40, 700), Lines: 1);
        var whole = Typesetter.Set(Text, style).Width;
        Assert.Equal(40, Typesetter.FittingSize(Text, style, whole, 20));
        // 0.76 of the room would need size 30.4, and the whole size below it is taken. With 0.3 it
        // would be 12, so the least size of 20 is given back, although the text doesn't fit with
        // it.
        Assert.Equal(30, Typesetter.FittingSize(Text, style, whole * 0.76f, 20));
        Assert.Equal(20, Typesetter.FittingSize(Text, style, whole * 0.3f, 20));
        var word = Typesetter.Set("Dreamcatcher", style).Width;
        // A second line doesn't help a single word, which can't be broken, so it shrinks just as
        // in one line.
        Assert.Equal(30, Typesetter.FittingSize("Dreamcatcher", style with { Lines = 2 }, word * 0.76f, 20));
        var cut = Typesetter.Set(Text, style with { Font = new Font(20, 700) }, whole * 0.3f);
        Assert.True(cut.Cut);
        // At size 20 the text needs half of the whole width and has only 0.3 of it. What is left
        // must fit in, but also use most of the room.
        Assert.InRange(cut.Width, whole * 0.2f, whole * 0.3f + 1);
        Assert.Single(cut.Lines);
    }
}
