using System.Globalization;

namespace Duskhollow;

// The player's day, wheels, gifts and adverts.
public sealed partial class PlayfabPlayerService
{
    private const string CLAN_MEMBER_SPIN = "clan_member_spin";

    /// <summary>When the own gifts were last read, in seconds since the start; long ago when they weren't.</summary>
    private double _latestGetAttractiveGiftCollectionTime = -999;

    private string GiftKey => SaveTag.UntakenGift + _dataAdmin.playerData.playerId;

    /// <summary>Reads the player's day. Without it nothing else can go on, so a failure cancels what runs beside it.</summary>
    public async Task GetDailyLoginAsync(CancellationTokenSource? cancelToken)
    {
        var response = await Api.GetDailyLogin();
        if (response.HasError || response.result?.data is not { } answer)
        {
            cancelToken?.Cancel();
            throw new InvalidOperationException("GET_DAILY_LOGIN_FAILED");
        }

        var daily = Tool.Clone(answer.dailyData) ?? new();
        daily.lsSkinOffer = answer.lsSkinOffer;
        daily.todayRewards.dailyLogin = KeepGift(answer.dailyLogin);
        daily.dictPurchaseCount = answer.dictLatestPurchases;
        daily.localTime = GameTime.UtcNow;

        // a newcomer's quests and the clock of a betting table come from elsewhere
        if (GlobalData.Get<DailyData>() is { } known)
        {
            (daily.dictOngoingNewComerPlayerEventData, daily.dictOngoingNewComerEventSetting) = (known.dictOngoingNewComerPlayerEventData, known.dictOngoingNewComerEventSetting);
            daily.estimatedServerTimeQBT = known.estimatedServerTimeQBT;
        }

        GlobalData.Set(daily);
        if (answer.playerClanDailyData is { } clanDay)
            GlobalData.Set(clanDay);
        if (answer.playerClanWeeklyData is { } clanWeek)
            GlobalData.Set(clanWeek);
        SetAdminDataWithDailyData(daily);
    }

    /// <summary>The gift of a day is told once. Until it is taken, also a later start of the game offers it, and a new day adds its own to it.</summary>
    private DailyLogin? KeepGift(DailyLogin? today)
    {
        if (today is null)
            return null;
        var kept = Utilities.DeserializeObject<DailyLogin>(DataManager.GetString(GiftKey));
        if (!today.isNewClaim)
            return kept?.claimCount == today.claimCount ? kept : today;
        if (kept?.reward is { } before && today.reward is { } now)
        {
            // the calendar begins anew after its last day
            today.days = today.claimCount > kept.claimCount ? kept.days + 1 : 1;
            today.reward = new GrantedItemsResult { lsGrantedItem = [.. before.lsGrantedItem, .. now.lsGrantedItem], lsGrantedCurrency = [.. before.lsGrantedCurrency, .. now.lsGrantedCurrency] };
        }

        DataManager.SetString(GiftKey, Utilities.SerializeObject(today));
        return today;
    }

    /// <summary>The player has taken the gift of the day.</summary>
    public void ForgetGift() => DataManager.DeleteKey(GiftKey);

    /// <summary>Reads how much gold matches have brought today, without a word when it fails.</summary>
    public async void GetDailyData() => await ApiCaller.Unasked(ReadDay);

    /// <summary>Reads what is left of the day's limits, and what is sold today. <see cref="GetDailyLoginAsync"/> begins a new day.</summary>
    public async Task ReadDay() => KeepDay(await GetUserReadOnlyData([PlayFabEquipmentKey.DailyDataKey], ""));

    /// <summary>Keeps the day that stands among the records of the player. It also sets the clock: the answer to the log-in may have been lost once, and is then an old one.</summary>
    public void KeepDay(IReadOnlyDictionary<string, string> records)
    {
        if (Utilities.DeserializeObject<DailyData>(records.GetValueOrDefault(PlayFabEquipmentKey.DailyDataKey)) is not { } today || GlobalData.Get<DailyData>() is not { } daily)
            return;
        (daily.serverTime, daily.localTime) = (today.serverTime, today.localTime);
        (daily.goldBattleToday, daily.dailyReportTicket, daily.gemRewardAdsRemain) = (today.goldBattleToday, today.dailyReportTicket, today.gemRewardAdsRemain);
        (daily.seasonAttendance, daily.lsSkinOffer, daily.isHasAttractiveCrown) = (today.seasonAttendance, today.lsSkinOffer, today.isHasAttractiveCrown);
        SetAdminDataWithDailyData(daily);
        GlobalData.Set(daily);
    }

    /// <summary>Reads which roles are met more often. They change every Monday. False when that failed.</summary>
    public async Task<bool> ReadWeeklyRoles()
    {
        if (await GetTitleData([TitleKey.RoleGroupWeekly]) is not { } answer)
            return false;
        if (answer.TryGetValue(TitleKey.RoleGroupWeekly, out var roles))
            GlobalData.Set(Utilities.DeserializeObject<WeeklyRoleGroupTitleData>(roles));
        return true;
    }

    public async Task ReadQuests()
    {
        var stored = await GetUserReadOnlyData([PlayFabEquipmentKey.DailyQuestKey], "");
        KeepQuests(stored);
    }

    /// <summary>Keeps the quests that stand among the records of the player.</summary>
    public void KeepQuests(IReadOnlyDictionary<string, string> records)
    {
        if (Utilities.DeserializeObject<DailyQuestRes>(records.GetValueOrDefault(PlayFabEquipmentKey.DailyQuestKey)) is { } quests)
            GlobalData.Set(new QuestProgress
            {
                lsDailyQuest = Utilities.SortQuest(quests.lsQuestRecord ?? []),
                todayBigReward = quests.todayBigReward,
                piggyBankStatus = quests.piggyBank,
            });
    }

    /// <summary>False when that failed.</summary>
    public async Task<bool> GetDragonSpin() => Keep(await Api.GetRoiSpinnerSetting(Constant.DRAGON_SPIN));

    public async Task GetDragonSpinPlayerData() => Keep(await Api.GetPlayerSpinData(Constant.DRAGON_SPIN));

    public async Task<RoiSpinnerSetting?> GetClanSpinSetting()
    {
        var response = await Api.GetRoiSpinnerSetting(CLAN_MEMBER_SPIN);
        return response.HasError ? null : response.result?.data;
    }

    public async Task<PlayerSpinData?> GetClanSpinPlayerData()
    {
        var response = await Api.GetPlayerSpinData(CLAN_MEMBER_SPIN);
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>Reads the gifts that the player has received, unless that was done a short while ago.</summary>
    public async Task GetMyAttractiveGiftCollection(bool isForced)
    {
        var delay = _dataAdmin.clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting.delayTimeBeforeFetchAttractiveGiftCollection;
        if (!isForced && Game.Current.Real.Time - _latestGetAttractiveGiftCollectionTime < delay)
            return;
        if (Keep(await Api.GetPlayerAttractiveGiftCollection(_dataAdmin.playerData.playerId)))
            _latestGetAttractiveGiftCollectionTime = Game.Current.Real.Time;
    }

    public async Task<PlayerAttractiveGiftCollection?> GetOtherAttractiveGiftCollection(string playerId)
    {
        var response = await Api.GetPlayerAttractiveGiftCollection(playerId);
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>Lets the next question for the own gifts go out.</summary>
    public void ResetAttractiveGiftCollectionGetTime() => _latestGetAttractiveGiftCollectionTime = -999;

    /// <summary>Claims the reward of a watched advert. Null when that failed; then the caller tells the player.</summary>
    /// <param name="homeAds">The place of the advert.</param>
    /// <param name="needIncrease">Books and shows the reward as well.</param>
    /// <param name="onSilence">Called when the service didn't answer: then it may be claimed once more.</param>
    public async Task<RewardAdsData?> WatchAds(string appId, string homeAds, bool needIncrease, Action? onSilence = null)
    {
        var places = await Api.Quietly.GetAdPlacement(homeAds);
        if (places.responseResult == ResponseResult.ConnectionError)
            onSilence?.Invoke();
        if (places.HasError || places.result?.data is not { } answer)
            return null;
        var place = answer.AdPlacements[0];
        var activity = await Api.Quietly.GetAdRewardActivity(place.PlacementId, place.RewardId);
        if (activity.responseResult == ResponseResult.ConnectionError)
            onSilence?.Invoke();
        if (activity.HasError || activity.result?.data is not { } result)
            return null;

        var reward = AdvertRewards.Read(result);
        reward.rewardType = AdvertRewards.KindOf(place.RewardName);
        reward.rewardIndex = int.TryParse(place.RewardId, CultureInfo.InvariantCulture, out var index) ? index : 0;
        if (needIncrease)
            RewardAdsShow(reward);
        return reward;
    }

    public string GetRewardType(string rewardName) => AdvertRewards.KindOf(rewardName);

    public RewardAdsData CreateRewardAds(RewardAdActivityResult result) => AdvertRewards.Read(result);

    /// <summary>Lets won gold or gems fly to their counter, and books them.</summary>
    public void RewardAdsShow(RewardAdsData rewardData)
    {
        switch (rewardData.rewardType)
        {
            case "gold":
                _fxCurrency.ShowFxGold(null, rewardData.Gold);
                CurrencyManager.Instance.Earn(Currency.GOLD, rewardData.Gold);
                break;
            case "gem":
                _fxCurrency.ShowFxGem(null, rewardData.Gem);
                CurrencyManager.Instance.Earn(Currency.GEM, rewardData.Gem);
                break;
        }
    }

    /// <summary>Puts a good answer into the global store.</summary>
    private static bool Keep<T>(HttpResponse<ServerResponseData<T>> response)
    {
        if (response.HasError || response.result is not { data: { } data })
            return false;
        GlobalData.Set(data);
        return true;
    }
}
