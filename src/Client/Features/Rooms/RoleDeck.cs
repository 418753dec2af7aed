namespace Duskhollow;

/// <summary>A deck while its host changes it. Villagers take every seat that no other role has.</summary>
internal sealed class RoleDeck
{
    public const int LeastSeats = 8;
    public const int MostSeats = 15;

    private readonly RoleCode[] roles;
    private Dictionary<RoleCode, int> counts = [];

    /// <param name="hidden">Roles that nobody can choose now.</param>
    /// <param name="table">The deck by the names of its roles; what can't be chosen is left out.</param>
    public RoleDeck(int seats, IReadOnlyCollection<RoleCode> hidden, IReadOnlyDictionary<string, int>? table = null)
    {
        Seats = seats;
        roles = [.. Enum.GetValues<RoleCode>().Where(role => role is not (RoleCode.Unknown or RoleCode.Villager or RoleCode.SantaClaus) && !hidden.Contains(role))];
        foreach (var (name, count) in table ?? new Dictionary<string, int>())
            if (Enum.TryParse<RoleCode>(name, out var role) && (role == RoleCode.Villager || roles.Contains(role)))
                counts[role] = count;
        FillWithVillagers();
    }

    public int Seats { get; private set; }

    /// <summary>What can be chosen, in the order of the cards.</summary>
    public IReadOnlyList<RoleCode> Roles => roles;

    public int this[RoleCode role] => counts.GetValueOrDefault(role);

    /// <summary>The reapers only come together.</summary>
    public bool HasLoneReaper => this[RoleCode.BlackReaper] != this[RoleCode.WhiteReaper];

    /// <summary>The text that says why nobody can play with this deck yet; null when they can.</summary>
    public string? Lack =>
        HasLoneReaper ? "CUSTOM_MODE_REAPER_HAVE_TO_BE_TOGETHER" : !roles.Any(role => this[role] > 0 && DeckRules.IsThreat(role)) ? "DECK_WITHOUT_THREAT" : null;

    private int Pack => counts.Where(static card => DeckRules.IsOfPack(card.Key)).Sum(static card => card.Value);

    private int Village => counts.Where(static card => Utilities.GetGangCode(card.Key) == GangCode.Villager).Sum(static card => card.Value);

    private int Total => counts.Values.Sum();

    /// <summary>The deck by the names of its roles, as rooms keep it.</summary>
    public Dictionary<string, int> ToTable() =>
        roles.Append(RoleCode.Villager).Where(role => this[role] > 0).ToDictionary(static role => role.ToString(), role => this[role]);

    /// <summary>Puts one card in or takes one out. False when the rules forbid it; then nothing has changed.</summary>
    /// <param name="change">1 or -1.</param>
    public bool Change(RoleCode role, int change)
    {
        if (!roles.Contains(role) || this[role] + change < 0 || (change > 0 && this[role] > 0 && !DeckRules.MayRepeat(role)) || !KeepsBalance(role, change))
            return false;
        var before = new Dictionary<RoleCode, int>(counts);
        if (!(change > 0 && DeckRules.MakeWay(role, counts)) && !HasRoom(role, change))
        {
            counts = before;
            return false;
        }

        counts[role] = this[role] + change;
        FillWithVillagers();
        return true;
    }

    /// <summary>The text that says why <see cref="Change"/> has refused.</summary>
    public string WhyNot(RoleCode role, int change) =>
        change > 0 && this[role] > 0 && !DeckRules.MayRepeat(role) ? "DECK_ROLE_ONCE" : Pack == 0 ? "DECK_WITHOUT_PACK"
        : KeepsBalance(role, change) ? "DECK_FULL" : DeckRules.IsOfPack(role) ? "DECK_PACK_FULL" : "DECK_BALANCE";

    /// <summary>Takes one seat more or less. Special roles go before villagers do.</summary>
    public void ChangeSeats(int change)
    {
        if (Seats + change is < LeastSeats or > MostSeats)
            return;
        Seats += change;
        if (Total > Seats)
        {
            var last = roles.LastOrDefault(role => this[role] > 0 && !(DeckRules.IsOfPack(role) && Pack == 1), RoleCode.Villager);
            counts[last] = this[last] - 1;
        }

        while (Pack > DeckRules.MostOfPack(Seats))
        {
            var surplus = this[RoleCode.Zazovuda] > 0 ? RoleCode.Zazovuda : roles.Last(role => DeckRules.IsOfPack(role) && this[role] > 0);
            counts[surplus]--;
        }

        FillWithVillagers();
    }

    /// <summary>Draws a deck.</summary>
    public static RoleDeck Draw(int seats, IReadOnlyCollection<RoleCode> hidden, Random chance)
    {
        var deck = new RoleDeck(seats, hidden);
        var (counts, most) = (deck.counts, DeckRules.MostOfPack(seats));
        counts.Clear();
        var drawn = new List<RoleCode>();
        foreach (var role in deck.roles)
        {
            if (deck.Total == seats)
                break;
            if ((DeckRules.IsOfPack(role) && deck.Pack >= most) || drawn.Exists(other => DeckRules.Excludes(role, other)) || chance.Next(2) == 0)
                continue;
            counts[role] = role == RoleCode.Zazovuda ? chance.Next(1, most) : 1;
            drawn.Add(role);
        }

        if (deck.HasLoneReaper)
            drawn.RemoveAll(role => DeckRules.IsReaper(role) && counts.Remove(role));
        var pack = Math.Min(seats - deck.Total, most - deck.Pack);
        counts[RoleCode.Zazovuda] = deck[RoleCode.Zazovuda] + pack;
        if (deck.Pack == 0)
        {
            counts.Remove(drawn.FindLast(static role => !DeckRules.IsReaper(role)));
            counts[RoleCode.Zazovuda] = 1;
        }

        deck.FillWithVillagers();
        return deck;
    }

    // the village mustn't be fewer than the pack, and a pack that has gone can come back
    private bool KeepsBalance(RoleCode role, int change) =>
        DeckRules.IsOfPack(role) ? (Pack > 0 || change > 0) && Pack + change <= DeckRules.MostOfPack(Seats)
        : Pack > 0 && (DeckRules.IsLoner(role) ? change < 0 || Pack < Village - 1 : Village + change >= Pack);

    // a card takes the seat of a villager, and leaves it to one
    private bool HasRoom(RoleCode role, int change)
    {
        if (change > 0 && Total > Seats)
            return false;
        if (this[RoleCode.Villager] > 0)
            counts[RoleCode.Villager] -= change;
        else if (change > 0 && (role == RoleCode.Zazovuda || Total >= Seats))
            return false;
        return true;
    }

    private void FillWithVillagers()
    {
        if (Total < Seats)
            counts[RoleCode.Villager] = this[RoleCode.Villager] + Seats - Total;
    }
}
