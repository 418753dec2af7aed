namespace Duskhollow.Road.Tests;

public sealed class ChatTests
{
    /// <summary>Both write all the time while the line breaks ten times: within a message, for a moment, and for longer than the sockets try.</summary>
    [Fact]
    public void Two_friends_see_the_same_after_ten_breaks()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        var own = GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId;
        mira.Ask(own);
        var accepted = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.DoFriendAction("2", mira.Id);
        player.Until(() => accepted.IsCompleted, "they are friends");
        var chats = GameInstaller.Instance.GetManager<ChatController>();
        player.Until(chats.IsConnectSuccess, "the chats are connected");

        mira.Write(own, "long ago");
        Open();
        player.Until(() => player.Reads("long ago"), "the history shows");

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
                    player.Link.Target = null;
                    player.Link.Cut();
                    // once more than a page of the history holds
                    for (var far = 0; far < (cut == 5 ? 32 : 1); far++)
                        mira.Write(own, $"hers {cut}.{far}");
                    player.Bed.Run(random.NextDouble() * (cut % 3 == 0 ? 20 : 2));
                    player.Link.Target = service;
                }
            }
        }

        player.Until(() => chats.IsConnectSuccess() && !chats.WaitingIn(RoomType.Friend, mira.Id).Any(), "everything is sent");
        var history = mira.History(own);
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
            var room = player.Game.Root.Find<ChatFriendViewController>()!.Object.Find<ChatDataSource>()!;
            var list = room.Object.Get<List>()!;
            player.Until(() => (list.ScrollPosition = 0) == 0 && room.GetNumberOfChatMessage() >= history.Count, "everything shows");
            return Enumerable.Range(0, room.GetNumberOfChatMessage()).Select(index => room.GetChatMessageData(index)!.content);
        }
    }
}
