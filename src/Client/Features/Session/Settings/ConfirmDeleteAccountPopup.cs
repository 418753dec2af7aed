/*
 * Locks the yes button behind a countdown before an account can be deleted: InitData binds both
 * buttons and starts CountDown, which alone unlocks yes when it has run to its end.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Asks before an account is deleted, and gives the player time to think.</summary>
public sealed class ConfirmDeleteAccountPopup : BasePopup
{
    private const int SecondsToThink = 15;

    [FromTemplate] private Button _btnYes = null!;
    [FromTemplate] private SceneObject _goBlockBtnYes = null!;
    [FromTemplate] private Button _btnNo = null!;
    [FromTemplate] private Text _txtCountdown = null!;

    /// <param name="cbYes">Deletes the account.</param>
    public void InitData(Action cbYes)
    {
        _btnYes.Interactable = false;
        _goBlockBtnYes.SetActive(true);
        _btnYes.ClearClicked();
        _btnYes.Clicked += () =>
        {
            cbYes();
            Hide();
        };
        _btnNo.ClearClicked();
        _btnNo.Clicked += () => Hide();
        Start(CountDown);
    }

    private async Task CountDown(Routine routine)
    {
        // Zero is shown for a second as well, so 15 down to 0 makes sixteen steps, about 16
        // seconds until yes can be clicked.
        for (var left = SecondsToThink; left >= 0; left--)
        {
            _txtCountdown.Value = left.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(1);
        }

        _btnYes.Interactable = true;
        _goBlockBtnYes.SetActive(false);
    }
}
