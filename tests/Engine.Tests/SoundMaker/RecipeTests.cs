/*
 * Recipes for sounds are written to a text file, read by a RecipeBook and then played, mastered or
 * asked for their origin. Read is for a recipe with exactly one sound, ReadAll for several, and
 * both write the same test.txt, so a later recipe takes the place of an earlier one. What is heard
 * is checked by counting samples and waves, at 48,000 samples a second.
 */
using Duskhollow.SoundMaker;

namespace Duskhollow.Engine.Tests;

public sealed class RecipeTests : IDisposable
{
    private const string Whistle = "instrument whistle\n  sine\n";

    private readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// The tokens are heard against D minor and the chord A7/C#. "1" is the D of the key at 293.7
    /// Hz, "#7," the raised seventh an octave lower at 277.2 Hz, and "r" the bass of the chord, C#
    /// at 138.6 Hz.
    /// </summary>
    [Theory]
    [InlineData("1", 293.7)]
    [InlineData("6", 466.2)]
    [InlineData("#7,", 277.2)]
    [InlineData("b2'", 622.3)]
    [InlineData("x", 261.6)]
    [InlineData("r", 138.6)]
    [InlineData("q", 164.8)]
    [InlineData("a", 138.6)]
    [InlineData("d", 220)]
    [InlineData("b'", 329.6)]
    public void A_pattern_plays_the_notes_that_it_names(string token, double hertz)
    {
        // A beat lasts a second. The brackets split the second beat in halves, with the token in
        // the latter, and the dash holds it through the third beat.
        var sound = Read($"{Whistle}sound s level=-20\n  time bpm=60 loose=0\n  key D minor\n  chords A : A7/C#\n  part whistle low=C3\n  play : . [. {token}] - .");

        // it starts at a second and a half and ends at three, with a twentieth to let go
        var heard = sound.Play().Dry.Left;
        Assert.Equal(72_000, Array.FindIndex(heard, static sample => sample != 0), 2.0);
        Assert.Equal(146_400, heard.Length, 2.0);
        // One second is looked at, from 1.6 to 2.6, well within the note. Each wave goes up
        // through zero once, so the count is the frequency.
        var waves = Enumerable.Range(76_800, 48_000).Count(i => heard[i] < 0 && heard[i + 1] >= 0);
        Assert.Equal(hertz, waves, 1.5);
    }

    [Theory]
    [InlineData("  bang f=100", 4, "'bang'")]
    [InlineData("  sine f=A4 amp=1,.1:0 colour=red", 4, "'colour'")]
    [InlineData("  sine f=H4 amp=1,.1:0", 4, "'H4'")]
    [InlineData("  sine f=A4", 4, "never end")]
    [InlineData("  part whistle\n  play : 1 [2 3", 5, "bracket")]
    [InlineData("  part whistle\n  play B : 1", 5, "'B'")]
    [InlineData("  part whistle\n  play : a", 5, "'a'")]
    [InlineData("  part trumpet", 4, "'trumpet'")]
    public void A_mistake_is_told_with_its_place(string lines, int line, string what)
    {
        var error = Assert.Throws<RecipeException>(() => Read($"{Whistle}sound s level=-20\n{lines}").Play());

        Assert.Contains($"test.txt({line}): error", error.Message);
        Assert.Contains(what, error.Message);
    }

    [Fact]
    public void A_sound_is_as_loud_as_asked_for_and_the_same_each_time()
    {
        var sound = Read("sound s level=-12\n  noise amp=0,.1:1,.5:0 bp=2k\n  pluck f=D4\n  dust at=.2 amp=1,.4:0\n  room");

        var first = sound.Master(sound.Play());
        var second = sound.Master(sound.Play());

        // Noise and dust must come out alike to the last sample, not just sound alike.
        Assert.Equal(first.Left, second.Left);
        Assert.Equal(first.Right, second.Right);
        Assert.Equal(-12, Loudness.Loudest(first), 0.5);
        Assert.InRange(first.Left.Max(), 0.1f, 0.85f);
    }

    [Theory]
    [InlineData("// new words", "// other words", "")]
    [InlineData("f=D4", "f=E4", "knock")]
    [InlineData("1:1:.5", "1:1:.6", "bell,song")]
    [InlineData("amp=1,.2:0", "amp=1,.3:0", "song")]
    [InlineData(": 1 2", ": 1 3", "song")]
    public void A_change_makes_only_the_sounds_anew_that_it_is_heard_in(string from, string to, string expected)
    {
        const string Recipes = """
            // new words
            modes bronze 1:1:.5
            instrument chime
              ring modes=bronze amp=1,.2:0
            sound knock level=-20
              pluck f=D4
            sound bell level=-20
              ring modes=bronze
            sound song level=-20
              part chime
              play : 1 2
            """;
        var before = Origins(Recipes);

        var after = Origins(Recipes.Replace(from, to));

        // A change of the modes reaches the bell directly and the song by way of the chime, so
        // both are named, in the order of the recipes.
        Assert.Equal(expected, string.Join(',', after.Keys.Where(name => after[name] != before[name])));
    }

    private Dictionary<string, string> Origins(string recipes) => ReadAll(recipes).ToDictionary(sound => sound.Name, Origin.Of);

    private Sound Read(string recipe) => ReadAll(recipe).Single();

    private IReadOnlyCollection<Sound> ReadAll(string recipes)
    {
        File.WriteAllText(Path.Combine(folder, "test.txt"), recipes);
        return new RecipeBook(folder).Sounds;
    }
}
