namespace Duskhollow.LocalService;

/// <summary>The round of stages: what is told when, how long each lasts, and when it may end early.</summary>
internal sealed partial class Match
{
    private Agenda.Appointment stageEnd = new(() => { });
    private TimeSpan stageBegan;
    private TimeSpan stageEnds;
    private TimeSpan stageLimit;

    /// <summary>How long the stage still lasts, as far as anybody knows.</summary>
    public TimeSpan TimeLeft => stageEnds - Agenda.Now;
    private bool ending;

    /// <summary>Who would have to go by a vote that all have cast; null while some haven't, -1 for nobody.</summary>
    private int? leader;

    /// <summary>When a person has chosen something last.</summary>
    private TimeSpan lastChoice;

    /// <summary>When a person who is awake has said something to others by night.</summary>
    private TimeSpan lastWord;

    /// <summary>Until when a person may answer who was spoken to in jail or in the Moon Lady's bed.</summary>
    private TimeSpan answerDue;

    /// <summary>How everybody had voted when the vote began to end.</summary>
    private int[] settled = [];

    /// <summary>Until when a vote that has turned over waits for what others say to it.</summary>
    private TimeSpan? hearing;

    private void PickRoles()
    {
        Referee.BeginRolePick();
        Herald.ShowPublic();
        foreach (var seat in Seats)
        {
            Herald.ShowRole(seat);
            rooms[seat.Index] = (VoiceChannel.Public, 0);
        }

        foreach (var seat in Seats)
            Herald.Introduce(seat, toOthers: false);
        Begin(Tempo.RolePick, StartNight, new PublicData
        {
            GameDeckData = new GameDeckData(Referee.Deck),
            VotingData = new VotingData(Referee.MinVotesToHang),
            LsStageRecord = [],
        });
    }

    private void StartNight()
    {
        RemoveAbsent();
        if (IsDecided())
            return;
        Referee.BeginNight();
        if (Referee.Night > 1)
        {
            // no hero comes any more
            foreach (var computer in Seats.Where(seat => players[seat.Index].IsComputer))
                StreamOf(computer).Keeps = false;
        }

        Referee.TellNews();
        Herald.ShowPublic();
        Herald.ShowPrivateToAll();
        Begin(Tempo.Night(Referee.Night), EndNight);
        foreach (var seat in Seats)
        {
            Move(seat, NightRoom(seat));
            Herald.ShowHold(seat);
            Herald.ShowPrivate(seat, repeatMarks: true);
        }
    }

    private void EndNight()
    {
        Referee.Dawn();
        Begin(Tempo.Aftermath(Referee.WavesToCome), StartDay);
        Unfold(Herald.ShowBombs);
    }

    private void StartDay()
    {
        RemoveAbsent();
        if (IsDecided())
            return;
        Referee.BeginDay();
        Referee.TellNews();
        Herald.ShowPrivateToAll();
        Begin(Tempo.Day(Referee.Living.Count()), StartVoting);
        foreach (var seat in Seats)
        {
            Move(seat, (VoiceChannel.Public, 0));
            Herald.ShowRevenge(seat);
        }

        Referee.RevealBomb();
        if (Referee.Verdict is not null)
            Follow();
    }

    private void StartVoting()
    {
        RemoveAbsent();
        if (IsDecided())
            return;
        Referee.BeginVoting();
        WarnIdle();
        Begin(Tempo.Voting, EndVoting, new PublicData { VotingData = new VotingData(Referee.MinVotesToHang) });
    }

    private void EndVoting()
    {
        Referee.Dusk();
        Begin(Tempo.Aftermath(Referee.WavesToCome), StartNight);
        Referee.TellVote();
        Unfold();
    }

    /// <summary>Lets a stage run for some seconds, and tells everybody.</summary>
    private void Begin(int seconds, Action next, PublicData? more = null)
    {
        passed.Clear();
        (leader, hearing, settled) = (null, null, []);
        stageEnd.Cancel();
        stageEnd = Agenda.In(seconds, next);
        stageBegan = Agenda.Now;
        stageLimit = stageEnds = Agenda.Now + TimeSpan.FromSeconds(seconds);
        Herald.ShowPublic((more ?? new PublicData()) with { TimeData = new TimeData(Stage, seconds * 1000, MicSeconds, Referee.Night) });
    }

    /// <summary>Tells of deaths wave by wave, and then of all that came of them.</summary>
    private void Unfold(Action? afterwards = null)
    {
        var waves = Referee.TakeWaves();
        for (var wave = 0; wave < waves.Count; wave++)
        {
            var dead = waves[wave];
            if (wave == 0)
                Tell(dead);
            else
                Agenda.In(wave * Tempo.Wave, () => Tell(dead));
        }

        if (waves.Count > 1)
            Agenda.In((waves.Count - 1) * Tempo.Wave, Rest);
        else
            Rest();
        void Tell(IReadOnlyList<Seat> dead)
        {
            foreach (var seat in dead)
            {
                seat.DeathTold = true;
                Conversation.HearOfDeath(seat.Index);
            }

            // where fewer can vote, fewer votes are enough
            Herald.ShowPublic(Stage == Stage.Voting ? new PublicData { VotingData = new VotingData(Referee.MinVotesToHang) } : null);

            // the spirits greet whoever comes to them before it is day, and so does a medium
            if (Stage is Stage.Night or Stage.EndNight)
            {
                foreach (var seat in dead
                    .Concat(Referee.Living.Where(seat => ChannelOf(seat) == VoiceChannel.None && NightRoom(seat).Channel == VoiceChannel.Hell))
                    .ToArray())
                    Move(seat, (VoiceChannel.Hell, 0));
            }
        }

        void Rest()
        {
            Referee.TellNews();

            // whoever has been called back is no longer among the spirits
            foreach (var seat in Referee.Living
                .Where(seat =>
                    Stage == Stage.EndNight
                    && ChannelOf(seat) == VoiceChannel.Hell
                    && NightRoom(seat).Channel != VoiceChannel.Hell)
                .ToArray())
                Move(seat, (VoiceChannel.None, seat.Index));
            Herald.ShowPrivateToAll();
            afterwards?.Invoke();
        }
    }

    /// <summary>Somebody has done something that may have killed, or ended the match or the stage.</summary>
    private void Follow()
    {
        var waves = Referee.WavesToCome;
        if (waves > 0)
            Unfold();
        if (Referee.Verdict is not null)
        {
            // At dawn and dusk the next stage finds out by itself.
            if (!ending && Stage is not (Stage.End or Stage.EndNight or Stage.EndVoting))
            {
                ending = true;
                stageEnd.Cancel();
                stageEnd = Agenda.In((waves + 1) * Tempo.Wave, Finish);
            }
        }
        else if (Stage == Stage.Night)
        {
            // There is time to choose again for who takes a choice back, to be heard for who changes it, to get an answer for who
            // has spoken, and to talk for people of the pack who disagree.
            var disagrees = Referee.Living
                .Where(seat => seat.PackVote >= 0 && !Players[seat.Index].IsComputer)
                .Select(static seat => seat.PackVote)
                .Distinct()
                .Count() > 1;
            TimeSpan[] waits =
            [
                stageBegan + TimeSpan.FromSeconds(Tempo.ShortestNight),
                lastChoice + TimeSpan.FromSeconds(disagrees ? Tempo.LastThoughts : Tempo.SecondThought),
                lastWord + TimeSpan.FromSeconds(Tempo.LongestAnswer),
                answerDue,
            ];
            EndStageAt(Referee.Living.All(IsDone) ? waits.Max() : stageLimit, EndNight);
        }
        else if (Stage == Stage.Voting && Referee.Living.All(seat => seat.Vote >= 0 || seat.IsMute || passed.Contains(seat)))
        {
            // whoever is only done with thinking changes nothing, and needs no time
            int[] votes = [.. Seats.Select(static seat => seat.Vote)];
            if (settled.SequenceEqual(votes))
                return;

            // how the vote goes may decide whom the witch poisons, and an early end tells people that everybody has chosen, which an abstainer hasn't
            var isAwaited = Referee.Living.Any(seat => MayChooseForDusk(seat) || (seat.Vote < 0 && !seat.IsMute));
            settled = isAwaited ? [] : votes;

            // when the last words of one turn the others' minds, those who spoke against him get a word, too, but only once
            var now = Referee.Condemned?.Index ?? -1;
            if (leader is not null && leader != now && hearing is null)
            {
                hearing = Agenda.Now + TimeSpan.FromSeconds(Tempo.Hearing);
                stageLimit = hearing > stageLimit ? hearing.Value : stageLimit;
            }

            leader = now;
            var soon = isAwaited ? stageLimit : Agenda.Now + TimeSpan.FromSeconds(Tempo.LastThoughts);
            EndStageAt(hearing > soon ? hearing.Value : soon, EndVoting);
        }
    }

    /// <summary>Ends the stage early, or a bit later again, and tells everybody.</summary>
    private void EndStageAt(TimeSpan time, Action next)
    {
        time = time > stageLimit ? stageLimit : time < Agenda.Now ? Agenda.Now : time;
        if (time > stageEnds || stageEnds - time > TimeSpan.FromSeconds(Tempo.LeastGain))
        {
            // among the lines of the match, so that it stands at the same place in every window
            if (Stage == Stage.Voting)
                Herald.TellAll(new StageEvent(time > stageEnds ? "VOTE_PROLONGED" : "VOTE_ENDS_SOON"));
            stageEnd.Cancel();
            stageEnd = Agenda.In(time - Agenda.Now, next);
            stageEnds = time;
            foreach (var seat in Seats.Where(seat => !players[seat.Index].IsComputer))
                ShowTime(seat);
        }
    }

    /// <summary>Whether the night needn't wait for this player.</summary>
    private bool IsDone(Seat seat)
    {
        if (players[seat.Index].IsComputer)
            return passed.Contains(seat);
        var ability = Referee.NightAbility(seat);
        if (seat.InPack && seat.JailedBy < 0 && seat.VisitedBy < 0)
        {
            // The look of the pack's seer comes on top of the vote, the others' powers in its place.
            var (voted, used) = (seat.PackVote >= 0, HasChosen(seat, ability));
            return ability == AbilityCode.SeerTrueSign && !seat.Robbed ? voted && used : voted || used;
        }

        return ability == AbilityCode.None || seat.IsBlocked || !CanUseNow(ability) || HasChosen(seat, ability);
    }

    /// <summary>Whether a person can still choose something that works when the vote is over.</summary>
    private bool MayChooseForDusk(Seat seat) =>
        !players[seat.Index].IsComputer && !seat.IsBlocked && Referee.DayAbility(seat) is var ability
        && AbilityRule.Of(ability) is { Deed: Deed.Choice } && CanUseNow(ability) && !HasChosen(seat, ability);

    /// <summary>Whether nothing is left to choose; whoever may name two and has named one may be about to name the other.</summary>
    private static bool HasChosen(Seat seat, AbilityCode ability) =>
        seat.AimOf(ability) is { } aim && (aim.Target2 >= 0 || !AbilityRule.Of(ability)!.OrFewer);

    private bool CanUseNow(AbilityCode ability) => (AbilityRule.Of(ability)!.Times & AbilityRule.TimeOf(Stage, Referee.Night)) != 0;

    private bool IsDecided()
    {
        if (Referee.Verdict is null)
            return false;
        Finish();
        return true;
    }

    private void Finish()
    {
        Referee.BeginEnd();
        IsOver = true;
        Begin((int)Tempo.End, () => IsClosed = true, new PublicData
        {
            RefereeData = new RefereeData(Referee.Verdict!.Winner),
            LsStageRecord = Referee.Story.Chapters,
        });
        foreach (var seat in Seats)
            Move(seat, (VoiceChannel.Public, 0));
        foreach (var seat in Seats.Where(seat => players[seat.Index].IsComputer))
            plan.Count(players[seat.Index], Outcome(seat));
        foreach (var seat in Seats.Where(seat => !players[seat.Index].IsComputer))
        {
            // who was sent away has been paid, if at all, and only hears how it ended
            var pay = seat.Gone ? new MatchPay(0, 0, 0, lostPoints.GetValueOrDefault(seat)) : plan.Pay(players[seat.Index], Outcome(seat));

            // a window that is about to leave would take this for read, and one that is closed may not open in time; who has left alive knows what that costs
            if (seat.Cause != DeathCause.Suicidal && (seat.WentHome || !StreamOf(seat).IsHeard))
                plan.Write(players[seat.Index], new LateReward(Id, seat.Result == WinningStatus.Winner, (int)seat.Role, (int)Referee.Verdict!.Winner, pay));
            if (seat.Gone || !seat.WentHome)
                Herald.Tell(seat, Reward(seat, pay));
        }
    }

    private PlayerMatchReward Reward(Seat seat, MatchPay pay) =>
        new(Id, seat.Result == WinningStatus.Winner, pay.Experience, pay.Gold, Trophy: pay.RankPointChange, RankPoint: pay.Trophy,
            seat.Role, Referee.Verdict?.Winner ?? GangCode.None, seat.Gang, Mode)
        {
            LsNewbieSkin = pay.Clothes,
            DictEventReward = pay.EventMoney,
        };

    private MatchOutcome Outcome(Seat seat) =>
        new(Id, Mode, seat.Result == WinningStatus.Winner, seat.Result == WinningStatus.Draw, seat.Alive,
            Alone: seat.Result == WinningStatus.Winner && Seats.Count(other => other.Result == WinningStatus.Winner) == 1,
            (int)seat.Role, (int)seat.Gang, Time)
        {
            Winner = (int)(Referee.Verdict?.Winner ?? GangCode.None),
            IsUnopposed = plan.Cards.Select(static card => RoleRule.Of(card).Gang).Distinct().Count() == 1,
            Left = seat.Gone,
            WentHome = seat.WentHome,
            Others = [.. Seats.Where(other => other != seat).Select(other => other.PlayerId)],
            Deeds = DeedsOf(seat),
        };

    private Dictionary<string, int> DeedsOf(Seat seat)
    {
        var all = new Dictionary<string, int>(seat.Deeds);
        var won = seat.Result == WinningStatus.Winner;
        Add("Survive", seat is { Alive: true, Gone: false });
        Add("WinDead", won && !seat.Alive);
        Add("WinAsLover", won && seat.Gang == GangCode.Cupid);
        Add("DieFirst", !seat.Alive && !seat.Gone && Seats.Where(other => !other.Alive).Min(other => (other.DiedAt, other.DiedIn)) == (seat.DiedAt, seat.DiedIn));
        return all;

        void Add(string deed, bool isDone)
        {
            if (isDone)
                all[deed] = 1;
        }
    }
}
