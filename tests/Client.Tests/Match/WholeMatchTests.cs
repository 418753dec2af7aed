/*
 * Follows a player through a match and through the ways into and out of it: taking a free seat,
 * coming back after a restart, giving up and losing the link. MatchBed holds both the client and
 * the service, so a test can act through the game, watch the screen and ask the service itself.
 * Handlers are attached before the awaited event, because they record only what comes later. Most
 * steps wait for a condition, as the answers arrive while the game runs.
 */
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Match;

/// <summary>Matches against the real service, with computer players at the other seats.</summary>
public sealed class WholeMatchTests
{
    [Fact]
    public void A_seer_plays_from_the_first_night_to_the_reward()
    {
        using var match = new MatchBed(RoleCode.Seer, stage: 2);
        match.Enter();
        var (world, wishes) = (GameWorld.Instance, InGameEventManager.Instance);
        var (stages, seen, lines) = (new List<TimeSystem.Stage>(), new List<int>(), new List<string>());
        // Attached before the first wait, so that the list begins with RolePick, as the comparison
        // of the first six stages needs.
        wishes.OnStageBegun += stages.Add;
        world.realTimeManagerPortal.OnSeerResponse += (seat, role) => seen.Add(seat);
        world.realTimeManagerPortal.OnReceivedChatMessagePacket += line => lines.Add(line.message);
        match.UntilStage(TimeSystem.Stage.Night);
        var mine = match.Match.playerControllerMine!.playerData;
        Assert.Equal((RoleCode.Seer, "Rowan of the mill"), (mine.roleCode, mine.displayName));
        Assert.All(match.Match.lsPlayerController, static seat => Assert.True(seat!.playerData.IsInitialized()));
        Assert.Equal(match.Match.lsPlayerController.Length, match.Match.listRoleInMatchStatus.Count);

        // Any seat but the player's own will do: from seat 0 the target is seat 1, from any other
        // seat it is seat 0.
        var other = mine.seatIdx == 0 ? 1 : 0;
        wishes.CastAbilityRequest!(new CastAbilityData { ability = (int)Ability.Code.SeerTrueSign, targetIndex1 = other });
        match.Bed.Until(() => seen.Count > 0, "the seer sees");
        // The whole list is compared, so a second answer or one about another seat fails too.
        Assert.Equal([other], seen);
        match.UntilStage(TimeSystem.Stage.Day);
        world.realTimeManagerPortal.SendChatMessage(new MessageLogInGame { message = "I know something", seatIdx = mine.seatIdx, stage = TimeSystem.Stage.Day, chanel = VoiceChannel.Type.Public });
        // The list is filled only by received packets, so finding the words there shows that they
        // went out and came back.
        match.Bed.Until(() => lines.Contains("I know something"), "the own words come back");
        match.UntilStage(TimeSystem.Stage.Voting);
        wishes.VillagerVoteRequest(other);

        match.UntilEnd();
        match.Bed.Type("gg");
        match.Bed.Run(1);
        // Nothing is tapped between the two inputs. The result is "gg!" only if the chat field
        // keeps both its text and the keyboard for the second in between.
        match.Bed.Type("!");
        Assert.Equal("gg!", world.inGameChatLogController.Object.FindAll<Field>().Single().Value);
        // Only the first six stages are fixed, since the number of later rounds depends on how the
        // match goes.
        Assert.Equal([TimeSystem.Stage.RolePick, TimeSystem.Stage.Night, TimeSystem.Stage.EndNight, TimeSystem.Stage.Day, TimeSystem.Stage.Voting, TimeSystem.Stage.EndVoting], stages.Take(6));
        Assert.Equal(1, stages.Count(static stage => stage == TimeSystem.Stage.End));
        Assert.NotEqual(GangCode.Unknown, match.Match.gangCodeWin);
        Assert.NotEmpty(match.Match.LsHistory!);

        world.matchExit.End(true);
        match.Bed.Until(() => world.realTimeManagerPortal.IsHubServiceTerminated, "the connection is closed");
        // The result is read after the connection has closed, so it has to outlast it, and it must
        // agree with what the match itself showed.
        var result = GameInstaller.Instance.GetManager<GameManager>().GetMatchResult(match.Match.matchingData.matchId);
        Assert.Equal((RoleCode.Seer, match.Match.gangCodeWin, match.Match.isWin), (result!.playerRole, result.winGang, result.isWin));
        Assert.Empty(match.Bed.Failures);
    }

    [Fact]
    public void A_hero_plays_on_from_where_he_comes_in()
    {
        using var match = new MatchBed(stage: 5);
        var search = GameInstaller.Instance.GetManager<VlmMatchmaking>();
        // The handler must be in place before the search starts, or an early offer would go
        // unanswered.
        search.OnSuitableMatchForHeroFound += _ => search.SendHeroAcceptMatchOffer();
        _ = search.FindMatchForHero(nameof(MatchMakingCode.TextMatch));
        match.Bed.Until(() => match.Game.Shows("Game"), "a seat is free");
        // The match's screen shows before its data is complete, so the test also waits for the
        // player's role and for the loading cover to go.
        match.Bed.Until(() => match.Match.IsHasRolePlayerControllerMine() && !match.Game.Shows("_goLoadingConnect"), "the hero is there");
        Assert.Equal("Rowan of the mill", match.Match.playerControllerMine!.playerData.displayName);
        Assert.All(match.Match.lsPlayerController, static seat => Assert.True(seat!.playerData.IsInitialized()));
        Assert.NotEmpty(match.Match.dictRoleInMatch);
        match.UntilStage(TimeSystem.Stage.Night);
        Assert.Empty(match.Bed.Failures);
    }

    [Fact]
    public void Whoever_comes_back_finds_the_match_as_it_is()
    {
        using var match = new MatchBed(RoleCode.Villager);
        match.Enter();
        match.Bed.Until(() => match.Match is { numberNight: 1, gameStage: TimeSystem.Stage.Day }, "the second day begins");
        match.Bed.Run(1);
        // The lookup is built at once and holds plain strings, so later lines can't change this
        // copy.
        var log = Log();
        var (id, seat, deck) = (match.Match.matchingData.matchId, match.Match.playerControllerMine!.playerData.seatIdx, match.Match.dictRoleInMatch);

        // the program breaks down and starts again
        FirstScene.Load();
        match.Bed.Until(() => match.Game.Shows("Menu"), "the player is at home again");
        match.Bed.Until(() => match.Game.Shows("okBtn"), "the way back is offered");
        match.Bed.Run(1);
        match.Bed.Tap("okBtn");
        match.Bed.Until(() => match.Game.Shows("Game"), "the match shows again");
        // Stays -1 if the event never comes. The 0 expected at the end thus proves two things: the
        // player caught up, and old messages made no bubbles at that moment.
        var oldBubbles = -1;
        GameWorld.Instance.realTimeManagerPortal.OnCaughtUp += () => oldBubbles = match.Game.Root.FindAll<IngameBubbleChat>().Count;
        match.Bed.Until(() => match.Match.IsHasRolePlayerControllerMine() && !match.Game.Shows("_goLoadingConnect"), "the match goes on");
        Assert.Equal((id, seat, RoleCode.Villager), (match.Match.matchingData.matchId, match.Match.playerControllerMine!.playerData.seatIdx, match.Match.playerControllerMine.playerData.roleCode));
        Assert.Equal(deck, match.Match.dictRoleInMatch);
        Assert.True(match.Match.numberDay >= 2);

        // the heading of a channel comes half a second late, and what was missed at once
        Assert.Equal(log[true], Log()[true].Take(log[true].Count()));
        // Lines may have been added in the meantime, so only as many as before are compared. With
        // 12 old lines and 15 now, the first 12 must be the same and in the same order.
        Assert.Equal(log[false], Log()[false].Take(log[false].Count()));
        // ActiveSelf must differ from isDead: a living player has true and false, a dead one false
        // and true. The figure must also exist and have an alpha of 1, so a fade has to be over.
        match.Bed.Until(() => match.Match.Seats().All(static seat => seat.Object.Named("_goSkin") is { Box.Alpha: 1 } figure && figure.ActiveSelf != seat.isDead), "the living stand, the dead don't");
        Assert.Equal(0, oldBubbles);

        // and gives up
        GameWorld.Instance.matchExit.WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason.OnGameFinished);
        match.Bed.Until(() => match.Game.Shows("Menu"), "the player has left");
        Assert.Empty(match.Bed.Failures);

        // Welcome lines are kept under true and the others under false, so each group keeps its
        // own order however the two mix.
        static ILookup<bool, string> Log() =>
            GameWorld.Instance.inGameChatLogController.Lines.ToLookup(static line => line.typeChatLog == InGameLogChatType.welcomeChanel, static line => $"{line.typeChatLog} {line.seatIdx} {line.message}");
    }

    [Fact]
    public void Whoever_gives_up_isn_t_waited_for()
    {
        using var match = new MatchBed(RoleCode.Villager);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Night);
        var (matches, me) = (match.Village.GetRequiredService<MatchService>(), GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId);
        // The service must know the match before the player quits, or finding none afterwards
        // would prove nothing.
        Assert.NotNull(matches.Running(me));
        GameWorld.Instance.matchExit.HandleAgreeQuitGameClicked(true, BackToMenuSceneReason.OnPlayerQuitGame);
        match.Bed.Until(() => match.Game.Shows("Menu"), "the player has left");
        Assert.Null(matches.Running(me));
    }

    [Fact]
    public void Of_several_votes_over_a_broken_line_only_the_last_one_shows_on_its_way()
    {
        using var match = new MatchBed(RoleCode.Villager, stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Voting);
        // The line breaks only after voting has begun, so the votes below get no answer and stay
        // on their way.
        match.BreakService();
        var seats = match.Match.Seats().Where(seat => !seat.isDead && seat != match.Match.playerControllerMine).Select(static seat => seat.playerData.seatIdx).Take(2).ToArray();
        // Votes for two living players in the order A, B, A. The third shows that a mark can
        // return to a seat it has left.
        foreach (var seat in (int[])[.. seats, seats[0]])
        {
            InGameEventManager.Instance.VillagerVoteRequest(seat);
            // An alpha below 1 marks a vote that is still on its way. The list must hold exactly
            // the seat just chosen, so the mark of the previous vote has to be gone.
            match.Bed.Until(
                () => seats.Where(at => match.Match.GetSeat(at)!.Object.Named("_goAmountVoting") is { Active: true, Box.Alpha: < 1 }).SequenceEqual([seat]),
                $"only the vote for {seat} is on its way");
        }
    }

    [Fact]
    public void A_link_that_is_lost_for_good_leads_home()
    {
        using var match = new MatchBed();
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Night);
        match.BreakService();
        // The line is never restored here, so the way home must work without any answer from the
        // service.
        match.Bed.Until(() => match.Game.Shows("btnLeaveLost"), "the player is told, and needn't wait");
        match.Bed.Tap("btnLeaveLost");
        match.Bed.Until(() => match.Game.Shows("Menu"), "the player has left");
    }
}
