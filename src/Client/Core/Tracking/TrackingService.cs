/*
 * Sends events to the platform's analytics service, or holds them back until it is ready. LogEvent
 * is the way in, and the methods for screens, currencies, the tutorial and levels only build its
 * arguments. SetupAfterFirebaseInitialized has to run once the service is up: it sends what has
 * waited, in the order it was told. From then on LogEvent goes straight to Send.
 */
namespace Duskhollow;

/// <summary>Through which the game tells what players do. What is told before the service is ready waits for it.</summary>
public static class TrackingService
{
    private const string TAG = "TrackingServiceLogEvent";

    private static readonly List<(string Name, IReadOnlyList<TrackingParameter> Parameters)> lsCachedEvent = [];
    /// <summary>
    /// The service that setup was last done for; null before the first setup.
    /// </summary>
    private static IAnalytics? ready;

    public static void LogEvent(string name) => LogEvent(name, []);

    public static void LogEvent(string name, IReadOnlyList<TrackingParameter> parameters)
    {
        // Compares objects, so if the platform comes to hold another service, events wait again
        // until setup has run for that one.
        if (ready == Platform.Current.Analytics)
        {
            Send(name, parameters);
            return;
        }

        // Keeps the caller's list itself, not a copy, so the caller must leave it unchanged.
        lsCachedEvent.Add((name, parameters));
    }

    public static void LogScreenView(string screenName, string screenClass) =>
        LogEvent("screen_view", [new("screen_name", screenName), new("screen_class", screenClass)]);

    public static void LogEarnCurrency(string currency, long quantity) =>
        LogEvent("earn_virtual_currency", [new("virtual_currency_name", currency), new("value", quantity)]);

    public static void LogSpendCurrency(string itemName, string currency, long quantity) =>
        LogEvent("spend_virtual_currency", [new("item_name", itemName), new("virtual_currency_name", currency), new("value", quantity)]);

    public static void LogTutorialBegin() => LogEvent("tutorial_begin");

    public static void LogTutorialComplete() => LogEvent("tutorial_complete");

    public static void LogLevelUp(long level) => LogEvent("level_up", [new("character", "main"), new("level", level)]);

    /// <summary>What is told of the player with every screen.</summary>
    public static List<TrackingParameter> BuildAllScreenParameter(PlayfabPlayerData playerData) =>
    [
        new(TrackingParameterName.DAY_ACTIVE, playerData.dayActive),
        new(TrackingParameterName.DAY_SINCE_REGISTER, playerData.daySinceRegister),
        new(TrackingParameterName.TOTAL_MATCH, playerData.TotalMatch),
        new(TrackingParameterName.TOTAL_PURCHASE, playerData.totalPurchase),
        new(TrackingParameterName.TOTAL_PURCHASE_COUNT, playerData.totalPurchaseCount),
    ];

    /// <summary>What is told with the screens of a match.</summary>
    public static List<TrackingParameter> BuildMatchScreenParameter(PlayfabPlayerData playerData, int matchNightCount, int matchDayCount, string communicationType, string gameModeType) =>
    [
        .. BuildAllScreenParameter(playerData),
        new(TrackingParameterName.MATCH_NIGHT_COUNT, matchNightCount),
        new(TrackingParameterName.MATCH_DAY_COUNT, matchDayCount),
        new(TrackingParameterName.COMMUNICATION, communicationType),
        new(TrackingParameterName.MODE, gameModeType),
    ];

    /// <summary>The service is ready: tells it what has waited.</summary>
    public static void SetupAfterFirebaseInitialized()
    {
        // Has to come before the loop: an event told during the sending would otherwise be added
        // to the list being walked, and the foreach would throw.
        ready = Platform.Current.Analytics;
        foreach (var (name, parameters) in lsCachedEvent)
            Send(name, parameters);
        // Keeps a second setup from telling the same events again. Those that failed go too, and
        // are not retried.
        lsCachedEvent.Clear();
    }

    private static void Send(string name, IReadOnlyList<TrackingParameter> parameters)
    {
        // Caught for each event, so that one failure neither stops the loop in the setup nor
        // reaches the game code that told the event.
        try
        {
            Platform.Current.Analytics.LogEvent(name, parameters);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"SendEventToFirebase: Failed to log event={name} with exception={error.Message}");
        }
    }
}
