namespace Duskhollow;

/// <summary>What one character wears: at most one skin on each part of the figure.</summary>
public sealed class SkinCharacter
{
    public GenderSkin gender { get; set; }
    public string hat { get; set; } = "";
    public string beard { get; set; } = "";
    public string face { get; set; } = "";
    public string body { get; set; } = "";
    public string outfit { get; set; } = "";
    public string hand { get; set; } = "";
    public string pet { get; set; } = "";
    public string wing { get; set; } = "";
    public string glasses { get; set; } = "";
    public string tattoo { get; set; } = "";
    public string earrings { get; set; } = "";
    public string necklet { get; set; } = "";
    public string mouthacc { get; set; } = "";
    public string tombstone { get; set; } = "";
    public string background { get; set; } = "";

    /// <summary>Whether the player has changed it since it was saved.</summary>
    public bool isChange { get; set; }
}
