using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Rooms;

public sealed class RoomSoundTests : IDisposable
{
    private readonly SessionBed session = new();

    public void Dispose() => session.Dispose();

    [Fact]
    public void Who_comes_leaves_or_is_ready_is_heard_once()
    {
        session.Settle();
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        session.Bed.Run(0.5);
        Assert.Equal(0, Heard("Ada", "Bram"));
        Assert.Equal(0, Heard("Ada", "Bram"));
        Assert.Equal(1, Heard("Ada", "Bram", "Tib"));
        Assert.Equal(1, Heard("Ada", "Bram!", "Tib"));
        Assert.Equal(0, Heard("Ada", "Bram!", "Tib"));
        Assert.Equal(1, Heard("Ada", "Bram!"));

        // whoever comes again has a frame round the picture again
        Assert.Equal(1, Heard("Ada", "Bram!", "Tib"));
        session.Bed.Run(0.1);
        Assert.Equal(3, room.Object.FindAll<FrameController>().Count);

        // "Bram!" is ready
        int Heard(params string[] people)
        {
            session.Bed.Run(1);
            var sounds = GameInstaller.Instance.GetManager<SoundManager>();
            var before = sounds.Played;
            room.HandleRoomUpdateMessage(new()
            {
                members = people.ToDictionary(static name => name.Trim('!'), static name => new NewRoomDataMember { player_id = name.Trim('!'), is_online = true, is_ready = name.EndsWith('!'), profile = new() { displayName = name.Trim('!') } }),
            });
            return sounds.Played - before;
        }
    }

    [Fact]
    public void Escape_closes_a_friends_menu_before_it_leaves_the_room()
    {
        session.Settle();
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        session.Bed.Run(0.5);
        room.ShowActionPanelAt(room.Object.FindAll<RoomSlot>()[1]);
        session.Bed.Run(0.5);
        Assert.True(session.Bed.Game.Shows("_tfSettingPanel"));
        session.Bed.Press(Key.Escape);
        session.Bed.Run(0.5);
        Assert.False(session.Bed.Game.Shows("_tfSettingPanel"));
        Assert.Empty(session.Bed.Game.Root.FindAll<ConfirmPopup>());
    }

    [Fact]
    public void A_friend_is_heard_while_the_chat_with_them_is_open()
    {
        session.Settle();
        var (unread, sounds) = (GameInstaller.Instance.GetManager<FriendChatManager>(), GameInstaller.Instance.GetManager<SoundManager>());
        unread.SetCurrentFriendChat("friend");
        var before = sounds.Played;
        unread.PostEvent(new ChatMessageSignal(new() { sender = new() { uid = "friend" }, data = new() { msg = "Are you there?" } }, RoomType.Friend));
        Assert.Equal(before + 1, sounds.Played);
        Assert.False(unread.IsHaveNewFriendMsg());
    }
}
