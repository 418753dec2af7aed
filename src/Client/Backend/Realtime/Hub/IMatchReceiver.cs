/*
 * Receives a match from RealtimeServerPortal, which picks the method by a packet's channel and
 * casts the payload to its parameter type. Packets wait in a queue and repeated ids are dropped,
 * while connection calls bypass that queue and can overtake them. An exception from a packet
 * method is logged, and the next packet still follows.
 */
namespace Duskhollow;

/// <summary>Who learns what a match tells: each packet once, in its order.</summary>
public interface IMatchReceiver
{
    void ServerUpdatePublicChannelPatch(PublicData data);

    void ServerUpdatePlayerPrivatePatch(PrivateData data);

    void UpdateZazovudaChannelPatch(ZazovudaData data);

    void UpdateHellChannelPatch(HellData data);

    void UpdateInJailChannelPatch(InJailData data);

    void UpdateInBedChannelPatch(InBedData data);

    void UpdateCupidChannelPatch(CupidData data);

    void UpdateVampireChannelPatch(VampireData data);

    void UpdateLittleGirlChannelPatch(LittleGirlData data);

    void UpdateBomberChannelPatch(BomberData data);

    void UpdateReaperChannelPatch(ReaperData data);

    void ResponseAbilitySeerTrueSign(SeerTrueSignData data);

    void ResponseAbilityAuraSeerTrueSense(SeerTrueSenseData data);

    void ResponseAbilityDetective(DetectiveInvestigateData data);

    void ResponseAbilityInspector(DetectiveInvestigateData data);

    void ResponseAbilityBeastTamer(BeastTamerCastData data);

    /// <param name="seatIndex">Whom the shaman has cursed.</param>
    void ResponseZazovudaShaman(int seatIndex);

    void ResponseAbilitySantaClausSendGift(SantaClausData data);

    void ResponseEmoji(EmojiData data);

    void ResponseChatMessage(InGameChatMessageData data);

    void ResponseThrowStuff(ThrowItemData data);

    /// <summary>
    /// Still handed on while the player leaves; an end-of-game disconnect waits up to 10000 ms for
    /// it.
    /// </summary>
    void OnMatchReward(PlayerMatchReward data);

    void ResponseServerSendMessage(StageEvent data);

    /// <summary>
    /// Pongs that arrive while new packets are held back are dropped, not queued.
    /// </summary>
    void OnInfoPong(PongInfo data);

    void OnHeroJoining(HeroJoiningData data);

    void OnRealtimeBeginConnect();

    /// <summary>
    /// New packets stay held back until StartRecoverPacketProcessAfterConnectionFirstEstablish is
    /// called and its fetch ends.
    /// </summary>
    void OnRealtimeConnected();

    /// <summary>
    /// Can also come before the first connection, when the hosts have failed; OnRealtimeConnected
    /// then follows if a later try succeeds.
    /// </summary>
    void OnRealtimeReconnecting();

    void OnRealtimeReconnected();

    void OnRealtimeConnectError(string error);

    void OnRealtimeConnectionClosing();

    /// <param name="error">None when it was meant to close.</param>
    void OnRealtimeConnectionClosed(string? error);

    /// <summary>Everything that was missed has been handed on.</summary>
    void OnRecoverPacketProcessCompleted();

    void ShowPopupErrorConfirmAndCloseConnection(string description, string error, bool isRetry);
}
