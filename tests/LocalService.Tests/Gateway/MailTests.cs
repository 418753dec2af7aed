/*
 * Tests the letters and notes a player receives through an in-process service that each test
 * starts for itself with Village.Start. The tests set up state directly through the service's
 * parts, such as Store, Post and IPlayers, then act and look through HTTP calls made by visitors.
 * Reports and bans arrive as notes under the denounce address, while gifts and lost matches arrive
 * as letters in the player's mail. Time passes only where a test moves service.Clock.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

public sealed class MailTests
{
    /// <summary>
    /// The same address serves both directions: GET with the page query reads notes, DELETE without
    /// any id forgets them.
    /// </summary>
    private const string Notes = "v1/api/denounce/mail";
    private const string FirstPage = Notes + "?language_server=EN&page_index=0&page_size=50";

    [Fact]
    public async Task Whoever_reports_and_whoever_is_banned_hear_of_it_and_gems_make_the_ban_shorter()
    {
        await using var service = await Village.Start();
        var target = await service.Player("Baron");
        Visitor[] reporters = [await service.Player("Mira"), await service.Player("Nora"), await service.Player("Evie")];
        // All four are paid for the same match id, which the reports below name as the place of
        // the insult.
        foreach (var player in reporters.Append(target))
            service.Parts.GetRequiredService<IPlayers>().Pay(player.Id, new MatchOutcome("one match", "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, service.Clock.Now));
        // The socket is opened before the first report goes out, so that the notice of the ban has
        // a line to arrive on.
        using var there = await SocketLine.Open(service.Address, "/events/push_notification", target.Token);
        foreach (var reporter in reporters)
            await reporter.Post("v1/api/denounce", new { target_id = target.Id, denounce_id = "insult", match_id = "one match", ticket_name = "DailyTicket" });
        var news = await there.Expect("push_notification");
        Assert.Equal(("player_report_mail", "MAIL_REPORT_BANNED", "mail_insult"), (Text(news, "Code"), Text(news, "ExtCode"), Text(news, "reasonId")));
        // Assert.Single makes a second note to the same reporter a failure too. The lambda is
        // synchronous, hence Result in place of await.
        Assert.All(reporters, reporter => Assert.Equal("REPORT_HELPED", Text(Assert.Single(reporter.Get(FirstPage).Result.AsArray())!, "message")));

        service.MakeRich(target);
        // a hero looks in several queues, and reads which of them is closed to him
        var refusal = (await target.Send(HttpMethod.Post, "v1/api/mmk/create_ticket_hero", new { mode = "None-TextMatch" })).Envelope!["data"]!;
        // The refusal carries the length of the ban and the mode it applies to, and that mode is
        // handed back unchanged when gems are paid.
        var ban = refusal["banned"]!.GetValue<int>();
        Assert.Equal(1800, ban);
        var left = (await target.Post("v1/api/pardon/", new { matchType = Text(refusal, "mode"), gem = 20 }))["dict_time_remain"]!["TextMatch"]!.GetValue<int>();
        // Only a real shortening is demanded, anything from 0 to 1799. What 20 gems buy exactly is
        // left open.
        Assert.InRange(left, 0, ban - 1);
    }

    [Fact]
    public async Task Ten_windows_take_a_gift_once()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // The letter is sent inside Store.Run, as the other direct changes to stored state in
        // these tests are.
        service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Post>().Send(player.Id, LetterKind.Notice, "", "", [], [new Reward("GL", 100)]));
        var letter = Text(Assert.Single(await player.Letters())!, "id");
        var before = (await player.Bag())["GL"];
        var answers = await Task.WhenAll(Enumerable.Range(0, 10).Select(_ => player.Send(HttpMethod.Post, "v1/api/pf/inventory/claim-gift", new { MailId = letter })));
        // Success is recognised by an empty message. Exactly one of the ten simultaneous claims
        // may have it, so the other nine must say something else.
        Assert.Single(answers, answer => Text(answer.Envelope!, "message") == "");
        // The bag is checked as well as the answers: 100 more, not 1000, even if several claims
        // had slipped through with an error message.
        Assert.Equal(before + 100, (await player.Bag())["GL"]);
    }

    [Fact]
    public async Task A_friends_star_sign_box_opens_in_the_receivers_hands()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        service.LetGrow(nora);
        service.Give(nora, "iap_zodiac_leo_male", 1);
        await nora.Post("v1/api/pf/inventory/send-gift", new { ItemID = "iap_zodiac_leo_male", Message = "", PlayFabId = mira.Id, SenderName = "", Type = 1 });
        var before = await mira.Bag();
        var haul = await mira.Post("v1/api/pf/inventory/claim-gift", new { MailId = Text(Assert.Single(await mira.Letters())!, "id") });
        var clothes = haul["ListGrantedItem"]!.AsArray().Select(static part => Text(part!, "ItemId")).ToList();
        Assert.NotEmpty(clothes);
        // What is new in the bag is compared with what the answer listed, sorted because order
        // means nothing here. Ids containing "zodiac" are left out, since opening such a box also
        // brings things like its tag and charm, which are no clothes.
        Assert.Equal(clothes.Order(), (await mira.Bag()).Keys.Except(before.Keys).Where(static id => !id.Contains("zodiac", StringComparison.Ordinal)).Order());
    }

    [Fact]
    public async Task A_villager_never_has_too_many_gifts()
    {
        await using var service = await Village.Start();
        var nora = await service.Player("Nora");
        service.LetGrow(nora);
        var villager = service.Parts.GetRequiredService<Villagers>().Ids.First();
        service.Give(nora, "iap_zodiac_leo_male", 12);
        // There is one gift for each of the twelve boxes given to Nora above, all to the same
        // villager, who never claims any in between.
        for (var gift = 0; gift < 12; gift++)
            await nora.Post("v1/api/pf/inventory/send-gift", new { ItemID = "iap_zodiac_leo_male", Message = "", PlayFabId = villager, SenderName = "", Type = 1 });
    }

    [Fact]
    public async Task A_letter_waits_thirty_days_from_the_day_on_which_its_reader_comes()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Post>().Send(player.Id, LetterKind.Notice, "old", "", [], [new Reward("GL", 100)]));
        // The waits add up: the player looks on days 60, 89 and 91 after the letter was sent. On
        // day 60 it is still there, so the thirty days start with that visit. Day 89 is 29 days
        // later and keeps it, day 91 is 31 days later and doesn't.
        Assert.True(await Has(after: 60));
        Assert.True(await Has(after: 29));
        Assert.False(await Has(after: 2));

        // Each call moves the clock on before it looks, so the calls depend on their order and
        // can't be repeated or swapped.
        async Task<bool> Has(int after)
        {
            service.Clock.Now += TimeSpan.FromDays(after);
            await player.Login();
            await player.Post("v1/api/pf/auth/daily-login");
            return (await player.Letters()).Any(static letter => Text(letter!, "title") == "old");
        }
    }

    [Fact]
    public async Task Whoever_missed_that_a_match_was_lost_finds_a_letter_unless_he_hears_it_elsewhere()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var desk = service.Parts.GetRequiredService<IPlayers>();
        // LostUnseen marks a loss the player was not shown, and paying such an outcome is what
        // puts the letter into his mail.
        desk.Pay(player.Id, new MatchOutcome("m1", "TextMatch", Won: false, Drawn: true, Alive: false, Alone: false, Role: 16, Gang: 3, service.Clock.Now) { LostUnseen = true });
        Assert.Equal("MAIL_MATCH_LOST_MESSAGE", Text(Assert.Single(await Letters())!, "message"));
        // Once the desk hears that he was told, the letter is gone again without his having
        // claimed or deleted it.
        desk.ToldOfLoss(player.Id);
        Assert.Empty(await Letters());

        async Task<JsonArray> Letters() => (await player.Get("v1/api/pf/player/list-mail?page_index=0&page_size=30")).AsArray();
    }

    [Fact]
    public async Task Only_notes_that_were_fetched_are_forgotten()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        Write("first");
        await player.Get(FirstPage);
        // This note is written after the fetch and before the deletion. DELETE names no notes, so
        // the service itself has to know which ones were handed out, or "second" would vanish
        // unread.
        Write("second");
        await player.Send(HttpMethod.Delete, Notes);
        Assert.Equal("second", Text(Assert.Single((await player.Get(FirstPage)).AsArray())!, "title"));

        void Write(string title)
        {
            var post = service.Parts.GetRequiredService<Post>();
            service.Parts.GetRequiredService<Store>().Run(() => post.Note(player.Id, title, "", []));
        }
    }

    /// <summary>
    /// A missing key or a value that is no string throws, which fails the test at that spot.
    /// </summary>
    private static string Text(JsonNode node, string key) => node[key]!.GetValue<string>();
}
