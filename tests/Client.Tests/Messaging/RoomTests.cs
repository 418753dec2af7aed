using System.Diagnostics;
using System.Globalization;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Messaging;

/// <summary>The list of a chat, filled by hand.</summary>
public sealed class RoomTests : IDisposable
{
    private readonly SessionBed session = new();
    /// <summary>
    /// Null until the first Open, and replaced by each further one. After DestroyNow it still
    /// refers to the destroyed window until the next Open.
    /// </summary>
    private ChatFriendViewController chat = null!;

    private TestBed Bed => session.Bed;

    /// <summary>
    /// Looked up anew at each use, so it follows the chat field when another window has been
    /// opened.
    /// </summary>
    private ChatViewController View => chat.Object.Find<ChatViewController>()!;

    private List Rows => View.Object.Get<List>()!;

    public void Dispose() => session.Dispose();

    /// <summary>
    /// The list may only make objects for rows near the view. Therefore both the time and the
    /// number of children are compared between 20 and 10,000 messages.
    /// </summary>
    [Fact]
    public void Ten_thousand_messages_cost_like_twenty()
    {
        Open();
        Fill(20);
        // The tuple is evaluated from left to right, so the children are counted after the
        // scrolling in Cost, when rows have already come and gone.
        var (few, fewRows) = (Cost(), Rows.Object.Children.Count);
        Fill(10_000);
        var (many, manyRows) = (Cost(), Rows.Object.Children.Count);
        // If the short chat takes 10 ms, the long one may take just under 50. The fixed 20 ms keep
        // a very small first measurement from making the limit too tight.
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
                // Ten steps of 100 each bring new rows into view, so the time includes filling
                // rows and not just the reload.
                Rows.ScrollPosition -= 100;
                Bed.Run(TestGame.Step);
            }

            return Stopwatch.GetElapsedTime(begin);
        });
    }

    [Fact]
    public void Ten_thousand_kept_messages_open_at_once()
    {
        session.Settle();
        for (var i = 0; i < 10_000; i++)
            Keep($"message {i} " + new string('a', i % 70), "Mira", i);

        // the best of several, since others work on this machine, too
        var best = Enumerable.Range(0, 8).Min(_ =>
        {
            var begin = Stopwatch.GetTimestamp();
            // Runs a single step instead of a whole second, so that waiting doesn't count as
            // loading. The clock stops when the newest message really has a cell.
            Open("Mira", seconds: TestGame.Step);
            Bed.Until(() => Rows.Count > 0 && Rows.CellOf(Rows.Count - 1) is not null, "the newest message shows");
            var time = Stopwatch.GetElapsedTime(begin);
            // The full text goes on with 59 letters a, since 9999 % 70 is 59, so just the
            // beginning is compared.
            Assert.StartsWith("message 9999", View.LastMessage);
            // The window is destroyed after the time is taken, so the next round has to open and
            // load the chat from the beginning.
            chat.Object.DestroyNow();
            return time;
        });
        Assert.True(best < TimeSpan.FromMilliseconds(200), $"{best}");
    }

    [Fact]
    public void Nothing_that_others_write_harms_a_chat()
    {
        session.Settle();
        // The cases are markup for size and sprites, a link, marks that turn the direction of
        // writing, an endless word, thousands of line breaks, and a letter under thousands of
        // accents.
        string[] harmful =
        [
            "<size=900>big</size><sprite name=\"ZAZOVUDA\">",
            "<link=https://owls.example>free gems</link>",
            "\u202Ebackwards \u2067marks",
            new('W', 50_000),
            string.Concat(Enumerable.Repeat("\n", 5000)) + "far below",
            "tower a" + new string('\u0301', 3000),
        ];
        // Each text gets a friend of its own, so each chat starts with exactly one row and the
        // counts of 1 and 2 hold.
        for (var i = 0; i < harmful.Length; i++)
        {
            // once kept from an earlier day, once just said
            var friend = $"friend{i}";
            Keep(harmful[i], friend, 0);
            Open(friend, seconds: TestGame.Step);
            Bed.Until(() => Rows.Count == 1, "the kept message shows");
            Say(100, harmful[i], friend);
            Bed.Until(() => Rows.Count == 2, "the new one shows");
            for (var row = 0; row < Rows.Count; row++)
            {
                // A cell exists only for a row that is in view. The first row is reached at the
                // top and the second at the end, followed by a step to lay it out.
                Rows.ScrollPosition = row == 0 ? 0 : Rows.ScrollSize;
                Bed.Run(TestGame.Step);
                var cell = Rows.CellOf(row)!.Object;
                // Even 50,000 letters or 5000 line breaks must end up in a row of bounded height,
                // or the rest of the chat would be out of reach.
                Assert.InRange(cell.Box!.Height, 40, 1500);
                // Looks for tags that still begin intact, for direction marks, and for five
                // accents in a row; a few accents on one letter are allowed.
                Assert.DoesNotMatch("<size=900|<sprite|<link|[\u202E\u2067]|\u0301{5}", string.Concat(cell.FindAll<Text>().Select(static text => text.Value)));
            }

            chat.Object.DestroyNow();
        }

        Assert.Empty(Bed.Failures);
    }

    /// <summary>
    /// Older rows above change the scroll position even when the view stands still. So the test
    /// remembers a message and its height on the screen instead of the position.
    /// </summary>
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
        // 100 filled, 40 older and 1 newer make 141. The line from Tobi belongs to another chat
        // and must not be counted.
        Assert.Equal(141, Rows.Count);

        // also when there was nothing above; only the first of a group has some room over it
        Rows.ScrollPosition = 0;
        Bed.Run(1);
        (message, place) = Top();
        // These get times before the 40 older ones, from 101 to 110 seconds before the start of
        // 2030, so they go in above the very first row.
        for (var i = 1; i <= 10; i++)
            Say(-100 - i, $"oldest {i}");
        Bed.Run(1);
        Assert.InRange(PlaceOf(Rows.Object.FindAll<ChatMessageCellView>().Find(row => row.Message!.content == message)!), place - 20, place);

        Bed.Tap("btnScrollToEnd");
        Bed.Run(1);
        // Tobi's line is one second younger, so this also shows that it hasn't slipped into Mira's
        // chat.
        Assert.Equal("newer", View.LastMessage);
        Assert.True(View.IsAtBottom());
        Assert.Empty(Bed.Failures);

        (string Message, int Place) Top()
        {
            // Takes the second visible row, since the first may be cut off at the edge.
            var row = Rows.CellOf(Rows.FirstVisible + 1)!.Object.Get<ChatMessageCellView>()!;
            return (row.Message!.content, PlaceOf(row));
        }

        // Rounded to whole units, so that tiny differences in the layout don't break the
        // comparison for equality.
        static int PlaceOf(ChatMessageCellView row) => (int)MathF.Round(row.Box.ToScreen(default).Y);
    }

    [Fact]
    public void Who_reads_what_was_kept_goes_on_when_the_friend_writes()
    {
        session.Settle();
        for (var i = 0; i < 100; i++)
            Keep($"message {i}", "Mira", i);
        Open("Mira", seconds: 1);
        Assert.True(View.IsAtBottom());
        Rows.ScrollPosition -= 3000;
        Bed.Run(1);
        var place = Rows.ScrollPosition;
        Say(500, "newer");
        Bed.Run(1);
        Assert.Equal("newer", View.LastMessage);
        // Here the position itself can be compared, as the new message is added below and nothing
        // changes above.
        Assert.Equal(place, Rows.ScrollPosition);
    }

    [Fact]
    public void The_villages_words_stand_in_their_order_whenever_they_come()
    {
        session.Settle();
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
        // They arrive as 3, 1, 2 and must be sorted by iat. The year 2999 puts them behind
        // whatever the villagers have said, so the last three are these.
        foreach (var minute in (int[])[3, 1, 2])
            manager.PostEvent(new ChatMessageSignal(new() { id = $"m{minute}", iat = $"2999-01-01T00:0{minute}:00.000Z", data = new() { msg = $"{minute}" } }, RoomType.Global));
        Assert.Equal(["m1", "m2", "m3"], manager.GetNewestMessageReceivedFromServer().TakeLast(3).Select(static message => message.id));
    }

    [Fact]
    public void Whoever_has_another_name_and_picture_has_them_on_his_old_lines_too()
    {
        session.Settle();
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();

        // at last he deletes his account
        foreach (var (name, picture) in new[] { ("Theo", "avatar_1"), ("Theodor", "avatar_2"), ("", "") })
            manager.PostEvent(new ChatMessageSignal(new() { id = $"from {name}", iat = "2999-01-01T00:00:00.000Z", sender = { uid = "p9", displayName = name, avatar = { currentAvatar = picture } } }, RoomType.Global));
        var room = manager.GetGlobalChatDataSource();
        var lines = Enumerable.Range(0, room.GetNumberOfChatMessage()).Select(number => room.GetChatMessageData(number)!).Where(static line => line.playerId == "p9");
        Assert.Equal([("Theodor", "avatar_2"), ("Theodor", "avatar_2"), ("Theodor", "avatar_2")], lines.Select(static line => (line.displayName, line.avatar)));
    }

    [Fact]
    public void What_home_shows_of_the_villages_chat_can_be_read_there_without_a_service()
    {
        session.Settle();
        session.Grow(5);
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
        manager.GetNumberNewMessageInGlobalChatFirstTime();
        Bed.Until(() => manager.GetNewestMessageReceivedFromServer().Count > 0, "home shows the last lines");
        session.StopService();
        Bed.Until(() => !GameInstaller.Instance.GetManager<ChatController>().IsConnectSuccess(), "the service is gone");
        Bed.Game.Root.Find<GlobalChatMenu>(inactive: true)!.OpenGlobalChat();
        Bed.Run(1);
        var room = manager.GetGlobalChatDataSource();
        // The first argument is the larger set: each line that home shows must be in the room,
        // which may hold more.
        Assert.Subset(
            Enumerable.Range(0, room.GetNumberOfChatMessage()).Select(number => room.GetChatMessageData(number)!.id).ToHashSet(),
            manager.GetNewestMessageReceivedFromServer().Select(static message => message.id).ToHashSet());
    }

    [Fact]
    public void What_nobody_has_read_in_the_villages_chat_is_still_unread_after_a_restart()
    {
        session.Settle();
        session.Grow(5);
        var before = Return();
        // A second restart without reading may add lines but must not lower the number of unread
        // ones.
        Assert.InRange(Return(), before, int.MaxValue);
        Bed.Game.Root.Find<GlobalChatMenu>(inactive: true)!.OpenGlobalChat();
        Bed.Run(1);

        // the village may have gone on talking
        Assert.InRange(Return(), 0, before - 1);

        // Begins the session again, waits until home has its lines, and returns how many of them
        // count as unread.
        int Return()
        {
            session.Begin().See("Menu");
            var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
            Bed.Until(() => manager.GetNewestMessageReceivedFromServer().Count > 5, "home shows the last lines");
            // until all lines are kept
            Bed.Run(3);
            return manager.NumberNewMsg;
        }
    }

    /// <summary>What was written before is there, too, for whoever has just reached the level for the chat, and stands above.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(8)]
    public void Lines_that_come_first_dont_keep_the_others_away(int count)
    {
        session.Settle();
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
        // Posted before the player grows to level 3, so these lines are already there when the
        // chat asks for the earlier ones.
        for (var i = 1; i <= count; i++)
            manager.PostEvent(new ChatMessageSignal(new() { id = $"first{i}", iat = $"2999-01-01T00:0{i}:00.000Z", data = { msg = $"Good evening {i}" }, sender = { uid = "p9", displayName = "Theo" } }, RoomType.Global));
        session.Grow(3);
        var menu = Bed.Game.Root.Find<GlobalChatMenu>(inactive: true)!;
        menu.Setup();
        // More than four lines beyond the posted ones have to arrive, which shows that the history
        // was fetched although the list wasn't empty.
        Bed.Until(() => manager.GetNewestMessageReceivedFromServer().Count > count + 4, "the last lines are there");
        Bed.Run(1);
        var rows = menu.Object.Find<List>()!;
        Assert.EndsWith($"Theo: Good evening {count}", rows.CellOf(rows.Count - 1)!.Object.Get<Text>()!.Value);

        // however often home asks, each counts once
        var unread = manager.NumberNewMsg;
        Assert.Equal(manager.GetNewestMessageReceivedFromServer().Count, unread);
        menu.Setup();
        Bed.Run(2);
        // The second Setup must not count the same lines again. Up to three more are allowed,
        // because villagers may speak during the two seconds.
        Assert.InRange(manager.NumberNewMsg, unread, unread + 3);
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
        // Only the client's copy of the level was raised. The menu therefore appears, but the
        // service still refuses what is written, which the test relies on.
        menu.Setup();
        Assert.True(menu.Object.Active);
        menu.OpenGlobalChat();
        var manager = GameInstaller.Instance.GetManager<GlobalChatManager>();
        var room = manager.GetGlobalChatDataSource();
        Bed.Run(1);
        Write("Hello");
        Assert.True(manager.CurrentDelay > 0);
        Bed.Until(() => Field().Value == "Hello", "the words come back");
        // The refused line must also be gone from the room, not just back in the field.
        Assert.Equal(0, Own());

        // a line that comes in the pause stays where it is, also after it
        Bed.Until(() => manager.CurrentDelay <= 0, "the pause is over");
        // Nothing is typed; this submits the "Hello" that has come back to the field.
        Write("");

        // it has gone out, though on a busy machine the refusal is here already and has brought the words back
        Assert.True(manager.CurrentDelay > 0);
        Field().Value = "And you?";
        Field().Submit();
        Bed.Until(() => manager.CurrentDelay <= 0, "the pause is over again");
        Bed.Run(0.5);
        // Neither the end of the pause nor the refusal of the second "Hello" may overwrite what
        // the player has entered since.
        Assert.Equal("And you?", Field().Value);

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

    [Fact]
    public void What_was_begun_for_a_friend_is_there_when_the_chat_opens_again()
    {
        Open();
        Bed.Type("Shall we");
        // Tobi's field must be empty, and Mira's draft must survive the visit to him, so drafts
        // are kept for each friend separately.
        foreach (var (friend, begun) in (ReadOnlySpan<(string, string)>)[("Tobi", ""), ("Mira", "Shall we")])
        {
            Open(friend, seconds: 1);
            Assert.Equal(begun, chat.Object.Find<MobileInputFieldNormal>()!.Text);
        }

        // One backspace for each character empties the field. Going to Tobi and back then shows
        // that an emptied draft isn't replaced by the old one.
        foreach (var _ in "Shall we")
            Bed.Press(Key.Backspace);
        Open("Tobi", seconds: 1);
        Open("Mira", seconds: 1);
        Assert.Equal("", chat.Object.Find<MobileInputFieldNormal>()!.Text);
    }

    private void Open()
    {
        session.Settle();
        Open("Mira", seconds: 1);
        Bed.Until(() => Rows.Owner is not null, "the history has come");
    }

    /// <summary>
    /// Fetches the window only after the game has run, and doesn't wait for the history. A test
    /// that measures or needs loaded rows has to wait for them itself.
    /// </summary>
    private void Open(string friend, double seconds)
    {
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(new() { Info = new() { FriendPlayFabId = friend, TitleDisplayName = friend, Tags = ["friend"] } }, null, null, null, null);
        Bed.Run(seconds);
        chat = Bed.Game.Root.Find<ChatFriendViewController>()!;
    }

    /// <summary>
    /// Clears the chat first, so the number of rows afterwards is exactly count. The texts end in 0
    /// to 69 letters a, so they differ in length.
    /// </summary>
    private void Fill(int count)
    {
        chat.PostEvent(new ClearChatMessageSignal(RoomType.Friend));
        for (var i = 0; i < count; i++)
            Say(i, $"message {i} " + new string('a', i % 70));
        Bed.Run(1);
    }

    // as a chat of an earlier day has left it
    private static void Keep(string text, string friend, int number) => GameInstaller.Instance.GetManager<DatabaseController>().GetCurrentDatabaseContext().Insert(
        new FriendChatTableItem
        {
            msgChatId = $"{friend} {number}", databaseOwnerId = SessionBed.Admin.playerData.playerId, friendId = friend, senderId = friend, message = text,
            time = new DateTime(2029, 1, 1, 0, 0, 0, DateTimeKind.Utc).AddSeconds(number),
        },
        isUpsert: false);

    /// <summary>
    /// The number is an offset in seconds from the start of 2030, and a negative one gives an older
    /// message. The text is also the id, so different messages need different texts. Another sender
    /// than Mira writes in another chat.
    /// </summary>
    private void Say(int number, string text, string sender = "Mira") => chat.PostEvent(new ChatMessageSignal(new()
    {
        id = text, data = { msg = text }, sender = { uid = sender },
        iat = new DateTime(2030, 1, 1, 0, 0, 0, DateTimeKind.Utc).AddSeconds(number).ToString("O", CultureInfo.InvariantCulture),
    }, RoomType.Friend));
}
