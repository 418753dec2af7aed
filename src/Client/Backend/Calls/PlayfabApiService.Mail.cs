namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    /// <summary>Reports a player. Only "teamup" names a second one, and only "other" takes words of one's own.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> SendReport(TargetPlayer targetPlayer, string reason, string matchId, string type, string? secondTargetId, string? otherReason) =>
        Call(Endpoints.SendReport, targetPlayer.playerId, reason, matchId, type,
            reason == "teamup" ? secondTargetId : LeftOut, reason == "other" ? otherReason : LeftOut);

    public Task<HttpResponse<ServerResponseData<DailyReportResponse>>> GetReportTicket() =>
        Call(Endpoints.GetReportTicket);

    /// <summary>Buys a ban off with gems.</summary>
    public Task<HttpResponse<ServerResponseData<BanRemainTime>>> SendParoleRequest(string matchType, int gem) =>
        Call(Endpoints.SendParoleRequest, matchType, gem);

    /// <summary>A page of news about reports.</summary>
    public Task<HttpResponse<ServerResponseData<List<MailReportData>>>> GetReportMail(int pageIndex, int pageSize) =>
        Call(Endpoints.GetReportMail, DataAdmin.ServerCode, pageIndex, pageSize);

    /// <summary>Deletes the news about reports.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> DeleteMail() =>
        Call(Endpoints.DeleteMail);

    public Task<HttpResponse<ServerResponseData<object>>> GetListMail(int pageIndex, int pageSize) =>
        Call(Endpoints.GetListMail, pageIndex, pageSize);

    public Task<HttpResponse<ServerResponseData<object>>> ClaimMail(string mailId) =>
        Call(Endpoints.ClaimMail, mailId);
}
