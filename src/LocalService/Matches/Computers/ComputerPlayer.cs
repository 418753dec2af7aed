/*
 * Turns the packets sent to one seat into a computer player's beliefs and actions. Hear sorts each
 * packet by type: facts go into the Situation that the helpers share, chat goes to the listener,
 * and public rows are read for votes, deaths and shown roles. When a public packet brings a new
 * stage, BeginStage runs after its rows are taken in and sets the helpers to work for the night,
 * the day or the vote. Many actions are scheduled with a delay through my.After and read the
 * shared state only when they run. After Retire, incoming packets are ignored.
 */
namespace Duskhollow.LocalService;

/// <summary>
/// A player without a person behind it. It hears only its own seat's packets, and does what it does through the same
/// door as people. Each one is a character of the village, with moods, habits and mistakes. Here he takes in what he is
/// told, and stirs the side of him that it concerns.
/// </summary>
internal sealed class ComputerPlayer
{
    private readonly Situation my;
    private readonly Voter voter;
    private readonly Turns turns;
    private readonly Tongue tongue;
    private readonly Cover cover;
    private readonly Powers powers;
    private readonly Hunt hunt;
    private readonly Listener listener;
    private readonly Speaker speaker;
    /// <summary>
    /// Last role each seat has shown in public. It fills in for a row that reports a death without
    /// a role, and the entry stays when the player returns to life.
    /// </summary>
    private readonly Dictionary<int, int> shownRoles = [];
    private int minVotes = 1;
    /// <summary>
    /// While set, votes in public rows are skipped, so neither the mind nor ExplainVote hears of
    /// them. Nightfall clears it.
    /// </summary>
    private bool mist;

    public ComputerPlayer(Match match, Seat seat, Regular character, Random chance)
    {
        // The helpers are built in order of need: each takes only those made before it. All get
        // this same Situation, so a fact written here is seen by the others at once.
        my = new Situation(match, seat, character, chance);
        voter = new Voter(my);
        turns = new Turns(my);
        tongue = new Tongue(my, voter, turns);
        cover = new Cover(my, voter, turns, tongue);
        powers = new Powers(my, voter);
        hunt = new Hunt(my, powers, turns, tongue);
        var gestures = new Gestures(my);
        listener = new Listener(my, voter, turns, tongue, cover, hunt, gestures);
        speaker = new Speaker(my, voter, turns, tongue, cover, listener, gestures);
        // Subscribed last, so that no packet is heard before the helpers exist.
        match.StreamOf(seat).Sent += packet => Hear(packet.Packet);
    }

    /// <summary>He has come with friends, who are on his side.</summary>
    public void ComeWith(IEnumerable<Seat> friends)
    {
        foreach (var friend in friends)
            my.Mind.ComeWith(friend.Index);
    }

    /// <summary>Gives the seat to a person: from now on this one does nothing more.</summary>
    public void Retire() => my.IsGone = true;

    private void Hear(object packet)
    {
        // Retire leaves the subscription in place, so this check is what keeps a replaced player
        // from reacting to packets.
        if (my.IsGone)
            return;
        if (packet is InGameChatMessageData word)
            turns.Hear(word);
        // The first matching case wins, which matters for chat: lines from other seats go to the
        // listener, so the accusation case after it sees only this player's own lines.
        switch (packet)
        {
            case PublicData data:
                Hear(data);
                break;
            case PrivateData data:
                Hear(data);
                break;
            case ZazovudaData { LsPlayerData: { } rows }:
                foreach (var row in rows)
                    HearPack(row);
                break;
            case CupidData data:
                HearLove(data.LsPlayerData);
                break;
            case BomberData data:
                // The rows hold the full list, so the old set is dropped first. Only rows whose
                // ability is placing a bomb count, and row[1] is the seat.
                my.Bombs.Clear();
                my.Bombs.UnionWith(data.LsPlayerData.Where(row => row[2] == (int)AbilityCode.BomberPlaceBomb).Select(row => row[1]));
                break;
            case VampireData data:
                foreach (var row in data.LsPlayerData)
                    my.Mind.Befriend(row[1]);
                break;
            case ReaperData data:
                foreach (var row in data.LsPlayerData)
                    my.Mind.Befriend(row[1]);
                break;
            case SeerTrueSignData look:
                my.Mind.Learn(look.SeatIndex, look.TargetRole);
                my.Note(new Remark(Topic.Found, look.SeatIndex, look.TargetRole));
                break;
            case SeerTrueSenseData look:
                my.Mind.Set(look.SeatIndex, look.TargetSense == 0 ? 15 : 75);

                // a good aura belongs to the village alone, this player's own side
                if (look.TargetSense == 0)
                    my.Mind.Compare(my.Seat.Index, look.SeatIndex, same: true);
                my.Note(new Remark(look.TargetSense == 0 ? Topic.Trusts : Topic.Suspects, look.SeatIndex));
                break;
            case DetectiveInvestigateData look:
                my.Mind.Compare(look.SeatIndex1, look.SeatIndex2, look.IsSameSide);
                my.Note(new Remark(look.IsSameSide ? Topic.SameSide : Topic.OtherSides, look.SeatIndex1) { Other = look.SeatIndex2 });
                break;
            case InspectorInvestigateData look:
                my.Mind.Compare(look.SeatIndex1, look.SeatIndex2, look.IsSameSide);
                break;
            case BeastTamerCastData sniff:
                foreach (var neighbour in sniff.LsAdjacentSeatIndex)
                    my.Mind.Suspect(neighbour, sniff.IsAdjacentToZazovuda ? 20 : -30);
                my.Note(new Remark(sniff.IsAdjacentToZazovuda ? Topic.SmellsPack : Topic.SmellsNothing));
                break;
            case StageEvent { LocalizeKey: "SERVER_MESSAGE_PROTECTION_WORKED" or "SERVER_MESSAGE_POTION_WORKED" } guard:
                // Without a named seat in the message, the rescued one is taken to be whomever
                // this player chose.
                my.Rescued = guard.DictLocalizeKeyValue.TryGetValue("targetSeatIndex", out var ward) ? (int)ward : my.Chosen;
                my.Mind.HearRescue(my.Seat.Index, my.Rescued);
                break;
            case SantaClausData gift:
                my.Mind.Learn(gift.SourceSeatIndex, RoleCode.SantaClaus);
                break;
            case StageEvent { LocalizeKey: "SERVER_MESSAGE_ZAZOVUDA_ILLUSION_CAST_SKILL" } spell:
                mist = spell.DictLocalizeKeyValue["sourceRoleCode"] is RoleCode.ZazovudaMist && my.Role != RoleCode.ZazovudaMist;
                break;
            case InGameChatMessageData line when line.SeatIdx != my.Seat.Index:
                Listen(line);
                break;
            case InGameChatMessageData { Meaning.IsAccusation: true }
                when my.Role is RoleCode.Hunter or RoleCode.Talker && my.Stage is Stage.Day or Stage.Voting:
                my.After(0, 0.5, () => powers.UseAbility(my.AbilityByDay));
                break;
        }
    }

    /// <summary>Hears a line. An error over it is told, and the other players at the table hear the line all the same.</summary>
    private void Listen(InGameChatMessageData line)
    {
        try
        {
            listener.Listen(line);
        }
        catch (Exception error)
        {
            my.Match.Complain($"{my.Seat} was confused by a line at {my.Stage} {my.Night}: {error}");
        }
    }

    /// <summary>Love changes whom one wins with: the other lover and Cupid, and nobody else any more.</summary>
    private void HearLove(IReadOnlyList<Row> circle)
    {
        // A charm row means love begins: exactly the seats in the circle become friends and the
        // others cease to be, even fellows of the pack. Without one, an empty list included,
        // friendship falls back to the pack, and only if this player belongs to it. So with a
        // circle of seats 2 and 5, a pack fellow at 7 is dropped, and comes back when the charm is
        // gone.
        var begins = circle.Any(row => row.GetValueOrDefault(3) == (int)AbilityCode.CupidLoveCharm);
        for (var other = 0; other < my.Match.Seats.Count; other++)
            my.Mind.Befriend(other, begins ? circle.Any(row => row[1] == other) : my.Pack.Contains(other) && my.Pack.Contains(my.Seat.Index));
    }

    private void Hear(PublicData data)
    {
        // Packets may carry only part of the news. What is missing keeps its former value, here
        // and in the lines below.
        my.Mind.Deck = my.Deck = data.GameDeckData?.LsRole ?? my.Deck;
        minVotes = data.VotingData?.MinVotesToHang ?? minVotes;
        my.BombHolder = data.BlasterBombData?.BlasterBombHolderSeatIndex ?? my.BombHolder;
        if (data.TimeData is { Stage: Stage.EndVoting } && my.Stage != Stage.EndVoting)
        {
            // the rows that come with this news clear the votes
            my.Mind.Remember();
        }

        foreach (var row in data.LsPlayerData ?? [])
            HearPublic(row[PublicKey.SeatIndex], row);
        foreach (var (index, marks) in data.DictPublicInfected ?? [])
        {
            // Seats come as text keys. Only seats listed in the packet change; the others stay
            // muted or not, as they were.
            var other = int.Parse(index, null);
            if (marks.Contains(AbilityCode.SilencerCurse) || marks.Contains(AbilityCode.ZazovudaAnestheticInject))
                my.Muted.Add(other);
            else
                my.Muted.Remove(other);
        }

        if (data.BlasterBombData is not null && my.BombHolder == my.Seat.Index)
            my.After(3, 8, powers.PassBomb);
        // This comes last on purpose: the rows above are judged by the old stage, and BeginStage
        // already knows the deaths that came with the new one. A packet that repeats the current
        // stage starts nothing. The duration is in milliseconds, so 30000 becomes 30 seconds.
        if (data.TimeData is { } time && time.Stage != my.Stage)
        {
            (my.Stage, my.Night, my.StageSeconds) = (time.Stage, time.NightCount, time.StageDuration / 1000.0);
            BeginStage();
        }
    }

    private void HearPublic(int other, Row row)
    {
        if (row.TryGetValue(PublicKey.VillagerVotingIndex, out var vote) && !mist)
        {
            // Read before HearVote, since ExplainVote needs the earlier vote as well as the new
            // one.
            var before = my.Mind.Votes[other];
            my.Mind.HearVote(other, vote);
            if (other == my.Seat.Index)
                speaker.ExplainVote(vote, before);
        }

        // if he spoke one vote earlier, the village would win too often
        if (my.Stage == Stage.Voting && row.GetValueOrDefault(PublicKey.VillagerVotedCount) >= Math.Max(2, minVotes))
        {
            // The threshold is at least 2: a minimum of 1 still waits for two votes, a minimum of
            // 4 waits for four. Then the threatened player defends himself, a Seer may vouch for
            // him, and the others consider giving him up.
            if (other == my.Seat.Index)
                my.After(0.2, 0.8, () => turns.Take(Cue.Answer, cover.Defend));
            else if (my.Role == RoleCode.Seer)
                my.After(0.5, 2, () => turns.Take(Cue.Answer, () => cover.Vouch(other)));
            else
                my.After(1, 3, () => voter.GiveUp(other, 0.4));
        }

        // Only a change of state counts, so rows that repeat a known death do not add it to Lost
        // again.
        if (row.TryGetValue(PublicKey.IsAlive, out var alive) && my.Mind.Alive[other] != (alive == 1))
        {
            my.Mind.Alive[other] = alive == 1;
            if (alive == 1)
            {
                my.Mind.Bury(other, RoleCode.Unknown);
                my.Returned = other;
            }
            else
            {
                var cause = (DeathCause)row.GetValueOrDefault(PublicKey.DeadCause, (int)DeathCause.Unknown);
                // Those put in Left are not mourned below, so this has to come before the choice
                // of who speaks.
                if (cause is DeathCause.Suicidal or DeathCause.Root)
                    my.Left.Add(other);
                // The role comes from this row, else from what he showed earlier, else it is
                // Unknown.
                my.Lost.Add((
                    other,
                    cause,
                    (RoleCode)row.GetValueOrDefault(PublicKey.RolePublic, shownRoles.GetValueOrDefault(other, (int)RoleCode.Unknown))));
                // The chances are shared out so that not everybody speaks at once: with ten others
                // each mourns at 1.5 / 10 = 0.15. Among the dead, only a person is greeted, and
                // the newcomer is already counted, so with three dead the chance is 0.5.
                if (other == my.Seat.Index)
                    my.After(5, 10, () => turns.Take(Cue.Soon, speaker.TakeLeave));
                else if (my.IsAlive
                    && my.Stage is Stage.Day or Stage.Voting
                    && !my.Left.Contains(other)
                    && other != my.Struck
                    && cause is not (DeathCause.DieForLover or DeathCause.DieForCouple)
                    && my.Happens(1.5 / my.Mind.Others.Count()))
                    my.After(0.5, 2, () => speaker.Mourn(other));
                else if (!my.IsAlive && !my.Match.Players[other].IsComputer && my.Happens(1.5 / my.Mind.Alive.Count(lives => !lives)))
                    my.After(5, 10, () => turns.Take(Cue.Answer, () =>
                        my.Stage != Stage.End && tongue.Speak(my.Happens(0.6) ? Occasion.WelcomesDead : Occasion.ConsolesDead)));
            }
        }

        // who has shown his role while alive dies without showing it again
        var hasShown = shownRoles.TryGetValue(other, out var shown) && row.GetValueOrDefault(PublicKey.IsAlive, 1) == 0;
        // A role in this row overrides the one remembered and is kept for later rows.
        if (row.TryGetValue(PublicKey.RolePublic, out var now))
            (hasShown, shown, shownRoles[other]) = (true, now, now);
        // Only the latest entry in Lost is looked at, and it must be this very player, bitten and
        // with no role shown.
        if (!hasShown && my.Lost is [.., (var lost, DeathCause.ZazovudasBite, _)] && lost == other && !my.Mind.Alive[other])
            my.Mind.MournBitten(other);
        if (hasShown)
        {
            my.Mind.Learn(other, (RoleCode)shown);
            my.Mind.Shown[other] = (RoleCode)shown;
            if (!my.Mind.Alive[other])
            {
                // Bury prefers the original role if the row has one, while Weigh judges by the
                // role shown. Both depend on Alive having been updated above.
                my.Mind.Bury(other, (RoleCode)row.GetValueOrDefault(PublicKey.RoleOriginalPublic, shown));
                my.Mind.Weigh(other, (RoleCode)shown);
            }
        }
    }

    private void Hear(PrivateData data)
    {
        if (data.PlayerData is not { } row)
            return;
        my.Role = (RoleCode)row.GetValueOrDefault(PrivateKey.RoleNow, (int)my.Role);
        my.Mind.Learn(my.Seat.Index, my.Role);
        my.Gang = (GangCode)row.GetValueOrDefault(PrivateKey.GangNow, (int)my.Gang);
        my.AbilityByDay = (AbilityCode)row.GetValueOrDefault(PrivateKey.AbilityDay, (int)my.AbilityByDay);
        my.AbilityAtNight = (AbilityCode)row.GetValueOrDefault(PrivateKey.AbilityNight, (int)my.AbilityAtNight);
        my.Contract = row.GetValueOrDefault(PrivateKey.PermanentAbilityTarget1, my.Contract);
        if (row.GetValueOrDefault(PrivateKey.InfectingAbility) == (int)AbilityCode.JailerJail)
            my.Prisoner = row[PrivateKey.InfectingTarget];
    }

    private void HearPack(Row row)
    {
        var other = row[1];
        // Any row with a role makes its seat part of the pack, but friendship also needs this
        // player's own gang to be Zazovuda at that moment, as set by private data.
        if (row.TryGetValue(4, out var packRole))
        {
            my.Pack.Add(other);
            my.Mind.Learn(other, (RoleCode)packRole);
            if (my.Gang == GangCode.Zazovuda)
                my.Mind.Befriend(other);
        }

        // A missing or negative target means no vote; seat 0 is a valid one.
        if (row.GetValueOrDefault(2, -1) is >= 0 and var prey)
            hunt.HearVote(other, prey);
    }

    private void BeginStage()
    {
        switch (my.Stage)
        {
            case Stage.Night:
                Array.Fill(my.Mind.Votes, -1);
                mist = false;
                BeginNight();
                break;
            case Stage.Day:
                my.Prisoner = -1;
                // Lost grows in order, so entries beyond LostByNightfall are the night's deaths.
                // With 3 at nightfall and a fourth who was not bitten, the night was not quiet,
                // yet MayHaveTurned becomes true. Once true, it stays so here.
                my.Mind.WasQuiet = my.Lost.Count == my.LostByNightfall;
                my.Mind.MayHaveTurned |= !my.Lost.Skip(my.LostByNightfall).Any(death => death.Cause == DeathCause.ZazovudasBite);
                my.Mind.Wake();
                BeginDay();
                break;
            case Stage.Voting:
                if (my.IsAlive && !my.Muted.Contains(my.Seat.Index))
                {
                    voter.BeginVoting();
                    // A harmful wish formed during the day is carried out now. BeginDay clears the
                    // wish each morning.
                    if (my.Wish.Harms)
                        powers.UseAbility(my.AbilityByDay);
                    speaker.CallForVotes();
                }

                break;
            case Stage.EndVoting:
                my.After(1, 4, speaker.RemarkOnVote);
                break;
            case Stage.End:
                my.After(2, 15, speaker.Celebrate);
                break;
        }
    }

    private void BeginNight()
    {
        hunt.BeginNight();
        speaker.TalkAtNight();
        if (!my.IsAlive)
            return;
        // A blocked player passes at once, but one of the pack goes on, since he still has prey to
        // choose.
        if (my.Seat.IsBlocked && !my.Pack.Contains(my.Seat.Index))
        {
            my.Match.Pass(my.Seat);
            return;
        }

        // The pack agrees early, so that a person among them hears what the others want.
        var hunts = my.Pack.Contains(my.Seat.Index);
        my.After(hunts ? 2 : 3, hunts ? 7 : 12, () =>
        {
            // Checked again because he may have died, or the night ended, during the delay.
            if (my.IsAlive && my.Stage == Stage.Night)
            {
                powers.UseAbility(my.AbilityAtNight);
                if (my.Role == RoleCode.Bomber)
                    powers.TriggerBombs();
                if (hunts)
                {
                    hunt.ChoosePrey();
                    // When the hunt waits for a person, no pass is scheduled here. Otherwise it
                    // follows some seconds after the choice, and the return below skips the
                    // immediate pass that the others make.
                    if (!hunt.WaitsForPerson)
                        my.After(2, 6, () => my.Match.Pass(my.Seat));
                    return;
                }
            }

            my.Match.Pass(my.Seat);
        });
    }

    private void BeginDay()
    {
        // Cleared for the dead as well, and before anything is planned, so that yesterday's wish
        // cannot carry over into this day's vote.
        my.Wish = (-1, false);
        if (my.IsAlive)
        {
            voter.FeelOut();
            my.After(3, 15, () => powers.UseAbility(my.AbilityByDay));
            tongue.BeginDay();
            cover.BeginDay();
            listener.BeginDay();
            speaker.PlanDay();
        }
    }
}
