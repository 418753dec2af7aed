/*
 * Finds and leaves matches, runs custom rooms, and reads ranks, leaderboards, match histories and
 * the questions that unlock voice. The matchmaking calls go through Send with a token from the
 * caller, so a search isn't tied to whatever token the service object holds at the moment. The
 * leaderboard calls use Send as well, but without a token of their own; the rest pass their values
 * to Call in the endpoint's order. The rank calls put DataAdmin.ServerCode first, which the caller
 * doesn't see in the signature.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    /// <summary>The match in which the player is. The search keeps one token from start to end, so it brings its own.</summary>
    public Task<HttpResponse<ServerResponseData<GetMatchResponse>>> GetMatchmaking(string token) =>
        Send(Endpoints.GetMatchmaking, [], token);

    /// <summary>
    /// The body is the caller's and goes out under the names it already has. The token should be
    /// the one that GetMatchmaking is then called with, as both belong to the same search.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<MatchmakingTicketResponse>>> GetMatchmakingTicket(string token, Dictionary<string, object?> body) =>
        Send(Endpoints.GetMatchmakingTicket, body, token);

    public Task<HttpResponse<ServerResponseData<MatchmakingTicketResponse>>> GetMatchmakingHeroTicket(string token, Dictionary<string, object?> body) =>
        Send(Endpoints.GetMatchmakingHeroTicket, body, token);

    /// <summary>Gives a running match up.</summary>
    public Task<HttpResponse<ServerResponseData<MatchmakingTicketResponse>>> CancelReconnectMatch(string token, string matchId) =>
        Send(Endpoints.CancelReconnectMatch, new() { ["match_id"] = matchId }, token);

    /// <summary>
    /// ServerCode is read when the method is called, so it has to be set by then; a later change
    /// doesn't reach a request already made.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<Rank.FullRankData>>> GetFullRankData() =>
        Call(Endpoints.GetFullRankData, DataAdmin.ServerCode);

    public Task<HttpResponse<ServerResponseData<Rank.HistoryMatchRank>>> GetHistoryRankMatch() =>
        Call(Endpoints.GetHistoryRankMatch, DataAdmin.ServerCode);

    /// <summary>The last ten seasons.</summary>
    public Task<HttpResponse<ServerResponseData<Rank.HistorySeason>>> GetHistoryRankSeason() =>
        Call(Endpoints.GetHistoryRankSeason, DataAdmin.ServerCode, 0, 10);

    /// <summary>
    /// Without settings the value is LeftOut instead of null, so a room can be hosted without
    /// describing it.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<HostPWFData>>> HostPWFRoom(PWFCustomModeFullData? settings) =>
        Call(Endpoints.HostPWFRoom, settings ?? LeftOut);

    public Task<HttpResponse<ServerResponseData<PWFListRoomData>>> GetPWFCustomRoomList(int lastPageCursor, int pageSize) =>
        Call(Endpoints.GetPWFCustomRoomList, lastPageCursor, pageSize);

    public Task<HttpResponse<ServerResponseData<PWFRoomCountData>>> GetPWFCustomRoomCount() =>
        Call(Endpoints.GetPWFCustomRoomCount);

    /// <summary>
    /// The room is named by its host's id here, while JoinPWFCustomRoom goes by room number and
    /// password.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> UpdatePWFCustomRoom(string hostId, PWFCustomModeFullDataRequest settings) =>
        Call(Endpoints.UpdatePWFCustomRoom, hostId, settings);

    public Task<HttpResponse<ServerResponseData<PWFJoinRoomResponseData>>> JoinPWFCustomRoom(string targetRoomNumber, string targetRoomPassword) =>
        Call(Endpoints.JoinPWFCustomRoom, targetRoomNumber, targetRoomPassword);

    /// <summary>
    /// Takes a finished body, so its keys must be the service's own names; nothing here checks or
    /// completes them.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GetLeaderboardResult>>> GetLeaderboard(Dictionary<string, object?> body) =>
        Send(Endpoints.GetLeaderboard, body);

    public Task<HttpResponse<ServerResponseData<GetLeaderboardResult>>> GetLeaderboardAroundPlayer(Dictionary<string, object?> body) =>
        Send(Endpoints.GetLeaderboardAroundPlayer, body);

    public Task<HttpResponse<ServerResponseData<GetListQuestionUnlockVoice>>> GetListQuestionUnlockVoiceMode() =>
        Call(Endpoints.GetListQuestionUnlockVoiceMode);

    /// <summary>
    /// The answers go together as one value, so they are judged by one call and not question by
    /// question.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<PostListAnswerUnlockVoice>>> PostListAnswerUnlockVoice(List<AnswerUnlockVoiceMode> lsAnswer) =>
        Call(Endpoints.PostListAnswerUnlockVoice, lsAnswer);

    public Task<HttpResponse<ServerResponseData<GetQuestionUnlockVoiceSetting>>> GetQuestionUnlockVoiceSetting() =>
        Call(Endpoints.GetQuestionUnlockVoiceSetting);

    /// <summary>
    /// Sends the text of the match type, not its number. Renaming a member of MatchMakingCode would
    /// therefore change the request, though the code still compiles.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<List<BasicMatchHistory>>>> GetBasicMatchHistory(MatchMakingCode matchType) =>
        Call(Endpoints.GetBasicMatchHistory, matchType.ToString());

    public Task<HttpResponse<ServerResponseData<List<StageRecord>>>> GetListStageRecord(string matchId) =>
        Call(Endpoints.GetListStageRecord, matchId);
}
