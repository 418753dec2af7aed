namespace Duskhollow;

/// <summary>The button by which the player uses the ability of their role.</summary>
public sealed class GameAbilityController : Component
{
    /// <summary>The seats show at whom the ability can be aimed.</summary>
    public event Action? OnShowTargetAbility;

    public void SetUIButtonAbility(TimeSystem.Stage stage)
    {
    }

    public void SetUIAbilityCount(RoleCode roleCode)
    {
    }

    public void SetUIAbilitySantaClaus(TimeSystem.Stage stage, RoleCode roleCode)
    {
    }

    public void ShowGameOverUI()
    {
    }

    public void OnActiveTargetAbilityClicked() => OnShowTargetAbility?.Invoke();
}
