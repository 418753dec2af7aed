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

        var before = blocks;
        Thread.Sleep(100);
        Assert.Equal(before, blocks);
    }

    /// <summary>A sound system that hands over half of what is said would soon be minutes late. The microphone begins anew each time, and goes on.</summary>
    [Fact]
    public void It_leaves_behind_what_comes_too_late()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE, "2"u8);
        try
        {
            var blocks = 0;
            using var microphone = new Microphone(960, _ => blocks++);
            Thread.Sleep(3000);
            var before = blocks;
            Assert.True(SpinWait.SpinUntil(() => blocks > before, 5000), "it still hears");
            Assert.True(microphone.Listens);
        }
        finally
        {
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_AUDIO_DUMMY_TIMESCALE);
        }
    }
}
