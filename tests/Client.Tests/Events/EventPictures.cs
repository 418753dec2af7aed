/*
 * Walks through the events and saves a numbered picture of each state, for somebody to look at.
 * Play starts a session in the chosen language and, for the rich variants, fills the purse. After
 * that each theory moves on with Tap, Open and Close, and calls Take for a picture. These helpers
 * wait for the screen to rest, so the order of the calls is also the order of the pictures. The
 * session, the name and the running number are shared by all of them, and nothing works before
 * Play has set them.
 */
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Events;

/// <summary>Pictures of the events in all their states. Run it with --explicit only; DUSKHOLLOW_PICTURES says where they go, DUSKHOLLOW_LANGUAGE in which language.</summary>
public sealed class EventPictures : IDisposable
{
    private static string Folder => Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.GetTempPath();

    /// <summary>
    /// Stays null until Play has run, which is why Dispose asks first while Bed simply relies on
    /// it.
    /// </summary>
    private SessionBed? session;
    private string name = "";
    /// <summary>
    /// Counts up over the whole test, so that the files sort in the order in which the states were
    /// seen.
    /// </summary>
    private int number;

    private TestBed Bed => session!.Bed;

    public void Dispose() => session?.Dispose();

    [Theory(Explicit = true)]
    [InlineData("Noel2020", "_noel2020EventBtn", false)]
    [InlineData("Summer2021", "_btnSummer2021", false)]
    [InlineData("Summer2021", "_btnSummer2021", true)]
    public void Season(string season, string button, bool isRich)
    {
        Play(season, season + (isRich ? "-rich" : ""), isRich, "candy", "pearl");
        Take("home");
        Tap(button);
        Take("info");
        for (var i = 0; i < 3; i++)
            Tap("_btnNext");
        Take("gifts");
        Tap("btnTrySet1");
        Take("try-on");
        Tap("btnBuyAndOpen");
        Take("buy");
        Tap("_buyBtn");
        Bed.Run(isRich ? 1 : 0);
        Take("bought");
        Close();
        Tap("btnSkinSetCollection");
        Take("collection");
        Close();
        // The attendance tab has to come last, because btnClaim is tapped on it right after the
        // loop.
        foreach (var tab in (string[])["tabButtonShopCandy", "tabButtonShopNoelSkin", "tabButtonLeaderboard", "tabButtonAttendance"])
        {
            Tap(tab);
            if (tab == "tabButtonLeaderboard")
            {
                // The board's rows arrive after the tab has opened, so a rest alone could give a
                // picture of an empty board.
                Bed.Until(() => Bed.Game.Root.FindAll<LbCell>().Count > 3, "the board is filled");
                Tap("_rewardInfoBtn");
                Take("places");
                // Escape leaves the places view, and btnBack must be there again before the board
                // itself is pictured.
                Bed.Press(Key.Escape);
                session!.See("btnBack").Get<Engine.Button>();
                Rest();
            }

            Take(tab);
        }

        Tap("btnClaim");
        Take("gift");
        Close();
        Take("gift-taken");
    }

    [Theory(Explicit = true)]
    [InlineData("night_of_claws", false)]
    [InlineData("night_of_claws", true)]
    [InlineData("winter_market", true)]
    [InlineData("snowball_days", true)]
    public void Listed(string running, bool isRich)
    {
        Play(running, running + (isRich ? "-rich" : ""), isRich, "FB");
        Bed.Until(static () => GlobalData.Get<List<EventMenuData>>() is not null, "the events are known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(PopupHomeType.EventResale);
        session!.See("_scroller");
        Take("list");
        EventTests.CellOf(Bed, running).Object.Find<Engine.Button>()!.Click();
        Take("open");
        var tabs = Bed.Game.Root.FindAll<ShopButton>();
        for (var i = 0; i < tabs.Count; i++)
        {
            tabs[i].Clicked();
            Bed.Run(2);
            Take("tab" + i);
        }

        if (running == "snowball_days")
            foreach (var page in (string[])["_btnBanner1", "_btnBanner2"])
            {
                Tap(page);
                Take(page);
            }

        // The loop over the tabs ends on the last one and the snowball pages end on the second
        // banner. The other events therefore go back to a tab with a wheel, the second for
        // winter_market and the first for night_of_claws, before prizes and turns are looked for.
        if (running == "snowball_days")
        {
            Tap("_btnInfo");
            Take("chances");
            Close();
        }
        else
            tabs[running == "winter_market" ? 1 : 0].Clicked();
        if (Bed.Game.Root.Find<EventProgressRewardCell>() is { } prize)
        {
            // Before any turn is made, a click on the last prize shows what it holds. The same
            // cells are clicked again after the turns, as milestones.
            Bed.Game.Root.FindAll<EventProgressRewardCell>()[^1].Object.Find<Engine.Button>()!.Click();
            Take("prizes");
            Close();
        }

        // Ten rounds of ten turns make the hundred that the next picture is named after. A player
        // without riches skips the loop, so his picture shows the state without turns. Only the
        // first round's prize is pictured, and the results are closed each time so that the next
        // tap finds the button.
        for (var i = 0; i < 10 && isRich; i++)
        {
            Tap("_btnSpin10");
            // A question may come up before the turns are made, and without an answer it would
            // stay in front of the wheel.
            if (Bed.Game.Root.Find<ConfirmPopup>() is not null)
                Tap("okBtn");
            Bed.Run(0.5);
            if (Bed.Game.Shows("_btnSkip"))
                Tap("_btnSkip");
            if (i == 0)
                Take("won");
            Bed.Game.Root.Find<EventSpinController>()?.CloseBtn_OnClicked();
            Rest();
        }

        Take("hundred-turns");
        foreach (var milestone in Bed.Game.Root.FindAll<EventProgressRewardCell>())
        {
            milestone.Object.Find<Engine.Button>()!.Click();
            Take("milestone");
            Close();
        }

        Take("nothing-left");
        Tap("_btnSpin10");
        Take("last");
    }

    [Theory(Explicit = true)]
    [InlineData(false)]
    [InlineData(true)]
    public void Small(bool isRich)
    {
        Play(null, "small" + (isRich ? "-rich" : ""), isRich);
        Open(PopupHomeType.EventSmall, static () => GlobalData.Get<SmallEventData>() is not null);
        var popup = session!.See("_loginMenu").Above<SmallEventPopup>()!;
        Take("visits");
        Tap("_btnClaim");
        Take("claimed");
        if (isRich)
        {
            // This goes to the popup alone and not to the service, which is enough for a picture
            // of large numbers.
            popup.AddCurrency(123456);
            popup.AddTicket(999);
        }

        for (var i = 1; i < 4; i++)
        {
            popup.Object.FindAll<TabButton>()[i].TabClicked();
            Take("tab" + i);
        }

        popup.Object.FindAll<TabButton>()[1].TabClicked();
        Rest();
        Tap("_btnSpin");
        Bed.Run(4);
        Take("won");
        Close();
        // The day's gift holds one ticket and the turn above has used it, so without riches this
        // second tap shows what happens with none.
        Tap("_btnSpin");
        Take("no-ticket");
        Close();
        // Setting the end to the present moment lets the popup run out by itself, without moving
        // the clock.
        GlobalData.Get<SmallEventData>()!.tsEndDate = Utilities.GetServerEstimateDateTimeAsTimestamp();
        Bed.Until(() => popup.IsExpired, "the time is up");
        Take("over");
    }

    [Theory(Explicit = true)]
    [InlineData(false)]
    [InlineData(true)]
    public void Dice(bool isRich)
    {
        Play(null, "dice" + (isRich ? "-rich" : ""), isRich);
        Open(PopupHomeType.EventBig, static () => GlobalData.Get<BigEventData>() is not null);
        session!.See("_menuView");
        Take("roads");
        Tap("_btnShopIAP");
        Take("shop");
        Close();
        var dice = GlobalData.Get<BigEventData>()!;
        // The count is put aside while the dice are set to 0 for the picture without dice. It
        // comes back afterwards, together with round 8 for both figures, so that the board is seen
        // well advanced. These are changes to the game's copy only.
        var count = dice.eventCurrency;
        dice.eventCurrency = 0;
        Walk();
        Tap("_btnRoll");
        Take("no-dice");
        Close();
        Tap("_btnBack");
        (dice.eventCurrency, dice.maleData.round, dice.femaleData.round) = (count, 8, 8);
        Walk();
        Take("board");
        // The wheel is opened directly, since a roll would reach it only by chance. It gets the
        // event's own prizes, and the first three of them as the result.
        var wheel = Managers.Popups.ShowPopup<SpinBigEventPopup>($"{dice.eventId}/{nameof(SpinBigEventPopup)}", UtilityUI.canvasOverlayTf!);
        wheel.SetData(dice.spin, [.. dice.spin.Take(3)]);
        Take("wheel");
        Close();
        for (var i = 0; i < 5; i++)
        {
            Tap("_btnRoll");
            Bed.Run(2);
            Take("roll" + i);
            if (Bed.Game.Shows("_txtTapToContinue"))
                Tap("_btnClose");
            Bed.Run(5);
            Take("landed" + i);
            // Where a roll ends depends on chance, so a wheel or a reward may or may not be open.
            // Both are cleared away, or they would cover the button for the next roll.
            Bed.Game.Root.Find<SpinBigEventPopup>()?.Hide();
            Bed.Run(1);
            Close();
        }

        GlobalData.Get<BigEventData>()!.tsEndDate = Utilities.GetServerEstimateDateTimeAsTimestamp();
        session!.See("EventNoticePopup");
        Take("over");
        Tap("_btnBack");
        Take("roads-over");

        void Walk()
        {
            Bed.Game.Root.FindAll<BigEventPlayTab>()[^1].Object.FindAll<Engine.Button>()[^1].Click();
            Rest();
        }
    }

    /// <summary>
    /// The language has to be set between Begin and Settle, so that home is already written in it.
    /// Without riches the money list isn't used.
    /// </summary>
    private void Play(string? running, string name, bool isRich, params string[] money)
    {
        this.name = name;
        session = new SessionBed(running: running);
        session!.Begin();
        Content.Current.Texts.Use(Environment.GetEnvironmentVariable("DUSKHOLLOW_LANGUAGE") ?? "en");
        session.Settle();
        if (isRich)
        {
            var store = session!.Village.GetRequiredService<LocalService.Store>();
            // Premium and plain money are added to the kinds that the event needs, so "candy" and
            // "pearl" make four entries of 123456 each. The gift goes to the service's store, and
            // the inventory is read afterwards so that the game knows of it too.
            store.Run(() => session!.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [.. money.Append("GM").Append("GL").Select(static id => KeyValuePair.Create(id, 123456))]));
            var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
            Bed.Until(() => answer.IsCompleted, "the service has counted");
        }

        Bed.Run(2);
    }

    private void Open(PopupHomeType type, Func<bool> isHere)
    {
        Bed.Until(isHere, "the event is known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(type);
    }

    /// <summary>
    /// A missing button is only reported, and the walk goes on, so one state that can't be reached
    /// doesn't cost the pictures after it.
    /// </summary>
    private void Tap(string button)
    {
        if (Bed.Game.Shows(button))
            Bed.Tap(button);
        else
            Console.Error.WriteLine($"{name}: no {button}");
        Rest();
    }

    private void Close()
    {
        Rest();
        // The event's own screens are left open, because the walk continues on them. Whatever else
        // lies on top is hidden, and the cards of Noel2020 are destroyed instead.
        foreach (var popup in Bed.Game.Root.FindAll<BasePopup>().Where(static popup => popup is not (SmallEventPopup or EventMenuNoel2022Controller or EventPopup or SeasonLeaderboardPopup)))
            popup.Hide();
        if (Bed.Game.Root.Find<Noel2020RewardPopup>() is { } cards)
            cards.Object.Destroy();
        Bed.Run(0.5);
    }

    private void Rest()
    {
        // The bed runs a little before the question, since a tap may not have set anything in
        // motion yet and the old screen would pass as being at rest.
        Bed.Run(0.6);
        Bed.Until(() => Bed.Game.AtRest && !UtilityUI.IsWaiting, "the screen is at rest");
        Bed.Run(0.6);
    }

    private void Take(string state)
    {
        Rest();
        // The first picture of the rich dice walk becomes dice-rich-01-roads.png. Two digits keep
        // the tenth picture behind the ninth.
        Bed.Save(Path.Combine(Folder, $"{name}-{++number:00}-{state}.png"));
    }
}
