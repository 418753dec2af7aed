/*
 * Shows one player's seat and name and ties three buttons to the actions that the caller hands to
 * InitData.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the player can do about somebody at the microphone.</summary>
public sealed class PlayerMicPopup : BasePopup
{
    [FromTemplate] private Text seatTxt = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Button reportBtn = null!;
    [FromTemplate] private Button muteBtn = null!;
    [FromTemplate] private Button sendGiftBtn = null!;

    /// <param name="seat_idx">Shown as it is.</param>
    public void InitData(int seat_idx, string name, Action reportAction, Action sendGiftAction, Action muteAction)
    {
        seatTxt.Value = seat_idx.ToString(CultureInfo.InvariantCulture);
        nameTxt.Value = PlayerText.AsWritten(name);
        // Each button runs its action first and then closes the popup. Handlers add up, so
        // InitData is to be called once for each popup; after a second call one tap would run both
        // actions.
        foreach (var (button, act) in new[] { (reportBtn, reportAction), (sendGiftBtn, sendGiftAction), (muteBtn, muteAction) })
            button.Clicked += () =>
            {
                act();
                Hide();
            };
    }
}
