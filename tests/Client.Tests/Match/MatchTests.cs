/*
 * Makes the screen of a match from its template, without a service, and asks that neither the
 * content nor the bed reports a mistake.
 */
using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Match;

public sealed class MatchTests
{
    [Fact]
    public void The_screen_of_a_match_stands()
    {
        using var bed = new TestBed();
        bed.StartGame();
        var game = Content.Current.Templates.Make("Game", UtilityUI.canvasMainTf!.Object);
        bed.Run(0.5);
        Assert.Equal("", string.Join("\n", Content.Current.Mistakes.All));
        Assert.Equal("", string.Join("\n", bed.Failures));
    }
}
