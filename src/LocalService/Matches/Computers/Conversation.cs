namespace Duskhollow.LocalService;

/// <summary>The manners of a match's computer players: one speaks after the other, and nobody repeats himself.</summary>
internal sealed class Conversation(Phrasebook book, Random chance)
{
    private readonly Dictionary<string, int> saidToday = [];
    private readonly HashSet<(Regular, string)> said = [];
    private TimeSpan free;

    /// <summary>A new day makes old lines sound fresh again, but not to those who have said them.</summary>
    public void BeginDay() => saidToday.Clear();

    /// <summary>Finds words for an occasion; null when a character has nothing new to say.</summary>
    public string? Find(Occasion occasion, Regular speaker)
    {
        string[] fresh = [.. book.For(occasion, speaker).Where(line => saidToday.GetValueOrDefault(line) < 2 && !said.Contains((speaker, line)))];
        if (fresh.Length == 0)
        {
            return null;
        }

        var line = fresh[chance.Next(fresh.Length)];
        saidToday[line] = saidToday.GetValueOrDefault(line) + 1;
        said.Add((speaker, line));
        return line;
    }

    /// <summary>When the next one may speak who is ready at <paramref name="time"/>: three seconds after the last, at least.</summary>
    public TimeSpan TakeTurn(TimeSpan time, double pause)
    {
        time = time > free ? time : free;
        free = time + TimeSpan.FromSeconds(pause);
        return time;
    }
}
