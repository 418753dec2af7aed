/*
 * Describes one applicant to a clan through plain settable properties, whose initialisers keep
 * texts, map and avatar from being null on a new object.
 */
namespace Duskhollow;

/// <summary>Somebody who wants to join the clan.</summary>
public sealed class ClanRequest
{
    public string playerId { get; set; } = "";
    public string playerName { get; set; } = "";
    public ClanRole role { get; set; }
    public bool isOnline { get; set; }
    public string masterId { get; set; } = "";
    public Dictionary<string, string> externalIds { get; set; } = [];
    public PlayfabPlayerAvatar avatar { get; set; } = new();
}
