namespace Duskhollow;

/// <summary>Plays sounds and music.</summary>
public sealed class SoundManager : Component
{
    /// <summary>Reads all sounds and tracks.</summary>
    public Task LoadAudioAssets() => Task.CompletedTask;
}
