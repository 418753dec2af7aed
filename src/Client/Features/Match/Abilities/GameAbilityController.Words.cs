namespace Duskhollow;

// Says at every moment what the player can do, on the button and above the seats.
public sealed partial class GameAbilityController
{
    private const string OnItsWay = "On its way: {0}";
    private const string Done = "Done for tonight";
    private const float SentenceSeconds = 5;

    private Button[] buttons = [];
    private PanelButton shown;
    private Face? laid;
    private Situation said;
    private string sentence = "";

    // what was chosen when the night or the day began, and whether the player has begun to choose anew
    private (int, int) oldChoice;
    private bool choosesAnew;

    private bool IsOldChoice => !choosesAnew && (_ingameDataAdmin.nbSeatChoose1, _ingameDataAdmin.nbSeatChoose2) == oldChoice;

    /// <summary>What there is to do with the seats right now; empty for nothing.</summary>
    public string Advice { get; private set; } = "";

    /// <summary>The night's work is done.</summary>
    public bool IsDone { get; private set; }

    /// <summary>The choice is over, whatever it was: what can be done again is offered again.</summary>
    public void OnChoiceEnded()
    {
        if (shown == PanelButton.Cancel)
            Show(PanelButton.Target);
    }

    protected override void Tick()
    {
        if (laid is null || Mine is not { } mine)
            return;

        // the server may give or take an ability in the middle of a stage
        if (!mine.isDead
            && !IsWatching
            && AbilityPanel.Of(OwnRole)?.At(Stage, _ingameDataAdmin) is { Aims: false, Shows: not PanelButton.Keep } now
            && !ReferenceEquals(now, laid)
            && (CanCast || now.Shows == PanelButton.Used))
            Lay(now, OwnRole);
        if (!GameWorld.Instance.matchChoices.OfAbility.AreFresh && Situation.Of(this, mine) is var situation && situation != said)
        {
            said = situation;
            Say(mine);
        }
    }

    private void Say(PlayerController mine)
    {
        var aim = mine.isDead ? null : Aim.Of(mine, _ingameDataAdmin);
        var (text, works) = Words(mine, aim);
        txtAbility.Value = text;
        foreach (var button in buttons)
        {
            if (IsText)
                button.Caption = text;
            if (button != _btnHintAbility && button != _btnUsedAbility)
                button.SetState("quiet", !works);
            button.SetState("revocable", works && IsRevocable(aim));
        }

        ShowOtherTime();
        IsDone = text == Done || text == UsedUp;
        Advice = mine.isDead ? "" : AdviceOn(mine, aim);
    }

    private (string Text, bool Works) Words(PlayerController mine, Aim? aim)
    {
        var isNight = Stage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight;
        if (IsWatching)
            return ("You are watching", false);
        if (IsRobbed && !mine.isDead)
            return ("Stolen", false);
        switch (shown)
        {
            case PanelButton.Hint when laid is { Aims: true } && IsHeld(mine, aim):
                return (mine.playerData.HoldWord(), false);
            case PanelButton.Hint:
                return (WhyAtRest(mine, isNight), false);
            case PanelButton.Used when said.Late && Instant is not Ability.Code.None:
                return ("On its way", false);
            case PanelButton.Used:
                return (laid is not { Shows: PanelButton.Used } && isNight ? Done : laid?.Spent switch
                {
                    null or "UsedAbility" => UsedUp,
                    AbilityPanel.OnceADay => "Used today",
                    AbilityPanel.OtherReaper => "Not your turn",
                    _ => "Not right now",
                }, false);
            case not PanelButton.None when IsHeld(mine, aim):
                return (mine.playerData.HoldWord(), false);
            case PanelButton.Target when WhyTooEarly() is not null:
                return ("From the vote on", false);
            case PanelButton.Target or PanelButton.Cancel when aim is { Tap: Tap.Look or Tap.Pair } && mine.playerData.isAbilityUsed:
                return (Done, false);
            case PanelButton.Target or PanelButton.Cancel or PanelButton.Switch when aim is not null:
                return (Chosen(aim) is { Length: > 0 } chosen ? string.Format(Utilities.GetLocalize(said.Late ? OnItsWay : Deeds.Tell(aim)), chosen) : Deeds.Of(aim), true);
            case PanelButton.UseNow when Instant is Ability.Code.BomberTriggerBomb or Ability.Code.None:
                return CanTrigger() ? (Deeds.Of(Ability.Code.BomberTriggerBomb), true) : ("No bombs yet", false);
            case PanelButton.UseNow:
                return (Deeds.Of(Instant), true);
            default:
                return ("Use your ability", true);
        }
    }

    private string WhyAtRest(PlayerController mine, bool isNight)
    {
        if (mine.isDead || AbilityPanel.Of(OwnRole) is not { } panel)
            return "Your role";
        if (IsUsedUpTillTheEnd(panel))
            return UsedUp;
        if (!OtherTime())
            return isNight || !IsUsedUpAtNight(panel) ? "Your role" : HasLeftByDay(panel) ? "Not right now" : UsedUp;
        return panel.Night.CanAct && HasLeftByDay(panel) ? "Not right now" : isNight ? "Only by day" : panel.Day.CanAct ? UsedUp : "Only at night";
    }

    private string AdviceOn(PlayerController mine, Aim? aim)
    {
        if (OwnRole == RoleCode.LittleGirl && Stage == TimeSystem.Stage.Night && !mine.playerData.isLockedAbility)
            return Utilities.GetLocalize("WATCH_PACK_VOTES");

        // a hunter's target needs no new choice at night
        var armed = shown is PanelButton.Cancel or PanelButton.Switch || (shown == PanelButton.UseNow && aim is not null)
            || (shown == PanelButton.Target && Stage == TimeSystem.Stage.Night && aim is not null && Chosen(aim) != "");
        if (!armed || aim is null or { Tap: Tap.Confirm } || (aim.Tap is Tap.Look or Tap.Pair && mine.playerData.isAbilityUsed) || IsHeld(mine, aim))
            return "";
        return Chosen(aim, named: true) is { Length: > 0 } chosen
            ? said.Late ? string.Format(Utilities.GetLocalize(OnItsWay), chosen) : $"{Utilities.GetLocalize(Deeds.Of(aim))}: {chosen}"
            : !said.Late && !_ingameDataAdmin.Seats().Any(seat => aim.On(seat, mine, _ingameDataAdmin)) ? ""
            : string.Format(Utilities.GetLocalize(said.Late ? OnItsWay : Deeds.Ask(aim)), Utilities.GetLocalize(Deeds.Of(aim)));
    }

    // whom the player has chosen, by number
    private string Chosen(Aim aim, bool named = false)
    {
        var (match, seats) = (_ingameDataAdmin, new List<string>());
        // a hunter's target stays from stage to stage
        int[] indices = aim.Tap == Tap.Vote ? [match.nbSeatVoteChoose]
            : aim.Tap is Tap.Look or Tap.Strike && said.Late ? [GameWorld.Instance.matchChoices.OfAbility.Seat]
            : IsOldChoice || match.nbSeatChoose1 == -1 ? [match.persistentTargetSeat] : [match.nbSeatChoose1, match.nbSeatChoose2];
        foreach (var index in indices)
            if (match.GetSeat(index) is { } seat && (!seat.isDead || aim.On == Targets.Dead || aim.On == Targets.Online))
                seats.Add(named ? seat.Mention : FormattableString.Invariant($"{seat.SeatIndex}"));
        return string.Join(", ", seats);
    }

    // a Witch may still have her other potion
    private string UsedUp => OwnRole == RoleCode.Witch && _ingameDataAdmin.abilityNight != Ability.Code.None ? "Poison used up" : "Used up";

    private Ability.Code Instant => Stage == TimeSystem.Stage.Night && OwnRole == RoleCode.Bomber ? _ingameDataAdmin.abilityNightSecond : Given;

    // a wolf without an ability still hunts
    private bool IsRobbed => Utilities.GetGangCode(OwnRole) != GangCode.Zazovuda && Mine?.playerData.isRobbed == true;

    // the numb and the robbed of the pack still vote, the prisoner and the guest don't
    private static bool IsHeld(PlayerController mine, Aim? aim) =>
        mine.playerData is { isLockedAbility: true } own && (IsAway(own) || aim is not { Tap: Tap.Vote });

    private static bool IsAway(PlayerData own) => own.isImprisoned || own.isMoonLadyInvite;

    // some chances of a night arise only then
    private bool OtherTime() =>
        Mine is { isDead: false } && !IsWatching && !IsRobbed && AbilityPanel.Of(OwnRole) is { } panel
        && (Stage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight ? HasLeftByDay(panel) : panel.Night.CanAct && !IsUsedUpAtNight(panel));

    private bool IsUsedUpAtNight(AbilityPanel panel) => panel.Night.CanBeUsedUp && panel.Night.Needs != _ingameDataAdmin.abilityNight;

    // by day its own button tells so
    private bool IsUsedUpTillTheEnd(AbilityPanel panel) =>
        Stage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting && !panel.Night.CanAct && panel.Day.IsUsedUp(_ingameDataAdmin, _ingameDataAdmin.abilityDay);

    // what is used up by day doesn't come back
    private bool HasLeftByDay(AbilityPanel panel) => panel.Day.CanAct && (panel.Day.Needs ?? _ingameDataAdmin.abilityDay) == _ingameDataAdmin.abilityDay;

    private void ShowOtherTime()
    {
        imgOtherTime.Object.SetActive(OtherTime());
        imgOtherTime.Sprite = Stage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight ? "sun" : "moon";
    }

    // a wolf hunts as long as it has chosen nobody; a prediction can only be changed
    private bool IsRevocable(Aim? aim)
    {
        var hasChosen = aim is not null && Chosen(aim) != "";
        return aim is { Tap: Tap.Vote } ? hasChosen : Mine is { playerData.isAbilityUsed: false } && (choosesAnew || hasChosen);
    }

    private void OnTakeBackClicked()
    {
        var aim = Mine is { } mine ? Aim.Of(mine, _ingameDataAdmin) : null;

        // the pack's vote is something else than the abilities of its members
        if (Mine is { playerData: var own } && !IsRevocable(aim))
            ShowSentence(aim is { Tap: Tap.Vote } && AbilityPanel.Of(OwnRole)?.NightHint is { } hint ? hint : own.AbilityKey());
        else
            OnCancelTargetAbilityClicked();
    }

    /// <summary>Tells what the own role can do, and something about now if there is more to say.</summary>
    private void ShowSentence(string key)
    {
        if (Mine is not { playerData: var own })
            return;
        var ability = own.AbilityKey();
        var more = key == ability ? "" : $"\n<b>{Utilities.GetLocalize(key)}</b>";
        sentence = Utilities.GetLocalize(ability) + more;
        Popups.ShowNotice(UtilityUI.canvasOverlayTf, sentence, SentenceSeconds);
    }

    // what was said about the moment before isn't true any more
    private void TakeBackSentence()
    {
        if (sentence.Length > 0)
            Popups.HideNotice(sentence);
        sentence = "";
    }

    /// <summary>All on which the words depend.</summary>
    private readonly record struct Situation(
        PanelButton Shown,
        TimeSystem.Stage Stage,
        RoleCode Role,
        int Seat1,
        int Seat2,
        int Kept,
        int Vote,
        Ability.Code Instant,
        Ability.Code AtNight,
        bool Used,
        bool Locked,
        bool Dead,
        bool Bombs,
        bool Injects,
        bool Looked,
        bool Late,
        bool Lost)
    {
        public static Situation Of(GameAbilityController panel, PlayerController mine)
        {
            var match = panel._ingameDataAdmin;
            return new(
                panel.shown, match.gameStage, panel.OwnRole, match.nbSeatChoose1, match.nbSeatChoose2, match.persistentTargetSeat, match.nbSeatVoteChoose, panel.Instant, match.abilityNight,
                mine.playerData.isAbilityUsed, mine.playerData.isLockedAbility, mine.isDead, panel.shown == PanelButton.UseNow && panel.CanTrigger(),
                match.isSelectZazovudaAnestheticAbility, match.isZazovudaSeerFinish, GameWorld.Instance.matchChoices.OfAbility.AreLate, match.GetSeat(match.nbSeatChoose1) is { isDead: true });
        }
    }
}
