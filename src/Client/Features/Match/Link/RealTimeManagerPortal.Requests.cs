/*
 * Sends the player's actions to the server and keeps the match in step with it by pinging. Actions
 * pass through `Send` when they carry one number and through `SendRecord` when they carry several
 * fields, and both end in `SendRealTimeRequest`. `StartPing` sets off the regular pings, and
 * `OnInfoPong` takes a pong's data, passes it on for syncing and closes a match that has ended.
 * Methods that return nothing drop the server's refusal, so a caller who must react to one needs a
 * method that returns the task.
 */
namespace Duskhollow;

// What the player asks of the match.
public sealed partial class RealTimeManagerPortal
{
    /// <summary>
    /// Set with the first end-of-match popup, so that the pongs that follow don't open another one.
    /// </summary>
    private bool _isCheckEndGame;

    /// <summary>Asks where the match stands. Nothing is sent while the link is down.</summary>
    public void ClientPingRequest()
    {
        if (_ingameDataAdmin.IsRealtimeConnectionEstablished())
            Send(ClientOpCode.InfoPing, 0).Forget();
        else
            Log.Info(TAG, $"ClientPingRequest: realtimeConnectionState={_ingameDataAdmin.realtimeConnectionState}");
    }

    /// <summary>
    /// Unlike the ping, this is handed over whatever state the link is in.
    /// </summary>
    public void ClientReadyRequest() => Send(ClientOpCode.InfoReady, 0).Forget();

    // those that return a task tell, as soon as the server has taken them, why they were refused; null when they count

    public Task<string?> SendVillagerVoteRequest(int seatIndex) => Send(ClientOpCode.ActionVillagerVote, seatIndex);

    public Task<string?> SendZazovudaVoteRequest(int seatIndex) => Send(ClientOpCode.ActionZazovudaVote, seatIndex);

    public void SendClientJoinMicRequest(int micIndex) => Send(ClientOpCode.ActionJoinVoiceMic, micIndex).Forget();

    public void SendClientLeaveMicRequest(int micIndex) => Send(ClientOpCode.ActionLeaveVoiceMic, micIndex).Forget();

    public Task<string?> SendPassBlasterBombRequest(int seatIndex) => Send(ClientOpCode.ActionBlasterBombHolderPassBomb, seatIndex);

    /// <summary>
    /// `targetDayCount` isn't among the parameters and stays at -1. An ability that needs a day has
    /// to use the overload that takes the whole record.
    /// </summary>
    public Task<string?> CastAbilityRequest(Ability.Code ability, int seatIndex1, int seatIndex2, int targetGangCode, int targetRoleCode) => CastAbilityRequest(new CastAbilityData
    {
        ability = (int)ability, targetIndex1 = seatIndex1, targetIndex2 = seatIndex2, targetGangCode = targetGangCode, targetRoleCode = targetRoleCode,
    });

    public Task<string?> CastAbilityRequest(CastAbilityData data) => SendRecord(ClientOpCode.ActionCastAbility, data);

    /// <summary>Gives up the match. What comes of it is for the others to see.</summary>
    public Task SendSuicidalRequest(int seatIndex)
    {
        // Set before the request goes out, so the portal already knows that the player is leaving
        // while the answer is awaited.
        _realtimeServerPortal.IsLeaving = true;
        return Send(ClientOpCode.ActionSelfSuicidal, seatIndex);
    }

    /// <summary>
    /// Calls the portal directly because the payload is a text id, while `Send` takes only a
    /// number.
    /// </summary>
    public void SendQuitGameMessage(string playerId) => _realtimeServerPortal.SendRealTimeRequest(ClientOpCode.ActionReportSuicidal, playerId).Forget();

    /// <param name="isDead">1 for yes.</param>
    public void SendEmoticon(int seatIndex, string emoticonName, int isDead)
    {
        // Raised before sending, so the count already includes this emoji while its request is
        // under way.
        emojisOnTheirWay++;
        SendRecord(ClientOpCode.ActionShowEmoji, new EmojiData { seatIdx = seatIndex, emoticonName = emoticonName, isDead = isDead }).Forget();
    }

    /// <summary>Throws something, and shows it at once.</summary>
    public void SendThrowItem(int seatIndexFrom, int seatIndexTo, string itemId, int quantity)
    {
        SendRecord(ClientOpCode.ActionThrowStuff, new ThrowItemData { seatIdxFrom = seatIndexFrom, seatIdxTo = seatIndexTo, itemId = itemId, quantity = quantity }).Forget();
        // Shown without waiting for the server; a refusal is not noticed here and doesn't take the
        // throw back.
        _ingameEventManager.OnReceivedThrowItemPacket(seatIndexFrom, seatIndexTo, itemId, quantity);
    }

    /// <summary>
    /// Flags travel as 1 or 0 and enums as their numbers, so a message from a dead player has
    /// `isDead` 1.
    /// </summary>
    public Task<string?> SendChatMessage(MessageLogInGame message) => SendRecord(ClientOpCode.ActionSendMessage, new InGameChatMessageData
    {
        message = message.message,
        seatIdx = message.seatIdx,
        isDead = message.isDead ? 1 : 0,
        isHideSeat = message.isHideSeat ? 1 : 0,
        stage = (int)message.stage,
        chanel = (int)message.chanel,
        timestamp = message.timestamp,
    });

    public void OnInfoPong(PongInfo data)
    {
        // Logged before the sync below, so that the line shows how far the client had drifted from
        // the server.
        Log.Info(TAG, $"OnInfoPong: stage={_ingameDataAdmin.gameStage} remainTime={_ingameDataAdmin.gameStageRemainTime} server: stage={data.currentStage} remainTime={data.currentStageRemainTime}");
        // The popup needs a reason: `endDetail` is a key for the localized text, and with an empty
        // one the match isn't closed here. The pong is passed on for syncing in either case.
        if (data.isGameEnded && data.endDetail.Length > 0 && !_isCheckEndGame)
        {
            _isCheckEndGame = true;
            ShowPopupErrorConfirmAndCloseConnection(Utilities.GetLocalize("MATCH_END_GAME"), Utilities.GetLocalize(data.endDetail), false);
        }

        _ingameEventManager.OnReceiveInfoPongToSync(data);
    }

    /// <summary>
    /// Must come after `_ingameDataAdmin` is set, as `OnCreate` does it, because each ping asks it
    /// about the link. A return to the app pings at once instead of waiting for the next interval.
    /// </summary>
    private void StartPing()
    {
        this.RegisterListener<AppUnpauseSignal>(PingServerWhenAppUnpaused);
        Repeat(ClientPingRequest, Setting.gameplay.delayBeforeFirstSyncInSecond, Setting.gameplay.syncIntervalInSecond);
    }

    private void PingServerWhenAppUnpaused(AppUnpauseSignal signal) => ClientPingRequest();

    private Task<string?> Send(ClientOpCode code, int value) => _realtimeServerPortal.SendRealTimeRequest(code, value);

    /// <summary>
    /// The record is serialized and read back as a dictionary, so different records reach the
    /// portal in one shape. Should reading back give null, an empty dictionary is sent.
    /// </summary>
    private Task<string?> SendRecord(ClientOpCode code, object data) =>
        _realtimeServerPortal.SendRealTimeRequest(code, Utilities.DeserializeObject<Dictionary<string, object?>>(Utilities.SerializeObject(data)) ?? []);
}

/// <summary>An ability and at whom it is aimed; -1 where nothing is.</summary>
public sealed class CastAbilityData
{
    /// <summary>An <see cref="Ability.Code"/>.</summary>
    public int ability { get; set; }

    public int targetIndex1 { get; set; } = -1;
    public int targetIndex2 { get; set; } = -1;

    /// <summary>A <see cref="GangCode"/>.</summary>
    public int targetGangCode { get; set; } = -1;

    /// <summary>A <see cref="RoleCode"/>.</summary>
    public int targetRoleCode { get; set; } = -1;

    public int targetDayCount { get; set; } = -1;
}
