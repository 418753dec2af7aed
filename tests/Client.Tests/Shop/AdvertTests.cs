/*
 * Checks that video adverts pay exactly what they should, in the shop and after a match. The shop
 * tests settle a session, open the shop tab, start a video and end it with one of its buttons,
 * then compare the player's gems with the counter of videos watched that day. The last test calls
 * EndMatchAdvert directly and counts how often its callback runs. Gems start at 50 and a video
 * adds one, so a double payment would show as 52.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Shop;

public sealed class AdvertTests : IDisposable
{
    private readonly SessionBed session = new(clock: new Afternoon());

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    /// <summary>The reward may be told before or after the closing.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_video_pays_gems_once_if_it_was_seen_to_its_end(bool seen, bool rewardsLate)
    {
        ((LocalAdverts)Platform.Current.Adverts).RewardsLate = rewardsLate;
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Tap("btnWatchAds");
        Bed.Tap(seen ? "_btnFinish" : "_btnClose");
        // Without a reward there is nothing to wait for. The run that follows gives a wrong or
        // second payment time to appear in either case.
        if (seen)
            Bed.Until(() => SessionBed.Admin.playerData.gem > 50, "the gem is here");
        Bed.Run(3);
        Assert.Equal((seen ? 51 : 50, seen ? "1/10" : "0/10"), (SessionBed.Admin.playerData.gem, Bed.TextOf("txtRemain")));
        Assert.True(Bed.Game.Shown("btnWatchAds")!.Box!.Usable);

        // the next day brings new ones
        GlobalData.Set(new DailyData { gemRewardAdsRemain = 10, serverTime = GlobalData.Get<DailyData>()!.serverTime });
        Assert.Equal("0/10", Bed.TextOf("txtRemain"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_video_that_was_seen_into_a_dead_line_is_paid_when_it_is_back()
    {
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Tap("btnWatchAds");
        // The line is cut only once the video is open, so the start gets through and the report of
        // the finished video does not.
        session.Script = static request => request.Call.Contains("Ad", StringComparison.Ordinal) ? Answer.Cut : null;
        Bed.Tap("_btnFinish");
        Bed.Until(() => Bed.Game.Root.FindAll<Text>().Exists(static text => text.Value.Contains("as soon as the line is back", StringComparison.Ordinal)), "it says that the gems come later");
        Assert.Equal(50, SessionBed.Admin.playerData.gem);
        session.Script = null;
        // Nobody taps anything here: the game has to send the report again by itself. The longer
        // run after it would expose a retry that books the gem twice.
        Bed.Until(() => SessionBed.Admin.playerData.gem == 51, "the gem is here");
        Bed.Run(8);
        Assert.Equal((51, "1/10"), (SessionBed.Admin.playerData.gem, Bed.TextOf("txtRemain")));
    }

    [Fact]
    public void A_video_pays_only_for_what_it_was_shown()
    {
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Tap("btnWatchAds");
        Bed.Tap("_btnFinish");
        Bed.Until(() => SessionBed.Admin.playerData.gem == 51, "the gem is here");
        Rest();

        var paid = 0;
        // The second video belongs to another caller. Had the shop's handler from the first one
        // stayed attached, this would pay a 52nd gem and move the counter to "2/10".
        GameInstaller.Instance.GetManager<ShowRewardedVideoScript>().ShowRewardedVideoButtonClicked(() => paid++);
        session.See("_btnFinish");
        // Return must act as the finish button does.
        Bed.Press(Key.Return);
        Bed.Run(3);
        Assert.Equal((1, 51, "1/10"), (paid, SessionBed.Admin.playerData.gem, Bed.TextOf("txtRemain")));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Videos_open_in_front_of_a_player_who_reaches_their_level_in_the_shop()
    {
        // Written before the session settles, so that the values are there when the game starts.
        File.WriteAllText(Platform.Current.Data.Under("remote-values.json"), """{ "config_minimal_ui": true }""");
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Assert.Equal((false, 3), (Bed.Game.Shows("btnWatchAds"), Deals()));
        session.Grow(3);
        Bed.Until(() => Bed.Game.Shows("btnWatchAds"), "the videos are open");
        // The video takes the place of one of the three deals, and this happens while the shop
        // stays open.
        Assert.Equal(2, Deals());
        Assert.Equal("0/10", Bed.TextOf("txtRemain"));
        Assert.Empty(Bed.Failures);

        int Deals() => Bed.Game.Root.FindAll<DailyDealItem>().Count;
    }

    [Theory]
    [InlineData(8, true)]
    [InlineData(9, false)]
    public void Adverts_after_a_match_come_only_when_they_are_allowed_and_due(int last, bool shown)
    {
        session.Settle();
        Rest();
        var went = 0;
        // With no advert allowed the callback runs at once. It leads the player home, so it has to
        // run exactly once on every path.
        EndMatchAdvert.Show(() => went++);
        Assert.Equal(1, went);

        // Both are the game's live objects, so the assignments below take effect at the next call.
        // An advert is due every 2 matches: with 10 played, 10 - 8 = 2 is enough and 10 - 9 = 1 is
        // not.
        var (player, rule) = (SessionBed.Admin.playerData, SessionBed.Admin.clientSettingSystemData.setting.endMatchAdSetting);
        (rule.isAllowToShowInterstitialAds, rule.matchCountPerAds, player.levelData.level) = (true, 2, 9);
        player.battleStatData = new() { Winner = 10 };
        DataManager.SetInt(SaveTag.LastMatchShowEndgameAds, last);
        EndMatchAdvert.Show(() => went++);
        // While an advert shows, the callback is held back and the count stays at 1.
        Assert.Equal(shown ? 1 : 2, went);
        if (!shown)
            return;
        session.See("AdsBreakPopup");
        Bed.Tap("_btnFinish");
        Bed.Run(1);
        Assert.Equal((2, 10), (went, DataManager.GetInt(SaveTag.LastMatchShowEndgameAds)));

        // who closes the announcement goes home as well
        DataManager.SetInt(SaveTag.LastMatchShowEndgameAds, last);
        EndMatchAdvert.Show(() => went++);
        session.See("AdsBreakPopup");
        Bed.Press(Key.Escape);
        Bed.Press(Key.Escape);
        Bed.Run(3);
        // More Escapes than needed, spread over time: however often the player presses, the count
        // may rise only from 2 to 3.
        Bed.Press(Key.Escape);
        Bed.Run(3);
        Assert.Equal(3, went);
        Assert.Empty(Bed.Failures);
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
