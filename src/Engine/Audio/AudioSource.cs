namespace Duskhollow.Engine;

/// <summary>Something that sounds: plays one clip after the other, or whatever a callback feeds it.</summary>
public sealed class AudioSource
{
    private const int FadeFrames = 256;

    private readonly Lock door = new();
    private SoundReader? reader;
    private Action<Span<float>>? feed;
    private int channels = 2;
    private float heard;
    private float[] block = [];

    /// <summary>What it plays, or played last.</summary>
    public SoundFile? Clip { get; set; }

    /// <summary>1 is as loud as it was recorded.</summary>
    public float Volume { get; set; } = 1;

    public bool Mute { get; set; }

    /// <summary>Whether a clip begins again when it is over.</summary>
    public bool Loop { get; set; }

    public bool IsPlaying
    {
        get
        {
            lock (door)
                return reader is not null || feed is not null;
        }
    }

    /// <summary>Plays its clip from the start.</summary>
    public void Play()
    {
        if (Clip is not { } clip)
            return;
        var fresh = new SoundReader(clip, Loop);
        lock (door)
        {
            reader = fresh;
            feed = null;
            channels = clip.Channels;
            heard = Volume;
        }
    }

    /// <summary>Plays what a callback writes, on the audio thread: samples of one channel, 48,000 a second.</summary>
    public void Play(Action<Span<float>> samples)
    {
        lock (door)
        {
            reader = null;
            feed = samples;
            channels = 1;
            heard = Volume;
        }
    }

    public void Stop()
    {
        lock (door)
        {
            reader = null;
            feed = null;
        }
    }

    /// <summary>Adds its next samples to a block with left and right in turn.</summary>
    internal void Mix(Span<float> into)
    {
        lock (door)
        {
            if (reader is null && feed is null)
                return;
            var wanted = into.Length / 2 * channels;
            if (block.Length < wanted)
                block = new float[wanted];
            var own = block.AsSpan(0, wanted);
            var got = wanted;
            if (reader is not null)
                got = reader.Read(own);
            else
                feed!(own);
            // the volume glides, or every change would click
            var target = Mute ? 0 : Volume;
            for (var frame = 0; frame < got / channels; frame++)
            {
                heard += (target - heard) / FadeFrames;
                into[frame * 2] += own[frame * channels] * heard;
                into[frame * 2 + 1] += own[frame * channels + channels - 1] * heard;
            }

            if (got < wanted)
                reader = null;
        }
    }
}
