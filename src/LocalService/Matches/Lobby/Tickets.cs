namespace Duskhollow.LocalService;

/// <summary>A search for a match: who has begun it, and who comes along. <see cref="Tickets"/> keeps it right until the match begins.</summary>
internal sealed class Ticket(string leaderId, string mode, bool isHero)
{
    public string LeaderId => leaderId;

    public string Mode => mode;

    /// <summary>Whether somebody looks for a running match that needs him.</summary>
    public bool IsHero => isHero;

    /// <summary>What each of them has put aside for the match.</summary>
    public int Price { get; init; }

    /// <summary>Whether the others shall be experts, too.</summary>
    public bool OnlyExperts { get; init; }

    /// <summary>Everybody in the leader's party. Those who don't search with him watch, and so can't be invited to his table.</summary>
    public IReadOnlyList<string> Company { get; init; } = [];

    /// <summary>The leader, and then his friends.</summary>
    public IReadOnlyList<string> Members { get; internal set; } = [];
}

/// <summary>
/// Who searches for what. Everybody waits for one match only: whoever begins another search, takes a seat elsewhere or
/// leaves his party is out of the old one. What a match costs is put aside meanwhile, and comes back when there is none.
/// </summary>
internal sealed class Tickets(IPlayers players, Func<string, int> priceOf)
{
    private readonly Lock gate = new();
    private readonly Dictionary<string, Ticket> byPlayer = [];

    /// <summary>A search has begun.</summary>
    public event Action<Ticket>? Opened;

    /// <summary>Somebody doesn't wait any more, or nobody does.</summary>
    public event Action<Ticket>? Changed;

    /// <summary>A search is over without a match; with its leader.</summary>
    public event Action<string>? Closed;

    /// <summary>Begins a search. Friends who can't pay stay behind; null when the leader himself can't.</summary>
    public Ticket? Open(string leaderId, string mode, bool isHero, IEnumerable<string> friends, bool onlyExperts = false, IReadOnlyList<string>? company = null)
    {
        string[] wanted = [leaderId, .. friends.Where(friend => friend != leaderId).Distinct()];
        Array.ForEach(wanted, playerId => Leave(playerId));
        var price = isHero ? 0 : priceOf(mode);
        var ticket = new Ticket(leaderId, mode, isHero) { Price = price, OnlyExperts = onlyExperts, Company = company ?? [] };
        lock (gate)
        {
            string[] members = [.. wanted.Where(playerId => !byPlayer.ContainsKey(playerId) && (price == 0 || players.Stake(playerId, price)))];
            foreach (var member in members)
                byPlayer[member] = ticket;
            ticket.Members = members;
        }

        if (!ticket.Members.Contains(leaderId))
        {
            foreach (var member in ticket.Members)
                Leave(member);
            return null;
        }

        Opened?.Invoke(ticket);
        return ticket;
    }

    /// <summary>The search in which a player waits, his own or a friend's.</summary>
    public Ticket? Of(string playerId)
    {
        lock (gate)
        {
            return byPlayer.GetValueOrDefault(playerId);
        }
    }

    /// <summary>The search that a player has begun himself.</summary>
    public Ticket? LedBy(string playerId) => Of(playerId) is { } ticket && ticket.LeaderId == playerId ? ticket : null;

    /// <summary>A player doesn't wait any more; if he is the leader, nobody does.</summary>
    public void Leave(string playerId)
    {
        Ticket? ticket;
        lock (gate)
        {
            if (!byPlayer.TryGetValue(playerId, out ticket))
                return;
            Remove(ticket, playerId == ticket.LeaderId ? ticket.Members : [playerId], matchCame: false);
        }

        Changed?.Invoke(ticket);
        if (ticket.Members.Count == 0)
            Closed?.Invoke(ticket.LeaderId);
    }

    /// <summary>The match has come: ends the search and returns who sits down.</summary>
    public IReadOnlyList<string> Use(Ticket ticket)
    {
        lock (gate)
        {
            var members = ticket.Members;
            Remove(ticket, members, matchCame: true);
            return members;
        }
    }

    private void Remove(Ticket ticket, IReadOnlyList<string> leavers, bool matchCame)
    {
        ticket.Members = [.. ticket.Members.Except(leavers)];
        foreach (var playerId in leavers)
        {
            byPlayer.Remove(playerId);
            if (ticket.Price > 0)
                players.EndStake(playerId, ticket.Price, matchCame);
        }
    }
}
