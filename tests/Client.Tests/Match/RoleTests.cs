/*
 * Drives a staged match of eight seats through the real panel and checks what the client asks of
 * the server and what its buttons and messages say. The constructor seats the player, sets up a
 * wolf and a dead player, and writes down in one list the casts and votes that are requested. A
 * test then gives the player a role with Become, sends whatever server data it needs, begins a
 * stage, and taps buttons and seats. Become comes before a test's own changes to the ability
 * codes, since it overwrites them. xUnit builds a new instance for each test case, so the list
 * starts empty.
 */
using static Duskhollow.Ability.Code;
using static Duskhollow.RealtimeServerPortal;
using static Duskhollow.RoleCode;
using Code = Duskhollow.Ability.Code;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What each of the 47 roles finds on the ability panel, at whom it can aim, and what its taps ask of the server.</summary>
public sealed class RoleTests : IDisposable
{
    /// <summary>
    /// Seats count from 0 here and in the requests, while captions count from 1: choosing seat 2
    /// makes the button read "Chosen: 3".
    /// </summary>
    private const int Wolf = 5;
    private const int Dead = 6;

    /// <summary>By night, by day and in the vote: what the panel shows, the seats that take taps, and what is asked when the first two of them are tapped.
    /// The player sits on seat 0, a known wolf on 5, and 6 is dead.</summary>
    private const string Table = """
        Zazovuda: choose 12347: bite 1, bite 2 | rest | rest
        Killer: choose 123457: KillerStab 1, KillerStab 2 | rest | rest
        Fool: rest | rest | rest
        Seer: choose 123457: SeerTrueSign 1, SeerTrueSign 2 | rest | rest
        AuraSeer: choose 123457: AuraSeerTrueSense 1, AuraSeerTrueSense 2 | rest | rest
        Hunter: choose 123457: HunterChooseTarget 1, HunterChooseTarget 2 | offer 123457: HunterChooseTarget 1 | offer 123457: HunterChooseTarget 1
        Bodyguard: choose 123457: BodyguardProtect 1, BodyguardProtect 2 | rest | rest
        Jailer: cast: JailerShoot 1 | offer 123457: JailerJail 1 | offer 123457: JailerJail 1
        Mayor: rest | cast: MayorAppear 0 | cast: MayorAppear 0
        Cursed: - | - | -
        Medium: choose 6: MediumRevival 6 | rest | rest
        MoonLady: rest | offer 123457: MoonLadyInvite 1 | offer 123457: MoonLadyInvite 1
        ZazovudaShaman: choose 12347: bite 1, bite 2 | offer 123457: ZazovudaShamanCurse 1 | offer 123457: ZazovudaShamanCurse 1
        Priest: rest | offer 123457: PriestThrowHolyWater 1 | offer 123457: PriestThrowHolyWater 1
        Villager: - | - | -
        ZazovudaRevenge: choose 12347: bite 1, bite 2 | offer 123457: ZazovudaRevengeChooseTarget 1 | offer 123457: ZazovudaRevengeChooseTarget 1
        Detective: choose 123457: DetectiveCheckSameSide 1 2 | rest | rest
        Witch: offer 123457: WitchRevival 1, WitchRevival 2 | offer 123457: WitchKill 1 | offer 123457: WitchKill 1
        Silencer: choose 123457: SilencerCurse 1, SilencerCurse 2 | rest | rest
        Gunner: rest | offer 123457: GunnerShoot 1 | offer 123457: GunnerShoot 1
        Cupid: choose 0123457: CupidLoveCharm 0 1 | used | used
        ZazovudaSeer: choose 12347: SeerTrueSign 1, SeerTrueSign 2 | rest | rest
        Clone: choose 123457: CloneRole 1, CloneRole 2 | used | used
        HeadHunter: rest | rest | rest
        Augur: choose 123457: AugurPredict 1, AugurPredict 2 | rest | rest
        ZazovudaLeader: choose 12347: bite 1, bite 2 | rest | rest
        Vampire: choose 123457: VampireConvert 1, VampireConvert 2 | rest | rest
        ArmorMan: rest | rest | rest
        GraveDigger: rest | offer 6: GraveDiggerDig 6 | offer 6: GraveDiggerDig 6
        SantaClaus: rest | offer 1234567: SantaClausSendGift 1 | offer 1234567: SantaClausSendGift 1
        ZazovudaIllusion: choose 12347: bite 1, bite 2 | offer: ZazovudaIllusionCast | offer: ZazovudaIllusionCast
        ZazovudaAssassin: choose 12347: bite 1, bite 2 | offer 12347: ZazovudaAssassinGambleKill 1 Seer | offer 12347: ZazovudaAssassinGambleKill 1 Seer
        LittleGirl: rest | rest | rest
        Protector: choose 0123457: ProtectorProtect 0, ProtectorProtect 1 | rest | rest
        Bomber: cast 123457: BomberPlaceBomb 1, BomberPlaceBomb 1 2 | rest | rest
        ZazovudaAnesthetic: switch 12347: ZazovudaAnestheticInject 1, ZazovudaAnestheticInject 2 | rest | rest
        Angel: choose 123457: AngelProtect 1, AngelProtect 2 | offer 123457: AngelKill 1 | offer 123457: AngelKill 1
        IdentityRobber: rest | rest | rest
        BlackReaper: choose 123457: ReaperKill 1, ReaperKill 2 | rest | rest
        WhiteReaper: choose 123457: ReaperKill 1, ReaperKill 2 | rest | rest
        Lawyer: rest | offer 123457: LawyerDefend 1 | rest
        ZazovudaMist: choose 12347: bite 1, bite 2 | offer: ZazovudaMistCast | rest
        Blaster: offer 123457: BlasterPlantBomb 1, BlasterPlantBomb 2 | rest | rest
        Talker: choose 123457: TalkerChooseTarget 1, TalkerChooseTarget 2 | offer 123457: TalkerChooseTarget 1 | offer 123457: TalkerChooseTarget 1
        ZazovudaInfected: choose 12347: bite 1, bite 2 | rest | rest
        BeastTamer: rest | cast: BeastTamerCast | rest
        Inspector: choose 0123457: InspectorCheckSameSide 0 1 | rest | rest
        """;

    /// <summary>
    /// Name is the middle of the object's name, as in "_btnHintAbilityNoVoice", and Word is what
    /// the table calls it. If several show at once, their words are joined by "+" in this order,
    /// and Play then presses none of them.
    /// </summary>
    private static readonly (string Name, string Word)[] buttons =
    [
        ("HintAbility", "rest"), ("ActiveTargetAbility", "offer"), ("CancelTargetAbility", "choose"), ("UseAbilityImmediately", "cast"), ("UsedAbility", "used"), ("SwitchAbility", "switch"),
    ];

    private readonly StagedMatch match = new(8);
    /// <summary>
    /// Requests as text, in the order in which they were raised. Only Play empties it; the other
    /// tests compare all that has gathered since the start.
    /// </summary>
    private readonly List<string> asked = [];

    public RoleTests()
    {
        match.Seat();
        match.Send(EventName.UPDATE_ZAZOVUDA_DATA, new ZazovudaData { lsPlayerData = [new() { [PlayerZazovuda.SeatIndex] = Wolf, [PlayerZazovuda.RoleNow] = (int)Zazovuda }] });
        Die(Dead);
        // The assassin has to name a role along with a seat. Seer is the guess the table expects,
        // in "ZazovudaAssassinGambleKill 1 Seer".
        match.Match.LsZazovudaAssassinChoose.Add(Seer);
        var wishes = InGameEventManager.Instance;
        // Fields holding -1 are left out. A cast at seats 1 and 2 reads "DetectiveCheckSameSide 1
        // 2", and one that takes a choice back is the bare name, such as "ProtectorProtect".
        wishes.CastAbilityRequest += cast => asked.Add($"{(Code)cast.ability}{Seat(cast.targetIndex1)}{Seat(cast.targetIndex2)}{(cast.targetRoleCode == -1 ? "" : " " + (RoleCode)cast.targetRoleCode)}");
        // Votes keep their -1, so a vote taken back reads "bite -1".
        wishes.ZazovudaVoteRequest += seat => asked.Add($"bite {seat}");

        static string Seat(int seat) => seat == -1 ? "" : $" {seat}";
    }

    /// <summary>
    /// Plays all roles but Unknown through three stages of one and the same match. Nothing is
    /// rebuilt in between: Become overwrites the last role's codes and Play resets what a choice
    /// leaves behind. The whole table is compared as one string, so a failure points to the first
    /// character that differs.
    /// </summary>
    [Fact]
    public void Every_role_finds_its_buttons_and_targets()
    {
        var lines = new List<string>();
        foreach (var role in Enum.GetValues<RoleCode>().Where(static role => role != Unknown))
        {
            Become(role);
            lines.Add($"{role}: {Play(TimeSystem.Stage.Night)} | {Play(TimeSystem.Stage.Day)} | {Play(TimeSystem.Stage.Voting)}");
        }

        Assert.Equal(Table, string.Join('\n', lines));
    }

    /// <summary>
    /// Holds the answer back until the choice is reported late, then gives it. A null answer means
    /// the server took the choice, and any text is a refusal.
    /// </summary>
    [Theory]
    [InlineData(null, "late, settled, counts")]
    [InlineData("no vote", "late, settled, taken back")]
    public void A_choice_counts_only_when_the_server_has_taken_it(string? refusal, string told)
    {
        var (answer, heard) = (new TaskCompletionSource<string?>(), new List<string>());
        GameWorld.Instance.matchChoices.OfAbility.Follow(answer.Task, () => heard.Add("taken back"), isLate => heard.Add(isLate ? "late" : "settled"), isLate => heard.Add(isLate ? "counts" : "counts at once"));
        // The answer may only come after this wait. Given earlier, it could arrive in time, and
        // "late" would be missing from the list.
        match.Bed.Until(() => heard.Count > 0, "it is late");
        answer.SetResult(refusal);
        // The third entry is the verdict, "counts" or "taken back"; "settled" comes before it in
        // both cases.
        match.Bed.Until(() => heard.Count > 2, "the answer is told");
        Assert.Equal(told, string.Join(", ", heard));
    }

    /// <summary>
    /// The table has these three choosing at night because Play uses night 3 unless told otherwise.
    /// On night 1 the same codes have to leave only the hint button, with no seat ready and nothing
    /// asked.
    /// </summary>
    [Theory]
    [InlineData(Hunter)]
    [InlineData(Silencer)]
    [InlineData(Inspector)]
    public void Some_rest_in_the_first_night(RoleCode role)
    {
        Become(role);
        Assert.Equal("rest", Play(TimeSystem.Stage.Night, night: 1));
    }

    [Fact]
    public void The_last_wolf_bites_two_and_can_think_again()
    {
        Become(ZazovudaLeader);
        // While another wolf lives, the leader's taps are ordinary votes, as the table shows. With
        // seat 5 dead before the night begins, they become his own kill.
        Die(Wolf);
        match.Begin(TimeSystem.Stage.Night, night: 3);
        // Two seats are held at most. Taps on 1 and 2 fill them, 3 pushes out the older one and
        // leaves 2 and 3, a second tap on 2 leaves 3, and a second tap on 3 leaves nobody, which
        // is sent as the bare name.
        foreach (var seat in new[] { 1, 2, 3, 2, 3 })
            Tap(seat);
        Assert.Equal(["ZazovudaLeaderKill 1", "ZazovudaLeaderKill 1 2", "ZazovudaLeaderKill 2 3", "ZazovudaLeaderKill 3", "ZazovudaLeaderKill"], asked);
    }

    /// <summary>
    /// Nothing is tapped on a seat here: both votes are known only from server data, as after a
    /// reconnect. The client must show the first as the player's own, and must be able to withdraw
    /// the second.
    /// </summary>
    [Fact]
    public void Whoever_comes_back_knows_his_votes_and_can_take_them_back()
    {
        Become(Zazovuda);
        match.Begin(TimeSystem.Stage.Voting);
        // Seat 2 has one vote and seat 0, the player, is the one who cast it. Together they call
        // for the player's own hand on seat 2 and not just anybody's.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsPlayerData =
            [
                new() { [PlayerPublic.SeatIndex] = 2, [PlayerPublic.VillagerVotedCount] = 1 },
                new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.VillagerVotingIndex] = 2 },
            ],
        });
        Assert.Equal(Constant.PATH_VOTE_HAND_MINE, match.Match.lsPlayerController[2]!.Object.Named("_imgVoteHand")!.Get<Image>()!.Sprite);
        match.Begin(TimeSystem.Stage.Night, night: 3);
        // The pack's vote for seat 3 arrives as data too, so the cancel button has something to
        // take back and "bite -1" is the only request.
        match.Send(EventName.UPDATE_ZAZOVUDA_DATA, new ZazovudaData { lsPlayerData = [new() { [PlayerZazovuda.SeatIndex] = 0, [PlayerZazovuda.ZazovudaVotingIndex] = 3 }] });
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        Assert.Equal(["bite -1"], asked);
    }

    [Fact]
    public void A_choice_is_made_once_changed_and_taken_back_but_not_the_same_as_last_night()
    {
        Become(Protector);
        // Seat 2 was protected last night and is refused tonight, which is why the tap on it below
        // leaves no trace in the list.
        match.Tell((PlayerPrivate.LastNightPrimaryAbilityTarget, 2));
        match.Begin(TimeSystem.Stage.Night, night: 3);

        // whoever has thought better of it chooses nobody
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        Tap(4);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        // The first tap on 1 is sent, the repeated one isn't, 2 is refused because of last night,
        // and 3 replaces 1. So four taps make two requests.
        foreach (var seat in new[] { 1, 1, 2, 3 })
            Tap(seat);
        // Taking back seat 3 sends the bare name and stops the aiming, so the tap on 4 that
        // follows asks for nothing.
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        Tap(4);
        Assert.Equal(["ProtectorProtect 1", "ProtectorProtect 3", "ProtectorProtect"], asked);
        match.Bed.Run(0.5);
        Assert.Equal("Protect a player", match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice")!.Get<Button>()!.Caption);
    }

    /// <summary>The first of two was never sent; a prediction can only be changed; a hunter has had his target since yesterday.</summary>
    [Theory]
    [InlineData(Detective, "DetectiveCheckSameSide 1 2", "Chosen: 2, 3")]
    [InlineData(Augur, "AugurPredict 1, AugurPredict 2", "Chosen: 3")]
    [InlineData(Hunter, "HunterChooseTarget, HunterChooseTarget 1, HunterChooseTarget 2", "Chosen: 3")]
    public void Second_thoughts_ask_only_for_what_can_be_had(RoleCode role, string asks, string button)
    {
        Become(role);
        if (role == Hunter)
            match.Tell((PlayerPrivate.PersistentAbilityTarget1, 3));
        // The hunter starts with seat 3 as his target from earlier, so he needs no tap on a seat
        // before he can take something back. The other two first tap seat 1.
        match.Begin(TimeSystem.Stage.Night, night: 3);
        if (role == Hunter)
            match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        else
            Tap(1);
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        if (role == Hunter)
        {
            // Plays the server's part: the bare request has gone out, and now the stored target is
            // cleared. Only then does the button go back to its first caption.
            match.Tell((PlayerPrivate.PersistentAbilityTarget1, -1));
            match.Bed.Run(0.5);
            Assert.Equal("Take aim", match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice")!.Get<Button>()!.Caption);
        }

        // For the augur the cancel button withdraws nothing and the aiming goes on, so his next
        // tap simply changes the prediction. The others have to press the button again before
        // seats take their taps.
        if (role != Augur)
        {
            match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
            Tap(1);
        }

        // For the detective this completes the pair 1 and 2, and only now is anything sent. The
        // hunter and the augur move from seat 1 to seat 2, and the button reads "Chosen: 3".
        Tap(2);
        Assert.Equal(asks, string.Join(", ", asked));
        match.Bed.Run(0.5);
        Assert.Contains(match.Bed.Game.Root.FindAll<Button>(), each => each.Object.Active && each.Caption == button);
        Assert.DoesNotContain(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value == "You have already used your ability.");
    }

    /// <summary>
    /// Seat 2 is the lover and is spared by all four. The plain wolf may now bite seat 5, a
    /// packmate the table doesn't offer him otherwise; the other three roles still can't.
    /// </summary>
    [Theory]
    [InlineData(Zazovuda, "bite 1, bite 5")]
    [InlineData(ZazovudaIllusion, "bite 1")]
    [InlineData(ZazovudaAssassin, "bite 1")]
    [InlineData(ZazovudaMist, "bite 1")]
    public void A_wolf_in_love_spares_the_lover_and_some_the_pack_as_well(RoleCode role, string bites)
    {
        Become(role);
        match.Begin(TimeSystem.Stage.Night);
        // Both lovers carry the charm, the player on 0 and the other on 2. It arrives during one
        // night and is tested in the next, after a day has passed.
        match.Send(EventName.UPDATE_CUPID_DATA, new CupidData
        {
            lsPlayerData = [.. new[] { 0, 2 }.Select(static seat => new Dictionary<PlayerCupid, int> { [PlayerCupid.SeatIndex] = seat, [PlayerCupid.InfectedAbility] = (int)CupidLoveCharm })],
        });
        match.Begin(TimeSystem.Stage.Day);
        match.Begin(TimeSystem.Stage.Night, night: 2);
        foreach (var seat in new[] { 1, 2, Wolf })
            TapSeat(seat);
        Assert.Equal(bites, string.Join(", ", asked));
    }

    /// <summary>
    /// Unlike the test before, no stage begins after the charm arrives. Seat 2 must stop being a
    /// target while the night is already running, and seat 1 must stay one.
    /// </summary>
    [Fact]
    public void A_wolf_who_falls_in_love_while_choosing_spares_the_lover_at_once()
    {
        Become(Zazovuda);
        match.Begin(TimeSystem.Stage.Night, night: 1);
        match.Send(EventName.UPDATE_CUPID_DATA, new CupidData
        {
            lsPlayerData = [.. new[] { 0, 2 }.Select(static seat => new Dictionary<PlayerCupid, int> { [PlayerCupid.SeatIndex] = seat, [PlayerCupid.InfectedAbility] = (int)CupidLoveCharm })],
        });
        Assert.Equal((true, false), (match.Match.GetSeat(1)!.Aiming.IsReady, match.Match.GetSeat(2)!.Aiming.IsReady));
    }

    /// <summary>
    /// A last target stored for the night before means the injection has to rest. The tap on the
    /// switch button changes nothing then, and both seats get votes.
    /// </summary>
    [Fact]
    public void After_an_injection_comes_a_night_with_the_pack()
    {
        Become(ZazovudaAnesthetic);
        match.Tell((PlayerPrivate.LastNightPrimaryAbilityTarget, 2));
        match.Begin(TimeSystem.Stage.Night, night: 3);
        Tap(1);
        match.Bed.Tap("_btnSwitchAbilityNoVoice");
        Tap(2);
        Assert.Equal(["bite 1", "bite 2"], asked);
    }

    [Fact]
    public void Whoever_gives_an_injection_instead_can_vote_for_the_same_player_again()
    {
        Become(ZazovudaAnesthetic);
        match.Begin(TimeSystem.Stage.Night, night: 3);
        // The injection is what taps mean at first, so the first switch leads to the pack's vote
        // and the second leads back. Going round twice shows that "bite 1" is sent again, and
        // isn't dropped as a repeat of the earlier vote.
        for (var time = 0; time < 2; time++)
        {
            match.Bed.Tap("_btnSwitchAbilityNoVoice");
            Tap(1);
            match.Bed.Tap("_btnSwitchAbilityNoVoice");
            Tap(2);
        }

        Assert.Equal(["bite 1", "ZazovudaAnestheticInject 2", "bite 1", "ZazovudaAnestheticInject 2"], asked);
    }

    /// <summary>
    /// The chosen seat dies within the same day. The button must forget it and offer the ability
    /// afresh, though no message from the server clears the choice.
    /// </summary>
    [Fact]
    public void Whoever_has_lost_the_one_he_chose_can_choose_anew()
    {
        Become(Jailer);
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        Tap(1);
        match.Bed.Run(0.5);
        // Read before the death, because the same button carries the other caption afterwards.
        var before = match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice")!.Get<Button>()!.Caption;
        Die(1);
        match.Bed.Run(0.5);
        Assert.Equal(("Chosen: 2", "Jail a player"), (before, match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice")!.Get<Button>()!.Caption));
    }

    /// <summary>
    /// With three bombs out there is room for one, so the tap on 7 replaces 5 and is sent as a
    /// single seat. With four out, taps ask for nothing. With none out, the table shows two seats
    /// going together, "BomberPlaceBomb 1 2".
    /// </summary>
    [Theory]
    [InlineData(3, "BomberPlaceBomb 5, BomberPlaceBomb 7")]
    [InlineData(4, "")]
    public void A_bomber_has_four_bombs_at_a_time(int hidden, string asks)
    {
        Become(Bomber);
        // The bombs lie on seats 1 up to hidden, which leaves 5 and 7 free in both cases.
        match.Send(EventName.UPDATE_BOMBER_DATA, new BomberData
        {
            lsPlayerData = [.. Enumerable.Range(1, hidden).Select(static seat => new Dictionary<PlayerBomber, int> { [PlayerBomber.SeatIndex] = seat, [PlayerBomber.InfectedAbility] = (int)BomberPlaceBomb })],
        });
        match.Begin(TimeSystem.Stage.Night, night: 3);
        Tap(5);
        Tap(7);
        Assert.Equal(asks, string.Join(", ", asked));
    }

    [Fact]
    public void A_bomber_sees_no_bombs_on_graves_and_is_asked_for_no_more_than_there_is_room_for()
    {
        Become(Bomber);
        match.Send(EventName.UPDATE_BOMBER_DATA, new BomberData
        {
            lsPlayerData = [.. new[] { 1, 2, 3 }.Select(static seat => new Dictionary<PlayerBomber, int> { [PlayerBomber.SeatIndex] = seat, [PlayerBomber.InfectedAbility] = (int)BomberPlaceBomb })],
        });
        match.Begin(TimeSystem.Stage.Night, night: 3);
        match.Bed.Run(0.5);
        // Three bombs are out and living players without one remain, so there is still something
        // to advise.
        Assert.NotEqual("", match.World.gameAbilityController.Advice);
        // Leaves alive only the player and seats 1 and 2, which both have a bomb already. Seat 3
        // dies with its bomb, so its mark must go too.
        foreach (var seat in match.Match.Seats().Where(static seat => !seat.isMine && seat.playerData.seatIdx is not (1 or 2)))
            Die(seat.playerData.seatIdx);
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Begin(TimeSystem.Stage.Night, night: 4);
        match.Bed.Run(0.5);
        // One of the four bombs is out of play, yet no living seat is left to take another, so the
        // panel must not ask for one.
        Assert.Equal("", match.World.gameAbilityController.Advice);
        Assert.Equal([1, 2], match.Match.Seats().Where(static seat => seat.Object.Named("_goBomberTarget")!.ActiveSelf).Select(static seat => seat.playerData.seatIdx));
    }

    /// <summary>
    /// The death falls at the end of the vote, when it isn't yet known whether the match goes on.
    /// The request for a new target has to wait for the next stage: night brings it, the end of the
    /// match doesn't.
    /// </summary>
    [Theory]
    [InlineData(TimeSystem.Stage.Night, true)]
    [InlineData(TimeSystem.Stage.End, false)]
    public void A_hunter_whose_target_was_voted_out_needs_a_new_one_only_if_the_match_goes_on(TimeSystem.Stage next, bool isAsked)
    {
        Become(Hunter);
        match.Begin(TimeSystem.Stage.EndVoting);
        match.Match.persistentTargetSeat = 2;
        Die(2);
        match.Bed.Run(1);
        // Checked before the next stage begins, since asking too early would pass the check after
        // it.
        Assert.False(IsAsked());
        match.Begin(next, night: 3);
        match.Bed.Run(0.5);
        Assert.Equal(isAsked, IsAsked());

        bool IsAsked() => match.Bed.Game.Root.FindAll<Text>().Any(static text => text.Value == Utilities.GetLocalize("PERSISTENT_TARGET_DEAD"));
    }

    /// <summary>
    /// A grave is worth digging only while its role is unknown. Seat 6 is dead with its role made
    /// public, so at first there is no target, and the hint says why.
    /// </summary>
    [Fact]
    public void Nobody_digs_for_what_everybody_knows()
    {
        Become(GraveDigger);
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = Dead, [PlayerPublic.RolePublic] = (int)Seer }] });
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Bed.Tap("_btnHintAbilityNoVoice");
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value.Contains("No grave holds a secret right now."));
        // Die sends no role, so this grave does hold a secret. The offer appears, the tap on 6
        // still asks for nothing, and 3 is dug.
        Die(3);
        match.Bed.Run(0.5);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        Tap(Dead);
        Tap(3);
        Assert.Equal(["GraveDiggerDig 3"], asked);
    }

    /// <summary>
    /// Nobody has been chosen yet, so the cancel button has no vote to take back and shows the hint
    /// for the pack's hunt instead.
    /// </summary>
    [Fact]
    public void A_wolf_who_only_hunts_tonight_is_told_how()
    {
        Become(ZazovudaAssassin);
        match.Begin(TimeSystem.Stage.Night, night: 1);
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value.Contains(Utilities.GetLocalize("HintAbilityNightZazovuda")));
    }

    /// <summary>
    /// A lost ability still leaves the vote with the pack, while a wolf in jail or invited
    /// elsewhere can't vote. The advice must agree: it is empty in just the cases where no votes
    /// are expected.
    /// </summary>
    [Theory]
    [InlineData(ZazovudaRevenge, PermanentDisableAbility, "bite 1, bite 2")]
    [InlineData(ZazovudaRevenge, JailerJail, "")]
    [InlineData(ZazovudaRevenge, MoonLadyInvite, "")]
    [InlineData(ZazovudaIllusion, JailerJail, "")]
    [InlineData(ZazovudaAnesthetic, MoonLadyInvite, "")]
    public void A_wolf_without_an_ability_hunts_unless_it_is_away(RoleCode role, Code infection, string votes)
    {
        Become(role);
        // The key is the player's own seat written as text, and the list holds what that seat is
        // under.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["0"] = [infection] } });
        match.Begin(TimeSystem.Stage.Night, night: 3);
        match.Bed.Run(0.5);
        Assert.Equal(votes == "", match.World.gameAbilityController.Advice == "");
        Tap(1);
        Tap(2);
        Assert.Equal(votes, string.Join(", ", asked));
    }

    /// <summary>
    /// A seer by day normally reads when his time comes. Once the ability is gone for good that
    /// would be a false promise, so the caption must say "Stolen", by day and also in the night
    /// that follows.
    /// </summary>
    [Fact]
    public void Whoever_was_robbed_waits_for_no_other_time()
    {
        Become(Seer);
        match.Begin(TimeSystem.Stage.Day, night: 2);
        Assert.Equal("Only at night", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
        match.Send(EventName.UPDATE_PRIVATE_DATA, new PrivateData { lsInfected = [PermanentDisableAbility] });
        Assert.Equal("Stolen", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
        match.Bed.Tap("_btnHintAbilityNoVoice");
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value == Utilities.GetLocalize("SERVER_MESSAGE_ROBBED"));
        match.Begin(TimeSystem.Stage.Night, night: 3);
        Assert.Equal("Stolen", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
    }

    /// <summary>
    /// The night ability is cleared only after day has begun, so the button has to turn from
    /// waiting for night to "Used up" without a change of stage.
    /// </summary>
    [Fact]
    public void A_blaster_whose_bomb_is_out_waits_for_no_other_night()
    {
        Become(Blaster);
        match.Tell((PlayerPrivate.AbilityNight, (int)BlasterPlantBomb));
        match.Begin(TimeSystem.Stage.Day, night: 2);
        match.Bed.Run(0.5);

        // it turns up a moment after daybreak
        match.Tell((PlayerPrivate.AbilityNight, (int)Code.None));
        match.Bed.Run(0.5);
        Assert.Equal("Used up", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
    }

    /// <summary>
    /// The hint tells a seer to wait for the night, which is wrong as soon as night begins. It has
    /// to go with the stage and not stay until it is closed.
    /// </summary>
    [Fact]
    public void What_the_hint_says_goes_with_its_stage()
    {
        Become(Seer);
        match.Begin(TimeSystem.Stage.Day, night: 2);
        match.Bed.Tap("_btnHintAbilityNoVoice");
        Assert.True(IsSaid());
        match.Begin(TimeSystem.Stage.Night, night: 3);
        match.Bed.Run(0.5);
        Assert.False(IsSaid());

        bool IsSaid() => match.Bed.Game.Root.FindAll<Text>().Any(static text => text.Value.Contains(Utilities.GetLocalize("AbilityOnlyUsePhaseNight")));
    }

    /// <summary>
    /// Seat 0 is the player himself. His hint must hold both the description of the role and the
    /// reason why he can't act.
    /// </summary>
    [Fact]
    public void The_dead_can_still_read_their_role()
    {
        Become(Seer);
        Die(0);
        match.Begin(TimeSystem.Stage.Day, night: 2);
        match.Bed.Tap("_btnHintAbilityNoVoice");
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text =>
            text.Value.Contains(Utilities.GetLocalize("SEER_ABILITY")) && text.Value.Contains(Utilities.GetLocalize("CantUseAbilityAfterDead")));
    }

    [Theory]
    [InlineData(Zazovuda)]
    [InlineData(ZazovudaSeer)]
    public void A_wolf_takes_the_vote_back_and_chooses_anew(RoleCode role)
    {
        Become(role);
        match.Begin(TimeSystem.Stage.Night, night: 3);
        // The seer among the wolves first spends his taps on his sign, as the table shows. With a
        // result delivered, the sign is done for the night, and the taps below are votes.
        if (role == ZazovudaSeer)
            match.Send(EventName.SEER_TRUE_SIGN_RESULT, new SeerTrueSignData { seatIndex = 1, targetRole = Villager });
        Tap(1);
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        Tap(1);
        // The second "bite 1" matters: a vote that was taken back must not count as already sent.
        Assert.Equal(["bite 1", "bite -1", "bite 1"], asked);
    }

    /// <summary>
    /// The question opens by itself in the first round and is closed with Escape. The second round
    /// finds it open again only because the hint button was tapped, which is what this proves.
    /// </summary>
    [Fact]
    public void A_question_that_was_closed_can_be_opened_again()
    {
        Become(IdentityRobber);
        match.Begin(TimeSystem.Stage.Night);
        for (var time = 0; time < 2; time++)
        {
            match.Bed.Until(() => match.Bed.Game.Root.Find<RobberChooseDayPopup>() is not null, "the robber is asked for the day");
            match.Bed.Press(Key.Escape);
            match.Bed.Until(() => match.Bed.Game.Root.Find<RobberChooseDayPopup>() is null, "the question is closed");
            match.Bed.Tap("_btnHintAbilityNoVoice");
        }
    }

    [Fact]
    public void Whoever_says_no_has_nothing_left_to_choose()
    {
        Become(ZazovudaIllusion);
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        match.Bed.Tap("cancelBtn");
        match.Bed.Run(0.5);
        // After a refusal the button stays, so the player can still change his mind, but the panel
        // no longer urges him to choose.
        Assert.Equal((true, ""), (match.Bed.Game.Shows("_btnActiveTargetAbilityNoVoice"), match.World.gameAbilityController.Advice));
        Assert.Empty(asked);

        // who keeps the bomb can vote all the same
        match.Begin(TimeSystem.Stage.Voting, night: 3);
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { blasterBombData = new BlasterBombData { blasterBombHolderSeatIndex = 0 } });
        match.Bed.Tap("_btnShowPassBombUI");
        // TapSeat and not Tap, because Tap would agree to a confirmation if one came up. Escape
        // leaves the passing of the bomb, and the next tap on a seat must be an ordinary vote
        // again.
        TapSeat(1);
        match.Bed.Press(Key.Escape);
        match.Bed.Run(0.5);
        TapSeat(2);
        Assert.Equal(2, match.Match.nbSeatVoteChoose);
    }

    /// <summary>
    /// By day and in the vote the witch has one potion, by night the other, each with its own code.
    /// Used during the vote, the poison names its target and says that it works only afterwards.
    /// </summary>
    [Fact]
    public void A_poison_that_waits_for_the_vote_says_so()
    {
        Become(Witch);
        match.Begin(TimeSystem.Stage.Voting, night: 3);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        Tap(1);
        Assert.Equal("After the vote: 2", match.Bed.Game.Root.Named("_btnActiveTargetAbilityNoVoice")!.Get<Button>()!.Caption);
        match.Begin(TimeSystem.Stage.EndVoting, night: 3);
        Assert.Equal("Not right now", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);

        // one potion is gone, and the other one isn't
        match.Tell((PlayerPrivate.AbilityNight, (int)None));
        match.Bed.Run(0.5);
        Assert.Equal("Not right now", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
        // Now the reverse: the night potion is back and the day one is gone, so the caption names
        // the poison alone. Only when both codes are None, in the next step, does the used button
        // appear.
        match.Tell((PlayerPrivate.AbilityNight, (int)WitchRevival), (PlayerPrivate.AbilityDay, (int)None));
        match.Bed.Run(0.5);
        Assert.Equal("Poison used up", match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption);
        match.Tell((PlayerPrivate.AbilityNight, (int)None));
        match.Bed.Run(0.5);
        Assert.Equal("Used up", match.Bed.Game.Root.Named("_btnUsedAbilityNoVoice")!.Get<Button>()!.Caption);
    }

    [Fact]
    public void By_day_a_choice_is_changed_only_on_purpose()
    {
        Become(Angel);
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        // The tap on 1 is sent and ends the aiming, so the tap on 2 does nothing. At night the
        // same second tap would have changed the choice.
        foreach (var seat in new[] { 1, 2 })
            Tap(seat);
        // Changing by day takes a press on the button first. Going in and leaving with Escape
        // sends nothing and keeps seat 1; going in again and tapping 3 sends "AngelKill 3".
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        match.Bed.Press(Key.Escape);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        Tap(3);
        match.Begin(TimeSystem.Stage.Voting, night: 3);
        // The choice made by day is still there in the vote. Pressing the button opens it for a
        // change, and the cancel button then takes it back with a bare "AngelKill".
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        match.Bed.Run(0.5);
        Assert.Equal("After the vote: 4", match.Bed.Game.Shown("_btnCancelTargetAbilityNoVoice")!.Get<Button>()!.Caption);
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");

        // whoever has chosen nobody yet only stops aiming
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        // While the player aims, the cancel button stands in place of this one, so its absence is
        // the sign of aiming.
        Assert.Null(match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice"));

        // the key that closes the menu leaves what lies behind it
        match.Bed.Tap("_btnSetting");
        match.Bed.Run(1);
        Assert.NotNull(match.Bed.Game.Shown("_tfSettingPanel"));
        match.Bed.Press(Key.Escape);
        match.Bed.Run(1);
        Assert.Null(match.Bed.Game.Shown("_tfSettingPanel"));
        // This tap works only if Escape closed the menu and left the aiming alone.
        match.Bed.Tap("_btnCancelTargetAbilityNoVoice");
        Assert.NotNull(match.Bed.Game.Shown("_btnActiveTargetAbilityNoVoice"));

        // so does a tap beside it, also on a seat
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        match.Bed.Tap("_btnSetting");
        match.Bed.Run(1);
        // The tap falls on a seat while the menu is open. It must close the menu and go no
        // further; otherwise "AngelKill 2" would turn up in the list below.
        TapSeat(2);
        match.Bed.Run(1);
        Assert.Null(match.Bed.Game.Shown("_tfSettingPanel"));
        Assert.Equal(["AngelKill 1", "AngelKill 3", "AngelKill"], asked);
    }

    /// <summary>
    /// The mark on seat 2 comes from the stored target, without a tap. Here it is the hunter who
    /// dies, and his mark must not outlive him.
    /// </summary>
    [Fact]
    public void Whom_the_hunter_aims_at_is_marked_until_one_of_them_dies()
    {
        Become(Hunter);
        match.Tell((PlayerPrivate.PersistentAbilityTarget1, 2));
        match.Begin(TimeSystem.Stage.Day, night: 3);
        Assert.True(IsMarked());
        Die(0);
        match.Begin(TimeSystem.Stage.Night, night: 4);
        Assert.False(IsMarked());

        bool IsMarked() => match.Match.lsPlayerController[2]!.Object.Named("_goTargetSelected")!.Active;
    }

    /// <summary>
    /// The question is opened by day and answered once the vote has begun, a stage in which the
    /// table has this role resting. The OK must be dropped and not sent late.
    /// </summary>
    [Fact]
    public void An_answer_that_comes_after_the_day_casts_nothing()
    {
        Become(ZazovudaMist);
        match.Begin(TimeSystem.Stage.Day, night: 3);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        match.Begin(TimeSystem.Stage.Voting, night: 3);
        match.Bed.Tap("okBtn");
        Assert.Empty(asked);
    }

    [Theory]
    [InlineData(Gunner, TimeSystem.Stage.Day, "UsedAbility", "Used up", "You have already used your ability.")]
    [InlineData(GraveDigger, TimeSystem.Stage.Day, "UsedAbility", "Used today", "You can't do this any more today.")]
    [InlineData(Lawyer, TimeSystem.Stage.Voting, "HintAbility", "Your role", "You can only do this before the vote begins.")]
    [InlineData(Blaster, TimeSystem.Stage.Day, "HintAbility", "Used up", "You have already used your ability.")]
    [InlineData(Medium, TimeSystem.Stage.Day, "HintAbility", "Used up", "You have already used your ability.")]
    [InlineData(BlackReaper, TimeSystem.Stage.Night, "UsedAbility", "Not your turn", "You can't strike tonight. The other reaper might.")]
    [InlineData(Bodyguard, TimeSystem.Stage.Night, "HintAbility", "In jail", "You are in jail tonight and can't use your ability.")]
    [InlineData(Jailer, TimeSystem.Stage.Night, "HintAbility", "Not right now", "Your jail is empty tonight.")]
    public void Whoever_can_do_nothing_now_reads_why(RoleCode role, TimeSystem.Stage stage, string button, string word, string why)
    {
        Become(role);
        // Clears both codes that Become has set, so each case shows what is said when neither
        // ability is at hand. The reason then has to come from the role, the stage and the
        // infection.
        match.Tell((PlayerPrivate.AbilityDay, (int)None), (PlayerPrivate.AbilityNight, (int)None));
        // Only the bodyguard is put in jail. The others get an empty list for their seat.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["0"] = role == Bodyguard ? [JailerJail] : [] } });
        match.Begin(stage, night: 3);
        match.Bed.Run(6);
        Assert.Equal(word, match.Bed.Game.Root.Named($"_btn{button}NoVoice")!.Get<Button>()!.Caption);
        match.Bed.Tap($"_btn{button}NoVoice");
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), text => text.Value.Contains(why));
    }

    /// <summary>Two shots or gifts a match, one a day.</summary>
    [Theory]
    [InlineData(Gunner, "By day, shoot a player. You have one bullet left.", "You have no bullets left.")]
    [InlineData(SantaClaus, "By day, send a gift to another player, dead or alive.", "By day, send a gift to another player, dead or alive.")]
    public void What_can_be_done_twice_is_counted_and_used_up_at_once(RoleCode role, string once, string twice)
    {
        // One use on day 2 closes only that day. Giving the code back for the next day, as the
        // server would, makes the night's hint speak of waiting again, and the second use on day 3
        // ends it for good.
        Become(role);
        Use(1, day: 2);
        // The parts of the tuple run from left to right: the button is tapped and read first, and
        // then the card is opened and closed.
        Assert.Equal(("You can't do this any more today.", once), (Tapped("UsedAbility"), OnCard()));
        match.Tell((PlayerPrivate.AbilityDay, (int)DayAbility(role)));
        match.Begin(TimeSystem.Stage.Night, night: 3);
        Assert.Equal("You can only use your ability by day.", Tapped("HintAbility"));

        Use(2, day: 3);
        Assert.Equal(("You have already used your ability.", twice), (Tapped("UsedAbility"), OnCard()));
        // After the last use the used button gives way to the hint button. It must go on saying
        // "Used up" through these stages and not promise another day.
        foreach (var stage in new[] { TimeSystem.Stage.EndVoting, TimeSystem.Stage.Night, TimeSystem.Stage.EndNight })
        {
            match.Begin(stage, night: 4);
            match.Bed.Run(0.5);
            Assert.Equal(("Used up", "You have already used your ability."), (match.Bed.Game.Root.Named("_btnHintAbilityNoVoice")!.Get<Button>()!.Caption, Tapped("HintAbility")));
        }

        void Use(int times, int day)
        {
            match.Begin(TimeSystem.Stage.Day, night: day);
            // Both counters go to both roles. After one use they stand at 1 gift sent and 1 bullet
            // left, after two at 2 and 0.
            match.Tell((PlayerPrivate.AbilityDay, (int)None), (PlayerPrivate.SantaClausTotalGiftSent, times), (PlayerPrivate.GunnerRemainBullet, 2 - times));
            match.Bed.Run(0.5);
        }

        string OnCard()
        {
            match.Bed.Tap("_btnRoleHelper");
            match.Bed.Run(1);
            // Read while the card is open. Closing it again leaves the panel free for the next
            // tap.
            var told = match.Bed.TextOf("txtOwnAbility");
            match.Bed.Press(Key.Escape);
            match.Bed.Run(1);
            return told;
        }

        string Tapped(string button)
        {
            // Gives an earlier message time to go, since Single below throws when two of the three
            // answers are on the screen, and also when none is.
            match.Bed.Run(7);
            match.Bed.Tap($"_btn{button}NoVoice");
            string[] answers = ["You can't do this any more today.", "You have already used your ability.", "You can only use your ability by day."];
            return answers.Single(answer => match.Bed.Game.Root.FindAll<Text>().Exists(text => text.Object.Active && text.Value.Contains(answer)));
        }
    }

    /// <summary>
    /// The second click must neither remove the bomb nor send it again, so exactly one request is
    /// expected. The click goes straight to the seat's box, without the agreeing that Tap adds.
    /// </summary>
    [Fact]
    public void A_double_click_on_a_seat_hides_a_bomb_there_and_leaves_it()
    {
        Become(Bomber);
        match.Begin(TimeSystem.Stage.Night, night: 3);
        match.Bed.Run(1);
        match.Bed.DoubleClick(match.Match.lsPlayerController[1]!.Box);
        match.Bed.Run(0.4);
        Assert.Equal(["BomberPlaceBomb 1"], asked);
    }

    /// <summary>
    /// The table leaves seat 0 out of the witch's targets. The tap must not just be ignored: it has
    /// to be answered with a message, and nothing may be sent.
    /// </summary>
    [Fact]
    public void Whoever_taps_himself_reads_that_he_cant_be_chosen()
    {
        Become(Witch);
        match.Begin(TimeSystem.Stage.Night, night: 2);
        match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        TapSeat(match.Match.playerControllerMine!.playerData.seatIdx);
        Assert.Contains(match.Bed.Game.Root.FindAll<Text>(), static text => text.Value == "You can't choose yourself.");
        Assert.Empty(asked);
    }

    public void Dispose() => match.Dispose();

    /// <summary>
    /// The code Become stores for the night. Roles left out get None, which doesn't keep wolves
    /// from voting: the shaman has no entry here and still bites in the table. A role added with a
    /// night ability needs an entry, or its tests would see it as used up or resting.
    /// </summary>
    private static Code NightAbility(RoleCode role) => role switch
    {
        Seer or ZazovudaSeer => SeerTrueSign, AuraSeer => AuraSeerTrueSense, Detective => DetectiveCheckSameSide, Bodyguard => BodyguardProtect, Protector => ProtectorProtect,
        Angel => AngelProtect, Witch => WitchRevival, Medium => MediumRevival, Hunter => HunterChooseTarget, Talker => TalkerChooseTarget, Jailer => JailerShoot, Silencer => SilencerCurse,
        Blaster => BlasterPlantBomb, Clone => CloneRole, ZazovudaLeader => ZazovudaLeaderKill, ZazovudaAnesthetic => ZazovudaAnestheticInject, Killer => KillerStab,
        BlackReaper or WhiteReaper => ReaperKill, Bomber => BomberPlaceBomb, Inspector => InspectorCheckSameSide, Vampire => VampireConvert, Cupid => CupidLoveCharm, Augur => AugurPredict,
        _ => None,
    };

    /// <summary>
    /// The same code serves the day and the vote, since Become stores only one for both. That the
    /// lawyer rests in the vote is therefore the client's own decision and not a missing code.
    /// </summary>
    private static Code DayAbility(RoleCode role) => role switch
    {
        Angel => AngelKill, Witch => WitchKill, Hunter => HunterChooseTarget, Talker => TalkerChooseTarget, Priest => PriestThrowHolyWater, Gunner => GunnerShoot, Jailer => JailerJail,
        MoonLady => MoonLadyInvite, Mayor => MayorAppear, Lawyer => LawyerDefend, GraveDigger => GraveDiggerDig, SantaClaus => SantaClausSendGift, BeastTamer => BeastTamerCast,
        ZazovudaShaman => ZazovudaShamanCurse, ZazovudaRevenge => ZazovudaRevengeChooseTarget, ZazovudaAssassin => ZazovudaAssassinGambleKill, ZazovudaIllusion => ZazovudaIllusionCast,
        ZazovudaMist => ZazovudaMistCast,
        _ => None,
    };

    /// <summary>
    /// Overwrites the role and both ability codes. The vampire's two bites go along for all roles,
    /// and private values not named here are left as an earlier Tell set them.
    /// </summary>
    private void Become(RoleCode role) => match.Tell(
        (PlayerPrivate.RoleNow, (int)role), (PlayerPrivate.AbilityNight, (int)NightAbility(role)), (PlayerPrivate.AbilityDay, (int)DayAbility(role)), (PlayerPrivate.VampireRemainBite, 2));

    /// <summary>
    /// Sends the death and its cause but no role, which the digging test relies on. Used with 0 it
    /// kills the player himself.
    /// </summary>
    private void Die(int seat) => match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
    {
        lsPlayerData = [new() { [PlayerPublic.SeatIndex] = seat, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.VillagersHang }],
    });

    /// <summary>Begins a stage, uses the ability as a player does who taps the first seats, and tells what that was like.</summary>
    private string Play(TimeSystem.Stage stage, int night = 3)
    {
        // Starts clean, because the table test plays its roles in one match. Seat 1 goes to jail
        // so that the jailer has someone to shoot ("cast: JailerShoot 1"), and the last first
        // choice is wiped.
        asked.Clear();
        (match.Match.seatImprisoned, match.Match.nbSeatChoose1) = (1, -1);
        match.Begin(stage, night: night);
        var shown = string.Join('+', buttons.Where(button => match.Bed.Game.Shows($"_btn{button.Name}NoVoice")).Select(static button => button.Word));
        // "choose" and "switch" are already aiming and need no press; "offer" starts to aim only
        // when pressed, and "cast" acts at once.
        if (shown is "offer")
            match.Bed.Tap("_btnActiveTargetAbilityNoVoice");
        else if (shown is "cast")
            match.Bed.Tap("_btnUseAbilityImmediatelyNoVoice");
        // Needed before any seat is tapped: abilities without a target ask for a yes here, which
        // gives lines such as "offer: ZazovudaMistCast" with no seats.
        Agree();
        // Made a list at once, since the taps below change which seats are ready. At most the
        // first two are tapped.
        var ready = match.Match.Seats().Where(static seat => seat.Object.Named("_btnEffectAbility")!.Active).Select(static seat => seat.playerData.seatIdx).ToList();
        foreach (var seat in ready.Take(2))
            Tap(seat);
        // With "choose" and seats 1, 2, 3, 4 and 7 ready this gives "choose 12347", then ": " and
        // the requests if there were any. Trim drops the space left over when no seat is ready.
        return shown == "" ? "-" : (shown + " " + string.Concat(ready)).Trim() + (asked.Count == 0 ? "" : ": " + string.Join(", ", asked));
    }

    /// <summary>
    /// Taps a seat and confirms whatever comes of it. Tests that must see or leave a question, or
    /// check a tap alone, call TapSeat.
    /// </summary>
    private void Tap(int seatIndex)
    {
        TapSeat(seatIndex);
        Agree();
    }

    private void TapSeat(int seatIndex)
    {
        var seat = match.Match.lsPlayerController[seatIndex]!.Box;
        // The middle of the seat in its own measure, turned into a point on the screen, so the tap
        // goes through whatever lies on top, such as an open menu.
        match.Bed.Tap(seat.ToScreen(new(seat.Width / 2, seat.Height / 2)));
        match.Bed.Run(0.4);
    }

    // says yes to whatever is asked
    private void Agree()
    {
        // A question may need a moment to open, so time passes before looking. If none has come,
        // this method only lets time go by.
        match.Bed.Run(0.4);
        var screen = match.Bed.Game.Root;
        if (screen.Find<ZazovudaAssassinPopup>() is not null)
        {
            // A role has to be picked before the guess can be confirmed; the first item found will
            // do.
            screen.Find<ZazovudaAssassinPopupItem>()!.Object.Get<Button>()!.Click();
            match.Bed.Tap("_confirmBtn");
        }
        else if (screen.Find<ConfirmPopup>() is not null)
        {
            match.Bed.Tap("okBtn");
        }

        match.Bed.Run(0.3);
    }
}
