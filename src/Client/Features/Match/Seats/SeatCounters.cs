/*
 * Shows what the server counts or foretells for one seat: the augur's gang and stars, the armour
 * man's scars and Santa's gift. Live answers and the rows of PlayerInfoData take different
 * entrances but end in the same drawing code. The last gang and the last scar count are
 * remembered, so that a new answer can be compared with them.
 */
namespace Duskhollow;

/// <summary>What the augur and the armour man collect, and what Santa Claus has given.</summary>
public sealed class SeatCounters : SeatPart
{
    [FromTemplate] private SceneObject _goAugurGangTarget = null!;
    [FromTemplate] private Image _imgGangTarget = null!;
    [FromTemplate] private SceneObject _goAugurStar = null!;
    [FromTemplate] private Text _txtAugurStar = null!;
    [FromTemplate] private SceneObject _goArmorManTarget = null!;
    [FromTemplate] private SceneObject _goScar = null!;
    [FromTemplate] private Text _txtArmorScar = null!;
    [FromTemplate] private Effect _animArmorScar = null!;
    [FromTemplate] private SceneObject _santaGift = null!;

    private GangCode _augurChoosedRole = GangCode.Unknown;
    /// <summary>
    /// Last count drawn, so that the same number arriving again doesn't play the animation.
    /// </summary>
    private int _currentScarCount;

    /// <summary>Number of the day on which the player has sent the last gift.</summary>
    public int SantaClausLastSendIteration { get; set; } = -1;

    public int SantaClausTotalGiftSent { get; set; }

    /// <summary>The server says what the augur foretells; it may differ from what the player has chosen.</summary>
    public void OnResponseAbilityPermanentTargetGangCode(GangCode gangCode)
    {
        if (!isMine || gangCode is GangCode.Unknown or GangCode.None)
            return;
        ShowAugurGang(gangCode);
        // The stored choice must be read before it is overwritten below. If it is still Unknown,
        // the answer is accepted silently; the popup needs a real choice that differs.
        if (gangCode != _augurChoosedRole && _augurChoosedRole is not (GangCode.Unknown or GangCode.None))
            Popups.ShowPopupGenericError(Utilities.GetLocalizeParameter(Utilities.GetLocalize("augur_choose_role_fail"), Utilities.GetLocalize(gangCode.Key())));
        _augurChoosedRole = gangCode;
    }

    /// <summary>
    /// Only remembers the choice; the icon waits for the server's answer.
    /// </summary>
    internal void Foretell(GangCode gang) => _augurChoosedRole = gang;

    public void OnAugurStarCountResponse(int starCount)
    {
        _txtAugurStar.Value = Number(starCount);
        _goAugurStar.SetActive(starCount > 0);
    }

    public void OnArmorManScarCountResponse(int scarCount)
    {
        _goArmorManTarget.SetActive(scarCount > 0);
        _goScar.SetActive(scarCount > 0);
        _txtArmorScar.Value = Number(scarCount);
        // Any change plays, down as well as up: 0 to 2 does, a second 2 does not.
        if (scarCount != _currentScarCount)
        {
            _animArmorScar.Object.SetActive(true);
            _animArmorScar.Play();
        }

        _currentScarCount = scarCount;
    }

    public void ShowSantaGift() => _santaGift.SetActive(true);

    internal void ShowArmorManScar(PlayerInfoData row)
    {
        // A row with 0 is passed over and leaves the badge as it is; a direct answer of 0 hides
        // it.
        if (row.ArmorManScarCount > 0)
            OnArmorManScarCountResponse(row.ArmorManScarCount);
    }

    /// <summary>
    /// Unlike the live answer, this serves other seats too, and it replaces the stored choice
    /// without an error popup.
    /// </summary>
    internal void OnShowTargetAugur(PlayerInfoData row)
    {
        if (row.targetGangCode is GangCode.Unknown or GangCode.None)
            return;
        _augurChoosedRole = row.targetGangCode;
        ShowAugurGang(row.targetGangCode);
        GameWorld.Instance.gameOverController.CheckShowEndGameWithLocalize();
    }

    private void ShowAugurGang(GangCode gang)
    {
        _goAugurGangTarget.SetActive(true);
        _imgGangTarget.Sprite = Assets.GetIcon(gang.Key());
    }
}
