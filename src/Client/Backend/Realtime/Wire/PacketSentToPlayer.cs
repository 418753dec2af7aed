namespace Duskhollow;

/// <summary>One packet of a match. Its number tells whether it was seen before.</summary>
public sealed class PacketSentToPlayer
{
    public int packetId { get; set; }

    /// <summary>The channel, which also says what the packet holds.</summary>
    public string targetChannel { get; set; } = "";

    public object? packet { get; set; }
}
