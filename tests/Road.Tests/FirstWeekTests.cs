/*
 * Leads a player through seven days, and in a second test through two Mondays, with a calendar
 * that the test sets by hand. A day begins with Almanac.Rise and a start of the game; Greet then
 * works through the waiting popups, Play pays three match results, and a second start brings the
 * evening's greeting before wheel, quests and pass are used. Both tests fill the player field
 * first, because the helpers work on it. What Greet adds to opened is judged after the seventh
 * day.
 */
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>A player's first seven days: what waits for him each morning, and what he takes home.</summary>
public sealed class FirstWeekTests(ITestOutputHelper output)
{
    private const int MatchesADay = 3;

    private static readonly Type[] offers = [typeof(BattlePassPromoPopup), typeof(MonthlyCardPromoPopup), typeof(ShopGemPromoPopup), typeof(PiggyBankPromoPopup)];

    private readonly Almanac almanac = new();
    private readonly List<(int Day, string Feature)> opened = [];
    private Traveller player = null!;

    private static PlayfabPlayerData Me => GameInstaller.Instance.GetManager<DataAdmin>().playerData;

    [Fact]
    public void Every_day_has_something_to_do_to_take_and_to_look_forward_to()
    {
        var album = Path.Combine(Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.Combine(AppContext.BaseDirectory, "pictures"), "week");
        if (Directory.Exists(album))
            Directory.Delete(album, recursive: true);
        Directory.CreateDirectory(album);
        output.WriteLine($"Pictures of each day: {album}");
        using (player = new Traveller(album: album, clock: almanac, grows: true))
        {
            player.ComeHome();
            for (var day = 1; day <= 7; day++)
            {
                // The calendar has to move before the start, so that the morning's greeting
                // already belongs to the new day.
                almanac.Rise(day);
                player.StartGame();
                var morning = Greet(day, "morning");
                Assert.Contains(typeof(DailyLoginPopup), morning);
                // With three matches the numbers 0, 1 and 2 give a win, a loss and a win.
                for (var match = 0; match < MatchesADay; match++)
                    Play($"{day} {match}", won: match % 2 == 0);

                player.StartGame();
                var evening = Greet(day, "evening");
                Assert.Contains(typeof(NewbieQuestPopup), evening);
                Assert.All(offers, offer => Assert.InRange(morning.Count(offer.Equals), 0, 1));
                TurnWheel(day);
                TakeQuests(day);
                if (day >= 4)
                    TakeFromPass(day);
                player.CountMoney();
            }

            output.WriteLine(string.Join(Environment.NewLine, opened));
            // The text stands for the feature: one that is announced twice, on the same day or a
            // later one, makes the distinct count smaller and fails here.
            Assert.Equal(opened.Count, opened.DistinctBy(static news => news.Feature).Count());
            // what the wheel brings can lead to the next level a day sooner
            Assert.InRange(opened.Select(static news => news.Day).Distinct().Count(), 5, 7);
            Assert.Empty(player.Bed.Failures);
        }
    }

    [Fact]
    public void Whoever_plays_only_on_Mondays_hears_of_the_new_roles_each_time()
    {
        using (player = new Traveller(clock: almanac))
        {
            player.ComeHome();
            // The almanac's first day is a Thursday, so day 5 is the Monday after it and day 12
            // the Monday a week later.
            foreach (var monday in (int[])[5, 12])
            {
                almanac.Rise(monday);
                player.StartGame();
                Assert.Single(player.Greetings(), static popup => popup is WeeklyRoleNoticePopup);
            }
        }
    }

    /// <summary>Takes whatever greets the player at home, and tells what it was.</summary>
    private List<Type> Greet(int day, string time)
    {
        var met = new List<Type>();
        foreach (var popup in player.Greetings())
        {
            // tomorrow's quest stands above the one that is done
            if (popup is NewbieQuestPopup && day < 7)
                Assert.True(player.Reads(Utilities.GetLocalize("QUEST_OPEN_NEXT_DAY")));
            met.Add(popup.GetType());
            player.Photograph($"{day}-{time}-{popup.GetType().Name}");
            if (player.TapOne("_claimBtn"))
                player.Rest();

            // several features can open at once
            while (popup is FeatureUnlockPopup && popup.Exists() && !popup.IsClosing)
            {
                // The text has to be read before the tap, which leads on to the next feature or
                // closes the popup; two features in one popup give two entries with the same day.
                opened.Add((day, player.Bed.TextOf("_txtDesc")));
                player.Tap("_btnTapToContinue");
                player.Rest();
                player.Rest();
            }
        }

        player.Photograph($"{day}-{time}-home");
        return met;
    }

    /// <summary>
    /// No match is played here: the outcome goes straight to the service's IPlayers and carries the
    /// almanac's time, so it belongs to the day being played. The match's name, such as "2 0" for
    /// the first one of day two, differs each time.
    /// </summary>
    private void Play(string match, bool won)
    {
        var outcome = new MatchOutcome(match, "TextMatch", won, Drawn: false, Alive: won, Alone: false, Role: (int)RoleCode.Villager, Gang: (int)GangCode.Villager, almanac.GetUtcNow())
        {
            Deeds = new Dictionary<string, int> { ["ThrowWeapon"] = 2 },
        };
        var (players, me) = (player.Village.GetRequiredService<IPlayers>(), Me.playerId);
        // Wait holds the test until the payment is done and throws if it fails, so the evening's
        // start comes after all results are paid.
        Task.Run(() => players.Pay(me, outcome)).Wait();
    }

    private void TurnWheel(int day)
    {
        player.Tap("_dragonSpinnerBtn");
        player.See("_spinOneBtn");
        player.Rest();
        Assert.Equal(Utilities.GetLocalize("free"), player.Bed.TextOf("_spinOnePriceTxt"));
        player.Tap("_spinOneBtn");
        // The condition does more than look: whenever it is asked while a RewardsPopup stands at
        // rest, it presses Escape, until the button that closes the result shows.
        player.Until(
            () =>
            {
                // an outfit shows itself first
                if (player.Game.Shows("RewardsPopup") && player.Game.AtRest)
                    player.Bed.Press(Key.Escape);
                return player.Game.Shows("_closeResultBtn");
            },
            "the wheel has stopped");
        player.Rest();
        player.Photograph($"{day}-wheel");
        player.Tap("_closeResultBtn");
        player.Rest();
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("_spinOneBtn");
        player.Rest();
    }

    private void TakeQuests(int day)
    {
        player.Tap("_dailyQuestBtn");
        player.See("_questTable");
        player.Rest();
        player.Photograph($"{day}-quests");
        // The ids are fixed in a list first, because each click changes a status while the loop
        // runs.
        foreach (var id in Quests().lsDailyQuest!.Where(static quest => quest.status == "Completed").Select(static quest => quest.questId).ToList())
        {
            // The click takes the first usable button among all rows, not one looked up by id, so
            // the ids have to come in the order of the rows.
            player.Game.Root.FindAll<QuestCellView>().SelectMany(static row => row.Object.FindAll<Button>()).First(static button => button.Usable).Click();
            player.Until(() => Quests().lsDailyQuest!.Find(quest => quest.questId == id)!.status == "Claimed", $"{id} is taken");
            player.Rest();
        }

        player.Game.Root.Find<QuestBigRewardController>()!.Object.FindAll<Button>()[0].Click();
        player.Until(() => Quests().todayBigReward!.status == "Claimed", "the gift of the day is taken");
        player.Rest();
        player.Photograph($"{day}-quests-taken");
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("_questTable");
        player.Rest();

        static QuestProgress Quests() => GlobalData.Get<QuestProgress>()!;
    }

    private void TakeFromPass(int day)
    {
        player.Tap("_btnBattlePass");
        player.See("_prefabCell");
        player.Rest();
        player.Photograph($"{day}-pass");
        player.Game.Root.FindAll<BattlePassItemCellView>().First(static cell => cell.Object.Named("_rewardIcon") is { Active: true }).Object.Get<Button>()!.Click();
        foreach (var popup in player.Popups())
            player.Photograph($"{day}-pass-{popup.GetType().Name}");
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("_prefabCell");
        player.Rest();
    }

    /// <summary>A calendar whose days begin when the test wants it.</summary>
    private sealed class Almanac : TimeProvider
    {
        private static readonly DateTimeOffset first = new(2031, 3, 6, 8, 0, 0, TimeSpan.Zero);

        private TimeSpan ahead = first - DateTimeOffset.UtcNow;

        /// <summary>
        /// Counts from the present moment, so the time spent on earlier days drops out: Rise(3)
        /// gives eight in the morning, two days after the first, and the clock runs on from there
        /// at its usual pace.
        /// </summary>
        public void Rise(int day) => ahead = first.AddDays(day - 1) - DateTimeOffset.UtcNow;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
    }
}
