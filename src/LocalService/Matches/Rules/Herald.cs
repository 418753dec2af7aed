/*
 * Compares the state of the match with what each player was last sent and puts the differences
 * into that player's stream. For public and private rows, a fill method writes the current values
 * into a scratch row, and Changes compares it with the remembered row, updates that and returns
 * the cells to send. Comparing thus also marks values as told, so a result that isn't sent is lost
 * to the player. Pack votes, bombs, holds and introductions are not remembered and go out on each
 * call. Viewers are found by seat index, so the referee's seats must stand in index order.
 */
namespace Duskhollow.LocalService;

/// <summary>
/// Tells the players what they may know, each in a stream of his own. It remembers what everybody has been
/// shown, and sends only what has changed since.
/// </summary>
internal sealed class Herald(Referee referee)
{
    /// <summary>
    /// Marks a cell that has no value for this player. Changes may store it in a remembered row but
    /// doesn't send it, so no real value may equal it.
    /// </summary>
    private const int Untold = int.MinValue;

    private readonly Viewer[] viewers = [.. referee.Seats.Select(seat => new Viewer(seat, referee.Seats.Count))];
    private int toldBombHolder = -1;

    /// <summary>What one player has been shown so far.</summary>
    private sealed class Viewer
    {
        public Viewer(Seat seat, int seats)
        {
            Seat = seat;
            // The defaults count as already told. A seat whose vote is still -1 causes no packet
            // at first, while a vote for seat 3 differs from -1 and is sent.
            Public = [.. Enumerable.Range(0, seats).Select(_ => NewRow(PublicKey.Count, (PublicKey.VillagerVotingIndex, -1), (PublicKey.VillagerVotedCount, 0)))];
            Marks = new long[seats];
            // These starting values match what FillPrivate gives for a player who has done nothing
            // yet: an unused defence gives 1 - 0 = 1, equal to the default, and isn't sent.
            Private = NewRow(PrivateKey.Count,
                (PrivateKey.ArmorManScarCount, 0), (PrivateKey.SantaClausLastSendIteration, -1), (PrivateKey.SantaClausTotalGiftSent, 0),
                (PrivateKey.LastNightPrimaryAbilityTarget, -1), (PrivateKey.CastedAbilityToNight, (int)AbilityCode.None),
                (PrivateKey.AbilityNightSecond, (int)AbilityCode.None), (PrivateKey.PermanentTargetDayCount, -1), (PrivateKey.AugurStarCount, 0),
                (PrivateKey.LawyerRemainChance, 1), (PrivateKey.BlasterBombRemainingTurn, -1), (PrivateKey.PersistentAbilityTarget1, -1));
        }

        public Seat Seat { get; }

        /// <summary>
        /// First index is the seat looked at, second the PublicKey. Each viewer has his own copy,
        /// because what he has dug up differs from what others know.
        /// </summary>
        public int[][] Public { get; }

        /// <summary>
        /// One set of bits for each seat looked at, with the ability's number as the bit, as Mark
        /// builds it.
        /// </summary>
        public long[] Marks { get; }

        public int[] Private { get; }

        public long OwnMarks { get; set; }

        public PlayerStream Stream { get; } = new();

        private static int[] NewRow(int length, params (int Key, int Value)[] defaults)
        {
            var row = new int[length];
            Array.Fill(row, Untold);
            foreach (var (key, value) in defaults)
                row[key] = value;
            return row;
        }
    }

    public PlayerStream StreamOf(Seat seat) => viewers[seat.Index].Stream;

    /// <summary>
    /// Sends as it is and records nothing. A caller that puts a remembered cell into such a packet
    /// must update the viewer's row itself, as ShowChannel does.
    /// </summary>
    public void Tell(Seat seat, object packet) => viewers[seat.Index].Stream.Send(packet);

    public void TellAll(object packet)
    {
        foreach (var viewer in viewers)
            viewer.Stream.Send(packet);
    }

    /// <summary>Tells everybody what has changed, together with <paramref name="more"/>. Without any change nobody hears anything.</summary>
    public void ShowPublic(PublicData? more = null)
    {
        // A bomb that goes off must disappear together with whom it kills, or the clients don't see it fly.
        var bomb = toldBombHolder == referee.BombHolder || referee.WavesToCome > 0 ? null : new BlasterBombData(referee.BombHolder);
        // While the bomb is held back, the old holder stays remembered, so the change remains due.
        // If the holder goes from 4 to -1 with one wave to come, nothing is said of it now; the
        // first call after the waves are taken still sees 4 against -1 and sends it.
        toldBombHolder = bomb?.BlasterBombHolderSeatIndex ?? toldBombHolder;
        foreach (var viewer in viewers)
            ShowPublic(viewer, (more ?? new PublicData()) with { BlasterBombData = bomb });
    }

    private void ShowPublic(Viewer viewer, PublicData data)
    {
        var rows = new List<Row>();
        var marks = new Dictionary<string, AbilityCode[]>();
        Span<int> now = stackalloc int[PublicKey.Count];
        foreach (var seat in referee.Seats)
        {
            // The buffer is shared by the seats in this loop. Without the refill, a living seat
            // would inherit the cause of death or the role of the seat before it.
            now.Fill(Untold);
            FillPublic(now, viewer.Seat, seat);
            if (Changes(viewer.Public[seat.Index], now) is { } row)
            {
                // Set after the comparison, since FillPublic leaves this cell out. The index tells
                // whose row it is, but alone is no reason to send one.
                row[PublicKey.SeatIndex] = seat.Index;
                rows.Add(row);
            }

            var codes = PublicMarks(viewer.Seat, seat);
            if (codes != viewer.Marks[seat.Index])
            {
                viewer.Marks[seat.Index] = codes;
                // The whole current set goes out, not the difference, so losing the last mark
                // sends an empty array.
                marks[seat.Index.ToString(System.Globalization.CultureInfo.InvariantCulture)] = Codes(codes);
            }
        }

        // Empty collections must become null: records compare lists by reference, so an empty list
        // would differ from a blank PublicData and send a packet without news.
        data = data with { LsPlayerData = rows.Count > 0 ? rows : null, DictPublicInfected = marks.Count > 0 ? marks : null };
        if (data != new PublicData())
            viewer.Stream.Send(data);
    }

    private void FillPublic(Span<int> row, Seat viewer, Seat seat)
    {
        var over = referee.Stage == Stage.End;
        row[PublicKey.PeerId] = seat.PeerId;
        row[PublicKey.IsOnline] = seat.Online ? 1 : 0;
        row[PublicKey.VillagerVotingIndex] = seat.Vote;
        row[PublicKey.VillagerVotedCount] = referee.VotesFor(seat.Index);
        // Follows DeathTold and not Alive, so a player who has died in a wave not yet announced
        // still appears alive, and the cells below stay untold.
        row[PublicKey.IsAlive] = seat.DeathTold ? 0 : 1;
        if (seat.DeathTold)
        {
            row[PublicKey.DeadCause] = (int)seat.Cause;
            row[PublicKey.DeadAtIteration] = seat.DiedAt;
            row[PublicKey.DeadStage] = (int)seat.DiedIn;
            if (!seat.RoleBuried)
            {
                row[PublicKey.RolePublic] = (int)seat.Role;
                if (seat.FirstRole != seat.Role)
                    row[PublicKey.RoleOriginalPublic] = (int)seat.FirstRole;
            }
        }

        // Comes after the check for buried roles and overrides it: the end of the match, talk or
        // the viewer's own digging shows a role that is otherwise kept secret.
        if (over || seat.RoleShown || seat.TalkedAbout || viewer.Dug.Contains(seat.Index))
            row[PublicKey.RolePublic] = (int)seat.Role;
        if (over || (seat.DeathTold && seat.Gone))
            row[PublicKey.IsWinner] = (int)seat.Result;
        if (over)
        {
            row[PublicKey.RoleOriginalPublic] = (int)seat.FirstRole;
            row[PublicKey.ArmorManScarCount] = seat.Scars;
        }
    }

    private static long PublicMarks(Seat viewer, Seat seat) =>
        Mark(seat.Silenced, AbilityCode.SilencerCurse) | Mark(seat.Injected, AbilityCode.ZazovudaAnestheticInject)
        | Mark(seat.TalkedAbout, AbilityCode.TalkerChooseTarget) | Mark(viewer.Dug.Contains(seat.Index), AbilityCode.GraveDiggerDig);

    /// <summary>Tells a player what has changed for him alone. Marks can be repeated: the client reads them again after a stage has begun.</summary>
    public void ShowPrivate(Seat seat, bool repeatMarks = false)
    {
        var viewer = viewers[seat.Index];
        Span<int> now = stackalloc int[PrivateKey.Count];
        now.Fill(Untold);
        FillPrivate(now, seat);
        // FillPrivate doesn't know the channel. Copying the remembered one keeps Changes from
        // overwriting it with Untold, after which ShowChannel would send the same channel again.
        now[PrivateKey.VoiceChannel] = viewer.Private[PrivateKey.VoiceChannel];
        var row = Changes(viewer.Private, now);

        var marks = Mark(seat.JailedBy >= 0, AbilityCode.JailerJail)
            | Mark(seat.VisitedBy >= 0, AbilityCode.MoonLadyInvite)
            | Mark(seat.Robbed, AbilityCode.PermanentDisableAbility);
        // A repeat needs at least one mark, but a change down to none is also told, as an empty
        // array.
        var tellMarks = marks != viewer.OwnMarks || (repeatMarks && marks != 0);
        viewer.OwnMarks = marks;
        if (row is not null || tellMarks)
            viewer.Stream.Send(new PrivateData { PlayerData = row, LsInfected = tellMarks ? Codes(marks) : null });
    }

    public void ShowPrivateToAll()
    {
        foreach (var seat in referee.Seats)
            ShowPrivate(seat);
    }

    private void FillPrivate(Span<int> row, Seat seat)
    {
        row[PrivateKey.RoleNow] = (int)seat.Role;
        row[PrivateKey.GangNow] = (int)seat.Gang;
        row[PrivateKey.AbilityDay] = (int)referee.DayAbility(seat);
        row[PrivateKey.AbilityNight] = (int)referee.NightAbility(seat);
        row[PrivateKey.ArmorManScarCount] = seat.Role == RoleCode.ArmorMan ? seat.Scars : 0;
        row[PrivateKey.SantaClausLastSendIteration] = seat.LastGiftDay;
        row[PrivateKey.SantaClausTotalGiftSent] = seat.TimesUsed(AbilityCode.SantaClausSendGift);
        row[PrivateKey.LastNightPrimaryAbilityTarget] = seat.LastTarget;
        row[PrivateKey.CastedAbilityToNight] = (int)(seat.Aims.ContainsKey(AbilityCode.BomberTriggerBomb) ? AbilityCode.BomberTriggerBomb : AbilityCode.None);
        row[PrivateKey.AbilityNightSecond] = (int)(seat.Role == RoleCode.Bomber ? AbilityCode.BomberTriggerBomb : AbilityCode.None);
        row[PrivateKey.PermanentTargetDayCount] = seat.RobsOnDay;
        row[PrivateKey.AugurStarCount] = seat.Stars;
        row[PrivateKey.LawyerRemainChance] = 1 - seat.TimesUsed(AbilityCode.LawyerDefend);
        row[PrivateKey.BlasterBombRemainingTurn] = seat.BombTurns;
        // The hunter's aim comes before the talker's, and -1 stands for neither, so an aim that is
        // taken back is sent as a change.
        row[PrivateKey.PersistentAbilityTarget1] = (seat.AimOf(AbilityCode.HunterChooseTarget) ?? seat.AimOf(AbilityCode.TalkerChooseTarget))?.Target1 ?? -1;
        // The "or" belongs to the pattern, so both roles need a bound seat. Otherwise the cell
        // stays untold and nothing is sent for it.
        if (seat.BoundTo >= 0 && seat.Role is RoleCode.Clone or RoleCode.HeadHunter)
            row[PrivateKey.PermanentAbilityTarget1] = seat.BoundTo;
        // Counts down from two: 2 before the first bite, 1 after it, then 0. Other roles leave the
        // cell untold, as with the bullets below.
        if (seat.Role == RoleCode.Vampire)
            row[PrivateKey.VampireRemainBite] = 2 - seat.TimesUsed(AbilityCode.VampireConvert);
        if (seat.Role == RoleCode.Gunner)
            row[PrivateKey.GunnerRemainBullet] = 2 - seat.TimesUsed(AbilityCode.GunnerShoot);
    }

    /// <summary>Moves a player to the channel of the stage.</summary>
    public void ShowChannel(Seat seat, VoiceChannel channel)
    {
        var told = viewers[seat.Index].Private;
        if (told[PrivateKey.VoiceChannel] != (int)channel)
        {
            told[PrivateKey.VoiceChannel] = (int)channel;
            Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.VoiceChannel] = (int)channel } });
        }
    }

    /// <summary>Shows those who hold somebody tonight, or have cursed him, whom it concerns.</summary>
    public void ShowHold(Seat seat)
    {
        // The first arm that fits wins: a prisoner goes before a guest, and a guest before a
        // curse. With none of them the target is -1 and nothing is sent.
        var (ability, target) = seat switch
        {
            { Prisoner: >= 0 } => (AbilityCode.JailerJail, seat.Prisoner),
            { Guest: >= 0 } => (AbilityCode.MoonLadyInvite, seat.Guest),
            _ => (AbilityCode.ZazovudaShamanCurse, seat.AimOf(AbilityCode.ZazovudaShamanCurse)?.Target1 ?? -1),
        };
        if (target >= 0)
            Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.InfectingAbility] = (int)ability, [PrivateKey.InfectingTarget] = target } });
    }

    /// <summary>Marks the target of the Zazovuda's revenge again, which the client forgets overnight.</summary>
    public void ShowRevenge(Seat seat)
    {
        if (seat.Alive && seat.AimOf(AbilityCode.ZazovudaRevengeChooseTarget) is { } aim)
            Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.AbilityTarget1] = aim.Target1 } });
    }

    /// <summary>The first private packet: the channel together with the role.</summary>
    public void ShowRole(Seat seat)
    {
        // Must run before ShowPrivate and ShowChannel for this seat; they would mark the role or
        // the channel as told, and it would be missing here.
        var told = viewers[seat.Index].Private;
        Span<int> now = stackalloc int[PrivateKey.Count];
        now.Fill(Untold);
        FillPrivate(now, seat);
        now[PrivateKey.VoiceChannel] = (int)VoiceChannel.Public;
        Tell(seat, new PrivateData { PlayerData = Changes(told, now) });
    }

    /// <summary>Shows the pack and the little girl how the pack votes, for the seats that are concerned.</summary>
    public void ShowPackVotes(IEnumerable<int> seats)
    {
        // Drops -1 and repeats, so [3, -1, 3] becomes [3]. What is left is used as an index into
        // the seats.
        int[] changed = [.. seats.Where(seat => seat >= 0).Distinct()];
        foreach (var seat in referee.Seats)
        {
            if (seat.InPack)
                Tell(seat, new ZazovudaData
                {
                    LsPlayerData = [.. changed.Select(each => TeamRow.OfPackVote(each, referee.Seats[each].PackVote, referee.PackVotesFor(each)))],
                });
            else if (seat is { Role: RoleCode.LittleGirl, Alive: true } && !seat.IsBlocked)
                Tell(seat, new LittleGirlData([.. changed.Select(each => TeamRow.OfVotes(each, referee.PackVotesFor(each)))]));
        }
    }

    /// <summary>Shows the bomber where his bombs lie.</summary>
    public void ShowBombs()
    {
        // Sends a row for each living seat, bombed or not, so that a bomb that is gone shows as
        // well.
        foreach (var bomber in referee.Living.Where(seat => seat.Role == RoleCode.Bomber))
            Tell(bomber, new BomberData([.. referee.Living.Select(seat => TeamRow.OfBomb(seat.Index, seat.Bombed))]));
    }

    /// <summary>Those who know each other from the start, or from now on, learn each other's roles.</summary>
    public void Introduce(Seat seat, bool toOthers = true)
    {
        if (seat.InPack)
            Meet(seat, toOthers, other => other.InPack, rows => new ZazovudaData { LsPlayerData = rows }, each => TeamRow.OfPack(each.Index, each.Role));
        // Goes by the gang of the role, whereas the vampires below go by the seat's present gang.
        // That lets in those who were turned; they are shown with the bite's mark and without
        // their role.
        if (RoleRule.Of(seat.Role).Gang == GangCode.Reaper)
            Meet(seat, toOthers, other => RoleRule.Of(other.Role).Gang == GangCode.Reaper, rows => new ReaperData(rows), each => TeamRow.Of(each.Index, each.Role));
        if (seat.Gang == GangCode.Vampire)
        {
            Meet(seat, toOthers, other => other.Gang == GangCode.Vampire, rows => new VampireData(rows), each => each.Role == RoleCode.Vampire
                ? TeamRow.Of(each.Index, each.Role)
                : TeamRow.Of(each.Index, mark: AbilityCode.VampireConvert));
        }
    }

    private void Meet(Seat newcomer, bool toOthers, Func<Seat, bool> belongs, Func<IReadOnlyList<Row>, object> packet, Func<Seat, Row> row)
    {
        Seat[] others = [.. referee.Seats.Where(seat => seat != newcomer && belongs(seat))];
        // If seat 5 joins 2 and 7, it gets rows 5, 2 and 7, while 2 and 7 get just row 5, and that
        // only with toOthers.
        Tell(newcomer, packet([.. others.Prepend(newcomer).Select(row)]));
        foreach (var other in toOthers ? others : [])
            Tell(other, packet([row(newcomer)]));
    }

    private static Row? Changes(int[] told, ReadOnlySpan<int> now)
    {
        Row? row = null;
        for (var key = 0; key < told.Length; key++)
        {
            if (now[key] != told[key])
            {
                told[key] = now[key];
                // A value that falls back to Untold is recorded but not sent. When a player comes
                // back, his cause of death is forgotten this way, so dying again of the same cause
                // is told anew.
                if (now[key] != Untold)
                    (row ??= [])[key] = now[key];
            }
        }

        return row;
    }

    /// <summary>
    /// A long has 64 bits and the shift wraps around beyond that, so ability numbers must lie
    /// between 0 and 63, or two would share a bit.
    /// </summary>
    private static long Mark(bool marked, AbilityCode ability) => marked ? 1L << (int)ability : 0;

    private static AbilityCode[] Codes(long marks) => [.. Enum.GetValues<AbilityCode>().Where(code => (marks & (1L << (int)code)) != 0)];
}
