/*
 * Checks that gifts, late match rewards and wheel prizes are told to the player and counted once,
 * with the balances of the game held against the purse in the service's store. A test settles the
 * session, prepares the service or the shared GlobalData, and then taps through the popups. Since
 * the game learns of bookings later, HasCountedAll is polled until both sides agree. Some tests
 * tear popups down or begin the session again in between, because a reward has to outlive both.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Rewards;

/// <summary>The gift of the day, the dragon's wheel and the first quests, with the real service behind them.</summary>
public sealed class GiftTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    /// <summary>
    /// Searched anew at each use, so it follows the current game after a new start.
    /// </summary>
    private static HomeController Home => Game.Current.Root.Find<HomeController>()!;

    public void Dispose() => session.Dispose();

    [Fact]
    public void The_gift_of_the_day_is_taken_once_and_counted_once()
    {
        session.Settle();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        // The quantity must be the same before and after the tap, while the number shown goes from
        // 500 to 700. So the gift's 200 are counted before it is taken, and taking it must not add
        // them again.
        var gold = CurrencyManager.Instance.Quantity(Currency.GOLD);
        Assert.True(Bed.Game.Shows("_goNotifyDailyLogin"));
        Assert.Equal("500", Bed.TextOf("_txtGold"));

        Bed.Tap("_dailyLoginBtn");
        session.See("SmallEventRewardPopup");
        Save("gift-taken");
        Assert.False(Bed.Game.Shows("_goNotifyDailyLogin"));
        Assert.Equal("700", Bed.TextOf("_txtGold"));
        Assert.Equal(gold, CurrencyManager.Instance.Quantity(Currency.GOLD));
        Bed.Run(1.5);
        Bed.Press(Key.Escape);
        Bed.Until(() => !Bed.Game.Shows("DailyLoginPopup"), "the calendar closes with its gift");

        // the second visit only shows the calendar
        Bed.Run(1);
        Bed.Tap("_dailyLoginBtn");
        session.See("DailyLoginPopup");
        // Gives a second gift the time to open before its absence is checked.
        Bed.Run(3);
        Save("gift-calendar");
        Assert.False(Bed.Game.Shows("SmallEventRewardPopup"));
        Assert.Empty(Bed.Failures);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gift_counts_also_when_the_day_is_read_anew_before_it_is_taken(bool withEscape)
    {
        session.Settle();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Game.Current.Root.Find<HomeDay>()!.GreetWithGift();
        session.See("DailyLoginPopup");
        Bed.Run(1);
        // A clone has the same values in another object, as a new read would bring. Taking the
        // gift must still mark the data that is current now, though the popup was opened before
        // it.
        GlobalData.Set(Tool.Clone(GlobalData.Get<DailyData>()));
        // Escape takes the gift too, so both ways have to lead to the reward.
        if (withEscape)
            Bed.Press(Key.Escape);
        else
            Bed.Tap("_claimBtn");
        session.See("SmallEventRewardPopup");
        Assert.False(Bed.Game.Shows("_goNotifyDailyLogin"));
        Assert.Equal("700", Bed.TextOf("_txtGold"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_match_that_ended_after_the_player_had_died_and_left_tells_its_reward_at_home_and_in_a_partys_room(bool inRoom)
    {
        session.Settle();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        // Covers home with the party's room, so the reward has to find its way over another
        // screen.
        if (inRoom)
            GameInstaller.Instance.GetManager<GameManager>().Cover(ScreenGame.PlayWithFriends, Home);
        var (me, desk) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<IPlayers>());
        // Pay books the reward and Tell only announces it. The clothes are emptied in what is
        // told, so no box joins the popup.
        var pay = desk.Pay(me, new MatchOutcome("m1", "TextMatch", Won: true, Drawn: false, Alive: false, Alone: false, (int)RoleCode.Seer, (int)GangCode.Villager, DateTimeOffset.UtcNow));
        desk.Tell(me, new LateReward("m1", Won: true, (int)RoleCode.Seer, (int)GangCode.Villager, pay with { Clothes = [] }));
        session.See("LateRewardPopup");

        // the next match may begin just now
        GameInstaller.Instance.GetManager<PopupManager>().RemoveAllPopup();
        Assert.False(Bed.Game.Shows("LateRewardPopup"));
        session.See("LateRewardPopup");
        Bed.Until(() => Bed.Game.Shows("claimBtn"), "everything is counted");
        Save("late-reward");
        Assert.Equal((pay.Gold, pay.Experience), (int.Parse(Bed.TextOf("txt_gold"), CultureInfo.CurrentCulture), int.Parse(Bed.TextOf("txt_exp"), CultureInfo.CurrentCulture)));
        // The pattern matches whatever the store is and just gives it a name inside the
        // expression, so the 0 is never compared.
        Assert.Equal(session.Village.GetRequiredService<Store>() is var store ? store.Run(() => store.Of<Purse>(me).Balance(Currency.GOLD)) : 0, CurrencyManager.Instance.Quantity(Currency.GOLD));
        Bed.Tap("claimBtn");
        // After the claim five seconds must pass without the popup, in contrast to its return
        // above.
        Bed.Run(5);
        Assert.False(Bed.Game.Shows("LateRewardPopup"));
        Assert.Empty(Bed.Failures);
    }

    /// <summary>The window was closed between the end of the match and the screen with its rewards.</summary>
    [Fact]
    public void What_a_match_has_brought_is_told_at_the_next_start_when_nobody_has_seen_it()
    {
        session.Settle();
        // The result is posted with no screen to show it, and Begin then starts the game again.
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = "m1", exp = 40, gold = 70, playerRole = RoleCode.Seer, winGang = GangCode.Villager, lsNewbieSkin = ["m_hat_001"] });
        session.Begin().See("LateRewardPopup");
        Bed.Until(() => Bed.Game.Shows("claimBtn"), "everything is counted");
        Assert.Equal("70", Bed.TextOf("txt_gold"));
        // Nothing was claimed, yet the second start stays silent: having been shown and counted is
        // enough here.
        session.Begin().See("Menu");
        Bed.Run(5);
        Assert.False(Bed.Game.Shows("LateRewardPopup"));
    }

    [Fact]
    public void The_wheel_stops_at_what_the_service_has_drawn_and_books_it_once()
    {
        session.Settle();
        Bed.Until(() => GlobalData.Get<PlayerSpinData>() is not null, "the wheel is known");
        // Ten keys on top of the one the player has make 11.
        Give(Currency.KEY_DRAGON_SPIN, 10);
        // The gift was made at the service alone, so the inventory is read again to bring the keys
        // into the game.
        _ = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => CurrencyManager.Instance.Quantity(Currency.KEY_DRAGON_SPIN) == 11, "the keys are there");
        Home.ShowDragonSpin();
        session.See("NewWheelMenu");
        Bed.Until(() => Bed.Game.AtRest && !Bed.Game.Shows("_goLoading"), "the wheel is ready");
        Save("wheel");
        // Noted before the swap, as the wait below needs the old value to see that the outfits
        // have changed.
        var outfits = Outfits();
        Bed.Tap("_btnResetSpin");
        session.See("ResetLuckySpinPopup");
        Bed.Run(0.5);
        Save("wheel-swap");
        Bed.Tap("_btnReset");
        Bed.Until(() => Outfits() != outfits && !Bed.Game.Shows("ResetLuckySpinPopup") && !Bed.Game.Shows("_goLoading"), "other outfits are on the wheel");

        Bed.Tap("_spinOneBtn");
        session.See("_skipBtn");
        Save("wheel-turning");
        session.See("_goResultPopup");
        Bed.Run(1);
        var wheel = Bed.Game.Shown("_rtSpinner")!.Box!;
        // Brings the turn into 0 to 360 with the sign reversed, since % keeps a negative sign. A
        // turn of -735 gives 735, then 15; a turn of 345 gives -345, then also 15.
        var up = (-wheel.Turn % 360 + 360) % 360;
        // A rest of 15 is the middle of a 30 degree field, so the wheel never stops on a border.
        Assert.Equal(15, up % 30, 0.1);
        // Still 11, so the first single turn has cost no key. The ten turns that follow take ten
        // and leave 1.
        Assert.Equal(11, CurrencyManager.Instance.Quantity(Currency.KEY_DRAGON_SPIN));
        Bed.Tap("_closeResultBtn");

        Bed.Tap("_spinTenBtn");
        session.See("_skipBtn");
        Bed.Run(3);
        Save("wheel-ten");
        // Cuts the turning short; the result must still come with its prizes.
        Bed.Tap("_skipBtn");
        session.See("_goResultPopup");
        Bed.Run(1);
        Save("wheel-result");
        Assert.All(Bed.Game.Shown("_goResultPopup")!.FindAll<WheelResultCell>().Where(static cell => cell.Object.Active), static cell => Assert.NotEqual("", cell.Object.Named("_txtName")!.Get<Engine.Text>()!.Value));
        Bed.Tap("_closeResultBtn");
        Assert.Equal(1, CurrencyManager.Instance.Quantity(Currency.KEY_DRAGON_SPIN));

        // eleven turns are enough for the first gift
        Bed.Until(HasCountedAll, "all prizes are counted");
        // Taken after the prizes have arrived, so that the gift is the only difference left to
        // find.
        var shown = Balances();
        Bed.Game.Root.Find<WheelProgressRewardCell>()!.Object.Named("_btn")!.Get<Button>()!.Click();
        session.See("RewardsPopup");
        Save("wheel-gift");
        Assert.Equal("Common fragments", Bed.TextOf("_txtName"));
        // The gift is 20 common fragments, and the other balances must stay as they were.
        shown[Currency.FRAG_COMMON] += 20;
        Bed.Until(HasCountedAll, "the gift is counted");
        Assert.Equal(shown, Balances());
        Assert.Empty(Bed.Failures);
    }

    /// <summary>A new season has other outfits. The player's own turns are told first.</summary>
    [Fact]
    public void A_new_day_reads_all_of_the_open_wheel()
    {
        session.Settle();
        Bed.Until(static () => GlobalData.Get<PlayerSpinData>() is not null, "the wheel is known");
        Home.ShowDragonSpin();
        session.See("NewWheelMenu");
        Bed.Until(() => Bed.Game.AtRest && !Bed.Game.Shows("_goLoading"), "the wheel is ready");
        // An empty setting replaces the outfits, so finding some at the end proves that they were
        // read again.
        GlobalData.Set(new RoiSpinnerSetting());
        Events.EventEndTests.Skip(TimeSpan.FromDays(1));
        // Sets the same data once more after the jump of a day, so the wheel hears of the turns
        // before it has new outfits.
        GlobalData.Set(GlobalData.Get<PlayerSpinData>());
        Bed.Until(static () => GlobalData.Get<RoiSpinnerSetting>() is { LsGroupSkinReward.Count: > 0 }, "the outfits are here");
    }

    /// <summary>Else "OK" below "No swaps left" would pay for one.</summary>
    [Fact]
    public void Swaps_of_the_new_day_show_though_the_wheel_hears_of_them_first()
    {
        session.Settle();
        // No resetTimes are given, so there are 0 swaps left and the price stays hidden. The
        // refresh is 60 seconds ahead, within the present day.
        var data = new ResetSpinData { price = new() { itemId = Currency.GEM, quantity = 10 }, maxResetTimes = 3, tsRefresh = GlobalData.Get<DailyData>()!.estimatedServerTime + 60 };
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ResetLuckySpinPopup>(UtilityUI.canvasOverlayTf!).SetData(data, null, Currency.GEM);
        Assert.False(Bed.Game.Shows("_txtPrice"));
        (data.resetTimes, data.tsRefresh) = (3, data.tsRefresh + Constant.ONE_DAY_DURATION_IN_SECONDS);
        // The popup got no new data: the object it holds was changed in place to 3 swaps and a
        // refresh one day later, and it has to notice that by itself.
        Bed.Until(() => Bed.Game.Shows("_txtPrice"), "a swap has its price again");
    }

    /// <param name="isTornAway">The party's next match begins while the wheel turns.</param>
    /// <param name="isClosed">And then the window is closed.</param>
    [Theory]
    [InlineData("GM", "SmallEventRewardPopup")]
    [InlineData("GM", "SmallEventRewardPopup", true)]
    [InlineData("GM", "SmallEventRewardPopup", true, true)]
    [InlineData("SmallBox", "OpenLotteryBoxPopup")]
    [InlineData("SmallBox", "OpenLotteryBoxPopup", true)]
    [InlineData("fragCommon", "SmallEventRewardPopup")]
    [InlineData("fragEpic", "SmallEventRewardPopup")]
    public void The_turn_after_a_match_counts_and_gives_what_the_service_has_booked(string prize, string shown, bool isTornAway = false, bool isClosed = false)
    {
        session.Settle();
        // Gives the wanted prize the rate 1 and the other places 0, so the draw is certain. This
        // has to happen before the wheel is turned.
        foreach (var place in session.Village.GetRequiredService<GameData>().Call("lucky-turn")["lsReward"]!.AsArray())
            place!["rate"] = (string?)place["type"] == prize ? 1.0 : 0.0;
        Bed.Until(() => Bed.Game.AtRest && GlobalData.Get<SpinEndGamePlayerData>() is not null, "home is at rest");
        var store = session.Village.GetRequiredService<Store>();
        // Puts a finished match into the log, as this wheel is turned after a match.
        store.Run(() => store.Of<MatchLog>(SessionBed.Admin.playerData.playerId).Matches.Add(new MatchEntry("finished", "TextMatch", 16, 3, DateTimeOffset.UtcNow, new MatchPay(0, 0, 0, 0))));
        var turn = new SpinTurn();
        var popup = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<SpinPopup>(UtilityUI.canvasOverlayTf!);
        // Runs the reward's action as soon as the popup hands it over, with nothing shown in
        // between.
        popup.SetData(turn, static reward => reward());
        Bed.Tap("spinBtn");
        session.See("claimBtn");
        Save("turn");
        Bed.Tap("claimBtn");
        if (isTornAway)
        {
            // whatever shows on the way goes, too
            for (var look = 0; look < 2; look++)
            {
                Bed.Run(1);
                Bed.Game.Root.FindAll<BasePopup>().ForEach(static open => open.Object.DestroyNow());
            }
        }
        else
        {
            Bed.Until(() => turn.isHasClaimedReward, "the wheel has stopped");
            // Checked only when the popup lived to its end; a torn one may not have marked the
            // turn.
            Assert.Equal(1, GlobalData.Get<SpinEndGamePlayerData>()!.count);
        }

        if (isClosed)
        {
            // After the new start the prize can come from nowhere but what was kept or booked
            // before.
            session.Begin().See("Menu");
            SessionBed.SkipFirstSteps();
        }

        session.See(shown);
        Bed.Run(2.5);
        Save("turn-won-" + prize);
        // The player must read a name and not the raw id of the prize.
        Assert.DoesNotContain(Bed.Game.Root.FindAll<Text>(), text => text.Value.Contains(prize));
        // Prizes without fragments expect no such text: Find then gives null, which becomes the
        // empty string.
        Assert.Equal(prize switch { "fragCommon" => "Common fragments", "fragEpic" => "Epic fragment", _ => "" }, Bed.Game.Root.FindAll<Text>().Find(static text => text.Value.Contains("fragment"))?.Value ?? "");
        // More than one popup would tell the same prize twice.
        Assert.Single(Bed.Game.Root.FindAll<BasePopup>(), static popup => popup is EventRewardPopup or OpenLotteryBoxPopup);

        Bed.Until(HasCountedAll, "the prize is counted");
        Assert.Empty(Bed.Failures);
    }

    // what the game shows is what the service has booked
    private bool HasCountedAll()
    {
        var (store, me) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId);
        // GL and GM are compared with the purse's Balance, the other ids with its Count. One
        // difference is enough for false, so the callers poll this until the game has caught up.
        return store.Run(() => Balances().All(entry => entry.Value == (entry.Key is "GL" or "GM" ? store.Of<Purse>(me).Balance(entry.Key) : store.Of<Purse>(me).Count(entry.Key))));
    }

    /// <summary>
    /// The index changes when the outfits are swapped, which makes it a cheap sign of a new set.
    /// </summary>
    private static double Outfits() => GlobalData.Get<PlayerSpinData>()!.playerSpinDailyData.skinRewardIndex;

    /// <summary>
    /// Makes a new dictionary at each call, so a test may add an expected gift to one without
    /// touching the game's numbers.
    /// </summary>
    private static Dictionary<string, int> Balances() =>
        new[] { Currency.GOLD, Currency.GEM, Currency.KEY_DRAGON_SPIN, Currency.FRAG_COMMON, Currency.FRAG_RARE, Currency.FRAG_EPIC }.ToDictionary(static id => id, CurrencyManager.Instance.Quantity);

    /// <summary>
    /// Books at the service only; the game doesn't know of it until it reads the inventory.
    /// </summary>
    private void Give(string id, int quantity)
    {
        var store = session.Village.GetRequiredService<Store>();
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [KeyValuePair.Create(id, quantity)]));
    }

    private void Save(string name)
    {
        if (Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") is { } folder)
            Bed.Save(Path.Combine(folder, name + ".png"));
    }
}
