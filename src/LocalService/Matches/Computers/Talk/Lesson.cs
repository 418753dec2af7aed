using System.Runtime.InteropServices;

namespace Duskhollow.LocalService;

/// <summary>What examples have taught. The build learns it once and writes it down, so that a start only has to read it.</summary>
internal sealed class Lesson
{
    public Lesson(string[] kinds, Dictionary<string, int> byHeart, byte[] kindOf, float[] lengths, float[] rarity, Lists<ushort> bearers, Lists<Voice> voices) =>
        (Kinds, ByHeart, KindOf, Lengths, Rarity, Bearers, Voices) = (kinds, byHeart, kindOf, lengths, rarity, bearers, voices);

    public Lesson(BinaryReader from)
    {
        Kinds = [.. Enumerable.Range(0, from.ReadInt32()).Select(_ => from.ReadString())];
        var lines = from.ReadInt32();
        ByHeart = new Dictionary<string, int>(lines);
        for (var line = 0; line < lines; line++)
            ByHeart.Add(from.ReadString(), from.ReadByte());
        KindOf = Read<byte>(from);
        Lengths = Read<float>(from);
        Rarity = Read<float>(from);
        Bearers = new Lists<ushort>(Read<int>(from), Read<ushort>(from));
        Voices = new Lists<Voice>(Read<int>(from), Read<Voice>(from));
    }

    /// <summary>What a mark says for one kind.</summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    public readonly record struct Voice(byte Kind, Half Weight);

    /// <summary>A list for each mark, one behind the other.</summary>
    public sealed record Lists<T>(int[] Ends, T[] All)
    {
        public ReadOnlySpan<T> this[int mark] => All.AsSpan((mark == 0 ? 0 : Ends[mark - 1])..Ends[mark]);
    }

    public string[] Kinds { get; }

    /// <summary>Lines that need no guess, as an example says just the same.</summary>
    public Dictionary<string, int> ByHeart { get; }

    /// <summary>Of which kind each example is, and how much its marks weigh together.</summary>
    public byte[] KindOf { get; }

    public float[] Lengths { get; }

    /// <summary>How much each mark tells: the rarer it is, the more.</summary>
    public float[] Rarity { get; }

    /// <summary>Which examples bear each mark.</summary>
    public Lists<ushort> Bearers { get; }

    /// <summary>What each mark says for the kinds; the others are all the same to it.</summary>
    public Lists<Voice> Voices { get; }

    public void Write(BinaryWriter to)
    {
        to.Write(Kinds.Length);
        foreach (var kind in Kinds)
            to.Write(kind);
        to.Write(ByHeart.Count);
        foreach (var (line, kind) in ByHeart)
        {
            to.Write(line);
            to.Write((byte)kind);
        }

        Write(to, KindOf);
        Write(to, Lengths);
        Write(to, Rarity);
        Write(to, Bearers.Ends);
        Write(to, Bearers.All);
        Write(to, Voices.Ends);
        Write(to, Voices.All);
    }

    private static T[] Read<T>(BinaryReader from) where T : unmanaged
    {
        var all = new T[from.ReadInt32()];
        from.BaseStream.ReadExactly(MemoryMarshal.AsBytes(all.AsSpan()));
        return all;
    }

    private static void Write<T>(BinaryWriter to, T[] all) where T : unmanaged
    {
        to.Write(all.Length);
        to.Write(MemoryMarshal.AsBytes(all.AsSpan()));
    }
}
