using System.Diagnostics;
using System.Globalization;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Messaging;

/// <summary>The list of a chat, filled by hand.</summary>
public sealed class RoomTests : IDisposable
{
    private readonly SessionBed session = new();
    private ChatFriendViewController chat = null!;

    private TestBed Bed => session.Bed;

    private ChatViewController View => chat.Object.Find<ChatViewController>()!;

    private List Rows => View.Object.Get<List>()!;

    public void Dispose() => session.Dispose();

    [Fact]
    public void Ten_thousand_messages_cost_like_twenty()
    {
        Open();
        Fill(20);
        var (few, fewRows) = (Cost(), Rows.Object.Children.Count);
        Fill(10_000);
        var (many, manyRows) = (Cost(), Rows.Object.Children.Count);
        Assert.True(many < 3 * few + TimeSpan.FromMilliseconds(20), $"{few} {many}");
        Assert.InRange(manyRows, 1, 3 * fewRows);
        Assert.Empty(Bed.Failures);

        // the best of several, since others work on this machine, too
        TimeSpan Cost() => Enumerable.Range(0, 5).Min(_ =>
        {
            var begin = Stopwatch.GetTimestamp();
            View.Reload();
            for (var i = 0; i < 10; i++)
            {
                Rows.ScrollPosition -= 100;
                Bed.Run(TestGame.Step);
            }

            return Stopwatch.GetElapsedTime(begin);
        });
    }

    [Fact]
    public void Who_reads_older_messages_goes_on_reading_them()
    {
        Open();
        Fill(100);
        Assert.True(View.IsAtBottom());
        Rows.ScrollPosition -= 3000;
        Bed.Run(1);
        var (message, place) = Top();

        // older ones come in above, newer ones below, and another friend writes elsewhere
        for (var i = 1; i <= 40; i++)
            Say(-i, $"older {i} " + new string('b', i * 3));
        Say(500, "newer");
        Say(501, "to somebody else", "Tobi");
        Bed.Run(1);
        Assert.Equal((message, place), Top());
        Assert.Equal(141, Rows.Count);

        Bed.Tap("btnScrollToEnd");
        Bed.Run(1);
        Assert.Equal("newer", View.LastMessage);
        Assert.True(View.IsAtBottom());
        Assert.Empty(Bed.Failures);

        (string Message, int Place) Top()
        {
            var row = Rows.CellOf(Rows.FirstVisible + 1)!;
            return (row.Object.Get<ChatMessageCellView>()!.Message!.content, (int)MathF.Round(row.Box.ToScreen(default).Y));
        }
    }

    [Fact]
    public void Refused_words_come_back_and_the_server_hears_a_player_only_now_and_then()
    {
        session.Settle();
        var menu = Bed.Game.Root.Find<GlobalChatMenu>(inactive: true)!;
        menu.Setup();
        Assert.False(menu.Object.Active);

        // the service knows better how experienced the player is
        SessionBed.Admin.playerData.levelData.level = 3;
        menu.Setup();
        Assert.True(menu.Object.Active);
        menu.OpenGlobalChat();
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
        var room = manager.GetGlobalChatDataSource();
        Bed.Run(1);
        Write("Hello");
        Assert.True(manager.CurrentDelay > 0);
        Bed.Until(() => Field().Value == "Hello", "the words come back");
        Assert.Equal(0, Own());

        // until the pause is over, nothing goes out; on a busy machine it can be over before the words are back
        if (manager.CurrentDelay > 0)
        {
            Write("");
            Assert.Equal(0, Own());
        }

        Bed.Until(() => manager.CurrentDelay == 0, "the pause is over");
        Write("");
        Assert.True(manager.CurrentDelay > 0);
        Bed.Until(() => Field().Value == "Hello", "the words come back again");

        // villagers talk there too
        int Own() => Enumerable.Range(0, room.GetNumberOfChatMessage()).Count(number => room.GetChatMessageData(number)?.content == "Hello");

        Field Field() => Bed.Game.Shown("inputField")!.Get<Field>()!;

        void Write(string words)
        {
            Field().Focus();
            Bed.Type(words);
            Field().Submit();
        }
    }

    private void Open()
    {
        session.Settle();
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(new() { Info = new() { FriendPlayFabId = "Mira", TitleDisplayName = "Mira", Tags = ["friend"] } }, null, null, null, null);
        chat = session.See(Constant.PATH_CHAT_WITH_FRIEND_POPUP).Get<ChatFriendViewController>()!;
        Bed.Until(() => Rows.Owner is not null, "the history has come");
    }

    private void Fill(int count)
    {
        chat.PostEvent(new ClearChatMessageSignal(RoomType.Friend));
        for (var i = 0; i < count; i++)
            Say(i, $"message {i} " + new string('a', i % 70));
        Bed.Run(1);
    }

    private void Say(int number, string text, string sender = "Mira") => chat.PostEvent(new ChatMessageSignal(new()
    {
        id = text, data = { msg = text }, sender = { uid = sender },
        iat = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc).AddSeconds(number).ToString("O", CultureInfo.InvariantCulture),
    }, RoomType.Friend));
}
