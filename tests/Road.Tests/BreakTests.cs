/*
 * Breaks the connection at many moments of a player's way and checks that the game tells of it and
 * finds its way on. A table of stations leads one player from log-in to the end of a match; the
 * other tests look at voices, the first minutes at home, a start without a line, chat and late
 * choices. Link simulates the trouble: Dead stops the line, Held keeps back what is sent, and Cut
 * ends connections that stand. Mend puts everything right again in the order the game needs.
 */
using System.Diagnostics;

namespace Duskhollow.Road.Tests;

/// <summary>What becomes of a player whose service or network goes away.</summary>
public sealed class BreakTests
{
    /// <summary>
    /// More than a name: stations that lead here are expected to get on without a connection, and
    /// IsAt is stricter about this place.
    /// </summary>
    private const string Home = "_btnGameMode";

    /// <summary>How the player gets to each station, what they try there without a connection, and where they go on once it is back.</summary>
    private static readonly (string Name, Action<Traveller> Go, Action<Traveller> Try, string Next)[] stations =
    [
        ("log-in", GoToLogIn, static player => player.Tap("btnLoginGuest"), "ipUserName"),
        ("name", static _ => { }, static player => player.Tap("btnCompleted"), "LoadingScene"),
        ("loading", static _ => { }, static _ => { }, "btnKeepLanguage"),
        ("home", Settle, LookForMatch, Home),
        ("search", GoToSearch, static _ => { }, Home),
        ("entering", GoToMatch, static _ => { }, Home),
        ("night", GoToNight, static _ => { }, Home),
        ("result", EndMatch, static player => player.Tap("_btnContinue"), Home),
    ];

    // the first few tell the player how things stand, the others lead on from there
    private static readonly string[] waysOn = ["okBtn", "btnLeaveLost", "btnSkip", "btnOk", "btn_claim_reward", "btnStopMatching", "btnCompleted", "btnLoginGuest", "closeBtn"];

    /// <summary>
    /// The first five entries of the list above, so a notice added there has to go before the fifth
    /// or this range must grow with it.
    /// </summary>
    private static readonly string[] notices = waysOn[..5];

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_player_is_told_and_gets_on(bool serviceDies)
    {
        using var player = new Traveller(RoleCode.Zazovuda, Path.Combine(AppContext.BaseDirectory, "pictures", serviceDies ? "without-service" : "without-network"));
        // The stations share one player and run in order. Several have nothing to do on arrival
        // because the one before ends where they begin: log-in leads to "ipUserName", where the
        // name is confirmed.
        foreach (var (name, go, attempt, next) in stations)
        {
            go(player);
            if (serviceDies)
                player.KillService();
            else
                player.Link.Dead = true;
            attempt(player);
            player.Until(() => notices.Any(player.Game.Shows), $"{name}: the player is told");
            player.Photograph(name);

            // home is always open; whatever lies before it needs the service
            if (next != Home)
                Mend(player, serviceDies);
            // Looks first and taps afterwards, at most one button a round, as Exists stops at the
            // first tap that works. Notices stand first in the list and are put away before
            // anything beneath them.
            player.Until(() => IsAt(player, next) || (Array.Exists(waysOn, player.TapOne) && IsAt(player, next)), $"{name}: the player gets on to {next}");
            // Mended only now, which proves that home was reached while the connection was still
            // gone.
            if (next == Home)
                Mend(player, serviceDies);
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Voices_that_a_break_kept_away_come_back_with_the_line(bool isLost)
    {
        // Two kinds of break: a lost line is dead and has to be cut before it comes back, a silent
        // one is held and simply let go.
        using var player = new Traveller(stage: 4);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnVoiceMode");
        player.See("Game");
        var voice = GameInstaller.Instance.GetManager<VoiceServiceManager>();
        var heard = 0;
        voice.OnChannelMemberPropertyUpdated += _ => heard++;
        player.Until(() => voice.GetServiceStatus() == LoginStatus.LoggedIn, "the voices are there");
        (player.Link.Dead, player.Link.Held) = (isLost, !isLost);
        player.Until(() => player.Game.Shows("okBtn"), "the player is told");
        (player.Link.Dead, player.Link.Held) = (false, false);
        if (isLost)
            player.Link.Cut();
        // Nothing is tapped here, so the notice has to close on its own.
        player.Until(() => !player.Game.Shows("okBtn"), "the notice goes by itself");
        player.Until(() => heard > 0, "somebody is heard");
    }

    [Fact]
    public void What_was_missed_while_home_opened_comes_with_the_line()
    {
        using var player = new Traveller(grows: true);
        player.StartGame();
        player.Tap("btnLoginGuest");
        player.See("ipUserName");
        player.Tap("btnCompleted");
        player.Until(() => player.Game.Root.Find<HomeController>() is not null, "home opens");
        // Starts as soon as the home screen exists, so what it still has to load falls into the
        // break.
        player.BreakFor(8);
        // Holds in a round where nothing is left to tap away and the newcomer's button shows, too.
        player.Until(() => !Array.Exists(waysOn, player.TapOne) && player.Game.Shows("_newcomerBtn"), "the first quests are there");
        // Banners that share a picture fail this: three banners with two different pictures give 2
        // against 3, and the waiting goes on.
        player.Until(() => player.Game.Root.FindAll<BannerItem>() is { Count: > 0 } banners && banners.DistinctBy(static banner => banner.icon.Picture).Count() == banners.Count, "all banners have their pictures");
    }

    [Fact]
    public void Whoever_starts_on_a_broken_line_is_let_in_as_soon_as_it_is_back()
    {
        using var player = new Traveller();
        player.StartGame();
        player.Tap("btnLoginGuest");
        player.See("ipUserName");
        player.Tap("btnCompleted");
        player.Until(static () => Game.Current.Root.Find<HomeController>() is not null, "home opens");
        // Dead comes before Cut, so an attempt to connect anew finds no line either.
        player.Link.Dead = true;
        player.Link.Cut();
        GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_LOGIN);
        player.See("okBtn");
        // Lets the notice stand for a while before the line returns, so the game has to recover
        // from waiting, not from a brief hiccup.
        player.Bed.Run(4);
        Mend(player, serviceDied: false);
        player.Until(static () => Game.Current.Root.Find<HomeController>() is not null, "home opens without a tap");
    }

    /// <summary>The line falls silent, and all that was sent arrives late; the game has noticed before, and is on its way back.</summary>
    [Fact]
    public void What_is_said_into_a_silent_line_is_heard_once()
    {
        using var player = new Traveller(role: RoleCode.Zazovuda, stage: 25);
        player.ComeHome();
        // Shortened before the match starts, so the game notices a silent line within seconds.
        var hub = GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.gameplay.hub;
        (hub.pingIntervalInMs, hub.pingTimeoutIntervalInMs) = (1000, 2000);
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.See("Game");
        player.Until(() => GameWorld.Instance.inGameDataAdmin.channelChatJoined == VoiceChannel.Type.Zazovudas, "the pack can talk");
        var heard = new List<string>();
        GameWorld.Instance.realTimeManagerPortal.OnReceivedChatMessagePacket += line => heard.Add(line.message);
        string[] lines = ["Who is hungry?", "I am.", "And how!"];
        foreach (var line in lines)
        {
            player.Link.Held = true;
            // The line isn't reported as broken, it just falls silent; the game has to find out by
            // its own pings.
            player.Until(() => !GameWorld.Instance.inGameDataAdmin.IsRealtimeConnectionEstablished(), "the game notices");

            // by now it knocks at the silent line
            var since = Stopwatch.StartNew();
            player.Until(() => since.Elapsed.TotalSeconds > 1.5, "a moment passes");
            GameWorld.Instance.gameMiscController.OnSendChatMessageClicked(line);
            player.Link.Held = false;
            player.Until(() => GameWorld.Instance.inGameDataAdmin.IsRealtimeConnectionEstablished() && heard.Contains(line), "the line is back");
            // Leaves time for a second copy to arrive, which would otherwise slip past the check
            // at the end.
            player.Bed.Run(2);
        }

        // Compares order and number at once: a line heard twice makes four entries instead of
        // three. Other people's messages are filtered out.
        Assert.Equal(lines, heard.Where(lines.Contains));
    }

    /// <summary>The bomber hides one of his two bombs elsewhere, and by then it is morning.</summary>
    [Fact]
    public void Whoever_changes_one_of_two_targets_too_late_reads_which()
    {
        using var player = new Traveller(role: RoleCode.Bomber, stage: 10);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnTextMode");
        player.See("Game");
        var match = GameWorld.Instance.inGameDataAdmin;
        player.Until(() => match is { gameStage: TimeSystem.Stage.Night, abilityNight: Ability.Code.BomberPlaceBomb }, "the bombs can be hidden");
        // Three seats besides the player's own: the first choice takes 0 and 1, the second 1 and
        // 2.
        var seats = match.Seats().Where(static seat => !seat.isMine).Take(3).ToArray();
        Hide(0, 1);
        // The first choice has to be accepted before the line is held, or there would be nothing
        // left to count instead.
        player.Until(static () => GameWorld.Instance.matchChoices.OfAbility is { AreFresh: false, AreLate: false }, "the first choice counts");
        player.Link.Held = true;
        Hide(1, 2);

        // the ten seconds of a stage are thirty of the game
        var dawn = player.Game.Real.Time + 30;
        player.Until(() => player.Game.Real.Time > dawn, "the night is over");
        player.Link.Held = false;
        // Seat 1 is in both choices and isn't mentioned. Seat 2 is the one that came too late, and
        // seat 0 the one it should have replaced.
        player.Until(() => player.Reads($"Your choice of {seats[2].Mention} came too late. What counts instead: {seats[0].Mention}."), "the player is told");

        void Hide(int one, int two) => InGameEventManager.Instance.CastAbilityRequest!(new()
        {
            ability = (int)Ability.Code.BomberPlaceBomb, targetIndex1 = seats[one].playerData.seatIdx, targetIndex2 = seats[two].playerData.seatIdx,
        });
    }

    private static void Mend(Traveller player, bool serviceDied)
    {
        // The service starts before the line opens, and the cut comes last: connections left from
        // the break end, and the game's next attempt finds everything ready.
        if (serviceDied)
            player.StartService();
        player.Link.Dead = false;
        player.Link.Cut();
    }

    /// <summary>
    /// A notice on top means the player isn't there yet. For home, neither a running search nor the
    /// start button may show, as the home button can be visible along with them.
    /// </summary>
    private static bool IsAt(Traveller player, string place) =>
        player.Game.Shows(place) && !notices.Any(player.Game.Shows) && (place != Home || !(player.Game.Shows("_goMatching") || player.Game.Shows("btnStart")));

    private static void GoToLogIn(Traveller player)
    {
        player.StartGame();
        player.See("btnLoginGuest");
        player.Bed.Run(2);
    }

    // from here on the game loses patience sooner, or the test would take minutes
    private static void Settle(Traveller player)
    {
        // the greeting may be on its way out already
        player.Until(() => !player.TapOne("closeBtn") && !player.Game.Shows("closeBtn"), "the greeting goes");
        var setting = GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting;
        // The general limit drops to one second, and the special limits are cleared because they
        // would otherwise still apply to their requests. The change lasts for all stations that
        // follow.
        setting.defaultApiRequestTimeOutInSecond = 1;
        setting.dictSpecialApiRequestTimeOutInSecond.Clear();
        var hub = setting.gameplay.hub;
        (hub.pingIntervalInMs, hub.pingTimeoutIntervalInMs, hub.connectTimeoutInMs) = (1000, 3000, 2000);
    }

    // late notices are put away, and the match that was lost isn't wanted any more
    private static void LookForMatch(Traveller player) => player.Until(() =>
    {
        player.Bed.Run(1);
        // A match found at once counts as well, since the search may be over before this looks.
        if (player.Game.Shows("_goMatching") || player.Game.Shows("Game"))
            return true;
        // One tap a round: notices and rewards are put away, and the text mode is chosen once its
        // button shows. If none of these is there, the way starts again from the home tab.
        if (!Array.Exists(["cancelBtn", "okBtn", "_claimBtn", "btn_claim_reward", "btnTextMode", "closeBtn"], player.TapOne))
        {
            if (player.Reads("Tap anywhere to go on"))
                player.Bed.Press(Key.Escape);

            // a tap that came late may have opened another tab
            player.TapOne("homeTabBtn");
            player.TapOne(Home);
        }

        return false;
    }, "a search begins");

    private static void GoToSearch(Traveller player)
    {
        // The line is slow while the search begins, so that the station has a search to interrupt;
        // afterwards it has its usual speed again.
        player.Link.Delay = 100;
        LookForMatch(player);
        player.Link.Delay = 0;
    }

    private static void GoToMatch(Traveller player)
    {
        // a search that ended late may have ended this one, too, and what went wrong is told over it
        player.Until(() =>
        {
            // Each round clears a notice and makes sure that a search or match is on, so a search
            // that dies is begun anew until the game itself shows.
            player.TapOne("okBtn");
            LookForMatch(player);
            return player.Game.Shows("Game");
        }, "a match is found");
    }

    private static void GoToNight(Traveller player)
    {
        GoToMatch(player);
        player.Until(() => player.Reads("Night 1"), "the match begins");
    }

    private static void EndMatch(Traveller player)
    {
        // Leaves through the button that shows the result, so the test needn't play the match to
        // its end.
        GoToMatch(player);
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        player.See("_btnContinue");
    }
}
