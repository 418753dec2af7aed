namespace Duskhollow;

/// <summary>Plays sounds and music.</summary>
public sealed class SoundManager : Component
{
    /// <summary>Reads all sounds and tracks.</summary>
    public Task LoadAudioAssets() => Task.CompletedTask;

    public void PlaySound(AUDIOLIST audio) => PlaySound(audio.ToString());

    /// <summary>Plays a sound by its name.</summary>
    public void PlaySound(string audioId, bool boostVolume = false, float overrideVolume = -1)
    {
    }
}
