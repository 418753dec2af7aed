using System.Globalization;

namespace Duskhollow.LocalService;

/// <summary>Plays matches of computer players alone, as fast as the machine can, to see whether the game is fair.</summary>
internal sealed class Rehearsal
{
    private readonly ServiceOptions options;
    private readonly Regulars regulars;
    private readonly Phrasebook phrases;
    private readonly Ear ear;

    public Rehearsal(ServiceOptions options)
    {
        this.options = options;
        regulars = new Regulars(options);
        phrases = new Phrasebook(options.DataFolder, "en");
        ear = new Ear(options.DataFolder);
    }

    /// <summary>How one match ended.</summary>
    public sealed record Result(IReadOnlyList<RoleCode> Deck, GangCode Winner, int Winners, TimeSpan Length, int Nights, int VotedOut, int KillersVotedOut, bool Stuck, IReadOnlyList<string> Complaints);

    /// <summary>Plays one match to its end.</summary>
    public Result Play(RoleCode[] deck, int seed)
    {
        var complaints = new List<string>();
        var chance = new Random(seed);
        var plan = new MatchPlan($"rehearsal-{seed}", "TextMatch", [.. regulars.Invite(deck.Length, chance).Select(regular => new Participant(regular.Card, regular))],
            deck, new Tempo(Quick: false, Text: true), phrases, ear) { Complain = complaints.Add };
        var match = new Match(plan, chance);
        match.Open();
        while (!match.IsOver && match.Agenda.Next is { } next && next < TimeSpan.FromHours(5))
        {
            match.Agenda.RunUntil(next);
        }

        Seat[] votedOut = [.. match.Seats.Where(seat => seat.Cause == DeathCause.VillagersHang)];
        return new Result(deck, match.Referee.Verdict?.Winner ?? GangCode.Unknown, match.Seats.Count(seat => seat.Result == WinningStatus.Winner), match.Agenda.Now, match.Referee.Night, votedOut.Length, votedOut.Count(seat => RoleRule.Kills(RoleRule.Of(seat.Role).Gang)), !match.IsOver, complaints);
    }

    /// <summary>Plays a number of matches with every common deck and prints how they ended.</summary>
    public void Print(int matches, TextWriter output)
    {
        var first = options.Seed ?? Random.Shared.Next();
        output.WriteLine($"{"deck",-8} {"seats",5} {"village",8} {"pack",6} {"others",7} {"nobody",7} {"minutes",8} {"nights",7} {"votes",6} {"right",6}   others: per cent of the matches in which they were dealt");
        var stuck = 0;
        foreach (var (kind, sizes) in new[] { (DeckKind.Easy, new[] { 5, 8, 10, 12 }), (DeckKind.Classic, [8, 10, 12, 15]), (DeckKind.Ranked, [8, 10, 12, 15]), (DeckKind.Wild, [8, 10, 12, 15]) })
        {
            foreach (var seats in sizes)
            {
                var results = Enumerable.Range(first, matches).AsParallel().Select(seed => Play(Decks.Deal(kind, seats, new Random(seed)), seed)).ToArray();
                string Share(Func<Result, bool> counts) => (100.0 * results.Count(counts) / matches).ToString("0.0", CultureInfo.InvariantCulture);
                var others = Enum.GetValues<GangCode>().Where(gang => gang > GangCode.Zazovuda).Select(gang => (Gang: gang, Wins: results.Count(result => result.Winner == gang),
                    Dealt: results.Count(result => result.Deck.Any(role => RoleRule.Of(role).Gang == gang)))).Where(gang => gang.Dealt > 0).OrderByDescending(gang => gang.Wins)
                    .Select(gang => $"{gang.Gang} {100 * gang.Wins / gang.Dealt}");
                output.WriteLine($"{kind,-8} {seats,5} {Share(result => result.Winner == GangCode.Villager),8} {Share(result => result.Winner == GangCode.Zazovuda),6} {Share(result => result.Winner > GangCode.Zazovuda),7} {Share(result => result.Winner == GangCode.None),7} {results.Average(result => result.Length.TotalMinutes),8:0.0} {results.Average(result => result.Nights),7:0.0} {results.Average(result => result.VotedOut),6:0.0} {100.0 * results.Sum(result => result.KillersVotedOut) / Math.Max(1, results.Sum(result => result.VotedOut)),6:0}   {string.Join(", ", others)}");
                stuck += results.Count(result => result.Stuck);
                foreach (var complaint in results.SelectMany(result => result.Complaints).Take(3))
                {
                    output.WriteLine("  " + complaint);
                }
            }
        }

        output.WriteLine($"stuck stages: {stuck}");
    }
}
