/*
 * Writes tones with OpusFile into a temporary file and reads them back through SoundFile and
 * SoundReader. Length, channels, the seam of a loop and the refusal of damaged files are checked.
 * Comparisons of samples leave some room, as Opus doesn't give back the exact values.
 */
using Duskhollow.SoundMaker;

namespace Duskhollow.Engine.Tests;

public sealed class SoundFileTests : IDisposable
{
    private readonly string path = Path.GetTempFileName();

    public void Dispose() => File.Delete(path);

    [Fact]
    public void A_written_sound_is_read_back_in_place_and_on_its_sides()
    {
        // The two sides differ in pitch, so swapped channels would be noticed. 30,011 frames don't
        // fill a whole number of Opus packets, so padding left at the end would show in the
        // length.
        var left = Tone(440, 30_011);
        var right = Tone(660, 30_011);
        OpusFile.Write(path, left, right, loop: false, "first");

        Assert.True(OpusFile.Has(path, "first"));
        Assert.False(OpusFile.Has(path, "second"));
        var sound = SoundFile.Load(path);

        Assert.Equal((2, 48000, 30_011), (sound.Channels, sound.Rate, sound.Frames));
        Assert.Equal(60_022, sound.Samples.Length);
        for (var i = 0; i < left.Length; i++)
        {
            Assert.Equal(left[i], sound.Samples[2 * i], 0.05f);
            Assert.Equal(right[i], sound.Samples[2 * i + 1], 0.05f);
        }

        Assert.Equal(1000, new SoundReader(sound).Read(new float[1000]));
        Assert.Equal(60_022, new SoundReader(sound).Read(new float[100_000]));
    }

    [Theory]
    [InlineData(48_000)]
    [InlineData(43_200)]
    [InlineData(28_800)]
    public void A_loop_comes_round_without_a_jump(int length)
    {
        // a whole number of waves, so that only a bad seam can make a step
        var tone = Tone(100, length);
        OpusFile.Write(path, tone, tone, loop: true);

        var sound = new float[length * 2 * 3];
        Assert.Equal(sound.Length, new SoundReader(SoundFile.Load(path), loop: true).Read(sound));

        // A wave of 100 Hz and height 0.5 changes by at most 0.0065 from one frame to the next.
        // The check allows 0.0085, and i - 2 is the same channel one frame earlier.
        var steepest = 2 * MathF.PI * 100 / 48000 * 0.5f;
        for (var i = 2; i < sound.Length; i++)
            Assert.InRange(MathF.Abs(sound[i] - sound[i - 2]), 0, steepest * 1.3f);
    }

    [Fact]
    public void A_damaged_file_is_refused()
    {
        OpusFile.Write(path, Tone(440, 9600), Tone(440, 9600), loop: false);
        var whole = File.ReadAllBytes(path);
        // Nothing at all, a mere beginning, a missing end and another format: each must give
        // exactly InvalidDataException, as Assert.Throws takes no derived type.
        foreach (var damaged in new[] { [], whole[..20], whole[..^5], "RIFF and more than twenty-seven letters"u8.ToArray() })
        {
            File.WriteAllBytes(path, damaged);
            Assert.Throws<InvalidDataException>(() => SoundFile.Load(path));
        }
    }

    private static float[] Tone(float pitch, int length) =>
        [.. Enumerable.Range(0, length).Select(i => 0.5f * MathF.Sin(2 * MathF.PI * pitch * i / 48000))];
}
