using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

// What is said between the player and the room.
public sealed partial class PWFManager
{
    private static readonly TimeSpan PauseBeforeAskingAgain = TimeSpan.FromSeconds(0.2);

    // what is said while the line is down
    private readonly Outbox unsaid = new();
    private MatchFoundMessage? waitingMatch;

    // why the player is out of the room since this match; null when they aren't
    private string? farewell;

    /// <summary>Somebody has come, gone, or been in a match.</summary>
    public event Action<NewRoomData>? HandleRoomUpdateMessageAction;

    /// <summary>Somebody says something: who, and what.</summary>
    public event Action<string, string>? HandleRoomChatMessageAction;

    /// <summary>The line of this number comes next: the room tells first who has come in before it.</summary>
    public event Action<int>? LineComes;

    /// <summary>Somebody has invited somebody: both by name.</summary>
    public event Action<string, string>? HandleRoomInviteFriendMessage;

    /// <summary>The host has changed the rules of the room.</summary>
    public event Action? HostChangesSetting;

    /// <summary>The host looks for a match; whether the others will only watch it.</summary>
    public event Action<bool>? HandleHostFindingMatchAction;

    public event Action? HandleHostCancelFindMatchAction;

    /// <summary>The player is out of the room, because it is gone or for another reason; its text's key, or nothing when they know it.</summary>
    public event Action<string>? HandleHostLeaveAction;

    public event Action<MatchFoundMessage>? HandleHostFoundMatchAction;

    /// <summary>The room makes way for another screen (true), or comes back.</summary>
    public event Action<bool>? HideUI;

    /// <summary>The rules of the room have changed.</summary>
    public event Action<PWFCustomModeFullData>? HandleUpdateCustomModeAction;

    public void SendChat(string message) => Tell("chat", new() { ["message"] = BadWordFilterManager.FilterBadWords(message) });

    public void InviteFriend(string friendId, string friendName) =>
        Tell("invite_friend", new() { ["host_id"] = GetOwnerId(), ["friend_id"] = friendId, ["friend_name"] = friendName });

    public void Kick(NewRoomDataMember member) => Tell("kick", new() { ["host_id"] = GetOwnerId(), ["target_id"] = member.player_id });

    /// <summary>Shows what was said while no room was open.</summary>
    public void ShowMissed()
    {
        foreach (var (number, line) in Talk.TakeUnheard())
            Show(number, line);
    }

    /// <summary>Tells a host who waits for it that the next match may begin.</summary>
    public void SayReady() => Tell("ready", []);

    /// <summary>The others needn't wait any longer for a player who has read the result.</summary>
    public void SayBack() => Tell("member_is_back", []);

    /// <summary>Lets people from the village take the free places.</summary>
    public void InviteVillagers() => Tell("invite_villagers", []);

    /// <summary>The room hears how many have come together.</summary>
    public void HostUpdateMatch(int now, int max) => Tell("host_update_match", new() { ["nb_player_now"] = now, ["max_player"] = max });

    /// <summary>The room hears that the search is over.</summary>
    public void HostCancelMatch()
    {
        if (GetOwnerId() == Me)
            Tell("host_cancel_match", []);
    }

    /// <summary>The room hears that whoever has stopped the search chooses what to play once more.</summary>
    public void HostChoosesAgain()
    {
        if (GetOwnerId() == Me)
            Tell("host_start_find_match", Search);
    }

    /// <summary>The player comes back from the match of the party, or gives it up.</summary>
    public void MemberLeaveMatch() => Tell("member_leave_match", new() { ["host_id"] = GetOwnerId(), ["match_id"] = Message?.matchInstance?.Id ?? "" });

    /// <summary>The room makes way for other screens, or comes back.</summary>
    public void HideScreen(bool hide) => HideUI?.Invoke(hide);

    /// <summary>The others see whether they will play or watch.</summary>
    public void ChooseKind(TypePWF type)
    {
        SetTypeMatch(type);
        Tell("host_choose_kind", new() { ["spectators"] = type == TypePWF.Spectator });
    }

    /// <summary>Tells the party that its search begins. False when it can't; the player has been told why.</summary>
    public async Task<bool> StartFindMatch()
    {
        const string isBanned = "ROOM_MEMBER_IS_BANNED";
        var answer = await Ask("host_start_find_match", Search, isBanned);
        if (answer is { msg: isBanned })
        {
            var banned = Convert.ToString(answer.data?.GetValueOrDefault("banned_member_id"), CultureInfo.InvariantCulture) ?? "";
            var name = PlayerText.Clean(_saveData.RoomDetail?.members.GetValueOrDefault(banned)?.profile?.displayName);
            Popups.ShowPopupGenericError(name == "" ? Utilities.GetLocalize(isBanned) : Utilities.GetLocalizeParameter(Utilities.GetLocalize("banned_member_noti"), name));
        }

        return answer?.status == SocketAckResponse<object>.Success;
    }

    /// <summary>Begins the match of a custom room. False when it can't; the player has been told why.</summary>
    public async Task<bool> StartCustomMode() =>
        (await Ask("host_start_custom_mode", new() { ["host_id"] = GetOwnerId() }))?.status == SocketAckResponse<object>.Success;

    /// <summary>The match that was found comes to everybody in the room.</summary>
    public async void HostFoundMatch(MatchFoundMessage message)
    {
        if (!IsPWF)
            return;
        if (GetTypeMatch() == TypePWF.Spectator)
            await Ask("host_found_match", new() { ["host_id"] = GetOwnerId(), ["match_found_message"] = message });
        else
            await Ask("host_found_team_match", new() { ["match_id"] = message.id });
    }

    /// <summary>Whether the party has gone on into a match without the player.</summary>
    public bool HasWaitingMatch => waitingMatch is not null;

    /// <summary>A match that was found while no room showed.</summary>
    public MatchFoundMessage? TakeWaitingMatch()
    {
        var match = waitingMatch;
        waitingMatch = null;
        return match;
    }

    /// <summary>The player has come into a match: whatever the room says of it again leads nowhere any more.</summary>
    public void Enter(string matchId)
    {
        if (waitingMatch?.matchInstance?.Id == matchId)
            waitingMatch = null;
    }

    protected override void Tick() => unsaid.Send(_socketIOService, TellWhoInvites);

    // the player reads why an invitation was refused; all else that the room refuses has only come too late, and nobody misses it
    private static void TellWhoInvites(string eventName, SocketAckResponse<object> answer)
    {
        if (eventName == "invite_friend")
            SocketEmitAckManager.TellRefusal(answer);
    }

    private void Listen(SocketIOService socket)
    {
        Hear<JObject>("room_update", RoomUpdate);
        Hear<JObject>("host_found_match", RoomUpdate);
        Hear<JObject>("connect_error", ConnectError);
        Hear<JObject>("team_match_found_message", RoomUpdate);
        Hear<PWFCustomModeFullData>("update_custom_mode_data", SetDataCustomMode);
        Hear<MatchFoundData>("MatchFoundMessage", found =>
        {
            UtilityUI.ShowLoadingWaiting(false);
            if (found.data is { matchInstance: not null } message)
                Found(message);
        });

        // the line to a room that the player has left stays open until the room has heard of it; what comes over it isn't for him any more
        void Hear<T>(string eventName, Action<T> take) => socket.SubscribeEvent<T>(eventName, said =>
        {
            if (socket == _socketIOService)
                take(said);
        });
    }

    private void RoomUpdate(JObject payload)
    {
        heard = true;
        if (payload["content-type"] is null)
        {
            HandleHostFoundMatch(payload);
            return;
        }

        // whatever a message is about, it tells how the room stands now
        if (payload["new_room_data"]?.ToObject<NewRoomData>() is { } room)
        {
            if (room.members.Count > 0 && Me is { } me && !room.members.ContainsKey(me))
            {
                GetOut("YOU_HAS_BEEN_KICKED");
                return;
            }

            HandleRoomUpdateMessage(room);
        }

        var content = payload["content"] as JObject ?? [];
        switch ((string?)payload["content-type"])
        {
            case "host_start_find_match":
                HandleHostFindingMatchAction?.Invoke((bool?)content["spectators"] ?? false);
                break;
            case "host_cancel_match":
                HandleHostCancelFindMatchAction?.Invoke();
                break;
            case "chat" or "invite_friend" or "host_change_setting":
                Hear(content);
                break;
            case "talk":
                foreach (var line in content["lines"]?.OfType<JObject>() ?? [])
                    Hear(line);
                LineComes?.Invoke(int.MaxValue);
                break;
            case "host_destroy_room":
                GetOut((string?)content["reason"] ?? "EXIT_ROOM_FRIEND");
                break;
        }
    }

    private void Hear(JObject line)
    {
        var number = (int?)line["number"] ?? 0;
        if (!Talk.IsNew(number))
            return;
        if (HandleRoomChatMessageAction is null)
            Talk.Keep(number, line);
        else
            Show(number, line);
    }

    private void Show(int number, JObject line)
    {
        LineComes?.Invoke(number);
        string Text(string key) => (string?)line[key] ?? "";
        switch (Text("type"))
        {
            case "invite_friend":
                HandleRoomInviteFriendMessage?.Invoke(Text("inviter_name"), Text("friend_name"));
                break;
            case "host_change_setting":
                HostChangesSetting?.Invoke();
                break;
            case "chat":
                HandleRoomChatMessageAction?.Invoke(Text("player_id"), Text("message"));
                break;
        }
    }

    // in a match no room's screen is there to tell the player why he is out. Home does it later, and until then he still counts as one of the party
    private void GetOut(string reason)
    {
        if (reason == "EXIT_ROOM_FRIEND")
            reason = WhyClosed();
        CloseSocket().Forget();
        if (HandleHostLeaveAction is null && Screens.IsSceneGame())
        {
            (farewell, Saved) = (reason, null);
            return;
        }

        SetDataLeavePWF();
        HandleHostLeaveAction?.Invoke(reason);
    }

    // a host only hears this of his own room when he was away for too long. A guest may read it much later, at home, and needs to know whose room it was
    private string WhyClosed()
    {
        var host = GetOwnerId();
        return host == Me ? "OWN_ROOM_CLOSED"
            : HostName is { Length: > 0 } name ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("ROOM_OF_HOST_CLOSED"), name)
            : "EXIT_ROOM_FRIEND";
    }

    private Dictionary<string, object?> Search => new() { ["host_id"] = GetOwnerId(), ["spectators"] = GetTypeMatch() == TypePWF.Spectator };

    private string HostName => PlayerText.Clean(_saveData.RoomDetail?.members.GetValueOrDefault(GetOwnerId())?.profile?.displayName);

    private void HandleRoomUpdateMessage(NewRoomData room)
    {
        _saveData.RoomDetail = room;
        SavePWFData(true);
        if (room.custom_mode_data is { room_number.Length: > 0 } rules)
            SetDataCustomMode(rules);
        HandleRoomUpdateMessageAction?.Invoke(room);
    }

    private void SetDataCustomMode(PWFCustomModeFullData rules)
    {
        _saveData.Type = TypePWF.Custom;
        _saveData.CustomData = rules;
        if (_saveData.RoomDetail is { } room)
            room.custom_mode_data = rules;
        SavePWFData(true);
        HandleUpdateCustomModeAction?.Invoke(rules);
    }

    private void HandleHostFoundMatch(JObject payload)
    {
        if (payload.ToObject<MatchFoundMessage>() is not { matchInstance: not null } message)
            return;
        SetTypeMatch(_saveData.RoomDetail?.custom_mode_data is { room_number.Length: > 0 } ? TypePWF.Custom
            : string.IsNullOrEmpty(message.friendVivoxToken?.apiEndPoint) ? TypePWF.SameGang
            : TypePWF.Spectator);
        Found(message);
    }

    internal async void Found(MatchFoundMessage message)
    {
        // the player may have left this match already, and a weak line has kept it from the room
        if (await _vlmMatchmaking.LeavesAgain(message.matchInstance!.Id))
            return;

        // the player was in this match until his line broke: he is asked whether he goes back, instead of being taken there by a countdown
        message.isReconnect |= message.matchInstance.Id == Admin.currentMatchId;
        if (HandleHostFoundMatchAction is { } rooms)
        {
            rooms(message);
            return;
        }

        // when its line comes back, the room tells of the match once more; the player sits in it already
        if (Screens.IsSceneGame() && message.matchInstance!.Id == DataManager.GetString(SaveTag.MatchIdLast))
            return;
        waitingMatch = message;
        if (Screens.IsSceneGame() && GameWorld.Instance is { } world)
            world.matchExit.FollowParty();
    }

    private void ConnectError(JObject payload)
    {
        Log.Error(TAG, "Connect Error: " + (string?)payload["error"]);
        UtilityUI.ShowLoadingWaiting(false);
        // no goodbye: the room has never answered, and to tell it the player would have to enter it
        GetOut("");
        Popups.ShowPopupGenericError(Utilities.GetLocalize((string?)payload["error"] ?? "UNKNOWN_ERROR"));
    }

    private void Tell(string eventName, Dictionary<string, object?> data)
    {
        if (IsPWF)
            Emit(eventName, data);
    }

    private void Emit(string eventName, Dictionary<string, object?> data)
    {
        if (_socketIOService is null)
            return;
        // by this id the room knows a line that comes again because only its answer was lost, and others don't read it twice
        if (eventName is "chat" or "invite_friend")
            data["request_id"] = Guid.NewGuid().ToString("N");
        unsaid.Add(eventName, data);
        Tick();
    }

    /// <summary>Asks the room, again if need be: what a break of the line swallows would look like a refusal.</summary>
    private async Task<SocketAckResponse<Dictionary<string, object>>?> Ask(string eventName, Dictionary<string, object?> data, string ownWords = "")
    {
        var giveUp = Environment.TickCount64 + PatienceInMs;
        while (_socketIOService is { } socket && Environment.TickCount64 < giveUp)
        {
            try
            {
                if (socket.GetState() != SocketState.Open)
                    await WaitFor(socket);
                return await _socketEmitAckManager.EmitAckWithSocketResponse<Dictionary<string, object>>(socket, eventName, data, ownWords);
            }
            catch (Exception error)
            {
                Log.Info(TAG, $"{eventName} failed : {error.GetType().Name}");
                await Game.Current.Main.Delay(PauseBeforeAskingAgain);
            }
        }

        // without a socket the player is out of the room, and has been told why
        if (_socketIOService is not null)
            Popups.ShowPopupGenericError(Utilities.GetLocalize("NETWORK_ERROR"));
        return null;
    }

    private Task WaitFor(SocketIOService socket) =>
        Waiting.For(TaskTool.WaitUntil(() => socket.GetState() == SocketState.Open || socket != _socketIOService, PatienceInMs, 100));
}
