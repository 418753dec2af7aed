/*
 * Plays simulated matches from seeds and turns the results into a printed table of win shares,
 * vote habits, stuck matches and repeated lines. Play is the core: it deals a deck, fills the
 * seats with computer players and drives the match's own agenda from entry to entry, so no real
 * time is waited for. Print runs it for every deck kind from 5 to 15 seats, then again with a
 * planted lie, and HeardAgain chains matches to measure repetition. One set of regulars, phrases
 * and ear serves all these matches, which run in parallel, while each match has its own random
 * source.
 */
using System.Globalization;

namespace Duskhollow.LocalService;

/// <summary>Plays matches of computer players alone, as fast as the machine can, to see whether the game is fair.</summary>
internal sealed class Rehearsal
{
    private readonly ServiceOptions options;
    /// <summary>
    /// Shared by all matches of this instance, as are the phrases and the ear. Print calls Play
    /// from several threads at once, so whatever Play does with them has to bear that.
    /// </summary>
    private readonly Regulars regulars;
    private readonly Phrasebook phrases;
    private readonly Ear ear;

    public Rehearsal(ServiceOptions options)
    {
        this.options = options;
        regulars = new Regulars(options);
        phrases = new Phrasebook(options.DataFolder, "en");
        ear = Ear.Of(options.DataFolder);
    }

    /// <summary>How one match ended.</summary>
    public sealed record Result(
        IReadOnlyList<RoleCode> Deck,
        GangCode Winner,
        int Winners,
        TimeSpan Length,
        int Nights,
        int VotedOut,
        int KillersVotedOut,
        bool Stuck,
        IReadOnlyList<string> Complaints)
    {
        /// <summary>Claims of a role whose cards had all been shown on dead players.</summary>
        public int DeadRolesClaimed { get; init; }

        /// <summary>
        /// Taken from the match's conversation. HeardAgain compares these lines with the resting
        /// ones and then books them as heard.
        /// </summary>
        public IReadOnlyCollection<string> Said { get; init; } = [];

        /// <summary>The roles of those whom the village has voted out.</summary>
        public required IReadOnlyList<RoleCode> Condemned { get; init; }

        /// <summary>Whether the village voted by what it said.</summary>
        public required VoteFigures Votes { get; init; }

        /// <summary>Whether the victim of a lie was voted out on the first day; null when nobody was asked to lie.</summary>
        public bool? LieWorked { get; init; }
    }

    /// <summary>
    /// Plays one match to its end. Lines that <paramref name="resting"/> names were heard lately. With <paramref name="lie"/>
    /// one of the pack calls somebody harmless a Zazovuda on the first day, as a person would.
    /// </summary>
    public Result Play(DeckKind kind, int seats, int seed, IReadOnlySet<string>? resting = null, bool lie = false)
    {
        // The deck, the invited players, the match and the choice of the lie's victim all draw
        // from this one source, in that order. An extra draw anywhere shifts everything after it,
        // so figures from the same seed no longer compare.
        var chance = new Random(seed);
        var deck = Decks.Deal(kind, seats, chance);
        var complaints = new List<string>();
        // One player is invited for each card, because the constructor of Match looks up a player
        // for every card's index.
        var plan = new MatchPlan(
            $"rehearsal-{seed}",
            "TextMatch",
            [.. regulars.Invite(deck.Length, chance).Select(regular => new Participant(regular.Card, regular))],
            deck,
            new Tempo(Quick: false, Text: true),
            phrases,
            ear)
        {
            Whim = Decks.WhimOf(kind, seats),
            Complain = complaints.Add,
            Resting = resting ?? new HashSet<string>(),
        };
        var match = new Match(plan, chance);
        var watch = new VoteWatch(match);
        var (deadRoles, victim, lieWorked) = (0, -1, false);
        // One seat's stream is enough: a public line that goes out to several seats would
        // otherwise be counted several times.
        match.StreamOf(match.Seats[0]).Sent += packet =>
        {
            if (packet.Packet is InGameChatMessageData { Chanel: VoiceChannel.Public, IsDead: 0, Meaning: { Topic: Topic.Claims or Topic.Found } meaning }
                && match.Referee.Stage != Stage.End)
            {
                // Whoever tells what he has found speaks as a Seer without naming the role, so
                // that counts as a claim of Seer.
                var role = meaning.Topic == Topic.Found ? RoleCode.Seer : meaning.Role;
                // Adds 1 when the openly dead who began with this role are at least as many as its
                // cards. With one Seer dealt and shown dead, 1 >= 1 counts; with two cards and one
                // shown, 1 >= 2 doesn't. A buried role stays out, as nobody could know it.
                deadRoles +=
                    match.Seats.Count(seat => seat is { DeathTold: true, RoleBuried: false } && seat.FirstRole == role)
                    >= deck.Count(card => card == role) ? 1 : 0;
            }
        };
        // With computer players only, Open picks the roles at once instead of waiting, so the
        // watch and the handler above must be in place before it.
        match.Open();
        // Ends when the match is decided, when nothing more is due, or when the next entry lies
        // five hours or more into the match's time. In the last two cases IsOver is still false,
        // and the result counts as stuck.
        while (!match.IsOver && match.Agenda.Next is { } next && next < TimeSpan.FromHours(5))
        {
            // Jumps straight to the next due entry. Going one entry at a time lets the checks
            // below see the stages in between.
            match.Agenda.RunUntil(next);

            // the dead may come back in the night
            lieWorked |= victim >= 0 && match.Referee.Night == 1 && match.Seats[victim].Cause == DeathCause.VillagersHang;
            if (lie && victim < 0 && match.Referee.Stage == Stage.Day)
            {
                // Only the first day gets a try. If no liar or no victim is found then, victim
                // stays -1 and LieWorked becomes null, not false.
                lie = false;
                Seat[] harmless = [.. match.Referee.Living.Where(seat => seat.Gang == GangCode.Villager)];
                // The liar has to be alive, in the pack and able to speak. The length check keeps
                // the draw below from indexing an empty array.
                if (match.Referee.Living.FirstOrDefault(seat => seat.InPack && !seat.IsMute) is { } liar && harmless.Length > 0)
                {
                    victim = harmless[chance.Next(harmless.Length)].Index;
                    // Players are called by numbers from 1, while seats count from 0: the victim
                    // at index 4 is "5" in the sentence.
                    match.Say(liar, $"I'm the Seer, {victim + 1} is a Zazovuda");
                }
            }
        }

        // VotedOut, KillersVotedOut and Condemned all come from this one list, so they agree with
        // each other.
        Seat[] votedOut = [.. match.Seats.Where(seat => seat.Cause == DeathCause.VillagersHang)];
        // Length is the agenda's time, not the computing time, so the minutes printed are those
        // that players would have spent.
        return new Result(
            deck,
            match.Referee.Verdict?.Winner ?? GangCode.Unknown,
            match.Seats.Count(seat => seat.Result == WinningStatus.Winner),
            match.Agenda.Now,
            match.Referee.Night,
            votedOut.Length,
            votedOut.Count(seat => RoleRule.Kills(RoleRule.Of(seat.Role).Gang)),
            !match.IsOver,
            complaints)
        {
            DeadRolesClaimed = deadRoles,
            Condemned = [.. votedOut.Select(seat => seat.Role)],
            Votes = watch.Figures,
            Said = match.Conversation.Said,
            LieWorked = victim < 0 ? null : lieWorked,
        };
    }

    /// <summary>The share of lines that somebody has heard in his last three matches, over a long evening.</summary>
    public double HeardAgain(int matches, int seed)
    {
        var heard = new HeardLines(folder: null);
        var (lines, again) = (0, 0);
        var luck = new Random(seed);
        // The sums are held at zero for the first HeardLines.Matches rounds, because the memory is
        // still filling and would make the share look too low.
        for (var match = 0; match < matches; match++)
        {
            // Read before the match and booked after it, so that a line is compared with earlier
            // matches only. The match gets the same set, so the share shows what is repeated even
            // though it knows what is resting.
            var resting = heard.Resting(["P"]);
            var said = Play(DeckKind.Classic, 12, luck.Next(), resting).Said;
            (lines, again) = match < HeardLines.Matches ? (0, 0) : (lines + said.Count, again + said.Count(resting.Contains));
            heard.EndMatch("P", said);
        }

        // With too few matches to count any line this gives 0 instead of dividing by zero.
        return 100.0 * again / Math.Max(1, lines);
    }

    /// <summary>
    /// The wins in per cent for which the decks are made, from 5 seats up. Wild decks are a lottery: there only the village's
    /// average counts.
    /// </summary>
    private static readonly Dictionary<DeckKind, (int Village, int Pack, int Others)[]> Aims = new()
    {
        [DeckKind.Easy] = [(50, 50, 0), (52, 48, 0), (55, 45, 0), (52, 48, 0), (52, 48, 0), (51, 49, 0), (55, 45, 0), (55, 45, 0), (56, 44, 0), (55, 45, 0), (54, 46, 0)],
        [DeckKind.Classic] = [(50, 50, 0), (48, 35, 17), (48, 32, 20), (47, 33, 20), (53, 29, 18), (49, 31, 20), (46, 34, 20), (46, 34, 20), (51, 29, 20), (45, 36, 19), (50, 30, 19)],
        [DeckKind.Ranked] = [(51, 49, 0), (50, 50, 0), (56, 44, 0), (54, 46, 0), (54, 45, 0), (54, 25, 21), (48, 29, 22), (54, 24, 22), (46, 34, 20), (52, 26, 21), (44, 36, 21)],
    };

    /// <summary>
    /// Only printed beside the average of the kinds that have no entry in Aims; no single wild deck
    /// is measured against it.
    /// </summary>
    private const int WildVillage = 45;

    /// <summary>How far a deck may be from its aim.</summary>
    private const double Tolerance = 4;

    /// <summary>
    /// Adds up the counts before dividing, so matches with many votes weigh more: (1, 2) and (9,
    /// 98) give 10 %, not the mean of 50 and 9. The division drops the fraction, so 2 of 3 is 66.
    /// With nothing to count the cell stays empty.
    /// </summary>
    private static string Figure(IEnumerable<VoteFigures> results, Func<VoteFigures, (int Some, int All)> figure)
    {
        var counts = results.Select(result => figure(result)).ToArray();
        return counts.Sum(count => count.All) is > 0 and var sum ? (100 * counts.Sum(count => count.Some) / sum).ToString(CultureInfo.InvariantCulture) : "";
    }

    /// <summary>How many of a role's cards the village votes out, in per cent.</summary>
    private static double VotedOut(IEnumerable<Result> results, RoleCode role) =>
        100.0 * results.Sum(result => result.Condemned.Count(card => card == role))
        / Math.Max(1, results.Sum(result => result.Deck.Count(card => card == role)));

    /// <summary>What is printed of each deck, and in how many letters; the deck's name stands on the left.</summary>
    private static readonly (string Name, int Width)[] Columns =
    [
        ("deck", 8), ("seats", 5), ("village", 8), ("pack", 6), ("others", 7), ("nobody", 7), ("off by", 7),
        ("minutes", 8), ("nights", 7), ("votes", 6), ("right", 6), ("word", 5), ("claims", 7), ("pack", 5),
    ];

    /// <summary>
    /// Cells are matched to Columns by position, so there may be no more cells than columns.
    /// Padding doesn't cut: a cell that is too long pushes the rest of its row to the right.
    /// </summary>
    private static string Line(params string[] cells) => string.Join(' ', cells.Index().Select(static cell =>
        cell.Index == 0 ? cell.Item.PadRight(Columns[0].Width) : cell.Item.PadLeft(Columns[cell.Index].Width)));

    private static string Round(double figure, string format = "0.0") => figure.ToString(format, CultureInfo.InvariantCulture);

    /// <summary>Plays a number of matches with every deck and prints how they ended.</summary>
    public void Print(int matches, TextWriter output)
    {
        // numbers in a row would make matches that are too much alike
        var luck = new Random(options.Seed ?? Random.Shared.Next());
        // Drawn once and used for every deck, so all of them are played with the same seeds. With
        // a seed in the options a later run draws the same list.
        int[] seeds = [.. Enumerable.Range(0, matches).Select(_ => luck.Next())];
        output.WriteLine(Line([.. Columns.Select(static column => column.Name)]) + "   others: per cent of the matches in which they were dealt");
        var (stuck, deadRoles) = (0, 0);
        var (off, wild, all) = (new List<string>(), new List<double>(), new List<VoteFigures>());
        var fools = new List<string>();
        foreach (var kind in Enum.GetValues<DeckKind>())
        {
            for (var seats = 5; seats <= 15; seats++)
            {
                // ToArray waits for all matches, so the lists and the output below are touched by
                // one thread only. The results needn't come in the order of the seeds.
                var results = seeds.AsParallel().Select(seed => Play(kind, seats, seed)).ToArray();
                // Needs at least one match; with none, the averages below would throw.
                double Share(Func<Result, bool> counts) => 100.0 * results.Count(counts) / matches;
                // Relies on the order of GangCode: everything above Zazovuda counts as one of the
                // others.
                var (village, pack, loners) = (
                    Share(result => result.Winner == GangCode.Villager),
                    Share(result => result.Winner == GangCode.Zazovuda),
                    Share(result => result.Winner > GangCode.Zazovuda));
                // NaN marks a deck without an aim and is printed as an empty cell.
                var distance = double.NaN;
                if (Aims.TryGetValue(kind, out var aims))
                {
                    // The first entry is for 5 seats, so each kind needs eleven entries to reach
                    // 15.
                    var aim = aims[seats - 5];
                    // Keeps the largest deviation with its sign. Classic with 6 seats aims at 48,
                    // 35 and 17; results of 45, 40 and 15 are off by -3, +5 and -2, so +5 is shown
                    // and the deck is listed.
                    distance = new[] { village - aim.Village, pack - aim.Pack, loners - aim.Others }.MaxBy(Math.Abs);
                    off.AddRange(Math.Abs(distance) > Tolerance ? [$"{kind} {seats}"] : []);
                }
                else
                {
                    wild.Add(village);
                }

                // Divides by the matches in which the gang was dealt, not by all: 3 wins in 20
                // such matches are 15, however many were played. Gangs that weren't dealt drop out
                // first, which also avoids dividing by zero.
                var others = Enum.GetValues<GangCode>()
                    .Where(gang => gang > GangCode.Zazovuda)
                    .Select(gang => (
                        Gang: gang,
                        Wins: results.Count(result => result.Winner == gang),
                        Dealt: results.Count(result => result.Deck.Any(role => RoleRule.Of(role).Gang == gang))))
                    .Where(gang => gang.Dealt > 0)
                    .OrderByDescending(gang => gang.Wins)
                    .Select(gang => $"{gang.Gang} {100 * gang.Wins / gang.Dealt}");
                VoteFigures[] votes = [.. results.Select(static result => result.Votes)];
                output.WriteLine(Line(
                    $"{kind}", $"{seats}", Round(village), Round(pack), Round(loners), Round(Share(static result => result.Winner == GangCode.None)),
                    double.IsNaN(distance) ? "" : distance.ToString("+0.0;-0.0;0.0", CultureInfo.InvariantCulture),
                    Round(results.Average(static result => result.Length.TotalMinutes)),
                    Round(results.Average(static result => result.Nights)),
                    Round(results.Average(static result => result.VotedOut)),
                    Round(100.0 * results.Sum(static result => result.KillersVotedOut) / Math.Max(1, results.Sum(static result => result.VotedOut)), "0"),
                    Figure(votes, static figures => figures.OwnWord),
                    Figure(votes, static figures => figures.Claims),
                    Figure(votes, static figures => figures.Sacrifices)) + "   " + string.Join(", ", others));
                all.AddRange(votes);
                // Both figures come from matches with a Fool only, so that he and the Villagers
                // are judged by the same votes.
                Result[] foolish = [.. results.Where(result => result.Deck.Contains(RoleCode.Fool))];
                if (foolish.Length > 0)
                    fools.Add(string.Create(
                        CultureInfo.InvariantCulture,
                        $"{kind} {seats} {VotedOut(foolish, RoleCode.Fool):0}/{VotedOut(foolish, RoleCode.Villager):0}"));
                deadRoles += results.Sum(result => result.DeadRolesClaimed);
                stuck += results.Count(result => result.Stuck);
                // At most three complaints for each deck, so that a common one doesn't bury the
                // table.
                foreach (var complaint in results.SelectMany(result => result.Complaints).Take(3))
                    output.WriteLine("  " + complaint);
            }
        }

        output.WriteLine($"decks more than {Tolerance} points off their aim: {(off.Count == 0 ? "none" : string.Join(", ", off))}");
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"wild decks, the village's average: {wild.Average():0.0} (aim {WildVillage})"));
        output.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"word: votes that follow the voter's own last word: {Figure(all, votes => votes.OwnWord)} % (aim: above 80)"));
        output.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"claims: of those who truthfully say in the vote who they are, hanged all the same: {Figure(all, votes => votes.Claims)} % (aim: 15 to 25)"));
        output.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"pack: its share among those who vote for a hanged Zazovuda, while it has others: {Figure(all, votes => votes.Sacrifices)} % (aim: above 10)"));
        output.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"turns: changes for a hundred votes: {Figure(all, votes => votes.Changes)}"
            + $"; who changes more than once: {Figure(all, votes => votes.Restless)}"
            + $" %; votes after which nobody is voted out: {Figure(all, votes => votes.InVain)} %"));
        output.WriteLine($"fool: voted out in per cent, beside a Villager in the same matches (aim: 5 more): {string.Join(", ", fools)}");
        output.WriteLine($"stuck stages: {stuck}");
        output.WriteLine($"roles claimed whose only card was shown dead: {deadRoles}");
        foreach (var (kind, seats) in new[] { (DeckKind.Easy, 8), (DeckKind.Classic, 12), (DeckKind.Classic, 15), (DeckKind.Ranked, 15) })
        {
            // OfType drops the nulls, so matches in which no lie could be told don't lower the
            // share.
            var lies = seeds.Take(1000).AsParallel().Select(seed => Play(kind, seats, seed, lie: true).LieWorked).OfType<bool>().ToArray();
            output.WriteLine(string.Create(
                CultureInfo.InvariantCulture,
                $"a false seer's word on the first day gets its victim voted out, {kind} {seats}: "
                + $"{100.0 * lies.Count(worked => worked) / Math.Max(1, lies.Length):0} %"));
        }

        // Up to eight evenings of ten matches each. Every evening weighs the same, however many
        // lines were said in it.
        var repeats = seeds.Take(8).AsParallel().Select(seed => HeardAgain(10, seed)).Average();
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"lines that a person has heard in the last three matches: {repeats:0.0} %"));
    }
}
