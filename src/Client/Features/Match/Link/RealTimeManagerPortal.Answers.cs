namespace Duskhollow;

// What abilities have found out, what others say and do, and what the match has brought.
public sealed partial class RealTimeManagerPortal
{
    public void ResponseAbilitySeerTrueSign(SeerTrueSignData data) => OnSeerResponse?.Invoke(data.seatIndex, data.targetRole);

    public void ResponseAbilityAuraSeerTrueSense(SeerTrueSenseData data) => _ingameEventManager.OnAuraSeerResponse(data.seatIndex, data.targetSense);

    public void ResponseAbilityDetective(DetectiveInvestigateData data) => _ingameEventManager.OnDetectiveResponse(data.seatIndex1, data.seatIndex2, data.isSameSide);

    public void ResponseAbilityInspector(DetectiveInvestigateData data) => _ingameEventManager.OnInspectorResponse(data.seatIndex1, data.seatIndex2, data.isSameSide);

    public void ResponseAbilityBeastTamer(BeastTamerCastData data) => _ingameEventManager.OnBeastTamerResponse(data.lsAdjacentSeatIndex ?? [], data.isAdjacentToZazovuda);

    public void ResponseZazovudaShaman(int seatIndex) => _ingameEventManager.OnZazovudaShamanResponse(seatIndex);

    public void ResponseAbilitySantaClausSendGift(SantaClausData data) => _ingameEventManager.OnSantaClausResponse(data.sourceSeatIndex, data.targetSeatIndex);

    // it waits as the talk does, and stands in the chat where it belongs
    public void ResponseServerSendMessage(StageEvent data) => Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() => _ingameEventManager.OnServerSendMessage(data)));

    public void OnHeroJoining(HeroJoiningData data) => _ingameEventManager.OnHeroJoiningEvent(data);

    public void ResponseEmoji(EmojiData data)
    {
        // the own one is waited for, also when only the end of a break brings it back
        var isAwaited = emojisOnTheirWay > 0 && IsMine(data.seatIdx);
        if (isAwaited)
            emojisOnTheirWay--;
        if (isAwaited || !IsCatchingUp)
            Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() => _ingameEventManager.ShowEmoticon(data.seatIdx, data.emoticonName, data.isDead)));
    }

    public void ResponseChatMessage(InGameChatMessageData data) => Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() =>
    {
        OnReceivedChatMessagePacket?.Invoke(CreateMessageLog(data));
        if (data.snitchingStatus == SnitchingStatus.SnitchingAndBanned && IsMine(data.seatIdx))
            OnUserGotBanned?.Invoke();
        else if (data.snitchingStatus == SnitchingStatus.Snitching)
            _ingameEventManager.ShowLogChatInfo?.Invoke(Utilities.GetLocalize("SNITCHING_WARNING"), InGameLogChatType.system);
    }));

    public void ResponseThrowStuff(ThrowItemData data) => Start(_ingameDataAdmin.WaitHasPlayerControllerMine(() =>
    {
        // the own throw was shown when it was sent; those who watch a friend haven't sent any. A gift counts also when it was missed
        if (!IsMine(data.seatIdxFrom) || _pWFManager.IsFriend())
            _ingameEventManager.OnReceivedThrowItemPacket(data.seatIdxFrom, data.seatIdxTo, data.itemId, data.quantity);
    }));

    public void OnMatchReward(PlayerMatchReward data)
    {
        _ingameDataAdmin.isWin = data.isWin;
        this.PostEvent(new MatchResult
        {
            matchId = data.matchId,
            isWin = data.isWin,
            exp = data.exp,
            gold = data.gold,
            playerRole = data.playerRole,
            winGang = data.winGang,

            // the service sends each of the two under the other's name
            trophy = data.rank_point,
            rank_point = data.trophy,
            pumpkin = data.dictEventReward?.GetValueOrDefault("PK") ?? 0,
            candy = data.dictEventReward?.GetValueOrDefault("candy") ?? 0,
            eventReward = data.dictEventReward ?? [],
            lsNewbieSkin = data.lsNewbieSkin,
            matchRewardTimestamp = Utilities.GetServerEstimateDateTimeAsTimestamp(),
        });
    }

    /// <summary>Makes a line of the chat from a message.</summary>
    public MessageLogInGame CreateMessageLog(InGameChatMessageData data)
    {
        var sender = _ingameDataAdmin.GetSeat(data.seatIdx)?.playerData;
        return new MessageLogInGame
        {
            playerId = sender?.avatar is null ? "" : sender.id ?? "",
            avatar = sender?.avatar?.current_avatar ?? "",
            typeChatLog = !IsMine(data.seatIdx) ? InGameLogChatType.other
                : data.snitchingStatus == SnitchingStatus.NotSnitching ? InGameLogChatType.me
                : InGameLogChatType.meSnitching,
            message = data.message,
            seatIdx = data.seatIdx,
            timestamp = data.timestamp,
            isDead = data.isDead == 1,
            isHideSeat = data.isHideSeat == 1,
            stage = (TimeSystem.Stage)data.stage,
            chanel = (VoiceChannel.Type)data.chanel,
        };
    }

    private bool IsMine(int seatIndex) => _ingameDataAdmin.playerControllerMine?.playerData.seatIdx == seatIndex;
}
