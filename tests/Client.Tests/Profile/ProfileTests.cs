/*
 * Tests the player's profile and what hangs on it: medals, frames, gifts, friendship, nickname and
 * picture. A few tests call a pure calculation with a table of cases; the others run the game
 * against a local service through SessionBed or MatchBed. Those tap or click objects found by name
 * or type, then wait with Until, because answers arrive some frames later. Several also write
 * straight into the service's store to bring about what another player would do. The flows end by
 * checking that the bed has noted no failures.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Match;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;
using SkiaSharp;

namespace Duskhollow.Client.Tests.Profile;

public sealed class ProfileTests
{
    /// <summary>
    /// A star takes 30 wins and a medal three stars. 89 wins are two full steps, so bronze with its
    /// third star, and the next comes at 90; 269 are eight full steps, so gold with three. Diamond
    /// is the last medal: 1000 wins stay at three stars, and the next star stays at 330, although
    /// that is long passed.
    /// </summary>
    [Theory]
    [InlineData(0, AchievementType.bronze, 1, 30)]
    [InlineData(89, AchievementType.bronze, 3, 90)]
    [InlineData(90, AchievementType.silver, 1, 120)]
    [InlineData(269, AchievementType.gold, 3, 270)]
    [InlineData(270, AchievementType.diamond, 1, 300)]
    [InlineData(1000, AchievementType.diamond, 3, 330)]
    public void Wins_earn_medals_and_stars(int wins, AchievementType medal, int stars, int next)
    {
        var role = new AchievementDetail("seer", wins);
        Assert.Equal((medal, stars, next), (role.Medal, role.Stars, role.NextStar));
    }

    [Fact]
    public void Players_can_be_looked_at_at_home_and_in_a_match()
    {
        using var match = new MatchBed(stage: 5);
        SessionBed.SkipFirstSteps();
        // The cover has to be gone as well, or the tap on the player's button could land on it.
        match.Bed.Until(() => match.Game.AtRest && !match.Game.Shows("Cover"), "home is at rest");
        match.Bed.Tap("_infoPlayerBtn");
        match.Bed.Until(() => match.Game.Shows("rtContent"), "the own profile shows");
        Assert.Equal("Rowan of the mill", match.Bed.TextOf("_txtPlayerName"));
        Assert.False(match.Game.Shows("_btnAddFriend"));

        // a match may end without the player, while he looks at himself
        SessionBed.Admin.playerData.trophy = 77;
        // The data is changed in place, so the open profile learns of it by this event. The text
        // is read right after it, with no frame run in between.
        SessionBed.Admin.PostEvent(SessionBed.Admin.playerData);
        Assert.Equal("77", match.Bed.TextOf("_txtPlayerTrophy"));

        // the medal of a role leads to the wins one by one, and the way back
        var wins = match.Game.Find<PlayerAchievementInfoView>(inactive: true)!;
        // Both views get achievements made up here, so the test doesn't depend on what the player
        // has really won.
        wins.SetData([new("seer", 100), new("witch", 3)]);
        match.Game.Find<AchievementDetailViewController>(inactive: true)!.achievements = [new("seer", 100)];
        match.Bed.Run(0.2);
        // The button and the Escape key must both lead back. The second round also shows that the
        // first left the list in a state from which the wins can be opened again.
        foreach (var goBack in (Action[])[() => match.Bed.Tap("hideDetailAchievementBtn"), () => match.Bed.Press(Engine.Key.Escape)])
        {
            wins.Object.Find<AchievementItem>()!.Object.Get<Engine.Button>()!.Click();
            match.Bed.Until(() => match.Game.Shows("roleNameTxt"), "the wins show");
            Assert.Equal("Seer", match.Bed.TextOf("roleNameTxt"));
            goBack();
            match.Bed.Run(0.5);
        }

        // frames move: those in the fold aren't there before it opens
        var frames = match.Game.Find<PlayerFrameShowcaseView>(inactive: true)!;
        // Seven frames are handed over, two more than the five expected while the fold is closed.
        frames.SetData(Enumerable.Range(1, 7).Select(static number => $"frame_00{number}"), static () => { });
        match.Bed.Until(() => Frames() == 5, "a line of frames shows");
        // Until stops as soon as five are there. The extra half second gives a sixth the time to
        // appear, which the second count would then catch.
        match.Bed.Run(0.5);
        Assert.Equal(5, Frames());
        frames.Object.Named("btnShowAll")!.Get<Engine.Button>()!.Click();
        // Once unfolded, there must be as many frame controllers as frame items, whatever their
        // number.
        match.Bed.Until(() => Frames() == frames.Object.FindAll<FrameItem>().Count, "all frames show");
        match.Bed.Press(Engine.Key.Escape);
        match.Bed.Until(() => !match.Game.Shows("ViewInfoPlayerPopup"), "the profile has closed");

        // Inactive ones are counted too, so a frame that was made early and merely hidden would be
        // noticed.
        int Frames() => frames.Object.FindAll<FrameController>(inactive: true).Count;

        match.Enter();
        match.UntilStage(TimeSystem.Stage.RolePick);
        // Anybody but the player himself will do, since his own profile has no button to add a
        // friend.
        var other = match.Match.matchingData.lsParticipants.First(static player => player.displayName != "Rowan of the mill");
        var everybody = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayersInGamePopup>(GameWorld.Instance.Box);
        everybody.InitData(match.Match.matchingData.lsParticipants);
        // The rows are taken to stand in the order of the participants, so the index in that list
        // picks the row of the same player.
        everybody.Object.FindAll<ItemPlayerOnline>()[match.Match.matchingData.lsParticipants.IndexOf(other)].Object.Named("btn_viewInfo")!.Get<Engine.Button>()!.Click();
        // Waiting for the friend button as well makes sure that this is another player's profile,
        // as the own one was shown above to lack it.
        match.Bed.Until(() => match.Game.Shows("_txtPlayerName") && match.Game.Shows("_btnAddFriend"), "the other's profile shows");
        Assert.Equal(other.displayName, match.Bed.TextOf("_txtPlayerName"));
        match.Bed.Tap("_btnAddFriend");
        match.Bed.Until(() => match.Game.Shows("NoticePopup"), "the request is sent");

        // what a profile opens lies over it
        match.Bed.Tap("_btnSendAttractiveGift");
        match.Bed.Tap("_toggleAnonymous");
        var refusal = Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_ANONYMOUS_NOT_ALLOW");
        // The notice about the friend request may still be open, so all notices are searched for
        // the one with this text.
        match.Bed.Until(() => match.Game.Root.FindAll<NoticePopup>().Exists(notice => notice.Says(refusal)), "no gift is secret in a match");
        Assert.Empty(match.Bed.Failures);
    }

    [Fact]
    public void A_gift_shows_at_once_and_brings_friends_closer()
    {
        using var session = new SessionBed();
        var bed = session.Bed;
        session.Settle();
        session.Grow(5);
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        friends.SearchFriend("miraquil");
        bed.Until(() => friends.LsFriendSearch.Count == 1, "she is found");
        var id = friends.LsFriendSearch[0].Info.FriendPlayFabId;
        ViewInfoPlayerPopup.Open(id);
        bed.Until(() => bed.Game.Shows("rtContent"), "her profile shows");
        bed.Tap("_btnAddFriend");
        bed.Until(() => friends.LsAcceptedFriend.Count == 1, "she is a friend");

        // The number she starts with isn't fixed here, so it is kept and later compared with
        // itself plus one.
        var earlier = int.Parse(bed.TextOf("_txtNbGiftReceived"), CultureInfo.InvariantCulture);
        var service = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService;
        // Her collection is fetched before the gift is sent and kept until the end, where it is
        // set against a second answer from the service.
        var known = service.GetOtherAttractiveGiftCollection(id);
        bed.Until(() => known.IsCompleted, "her gifts are known");
        bed.Tap("_btnSendAttractiveGift");
        bed.Until(() => bed.Game.Shows("SendAttractiveGiftPopup") && bed.Game.AtRest, "the gifts show");
        // The fourth cell is the cake, which the collection knows as gift_4; Cakes counts that
        // one. Another order of the cells would break the last comparison with the service.
        bed.Game.Root.FindAll<SendGiftCellViewController>()[3].Object.Get<Engine.Button>()!.Click();
        bed.Run(0.2);
        bed.Tap("_btnSendGift");
        bed.Until(() => friends.LsAcceptedFriend[0].Info.IntimatePoint == 5, "they are closer");
        bed.Until(() => !bed.Game.Shows("SendAttractiveGiftPopup"), "the gifts are gone");
        // No waiting here: by the time the popup has gone, the profile below must already show one
        // more, without being opened anew.
        Assert.Equal(earlier + 1, int.Parse(bed.TextOf("_txtNbGiftReceived"), CultureInfo.InvariantCulture));

        // who wants to propose reads how much is missing
        var proposal = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<SendProposalPopup>(Constant.PATH_SEND_PROPOSAL_POPUP, UtilityUI.LowPopupContainerTf!);
        proposal.SetData(new(), null);
        bed.Until(() => bed.Game.Shows("txtCloseness"), "nobody is close enough");
        // The text sets the 5 points that the cake has just brought against the 300 that are
        // needed, and names the one friend there is.
        Assert.Equal($"To propose you need 300 friendship. You and {friends.LsAcceptedFriend[0].Info.TitleDisplayName} have 5. Gifts bring more.", bed.TextOf("txtCloseness"));
        proposal.Hide();
        bed.Until(() => !bed.Game.Shows("txtCloseness"), "the ring is put away");

        // some of the price may come back
        Assert.InRange(SessionBed.Admin.playerData.gem, 45, 49);

        // the service has counted the same
        bed.Tap("_btnOpenAttractiveGiftPopup");
        bed.Until(() => bed.Game.Shows("_txtGiftQuantity"), "the cake is in her collection");
        // A second request, as the first answer dates from before the gift. The cakes in it must
        // be exactly one more.
        var kept = service.GetOtherAttractiveGiftCollection(id);
        bed.Until(() => kept.IsCompleted, "the service has answered");
        Assert.Equal(Cakes(known.Result!) + 1, Cakes(kept.Result!));

        // what can't be bought tells where it can be won
        var choice = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        bed.Until(() => bed.Game.AtRest, "the gifts show again");
        // A gift with an event id is chosen in advance, so the send button has to open the event's
        // popup instead of sending.
        choice.SetData(id, "", PlayerAttractiveGiftUtility.Catalogue.Values.First(static gift => gift.eventId != "").giftId, SendAttractiveGiftTargetType.Player, true, null);
        bed.Tap("_btnSendGift");
        session.See("AttractiveGiftEventInfoPopup");
        // The same range as before: the attempt must not have taken a price that leads out of it.
        Assert.InRange(SessionBed.Admin.playerData.gem, 45, 49);
        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void A_nickname_is_chosen_once_and_nobody_sends_gifts_or_reports_to_himself()
    {
        using var session = new SessionBed();
        var bed = session.Bed;
        session.Settle();
        bed.Until(() => bed.Game.AtRest, "home is at rest");
        bed.Tap("_infoPlayerBtn");
        bed.Until(() => bed.Game.Shows("_btnChangeNickname") && bed.Game.AtRest, "the own profile shows");
        bed.Tap("_btnChangeNickname");
        session.See("ChangeNicknamePopup");
        bed.Until(() => bed.Game.AtRest, "the field is ready");
        // The text is typed without tapping the field, so the popup must have given it the focus
        // by itself.
        bed.Type("owlet");
        // The profile below has a button of the same name, so the search is limited to the popup.
        bed.Game.Find<ChangeNicknamePopup>()!.Object.Named("_btnChangeNickname")!.Get<Engine.Button>()!.Click();
        bed.Until(() => !bed.Game.Shows("ChangeNicknamePopup"), "it is chosen");
        Assert.Contains("owlet", bed.TextOf("_txtPlayerNickname"), StringComparison.Ordinal);
        bed.Until(() => bed.Game.AtRest, "the own profile shows again");
        // The first refusal depends on the nickname chosen just above; the other two come from the
        // profile being the player's own. The key of the message doubles as the text shown when a
        // wait runs out.
        foreach (var (button, refusal) in new[] { ("_btnChangeNickname", "already_change_nickname_notice"), ("_btnSendAttractiveGift", "ATTRACTIVE_SEND_GIFT_CANNOT_SEND_TO_SELF"), ("_btnReportProfile", "CANNOT_REPORT_SELF") })
        {
            bed.Tap(button);
            bed.Until(() => session.Messages.Contains(Utilities.GetLocalize(refusal)), refusal);
        }

        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void A_gift_that_comes_while_the_player_looks_at_himself_is_counted()
    {
        using var session = new SessionBed();
        session.Settle();
        var (store, me) = (session.Village.GetRequiredService<LocalService.Store>(), SessionBed.Admin.playerData.playerId);
        ViewInfoPlayerPopup.Open(me);
        session.Bed.Until(() => session.Game.Shows("_txtNbGiftReceived"), "the own profile shows");
        // The gift goes straight into the store, as if somebody else had sent it, while the
        // profile is already open. Wait holds the test until it has been put there.
        Task.Run(() => store.Run(() => store.Of<LocalService.GiftShelf>(me).Put(new LocalService.GiftNote("", "gift_1", 2, DateTimeOffset.UtcNow), 2))).Wait();
        // One kind of gift came twice, so 2 were received but 1 kind is unlocked. Both texts are
        // compared as a pair and must be right at the same moment.
        session.Bed.Until(() => (session.Bed.TextOf("_txtNbGiftReceived"), session.Bed.TextOf("_txtNbGiftUnlock")) == ("2", "1"), "it is counted");
        Assert.Empty(session.Bed.Failures);
    }

    [Fact]
    public void Who_gives_in_secret_wears_a_mask_wherever_givers_show()
    {
        using var session = new SessionBed();
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        var me = SessionBed.Admin.playerData;
        Task.Run(() => store.Run(() => store.Of<LocalService.GiftShelf>(me.playerId).Put(new LocalService.GiftNote("", "gift_1", 2, DateTimeOffset.UtcNow), 2))).Wait();
        // The gift was put in with a quantity of 2, yet makes one entry, since entries go by kind.
        // The popup is opened after that, because it is handed this collection.
        session.Bed.Until(static () => GlobalData.Get<PlayerAttractiveGiftCollection>()?.lsGift.Count == 1, "the gift is here");
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayerAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!).SetData(me, me.attractiveGiftData, GlobalData.Get<PlayerAttractiveGiftCollection>()!, true);
        session.See("_btnViewGiftInfo").Get<Engine.Button>()!.Click();
        session.See("PlayerAttractiveGiftDetailPopup");
        Assert.Equal([Constant.AVATAR_INCOGNITO, Constant.AVATAR_INCOGNITO], new[] { Face<AttractiveGiftCellViewController>(), Face<PlayerAttractiveGiftDetailPopup>() });

        // The cell in the list and the detail popup both have an image of this name, so it is
        // looked up below the component that is asked for.
        string? Face<T>()
            where T : Component => session.Game.Root.Find<T>()!.Object.Named("_imgTopGifterAvatar")!.Get<Engine.Image>()!.Sprite;
    }

    [Fact]
    public void Who_gives_in_secret_reads_no_name_stays_where_he_is_and_a_full_level_isnt_the_highest()
    {
        using var session = new SessionBed();
        var bed = session.Bed;
        session.Settle();
        session.Grow(5);
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        friends.SearchFriend("miraquil");
        bed.Until(() => friends.LsFriendSearch.Count == 1, "she is found");
        var popup = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayerAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        // The popup gets her id and otherwise empty data, so the level and the givers checked
        // below can't come from what was handed in here.
        popup.SetData(new() { playerId = friends.LsFriendSearch[0].Info.FriendPlayFabId }, new(), new(), isMine: false);
        bed.Until(() => bed.Game.AtRest, "her gifts show");
        var list = popup.Object.Find<GiftCollectionViewController>()!.Object.Get<List>()!;
        // The list is moved away from its top so that a jump back after the gift would show.
        list.ScrollPosition = 300;
        bed.Tap("_btnSendGift");
        bed.Until(() => bed.Game.Shows("SendAttractiveGiftPopup") && bed.Game.AtRest, "the gifts to send show");
        // The cell is found by its text instead of its place, because a gift of another size
        // wouldn't fill the level exactly.
        bed.Game.Root.FindAll<SendGiftCellViewController>().Find(static cell => cell.Object.FindAll<Text>().Exists(static text => text.Value == "50"))!.Object.Get<Engine.Button>()!.Click();
        bed.Tap("_toggleAnonymous");
        // The popup with her gifts has a send button of the same name, used a few steps earlier;
        // this one must be that of the upper popup.
        bed.Game.Find<SendAttractiveGiftPopup>()!.Object.Named("_btnSendGift")!.Get<Engine.Button>()!.Click();
        bed.Until(() => bed.TextOf("_txtPlayerLevelExp") == "50/50", "it has arrived");
        // 50 of 50 still belongs to the lower level and the next begins at 51, so one point is
        // missing. The same border is tested below with 100 and 101.
        Assert.Equal("Points to the next level: 1", bed.TextOf("_txtPlayerLevelProgress"));
        bed.Until(() => bed.Game.AtRest, "her gifts show again");
        // The refreshed list may shift a little, but must stay within 100 of where it was left.
        Assert.InRange(list.ScrollPosition, 200, 400);
        bed.Tap("_btnGifterHistoryTab");
        bed.Until(() => bed.Game.Shows("_txtGifterName"), "the latest gifts show");
        Assert.Equal("Anonymous", bed.TextOf("_txtGifterName"));
        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void A_friendship_that_ends_in_the_chat_has_ended_in_the_profile_below()
    {
        using var session = new SessionBed();
        var bed = session.Bed;
        session.Settle();
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        friends.SearchFriend("miraquil");
        bed.Until(() => friends.LsFriendSearch.Count == 1, "she is found");
        var her = friends.LsFriendSearch[0].Info.FriendPlayFabId;
        // The request is sent through the manager, without the profile, which is opened once the
        // friendship exists and so starts out with the message button.
        friends.SendFriendRequest(friends.LsFriendSearch[0]);
        bed.Until(() => friends.LsAcceptedFriend.Count == 1, "she is a friend");
        ViewInfoPlayerPopup.Open(her);
        bed.Until(() => bed.Game.Shows("_btnMessageFriend") && bed.Game.AtRest, "her profile shows");
        bed.Tap("_btnMessageFriend");
        bed.Until(() => bed.Game.Shows("btnEnableGroupBtnContainObj") && bed.Game.AtRest, "the chat shows");
        bed.Tap("btnEnableGroupBtnContainObj");
        bed.Run(0.3);
        bed.Tap("btnRemoveFriend");
        bed.Until(() => bed.Game.Shows("ConfirmPopup") && bed.Game.AtRest, "it is asked");
        bed.Tap("okBtn");
        // The profile was open beneath the chat all the time and isn't opened again, so it has to
        // swap its buttons by itself.
        bed.Until(() => bed.Game.Shows("_btnAddFriend"), "she could be asked again");
        Assert.False(bed.Game.Shows("_btnMessageFriend"));
        Assert.Empty(bed.Failures);
    }

    /// <summary>
    /// No entry for the cake counts as 0, so the comparison also holds when the gift is her first.
    /// </summary>
    private static int Cakes(PlayerAttractiveGiftCollection gifts) => gifts.lsGift.Find(static gift => gift.giftId == "gift_4")?.quantity ?? 0;

    [Fact]
    public void An_own_picture_is_cut_paid_and_shown()
    {
        var folder = Directory.CreateTempSubdirectory();
        try
        {
            // The picture is 900 by 400 and so far from square, which gives the cropping something
            // to cut.
            using (var wide = SKImage.Create(new SKImageInfo(900, 400)))
                File.WriteAllBytes(Path.Combine(folder.CreateSubdirectory("mine").FullName, "me.png"), wide.Encode().ToArray());
            // With this folder beside the picture, "mine" holds two entries, the number that is
            // waited for after the double click.
            folder.CreateSubdirectory("mine/older");
            using var session = new SessionBed();
            var bed = session.Bed;
            session.Settle();
            Platform.Current.Pictures = new PictureFiles { Start = folder.FullName };
            var player = SessionBed.Admin.playerData;
            var store = session.Village.GetRequiredService<LocalService.Store>();
            store.Run(() => store.Of<LocalService.Purse>(player.playerId).Earn("GM", 50));
            // The purse in the service and the player's data in the game are raised by the same
            // 50, so that both sides agree before the price is taken.
            player.gem += 50;

            bed.Until(() => bed.Game.AtRest, "home is at rest");
            bed.Tap("_infoPlayerBtn");
            session.See("rtContent");
            bed.Tap("_btnChangeAvatar");
            session.See("ChangeAvatarPopup");

            // without a picture, the empty place leads nowhere but to the files
            bed.Until(() => bed.Game.AtRest && bed.Game.Root.Find<AvatarRowView>()?.Object.Find<AvatarChoiceView>() is not null, "the pictures show and are at rest");
            bed.Game.Root.Find<AvatarRowView>()!.Object.Find<AvatarChoiceView>()!.Object.Get<Engine.Button>()!.Click();
            bed.Tap("_btnConfirmChangeAvatar");
            Assert.DoesNotContain("update-avatar", session.Asked);
            bed.Tap("_btnLoadImageFromDevice");
            session.See("PictureChooserPopup");
            bed.Until(() => bed.Game.Root.Find<PictureEntry>() is not null && bed.Game.AtRest, "the folder shows");

            // many open it by a double click, and mean none of the folders in it
            bed.DoubleClick(bed.Game.Root.Find<PictureEntry>()!.Box);
            // Entries that don't take the pointer are left out of the count, so what remains is
            // the folder "older" and the picture.
            bed.Until(() => bed.Game.Root.FindAll<PictureEntry>().Count(static entry => entry.Box.BlocksPointer) == 2, "the files in it show");
            // Folders come before pictures, so the second entry is me.png, and the popup for
            // cropping must follow.
            bed.Game.Root.FindAll<PictureEntry>()[1].Object.Get<Engine.Button>()!.Click();
            session.See("CropPicturePopup");
            bed.Tap("_btnConfirm");

            // another picture that is tapped while this one is handed in changes nothing
            var isHandedIn = false;
            using var tapped = new ManualResetEventSlim();
            session.Script = request =>
            {
                if (request.Call.Contains("/avatar/", StringComparison.Ordinal))
                {
                    isHandedIn = true;
                    // The request is held here until the test has tapped another picture, so the
                    // tap surely falls into the time of the upload. The flag is set first, because
                    // the test waits for it; the limit of 5 seconds keeps a failed test from
                    // hanging.
                    tapped.Wait(5000);
                }

                return null;
            };
            bed.Tap("_btnOk");
            bed.Until(() => isHandedIn, "it is handed in");
            bed.Game.Root.FindAll<AvatarChoiceView>()[^1].Object.Get<Engine.Button>()!.Click();
            tapped.Set();
            // The file was a PNG, so the ending .jpg shows that the cut picture was handed in and
            // that the one tapped meanwhile didn't replace it.
            bed.Until(() => player.avatar.currentAvatar.EndsWith(".jpg", StringComparison.Ordinal), "it is the player's picture");
            bed.Until(() => SessionBed.Admin.playerData.gem == 20, "it has been paid");
            Assert.Empty(bed.Failures);
        }
        finally
        {
            // The session is declared inside the try block and so is disposed before the folder it
            // reads from is deleted, also when a check fails.
            folder.Delete(true);
        }
    }

    /// <summary>
    /// The maximum still belongs to its level: 100 points are level 1, 101 are level 2. Above the
    /// last maximum, 5000 points stay at level 3, and the next setting is again that of level 3
    /// instead of null.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 2)]
    [InlineData(100, 1, 2)]
    [InlineData(101, 2, 3)]
    [InlineData(5000, 3, 3)]
    public void Gift_points_make_a_level(int points, int level, int next)
    {
        List<PlayerAttractiveLevelSetting> table = [new() { level = 1, maxGiftPoint = 100 }, new() { level = 2, maxGiftPoint = 500 }, new() { level = 3, maxGiftPoint = 2000 }];
        Assert.Equal((level, next), (PlayerAttractiveGiftUtility.GetAttractiveLevelFromGiftPoint(points, table), PlayerAttractiveGiftUtility.GetNextLevelSetting(points, table)!.level));
    }

    /// <summary>
    /// Capitals become small; signs, spaces and letters such as Ä or Ø are dropped. The first case
    /// would leave nine characters, of which eight are kept, so the z at the end is lost.
    /// </summary>
    [Theory]
    [InlineData("Ab_C-12 xY9z", "abc12xy9")]
    [InlineData("ÄäØ mira", "mira")]
    public void A_nickname_keeps_small_letters_and_digits(string typed, string kept) => Assert.Equal(kept, ChangeNicknamePopup.Clean(typed));
}
