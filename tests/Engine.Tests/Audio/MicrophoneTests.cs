using SDL;

namespace Duskhollow.Engine.Tests;

public sealed class MicrophoneTests
{
    [Fact]
    public void What_was_said_while_nobody_listened_is_gone()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        using var microphone = new Microphone();
        var block = new float[960];
        microphone.Listen(true);
        Assert.True(SpinWait.SpinUntil(() => microphone.Read(block), 5000), "it hears");

        Thread.Sleep(1500);
        var late = 0;
        while (microphone.Read(block))
            late++;
        Assert.InRange(late, 0, 25);
    }
}
