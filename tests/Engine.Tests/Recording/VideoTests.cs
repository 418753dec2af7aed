/*
 * Films are written, read back and played here: by a ScreenRecorder in a running game, by a
 * VideoWriter directly, and as bytes put together by hand. A test's film lies at Film, in a folder
 * of its own, since xUnit makes a new instance for each test. A film has to be finished, by Finish
 * or by disposing of its writer, before a VideoFile or a player opens it. Pictures come back with
 * small losses, so colours are compared within a tolerance, and Draw can make an original again
 * for that.
 */
using System.Diagnostics;
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class VideoTests : IDisposable
{
    // it doesn't end with a square of 16 points
    private static readonly SKSizeI scene = new(202, 118);

    private readonly string folder = Directory.CreateTempSubdirectory().FullName;
    private readonly TestGame test = new(width: 400, height: 800);

    private string Film => Path.Combine(folder, "1.avi");

    /// <summary>
    /// The game ends first, because its recorder writes into the folder that is deleted next.
    /// </summary>
    public void Dispose()
    {
        test.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_film_shows_and_plays_what_was_seen_and_heard()
    {
        var colours = new[] { SKColors.Red, SKColors.Lime, SKColors.Blue };
        var screen = new SceneObject("Screen", test.Game.Root).Add<Box>();
        screen.Write("inset", "0");
        var tone = test.Game.Mixer.Add();
        tone.Play(static block => block.Fill(0.5f));
        var recorder = new SceneObject("Recorder", test.Game.Root).Add(new ScreenRecorder(Film));
        var block = new float[Mixer.Rate / 30];
        foreach (var colour in colours)
        {
            // a writer that is behind leaves pictures out, and on a busy machine that could be all of a colour
            Thread.Sleep(500);
            screen.Write("fill", $"#{colour.Red:X2}{colour.Green:X2}{colour.Blue:X2}");
            // Sixty steps make twelve pictures at the film's rate of 12, one for five steps, so
            // three colours give about 36.
            for (var frame = 0; frame < 60; frame++)
            {
                test.Pass(TestGame.Step);
                test.Game.Mixer.Mix(block);
                // the writer works in real time
                Thread.Sleep(3);
            }
        }

        // The film stands under its name only once Finish is through, so nobody finds half a film
        // there.
        Assert.False(File.Exists(Film));
        test.Run(recorder.Finish());

        using var film = new VideoFile(Film);
        Assert.InRange(film.Count, 35, 38);
        Assert.Equal(12, film.FrameRate, 0.01);
        SKColor shown = default;
        var seen = new List<SKColor>();
        for (var i = 0; i < film.Count; i++)
        {
            // Picture gives null where a picture repeats the one before, so the colour last shown
            // is carried on.
            using var picture = film.Picture(i);
            if (picture is not null)
                shown = SKBitmap.FromImage(picture).GetPixel(100, 100);
            seen.Add(shown);
        }

        // Pictures 6, 18 and 30 lie in the middle of their colours, so that one picture more or
        // less in the film doesn't move the check into a neighbouring colour.
        Assert.All(colours.Select((colour, at) => (colour, seen: seen[at * 12 + 6])), static pair =>
        {
            Assert.InRange(Math.Abs(pair.colour.Red - pair.seen.Red) + Math.Abs(pair.colour.Green - pair.seen.Green) + Math.Abs(pair.colour.Blue - pair.seen.Blue), 0, 20);
        });
        Assert.Equal(0.5f, film.Sound(20)[100], 0.01f);
    }

    [Fact]
    public void A_film_that_cant_be_written_says_so()
    {
        var recorder = new SceneObject("Recorder", test.Game.Root).Add(new ScreenRecorder(Path.Combine(folder, "no folder", "1.avi")));
        Exception? failure = null;
        // The handler comes after the recorder has been made and added, so the failure has to be
        // told later, while Until lets the game go on.
        recorder.Failed += error => failure = error;
        test.Until(() => failure is not null, "the failure is told");
    }

    /// <summary>Whole pictures would take some forty megabytes a minute.</summary>
    [Fact]
    public void Only_what_changes_takes_room()
    {
        const int count = 150;
        using (var writer = new VideoWriter(Film, scene, 12))
            for (var i = 0; i < count; i++)
            {
                using var picture = Draw(i);
                writer.AddPicture(picture);
            }

        using var film = new VideoFile(Film);
        int[] sizes = [.. Enumerable.Range(0, count).Select(i => film.Written(i).Length)];
        // The first picture is stored whole. All 150 together may take twelve times its room,
        // which leaves 8 percent of it for a picture on average.
        Assert.InRange(sizes.Sum(), sizes[0], sizes[0] * 12);

        // in any order, each is what was filmed
        foreach (var number in Enumerable.Range(0, count).Concat([149, 30, 31, 100, 5, 149]))
        {
            using var filmed = Draw(number);
            // After the run from first to last, the numbers ask for the same picture again, then
            // wind back to 30, go one on to 31, leap ahead to 100 and so on. A picture that holds
            // only changes must come out right by each of these ways.
            using var shown = SKBitmap.FromImage(film.Picture(number));
            // Zip pairs the bytes by their place, so both bitmaps need the same size and order of
            // channels. The mean difference may be 4 of 255.
            Assert.InRange(filmed.Bytes.Zip(shown.Bytes, static (one, other) => Math.Abs(one - other)).Average(), 0, 4);
        }
    }

    [Fact]
    public void Films_of_earlier_versions_still_play()
    {
        using (var file = new BinaryWriter(File.Create(Film)))
        {
            using var picture = Draw(0);
            using var jpeg = picture.Encode(SKEncodedImageFormat.Jpeg, 90);
            file.Write("RIFF\0\0\0\0AVI "u8);
            // The header of an AVI is a row of 32-bit numbers: first the microseconds for a
            // picture, 83,333 at a rate of 12, and in the ninth and tenth place width and height.
            // The count of pictures stays 0, so the reader can't rely on it.
            Write("avih", [.. new[] { 1_000_000 / 12, 0, 0, 0, 0, 0, 0, 0, scene.Width, scene.Height }.SelectMany(BitConverter.GetBytes)]);
            // The sound format has 16-bit fields, two of which are packed into one int with the
            // lower first: 1 | (1 << 16) is PCM with one channel, and 2 | (16 << 16) is two bytes
            // a sample with 16 bits.
            Write("strf", [.. new[] { 1 | (1 << 16), Mixer.Rate, Mixer.Rate * 2, 2 | (16 << 16) }.SelectMany(BitConverter.GetBytes)]);
            // Chunks of a RIFF file begin at even places, so a JPEG of odd length gets a zero
            // more, which is counted in the length here.
            Write("00dc", [.. jpeg.AsSpan(), .. new byte[jpeg.Size % 2]]);
            // 16384 of 32768 is the 0.5 that is expected below.
            Write("01wb", [.. Enumerable.Repeat(BitConverter.GetBytes((short)16384), 4000).SelectMany(static sample => sample)]);

            // A chunk is four letters, the length as a little-endian int and the data. Nothing is
            // padded here, so the data must have an even length.
            void Write(string name, byte[] data)
            {
                file.Write(System.Text.Encoding.ASCII.GetBytes(name));
                file.Write(data.Length);
                file.Write(data);
            }
        }

        using var film = new VideoFile(Film);
        Assert.Equal((scene.Width, 4000, 0.5f), (film.Picture(0)!.Width, film.Sound(0).Length, MathF.Round(film.Sound(0)[0], 2)));
    }

    [Fact]
    public void Other_programs_can_play_it()
    {
        using (var writer = new VideoWriter(Film, scene, 12))
            for (var i = 0; i < 24; i++)
            {
                using var picture = Draw(i);
                // Null stands for a picture that is the same as the one before, so only every
                // third is drawn, beginning with the first.
                writer.AddPicture(i % 3 == 0 ? picture : null);
                writer.AddSound(new float[4000]);
            }

        Assert.SkipUnless(OperatingSystem.IsLinux() && File.Exists("/usr/bin/ffprobe"), "there is no other program here");
        // Counting the frames makes ffprobe decode them all, and with "-v error" anything it says
        // on the error stream is a complaint about the film.
        using var probe = Process.Start(new ProcessStartInfo("/usr/bin/ffprobe", ["-v", "error", "-count_frames", "-show_entries", "stream=codec_name,nb_frames,duration", "-of", "csv=p=0", Film]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        Assert.Equal("mpeg4,2.000000,24\npcm_s16le,N/A,48000\n", probe.StandardOutput.ReadToEnd());
        Assert.Equal("", probe.StandardError.ReadToEnd());
    }

    [Fact]
    public void A_player_shows_a_film_and_tells_when_it_is_over_or_damaged()
    {
        using (var writer = new VideoWriter(Film, new SKSizeI(64, 96), 12))
            for (var i = 0; i < 12; i++)
            {
                using var bitmap = new SKBitmap(64, 96);
                bitmap.Erase(i < 6 ? SKColors.Red : SKColors.Blue);
                // Only pictures 0 and 6 are stored, which makes half a second of red and half a
                // second of blue.
                writer.AddPicture(i % 6 == 0 ? bitmap : null);
                writer.AddSound(new float[4000]);
            }

        var told = new List<string>();
        var player = new SceneObject("Player", test.Game.Root).Add<VideoPlayer>();
        player.Target = player.Object.Add<Image>();
        player.Ended += () => told.Add("ended");
        player.Failed += _ => told.Add("failed");
        player.Open(Film);
        // Before Play the target doesn't show the red of the first picture yet.
        Assert.True(Colour().Blue > 200);
        player.Play();
        test.Pass(0.2);
        Assert.True(Colour().Red > 200);
        player.Pause();
        test.Pass(1);
        Assert.True(Colour().Red > 200);
        player.Play();
        // The pause took no time from the film: 0.2 and 0.6 make 0.8, which is in the blue half,
        // and 0.5 more goes past the end at 1.
        test.Pass(0.6);
        Assert.True(Colour().Blue > 200);
        test.Pass(0.5);
        Assert.Equal(["ended"], told);
        Assert.False(player.IsPlaying);

        // it can be wound, also into pictures that are kept only once, and begins anew after its end
        Assert.Equal(1, player.Length, 0.01);
        Assert.Equal(player.Length, player.Position);
        player.Position = 0.3;
        Assert.True(Colour().Red > 200);
        // At 0.9 the film is at picture 10, which was written as null, so the player has to go
        // back to picture 6 for it.
        player.Position = 0.9;
        Assert.True(Colour().Blue > 200);
        // A place past the end counts as the end, from where Play starts at 0 again. Ended isn't
        // told a second time by this, as the list at the bottom shows.
        player.Position = 2;
        player.Play();
        test.Pass(0.2);
        Assert.True(Colour().Red > 200);
        Assert.Equal(0.2, player.Position, 0.05);

        File.WriteAllText(Film, "no film at all, but long enough to hold a head");
        player.Open(Film);
        Assert.Equal(["ended", "failed"], told);

        SKColor Colour() => SKBitmap.FromImage(player.Target!.Picture).GetPixel(30, 30);
    }

    /// <summary>A place full of things, through which a ball rolls.</summary>
    private static SKBitmap Draw(int number)
    {
        // The same number must give the same picture, because the tests draw an original anew to
        // compare it. The caller disposes of the bitmap.
        var picture = new SKBitmap(new SKImageInfo(scene.Width, scene.Height, SKColorType.Bgra8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(SKColors.Beige);
        for (var i = 0; i < 40; i++)
        {
            paint.Color = SKColor.FromHsl(i * 47 % 360, 60, 30 + i % 5 * 10);
            canvas.DrawCircle(i * 61 % scene.Width, i * 37 % scene.Height, 6 + i % 7, paint);
        }

        paint.Color = SKColors.White;
        // The ball moves two points a picture and begins again at the left after 101 pictures:
        // number 149 is at 298 % 202 = 96.
        canvas.DrawCircle(number * 2 % scene.Width, 60, 9, paint);
        return picture;
    }
}
