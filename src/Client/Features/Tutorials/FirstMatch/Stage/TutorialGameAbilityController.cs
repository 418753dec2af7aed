/*
 * Answers a tap on the practice match's ability button with a notice, without using any ability.
 * LoadIconButton and UpdateMatchState store the role and the stage, and a tap reads both to pick a
 * text key for Notices. Both have to be up to date before the tap, or the notice tells of another
 * role or stage. SetReady only decides whether the button can be tapped.
 */
namespace Duskhollow;

/// <summary>The ability button of the practice match: it only tells what it could do now.</summary>
public sealed class TutorialGameAbilityController : Component
{
    [FromTemplate] private Button _btnHintAbility = null!;

    private RoleCode _playerRole;
    private TimeSystem.Stage _matchState;

    /// <summary>Shows a role's button.</summary>
    public void LoadIconButton(RoleCode role)
    {
        _playerRole = role;
        _btnHintAbility.Write("icon", Assets.GetIcon(role.Key() + "_BTN"));
    }

    /// <summary>Until the pack may vote, nobody is told to tap a player.</summary>
    public void SetReady(bool isReady) => _btnHintAbility.Interactable = isReady;

    public void UpdateMatchState(TimeSystem.Stage stage) => _matchState = stage;

    protected override void OnFirstFrame() => _btnHintAbility.Clicked += OnHintAbilityClicked;

    private void OnHintAbilityClicked()
    {
        // The role counts only at night: a Seer's tap gives DES_SEER_NIGHT then, but
        // AbilityOnlyUsePhaseNight by day or while voting. A stage not listed gives null, and the
        // tap stays silent.
        var key = _matchState switch
        {
            TimeSystem.Stage.Night => NightHint(_playerRole),
            TimeSystem.Stage.Day or TimeSystem.Stage.Voting => "AbilityOnlyUsePhaseNight",
            TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting or TimeSystem.Stage.End => "CantUseAbilityThisPhase",
            _ => null,
        };
        if (key is not null)
            Notices.Show(key);
    }

    private static string NightHint(RoleCode role) => role switch
    {
        RoleCode.Zazovuda or RoleCode.ZazovudaShaman or RoleCode.ZazovudaRevenge => "HintAbilityNightZazovuda",
        RoleCode.Seer or RoleCode.ZazovudaSeer => "DES_SEER_NIGHT",
        RoleCode.AuraSeer => "DES_AURASEER_NIGHT",
        RoleCode.Detective => "DES_DETECTIVE_NIGHT",
        _ => "AbilityOnlyUsePhaseDay",
    };
}
