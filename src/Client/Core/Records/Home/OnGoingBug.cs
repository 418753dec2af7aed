namespace Duskhollow;

/// <summary>Something that went wrong for many players, and what they get for it.</summary>
public sealed class OnGoingBug
{
    public long tsStart { get; set; }
    public long tsEnd { get; set; }
    public string? id { get; set; }
    public string? rewardType { get; set; }
    public double rewardQuantity { get; set; }
    public string? reason { get; set; }
    public List<string>? lsServer { get; set; }
}
