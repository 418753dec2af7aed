namespace Duskhollow.Engine;

/// <summary>Something that sounds: plays one clip after the other, or whatever a callback feeds it. What it played before always fades out, however shortly, so nothing clicks.</summary>
public sealed class AudioSource
{
    // frames in which a sound that is cut off fades out: too short to be heard
    private const int Cut = 240;

    private readonly Lock door = new();
    private Voice? playing;
    private Voice? leaving;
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
                return playing is not null;
        }
    }

    /// <summary>Plays its clip from the start.</summary>
    /// <param name="fade">Seconds in which it comes up while the last one goes.</param>
    public void Play(float fade = 0)
    {
        if (Clip is { } clip)
            Begin(new Voice(new SoundReader(clip, Loop), null, clip.Channels), fade);
    }

    /// <summary>Plays a clip from where its reader stands. No two sources may play the same reader.</summary>
    public void Play(SoundFile clip, SoundReader reader, float fade = 0)
    {
        Clip = clip;
        Begin(new Voice(reader, null, clip.Channels), fade);
    }

    /// <summary>Plays what a callback writes, on the audio thread: samples of one channel, 48,000 a second.</summary>
    public void Play(Action<Span<float>> samples) => Begin(new Voice(null, samples, 1), 0);

    /// <param name="fade">Seconds in which it fades out.</param>
    public void Stop(float fade = 0)
    {
        lock (door)
            Leave(fade);
    }

    /// <summary>Adds its next samples to a block with left and right in turn.</summary>
    internal void Mix(Span<float> into)
    {
        lock (door)
        {
            if (playing is null && leaving is null)
                return;
            if (block.Length < into.Length)
                block = new float[into.Length];
            var volume = Mute ? 0 : Volume;
            if (leaving?.Mix(into, block, volume) == false)
                leaving = null;
            if (playing?.Mix(into, block, volume) == false)
                playing = null;
        }
    }

    /// <summary>Forgets what it plays, at once.</summary>
    internal void Drop()
    {
        lock (door)
            playing = leaving = null;
    }

    private void Begin(Voice voice, float fade)
    {
        voice.Begin(Mute ? 0 : Volume, Frames(fade));
        lock (door)
        {
            Leave(fade);
            playing = voice;
        }
    }

    private void Leave(float fade)
    {
        if (playing is null)
            return;
        playing.End(Math.Max(Cut, Frames(fade)));
        leaving = playing;
        playing = null;
    }

    private static int Frames(float seconds) => (int)MathF.Round(seconds * Mixer.Rate);
}
