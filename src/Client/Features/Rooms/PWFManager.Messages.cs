using System.Globalization;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

// What is said between the player and the room.
public sealed partial class PWFManager
{
    // what is said while the line is down
    private readonly Queue<(string EventName, Dictionary<string, object?> Data)> unsaid = [];
    private MatchFoundMessage? waitingMatch;

    /// <summary>Somebody has come, gone, or been in a match.</summary>
    public event Action<NewRoomData>? HandleRoomUpdateMessageAction;

    /// <summary>Somebody says something: who, and what.</summary>
    public event Action<string, string>? HandleRoomChatMessageAction;

    /// <summary>Somebody has invited somebody: both by name.</summary>
    public event Action<string, string>? HandleRoomInviteFriendMessage;

    /// <summary>Somebody who was invited doesn't come; the name.</summary>
    public event Action<string>? InvitationDeclined;

    /// <summary>How many the host's search has brought together, and of how many.</summary>
    public event Action<int, int>? UpdateRoomInfoAction;

    /// <summary>The host looks for a match; whether the others will only watch it.</summary>
    public event Action<bool>? HandleHostFindingMatchAction;

    public event Action? HandleHostCancelFindMatchAction;

    /// <summary>The room is gone.</summary>
    public event Action? HandleHostLeaveAction;

    public event Action<MatchFoundMessage>? HandleHostFoundMatchAction;

    /// <summary>The room makes way for another screen (true), or comes back.</summary>
    public event Action<bool>? HideUI;

    /// <summary>The rules of the room have changed.</summary>
    public event Action<PWFCustomModeFullData>? HandleUpdateCustomModeAction;

    public void SendChat(string message) => Tell("chat", new() { ["message"] = BadWordFilterManager.FilterBadWords(message) });

    public void InviteFriend(string friendId, string friendName) =>
        Tell("invite_friend", new() { ["host_id"] = GetOwnerId(), ["friend_id"] = friendId, ["friend_name"] = friendName });

    public void Kick(NewRoomDataMember member) => Tell("kick", new() { ["host_id"] = GetOwnerId(), ["target_id"] = member.player_id });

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

    /// <summary>The player gives up the match of the party.</summary>
    public void MemberLeaveMatch() => Tell("member_leave_match", new() { ["host_id"] = GetOwnerId() });

    /// <summary>The room makes way for other screens, or comes back.</summary>
    public void HideScreen(bool hide) => HideUI?.Invoke(hide);

    /// <summary>Tells the party that its search begins. False when it can't; the player has been told why.</summary>
    public async Task<bool> StartFindMatch()
    {
        const string isBanned = "ROOM_MEMBER_IS_BANNED";
        var answer = await Ask("host_start_find_match", new() { ["host_id"] = GetOwnerId(), ["spectators"] = GetTypeMatch() == TypePWF.Spectator }, isBanned);
        if (answer is { msg: isBanned })
        {
            var banned = Convert.ToString(answer.data?.GetValueOrDefault("banned_member_id"), CultureInfo.InvariantCulture) ?? "";
            var name = PlayerText.Clean(_saveData.RoomDetail?.members.GetValueOrDefault(banned)?.profile?.displayName);
            _popupManager.ShowPopupGenericError(name == "" ? Utilities.GetLocalize(isBanned) : Utilities.GetLocalizeParameter(Utilities.GetLocalize("banned_member_noti"), name));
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

    /// <summary>A match that was found while no room showed.</summary>
    public MatchFoundMessage? TakeWaitingMatch()
    {
        var match = waitingMatch;
        waitingMatch = null;
        return match;
    }

    protected override void Tick()
    {
        while (_socketIOService is { } socket && socket.GetState() == SocketState.Open && unsaid.TryDequeue(out var next))
            socket.Emit(next.EventName, next.Data);
    }

    private void Listen(SocketIOService socket)
    {
        socket.SubscribeEvent<JObject>("room_update", RoomUpdate);
        socket.SubscribeEvent<JObject>("host_found_match", RoomUpdate);
        socket.SubscribeEvent<JObject>("connect_error", ConnectError);
        socket.SubscribeEvent<JObject>("team_match_found_message", RoomUpdate);
        socket.SubscribeEvent<PWFCustomModeFullData>("update_custom_mode_data", SetDataCustomMode);
        socket.SubscribeEvent<MatchFoundData>("MatchFoundMessage", found =>
        {
            UtilityUI.ShowLoadingWaiting(false);
            if (found.data is { matchInstance: not null } message)
                Found(message);
        });
    }

    private void RoomUpdate(JObject payload)
    {
        heard = true;
        var content = payload["content"] as JObject;
        switch ((string?)payload["content-type"])
        {
            case null:
                HandleHostFoundMatch(payload);
                break;
            case "player_on_off" or "add_player" or "remove_player" or "player_in_match_status_changed":
                HandleRoomUpdateMessage(payload["new_room_data"]?.ToObject<NewRoomData>());
                break;
            case "host_start_find_match":
                HandleHostFindingMatchAction?.Invoke((bool?)content?["spectators"] ?? false);
                break;
            case "host_cancel_match":
                HandleHostCancelFindMatchAction?.Invoke();
                break;
            case "host_update_match" when content is not null:
                UpdateRoomInfoAction?.Invoke((int?)content["nb_player_now"] ?? 1, (int?)content["max_player"] ?? Constant.MAX_PLAYERS);
                break;
            case "invite_friend" when content is not null:
                HandleRoomInviteFriendMessage?.Invoke((string?)content["inviter_name"] ?? "", (string?)content["friend_name"] ?? "");
                break;
            case "decline_invitation" when content is not null:
                InvitationDeclined?.Invoke((string?)content["player_name"] ?? "");
                break;
            case "chat" when content is not null:
                HandleRoomChatMessageAction?.Invoke((string?)content["player_id"] ?? "", (string?)content["message"] ?? "");
                break;
            case "host_destroy_room":
                SetDataLeavePWF();
                _ = CloseSocket();
                HandleHostLeaveAction?.Invoke();
                break;
        }
    }

    private void HandleRoomUpdateMessage(NewRoomData? room)
    {
        if (room is null)
            return;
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

    private void Found(MatchFoundMessage message)
    {
        if (HandleHostFoundMatchAction is { } rooms)
            rooms(message);
        else if (!_gameManager.IsSceneGame())
            waitingMatch = message;
    }

    private void ConnectError(JObject payload)
    {
        Log.Error(TAG, "Connect Error: " + (string?)payload["error"]);
        UtilityUI.ShowLoadingWaiting(false);
        _popupManager.ShowPopupGenericError(Utilities.GetLocalize((string?)payload["error"] ?? "UNKNOWN_ERROR"));
        if (HandleHostLeaveAction is { } rooms)
            rooms();
        else
            _ = DisconnectSocket();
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
        unsaid.Enqueue((eventName, data));
        Tick();
    }

    private async Task<SocketAckResponse<Dictionary<string, object>>?> Ask(string eventName, Dictionary<string, object?> data, string ownWords = "")
    {
        try
        {
            return await _socketEmitAckManager.EmitAckWithSocketResponse<Dictionary<string, object>>(_socketIOService ?? throw new InvalidOperationException("there is no room"), eventName, data, ownWords);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{eventName} failed : {error.GetType().Name}");
            _popupManager.ShowPopupGenericError(Utilities.GetLocalize("UNKNOWN_ERROR"));
            return null;
        }
    }
}
