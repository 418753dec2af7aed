namespace Duskhollow.LocalService;

/// <summary>What all rules of a match share: who sits where, the hour, chance, and the ways to tell the players and the history.</summary>
internal sealed class Circle(IReadOnlyList<Seat> seats, Random chance, Herald herald)
{
    private readonly List<Action> news = [];

    public IReadOnlyList<Seat> Seats { get; } = seats;

    public IEnumerable<Seat> Living => Seats.Where(seat => seat.Alive);

    /// <summary>The cards that were dealt, one entry each.</summary>
    public IReadOnlyList<RoleCode> Deck { get; } = [.. seats.Select(seat => seat.Role)];

    public Random Chance { get; } = chance;

    public Herald Herald { get; } = herald;

    public Story Story { get; } = new();

    /// <summary>Only the referee moves it on.</summary>
    public Stage Stage { get; set; } = Stage.Waiting;

    /// <summary>Counts the nights from 1; the day after a night has its number.</summary>
    public int Night { get; set; } = 1;

    /// <summary>Keeps something that players are to hear after the deaths.</summary>
    public void TellLater(Action tell) => news.Add(tell);

    public void TellNews()
    {
        Action[] taken = [.. news];
        news.Clear();
        foreach (var tell in taken)
            tell();
    }

    public T Any<T>(IReadOnlyList<T> of) => of[Chance.Next(of.Count)];

    /// <summary>The seat of this number, if somebody else lives there.</summary>
    public Seat? OtherLiving(Seat seat, int target) =>
        target >= 0 && target < Seats.Count && target != seat.Index && Seats[target].Alive ? Seats[target] : null;
}
