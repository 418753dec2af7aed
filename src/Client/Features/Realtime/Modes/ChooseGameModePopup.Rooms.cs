/*
 * Fills the two room cards with a line that counts the open rooms, and starts the two ways to play
 * that need a room: one opens the lobby, the other hosts a party and joins it with the token from
 * the service.
 */
using System.Globalization;

namespace Duskhollow;

// The ways to play that begin in a room.
public sealed partial class ChooseGameModePopup
{
    private const string RoomEvent = TrackingEventName.ENTER_CUSTOM_MODE_EVENT;

    private async void SetupCustomMode()
    {
        var rooms = await this.Still(_pwfManager.GetCustomModeRoomCount());
        // With no rooms the line is empty, and Setup then hides the card's text.
        var line = rooms < 1 ? "" : Utilities.GetLocalize("CUSTOM_MODE_ROOM_COUNT").Replace("{room_count}", rooms.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);
        btnCustomMode.Setup(line);
        btnCustomMode2.Setup(line);
    }

    private static void OnPlayCustomMode()
    {
        ScreenTracking.Enter(RoomEvent);
        Popups.ShowPopup<LobbyPopup>(UtilityUI.LowPopupContainerTf!);
    }

    private async Task OnPlayWithFriend()
    {
        ScreenTracking.Enter(RoomEvent);
        var response = await Playfab.ApiService.HostPWFRoom(null);
        // Without a token nobody joins, and Play still goes on to hide the popup.
        if (!response.HasError && response.result?.data is { host_token: { Length: > 0 } token })
            _pwfManager.JoinRoom(PWFManager.HeadersFor(token), TypePWF.SameGang);
    }
}
