/*
 * Cuts the link of a PacketLine and compares the numbers that arrive with those that were sent.
 * One test spreads many cuts at random over the traffic, the other loses the link once and lets
 * 2,000 lines pile up meanwhile.
 */
using System.Diagnostics;

namespace Duskhollow.Road.Tests;

/// <summary>What the server tells reaches the match once and in its order, however often the link breaks.</summary>
public sealed class PacketTests(ITestOutputHelper output)
{
    [Fact]
    public void No_cut_loses_doubles_or_mixes_packets()
    {
        // DUSKHOLLOW_CUTS=1000 for a long run
        var cuts = int.TryParse(Environment.GetEnvironmentVariable("DUSKHOLLOW_CUTS"), out var wanted) ? wanted : 40;
        var seed = Random.Shared.Next();
        output.WriteLine($"{cuts} cuts with the seed {seed}");
        var chance = new Random(seed);
        using var line = new PacketLine();
        line.Link.Doubled = 5;
        for (var cut = 0; cut < cuts; cut++)
        {
            // Up to 59 frames with up to 3 lines each; with none, two cuts follow directly.
            for (var frames = chance.Next(60); frames > 0; frames--)
            {
                line.Send(chance.Next(4));
                line.Frame();
            }

            line.Link.Cut();
        }

        line.Until(() => line.Heard.Count >= line.Sent && line.IsAtEase, "everything arrives");
        // One comparison finds loss, doubles and disorder: 1, 3 and 1, 2, 2 and 2, 1 all fail.
        Assert.Equal(Enumerable.Range(1, line.Sent), line.Heard);
    }

    [Fact]
    public void Two_thousand_missed_packets_are_caught_up_with_in_a_moment()
    {
        using var line = new PacketLine();
        line.Link.Target = null;
        line.Link.Cut();
        // The loss must have been noticed first, so that all lines fall into the gap.
        line.Until(() => !line.IsAtEase, "the link is lost");
        line.Send(2000);
        line.Link.Target = line.Service;
        var watch = Stopwatch.StartNew();
        line.Until(() => line.Heard.Count >= 2000, "everything arrives");
        output.WriteLine($"2,000 packets after {watch.ElapsedMilliseconds} ms and {line.Bed.Game.Clock.Frame} frames");
    }
}
