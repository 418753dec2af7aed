namespace Duskhollow.Engine;

/// <summary>A jitter buffer: sound of one channel on its way from one thread to another. It waits a moment before it begins, so that a late block tears no hole.</summary>
/// <param name="longest">Seconds that may wait; whoever falls further behind skips what is old.</param>
public sealed class SampleQueue(float longest = 0.5f)
{
    private const int Begin = Mixer.Rate * 60 / 1000;

    private readonly Lock door = new();
    private readonly Queue<float> samples = new();
    private bool playing;

    public void Add(ReadOnlySpan<float> block)
    {
        lock (door)
        {
            foreach (var sample in block)
                samples.Enqueue(sample);
            while (samples.Count > longest * Mixer.Rate)
                samples.Dequeue();
            playing |= samples.Count >= Begin;
        }
    }

    /// <summary>Forgets what waits.</summary>
    public void Clear()
    {
        lock (door)
        {
            samples.Clear();
            playing = false;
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
