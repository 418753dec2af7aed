namespace Duskhollow.LocalService;

/// <summary>The manners of a match's computer players: one speaks after the other, and nobody repeats himself.</summary>
internal sealed class Conversation(Phrasebook book, IReadOnlyList<Seat> seats, Random chance)
{
    private static readonly string[] Titles = ["Old", "Sir", "Grandma", "Captain", "Judge", "Doctor", "Brother"];

    private readonly Dictionary<string, int> said = [];
    private readonly HashSet<(Regular, string)> saidBy = [];
    private TimeSpan free;

    /// <summary>Finds words for an occasion; null when a character has nothing new to say.</summary>
    public string? Find(Occasion occasion, Regular speaker, int about, RoleCode role)
    {
        string[] own = [.. book.For(occasion, speaker).Where(line => !saidBy.Contains((speaker, line)))];
        string[] fresh = [.. own.Where(line => !said.ContainsKey(line))];
        if (fresh.Length == 0)
        {
            fresh = [.. own.Where(line => said[line] < 3)];
        }

        if (fresh.Length == 0)
        {
            return null;
        }

        var line = fresh[chance.Next(fresh.Length)];
        said[line] = said.GetValueOrDefault(line) + 1;
        saidBy.Add((speaker, line));
        return book.Fill(line, about < 0 ? "" : Call(about), role);
    }

    /// <summary>How the village calls a player: mostly by the first name.</summary>
    private string Call(int seat)
    {
        var name = Plain(seats[seat].Name);
        return name.Length is 0 or > 16 || chance.Next(5) == 0 ? book.Number(seat) : name;
    }

    /// <summary>A name without markup and surname.</summary>
    public static string Plain(string name)
    {
        var parts = System.Text.RegularExpressions.Regex.Replace(name, "<[^>]*>", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return parts.Length < 2 || Titles.Contains(parts[0]) ? string.Join(' ', parts) : parts[0];
    }

    /// <summary>What a person's line means to the others.</summary>
    public Remark Understand(string line, int speaker, Ear ear) => ear.Understand(line, [.. seats.Select(seat => Plain(seat.Name))], speaker) with { ByPerson = true };

    /// <summary>When the next one may speak who is ready at <paramref name="time"/>: some seconds after the last, at least. Answers to people don't queue.</summary>
    public TimeSpan TakeTurn(TimeSpan time, double pause, bool atOnce)
    {
        var turn = atOnce || time > free ? time : free;
        free = (turn > free ? turn : free) + TimeSpan.FromSeconds(pause);
        return turn;
    }
}
