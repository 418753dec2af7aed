/*
 * Adds 105 different ids to HandledPushes, then trims it once it is full: m95 must still be known,
 * while m94 is new again.
 */
namespace Duskhollow.Client.Tests.Realtime;

public sealed class PushTests
{
    [Fact]
    public void Only_the_newest_messages_are_remembered_once_there_are_many()
    {
        var handled = new HandledPushes();
        for (var i = 0; i < 105; i++)
            Assert.True(handled.Add($"m{i}"));
        Assert.False(handled.Add("m3"));
        Assert.True(handled.IsFull);
        handled.Trim();
        Assert.False(handled.Add("m95"));
        Assert.True(handled.Add("m94"));
    }
}
