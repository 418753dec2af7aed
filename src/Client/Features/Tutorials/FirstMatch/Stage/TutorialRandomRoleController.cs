/*
 * Rolls the role cards for a fixed time, then shows a role that the caller has already chosen, so
 * the shuffle has no say in the result. StartShowRandomRole hides the former result, hands the
 * cards to the animation and starts a routine. When its wait is over, Show fills in pictures and
 * texts, and the caller's callback runs last.
 */
namespace Duskhollow;

/// <summary>Deals the role of the practice match: the cards roll, then rest on the one that the lesson wants.</summary>
public sealed class TutorialRandomRoleController : Component
{
    private const float TIME_TO_COMPLETE_RANDOM_ROLE = 4;
    private const float SHOW_DESCRIPTION_FX_DURATION = 0.5f;

    [FromTemplate] private List<int> _lsRole = [];
    [FromTemplate] private AnimationRandomRole _animationRandomRole = null!;
    [FromTemplate] private Box _roleDescription = null!;
    [FromTemplate] private Text _txtRoleMine = null!;
    [FromTemplate] private Text _txtAbilityRole = null!;
    [FromTemplate] private Text _txtTargetRole = null!;
    [FromTemplate] private Image _imgRoleMine = null!;
    [FromTemplate] private Image _imgRoleShadow1 = null!;
    [FromTemplate] private Image _imgRoleShadow2 = null!;

    /// <param name="onRandomRoleCompleted">Called when the role shows.</param>
    public void StartShowRandomRole(RoleCode roleCode, Action onRandomRoleCompleted)
    {
        Object.SetActive(true);
        _roleDescription.Object.SetActive(false);
        _imgRoleMine.Object.SetActive(false);
        // The template gives the roles as numbers, cast here one by one. The spread makes a new
        // list, so shuffling can't change the order of _lsRole.
        _animationRandomRole.InitAnimationRandom(RoleSetupController.ShuffleList([.. _lsRole.Select(static role => (RoleCode)role)]));
        Start(async routine =>
        {
            // Nothing is heard from the animation: Choose follows after these four seconds,
            // however far the roll has come.
            await routine.Seconds(TIME_TO_COMPLETE_RANDOM_ROLE);
            Show(roleCode);
            onRandomRoleCompleted();
        });
    }

    private void Show(RoleCode roleCode)
    {
        var key = roleCode.Key();
        _animationRandomRole.Choose();
        _imgRoleMine.Object.SetActive(true);
        _imgRoleMine.Sprite = _imgRoleShadow1.Sprite = _imgRoleShadow2.Sprite = Assets.GetIcon(key);
        _txtRoleMine.Value = Utilities.GetLocalize(key);
        _txtAbilityRole.Value = Utilities.GetLocalize(key + "_ABILITY");
        _txtTargetRole.Value = Utilities.GetLocalize(key + "_TARGET");
        // Shown only once the texts are written, so the effect doesn't open on those of an earlier
        // role.
        _roleDescription.Object.SetActive(true);
        TutorialEffectManager.ShowPopupFx(_roleDescription, SHOW_DESCRIPTION_FX_DURATION, Ease.OutElastic);
    }
}
