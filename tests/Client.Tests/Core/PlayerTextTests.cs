/*
 * Checks what is left of text written by players before it is shown: bold, italic and colour tags
 * stay and are closed at the end, while other tags lose their effect. OneLine also folds line
 * breaks and shortens what is too long.
 */
namespace Duskhollow.Client.Tests;

public sealed class PlayerTextTests
{
    /// <summary>
    /// An invisible U+2060 after "&lt;" keeps a tag from being read as one. Marks that change the
    /// writing direction vanish, and seven stacked accents are cut to four.
    /// </summary>
    [Theory]
    [InlineData("hello", "hello")]
    [InlineData("<b>loud", "<b>loud</b>")]
    [InlineData("<color=#ff0000>red</color> and </b>", "<color=#ff0000>red</color> and <\u2060/b>")]
    [InlineData("<sprite=gold> <size=400>", "<\u2060sprite=gold> <\u2060size=400>")]
    [InlineData("<i><b>both</i>", "<i><b>both</i></b>")]
    [InlineData("1 < 2", "1 <\u2060 2")]
    [InlineData("\u202Eevil \u2067marks", "evil marks")]
    [InlineData("Za\u0301\u0301\u0301\u0301\u0301\u0301\u0301lgo", "Za\u0301\u0301\u0301\u0301lgo")]
    public void Players_may_write_bold_and_in_colours_and_nothing_else(string written, string shown) => Assert.Equal(shown, PlayerText.Clean(written));

    [Fact]
    public void A_line_of_a_chat_is_one_line_and_ends()
    {
        Assert.Equal("a b", PlayerText.OneLine("a\r\n\nb"));
        Assert.InRange(PlayerText.OneLine(string.Concat(Enumerable.Repeat("🌙", 25_000))).Length, 100, 1000);
        // The moon takes two chars, so five chars hold one moon and the dots; a cut through the
        // middle of a pair would show here.
        Assert.Equal("🌙...", PlayerText.OneLine(string.Concat(Enumerable.Repeat("🌙", 25_000)))[^5..]);
    }
}
