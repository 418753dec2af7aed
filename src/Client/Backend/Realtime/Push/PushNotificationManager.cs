/*
 * Brings the player's notifications in by two ways, the socket and the platform's own messages,
 * and posts each as one PushNotification. Both ways build the same object and end in Tell, which
 * drops an id that has been seen lately. Connect is called from outside and replaces a socket that
 * is still there; logout and destruction close it. A completed login starts the routine that keeps
 * the list of seen ids short, and gives the server the machine's token where there is one.
 */
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>Receives what happens outside the open screen, and tells each thing once.</summary>
public sealed class PushNotificationManager : Component
{
    private const string TAG = nameof(PushNotificationManager);
    private const string SOCKET_NAME = "events/push_notification";
    private const float TIME_DELAY_BETWEEN_CLEANUP = 10;

    /// <summary>
    /// Shared by both ways, so what came through the socket isn't told again when the platform
    /// brings it too.
    /// </summary>
    private readonly HandledPushes handled = new();
    private SocketIOService? socketService;
    private Routine? cleanup;
    private bool isAllowShowBannerNotification;

    /// <summary>A lost connection is there again.</summary>
    public event Action? CameBack;

    /// <summary>Connects to the server that sends it.</summary>
    public async Task Connect()
    {
        await Disconnect();
        socketService = new SocketIOService(Playfab.GetSocket(Constant.PUSH_SOCKET_KEY), Admin.playerAccessToken?.Get() ?? "", SOCKET_NAME) { FreshToken = () => Admin.playerAccessToken?.Get() };
        // Subscribed before connecting, so the very first line already listens when it opens.
        socketService.SubscribeEvent<JToken>("push_notification", OnPushNotification);
        socketService.CameBack += () => CameBack?.Invoke();
        socketService.Connect();
    }

    public async Task Disconnect()
    {
        // The field is emptied before the wait. A second call meanwhile finds null and returns,
        // and a socket that Connect puts there isn't closed by the older call.
        var socket = socketService;
        socketService = null;
        if (socket is not null)
            await socket.Disconnect();
    }

    public void SetAllowToShowBannerNotifcation(bool isAllowToShow)
    {
        isAllowShowBannerNotification = isAllowToShow;
        DataManager.SetBool(SaveTag.NOTIFICATION_SETTING, isAllowToShow);
    }

    /// <summary>Whether the player wants to see banners.</summary>
    public bool IsAllowToShowBannerNotication() => isAllowShowBannerNotification;

    protected override void OnCreate()
    {
        isAllowShowBannerNotification = DataManager.GetBool(SaveTag.NOTIFICATION_SETTING, true);
        this.RegisterListener<OnLoginCompletedSignal>(RegisterPNWhenLoginCompleted);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void OnFirstFrame()
    {
        if (GameManager.IsQualifyToEnablePushNotification())
            Platform.Current.PushMessages.Received += OnMessageReceived;
        GameManager.IncreaseGameOpenCount();
    }

    protected override async void OnDestroyed()
    {
        // Taking off a handler that was never put on does nothing, so the condition of
        // OnFirstFrame needn't be asked again.
        Platform.Current.PushMessages.Received -= OnMessageReceived;
        await Disconnect();
    }

    private async void OnLogout(LogoutSignal signal) => await Disconnect();

    private void OnPushNotification(JToken data)
    {
        // Text gives null for a missing entry, so a message without an id or a code is dropped
        // here.
        if (data is not JObject properties || Text(properties[Constant.PUSH_NOTIFICATION_ID_KEY]) is not { } id || Text(properties[NotificationKey.Code]) is not { } code)
            return;
        Tell(new() { id = id, title = code, dictData = properties.Properties().ToDictionary(static property => property.Name, static property => Text(property.Value) ?? "") });
    }

    private void OnMessageReceived(IReadOnlyDictionary<string, string> data)
    {
        if (!data.TryGetValue("default", out var body))
            return;
        // Without an id it gets a new one and counts as unseen, so two copies of such a message
        // are both told.
        Tell(new()
        {
            id = data.GetValueOrDefault(Constant.PUSH_NOTIFICATION_ID_KEY) ?? Guid.NewGuid().ToString(),
            title = data.GetValueOrDefault("title"),
            body = body,
            dictData = new(data),
        });
    }

    /// <summary>
    /// Flattens a value for dictData: 1.5 becomes "1.5" in every culture, a nested object its JSON
    /// on one line. A JSON null becomes "", while null itself means that the entry is missing.
    /// </summary>
    private static string? Text(JToken? value) => value switch
    {
        null => null,
        JValue { Value: null } => "",
        JValue simple => simple.ToString(System.Globalization.CultureInfo.InvariantCulture),
        _ => value.ToString(Newtonsoft.Json.Formatting.None),
    };

    private void Tell(PushNotification notification)
    {
        // The first to arrive wins; a later copy is dropped even if its title or body differs.
        // Both callers have filled the id.
        if (handled.Add(notification.id!))
            this.PostEvent(notification);
    }

    private async void RegisterPNWhenLoginCompleted(OnLoginCompletedSignal signal)
    {
        // Comes before the return below, because machines without a token collect ids too. A
        // second login finds the routine there and doesn't start another.
        cleanup ??= Start(CheckHandledPushCleanup);
        // a machine without an address for messages gets everything through the socket
        if (!GameManager.IsQualifyToEnablePushNotification() || Platform.Current.PushMessages.Token is not { Length: > 0 } token)
            return;
        var response = await Playfab.ApiService.RegisterPushNotifcation(signal.playerId, new() { ["android_fcm_token"] = token });
        if (response.HasError)
            Log.Error(TAG, "OnRegisterPushNotificationFailed: api error: " + response.error);
    }

    private async Task CheckHandledPushCleanup(Routine routine)
    {
        while (true)
        {
            // At 100 ids the newest 10 stay, so 90 new ones fit before it is full again. With
            // fewer than 10 new ones, as may be at the start, nothing is dropped.
            handled.Trim();
            // Trims are at least this far apart, so a burst may carry the count past 100 for a
            // while.
            await routine.RealSeconds(TIME_DELAY_BETWEEN_CLEANUP);
            await routine.Until(() => handled.IsFull);
        }
    }
}
