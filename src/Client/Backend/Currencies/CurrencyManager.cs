namespace Duskhollow;

/// <summary>
/// Everything that is counted like money, by its code. The service decides about spending and winning, and its answers bring the new balances.
/// Who has asked for it tells here what it was for.
/// </summary>
public sealed class CurrencyManager
{
    private static readonly Lock _instanceLocker = new();
    private static CurrencyManager? _instance;

    private readonly Dictionary<string, CurrencyService> _dictCurrencyService = new()
    {
        [Currency.GEM_TOPAZ] = new ClanCurrencyService("ClanGemCurrencyService", "clan gem"),
        [Currency.CLAN_ACTIVE_POINT] = new ClanCurrencyService("ClanActivePointCurrencyService", "active point"),
    };

    private DataAdmin? _dataAdmin;

    private CurrencyManager()
    {
        AddBagItems(BagItemType.FRAGMENT, Currency.FRAG_COMMON, Currency.FRAG_RARE, Currency.FRAG_EPIC, Currency.FRAG_LEGENDARY, Currency.FRAG_MYTHICAL);
        AddBagItems(BagItemType.GIFT_BOX, [.. Currency.ZodiacBoxes]);
        AddBagItems(BagItemType.KEY_ITEM, Currency.KEY_CHANGE_AVATAR, Currency.KEY_DRAGON_SPIN, Currency.KEY_EVENT_SPIN, Currency.KEY_RENAME);
    }

    /// <summary>Whether the service tells new balances with its answers. Only for one that doesn't they are worked out here.</summary>
    public bool IsTold { get; set; }

    public static CurrencyManager Instance
    {
        get
        {
            if (_instance is not null)
                return _instance;
            lock (_instanceLocker)
                return _instance ??= new CurrencyManager();
        }
    }

    /// <summary>Adds what the player's record holds. A new first scene calls it again, with its own session holder.</summary>
    public void Init(DataAdmin dataAdmin)
    {
        (_dataAdmin, IsTold) = (dataAdmin, false);
        _dictCurrencyService[Currency.GEM] = new GemCurrencyService(_dataAdmin);
        _dictCurrencyService[Currency.GOLD] = new GoldCurrencyService(_dataAdmin);
        _dictCurrencyService[Currency.FROST_BALL] = new EventCurrencyService(_dataAdmin, Currency.FROST_BALL);
        _dictCurrencyService[Currency.CANDY] = new EventCurrencyService(_dataAdmin, Currency.CANDY);
        _dictCurrencyService[Currency.PEARL] = new EventCurrencyService(_dataAdmin, Currency.PEARL);
        _dictCurrencyService[Currency.NORMAL_TICKET] = new NormalReportTicketService(_dataAdmin);
        _dictCurrencyService[Currency.VIP_TICKET] = new VipReportTicketService(_dataAdmin);
    }

    /// <summary>How much of it the player has seen coming in: the gift of the day is there already, but counts only when it is taken.</summary>
    public int Shown(string id)
    {
        var gift = GlobalData.Get<DailyData>()?.todayRewards.dailyLogin is { isNewClaim: true } day ? day.reward?.lsGrantedCurrency : null;
        return Math.Max(0, Quantity(id) - (gift?.Where(money => money.currencyId == id).Sum(static money => money.quantity) ?? 0));
    }

    /// <summary>Tells of a spending; false when there isn't enough.</summary>
    /// <param name="reason">What it was for; only counted.</param>
    public bool Consume(string id, int amount, string reason)
    {
        if (!_dictCurrencyService.TryGetValue(id, out var service))
            return false;
        TrackingService.LogSpendCurrency(reason, id, amount);
        return IsTold ? amount > 0 : service.Consume(amount);
    }

    /// <summary>Tells of a gain.</summary>
    public bool Earn(string id, int amount)
    {
        if (!_dictCurrencyService.TryGetValue(id, out var service))
            return false;
        TrackingService.LogEarnCurrency(id, amount);
        return IsTold ? amount > 0 : service.Earn(amount);
    }

    /// <summary>Tells the counters what is different since the last time.</summary>
    public void TellChanges()
    {
        foreach (var service in _dictCurrencyService.Values)
            service.TellChange();
    }

    public bool HasEnough(string id, int quantity) => _dictCurrencyService.TryGetValue(id, out var service) && service.HasEnough(quantity);

    public int Quantity(string id) => _dictCurrencyService.TryGetValue(id, out var service) ? service.Quantity : 0;

    public bool IsCurrency(string id) => _dictCurrencyService.ContainsKey(id);

    /// <summary>Calls back with each new balance, until <see cref="UnregisterUpdateEvent"/>.</summary>
    public void RegisterUpdateEvent(string id, Action<int> callback)
    {
        if (_dictCurrencyService.TryGetValue(id, out var service))
            service.OnUpdated += callback;
    }

    public void UnregisterUpdateEvent(string id, Action<int> callback)
    {
        if (_dictCurrencyService.TryGetValue(id, out var service))
            service.OnUpdated -= callback;
    }

    private void AddBagItems(string itemClass, params ReadOnlySpan<string> ids)
    {
        foreach (var id in ids)
            _dictCurrencyService.Add(id, new BagCurrencyService(id, itemClass));
    }
}
