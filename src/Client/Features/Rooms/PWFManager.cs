namespace Duskhollow;

/// <summary>Holds the room in which friends meet, from the first invitation over all their matches until they part.</summary>
public sealed partial class PWFManager : Component
{
    private const string TAG = nameof(PWFManager);
    private const string PWF_SOCKET_NAME = "events/play_with_friend";
    private const string Key = "PWF-Authorization";

    // a room that says nothing for so long isn't there
    private const int PatienceInMs = 30000;

    private SocketIOService? _socketIOService;
    private PWFSaveData _saveData = new();
    private string _ownerId = "";
    private bool joining;
    private bool heard;
    private int _roomCount;
    private double _lastGetRoomCountTime;
    [Manager] private SocketEmitAckManager _socketEmitAckManager = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;

    /// <summary>A party's room is about to be entered.</summary>
    public event Action? OnJoinPWFStarted;

    /// <summary>A custom room is about to be entered.</summary>
    public event Action? OnJoinCustomRoomStarted;

    /// <summary>The party is back from a match, or was found again after a restart.</summary>
    public event Action<PWFSaveData>? OnReconnectPWFSuccess;

    /// <summary>Whether the player is in a room.</summary>
    public bool IsPWF { get; private set; }

    /// <summary>Whether the player can go into a room: one at a time, and none during a search or a match.</summary>
    public bool CanJoin => !IsPWF && !joining && Screens.IsInMenu();

    /// <summary>What has gone on in the room.</summary>
    public RoomTalk Talk { get; private set; } = new();

    /// <summary>With what the party has gone into its match.</summary>
    public MatchFoundMessage? Message { get; set; }

    /// <summary>Whether a room waits for the player, perhaps from before a restart.</summary>
    public static bool HasSavedParty => !string.IsNullOrEmpty(Saved);

    // the key to a room is nobody else's
    private static string? Saved
    {
        get => Platform.Current.Data.Secrets.Get(SaveTag.PWF_Save);
        set => Platform.Current.Data.Secrets.Set(SaveTag.PWF_Save, value);
    }

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    public static Dictionary<string, string> HeadersFor(string token) => new() { [Key] = token };

    /// <summary>Goes into the room of a party.</summary>
    public void JoinRoom(Dictionary<string, string> headers, TypePWF type) => Join(OnJoinPWFStarted, headers, type);

    /// <summary>Goes into a room with rules of its own.</summary>
    public void JoinPWFCustomRoom(Dictionary<string, string> headers) => Join(OnJoinCustomRoomStarted, headers, TypePWF.Custom);

    /// <summary>Asks for the key to a room by its number, and goes in.</summary>
    public async Task<bool> CheckToJoinPWFCustomRoom(string roomNumber, string roomPassword)
    {
        var response = await Waiting.For(Playfab.ApiService.JoinPWFCustomRoom(roomNumber, roomPassword));
        if (response.HasError || response.result?.data is not { join_token: { Length: > 0 } token })
            return false;
        JoinPWFCustomRoom(HeadersFor(token));
        return true;
    }

    /// <summary>How many custom rooms are open. Asked at most every few seconds.</summary>
    public async Task<int> GetCustomModeRoomCount()
    {
        if (Game.Current.Real.Time - _lastGetRoomCountTime < Setting.delayTimeBeforeGetCustomModeRoomCount)
            return _roomCount;
        var response = await Playfab.ApiService.Quietly.GetPWFCustomRoomCount();
        if (response.HasError || response.result?.data is not { } rooms)
        {
            Log.Error(TAG, "GetCustomModeRoomCount: error=" + response.error);
            return 0;
        }

        _lastGetRoomCountTime = Game.Current.Real.Time;
        return _roomCount = rooms.roomCount;
    }

    /// <summary>Takes the player back into the room that a restart has interrupted, if it still stands.</summary>
    public async void ReconnectPWF()
    {
        if (IsPWF || joining || Saved is not { Length: > 0 } text)
            return;
        if (Utilities.DeserializeObject<PWFSaveData>(text) is not { DictHead.Count: > 0 } saved)
            return;
        Talk = RoomTalk.Saved();
        if (!await ComeBack(saved))
            AskBackIntoMatch();
    }

    /// <summary>Brings the party back into its room after a match.</summary>
    public void ReconnectRoom()
    {
        DestroyPWFInGame();
        if (farewell is { } reason)
        {
            SetDataLeavePWF();
            if (reason != "")
                Popups.ShowPopupGenericInfo(Utilities.GetLocalize(reason));
        }

        if (!IsPWF)
            return;
        SetIsPlaying(false);
        OnReconnectPWFSuccess?.Invoke(_saveData);
        OfferLostMatch();
    }

    // whom a broken line has kept out of his match is asked back by the room: it goes on, and he would be missed there
    private async void OfferLostMatch()
    {
        if (Admin.currentMatchId is not null && await _vlmMatchmaking.FindRunning() is { } match && match.matchInstance!.Id == Admin.currentMatchId && IsPWF)
            Found(match);
    }

    /// <summary>Tells the others that the player leaves for good.</summary>
    public void CallQuit()
    {
        if (!IsPWF)
            return;
        SavePWFData(false);
        Emit("leave", []);
    }

    /// <summary>Closes the way to the room.</summary>
    public async Task DisconnectSocket()
    {
        if (!IsPWF)
            return;
        SetDataLeavePWF();
        await CloseSocket();
    }

    protected override void OnCreate() => this.RegisterListener<LogoutSignal>(OnLogout);

    protected override void OnDestroyed() => CloseSocket().Forget();

    private async void Join(Action? started, Dictionary<string, string> headers, TypePWF type)
    {
        if (!CanJoin)
            return;
        joining = true;
        try
        {
            _saveData = new();
            _ownerId = "";
            Talk = new();
            RoomTalk.Forget();
            started?.Invoke();
            await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(Setting.technicalSetting.delayTimeForPwfUIBeReady));
            IsPWF = await ConnectRoom(headers, type);
            if (!IsPWF)
                HandleHostLeaveAction?.Invoke("");
        }
        finally
        {
            joining = false;
        }

        if (IsPWF)
            await WaitForAnswer(_socketIOService!);
    }

    /// <summary>Goes back into a room without being asked to; false when it is gone or doesn't answer in time.</summary>
    private async Task<bool> ComeBack(PWFSaveData saved)
    {
        _saveData = saved;
        joining = true;
        try
        {
            IsPWF = await ConnectRoom(saved.DictHead!, saved.Type);
            if (IsPWF)
                await TaskTool.WaitUntil(() => heard || !IsPWF || _socketIOService?.IsTurnedAway == true, PatienceInMs, 100);
        }
        finally
        {
            joining = false;
        }

        if (!IsPWF)
            return false;
        if (!heard || !Screens.IsInMenu())
        {
            // nobody has asked for it, so nobody needs to hear that it is gone
            CallQuit();
            SetDataLeavePWF();
            await CloseSocket();
            return false;
        }

        // no search outlives the window
        if (_saveData.RoomDetail?.search is not null)
            HostCancelMatch();
        OnReconnectPWFSuccess?.Invoke(_saveData);
        return true;
    }

    private async Task WaitForAnswer(SocketIOService socket)
    {
        await Waiting.For(TaskTool.WaitUntil(() => heard || socket != _socketIOService || socket.IsTurnedAway, PatienceInMs, 100));
        if (!heard && socket == _socketIOService)
            ConnectError(new() { ["error"] = "NETWORK_ERROR" });
    }

    private async Task<bool> ConnectRoom(Dictionary<string, string> headers, TypePWF type)
    {
        try
        {
            await Waiting.For(CloseSocket());
            heard = false;
            var socket = _socketIOService = new SocketIOService(
                Playfab.GetSocket(Constant.PWF_SOCKET_KEY), Admin.playerAccessToken?.Get() ?? "", PWF_SOCKET_NAME)
            {
                FreshToken = () => Admin.playerAccessToken?.Get(),
            };
            Listen(socket);
            socket.Connect(dictHeader: headers);
            _saveData.DictHead = headers;
            _saveData.Type = type;
            SavePWFData(true);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(TAG, "JoinRoom error: " + error.Message);
            Popups.ShowPopupGenericError(Utilities.GetLocalize("UNKNOWN_ERROR"));
            return false;
        }
    }

    private async Task CloseSocket()
    {
        var socket = _socketIOService;
        _socketIOService = null;
        if (socket is null)
            unsaid.Clear();
        else
            await unsaid.Close(socket);
    }

    // the party would have done it
    private void AskBackIntoMatch() => _vlmMatchmaking.CheckReconnectMatch(null).Forget();

    private void SetDataLeavePWF()
    {
        IsPWF = false;
        SavePWFData(false);
        _ownerId = "";
        Message = null;
        waitingMatch = null;
        farewell = null;
    }

    private void SavePWFData(bool save)
    {
        if (!save)
        {
            _saveData = new();
            RoomTalk.Forget();
        }

        Saved = save ? Utilities.SerializeObject(_saveData) : null;
    }

    private void OnLogout(LogoutSignal signal)
    {
        CallQuit();
        SetDataLeavePWF();
        CloseSocket().Forget();
    }
}
