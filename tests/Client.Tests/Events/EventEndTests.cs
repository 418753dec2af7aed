/*
 * Lets time run out under an open event screen and checks what the player then sees: a notice, the
 * way home, unchanged money and no failures. Each test starts a SessionBed with the events it
 * needs, opens a screen, waits for it to rest and then moves the game's clock with Skip or
 * replaces the event data in GlobalData. EndsHome holds the ending shared by the listed events and
 * the seasons. Two tests go the other way and check that a renewed event or a new day reaches a
 * screen that is already open.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Events;

/// <summary>The day ends, or the event, while the player looks at it.</summary>
public sealed class EventEndTests
{
    [Theory]
    [InlineData("winter_market", "EventMenuBig")]
    [InlineData("snowball_days", "EventMenuNoel2022")]
    [InlineData("night_of_claws", "EventMenu")]
    public void A_listed_event_says_that_it_is_over_and_leads_home(string id, string screen)
    {
        using var session = new SessionBed(running: "winter_market,snowball_days,night_of_claws");
        session.Settle();
        session.Bed.Until(static () => GlobalData.Get<List<EventMenuData>>() is not null, "the events are known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(PopupHomeType.EventResale);
        session.See("_scroller");
        // The list has to be at rest before a cell in it is clicked, and the opened screen again
        // before the clock is moved.
        Rest(session);
        EventTests.CellOf(session.Bed, id).Object.Find<Engine.Button>()!.Click();
        session.See(screen);
        Rest(session);
        EndsHome(session, screen);
    }

    [Fact]
    public void The_open_list_shows_the_event_that_follows()
    {
        using var session = new SessionBed(running: "winter_market,snowball_days");
        session.Settle();
        session.Bed.Until(static () => GlobalData.Get<List<EventMenuData>>() is not null, "the events are known");
        // Both lists are cut from the full one before either is set, because Of reads the same
        // global that Set replaces. Cut later, the second would be searched for in a list that
        // holds only winter_market, and would be empty.
        var (before, after) = (Of("winter_market"), Of("snowball_days"));
        GlobalData.Set(before);
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(PopupHomeType.EventResale);
        EventTests.CellOf(session.Bed, "winter_market");
        GlobalData.Set(after);
        EventTests.CellOf(session.Bed, "snowball_days");
        // Finding the new cell isn't enough: a list that kept the old cell beside it would have
        // two.
        Assert.Single(session.Game.Root.FindAll<EventCell>());

        static List<EventMenuData> Of(string id) => GlobalData.Get<List<EventMenuData>>()!.FindAll(data => data.eventId == id);
    }

    [Theory]
    [InlineData("Noel2020", "_noel2020EventBtn", "Noel2020Popup")]
    [InlineData("Summer2021", "_btnSummer2021", "Summer2021Popup")]
    public void A_season_says_that_it_is_over_and_leads_home(string season, string button, string screen)
    {
        using var session = new SessionBed(running: season);
        session.Settle();
        session.See(button).Get<Engine.Button>()!.Click();
        session.See(screen);
        Rest(session);
        // The text is noted before the hour is skipped, so the wait ends only when the label has
        // been written anew. This shows that the screen follows the clock before the whole season
        // is ended.
        var left = TimeLeft();
        Skip(TimeSpan.FromHours(1));
        session.Bed.Until(() => TimeLeft() != left, "the time runs");
        EndsHome(session, screen);

        string TimeLeft() => session.Game.Root.Named("_txtEventTime")!.Get<Engine.Text>()!.Value;
    }

    [Fact]
    public void The_dice_board_stays_but_rolls_no_more()
    {
        using var session = new SessionBed();
        session.Settle();
        session.Bed.Until(static () => GlobalData.Get<BigEventData>() is not null, "the event is known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(PopupHomeType.EventBig);
        session.See("_menuView");
        Rest(session);
        // The last button under the play tab leads to the board, where _btnRoll is.
        session.Game.Root.Find<BigEventPlayTab>()!.Object.FindAll<Engine.Button>()[^1].Click();
        Rest(session);
        Skip(TimeSpan.FromDays(32));
        session.See("EventNoticePopup");
        // The dice are counted after the notice and before the tap. An unchanged count and no
        // roll-dice request together show that the tap neither reached the service nor took a die
        // on the screen alone.
        var dice = GlobalData.Get<BigEventData>()!.eventCurrency;
        session.Bed.Tap("_btnRoll");
        session.Bed.Run(1);
        Assert.DoesNotContain("roll-dice", session.Asked);
        Assert.Equal(dice, GlobalData.Get<BigEventData>()!.eventCurrency);
        Assert.Empty(session.Bed.Failures);
    }

    [Theory]
    [InlineData(PopupHomeType.EventBig)]
    [InlineData(PopupHomeType.EventSmall)]
    public void Whoever_looks_at_an_event_that_begins_anew_begins_anew_there(PopupHomeType kind)
    {
        using var session = new SessionBed();
        session.Settle();
        session.Bed.Until(static () => GlobalData.Get<BigEventData>() is not null && GlobalData.Get<SmallEventData>() is not null, "the events are known");
        GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(kind);
        session.See("_txtTimeLeft");
        Rest(session);
        // Where no BigEventPlayTab is found, the click falls away, so this line serves both kinds.
        // For the big event it leads from the menu to the board, which makes the return to
        // _menuView at the end worth checking.
        session.Game.Root.Find<BigEventPlayTab>()?.Object.FindAll<Engine.Button>()[^1].Click();
        Rest(session);
        Skip(TimeSpan.FromDays(32));
        session.See("EventNoticePopup");
        Assert.Contains(Utilities.GetLocalize("expired"), TimeLeft());
        if (kind == PopupHomeType.EventBig)
            BeginAnew<BigEventData>();
        else
            BeginAnew<SmallEventData>();
        session.Bed.Run(0.5);
        Assert.DoesNotContain(Utilities.GetLocalize("expired"), TimeLeft());
        Assert.Equal(kind == PopupHomeType.EventBig, session.Game.Shows("_menuView"));
        Assert.Empty(session.Bed.Failures);

        string TimeLeft() => session.Game.Root.Named("_txtTimeLeft")!.Get<Engine.Text>()!.Value;

        // Going through JSON gives a new object, so the screen meets fresh data and not the
        // instance it already holds. The end moves by 40 days, which is 3,456,000 seconds. That is
        // more than the 32 days skipped before, so the event runs again on the moved clock.
        static void BeginAnew<T>()
            where T : class
        {
            var next = Newtonsoft.Json.Linq.JObject.FromObject(GlobalData.Get<T>()!);
            next["end_date"] = (long)next["end_date"]! + (long)TimeSpan.FromDays(40).TotalSeconds;
            GlobalData.Set(next.ToObject<T>());
        }
    }

    [Theory]
    [InlineData("winter_market")]
    [InlineData("snowball_days")]
    [InlineData("Noel2020")]
    public void Whoever_looks_at_an_event_past_midnight_can_take_the_next_gift(string id)
    {
        using var session = new SessionBed(running: id);
        session.Settle();
        if (id == "Noel2020")
        {
            session.See("_noel2020EventBtn").Get<Engine.Button>()!.Click();
            session.See("Noel2020Popup");
            Rest(session);
            session.Game.Root.Find<Noel2020PopupController>()!.Object.Named("tabButtonAttendance")!.Get<Noel2020TabButtonController>()!.button.Click();
        }
        else
        {
            session.Bed.Until(static () => GlobalData.Get<List<EventMenuData>>() is not null, "the event is known");
            GameInstaller.Instance.Object.Find<HomeController>()!.OpenPopupByType(PopupHomeType.EventResale);
            EventTests.CellOf(session.Bed, id).Object.Find<Engine.Button>()!.Click();
        }

        // Exactly one button may be clickable, so a calendar that offers several days at once
        // fails here too.
        session.Bed.Until(() => Waiting() == 1, "the first day's gift waits");
        session.Bed.Run(1);
        Rest(session);
        Days().First(static day => day.Interactable).Click();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        // The claim is looked for in the service's store first and on the screen afterwards, so
        // the record is sure to exist when it is changed below.
        session.Bed.Until(() => Task.Run(() => store.Run(() => Taken().Any())).Result, "it is taken");
        session.Bed.Until(() => Waiting() == 0 && !UtilityUI.IsWaiting, "the screen knows it");
        session.Bed.Run(1);
        // The clock stays where it is and the claim moves one day into the past instead, so that
        // today counts as the day after it. Single also demands that there is exactly one such
        // record. The game doesn't learn of the change in the store by itself here, so PlayerState
        // is told to look again.
        Task.Run(() => store.Run(() => Taken().Single().LastDay--)).Wait();
        GameInstaller.Instance.GetManager<PlayerState>().Look("Day");
        session.Bed.Until(() => Waiting() == 1, "the second day's gift waits");
        Assert.Empty(session.Bed.Failures);

        IEnumerable<LocalService.CheckInRecord> Taken() => store.All<LocalService.CheckInRecord>().Where(static record => record.Days == 1);

        int Waiting() => Days().Count(static day => day.Interactable);

        // The first two events have a button for each day's cell, of which the one that can be
        // taken is interactable. Noel2020 has one claim button for its whole calendar, so there
        // the same button must go from 1 to 0 and back to 1.
        IEnumerable<Engine.Button> Days() => id switch
        {
            "winter_market" => session.Game.Root.FindAll<EventDailyRewardCell>().Select(static day => day.Object.Find<Engine.Button>()!),
            "snowball_days" => session.Game.Root.FindAll<Noel2022RewardCell>().Select(static day => day.Object.Find<Engine.Button>()!),
            _ => session.Game.Root.FindAll<Noel2020AttendanceController>().Select(static calendar => calendar.Object.Named("btnClaim")!.Get<Engine.Button>()!),
        };
    }

    /// <summary>
    /// Expects the given screen to be open and at rest. The money is noted before the clock moves,
    /// because the ending must neither charge nor pay. The notice has to come first, then the
    /// screen closes by itself, with no tap from the test, and Menu must show after that.
    /// </summary>
    private static void EndsHome(SessionBed session, string screen)
    {
        var money = (SessionBed.Admin.playerData.gold, SessionBed.Admin.playerData.gem);
        Skip(TimeSpan.FromDays(60));
        session.See("EventNoticePopup");
        session.Bed.Until(() => !session.Game.Shows(screen), "the screen closes");
        Rest(session);
        Assert.Equal(money, (SessionBed.Admin.playerData.gold, SessionBed.Admin.playerData.gem));
        Assert.True(session.Game.Shows("Menu"));
        Assert.Empty(session.Bed.Failures);
    }

    /// <summary>The service's clock, as the game knows it, goes on at once. After two months everything that runs now is over.</summary>
    internal static void Skip(TimeSpan time)
    {
        var day = GlobalData.Get<DailyData>()!;
        // Only the text in the game's DailyData changes, from 2026-12-22T10:00:00Z to
        // 2026-12-22T11:00:00Z for one hour, say. The invariant culture keeps the digits, the
        // colons and the calendar the same on every machine, so that the game can parse the text
        // again.
        day.serverTime = Utilities.ParseISO8601String(day.serverTime!).Add(time).ToString("yyyy-MM-ddTHH:mm:ss'Z'", CultureInfo.InvariantCulture);
    }

    private static void Rest(SessionBed session) => session.Bed.Until(() => session.Game.AtRest, "the screen is at rest");
}
