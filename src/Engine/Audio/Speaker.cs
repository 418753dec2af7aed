using System.Diagnostics;
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>Plays the mixer through the loudspeaker, on a thread of its own. Where there is none, it listens to it itself.</summary>
public sealed unsafe class Speaker : IDisposable
{
    private const int BlockFrames = 480;

    // enough for a busy moment of the machine, and not enough to hear that a tap sounds late
    private const int AheadFrames = BlockFrames * 4;

    // somebody may plug in headphones later
    private const double SecondsToNextLook = 5;

    // one that was pulled out and plugged in again may take no more sound, and not tell
    private const double LongestHalt = 1;

    private readonly Mixer mixer;
    private readonly Lock gate = new();
    private SDL_AudioStream* stream;
    private readonly Thread thread;
    private volatile bool closing;

    public Speaker(Mixer mixer)
    {
        this.mixer = mixer;
        Open();
        thread = new Thread(Run) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    public void Dispose()
    {
        closing = true;
        thread.Join();
        if (stream is not null)
            AudioDevice.Close(stream);
    }

    private void Open()
    {
        stream = AudioDevice.Open(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, 2);
        if (stream is not null)
            SDL_ResumeAudioStreamDevice(stream);
    }

    private void LookAgain(bool plays)
    {
        if (closing || (stream is not null && plays && AudioDevice.HasSpeaker))
            return;
        lock (gate)
        {
            if (stream is not null)
                AudioDevice.Close(stream);
            stream = null;
        }

        AudioDevice.LookAnew();
        Open();
    }

    private void Run()
    {
        var nextLook = SecondsToNextLook;
        var block = new float[BlockFrames * 2];
        var watch = Stopwatch.StartNew();
        long played = 0;
        var last = 0.0;
        while (!closing)
        {
            if (watch.Elapsed.TotalSeconds > nextLook)
            {
                nextLook += SecondsToNextLook;
                var plays = watch.Elapsed.TotalSeconds - last < LongestHalt;
                Game.Current.Main.Post(() => LookAgain(plays));
            }

            if ((Queued() ?? (int)(played - watch.Elapsed.TotalSeconds * Mixer.Rate)) >= AheadFrames)
            {
                Thread.Sleep(3);
                continue;
            }

            mixer.Mix(block);
            played += BlockFrames;
            last = watch.Elapsed.TotalSeconds;
            lock (gate)
                fixed (float* samples = block)
                    if (stream is not null)
                        SDL_PutAudioStreamData(stream, (nint)samples, block.Length * sizeof(float));
        }
    }

    private int? Queued()
    {
        lock (gate)
            return stream is null ? null : SDL_GetAudioStreamQueued(stream) / (2 * sizeof(float));
    }
}
