/*
 * Turns the ability codes that arrive for a seat into badges and flags on its player.
 * SetUIInfectedAbilityIfNeeded replaces the public or the private list; CheckMergeInfected then
 * joins them with the cupid, vampire and bomber lists in _lsInfected and updates the marks from
 * there through Has. OnResponseInfectingAbility sets some of the same flags ahead of that. Some
 * marks follow the merged list both ways, others are only switched on here. StackMarks works apart
 * from the lists: it counts the badges that are active and fits them into the card.
 */
namespace Duskhollow;

// What abilities leave on the player. The lists that arrive say what lies here; the marks follow them.
public sealed partial class PlayerController
{
    private const float MarkSize = 60;
    private const float MarksBottom = 57;
    private const float CardTop = 44;
    private const float VotesBottom = 124;
    private const float CrystalHeight = 88;
    /// <summary>
    /// CrystalHeight holds for a card of this height and grows with Box.Height: a card of 494 would
    /// give it 176.
    /// </summary>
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
    /// What the last layout was made for. It starts as no marks, no votes and nothing seen, so the
    /// template's layout stands until one of the three changes.
    /// </summary>
    private (int Marks, bool Votes, bool Seen) stacked;
    private readonly List<Ability.Code> _lsPrivateInfected = [];
    private readonly List<Ability.Code> _lsPublicInfected = [];
    private readonly List<Ability.Code> _lsInfected = [];
    private readonly List<Ability.Code> _lsCupidInfected = [];
    private readonly List<Ability.Code> _lsVampireInfected = [];
    private readonly List<Ability.Code> _lsBomberInfected = [];

    /// <summary>The own ability works on this seat: marks it at once, before the lists arrive.</summary>
    public void OnResponseInfectingAbility(Ability.Code ability)
    {
        // Jail and invitation use the same methods as CheckMergeInfected. The silencing and
        // disabling codes only set flags, and a code not named here changes nothing.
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
    private void StackMarks()
    {
        var (marks, all) = (0, rtMarks.Object.Children);
        for (var i = 0; i < all.Count; i++)
            if (all[i].ActiveSelf)
                marks++;
        var votes = _goAmountVoting.Object.ActiveSelf || _btnShowPassBombUI.Object.ActiveSelf || _btnLuckyCharm.Object.ActiveSelf;
        var seen = _goSeerChoose.ActiveSelf;
        if (stacked == (marks, votes, seen))
            return;
        stacked = (marks, votes, seen);
        var columns = marks > 2 ? 2 : 1;
        // Rounds up: 3 marks in 2 columns give (3 + 1) / 2 = 2 rows. There is at least one row,
        // because the scale is divided by them.
        var rows = Math.Max(1, (marks + columns - 1) / columns);
        var bottom = MarksBottom + (seen ? CrystalHeight * Box.Height / UsualHeight : 0);
        // The free height is shared among the rows, within half and full size. On a card of 247
        // with nothing seen and no votes, 5 marks have 247 - 57 - 44 = 146 for 3 rows of 60, a
        // scale of 0.81. With votes only 66 are left, and 0.37 is raised to 0.5.
        var scale = Math.Clamp((Box.Height - bottom - (votes ? VotesBottom : CardTop)) / (rows * MarkSize), SmallestMark, 1);
        rtMarks.Columns = columns;
        rtMarks.Width = columns * MarkSize;
        rtMarks.Scale = new(scale, scale);
        rtMarks.Write("bottom", Number((int)bottom));
    }

    /// <summary>
    /// A row replaces only the lists that its flags name, so public news leaves the private codes
    /// in place. A flagged row with a null list empties them. The merge runs even if neither flag
    /// is set.
    /// </summary>
    private void SetUIInfectedAbilityIfNeeded(PlayerInfoData row)
    {
        if (row.IsHavePublicInfected)
            Refill(_lsPublicInfected, row.lsInfected);
        if (row.IsHavePrivateInfected)
            Refill(_lsPrivateInfected, row.lsInfected);
        CheckMergeInfected();
    }

    private void CheckMergeInfected()
    {
        // Codes found in several lists stay double, which doesn't matter to Has.
        Refill(_lsInfected, [.. _lsPublicInfected, .. _lsPrivateInfected, .. _lsCupidInfected, .. _lsVampireInfected, .. _lsBomberInfected]);
        MergeSilence();
        MergeLove();
        // This mark and the next are only switched on here: a list without their code leaves them
        // as they are. The bomb and vampire marks below go both ways.
        if (Has(Ability.Code.CloneRole))
            _goTargetClone.SetActive(true);
        if (Has(Ability.Code.HeadHunterContract))
            _goTargetHeadHunter.SetActive(true);
        SetPlacedBombTarget(Has(Ability.Code.BomberPlaceBomb));
        if (Has(Ability.Code.VampireConvert))
            ShowVampireInfected();
        else
            DisableVampire();

        // the next day lifts these
        if (Has(Ability.Code.JailerJail))
            JailerTargetImprisoned();
        if (Has(Ability.Code.MoonLadyInvite))
            MoonLadyInBed();
        if (Has(Ability.Code.PermanentDisableAbility))
            OnPlayerGotAbilityDisabled();

        if (Has(Ability.Code.GraveDiggerDig))
            DelayShowGraveDiggerInfected();
        if (Has(Ability.Code.TalkerChooseTarget))
            ShowTalkerTargetRevealFx();
        // Hands over the list itself, which the next merge refills in place.
        if (isMine)
            _miscController.ShowMicWithInfected(_lsInfected);
        // Stands last, so that a known role has the final word over marks switched on above.
        CheckHideEffectMatchWithRole();
    }

    private bool Has(Ability.Code ability) => _lsInfected.Contains(ability);

    // one mark is enough for whoever can't speak
    private void MergeSilence()
    {
        // Has to run before the needle block, which reads isSilencerMuted as this one leaves it.
        // With both codes on a seat not yet muted, _goMute appears and sets the flag, so the
        // needle's mark stays off.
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
                // The needle is gone, but a curse may still hold: the seat stays muted only if it
                // was muted and SilencerCurse is in the list.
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
        _goMute.SetActive(true);
        playerData.isSilencerMuted = true;
    }

    /// <summary>
    /// The needle silences too, so it sets both flags. Where a Silencer plays, MergeSilence clears
    /// isSilencerMuted on each merge without a curse, and this sets it again.
    /// </summary>
    private void OnAnestheticInjected()
    {
        _goAnesthetic.SetActive(true);
        playerData.isSilencerMuted = playerData.isAnestheticInjected = true;
    }

    private void JailerTargetImprisoned()
    {
        _gpImprisonedBg.SetActive(true);
        _goImprisoned.SetActive(true);
        // On the own seat isLockedAbility makes CanPlayerUseAbility refuse any target;
        // isImprisoned keeps Nap from showing the sleep mask.
        playerData.isLockedAbility = playerData.isImprisoned = true;
        _ingameDataAdmin.seatImprisoned = playerData.seatIdx;
        _miscController.OnGuestKnown();
    }

    private void MoonLadyInBed()
    {
        _goInBed.SetActive(true);
        playerData.isMoonLadyInvite = playerData.isLockedAbility = true;
        _miscController.OnGuestKnown();
    }

    private void OnPlayerGotAbilityDisabled()
    {
        playerData.isLockedAbility = true;
        _goDisableAbility.SetActive(true);
    }

    private void SetPlacedBombTarget(bool isPlaced)
    {
        // Flag and badge take the same value, so a merge without the bomb code clears both.
        playerData.isPlacedBomb = isPlaced;
        _goBomberTarget.SetActive(isPlaced);
    }

    // a known role says it all
    private void CheckHideEffectMatchWithRole()
    {
        if (playerData.roleCode == RoleCode.Vampire)
            _goVampireGangTarget.SetActive(false);
        if (playerData.roleCode == RoleCode.Cupid)
            lovingObj.Object.SetActive(false);
    }

    /// <summary>
    /// Null counts as empty. The list is cleared before the new codes are read, so they must not
    /// come from that same list.
    /// </summary>
    private static void Refill(List<Ability.Code> list, IEnumerable<Ability.Code>? abilities)
    {
        list.Clear();
        list.AddRange(abilities ?? []);
    }
}
