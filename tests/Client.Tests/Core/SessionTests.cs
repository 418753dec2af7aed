/*
 * Checks the rules that the managers apply to a player's session: locked modes, adverts,
 * discounts, table versions, match results, drawing quality and support reports. The constructor
 * loads the first scene and takes the managers from its installer. The tests then put state
 * straight into the player data, the settings, GlobalData or DataManager, and ask a manager for
 * its answer. Time passes when a test calls bed.Run, and what was logged is read back from
 * bed.Lines.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class SessionTests : IDisposable
{
    /// <summary>
    /// The initializer runs before the constructor body, so the bed stands before FirstScene.Load
    /// is called. xUnit builds a new instance for every test case, which gives each case its own
    /// bed.
    /// </summary>
    private readonly TestBed bed = new();
    private readonly GameInstaller installer;
    private readonly DataAdmin dataAdmin;
    private readonly GameManager gameManager;

    public SessionTests()
    {
        installer = FirstScene.Load();
        dataAdmin = installer.GetManager<DataAdmin>();
        gameManager = installer.GetManager<GameManager>();
    }

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// Looked up through dataAdmin on each use, so a test changes the very object that the manager
    /// holds.
    /// </summary>
    private ClientSetting Setting => dataAdmin.clientSettingSystemData.setting;

    /// <summary>
    /// Replaces the whole statistics object, so Winner is the only counter set and the number of
    /// matches comes from it alone.
    /// </summary>
    private void Play(int matches) => dataAdmin.playerData.battleStatData = new() { Winner = matches };

    [Fact]
    public void A_kind_of_match_is_open_unless_the_country_locks_it()
    {
        // Normal has no isEnable and therefore counts as locked. Rank is enabled but under
        // maintenance, which shows that the two answers are independent of each other.
        Setting.dictGeneralGameModeSettingByCountry = Utilities.DeserializeObject<Dictionary<string, Dictionary<BattleType, GeneralGameModeSetting>>>(
            """{"TH":{"Normal":{"type":1},"Rank":{"isEnable":true,"isMaintenance":true}}}""")!;
        Assert.Equal((true, false), (dataAdmin.IsGameModeLocked(BattleType.Normal, "TH"), dataAdmin.IsGameModeLocked(BattleType.Rank, "TH")));
        Assert.Equal((false, true), (dataAdmin.IsGameModeInMaintainance(BattleType.Normal, "TH"), dataAdmin.IsGameModeInMaintainance(BattleType.Rank, "TH")));
        // Cleared so that the exact comparison below sees only the warnings of the two lookups
        // that find no entry.
        bed.Lines.Clear();
        Assert.False(dataAdmin.IsGameModeLocked(BattleType.Text, "TH"));
        Assert.False(dataAdmin.IsGameModeLocked(BattleType.Normal, "FR"));
        // A missing mode within a known country and a missing country are separate cases with
        // their own wording. Both answer "not locked".
        Assert.Equal(
        [
            "Warning DataAdmin: IsGameModeLocked: countryCode=TH battleType=Text is not defined => assume is not locked",
            "Warning DataAdmin: IsGameModeLocked: countryCode=FR is not defined => Assume battleType=Normal is not locked",
        ], bed.Lines);
    }

    /// <summary>
    /// Either condition is enough: vip level 3 opens ranked play at level 1, and level 10 opens it
    /// at vip level 0. Vip 2 with level 9 is one short on both sides.
    /// </summary>
    [Theory]
    [InlineData(3, 1, true)]
    [InlineData(0, 10, true)]
    [InlineData(2, 9, false)]
    public void Ranked_play_opens_by_level_or_by_vip_level(int vip, int level, bool open)
    {
        dataAdmin.playerData.vipData.vipLevel = vip;
        dataAdmin.playerData.levelData.level = level;
        Assert.Equal(open, dataAdmin.IsRankEnabled());
    }

    /// <summary>
    /// The result is the number of the announcement, or -1 for none. The row with 21 shows that 20
    /// is an exact match and not a lower bound, while 50 and 80 share announcement 2.
    /// </summary>
    [Theory]
    [InlineData(19, -1)]
    [InlineData(20, 1)]
    [InlineData(21, -1)]
    [InlineData(50, 2)]
    [InlineData(80, 2)]
    public void Players_are_told_about_adverts_at_certain_matches(int matches, int told)
    {
        Play(matches);
        Assert.Equal(told, dataAdmin.NeedToShowAdsAnnounce());
    }

    /// <summary>
    /// The first row passes every condition. The next three change one value each (vip 4, 3
    /// matches, level 3) and each alone stops the advert. The last two hold a card, which also
    /// stops it unless the setting allows adverts for card holders.
    /// </summary>
    [Theory]
    [InlineData(3, 4, 4, false, false, true)]
    [InlineData(4, 4, 4, false, false, false)]
    [InlineData(3, 3, 4, false, false, false)]
    [InlineData(3, 4, 3, false, false, false)]
    [InlineData(3, 4, 4, true, false, false)]
    [InlineData(3, 4, 4, true, true, true)]
    public void Adverts_after_a_match_spare_newcomers_vips_and_card_holders(int vip, int matches, int level, bool card, bool cardSees, bool shown)
    {
        Play(matches);
        dataAdmin.playerData.vipData.vipLevel = vip;
        dataAdmin.playerData.levelData.level = level;
        Setting.endMatchAdSetting.isAllowShowAdsToPremiumMonthlyCardUser = cardSees;
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
        // The card is in the list in both cases and only its expiry differs, so the rows without a
        // card still go through the comparison with the server's time.
        GlobalData.Set(new List<MonthlyCardData> { new() { ItemId = Constant.pack_monthly_card_premium, ExpiredTime = card ? now + 100 : now - 1 } });
        Assert.Equal(shown, dataAdmin.IsAllowShowInterstitialAds());
    }

    [Fact]
    public void The_discount_opens_and_closes_by_the_services_clock()
    {
        var told = new List<bool>();
        dataAdmin.OnDiscountEventUpdate += told.Add;
        var now = Utilities.GetServerEstimatedDateTime();
        GlobalData.Set(new DiscountEventData { startDate = now.AddSeconds(90), endDate = now.AddSeconds(200) });
        dataAdmin.UpdateDiscountEventStatus();
        // The start lies 90 seconds ahead: after 85 seconds nothing has been told, and 8 more pass
        // the start and bring exactly one call.
        bed.Run(85);
        Assert.Equal((false, 0), (dataAdmin.IsDiscountEvent, told.Count));
        bed.Run(8);
        Assert.Equal((true, 1), (dataAdmin.IsDiscountEvent, told.Count));

        GlobalData.Set(new DiscountEventData { startDate = now.AddSeconds(-5), endDate = now.AddSeconds(20) });
        dataAdmin.UpdateDiscountEventStatus();
        Assert.True(dataAdmin.IsDiscountEvent);
        bed.Run(22);
        // Putting in the second window while the event is already open raised no second true. The
        // only other call is the false at its end.
        Assert.Equal([true, false], told);
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(7, 7, false)]
    [InlineData(7, 8, true)]
    public void Copies_of_tables_count_while_nothing_has_changed(int stored, int current, bool update)
    {
        DataManager.SetInt(SaveTag.gameDataVersion, stored);
        // The stored program version is made equal to the running one, so the first answer depends
        // on the data versions alone. A stored 0 asks for an update even when the current version
        // is 0 too.
        DataManager.SetString(SaveTag.gameVersion, DeviceInfo.Version);
        Setting.gameDataVersion = current;
        Assert.Equal(update, dataAdmin.IsUpdateGameData());
        // Another program version forces the update even where the data versions agree, as in the
        // row with 7 and 7.
        DataManager.SetString(SaveTag.gameVersion, "0.1");
        Assert.True(dataAdmin.IsUpdateGameData());
    }

    /// <summary>
    /// maxGiftPoint is an inclusive upper bound: 50 is still level 1 and 51 is level 2. Points
    /// beyond the last row, such as 9999, stay at the highest level.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(50, 1)]
    [InlineData(51, 2)]
    [InlineData(9999, 3)]
    public void The_level_of_received_gifts_follows_the_table(int points, int level)
    {
        GlobalData.Set(new List<PlayerAttractiveLevelSetting> { new() { level = 1, maxGiftPoint = 50 }, new() { level = 2, maxGiftPoint = 150 }, new() { level = 3, maxGiftPoint = 400 } });
        dataAdmin.playerData.attractiveGiftData.giftPoint = points;
        Assert.Equal(level, dataAdmin.GetAttractiveGiftLevel());
    }

    [Fact]
    public void The_last_thirty_match_results_are_kept()
    {
        // An empty id is refused with the error line checked at the end.
        gameManager.PostEvent(new MatchResult { matchId = "", exp = 1 });
        // The result with the lowest timestamp makes room, not the one posted first: m5 carries -1
        // and is dropped, while m0 with 100 stays.
        for (var i = 0; i < 31; i++)
            gameManager.PostEvent(new MatchResult { matchId = $"m{i}", matchRewardTimestamp = i == 5 ? -1 : 100 + i });
        // A known id replaces its stored result instead of adding one, so 30 remain. The counter
        // ends at 31, the number of different ids posted.
        gameManager.PostEvent(new MatchResult { matchId = "m9", exp = 7 });
        Assert.Null(gameManager.GetMatchResult("m5"));
        Assert.Equal(30, Enumerable.Range(0, 31).Count(i => gameManager.GetMatchResult($"m{i}") is not null));
        Assert.Equal(7, gameManager.GetMatchResult("m9")!.exp);
        Assert.Equal(31, DataManager.GetInt(SaveTag.COUNT_MATCH));
        Assert.Contains("Error ReceiverMatchResult: matchId: null", bed.Lines);
    }

    [Theory]
    [InlineData(ScreenGame.InGame, 0, 30, 0.6f)]
    [InlineData(ScreenGame.Home, 1, 60, 0.8f)]
    [InlineData(ScreenGame.EndGame, 5, 60, 1f)]
    public void A_screen_sets_how_fast_and_how_finely_is_drawn(ScreenGame screen, int quality, int rate, float resolution)
    {
        // The quality must be stored before the screen is assigned, because the assignment is what
        // applies the frame rate and the resolution.
        DataManager.SetInt("QuanlityGamePlay", quality);
        gameManager.screen = screen;
        Assert.Equal((rate, resolution), (bed.Game.Platform.FrameRate, bed.Game.Platform.Resolution));
    }

    [Fact]
    public void A_rating_is_asked_for_after_a_streak_and_a_desktop_answers_no()
    {
        dataAdmin.playerData.levelData.level = 5;
        // At level 5 one win is not enough for the question and the second win is.
        gameManager.IncreaseWinStreak();
        Assert.False(gameManager.CanShowIngameRatingPopup());
        gameManager.IncreaseWinStreak();
        Assert.True(gameManager.CanShowIngameRatingPopup());
        // Starts as null because Assert.False also fails on null, so a callback that never came is
        // told apart from the answer false.
        bool? rated = null;
        gameManager.ShowIngameRatingPopup(answer => rated = answer);
        bed.Run(0.2);
        Assert.False(rated);
    }

    [Fact]
    public void A_report_names_the_device_without_giving_its_id_away()
    {
        var support = installer.GetManager<UserSupportController>();
        support.SetPlayerEmail("mira@example.com");
        dataAdmin.playerData.playerId = "P7";
        // The address is already set here, yet the report leaves it out on the home screen and
        // adds it on the LoggingEmail screen.
        gameManager.screen = ScreenGame.Home;
        var text = support.GetMessageFormat("Help me");
        Assert.Contains("Player Id: P7\n", text);
        Assert.DoesNotContain("mira@example.com", text);
        Assert.DoesNotContain(DeviceInfo.DeviceId, text);
        gameManager.screen = ScreenGame.LoggingEmail;
        Assert.Contains("\nPlayer Email: mira@example.com\n", support.GetMessageFormat(""));

        // Logged before sending, so that the written file can be checked for the report's heading
        // and for this captured line.
        Log.Error("Somewhere", "it broke");
        Assert.True(support.SendLogToVlmMail("Help me"));
        var file = File.ReadAllText(DataSaver.PathOf("savelog.txt"));
        Assert.StartsWith("---------------------\nPlayer Id: P7", file);
        Assert.Contains("Somewhere: it broke", file);
    }

    [Fact]
    public void The_captured_log_starts_over_when_it_is_full()
    {
        var support = installer.GetManager<UserSupportController>();
        var before = support.LogInfo.lsLog.Count;
        // Starting the game may already have logged something, so the loop fills up from the
        // present count to exactly 10000.
        for (var i = before; i < 10000; i++)
            Log.Warning("a", "b");
        Assert.Equal(10000, support.LogInfo.lsLog.Count);
        // The entry after the 10000th empties the list and is not kept itself.
        Log.Warning("a", "one too many");
        Assert.Empty(support.LogInfo.lsLog);
        Log.Warning("a", "first");
        Log.Warning("a", "second");
        // New entries are put in at the front, so index 0 is the latest one.
        Assert.Equal("a: second", support.LogInfo.lsLog[0].condition);
    }
}
