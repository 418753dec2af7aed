using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>Listens until it is disposed of: one channel, 48,000 samples a second. It has a thread of its own, so that a picture that halts tears no hole into a voice. Without a microphone there is silence.</summary>
public sealed unsafe class Microphone : IDisposable
{
    private readonly SDL_AudioDeviceID device = AudioDevice.Microphone;
    private readonly SDL_AudioStream* stream;
    private readonly Action<float[]> heard;
    private readonly int length;
    private readonly Thread? thread;
    private volatile bool closing;

    /// <param name="length">Samples of a block.</param>
    /// <param name="heard">Gets each block, on the microphone's thread.</param>
    public Microphone(int length, Action<float[]> heard)
    {
        (this.length, this.heard) = (length, heard);
        stream = device == 0 ? null : AudioDevice.Open(device, 1);
        if (stream is null)
            return;
        SDL_ResumeAudioStreamDevice(stream);
        thread = new Thread(Run) { IsBackground = true, Name = "Microphone", Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    /// <summary>Whether this machine has one.</summary>
    public static bool Any => AudioDevice.HasMicrophone;

    /// <summary>All that this machine has, by the names that the system gives them.</summary>
    public static IReadOnlyList<string> Names => AudioDevice.Microphones;

    /// <summary>Whether it hears anything; not any more when it was pulled out.</summary>
    public bool Listens => stream is not null && AudioDevice.IsThere(device);

    public void Dispose()
    {
        closing = true;
        thread?.Join();
        if (stream is not null)
            AudioDevice.Close(stream);
    }

    private void Run()
    {
        while (!closing)
        {
            if (SDL_GetAudioStreamAvailable(stream) < length * sizeof(float))
            {
                Thread.Sleep(3);
                continue;
            }

            var block = new float[length];
            fixed (float* samples = block)
                SDL_GetAudioStreamData(stream, (nint)samples, length * sizeof(float));
            heard(block);
        }
    }
}
