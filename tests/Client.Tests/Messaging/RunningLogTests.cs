using System.Diagnostics;

namespace Duskhollow.Client.Tests.Messaging;

/// <summary>The chat of a room, in which people sit together for a whole evening.</summary>
public sealed class RunningLogTests : IDisposable
{
    private readonly TestBed bed = new();

    public RunningLogTests() => bed.StartGame();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void A_line_costs_the_same_in_a_full_chat()
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        var spoken = 0;
        Say(20);
        var few = Cost();
        Say(250);
        var many = Cost();
        Assert.True(many < 3 * few + TimeSpan.FromMilliseconds(1), $"{few} {many}");

        // the best of several, since others work on this machine, too
        TimeSpan Cost() => Enumerable.Range(0, 10).Min(_ =>
        {
            var begin = Stopwatch.GetTimestamp();
            Say(1);
            return Stopwatch.GetElapsedTime(begin);
        });

        void Say(int lines)
        {
            for (var i = 0; i < lines; i++)
                chat.ShowPlayerChat("Mira", $"line {++spoken}: did anybody see who left the tavern last night?");
            bed.Run(TestGame.Step);
        }
    }
}
