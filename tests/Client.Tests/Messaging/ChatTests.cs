/*
 * Checks the chat with friends against a running service: answers and history, unread messages,
 * logging out, and messages written while the service is down. SessionBed runs the game and the
 * service, and can stop the service or begin the game again. Requests finish only while the game
 * runs, so each is started first and then awaited with Until. Game time and real time pass
 * separately, which matters for the connections.
 */
using System.Security.Cryptography;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Messaging;

public sealed class ChatTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test and disposes it afterwards, so no
    /// test sees the session of another.
    /// </summary>
    private readonly SessionBed session = new(LocalService.MatchPace.Quick);

    /// <summary>
    /// Asked for anew at each use, so that after a new beginning the tests speak to the manager
    /// registered then.
    /// </summary>
    private static ChatController Chat => GameInstaller.Instance.GetManager<ChatController>();

    private static FriendChatManager Unread => GameInstaller.Instance.GetManager<FriendChatManager>();

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_friend_answers_and_what_is_unread_is_kept()
    {
        session.Settle();
        var bed = session.Bed;
        bed.Until(Chat.IsConnectSuccess, "the chats are connected");
        var people = Chat.GetCCU();
        bed.Until(() => people.IsCompleted, "the players are counted");
        Assert.True(people.Result["EN"] > 15, "a full match wouldn't be believed");

        // Ada, who lives in the village, makes friends with everybody
        var friend = "X" + Convert.ToHexString(SHA256.HashData("ada"u8))[..16];
        // The friend's id is worked out and not looked up: an X and the first 16 hex digits of the
        // SHA-256 hash of the name, 17 characters in all.
        var request = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.DoFriendAction("1", friend);
        bed.Until(() => request.IsCompleted, "a friend is made");
        Assert.False(request.Result.HasError);

        var heard = new List<MessageEventData>();
        var listener = new SceneObject("Listener", bed.Game.Root).Add(new Listener(heard));
        var entered = Chat.JoinRoom(RoomType.Friend, friend);
        bed.Until(() => entered.IsCompleted, "the room is open");
        Chat.SendChatMessage("Are you awake?", friend, RoomType.Friend, "", "my-request", null);
        // Two messages are expected: the player's own, which comes back with its request id, and
        // the answer.
        bed.Until(() => heard.Count == 2, "the friend answers");
        Assert.Equal(("my-request", "Are you awake?"), (heard[0].requestId, heard[0].data.msg));
        Assert.Equal(heard[1].data.msg, Unread.GetFriendNewMsg(friend));

        List<MessageEventData>? page = null;
        Chat.FetchChatMessage(found => page = found, 0, RoomType.Friend, friend, "");
        bed.Until(() => page is not null, "the history is there");
        // Comparing the ids in sequence checks the order of the history as well as its content.
        Assert.Equal(heard.Select(static message => message.id), page!.Select(static message => message.id));

        // the next player sees nothing of it, this one does again, also after the end of the game
        listener.PostEvent(new LogoutSignal());
        bed.Until(() => !Chat.IsConnectSuccess(), "the chats are closed");
        bed.Run(30);
        Assert.False(Chat.IsConnectSuccess());
        Assert.False(Unread.IsHaveNewFriendMsg());
        session.Begin().See("Menu");
        Assert.Equal(heard[1].data.msg, Unread.GetFriendNewMsg(friend));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_log_out_also_ends_a_connection_that_has_only_begun(bool isNew)
    {
        session.Settle();
        var bed = session.Bed;
        bed.Until(Chat.IsConnectSuccess, "the chats are connected");
        bed.Run(2);
        // The last log out meets either a connection made after an earlier one, or a reconnecting
        // that was only started. In the second case no game time passes in between.
        if (isNew)
        {
            Chat.PostEvent(new LogoutSignal());
            Chat.Connect().Forget();
            bed.Until(Chat.IsConnectSuccess, "the next player is connected");
        }
        else
        {
            Chat.ForceReConnect().Forget();
        }

        Chat.PostEvent(new LogoutSignal());
        // neither by itself nor when the window comes back
        StaysAway();
        StaysAway();
        Chat.PostEvent(new AppPauseSignal());
        bed.Run(30);
        Chat.PostEvent(new AppUnpauseSignal(30));
        StaysAway();

        void StaysAway()
        {
            // sockets live in real time
            bed.Run(10);
            // Until keeps the game running while the real half second passes, so a late connection
            // could still show itself.
            var moment = Task.Delay(500);
            bed.Until(() => moment.IsCompleted, "a moment has passed");
            Assert.False(Chat.IsConnectSuccess());
        }
    }

    [Fact]
    public void What_is_written_without_a_service_waits_over_the_end_of_the_game()
    {
        session.Settle();
        var bed = session.Bed;
        var friend = "X" + Convert.ToHexString(SHA256.HashData("ada"u8))[..16];
        var request = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.DoFriendAction("1", friend);
        bed.Until(() => request.IsCompleted && Chat.IsConnectSuccess(), "a friend is there");

        session.StopService();
        bed.Until(() => !Chat.IsConnectSuccess(), "the service is gone");
        Chat.SendChatMessage("Good night", friend, RoomType.Friend, "", "", null);
        // The message was written while the service was down, and the game begins again before it
        // is seen as sent, so it has to be kept beyond the running game.
        session.StartServiceAgain();
        session.Begin();
        session.See("Menu");
        bed.Until(() => Chat.IsConnectSuccess() && !Chat.WaitingIn(RoomType.Friend, friend).Any(), "it is sent");

        List<MessageEventData>? page = null;
        Chat.FetchChatMessage(found => page = found, 0, RoomType.Friend, friend, "");
        bed.Until(() => page is not null, "the history is there");
        // Single fails on none and on two, so the message must be neither lost nor sent twice.
        Assert.Single(page!, static message => message.data.msg == "Good night");
    }

    private sealed class Listener(List<MessageEventData> heard) : Component
    {
        /// <summary>
        /// The list belongs to the test, which reads from it what this component adds.
        /// </summary>
        protected override void OnCreate() => this.RegisterListener<ChatMessageSignal>(signal => heard.Add(signal.messageData));
    }
}
