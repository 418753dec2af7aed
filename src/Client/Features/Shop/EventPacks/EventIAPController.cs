namespace Duskhollow;

/// <summary>Knows the offers of packs that run for some days, and how far the player is with them.</summary>
public sealed class EventIAPController : Component
{
    /// <summary>What its popups pay with when nothing has to be paid.</summary>
    public const string Free = "free";

    private const double TIME_DELAY_BEFORE_ALLOW_GET_DATA_AGAIN = 300;
    private const double NeverFetched = -1;
    private const float AskAgainSeconds = 20;

    private List<PlayerEventIAPData> _eventIAPList = [];
    private double _timeSinceLastUpdate = NeverFetched;

    /// <summary>The offers are here.</summary>
    public Action? OnEventIAPListUpdated { get; set; }

    /// <summary>The player has taken every pack of an offer; with its name.</summary>
    public Action<string>? OnClaimAllPacksInEvent { get; set; }

    /// <summary>What the last free pack has brought, also what lay in boxes.</summary>
    public GrantedItemsResult? LatestGrant { get; private set; }

    /// <summary>Reads the offers, unless that was done a moment ago.</summary>
    public async Task GetDataFromServer(bool forceUpdate)
    {
        var now = Game.Current.Real.Time;
        if (!forceUpdate && _timeSinceLastUpdate != NeverFetched && now - _timeSinceLastUpdate < TIME_DELAY_BEFORE_ALLOW_GET_DATA_AGAIN)
        {
            OnEventIAPListUpdated?.Invoke();
            return;
        }

        if (Admin.playerData.levelData.level < Admin.clientSettingSystemData.setting.minimumLevelRequireToEnableEventIAP)
            return;
        var response = await Playfab.ApiService.GetEventIAPList();
        if (!this.Exists())
            return;
        Cancel(AskAgain);
        if (response.HasError)
        {
            // without an answer home would show no offer until it opens anew
            Later(AskAgain, AskAgainSeconds);
            return;
        }

        _eventIAPList = response.result?.data ?? [];
        _timeSinceLastUpdate = Game.Current.Real.Time;
        OnEventIAPListUpdated?.Invoke();
    }

    public IReadOnlyList<PlayerEventIAPData> GetListEventIAP() => _eventIAPList;

    public PlayerEventIAPData? GetPlayerEventIAPData(string eventName) => _eventIAPList.Find(offer => offer.eventName == eventName);

    public bool IsEventEnded(string eventName) =>
        GetPlayerEventIAPData(eventName)?.eventData is not { } offer || offer.tsEnd < Utilities.GetServerEstimateDateTimeAsTimestamp();

    public bool IsPlayerClaimedAllPacks(string eventName) => GetPlayerEventIAPData(eventName) is { } offer && IsAllClaimed(offer);

    /// <summary>Whether a pack of an offer waits that costs nothing.</summary>
    public bool HasFreePack(string eventName) => GetPlayerEventIAPData(eventName) is { } offer
        && offer.eventData.lsPack.Exists(pack => pack.price == Free && offer.dictPackStatus.GetValueOrDefault(pack.packId) is { isUnlocked: true, isClaimed: false });

    /// <summary>Says so when every pack of an offer is taken.</summary>
    public void SendClaimedPacksIfNeeded(string eventName, PlayerEventIAPData playerEventIAPData)
    {
        if (IsAllClaimed(playerEventIAPData))
            OnClaimAllPacksInEvent?.Invoke(eventName);
    }

    /// <summary>Takes a pack that costs nothing. "OK", or "API_ERROR".</summary>
    public async Task<string> ClaimFreePack(string eventId, string packId)
    {
        var response = await Playfab.ApiService.ClaimEventIAPReward(eventId, packId);
        LatestGrant = response.result?.data;
        return response.HasError ? "API_ERROR" : "OK";
    }

    /// <summary>Books and shows what was in a pack.</summary>
    /// <param name="granted">What the service says about it: it has opened the boxes. By default it is what the pack promises.</param>
    public void GrantReward(EventIAPPackData packData, GrantedItemsResult? granted = null) => Popups.ShowGrantedReward(
        granted is { lsGrantedItem.Count: > 0 } or { lsGrantedCurrency.Count: > 0 } ? granted : new GrantedItemsResult
        {
            lsGrantedItem = packData.lsReward.ConvertAll(static reward =>
                new GrandedItem { itemId = reward.rewardId, quantity = reward.rewardQuantity }),
        },
        null, UtilityUI.canvasOverlayTf);

    /// <summary>What is in a pack, each thing once.</summary>
    public static Dictionary<string, int> ConvertRewardToDict(EventIAPPackData packData)
    {
        var rewards = new Dictionary<string, int>();
        foreach (var reward in packData.lsReward)
            rewards[reward.rewardId] = rewards.GetValueOrDefault(reward.rewardId) + reward.rewardQuantity;
        return rewards;
    }

    protected override void OnCreate() => this.RegisterListener<LogoutSignal>(OnLogout);

    private void AskAgain() => ApiCaller.Unasked(() => GetDataFromServer(true)).Forget();

    private static bool IsAllClaimed(PlayerEventIAPData offer) => offer.dictPackStatus.Values.All(static pack => pack.isClaimed);

    private void OnLogout(LogoutSignal signal)
    {
        Cancel(AskAgain);
        _eventIAPList = [];
        _timeSinceLastUpdate = NeverFetched;
    }
}
