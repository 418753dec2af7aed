/*
 * Runs the chats between the player and a neighbour while the connection breaks, and checks that
 * windows, friend rows and clan marks end up right. Meet opens each test: it brings the player
 * home, makes Mira a friend and waits for the chats. Mira is given the service's own address, so
 * she can go on writing while the player's link is down. Where a test clears the link's target
 * before the cut, the game can't connect again until the target is put back.
 */
namespace Duskhollow.Road.Tests;

public sealed class ChatTests
{
    /// <summary>Both write all the time while the line breaks ten times: within a message, for a moment, and for longer than the sockets try.</summary>
    [Fact]
    public void Two_friends_see_the_same_after_ten_breaks()
    {
        using var player = new Traveller();
        using var mira = Meet(player);
        var own = player.Id;
        var chats = GameInstaller.Instance.GetManager<ChatController>();

        mira.Write(own, "long ago");
        Open();
        player.Until(() => player.Reads("long ago"), "the history shows");

        // The fixed seed gives the same row of pauses on each run. Ten rounds of three lines leave
        // 30 entries in the list, from "mine 0.0" to "mine 9.2".
        var random = new Random(7);
        var written = new List<string>();
        for (var cut = 0; cut < 10; cut++)
        {
            for (var line = 0; line < 3; line++)
            {
                player.Write("inputField", $"mine {cut}.{line}");
                player.Bed.Press(Key.Return);
                written.Add($"mine {cut}.{line}");
                if (line == 1)
                {
                    player.Bed.Run(random.NextDouble() * 0.1);
                    var service = player.Link.Target;
                    // The target goes before the cut; the other way round the game could connect
                    // again at once, and Mira's lines would not fall into the break.
                    player.Link.Target = null;
                    player.Link.Cut();
                    // once more than a page of the history holds
                    for (var far = 0; far < (cut == 5 ? 32 : 1); far++)
                        mira.Write(own, $"hers {cut}.{far}");
                    // Rounds 0, 3, 6 and 9 stay down for up to 20 seconds, the others for up to 2.
                    // The round's third line is written right after the target is back, perhaps
                    // before the game has connected.
                    player.Bed.Run(random.NextDouble() * (cut % 3 == 0 ? 20 : 2));
                    player.Link.Target = service;
                }
            }
        }

        player.Until(() => chats.IsConnectSuccess() && !chats.WaitingIn(RoomType.Friend, mira.Id).Any(), "everything is sent");
        var history = mira.History(own);
        // Comparing whole lists catches a lost line, a double one and a wrong order alike. The
        // next comparison takes in Mira's lines and "long ago" as well.
        Assert.Equal(written, history.FindAll(static text => text.StartsWith("mine", StringComparison.Ordinal)));
        Assert.Equal(history, ReadAll());

        // what was read once can be read again, also without a connection
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("inputField");
        player.Link.Target = null;
        player.Link.Cut();
        player.Until(() => !chats.IsConnectSuccess(), "the connection is gone");
        Open();
        Assert.Equal(history, ReadAll());

        void Open() => GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(
            new() { Info = new() { FriendPlayFabId = mira.Id, TitleDisplayName = "Mira", Tags = ["friend"] } }, null, null, null, null);

        IEnumerable<string> ReadAll()
        {
            var room = GameInstaller.Instance.GetManager<FriendChatManager>().RoomWith(mira.Id);
            var list = player.Game.Root.Find<ChatFriendViewController>()!.Object.Find<ChatViewController>()!.Object.Get<List>()!;
            // The assignment inside the condition always yields 0; it is there to scroll to the
            // start again at each check. With >= a doubled line still ends the wait and shows up
            // in the comparison.
            player.Until(() => (list.ScrollPosition = 0) == 0 && room.GetNumberOfChatMessage() >= history.Count, "everything shows");
            return Enumerable.Range(0, room.GetNumberOfChatMessage()).Select(index => room.GetChatMessageData(index)!.content);
        }
    }

    [Fact]
    public void What_a_friend_has_written_is_there_whenever_the_line_breaks()
    {
        using var player = new Traveller();
        using var mira = Meet(player);
        var (service, chats) = (player.Link.Target, GameInstaller.Instance.GetManager<ChatController>());
        player.Tap("friendTabBtn");
        mira.Write(player.Id, "that was fun");
        player.Until(() => IsMarked() && Row() == "that was fun", "the friend's row tells of it");

        Break();
        player.Tap("btnChatWithFriend");
        player.Until(() => Chat() is ["that was fun"] && !IsMarked(), "it can be read");
        mira.Write(player.Id, "again?");
        mira.Write(player.Id, "tomorrow?");
        Leave();
        Assert.Equal("that was fun", Row());

        // the line is back for a moment, in which nobody opens the chat
        player.Link.Target = service;
        player.Until(() => IsMarked() && Row() == "tomorrow?", "the row tells of the newest line");
        // The row names only the newest line. The chat is opened offline next, so the room must
        // hold all three lines before the break.
        player.Until(() => GameInstaller.Instance.GetManager<FriendChatManager>().RoomWith(mira.Id).GetNumberOfChatMessage() == 3, "both lines have come");
        Break();
        player.Tap("btnChatWithFriend");
        player.Until(() => Chat() is ["that was fun", "again?", "tomorrow?"] && !IsMarked(), "everything can be read");
        Leave();
        Assert.Equal("tomorrow?", Row());

        // a line may be dead before anybody notices
        player.Link.Target = service;
        player.Until(chats.IsConnectSuccess, "the line is back");
        player.Bed.Run(1);
        // Mira writes while the link is dead but not yet cut, so her line goes missing before the
        // break is visible. The target stays set, which lets the game connect again by itself.
        player.Link.Dead = true;
        mira.Write(player.Id, "tonight?");
        player.Link.Cut();
        player.Link.Dead = false;
        player.Until(() => IsMarked() && Row() == "tonight?", "the row tells of what was lost on the way");

        // the window may be closed before the answer has gone out
        player.Tap("btnChatWithFriend");
        player.Until(() => Chat().Length == 4 && !IsMarked(), "it is read");
        player.Link.Dead = true;
        player.Bed.Type("I'm there");
        player.Bed.Press(Key.Return);
        player.Bed.Run(0.5);
        player.Link.Cut();
        player.Link.Dead = false;
        player.ComeBack();
        player.Tap("friendTabBtn");
        player.See("_txtLastestMessage");
        player.Until(() => Row() == "You: I'm there", "the row tells of the answer");

        // Leaves the target cleared, so the caller has to set it again. The wait makes sure that
        // the game itself knows of the break before the test goes on.
        void Break()
        {
            player.Link.Target = null;
            player.Link.Cut();
            player.Until(() => !chats.IsConnectSuccess(), "the line is broken");
        }

        void Leave()
        {
            player.Bed.Press(Key.Escape);
            player.SeeNoMore("inputField");
        }

        bool IsMarked() => player.Game.Shows("_goNotify");

        string Row() => player.Bed.TextOf("_txtLastestMessage");

        // Reads the cells in the window and not the room behind them, so it tells what the player
        // sees.
        string[] Chat() => [.. player.Game.Root.Find<ChatFriendViewController>()!.Object.FindAll<ChatMessageCellView>().Select(static line => line.Message!.content)];
    }

    [Fact]
    public void What_the_clan_has_said_over_a_broken_line_is_marked_once()
    {
        using var player = new Traveller();
        using var mira = Meet(player);
        player.Change(store => Beliefs.Bind(player, store, mira.Id));
        player.ComeBack();
        var chats = GameInstaller.Instance.GetManager<ChatController>();
        player.Until(chats.IsConnectSuccess, "the chats are connected");
        player.Bed.Run(1);
        Assert.False(IsMarked());

        player.BreakFor(1, () => mira.Write("None", "who plays?", "clan"));
        player.Until(IsMarked, "the clan's tab tells of it");
        player.Tap("clanTabBtn");
        player.Until(() => !IsMarked(), "the player sees it");
        player.Tap("homeTabBtn");
        // Nothing is said during this second break. A mark afterwards would mean that the line
        // already seen was reported again, and the extra second gives a late mark time to show.
        player.BreakFor(1);
        player.Until(chats.IsConnectSuccess, "the chats are connected again");
        player.Bed.Run(1);
        Assert.False(IsMarked());

        static bool IsMarked() => GameInstaller.Instance.GetManager<GameManager>().redNotiDataCenter.GetNotiData(RedDotNotificationKey.CLAN_UPDATE) is not null;
    }

    /// <summary>
    /// The caller owns the returned neighbour and disposes of her. Her request has to exist before
    /// it can be accepted, and the wait for the chats lets a test start with a standing line.
    /// </summary>
    private static Neighbour Meet(Traveller player)
    {
        player.ComeHome();
        var mira = new Neighbour(player.Link.Target!, "Mira");
        mira.Ask(player.Id);
        var accepted = GameInstaller.Instance.GetManager<FriendManager>().AcceptFriendRequest(mira.Id);
        player.Until(() => accepted.IsCompleted, "they are friends");
        player.Until(GameInstaller.Instance.GetManager<ChatController>().IsConnectSuccess, "the chats are connected");
        return mira;
    }
}
