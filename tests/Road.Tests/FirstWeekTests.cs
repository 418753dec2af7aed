using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;
using SkiaSharp;

namespace Duskhollow.Road.Tests;

/// <summary>A player's first seven days: what waits each morning, and what he takes home.</summary>
public sealed class FirstWeekTests(ITestOutputHelper output)
{
    private readonly Almanac almanac = new();
    private readonly int matchesADay = int.Parse(Environment.GetEnvironmentVariable("DUSKHOLLOW_MATCHES") ?? "3");
    private Traveller player = null!;

    private static PlayfabPlayerData Me => GameInstaller.Instance.GetManager<DataAdmin>().playerData;

    [Fact]
    public void Every_day_has_something_to_do_to_take_and_to_look_forward_to()
    {
        var album = Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.Combine(AppContext.BaseDirectory, "pictures", "week");
        if (Directory.Exists(album))
            Directory.Delete(album, recursive: true);
        Directory.CreateDirectory(album);
        using (player = new Traveller(album: album, clock: almanac, grows: true))
        {
            player.ComeHome();
            for (var day = 1; day <= 7; day++)
            {
                almanac.Rise(day);
                output.WriteLine($"DAY {day}, level {Me.levelData.level}");
                player.StartGame();
                Greet($"{day}-morning");
                Play(day);
                player.StartGame();
                Greet($"{day}-evening");
                Wheel(day);
                Quests(day);
                Pass(day);
                Compare();
                output.WriteLine("  faults: " + string.Join(" | ", player.Bed.Failures.Select(static failure => failure.Message)));
            }
        }
    }

    private BasePopup? Popup => player.Game.Root.FindAll<BasePopup>().FindLast(static popup => !popup.IsClosing);

    private void Greet(string when)
    {
        player.See("Menu");
        for (var quiet = 0; quiet < 3; quiet++)
        {
            Settle();
            if (Popup is not { } popup)
                continue;
            quiet = -1;
            output.WriteLine($"  {when}: {popup.GetType().Name}");
            player.Photograph($"{when}-{popup.GetType().Name}");
            if (!player.TapOne("_claimBtn") && !player.TapOne("_btnTapToContinue"))
                player.Bed.Press(Key.Escape);
        }

        player.Photograph($"{when}-home");
    }

    // what the service answers takes its time
    private void Settle()
    {
        for (var frame = 0; frame < 100; frame++)
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(5);
        }

        player.Until(() => player.Game.AtRest, "home is at rest");
    }

    private void Play(int day)
    {
        var players = player.Village.GetRequiredService<IPlayers>();
        var me = Me.playerId;
        for (var i = 0; i < matchesADay; i++)
        {
            var (match, won) = ($"{day} {i}", i % 2 == 0);
            var paid = Task.Run(() => players.Pay(me, new MatchOutcome(match, "TextMatch", won, false, Alive: won, Alone: false, Role: 16, Gang: 3, almanac.GetUtcNow()) { Deeds = new Dictionary<string, int> { ["ThrowWeapon"] = 3 } })).Result;
            output.WriteLine($"  match: {paid}");
        }
    }

    private void Quests(int day)
    {
        player.Tap("_dailyQuestBtn");
        Settle();
        player.Photograph($"{day}-quests");
        var quests = GlobalData.Get<QuestProgress>()!;
        output.WriteLine($"  gift of the day: {quests.todayBigReward!.status}");
        output.WriteLine("  quests: " + string.Join(", ", quests.lsDailyQuest!.Select(static quest => $"{quest.questId} {quest.progress} {quest.status}")));
        for (var ready = quests.lsDailyQuest!.Count(static quest => quest.status == "Completed"); ready > 0; ready--)
        {
            player.Game.Root.FindAll<QuestCellView>().SelectMany(static cell => cell.Object.FindAll<Button>()).First(static button => button is { Usable: true }).Click();
            Settle();
        }

        player.Photograph($"{day}-quests-done");
        player.Game.Root.Find<QuestBigRewardController>()!.Object.FindAll<Button>()[0].Click();
        Settle();

        player.Photograph($"{day}-quests-taken");
        player.Bed.Press(Key.Escape);
        Settle();
    }

    private void Wheel(int day)
    {
        if (!player.TapOne("_dragonSpinnerBtn"))
        {
            output.WriteLine("  no wheel yet");
            return;
        }

        Settle();
        player.Photograph($"{day}-wheel");
        player.Tap("_spinOneBtn");
        for (var i = 0; i < 8 && !player.Game.Shows("_closeResultBtn"); i++)
        {
            Settle();
            if (Popup is RewardsPopup)
                player.Bed.Press(Key.Escape);
        }

        player.Photograph($"{day}-wheel-result");
        player.TapOne("_closeResultBtn");
        Settle();
        player.Bed.Press(Key.Escape);
        Settle();
    }

    private void Pass(int day)
    {
        if (!player.TapOne("_btnBattlePass"))
        {
            output.WriteLine("  no pass yet");
            return;
        }

        Settle();
        player.Photograph($"{day}-pass");
        var pass = GlobalData.Get<BattlePassResponse>()!;
        output.WriteLine($"  pass: level {pass.ProgressStar.Level}, {pass.ProgressStar.Current} of {pass.ProgressStar.Target}");
        player.Bed.Press(Key.Escape);
        Settle();
    }

    private void Compare()
    {
        var id = Me.playerId;
        var store = player.Village.GetRequiredService<Store>();
        var purse = Task.Run(() => store.Run(() => new Dictionary<string, int>(store.Of<Purse>(id).Money.Concat(store.Of<Purse>(id).Items.Select(static item => KeyValuePair.Create(item.Key, item.Value.Quantity)))))).Result;
        output.WriteLine("  purse: " + string.Join(", ", new[] { "GL", "GM", "fragCommon", "fragRare", "fragEpic", "key_dragon_spin" }.Select(code => $"{code} {purse.GetValueOrDefault(code)} shown {CurrencyManager.Instance.Quantity(code)}")));
    }

    /// <summary>A calendar whose days begin when the test wants it.</summary>
    private sealed class Almanac : TimeProvider
    {
        private static readonly DateTimeOffset first = new(2031, 3, 6, 8, 0, 0, TimeSpan.Zero);

        private TimeSpan ahead = first - DateTimeOffset.UtcNow;

        public void Rise(int day) => ahead = first.AddDays(day - 1) - DateTimeOffset.UtcNow;

        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
    }
}
