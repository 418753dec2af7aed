/*
 * Plays the events as a player would and compares what the game shows with what the service has
 * stored. A test settles the session, opens an event from home through Open, OpenShop or
 * OpenTurnsForOutfits, taps, and waits on the bed until the answer is there. Ask and Count fetch
 * the service's own numbers, while Give and direct changes in the store set up states that would
 * take long to reach by play. Game state lives in the global GlobalData and SessionBed.Admin, so a
 * value must be noted before the step that changes it.
 */
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Events;

/// <summary>Plays the events from home, on the real service.</summary>
public sealed class EventTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so each starts with its own session. The three
    /// listed events run in all of them, and the clock is given too, so the tests don't depend on
    /// the hour at which they are run.
    /// </summary>
    private readonly SessionBed session = new(running: "night_of_claws,winter_market,snowball_days", clock: new Afternoon());

    private TestBed Bed => session.Bed;

    private static string Me => SessionBed.Admin.playerData.playerId;

    public void Dispose() => session.Dispose();

    /// <summary>An event in the list, beside which others of the season may run.</summary>
    internal static EventCell CellOf(TestBed bed, string id)
    {
        // A cell may carry the event's name under either of two text keys, so both are accepted.
        // The text must match in full.
        string[] names = [Utilities.GetLocalize(id), Utilities.GetLocalize("event_title_" + id)];
        EventCell? found = null;
        // The condition also stores the cell it finds, so that the list isn't searched a second
        // time after the wait.
        bed.Until(() => (found = bed.Game.Root.FindAll<EventCell>().Find(cell => cell.Object.FindAll<Engine.Text>().Exists(text => names.Contains(text.Value)))) is not null, id + " is on the list");
        return found!;
    }

    [Fact]
    public void What_the_small_event_shows_is_what_the_service_has()
    {
        session.Settle();
        Open(PopupHomeType.EventSmall, static () => GlobalData.Get<SmallEventData>() is not null);
        var popup = session.See("_loginMenu").Above<SmallEventPopup>()!;
        Rest();
        Bed.Tap("_btnClaim");
        Bed.Until(() => popup is { CurrencyNumber: 40, TicketNumber: 1 }, "the day's gift is here");
        Rest();

        // every page opens as often as the player wants it
        foreach (var (tab, page) in new[] { (1, "_spinMenu"), (2, "_tradeMenu"), (0, "_loginMenu"), (2, "_tradeMenu"), (1, "_spinMenu") })
        {
            // The tap goes to the middle of the button on the screen and not to TabClicked, so
            // something lying over the button would make it fail. The page must show at once,
            // before the rest.
            var button = popup.Object.FindAll<TabButton>()[tab].Object.Box!;
            Bed.Tap(button.ToScreen(new(button.Width / 2, button.Height / 2)));
            Assert.True(Bed.Game.Shows(page), page);
            Rest();
        }

        Bed.Tap("_btnSpin");
        // The ticket is gone as soon as the wheel turns, so the popup is closed while the prize is
        // still on its way to the player's eyes.
        Bed.Until(() => popup.TicketNumber == 0, "the wheel turns");

        // somebody who doesn't wait for it has won all the same
        popup.Hide();
        Bed.Run(1);
        // The game's numbers must match the service's although nobody saw the wheel stop. That
        // holds only if the prize is booked without waiting for the animation.
        var (shown, known) = (GlobalData.Get<SmallEventData>()!, Ask(static api => api.GetEventSmall()));
        Assert.Equal((known.eventCurrency, known.spinData.ticket), (shown.eventCurrency, shown.spinData.ticket));
        AssertMoneyIsRight();
        Assert.Empty(Bed.Failures);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_has_seen_enough_of_the_small_events_wheel_skips_the_rest(bool withEscape)
    {
        session.Settle();
        Open(PopupHomeType.EventSmall, static () => GlobalData.Get<SmallEventData>() is not null);
        var popup = session.See("_loginMenu").Above<SmallEventPopup>()!;
        Rest();
        Bed.Tap("_btnClaim");
        Bed.Until(() => popup.TicketNumber == 1, "the day's ticket is here");
        popup.Object.FindAll<TabButton>()[1].TabClicked();
        Rest();
        Bed.Tap("_btnSpin");
        session.See("_btnSkip");
        if (withEscape)
            Bed.Press(Key.Escape);
        else
            Bed.Tap("_btnSkip");
        // The button must be gone right after the tap or the key, with no wait between. Escape may
        // end only the turning, so the popup itself has to be still open.
        Assert.False(Bed.Game.Shows("_btnSkip"));
        Assert.True(popup.IsOpen());
    }

    [Fact]
    public void A_figure_shows_a_prize_with_all_that_belongs_to_it()
    {
        session.Settle();
        // Three prizes go in, with a hat for each gender. The female figure gets f_hat_185, and
        // also a face, wings and a pet that are not among the three ids.
        var figure = EventOutfits.Dress(["f_hat_185", "glasses_063", "m_hat_182"], GenderSkin.female, new());
        Assert.Equal(("f_hat_185", "f_face_050", "wing_106", "pet_097", ""), (figure.hat, figure.face, figure.wing, figure.pet, figure.glasses));
    }

    [Fact]
    public void The_figure_stands_where_the_service_has_it_even_after_a_walk_that_nobody_watched()
    {
        session.Settle();
        Open(PopupHomeType.EventBig, static () => GlobalData.Get<BigEventData>() is not null);
        session.See("_menuView");
        Rest();
        Bed.Game.Root.Find<BigEventPlayTab>()!.Object.FindAll<Engine.Button>()[^1].Click();
        // The first roll is followed to its end. The second (rolls == 1) leaves the loop right
        // after the positions are compared, so the money is checked while that walk is still
        // unwatched.
        for (var rolls = 0; rolls < 3; rolls++)
        {
            Rest();
            var before = GlobalData.Get<BigEventData>()!.eventCurrency;
            Bed.Tap("_btnRoll");
            session.See("_txtTapToContinue");
            var after = GlobalData.Get<BigEventData>()!;
            // The positions are compared while the die still waits for a tap, so the game must
            // take over the new place with the answer and not at the end of the walk.
            var known = Ask(api => api.GetEventBig(after.eventId));
            Assert.Equal((known.femaleData.position, known.maleData.position), (after.femaleData.position, after.maleData.position));
            Assert.NotEqual(0, before);
            if (rolls == 1)
                break;
            // The face of the die is kept now, because the popup is gone by the time the board
            // shows its own die.
            var fallen = DieOf(Bed.Game.Root.Find<DiceGameRollPopup>()!);

            // back leads on from the die, too
            Bed.Press(Key.Escape);
            // A walk can end on a wheel, on a reward or on nothing, so both popups are hidden
            // whenever they turn up. The loop ends when the board can be rolled on again. It gives
            // up after 40 steps of 0.5, so a board that is stuck can't hold the test for good.
            for (var i = 0; i < 40 && !(Bed.Game.AtRest && Bed.Game.Shows("_btnRoll") && Bed.Game.Root.Find<EventRewardPopup>() is null && Bed.Game.Root.Find<SpinBigEventPopup>() is null && !Bed.Game.Shows("_goBlock")); i++)
            {
                Bed.Run(0.5);
                Bed.Game.Root.Find<SpinBigEventPopup>()?.Hide();
                Bed.Game.Root.Find<EventRewardPopup>()?.Hide();
            }

            Assert.Equal(fallen, DieOf(Bed.Game.Root.Find<DiceGameView>()!));
        }

        AssertMoneyIsRight();
        Assert.Empty(Bed.Failures);

        static object? DieOf(Component owner) => owner.Object.Named("_imgDice")!.Get<Image>()!.Sprite;
    }

    [Fact]
    public void A_prize_that_the_service_refuses_is_told_of_once_and_stays()
    {
        session.Settle();
        Bed.Until(static () => GlobalData.Get<BigEventData>() is not null, "the event is known");
        // Only the game's copy is raised to round 2, so it offers prizes that the service has no
        // reason to give. That is how the refusal comes about.
        GlobalData.Get<BigEventData>()!.femaleData.round = 2;
        Open(PopupHomeType.EventBig, static () => true);
        session.See("_menuView");
        Rest();
        // The second of the prizes that look ready is taken. Its mark must still be there after
        // the refusal, and there must be a single popup to tell of it.
        var prize = Bed.Game.Root.FindAll<BigEventProgressReward>().FindAll(static cell => cell.Object.Named("_goCanClaim")!.Active)[1];
        prize.Object.Find<Engine.Button>()!.Click();
        session.See("ConfirmPopup");
        Rest();
        Assert.Single(Bed.Game.Root.FindAll<ConfirmPopup>());
        Assert.True(prize.Object.Named("_goCanClaim")!.Active);
    }

    [Fact]
    public void An_event_that_ends_while_it_is_open_says_so_and_takes_nothing()
    {
        session.Settle();
        Open(PopupHomeType.EventSmall, static () => GlobalData.Get<SmallEventData>() is not null);
        var popup = session.See("_loginMenu").Above<SmallEventPopup>()!;
        Rest();
        // The ticket is bought and not claimed, so the gems for it have to be in the purse first.
        Give(50);
        var bought = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.PurchaseEventSmallTicket(GlobalData.Get<SmallEventData>()!.eventId, 1);
        Bed.Until(() => bought.IsCompleted && popup.TicketNumber == 1, "the ticket is here");
        EventEndTests.Skip(TimeSpan.FromDays(32));
        session.See("EventNoticePopup");
        popup.Object.FindAll<TabButton>()[1].TabClicked();
        Rest();
        // The spin requests are counted before the tap, and the same number is expected
        // afterwards. With the ticket still at 1, this shows that the tap was stopped before it
        // reached the service.
        var asked = session.Asked.Count(static call => call == "spin");
        Bed.Tap("_btnSpin");
        Bed.Run(1);
        Assert.Equal((1, asked), (popup.TicketNumber, session.Asked.Count(static call => call == "spin")));
        Assert.Empty(Bed.Failures);
    }

    [Theory]
    [InlineData(PopupHomeType.EventSmall)]
    [InlineData(PopupHomeType.EventBig)]
    public void Packs_of_an_event_come_for_money_and_for_a_video(PopupHomeType type)
    {
        session.Settle();
        // The game reads its money afresh first, so that the later comparisons start from right
        // numbers.
        Count();
        var isSmall = type == PopupHomeType.EventSmall;
        OpenShop(type);

        // free packs stand first
        var coins = Coins();
        Bed.Tap("_btnClaimFree");
        Bed.Tap("_btnFinish");
        Bed.Until(() => Coins() > coins, "the free pack is here");
        AssertRight();
        // Noted before the purchase, because the wait below asks for more gems than this.
        var gems = SessionBed.Admin.playerData.gem;
        // The second row is the first pack for money here, since the free one stands above it. The
        // button is chosen by name, because a row can hold several.
        Bed.Game.Root.FindAll<EventPackRow>()[1].Object.FindAll<Engine.Button>().First(static button => button.Object.Name == "_btnBuy").Click();
        Bed.Tap("_btnPay");
        Bed.Until(() => Bed.Game.Root.Find<EventRewardPopup>() is not null, "it tells what was in the pack");
        Rest();
        Bed.Game.Root.Find<EventRewardPopup>()!.Hide();
        Bed.Until(() => SessionBed.Admin.playerData.gem > gems, "the bought pack is here");
        AssertRight();

        int Coins() => isSmall ? GlobalData.Get<SmallEventData>()!.eventCurrency : GlobalData.Get<BigEventData>()!.eventCurrency;

        void AssertRight()
        {
            // The service's number is asked for once, and the screen then gets time to arrive at
            // it. The order matters: asking again on each try would send a request every time.
            var counted = isSmall ? Ask(static api => api.GetEventSmall()).eventCurrency : Ask(static api => api.GetEventBig(GlobalData.Get<BigEventData>()!.eventId)).eventCurrency;
            Bed.Until(() => Coins() == counted, "the coins are right");
            AssertMoneyIsRight();
            Assert.Empty(Bed.Failures);
        }
    }

    [Fact]
    public void A_video_pays_for_its_pack_though_the_answer_about_another_one_was_lost()
    {
        session.Settle();
        OpenShop(PopupHomeType.EventSmall);
        // Answer.From lets the service carry out the request before the connection is cut, so the
        // video is counted and only the answer is lost. The name is tested first, because
        // otherwise other calls would be carried out here as well. For these the script returns
        // null, and they are answered as usual.
        session.Script = request => request.Call.EndsWith("RewardAdActivity", StringComparison.Ordinal) && Answer.From(session.Address, request) is not null ? Answer.Cut : null;
        Bed.Tap("_btnClaimFree");
        Bed.Tap("_btnFinish");
        session.See("ConfirmPopup");
        // Lines work again from here on, so the second video is answered. What is left over from
        // the first must not get in its way.
        session.Script = null;
        Bed.Game.Root.Find<ConfirmPopup>()!.Hide();
        Bed.Game.Root.Find<SmallEventPopup>()!.Hide();
        OpenShop(PopupHomeType.EventBig);
        var coins = Coins();
        Bed.Tap("_btnClaimFree");
        Bed.Tap("_btnFinish");
        Bed.Until(() => GlobalData.Get<BigEventData>()!.eventCurrency > coins, "the free pack is here");
        // The wait above looks at the game's number and this at the service's, so a pack that was
        // merely shown would not pass.
        Assert.True(Coins() > coins);

        int Coins() => Ask(static api => api.GetEventBig(GlobalData.Get<BigEventData>()!.eventId)).eventCurrency;
    }

    [Fact]
    public void A_prize_of_the_snowball_event_stays_taken_when_the_player_turns_the_pages()
    {
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        // Fifty turns are written straight into the wheel's record, which makes two prizes ready.
        // The list of events is fetched again afterwards, as the game's copy was read before the
        // change.
        store.Run(() => store.Of<LocalService.WheelRecord>(session.Village.GetRequiredService<LocalService.EventCalendar>().Find("snowball_frost")!.RecordOf(Me)).Turns = 50);
        GlobalData.Set(Ask(static api => api.GetListEvents()));
        EventMenuNoel2022Controller.Open(1);
        Rest();
        Assert.Equal(2, Ready());
        Bed.Game.Root.Find<EventProgressRewardCell>()!.Object.Find<Engine.Button>()!.Click();
        Bed.Until(() => Ready() == 1, "it is taken");
        Rest();
        var pages = Bed.Game.Root.Find<EventMenuNoel2022Controller>()!;
        // Turning to the other page and back builds the first one from the game's data again. If
        // the claim were marked on the cell alone, two prizes would be ready there instead of one.
        pages.ClickOnNavigationButtonAtIndex(2);
        Assert.Equal(0, Ready());
        pages.ClickOnNavigationButtonAtIndex(1);
        Assert.Equal(1, Ready());
        Assert.Empty(Bed.Failures);

        int Ready() => Bed.Game.Root.FindAll<EventProgressRewardCell>().Count(static prize => prize.Object.Named("_goReady")!.Active);
    }

    [Fact]
    public void Turns_for_outfits_cost_what_they_say_and_what_they_give_can_be_worn()
    {
        session.Settle();
        // The 300 gems cover the 270 for ten turns. They go into the store, so Count has to follow
        // before the balance is noted below.
        Give(300);
        Count();
        OpenTurnsForOutfits();
        var gems = SessionBed.Admin.playerData.gem;
        Bed.Tap("_btnSpin10");
        Bed.Until(() => SessionBed.Admin.playerData.gem == gems - 270, "the turns are paid");
        Bed.Until(() => Bed.Game.Root.Find<EventSpinController>() is not null, "the results show");
        AssertMoneyIsRight();
        Assert.Contains(GlobalData.Get<InventoryData>()!.Keys, static id => id.StartsWith("f_", StringComparison.Ordinal) || id.StartsWith("m_", StringComparison.Ordinal));

        Bed.Tap("_btnSkip");
        session.See("_btnEquip");

        // whoever can't pay for more turns still has what he won before him
        Bed.Tap("_btnSpinAgain");
        var things = Bed.Game.Root.Find<EventSpinController>()!.Object.FindAll<LotteryRewardItem>();
        var ticks = Bed.Game.Root.Find<EventSpinController>()!.Object.FindAll<Toggle>();
        // The filter looks at each tick only when the loop comes to it, and a click may take the
        // tick from an earlier thing of the same kind. Going through all of them therefore puts
        // the rule of one per kind to the test.
        foreach (var tick in ticks.Where(static tick => !tick.Chosen))
            tick.Click();
        // One thing can be chosen for each pair of type and gender. Two hats for her and one for
        // him make two pairs, so two ticks may remain. Things that are not an ItemSkin don't
        // count.
        Assert.Equal(things.Select(static thing => thing.Item).OfType<ItemSkin>().DistinctBy(static skin => (skin.item_type, skin.gender)).Count(), things.Count(static thing => thing.IsChosen));
        foreach (var tick in ticks.Where(static tick => tick.Chosen))
            tick.Click();
        Bed.Tap("_btnEquip");
        Assert.Contains(Bed.Game.Root.FindAll<Engine.Text>(), static text => text.Value == Utilities.GetLocalize("EQUIP_NOTHING"));
        // One thing is enough to have something to wear, after the empty choice was answered with
        // a message.
        ticks[0].Click();
        Bed.Tap("_btnEquip");
        Bed.Until(() => session.Sent("equip-skin").Any(), "the service knows what is worn");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void An_event_ends_when_everything_that_was_won_there_has_been_seen()
    {
        session.Settle();
        Give(300);
        OpenTurnsForOutfits();
        // Holds back the answer to the spin until the event has run out, so that the end surely
        // falls between the paid turns and their results. Without over.Set the request would wait
        // without end.
        using var over = new ManualResetEventSlim();
        session.Script = request =>
        {
            if (request.Call.EndsWith("/spin", StringComparison.Ordinal))
                over.Wait();
            return null;
        };
        Bed.Tap("_btnSpin10");
        EventEndTests.Skip(TimeSpan.FromDays(60));
        Bed.Run(2);
        over.Set();
        session.See("_btnSkip");
        Bed.Tap("_btnSkip");
        Bed.Run(2);
        // The event is over by now, but the results must still stand until the player leaves them.
        // Only then, after Escape, may EventMenu close.
        Assert.True(Bed.Game.Shows("_btnEquip"));
        Bed.Press(Key.Escape);
        Bed.Until(() => !Bed.Game.Shows("EventMenu"), "the event closes");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_big_event_has_a_page_for_each_of_its_parts_and_gives_one_gift_a_day()
    {
        session.Settle();
        Count();
        Open(PopupHomeType.EventResale, static () => GlobalData.Get<List<EventMenuData>>() is not null);
        session.See("_scroller");
        Rest();
        CellOf(Bed, "winter_market").Object.Find<Engine.Button>()!.Click();
        Bed.Until(() => Bed.Game.Root.FindAll<EventShopButton>().Count == 5, "calendar, two wheels, shop and board");
        Rest();
        var today = Bed.Game.Root.Find<EventDailyRewardCell>()!.Object.Find<Engine.Button>()!;
        Assert.True(today.Interactable);
        today.Click();
        // The exact balance is awaited, and the button is looked at only when nothing is pending
        // any more. It must then refuse a second gift on the same day.
        Bed.Until(static () => SessionBed.Admin.playerData.gem == 53 && !UtilityUI.IsWaiting, "the gift is here");
        Assert.False(today.Interactable);
        AssertMoneyIsRight();

        // the board knows others beside the player, and him as soon as he has spun
        var tabs = Bed.Game.Root.FindAll<EventShopButton>();
        tabs[^1].Clicked();

        // nor does it mind when he goes on before it is read
        tabs[0].Clicked();
        // The board was left at once, so its requests are still on their way while another page
        // shows. The test waits for all three to be sent and runs on a little, so that an answer
        // for a closed page would show up as a failure.
        Bed.Until(() => session.Sent("GetLeaderboardAroundPlayer").Count() == 3, "the board is read");
        Bed.Run(1);
        tabs[^1].Clicked();
        // Before the first turn the board has rows for others, and a note that the player has no
        // place.
        Bed.Until(() => Bed.Game.Root.FindAll<LbCell>().Count > 3 && Bed.Game.Shows("_noRanking"), "the board is filled");
        tabs[1].Clicked();
        session.See("_btnSpin1").Get<Engine.Button>()!.Click();
        Bed.Until(() => Bed.Game.Root.Find<EventSpinController>() is not null, "the prize shows");
        tabs[^1].Clicked();
        // One turn is worth one point. The search is made of optional steps, so it simply goes on
        // waiting while the cell isn't there yet.
        Bed.Until(() => Bed.Game.Shown("_myRankCell")?.Named("_scoreTxt")?.Find<Engine.Text>()?.Value == "1", "he has a place");
        Assert.Empty(Bed.Failures);
    }

    private void OpenTurnsForOutfits()
    {
        Open(PopupHomeType.EventResale, static () => GlobalData.Get<List<EventMenuData>>() is not null);
        session.See("_scroller");
        Rest();
        CellOf(Bed, "night_of_claws").Object.Find<Engine.Button>()!.Click();
        session.See("_btnSpin10");
        Rest();
    }

    private void Open(PopupHomeType type, Func<bool> isHere)
    {
        Bed.Until(isHere, "the event is known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(type);
    }

    private void OpenShop(PopupHomeType type)
    {
        var isSmall = type == PopupHomeType.EventSmall;
        // For the big event it waits for the list of shop items, which the page is filled from,
        // and not just for the event itself.
        Open(type, isSmall ? static () => GlobalData.Get<SmallEventData>() is not null : static () => GlobalData.Get<List<BigEventShopItemData>>() is not null);
        session.See(isSmall ? "_loginMenu" : "_menuView");
        Rest();
        // The small event has its shop on the fourth tab, the big one behind a button of its own.
        // Both show their packs as EventPackRow, so the wait after this is the same.
        if (isSmall)
            Bed.Game.Root.Find<SmallEventPopup>()!.Object.FindAll<TabButton>()[3].TabClicked();
        else
            Bed.Tap("_btnShopIAP");
        Bed.Until(() => Bed.Game.Root.Find<EventPackRow>() is not null, "the shop shows");
        Rest();
    }

    private void Give(int gems)
    {
        var store = session.Village.GetRequiredService<LocalService.Store>();
        // Writes to the service's purse behind the game's back. The numbers on the screen are old
        // until the game reads its inventory again, for which there is Count.
        store.Run(() => store.Of<LocalService.Purse>(Me).Earn("GM", gems));
    }

    /// <summary>
    /// The bed keeps running while the answer is awaited, so the game goes on in the meantime. An
    /// answer without data isn't expected, and the test would break on it.
    /// </summary>
    private T Ask<T>(Func<PlayfabApiService, Task<HttpResponse<ServerResponseData<T>>>> call)
        where T : class
    {
        var answer = call(GameInstaller.Instance.GetManager<PlayfabManager>().ApiService);
        Bed.Until(() => answer.IsCompleted, "the service has answered");
        return answer.Result.result!.data!;
    }

    /// <summary>The money that shows is the money that the service counts, a moment later at the latest.</summary>
    private void AssertMoneyIsRight()
    {
        Bed.Run(1);
        // The shown money must be copied before Count, which has the game read the same fields
        // anew. Taken afterwards, the service's numbers would be compared with themselves.
        var shown = (SessionBed.Admin.playerData.gold, SessionBed.Admin.playerData.gem);
        Count();
        Assert.Equal((SessionBed.Admin.playerData.gold, SessionBed.Admin.playerData.gem), shown);
    }

    /// <summary>
    /// The answer itself isn't used. What matters is that reading the inventory brings playerData
    /// up to what the service has.
    /// </summary>
    private void Count()
    {
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
    }

    /// <summary>
    /// A still screen isn't enough, since a request may be pending behind it and change the page
    /// when it is answered.
    /// </summary>
    private void Rest() => Bed.Until(() => Bed.Game.AtRest && !UtilityUI.IsWaiting, "the screen is at rest");
}
