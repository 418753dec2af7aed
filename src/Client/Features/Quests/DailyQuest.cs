namespace Duskhollow;

/// <summary>The tabs of the quests. Only the day has a view.</summary>
public enum QuestsTab
{
    DailyQuest = 0,
    WeeklyQuest = 1,
    MonthlyQuest = 2,
}

/// <summary>A quest's reward was taken.</summary>
/// <param name="battlepassPoint">The stars that came with it.</param>
public sealed record ClaimedQuestSuccessSignal(string questId, int battlepassPoint);

/// <summary>How the quests of a day stand and what they ask for.</summary>
public static class DailyQuest
{
    public const string DOING = "Doing";
    public const string COMPLETED = "Completed";
    public const string CLAIMED = "Claimed";

    /// <summary>What the player has to do, in words.</summary>
    public static string Describe(QuestData quest)
    {
        var uid = quest.uid ?? "";
        var quantity = quest.quantity.ToString("N0", System.Globalization.CultureInfo.CurrentCulture);
        return quest.questType switch
        {
            "PlayRankMatch" => Say("Quest_PlayRank_Desc", quantity),
            "PlayQuickMatch" => Say("Quest_PlayQuick_Desc", quantity),
            "PlayWithFriend" => Say("Quest_PlayWithFriend_Desc", quantity),
            "ReceiveExp" => Say("Quest_ReceiveExp_Desc", quantity),
            "PlayRole" => Say("Quest_PlayRole_Desc", Utilities.GetLocalize((quest.role ?? "").ToUpperInvariant())),
            "ForgeFragment" => Say("Quest_ForgeFragment_Desc", quantity, Utilities.GetLocalize(quest.fragmentType == "Epic" ? "fragrare" : "fragcommon"), Fragment()),
            "CombineSkinFragment" => Say("Quest_CombineFragment_Desc", quantity, Fragment()),
            "BuyAndOpenSmallBox" or "BuyAndOpenBigBox" => Say("Quest_BuyAndOpenBox_Desc", Utilities.GetLocalize(uid.Contains("BigBox") ? "BIG_BOX" : "SMALL_BOX")),
            "BuySkinByGem" or "BuySkinByGold" => Say("Quest_BuySkin_Desc", Utilities.GetLocalize(uid.Contains("Gold") ? Currency.GOLD : Currency.GEM)),
            _ => Utilities.GetLocalize($"Quest_{(uid.Split('_') is { Length: > 3 } parts ? parts[3] : quest.questType)}_Desc"),
        };

        static string Say(string key, params string[] values)
        {
            var text = Utilities.GetLocalize(key);
            for (var i = 0; i < values.Length; i++)
                text = text.Replace($"{{{i}}}", values[i]);
            return text;
        }

        string Fragment() => Utilities.GetLocalize("frag" + quest.fragmentType?.ToLowerInvariant());
    }

    /// <summary>Quests of the day whose reward was taken.</summary>
    public static int CountClaimed(QuestProgress progress) => progress.lsDailyQuest?.Count(static quest => quest.status == CLAIMED) ?? 0;

    /// <summary>Whether the gift for doing enough quests waits to be taken.</summary>
    public static bool HasBigReward(QuestProgress progress) => progress.todayBigReward is { status: not CLAIMED } reward && CountClaimed(progress) >= reward.nbQuestCompleteRequired;

    /// <summary>What a record of rewards holds, by the currencies in which it is booked.</summary>
    public static IReadOnlyList<(string Currency, int Quantity)> RewardsOf(QuestRewardData? reward) => reward is null
        ? []
        :
        [
            .. new[]
            {
                (Currency.GEM, reward.gem),
                (Currency.GOLD, reward.gold),
                (Currency.FRAG_COMMON, reward.fragCommon),
                (Currency.FRAG_RARE, reward.fragRare),
                (Currency.FRAG_EPIC, reward.fragEpic),
            }.Where(static entry => entry.Item2 > 0),
        ];

    /// <summary>Takes a reward at the service. A refusal is told to the player.</summary>
    internal static async Task<bool> Claim(string id, bool isBigReward, string tag)
    {
        var response = await Waiting.For(Playfab.ApiService.ClaimDailyQuest(id, isBigReward));
        if (!response.HasError && response.result?.status == HttpSpecialCode.SUCCESS)
            return true;
        Log.Error(tag, $"Claim Daily Quest {id} failed : {response.error} {response.result?.message}");
        return false;
    }

    /// <summary>Books rewards in the player's own purse, and lets them fly there.</summary>
    internal static void Earn(IEnumerable<(string Currency, int Quantity)> rewards, SceneObject from)
    {
        foreach (var (currency, quantity) in rewards)
        {
            CurrencyManager.Instance.Earn(currency, quantity);
            GameInstaller.Instance.GetManager<FxCurrency>().ShowFxCurrency(currency, from, quantity);
        }
    }
}
