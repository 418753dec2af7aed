using System.Threading.Channels;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Films what the screen shows and the loudspeaker plays, from its first frame until <see cref="Finish"/>. The file appears under its name when it is whole.</summary>
/// <param name="height">Of the pictures; their width follows the window's.</param>
/// <param name="quantiser">How coarse they are, from 1 to 31.</param>
public sealed class ScreenRecorder(string path, int height = 800, int quantiser = 4) : Component
{
    /// <summary>Pictures a second.</summary>
    public const int FrameRate = 12;

    // more than this behind, and pictures are left out instead of filling the memory
    private const int MostWaiting = 3;

    private readonly Channel<(SKBitmap? Picture, int Times)> pictures = Channel.CreateUnbounded<(SKBitmap?, int)>(new() { SingleReader = true });
    private readonly SampleQueue heard = new(2);
    private readonly SampleQueue spoken = new(2);
    private readonly string draft = path + ".new";
    private SKSizeI size;
    private double begin;
    private int taken;
    private int waiting;
    private Task? writing;

    /// <summary>The film can't be written any further.</summary>
    public event Action<Exception>? Failed;

    /// <summary>Adds sound that the loudspeaker doesn't play: what the player says.</summary>
    public void Add(ReadOnlySpan<float> samples) => spoken.Add(samples);

    /// <summary>Ends the film. When the task is over, the file is there.</summary>
    public async Task Finish()
    {
        var written = writing;
        Stop();
        if (written is null)
            throw new InvalidOperationException("nothing was filmed");
        await written.ConfigureAwait(false);
        File.Move(draft, path, true);
    }

    protected override void OnFirstFrame()
    {
        var canvas = Game.Current.Canvas;
        // the format wants even numbers
        size = new SKSizeI((int)(height * canvas.Width / canvas.Height) & ~1, height);
        begin = Game.Current.Real.Time;
        Game.Current.Mixer.Mixed += Hear;
        writing = Task.Run(() => Write(new VideoWriter(draft, size, FrameRate, quantiser)));
        var main = Game.Current.Main;
        _ = writing.ContinueWith(task =>
        {
            main.Post(() => Failed?.Invoke(task.Exception!.InnerException!));
            File.Delete(draft);
        }, TaskContinuationOptions.OnlyOnFaulted);
    }

    protected override void LateTick()
    {
        var times = (int)((Game.Current.Real.Time - begin) * FrameRate) + 1 - taken;
        if (times <= 0 || writing is null)
            return;
        taken += times;
        SKBitmap? picture = null;
        if (Volatile.Read(ref waiting) < MostWaiting)
        {
            picture = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Opaque));
            Game.Current.Platform.Photograph(picture);
            Interlocked.Increment(ref waiting);
        }

        pictures.Writer.TryWrite((picture, times));
    }

    // a film that nobody has finished leaves nothing behind
    protected override void OnDestroyed()
    {
        var unfinished = writing;
        Stop();
        unfinished?.ContinueWith(_ => File.Delete(draft), TaskScheduler.Default);
    }

    private void Stop()
    {
        Game.Current.Mixer.Mixed -= Hear;
        pictures.Writer.TryComplete();
        writing = null;
    }

    private void Hear(ReadOnlySpan<float> block)
    {
        Span<float> one = stackalloc float[block.Length / 2];
        for (var i = 0; i < one.Length; i++)
            one[i] = (block[2 * i] + block[2 * i + 1]) / 2;
        heard.Add(one);
    }

    private async Task Write(VideoWriter film)
    {
        using (film)
        {
            var sound = new float[Mixer.Rate / FrameRate];
            var voice = new float[sound.Length];
            SKBitmap? last = null;
            await foreach (var (picture, times) in pictures.Reader.ReadAllAsync().ConfigureAwait(false))
            {
                if (picture is not null)
                    Interlocked.Decrement(ref waiting);
                var same = picture is null || last?.GetPixelSpan().SequenceEqual(picture.GetPixelSpan()) == true;
                for (var i = 0; i < times; i++)
                {
                    film.AddPicture(i == 0 && !same ? picture : null);
                    heard.Read(sound);
                    spoken.Read(voice);
                    for (var j = 0; j < sound.Length; j++)
                        sound[j] += voice[j];
                    film.AddSound(sound);
                }

                if (picture is null)
                    continue;
                last?.Dispose();
                last = picture;
            }

            last?.Dispose();
        }
    }
}
