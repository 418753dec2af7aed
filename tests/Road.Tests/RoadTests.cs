/*
 * Walks one player through a guest log-in, a first match, the reward, a second start of the game,
 * and another match that leads into a third. A single Traveller carries the state through it all,
 * so each step relies on the screen the step before it left behind. PlayMatch serves both full
 * matches and ends on the reward screen, which the caller then leaves by claiming or by playing
 * again. Photographs go to an album along the way, while waits and asserts decide whether the test
 * passes.
 */
using System.Globalization;

namespace Duskhollow.Road.Tests;

/// <summary>The whole way of a player, from the first start to the second match.</summary>
public sealed class RoadTests(ITestOutputHelper output)
{
    [Fact]
    public void A_player_comes_plays_and_comes_back()
    {
        var album = Path.Combine(AppContext.BaseDirectory, "pictures", "road");
        // The album is emptied first, so pictures of an earlier run cannot be taken for those of
        // this one.
        if (Directory.Exists(album))
            Directory.Delete(album, recursive: true);
        output.WriteLine($"Pictures of the stations: {album}");
        using var player = new Traveller(RoleCode.Zazovuda, album);

        player.StartGame();
        player.See("btnLoginGuest");
        player.Bed.Run(1);
        player.Photograph("log-in");
        player.Tap("btnLoginGuest");
        player.See("ipUserName");
        player.Write("ipUserName", "Robin");
        player.Tap("_btnMale");
        player.TapOne("_btnSelect");
        player.Photograph("name-and-clothes");
        player.Tap("btnCompleted");
        player.See("LoadingScene");
        player.Bed.Run(0.3);
        player.Photograph("loading");
        player.See("Menu");

        // the first steps lead straight into a match
        player.See("btnKeepLanguage");
        player.Bed.Run(1);
        player.Photograph("welcome");
        player.Tap("btnKeepLanguage");
        player.See("quickPlayBtn");
        player.Bed.Run(1);
        player.Photograph("first-steps");
        player.Tap("quickPlayBtn");
        player.See("_btnTutorialTextMode");
        player.Bed.Run(1);
        player.Photograph("first-mode");
        player.Tap("_btnTutorialTextMode");
        player.See("Game");
        PlayMatch(player);
        player.OpenClothes();
        player.Tap("btn_claim_reward");
        player.See("Menu");
        Settle(player);
        player.Photograph("home-again");

        // the next day
        player.StartGame();
        player.See("Menu");
        Settle(player);
        Assert.Equal("Robin", player.Bed.TextOf("_txtName"));
        CloseGreetings(player);
        LookForMatch(player);
        PlayMatch(player);
        player.Tap("_btnPlayAgain");
        // The old reward screen has to go first, so that the waits that follow speak of the new
        // search and match.
        player.SeeNoMore("btn_claim_reward");
        player.See("_goMatching");
        player.See("Game");
        player.Until(() => player.Reads("Night 1"), "the next match begins");
        player.Photograph("next-match");
        Assert.Empty(player.Bed.Failures);
    }

    private static void LookForMatch(Traveller player)
    {
        // what was played last is still chosen
        player.Tap("_btnGameMode");
        player.See("btnTextMode");
        player.Bed.Run(0.5);
        player.Photograph("modes");

        // the quick service finds a match before anybody could look at the search
        player.Link.Delay = 100;
        // The delay is set before the tap, so that it already holds for the search, and goes back
        // to 0 once the picture is taken, or the rest of the match would be slowed too.
        player.Tap("btnStart");
        player.See("_goMatching");
        player.Bed.Run(0.5);
        player.Photograph("search");
        player.Link.Delay = 0;
        player.See("Game");
    }

    private static void PlayMatch(Traveller player)
    {
        const string line = "I have seen something";
        player.SeeNoMore("_goLoadingConnect");
        var (looked, wrote, voted) = (false, false, false);
        // The condition also does the playing: each pass takes at most one of three actions, and
        // its flag keeps that action from being repeated. A tap that finds nothing to press falls
        // through to the next branch, so a night without an ability does not hold up the chat or
        // the vote.
        player.Until(() =>
        {
            if (!looked && player.TapOne("_btnEffectAbility"))
            {
                looked = true;
                player.Photograph("night");
            }
            else if (!wrote && player.Bed.TextOf("txtStage").StartsWith("Day", StringComparison.Ordinal))
            {
                player.Write("_inputFieldChat", line);
                player.Bed.Press(Key.Return);
                wrote = true;
                player.Until(() => player.Reads(line), "the own words come back");
                player.Photograph("talk");
            }
            else if (!voted && player.TapOne("_btnVoting"))
            {
                voted = true;
                player.Photograph("vote");
            }

            // Hurrying waits until all three deeds are done, since a rushed match could end before
            // the player had a chance to do them.
            player.Hurries = looked && wrote && voted;
            return player.Game.Shows("_btnViewGameOverBtnNoVoiceMode");
        }, "the match ends");
        player.Hurries = false;
        // A match that ended before the player had looked, written and voted fails here, even
        // though its end was reached.
        Assert.Equal((true, true, true), (looked, wrote, voted));
        player.Photograph("end");

        // whoever buys something now, or has been home, learns of the reward before it is shown
        player.Bed.Run(1);
        var service = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService;
        var read = Task.WhenAll(service.GetInventoryData(), service.ReadProfile());
        player.Until(() => read.IsCompleted, "the reward is known");
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        player.Bed.Run(1);
        player.Photograph("result");
        player.Tap("_btnContinue");
        player.See("btn_claim_reward");
        player.Bed.Run(1);
        player.Photograph("reward");
        var own = GameInstaller.Instance.GetManager<DataAdmin>().playerData;
        // Compares the texts on screen with the player's data. Gold is formatted in the current
        // culture, so 1250 reads "1,250" in an English one.
        Assert.Equal(
            (CurrencyManager.Instance.Shown(Currency.GOLD).ToString("N0", CultureInfo.CurrentCulture), $"{own.trophy}", $"{own.levelData.exp} / {own.levelData.next_exp}"),
            (player.Bed.TextOf("txtOwnedGold"), player.Bed.TextOf("txtOwnedTrophy"), player.Bed.TextOf("txtLevelExp")));
    }

    // the gift that was left on the first evening, the news, and on some days more: one key for each
    private static void CloseGreetings(Traveller player)
    {
        player.Tap("_claimBtn");
        player.Until(() =>
        {
            // Time passes before the look, and Escape is pressed only while the news is absent, so
            // the key does not close the news before it is photographed.
            player.Bed.Run(1);
            if (!player.Game.Shows("NewsPopup"))
                player.Bed.Press(Key.Escape);
            return player.Game.Shows("NewsPopup");
        }, "the news come after the gift");
        player.Photograph("news");
        for (var greetings = 0; player.Game.Root.FindAll<BasePopup>().Count > 0; greetings++)
        {
            // Up to four popups may be closed, at counts 0 to 3; one still open at count 4 fails
            // the test instead of looping forever.
            Assert.True(greetings < 4, "home greets without an end");
            player.Bed.Press(Key.Escape);
            // Settling before the next count keeps a popup that is still closing from costing a
            // second key press.
            Settle(player);
        }
    }

    private static void Settle(Traveller player)
    {
        player.Until(() => player.Game.AtRest, "home is at rest");
        player.Bed.Run(2);
    }
}
