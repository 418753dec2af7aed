using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What the gateway's match calls and the party rooms ask of the matches.</summary>
public interface IMatchmaking
{
    /// <summary>
    /// Opens a search and returns the ticket that the player's socket connects with; null when he can't pay for the match.
    /// The <paramref name="friends"/> come along into the same match, on the same team. Nobody else of the
    /// <paramref name="company"/> is invited to the table.
    /// </summary>
    JsonObject? Search(string playerId, string mode, bool hero, IReadOnlyList<string> friends, bool onlyExperts = false, IReadOnlyList<string>? company = null);

    /// <summary>The running match of a player as a found-match record, or null. It is marked as a return once he has been there.</summary>
    JsonObject? Running(string playerId);

    /// <summary>Whether this is the match in which the player sits now.</summary>
    bool IsIn(string playerId, string matchId);

    /// <summary>Whether a player lives in a running match in which the other one sits too.</summary>
    bool LivesBeside(string playerId, string otherId);

    /// <summary>The player gives up his seat or his search.</summary>
    void Leave(string playerId, string? matchId);

    /// <summary>The player doesn't come along: not into the match that is looked for, nor into one that has begun without him.</summary>
    void StayHome(string playerId);

    /// <summary>What a player has to do with a match that goes on.</summary>
    AtTable PlaceOf(string playerId);

    /// <summary>Whether a player has begun a search that goes on.</summary>
    bool IsSearching(string playerId);

    /// <summary>The stages of an ended match, as its history shows them; null when it isn't known.</summary>
    JsonArray? History(string matchId);

    /// <summary>Starts the match of a custom room at once. <see cref="Running"/> then gives each member his own record.</summary>
    void StartRoom(RoomMatch room);

    /// <summary>The found-match record with which a friend watches a player's running match, or null. It lets him see what the player sees, and do nothing.</summary>
    JsonObject? Watch(string playerId, string friendId);

    /// <summary>Tells that a player has entered a match (true) or is free again (false).</summary>
    event Action<string, bool>? InMatchChanged;

    /// <summary>Tells who doesn't wait for the end of his match.</summary>
    event Action<string>? WentHomeEarly;

    /// <summary>Tells that a player's search is over, and no match has come of it.</summary>
    event Action<string>? SearchEnded;
}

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
