/*
 * Plays whole matches on simulated time and checks how they end, how votes run and what the
 * players are told. The first tests let computer players play many seeded matches through
 * Rehearsal and judge the totals. The others drive a Match directly: PlayIdly puts one passive
 * person among seven computer players and plays to the end, while PeopleInTheVote stops five
 * people at the start of their first vote. Time passes only when a test moves match.Agenda on, and
 * packets are caught by subscribing to a seat's stream beforehand. Seeds are fixed, so changing
 * one, or the order in which random numbers are drawn, can shift the expected figures.
 */
namespace Duskhollow.LocalService.Tests;

/// <summary>Computer players among themselves.</summary>
public sealed class RehearsalTests
{
    [Fact]
    public void Hundreds_of_matches_with_all_roles_end_with_a_rightful_winner()
    {
        // One rehearsal serves all parallel matches here, so Play has to keep no state that one
        // match could spoil for another. The results come back in any order, which does no harm as
        // they are only collected and checked one by one.
        var rehearsal = new Rehearsal(new ServiceOptions());
        var games = Enumerable.Range(0, 440).AsParallel().Select(seed =>
        {
            var kind = (DeckKind)(seed % 4);
            // Seed 7 gives kind 3 with 12 seats. Classic is replaced by Wild, so Wild is played
            // more often than the rest. As 4 and 11 share no factor, the 440 seeds go through all
            // 44 pairs of kind and seat count ten times.
            return rehearsal.Play(kind == DeckKind.Classic ? DeckKind.Wild : kind, 5 + (seed % 11), seed);
        }).ToArray();

        // This counts the different cards over all decks, so it has to be adapted when a role is
        // added to or removed from those dealt here.
        Assert.Equal(47, games.SelectMany(game => game.Deck).Distinct().Count());
        Assert.All(games, game =>
        {
            Assert.False(game.Stuck);
            Assert.Empty(game.Complaints);
            Assert.Equal(0, game.Votes.VainQuestions);
            // A match without a winning gang must have no winning players, and one with a winning
            // gang at least one.
            Assert.True(game.Winner == GangCode.None ? game.Winners == 0 : game.Winners > 0);
        });
    }

    [Fact]
    public void The_village_votes_by_what_it_says()
    {
        var rehearsal = new Rehearsal(new ServiceOptions());
        var games = Enumerable.Range(0, 250).AsParallel().Select(seed => rehearsal.Play((DeckKind)(seed % 3), 8 + (seed % 8), seed).Votes).ToArray();
        // The limits are percentages with room for chance. A change in how computer players vote
        // may move them without breaking any rule of the game.
        Assert.InRange(Share(votes => votes.OwnWord), 80, 100);
        Assert.InRange(Share(votes => votes.Claims), 10, 35);
        Assert.InRange(Share(votes => votes.Sacrifices), 10, 40);
        Assert.InRange(Share(votes => votes.Rivals), 85, 100);
        Assert.InRange(Share(votes => votes.Changes), 5, 25);
        Assert.InRange(Share(votes => votes.Restless), 0, 3);

        // Adds up hits and chances over all matches before dividing, so a match with many votes
        // weighs more than a short one. With 1 of 2 and 9 of 18 the share is 50. The 100.0 keeps
        // the division from being done in whole numbers.
        double Share(Func<VoteFigures, (int Some, int All)> figure) => 100.0 * games.Sum(votes => figure(votes).Some) / games.Sum(votes => figure(votes).All);
    }

    [Fact]
    public void A_fool_gets_himself_voted_out_more_often_than_a_villager()
    {
        var rehearsal = new Rehearsal(new ServiceOptions());
        // Only matches with a fool in the deck are played, so that both roles are compared under
        // the same conditions. The deal is repeated here from the same seed and seat count, which
        // picks the right matches only as long as Play deals in the same way.
        var games = Enumerable.Range(0, 1600).Select(seed => (Seed: seed, Seats: 6 + (seed % 5)))
            .Where(game => Decks.Deal(DeckKind.Classic, game.Seats, new Random(game.Seed)).Contains(RoleCode.Fool))
            .AsParallel().Select(game => rehearsal.Play(DeckKind.Classic, game.Seats, game.Seed)).ToArray();
        // The difference is in percentage points: 30 percent of fools against 20 percent of
        // villagers would give 10.
        Assert.InRange(VotedOut(RoleCode.Fool) - VotedOut(RoleCode.Villager), 4, 15);

        // Divides the condemned cards of a role by all cards of that role dealt, since villagers
        // may be more numerous than fools and would otherwise lead by number alone.
        double VotedOut(RoleCode role) => 100.0 * games.Sum(game => game.Condemned.Count(card => card == role)) / games.Sum(game => game.Deck.Count(card => card == role));
    }

    [Fact]
    public void Who_never_moves_is_sent_away_and_still_hears_how_it_ended()
    {
        // The empty watcher sends no sign of life for the person, and that is what gets him sent
        // away.
        var (match, heard, paid, told) = PlayIdly(5, _ => { });
        Assert.Equal(DeathCause.Root, match.Seats[0].Cause);
        Assert.Equal([true], paid);
        // The Pay callback in PlayIdly grants 10 gold even to one who left, yet the packet must
        // show no gold and no experience, only the loss of 2 trophies.
        Assert.Equal((0, 0, -2), heard.OfType<PlayerMatchReward>().Select(reward => (reward.Gold, reward.Exp, reward.Trophy)).Single());
        Assert.Empty(told);
    }

    [Fact]
    public void Who_dies_and_goes_home_is_told_there_what_the_match_has_brought()
    {
        // in some match the idle one is killed before he is sent away
        var (match, heard, paid, told) = Enumerable.Range(0, 30).Select(seed => PlayIdly(seed, match =>
        {
            // The ping after each step keeps the person in the match until somebody kills him;
            // only then does he leave.
            match.Ping(match.Seats[0]);
            if (!match.Seats[0].Alive)
                match.Leave(match.Seats[0]);
        })).First(game => !game.Match.Seats[0].Gone && !game.Match.Seats[0].Alive);
        Assert.Equal([false], paid);
        Assert.Empty(heard.OfType<PlayerMatchReward>());
        var reward = Assert.Single(told);
        Assert.Equal((match.Id, 10, (int)match.Seats[0].Role, (int)match.Referee.Verdict!.Winner), (reward.MatchId, reward.Pay.Gold, reward.Role, reward.Winner));
    }

    [Fact]
    public void Whoever_asks_after_the_end_who_had_a_card_is_told()
    {
        var (match, heard, _, _) = PlayIdly(5, static match => match.Notice(match.Seats[0]));
        // Drops what was heard during the match, so that only an answer to the question can
        // satisfy the check below.
        heard.Clear();
        match.Say(match.Seats[0], "who was the Witch?");
        Run(match, 20);
        var witch = match.Seats.Single(static seat => seat.Role == RoleCode.Witch).Index;
        // The answer may come from another player who names the witch's seat, or from the witch
        // herself, whose own seat is then the answer.
        Assert.Contains(heard.OfType<InGameChatMessageData>(), line => line.Meaning is { ByPerson: false, Role: RoleCode.Witch } told && (told.Seat == witch || line.SeatIdx == witch));
    }

    /// <summary>A stage ends early when everybody has voted or is asleep. Whoever watches the clock isn't surprised.</summary>
    [Fact]
    public void Every_stage_ends_when_the_player_was_told()
    {
        // The variable ends holds the moment at which the current stage should be over by the
        // latest word to the player. If he is told 30 seconds at 0:10 it is 0:40, and a new stage
        // at 0:35 without a pong in between is a miss of 5 seconds.
        var (ends, told, late) = (TimeSpan.Zero, 0, new List<TimeSpan>());
        var listens = false;
        PlayIdly(4, match =>
        {
            var me = match.Seats[0];
            match.Notice(me);
            // A vote below zero means none given yet. The person votes at once, as his missing
            // vote would keep the stage from ending early.
            if (match.Referee.Stage == Stage.Voting && me is { Alive: true, Vote: < 0 })
                match.Vote(me, match.Referee.Living.First(seat => seat != me).Index);
            // The watcher runs after every step of the agenda, so without this flag each step
            // would add one more handler and every packet would be counted several times.
            if (listens)
                return;
            listens = true;
            match.StreamOf(me).Sent += packet =>
            {
                if (packet.Packet is PublicData { TimeData: { } time })
                {
                    // The first stage has no forecast to compare with, and the end of the match
                    // may come at any moment, so both are left out.
                    if (ends > TimeSpan.Zero && time.Stage != Stage.End)
                        late.Add((ends - match.Agenda.Now).Duration());
                    ends = match.Agenda.Now + TimeSpan.FromMilliseconds(time.StageDuration);
                }
                else if (packet.Packet is PongInfo pong)
                {
                    told++;
                    ends = match.Agenda.Now + TimeSpan.FromMilliseconds(pong.CurrentStageRemainTime);
                }
            };
        });
        // Guards against an empty success: there must have been pongs and enough stage changes to
        // measure.
        Assert.True(told > 0 && late.Count > 8);
        Assert.All(late, static miss => Assert.InRange(miss.TotalSeconds, 0, 0.1));
    }

    [Fact]
    public void A_vote_that_turns_over_at_the_last_moment_leaves_the_others_time_for_a_word()
    {
        var match = PeopleInTheVote();
        var seats = match.Seats;
        var last = match.Agenda.Now + TimeSpan.FromSeconds(25);

        // all but the accused are against him, and shortly before the end two of them think better of it
        Run(match, 17);
        // Four votes now stand against seat 0 and one against seat 1.
        foreach (var seat in seats)
            match.Vote(seat, seat.Index == 0 ? 1 : 0);
        Run(match, 3);
        // After these two changes seats 0 and 1 have two votes each and seat 2 has one, so the
        // accused is no longer clearly lost. The clock stands at 20 of 25 seconds, and 6 more take
        // it past the planned end.
        match.Vote(seats[1], 2);
        match.Vote(seats[2], 1);
        Run(match, 6);
        Assert.True(match.Agenda.Now > last);
        Assert.Equal(Stage.Voting, match.Referee.Stage);

        // a second turn gives nobody more time, or a vote would never end
        match.Vote(seats[1], 0);
        match.Vote(seats[2], 0);
        Run(match, 7);
        Assert.NotEqual(Stage.Voting, match.Referee.Stage);
        Assert.False(seats[0].Alive);
    }

    [Fact]
    public void Whoever_is_done_with_thinking_gives_a_finished_vote_no_more_time()
    {
        var match = PeopleInTheVote();
        Run(match, 10);
        foreach (var seat in match.Seats)
            match.Vote(seat, seat.Index == 0 ? 1 : 0);
        Run(match, 3);
        // With all votes in at 10 seconds the end lies at 15. The pass at 13 must not push it
        // back, so at 16 the stage has changed.
        match.Pass(match.Seats[2]);
        Run(match, 3);
        Assert.NotEqual(Stage.Voting, match.Referee.Stage);
    }

    [Fact]
    public void People_are_told_whenever_the_end_of_a_vote_moves()
    {
        var match = PeopleInTheVote();
        var told = new List<string>();
        // The pattern matches keys that begin with VOTE_, and other packets add an empty list.
        match.StreamOf(match.Seats[3]).Sent += packet => told.AddRange(packet.Packet is StageEvent { LocalizeKey: ['V', 'O', 'T', 'E', '_', ..] } news ? [news.LocalizeKey] : []);
        Run(match, 5);
        foreach (var seat in match.Seats)
            match.Vote(seat, seat.Index == 0 ? 1 : 0);
        Run(match, 1);
        match.Vote(match.Seats[2], 1);
        // The pass comes after the prolongation and must cause no third message.
        match.Pass(match.Seats[4]);
        Assert.Equal(["VOTE_ENDS_SOON", "VOTE_PROLONGED"], told);
    }

    /// <summary>People read then that everybody has chosen: it has to be true, and worth a word.</summary>
    [Theory]
    [InlineData(10, false, true)]
    [InlineData(10, true, false)]
    [InlineData(18, false, false)]
    public void A_vote_ends_early_when_all_have_voted_and_it_saves_some_time(int after, bool abstains, bool endsEarly)
    {
        var match = PeopleInTheVote();
        Run(match, after);
        // Read before the votes and compared without moving the agenda, so an untouched vote has
        // exactly the same time left.
        var left = match.TimeLeft;
        // In the abstaining case seat 0 gives no vote and only passes, which must not count as
        // having voted. After 18 of 25 seconds about 7 remain, and the vote is not cut to 5 for so
        // small a gain.
        foreach (var seat in match.Seats.Skip(abstains ? 1 : 0))
            match.Vote(seat, seat.Index == 0 ? 1 : 0);
        match.Pass(match.Seats[0]);
        Assert.Equal(endsEarly ? TimeSpan.FromSeconds(5) : left, match.TimeLeft);
    }

    [Fact]
    public void Whoever_goes_in_the_middle_of_a_vote_makes_fewer_votes_enough()
    {
        var match = PeopleInTheVote();
        var needed = new List<int>();
        match.StreamOf(match.Seats[1]).Sent += packet =>
        {
            if (packet.Packet is PublicData { VotingData: { } voting })
                needed.Add(voting.MinVotesToHang);
        };
        // Seat 1 is passed over because its stream is the one listened to. Exactly one packet with
        // the new number must reach it.
        match.Leave(match.Seats.First(static seat => seat is { Alive: true, InPack: false, Index: not 1 }));
        Assert.Equal([match.Referee.MinVotesToHang], needed);
    }

    [Fact]
    public void A_spirit_who_leaves_has_gone_home_and_hasnt_only_lost_his_line()
    {
        var match = PeopleInTheVote();
        var gone = new List<object?>();
        match.StreamOf(match.Seats[1]).Sent += packet =>
        {
            if (packet.Packet is StageEvent { LocalizeKey: "SERVER_MESSAGE_WENT_HOME" } told)
                gone.Add(told.DictLocalizeKeyValue["targetSeatIndex"]);
        };
        // With three villagers in five seats the last one has at least index 2, so he is neither
        // seat 0, for whom he votes himself, nor seat 1, who listens.
        var voted = match.Seats.Last(static seat => seat.Role == RoleCode.Villager);
        foreach (var seat in match.Seats)
            match.Vote(seat, seat == voted ? 0 : voted.Index);
        while (match.Referee.Stage != Stage.Night)
            Run(match, 1);
        // Being voted out must not be reported as going home. Only the later leave is, and a
        // repeated one adds no second message.
        Assert.Empty(gone);
        match.Leave(voted);
        match.Leave(voted);
        Assert.Equal([voted.Index], gone);
    }

    [Fact]
    public void The_last_of_the_pack_is_invited_to_no_talk_nor_is_a_medium_without_spirits()
    {
        var match = PeopleInTheVote();
        match.Leave(match.Seats.First(static seat => seat.Role == RoleCode.Villager));
        while (match.Referee.Stage != Stage.Night)
            Run(match, 1);
        // The deck holds one Zazovuda and one Medium, so neither has a partner at night. The
        // villager who left must not count as a spirit to talk to.
        Assert.All(match.Seats.Where(static seat => seat.Role != RoleCode.Villager), seat => Assert.Equal(VoiceChannel.None, match.ChannelOf(seat)));
    }

    /// <summary>A small match of people only, at the beginning of its first vote.</summary>
    private static Match PeopleInTheVote()
    {
        var options = new ServiceOptions();
        // Participants without a regular are people, so nobody acts unless the test does. The
        // cards get ids P0 to P4 to keep them apart.
        Participant[] players = [.. new Regulars(options).Invite(5, new Random(1)).Select(static (regular, at) => new Participant(regular.Card with { PlayerId = $"P{at}" }))];
        // Tests look up seats by role instead of relying on the order of this deck.
        var match = new Match(new MatchPlan("turn", "TextMatch", players, [RoleCode.Zazovuda, RoleCode.Medium, .. Enumerable.Repeat(RoleCode.Villager, 3)], new Tempo(Quick: false, Text: true), new Phrasebook(options.DataFolder, "en"), Ear.Of(options.DataFolder)), new Random(1));
        match.Open();
        while (match.Referee.Stage != Stage.Voting)
            Run(match, 1);
        return match;
    }

    /// <summary>
    /// Moves the agenda on second by second and gives notice for each seat first, since people who
    /// show no sign of life are sent away. One big step would skip these signs.
    /// </summary>
    private static void Run(Match match, int seconds)
    {
        for (var second = 0; second < seconds; second++)
        {
            foreach (var seat in match.Seats)
                match.Notice(seat);
            match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(1));
        }
    }

    [Fact]
    public void Developers_read_why_computer_players_vote_as_they_do()
    {
        var reasons = new List<string>();
        PlayIdly(4, static _ => { }, reasons.Add);
        Assert.NotEmpty(reasons);
        // A line looks like "Day 2: 3 Name (Villager) votes for 5 Name (Witch): some reason, doubt
        // 40." A single digit before each name is enough for eight seats.
        Assert.All(reasons, static reason => Assert.Matches(@"^Day \d+: \d .+ \(\w+\) votes for \d .+ \(\w+\): [\w ]+, doubt \d+\.$", reason));
    }

    /// <summary>When the last person has gone home, so do the dead of the village: a friend may have asked them into his room.</summary>
    [Fact]
    public void Spirits_leave_with_the_people()
    {
        var hasSeen = false;
        PlayIdly(4, match =>
        {
            // Waits for a dead computer player whose death has been told; seat 0 is the person.
            // The flag lets the check run once, and the assertion after the match proves that it
            // ran at all.
            if (hasSeen || match.IsOver || match.Seats.FirstOrDefault(static seat => seat is { DeathTold: true, Index: > 0 }) is not { } dead)
                return;
            hasSeen = true;
            using var runner = new MatchRunner(match, TimeProvider.System, static _ => { });
            runner.Do(static _ => { });
            Assert.True(runner.Seats(dead.PlayerId));
            runner.Do(static running => running.Leave(running.Seats[0]));
            Assert.False(runner.Seats(dead.PlayerId));
            // The living computer players keep their seats, so the match can go on without people.
            Assert.Contains(match.Seats, seat => seat.Alive && runner.Seats(seat.PlayerId));
        });
        Assert.True(hasSeen);
    }

    /// <summary>A match with one person, who does nothing.</summary>
    private static (Match Match, List<object> Heard, List<bool> Paid, List<LateReward> Told) PlayIdly(int seed, Action<Match> watch, Action<string>? explain = null)
    {
        var options = new ServiceOptions();
        var card = new Regulars(options).Invite(1, new Random(1)).Single().Card with { PlayerId = "P1" };
        Participant[] players = [new Participant(card), .. new Regulars(options).Invite(7, new Random(2)).Select(regular => new Participant(regular.Card, regular))];
        var (heard, paid, told) = (new List<object>(), new List<bool>(), new List<LateReward>());
        // The deck is dealt from a fixed seed, so the seed parameter changes only the course of
        // the match, not the cards in it.
        var plan = new MatchPlan("idle", "TextMatch", players, Decks.Deal(DeckKind.Easy, 8, new Random(3)), new Tempo(Quick: false, Text: true), new Phrasebook(options.DataFolder, "en"), Ear.Of(options.DataFolder))
        {
            Pay = (_, outcome) =>
            {
                paid.Add(outcome.Left);
                return new MatchPay(10, 10, 1, outcome.Left ? -2 : 0);
            },
            Write = (_, reward) => told.Add(reward),
            Explain = explain,
        };
        var match = new Match(plan, new Random(seed));
        // Subscribed before Open, so that the first packets are heard too. The list keeps filling
        // after the return, which lets a test go on with the finished match.
        match.StreamOf(match.Seats[0]).Sent += packet => heard.Add(packet.Packet);
        match.Open();
        // Jumps from one planned event to the next and calls the watcher after each. The loop also
        // stops when nothing is planned any more, so a stuck match cannot hang the test here.
        while (!match.IsOver && match.Agenda.Next is { } next)
        {
            match.Agenda.RunUntil(next);
            watch(match);
        }

        return (match, heard, paid, told);
    }
}
