namespace Duskhollow;

// small questions about matches, quests and events that several screens ask
public static partial class Utilities
{
    // whoever isn't here is of the village
    private static readonly Dictionary<RoleCode, GangCode> gangs = new()
    {
        [RoleCode.Zazovuda] = GangCode.Zazovuda,
        [RoleCode.ZazovudaShaman] = GangCode.Zazovuda,
        [RoleCode.ZazovudaRevenge] = GangCode.Zazovuda,
        [RoleCode.ZazovudaSeer] = GangCode.Zazovuda,
        [RoleCode.ZazovudaLeader] = GangCode.Zazovuda,
        [RoleCode.ZazovudaIllusion] = GangCode.Zazovuda,
        [RoleCode.ZazovudaAssassin] = GangCode.Zazovuda,
        [RoleCode.ZazovudaAnesthetic] = GangCode.Zazovuda,
        [RoleCode.ZazovudaMist] = GangCode.Zazovuda,
        [RoleCode.ZazovudaInfected] = GangCode.Zazovuda,
        [RoleCode.Killer] = GangCode.Killer,
        [RoleCode.Fool] = GangCode.Fool,
        [RoleCode.Cupid] = GangCode.Cupid,
        [RoleCode.HeadHunter] = GangCode.HeadHunter,
        [RoleCode.Augur] = GangCode.Augur,
        [RoleCode.Vampire] = GangCode.Vampire,
        [RoleCode.ArmorMan] = GangCode.ArmorMan,
        [RoleCode.Bomber] = GangCode.Bomber,
        [RoleCode.BlackReaper] = GangCode.Reaper,
        [RoleCode.WhiteReaper] = GangCode.Reaper,
        [RoleCode.Inspector] = GangCode.Inspector,
    };

    /// <summary>With whom a role wins or loses.</summary>
    public static GangCode GetGangCode(RoleCode roleCode) =>
        roleCode == RoleCode.Unknown || !Enum.IsDefined(roleCode) ? GangCode.Unknown : gangs.GetValueOrDefault(roleCode, GangCode.Villager);

    public static string GetGameMode(BattleType battleType) => battleType.ToString();

    /// <summary>Whether players of such a match speak or write.</summary>
    public static string GetGameCommunicationType(BattleType battleType) =>
        battleType is BattleType.Rank or BattleType.Normal or BattleType.Custom ? "Voice" : "Text";

    /// <summary>Finished quests first, then those under way, then claimed ones.</summary>
    public static List<QuestStatus> SortQuest(IReadOnlyCollection<QuestStatus> quests) =>
        [.. new[] { "Completed", "Doing", "Claimed" }.SelectMany(status => quests.Where(quest => quest.status == status))];

    /// <summary>Whether an event of the older kind is open.</summary>
    public static bool IsOpenOldEvent() => GlobalData.Get<List<EventMenuData>>()?.Exists(running => running.status) == true;
}
