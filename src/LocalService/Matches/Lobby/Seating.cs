namespace Duskhollow.LocalService;

/// <summary>Who plays together, and with which deck. <paramref name="Parties"/> are people who came together; a single player is a party of one.</summary>
internal sealed record Table(string Mode, int Seats, IReadOnlyList<IReadOnlyList<PlayerCard>> Parties)
{
    /// <summary>A host's own deck; null takes the one that belongs to the mode.</summary>
    public IReadOnlyDictionary<string, int>? Deck { get; init; }

    public bool RevealRolesOnDeath { get; init; } = true;

    /// <summary>Computer players who have waited along.</summary>
    public IReadOnlyList<Regular> Regulars { get; init; } = [];

    /// <summary>Everybody who has come with the people, also to watch.</summary>
    public IReadOnlyList<string> Company { get; init; } = [];

    public IEnumerable<PlayerCard> People => Parties.SelectMany(party => party);

    public bool IsText => Mode == "TextMatch";
}

/// <summary>Brings players and roles together.</summary>
internal static class Seating
{
    /// <summary>The first matches of a player are played with an easy deck, and with fewer players.</summary>
    public const int FirstMatches = 5;

    /// <summary>In these the village is kind to somebody.</summary>
    private const int KindMatches = 3;

    /// <summary>For so many matches nobody gets the same role twice running.</summary>
    private const int VariedMatches = 10;

    public static bool IsNewcomer(PlayerCard card) => card.Matches < KindMatches;

    public static DeckKind KindOf(Table table) =>
        table.People.Any(person => person.Matches < FirstMatches) ? DeckKind.Easy
        : table.Mode switch
        {
            "RankMatch" => DeckKind.Ranked,
            "None" => DeckKind.Wild,
            _ => DeckKind.Classic,
        };

    /// <summary>Seats everybody by lot. With a fixed deck people sit first, in the order in which they came, so that tests know their seats.</summary>
    public static (Participant[] Players, RoleCode[] Cards) Arrange(
        Table table, ServiceOptions options, Regulars regulars, IReadOnlyList<RoleCode> weekly, Random chance, Func<string, bool>? plays = null)
    {
        RoleCode[] cards = options.Deck.Count > 0 ? [.. options.Deck.Select(role => (RoleCode)role)]
            : table.Deck is not null ? Decks.Deal(table.Deck, table.Seats, chance)
            : Decks.Deal(KindOf(table), table.Seats, chance, weekly);

        Participant[] people = [.. table.People.Take(cards.Length).Select(card => new Participant(card, regulars.Get(card.PlayerId)))];
        var others = table.Regulars
            .Union(regulars.Invite(cards.Length * 2, chance, people.Select(person => person.Card), plays))
            .Where(regular => people.All(person => person.Card.PlayerId != regular.Card.PlayerId))
            .OrderBy(regular => table.Company.Contains(regular.Card.PlayerId));
        Participant[] players = [.. people, .. others.Take(cards.Length - people.Length).Select(regular => new Participant(regular.Card, regular))];
        if (options.Deck.Count == 0)
            chance.Shuffle(players);
        int SeatOf(PlayerCard card) => Array.FindIndex(players, player => player.Card == card);
        if (options.OwnRole > 0 && people.Length > 0)
            GiveRole(cards, SeatOf(people[0].Card), (RoleCode)options.OwnRole);
        foreach (var newcomer in people.Where(person =>
            options is { Deck.Count: 0, OwnRole: 0 }
            && person.Card.Matches < VariedMatches
            && person.Card.LastRole == (int)cards[SeatOf(person.Card)]))
            GiveCard(cards, SeatOf(newcomer.Card), [.. Enumerable.Range(0, cards.Length).Where(seat => players[seat].IsComputer)], chance);

        // friends who play as one team do so whatever card that takes
        foreach (var party in table.Parties.Where(party => party.Count > 1))
            Unite(cards, [.. party.Select(SeatOf).Where(seat => seat >= 0)]);
        return (players, cards);
    }

    /// <summary>Changes cards so that a seat gets a role. The card it had goes on to a Villager, so that the deck stays playable.</summary>
    private static void GiveRole(RoleCode[] cards, int seat, RoleCode role)
    {
        if (Array.IndexOf(cards, role) is >= 0 and var other)
        {
            (cards[seat], cards[other]) = (cards[other], cards[seat]);
            return;
        }

        var villager = Array.FindIndex(cards, card => card == RoleCode.Villager);
        if (villager >= 0)
            cards[villager] = cards[seat];
        cards[seat] = role;
    }

    /// <summary>Somebody who had the same role in the last match gets another one: a computer player gives him a card of the village.</summary>
    private static void GiveCard(RoleCode[] cards, int seat, int[] others, Random chance)
    {
        int[] givers =
        [
            .. others.Where(other =>
                cards[other] is not (RoleCode.Villager or RoleCode.Cursed)
                && cards[other] != cards[seat]
                && RoleRule.Of(cards[other]).Gang == GangCode.Villager),
        ];
        if (givers.Length > 0)
        {
            var giver = givers[chance.Next(givers.Length)];
            (cards[seat], cards[giver]) = (cards[giver], cards[seat]);
        }
    }

    /// <summary>Friends who came together win together: with the pack when the first of them is in it and it is large enough, else with the village.</summary>
    private static void Unite(RoleCode[] cards, int[] seats)
    {
        bool IsIn(int seat, GangCode team) => RoleRule.Of(cards[seat]).Gang == team;
        var pack = IsIn(seats[0], GangCode.Zazovuda) && cards.Count(card => RoleRule.InPack(card)) >= seats.Length;
        var gang = pack ? GangCode.Zazovuda : GangCode.Villager;
        foreach (var seat in seats.Where(seat => !IsIn(seat, gang)))
        {
            var swap = Enumerable.Range(0, cards.Length).FirstOrDefault(other => !seats.Contains(other) && IsIn(other, gang), -1);
            if (swap >= 0)
                (cards[seat], cards[swap]) = (cards[swap], cards[seat]);
        }
    }
}
