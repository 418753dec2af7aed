/*
 * Logs the showing of the summer banner, and on a tap logs that too, closes the popup and loads
 * the summer event's prefab into the low popup container.
 */
namespace Duskhollow;

/// <summary>Invites the player to the summer event.</summary>
public sealed class JoinEventSummerPopup : BasePopup
{
    [FromTemplate] private Button btnJoinEventSummer = null!;

    protected override void OnFirstFrame()
    {
        btnJoinEventSummer.Clicked += JoinEventSummerClicked;
        TrackingService.LogEvent("xShowBannerJoinEventSummer");
    }

    private void JoinEventSummerClicked()
    {
        TrackingService.LogEvent("xClickedJoinEventSummer");
        Hide();
        Assets.LoadSceneObject(Constant.PATH_SUMMER2021_PREFAB, UtilityUI.LowPopupContainerTf!);
    }
}
