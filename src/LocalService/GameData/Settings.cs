namespace Duskhollow.LocalService;

// The settings that games read, too, as far as the service itself goes by them.

/// <summary>Of the file with the game's switches.</summary>
internal sealed record ClientSettings(
    int MinimumLevelRequireToPlayRankGame,
    int MinimumVipLevelRequireToPlayRankGame,
    int GoldCostForRankMatch,
    int ChangeNameGemPrice,
    int ChangeAvatarGemPrice);

/// <summary>What a VIP level brings. The shares are added to one, such as 0.05.</summary>
internal sealed record VipRule(
    int Level,
    double IncDailyGoldLimitByPercent,
    double IncGameRewardExpByPercent,
    double IncRewardGoldByPercent,
    int ReportTicket,
    int FragCommon,
    int FragRare,
    int FragEpic,
    string Frame)
{
    public static VipRule None { get; } = new(0, 0, 0, 0, 0, 0, 0, 0, "");
}

/// <summary>The rules of the ranked seasons. <paramref name="SeasonReward"/> has the tiers by their names, the lowest first.</summary>
internal sealed record RankRules(SeasonTiming SeasonTiming, IReadOnlyDictionary<string, RankTier> SeasonReward, RankSteps Ranking, RankStart OtherSetting);

internal sealed record SeasonTiming(int SeasonDurationByDay, int RestDurationByDay);

internal sealed record RankTier(string Frame, string Badge, int Gold, int Gem, int MinRankPoint, int MaxRankPoint);

internal sealed record RankSteps(int EternalLegendTop, IReadOnlyList<RankStep> OtherRank);

/// <param name="Incr">What a victory brings at so many points.</param>
internal sealed record RankStep(int RankPoint, int Incr);

internal sealed record RankStart(int BeginnerRankPoint);

/// <summary>A season of the battle pass.</summary>
internal sealed record PassSeason(
    int Season,
    int RequiredTicketsForActivePremium,
    int RequiredGemForUnlockedLevel,
    PassGifts ProcessGiftPoint,
    IReadOnlyList<PassLevel> BattlePass);

internal sealed record PassGifts(IReadOnlyList<PassGift> Reward);

/// <summary>The badge for so many passes that somebody has given to friends.</summary>
internal sealed record PassGift(string IdBadgeGiftBp, int Milestone);

/// <param name="Points">How many lead to the next level.</param>
/// <param name="Rewards">By track: "free", "premium_1" and "premium_2".</param>
internal sealed record PassLevel(int Level, int Points, IReadOnlyDictionary<string, PassReward> Rewards);

internal sealed record PassReward(string Currency, int Quantity);

/// <summary>The outfit in a star-sign box.</summary>
internal sealed record GiftBox(string Uid, IReadOnlyList<string> LsSkinId);

/// <summary>What star signs bring to whoever owns the designs that count for it, by sign.</summary>
internal sealed record SignPrizes(
    SignDesigns OwnedPackCondition,
    IReadOnlyDictionary<string, IReadOnlyList<string>> DictTagReward,
    IReadOnlyDictionary<string, IReadOnlyList<string>> DictCharmReward);

/// <summary>The numbers of the designs.</summary>
internal sealed record SignDesigns(IReadOnlyList<string> LsRequiredVariantForTag, IReadOnlyList<string> LsRequiredVariantForCharm);

/// <summary>What a season's boxes hold.</summary>
/// <param name="OwnPartTurnsIntoGold">How much, by rarity.</param>
/// <param name="BadgeForAll">For whoever owns all its outfits; empty when there is none.</param>
internal sealed record SeasonBoxes(
    IReadOnlyList<SeasonSkin> SkinRate,
    IReadOnlyList<BoxPrize> BoxRate,
    IReadOnlyDictionary<string, int> OwnPartTurnsIntoGold,
    string BadgeForAll = "");

internal sealed record SeasonSkin(string SkinId);

internal sealed record BoxPrize(string Reward, int Quantity, double Rate);

/// <summary>What a clan has and needs on a level.</summary>
/// <param name="ActivePointRequired">Activity for the next level, as <paramref name="SkinRequired"/> and <paramref name="UpgradePrice"/> are needed for it.</param>
/// <param name="RoleBonusGold">The role whose matches pay more, by the share <paramref name="BonusGold"/>.</param>
internal sealed record ClanLevel(
    int Level,
    int MaxMembers,
    int MaxMayor,
    string QuestCycle,
    int UpgradePrice,
    int ActivePointRequired,
    int SkinRequired,
    string RoleBonusGold,
    double BonusGold,
    double BonusMaxDailyGold);

internal sealed record ClanSettings(
    int UnlockChangeAvatarLevel,
    int UnlockSpinLevel,
    int ChangeAvatarPrice,
    int MinBadgeDescriptionLength,
    int MaxBadgeDescriptionLength,
    int MaxDailySupportActivePointPerMember,
    int MaxClanTagEquip,
    IReadOnlyList<SupportPack> LsClanGift,
    IReadOnlyList<ClanMilestone> LsWeeklyMilestoneReward,
    IReadOnlyList<ClanBadge> LsWeeklyClanBadgeReward);

/// <summary>Gems that bring the clan activity.</summary>
internal sealed record SupportPack(string GiftClanId, int ActivePoint, int Price);

internal sealed record ClanMilestone(int ActivePointRequired, IReadOnlyList<ClanChest> LsReward);

internal sealed record ClanChest(string RewardId, int Quantity);

/// <summary>The badge for a good week, and for how many days the clan has it.</summary>
internal sealed record ClanBadge(string ClanBadgeId, int ActivePointRequired, int Day);
