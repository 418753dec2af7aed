namespace Duskhollow.LocalService;

/// <summary>What a player has to do with the matches that run.</summary>
public enum AtTable
{
    Nowhere,
    Playing,

    /// <summary>The match goes on without him.</summary>
    GoneHome,
}

/// <summary>
/// The match of a custom room. Computer players take the seats that the members leave free.
/// <paramref name="Deck"/> maps role names to numbers of cards; an empty one leaves the deck to chance.
/// </summary>
public sealed record RoomMatch(IReadOnlyList<string> Members, int Seats, IReadOnlyDictionary<string, int> Deck, bool RevealRolesOnDeath);
