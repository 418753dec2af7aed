namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Explains all roles.</summary>
    public async void ShowViewRolePopup() => (await ShowPopup<ViewRolePopup>(UtilityUI.canvasOverlayTf!)).InitData(Enum.GetValues<RoleCode>());
}
