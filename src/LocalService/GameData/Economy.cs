using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What players start with, earn and may do in a day.</summary>
internal sealed record Economy(
    StartGifts Start,
    MatchPayTable Match,
    DailyLimits Daily,
    IReadOnlyDictionary<string, AdvertRule> Adverts,
    FragmentRule Fragments,
    GiftRule Gifts,
    ClanPrices Clan,
    TestStoreRule TestStore,
    IReadOnlyList<Achievement> Badges);

/// <param name="ClothesAfterMatches">For which match a newcomer gets clothes, and for which parts of the figure.</param>
internal sealed record StartGifts(
    IReadOnlyDictionary<string, int> Currencies,
    IReadOnlyDictionary<string, int> Items,
    IReadOnlyList<string> Skins,
    IReadOnlyDictionary<string, IReadOnlyList<string>> ClothesAfterMatches);

/// <summary>Pay by the match's result: "Loser", "Draw", "Winner", "Suicidal" or "Root". Gold has a few more entries of its own.</summary>
internal sealed record MatchPayTable(
    IReadOnlyDictionary<string, int> Gold,
    IReadOnlyDictionary<string, int> Exp,
    IReadOnlyDictionary<string, int> Trophy,
    SeasonPointRule SeasonPoints,
    JsonObject RankedPoints,
    int FriendshipForAMatchTogether)
{
    /// <summary>The trophies of a match. Those with rules of one's own are for fun.</summary>
    public int TrophyOf(string mode, string result) =>
        mode.Contains("Custom", StringComparison.Ordinal) || mode == "FriendPrivateMatch" ? 0 : Trophy[result];
}

internal sealed record SeasonPointRule(int Finished, int MostADay);

internal sealed record DailyLimits(int QuestsForTheBigReward, int DailyReportTickets, IReadOnlyDictionary<string, int> DailySkinOffers);

/// <summary>What a kind of advert pays, and how often.</summary>
internal sealed record AdvertRule(int ADay, int WaitMinutes, int GM, int CG);

internal sealed record FragmentRule(int ForOneSkin);

internal sealed record GiftRule(int BoxesFromLevel, IReadOnlyList<Cashback> Cashback);

/// <summary>A chance to get a share of a gift's price back.</summary>
internal sealed record Cashback(double Share, double Chance);

internal sealed record ClanPrices(int FoundPriceGems, int EditPriceClanGems, int ClanGemsForAGem, int WheelTurnsADay, IReadOnlyDictionary<string, IReadOnlyList<ChestPart>> Chests);

internal sealed record ChestPart(string ItemId, int Quantity, int Days);

/// <summary>A badge, tag or charm that is earned by doing something often enough.</summary>
internal sealed record Achievement(string ItemId, string Deed, int Quantity);

/// <summary>Play money for the test store.</summary>
internal sealed record TestStoreRule(int CentsAMonth);
