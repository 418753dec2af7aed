/*
 * Drives a Mixer by hand and checks the very samples it gives out. Sources get a callback or a
 * clip, and the Mix helper asks for each block, so a test decides how many frames pass between two
 * changes. Blocks hold left and right samples in turn, which is why counts of frames are doubled.
 * Clips go through a temporary Opus file that Dispose deletes.
 */
using Duskhollow.SoundMaker;

namespace Duskhollow.Engine.Tests;

public sealed class MixerTests : IDisposable
{
    private readonly Mixer mixer = new();
    private readonly string path = Path.GetTempFileName();

    public void Dispose() => File.Delete(path);

    [Fact]
    public void Sources_add_up_each_with_its_volume()
    {
        var (low, high, mute) = (mixer.Add(), mixer.Add(), mixer.Add());
        (low.Volume, high.Volume, mute.Mute) = (0.5f, 0.25f, true);
        low.Play(static block => block.Fill(0.4f));
        high.Play(static block => block.Fill(-0.8f));
        mute.Play(static block => block.Fill(0.5f));
        // 0.4 * 0.5 and -0.8 * 0.25 cancel out to 0, so the muted source would show if it added
        // anything.
        Assert.All(Mix(100), static sample => Assert.Equal(0, sample));
        high.Stop();
        // A stopped source dies away over a short while; these 240 frames let it finish before the
        // exact value is asked for.
        Mix(240);
        Assert.All(Mix(100), static sample => Assert.Equal(0.2f, sample));
        mixer.Remove(low);
        Assert.All(Mix(100), static sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void A_clip_sounds_as_it_was_recorded_and_ends()
    {
        var clip = Clip(1000);
        var source = mixer.Add();
        source.Clip = clip;
        source.Play();
        var first = Mix(600);
        Assert.True(source.IsPlaying);
        var heard = (float[])[.. first, .. Mix(600)];
        Assert.Equal(clip.Samples, heard[..2000]);
        Assert.All(heard[2000..], static sample => Assert.Equal(0, sample));
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Music_loops_without_a_gap()
    {
        var clip = Clip(4800);
        var music = mixer.Add();
        (music.Clip, music.Loop) = (clip, true);
        music.Play();
        // 24000 samples are 12000 frames, two and a half rounds of the clip. The three blocks add
        // up to the same, and the seams at 4800 and 9600 fall inside the second and the third.
        var expected = new float[4800 * 5];
        new SoundReader(clip, loop: true).Read(expected);
        // blocks that don't fit the length of the clip
        float[] heard = [.. Mix(1700), .. Mix(6300), .. Mix(4000)];
        Assert.Equal(expected, heard);
        Assert.True(music.IsPlaying);
    }

    [Fact]
    public void One_piece_fades_into_the_next()
    {
        var music = mixer.Add();
        music.Play(static block => block.Fill(0.5f));
        Mix(10);
        music.Clip = Clip(48000, silent: true);
        // The new clip is silent, so only the fall of the old sound is heard: 0.1 seconds are 4800
        // frames, from 0.5 at frame 0 to 0.25 at frame 2400.
        music.Play(fade: 0.1f);
        var heard = Mix(4800);
        for (var frame = 0; frame < 4800; frame++)
            Assert.Equal(0.5f * (4800 - frame) / 4800, heard[frame * 2], 1e-5f);
        Assert.All(Mix(100), static sample => Assert.Equal(0, sample, 1e-4f));
    }

    [Fact]
    public void Neither_stopping_nor_a_new_volume_clicks()
    {
        var source = mixer.Add();
        source.Play(static block => block.Fill(0.8f));
        Mix(10);
        source.Volume = 0;
        var heard = (List<float>)[.. Mix(2000)];
        source.Volume = 1;
        heard.AddRange(Mix(4000));
        source.Stop();
        // IsPlaying turns false at once, though the sound still needs some frames to die away.
        Assert.False(source.IsPlaying);
        heard.AddRange(Mix(300));
        Assert.Equal(0, heard[^1]);
        for (var i = 2; i < heard.Count; i++)
            Assert.InRange(MathF.Abs(heard[i] - heard[i - 2]), 0, 0.005f);
    }

    [Fact]
    public void Too_many_loud_sounds_stay_within_what_a_loudspeaker_can_do()
    {
        for (var i = 0; i < 8; i++)
            mixer.Add().Play(static block => block.Fill(0.9f));
        // Added up, this would be 7.2; the mixer must hold it to 1 without making it quieter than
        // one sound alone.
        Assert.All(Mix(100), static sample => Assert.InRange(sample, 0.9f, 1));
    }

    [Fact]
    public void A_callback_that_fails_falls_silent_and_leaves_the_others_alone()
    {
        var broken = mixer.Add();
        broken.Play(static _ => throw new InvalidDataException("no voice"));
        mixer.Add().Play(static block => block.Fill(0.5f));
        var told = new List<string>();
        void Listen(LogKind kind, string text, string stack) => told.Add(text);
        var console = EngineLog.Console;
        EngineLog.Console = null;
        EngineLog.Received += Listen;
        try
        {
            Assert.All(Mix(100), static sample => Assert.Equal(0.5f, sample));
            // A second block shows that the failure is told once and not in each block.
            Mix(100);
        }
        finally
        {
            EngineLog.Received -= Listen;
            EngineLog.Console = console;
        }

        Assert.False(broken.IsPlaying);
        Assert.Equal(["InvalidDataException: no voice"], told);
    }

    private float[] Mix(int frames)
    {
        var block = new float[frames * 2];
        mixer.Mix(block);
        return block;
    }

    private SoundFile Clip(int frames, bool silent = false)
    {
        var tone = Enumerable.Range(0, frames).Select(i => silent ? 0 : 0.5f * MathF.Sin(i * 0.05f)).ToArray();
        // Opus loses a little, so the tests compare with the samples loaded here and not with the
        // tone.
        OpusFile.Write(path, tone, tone, loop: false);
        return SoundFile.Load(path);
    }
}
