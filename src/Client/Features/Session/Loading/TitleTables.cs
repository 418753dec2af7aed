using System.Globalization;

namespace Duskhollow;

/// <summary>
/// The tables of the game that only change with a new version of its data: prices, quests, levels, rewards. They come from the
/// service, or from the copies that the last time has left on this machine.
/// </summary>
internal static class TitleTables
{
    /// <summary>The keys for which the service is asked.</summary>
    public static readonly List<string> Keys =
    [
        TitleKey.DailyLoginRewardKey, TitleKey.GiftBoxKey, TitleKey.LeaderboardRewardKey, TitleKey.OfferSettingKey, TitleKey.AppSettingKey, TitleKey.SkinDetachFragment, TitleKey.VipKey,
        TitleKey.ClanQuestRewardSettingKey, TitleKey.ClanQuestExpSettingKey, TitleKey.ClanQuestSettingKey, TitleKey.ClanLevelSettingKey, TitleKey.QuestSettingKey,
        RankSettingKey, ZodiacCollectionRewardKey, TitleKey.ScreenRecordSettingKey, TitleKey.EmojiIngame, TitleKey.SkinSetKey,
        TitleKey.ClanV2SettingKey, TitleKey.ClanSpinV2SettingKey, TitleKey.ClanQuestV2SettingKey, TitleKey.AttractiveGiftLevelSettingKey, TitleKey.CoupleSettingKey, TitleKey.ZodiacRewardSettingKey,
        TitleKey.Noel2020,
    ];

    private const string RankSettingKey = "rank_setting";
    private const string ZodiacCollectionRewardKey = "zodiac_collection_reward";
    private const string QuestId = "questId";

    private static readonly Table[] tables =
    [
        AsSent<ZodiacCollectionReward>(ZodiacCollectionRewardKey, SaveTag.zodiacCollectionReward),
        AsSent<ZodiacRewardSetting>(TitleKey.ZodiacRewardSettingKey, TitleKey.ZodiacRewardSettingKey),
        Built<List<DailyLoginReward>, List<DailyLoginReward>>(TitleKey.DailyLoginRewardKey, SaveTag.dailyLoginReward, static days => [.. days.OrderBy(static day => day.Day)]),
        AsSent<Rank.RankSettingData>(RankSettingKey, SaveTag.rankSetting),
        Built<List<SkinGiftBoxData>, Dictionary<string, SkinGiftBoxData>>(TitleKey.GiftBoxKey, SaveTag.skinGiftBox, static boxes => boxes.ToDictionary(static box => box.uid!)),
        AsSent<LeaderboardRewardConfig>(TitleKey.LeaderboardRewardKey, SaveTag.leaderboardReward),
        AsSent<SpeicalOfferSetting>(TitleKey.OfferSettingKey, SaveTag.specialOfferSetting),
        AsSent<SkinDetachFragmentSetting>(TitleKey.SkinDetachFragment, SaveTag.SkinDetachFragmentConfig),
        Built<List<VipModel>, ShopPack>(TitleKey.VipKey, SaveTag.shopData, static levels => new() { lsVipModel = [.. levels.OrderBy(static level => level.level)] }),
        Built<List<Dictionary<string, int>>, ClanQuestRewardSetting>(TitleKey.ClanQuestRewardSettingKey, SaveTag.clanQuestRewardSetting, static quests => new() { clanQuestRewardSetting = ByQuest(quests) }),
        Built<List<Dictionary<string, int>>, ClanQuestExpSetting>(TitleKey.ClanQuestExpSettingKey, SaveTag.clanQuestExpSetting, static quests => new() { clanQuestExpSetting = ByQuest(quests) }),
        Built<List<ClanQuestSetting>, ClanQuestSettingNew>(TitleKey.ClanQuestSettingKey, SaveTag.clanQuestSetting, static quests => new() { clanQuestSetting = quests.ToDictionary(static quest => quest.questId) }),
        Built<List<ClanSetting>, ClanLevelSetting>(TitleKey.ClanLevelSettingKey, SaveTag.clanLevelSetting, static levels => new() { clanLevelSetting = levels.ToDictionary(static level => Name(level.level)) }),
        Built<QuestSettingRes, QuestSetting>(TitleKey.QuestSettingKey, SaveTag.questData, ToQuestSetting),
        Same<ScreenRecordConfig>(TitleKey.ScreenRecordSettingKey, SaveTag.ScreenRecordSetting),
        Same<EmojiIngameSetting>(TitleKey.EmojiIngame, SaveTag.EmojiIngameSetting),
        Same<List<SkinSetData>>(TitleKey.SkinSetKey, SaveTag.SkinSetSetting),
        Same<ClanV2Setting>(TitleKey.ClanV2SettingKey, SaveTag.ClanV2Setting),
        Same<ClanSpinV2Setting>(TitleKey.ClanSpinV2SettingKey, SaveTag.ClanSpinV2Setting),
        Same<ClanQuestV2Setting>(TitleKey.ClanQuestV2SettingKey, SaveTag.ClanQuestV2Setting),
        Same<List<PlayerAttractiveLevelSetting>>(TitleKey.AttractiveGiftLevelSettingKey, SaveTag.AttractiveGiftLevelSetting),
        AsSent<Noel2020.Data>(TitleKey.Noel2020, TitleKey.Noel2020),
        Same<CoupleSetting>(TitleKey.CoupleSettingKey, SaveTag.CoupleSetting),
    ];

    /// <summary>What the mixed list of settings holds, by the ids of its entries.</summary>
    private static readonly Table[] appSettings =
    [
        Part(TitleKey.NormalSpinnerKey, SaveTag.normalSpinner, static entry => new NormalSpinner { uid = entry.uid, setting = new() { lsReward = entry.lsReward } }),
        Part(TitleKey.DragonSpinnerKey, SaveTag.dragonSpinner, static entry => new DragonSpinner { uid = entry.uid, setting = Setting<DragonSpinnerSetting>(entry) }),
        Part(TitleKey.BadgeRankKey, SaveTag.badgeRank, static entry => new BadgeRank { uid = entry.uid!, setting = Setting<List<BadgeRankSetting>>(entry) }),
        Part(TitleKey.ForgeFragmentKey, SaveTag.forgeFragment, static entry => new ForgeFragment { uid = entry.uid, setting = Setting<List<ForgeFragmentSetting>>(entry) }),
        Part(TitleKey.GeneralSettingKey, SaveTag.generalConfig, static entry => new GeneralConfig { uid = entry.uid, setting = Setting<GeneralSetting>(entry) }),
        Part(TitleKey.QbtSettingKey, SaveTag.qbtConfig, ToBettingTable),
    ];

    // either all of them fit together, or none is of use
    private static readonly string[] clanCopies = [SaveTag.clanQuestRewardSetting, SaveTag.clanQuestSetting, SaveTag.clanLevelSetting, SaveTag.clanQuestExpSetting];

    /// <summary>Takes over what the service has sent, and keeps copies. False when a table couldn't be read and its old copy has to do.</summary>
    /// <exception cref="InvalidDataException">A list that the game can't do without is none, or names something twice.</exception>
    public static bool Take(IReadOnlyDictionary<string, string> answer)
    {
        var complete = true;
        foreach (var table in tables)
            if (answer.TryGetValue(table.Key, out var sent))
                complete &= table.Take(sent);
        if (answer.TryGetValue(TitleKey.AppSettingKey, out var mixed))
            foreach (var entry in Read<List<AppSetting>>(mixed))
                if (Array.Find(appSettings, part => part.Key == entry.uid) is { } part)
                    complete &= part.Take(Utilities.SerializeObject(entry));
        return complete;
    }

    /// <summary>Reads the copies of the last time. That takes several frames, so another thread does it.</summary>
    /// <exception cref="InvalidDataException">A copy can't be read.</exception>
    public static async Task Restore()
    {
        foreach (var store in await Task.Run(ReadCopies))
            store();
    }

    private static List<Action> ReadCopies()
    {
        var clans = clanCopies.All(DataManager.HasKey);
        return [.. tables.Concat(appSettings)
            .Where(table => DataManager.HasKey(table.Copy) && (clans || !clanCopies.Contains(table.Copy)))
            .Select(static table => table.ReadCopy(DataManager.GetString(table.Copy)))];
    }

    /// <summary>A record that is also kept as it is.</summary>
    private static Table Same<T>(string key, string copy)
        where T : class => Make<T, T>(key, copy, static record => record);

    /// <summary>A record of which the very text is kept.</summary>
    private static Table AsSent<T>(string key, string copy)
        where T : class => Make<T, T>(key, copy, static record => record, asSent: true);

    /// <summary>A record that is made of another one; only an older one can take its place.</summary>
    private static Table Built<TSent, T>(string key, string copy, Func<TSent, T> build)
        where TSent : class
        where T : class => Make(key, copy, build, needed: true);

    private static Table Part<T>(string uid, string copy, Func<AppSetting, T> build)
        where T : class => Make(uid, copy, build, needed: true);

    private static Table Make<TSent, T>(string key, string copy, Func<TSent, T> build, bool asSent = false, bool needed = false)
        where TSent : class
        where T : class => new(key, copy, sent =>
        {
            T record;
            try
            {
                record = build(Read<TSent>(sent));
            }
            catch (Exception error) when (!needed || DataManager.HasKey(copy))
            {
                // the one of the last time is better than none
                Log.Error(nameof(TitleTables), $"{key} can't be read: {error.Message}");
                if (DataManager.HasKey(copy))
                    GlobalData.Set(Read<T>(DataManager.GetString(copy)));
                return false;
            }

            GlobalData.Set(record);
            DataManager.SetString(copy, asSent ? sent : Utilities.SerializeObject(record));
            return true;
        }, copied =>
        {
            var record = Read<T>(copied);
            return () => GlobalData.Set(record);
        });

    private static T Read<T>(string text)
        where T : class => Utilities.DeserializeObject<T>(text) ?? throw new InvalidDataException($"this is no {typeof(T).Name}");

    private static T Setting<T>(AppSetting entry)
        where T : class => Read<T>(entry.setting?.ToString() ?? "");

    private static Dictionary<string, Dictionary<string, int>> ByQuest(List<Dictionary<string, int>> quests) =>
        quests.ToDictionary(static quest => Name(quest[QuestId]), static quest => quest.Where(static entry => entry.Key != QuestId).ToDictionary());

    private static QuestSetting ToQuestSetting(QuestSettingRes sent) => new()
    {
        dictQuestBigReward = sent.lsDailyQuestBigReward?.ToDictionary(static reward => reward.uid!),
        dictQuestReward = sent.lsDailyQuestReward?.ToDictionary(static reward => reward.uid!),
        dictQuestById = sent.lsDailyQuest?.ToDictionary(static quest => quest.uid!),
        piggyBank = sent.piggyBank,
    };

    private static QBTConfig ToBettingTable(AppSetting entry)
    {
        var setting = Setting<QBTSetting>(entry);
        setting.client?.betSetting?.lsGemBet?.Sort();
        setting.client?.betSetting?.lsGoldBet?.Sort();
        return new() { uid = entry.uid, setting = setting };
    }

    private static string Name(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <param name="Key">Under which the service sends it.</param>
    /// <param name="Copy">Under which its copy lies on this machine.</param>
    /// <param name="Take">Reads and copies it; false when it can't be read.</param>
    /// <param name="ReadCopy">Reads a copy on any thread, and returns what takes it over on the main one.</param>
    private sealed record Table(string Key, string Copy, Func<string, bool> Take, Func<string, Action> ReadCopy);
}
