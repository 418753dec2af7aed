/*
 * Holds one answer of the service: the two collections start empty, while the nested records stay
 * null until filled, so check them first.
 */
namespace Duskhollow;

/// <summary>The player's day, asked for at each start.</summary>
public sealed class DailyLoginResponse
{
    public List<string> lsSkinOffer { get; set; } = [];
    public DailyLogin? dailyLogin { get; set; }
    public DailyData? dailyData { get; set; }
    public Dictionary<string, long> dictLatestPurchases { get; set; } = [];
    public PlayerClanDailyData? playerClanDailyData { get; set; }
    public PlayerClanWeeklyData? playerClanWeeklyData { get; set; }
}
