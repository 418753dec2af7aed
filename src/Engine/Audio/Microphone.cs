using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>
/// Listens until it is disposed of: one channel, 48,000 samples a second. It has a thread of its own, so that a picture that
/// halts tears no hole into a voice. Without a microphone there is silence.
/// </summary>
public sealed unsafe class Microphone : IDisposable
{
    /// <summary>Nobody hears words that are older, in seconds.</summary>
    private const double Lateness = 0.5;

    private readonly SDL_AudioDeviceID device = AudioDevice.Microphone;
    private SDL_AudioStream* stream;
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
        if (thread is not null)
            AudioDevice.Close(stream);
    }

    private void Run()
    {
        var (samples, began, isNew) = (0L, double.MaxValue, false);
        while (!closing)
        {
            if (SDL_GetAudioStreamAvailable(stream) >= length * sizeof(float))
            {
                var block = new float[length];
                fixed (float* start = block)
                    SDL_GetAudioStreamData(stream, (nint)start, length * sizeof(float));
                heard(block);
                (samples, isNew) = (samples + length, true);
                continue;
            }

            // when the first sample was spoken, if all since then has come; the later that seems, the more is kept back
            var first = Stopwatch.GetElapsedTime(0).TotalSeconds - ((double)samples / Mixer.Rate);
            if (isNew && first > began + Lateness)
            {
                stream = AudioDevice.Restart(stream, device, 1);
                SDL_ResumeAudioStreamDevice(stream);
                (samples, began) = (0, double.MaxValue);
            }
            else if (isNew)
            {
                began = Math.Min(began, first);
            }

            isNew = false;
            Thread.Sleep(3);
        }
    }
}
