using System.Runtime.CompilerServices;

namespace Duskhollow.Road.Tests;

/// <summary>One match after the other, with voices and without: nothing of them may stay behind.</summary>
public sealed class LongRunTests(ITestOutputHelper output)
{
    /// <summary>A long run, DUSKHOLLOW_MATCHES=100 or more, also shows whether the memory grows.</summary>
    [Fact]
    public void Matches_leave_nothing_behind()
    {
        const int warmUp = 10;
        var matches = int.TryParse(Environment.GetEnvironmentVariable("DUSKHOLLOW_MATCHES"), out var wanted) ? wanted : 2;
        using var player = new Traveller();
        player.ComeHome();
        var screens = new List<WeakReference>();
        var states = new List<State>();
        for (var match = 1; match <= matches; match++)
        {
            screens.AddRange(PlayMatch(player, match));
            states.Add(State.Of(player));
            var line = $"{match,4} {states[^1]}, {screens.Count(static screen => screen.IsAlive)} old screens";
            output.WriteLine(line);
            TestContext.Current.SendDiagnosticMessage(line);
        }

        Assert.DoesNotContain(screens, static screen => screen.IsAlive);
        Assert.Equal(states[0] with { Megabytes = 0 }, states[^1] with { Megabytes = 0 });
        if (matches > 2 * warmUp)
            Assert.InRange(states.TakeLast(warmUp).Average(static state => state.Megabytes), 0, states.Skip(warmUp).Take(warmUp).Average(static state => state.Megabytes) * 1.1);
        Assert.Empty(player.Bed.Failures);
    }

    // nothing in the caller's frame may hold on to the screens
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference[] PlayMatch(Traveller player, int number)
    {
        var withVoices = number % 2 == 0;
        var home = new WeakReference(player.Game.Shown("Menu"));
        player.Tap("_btnGameMode");
        player.Tap(withVoices ? "btnVoiceMode" : "btnTextMode");
        player.See("Game");
        var table = new WeakReference(player.Game.Shown("Game"));
        player.Tap(withVoices ? "_btnViewGameOverBtn" : "_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnContinue");
        if (number is 1 or 3)
            player.OpenClothes();
        player.Tap("btn_claim_reward");
        player.See("_btnGameMode");
        player.Until(() => player.Game.AtRest, "home is at rest");
        player.Bed.Run(3);

        // the gift of the day, news, and a newcomer's quest whose reward waits
        foreach (var popup in player.Popups())
            if (popup is DailyLoginPopup)
                player.TapOne("_claimBtn");

        return [home, table];
    }

    /// <summary>What there is when the player is at home.</summary>
    private sealed record State(int Objects, int Popups, int Sounds, int Sockets, double Megabytes)
    {
        public static State Of(Traveller player)
        {
            var root = player.Game.Root;

            // home has more to offer as the player's level grows, the player gets new clothes, the first announcement makes the place for all others, an event's picture comes late, and snow falls as it likes
            var growing = new[] { "_rtEventIAP", "_tfCharacterHome", "Announcements", "_tfIconEventSmall", "_tfSpawnFx" }.Sum(name => root.Named(name)?.FindAll<Box>(inactive: true).Count ?? 0);
            return new State(
                root.FindAll<Box>(inactive: true).Count - growing, root.FindAll<BasePopup>(inactive: true).Count, player.Game.Mixer.Count, player.Link.Sockets,
                Math.Round(GC.GetTotalMemory(forceFullCollection: true) / 1048576.0, 1));
        }
    }
}
