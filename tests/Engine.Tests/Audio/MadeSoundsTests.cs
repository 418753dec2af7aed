/*
 * Reads the real files in the content folder's sounds/made through SoundFile and checks that each
 * can be heard without clipping, and that the listed pieces of music, played on by a looping
 * SoundReader, have no jump where they begin again.
 */
namespace Duskhollow.Engine.Tests;

public sealed class MadeSoundsTests
{
    private static readonly string folder = Path.Combine(ContentFolder.Find(), "sounds", "made");

    [Fact]
    public void Every_sound_can_be_heard_and_none_is_clipped()
    {
        var files = Directory.GetFiles(folder, "*.opus");

        Assert.NotEmpty(files);
        Assert.All(files.AsParallel().Select(static file => (Path.GetFileName(file), Peak: SoundFile.Load(file).Samples.Max(MathF.Abs))).ToList(),
            static sound => Assert.InRange(sound.Peak, 0.1f, 0.999f));
    }

    [Theory]
    [InlineData("title")]
    [InlineData("home")]
    [InlineData("day")]
    [InlineData("night")]
    [InlineData("end_win")]
    [InlineData("end_loss")]
    [InlineData("home_autumn")]
    [InlineData("home_winter")]
    [InlineData("home_spring")]
    public void Music_comes_round_without_a_jump(string name)
    {
        const int Around = 4800;
        var file = SoundFile.Load(Path.Combine(folder, name + ".opus"));
        var sound = new float[(file.Frames + Around) * 2];
        Assert.Equal(sound.Length, new SoundReader(file, loop: true).Read(sound));

        // how sharply the wave bends: a jump would stand out from what is normal there
        var bends = Enumerable.Range(file.Frames - Around, 2 * Around - 1).Select(i => Math.Abs(sound[2 * i - 2] - 2 * sound[2 * i] + sound[2 * i + 2])).ToArray();
        // Index Around stands for frame file.Frames, the first of the second round, so these four
        // bends are centred on the last two frames of the file and on its first two, in the left
        // channel only.
        var seam = bends.AsSpan(Around - 2, 4).ToArray().Max();
        var elsewhere = bends.Where((_, i) => Math.Abs(i - Around) > 10).Max();
        Assert.InRange(seam, 0, elsewhere);
    }
}
