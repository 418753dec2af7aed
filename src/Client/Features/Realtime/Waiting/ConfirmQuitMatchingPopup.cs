/*
 * Leaves the decision to the caller: quitting runs the callback that SetData stored, while the way
 * to the outside chat opens a link and closes the popup without it, so the search goes on. SetData
 * must come before the click, or quitting only hides the popup.
 */
namespace Duskhollow;

/// <summary>Asks before a search ends while few players are online, and shows where others meet.</summary>
public sealed class ConfirmQuitMatchingPopup : BasePopup
{
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Button _btnDiscord = null!;
    [FromTemplate] private Button _btnQuit = null!;

    private Action? _cbConfirmQuitMatching;

    public void SetData(string localizedDescription, Action cbConfirmQuitMatching)
    {
        _txtDesc.Value = localizedDescription;
        _cbConfirmQuitMatching = cbConfirmQuitMatching;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnDiscord.Clicked += () => Popups.ShowPopupGenericConfirm(
            Utilities.GetLocalize("REDIRECT_TO_DISCORD"), OpenChat, "NOTICE");
        _btnQuit.Clicked += () =>
        {
            // Off before the callback runs, so that a second click can't run it again.
            _btnQuit.Interactable = false;
            _cbConfirmQuitMatching?.Invoke();
            Hide();
        };
    }

    private void OpenChat()
    {
        OutsideLink.Open(Admin.clientSettingSystemData.setting.discordUrl);
        Hide();
    }
}
