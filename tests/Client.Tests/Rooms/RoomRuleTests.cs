/*
 * Drives two room popups in a settled session, the rules of one room and the lobby's list, and
 * checks what the player sees and which calls reached the service.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Rooms;

public sealed class RoomRuleTests
{
    [Fact]
    public void Whoever_closes_the_rules_drops_what_he_has_changed()
    {
        using var session = new SessionBed();
        session.Settle();
        var rules = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<RoomSettingPopup>(UtilityUI.LowPopupContainerTf!);
        // Two and six fill the eight seats, so the tap on the add button below is a change that
        // closing has to drop.
        rules.Init(new() { room_name = "Frogs", room_number = "41943", setting_max_player = 8, dict_role = new() { ["Zazovuda"] = 2, ["Villager"] = 6 } }, 1);
        session.Bed.Run(1);
        session.Bed.Tap("_btnAddPlayer");
        session.Bed.Press(Key.Escape);
        session.Bed.Run(1);
        Assert.False(rules.Exists());
        Assert.Empty(session.Messages);
        Assert.DoesNotContain("update-custom-mode-data", session.Asked);
    }

    [Fact]
    public void Rooms_that_are_read_anew_before_they_have_come_stand_in_the_list_once()
    {
        using var session = new SessionBed();
        session.Settle();
        var rooms = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<LobbyPopup>(UtilityUI.LowPopupContainerTf!);
        // This second reading starts while the first may still be under way, so each room could be
        // added by both.
        rooms.ReadAgain();
        session.See("_txtRoomId");
        session.Bed.Until(() => !GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.IsBusy, "both have come");
        session.Bed.Run(0.5);
        var shown = rooms.Object.FindAll<LobbyCell>().ConvertAll(static room => room.Object.Named("_txtRoomId")!.Get<Text>()!.Value);
        // A room listed twice would make the shown list longer than its distinct copy.
        Assert.Equal(shown.Distinct(), shown);
    }
}
