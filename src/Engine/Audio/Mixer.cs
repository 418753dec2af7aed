namespace Duskhollow.Engine;

/// <summary>The audio mixer: adds up all sources. Without a loudspeaker it still runs, so that everything ends when it would.</summary>
public sealed class Mixer
{
    private readonly Lock door = new();
    private readonly List<AudioSource> sources = [];

    /// <summary>Frames a second.</summary>
    public const int Rate = 48000;

    /// <summary>Told each block that was mixed, on the audio thread.</summary>
    public event Action<ReadOnlySpan<float>>? Mixed;

    /// <summary>How many sources there are, silent ones as well.</summary>
    public int Count
    {
        get
        {
            lock (door)
                return sources.Count;
        }
    }

    /// <summary>Makes a source that is heard from now on.</summary>
    public AudioSource Add()
    {
        var source = new AudioSource();
        lock (door)
            sources.Add(source);
        return source;
    }

    public void Remove(AudioSource source)
    {
        source.Stop();
        lock (door)
            sources.Remove(source);
    }

    /// <summary>The next moment of everything that plays, left and right in turn.</summary>
    public void Mix(Span<float> block)
    {
        block.Clear();
        lock (door)
            foreach (var source in sources)
                try
                {
                    source.Mix(block);
                }
                catch (Exception error)
                {
                    // one that can't go on must not silence the others
                    source.Drop();
                    EngineLog.Exception(error);
                }

        // louder than loud would crackle
        for (var i = 0; i < block.Length; i++)
            block[i] = MathF.Abs(block[i]) <= 0.8f ? block[i] : MathF.CopySign(0.8f + 0.2f * MathF.Tanh((MathF.Abs(block[i]) - 0.8f) * 5), block[i]);
        Mixed?.Invoke(block);
    }
}
