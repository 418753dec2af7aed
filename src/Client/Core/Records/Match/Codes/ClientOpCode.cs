/*
 * Gives each request that a player makes of a match a fixed number, written out so that reordering
 * the members changes none.
 */
namespace Duskhollow;

/// <summary>What a player asks of a match.</summary>
public enum ClientOpCode
{
    InfoPing = 1,
    InfoReady = 2,
    ActionVillagerVote = 3,
    ActionZazovudaVote = 4,
    ActionJoinVoiceMic = 5,
    ActionLeaveVoiceMic = 6,
    ActionCastAbility = 7,
    ActionTestRole = 8,
    ActionSelfSuicidal = 9,
    ActionReportSuicidal = 10,
    ActionShowEmoji = 11,
    ActionThrowStuff = 12,
    ActionSendMessage = 13,
    /// <summary>
    /// Numbering jumps from 13 to 16; 14 and 15 have no name here.
    /// </summary>
    FetchPacketSentToMe = 16,
    ServerSendMessage = 17,
    ActionBlasterBombHolderPassBomb = 18,
}
