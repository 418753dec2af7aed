/*
 * Starts the whole game against a local service and checks what loading does with the game's
 * tables, with failing or silent calls and with the clock. The constructor brings a new guest
 * home, so the first loading is already over when a test body runs. Most tests then change what is
 * saved or set session.Script, call Begin for another start, and look at GlobalData, at the saved
 * copies or at the words on screen. GlobalData, DataManager and GameInstaller are reached
 * statically, so a test has to read them anew after each start.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.Client.Tests.Session;

public sealed partial class LoadingTests : IDisposable
{
    private readonly SessionBed session = new();

    public LoadingTests() => session.Settle();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void Tables_are_read_again_only_when_they_have_changed()
    {
        var first = session.Asked.ToList();
        Assert.Contains("GetCatalogItems", first);
        var vip = GlobalData.Get<ShopPack>()!.lsVipModel!.Count;
        var skins = GlobalData.Get<List<ItemSkin>>()!.Count;
        // Guards the comparison below: two empty tables would also be equal.
        Assert.True(vip > 1 && skins > 100);

        session.Begin().See("Menu");
        // Still 1, the call made while settling, because the saved version matches that of the
        // service and the second start makes do with its copies.
        Assert.Equal(1, session.Asked.Count(static call => call == "GetCatalogItems"));
        Assert.Equal((vip, skins), (GlobalData.Get<ShopPack>()!.lsVipModel!.Count, GlobalData.Get<List<ItemSkin>>()!.Count));
        Assert.NotNull(GlobalData.Get<ClanLevelSetting>());
        // Pairs each day with the next one and counts the pairs that don't rise. Days 1, 2, 3 give
        // (1,2) and (2,3) and a count of 0; days 1, 2, 2 would give 1.
        Assert.Equal(0, GlobalData.Get<List<DailyLoginReward>>()!.Zip(GlobalData.Get<List<DailyLoginReward>>()!.Skip(1)).Count(static days => days.First.Day >= days.Second.Day));

        // A saved version other than the one the service names makes the copies count as old, so
        // the next start asks a second time and then saves the service's number.
        DataManager.SetInt(SaveTag.gameDataVersion, 77);
        session.Begin().See("Menu");
        Assert.Equal(2, session.Asked.Count(static call => call == "GetCatalogItems"));
        Assert.Equal(SessionBed.Admin.clientSettingSystemData.setting.gameDataVersion, DataManager.GetInt(SaveTag.gameDataVersion));
    }

    [Fact]
    public void A_table_that_cant_be_read_keeps_its_old_copy_and_is_asked_for_again()
    {
        DataManager.DeleteKey(SaveTag.gameDataVersion);
        // One answer carries both settings, but only the clan's can be read. The price of 7 must
        // arrive although its neighbour is broken, so each table has to be read by itself.
        session.Script = static request => request.Text.Contains("couple_setting") ? Answer.Data("""{"couple_setting":"<html>","clan_setting":"{\"change_avatar_price\":7}"}""") : null;
        session.Begin().See("Menu");
        Assert.Equal(7, GlobalData.Get<ClanV2Setting>()!.changeAvatarPrice);
        Assert.Equal(60, GlobalData.Get<CoupleSetting>()!.coupleNameLengthLimit);
        // The version was deleted above and must stay unsaved. Were it saved after a half-read
        // answer, the next start would take the copies for current and not ask for the missing
        // table again.
        Assert.Equal(0, DataManager.GetInt(SaveTag.gameDataVersion));
    }

    [Theory]
    [InlineData(SaveTag.skinData)]
    [InlineData(SaveTag.CoupleSetting)]
    public void A_broken_copy_is_replaced(string copy)
    {
        // An array that breaks off after its first brace can't be parsed. The saved version still
        // matches here, so it's the broken copy alone that must make the game ask again.
        DataManager.SetString(copy, "[{");
        session.Begin().See("Menu");
        Assert.Equal(2, session.Asked.Count(static call => call == "GetCatalogItems"));
        Assert.True(GlobalData.Get<List<ItemSkin>>()!.Count > 100);
        Assert.Equal(60, GlobalData.Get<CoupleSetting>()!.coupleNameLengthLimit);
        Assert.NotEqual("[{", DataManager.GetString(copy));
    }

    /// <summary>A call that fails, and the words with which the player hears of it.</summary>
    [Theory]
    [InlineData("monthly_card", "GET_MONTHLY_CARD_DATA_FAILED")]
    [InlineData("GetCatalogItems", "GET_CATALOG_FAILED")]
    public void A_failure_that_stays_is_told_in_words_and_the_player_tries_again(string call, string told)
    {
        // Without a saved version the start has to ask the service; otherwise it could live on its
        // copies and never reach the failing call.
        DataManager.DeleteKey(SaveTag.gameDataVersion);
        var tries = 0;
        session.Script = request =>
        {
            if (!request.Call.Contains(call))
                return null;
            tries++;
            return Answer.Status(500);
        };
        session.Begin();
        Bed.Until(() => Shown().Contains(Utilities.GetLocalize(told)), "the player is told");
        // The first attempt and three repeats all fail before the player hears of it.
        Assert.Equal(4, tries);
        // The raw keys end in _FAILED, so this shows that words were displayed and not the key
        // itself.
        Assert.DoesNotContain("_FAILED", Shown());

        // The service must answer again before the key is pressed, because the press starts the
        // next attempt.
        session.Script = null;
        Bed.Press(Key.Return);
        session.See("Menu");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_service_that_says_nothing_isnt_waited_for_for_ever()
    {
        // the first attempt fails after a while, the second one never ends
        var (tries, gate) = (0, new ManualResetEventSlim());
        // The first call waits at the gate and then fails, and later ones hang. Waiting at the
        // gate blocks the thread that answers, not the test, which goes on running the game
        // meanwhile; hence the interlocked count.
        session.Script = request => !request.Call.Contains("get-all-theme-ui") ? null : Interlocked.Increment(ref tries) == 1 ? Late() : Answer.Hang;
        session.Begin().See("LoadingScene");
        // With 1000 seconds for a single request, its own time limit can't end the wait, so the
        // message below must come from the limit on loading.
        SessionBed.Admin.clientSettingSystemData.setting.technicalSetting.defaultApiRequestTimeOutInSecond = 1000;
        var began = Bed.Game.Real.Time;
        Bed.Run(25);
        gate.Set();
        Bed.Until(() => tries > 1, "the game tries again by itself");
        // The repeat happens silently; the player isn't bothered while the game still helps
        // itself.
        Assert.Equal("", Shown());
        Bed.Until(static () => Shown() != "", "the player is told");
        Assert.Contains(Utilities.GetLocalize("loading_timeout"), Shown());
        // Counted from before the 25 seconds at the gate, so the silent second attempt gets
        // roughly 10 to 30 seconds before the player is told.
        Assert.InRange(Bed.Game.Real.Time - began, 35, 55);
        session.Script = null;
        Bed.Press(Key.Return);
        session.See("Menu");

        Answer Late()
        {
            gate.Wait();
            return Answer.Status(500);
        }
    }

    /// <summary>When the answer to the visit was lost, the service says the same again, also what time it was.</summary>
    [Fact]
    public void The_clock_is_right_though_the_visit_was_told_minutes_ago()
    {
        // Takes the real answer to the visit and sets only its time back by nine minutes. A game
        // that believed it would be 540 seconds late, far outside the 5 allowed below.
        session.Script = request => !request.Call.EndsWith("daily-login", StringComparison.Ordinal) ? null
            : new Answer(Encoding.UTF8.GetBytes(ServerTime().Replace(Encoding.UTF8.GetString(Answer.From(session.Address, request).Bytes), LocalService.Calendar.Iso(DateTimeOffset.UtcNow.AddMinutes(-9)))));
        session.Begin().See("Menu");
        Bed.Until(static () => Math.Abs(Utilities.GetServerEstimateDateTimeAsTimestamp() - DateTimeOffset.UtcNow.ToUnixTimeSeconds()) < 5, "the clock is right");
    }

    [Fact]
    public void The_catalogue_is_sorted_into_shop_wardrobe_and_profile()
    {
        const string catalogue = """
            [{"ItemId":"iap_box","ItemClass":"GiftBox","VirtualCurrencyPrices":{"RM":1000},"Bundle":{"BundledItems":["iap_a","iap_b"]}},
             {"ItemId":"small","ItemClass":"ShopEventSmall","VirtualCurrencyPrices":{"GM":50},"Bundle":{"BundledVirtualCurrencies":{"GL":100}},"CustomData":"{\"vipPoint\":\"5\",\"subDes\":\"sweet\"}"},
             {"ItemId":"broken","ItemClass":"ShopEventBig","VirtualCurrencyPrices":{"GM":50}},
             {"ItemId":"free","ItemClass":"Mics"},
             {"ItemId":"SmallBox","ItemClass":"Box","CustomData":"{\"uid\":1,\"price\":50}"},
             {"ItemId":"f_hat_154","ItemClass":"hat","CustomData":"{\"gender\":0,\"priceGem\":7,\"rarity\":2}"},
             {"ItemId":"f_hat_154","ItemClass":"Hat"},
             {"ItemId":"fragEpic","ItemClass":"fragment"},
             {"ItemId":"tomato","ItemClass":"throw","DisplayName":"Tomato","VirtualCurrencyPrices":{"GL":3}},
             {"ItemId":"stone","ItemClass":"throw"},
             {"ItemId":"frame_default","ItemClass":"frame"},{"ItemId":"frame_1","ItemClass":"frame"},
             {"ItemId":"badge_1","ItemClass":"badge","CustomData":"{}"},{"ItemId":"badge_2","ItemClass":"badge","CustomData":"{\"isHasAnimPrefab\":1}"},
             {"ItemId":"gift_1","ItemClass":"AttractiveGift"},{"ItemId":"ring_1","ItemClass":"CoupleRing","CustomData":"{\"ring_id\":\"ring_x\",\"price\":9}"}]
            """;
        DataManager.DeleteKey(SaveTag.gameDataVersion);
        session.Script = static request => request.Call.Contains("GetCatalogItems") ? Answer.Data("{\"Catalog\":" + catalogue + "}") : null;
        // The first round has no saved version and reads the scripted catalogue; the second builds
        // the same tables from what the first has saved. Both must pass the same checks, so
        // nothing may get lost in saving.
        foreach (var start in (string[])["from the service", "from the copies"])
        {
            session.Begin().See("Menu");
            var shop = GlobalData.Get<ShopIAP>()!.lsShopPack!;
            // A price of 1000 RM becomes 1.5, a factor of 0.0015. The row without a price comes to
            // 9,999,999 × 0.0015 = 14999.9985.
            Assert.Equal(["iap_box Zodiac 1.5", "free Mics 14999.9985"], shop.Select(static row => FormattableString.Invariant($"{row.uid} {row.shop} {row.price}")));
            Assert.Equal(["giftbox_a", "giftbox_b"], shop[0].lsGiftBox);
            // Only "small" is left, since "broken" has no bundle. Its 100 GL must show both in
            // dictItem and as gold.
            var pack = Assert.Single(GlobalData.Get<ShopEvent>()!.lsShopPack!);
            Assert.Equal(("Event", 50.0, 100, 100, 5, "sweet"), (pack.shop, pack.price, pack.dictItem["GL"], pack.gold, pack.vipPoint, pack.subDes));
            Assert.Equal(TypeLotteryBox.SmallBox, Assert.Single(GlobalData.Get<LotteryBox>()!.lsShopInGamePack!).uid);
            // Two rows share the id f_hat_154. The first one stays, as the gem price of 7 shows,
            // and the second adds no skin.
            var skin = Assert.Single(GlobalData.Get<List<ItemSkin>>()!);
            Assert.Equal((TypeSkin.hat, 7, Rarity.Epic), (skin.item_type, skin.price_gem, skin.rarity));
            // The tomato's price of 3 GL is told as 30, and the stone, which has no price, isn't
            // offered.
            Assert.Equal(30, Assert.Single(GlobalData.Get<ShopWeapon>()!.lsWeapon!).purchaseCost);
            var things = GlobalData.Get<AllBagItem>()!;
            Assert.Equal(["frame_1"], things.allFrames.Select(static frame => frame.itemId));
            Assert.Equal([false, true], things.allBadges.Select(static badge => badge.isHasAnimPrefab));
            Assert.Equal("gift_1", GlobalData.Get<Dictionary<string, AttractiveGiftItem>>()!["gift_1"].giftId);
            // The dictionary is keyed by the item's id, while ringId comes from the custom data.
            Assert.Equal("ring_x", GlobalData.Get<Dictionary<string, CoupleRingItem>>()!["ring_1"].ringId);
            Assert.True(GlobalData.Get<Dictionary<string, CatalogItem>>()!.ContainsKey("fragEpic"), start);
        }

        // Leaving a bad row out isn't enough: its id must turn up in the error text or in the log.
        Assert.Contains("broken", SessionBed.Admin.erroMsg + string.Join('\n', Bed.Lines));
    }

    /// <summary>All words of the dialogs.</summary>
    private static string Shown() => string.Join('\n', UtilityUI.canvasOverlayTf!.Object.FindAll<Text>().Select(static text => text.Value));

    /// <summary>
    /// The look-behind keeps the key and its quote out of the match, so Replace swaps the time
    /// alone and the JSON stays whole.
    /// </summary>
    [GeneratedRegex("(?<=\"serverTime\":\")[^\"]+")]
    private static partial Regex ServerTime();
}
