namespace Duskhollow;

/// <summary>A gift that reached the own seat.</summary>
public sealed class DeadSentGiftData
{
    public string senderName { get; set; } = "";
    public string giftId { get; set; } = "";
    public int quantity { get; set; } = 1;
}
