/*
 * Tries the chat of a room by itself, made from the HomeChat template without any service. The
 * test plays the room: onSendChat shows what goes out, and ShowPlayerChat brings in what others
 * say or what the room sends back. Pauses and delays pass by running the bed for a given number of
 * seconds.
 */
using System.Diagnostics;

namespace Duskhollow.Client.Tests.Messaging;

/// <summary>The chat of a room, in which people sit together for a whole evening.</summary>
public sealed class RunningLogTests : IDisposable
{
    private readonly TestBed bed = new();

    public RunningLogTests() => bed.StartGame();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void An_own_line_shows_while_the_room_is_silent_and_stands_there_once()
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        bed.Run(0.2);
        chat.Object.FindAll<Field>()[0].Value = "anybody there?";
        chat.SendChat();
        // An own line waits for the room to send it back. After half a second it isn't shown yet;
        // after one and a half the chat shows it by itself.
        bed.Run(0.5);
        Assert.Equal(0, Shown());
        bed.Run(1);
        Assert.Equal(1, Shown());
        // The room's late answer must be matched with the line already shown, or it would stand
        // there twice.
        chat.ShowPlayerChat("Mira", "anybody there?", isMine: true);
        bed.Run(0.2);
        Assert.Equal(1, Shown());

        int Shown() => chat.Object.FindAll<Text>().Count(static text => text.Value.Contains("anybody there?"));
    }

    /// <summary>The room wouldn't send it back, and from then on each own line would stand there twice.</summary>
    [Fact]
    public void A_line_of_blanks_isnt_said()
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        List<string> said = [];
        chat.onSendChat += said.Add;
        bed.Run(0.2);
        chat.Object.FindAll<Field>()[0].Value = "  ";
        chat.SendChat();
        Assert.Empty(said);
    }

    /// <summary>
    /// The pause after a line ends somewhere between 2 and 3.1 seconds. A line within it stays in
    /// the field and isn't sent; a later one goes out and leaves the field empty.
    /// </summary>
    [Theory]
    [InlineData(2, "me too")]
    [InlineData(3.1, "")]
    public void A_line_that_comes_too_early_stays_in_the_field(double wait, string left)
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        var field = chat.Object.FindAll<Field>()[0];
        List<string> said = [];
        chat.onSendChat += said.Add;
        bed.Run(0.2);
        field.Value = "I am ready";
        chat.SendChat();
        bed.Run(wait);
        field.Value = "me too";
        chat.SendChat();
        // In the second case 4.7 seconds have passed since the first line but only 1.6 since the
        // second, so the button must still be hidden.
        bed.Run(1.6);
        Assert.Equal((left, left == "" ? 2 : 1), (field.Value, said.Count));

        // the button is back when the last count has ended, not the one before it
        Assert.Equal(left != "", bed.Game.Shows("_btnSendChat"));
    }

    [Fact]
    public void Who_reads_older_lines_stays_there_until_he_says_something()
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        var log = chat.Object.FindAll<Scroll>()[0];
        for (var i = 0; i < 40; i++)
            Say();
        // At the very end the position equals ScrollSize, which is how the test recognises that
        // the log follows new lines.
        Assert.Equal(log.ScrollSize, log.ScrollPosition);
        log.ScrollPosition -= 400;
        var place = log.ScrollPosition;
        Say();
        Assert.Equal(place, log.ScrollPosition);
        chat.Object.FindAll<Field>()[0].Value = "me too";
        chat.SendChat();
        bed.Run(0.1);
        Say();
        Assert.Equal(log.ScrollSize, log.ScrollPosition);

        void Say()
        {
            chat.ShowPlayerChat("Mira", "did anybody see who left the tavern last night?");
            bed.Run(0.1);
        }
    }

    [Fact]
    public void A_line_costs_the_same_in_a_full_chat()
    {
        var chat = Content.Current.Templates.Make("HomeChat", bed.Game.Root)!.Get<PlayWithFriendChatController>()!;
        var spoken = 0;
        Say(20);
        var few = Cost();
        Say(250);
        var many = Cost();
        // The extra millisecond matters because a single line costs so little that three times the
        // smaller time could be mere noise.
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
