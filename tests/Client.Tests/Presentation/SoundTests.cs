/*
 * Checks that the sounds asked for by name exist as files, and that background music is let go
 * once its match is over. The first test compares lists of names with the content folder and needs
 * no running game. The second plays music on a TestBed and follows one clip through a weak
 * reference.
 */
using System.Runtime.CompilerServices;
using Newtonsoft.Json.Linq;

namespace Duskhollow.Client.Tests.Presentation;

public sealed class SoundTests
{
    [Fact]
    public void Every_sound_that_is_asked_for_by_name_is_there()
    {
        var effects = JObject.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find(), "effects.json"))).PropertyValues();
        // Three sources are joined: the enum's names, the sounds named in effects.json, where a
        // missing or empty name is left out, and names listed by hand.
        string[] wanted =
        [
            .. Enum.GetNames<AUDIOLIST>(),
            .. effects.SelectMany(static effect => new[] { (string?)effect["sound"], (string?)effect["sound2"] }).OfType<string>().Where(static name => name != ""),
            "btn_tap_close", "bear_stomp", "bear_roaring", "marker_circle", "pen_writing_2", "get_back_gem", "gem_counter",
            "book_turn_page_01", "book_turn_page_02", "book_turn_page_03",
            "title", "home", "day", "night", "end_win", "end_loss",
            "home_autumn", "home_winter", "home_spring", "btn_tap_autumn", "btn_tap_winter", "btn_tap_spring",
            "ally_calls_to_kill", "seer_reveals_ally", "ally_insists", "ally_calls_to_vote", "seer_last_word",
        ];

        var made = Directory.GetFiles(Path.Combine(ContentFolder.Find(), "sounds", "made"), "*.opus").Select(Path.GetFileNameWithoutExtension);

        // This looks one way: a file that nobody asks for passes, while a missing one is named in
        // the failure.
        Assert.Empty(wanted.Except(made));
    }
    [Fact]
    public void Music_stays_in_memory_only_as_long_as_its_match_lasts()
    {
        using var bed = new TestBed();
        bed.StartGame();
        var sounds = GameInstaller.Instance.GetManager<SoundManager>();
        var day = Play(sounds, "day");
        Hear("night");
        Assert.True(day.IsAlive, "it goes on where it stopped");
        sounds.StartAnew();
        Hear("home");
        Assert.False(day.IsAlive);

        void Hear(string name)
        {
            sounds.PlayBgMusic(name);
            // Mixing moves the sound on by hand; the collection afterwards makes the weak
            // reference tell whether anything still holds the clip.
            bed.Game.Mixer.Mix(new float[4 * Mixer.Rate]);
            GC.Collect();
        }

        // a caller that knew the sound itself would hold it
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Play(SoundManager sounds, string name)
        {
            sounds.PlayBgMusic(name);
            return new WeakReference(sounds.ClipOf(name));
        }
    }
}
