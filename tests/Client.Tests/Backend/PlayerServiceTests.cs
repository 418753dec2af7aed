/*
 * Checks how the player service turns JSON from the backend into player records, levels, bags,
 * balances and leaderboard rows. Most tests give the scripted server an answer, run a call of
 * Players to its end through backend.Run and then look at the result, at GlobalData or at
 * backend.Admin; plain conversions are called directly. Server and backend are new for each test,
 * but GlobalData and CurrencyManager are reached through statics, so the constructor sets the
 * level table again each time. The tests of whole records build their input with Payload.
 */
using Newtonsoft.Json;

namespace Duskhollow.Client.Tests;

/// <summary>From the answers of the service to what the screens show of players.</summary>
public sealed class PlayerServiceTests : IDisposable
{
    /// <summary>
    /// Each number is the total of points at which a level starts, and "uper" is the width of the
    /// levels after the last one listed. Level 7 starts at 1000, so level 8 starts at 1500.
    /// </summary>
    private const string Levels = """{"level":{"1":0,"2":100,"3":250,"4":450,"5":700,"6":850,"7":1000,"uper":500},"vip":{"0":0,"1":100,"2":300}}""";

    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;

    public PlayerServiceTests()
    {
        backend = new TestBackend(server.Address).Begin();
        GlobalData.Set(Utilities.DeserializeObject<PlayerLevelConfig>(Levels));
    }

    private PlayfabPlayerService Players => backend.Players;

    public void Dispose()
    {
        backend.Dispose();
        server.Dispose();
    }

    /// <summary>
    /// The third value is the points less the start of the level, the fourth the width of that
    /// level. 100 points open level 2, which reaches to 250, hence 0 and 150; 1600 is 100 into
    /// level 8. Negative points stay in level 1 and keep their sign.
    /// </summary>
    [Theory]
    [InlineData(-5, 1, -5, 100)]
    [InlineData(99, 1, 99, 100)]
    [InlineData(100, 2, 0, 150)]
    [InlineData(1000, 7, 0, 500)]
    [InlineData(1499, 7, 499, 500)]
    [InlineData(1600, 8, 100, 500)]
    public void Points_make_a_level(int points, int level, int within, int next)
    {
        var data = Players.GetLevelData(points, "P1");
        Assert.Equal((level, within, next, points), (data.level, data.exp, data.next_exp, data.totalLevelPoint));
    }

    /// <summary>
    /// A threshold already belongs to the level it opens: 300 is level 2, while 250 is still level
    /// 1 and 99 is none.
    /// </summary>
    [Theory]
    [InlineData(99, 0)]
    [InlineData(250, 1)]
    [InlineData(300, 2)]
    public void Payments_make_a_vip_level(int points, int level) => Assert.Equal(level, Players.GetVipLevelFromVipPoint(points));

    [Fact]
    public void A_record_holds_everything_that_the_service_tells()
    {
        // Stored values are strings, so the structured ones are JSON inside JSON and have to be
        // read a second time. An entry that loses its inner quotes or braces here breaks that
        // second reading, not the first.
        var data = Players.GetPlayfabPlayerDataFromCombinedInfo(Payload(new()
        {
            ["LevelPoint"] = "1600",
            ["battleStats"] = """{"Winner":3,"Loser":2,"Draw":1,"WinnerAs":{"Seer":3}}""",
            ["completedAction"] = "",
            ["frame"] = """{"frame_moon":1,"badge_owl":1,"gift_point":12.5,"attractive_crown":1}""",
            ["dict_ingame_effect"] = """{"ingame_bubble_chat_1":1,"join_room_effect_2":1}""",
            ["avatar"] = """{"current_avatar":"avatar_3","profile":[{"avatar_id":"custom_1","path":"a.jpg","status":"pending"}]}""",
            ["trophy"] = "77",
            ["displayName"] = "Mira",
            ["nickname"] = "owl",
            ["profile_tag"] = "tag_1",
            ["charm"] = "charm_1",
            ["attractive_gift_data"] = """{"gift_point":9,"nb_gift_received":2}""",
            ["is_enable_private_data_in_match"] = "True",
        }, """
            "PlayerStatistics":[{"StatisticName":"VipPoint","Value":120},{"StatisticName":"trophy","Value":5},{"StatisticName":"Rich_point","Value":6},{"StatisticName":"other","Value":7}],
            "ClanInfo":{"ClanId":"c1","ClanName":"Owls","Role":"elders","ClanLevel":4,"Rank":2,"LsTag":["t"]},
            "CoupleData":{"couple_id":"k1"},"IsHasAttractiveCrown":true
            """))!;
        // Trophy has two sources: the stored 77 goes to data.trophy, the statistic 5 to
        // masteryPoint. Level 8 comes from 1600 points, VIP level 1 from 120, and TotalMatch is 3
        // won + 2 lost + 1 drawn = 6.
        Assert.Equal(("P1", "Mira", 8, 1, 77, 6), (data.playerId, data.displayName, data.levelData.level, data.vipData.vipLevel, data.trophy, data.TotalMatch));
        // Frame, badge, gift points and crown share one stored dictionary. The key tells which is
        // which; for gift_point the number is the value, for the other three the key itself is.
        Assert.Equal(("frame_moon", "badge_owl", 12.5, "attractive_crown", "avatar_3"), (data.avatar.frame, data.avatar.badge, data.avatar.gift_point, data.avatar.crown, data.avatar.currentAvatar));
        Assert.Equal("a.jpg", Assert.Single(data.avatar.lsCustomAvatar).serverPath);
        Assert.Equal(("ingame_bubble_chat_1", "join_room_effect_2"), (data.ingameEffect.bubbleChatEffect, data.ingameEffect.joinRoomEffect));
        Assert.Equal(("owl", true, "tag_1", "charm_1", 9, 2, true), (data.nicknameData.nickname, data.nicknameData.isChangeNickname, data.profileTag, data.charm, data.attractiveGiftData.giftPoint, data.attractiveGiftData.nbGiftReceived, data.isPrivateInfoInMatch));
        // Attractive has no statistic in the payload and reads as 0, and the unknown name "other"
        // does no harm.
        Assert.Equal((5, 6, 0), (data.masteryPoint!.TotalTrophy, data.masteryPoint.Rich, data.masteryPoint.Attractive));
        Assert.Equal(("c1", ClanRole.Elder, 2, "k1"), (data.clanData.clanId, data.clanData.roleName, data.clanData.clanRankInWeek, data.playerCoupleData.coupleId));
        Assert.Equal((true, false), (data.isHasAttractiveCrown, data.isHasShowRatingPopup));
        // An entry that is stored but empty gives null, whereas a missing entry gives an empty
        // collection, as the next test shows. Callers have to expect both.
        Assert.Null(data.completedAction);
    }

    [Fact]
    public void A_player_without_data_has_a_record_but_one_without_the_list_has_none()
    {
        // The bare payload has no parts at all and gives null. Payload([]) brings account info and
        // an empty list of statistics, which is enough for a record of defaults: level 1, no
        // matches, and -1 as the rank of a clan that isn't there.
        Assert.Null(Players.GetPlayfabPlayerDataFromCombinedInfo(new()));
        var data = Players.GetPlayfabPlayerDataFromCombinedInfo(Payload([]))!;
        Assert.Equal((1, 0, -1), (data.levelData.level, data.TotalMatch, data.clanData.clanRankInWeek));
        Assert.Empty(data.completedAction!);
    }

    [Fact]
    public void Only_the_own_record_says_whether_the_first_purchase_brings_more()
    {
        // The own id must be set first, as the record is compared with it. The stored flag means
        // the opposite of IsShowDeal: "true" switches the deal off, and an own record without the
        // flag switches it on. The record of P2 lacks the flag too and would switch it on if it
        // counted, so it has to come between the two.
        backend.Admin.playerData.playerId = "P1";
        Players.GetPlayfabPlayerDataFromCombinedInfo(Payload(new() { ["x2_first_time_iap"] = "true" }));
        Assert.False(backend.Admin.IsShowDeal);
        Players.GetPlayfabPlayerDataFromCombinedInfo(Payload([], id: "P2"));
        Assert.False(backend.Admin.IsShowDeal);
        Players.GetPlayfabPlayerDataFromCombinedInfo(Payload([]));
        Assert.True(backend.Admin.IsShowDeal);
    }

    [Fact]
    public void Data_that_cant_be_read_is_told_and_stops_the_caller()
    {
        // The flag is read for the own record only, so without this id "maybe" would go unnoticed.
        // The player gets a dialog, and the exception still reaches the caller, who must not go on
        // with half a record.
        backend.Admin.playerData.playerId = "P1";
        Assert.Throws<FormatException>(() => Players.GetPlayfabPlayerDataFromCombinedInfo(Payload(new() { ["x2_first_time_iap"] = "maybe" })));
        Assert.Equal([Utilities.GetLocalize("ERROR_UNKNOW")], backend.Popups.Shown);
    }

    [Fact]
    public void A_record_that_is_read_anew_keeps_server_and_purse()
    {
        var before = backend.Admin.playerData = new() { playerId = "P1", CountryCode = "TH", dayActive = 4, gold = 50, gem = 6, currencyEvent = { ["FB"] = 3 } };
        // The payload goes back to JSON and under InfoResultPayload, where the answer of the
        // service holds it. Any other call gets a 500, so nothing but this answer can supply new
        // values.
        var answer = "{\"InfoResultPayload\":" + JsonConvert.SerializeObject(Payload(new() { ["displayName"] = "Mira" })) + "}";
        server.Script = request => request.Call.Contains("GetPlayerCombinedInfo") ? Answer.Data(answer) : Answer.Status(500);
        backend.Run(Players.LoadDataAdmin());
        var player = backend.Admin.playerData;
        // Loading puts a new object in place of the old one, so what the answer doesn't contain
        // has to be carried over: country, active days, gold, gems and event currency. Whoever
        // holds on to the old object doesn't see the new name.
        Assert.NotSame(before, player);
        Assert.Equal(("Mira", "TH", 4, 50, 6, 3), (player.displayName, player.CountryCode, player.dayActive, player.gold, player.gem, player.currencyEvent["FB"]));
    }

    [Fact]
    public void Possessions_are_sorted_into_bag_counts_and_balances()
    {
        // The catalog supplies the class for items that come without one. "OLD_hat" is found as
        // "old_hat", so the case of an id doesn't matter, and "unheard_of" is in neither place and
        // gets dropped.
        GlobalData.Set(new Dictionary<string, CatalogItem> { ["old_hat"] = new() { ItemClass = "hat" }, ["frame_a"] = new() { ItemClass = "frame" } });
        server.Script = static _ => Answer.Data("""
            {"Inventory":[
              {"ItemId":"m_hat_1","ItemClass":"hat","RemainingUses":1},{"ItemId":"m_hat_1","ItemClass":"hat","RemainingUses":2},
              {"ItemId":"OLD_hat","RemainingUses":3},{"ItemId":"frame_a","RemainingUses":1},{"ItemId":"unheard_of","RemainingUses":1},
              {"ItemId":"iap_zodiac_leo_female","ItemClass":"GiftBox","RemainingUses":4},{"ItemId":"ticket","ItemClass":"BattlePass","RemainingUses":2},
              {"ItemId":"iap_remove_ads","ItemClass":"Misc","RemainingUses":1}],
             "VirtualCurrency":{"GL":1000,"GM":7,"FB":3},"total_purchase":5,"total_purchase_count":2}
            """);
        // Set to true so that the change shows: owning iap_remove_ads has to turn it off.
        backend.Setting.isAllowShowBannerAds = true;
        Assert.Equal("ok", backend.Run(Players.GetInventoryData()));
        var bag = GlobalData.Get<BagData>()!;
        var counts = GlobalData.Get<InventoryData>()!;
        // An id that comes twice isn't added up: 1 and 2 remaining uses give 2, not 3.
        Assert.Equal((2, 3, false), (counts["m_hat_1"], counts["old_hat"], counts.ContainsKey("unheard_of")));
        // The gift box is kept under another id than the one sent, with giftbox_ in place of iap_.
        // The battle pass ticket also has a record of its own, whose quantity is its 2 remaining
        // uses.
        Assert.Equal((1, 4, 2), (bag.GetItemQuantity("frame_a", "frame"), bag.GetItemQuantity("giftbox_zodiac_leo_female", "GiftBox"), GlobalData.Get<TickedBattlePassData>()!.Quantity));
        // Categories such as badge and fragment are there without any item in them. Hats make no
        // key, since they are kept in the counts.
        Assert.Equal(["BattlePass", "CoupleRing", "GiftBox", "ProfileTag", "attractive_gift_box", "badge", "fragment", "frame", "ingame_bubble_chat", "join_room_effect"], bag.Keys.Order(StringComparer.Ordinal));
        var player = backend.Admin.playerData;
        Assert.Equal((1000, 7, 3, 5, 2), (player.gold, player.gem, player.currencyEvent["FB"], player.totalPurchase, player.totalPurchaseCount));
        Assert.False(backend.Setting.isAllowShowBannerAds);

        // an empty list keeps the bag, and what isn't sent keeps its balance
        server.Script = static _ => Answer.Data("""{"Inventory":[],"VirtualCurrency":{"GL":900}}""");
        backend.Run(Players.GetInventoryData());
        Assert.Same(bag, GlobalData.Get<BagData>());
        // The same player object is still in use here, as balances are written into the existing
        // record and don't replace it.
        Assert.Equal((900, 7), (player.gold, player.gem));
    }

    /// <summary>Two answers were on their way when a prize came.</summary>
    [Fact]
    public void Balances_from_before_the_last_change_never_show()
    {
        // Both callers have to be under way before either gets an answer, so the first two
        // requests wait for each other at the countdown and then bring 100 from time 5. As 5 lies
        // before 9, neither may show, and the service has to ask again; that answer, from time 10,
        // brings 900. It must be shown once, not once for each caller.
        var (asked, shown) = (0, new List<int>());
        using var both = new CountdownEvent(2);
        server.Script = _ =>
        {
            var isLate = Interlocked.Increment(ref asked) <= 2;
            // The new balance comes 300 milliseconds late, which gives the two old answers time to
            // be handled first. A 100 that slipped through would then stand in the list.
            if (!isLate)
                Thread.Sleep(300);
            else if (!both.Signal())
                both.Wait(TimeSpan.FromSeconds(20));
            return Answer.Data(isLate ? """{"at":5,"VirtualCurrency":{"GL":100}}""" : """{"at":10,"VirtualCurrency":{"GL":900}}""");
        };
        // Acts as if a change at time 9 were known already, which makes the answers from time 5
        // too old and the one from time 10 good.
        Players.PossessionsAt = 9;
        // The currency manager is a single instance that outlives a test, so it has to be tied to
        // this backend's player before anybody listens to it.
        CurrencyManager.Instance.Init(backend.Admin);
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GOLD, shown.Add);
        backend.Run(Task.WhenAll(Players.GetInventoryData(), Players.GetInventoryData()));
        Assert.Equal([900], shown);
    }

    [Fact]
    public void A_new_player_has_an_empty_bag()
    {
        server.Script = static _ => Answer.Data("{}");
        backend.Run(Players.GetInventoryData());
        // Count is that of the categories, not of items: all nine are there and empty, so that
        // screens can look into each of them.
        Assert.Equal(9, GlobalData.Get<BagData>()!.Count);
    }

    /// <summary>
    /// The first letter decides the gender, even if m_ follows f_, and without such a letter a skin
    /// is for both. Wing goes before hat when an id has both words, and an id that names no type
    /// counts as a hat.
    /// </summary>
    [Theory]
    [InlineData("f_m_hat_1", GenderSkin.female, TypeSkin.hat)]
    [InlineData("m_wing_hat", GenderSkin.male, TypeSkin.wing)]
    [InlineData("necklet_9", GenderSkin.both, TypeSkin.necklet)]
    [InlineData("something", GenderSkin.both, TypeSkin.hat)]
    public void An_id_tells_what_a_skin_is(string id, GenderSkin gender, TypeSkin type)
    {
        var skin = Players.ConvertItemIdToSkin(id);
        Assert.Equal((gender, type), (skin.gender, skin.item_type));
    }

    [Fact]
    public void Nobody_takes_off_their_face()
    {
        var character = new SkinCharacter();
        foreach (var id in (string[])["m_hat_1", "m_face_1"])
        {
            // False puts the skin on and true takes it off again. That leaves an empty string for
            // the hat, while the face stays as it was.
            Players.SetDataEquip(character, Players.ConvertItemIdToSkin(id), false);
            Players.SetDataEquip(character, Players.ConvertItemIdToSkin(id), true);
        }

        Assert.Equal(("", "m_face_1"), (character.hat, character.face));
    }

    [Fact]
    public void A_sign_of_life_is_fresh_for_a_quarter_of_an_hour_and_sent_once_in_it()
    {
        // Signs of life are in milliseconds, so a quarter of an hour is 900,000. The first one
        // below is 894 seconds old, which leaves six seconds for a slow test. One of exactly 900
        // seconds, one from the future and those that are no number all count as offline.
        var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() * 1000;
        Assert.Equal([true, false, false, false, false],
            new[] { $"{now - 899_000 + 5_000}", $"{now - 900_000}", $"{now + 60_000}", "soon", "" }.Select(Players.CheckOnline));

        // nobody has asked for it, so nobody hears that it has failed
        server.Script = static request => request.Call.EndsWith("UpdateUserPublisherData", StringComparison.Ordinal) ? Answer.Refusal("NOT_NOW", "{}") : Answer.Data("null");
        // A stored time that can't be read must count as never sent, so the first update goes out
        // and writes a proper time.
        DataManager.SetString(SaveTag.LastTime, "no number");
        Players.UpdateUserOnlineLastTime();
        // Parsing would throw if the update had left the text in place. Going back by 1000 is
        // still well inside the quarter of an hour, so the second update must send nothing.
        DataManager.SetString(SaveTag.LastTime, $"{long.Parse(DataManager.GetString(SaveTag.LastTime)) - 1000}");
        Players.UpdateUserOnlineLastTime();
        backend.Run(backend.Api.LeaveClan());
        // calls may overtake each other
        backend.Until(() => server.Received.Count > 1 && backend.Lines.Exists(static line => line.Contains("NOT_NOW", StringComparison.Ordinal)));
        Assert.Empty(backend.Popups.Shown);
        Assert.Equal(["UpdateUserPublisherData", "leave"], server.Received.Select(static request => request.Call.Split('/')[^1]).Order(StringComparer.Ordinal));
    }

    /// <summary>
    /// The first value is the period asked for. The answer says 4, which is passed on when -1 was
    /// asked or when the player has no row; with a row and a period of 0 or more the version
    /// becomes -1.
    /// </summary>
    [Theory]
    [InlineData(-1, true, 4)]
    [InlineData(0, true, -1)]
    [InlineData(5, true, -1)]
    [InlineData(5, false, 4)]
    public void The_own_row_of_a_board_tells_the_period_only_to_those_who_dont_know_it(int asked, bool hasRow, int version)
    {
        // Two of the keys contain "crown", and the first of them is taken. The order in this text
        // therefore matters for what is expected below.
        var rows = hasRow ? """{"PlayFabId":"P1","Avatar":"avatar_2","Frame":{"frame_a":1,"gold_crown":1,"crown_b":1}}""" : "";
        server.Script = _ => Answer.Data("{\"Version\":4,\"Leaderboard\":[" + rows + "]}");
        var answer = backend.Run(Players.GetLeaderboardAroundPlayer(1, "VI_Rich_day", asked))!;
        Assert.Equal(version, answer.Version);
        var look = answer.LbPlayer?.AdditionalData?.Avatar;
        Assert.Equal(hasRow ? ("avatar_2", "frame_a", "gold_crown") : (null, null, null), (look?.currentAvatar, look?.frame, look?.crown));
        // Only a period above 0 is sent along; for -1 and 0 the request has no such version.
        Assert.Equal(asked > 0, Assert.Single(server.Received).Text.Contains("\"Version\":5"));
    }

    [Fact]
    public void Gaps_in_a_page_of_friends_are_skipped()
    {
        // The null must vanish from the list and not become an empty friend, and the second friend
        // shows that nickname and trophy may be missing.
        server.Script = static _ => Answer.Data("""{"Friends":[{"FriendPlayFabId":"a","Nickname":"A","trophy":3},null,{"FriendPlayFabId":"b"}]}""");
        var friends = backend.Run(Players.GetFriendDatas(0, 50))!;
        Assert.Equal(["a", "b"], friends.Select(static friend => friend.Info.FriendPlayFabId));
        Assert.Equal(("A", 3), (friends[0].Nickname, friends[0].Trophy));
    }

    [Fact]
    public void The_own_gifts_are_read_again_only_after_a_while()
    {
        // A failure isn't remembered, so the second call asks again. Its success is, so the third
        // sends nothing, which makes two requests.
        server.Script = static _ => Answer.Status(500);
        backend.Run(Players.GetMyAttractiveGiftCollection(false));
        server.Script = static _ => Answer.Data("""{"user_id":"P1"}""");
        backend.Run(Players.GetMyAttractiveGiftCollection(false));
        backend.Run(Players.GetMyAttractiveGiftCollection(false));
        Assert.Equal(2, server.Received.Count);
        // True asks in any case, which is the third request. Logging out forgets what was read, so
        // the last call is the fourth, though it comes right after a success.
        backend.Run(Players.GetMyAttractiveGiftCollection(true));
        backend.Manager.InvokeEvent(new LogoutSignal());
        backend.Run(Players.GetMyAttractiveGiftCollection(false));
        Assert.Equal(4, server.Received.Count);
        Assert.Equal("P1", GlobalData.Get<PlayerAttractiveGiftCollection>()!.playerId);
    }

    [Fact]
    public void The_gifts_of_two_days_that_nobody_has_taken_are_told_together()
    {
        // What is remembered of untaken gifts may come from an earlier test and would spoil the
        // sums.
        Players.ForgetGift();
        // The balance stays at 1000 and already contains the gifts; what is shown is the balance
        // less whatever hasn't been taken. So 200 untaken shows 800, and the other player's 100
        // shows 900.
        backend.Admin.playerData.gold = 1000;

        // a newcomer plays past midnight before home has shown him anything
        Assert.Equal((1, 1, 800), Visit(1, isNew: true, 200));

        // others who play at this machine have gifts of their own
        var me = backend.Admin.playerData.playerId;
        backend.Admin.playerData.playerId = "other";
        Assert.Equal((5, 1, 900), Visit(5, isNew: true, 100));
        backend.Admin.playerData.playerId = me;
        // The 200 of the first day is still untaken and joins the 300 of the second: 2 days and
        // 1000 - 500 = 500. The gift of the other player in between must not count.
        Assert.Equal((2, 2, 500), Visit(2, isNew: true, 300));
        // Without a new claim the answer has no reward, so days and sum have to come from what was
        // remembered.
        Assert.Equal((2, 2, 500), Visit(2, isNew: false, 0));

        // and whoever has taken them finds only the next one
        Players.ForgetGift();
        Assert.Equal((3, 1, 600), Visit(3, isNew: true, 400));

        (int Day, int Days, int Gold) Visit(int day, bool isNew, int gold)
        {
            var reward = isNew ? $$"""{"ListGrantedCurrency":[{"currencyId":"GL","quantity":{{gold}}}]}""" : "null";
            server.Script = _ => Answer.Data($$"""{"dailyLogin":{"claimCount":{{day}},"isNewClaim":{{(isNew ? "true" : "false")}},"reward":{{reward}} },"dailyData":{} }""");
            backend.Run(Players.GetDailyLoginAsync(null));
            var login = GlobalData.Get<DailyData>()!.todayRewards.dailyLogin!;
            return (login.claimCount, login.days, CurrencyManager.Instance.Shown(Currency.GOLD));
        }
    }

    [Fact]
    public void An_advert_pays_once_and_a_failed_day_stops_what_runs_beside_it()
    {
        backend.Admin.playerData.gem = 1;
        server.Script = static request => request.Call.EndsWith("GetAdPlacements")
            ? Answer.Data("""{"AdPlacements":[{"PlacementId":"home","RewardId":"3","RewardName":"gem"}]}""")
            : Answer.Data("""{"RewardResults":{"GrantedVirtualCurrencies":{"GM":10,"XX":5},"GrantedItems":[{"ItemId":"fragCommon","Quantity":9},{"ItemId":"fragCommon"},{"ItemId":"fragRare"},{"ItemId":"hat"}]}}""");
        // Fragments are counted by entries and not by Quantity: fragCommon comes twice and gives 2
        // despite the 9. They stay out of Items, which keeps only the hat, and the unknown
        // currency XX is passed over.
        var reward = backend.Run(Players.WatchAds("", "home_ads", true))!;
        Assert.Equal(("gem", 3, 10, 0, 2, 0), (reward.rewardType, reward.rewardIndex, reward.Gem, reward.Gold, reward.FragCommon, reward.FragEpic));
        // The player had 1 gem and the advert brings 10, so 11 means that it was paid exactly
        // once.
        Assert.Equal(("hat", 11), (Assert.Single(reward.Items), backend.Admin.playerData.gem));

        server.Script = static _ => Answer.Status(500);
        // Stands for the calls that run beside the login. A failed login has to cancel it as well
        // as throw, or they would go on for a day that never loaded.
        using var others = new CancellationTokenSource();
        var error = Assert.Throws<InvalidOperationException>(() => backend.Run(Players.GetDailyLoginAsync(others)));
        Assert.Equal(("GET_DAILY_LOGIN_FAILED", true), (error.Message, others.IsCancellationRequested));
    }

    /// <summary>
    /// Gold without a size has no name and gives an empty string, while gem without a size stays
    /// "gem". Names are matched in any case of letters, as BigBox and Gem show.
    /// </summary>
    [Theory]
    [InlineData("BigBox", "big")]
    [InlineData("goldbig", "gold50")]
    [InlineData("gold Gold", "gold20")]
    [InlineData("Gold", "")]
    [InlineData("gemsmall", "gem10")]
    [InlineData("Gem", "gem")]
    [InlineData("fragEpic", "fragEpic")]
    public void A_reward_has_a_name_that_the_screens_know(string name, string type) => Assert.Equal(type, Players.GetRewardType(name));

    /// <summary>
    /// Makes the payload of a player from plain pairs: each value is wrapped with a date, as the
    /// service stores it, and the whole is read by the game's own deserializer. The text in more is
    /// put in as it is after a comma, so it has to be complete JSON members without outer braces.
    /// Whoever passes it replaces the empty list of statistics and must bring one if the record
    /// needs it.
    /// </summary>
    private static GetPlayerCombinedInfoResultPayload Payload(Dictionary<string, string> stored, string more = "\"PlayerStatistics\":[]", string id = "P1")
    {
        var data = JsonConvert.SerializeObject(stored.ToDictionary(static pair => pair.Key, static pair => new { pair.Value, LastUpdated = "2030-01-01T00:00:00Z" }));
        return Utilities.DeserializeObject<GetPlayerCombinedInfoResultPayload>(
            "{\"AccountInfo\":{\"PlayFabId\":\"" + id + "\",\"TitleInfo\":{\"DisplayName\":\"Test\"}},\"UserReadOnlyData\":" + data + "," + more + "}")!;
    }
}
