using System.Globalization;

namespace Duskhollow;

/// <summary>Everything that changes a clan. A refusal is a false or a null; the player has been told of it by then.</summary>
public sealed class PlayfabClanService
{
    public DataAdmin dataAdmin { get; private set; } = null!;

    public PlayfabManager playfabManager { get; private set; } = null!;

    private PlayfabApiService Api => playfabManager.ApiService;

    public void Init(DataAdmin dataAdmin, PlayfabManager playfabManager)
    {
        this.dataAdmin = dataAdmin;
        this.playfabManager = playfabManager;
    }

    /// <summary>The service's word for a role; empty for none.</summary>
    public static string GetRoleId(ClanRole role) => role switch
    {
        ClanRole.Leader => "admins",
        ClanRole.Elder => "elders",
        ClanRole.Member => "members",
        _ => "",
    };

    /// <summary>Founds a clan. The answer also comes when it was refused, with the reason, which the caller tells the player.</summary>
    public Task<ServerResponseData<CreateClanData>?> CreateClan(Clan clan)
    {
        var body = Describe(clan);
        body["trophy_require"] = clan.requireTrophy;
        body["image"] = clan.currentImage;
        return Update(body);
    }

    /// <summary>Changes the clan's papers. The answer also comes when it was refused, with the reason, which the caller tells the player.</summary>
    /// <param name="clan">How it shall be.</param>
    /// <param name="isChangeImage">Whether the picture is a new one.</param>
    public Task<ServerResponseData<CreateClanData>?> ChangeClanInfo(Clan clan, bool isChangeImage)
    {
        var body = Describe(clan);
        body["trophy_require"] = clan.requireTrophy.ToString(CultureInfo.InvariantCulture);
        body["id"] = clan.clanId;
        if (isChangeImage)
            body["image"] = clan.currentImage;
        return Update(body);
    }

    /// <summary>Joins an open clan, or asks a closed one.</summary>
    public async Task<ServerResponseData<JoinClanRes>?> JoinClan(string clanId) =>
        await Api.JoinClan(new() { ["clan_id"] = clanId }) is { HasError: false } response ? response.result : null;

    public Task<bool> AcceptClanMember(ClanRequest application, string clanId) => Succeeds(Api.ApproveClanApplication(application.playerId, clanId));

    public Task<bool> DeclineClanMember(ClanRequest application, string clanId) => Succeeds(Api.DeclineClanApplication(application.playerId, clanId));

    public Task<bool> ChangeClanMemberRole(string clanId, string targetMemberId, ClanRole destinationRole) =>
        Succeeds(Api.ChangeClanMemberRole(targetMemberId, clanId, GetRoleId(destinationRole)));

    public Task<bool> RemoveClanMember(string clanId, string memberId) => Succeeds(Api.RemoveClanMember([memberId], clanId));

    public Task<bool> LeaveClan() => Succeeds(Api.LeaveClan());

    public Task<bool> DonateToClan(int gem) => Succeeds(Api.DonateToClan(gem));

    public async Task<ServerResponseData<object>?> LevelUpClan() => await Api.IncreaseClanLevel() is { HasError: false } response ? response.result : null;

    public Task<bool> ClaimClanQuest(string clanId, string questId) => Succeeds(Api.ClaimClanQuest(clanId, questId));

    /// <summary>What moved the clan's fund.</summary>
    public Task<FundHistoryData?> GetLedgerClanInfo() => Fund(Api.GetClanHistoryFund());

    /// <inheritdoc cref="GetLedgerClanInfo"/>
    public Task<FundHistoryData?> GetLedgerClanInfoPaging(int pageIndex, int pageSize) => Fund(Api.GetClanHistoryFundPaging(pageIndex, pageSize));

    private static Dictionary<string, object?> Describe(Clan clan) => new()
    {
        ["name"] = clan.clanName,
        ["badge"] = clan.clanBadge,
        ["description"] = clan.description,
        ["nickname"] = clan.nickname,
        ["is_open"] = clan.clanType != ClanType.Close,
    };

    private async Task<ServerResponseData<CreateClanData>?> Update(Dictionary<string, object?> body) => (await Api.Quietly.UpdateClan(body)).result;

    private static async Task<bool> Succeeds(Task<HttpResponse<ServerResponseData<object>>> call) => !(await call).HasError;

    private static async Task<FundHistoryData?> Fund(Task<HttpResponse<ServerResponseData<FundHistoryData>>> call) =>
        await call is { HasError: false } response ? response.result?.data : null;
}
