/*
 * Calls a running service as games do and checks who is let in, how often a call counts and what
 * is turned away. Many tests send a purchase under a chosen call id and read from the bag whether
 * it was counted again or answered as before. Those about restarts start two services one after
 * the other on the same folder, and carry the token over by hand. The others go through limits on
 * accounts, codes, bodies and friends, through sessions and log-ins by mail, and through the
 * upload of a picture. Refused returns the refusal of a call as text, and an empty text if the
 * call went through.
 */
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Who gets in, and what the gateway turns away.</summary>
public sealed class GatewayTests
{
    /// <summary>
    /// Every purchase that counts puts two tomatoes into the bag, so the growth of the bag divided
    /// by two is the number of calls that were counted.
    /// </summary>
    private static readonly object Tomatoes = new { ls_purchase_request = new[] { new { ItemId = "tomato", ItemQuantity = 2, Price = 0, VirtualCurrency = "GL" } } };

    [Fact]
    public async Task A_repeated_call_counts_once_even_when_both_arrive_together()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var before = await player.Bag();
        // Twenty calls with one id run at once. They must all get the same envelope, and the bag
        // may grow by 2 and not by 40.
        var both = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one")));
        Assert.Single(both.Select(answer => answer.Envelope!.ToJsonString()).Distinct());
        Assert.Equal(before["tomato"] + 2, (await player.Bag())["tomato"]);

        // Another id makes the same body a new purchase, so the bag now stands at 4 more than
        // before.
        await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "two");
        Assert.Equal(before["tomato"] + 4, (await player.Bag())["tomato"]);

        // the clock is put forward, and the disk has forgotten the answer over others
        service.Clock.Now += TimeSpan.FromDays(1);
        // Gold for the fifty purchases that follow, so that none of them is refused for want of
        // money and spoils the sum.
        service.Give(player, "GL", 10_000);
        for (var i = 0; i < 50; i++)
            await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: $"{i}");
        // The old id must still be known: 4 tomatoes from "one" and "two" and 100 from the fifty
        // others make 104. If it were counted anew there would be 106.
        await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one");
        Assert.Equal(before["tomato"] + 104, (await player.Bag())["tomato"]);
    }

    /// <summary>The computer may have slept for a night meanwhile.</summary>
    [Fact]
    public async Task A_call_that_is_repeated_after_the_service_has_died_counts_once()
    {
        var folder = Directory.CreateTempSubdirectory("repeated-").FullName;
        try
        {
            string token, first;
            int had;
            // The block disposes of the first service before the second one opens the same folder.
            // What the second knows of the call can only have come from there.
            await using (var service = await Village.Start(folder))
            {
                var player = await service.Player();
                token = player.Token;
                had = (await player.Bag())["tomato"];
                first = (await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one")).Envelope!.ToJsonString();
            }

            // Nine hours after the time at which a new TestClock starts, which is the night that
            // the computer has slept.
            await using (var service = await Village.Start(folder, clock: new TestClock { Now = new TestClock().Now.AddHours(9) }))
            {
                // A guest who is handed the old token, and not a new log-in: the session and the
                // kept answer both have to outlive the service.
                var player = service.Guest("Mira");
                player.Token = token;
                Assert.Equal(first, (await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one")).Envelope!.ToJsonString());
                Assert.Equal(had + 2, (await player.Bag())["tomato"]);
            }
        }
        finally
        {
            // Runs also when an assertion has failed, after the services above have been disposed
            // of.
            Directory.Delete(folder, true);
        }
    }

    /// <summary>An account stays, and everybody's log-in looks through all of them.</summary>
    [Fact]
    public async Task An_address_gets_only_so_many_accounts_and_they_come_in_all_the_same()
    {
        await using var service = await Village.Start();
        for (var i = 0; i < 200; i++)
            await service.Guest($"{i}").Login();

        // a few more in the next seconds would be thousands by tomorrow
        await Task.Delay(1100);
        // The 201st account is refused although more than a second of real time has gone by since
        // the last one, so the allowance may not fill up again that fast.
        Assert.Equal(429, (await service.Guest("late").Send(HttpMethod.Post, "p/ex/Client/LoginWithCustomID", new { CustomId = "late", CreateAccount = true })).Status);
        // "7" got its account in the loop above. A log-in to an account that exists passes from
        // the same address while new ones are refused.
        await service.Guest("7").Login();
    }

    /// <summary>Each code is kept for a while, and so is the address to which it went.</summary>
    [Fact]
    public async Task Nobody_asks_for_endless_codes_or_for_one_to_an_endless_address()
    {
        await using var service = await Village.Start();
        var stranger = service.Guest();
        // 300 letters and the 12 characters after them make 312, which is too long to be taken as
        // an address.
        Assert.Equal("EMAIL_EMPTY", await stranger.Refused("v1/api/pf/auth/send-otp", new { email = new string('a', 300) + "@example.com" }));
        var answers = new List<string>();
        for (var i = 0; i < 250; i++)
            answers.Add(await stranger.Refused("v1/api/pf/auth/send-otp", new { email = $"{i}@example.com" }));
        // The index of the first 429 is the number of codes that were sent before it. If none was
        // refused it is -1, which lies outside the range as well.
        Assert.InRange(answers.IndexOf("429"), 200, 230);
    }

    /// <summary>Nobody is somebody else by a list that he has begun himself, or by another of the endless long addresses that he has.</summary>
    [Theory]
    [InlineData("198.51.100.7", "203.0.113.9, 198.51.100.7", true)]
    [InlineData("198.51.100.7", "198.51.100.8", false)]
    [InlineData("198.51.100.7:5123", "198.51.100.8:5123", false)]
    [InlineData("198.51.100.7:5123", "198.51.100.7:5124", true)]
    [InlineData("2001:db8:1:2::7", "2001:db8:1:2:ffff::9", true)]
    [InlineData("2001:db8:1:2::7", "2001:db8:1:3::7", false)]
    public void An_address_is_what_the_web_server_says(string one, string other, bool areSame)
    {
        var options = new ServiceOptions { PublicAddress = new Uri("https://play.example.org") };
        // The rows tell the rule. Of a list the last entry counts, a port is left out, and of a
        // long address the first four groups decide: 2001:db8:1:2 is one caller whatever follows,
        // and 2001:db8:1:3 is another.
        Assert.Equal(areSame, AddressOf(one) == AddressOf(other));

        string AddressOf(string list) => options.AddressOf(new DefaultHttpContext { Request = { Headers = { ["X-Forwarded-For"] = list } } });
    }

    [Fact]
    public async Task Who_calls_without_pause_fills_no_disk_and_takes_nobodys_answer_away()
    {
        var folder = Directory.CreateTempSubdirectory("remembered-").FullName;
        try
        {
            string token, first, hastyToken, second;
            await using (var service = await Village.Start(folder))
            {
                var (player, hasty) = (await service.Player(), await service.Player("Hasty"));
                token = player.Token;
                first = await Buy(player);
                // The season goes 1, 2, 1, 2, so each call asks for another one than the call
                // before. Under a hundred different ids that makes a hundred answers that could be
                // kept.
                for (var i = 0; i < 100; i++)
                    Assert.Equal(200, (await hasty.Send(HttpMethod.Post, "v1/api/battle_pass/season/active", new { season = 1 + (i % 2) }, callId: $"{i}")).Status);

                // the clock was an hour ahead, and is put right
                service.Clock.Now -= TimeSpan.FromHours(1);
                (hastyToken, second) = (hasty.Token, await Buy(hasty));
            }

            // Opened after the service has been disposed of, to look at the kept answers
            // themselves. The connection stays open while the next service works on the same book.
            using var books = new SQLite.SQLiteConnection(Path.Combine(folder, "service.db"));
            // At least 102 calls were answered, a hundred of them under ever new ids, yet only 50
            // to 70 answers may be on the disk.
            Assert.InRange(books.ExecuteScalar<int>("SELECT count(*) FROM answer"), 50, 70);

            // under ever new names he has gone on since
            for (var i = 0; i < 8; i++)
                books.Execute("INSERT INTO answer SELECT ?, max(made) + 1, 200, zeroblob(20000000) FROM answer", $"{i}\n");
            await using (var service = await Village.Start(folder))
            {
                // A purchase by a newcomer comes before the measuring, so that the service has had
                // an answer to keep since the big ones were put in.
                await Buy(await service.Player("Hasty, once more"));
                // Eight answers of 20,000,000 bytes were added, 160,000,000 in all. Four of them
                // with the small ones lie within the range; five with the small ones would be
                // above 100,000,000.
                Assert.InRange(books.ExecuteScalar<int>("SELECT sum(length(body)) FROM answer"), 80_000_000, 100_000_000);
                var player = service.Guest("Mira");
                player.Token = token;
                // This answer is older than all of the big ones and must be there all the same, or
                // the repeated purchase would be counted again and answered with other text.
                Assert.Equal(first, await Buy(player));
                var hasty = service.Guest("Hasty");
                hasty.Token = hastyToken;
                // By its time this answer looks older than the hundred before it, because the
                // clock was put back. It must not have been dropped for that.
                Assert.Equal(second, await Buy(hasty));
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }

        // The id is the same in every call, so a second Buy by the same player is a repeat, and
        // the envelope as text shows whether the kept answer came back.
        static async Task<string> Buy(Visitor player) => (await player.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one")).Envelope!.ToJsonString();
    }

    /// <summary>The first look at a new day notes something, and its time sets the game's clock.</summary>
    [Fact]
    public async Task A_look_that_is_repeated_shows_what_is_so_now()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Clock.Now += TimeSpan.FromDays(1);
        var first = await Look();
        service.Clock.Now += TimeSpan.FromMinutes(5);
        // Both looks carry the same call id. If the first answer were given out again, the
        // difference would be zero and not five minutes.
        Assert.Equal(TimeSpan.FromMinutes(5), await Look() - first);

        async Task<DateTimeOffset> Look()
        {
            // The value of a record is JSON written as a text within the JSON of the answer, so it
            // has to be parsed once more before its serverTime can be read.
            var answer = await player.Send(HttpMethod.Post, "p/ex/Client/GetUserReadOnlyData", new { Keys = new[] { "dailyData" } }, callId: "one");
            return DateTimeOffset.Parse(JsonNode.Parse(answer.Envelope!["data"]!["Data"]!["dailyData"]!["Value"]!.GetValue<string>())!["serverTime"]!.GetValue<string>());
        }
    }

    /// <summary>A game repeats that, and finds the next service.</summary>
    [Fact]
    public async Task Who_calls_while_the_service_ends_hears_that_nobody_is_there()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        // Takes the store away while the web server still listens. Both a player who is known and
        // one who wants to log in must then hear 502, and no other error.
        service.Parts.GetRequiredService<Store>().Dispose();
        Assert.Equal("502", await mira.Refused("p/ex/Client/GetUserInventory"));
        Assert.Equal("502", await service.Guest("another").Refused("p/ex/Client/LoginWithCustomID", new { CustomId = "another", CreateAccount = true }));

        // and to the last moment, in which its parts are gone already
        var underWay = new TaskCompletionSource();
        var calls = Enumerable.Range(0, 8).Select(_ => AskToTheEnd()).ToList();
        // Waits until one of the eight loops has had an answer, so the service is disposed of
        // while calls are coming in.
        await underWay.Task;
        await service.DisposeAsync();
        // A call that went through would have added an empty text, and any other error its own
        // code, so this holds only if each answer was 502.
        Assert.Equal(["502"], (await Task.WhenAll(calls)).SelectMany(static answers => answers).Distinct());

        async Task<HashSet<string>> AskToTheEnd()
        {
            var answers = new HashSet<string>();
            try
            {
                // The loop ends by the exception alone, which comes when nobody takes the
                // connection any more. What was heard up to then is returned.
                while (true)
                {
                    answers.Add(await mira.Refused("p/ex/Client/GetUserInventory"));
                    underWay.TrySetResult();
                }
            }
            catch (HttpRequestException)
            {
                return answers;
            }
        }
    }

    [Fact]
    public async Task What_lets_a_player_in_is_never_written_down()
    {
        var folder = Directory.CreateTempSubdirectory("secrets-").FullName;
        try
        {
            const string device = "the-id-of-this-device";
            // The device id belongs to the secrets because whoever sends it to the log-in gets
            // into the account.
            List<string> secrets = [device];
            await using (var service = await Village.Start(folder))
            {
                var player = service.Guest(device);
                // Each row has the path, the field of the answer that holds the new token, and the
                // body. The order matters: every token is put to use at once, so the second call
                // needs the one from the first, and the third the one from the second.
                foreach (var (path, key, body) in new (string, string, object?)[]
                {
                    ("LoginWithCustomID", "VlmToken", new { CustomId = device, CreateAccount = true }),
                    ("UpdateNewPlayerInfo", "new_access_token", new { DisplayName = "Mira", Gender = "Female" }),
                    ("ReloadToken", "VlmToken", null),
                })
                    secrets.Add(player.Token = (await player.Send(HttpMethod.Post, "p/ex/Client/" + path, body, callId: path)).Envelope!["data"]![key]!.GetValue<string>());
            }

            // Latin1 turns every byte into one character, so books and other binary files can be
            // searched like text. The service has been disposed of by now, so what it writes at
            // its end is searched too.
            var written = string.Concat(Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Select(static file => File.ReadAllText(file, System.Text.Encoding.Latin1)));
            // The name has to be found, or the search may have looked at nothing, and then the
            // missing secrets would prove nothing.
            Assert.Contains("Mira", written, StringComparison.Ordinal);
            Assert.DoesNotContain(secrets, secret => written.Contains(secret, StringComparison.Ordinal));
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public async Task Only_a_sound_token_of_the_latest_session_opens_an_account()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var token = player.Token;
        var parts = token.Split('.');
        // No token, no token at all by its form, one with an empty last part, one whose middle
        // part was changed, and one with another ending of the same length. All of them get 401.
        foreach (var forged in new[] { "", "x", $"{parts[0]}.{parts[1]}.", $"{parts[0]}.{parts[1]}x.{parts[2]}", $"{parts[0]}.{parts[1]}.{parts[2][..^4]}AAAA" })
        {
            player.Token = forged;
            Assert.Equal("401", await player.Refused("p/ex/Client/GetUserInventory"));
        }

        player.Token = token;
        // The true token is put back first, so it is age alone that makes it useless after 60
        // days. A new log-in then opens the account again.
        service.Clock.Now += TimeSpan.FromDays(60);
        Assert.Equal("401", await player.Refused("p/ex/Client/GetUserInventory"));
        await player.Login();
        await player.Post("p/ex/Client/GetUserInventory");
    }

    /// <summary>
    /// Each row has a path, a body and the refusal that it gets. In the second row the tomato could
    /// be bought but the boxes are too dear, and the whole basket fails. 99999999999 is beyond an
    /// int, whose end is 2147483647. An empty refusal means that the call passes, and it still may
    /// change nothing in the bag.
    /// </summary>
    [Theory]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"tomato","ItemQuantity":-5,"VirtualCurrency":"GL"}]}""", "BUY_FAILED")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"tomato","ItemQuantity":1,"VirtualCurrency":"GL"},{"ItemId":"HugeBox","ItemQuantity":999,"VirtualCurrency":"GM"}]}""", "NOT_ENOUGH_GEM")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"tomato","ItemQuantity":99999999999,"VirtualCurrency":"GL"}]}""", "BUY_FAILED")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"'; DROP TABLE entity; --","ItemQuantity":1,"VirtualCurrency":"GL"}]}""", "BUY_FAILED")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":"tomato"}""", "BUY_FAILED")]
    [InlineData("p/ex/Client/ConsumeItem", """{"ItemInstanceId":"tomato","ConsumeCount":-10}""", "BAG_TOO_FEW")]
    [InlineData("v1/api/pf/inventory/claim-purchase", """{"receipt":"e30.e30.e30"}""", "BUY_FAILED")]
    [InlineData("v1/api/mmk", """{"mode":"Quickmatch"}""", "400")]
    [InlineData("v1/api/mmk/create_ticket_hero", """{"mode":"RankMatch-RankMatch"}""", "NOT_ENOUGH_LEVEL")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"f_outfit_022","ItemQuantity":1,"VirtualCurrency":"GL"}]}""", "BUY_FAILED")]
    [InlineData("v1/api/pf/player/change-display-name", """{"new_user_name":"Nora\u202Ear"}""", "MSG_INPUT_NAME")]
    [InlineData("v1/api/pf/player/change-display-name", """{"new_user_name":"Z\u0303\u0303\u0303algo"}""", "MSG_INPUT_NAME")]
    [InlineData("v1/api/pf/player/change-display-name", """{"new_user_name":"hugo  thorn"}""", "NAME_TAKEN")]
    [InlineData("v1/api/pf/player/update-nickname", """{"new_nickname":"hob42"}""", "NICKNAME_TAKEN")]
    [InlineData("v1/api/pf/clan/donate", """{"gem":-50}""", "PLAYER_NOT_IN_CLAN")]
    [InlineData("p/ex/Client/GetUserInventory", """{"PlayFabId":"somebody"}""", "400", true)]
    [InlineData("p/ex/Client/GrantEverything", "{}", "404", true)]
    [InlineData("p/ex/Client/GetUserInventory", """{"a":""", "400")]
    [InlineData("p/ex/Client/GetUserInventory", "[]", "400")]
    [InlineData("v1/api/pf/player/change-display-name", """{"new_user_name":"Nora\ud800"}""", "400")]
    [InlineData("p/ex/Client/GetLeaderboard", """{"StatisticName":"EN_Rich_month","StartPosition":0,"MaxResultsCount":50,"Version":1}""", "")]
    [InlineData("v1/api/pf/roi_spinner/spin", """{"quantity":1,"currency_id":"GM","spinner_id":"clan_member_spin"}""", "PLAYER_NOT_IN_CLAN")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"support_gift_clan_1","ItemQuantity":1,"VirtualCurrency":"GM"}]}""", "PLAYER_NOT_IN_CLAN")]
    public async Task Nonsense_is_refused_and_changes_nothing(string path, string body, string refusal, bool isUnknown = false)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var bag = await player.Bag();
        Assert.Equal(refusal, await player.Refused(path, body));
        // Only the rows that end in true may leave something in the list of unknown calls: a field
        // that isn't expected or a call that doesn't exist.
        Assert.Equal(isUnknown, service.TakeUnknown().Any());
        Assert.Equal(bag, await player.Bag());
    }

    [Fact]
    public async Task Bodies_have_a_limit_and_so_has_what_is_kept_of_them()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        Assert.Equal("413", await player.Refused("p/ex/Client/UpdateUserPublisherData", "{\"Data\":{\"x\":\"" + new string('x', 300_000) + "\"}}"));
        // Each body is small enough by itself, but they come under different keys and add up. 1900
        // and 3800 characters are taken, and the third, which would make 5700, is refused.
        for (var i = 0; i < 3; i++)
            Assert.Equal(i < 2 ? "" : "400", await player.Refused("p/ex/Client/UpdateUserPublisherData", new { Data = new Dictionary<string, string> { [$"{i}"] = new('x', 1900) } }));
    }

    [Fact]
    public async Task An_e_mail_address_brings_the_account_to_another_device()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // Reads the code from the last line of the log that names the address, so it has to be
        // called after the code was asked for and before the next one is.
        string Code() => Regex.Match(service.Log.Last(line => line.Contains("mira@example.com")), @"\d{6}").Value;

        await player.Post("v1/api/pf/auth/link-email", new { email = "mira@example.com" });
        await player.Post("v1/api/pf/auth/confirm-link-email", new { email = "mira@example.com", otp = Code() });

        var other = service.Guest("another device");
        await other.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
        var code = Code();
        // Five wrong guesses use the code up, and the right one is then refused with the same
        // words.
        for (var i = 0; i < 5; i++)
            Assert.Equal("VERIFY_CODE_WRONG", await other.Refused("v1/api/pf/auth/login-with-otp", new { email = "mira@example.com", otp = $"x{i}" }));
        Assert.Equal("VERIFY_CODE_WRONG", await other.Refused("v1/api/pf/auth/login-with-otp", new { email = "mira@example.com", otp = code }));

        // nor one that has lain about for too long
        await other.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
        // Ten minutes are enough to make a fresh code useless, even though nobody has guessed at
        // it.
        service.Clock.Now += TimeSpan.FromMinutes(10);
        Assert.Equal("VERIFY_CODE_WRONG", await other.Refused("v1/api/pf/auth/login-with-otp", new { email = "mira@example.com", otp = Code() }));
        await other.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
        var login = await other.Post("v1/api/pf/auth/login-with-otp", new { email = "mira@example.com", otp = Code() });
        // The other device gets the account that is there and not a new one. The first device then
        // hears 409, since its session is no longer the latest.
        Assert.Equal(player.Id, login["PlayFabId"]!.GetValue<string>());
        Assert.Equal("409", await player.Refused("p/ex/Client/GetUserInventory"));
    }

    [Fact]
    public async Task Nobody_can_lock_another_out_of_his_mail()
    {
        await using var service = await Village.Start();
        string Code() => Regex.Match(service.Log.Last(line => line.Contains("mira@example.com")), @"\d{6,}").Value;
        var (mira, stranger) = (service.Guest("hers"), service.Guest("his"));
        await mira.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
        // Taken before the stranger asks, because Code would afterwards read his newer line in the
        // log.
        var code = Code();
        // Five times he asks for a code to her address and tries her code, with a capital letter
        // in the address. What he hears isn't checked here; her own code has to outlast it.
        for (var i = 0; i < 5; i++)
        {
            await stranger.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
            await stranger.Refused("v1/api/pf/auth/login-with-otp", new { email = "Mira@example.com", otp = code });
        }

        // His sixth request for this address is refused, and that must not keep her from using the
        // code that she has had since the start.
        Assert.Equal("429", await stranger.Refused("v1/api/pf/auth/send-otp", new { email = "mira@example.com" }));
        await mira.Post("v1/api/pf/auth/login-with-otp", new { email = "mira@example.com", otp = code });
    }

    [Fact]
    public async Task After_the_log_out_the_token_opens_nothing()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        await player.Post("v1/api/pf/auth/logout");
        // A token that is sound but whose session has ended gets 409, where a forged or an expired
        // one gets 401.
        Assert.Equal("409", await player.Refused("p/ex/Client/GetUserInventory"));
        await player.Login();
        await player.Post("p/ex/Client/GetUserInventory");
    }

    [Fact]
    public async Task Strangers_can_neither_ban_a_player_nor_fill_his_book()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();

        // she sees all of her friends, and a hundred requests at most
        var (store, players) = (service.Parts.GetRequiredService<Store>(), service.Parts.GetRequiredService<Players>());
        // The friends are written straight into her book within one run of the store, as 250
        // requests and answers would take long.
        store.Run(() => store.Of<FriendBook>(mira.Id).Ties = Enumerable.Range(0, 250).ToDictionary(_ => players.Create().Id, static _ => new Tie("friend")));
        for (var i = 0; i < 102; i++)
        {
            var stranger = await service.Player($"Stranger {i}");
            await stranger.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = mira.Id });
            if (i < 5)
                await stranger.Post("v1/api/denounce", new { target_id = mira.Id, denounce_id = "1", match_id = "made up", ticket_name = "" });
        }

        // Post has to succeed here: five strangers have denounced her for a match that was made
        // up, and she may still look for one.
        await mira.Post("v1/api/mmk", new { mode = "TextMatch" });
        // 250 friends and 100 requests make 350, so two of the 102 strangers found no room. No
        // friend was dropped for a request.
        Assert.Equal(350, (await mira.Post("p/ex/Client/GetFriendsList"))["Friends"]!.AsArray().Count);
        // A book that is full of others' requests doesn't keep her from asking somebody herself.
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = (await service.Player("Nora")).Id });
    }

    [Fact]
    public async Task A_kept_answer_belongs_to_the_one_who_called()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        await mira.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one");
        var before = (await nora.Bag()).GetValueOrDefault("tomato");
        await nora.Send(HttpMethod.Post, "p/ex/Client/PurchaseItem", Tomatoes, callId: "one");
        // Nora uses the id that Mira has used. If answers were kept by the id alone, she would get
        // Mira's answer and no tomatoes.
        Assert.Equal(before + 2, (await nora.Bag())["tomato"]);
    }

    [Fact]
    public async Task An_own_picture_is_paid_for_and_shown()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Give(player, "GM", 100);
        byte[] picture = [0xFF, 0xD8, 0xFF, 0xC0, 0, 17, 8, 1, 0, 1, 0, 3, 1, 2, 3];
        using var http = new HttpClient();
        // Sends the picture as a form with its checksum and returns the body as text, whatever the
        // status is, so a refusal and the address of the picture are both searched for in it.
        async Task<string> Upload(string checksum)
        {
            using var form = new MultipartFormDataContent { { new ByteArrayContent(picture) { Headers = { ContentType = new MediaTypeHeaderValue("image/jpg") } }, "file", "custom_1.jpg" }, { new StringContent(checksum), "checksum" } };
            using var request = new HttpRequestMessage(HttpMethod.Post, service.Address + "/v1/api/file-upload") { Content = form };
            request.Headers.TryAddWithoutValidation("Authorization", player.Token);
            using var answer = await http.SendAsync(request);
            return await answer.Content.ReadAsStringAsync();
        }

        // The checksum doesn't belong to the picture, so the upload is refused before anything has
        // been stored for the steps below.
        Assert.Contains("UPLOAD_AVATAR_FAILED", await Upload("0123"));

        // his clan wears two more of his, and those that he has left wear others
        var uploads = Regex.Match(await Upload(Convert.ToHexString(MD5.HashData(picture))), "https://[^\"]+/").Value;
        var store = service.Parts.GetRequiredService<Store>();
        // Six pictures are marked as used, but only "badge" and "cover" are worn, by the clan to
        // which the player now belongs. The uploads below must pass in spite of the four that
        // nobody wears.
        store.Run(() =>
        {
            foreach (var place in new[] { "badge", "cover", "left1", "left2", "left3", "left4" })
                store.Add(place, new Picture { Owner = player.Id, IsUsed = true });
            var clan = store.Add("clan", new Clan { OwnAvatar = uploads + "badge.jpg", Image = uploads + "cover.jpg", Members = { [player.Id] = new ClanMember(Clans.Leader) } });
            return store.Find<Player>(player.Id)!.ClanId = clan.Id;
        });

        // whoever hasn't heard that it was taken sends it again
        for (var times = 0; times < 2; times++)
        {
            var path = Regex.Match(await Upload(Convert.ToHexString(MD5.HashData(picture))), "https://[^\"]+").Value;
            // An upload alone isn't enough: the picture can be put on only after the call to
            // avatar, in the second round as in the first.
            Assert.Equal("NO_AVATAR_UPLOADED", await player.Refused("v1/api/pf/player/update-avatar", new { avatar_id = "custom_1", path }));
            await player.Post("v1/api/avatar/", new { path });
            await player.Post("v1/api/pf/player/update-avatar", new { avatar_id = "custom_1", path });
            // 100 gems less 30 are 70 in both rounds, so sending it again costs nothing more.
            Assert.Equal(70, (await player.Bag())["GM"]);
            // The path names the public address, which nobody serves here. Its path alone is put
            // behind the local address, and the bytes must come back as they were sent.
            Assert.Equal(picture, await http.GetByteArrayAsync(service.Address + new Uri(path).AbsolutePath));
        }
    }
}
