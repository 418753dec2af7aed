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
}
