namespace Duskhollow.Client.Tests;

public sealed class TemplateTests
{
    /// <summary>Only the game knows its components, and so whether a template gives them what they need.</summary>
    [Fact]
    public void Every_template_of_the_game_is_without_a_mistake()
    {
        using var bed = new TestBed();
        bed.StartGame();
        Assert.Equal("", string.Join('\n', Content.Current.Templates.CheckAll()));
        Assert.True(Content.Current.Templates.Keys.Count > 500);
    }
}
