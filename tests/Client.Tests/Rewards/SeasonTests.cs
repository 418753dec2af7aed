/*
 * Plays the battle pass, its seasons and the daily quests through the client's own screens, and
 * compares what the client shows with what the local service has booked. The screen tests first
 * call Grow, which seeds the service's store, starts the client and clears the pop-ups; then they
 * tap, wait with Bed.Until and assert. Balance and Purse read the service's side, while
 * CurrencyManager and GlobalData hold the client's copy, so a pair of equal numbers shows that
 * both sides agree. The badge and sum tests call plain functions and need no screen.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Rewards;

/// <summary>The battle pass and the quests that lead through it.</summary>
public sealed class SeasonTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no test sees the purse, pass
    /// or pop-ups that another left behind, and Dispose ends just this one's session.
    /// </summary>
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    private static string Me => SessionBed.Admin.playerData.playerId;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_player_takes_buys_and_opens_what_the_pass_holds_and_is_booked_once_for_each()
    {
        Grow();
        Bed.Tap("_btnBattlePass");
        session.See("BattlePassPrefab");
        Rest();

        // however often somebody taps
        var gold = Balance("GL");
        // Cell runs the bed for a moment before it returns the button, so the second click comes
        // while the first is already under way. Two bookings would bring 1000 gold instead of 500.
        Cell(1, 1).Click();
        Cell(1, 1).Click();
        session.See("SmallEventRewardPopup");
        CloseAll();
        Bed.Until(() => Cell(1, 1).Object.Named("_objClaimed")!.ActiveSelf, "the reward is marked as taken");
        // The client's count follows the service with a delay, so it is waited for; the service's
        // own balance can then be compared at once.
        Bed.Until(() => CurrencyManager.Instance.Quantity("GL") == gold + 500, "the gold has come");
        Assert.Equal(gold + 500, Balance("GL"));

        // the next level for gems
        Assert.True(Cell(2, 1).Object.Named("_iconLock")!.ActiveSelf);
        Bed.Game.Shown("_btnUnlockLevel")!.Get<Button>()!.Click();
        session.See("ConfirmGemPopup");
        Rest();
        Bed.Tap("okBtn");
        // The level comes from the service's answer. Waiting for it first makes sure that the
        // price has been paid when the gems are compared: 1000 from Grow less 60 for the level
        // leaves 940 on both sides.
        Bed.Until(() => GlobalData.Get<BattlePassResponse>()!.ProgressStar.Level == 2, "a level higher");
        Assert.Equal((940, 940), (Balance("GM"), CurrencyManager.Instance.Quantity("GM")));
        Rest();

        Assert.Equal("Buy", Bed.Game.Shown("_txtPrice")!.Get<Text>()!.Value);
        Bed.Tap("_btnPurchase");
        session.See("BuyBattlePassViewPopup");
        Rest();
        // This way works only because Grow put one ticket into the purse; the count of 0 further
        // down shows that exactly this one was spent.
        Bed.Tap("_btnUseTicket");
        session.See("UseTickedBattlePassPopup");
        Rest();
        Bed.Tap("okBtn");
        session.See("UnLockRewardBattlePassPopup");
        Assert.Equal((0, 0), (Purse().Count(LocalService.BattlePass.Ticket), GlobalData.Get<TickedBattlePassData>()!.Quantity));
        // Track 2 opens on level 2 because both steps came before: the level was bought with gems
        // and the ticket was used.
        Assert.False(Cell(2, 2).Object.Named("_iconLock")!.ActiveSelf);
        Rest();
        // The key has to close the pop-up by itself here, which is why CloseAll isn't used.
        Bed.Press(Key.Return);
        Rest();
        Assert.False(Bed.Game.Shows("UnLockRewardBattlePassPopup"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_page_that_opens_on_a_broken_line_fills_when_the_line_is_back()
    {
        Grow();
        // Only the call that loads the pass is cut; other requests get null from the script, so
        // the menu and the rest of the client go on working.
        session.Script = static request => request.Call == "POST /v1/api/battle_pass" ? Answer.Cut : null;
        Bed.Tap("_btnBattlePass");
        // The list is kept from the first opening. As the last wait looks at this same object, it
        // proves that the open page fills itself and needn't be opened again.
        var levels = session.See("BattlePassPrefab").Find<List>()!;
        Bed.Until(() => session.Messages.Any(), "the player is told");
        CloseAll();
        Assert.Equal(0, levels.Count);
        // The line has to be back before Look asks for the pass record again, or the new request
        // would be cut like the first.
        session.Script = null;
        GameInstaller.Instance.GetManager<PlayerState>().Look("PassRecord");
        Bed.Until(() => levels.Count > 0, "the levels show");
    }

    /// <summary>Rows above and below turn out longer than expected when they come into sight.</summary>
    [Fact]
    public void The_way_to_the_next_level_begins_below_the_last_reward_that_is_open()
    {
        Grow(stars: 4100);
        Bed.Tap("_btnBattlePass");
        var list = session.See("BattlePassPrefab").Find<List>()!;
        Bed.Until(() => list.Count > 0, "the levels show");
        Rest();
        Check();
        // Going to the top and back brings other rows into sight in between, so the second check
        // sees the button after the rows' heights may have changed.
        list.ScrollPosition = 0;
        Rest();
        list.JumpToDataIndex(8, 0.5f, 0.5f);
        Rest();
        Check();

        void Check()
        {
            // Rows count from 0, so row 8 is level 9. The middle of the button's left edge must
            // lie between the lower edge of that level's free reward and the upper edge of the
            // next one's. Screen Y grows downwards.
            var (row, button) = (list.CellOf(8)!.Object.Children[1].Box!, Bed.Game.Shown("_btnUnlockLevel")!.Box!);
            Assert.InRange(button.ToScreen(new(0, button.Frame.Height / 2)).Y, row.ToScreen(new(0, row.Frame.Height)).Y, list.CellOf(9)!.Object.Children[1].Box!.ToScreen(default).Y);
        }
    }

    [Fact]
    public void Another_season_can_be_looked_at_and_played()
    {
        Grow();
        var own = SessionBed.Admin.GetCurrentUnlockBattlePassSeasonId();
        // Picks the season after the player's own within 1 to 4, so it differs from it in each
        // case: 1 gives 2, and 4 gives 1.
        var other = own % 4 + 1;
        Bed.Tap("_btnBattlePass");
        session.See("_btnSeason");
        Rest();
        Assert.False(Bed.Game.Shows("_btnActive"));
        Bed.Tap("_btnSeason");
        Bed.Until(() => Bed.Game.Root.FindAll<SeasonBattlePassCell>().Count == 4, "all seasons are listed");
        Rest();
        Assert.All(Bed.Game.Root.FindAll<SeasonBattlePassCell>(), static row => Assert.False(row.Object.Named("_bgLoading")!.Active));
        // The row is found by its localized title with the season's number in it, so the test
        // depends neither on the order of the rows nor on the language.
        Bed.Game.Root.FindAll<SeasonBattlePassCell>().Find(row => row.Object.Named("_txtLoadingTitle")!.Get<Text>()!.Value == Utilities.GetLocalizeParameter(Utilities.GetLocalize("battle_pass"), $"{other}"))!
            .Object.Named("_btnClick")!.Get<Button>()!.Click();
        session.See("_btnActive");
        Rest();
        // Looking at a season must not switch to it: until _btnActive is tapped and confirmed, the
        // client's pass is still the player's own.
        Assert.Equal(own, GlobalData.Get<BattlePassResponse>()!.Season);
        Bed.Tap("_btnActive");
        Rest();
        Bed.Tap("okBtn");
        Bed.Until(() => !Bed.Game.Shows("_btnActive"), "it is played");
        Assert.Equal((other, other), (SessionBed.Admin.GetCurrentUnlockBattlePassSeasonId(), GlobalData.Get<BattlePassResponse>()!.Season));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_done_quest_pays_once_feeds_the_piggy_and_counts_for_the_gift_of_the_day()
    {
        Grow();
        // The starting values are read before the quest menu opens, since the claim changes all
        // three.
        var piggy = GlobalData.Get<QuestProgress>()!.piggyBankStatus!.gem;
        var (gold, stars) = (Balance("GL"), GlobalData.Get<BattlePassResponse>()!.ProgressStar.Current);
        Bed.Tap("_dailyQuestBtn");
        session.See("QuestMenu");
        Bed.Until(() => Bed.Game.Root.FindAll<QuestCellView>().Count > 2, "the quests show");
        Rest();
        var done = Bed.Game.Root.FindAll<QuestCellView>()[0].Object;
        // Unlike the clicks on the pass, these two follow each other without a frame between them,
        // so the second arrives before any answer can have been handled.
        done.Named("_btnClaim")!.Get<Button>()!.Click();
        done.Named("_btnClaim")!.Get<Button>()!.Click();
        Bed.Until(() => Bed.Game.Shown("_bigReward")!.Named("_txtProgress")!.Get<Text>()!.Value.StartsWith("1/", StringComparison.Ordinal), "it counts for the gift");
        // Waits for any rise and then compares exactly: a quest that paid twice would show as gold
        // + 100.
        Bed.Until(() => CurrencyManager.Instance.Quantity("GL") > gold, "the gold has come");
        Assert.Equal((gold + 50, gold + 50), (Balance("GL"), CurrencyManager.Instance.Quantity("GL")));
        Bed.Until(() => GlobalData.Get<QuestProgress>()!.piggyBankStatus!.gem > piggy, "the piggy is fed");
        Bed.Until(() => GlobalData.Get<BattlePassResponse>()!.ProgressStar.Current > stars, "the stars have come");

        // the row stays where it was tapped, although the service tells what is taken last
        Assert.Equal("Claimed", GlobalData.Get<QuestProgress>()!.lsDailyQuest![^1].status);
        // The topmost row is found by its place on the screen, since the service's list now has
        // the claimed quest at its end.
        Assert.True(Bed.Game.Root.FindAll<QuestCellView>().MinBy(static row => row.Object.Box!.ToScreen(default).Y)!.Object.Named("_imgClaimed")!.ActiveSelf);
        Assert.Empty(Bed.Failures);
    }

    /// <summary>
    /// The badge is the index of the highest milestone reached among 5, 10 and 20: 12 gifts pass 10
    /// and give 1, and 99 stay at 2. With no gifts it is 0 as well, the same as after the first
    /// milestone.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(7, 0)]
    [InlineData(12, 1)]
    [InlineData(20, 2)]
    [InlineData(99, 2)]
    public void Gifts_bring_the_badge_of_the_last_milestone(int gifts, int badge) => Assert.Equal(badge, SendBattlepassPopup.BadgeOf([5, 10, 20], gifts));

    [Fact]
    public void An_offer_sums_what_it_brings_on_the_levels_that_the_player_has_passed()
    {
        var pass = new BattlePassResponse { ProgressStar = new ProgressStar { Level = 3 } };
        pass.LsBattlePassData.AddRange([Level(1, ("GM", 50, false), ("GL", 10, true)), Level(2, ("GM", 30.9, false), ("", 5, false)), Level(3, ("GM", 7, false), ("fragRare", 2, false))]);
        // With true, the levels below the player's level 3 count: 50 and 30.9 GM make 80.9, which
        // comes out as 80, and the GL is left out because it is taken. With false, level 3 itself
        // counts.
        Assert.Equal(["GM 80"], PassReward.Sum(pass, true).Select(static sum => $"{sum.itemId} {sum.quantity}"));
        Assert.Equal(["GM 7", "fragRare 2"], PassReward.Sum(pass, false).Select(static sum => $"{sum.itemId} {sum.quantity}"));

        // Rewards are keyed by their position as text, "0" for the first, so one level may hold
        // the same currency more than once.
        static BattlePassData Level(int level, params (string Id, double Quantity, bool IsTaken)[] rewards) => new()
        {
            Level = level,
            Reward = rewards.Index().ToDictionary(static entry => entry.Index.ToString(), static entry => new ItemRewardBattlePass { Currency = entry.Item.Id, Quantity = entry.Item.Quantity, IsClaim = entry.Item.IsTaken }),
        };
    }

    // somebody who has played for some weeks comes back
    private void Grow(int stars = 0)
    {
        // Everything is written to the store before Begin, so the client already finds the gems,
        // the ticket and the stars when it loads.
        session.Settle();
        var (me, store) = (Me, session.Village.GetRequiredService<Store>());
        store.Run(() =>
        {
            store.Of<Player>(me).LevelPoints = 4000;
            store.Of<Purse>(me).Money["GM"] = 1000;
            // Stars go through the pass's own AddPoints instead of being written into the record,
            // so the level is worked out as it is in play.
            session.Village.GetRequiredService<LocalService.BattlePass>().AddPoints(store.Find<Player>(me)!, stars);
            store.Of<Purse>(me).Add(LocalService.BattlePass.Ticket, 1, DateTimeOffset.UtcNow);
        });
        session.Begin().See("Menu");
        SessionBed.SkipFirstSteps();
        Bed.Until(() => Bed.Game.Shows("_btnBattlePass"), "the pass can be opened");
        // Pop-ups that greet the player would lie over the button and take the taps meant for it.
        CloseAll();
    }

    private void CloseAll()
    {
        Rest();
        // Searches afresh after each Hide, because closing one pop-up can bring up the next. Those
        // already closing are passed over, so none is hidden twice.
        while (Bed.Game.Root.FindAll<BasePopup>().Find(static popup => popup is { Object.Active: true, IsClosing: false }) is { } popup)
        {
            popup.Hide();
            Bed.Run(1);
        }

        Rest();
    }

    /// <param name="track">1 for the free reward.</param>
    private Button Cell(int level, int track)
    {
        // Levels count from 1 and rows from 0. The jump and the short run bring the row into sight
        // before its cell is asked for, so each call also moves the list and lets time pass.
        var list = Bed.Game.Shown("BattlePassPrefab")!.Find<List>()!;
        Bed.Until(() => list.Count > 0, "the levels show");
        list.JumpToDataIndex(level - 1);
        Bed.Run(0.2);
        return list.CellOf(level - 1)!.Object.Children[track].Get<Button>()!;
    }

    /// <summary>
    /// The var pattern matches whatever it gets and serves only to name the store within one
    /// expression, so the null branch is not reached.
    /// </summary>
    private Purse Purse() => session.Village.GetRequiredService<Store>() is var store ? store.Run(() => store.Of<Purse>(Me)) : null!;

    private int Balance(string currency) => Purse().Balance(currency);

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
