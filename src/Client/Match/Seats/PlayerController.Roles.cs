/*
 * Gives the seat its calls for single roles, fed by data rows, counts or other seats. Only
 * OnGangNotice changes state here, by writing to the playerData that all parts of the class share.
 */
namespace Duskhollow;

// What single roles do to a seat.
public sealed partial class PlayerController
{
    public void OnCupidResponse(PlayerCupidData row, bool isCupidInPair)
    {
    }

    public void OnVampireResponse(PlayerVampireData row)
    {
    }

    public void OnBomberData(PlayerBomberData row)
    {
    }

    public void RemoveBombAfterTrigger()
    {
    }

    public void ShowBlasterBombHolderUI(int newBlasterBombHolderIndex)
    {
    }

    public void HideBlasterBombHolderUI()
    {
    }

    public void ShowBlasterBombHolderPassTarget(PlayerController pcMine)
    {
    }

    public void OnResponseAbilityPermanentTargetGangCode(GangCode gangCode)
    {
    }

    public void OnAugurStarCountResponse(int starCount)
    {
    }

    public void OnArmorManScarCountResponse(int scarCount)
    {
    }

    /// <summary>
    /// Writes into the very object that Init was given, so other holders of that PlayerData see the
    /// gang too. Called before Init, it would write to the placeholder player, which Init then
    /// replaces.
    /// </summary>
    public void OnGangNotice(GangCode gangCode) => playerData.gangNow = gangCode;

    public void ShowRobberChooseDay()
    {
    }

    public void OnBeastTamerCastAbility(List<int> lsAdjacentSeatIndex, bool isAdjacentToZazovuda, Action<float> onAnimationEnd)
    {
    }

    public void ShowBeastTamerTargetIndicatorIfAlived(float duration)
    {
    }

    public void ShowSantaGift()
    {
    }

    public void OnZazovudaShamanTargetResponse(int seatIndex)
    {
    }

    public void OnZazovudaAnestheticSelectOtherTarget()
    {
    }
}
