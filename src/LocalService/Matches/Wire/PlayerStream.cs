namespace Duskhollow.LocalService;

/// <summary>Everything that one player is told in a match, numbered from 1 up, and kept for whoever comes back after a broken connection.</summary>
internal sealed class PlayerStream
{
    private readonly List<PacketSentToPlayer> kept = [];
    private int lastId;

    /// <summary>Brings each packet to the player as it goes out.</summary>
    public event Action<PacketSentToPlayer>? Sent;

    /// <summary>Brings the same to friends who watch.</summary>
    public event Action<PacketSentToPlayer>? Watched;

    /// <summary>Whether the player's own window is there to get it.</summary>
    public bool IsHeard => Sent is not null;

    /// <summary>
    /// Switched off, it also forgets. Computer players never lose their connection; what they were told is only kept for a hero
    /// who takes over the seat.
    /// </summary>
    public bool Keeps
    {
        get;
        set
        {
            field = value;
            if (!value)
                kept.Clear();
        }
    } = true;

    /// <summary>Sends a packet. One that isn't worth keeping still gets a number of its own.</summary>
    public void Send(object packet, bool keep = true)
    {
        var envelope = Next(packet);
        if (Keeps && keep)
            kept.Add(envelope);
        Sent?.Invoke(envelope);
        Watched?.Invoke(envelope);
    }

    /// <summary>A page of the kept packets above a number, itself in an envelope.</summary>
    public PacketSentToPlayer PageAfter(int packetId, int size)
    {
        var first = kept.FindIndex(packet => packet.PacketId > packetId);
        return Next(first < 0 ? Array.Empty<PacketSentToPlayer>() : [.. kept.Skip(first).Take(size)]);
    }

    private PacketSentToPlayer Next(object packet) => new(++lastId, PacketWriter.ChannelOf(packet), packet);
}
