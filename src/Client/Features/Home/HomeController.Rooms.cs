namespace Duskhollow;

// The rooms of friends open at home.
public sealed partial class HomeController
{
    private void ListenToParty()
    {
        _pWFManager.OnJoinPWFStarted += JoinPWFStarted;
        _pWFManager.OnReconnectPWFSuccess += ReconnectPWFRoom;
    }

    private void StopListeningToParty()
    {
        _pWFManager.OnJoinPWFStarted -= JoinPWFStarted;
        _pWFManager.OnReconnectPWFSuccess -= ReconnectPWFRoom;
    }

    private async void JoinPWFStarted() => await LoadPWFPopup();

    // it fills itself with what the room says; a party that comes back shows at once who was there
    private async void ReconnectPWFRoom(PWFSaveData saveData)
    {
        (await LoadPWFPopup()).HandleRoomUpdateMessage(saveData.RoomDetail ?? new());
    }

    private async Task<PlayWithFriendRoomPopup> LoadPWFPopup()
    {
        var popup = await _popupManager.ShowPopup<PlayWithFriendRoomPopup>(homeManager.rtMenuContainer);
        popup._backOrFindMatchAction = BtnGameMode_OnClicked;
        return popup;
    }
}
