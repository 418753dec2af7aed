using static Duskhollow.LocalService.RoleCode;

namespace Duskhollow.LocalService;

/// <summary>The kinds of decks that a match can be played with.</summary>
internal enum DeckKind
{
    Easy,
    Classic,
    Ranked,
    Wild,
}

/// <summary>Deals the roles of a match. Seats that a deck's cards don't fill are Villagers.</summary>
internal static class Decks
{
    private static readonly RoleCode[] Guard = [Bodyguard, Protector];
    private static readonly RoleCode[] Sly = [ZazovudaSeer, ZazovudaRevenge];
    private static readonly RoleCode[] Loser = [Fool, HeadHunter];
    private static readonly RoleCode[] Loner = [Fool, HeadHunter, ArmorMan, Augur];
    private static readonly RoleCode[] Danger = [.. Loner, Cupid, Killer, Vampire];

    private static readonly RoleCode[][] EasyDecks =
    [
        [Zazovuda, Seer, Bodyguard],
        [Zazovuda, Cursed, Seer, Bodyguard],
        [Zazovuda, Cursed, Seer, Bodyguard],
        [Zazovuda, Zazovuda, Seer, Bodyguard, Witch],
        [Zazovuda, Zazovuda, Cursed, Seer, Bodyguard, Witch, Hunter],
        [Zazovuda, Zazovuda, Zazovuda, Seer, Bodyguard, Witch, Hunter, Mayor],
        [Zazovuda, Zazovuda, Zazovuda, Seer, Bodyguard, Witch, Hunter],
        [Zazovuda, Zazovuda, Zazovuda, Cursed, Seer, Bodyguard, Witch, Hunter],
        [Zazovuda, Zazovuda, Zazovuda, Zazovuda, Seer, Bodyguard, Witch, Hunter],
        [Zazovuda, Zazovuda, Zazovuda, Zazovuda, Cursed, Seer, Bodyguard, Witch, Hunter],
        [Zazovuda, Zazovuda, Zazovuda, Zazovuda, Zazovuda, Seer, Bodyguard, Witch, Hunter],
    ];

    /// <summary>Each card is one of its row's roles by lot.</summary>
    private static readonly RoleCode[][][] ClassicDecks =
    [
        [[Zazovuda], [Seer], Guard],
        [[Zazovuda], [Cursed, Villager], [Seer], Loser],
        [[Zazovuda], [Cursed], [Seer], Guard, Loser],
        [[Zazovuda], [Zazovuda], [Seer], Guard, [Witch, Medium], [Hunter, Mayor], Loser],
        [[Zazovuda], [Zazovuda], [Seer], Guard, [Witch, Medium], Loner],
        [[Zazovuda], [Zazovuda], [Cursed], [Seer], Guard, [Witch, Medium], Loner],
        [[Zazovuda], [Zazovuda], Sly, [Seer], Guard, [Witch, Medium], [Hunter, Gunner], [Mayor], Loner],
        [[Zazovuda], [Zazovuda], Sly, [Seer], Guard, [Witch, Medium], [Hunter, Gunner], [Mayor], Danger],
        [[Zazovuda], [Zazovuda], Sly, [Seer], Guard, [Witch, Medium], [Hunter, Gunner], [Mayor], Danger],
        [[Zazovuda], [Zazovuda], [Zazovuda], Sly, [Seer], Guard, [Witch, Medium], [Hunter, Gunner], [Mayor], [Detective], Danger],
        [[Zazovuda], [Zazovuda], [Zazovuda], Sly, [Seer], Guard, [Witch, Medium], [Hunter, Gunner], [Mayor], [Detective], Danger],
    ];

    private static readonly RoleCode[][] RankedDecks =
    [
        [Zazovuda, Seer, Protector],
        [Zazovuda, Cursed, Seer, Protector],
        [Zazovuda, Cursed, Seer, Protector],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Cursed, Jailer],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter, Zazovuda, Medium],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter, Zazovuda, Medium],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter, Zazovuda, Medium, ZazovudaShaman, Mayor],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter, Zazovuda, Medium, ZazovudaShaman, Mayor],
        [Zazovuda, ZazovudaSeer, Seer, Protector, Witch, Detective, Jailer, HeadHunter, Zazovuda, Medium, ZazovudaShaman, Mayor, Zazovuda, Priest],
    ];

    /// <summary>Roles that spoil each other's game and never meet in a deck drawn by lot.</summary>
    private static readonly (RoleCode Role, RoleCode[] Not)[] Rivals =
    [
        (MoonLady, [Jailer]),
        (Augur, [Fool, ArmorMan]),
        (ArmorMan, [Fool]),
        (Vampire, [Cupid, Clone, Cursed, IdentityRobber, BlackReaper]),
        (ZazovudaAssassin, [ZazovudaSeer, ZazovudaIllusion]),
        (ZazovudaIllusion, [ZazovudaShaman]),
        (LittleGirl, [Detective]),
        (Protector, [Bodyguard]),
        (Bomber, [Killer, BlackReaper, Blaster, ZazovudaInfected, Inspector]),
        (ZazovudaAnesthetic, [Silencer, ZazovudaMist, Blaster, ZazovudaInfected]),
        (Angel, [Clone, IdentityRobber, Bodyguard, Protector, Witch]),
        (IdentityRobber, [Clone, BlackReaper]),
        (BlackReaper, [Clone, Cupid, Killer, ZazovudaInfected, Inspector]),
        (Lawyer, [Priest, ZazovudaMist]),
        (Talker, [Hunter, GraveDigger]),
        (BeastTamer, [Detective]),
        (ZazovudaInfected, [Killer]),
        (Inspector, [Detective, Killer]),
    ];

    /// <summary>How many cards of the pack and of loners a wild deck has, from 5 seats up.</summary>
    private static readonly (int Pack, int Loners)[] WildShares = [(1, 0), (1, 0), (1, 1), (1, 1), (1, 1), (2, 1), (2, 1), (2, 2), (3, 1), (3, 1), (3, 2)];

    /// <summary>
    /// How much the villagers go by feelings, from 5 seats up: on whom they set their minds, whom they guard, how readily
    /// they run with the crowd. This is the dial that balances the teams: the more of it, the better for the pack. Below 0
    /// it's the village's enemies who leave things to chance. Found by playing thousands of matches with every deck.
    /// </summary>
    private static readonly Dictionary<DeckKind, double[]> Whims = new()
    {
        [DeckKind.Easy] = [1.97, 1.45, 1.45, 1.08, 1.10, 0.78, 0.68, 0.40, 0.02, -0.55, -0.57],
        [DeckKind.Classic] = [1.86, 0.28, 1.28, 1.25, 0.60, 0.26, 0.47, 0.25, 0.02, 0.45, 0.38],
        [DeckKind.Ranked] = [1.90, 1.47, 1.40, 1.39, 1.54, 1.28, 1.24, 1.13, 1.03, 0.86, 0.82],
        [DeckKind.Wild] = [1.54, 1.92, 0.90, 1.60, 1.62, -0.38, -0.20, -0.46, -0.63, -0.43, -0.68],
    };

    public static double WhimOf(DeckKind kind, int seats) => Whims[kind][Math.Clamp(seats - 5, 0, 10)];

    /// <summary>Deals a deck for 5 to 15 seats, in random order.</summary>
    public static RoleCode[] Deal(DeckKind kind, int seats, Random chance, IReadOnlyList<RoleCode>? weekly = null) => kind switch
    {
        DeckKind.Easy => Fill(EasyDecks[seats - 5], seats, chance),
        DeckKind.Ranked => Fill(RankedDecks[seats - 5], seats, chance),
        DeckKind.Wild => Fill(DrawWild(seats, chance), seats, chance),
        _ => Fill(AddWeekly([.. ClassicDecks[seats - 5].Select(card => card[chance.Next(card.Length)])], seats, weekly ?? [], chance), seats, chance),
    };

    /// <summary>Makes a host's deck fit: Villagers fill it up, surplus ones go. A deck without any killer is no game, so it counts as none.</summary>
    public static RoleCode[] Deal(IReadOnlyDictionary<string, int> wanted, int seats, Random chance)
    {
        var cards = wanted.Where(card => Enum.TryParse<RoleCode>(card.Key, out var role) && Enum.IsDefined(role) && role != Unknown)
            .SelectMany(card => Enumerable.Repeat(Enum.Parse<RoleCode>(card.Key), Math.Clamp(card.Value, 0, seats)))
            .OrderBy(role => role == Villager).Take(seats).ToArray();
        return cards.Any(role => RoleRule.Kills(RoleRule.Of(role).Gang)) ? Fill(cards, seats, chance) : Deal(DeckKind.Wild, seats, chance);
    }

    public static bool Exclude(RoleCode one, RoleCode two) =>
        Rivals.Any(rival =>
            (Alike(rival.Role, one) && rival.Not.Any(role => Alike(role, two)))
            || (Alike(rival.Role, two) && rival.Not.Any(role => Alike(role, one))));

    /// <summary>The two reapers are rivals of the same roles.</summary>
    private static bool Alike(RoleCode one, RoleCode two) => one == two || (one == BlackReaper && two == WhiteReaper);

    private static RoleCode[] Fill(IReadOnlyCollection<RoleCode> cards, int seats, Random chance)
    {
        RoleCode[] deck = [.. cards, .. Enumerable.Repeat(Villager, seats - cards.Count)];
        chance.Shuffle(deck);
        return deck;
    }

    /// <summary>One Villager becomes a village role of the week's group, if it gets on with the others.</summary>
    private static List<RoleCode> AddWeekly(List<RoleCode> cards, int seats, IReadOnlyList<RoleCode> weekly, Random chance)
    {
        RoleCode[] fitting =
        [
            .. weekly.Where(role =>
                RoleRule.Of(role).Gang == GangCode.Villager && !cards.Contains(role) && !cards.Any(card => Exclude(card, role))),
        ];
        if (seats >= 9 && cards.Count < seats && fitting.Length > 0)
            cards.Add(fitting[chance.Next(fitting.Length)]);
        return cards;
    }

    private static List<RoleCode> DrawWild(int seats, Random chance)
    {
        var cards = new List<RoleCode> { Zazovuda, Seer };
        var (pack, loners) = WildShares[seats - 5];
        Draw(GangOf(gang => gang == GangCode.Zazovuda), pack - 1);

        // love between the only killer and somebody else is over with the first vote, and so is the match
        Draw(GangOf(gang => gang is not (GangCode.Zazovuda or GangCode.Villager) && (gang != GangCode.Cupid || pack > 1)), loners);
        Draw(GangOf(gang => gang == GangCode.Villager), (seats * 2 / 3) - cards.Count);
        return cards;

        RoleCode[] GangOf(Func<GangCode, bool> belongs) =>
            [.. RoleRule.All.Where(rule => belongs(rule.Gang) && rule.Role is not (Villager or WhiteReaper)).Select(rule => rule.Role)];

        void Draw(RoleCode[] from, int count)
        {
            chance.Shuffle(from);
            foreach (var role in from)
            {
                var size = role == BlackReaper ? 2 : 1;
                if (size <= count && (role == Zazovuda || !cards.Contains(role)) && !cards.Any(card => Exclude(card, role)))
                {
                    cards.Add(role);
                    if (role == BlackReaper)
                        cards.Add(WhiteReaper);
                    count -= size;
                }
            }
        }
    }
}
