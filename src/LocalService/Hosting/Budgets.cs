using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>A budget for each player, or for each address. Whoever has used up his own is refused, and doesn't wait.</summary>
internal sealed class Budgets(double perSecond, double reserve)
{
    private readonly ConcurrentDictionary<string, Budget> all = new();

    /// <summary>Takes a share of somebody's budget; false when too little is left, and then nothing is taken.</summary>
    public bool Take(string who, double price = 1) => all.GetOrAdd(who, _ => new Budget(perSecond, reserve)).Take(price, patience: 0) is not null;
}
