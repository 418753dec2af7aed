using System.Globalization;

namespace Duskhollow;

// Reads the clan from the service, as rarely as possible.
public sealed partial class ClanWorld
{
    private bool _areMembersOld;

    /// <summary>When the clan was last read whole, in the service's Unix seconds.</summary>
    public long tsSinceLastClanDataUpdate { get; private set; }

    /// <summary>The next question goes to the service.</summary>
    public void MarkClanDataDirty()
    {
        if (clanInfo is not null)
            clanInfo.IsDirty = true;
    }

    /// <summary>Makes sure that the clan is known and not too old.</summary>
    /// <param name="cbFailed">Gets the reason; then the other two aren't called.</param>
    /// <param name="isGetMemberData">Whether the members are wanted, too.</param>
    public async void GetInfoClan(Action? cbSuccess, Action<string>? cbFailed, Action? cb, bool isGetMemberData)
    {
        try
        {
            if (IsOld())
            {
                if (await Read(isGetMemberData) is { } refusal)
                {
                    cbFailed?.Invoke(refusal);
                    return;
                }
            }
            else if (isGetMemberData && (_areMembersOld || clanMembers.Count == 0))
            {
                await GetClanMembers(true);
            }
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            cbFailed?.Invoke(Utilities.GetLocalize("ERROR_UNKNOWN"));
            return;
        }

        cbSuccess?.Invoke();
        cb?.Invoke();
    }

    /// <summary>Reads who is in the clan.</summary>
    /// <param name="isGetMemberData">False only counts them.</param>
    public async Task GetClanMembers(bool isGetMemberData)
    {
        if (clanInfo is not { } clan)
            return;
        var response = await Api.GetClanMembers(clan.clanId);
        if (response.HasError || response.result?.data?.members is not { } members)
            return;
        clanManager.memberCurrent = clan.member = members.Count;
        clanManager.memberMaximum = clan.maxMember;
        _areMembersOld = !isGetMemberData;
        if (isGetMemberData)
            clanMembers = ConvertClanMember(members);
    }

    /// <summary>The own row among the members shows who the player is by now, and what he wears.</summary>
    public async Task ReadOwnRow()
    {
        var player = Admin.playerData;
        if (clanMembers.Find(member => member.playerId == player.playerId) is not { avatar: var look } own
            || (own.playerName, own.levelVip, look.currentAvatar, look.badge, look.frame)
                == (player.displayName, player.vipData.vipLevel, player.avatar.currentAvatar, player.avatar.badge, player.avatar.frame))
            return;
        await GetClanMembers(true);
        NotifyInfoChange();
    }

    /// <summary>Reads another clan and who is in it; nothing when one of them can't be had.</summary>
    public async Task<(Clan? Clan, List<ClanMember> Members)> GetOtherClanInfo(string clanId)
    {
        var detail = await Api.GetOtherClan(new() { ["clan_id"] = clanId });
        var members = detail.HasError ? null : await Api.GetClanMembers(clanId);
        if (detail.result?.data is not { } clan || members is not { HasError: false, result.data: { } answer })
            return (null, []);
        clan.nextLevel = GetLevel(clan.level)?.nextLevelExp ?? 0;
        return (clan, ConvertClanMember(answer.members));
    }

    /// <summary>Reads what the player has done for the clan today.</summary>
    public async Task GetMyClanDailyQuest()
    {
        var response = await Api.GetMyClanDailyQuest();
        if (!response.HasError && response.result?.data is { } today)
            GlobalData.Set(today.playerClanDailyData);
    }

    /// <summary>The members of any clan, as its screens show them.</summary>
    public List<ClanMember> ConvertClanMember(IEnumerable<ClanMembersData> members) => [.. members.Select(member =>
    {
        var info = member.playerInfo;
        var avatar = new PlayfabPlayerAvatar { currentAvatar = info.avatar };
        foreach (var id in info.frame?.Keys ?? Enumerable.Empty<string>())
            if (id.Contains("frame"))
                avatar.frame = id;
            else if (id.Contains("badge"))
                avatar.badge = id;
            else if (id.Contains("crown"))
                avatar.crown = id;
        return new ClanMember
        {
            role = RoleOf(member.clanInfo.role),
            playerId = info.userId,
            playerName = info.displayName,
            trophy = info.trophy,
            starContributed = info.starContributed,
            levelVip = info.levelVip,
            gemDonated = info.gemFund,
            activePoint = info.activePoint,
            clanContribution = info.clanContribution,
            avatar = avatar,
        };
    })];

    /// <summary>Puts together the older quests of the clan's level.</summary>
    public void LoadQuestClan()
    {
        ClearQuests();
        if (clanInfo is not { } clan || GetLevel(clan.level) is not { } level || GlobalData.Get<ClanQuestSettingNew>()?.clanQuestSetting is not { } quests)
            return;
        foreach (var id in level.questCycle.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (!quests.TryGetValue(id, out var quest))
                continue;
            quest.questId = id;
            if (clan.currentQuestStatus.TryGetValue(id, out var status))
                quest.currentQuestStatus = (ClanQuestStatus)status;
            quest.currentQuestPoints = clan.currentQuestPoints.GetValueOrDefault(id);
            InsertQuests(quest);
        }
    }

    public void ClearQuests() => clanQuestSettings.Clear();

    public void InsertQuests(ClanQuestSetting quest) => clanQuestSettings.Add(quest);

    private bool IsOld() =>
        clanInfo is null || clanInfo.IsDirty
        || Utilities.GetServerEstimateDateTimeAsTimestamp() - tsSinceLastClanDataUpdate >= Admin.clientSettingSystemData.setting.technicalSetting.delayTimeBeforeForceUpdateClanData;

    /// <summary>Reads everything. Answers why it couldn't be had.</summary>
    private async Task<string?> Read(bool isGetMemberData)
    {
        var response = await Api.GetMyClanData();
        if (response.HasError || response.result?.data?.clan is not { } clan)
            return response.HasError ? response.error : ClanError.PLAYER_NOT_IN_CLAN;

        // the player may have left while the answer was on its way
        if (MyClanId == "")
            return ClanError.PLAYER_NOT_IN_CLAN;
        Keep(clan);
        roleInClan = RoleOf(clan.myRole?.roleId);
        await Task.WhenAll(GetClanMembers(isGetMemberData), GetMyClanDailyQuest());
        LoadQuestClan();
        tsSinceLastClanDataUpdate = Utilities.GetServerEstimateDateTimeAsTimestamp();
        return null;
    }

    private void Keep(Clan clan)
    {
        clanInfo = clan;
        clan.nextLevel = GetLevel(clan.level)?.nextLevelExp ?? 0;
    }

    private ClanRole RoleOf(string? word) => Playfab.PlayerService.GetClanRoleFromId(word);
}
