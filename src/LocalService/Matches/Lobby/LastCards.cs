using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>Which cards the villagers had in each person's last match, for whoever asks them afterwards.</summary>
internal sealed class LastCards
{
    private readonly ConcurrentDictionary<string, IReadOnlyDictionary<string, RoleCode>> cards = new();

    public void Note(string person, IReadOnlyDictionary<string, RoleCode> cards) => this.cards[person] = cards;

    /// <summary>Unknown if the villager wasn't in it.</summary>
    public RoleCode Of(string person, string villager) => cards.GetValueOrDefault(person)?.GetValueOrDefault(villager, RoleCode.Unknown) ?? RoleCode.Unknown;
}
