/*
 * Plays through friendship as the player meets it: searching, asking, answering, chatting, giving
 * and parting, with the marks and banners that go with it. News reaches FriendManager in three
 * ways: from the village service, whose Store or answers a test can change, as notifications sent
 * by Push, and as chat lines sent by Hear. Befriend and OpenTab settle the session themselves, so
 * a test that starts with one of them doesn't call Settle. Hear and LeaveFriend need a friend who
 * has been accepted before. As the client works on between frames, tests wait for a state with
 * Bed.Until or session.See before they check it.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Social;

public sealed class FriendTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    /// <summary>
    /// Looked up at each use instead of being kept in a field. It is static so that the static
    /// lambdas and helpers below can use it.
    /// </summary>
    private static FriendManager Friends => GameInstaller.Instance.GetManager<FriendManager>();

    public void Dispose() => session.Dispose();

    [Fact]
    public void Somebody_is_found_asked_and_becomes_a_friend()
    {
        OpenTab();
        Assert.True(Bed.Game.Shows("objNoData"));
        Bed.Tap("btnFindFriendTab");
        Bed.Tap("inputSearch");
        Bed.Type("miraquil");
        Bed.Tap("btnSearch");
        session.See("btnSendFriendRequest");
        Bed.Tap("btnSendFriendRequest");
        // Nothing is scripted here: the villager who was asked agrees by herself, and the client
        // learns of it later, hence the wait.
        Bed.Until(static () => Friends.LsAcceptedFriend.Count == 1, "the other has agreed");
        Assert.Equal("avatar_mira", Friends.LsAcceptedFriend[0].Info.Avatar);
        Bed.Until(() => !Bed.Game.Shows("txtDisplayName"), "there is nobody to ask any more");

        Bed.Tap("btnAcceptedFriendTab");
        Assert.Equal("Mira Quill", Bed.TextOf("txtDisplayName"));
        // The number of friends stands in colour before the limit of 300, and the markup is part
        // of the text that is compared.
        Assert.Equal("<color=#09FB0F>1</color>/300", Bed.TextOf("txtFriendsQuantity"));

        // a friend can be written to, and left

        // in a wide window the chat neither covers nor moves the tabs
        Bed.Game.Resize(1280, 800);
        Bed.Run(1);
        // The tab's place is taken before the chat opens and compared with the one afterwards, so
        // any shift of the layout fails the test.
        var tab = Bed.Game.Shown("clanTabBtn")!.Box!;
        var place = tab.ToScreen(default);
        Bed.Tap("btnChatWithFriend");
        Bed.Run(1);
        Assert.Equal(place, tab.ToScreen(default));
        // The point (0, Height) is the button's lower left corner. Its Y may be at most that of
        // the tab's origin, so the whole button ends above the tabs.
        var entry = Bed.Game.Shown("sendBtn")!.Box!;
        Assert.InRange(entry.ToScreen(new(0, entry.Height)).Y, 0, place.Y);

        // the friend takes another name
        Assert.Equal("Mira Quill", Bed.TextOf("friendNameTxt"));
        var service = session.Village.GetRequiredService<LocalService.Store>();
        // The name changes in the service alone. The client hears of it through ReadAnew, and the
        // chat that is already open has to take it over without being opened again.
        service.Run(() => service.Of<LocalService.Player>(Friends.LsAcceptedFriend[0].Info.FriendPlayFabId).DisplayName = "Mirabel");
        _ = Friends.ReadAnew();
        Bed.Until(() => Bed.TextOf("friendNameTxt") == "Mirabel", "the open chat shows it, too");

        // a click among the friends closes its menu
        Bed.Tap("btnEnableGroupBtnContainObj");
        Assert.True(Bed.Game.Shows("btnRemoveFriend"));
        // The text with the number of friends lies outside the chat, so this tap stands for a
        // click anywhere among the friends.
        Bed.Tap("txtFriendsQuantity");
        Assert.False(Bed.Game.Shows("btnRemoveFriend"));

        // nor does it cover the field for names
        Bed.Tap("btnFindFriendTab");
        Bed.Run(1);
        Assert.False(Bed.Game.Shows("sendBtn"));
        Bed.Tap("btnAcceptedFriendTab");
        // LeaveFriend works through the chat's menu, so the chat is opened again after the search
        // had hidden it. The window then turns tall, and the chat has to outlive that.
        Bed.Tap("btnChatWithFriend");
        Bed.Run(1);
        Bed.Game.Resize(1080, 1920);
        LeaveFriend();
        Bed.Until(() => Bed.Game.Shows("objNoData"), "the tab is empty again");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Somebody_found_who_asks_and_thinks_again_can_still_be_asked()
    {
        OpenTab();
        Bed.Tap("btnFindFriendTab");
        Bed.Tap("inputSearch");
        Bed.Type("miraquil");
        Bed.Tap("btnSearch");

        // the next search is begun before the answer is there
        Bed.Type("s");
        session.See("btnSendFriendRequest");
        // The late answer must not overwrite what was typed meanwhile: "miraquil" and the "s" are
        // both still in the field.
        Assert.Equal("miraquils", Bed.Game.Shown("inputSearch")!.Get<Field>()!.Value);
        var id = Friends.LsFriendSearch[0].Info.FriendPlayFabId;
        // The row that was found follows the tie between the two: it offers to ask, then to accept
        // once the other has asked, then to ask again when that request is withdrawn.
        Push("add_friend", id, "Mira Quill");
        session.See("btnAcceptFriendRequest");
        Assert.False(Bed.Game.Shows("btnSendFriendRequest"));
        Push("delete_friend", id, "Mira Quill");
        session.See("btnSendFriendRequest");
        Assert.False(Bed.Game.Shows("btnAcceptFriendRequest"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Who_asks_somebody_that_has_just_asked_reads_that_they_are_friends()
    {
        OpenTab();
        Bed.Tap("btnFindFriendTab");
        Bed.Tap("inputSearch");
        Bed.Type("miraquil");
        Bed.Tap("btnSearch");
        session.See("btnSendFriendRequest");
        var (store, me, other) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId, Friends.LsFriendSearch[0].Info.FriendPlayFabId);
        // Both books are changed in one step and without a notification. The client therefore
        // still offers to ask, while the service already holds a request from the other side.
        store.Run(() => (store.Of<FriendBook>(me).Ties[other], store.Of<FriendBook>(other).Ties[me]) = (new Tie("invitation", 0), new Tie("pending", 0)));
        Bed.Tap("btnSendFriendRequest");
        Bed.Until(() => session.Messages.Any(), "it is told");
        // The comparison is with the whole list, so a second message, such as one about a request
        // sent, would fail too.
        Assert.Equal([Utilities.GetLocalize("FRIENDS_NOW")], session.Messages);
    }

    [Fact]
    public void A_box_goes_to_the_chosen_friend_and_is_paid_then()
    {
        Befriend("miraquil");

        // newcomers can't give yet
        var service = session.Village.GetRequiredService<LocalService.Store>();
        // The level is raised in the service before the popup is opened, because the gift would be
        // refused to a newcomer.
        service.Run(() => service.Of<LocalService.Player>(SessionBed.Admin.playerData.playerId).LevelPoints = 10000);
        var popup = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<SendGiftPopup>(UtilityUI.canvasOverlayTf!);
        popup.Setup(GlobalData.Get<LotteryBox>()!.lsShopInGamePack!.Find(static pack => pack.uid == TypeLotteryBox.SmallBox)!);
        Bed.Run(0.5);
        Bed.Tap("nameFriendIp");
        // No friend has this name, so no row and no button to give may be left.
        Bed.Type("somebody else");
        Bed.Run(0.2);
        Assert.False(Bed.Game.Shows("btnSendGift"));
        // Setting Value replaces the text, where typing would add to it. The part "quill" is
        // enough to find "Mira Quill", whatever the case of its letters.
        popup.Object.Find<Field>()!.Value = "quill";
        Bed.Run(0.2);
        // The first button chooses the friend in the list, the second sends the box.
        Bed.Tap("btnSendGift");
        Bed.Tap("sendGiftBtn");
        Bed.Until(() => !Bed.Game.Shows("SendGiftPopup"), "the box is on its way");
        // The price is taken at the sending and not at the choice. The 5 gems are what is left,
        // and they may show only after the popup has closed.
        Bed.Until(static () => SessionBed.Admin.playerData.gem == 5, "it is paid");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void What_others_do_shows_at_once_and_is_answered_once()
    {
        OpenTab();
        Bed.Tap("btnFriendRequestTab");

        // the service knows nothing of these friends, so it isn't asked for them
        session.Script = static request => IsList(request) ? Answer.Refusal("400") : null;
        Push("add_friend", "P1", "Ida");
        Push("add_friend", "P2", "KILLER");
        Push("add_friend", SessionBed.Admin.playerData.playerId, "Myself");
        Push("something_else", "P3", "Nobody");
        // Four notifications came, but two count: a request from the player's own id and an
        // unknown code are both ignored.
        Assert.Equal("2", Bed.TextOf("_txtFriendRequestNotify"));
        Assert.True(HasMark());

        // a refusal by the service leaves the request where it was
        session.Script = static request => IsList(request) || request.Call.EndsWith("/pf/friend", StringComparison.Ordinal) ? Answer.Refusal("400") : null;
        Bed.Tap("btnAcceptFriendRequest");
        Bed.Until(() => Bed.Game.Shows("ConfirmPopup"), "the failure is told");
        Bed.Press(Key.Escape);
        // The loading sign has to be gone as well, or the next tap could meet a covered button.
        Bed.Until(() => !Bed.Game.Shows("ConfirmPopup") && !Bed.Game.Shows("objLoading") && Bed.Game.AtRest, "all is as before");
        Assert.Equal(2, Friends.LsFriendRequest.Count);

        // The list of friends is still refused, while the answer to a request now succeeds, so
        // what changes below comes from that answer and not from a new reading.
        session.Script = static request => IsList(request) ? Answer.Refusal("400") : request.Call.EndsWith("/pf/friend", StringComparison.Ordinal) ? Answer.Data("null") : null;
        // The latest request stands on top, so this accepts KILLER, and Ida is the one who moves
        // up.
        Bed.Tap("btnAcceptFriendRequest");
        Bed.Until(static () => Friends.LsAcceptedFriend.Count == 1, "one is a friend");
        // Ida's request is still open, so the mark may not vanish with the first answer.
        Assert.True(HasMark());
        Bed.Until(() => Bed.Game.Shows("txtDisplayName"), "the one who is left moves up");
        Assert.Equal("Ida", Bed.TextOf("txtDisplayName"));
        Bed.Tap("btnDenyFriendRequest");
        Bed.Until(static () => Friends.LsFriendRequest.Count == 0, "nobody waits any more");
        Assert.False(HasMark());

        // KILLER was the one accepted and Ida was denied, so after this nobody at all is left in
        // the list.
        Push("delete_friend", "P2", "KILLER");
        Assert.Empty(Friends.LsFriend);
        Assert.Empty(Bed.Failures);

        // Shared by the scripts above, which differ only in how they treat "/pf/friend".
        static bool IsList(ReceivedRequest request) => request.Call.EndsWith("Client/GetFriendsList", StringComparison.Ordinal);
    }

    [Fact]
    public void Friends_come_page_by_page_and_stand_by_closeness()
    {
        // Accepted friends are sorted by IntimatePoint, highest first: C has 9, D and A have 5
        // each. Among equals the later one stands first, so D comes before A. The tags
        // "invitation" and "pending" both count as requests, and there too E from the second page
        // precedes B from the first. The empty page ends the reading.
        string[] pages =
        [
            """{"Friends":[{"FriendPlayFabId":"A","Tags":["friend"],"IntimatePoint":5,"WeddingRingId":"ring_rose"},{"FriendPlayFabId":"B","Tags":["invitation"]}]}""",
            """{"Friends":[{"FriendPlayFabId":"C","Tags":["friend"],"IntimatePoint":9},{"FriendPlayFabId":"D","Tags":["friend"],"IntimatePoint":5},{"FriendPlayFabId":"E","Tags":["pending"]}]}""",
            """{"Friends":[]}""",
        ];
        var asked = 0;
        // Math.Min keeps giving the empty page if there are more than three calls, so the index
        // stays within the array. The count then shows whether the client stopped in time.
        session.Script = request => request.Call.EndsWith("GetFriendsListPaging", StringComparison.Ordinal) ? Answer.Data(pages[Math.Min(asked++, 2)]) : null;
        // The script has to be in place before Settle, since the list is read while the session
        // starts.
        session.Settle();
        Bed.Until(() => asked == 3, "the last page is known");
        Assert.Equal(["C", "D", "A"], Friends.LsAcceptedFriend.Select(static friend => friend.Info.FriendPlayFabId));
        Assert.Equal(["E", "B"], Friends.LsFriendRequest.Select(static friend => friend.Info.FriendPlayFabId));
        Assert.True(HasMark());

        // the next player of this machine begins with their own
        Friends.PostEvent(new LogoutSignal());
        // Logging out has to empty the list and take the mark with it, as both belong to the
        // player who leaves.
        Assert.Empty(Friends.LsFriend);
        Assert.False(HasMark());
        Assert.Empty(Bed.Failures);
    }

    /// <summary>The list of friends tells itself who has written, until the choice of a game and the party's room cover it.</summary>
    [Fact]
    public void What_a_friend_writes_slides_in_where_the_friends_are_out_of_sight()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Bed.Tap("friendTabBtn");
        Bed.Until(() => Bed.Game.AtRest, "the friends are at rest");
        Hear("Are you there?");
        Bed.Run(1);
        // The friends are in sight here, so a banner would tell what their list shows already.
        Assert.False(Bed.Game.Shows("NotificationBannerPopup"));
        Bed.Tap("btnPlayWithFriend");
        session.See("ChooseGameModePopup");
        Hear("Shall we play?");
        session.See("NotificationBannerPopup");

        // and leads to the chat, whatever has covered it
        Bed.Run(1);
        Bed.Game.Shown("_btnClick")!.Get<Button>()!.Click();
        session.See("ChatMessageWithFriendPopup");
        Bed.Run(1);
        // The chat must not only be there but also react: its menu has to open at a tap even
        // though another popup had covered the friends.
        Bed.Tap("btnEnableGroupBtnContainObj");
        session.See("btnRemoveFriend");
    }

    [Fact]
    public void What_stands_in_the_open_chat_isnt_marked_as_new()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(Friends.LsAcceptedFriend[0], null, null, null, null);
        Bed.Until(() => Bed.Game.AtRest, "the chat is open");
        var marks = GameInstaller.Instance.GetManager<GameManager>().redNotiDataCenter;
        // Becoming friends may have left a mark under the same key, so it is removed first. What
        // is found after the loop can then only come from the lines heard.
        marks.RemoveNotiData(RedDotNotificationKey.FRIEND_UPDATE);
        // The same words twice, so that a line equal to the one before is covered as well.
        foreach (var line in new[] { "Ha!", "Ha!" })
        {
            Hear(line);
            Bed.Run(1);
        }

        Assert.Null(marks.GetNotiData(RedDotNotificationKey.FRIEND_UPDATE));
    }

    [Fact]
    public void A_friend_can_be_left_from_the_chat_that_a_banner_opens()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Hear("Are you there?");
        session.See("NotificationBannerPopup");
        Bed.Run(1);
        Bed.Game.Shown("_btnClick")!.Get<Button>()!.Click();
        // The friends' tab was never opened in this test, so leaving has to work without it.
        LeaveFriend();
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_banner_leads_to_the_chat_from_a_room_too()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        var room = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayWithFriendRoomPopup>(UtilityUI.LowPopupContainerTf!);
        Bed.Run(1);
        Hear("Are you there?");
        session.See("NotificationBannerPopup");
        Bed.Run(1);
        Bed.Game.Shown("_btnClick")!.Get<Button>()!.Click();
        session.See("ChatMessageWithFriendPopup");
        // The chat opens over the room. Closing the room to make way for it would take the player
        // out of the party.
        Assert.True(room.IsOpen());
    }

    [Fact]
    public void Return_invites_who_was_chosen_but_not_while_the_player_still_searches()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        var invited = 0;
        // The callback only counts, so the test sees how often an invitation would go out without
        // sending one.
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<InviteFriendPWFPopup>(UtilityUI.LowPopupContainerTf!).Init((_, _) => invited++, new());
        Bed.Tap("_addInviteFriend");
        Bed.Tap("_ifSearch");
        Bed.Type("bo");
        // The search field has the focus after typing, so the first Return ends the search and
        // invites nobody (0). The second invites the chosen friend (1), although "bo" doesn't
        // occur in her name.
        foreach (var expected in (int[])[0, 1])
        {
            Bed.Press(Key.Return);
            Assert.Equal(expected, invited);
        }
    }

    [Fact]
    public void What_the_open_chat_shows_doesnt_slide_in_over_it()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Hear("Are you there?");
        // Two lines come before the first banner is clicked. The second one still waits its turn
        // then, and the chat that opens shows it already, so its banner must be dropped.
        Hear("Shall we play?");
        session.See("NotificationBannerPopup");
        Bed.Run(1);
        Bed.Game.Shown("_btnClick")!.Get<Button>()!.Click();
        session.See("ChatMessageWithFriendPopup");
        Bed.Run(1);
        Assert.False(Bed.Game.Shows("_goNoti"));
    }

    /// <summary>
    /// Gives the line straight to FriendManager as if the first accepted friend had written it,
    /// without the chat service. Befriend has to come before, or there is no first friend.
    /// </summary>
    private static void Hear(string line)
    {
        var friend = Friends.LsAcceptedFriend[0].Info;
        Friends.PostEvent(new ChatMessageSignal(new() { sender = new() { uid = friend.FriendPlayFabId, displayName = friend.TitleDisplayName }, data = new() { msg = line } }, RoomType.Friend));
    }

    [Fact]
    public void The_mark_leads_to_what_a_friend_has_written_and_stays_until_it_is_read()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Bed.Tap("friendTabBtn");
        // The tab is left on the search, so that coming back later doesn't open the list of
        // friends and the number beside it can be checked.
        Bed.Tap("btnFindFriendTab");
        Bed.Tap("homeTabBtn");
        var (chat, friend) = (GameInstaller.Instance.GetManager<ChatController>(), Friends.LsAcceptedFriend[0].Info.FriendPlayFabId);
        // A line can't be sent before the chats are connected. This test uses the real way through
        // ChatController, unlike those with Hear, and the friend's answer is what makes the mark.
        Bed.Until(chat.IsConnectSuccess, "the chats are connected");
        chat.SendChatMessage("Are you awake?", friend, RoomType.Friend, "", "", null);
        Bed.Until(() => GameInstaller.Instance.GetManager<FriendChatManager>().GetFriendNewMsg(friend) != "" && Bed.Game.AtRest, "the friend answers");
        Bed.Tap("friendTabBtn");
        Bed.Until(() => Bed.Game.AtRest, "the search is at rest");
        Assert.Equal("1", Bed.TextOf("_txtAcceptedFriendNotify"));
        Assert.True(IsMarked());
        Bed.Tap("btnAcceptedFriendTab");
        // Seeing the list isn't reading: the mark has to stay until the chat itself is opened.
        Assert.True(IsMarked());
        Bed.Tap("btnChatWithFriend");
        session.See("ChatMessageWithFriendPopup");
        Bed.Until(() => !IsMarked() && !Bed.Game.Shows("_txtAcceptedFriendNotify"), "it is read");

        // Looks at the mark within the title of the friends' tab, so it can be used only while
        // that title is shown.
        bool IsMarked() => Bed.Game.Shown("_titleFriendObj")!.Find<RedNotiView>()!.Object.Named("_redNotiObject")!.Active;
    }

    [Fact]
    public void Nobody_has_to_read_what_a_former_friend_has_written()
    {
        Befriend("miraquil");
        var friend = Friends.LsAcceptedFriend[0].Info.FriendPlayFabId;
        // The line is posted by hand, since the sender has no display name here and the id alone
        // has to be enough to find the friend.
        Friends.PostEvent(new ChatMessageSignal(new() { sender = new() { uid = friend }, data = new() { msg = "Farewell!" } }, RoomType.Friend));
        Bed.Tap("friendTabBtn");
        session.See("_goNotify");

        // a request that is answered meanwhile changes nothing
        session.Script = static request => request.Call.EndsWith("/pf/friend", StringComparison.Ordinal) ? Answer.Data("null") : null;
        Push("add_friend", "P1", "Ida");
        Friends.DenyFriendRequest("P1");
        Bed.Until(static () => Friends.LsFriendRequest.Count == 0, "it is answered");
        // The request from P1 and its denial touch the same mark, which has to stay because the
        // friend's line is still unread.
        Assert.True(HasMark());
        // With the friendship ends the way to the chat, so the unread line must not keep the mark
        // alive.
        Push("delete_friend", friend, "Mira Quill");
        Bed.Until(static () => !HasMark(), "nothing is left to read");
    }

    [Fact]
    public void A_row_shows_what_is_said_in_the_open_chat_also_after_a_break()
    {
        Befriend("miraquil");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Bed.Tap("friendTabBtn");
        Bed.Tap("btnChatWithFriend");
        session.See("ChatMessageWithFriendPopup");

        // all rows are made anew
        Friends.PostEvent(new ChatControllerReconnect());
        Bed.Run(1);
        // Typed without a tap, so the chat's field must have kept the focus while the rows were
        // made anew.
        Bed.Type("Soup?");
        Bed.Press(Key.Return);
        // The row was built after the chat had been opened, so this shows that the chat reaches
        // the new row and not the one it was opened from.
        Bed.Until(() => Bed.TextOf("_txtLastestMessage") == "You: Soup?", "the row shows it");

        // the chat ends with the friendship; friends again, they go on where they were
        Friends.RemoveFriend(Friends.LsAcceptedFriend[0].Info.FriendPlayFabId);
        Bed.Until(() => !Bed.Game.Shows("sendBtn"), "the chat is closed");
        Bed.Tap("btnFindFriendTab");
        // There is no tap on the field this time: opening the search has to give it the focus.
        Bed.Type("miraquil");
        Bed.Tap("btnSearch");
        session.See("btnSendFriendRequest");
        Bed.Tap("btnSendFriendRequest");
        Bed.Until(static () => Friends.LsAcceptedFriend.Count == 1, "they are friends again");
        Bed.Tap("btnAcceptedFriendTab");
        Assert.Equal("You: Soup?", Bed.TextOf("_txtLastestMessage"));
    }

    [Fact]
    public void A_page_of_friends_that_comes_late_doubles_nobody()
    {
        Befriend("miraquil");
        // The friend is already in the list from Befriend, and this reading brings her a second
        // time. She has to be recognised, so that one entry remains.
        var reading = Friends.GetFriendDataFromServer();
        Bed.Until(() => reading.IsCompleted, "the page is there");
        Assert.True(reading.Result);
        Assert.Single(Friends.LsFriend);
    }

    [Fact]
    public void Every_gift_is_told_by_itself_three_at_a_time()
    {
        session.Settle();
        var gift = PlayerAttractiveGiftUtility.Catalogue.Keys.First(static id => !PlayerAttractiveGiftUtility.IsPremiumGift(id));
        // The names have to differ, because the collecting below counts a name once. With two
        // alike it would never reach 12.
        var givers = Enumerable.Range(0, 12).Select(static number => $"Stranger {number}").ToList();
        foreach (var giver in givers)
            Friends.PostEvent(new PushNotification { dictData = new() { [NotificationKey.Code] = NotificationKey.ReceiveAttractiveGift, [NotificationKey.From] = giver, [NotificationKey.AdditionalData] = $$"""{"gift_id":"{{gift}}","quantity":1}""" } });
        var told = new List<string>();
        // The condition also gathers what it sees. At each look it checks that at most three
        // notices are up and adds the names not met before, until all 12 have been seen.
        Bed.Until(() =>
        {
            // neither a popup nor the party's room hides them
            var shown = UtilityUI.canvasOverlayTf!.Object.FindAll<AttractiveGiftReceiveNoticeViewController>().ConvertAll(static notice => notice.Object.Named("_txtGifterName")!.Get<Engine.Text>()!.Value);
            Assert.InRange(shown.Count, 0, 3);
            told.AddRange(shown.Except(told));
            return told.Count == givers.Count;
        }, "all are told");
        // The order counts too: gifts are told as they came. The invisible word joiners around a
        // name are trimmed off before comparing.
        Assert.Equal(givers, told.Select(static name => name.Trim('\u2060')));
    }

    [Fact]
    public void Who_was_asked_in_a_match_is_not_asked_again()
    {
        session.Settle();

        // villagers answer at once
        const string other = "0123456789ABCDEF";
        var store = session.Village.GetRequiredService<Store>();
        // This player is made by hand and so doesn't agree by itself, which leaves the request
        // open. It gets a name and is marked complete within one Run.
        store.Run(() => (store.Of<Player>(other).DisplayName, store.Of<Player>(other).IsComplete) = ("Ben", true));
        GameInstaller.Instance.GetManager<GameManager>().SetCurrentScene(ScreenGame.InGame);
        Assert.True(Friends.CanAsk(other));
        var asking = FriendRequest.Send(other);
        Bed.Until(() => asking.IsCompleted, "he was asked");
        // Send doesn't go through the Friends property, so this shows that FriendManager learns of
        // a request made elsewhere, and during a match.
        Assert.False(Friends.CanAsk(other));
    }

    [Fact]
    public void A_gift_that_came_while_the_player_was_away_is_told_at_home()
    {
        session.Settle();
        var store = session.Village.GetRequiredService<Store>();
        // The notice is JSON, and its additional data is JSON again inside a string, hence the
        // escaped quotes. In this raw string double braces insert a constant, while single braces
        // and backslashes stay as they are.
        store.Run(() => store.Of<WaitingNotices>(SessionBed.Admin.playerData.playerId).Texts.Add(
            $$"""{"{{Constant.PUSH_NOTIFICATION_ID_KEY}}":"rose","{{NotificationKey.Code}}":"{{NotificationKey.ReceiveAttractiveGift}}","{{NotificationKey.AdditionalData}}":"{\"gift_id\":\"gift_1\",\"quantity\":1}"}"""));
        // Begin comes after the notice is stored, so the player finds it waiting at the start.
        session.Begin().See("Menu");
        session.See("AttractiveGiftReceiveNoticeView");

        // whoever looks elsewhere at first can still read it
        Bed.Run(4.5);
        Assert.True(session.Game.Shows("AttractiveGiftReceiveNoticeView"));
    }

    // everybody in the village says yes
    private void Befriend(string username)
    {
        session.Settle();
        Friends.SearchFriend(username);
        // The name has to match exactly one person, otherwise this wait never ends well and the
        // first entry could be somebody else.
        Bed.Until(static () => Friends.LsFriendSearch.Count == 1, "somebody is found");
        Friends.SendFriendRequest(Friends.LsFriendSearch[0]);
        // Waits for exactly one friend, so this helper serves for the first friend of a session
        // and not for a second.
        Bed.Until(static () => Friends.LsAcceptedFriend.Count == 1, "the other has agreed");
    }

    // by the chat's menu
    private void LeaveFriend()
    {
        // The chat has to be open or about to open; the caller sees to that by a button or a
        // banner.
        session.See("ChatMessageWithFriendPopup");
        Bed.Tap("btnEnableGroupBtnContainObj");
        Bed.Tap("btnRemoveFriend");
        session.See("ConfirmPopup");
        Bed.Tap("okBtn");
        // LsFriend holds requests as well as friends, so this succeeds only if the one who is left
        // was the last entry of either kind.
        Bed.Until(static () => Friends.LsFriend.Count == 0, "they are strangers");
    }

    /// <summary>
    /// No entry under this key means no mark. Open requests and unread lines both set it, so it
    /// goes only when neither is left.
    /// </summary>
    private static bool HasMark() => GameInstaller.Instance.GetManager<GameManager>().redNotiDataCenter.GetNotiData("friend_update") is not null;

    /// <summary>
    /// Hands a notification straight to FriendManager. The service knows nothing of it, so a test
    /// that goes on to answer a made-up player has to script the service's reply.
    /// </summary>
    private static void Push(string code, string from, string name) =>
        Friends.PostEvent(new PushNotification { dictData = new() { ["Code"] = code, ["From"] = from, ["DisplayName"] = name } });

    private void OpenTab()
    {
        session.Settle();
        // Home has to be at rest before the tap, and the tab gets a moment to come in before the
        // caller looks at it.
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Bed.Tap("friendTabBtn");
        Bed.Run(1);
    }
}
