/*
 * Opens a Microphone on SDL's dummy and disk audio drivers, which need no real device, and counts
 * what its callback receives. The driver hints have to be set before the microphone is opened, as
 * SDL reads them when it starts its audio. The first test looks at the steady flow and its end,
 * the second at starting anew after falling behind.
 */
using SDL;

namespace Duskhollow.Engine.Tests;

public sealed class MicrophoneTests
{
    [Fact]
    public void It_hears_everything_while_the_picture_halts_and_nothing_once_it_is_closed()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        var blocks = 0;
        using (var microphone = new Microphone(960, block => blocks += block.Length == 960 ? 1 : 0))
        {
            Assert.True(SpinWait.SpinUntil(() => blocks > 0, 5000), "it hears");
            Thread.Sleep(1000);
            Assert.InRange(blocks, 25, 100);
            Assert.True(microphone.Listens);
        }

        // Dispose has returned here, so the count must stand still; a block that still came in
        // during the next 100 ms would change it.
        var before = blocks;
        Thread.Sleep(100);
        Assert.Equal(before, blocks);
    }

    /// <summary>A sound system that hands over half of what is said would soon be minutes late. Each time that the microphone begins anew, so does the voice, which is a file here.</summary>
    [Fact]
    public void It_leaves_behind_what_comes_too_late()
    {
        var voice = Path.GetTempFileName();
        File.WriteAllBytes(voice, [.. Enumerable.Repeat((byte)60, 4000)]);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "disk"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DISK_INPUT_FILE, voice);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DISK_TIMESCALE, "2"u8);
        // Set above the highest real priority, this silences SDL's audio messages until the
        // finally block sets it back.
        SDL3.SDL_SetLogPriority((int)SDL_LogCategory.SDL_LOG_CATEGORY_AUDIO, SDL_LogPriority.SDL_LOG_PRIORITY_COUNT);
        AudioDevice.LookAnew();
        try
        {
            var (voices, talks) = (0, false);
            using var microphone = new Microphone(960, block =>
            {
                var sounds = Array.Exists(block, static sample => sample != 0);
                voices += sounds && !talks ? 1 : 0;
                talks = sounds;
            });
            // A voice is counted at each step from silence to sound, so a third one takes at least
            // two new beginnings.
            Assert.True(SpinWait.SpinUntil(() => voices > 2, 20000), "it begins anew and hears on");
            Assert.True(microphone.Listens);
        }
        finally
        {
            SDL3.SDL_ResetLogPriorities();
            AudioDevice.LookAnew();
            File.Delete(voice);
        }
    }
}
