namespace Duskhollow;

/// <summary>Tells where the player goes from home.</summary>
internal static class ScreenTracking
{
    // a newcomer's searches are counted one by one
    private const int SearchesCounted = 20;

    private static PlayfabPlayerData Player => Admin.playerData;

    /// <summary>The player looks at a screen.</summary>
    public static void Enter(string screenEvent)
    {
        TrackingService.LogEvent(screenEvent, TrackingService.BuildAllScreenParameter(Player));
        VlmMatchmaking.LogScreenView(screenEvent);
    }

    /// <summary>The player begins to look for a match of the chosen kind.</summary>
    public static void FindMatch()
    {
        TrackingService.LogEvent(TrackingEventName.FIND_MATCH_EVENT,
        [
            .. TrackingService.BuildAllScreenParameter(Player),
            new(TrackingParameterName.COMMUNICATION, Utilities.GetGameCommunicationType(GameManager.battleType)),
            new(TrackingParameterName.MODE, Utilities.GetGameMode(GameManager.battleType)),
        ]);
        Screens.startMatchTime = DateTime.Now;
        if (Player.TotalMatch <= SearchesCounted)
            TrackingService.LogEvent($"{TrackingEventName.FIND_MATCH_EVENT}_{Player.TotalMatch}");
        VlmMatchmaking.LogScreenView(TrackingEventName.FIND_MATCH_EVENT);
    }
}
