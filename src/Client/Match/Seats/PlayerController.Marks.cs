/*
 * Gives the seat its calls for marks and findings, split by what they are told: an ability, a
 * role, a sense, or two seat indexes with one flag for both. None returns a value or stores
 * anything in the seat.
 */
namespace Duskhollow;

// What abilities leave on a seat, and what they have found out about it.
public sealed partial class PlayerController
{
    public void OnResponseInfectingAbility(Ability.Code ability)
    {
    }

    public void OnResponseChooseTargetAbility()
    {
    }

    public void OnResponseAbilityPersistentTarget1(RoleCode localRole)
    {
    }

    public void OnResponseAbilityPermanentTarget1(RoleCode localRole)
    {
    }

    public void OnHideResponseTarget()
    {
    }

    public void OnSeerResponse(int seatIndex, RoleCode roleCode)
    {
    }

    public void OnAuraSeerResponse(int seatIndex, SenseCode senseCode)
    {
    }

    public void OnDetectiveResponse(int seatIndex1, int seatIndex2, bool isSameSide)
    {
    }

    public void OnInspectorResponse(int seatIndex1, int seatIndex2, bool isSameSide)
    {
    }
}
