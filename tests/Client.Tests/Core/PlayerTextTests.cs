namespace Duskhollow.Client.Tests;

public sealed class PlayerTextTests
{
    [Theory]
    [InlineData("hello", "hello")]
    [InlineData("<b>loud", "<b>loud</b>")]
    [InlineData("<color=#ff0000>red</color> and </b>", "<color=#ff0000>red</color> and <\u2060/b>")]
    [InlineData("<sprite=gold> <size=400>", "<\u2060sprite=gold> <\u2060size=400>")]
    [InlineData("<i><b>both</i>", "<i><b>both</i></b>")]
    [InlineData("1 < 2", "1 <\u2060 2")]
    public void Players_may_write_bold_and_in_colours_and_nothing_else(string written, string shown) => Assert.Equal(shown, PlayerText.Clean(written));
}
