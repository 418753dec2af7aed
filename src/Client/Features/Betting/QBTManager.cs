/*
 * Connects to the table's socket, keeps the room and the state of play, and links the seats, the
 * table and the chat with the server. OnCreate reads the settings and subscribes, SetData
 * connects, and a countdown gives up if no message comes. OnMessageReceived then passes rooms on
 * to the round handling and chat lines to the seats, while Send carries stakes, withdrawals and
 * chat the other way. Once CurrentState is Leaving, messages and errors are ignored. OnDestroyed
 * unsubscribes, disconnects and, after a visit, fetches the inventory.
 */
using Newtonsoft.Json.Linq;
using Duskhollow.QBT;

namespace Duskhollow;

/// <summary>
/// Sits at the betting table for the player: follows the rounds that the server runs, sends stakes, and shows what the
/// others do. The server alone decides what everybody has and wins; each of its updates puts right what was guessed here.
/// </summary>
public sealed partial class QBTManager : Component
{
    public const string Gold = Currency.GOLD;
    public const string Gems = Currency.GEM;

    private const string TAG = nameof(QBTManager);

    [FromTemplate] private QBTChatController _chatController = null!;
    [FromTemplate] private QBTTableController _tableController = null!;
    [FromTemplate] private QBTPlayerController _playerController = null!;

    private readonly string _socketHost = "events/qbt";
    private readonly Dictionary<string, object> dataEmitEvent = [];
    private State _currentState;
    private Room? _currentRoom;
    private PlayTable? _currentTable;
    private string _playCurrency = "";
    private QBTBetSetting _betSetting = new();
    private QBTClientSetting _clientSetting = new();
    private SocketIOService? _socketIOService;
    private bool _isCancelCountDownTimeOut;
    /// <summary>
    /// Counted down once a second until the first message; the tenth call gives up.
    /// </summary>
    private int _timeOutLeaveQbt = 10;
    private int _currentAmountBetted;
    private Routine? round;

    /// <summary>The table can't be played at any more.</summary>
    public event System.Action? onForceQuit;

    public event Action<State>? onCurrentStateChange;

    public State CurrentState
    {
        get => _currentState;
        set
        {
            _currentState = value;
            // Raised on every assignment, also when the value stays the same.
            onCurrentStateChange?.Invoke(value);
        }
    }

    /// <summary>The server's time, as far as it is known here.</summary>
    private long Now => _dailyData.estimatedServerTimeQBT;

    // both are read anew while the player sits here
    private DailyData _dailyData => GlobalData.Get<DailyData>() ?? new();

    private PlayfabPlayerData _playerData => Admin.playerData;

    /// <summary>The player's own record at the table.</summary>
    private QBT.PlayerData Mine => _currentRoom!.dictPlayer.GetValueOrDefault(_playerData.playerId) ?? throw QBTPlayerController.NotInRoom();

    /// <summary>Sits down at the table for gold or for gems.</summary>
    public void SetData(string playCurrency)
    {
        // Needs OnCreate to have run for the socket and the settings. The loading sign stays until
        // the first room arrives, the countdown runs out or the component is destroyed.
        _playCurrency = playCurrency;
        _playerController.Init(playCurrency);
        _tableController.Init(playCurrency, _clientSetting);
        UtilityUI.ShowLoadingWaiting(true);
        Connect(new Dictionary<string, string> { ["currency"] = playCurrency });
    }

    /// <summary>Gets up: the player's balance is what he has plus what lies on the table, until the server says better.</summary>
    public void LeaveRoom()
    {
        if (_currentRoom is null)
            return;
        if (_currentRoom.dictPlayer.GetValueOrDefault(_playerData.playerId) is { } mine)
        {
            _currentAmountBetted = Math.Max(0, _mineBet.totalBetAmount) + MyStakes().Sum(static stake => stake.amount);
            // The budget is already less what was gathered and staked, so both are added back: 700
            // left, 200 gathered and 100 on the table give 1000.
            var balance = mine.budget + _currentAmountBetted;
            if (_playCurrency == Gems)
                _playerData.gem = balance;
            else
                _playerData.gold = balance;
            this.PostEvent(_playerData);
        }

        // From now on room updates are ignored, and a waiting round can't open betting again.
        CurrentState = State.Leaving;
    }

    /// <summary>Shows another balance at the player's seat, less what he has staked.</summary>
    public void UpdateMineBudget(int newBudget) => _playerController.UpdateMineBudget(Math.Max(0, newBudget - MyStakes().Sum(static stake => stake.amount)));

    protected override void OnCreate()
    {
        // Without a configuration the defaults of the setting classes apply.
        _clientSetting = GlobalData.Get<QBTConfig>()?.setting?.client ?? new();
        _betSetting = _clientSetting.betSetting ?? new();
        _socketIOService = new SocketIOService(Playfab.GetSocket(Constant.QBT_SOCKET_KEY), Admin.playerAccessToken?.Get() ?? "", _socketHost)
        {
            FreshToken = () => Admin.playerAccessToken?.Get(),
        };
        _socketIOService.SubscribeEvent<JToken>("message", OnMessageReceived);
        CurrentState = State.Joining;
        _playerController.onWithdrawBet += WithDrawMyBet;
        _playerController.onBetAmountChanged += OnBetAmountChanged;
        onCurrentStateChange += _tableController.OnCurrentStateChange;
        _tableController.onPlaceBetForSelf += OnPlaceBetForSelf;
        _tableController.onBettingEnd += OnBettingEnd;
        _tableController.onRequestResult += GetResult;
        _tableController.onCheckBetBeforeEnd += OnCheckBetBeforeBettingEnd;
        _chatController.onSendChat += SendChat;
        Playfab.PlayerService.onBuyGemQBTSuccess += BuyGemEvent;
    }

    protected override async void OnDestroyed()
    {
        _playerController.onWithdrawBet -= WithDrawMyBet;
        _playerController.onBetAmountChanged -= OnBetAmountChanged;
        onCurrentStateChange -= _tableController.OnCurrentStateChange;
        _tableController.onPlaceBetForSelf -= OnPlaceBetForSelf;
        _tableController.onBettingEnd -= OnBettingEnd;
        _tableController.onRequestResult -= GetResult;
        _tableController.onCheckBetBeforeEnd -= OnCheckBetBeforeBettingEnd;
        _chatController.onSendChat -= SendChat;
        // This event belongs to a service outside the table, so a handler left on it would keep a
        // destroyed table answering purchases.
        Playfab.PlayerService.onBuyGemQBTSuccess -= BuyGemEvent;
        _dailyData.estimatedServerTimeQBT = 0;
        Cancel();
        // No room ever came, so the loading sign from SetData may still be showing.
        if (_currentRoom is null)
            UtilityUI.ShowLoadingWaiting(false);
        await DisConnect();
        // stakes may have been lost or won: only the service knows
        if (_currentRoom is not null && Admin.playerAccessToken is not null)
            await Playfab.PlayerService.GetInventoryData();
    }

    private void Connect(IReadOnlyDictionary<string, string> query)
    {
        _socketIOService!.Connect(query);
        Repeat(CountDownLeaveQBTTimeOut, 0, 1);
    }

    private async Task DisConnect()
    {
        var socket = _socketIOService;
        // Cleared before the wait, so that nothing more is sent while the socket closes and a
        // second call finds nothing to close.
        _socketIOService = null;
        if (socket is not null)
            await socket.Disconnect();
    }

    private void CountDownLeaveQBTTimeOut()
    {
        if (--_timeOutLeaveQbt > 0)
            return;
        Cancel(CountDownLeaveQBTTimeOut);
        _timeOutLeaveQbt = 0;
        UtilityUI.ShowLoadingWaiting(false);
        onForceQuit?.Invoke();
        Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_FROM_SERVER"));
    }

    internal void OnMessageReceived(JToken message)
    {
        // Any message proves that the server answers, even one that is thrown away below.
        if (!_isCancelCountDownTimeOut)
        {
            _isCancelCountDownTimeOut = true;
            Cancel(CountDownLeaveQBTTimeOut);
        }

        // Dropped are messages after leaving, those that aren't objects and those without a text
        // as type.
        if (CurrentState == State.Leaving || message is not JObject known || known["type"] is not { Type: JTokenType.String } type)
            return;
        switch ((string?)type)
        {
            // A room that comes out as null falls to the next case, which logs it; this one must
            // therefore stand first.
            case ExtCode.QBT_UPDATE_ROOM_BET when Utilities.DeserializeObject<Room>(known["room"]?.ToString() ?? "null") is { } room:
                OnRoom(room);
                break;
            case ExtCode.QBT_UPDATE_ROOM_BET:
                Log.Error(TAG, "Room in msg is null");
                break;
            case ExtCode.QBT_CHAT_ROOM when known["data"] is JObject data && known["sender"] is JObject sender:
                OnChat(data["msg"]?.ToString() ?? "", sender["uid"]?.ToString() ?? "");
                break;
        }
    }

    private void OnChat(string message, string playerId)
    {
        // A line from somebody without a seat is dropped, so the seat number below is never -1.
        // Seats 0 to 3 count as left, and so does the player's own, whose number is 0.
        if (message != "" && playerId != "" && _playerController.GetPlayerTransform(playerId) is { } seat)
            _chatController.ShowChat(message, seat, _playerController.GetPlayerSeat(playerId) < QBTPlayerController.LeftSeats);
    }

    private void SendChat(string message) => Send("chat", ("msg", message));

    private void BuyGemEvent() => Send("fetch_player_info");

    private void Send(string name, params ReadOnlySpan<(string Key, object Value)> payload)
    {
        // Until the first room is known there is no id to send, so the message is dropped.
        if (_currentRoom is null)
            return;
        // The dictionary is shared by all messages; uncleared, the target and amount of a bet
        // would go along with a later chat line.
        dataEmitEvent.Clear();
        dataEmitEvent["room_id"] = _currentRoom.id;
        foreach (var (key, value) in payload)
            dataEmitEvent[key] = value;
        _socketIOService?.Emit(name, dataEmitEvent);
    }

    private void HandleError(Exception exception)
    {
        if (CurrentState == State.Leaving)
            return;
        // Only errors marked as critical, such as the one from NotInRoom, end the visit; others
        // are logged, and play goes on with the next update.
        if (exception.Data[ErrorType.CRITICAL] is not { } reason)
        {
            Log.Error(TAG, "Something went wrong " + exception.Message);
            return;
        }

        Log.Error(TAG, $"Critical error: {reason}");
        // Set before the popup, so errors that follow open no second one; onForceQuit waits here
        // for the popup's callback.
        CurrentState = State.Leaving;
        Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), exception.Message, () => onForceQuit?.Invoke());
    }
}
