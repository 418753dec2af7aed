/*
 * Leads from a found match to its connections. OnMatchSetupFinished stores the match, creates the
 * seats and then starts the realtime session and the voice chat; OnConnectedRealtime and
 * OnConnectedVivox report each one as it comes to stand, and OnGameConnectingTimeOut takes both
 * down. Requests to the match's server go through Ask, which drops them when the server portal is
 * switched off, while voice calls don't.
 */
namespace Duskhollow;

// From the found match to the first stage.
public sealed partial class InGameEventManager
{
    /// <summary>All connections stand.</summary>
    public void SendPlayerReady() => Ask(_realTimeManagerPortal.ClientReadyRequest);

    internal void OnConnectedRealtime() => world.inGameController.MarkRealTimeAsConnected();

    /// <summary>The screen stands: the players take their seats, and the match's server is called.</summary>
    internal void OnMatchSetupFinished(MatchingData match)
    {
        _ingameDataAdmin.matchingData = match;
        world.inGameController.ShowLoadingPopup();
        Sounds.StopBgMusic();
        Sounds.PlaySound(AUDIOLIST.match_ready);
        _ingameDataAdmin.SetupReportNormalTicketData();
        world.inGameController.SetLayoutCharacter();
        // One controller for each place in the array, made before the session is requested, so
        // that news from the server finds its seats.
        for (var seat = 0; seat < _ingameDataAdmin.lsPlayerController.Length; seat++)
            world.inGameController.InstantiatePlayerController(seat);
        Ask(() => _realTimeManagerPortal.ConnectToRTSession(match.rtAccessToken, match.rtHost));
        // A match with voice uses its own connect info. In a text match only a spectator gets
        // voice, with the friends' token; everybody else connects to none.
        if (!IsText)
            world.gameVoiceController.ConnectVivoxWithTokenData(match.vivoxConnectInfo);
        else if (_pWFManager.IsSpectator())
            world.gameVoiceController.ConnectVivoxWithTokenDataPWF(match.friendVivoxToken);
        if (_pWFManager.IsFriend())
            world.gameMiscController.SetUIPWF();
    }

    internal void OnConnectedVivox()
    {
        world.inGameController.MarkVivoxAsConnected();
        world.matchEffects.OnSetUIConnectingVivox(false);
    }

    /// <summary>The match doesn't begin.</summary>
    internal async void OnGameConnectingTimeOut()
    {
        // Nobody can await an async void method, so an exception has to be caught and logged here
        // or it would escape unhandled.
        try
        {
            Ask(() => _realTimeManagerPortal.ShowPopupErrorConfirmAndCloseConnection(VillageTrouble.TellLost("CHECK_YOUR_CONNECTION"), "", true));
            if (!_realTimeManagerPortal.IsHubServiceTerminated)
                Ask(() => _realTimeManagerPortal.DisconnectFromMultiplayerSession(false));
            if (!IsText)
                await world.gameVoiceController.DisconnectVivox();
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }
}
