/*
 * Plays a match against the local service from the picking of roles to the vote and saves a
 * picture of each stage to be looked at.
 */
using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Match;

public sealed class LookTests
{
    [Fact]
    public void Look()
    {
        using var match = new MatchBed();
        match.Enter(BattleType.Normal);
        match.Bed.Save("/tmp/m0.png");
        try
        {
            foreach (var stage in new[] { TimeSystem.Stage.RolePick, TimeSystem.Stage.Night, TimeSystem.Stage.EndNight, TimeSystem.Stage.Day, TimeSystem.Stage.Voting })
            {
                match.UntilStage(stage);
                match.Bed.Run(0.5);
                match.Bed.Save($"/tmp/m_{stage}.png");
            }
        }
        finally
        {
            // Stands in the finally block, so that the log is written also when a stage never
            // comes.
            File.WriteAllLines("/tmp/m.log", match.Bed.Lines.Concat(match.Bed.Failures.Select(static f => f.ToString())));
        }
    }
}
