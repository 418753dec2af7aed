namespace Duskhollow;

/// <summary>A reward as offers and events list it: its icon and how much. Of things that last, how many days.</summary>
public sealed class RewardData
{
    public int quantity { get; set; }
    public string icon { get; set; } = "";
}
