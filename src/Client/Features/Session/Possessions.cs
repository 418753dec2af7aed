namespace Duskhollow;

/// <summary>
/// Takes over what a call has changed of the player's money and things, before whoever has called goes on. So every screen shows what is true,
/// and nobody works out what something has cost. While a wheel or a box keeps its prize secret, only what was paid shows.
/// </summary>
public sealed class Possessions : Component
{
    private const string Money = "money";

    private readonly List<Component> holders = [];
    private readonly Dictionary<string, ChangedThing> secrets = [];
    private long at;

    /// <summary>Whether something that is open still keeps a secret.</summary>
    public bool IsHeld => holders.Exists(static holder => holder.Exists() && holder.Object.Active);

    private static ClanWorld Clans => GameInstaller.Instance.GetManager<ClanWorld>();

    private PlayfabPlayerService Players => Playfab.PlayerService;

    /// <summary>Keeps what comes in secret until something is closed or has let go.</summary>
    public void Hold(Component until) => holders.Add(until);

    public void LetGo(Component holder)
    {
        holders.RemoveAll(other => other == holder);
        Tick();
    }

    protected override void OnCreate() => Playfab.ApiService.PossessionsTold += Take;

    protected override void OnDestroyed() => Playfab.ApiService.PossessionsTold -= Take;

    protected override void Tick()
    {
        // a closed popup would stay in memory until the next secret
        holders.RemoveAll(static holder => !holder.Exists());
        if (secrets.Count == 0 || IsHeld)
            return;
        holders.Clear();
        var told = secrets.Values.ToList();
        secrets.Clear();
        if (Players.PossessionsAt == at)
            Book(told, static thing => thing.RemainingUses ?? 0);
    }

    private void Take(PossessionNews news)
    {
        if (news.at <= Players.PossessionsAt)
            return;
        if (Players.PossessionsAt != at)
            secrets.Clear();
        Players.PossessionsAt = at = news.at;

        // money waits for the end of the frame, because the box that holds it is only opened now
        foreach (var thing in news.changed.Where(thing => thing.ItemClass == Money || IsHeld))
        {
            thing.came += secrets.GetValueOrDefault(thing.ItemId)?.came ?? 0;
            secrets[thing.ItemId] = thing;
        }

        Book(news.changed, thing => (thing.RemainingUses ?? 0) - (secrets.GetValueOrDefault(thing.ItemId)?.came ?? 0));
    }

    private void Book(IReadOnlyCollection<ChangedThing> changed, Func<ChangedThing, int> count)
    {
        var (bag, skins) = (GlobalData.Get<BagData>() ?? [], GlobalData.Get<InventoryData>() ?? []);
        var (isBagNew, areSkinsNew) = (false, false);
        foreach (var thing in changed.Select(thing => thing.With(count(thing))))
            if (thing.ItemClass == Money)
            {
                BookMoney(thing.ItemId, thing.RemainingUses ?? 0);
            }
            else if (BagData.IsBagItem(thing.ItemClass))
            {
                isBagNew = true;
                bag.AddItem(thing);
                if (thing.RemainingUses < 1)
                    bag[thing.ItemClass].Remove(thing.ItemId);
            }
            else
            {
                areSkinsNew = true;
                Players.ParseNonBagItem(thing, skins);
                if (thing.RemainingUses < 1)
                    skins.Remove(thing.ItemId);
            }

        if (isBagNew)
            PlayfabPlayerService.KeepBag(bag);
        if (areSkinsNew)
            GlobalData.Set(skins);
        CurrencyManager.Instance.TellChanges();
    }

    private void BookMoney(string code, int amount)
    {
        var player = Admin.playerData;
        switch (code)
        {
            case Currency.GEM:
                player.gem = amount;
                break;
            case Currency.GOLD:
                player.gold = amount;
                break;
            case Currency.NORMAL_TICKET or Currency.VIP_TICKET when GlobalData.Get<DailyData>() is { dailyReportTicket: { } tickets } day:
                if (code == Currency.NORMAL_TICKET)
                    tickets.remainDailyTicket = amount;
                else
                    tickets.remainVipTicket = amount;
                Players.SetAdminDataWithDailyData(day);
                break;
            case "small-event coins" when GlobalData.Get<SmallEventData>() is { } small:
                small.eventCurrency = amount;
                GlobalData.Set(small);
                break;
            case "small-event tickets" when GlobalData.Get<SmallEventData>() is { } small:
                small.spinData.ticket = amount;
                GlobalData.Set(small);
                break;
            case "dice-board coins" when GlobalData.Get<BigEventData>() is { } board:
                board.eventCurrency = amount;
                GlobalData.Set(board);
                break;
            case Currency.GEM_TOPAZ when Clans.clanInfo is { } clan:
                clan.gemFund = amount;
                break;
            case Currency.CLAN_ACTIVE_POINT when Clans.clanInfo is { } clan:
                clan.clanActivePoint = amount;
                break;
            case Currency.FROST_BALL or Currency.CANDY or Currency.PEARL:
                player.currencyEvent[code] = amount;
                break;
        }
    }
}
