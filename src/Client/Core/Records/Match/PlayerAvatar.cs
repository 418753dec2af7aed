namespace Duskhollow;

/// <summary>The picture of a player in a match or party, with its decoration.</summary>
public sealed class PlayerAvatar
{
    public string frame { get; set; } = "";
    public string badge { get; set; } = "";
    public string current_avatar { get; set; } = "";
    public int gift_point { get; set; }
    public string crown { get; set; } = "";
}
