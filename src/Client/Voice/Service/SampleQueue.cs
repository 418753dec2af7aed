namespace Duskhollow;

/// <summary>Sound between the network and the loudspeaker. It waits a moment before it begins, so that a late packet tears no hole.</summary>
internal sealed class SampleQueue
{
    private const int Rate = 48000;
    private const int Begin = Rate * 60 / 1000;
    private const int Most = Rate / 2;

    private readonly Lock door = new();
    private readonly Queue<float> samples = new();
    private bool playing;

    public void Add(ReadOnlySpan<float> block)
    {
        lock (door)
        {
            foreach (var sample in block)
                samples.Enqueue(sample);
            // whoever falls behind skips what is old
            while (samples.Count > Most)
                samples.Dequeue();
            playing |= samples.Count >= Begin;
        }
    }

    /// <summary>Fills a block; with silence when there is nothing.</summary>
    public void Read(Span<float> block)
    {
        lock (door)
        {
            for (var i = 0; i < block.Length; i++)
                block[i] = playing && samples.TryDequeue(out var sample) ? sample : 0;
            playing &= samples.Count > 0;
        }
    }
}
