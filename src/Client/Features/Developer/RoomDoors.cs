namespace Duskhollow;

/// <summary>Ways into the older rooms of friends, which no service fills.</summary>
internal static class RoomDoors
{
    [DeveloperDoor("Rooms: a friend for the next search")]
    private static void Invite() => Popups.ShowPlayInvitationPopup(
        new(new() { ["Message"] = Utilities.GetLocalizeParameter(Utilities.GetLocalize("invite_friend_notify"), "Mira") }), SearchTogether, null);

    // the next search begins with Mira
    private static void SearchTogether() =>
        Admin.customGameRoomData.playersInRoom.Add(new("mira", "Mira", CustomGameRoomSystem.RoomRole.Guest, []));
}
