/*
 * Keeps what abilities have left on one player and brings the badges and the flags in playerData
 * into line with it. Each source has a list of its own; Take replaces that list, joins them all in
 * _lsInfected and then updates silence, love, bombs, bites and locks by asking Has.
 * OnResponseInfectingAbility marks the own target earlier, before any list has come. ResetAtNight
 * and ResetAtDay end what lasts for a limited time, and Tick separately arranges the badges that
 * are visible.
 */
namespace Duskhollow;

/// <summary>What abilities leave on the player. The lists that arrive say what lies here; the marks follow them.</summary>
public sealed class SeatMarks : SeatPart
{
    private const float MarkSize = 60;
    private const float MarksBottom = 57;
    private const float CardTop = 44;
    private const float VotesBottom = 124;
    private const float CrystalHeight = 88;
    private const float UsualHeight = 247;
    private const float SmallestMark = 0.5f;

    [FromTemplate] private SceneObject _goMute = null!;
    [FromTemplate] private SceneObject _goAnesthetic = null!;
    [FromTemplate] private SceneObject _goImprisoned = null!;
    [FromTemplate] private SceneObject _gpImprisonedBg = null!;
    [FromTemplate] private SceneObject _goInBed = null!;
    [FromTemplate] private SceneObject _goDisableAbility = null!;
    [FromTemplate] private SceneObject _goBomberTarget = null!;
    [FromTemplate] private SceneObject _goTargetClone = null!;
    [FromTemplate] private SceneObject _goTargetHeadHunter = null!;
    [FromTemplate] private ZazovudaShamanEffect _zazovudaShamanEffect = null!;
    [FromTemplate] private Grid rtMarks = null!;

    /// <summary>
    /// What the last layout was made for; as long as it stays the same, Tick changes nothing.
    /// </summary>
    private (int Marks, bool Votes, bool Seen) stacked;
    /// <summary>
    /// One list for each Source, found by the number of its value, so the values must run from 0
    /// without gaps.
    /// </summary>
    private readonly List<Ability.Code>[] lists = [.. Enum.GetValues<Source>().Select(static _ => new List<Ability.Code>())];
    /// <summary>
    /// All lists joined. Two sources may name the same ability, so a code can stand here twice.
    /// </summary>
    private readonly List<Ability.Code> _lsInfected = [];

    /// <summary>Who tells what lies on a seat.</summary>
    internal enum Source
    {
        Public,
        Private,
        Cupid,
        Vampire,
        Bomber,
    }

    /// <summary>The own ability works on this seat: marks it at once, before the lists arrive.</summary>
    public void OnResponseInfectingAbility(Ability.Code ability)
    {
        switch (ability)
        {
            case Ability.Code.JailerJail:
                JailerTargetImprisoned();
                break;
            case Ability.Code.MoonLadyInvite:
                MoonLadyInBed();
                break;
            case Ability.Code.ZazovudaShamanCurse:
                ShowShamanEffect();
                break;
            // Only the flag is set here, no badge, and MergeSilence leaves a cursed seat alone
            // when its flag is already set.
            case Ability.Code.SilencerCurse:
                playerData.isSilencerMuted = true;
                break;
            case Ability.Code.ZazovudaAnestheticInject:
                playerData.isSilencerMuted = playerData.isAnestheticInjected = true;
                break;
            case Ability.Code.PermanentDisableAbility:
                playerData.isLockedAbility = true;
                break;
        }
    }

    // The badges stand on the name plate, or on what a seer has seen, and stay below votes and buttons: many of them stand in two columns and shrink.
    protected override void Tick()
    {
        var (marks, all) = (0, rtMarks.Object.Children);
        for (var i = 0; i < all.Count; i++)
            if (all[i].ActiveSelf)
                marks++;
        // Any of these three needs the room at the top of the seat, so the badges get less height.
        var votes = Seat.Votes.IsShown || Seat.Bombs.OffersBomb || Seat.Gestures.ShowsCharm;
        var seen = Seat.Answers.ShowsRole;
        if (stacked == (marks, votes, seen))
            return;
        stacked = (marks, votes, seen);
        var columns = marks > 2 ? 2 : 1;
        // Rounds up: 3 marks in 2 columns make 2 rows, 5 make 3. At least one row is assumed, so
        // that the division below never meets 0.
        var rows = Math.Max(1, (marks + columns - 1) / columns);
        var bottom = MarksBottom + (seen ? CrystalHeight * Box.Height / UsualHeight : 0);
        // With a height of 247, no seer's picture and votes shown, 247 - 57 - 124 leaves 66. Two
        // rows need 120, so the scale is 0.55; three need 180, which would give 0.37 and is held
        // at 0.5. Without votes 146 is left, and two rows keep full size.
        var scale = Math.Clamp((Box.Height - bottom - (votes ? VotesBottom : CardTop)) / (rows * MarkSize), SmallestMark, 1);
        rtMarks.Columns = columns;
        rtMarks.Width = columns * MarkSize;
        rtMarks.Scale = new(scale, scale);
        rtMarks.Write("bottom", Number((int)bottom));
    }

    internal void SetUIInfectedAbilityIfNeeded(PlayerInfoData row)
    {
        // Both sources read the same list, and the row's flags say whose it is. A row with neither
        // flag leaves the lists alone instead of emptying them.
        if (row.IsHavePublicInfected)
            Take(Source.Public, row.lsInfected);
        if (row.IsHavePrivateInfected)
            Take(Source.Private, row.lsInfected);
    }

    /// <summary>Takes all that one source knows to lie here.</summary>
    internal void Take(Source source, IEnumerable<Ability.Code>? abilities)
    {
        // Only this source's list is replaced, and null empties it. If Cupid's list holds the love
        // charm and an empty public list arrives, the charm still lies here.
        lists[(int)source].Clear();
        lists[(int)source].AddRange(abilities ?? []);
        _lsInfected.Clear();
        _lsInfected.AddRange(lists.SelectMany(static list => list));
        // From here on everything asks Has, so the joined list must be complete by now.
        MergeSilence();
        Seat.Love.MergeLove();
        // The clone's mark and the contract are only switched on here; a list without them doesn't
        // take them away, BreakTies does.
        if (Has(Ability.Code.CloneRole))
            _goTargetClone.SetActive(true);
        if (Has(Ability.Code.HeadHunterContract))
            _goTargetHeadHunter.SetActive(true);
        // The bomb follows the lists both ways, on and off.
        SetPlacedBombTarget(Has(Ability.Code.BomberPlaceBomb));
        if (Has(Ability.Code.VampireConvert))
            Seat.Love.ShowVampireInfected();
        else
            Seat.Love.DisableVampire();

        // the next day lifts these
        if (Has(Ability.Code.JailerJail))
            JailerTargetImprisoned();
        if (Has(Ability.Code.MoonLadyInvite))
            MoonLadyInBed();
        if (Has(Ability.Code.PermanentDisableAbility))
            OnPlayerGotAbilityDisabled();

        if (Has(Ability.Code.GraveDiggerDig))
            Seat.Scenes.DelayShowGraveDiggerInfected();
        if (Has(Ability.Code.TalkerChooseTarget))
            Seat.Scenes.ShowTalkerTargetRevealFx();
        // The microphone and the display of who hears belong to the own player, so other seats
        // don't touch them.
        if (isMine)
        {
            GameWorld.Instance.gameMiscController.ShowMicWithInfected(_lsInfected);
            GameWorld.Instance.inGameChatLogController.ShowWhoHears();
        }

        // Comes last, because a known role may hide a heart or a vampire's icon that the steps
        // above have just shown.
        CheckHideEffectMatchWithRole();
    }

    /// <summary>Whether something lies on this player.</summary>
    internal bool Has(Ability.Code ability) => _lsInfected.Contains(ability);

    // one mark is enough for whoever can't speak
    private void MergeSilence()
    {
        // If both abilities lie here, this first step sets isSilencerMuted, and the second one
        // then finds it set and adds no badge of its own.
        if (_ingameDataAdmin.IsHasRoleInMatch(RoleCode.Silencer))
        {
            if (!Has(Ability.Code.SilencerCurse))
            {
                _goMute.SetActive(false);
                playerData.isSilencerMuted = false;
            }
            else if (!playerData.isSilencerMuted)
            {
                SilencerMuted();
            }
        }

        if (_ingameDataAdmin.IsHasRoleInMatch(RoleCode.ZazovudaAnesthetic))
        {
            if (!Has(Ability.Code.ZazovudaAnestheticInject))
            {
                _goAnesthetic.SetActive(false);
                playerData.isAnestheticInjected = false;
                // The flag survives only if the silencer's curse lies here too: the end of an
                // injection must not give a cursed player the voice back.
                playerData.isSilencerMuted &= Has(Ability.Code.SilencerCurse);
            }
            else if (!playerData.isSilencerMuted)
            {
                OnAnestheticInjected();
            }
        }
    }

    private void SilencerMuted()
    {
        // The dead get the flag but no badge.
        _goMute.SetActive(!isDead);
        playerData.isSilencerMuted = true;
    }

    private void OnAnestheticInjected()
    {
        _goAnesthetic.SetActive(!isDead);
        playerData.isSilencerMuted = playerData.isAnestheticInjected = true;
    }

    /// <summary>
    /// Runs for the immediate answer and again whenever Take finds the jail in the lists, so
    /// everything here must bear repeating.
    /// </summary>
    private void JailerTargetImprisoned()
    {
        _gpImprisonedBg.SetActive(true);
        _goImprisoned.SetActive(true);
        playerData.isLockedAbility = playerData.isImprisoned = true;
        _ingameDataAdmin.seatImprisoned = playerData.seatIdx;
        Seat.Nap(false);
        GameWorld.Instance.gameMiscController.OnGuestKnown();
    }

    private void MoonLadyInBed()
    {
        _goInBed.SetActive(true);
        playerData.isMoonLadyInvite = playerData.isLockedAbility = true;
        Seat.Nap(false);
        GameWorld.Instance.gameMiscController.OnGuestKnown();
    }

    private void OnPlayerGotAbilityDisabled()
    {
        playerData.isLockedAbility = playerData.isRobbed = true;
        _goDisableAbility.SetActive(true);
    }

    /// <summary>At nightfall it is over, and the dead are silent anyway.</summary>
    internal void HideSilence()
    {
        _goMute.SetActive(false);
        _goAnesthetic.SetActive(false);
    }

    /// <summary>The bombs have gone off.</summary>
    internal void RemoveBombAfterTrigger()
    {
        // The bomb must leave the bomber's own list as well as the joined one, or the next Take
        // from any source would bring it back.
        lists[(int)Source.Bomber].Clear();
        _lsInfected.RemoveAll(static ability => ability == Ability.Code.BomberPlaceBomb);
        SetPlacedBombTarget(false);
    }

    internal override void ResetAtNight()
    {
        HideSilence();
        // Clears the flags but not the lists: a later Take that still finds a code sets them
        // again.
        playerData.isSilencerMuted = playerData.isAnestheticInjected = false;
    }

    internal override void ResetAtDay()
    {
        foreach (var mark in (SceneObject[])[_goImprisoned, _gpImprisonedBg, _goInBed, _zazovudaShamanEffect.Object])
            mark.SetActive(false);
        playerData.isImprisoned = playerData.isMoonLadyInvite = playerData.isAbilityUsed = false;
        // Worked out anew instead of simply cleared: the locks of jail and bed end, while an
        // injection or a permanent disabling goes on locking.
        playerData.isLockedAbility = playerData.isAnestheticInjected || Has(Ability.Code.PermanentDisableAbility);
    }

    internal void ShowShamanEffect()
    {
        // The effect gets its seat before it is switched on.
        _zazovudaShamanEffect.SeatIndex = Seat.SeatIndex;
        _zazovudaShamanEffect.Object.SetActive(true);
    }

    /// <summary>Whoever looked at this seat saw only fire.</summary>
    public void OnZazovudaShamanTargetResponse()
    {
        ShowShamanEffect();
        _zazovudaShamanEffect.Burn();
        if (OwnRole != RoleCode.ZazovudaShaman)
            Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize("LEARNED_FIRE"), Seat.Mention), InGameLogChatType.info);
    }

    /// <summary>Whoever comes back from the dead has nothing to do with a contract or a clone any more.</summary>
    internal void BreakTies()
    {
        _goTargetHeadHunter.SetActive(false);
        _goTargetClone.SetActive(false);
    }

    /// <summary>The headhunter's contract lies here.</summary>
    internal void ShowContract() => _goTargetHeadHunter.SetActive(true);

    /// <summary>The clone becomes what this player is.</summary>
    internal void ShowCloned() => _goTargetClone.SetActive(true);

    /// <summary>
    /// The badge itself is the memory of the bond, and SeatAnswers.AbilityTargetFx relies on it.
    /// </summary>
    internal bool IsCloned => _goTargetClone.ActiveSelf;

    private void SetPlacedBombTarget(bool isPlaced)
    {
        // The flag comes first, because ShowBomb reads it.
        playerData.isPlacedBomb = isPlaced;
        ShowBomb();
    }

    /// <summary>On a grave it would lie over the role.</summary>
    internal void ShowBomb() => _goBomberTarget.SetActive(playerData.isPlacedBomb && !Seat.isDead);

    // a known role says it all, but a Cupid may be in love as well
    internal void CheckHideEffectMatchWithRole()
    {
        // Goes by playerData.roleCode, so a newly learned role must be stored there before this is
        // called.
        if (playerData.roleCode == RoleCode.Vampire)
            Seat.Love.DisableVampire();
        if (playerData.roleCode == RoleCode.Cupid && !Has(Ability.Code.CupidLoveCharm))
            Seat.Love.HideLove();
    }
}
