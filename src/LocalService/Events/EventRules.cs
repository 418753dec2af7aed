using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

// What the data files say about the events, as far as the service goes by it. Games get the files themselves.

/// <summary>A thing or a money and how much of it; "currency_event" and "ticket_spin" belong to the event.</summary>
internal sealed record Prize(string ItemId, int Quantity);

/// <summary>A dress of the dice event.</summary>
internal sealed record DiceBoard(DiceRules Rules, DiceTable Event, PackShop Shop);

internal sealed record DiceRules(int Tiles, int MaxRound, int DiceAtStart, int DicePerMatch, int DicePerDay);

/// <param name="ExchangePrice">Gems for a die.</param>
/// <param name="PricePerSpin">Dice for a roll.</param>
internal sealed record DiceTable(
    string EventId,
    int ExchangePrice,
    IReadOnlyList<RoundPrice> PricePerSpin,
    IReadOnlyList<BoardCell> Board,
    IReadOnlyList<DiceSlot> Spin,
    DiceSide Male,
    DiceSide Female)
{
    public IReadOnlyList<RoundPrize> PrizesOf(string gender) => (gender == "male" ? Male : Female).Skin;
}

internal sealed record RoundPrice(int MinRound, int MaxRound, int CurrencyEvent);

/// <summary>A cell with a prize; "spin" stands for turns of the wheel.</summary>
internal sealed record BoardCell(int Slot, Prize Reward);

internal sealed record DiceSlot(string Id, string Reward, int Quantity, double Rate);

internal sealed record DiceSide(IReadOnlyList<RoundPrize> Skin);

internal sealed record RoundPrize(string IdReward, int Round, IReadOnlyList<Prize> RewardData);

/// <summary>A dress of the small event.</summary>
/// <param name="TicketPrice">Gems for a turn of the wheel.</param>
internal sealed record SmallEventRules(
    string EventId,
    int TicketPrice,
    CheckIn Checkin,
    IReadOnlyList<ExchangeOffer> Exchange,
    PackShop Shop,
    SmallWheel Spin,
    FireflyRules Rules);

internal sealed record CheckIn(IReadOnlyList<CheckInDay> CheckinProgress);

internal sealed record CheckInDay(string Id, int Day, IReadOnlyList<Prize> Rewards);

internal sealed record ExchangeOffer(string ExchangeId, Prize Price, Prize Reward, int TotalLimit);

internal sealed record SmallWheel(IReadOnlyList<SmallSlot> RewardData);

internal sealed record SmallSlot(string SpinId, string Reward, int Quantity, bool IsSkin, double Rate);

internal sealed record FireflyRules(int FirefliesPerMatch, int FirefliesPerDay);

internal sealed record PackShop(IReadOnlyList<EventPack> ListIap);

/// <summary>A pack of an event's shop. Its money stands in one of two places.</summary>
internal sealed record EventPack(string ItemId, PackContents CustomData, IReadOnlyDictionary<string, int>? BundleCurrency)
{
    public IEnumerable<KeyValuePair<string, int>> Money => BundleCurrency ?? CustomData.BundleCurrency ?? new Dictionary<string, int>();
}

/// <param name="Limit">How many a player may have.</param>
internal sealed record PackContents(int CurrencyEvent, int TicketSpin, int Limit, IReadOnlyDictionary<string, int>? BundleCurrency)
{
    [JsonPropertyName("fragEpic")]
    public int FragEpic { get; init; }

    [JsonPropertyName("fragRare")]
    public int FragRare { get; init; }
}
