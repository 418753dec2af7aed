using System.Globalization;

namespace Duskhollow;

/// <summary>The chat that a whole server shares: counts what the player hasn't read, and lets them write now and then.</summary>
public sealed class GlobalChatManager : Component
{
    private const string TAG = "GlobalChatManagerTag";

    private const int MostKept = 30;
    private const float SecondsToNextTry = 2;

    private readonly ChatDataSource _chatDataSource = new() { Category = RoomType.Global };
    [Manager] private ChatController _chatController = null!;
    private IReadOnlyList<MessageEventData> _lsNewlyReceivedMessage = [];

    /// <summary>Messages have come; null when the player has read them.</summary>
    public event Action<IReadOnlyList<MessageEventData>?>? OnNewGlobalMsg;

    public event Action? OnUpdateCurrentDelay;

    /// <summary>How many messages the player hasn't read.</summary>
    public int NumberNewMsg { get; private set; }

    /// <summary>Seconds until the player may write again.</summary>
    public double CurrentDelay { get; private set; }

    /// <summary>Whether the player's server has such a chat.</summary>
    public bool IsEnabled => Setting.lsServerEnableGlobalChat.Contains(DataAdmin.ServerCode);

    private string ReadKey => $"{SaveTag.GlobalChatRead}{Admin.playerData.playerId}_{DataAdmin.ServerCode}";

    private GlobalChatSetting Setting => Admin.clientSettingSystemData.setting.globalChatSetting;

    public ChatDataSource GetGlobalChatDataSource() => _chatDataSource;

    /// <summary>What has come last, the newest at the end.</summary>
    public IReadOnlyList<MessageEventData> GetNewestMessageReceivedFromServer() => _lsNewlyReceivedMessage;

    /// <summary>Makes everything ready for a newly logged in player.</summary>
    public void Initialize() => _chatDataSource.Init("");

    /// <summary>Moves to the chat of the server that the player has chosen.</summary>
    public async Task ReConnectChatWhenUpdateClientSetting()
    {
        this.PostEvent(new ClearChatMessageSignal(RoomType.Global));
        (NumberNewMsg, _lsNewlyReceivedMessage) = (0, []);
        await _chatController.ForceReConnect();
        GetNumberNewMessageInGlobalChatFirstTime();
    }

    /// <summary>Counts what was written while the player was away.</summary>
    public void GetNumberNewMessageInGlobalChatFirstTime()
    {
        if (!IsEnabled)
            return;
        var server = DataAdmin.ServerCode;
        _chatController.FetchChatMessage(
            page =>
            {
                if (server != DataAdmin.ServerCode || !this.Exists())
                    return;
                if (page is null)
                {
                    // the service sends what others write only to whoever has asked; without a connection the next one asks
                    if (_chatController.IsConnectSuccess())
                        Later(GetNumberNewMessageInGlobalChatFirstTime, SecondsToNextTry);
                    return;
                }

                if (page.Count == 0)
                    Log.Info(TAG, "No new msg from server");
                else
                    UpdateNumberNewMessage(page);
                // what home shows can be read in the chat, too, should the line break
                foreach (var message in page)
                    _chatDataSource.Hear(new(message, RoomType.Global));
            },
            0, RoomType.Global, "", server);
    }

    /// <summary>Sends a message, unless the player has written just before.</summary>
    /// <param name="cbError">Called when it can't be sent.</param>
    public void SendChatGlobal(string msg, string requestId, Action? cbError)
    {
        if (CurrentDelay > 0)
        {
            Log.Info(TAG, $"Delay Chat: {CurrentDelay}");
            return;
        }

        if (!IsEnabled)
        {
            cbError?.Invoke();
            return;
        }

        _chatController.SendChatMessage(msg, "None", RoomType.Global, DataAdmin.ServerCode, requestId, cbError);
        BeginDelay();
    }

    /// <summary>The player has read everything.</summary>
    public void ClearNumberNewMsg()
    {
        if (_lsNewlyReceivedMessage is [.., var newest])
            DataManager.SetString(ReadKey, newest.iat);
        NumberNewMsg = 0;
        OnNewGlobalMsg?.Invoke(null);
    }

    protected override void OnCreate()
    {
        Object.Add(_chatDataSource);
        this.RegisterListener<ChatMessageSignal>(OnNewGlobalChatReceived);
        this.RegisterListener<ChatControllerReconnect>(ReconnectProxy);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    private void ReconnectProxy(ChatControllerReconnect signal)
    {
        _chatDataSource.Reconnect();
        GetNumberNewMessageInGlobalChatFirstTime();
    }

    private void OnLogout(LogoutSignal signal) => (NumberNewMsg, _lsNewlyReceivedMessage) = (0, []);

    private void OnNewGlobalChatReceived(ChatMessageSignal signal)
    {
        if (signal.roomType != RoomType.Global)
            return;
        // the service counts from the moment in which it got the message
        if (signal.messageData.sender.uid == Admin.playerData.playerId)
            BeginDelay();
        UpdateNumberNewMessage([signal.messageData]);
    }

    private void UpdateNumberNewMessage(List<MessageEventData> lsMsg)
    {
        NumberNewMsg += CountUnread(lsMsg);

        // home begins anew after each match, and shows these again; what a break has held up comes after newer ones
        _lsNewlyReceivedMessage = [.. _lsNewlyReceivedMessage.Concat(lsMsg).DistinctBy(static message => message.id).OrderBy(static message => message.iat, StringComparer.Ordinal).TakeLast(MostKept)];
        OnNewGlobalMsg?.Invoke(_lsNewlyReceivedMessage);
    }

    // this machine also keeps lines that nobody has looked at; a page brings those again that came live and were counted then
    private int CountUnread(List<MessageEventData> lsMsg)
    {
        var (own, read) = (Admin.playerData.playerId, DataManager.GetString(ReadKey));
        return lsMsg.Count(message => message.sender.uid != own && string.CompareOrdinal(message.iat, read) > 0 && !_lsNewlyReceivedMessage.Any(known => known.id == message.id));
    }

    private void BeginDelay()
    {
        var running = CurrentDelay > 0;
        CurrentDelay = Setting.limitGlobalChatTime;
        OnUpdateCurrentDelay?.Invoke();
        if (!running)
            Start(CountDownDelayChat);
    }

    private async Task CountDownDelayChat(Routine routine)
    {
        while (CurrentDelay > 0)
        {
            await routine.Seconds(1);
            CurrentDelay = Math.Max(0, CurrentDelay - 1);
            OnUpdateCurrentDelay?.Invoke();
        }
    }
}
