/*
 * Gives the seat its calls for aiming. OnShowTargetAbility and SetAbilityVillageVoting take a
 * second seat, pcMine, besides the one they are called on. No call here returns a value or changes
 * playerData.
 */
namespace Duskhollow;

// How the own player aims abilities and votes at the seat.
public sealed partial class PlayerController
{
    public void OnShowTargetAbility(PlayerController pcMine)
    {
    }

    public void HideHintTargetAbility()
    {
    }

    public void ActiveButtonAbilityOtherPlayer(bool isActive)
    {
    }

    public void OnSetZazovudaLeaderAbilityHintTarget(RoleCode roleCode, bool isActive)
    {
    }

    public void OnBomberAbilityHintTarget(RoleCode roleCode, bool isActive)
    {
    }

    public void SetAbilityVillageVoting(PlayerController pcMine)
    {
    }

    public void DisableAbilityVillageVoting()
    {
    }
}
