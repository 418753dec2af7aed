using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What the gateway's match calls ask of the matches.</summary>
public interface IMatchmaking
{
    /// <summary>Opens a search and returns the ticket that the player's socket connects with.</summary>
    JsonObject Search(string playerId, string mode, bool hero, IReadOnlyList<string> friends);

    /// <summary>The running match of a player as a found-match record, or null.</summary>
    JsonObject? Running(string playerId);

    /// <summary>The player gives up his seat or his search.</summary>
    void Leave(string playerId, string? matchId);

    /// <summary>The stages of an ended match, as its history shows them; null when it isn't known.</summary>
    JsonArray? History(string matchId);
}
