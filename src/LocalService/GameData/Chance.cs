namespace Duskhollow.LocalService;

/// <summary>Everything that is left to chance. Used only within a piece of work on the store, so one after the other.</summary>
internal sealed class Chance(ServiceOptions options)
{
    private readonly Random random = options.Seed is { } seed ? new Random(seed) : new Random();

    public T Pick<T>(IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    /// <summary>Picks by weight. The weights need not add up to one.</summary>
    public T Pick<T>(IReadOnlyList<T> choices, Func<T, double> weight)
    {
        var point = random.NextDouble() * choices.Sum(weight);
        foreach (var choice in choices)
        {
            point -= weight(choice);
            if (point < 0)
                return choice;
        }

        return choices[^1];
    }

    /// <summary>Whether something with this probability happens.</summary>
    public bool Happens(double probability) => random.NextDouble() < probability;

    /// <summary>A number from 1 up to this one.</summary>
    public int Roll(int sides) => random.Next(sides) + 1;

    /// <summary>A few different ones of the choices.</summary>
    public IEnumerable<T> Draw<T>(IEnumerable<T> choices, int count)
    {
        var all = choices.ToArray();
        random.Shuffle(all);
        return all.Take(count);
    }
}
