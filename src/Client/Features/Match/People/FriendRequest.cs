namespace Duskhollow;

/// <summary>Asks somebody to be friends.</summary>
public static class FriendRequest
{
    private const string Ask = "1";
    private const float NoticeSeconds = 2;

    /// <summary>Sends the request and says so. False when it didn't arrive.</summary>
    public static async Task<bool> Send(string playerId)
    {
        var installer = GameInstaller.Instance;
        if ((await installer.GetManager<PlayfabManager>().ApiService.DoFriendAction(Ask, playerId)).HasError)
            return false;
        installer.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("SEND_REQUEST_FRIEND_SUCCESS"), NoticeSeconds);
        return true;
    }
}
