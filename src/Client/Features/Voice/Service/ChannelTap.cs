using System.Collections.Concurrent;

namespace Duskhollow;

/// <summary>All voices of a channel as one sound. Whoever plays it asks for it block by block, on the audio thread.</summary>
public sealed class ChannelTap(string channelName)
{
    private readonly ConcurrentDictionary<string, VoiceMember> members = new();
    private float[] one = [];

    public string ChannelName => channelName;

    /// <summary>In decibels, from -50 for silence to 25.</summary>
    public int Volume { get; internal set; } = VoiceVolume.MIN_VOLUME;

    internal void Read(Span<float> block)
    {
        block.Clear();
        if (one.Length < block.Length)
            one = new float[block.Length];
        var voice = one.AsSpan(0, block.Length);
        foreach (var (_, member) in members)
        {
            member.Read(voice);
            for (var i = 0; i < block.Length; i++)
                block[i] += voice[i];
        }
    }

    /// <summary>How loud a packet is, from 0 to 1; null for one that nobody can read.</summary>
    internal float? Hear(string speaker, ReadOnlySpan<byte> packet) => members.GetOrAdd(speaker, static _ => new VoiceMember()).Hear(packet);

    internal void Mute(HashSet<string> some)
    {
        foreach (var (id, member) in members)
            member.Mute = some.Contains(id);
    }

    internal void Remove(string speaker)
    {
        if (members.TryRemove(speaker, out var member))
            member.Dispose();
    }

    internal void Clear()
    {
        foreach (var id in members.Keys)
            Remove(id);
    }
}
