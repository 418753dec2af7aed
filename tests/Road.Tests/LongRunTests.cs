using System.Runtime.CompilerServices;

namespace Duskhollow.Road.Tests;

/// <summary>One match after the other: nothing of them may stay behind.</summary>
public sealed class LongRunTests(ITestOutputHelper output)
{
    /// <summary>Whoever wants to know it exactly lets it run for an hour: DUSKHOLLOW_MATCHES=300.</summary>
    [Fact]
    public void Matches_leave_nothing_behind()
    {
        var matches = int.TryParse(Environment.GetEnvironmentVariable("DUSKHOLLOW_MATCHES"), out var wanted) ? wanted : 3;
        using var player = new Traveller();
        player.ComeHome();
        var screens = new List<WeakReference>();
        State? first = null;
        for (var match = 1; match <= matches; match++)
        {
            screens.Add(PlayMatch(player));
            var now = State.Of(player);
            output.WriteLine($"{match,4} {now}, {screens.Count(static screen => screen.IsAlive)} screens of matches");
            TestContext.Current.SendDiagnosticMessage($"{match,4} {now}, {screens.Count(static screen => screen.IsAlive)} screens of matches");

            // the first match fills what is kept for all later ones
            first ??= match >= Math.Min(matches - 1, 3) ? now : null;
        }

        var last = State.Of(player);
        Assert.DoesNotContain(screens, static screen => screen.IsAlive);
        Assert.Equal(first! with { Megabytes = 0 }, last with { Megabytes = 0 });
        Assert.InRange(last.Megabytes, 0, first.Megabytes * 1.1);
        Assert.Empty(player.Bed.Failures);
    }

    // nothing in the caller's frame may hold on to the screen
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference PlayMatch(Traveller player)
    {
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.Tap("btnStart");
        player.See("Game");
        var screen = new WeakReference(player.Game.Shown("Game"));
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnContinue");
        player.Tap("btn_claim_reward");
        player.See("_btnGameMode");
        player.Until(() => player.Game.AtRest, "home is at rest");
        player.Bed.Run(3);
        return screen;
    }

    /// <summary>What there is when the player is at home.</summary>
    private sealed record State(int Objects, int Popups, int Sounds, int Connections, double Megabytes)
    {
        public static State Of(Traveller player)
        {
            var root = player.Game.Root;
            return new State(
                root.FindAll<Box>(inactive: true).Count, root.FindAll<BasePopup>(inactive: true).Count, player.Game.Mixer.Count, player.Link.Count,
                Math.Round(GC.GetTotalMemory(forceFullCollection: true) / 1048576.0, 1));
        }
    }
}
