/*
 * Takes a player from home to the betting table, buys gems in the shop opened from there, and
 * follows the amount back home and through a new start. The table's budget is read off the screen
 * by Budget, while the amount at home comes from the game's player data. The steps build on each
 * other and can't be reordered.
 */
using Duskhollow.LocalService;

namespace Duskhollow.Road.Tests;

/// <summary>The way to the betting table and back, with a visit to the shop.</summary>
public sealed class BettingTests
{
    [Fact]
    public void Gems_bought_at_the_table_lie_there_at_once_and_come_home()
    {
        var album = Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES");
        using var player = new Traveller(album: album);
        player.ComeHome();
        // Set before StartGame, so the game reads the level points as it starts. Single demands
        // that the player is the one non-villager in the store.
        player.Change(static store => store.Find<Player>(store.All<Player>().Single(static player => !player.IsVillager).Id)!.LevelPoints = 1200);
        player.StartGame();
        foreach (var greeting in player.Greetings())
            Assert.NotNull(greeting);

        player.Tap("_extentBtn");
        player.Rest();
        player.Tap("_qbtBtn");
        player.Tap("_btnGemMode");
        player.See("QbtTableMenu");
        // Until the amount is on screen Budget gives 0, so this also waits for the table to fill
        // in.
        player.Until(() => Budget() == 50, "the player has a seat");
        player.Photograph("table");
        player.Tap("_btnBuyCurrency");
        player.See("ShopMenu");
        player.Rest();
        player.Photograph("shop");

        // the smallest pack stands first
        player.Game.Shown("ShopMenu")!.FindAll<PackCell>()[0].Object.FindAll<Button>()[0].Click();
        player.Tap("_confirmBtn");
        player.Tap("_btnPay");
        player.See("_okBtn");
        player.Rest();
        player.Photograph("bought");
        player.Tap("_okBtn");
        foreach (var news in player.Popups())
            player.Photograph(news.GetType().Name);
        player.Photograph("shop-afterwards");

        // only the first gems are doubled
        Assert.DoesNotContain(player.Game.Shown("ShopMenu")!.FindAll<Text>(), static text => text.Value == "x2");
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("ShopMenu");
        // More than the 50 from before is enough; the exact size of the pack isn't fixed here.
        player.Until(() => Budget() > 50, "the gems lie on the table");
        player.Photograph("richer");

        // Noted before leaving, then compared twice: with what the game holds back home, and with
        // what it holds after a new start.
        var gems = Budget();
        player.Tap("_btnQuit");
        player.SeeNoMore("QbtTableMenu");
        Assert.Equal(gems, GameInstaller.Instance.GetManager<DataAdmin>().playerData.gem);
        player.StartGame();
        player.See("Menu");
        Assert.Equal(gems, GameInstaller.Instance.GetManager<DataAdmin>().playerData.gem);
        Assert.Empty(player.Bed.Failures);

        // Reads "1,050" as 1050. A missing or unreadable text counts as 0, which lets the waiting
        // above go on instead of failing.
        int Budget() => int.TryParse(player.Bed.TextOf("_txtBudget"), System.Globalization.NumberStyles.AllowThousands, System.Globalization.CultureInfo.InvariantCulture, out var budget) ? budget : 0;
    }
}
