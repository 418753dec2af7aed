/*
 * Feeds the client the news of a match's server by hand and checks what the match data, the screen
 * and the chat make of them. A test stages a match, usually seats the player and tells him his
 * role, and then begins stages or sends packets. Live news goes through Tell, Send and Begin.
 * After a break of the line the portal hears OnRealtimeReconnected and then gets the missed
 * packets through OnReconnectFetchMessage, and several tests wait until IsCatchingUp is false
 * before they look at what came of it.
 */
using System.Reflection;
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What becomes of the messages of a match's server.</summary>
public sealed class NewsTests
{
    [Fact]
    public void A_stage_waits_for_the_own_role_and_begins_once()
    {
        using var match = new StagedMatch();
        var begun = new List<TimeSystem.Stage>();
        InGameEventManager.Instance.OnStageBegun += begun.Add;

        // the news come in the wrong order
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        // Without a seat the night has to be held back: the number stays 0 and the stage Waiting.
        // If it began here, it would begin for a player who doesn't exist yet, as the next line
        // shows.
        match.Begin(TimeSystem.Stage.Night, 59999);
        Assert.False(match.Match.IsHasPlayerControllerMine());
        Assert.Equal((0, TimeSystem.Stage.Waiting), (match.Match.numberNight, match.Match.gameStage));

        match.Seat();
        Assert.Equal((0, RoleCode.Seer, GangCode.Villager), (match.Match.playerControllerMine!.playerData.seatIdx, match.Match.playerControllerMine.playerData.roleCode, match.Match.playerControllerMine.playerData.gangNow));
        Assert.Equal(TimeSystem.Stage.Night, match.Match.gameStage);
        // The length was 59999 ms, and the data counts in seconds. The upper bound leaves out
        // 59.999, so the fraction must be gone by now, either cut off or run down.
        Assert.InRange(match.Match.gameStageRemainTime, 58, 59);

        var day = match.Begin(TimeSystem.Stage.Day);
        // Repeats the night under the value that Begin returned for the day. The list of begun
        // stages below has a single Night, so this late one isn't called out. Had it turned the
        // stage back, the next Day would be called out again and the list would hold two of them.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Night } }, day);
        match.Begin(TimeSystem.Stage.Day, 7000);
        Assert.Equal([TimeSystem.Stage.Night, TimeSystem.Stage.Day], begun);
        // The second message of a day isn't called out, but what it says counts: numberDay is 2,
        // and the clock holds the new 7000 ms as 6 to 7 seconds.
        Assert.Equal(2, match.Match.numberDay);
        Assert.InRange(match.Match.gameStageRemainTime, 6, 7);
    }

    [Fact]
    public void A_stage_that_began_while_the_line_was_down_isnt_called_out()
    {
        using var match = new StagedMatch();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Seat();
        match.Begin(TimeSystem.Stage.Night);
        // The night's banner must be up first, or its absence at the end would prove nothing.
        Assert.True(match.Bed.Game.Shows("_goNightTimeNoti"));
        match.Portal.OnRealtimeReconnected();
        // The missed packets arrive as one batch. The stage in it does become the current one, but
        // no banner may call it out.
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer> { new() { packetId = 99, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Day, stageDuration = 9000, nightCount = 1 } } } },
        });
        match.Bed.Until(() => match.Match.gameStage == TimeSystem.Stage.Day, "it is day");
        match.Bed.Run(0.3);
        Assert.False(match.Bed.Game.Shows("_goNightTimeNoti") || match.Bed.Game.Shows("_goDayTimeNoti"));
        // Catching up cuts the night's banner short, and whatever that did to the visibility of
        // rowNotice has to be undone: an alpha below 1 would leave the row pale.
        Assert.Equal(1, match.Bed.Game.Shown("rowNotice")!.Box!.Alpha);
    }

    [Fact]
    public void What_was_missed_stands_in_the_chat_as_it_happened()
    {
        using var match = new StagedMatch();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Bodyguard), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Seat();
        match.Portal.OnRealtimeReconnected();

        // whoever comes back hears what time it is before he hears the past
        match.Portal.OnInfoPong(new PongInfo { currentStage = TimeSystem.Stage.Day, currentStageRemainTime = 9000 });
        match.Bed.Run(0.3);
        // Shared by the local function Stage and the packets written out in place. The list is
        // filled from top to bottom, so the six packets get the numbers 90 to 95 in the order in
        // which things happened.
        var number = 90;
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                Stage(TimeSystem.Stage.Night, 1),
                Stage(TimeSystem.Stage.Day, 1),
                Stage(TimeSystem.Stage.Night, 2),
                new() { packetId = number++, targetChannel = EventName.SERVER_SEND_MESSAGE, packet = new StageEvent { localizeKey = "SERVER_MESSAGE_PROTECTION_WORKED" } },
                Stage(TimeSystem.Stage.Day, 2),
                new() { packetId = number++, targetChannel = EventName.THROW_ITEM, packet = new ThrowItemData { seatIdxFrom = 1, seatIdxTo = match.Match.playerControllerMine!.playerData.seatIdx, itemId = "SmallBox", quantity = 1 } },
            },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.5);
        Assert.Equal("SmallBox", Assert.Single(match.Match.LsDeadSentGiftData).giftId);
        string[] told = ["Night 1", "Day 1", "Night 2", "stopped an attack", "Day 2"];
        // The order on the screen counts, not the order in the tree, so the rows are sorted by
        // their height first.
        var rows = match.Bed.Game.Root.FindAll<LogMessageInGameRow>().OrderByDescending(static row => row.Box.WorldPosition.Y);
        // Each row yields those of the five phrases that stand in one of its texts. Rows with none
        // add nothing, while a phrase that is missing, doubled or out of place changes the joined
        // string and fails the test.
        Assert.Equal(string.Join(", ", told), string.Join(", ", rows.SelectMany(row => told.Where(words => row.Object.FindAll<Text>().Exists(text => text.Value.Contains(words))))));

        PacketSentToPlayer Stage(TimeSystem.Stage stage, int night) =>
            new() { packetId = number++, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = stage, stageDuration = 9000, nightCount = night } } };
    }

    [Fact]
    public void What_concerns_no_seat_is_skipped_and_the_rest_counts()
    {
        using var match = new StagedMatch();
        var heard = new List<int>();
        // Notes the seat of each row that the portal passes on, also of rows that belong to
        // nobody: the one without SeatIndex is heard as -1.
        match.Portal.OnUpdatePlayerChannelPublic += row => heard.Add(row.seatIndex);
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsPlayerData = [new() { [PlayerPublic.IsOnline] = 1 }, new() { [PlayerPublic.SeatIndex] = 99, [PlayerPublic.PeerId] = 2 }, new() { [PlayerPublic.SeatIndex] = 3, [PlayerPublic.PeerId] = 1 }],
            dictPublicInfected = new() { ["door"] = [Ability.Code.JailerJail], ["3"] = [Ability.Code.JailerJail] },
            votingData = new VotingData { minVotesToHang = 3 },
        });
        match.Send(EventName.HERO_JOINING, new HeroJoiningData { playerId = "x", peerId = 77, seatIndex = 50 });
        // Joining at seat 50 adds nothing to the list. Seat 3 is heard twice, which fits its row
        // and its entry among the infected; the key "door" is no seat and leaves no trace.
        Assert.Equal([-1, 99, 3, 3], heard);
        // Nobody was seated by hand here: the row with PeerId 1 makes seat 3 the player's own.
        Assert.Equal((3, 3), (match.Match.playerControllerMine!.playerData.seatIdx, match.Match.minimumMarkVoteDie));
    }

    [Fact]
    public void The_witch_has_saved_somebody_when_her_potion_is_gone()
    {
        using var match = new StagedMatch();
        match.Seat();
        var saved = new List<Ability.Code>();
        // Reads abilityNight while the event is raised. That the list holds WitchRevival below
        // means that the event comes before None is stored; with the order turned round it would
        // hold None.
        match.Portal.OnCheckAbilityWitchRevivalSuccess += () => saved.Add(match.Match.abilityNight);
        match.Tell((PlayerPrivate.AbilityNight, (int)Ability.Code.WitchRevival));
        // The potion is gone, but this test hasn't named a seat to be saved yet, so the event must
        // stay out. The second time, with seat 2 set, it counts.
        match.Tell((PlayerPrivate.AbilityNight, (int)Ability.Code.None));
        match.Tell((PlayerPrivate.AbilityNight, (int)Ability.Code.WitchRevival));
        match.Match.seatWitchRevival = 2;
        match.Tell((PlayerPrivate.AbilityNight, (int)Ability.Code.None));
        Assert.Equal([Ability.Code.WitchRevival], saved);
        Assert.Equal(Ability.Code.None, match.Match.abilityNight);
    }

    /// <summary>
    /// The own time is in seconds, the server's in milliseconds. The rows fit a rule that rounds
    /// the own time to a whole number, halves to the even one, and compares it with the server's
    /// seconds: 11.5 and 12.5 round to 12 and stay as they are, 12.6 rounds to 13 and becomes 12,
    /// and 12 differs from 12.3 and becomes 12.3.
    /// </summary>
    [Theory]
    [InlineData(12, 12000, 12)]
    [InlineData(11.5, 12000, 11.5)]
    [InlineData(12.5, 12000, 12.5)]
    [InlineData(12.6, 12000, 12)]
    [InlineData(12, 12300, 12.3)]
    public void A_pong_puts_the_clock_right(float here, float there, float then)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.RolePick);
        match.Match.gameStageRemainTime = here;
        match.Portal.OnInfoPong(new PongInfo { currentStage = TimeSystem.Stage.RolePick, currentStageRemainTime = there });
        match.Bed.Run(0.1);
        // The tolerance is smaller than the 0.1 s that have just run, so the remaining time must
        // not have been counted down in that short while.
        Assert.Equal(then, match.Match.gameStageRemainTime, 0.01);
    }

    /// <summary>An answer that was long on its way says too much, and the next one puts it right. Why a vote ends at another time, the server says itself.</summary>
    [Theory]
    [InlineData(TimeSystem.Stage.Night, 34000, 30000, 30000, null)]
    [InlineData(TimeSystem.Stage.Night, 34000, 5000, 5000, "Everybody has chosen")]
    [InlineData(TimeSystem.Stage.Night, null, 5000, 5000, null)]
    [InlineData(TimeSystem.Stage.Voting, 34000, 5000, 5000, null)]
    [InlineData(TimeSystem.Stage.Voting, 4000, 12000, 12000, null)]
    [InlineData(TimeSystem.Stage.Voting, 4000, 12000, 3800, null)]
    [InlineData(TimeSystem.Stage.Voting, null, 45000, 45000, null)]
    public void A_clock_that_jumps_says_why(TimeSystem.Stage stage, int? before, float there, float again, string? says)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer), (PlayerPrivate.AbilityNight, (int)Ability.Code.SeerTrueSign));
        // The own clock starts at 35 s. In a night the leap from 34 to 5 s is explained, but not
        // the step from 34 to 30 s, nor the fall to 5 s when no pong came before it. Votes stay
        // without a word in both directions.
        match.Begin(stage, 35000);
        match.Bed.Until(() => match.Bed.Game.Shows("_txtStageInfo"), "the banner of the stage is gone");

        // without it the news of the night may have come late, after a break of the line
        foreach (var time in (float?[])[before, there, again])
        {
            if (time is { } left)
                match.Portal.OnInfoPong(new PongInfo { currentStage = stage, currentStageRemainTime = left });
            match.Bed.Run(0.1);
        }

        var told = match.Bed.TextOf("_txtStageInfo");
        // The field may show another line of the stage, which counts as saying nothing; only the
        // two sentences about a changed time are compared.
        Assert.Equal(says, told is "Everybody has chosen" or "A vote has changed: more time" ? told : null);
        // Whatever was said, the last pong wins: 4, 12 and then 3.8 s end at 3.8 s, so an answer
        // that was too high isn't kept.
        Assert.Equal(again / 1000, match.Match.gameStageRemainTime, 0.3);
    }

    /// <summary>Once in each vote, however often somebody thinks better of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_writing_reads_that_the_vote_ends_early(bool isAway)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        var lines = new List<string>();
        InGameEventManager.Instance.ShowLogChatInfo += (text, _) => lines.Add(text);
        // The night in between makes the second vote a new one, so that the line in the chat has
        // to be given again.
        foreach (var stage in new[] { TimeSystem.Stage.Voting, TimeSystem.Stage.Night, TimeSystem.Stage.Voting })
        {
            match.Begin(stage, 35000);
            if (stage == TimeSystem.Stage.Night)
                continue;
            match.Bed.Until(() => match.Bed.Game.Shows("_txtStageInfo"), "the banner of the stage is gone");
            if (isAway)
            {
                // With the line back but the missed packets not yet handed over, the news sent
                // below has to wait. The banner is therefore checked after each message only for a
                // player who wasn't away.
                match.Portal.OnRealtimeReconnecting();
                match.Portal.OnRealtimeReconnected();
            }

            foreach (var (news, says) in new[] { ("VOTE_ENDS_SOON", "Everybody has chosen"), ("VOTE_PROLONGED", "A vote has changed: more time"), ("VOTE_ENDS_SOON", "Everybody has chosen") })
            {
                match.Send(EventName.SERVER_SEND_MESSAGE, new StageEvent { localizeKey = news });
                Assert.True(isAway || match.Bed.TextOf("_txtStageInfo") == says);
            }

            if (isAway)
            {
                match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(null);
                match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
                match.Bed.Run(0.6);
            }

            Assert.Equal("Everybody has chosen", match.Bed.TextOf("_txtStageInfo"));
        }

        // The news was sent four times, twice in each of the two votes, but each vote gives one
        // line in the chat.
        Assert.Equal(2, lines.Count(static line => line == Utilities.GetLocalize("VOTE_ENDS_SOON")));
    }

    /// <summary>Whoever was away for long has waited enough; a friend beside him sees the victory for as long as he does otherwise.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(60, false)]
    public void A_short_break_at_the_end_doesnt_cost_the_victory(float seconds, bool isShown)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Begin(TimeSystem.Stage.Voting);
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(seconds);
        match.Portal.OnRealtimeReconnected();
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                new() { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.End, stageDuration = 9000 } } },
            },
        });
        match.Bed.Until(() => match.Bed.Game.Root.Find<EndgameResultController>()?.Object.Named("_btnCloseResult")?.Box is { Interactable: true }, "it is told who has won");
        match.Bed.Run(2);
        // Both rows get to see the card. Two seconds later it has to be still open after the break
        // of 1 s, and gone by itself after the one of 60 s.
        Assert.Equal(isShown, match.Bed.Game.Root.Find<EndgameResultController>() is not null);
    }

    /// <summary>While more of the match is still on its way, the clock runs faster.</summary>
    [Fact]
    public void Whoever_comes_back_after_the_end_has_time_to_read_who_has_won()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Begin(TimeSystem.Stage.Voting);
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(60);
        match.Portal.OnRealtimeReconnected();
        var end = new PacketSentToPlayer { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.End, stageDuration = 9000 } } };
        // The end has number 90 and stands before 100 empty packets, 91 to 190. It is reached
        // first, with the rest still waiting, so the card shows while the catch-up goes on.
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = Enumerable.Range(91, 100).Select(static number => new PacketSentToPlayer { packetId = number, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData() }).Prepend(end).ToList(),
        });
        match.Bed.Until(() => match.Bed.Game.Root.Find<EndgameResultController>()?.Object.Named("_btnCloseResult")?.Box is { Interactable: true }, "it is told who has won");
        // Makes sure that the case is really there: with the queue already empty the clock would
        // run at its normal pace, and the check below would show nothing.
        Assert.True(match.Bed.Game.Clock.Scale > 1);
        match.Bed.Run(0.8);
        Assert.NotNull(match.Bed.Game.Root.Find<EndgameResultController>());
    }

    [Fact]
    public void Whoever_watches_a_friend_reads_what_the_friend_has_done_and_has_nothing_to_write_in()
    {
        // The callback turns the player into a spectator of the host p0 while the match is being
        // staged. The block ends before the next match, so that this one is disposed of first.
        using (var match = new StagedMatch(meanwhile: static _ => WatchHost("p0")))
        {
            match.Seat();
            match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer), (PlayerPrivate.GangNow, (int)GangCode.Villager));
            match.Begin(TimeSystem.Stage.Night);
            // Seats count from 0 in the code and from 1 for the reader: seat 2 is told below as
            // "3. Player 2".
            match.Match.GetSeat(2)!.Answers.OnSeerResponse(RoleCode.Bodyguard);
            match.Send(EventName.SERVER_SEND_MESSAGE, new StageEvent { localizeKey = "SERVER_MESSAGE_PROTECTION_WORKED" });
            // Keeps only lines with the word "friend", so that other lines in the log don't
            // disturb. Assert.Collection then asks for exactly three, in this order.
            var told = match.World.inGameChatLogController.Lines.Select(static line => line.message).Where(static text => text.Contains("friend")).ToList();
            Assert.Collection(
                told,
                static own => Assert.StartsWith("Your friend's role: ", own),
                static seen => Assert.StartsWith("Your friend has seen the role of 3. Player 2", seen),
                static stopped => Assert.StartsWith("Your friend's protection", stopped));
            var field = match.Bed.Game.Shown("_inputFieldChat")!.Get<Field>()!;
            match.Bed.Type("Hello");
            Assert.Equal(("You are watching", ""), (field.Placeholder, field.Value));
        }

        // the next match may be an own one
        using var own = new StagedMatch();
        // The wording for a spectator lies behind the shared lookup of texts. It must not outlive
        // the match it was chosen for, or the player's own deeds would be told as those of a
        // friend.
        Assert.StartsWith("You have seen", Utilities.GetLocalize("LEARNED_ROLE"));

        static void WatchHost(string host)
        {
            var party = GameInstaller.Instance.GetManager<PWFManager>();
            GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId = "guest";
            typeof(PWFManager).GetProperty(nameof(PWFManager.IsPWF))!.SetValue(party, true);
            // Reflection reaches a field that isn't public. The nameof above follows when IsPWF is
            // renamed, but _ownerId is only a string: rename the field, and this line throws at
            // run time.
            typeof(PWFManager).GetField("_ownerId", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(party, host);
            party.SetTypeMatch(TypePWF.Spectator);
        }
    }

    /// <summary>Whoever comes back needs some of it all the same: a notice waits until it can be seen.</summary>
    [Fact]
    public void What_concerns_the_player_is_noticed_also_after_a_break()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda), (PlayerPrivate.GangNow, (int)GangCode.Zazovuda), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.Zazovudas));
        match.Begin(TimeSystem.Stage.Night);
        // A half-written line of the night's chat. The day comes in the batch below, and the
        // notice chat_put_aside has to appear for it even though the beginning of that day was
        // missed.
        match.Bed.Game.Root.Named("_inputFieldChat")!.Find<Field>()!.Value = "Let us bite";
        match.Portal.OnRealtimeReconnected();
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                new() { packetId = 90, targetChannel = EventName.UPDATE_CUPID_DATA, packet = new CupidData { lsPlayerData = [Lover(0), Lover(1)] } },
                new() { packetId = 91, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Day, stageDuration = 90000, nightCount = 1 } } },
            },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.2);
        var notices = match.Bed.Game.Root.FindAll<NoticePopup>();
        Assert.Contains(notices, static notice => notice.Says(Utilities.GetLocalize("CUPID_COUPLE_NOTI")));
        Assert.Contains(notices, static notice => notice.Says(Utilities.GetLocalize("chat_put_aside")));

        static Dictionary<PlayerCupid, int> Lover(int seat) => new() { [PlayerCupid.SeatIndex] = seat, [PlayerCupid.RoleNow] = (int)(seat == 0 ? RoleCode.Zazovuda : RoleCode.Seer), [PlayerCupid.InfectedAbility] = (int)Ability.Code.CupidLoveCharm };
    }

    [Theory]
    // the own role and side, what is known of somebody else, who is dead, what a newcomer reads then, and whether the dead one has only left
    [InlineData(RoleCode.Medium, GangCode.Villager, RoleCode.Seer, "", null)]
    [InlineData(RoleCode.Medium, GangCode.Villager, RoleCode.Seer, "1", "TUTORIAL_MEDIUM_NIGHT")]
    [InlineData(RoleCode.Medium, GangCode.Villager, RoleCode.Seer, "1", null, WinningStatus.Suicidal)]
    [InlineData(RoleCode.Zazovuda, GangCode.Zazovuda, RoleCode.Seer, "", null)]
    [InlineData(RoleCode.Zazovuda, GangCode.Zazovuda, RoleCode.Zazovuda, "", "TUTORIAL_ZAZOVUDA_NIGHT")]
    [InlineData(RoleCode.Seer, GangCode.Vampire, RoleCode.Vampire, "0", "TUTORIAL_DEAD_DAY")]
    [InlineData(RoleCode.Seer, GangCode.Vampire, RoleCode.Vampire, "01", "TUTORIAL_DEAD_DAY_ALONE")]
    public void Hints_for_newcomers_are_true(RoleCode own, GangCode side, RoleCode other, string dead, string? hint, WinningStatus left = WinningStatus.Unknown)
    {
        // A Medium gets a hint when seat 1 is dead, but not when nobody is, nor when that player
        // left as Suicidal. A Zazovuda gets one when a second Zazovuda is known. A dead player
        // reads another one when seat 1 is dead too.
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)own), (PlayerPrivate.GangNow, (int)side));
        if (own == other)
            match.Send(EventName.UPDATE_ZAZOVUDA_DATA, new ZazovudaData { lsPlayerData = [new() { [PlayerZazovuda.SeatIndex] = 1, [PlayerZazovuda.RoleNow] = (int)other }] });
        else
            match.Match.GetSeat(1)!.playerData.roleCode = other;
        // Each character is a seat: '0' minus '0' is 0, the player himself, and '1' gives 1. An
        // empty string sends nothing, and "01" sends two deaths one after the other.
        foreach (var seat in dead)
            match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = seat - '0', [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.ZazovudasBite, [PlayerPublic.IsWinner] = (int)left }] });
        // A dead player is tested by day, a living one by night. The stage begins after the
        // deaths, because the hint depends on who is dead at that moment.
        match.Begin(dead.StartsWith('0') ? TimeSystem.Stage.Day : TimeSystem.Stage.Night, night: 2);
        string[] hints = ["TUTORIAL_MEDIUM_NIGHT", "TUTORIAL_ZAZOVUDA_NIGHT", "TUTORIAL_DEAD_DAY", "TUTORIAL_DEAD_DAY_ALONE"];
        // At most one of the four hints may show: SingleOrDefault gives null for none, which is
        // what the rows with a null hint ask for, and throws if two of them show.
        Assert.Equal(hint, hints.SingleOrDefault(key => match.Bed.Game.Root.FindAll<Text>().Exists(text => text.Value == Utilities.GetLocalize(key))));
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_spirit_is_told_that_it_can_talk_unless_it_has(bool hasTalked, bool isTold)
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.ZazovudasBite }] });
        // Calls the chat's send handler as if the spirit had written. Having talked once has to be
        // enough to keep the hint away.
        if (hasTalked)
            match.World.inGameChatLogController.OnSendChatMessageClicked!("Boo!");
        match.Begin(TimeSystem.Stage.Night, night: 2);
        match.Bed.Run(1);
        Assert.Equal(isTold, match.Bed.Game.Root.FindAll<Text>().Exists(static text => text.Value == Utilities.GetLocalize("TUTORIAL_DEAD_NIGHT")));
    }

    [Fact]
    public void Whoever_comes_back_as_a_spirit_reads_the_hint_in_the_same_night()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Portal.OnRealtimeReconnected();
        // The death has the lower number and comes before the night. The night therefore begins
        // for somebody who is already dead, which the hint needs, although both were missed and
        // are told in one go.
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer>
            {
                new() { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.ZazovudasBite }] } },
                new() { packetId = 91, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Night, stageDuration = 30000, nightCount = 2 } } },
            },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.2);
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value == Utilities.GetLocalize("TUTORIAL_DEAD_NIGHT"));
    }

    [Theory]
    [InlineData(1, false, true)]
    [InlineData(2, true, false)]
    [InlineData(3, false, false)]
    public void The_pack_is_warned_of_the_Little_Girl_also_after_a_break(int night, bool isDead, bool isWarned)
    {
        // The first row has everything for a warning. In the second the Little Girl is dead, and
        // in the third she lives, but the third night is too late for it.
        using var match = new StagedMatch();
        match.Seat();
        (match.Match.GetSeat(2)!.playerData.roleCode, match.Match.GetSeat(2)!.isDead) = (RoleCode.LittleGirl, isDead);
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Zazovuda), (PlayerPrivate.GangNow, (int)GangCode.Zazovuda));
        match.Match.isHasLittleGirlInDeck = true;
        match.Portal.OnRealtimeReconnected();
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer> { new() { packetId = 90, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Night, stageDuration = 90000, nightCount = night } } } },
        });
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        match.Bed.Run(0.2);
        Assert.Equal(isWarned, match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("DECK_HAS_LITTLE_GIRL"))));
    }

    /// <summary>What has changed while the line was down is no news, and the clock runs as always when a catch-up breaks off.</summary>
    [Fact]
    public void Time_that_was_given_during_a_break_is_there_without_a_word()
    {
        using var match = new StagedMatch();
        var portal = match.Portal.Object.Get<RealtimeServerPortal>()!;
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Voting, 25000);
        Tell(24000);
        match.Portal.OnRealtimeReconnected();
        // Twenty empty packets, 90 to 109, say nothing. They only keep the queue filled, so that
        // the clock is seen to run faster.
        portal.OnReconnectFetchMessage(new() { packet = Enumerable.Range(90, 20).Select(static number => new PacketSentToPlayer { packetId = number, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData() }).ToList() });
        Assert.True(match.Bed.Game.Clock.Scale > 1);
        // The line breaks again in the middle of the catch-up. The clock has to be back at 1 at
        // once, before the bed runs any further.
        portal.OnRTReconnecting();
        Assert.Equal(1, match.Bed.Game.Clock.Scale);
        match.Portal.OnRealtimeReconnected();
        portal.OnReconnectFetchMessage(null);
        match.Bed.Until(() => !match.Portal.IsCatchingUp, "all has been told");
        // From 24 to 36 s the vote has been given more time. The clock takes it over, but the text
        // still starts with the votes needed and says nothing of the change.
        Tell(36000);
        Assert.InRange(match.Match.gameStageRemainTime, 35, 36);
        Assert.StartsWith("Votes needed", match.World.Object.Named("_txtStageInfo")!.Get<Text>()!.Value);

        // an answer from before the vote has waited until all was told
        Tell(1000, TimeSystem.Stage.Day);
        Assert.Equal(TimeSystem.Stage.Voting, match.Match.gameStage);
        Tell(35000);
        Assert.Equal(TimeSystem.Stage.Voting, match.Match.gameStage);

        void Tell(float left, TimeSystem.Stage stage = TimeSystem.Stage.Voting)
        {
            match.Portal.OnInfoPong(new PongInfo { currentStage = stage, currentStageRemainTime = left });
            match.Bed.Run(0.1);
        }
    }

    [Fact]
    public void The_end_by_a_pong_comes_late_and_only_once()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Voting);
        for (var i = 0; i < 2; i++)
            match.Portal.OnInfoPong(new PongInfo { currentStage = TimeSystem.Stage.End, isGameEnded = true, endDetail = "MATCH_END_GAME" });
        // The end is put off: after 2.8 s the vote still stands, and 0.4 s later, at 3.2 s, the
        // stage is End. Whoever changes the delay must keep it between the two or change these
        // numbers.
        match.Bed.Run(2.8);
        Assert.Equal(TimeSystem.Stage.Voting, match.Match.gameStage);
        Assert.Single(match.Bed.Game.Root.FindAll<ConfirmPopup>());
        match.Bed.Run(0.4);
        Assert.Equal(TimeSystem.Stage.End, match.Match.gameStage);
    }

    [Fact]
    public void Whoever_was_away_at_the_end_soon_gets_to_the_result()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.Voting);
        match.Portal.OnRealtimeReconnected();
        match.Portal.Object.Get<RealtimeServerPortal>()!.OnReconnectFetchMessage(new()
        {
            packet = new List<PacketSentToPlayer> { new() { packetId = 99, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.End, stageDuration = 9000, nightCount = 1 } } } },
        });
        // There is no wait for IsCatchingUp here: telling the missed end and getting from there to
        // the button have to fit into these 4 s together.
        match.Bed.Run(4);
        Assert.True(match.Bed.Game.Shows("_btnViewGameOverBtnNoVoiceMode"));
    }

    /// <summary>The first press ends its opening, the second one closes it.</summary>
    [Theory]
    [InlineData(Key.Return)]
    [InlineData(Key.Space)]
    [InlineData(Key.Escape)]
    public void Whoever_knows_who_has_won_goes_on_with_a_key(Key key)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.End, stageDuration = 60000, nightCount = 1 } });
        match.Bed.Until(() => match.Bed.Game.Shows("_btnSkipAnimation"), "the card shows");
        // The card has to be gone some 0.7 s after it showed. That is too early for it to go by
        // itself: in the next test, where the keys go to a text field, it still stands after 0.9
        // s.
        for (var presses = 0; presses < 2; presses++)
        {
            match.Bed.Run(0.3);
            match.Bed.Press(key);
        }

        match.Bed.Run(0.1);
        Assert.Null(match.Bed.Game.Root.Find<EndgameResultController>());
    }

    /// <summary>As the keyboard tells it: a blank is a key and a letter.</summary>
    [Theory]
    [InlineData(BattleType.Text)]
    [InlineData(BattleType.Normal)]
    public void Whoever_is_still_writing_at_the_end_sees_who_has_won(BattleType battleType)
    {
        using var match = new StagedMatch(battleType: battleType);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.VoiceChannel, (int)VoiceChannel.Type.Public));
        match.Begin(TimeSystem.Stage.Day);
        // A blank can also press a button, so a click on this one fails the test at once.
        match.World.Object.Named("_btnJoin")!.Get<Button>()!.Clicked += static () => Assert.Fail("The microphone took a blank.");
        match.Bed.Tap("_inputField");
        match.Bed.Type("so");
        match.Begin(TimeSystem.Stage.End);
        match.Bed.Until(() => match.Bed.Game.Shows("_btnSkipAnimation"), "the card shows");
        foreach (var word in (string[])["it", "was", "you"])
        {
            // Both events of one stroke: the key, which in the test above ends the card's opening
            // and then closes it, and after it the letter. While the field is being written in,
            // the key has to leave the card alone.
            match.Bed.Game.Push(new InputEvent.KeyPress(Key.Space, Modifiers.None));
            match.Bed.Type(" " + word);
            match.Bed.Run(0.3);
        }

        Assert.NotNull(match.Bed.Game.Root.Find<EndgameResultController>());
        match.Bed.Until(() => match.Bed.Game.Root.Find<EndgameResultController>() is null, "the card goes by itself");
        Assert.Equal("so it was you", match.Bed.Game.Shown("_inputField")!.Get<Field>()!.Value);
    }

    /// <summary>He leaves before the end is told, before its card comes, or under that.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void Whoever_leaves_a_match_as_it_ends_has_no_card_of_it_at_home(int told)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        // The three cases leave at different points: 0 before the End begins, 1 right after it but
        // before the card, 2 with the card already on the screen.
        if (told == 0)
            match.World.matchExit.End(false);
        match.Begin(TimeSystem.Stage.End);
        if (told == 2)
            match.Bed.Until(() => match.Bed.Game.Shows("_btnSkipAnimation"), "the card shows");
        if (told > 0)
            match.World.matchExit.WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason.OnConnectToRTSessionTimeOut);
        match.Bed.Run(told == 2 ? 15 : 2);
        Assert.Null(match.Bed.Game.Root.Find<EndgameResultController>());
    }

    [Fact]
    public void Who_has_won_and_why_goes_to_the_chat_after_the_card()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        // The reason comes in the same message as the End, in a record of the vote. The value of
        // drawReason is a key, which the chat has to turn into the sentence asked for below.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsStageRecord = [new() { stage = TimeSystem.Stage.Voting, lsStageEvent = [new() { localizeKey = "HISTORY_DRAW", dictLocalizeKeyValue = { ["drawReason"] = "NoOneDieInALongTime" } }] }],
            timeData = new TimeData { stage = TimeSystem.Stage.End, stageDuration = 60000, nightCount = 1 },
        });
        match.Bed.Until(() => match.Bed.Game.Root.Find<EndgameResultController>() is not null, "the card shows");
        // The chat would give the result away before the card has told it, so the line must still
        // be missing when the card comes up.
        Assert.DoesNotContain(Utilities.GetLocalize("NO_TEAM_WIN"), Lines());
        match.Bed.Run(8);
        Assert.Equal([Utilities.GetLocalize("NO_TEAM_WIN"), "No team has reached its goal: nobody has died for a long time."], Lines().TakeLast(2));

        IEnumerable<string> Lines() => match.World.inGameChatLogController.Lines.Select(static line => line.message);
    }

    [Fact]
    public void Only_the_own_bad_words_throw_the_player_out()
    {
        using var match = new StagedMatch();
        match.Seat();
        var (lines, banned) = (new List<(InGameLogChatType, string)>(), 0);
        match.Portal.OnReceivedChatMessagePacket += line => lines.Add((line.typeChatLog, line.playerId));
        match.Portal.OnUserGotBanned += () => banned++;
        foreach (var (seat, verdict) in new[] { (1, SnitchingStatus.SnitchingAndBanned), (0, SnitchingStatus.NotSnitching), (9, SnitchingStatus.NotSnitching), (0, SnitchingStatus.Snitching) })
            match.Send(EventName.SHOW_MESSAGE, new InGameChatMessageData { seatIdx = seat, message = "hi", snitchingStatus = verdict });
        Assert.Equal(0, banned);
        match.Send(EventName.SHOW_MESSAGE, new InGameChatMessageData { seatIdx = 0, message = "hi", snitchingStatus = SnitchingStatus.SnitchingAndBanned });
        Assert.Equal(1, banned);
        // In the order sent: seat 1 is other in spite of its ban, seat 0 is me, seat 9 is other,
        // and seat 0 with either kind of Snitching is meSnitching. The message that throws the
        // player out is still shown, as the fifth line.
        Assert.Equal([InGameLogChatType.other, InGameLogChatType.me, InGameLogChatType.other, InGameLogChatType.meSnitching, InGameLogChatType.meSnitching], lines.Select(static line => line.Item1));
    }

    [Fact]
    public void A_deck_tells_who_may_be_who()
    {
        using var match = new StagedMatch();
        var wolf = RoleCode.Zazovuda;
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { gameDeckData = new() { lsRole = [wolf, RoleCode.Seer, wolf, RoleCode.Villager, RoleCode.Villager, RoleCode.Cupid] } });
        var data = match.Match;
        // This list keeps doubles and is sorted into groups: first the good roles, then the pack,
        // then Cupid. The two lists below name each role once and count the pack and Cupid as
        // unknown.
        Assert.Equal([RoleCode.Seer, RoleCode.Villager, RoleCode.Villager, wolf, wolf, RoleCode.Cupid], data.listRoleInMatchStatus.Select(static card => card.roleCode));
        Assert.Equal([RoleCode.Seer, RoleCode.Villager], data.LsGoodRole);
        Assert.Equal([wolf, RoleCode.Cupid], data.LsUnknowRole);

        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { gameDeckData = new() { lsRole = [RoleCode.AuraSeer, RoleCode.LittleGirl] } });
        // Over two decks this list grows: Seer, Villager and Cupid come from the first one,
        // without the pack, and AuraSeer and LittleGirl from the second. The lists below start
        // anew with the second deck, so the good roles fall from 2 to 0 and the cards from 6 to 2.
        Assert.Equal([RoleCode.Seer, RoleCode.Villager, RoleCode.Cupid, RoleCode.AuraSeer, RoleCode.LittleGirl], data.LsZazovudaAssassinChoose);
        Assert.Equal((0, 1, true, 2), (data.LsGoodRole.Count, data.LsUnknowRole.Count, data.isHasLittleGirlInDeck, data.listRoleInMatchStatus.Count));
    }

    /// <summary>While the victory is celebrated nobody would read of a rose.</summary>
    [Theory]
    [InlineData(TimeSystem.Stage.Day, 0)]
    [InlineData(TimeSystem.Stage.End, 1)]
    public void A_gift_that_comes_at_the_end_is_told_at_home(TimeSystem.Stage stage, int kept)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(stage);
        var news = GameInstaller.Instance.GetManager<GiftNews>();
        news.TestNotice("rose", 1);
        // These 12 s are enough for the gift to be told by day, which empties Waiting. At the End
        // the same time passes, and the gift is still kept.
        match.Bed.Run(12);
        Assert.Equal(kept, news.Waiting.Count);
    }

    /// <summary>Villagers bring one as soon as the service knows that the match is over, which the game may learn a moment later.</summary>
    [Fact]
    public void A_gift_that_is_faster_than_the_end_of_its_match_is_told_again_at_home()
    {
        using var match = new StagedMatch();
        GlobalData.Set(new Dictionary<string, AttractiveGiftItem> { ["gift_1"] = new() { giftId = "gift_1", price = 1 } });
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        match.Begin(TimeSystem.Stage.EndVoting);
        match.Bed.Run(6);
        var news = GameInstaller.Instance.GetManager<GiftNews>();
        news.TestNotice("gift_1", 1);
        // The gift has been told once at this point and is no longer waiting. Without this step
        // the single one below could be a gift that was never told.
        match.Bed.Until(() => news.Waiting.Count == 0, "the gift is told");
        match.Begin(TimeSystem.Stage.End);
        match.Bed.Run(2);
        // The End puts the gift back to be told at home, and its notice must be off the screen by
        // then.
        Assert.Single(news.Waiting);
        Assert.False(match.Bed.Game.Shows("AttractiveGiftReceiveNoticeView"));
    }
}
