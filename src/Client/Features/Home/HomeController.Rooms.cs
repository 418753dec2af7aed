namespace Duskhollow;

// The rooms of friends open at home.
public sealed partial class HomeController
{
    private void ListenToParty()
    {
        _pWFManager.OnJoinPWFStarted += JoinPWFStarted;
        _pWFManager.OnJoinCustomRoomStarted += JoinCustomModeStarted;
        _pWFManager.OnReconnectPWFSuccess += ReconnectPWFRoom;
    }

    private void StopListeningToParty()
    {
        _pWFManager.OnJoinPWFStarted -= JoinPWFStarted;
        _pWFManager.OnJoinCustomRoomStarted -= JoinCustomModeStarted;
        _pWFManager.OnReconnectPWFSuccess -= ReconnectPWFRoom;
    }

    private void JoinPWFStarted() => LoadPWFPopup();

    private void JoinCustomModeStarted() => LoadCustomModePopup();

    // it fills itself with what the room says; a party that comes back shows at once who was there
    private void ReconnectPWFRoom(PWFSaveData saveData) => Start(async routine =>
    {
        // home itself may just be coming into being
        await routine.NextFrame();
        if (saveData.CustomData is not { } rules)
        {
            LoadPWFPopup().HandleRoomUpdateMessage(saveData.RoomDetail ?? new());
            return;
        }

        var room = LoadCustomModePopup();
        room.HandleRoomUpdateMessage(saveData.RoomDetail ?? new());
        room.HandRoomUpdateCustomMessage(rules);
    });

    private CreateRoomPopup LoadCustomModePopup() => _popupManager.ShowPopup<CreateRoomPopup>(canvasMenuTf);

    private PlayWithFriendRoomPopup LoadPWFPopup()
    {
        var popup = _popupManager.ShowPopup<PlayWithFriendRoomPopup>(canvasMenuTf);
        popup._backOrFindMatchAction = BtnGameMode_OnClicked;
        return popup;
    }
}
