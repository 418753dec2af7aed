/*
 * Explains couples and starts a divorce. The button asks for confirmation, Part sends the request,
 * and on success the caller's callback runs before the popup closes.
 */
namespace Duskhollow;

/// <summary>Tells what couples are, and lets a partner ask to part.</summary>
public sealed class CoupleInfoPopup : BasePopup
{
    [FromTemplate] private Button btnDivorce = null!;
    [FromTemplate] private Text txtDivorce = null!;
    [FromTemplate] private SceneObject _goDivorce = null!;

    private Action? onSendDivorceRequest;
    [Manager] private CoupleController _coupleController = null!;

    /// <param name="onSendDivorceRequest">Called when the partner has been told.</param>
    public void SetData(Action? onSendDivorceRequest) => this.onSendDivorceRequest = onSendDivorceRequest;

    protected override void OnCreate()
    {
        base.OnCreate();
        _goDivorce.SetActive(_coupleController.CoupleId != "");
        btnDivorce.Clicked += BtnSendDivorceRequest_OnClicked;
        // A profile that is not loaded counts as not divorcing and leaves the button usable.
        if (_coupleController.coupleProfileData?.coupleStatus != CoupleStatus.DIVORCING)
            return;
        btnDivorce.Interactable = false;
        txtDivorce.Value = Utilities.GetLocalize("DIVORCE_REQUEST_SENT");
    }

    private void BtnSendDivorceRequest_OnClicked()
    {
        // Checked again at the click, since the couple may have ended while the popup was open.
        if (_coupleController.CoupleId == "")
            Notices.Show("NOT_IN_COUPLE");
        else
            Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("COUPLE_DIVORCE_CONFIRM_DESC"), Part, "NOTICE");
    }

    private async void Part()
    {
        if (!await Waiting.For(_coupleController.SendDivorceRequest(_coupleController.CoupleId)))
            return;
        // Called even if the popup was closed during the wait, so that the page behind it still
        // shows the new state.
        onSendDivorceRequest?.Invoke();
        if (this.Exists())
            Hide();
    }
}
