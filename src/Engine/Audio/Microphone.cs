using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>What the microphone hears: one channel, 48,000 samples a second. Without one there is silence.</summary>
public sealed unsafe class Microphone : IDisposable
{
    // after a halt, such as a held title bar, nobody wants to hear what was said before
    private const int LongestWait = Mixer.Rate * sizeof(float);

    private readonly SDL_AudioStream* stream;

    public Microphone() => stream = AudioDevice.Open(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, 1);

    /// <summary>Whether this machine has one.</summary>
    public static bool Any => AudioDevice.HasMicrophone;

    /// <summary>All that this machine has, by the names that the system gives them.</summary>
    public static IReadOnlyList<string> Names => AudioDevice.Microphones;

    /// <summary>Begins to listen, or stops.</summary>
    public void Listen(bool on)
    {
        if (stream is null)
            return;
        if (on)
            SDL_ResumeAudioStreamDevice(stream);
        else
            SDL_PauseAudioStreamDevice(stream);
    }

    /// <summary>Fills the block with the next samples; false when there aren't enough yet.</summary>
    public bool Read(Span<float> block)
    {
        if (stream is null)
            return false;
        if (SDL_GetAudioStreamAvailable(stream) > LongestWait)
            SDL_ClearAudioStream(stream);
        if (SDL_GetAudioStreamAvailable(stream) < block.Length * sizeof(float))
            return false;
        fixed (float* samples = block)
            return SDL_GetAudioStreamData(stream, (nint)samples, block.Length * sizeof(float)) == block.Length * sizeof(float);
    }

    public void Dispose()
    {
        if (stream is not null)
            AudioDevice.Close(stream);
    }
}
