namespace Duskhollow;

/// <summary>A sound that is read when it is first played. Effects stay; music takes megabytes, so it is let go when nobody holds it any more.</summary>
internal sealed class SoundOnDisk(string file)
{
    private const int MusicSeconds = 30;

    private readonly WeakReference<SoundFile?> known = new(null);
    private SoundFile? kept;
    private bool damaged;

    /// <summary>One that is in memory already, and stays.</summary>
    public SoundOnDisk(SoundFile sound) : this("") => known.SetTarget(kept = sound);

    /// <summary>The sound, if it is in memory.</summary>
    public SoundFile? Known => known.TryGetTarget(out var sound) ? sound : null;

    /// <summary>The sound; null if it can't be played.</summary>
    public SoundFile? Sound => Known ?? Read();

    private SoundFile? Read()
    {
        if (damaged)
            return null;
        try
        {
            var sound = SoundFile.Load(file);
            known.SetTarget(sound);
            kept = sound.Seconds < MusicSeconds ? sound : null;
            return sound;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error(nameof(SoundManager), $"{file} can't be played: {error.Message}");
            damaged = true;
            return null;
        }
    }
}
