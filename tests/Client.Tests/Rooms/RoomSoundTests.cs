/*
 * Opens the room of friends in a settled session and feeds it member lists by hand through
 * HandleRoomUpdateMessage, as if the service had sent them. Each list is the whole room, so what
 * the tests check follows from the difference to the list before: sounds, the place of an open
 * menu, the refusal to start and the figures at the fire. The last test leaves the room aside and
 * posts a chat message instead. The session is made anew for each test and disposed after it.
 */
using System.Reflection;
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
        // The first list is no news, although two people are in it, and the same list again is
        // none either. After that one sound is due for Tib coming, Bram being ready and Tib
        // leaving.
        Assert.Equal(0, Heard("Ada", "Bram"));
        Assert.Equal(0, Heard("Ada", "Bram"));
        Assert.Equal(1, Heard("Ada", "Bram", "Tib"));
        Assert.Equal(1, Heard("Ada", "Bram!", "Tib"));
        Assert.Equal(0, Heard("Ada", "Bram!", "Tib"));
        Assert.Equal(1, Heard("Ada", "Bram!"));

        // whoever comes again has a frame round the picture again
        Assert.Equal(1, Heard("Ada", "Bram!", "Tib"));
        session.Bed.Run(0.1);
        // One frame for each of the three members, so Tib's second arrival has to bring one with
        // it.
        Assert.Equal(3, room.Object.FindAll<FrameController>().Count);

        // "Bram!" is ready
        int Heard(params string[] people)
        {
            // A second passes before each list, which keeps the sounds of two lists apart. The
            // count is read right after the message without another frame, so the sound has to be
            // played while the message is handled.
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
        // A confirm popup would mean that the same key press had also gone on to the room and
        // asked about leaving.
        Assert.Empty(session.Bed.Game.Root.FindAll<ConfirmPopup>());
    }

    [Fact]
    public void An_open_menu_goes_along_with_its_member()
    {
        session.Settle();
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        session.Bed.Run(0.5);
        Enter("Ada", "Bram", "Tib");
        room.ShowActionPanelAt(room.Object.FindAll<RoomSlot>()[1]);
        Enter("Bram", "Tib");
        // The menu was opened at the second slot. Without Ada the others move up, so Bram now has
        // the first slot and the menu has to stand there.
        Assert.Equal(room.Object.FindAll<RoomSlot>()[0].Box.WorldPosition, session.Bed.Game.Shown("_tfSettingPanel")!.Box!.WorldPosition);
        // Now Bram himself is gone. The menu has to close and not pass to Tib, who takes over the
        // first slot.
        Enter("Tib");
        Assert.False(session.Bed.Game.Shows("_tfSettingPanel"));

        void Enter(params string[] people)
        {
            room.HandleRoomUpdateMessage(new()
            {
                members = people.ToDictionary(static name => name, static name => new NewRoomDataMember { player_id = name, is_online = true, profile = new() { displayName = name } }),
            });
            session.Bed.Run(0.5);
        }
    }

    /// <summary>The refusal stands for as long as the list shows why, and no longer.</summary>
    [Fact]
    public void Who_is_back_after_a_break_isnt_told_to_be_missing()
    {
        session.Settle();
        var me = SessionBed.Admin.playerData.playerId!;
        // Makes the player the owner of the room by writing the private field, as no real room was
        // created that would have named one.
        typeof(PWFManager).GetField("_ownerId", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(GameInstaller.Instance.GetManager<PWFManager>(), me);
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        session.Bed.Run(0.5);
        Tell(isBack: false);
        session.Bed.Tap("_btnStartGame");
        session.Bed.Run(0.5);
        // Ben is offline, so the start is refused with a notice while his slot shows the reason.
        Assert.Equal((true, true), (session.Bed.Game.Shows("_offlineObj"), IsRefused()));
        // The same list again changes nothing, so the notice has to outlast it. Only Ben's return
        // takes it away, together with the offline mark.
        Tell(isBack: false);
        Assert.True(IsRefused());
        Tell(isBack: true);
        Assert.Equal((false, false), (session.Bed.Game.Shows("_offlineObj"), IsRefused()));

        // Compares with the localized text, so that other notices on the screen don't count as the
        // refusal.
        bool IsRefused() => session.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("pwf_player_not_ready")));

        void Tell(bool isBack) => room.HandleRoomUpdateMessage(new()
        {
            members = new() { [me] = Member(me, isOnline: true), ["ben"] = Member("ben", isBack) },
        });
    }

    /// <summary>The room hears of new clothes only when the line is there, and may tell of the old ones until then.</summary>
    [Fact]
    public void New_clothes_show_at_the_fire_before_the_room_knows_them()
    {
        session.Settle();
        var (me, wardrobe) = (SessionBed.Admin.playerData.playerId!, GameInstaller.Instance.GetManager<InventoryManager>());
        wardrobe.LoadDataInventory();
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        session.Bed.Run(0.5);
        // The room takes clothes as a dictionary, here with each id as both key and value. It is
        // filled once and keeps the old clothes after the hat is put on.
        var old = Utilities.ConvertSkinsCharacterToList(wardrobe.GetSkinCharacter(wardrobe.gender)).ToDictionary(static id => id);
        Tell();
        // The hat must fit the wardrobe's gender and not be worn yet, or the first check would
        // find it on the figure already.
        var hat = wardrobe.lsItemSkins.Find(skin => skin.item_type == TypeSkin.hat && skin.gender == wardrobe.gender && !old.ContainsKey(skin.item_id))!;
        Assert.Equal([false, false], Wearing());
        wardrobe.EquipSkin(hat);
        Assert.Equal([true, false], Wearing());
        // The room still reports the old clothes here, and the player's own figure has to keep the
        // hat all the same. Ben's figure stays without it.
        Tell();
        Assert.Equal([true, false], Wearing());

        void Tell() => room.HandleRoomUpdateMessage(new()
        {
            members = new() { [me] = Member(me, isOnline: true, old), ["ben"] = Member("ben", isOnline: true, old) },
        });

        // the first to come stands in the last place
        IEnumerable<bool> Wearing() => room.Object.Find<PartyFire>()!.Object.FindAll<CharacterPrefab>().Select(figure => figure.skin_character_!.IsSkinEquipped(hat)).Reverse();
    }

    /// <summary>
    /// Without clothes the skin of the profile stays null, which is enough for tests that look only
    /// at presence.
    /// </summary>
    private static NewRoomDataMember Member(string name, bool isOnline, Dictionary<string, string>? clothes = null) =>
        new() { player_id = name, is_online = isOnline, profile = new() { displayName = name, skin = clothes } };

    [Fact]
    public void A_friend_is_heard_while_the_chat_with_them_is_open()
    {
        session.Settle();
        var (unread, sounds) = (GameInstaller.Instance.GetManager<FriendChatManager>(), GameInstaller.Instance.GetManager<SoundManager>());
        // With this chat marked as the open one, a message from the same uid still plays a sound
        // but doesn't count as unread.
        unread.SetCurrentFriendChat("friend");
        var before = sounds.Played;
        unread.PostEvent(new ChatMessageSignal(new() { sender = new() { uid = "friend" }, data = new() { msg = "Are you there?" } }, RoomType.Friend));
        Assert.Equal(before + 1, sounds.Played);
        Assert.False(unread.IsHaveNewFriendMsg());
    }
}
