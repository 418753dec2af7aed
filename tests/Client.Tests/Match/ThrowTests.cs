/*
 * Checks throwing things, emoji and gifts between players, from the sheet where they are chosen to
 * the thing in flight. Tests that need purchases or the whole way of a throw use MatchBed and play
 * on to the day; the others use StagedMatch and set up seats, deaths and stages themselves. A
 * throw takes two steps: the chosen item is held while the sheet closes, and the throw button then
 * sends it off. Several tests look at what may interrupt or forbid the time between these steps.
 */
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What the players of a match throw at each other.</summary>
public sealed class ThrowTests
{
    /// <summary>
    /// Follows one pack through its whole life: buying, choosing, putting back, choosing again,
    /// throwing and clearing away. The order matters, because a tap on the cell buys while there is
    /// no snowball and chooses once there are some.
    /// </summary>
    [Fact]
    public void A_pack_of_snowballs_is_bought_and_one_hits_somebody()
    {
        using var match = new MatchBed(stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        var gold = CurrencyManager.Instance.Quantity("GL");
        match.Bed.Tap("btnThrow");
        match.Bed.Run(0.1);
        var snowball = ThrowItemsModel.Instance.listThrowItems.Find(static item => item.item_id == "snowball")!;
        // The cells stand in the order of the item list, so the item's index also finds its cell.
        var cell = match.Game.Root.FindAll<CellThrowItem>()[ThrowItemsModel.Instance.listThrowItems.IndexOf(snowball)];
        var middle = cell.Box.ToScreen(new(cell.Box.Width / 2, cell.Box.Height / 2));

        // the sheet opens under the finger, and the second tap of a double click buys nothing
        var door = match.Game.Pointer.PressedAt;
        // The point of the tap that opened the sheet now lies over an item cell. A quick second
        // tap there must not count as a purchase, so the gold is compared after a full second.
        Assert.NotNull(match.Game.Pointer.TargetAt(door)?.Object.Above<CellThrowItem>());
        match.Bed.Tap(door);
        match.Bed.Run(1);
        Assert.Equal(gold, CurrencyManager.Instance.Quantity("GL"));
        match.Bed.Tap(middle);
        match.Bed.Until(() => snowball.quantity == 10, "the snowballs are bought");
        // One purchase brings 10 snowballs and costs 80 for the whole pack, not for each piece.
        Assert.Equal(gold - 80, CurrencyManager.Instance.Quantity("GL"));
        match.Bed.Run(0.5);

        Choose();

        // whoever doesn't want to after all puts it back
        match.Bed.Press(Key.Escape);
        Assert.False(match.Game.Shows("_btnThrowItem"));
        match.Bed.Tap("btnThrow");
        match.Bed.Run(0.5);
        Choose();
        match.Bed.Tap("_btnThrowItem");
        match.Bed.Until(() => match.Game.Root.FindAll<ThrowItemPrefab>().Exists(static thing => thing.Object.Named("obj_finish") is { Active: true }), "it hits");
        // The held item must be let go after the throw, or the next tap could throw again.
        Assert.Null(match.Match.itemThrow);
        match.Bed.Until(() => match.Game.Root.FindAll<ThrowItemPrefab>().Count == 0, "nothing is left of it");
        Assert.Empty(match.Bed.Failures);

        // Taps the cell and waits until the sheet is closed, because the throw button is only used
        // after that.
        void Choose()
        {
            match.Bed.Tap(middle);
            match.Bed.Until(() => !match.Game.Shows("_goEmojiPanel"), "the sheet has made room");
        }
    }

    /// <summary>
    /// The order of the pair is the point: the throw page is opened first, and the emoji button
    /// must still lead to its own page instead of the one used last. Escape closes the sheet
    /// between the two.
    /// </summary>
    [Fact]
    public void Whoever_has_thrown_something_still_finds_the_emoji_behind_their_button()
    {
        using var match = new MatchBed(stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        foreach (var (button, page) in new[] { ("btnThrow", TabItem.Throw), ("_btnEmoji", TabItem.Emoji) })
        {
            match.Bed.Tap(button);
            match.Bed.Run(0.5);
            Assert.Equal(page, match.Game.Root.Find<ThrowItemsViewController>()!.tab_item);
            match.Bed.Press(Key.Escape);
            match.Bed.Run(0.5);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_spirit_reads_why_there_is_nobody_to_hit(bool hasCompany)
    {
        // Seat 0 is the own player and always dead here; hasCompany decides whether seat 1 is dead
        // too. With a second spirit the throw button shows and no notice does; without one it is
        // the other way round.
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        (match.Match.GetSeat(0)!.isDead, match.Match.GetSeat(1)!.isDead) = (true, hasCompany);
        match.Bed.Tap("btnThrow");
        match.Bed.Run(0.5);
        match.Bed.Game.Root.Find<ThrowItemsViewController>()!.TapItem(new ItemThrow { item_id = "tomato", quantity = 1 }, static _ => { });
        match.Bed.Run(0.5);
        Assert.Equal(hasCompany, match.Bed.Game.Shows("_btnThrowItem"));
        Assert.Equal(hasCompany, !match.Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says(Utilities.GetLocalize("THROW_NO_SPIRIT"))));
    }

    [Theory]
    [InlineData(TimeSystem.Stage.Day, false)]
    [InlineData(TimeSystem.Stage.End, true)]
    public void When_the_match_is_over_the_living_see_what_the_spirits_do(TimeSystem.Stage stage, bool seen)
    {
        // Seat 1 is a spirit and the own player lives. Its emoji and its throw stay hidden by day
        // and are seen once the match is over.
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        var spirit = match.Match.GetSeat(1)!;
        spirit.isDead = true;
        // Only the stage value is changed, without a message, so nothing else that the end brings
        // gets in the way.
        match.Match.gameStage = stage;
        match.Send(EventName.SHOW_EMOJI, new EmojiData { seatIdx = 1, emoticonName = "EmojiCool", isDead = 1 });
        match.Send(EventName.THROW_ITEM, new ThrowItemData { seatIdxFrom = 1, seatIdxTo = 0, itemId = "tomato", quantity = 1 });
        // Each Send has already run 0.6 seconds, so the throw is 0.8 seconds old when it is
        // checked and the emoji 1.4.
        match.Bed.Run(0.2);
        Assert.Equal(seen, spirit.Object.Named("_tfAnimation")!.Children.Any(static child => child.Active));
        Assert.Equal(seen, match.Bed.Game.Root.FindAll<ThrowItemPrefab>().Count == 1);
    }

    [Theory]
    [InlineData(TimeSystem.Stage.Voting)]
    [InlineData(TimeSystem.Stage.Night)]
    public void Who_still_holds_a_tomato_when_there_is_somebody_to_choose_doesnt_throw_it_instead(TimeSystem.Stage stage)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        // Sets the held item and the hint directly, which gives the state after choosing without
        // going through the sheet.
        match.Match.itemThrow = new ItemThrow { item_id = "tomato", quantity = 1 };
        InGameEventManager.Instance.ShowHintItemThrow(true);
        Assert.True(match.Bed.Game.Shows("_btnThrowItem"));
        // The new stage alone must take the throw button away, so that a tap meant for a vote or a
        // night action doesn't send the tomato.
        match.Begin(stage, night: 2);
        Assert.False(match.Bed.Game.Shows("_btnThrowItem"));
    }

    [Fact]
    public void A_gift_flies_to_a_friend()
    {
        using var match = new MatchBed(stage: 5);
        match.Enter();
        match.UntilStage(TimeSystem.Stage.Day);
        var installer = GameInstaller.Instance;
        installer.GetManager<DataAdmin>().playerData.levelData.level = 5;
        var friends = installer.GetManager<FriendManager>();
        // Everyone else becomes a friend through the same event that an accepted request brings,
        // so it doesn't matter which seat the gift goes to. This happens before the sheet is
        // opened.
        foreach (var seat in match.Match.Seats().Where(static seat => !seat.isMine))
        {
            friends.PostEvent(new PushNotification
            {
                id = seat.playerData.id,
                dictData = new()
                {
                    [NotificationKey.Code] = FriendPushNotiCode.PLAYER_FRIEND_REQUEST_ACCEPTED,
                    [NotificationKey.From] = seat.playerData.id!,
                    [NotificationKey.DisplayName] = "",
                },
            });
        }

        match.Bed.Tap("btnThrow");
        match.Bed.Run(0.5);
        match.Bed.Tap("btn_gift_tab");
        match.Bed.Run(0.2);
        match.Bed.Tap("_btnSendAttractiveGift");
        match.Bed.Until(() => !match.Game.Shows("_goEmojiPanel"), "the sheet has made room");
        Assert.Contains(match.Game.Root.FindAll<NoticePopup>(), static notice => notice.Says("Tap whom it is for. Then choose the gift."));
        // The button that sends off a throw here confirms the receiver and opens the choice of
        // gifts.
        match.Bed.Tap("_btnThrowItem");
        // Waits until the popup has also come to rest, so that the choice isn't made while it
        // still moves.
        match.Bed.Until(() => match.Game.Shows("SendAttractiveGiftPopup") && match.Game.AtRest, "the gifts show");
        match.Game.Root.FindAll<SendGiftCellViewController>()[3].Object.Get<Engine.Button>()!.Click();
        match.Bed.Run(0.2);
        match.Bed.Tap("_btnSendGift");
        // A gift flies as the same kind of object as a thrown item.
        match.Bed.Until(() => match.Game.Root.FindAll<ThrowItemPrefab>().Count > 0, "it flies");
        Assert.Empty(match.Bed.Failures);
    }
}
