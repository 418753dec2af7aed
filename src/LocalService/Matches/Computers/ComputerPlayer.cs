namespace Duskhollow.LocalService;

/// <summary>
/// A player without a person behind it. It hears only its own seat's packets, and does what it does through the same
/// door as people. Each one is a character of the village, with moods, habits and mistakes.
/// </summary>
internal sealed partial class ComputerPlayer
{
    private readonly Match match;
    private readonly Seat seat;
    private readonly Regular self;
    private readonly Random chance;
    private readonly Mind mind;
    private readonly HashSet<int> muted = [];
    private readonly HashSet<int> pack = [];
    private readonly HashSet<int> bombs = [];
    private readonly HashSet<int> left = [];
    private readonly Dictionary<int, int> shownRoles = [];
    private Stage stage = Stage.Waiting;
    private int night = 1;
    private double stageSeconds;
    private RoleCode role = RoleCode.Unknown;
    private GangCode gang = GangCode.Unknown;
    private AbilityCode abilityByDay = AbilityCode.None;
    private AbilityCode abilityAtNight = AbilityCode.None;
    private IReadOnlyList<RoleCode> deck = [];
    private int contract = -1;
    private int bombHolder = -1;
    private int prisoner = -1;
    private int minVotes = 1;
    private bool mist;
    private bool gone;

    public ComputerPlayer(Match match, Seat seat, Regular self, Random chance)
    {
        (this.match, this.seat, this.self, this.chance) = (match, seat, self, chance);
        mind = new Mind(seat.Index, match.Players.Count, chance);
        namedToday = new int[match.Players.Count];
        match.StreamOf(seat).Sent += packet => Hear(packet.Packet);
    }

    /// <summary>Gives the seat to a person: from now on this one does nothing more.</summary>
    public void Retire() => gone = true;

    private bool IsAlive => mind.Alive[seat.Index];

    private bool IsVillage => gang == GangCode.Villager;

    private bool IsKiller => RoleRule.Kills(gang);

    /// <summary>Leaves much to chance, so that a beginner on another team has a chance, too.</summary>
    private bool IsGentle => match.BeginnersGang is { } beginners && beginners != gang;

    /// <summary>How much of his game an enemy of the village leaves to chance.</summary>
    private double Carelessness => IsGentle ? 0.4 : IsVillage ? 0 : Math.Max(0, -match.Whim);

    private void Hear(object packet)
    {
        if (gone)
            return;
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
                bombs.Clear();
                bombs.UnionWith(data.LsPlayerData.Where(row => row[2] == (int)AbilityCode.BomberPlaceBomb).Select(row => row[1]));
                break;
            case VampireData data:
                foreach (var row in data.LsPlayerData)
                    mind.Befriend(row[1]);
                break;
            case ReaperData data:
                foreach (var row in data.LsPlayerData)
                    mind.Befriend(row[1]);
                break;
            case SeerTrueSignData look:
                mind.Learn(look.SeatIndex, look.TargetRole);
                findings.Add(new Remark(Topic.Found, look.SeatIndex, look.TargetRole));
                break;
            case SeerTrueSenseData look:
                mind.Set(look.SeatIndex, look.TargetSense == 0 ? 15 : 75);
                findings.Add(new Remark(look.TargetSense == 0 ? Topic.Trusts : Topic.Suspects, look.SeatIndex));
                break;
            case DetectiveInvestigateData look:
                mind.Compare(look.SeatIndex1, look.SeatIndex2, look.IsSameSide);
                findings.Add(new Remark(look.IsSameSide ? Topic.SameSide : Topic.OtherSides, look.SeatIndex1) { Other = look.SeatIndex2 });
                break;
            case InspectorInvestigateData look:
                mind.Compare(look.SeatIndex1, look.SeatIndex2, look.IsSameSide);
                break;
            case BeastTamerCastData sniff:
                foreach (var neighbour in sniff.LsAdjacentSeatIndex)
                    mind.Suspect(neighbour, sniff.IsAdjacentToZazovuda ? 20 : -30);
                findings.Add(new Remark(sniff.IsAdjacentToZazovuda ? Topic.SmellsPack : Topic.SmellsNothing));
                break;
            case SantaClausData gift:
                mind.Learn(gift.SourceSeatIndex, RoleCode.SantaClaus);
                break;
            case StageEvent { LocalizeKey: "SERVER_MESSAGE_ZAZOVUDA_ILLUSION_CAST_SKILL" } spell:
                mist = spell.DictLocalizeKeyValue["sourceRoleCode"] is RoleCode.ZazovudaMist && role != RoleCode.ZazovudaMist;
                break;
            case InGameChatMessageData line when line.SeatIdx != seat.Index:
                Listen(line);
                break;
        }
    }

    /// <summary>Love changes whom one wins with: the other lover and Cupid, and nobody else any more.</summary>
    private void HearLove(IReadOnlyList<Row> circle)
    {
        var begins = circle.Any(row => row.GetValueOrDefault(3) == (int)AbilityCode.CupidLoveCharm);
        for (var other = 0; other < match.Seats.Count; other++)
            mind.Befriend(other, begins ? circle.Any(row => row[1] == other) : pack.Contains(other) && pack.Contains(seat.Index));
    }

    private void Hear(PublicData data)
    {
        mind.Deck = deck = data.GameDeckData?.LsRole ?? deck;
        minVotes = data.VotingData?.MinVotesToHang ?? minVotes;
        bombHolder = data.BlasterBombData?.BlasterBombHolderSeatIndex ?? bombHolder;
        if (data.TimeData is { Stage: Stage.EndVoting } && stage != Stage.EndVoting)
        {
            // the same news takes the votes off the board
            mind.Remember();
        }

        foreach (var row in data.LsPlayerData ?? [])
            HearPublic(row[PublicKey.SeatIndex], row);
        foreach (var (index, marks) in data.DictPublicInfected ?? [])
        {
            var other = int.Parse(index, null);
            if (marks.Contains(AbilityCode.SilencerCurse) || marks.Contains(AbilityCode.ZazovudaAnestheticInject))
                muted.Add(other);
            else
                muted.Remove(other);
        }

        if (data.BlasterBombData is not null && bombHolder == seat.Index)
            After(3, 8, PassBomb);
        if (data.TimeData is { } time && time.Stage != stage)
        {
            (stage, night, stageSeconds) = (time.Stage, time.NightCount, time.StageDuration / 1000.0);
            BeginStage();
        }
    }

    private void HearPublic(int other, Row row)
    {
        if (row.TryGetValue(PublicKey.VillagerVotingIndex, out var vote) && !mist)
            mind.HearVote(other, vote);
        if (stage == Stage.Voting && row.GetValueOrDefault(PublicKey.VillagerVotedCount) is var votes && votes >= Math.Max(2, minVotes - 1))
        {
            if (other == seat.Index)
                After(0.2, 0.8, Defend);
            else if (votes >= minVotes)
                After(1, 3, () => GiveUp(other, 0.4));
        }

        if (row.TryGetValue(PublicKey.IsAlive, out var alive) && mind.Alive[other] != (alive == 1))
        {
            mind.Alive[other] = alive == 1;
            if (alive == 1)
            {
                mind.Bury(other, RoleCode.Unknown);
                returned = other;

                // whose card everybody has seen has nothing to hide any more
                if (other == seat.Index && shownRoles.TryGetValue(other, out var card))
                    claimed = (RoleCode)card;
            }
            else
            {
                var cause = (DeathCause)row.GetValueOrDefault(PublicKey.DeadCause, (int)DeathCause.Unknown);
                if (cause is DeathCause.Suicidal or DeathCause.Root)
                    left.Add(other);
                lost.Add((other, cause, (RoleCode)row.GetValueOrDefault(PublicKey.RolePublic, shownRoles.GetValueOrDefault(other, (int)RoleCode.Unknown))));
                if (other == seat.Index)
                    After(2, 6, () => Speak(Occasion.Dead));
                else if (IsAlive && stage is Stage.Day or Stage.Voting && !left.Contains(other) && Happens(1.5 / mind.Others.Count()))
                    After(0.5, 2, () => Speak(Occasion.DeathByDay, new Remark(Topic.SmallTalk, other)));
                else if (!IsAlive && !match.Players[other].IsComputer && Happens(1.5 / mind.Alive.Count(lives => !lives)))
                    After(3, 8, () => Speak(Occasion.ConsolesDead, urgent: true));
            }
        }

        // who has shown his role while alive dies without showing it again
        var hasShown = shownRoles.TryGetValue(other, out var shown) && row.GetValueOrDefault(PublicKey.IsAlive, 1) == 0;
        if (row.TryGetValue(PublicKey.RolePublic, out var now))
            (hasShown, shown, shownRoles[other]) = (true, now, now);
        if (hasShown)
        {
            mind.Learn(other, (RoleCode)shown);
            if (!mind.Alive[other])
            {
                mind.Bury(other, (RoleCode)row.GetValueOrDefault(PublicKey.RoleOriginalPublic, shown));
                mind.Weigh(other, (RoleCode)shown);
            }
        }
    }

    private void Hear(PrivateData data)
    {
        if (data.PlayerData is not { } row)
            return;
        role = (RoleCode)row.GetValueOrDefault(PrivateKey.RoleNow, (int)role);
        mind.Learn(seat.Index, role);
        gang = (GangCode)row.GetValueOrDefault(PrivateKey.GangNow, (int)gang);
        abilityByDay = (AbilityCode)row.GetValueOrDefault(PrivateKey.AbilityDay, (int)abilityByDay);
        abilityAtNight = (AbilityCode)row.GetValueOrDefault(PrivateKey.AbilityNight, (int)abilityAtNight);
        contract = row.GetValueOrDefault(PrivateKey.PermanentAbilityTarget1, contract);
        if (row.GetValueOrDefault(PrivateKey.InfectingAbility) == (int)AbilityCode.JailerJail)
            prisoner = row[PrivateKey.InfectingTarget];
    }

    private void HearPack(Row row)
    {
        var other = row[1];
        if (row.TryGetValue(4, out var packRole))
        {
            pack.Add(other);
            mind.Learn(other, (RoleCode)packRole);
            if (gang == GangCode.Zazovuda)
                mind.Befriend(other);
        }

        if (row.GetValueOrDefault(2, -1) is >= 0 and var prey)
        {
            packVotes[other] = prey;
            if (other != seat.Index)
                proposal = prey;
            if (!match.Players[other].IsComputer)
            {
                After(0.6, 1.4, () =>
                {
                    Join(prey);
                    match.Pass(seat);
                });
            }
        }
    }

    private void BeginStage()
    {
        switch (stage)
        {
            case Stage.Night:
                Array.Fill(mind.Votes, -1);
                (proposal, spoken, mist) = (-1, -1, false);
                BeginNight();
                break;
            case Stage.Day:
                prisoner = -1;
                mind.Wake();
                BeginDay();
                break;
            case Stage.Voting:
                BeginVoting();
                break;
            case Stage.EndVoting:
                After(1, 4, RemarkOnVote);
                break;
            case Stage.End:
                After(2, 15, Celebrate);
                break;
        }
    }

    /// <summary>Does something after a while, if the player is still in the match by then. A short stage leaves less time.</summary>
    private void After(double least, double most, Action what)
    {
        var seconds = (least + (chance.NextDouble() * (most - least))) * match.Tempo.Thinking;
        match.Agenda.In(seconds, () =>
        {
            if (!gone)
                what();
        });
    }

    private bool Happens(double likelihood) => chance.NextDouble() < likelihood;

    private T Any<T>(IReadOnlyList<T> of) => of[chance.Next(of.Count)];
}
