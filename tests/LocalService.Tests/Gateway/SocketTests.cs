/*
 * Drives a running service through several clients at once and checks what each of them hears:
 * chat, friends coming and going, gift notices, rooms, searches for a match and a dice table. Each
 * test starts a service of its own, makes players, changes state over HTTP where it needs to, and
 * opens SocketLines with a player's token or a search's key. Ask waits for an acknowledgement and
 * Tell doesn't, so what Tell brought about has to be read from later events or state. Expect reads
 * a line's queue forward and drops what doesn't fit, so the order of the Expect calls on one line
 * matters. Some tests also look into the service through its Parts, or move its Clock.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>What players do together at once: chat, gather in rooms, bet.</summary>
public sealed class SocketTests
{
    /// <summary>
    /// Follows one friendly line from sender to receiver and into the history, has a stranger's
    /// attempt refused, and then lets a villager answer in the language he was asked in.
    /// </summary>
    [Fact]
    public async Task Friends_chat_with_each_other_alone_and_villagers_answer()
    {
        await using var service = await Village.Start();
        var (mira, bao, eve) = (await service.Player("Mira"), await service.Player("Nora"), await service.Player("Evie"));

        // he has read who his friends are, and his line isn't there yet
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = bao.Id });
        using var news = await SocketLine.Open(service.Address, "/events/push_notification", bao.Token);
        Assert.Equal(mira.Id, (await news.Expect("push_notification"))["From"]!.GetValue<string>());
        // Type "1" asks for friendship and type "2" accepts it. Both have to be done before the
        // two may chat below; Evie has done neither, and her message is refused.
        await bao.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = mira.Id });

        using var one = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        using var other = await SocketLine.Open(service.Address, "/events/chat", bao.Token);
        using var third = await SocketLine.Open(service.Address, "/events/chat", eve.Token);
        // Only the receiver joins the room. Mira writes without having joined and still has to
        // hear her own line come back.
        await other.Ask("join_room", new { room_type = "friend", receiver = mira.Id });
        // An id that belongs to nobody is answered with false instead of being left out. The
        // answer is compared as text, so its keys have to come in the order in which they were
        // asked for.
        var online = await one.Ask("fetch_player_online_status", new { ls_target_player_id = new[] { bao.Id, "nobody" } });
        Assert.Equal($$"""{"{{bao.Id}}":true,"nobody":false}""", online["data"]!.ToJsonString());

        // The same object is sent again by Evie further down. Its receiver is Nora in both cases,
        // so only the sender's token makes the difference between 200 and a refusal.
        var line = new { room_type = "friend", receiver = bao.Id, data = new { msg = "Chào, Nora! 🌙" }, req_id = "r1" };
        Assert.Equal(200, (await one.Ask("message", line))["status"]!.GetValue<int>());
        // The sender hears the line, too, and req_id comes back unchanged, which lets a client
        // match the echo with what it sent.
        Assert.Equal("r1", (await one.Expect("new_friend_chat"))["req_id"]!.GetValue<string>());
        Assert.Equal("Chào, Nora! 🌙", (await other.Expect("new_friend_chat"))["data"]!["msg"]!.GetValue<string>());
        Assert.NotEqual(200, (await third.Ask("message", line))["status"]!.GetValue<int>());

        // The history is read from the other end, so the receiver here is Mira. Entries of the
        // page are strings that hold JSON themselves, hence the second Parse, and Single fails if
        // the line was stored twice because two ends heard it.
        var page = await other.Ask("fetch_chat_message", new { page_index = 0, room_type = "friend", receiver = mira.Id, country_code = "EN" });
        Assert.Equal(mira.Id, JsonNode.Parse(page["data"]!.AsArray().Single()!.GetValue<string>())!["sender"]!["uid"]!.GetValue<string>());

        var villager = service.Villager();
        // No acceptance is posted for a villager: asking him is enough for the chat that follows.
        await eve.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = villager });
        await third.Ask("join_room", new { room_type = "friend", receiver = villager });
        await third.Ask("message", new { room_type = "friend", receiver = villager, data = new { msg = "Bạn khỏe không?" }, req_id = "r2" });
        // Evie's own question comes back under the same event name. Without the check of the
        // sender, Expect could return that echo instead of the villager's answer.
        var answer = await third.Expect("new_friend_chat", chat => chat["sender"]!["uid"]!.GetValue<string>() == villager);
        Assert.True((await third.Ask("fetch_player_online_status", new { ls_target_player_id = new[] { villager } }))["data"]![villager]!.GetValue<bool>());
        var options = new ServiceOptions();
        // The expected words are looked up in the phrasebook for this very villager, so the test
        // holds no phrases of its own. "vi" is the language of the question.
        Assert.Contains(answer["data"]!["msg"]!.GetValue<string>(), new Phrasebook(options.DataFolder, "vi").For("AnswersHealth", new Regulars(options).Get(villager)!));
    }

    /// <summary>Accounts are free, so an address that has said too much isn't heard under another name, either. It can still read.</summary>
    [Fact]
    public async Task An_address_can_say_only_so_much()
    {
        await using var service = await Village.Start();
        using var one = await SocketLine.Open(service.Address, "/events/chat", (await service.Player("Mira")).Token);
        using var other = await SocketLine.Open(service.Address, "/events/chat", (await service.Player("Nora")).Token);
        // One message carries 24 fields of 4,000 characters, 96,000 in all, and twelve of them
        // would come to 1,152,000. The bulk is spread over many fields, so it has to be counted
        // across the message and not by a single text.
        var flood = new { room_type = "global", country_code = "EN", data = Enumerable.Range(0, 24).ToDictionary(static n => $"{n}", static _ => new string('a', 4000)) };
        // Gathers the distinct answers of all twelve attempts, because the test doesn't fix which
        // attempt is the first to be refused.
        var refusals = new HashSet<string>();
        for (var i = 0; i < 12; i++)
            refusals.Add((await one.Ask("message", flood)).Text("msg"));
        Assert.Contains("rate_limit_reached", refusals);
        // Nora hasn't said a word yet, but her line comes from the same machine as Mira's. Her
        // very first message is refused, which shows that the count isn't kept by player.
        Assert.Equal("rate_limit_reached", (await other.Ask("message", flood)).Text("msg"));
        Assert.Equal(200, (await other.Ask("fetch_chat_message", new { page_index = 0, room_type = "global", country_code = "EN" })).Number("status"));
    }

    /// <summary>
    /// Mira goes away and comes back twice, so that the second round also proves that the mark of
    /// what she has heard moves on. Nora's line stays open throughout and tells when Mira has
    /// really gone.
    /// </summary>
    [Fact]
    public async Task Whoever_comes_back_hears_of_the_newest_line_of_each_friend()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = nora.Id });
        await nora.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = mira.Id });
        using var atNora = await SocketLine.Open(service.Address, "/events/chat", nora.Token);
        // In each round two lines are written while Mira is away and only the second is expected.
        // In the first round she hears "See you" and not "Are you there?"; in the second, "Bye",
        // and neither "Again" nor the "See you" of the round before.
        foreach (var (text, expected) in new[] { ("Are you there?", "See you"), ("Again", "Bye") })
        {
            foreach (var line in new[] { text, expected })
                await atNora.Ask("message", new { room_type = "friend", receiver = mira.Id, data = new { msg = line }, req_id = line });
            using (var atMira = await SocketLine.Open(service.Address, "/events/chat", mira.Token))
            {
                // There is no condition on the text here, so the first chat event counts: an older
                // line delivered ahead of the newest would fail the comparison.
                Assert.Equal(expected, (await atMira.Expect("new_friend_chat"))["data"]!["msg"]!.GetValue<string>());
                // The clock moves while Mira is still connected, so that the line she has heard
                // and her leaving don't fall on the same time.
                service.Clock.Now += TimeSpan.FromMinutes(1);
            }

            // Disposing Mira's line returns before the service need have noticed. Without this
            // wait the next round's lines could be sent while she still counts as online, and they
            // wouldn't be lines she had missed.
            await atNora.Expect("update_player_on_off", static news => !news["is_online"]!.GetValue<bool>());
            // Puts a minute between her leaving and the next lines, so that these are clearly the
            // later ones.
            service.Clock.Now += TimeSpan.FromMinutes(1);
        }

        // what was heard once is no news any more
        using var again = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        // The new text serves as a marker. Had "Bye" been repeated when Mira connected, it would
        // be first in her queue, and the comparison below would see it instead of "New".
        await atNora.Ask("message", new { room_type = "friend", receiver = mira.Id, data = new { msg = "New" }, req_id = "new" });
        Assert.Equal("New", (await again.Expect("new_friend_chat"))["data"]!["msg"]!.GetValue<string>());
    }

    /// <summary>
    /// The request is never accepted here: a one-sided type "1" is already enough for Nora to be
    /// told when Mira connects and when she leaves.
    /// </summary>
    [Fact]
    public async Task Whoever_is_asked_for_friendship_sees_the_asker_come_and_go()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = nora.Id });
        using var atNora = await SocketLine.Open(service.Address, "/events/chat", nora.Token);
        // The line lives just as long as this using statement. Its end breaks the connection off,
        // and that is what the Expect after it waits to hear about.
        using (var atMira = await SocketLine.Open(service.Address, "/events/chat", mira.Token))
            await atNora.Expect("update_player_on_off", news => news["player_id"]!.GetValue<string>() == mira.Id && news["is_online"]!.GetValue<bool>());
        await atNora.Expect("update_player_on_off", static news => !news["is_online"]!.GetValue<bool>());
    }

    /// <summary>
    /// One notice is followed by its message_id over several lines. Two of them break off without a
    /// goodbye, so it has to come again each time; the third closes properly, and after that it
    /// must not return.
    /// </summary>
    [Fact]
    public async Task News_that_went_into_a_dying_line_come_again_with_the_next_one()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        service.MakeRich(mira);
        string first;
        using (var dying = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token))
            first = await Give(dying);
        using (var another = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token))
            Assert.Equal(first, Id(await another.Expect("push_notification")));
        var store = service.Parts.GetRequiredService<Store>();
        // The service learns of a broken line only after a while, so the store is polled for up to
        // ten seconds until the notice is back among the waiting ones. It is found by its id
        // within the stored text.
        Assert.True(SpinWait.SpinUntil(() => store.Run(() => store.Of<WaitingNotices>(nora.Id).Texts.Exists(text => text.Contains(first))), TimeSpan.FromSeconds(10)), "a gift's news waits however long its player is away");
        using (var next = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token))
        {
            Assert.Equal(first, Id(await next.Expect("push_notification")));
            // Close is what sets this line apart from the two before it, which were merely
            // disposed after hearing the same notice. Without it the notice would count as
            // possibly lost and come again.
            await next.Close();
        }

        // whoever has said goodbye has heard everything
        using var last = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token);
        // A second gift makes sure that there is something to hear. The first notice on the line
        // counts, so if the old one were repeated on connecting, its id would equal the first and
        // the test would fail.
        Assert.NotEqual(first, await Give(last));

        // Sends a gift to Nora and returns the message_id of the first notice that the given line
        // then hears. That needn't be the notice of this gift, and the last check relies on it.
        async Task<string> Give(SocketLine line)
        {
            // Takes the first gift in the catalogue that has a price in GM, so the test names no
            // item. Mira has been made rich beforehand and can pay for it.
            await mira.Post("v1/api/pf/player/send_attractive_gift", new { target_player_id = nora.Id, gift_id = service.Parts.GetRequiredService<GameData>().Catalogue.Items.First(static item => item.Class == "AttractiveGift" && item.Price("GM") > 0).Id, quantity = 1, is_anonymous = false, target_type = "player", match_id = "", is_player_alive = true, is_target_player_alive = true });
            return Id(await line.Expect("push_notification"));
        }

        static string Id(JsonNode news) => news["message_id"]!.GetValue<string>();
    }

    /// <summary>When the news was made the line still stood, and when it was to go out, it no longer did.</summary>
    [Fact]
    public async Task News_of_a_gift_waits_also_when_its_receiver_leaves_in_the_same_moment()
    {
        await using var service = await Village.Start();
        var nora = await service.Player("Nora");
        var (store, notices) = (service.Parts.GetRequiredService<Store>(), service.Parts.GetRequiredService<Notices>());
        // Declared without using, because the line is disposed in the middle of the test, within
        // the call to the store.
        var line = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token);
        // That the client is connected doesn't mean that Notices already counts the line. Without
        // the wait, the news could be left for somebody who seems absent, which is a different
        // case from the one tested here.
        Assert.True(SpinWait.SpinUntil(() => notices.Reaches(nora.Id), TimeSpan.FromSeconds(10)));
        // Leaving the news, breaking off the line and waiting until Notices knows of it all happen
        // within one store.Run. So the news is made while Nora can be reached, and by the time the
        // call ends she no longer can. The waiting blocks its thread, hence Task.Run.
        await Task.Run(() => store.Run(() =>
        {
            notices.Leave(nora.Id, "player_recevied_attractive_gift", new JsonObject { ["From"] = "Mira" });
            line.Dispose();
            Assert.True(SpinWait.SpinUntil(() => !notices.Reaches(nora.Id), TimeSpan.FromSeconds(10)));
        }));
        // Exactly one text has to wait: none would mean that the news was lost with the line, two
        // that it was kept both when it was made and when it couldn't go out.
        Assert.Single(store.Run(() => store.Of<WaitingNotices>(nora.Id).Texts));
    }

    /// <summary>The next line stands before the last one is known to be dead, and dies, too.</summary>
    [Fact]
    public async Task News_that_went_into_two_dying_lines_come_again()
    {
        await using var service = await Village.Start();
        var nora = await service.Player("Nora");
        var (store, notices) = (service.Parts.GetRequiredService<Store>(), service.Parts.GetRequiredService<Notices>());
        // The first line is disposed by hand further down and once more at the end of this block.
        // The second belongs to the block as well and breaks off there without a goodbye, so
        // neither of them confirms the news.
        using (var first = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token))
        {
            Assert.True(SpinWait.SpinUntil(() => notices.Reaches(nora.Id), TimeSpan.FromSeconds(10)));
            store.Run(() => notices.Leave(nora.Id, "player_recevied_attractive_gift", new JsonObject { ["From"] = "Mira" }));
            await first.Expect("push_notification");
            await Task.Delay(50);
            using var second = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token);
            // The order matters: the second line already stands when the first breaks off, so the
            // news has to move to a line that was opened before the loss was known.
            first.Dispose();
            await second.Expect("push_notification");
        }

        // Both lines have carried the same news and both have died, yet it may wait only once. The
        // count is polled, since the end of the second line is noticed with a delay.
        Assert.True(SpinWait.SpinUntil(() => store.Run(() => store.Of<WaitingNotices>(nora.Id).Texts.Count == 1), TimeSpan.FromSeconds(10)));
    }

    /// <summary>
    /// Asking for friendship is enough here, too; then a gift sent over HTTP has to bring an answer
    /// on the chat line.
    /// </summary>
    [Fact]
    public async Task A_villager_thanks_a_friend_for_a_gift()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        service.MakeRich(mira);
        var villager = service.Villager();
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = villager });
        using var line = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        await mira.Post("v1/api/pf/player/send_attractive_gift", new { target_player_id = villager, gift_id = service.Parts.GetRequiredService<GameData>().Catalogue.Items.First(static item => item.Class == "AttractiveGift" && item.Price("GM") > 0).Id, quantity = 1, is_anonymous = false, target_type = "player", match_id = "", is_player_alive = true, is_target_player_alive = true });
        // Mira writes nothing in this test, so there is no echo of her own to skip, and the first
        // chat event is taken as the villager's thanks.
        var said = await line.Expect("new_friend_chat");
        Assert.Contains(said["data"]!["msg"]!.GetValue<string>(), new Phrasebook(new ServiceOptions().DataFolder, "vi").For("ThanksForGift", new Regulars(new ServiceOptions()).Get(villager)!));
    }

    /// <summary>
    /// Nobody has written anything here, so whatever the page holds was said by villagers.
    /// </summary>
    [Fact]
    public async Task On_a_servers_chat_the_village_has_been_talking()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player();
        for (var match = 0; match < 12; match++)
            service.Win(mira);
        using var chat = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        // The page is read twice, since looking at it must not add to the talk or put it out of
        // order.
        for (var look = 0; look < 2; look++)
        {
            var page = (await chat.Ask("fetch_chat_message", new { page_index = 0, room_type = "global", country_code = "TH" }))["data"]!.AsArray().Select(line => JsonNode.Parse(line!.GetValue<string>())!).ToList();
            // Counts different texts and not entries, so a line that merely repeats another
            // wouldn't help to reach the number.
            Assert.Equal(7, page.Select(line => line["data"]!["msg"]!.GetValue<string>()).Distinct().Count());
            // The page has to run from the lowest iat to the highest. The values are strings and
            // are compared character by character, without regard to culture.
            Assert.Equal(page.Select(line => line["iat"]!.GetValue<string>()).Order(StringComparer.Ordinal), page.Select(line => line["iat"]!.GetValue<string>()));
        }
    }

    [Fact]
    public async Task On_a_servers_chat_whoever_is_called_answers()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        for (var match = 0; match < 12; match++)
            service.Win(mira);

        // what people say is learnt at the start, which a busy machine takes its time for: the line would be given up meanwhile
        service.Parts.GetRequiredService<MatchService>().Village.Ear.LanguageOf("Hello");
        using var chat = await SocketLine.Open(service.Address, "/events/chat", mira.Token);
        await chat.Ask("fetch_chat_message", new { page_index = 0, room_type = "global", country_code = "TH" });
        await chat.Ask("message", new { room_type = "global", receiver = "", country_code = "TH", data = new { msg = "Cornelius, are there any pumpkin rolls left?" }, req_id = "r1" });
        // Mira's own question comes back under the same name, so the first line from anybody else
        // is taken. It has to come from the villager she called by name.
        var said = await chat.Expect("new_global_chat", line => line["sender"]!["uid"]!.GetValue<string>() != mira.Id);
        Assert.Contains("Cornelius", said["sender"]!["displayName"]!.GetValue<string>());
    }

    /// <summary>
    /// Goes the whole way of a party: a room, an invitation by push notice, the host's search and
    /// the match found for both. On the way, the service has to refuse a host who is alone and a
    /// guest who tries to lead.
    /// </summary>
    [Fact]
    public async Task A_party_follows_its_host_into_a_match_and_only_he_leads_it()
    {
        await using var service = await Village.Start();
        var (mira, bao) = (await service.Player("Mira"), await service.Player("Nora"));
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = bao.Id });
        await bao.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = mira.Id });
        using var news = await SocketLine.Open(service.Address, "/events/push_notification", bao.Token);

        // The token from create-room is the host's key to the room. It goes along as the room when
        // the line is opened, beside the player's own token.
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, "/events/play_with_friend", mira.Token, room: key);
        Assert.Equal("NOT_ENOUGH_PLAYER", (await host.Ask("host_start_find_match", new { host_id = mira.Id, spectators = false }))["msg"]!.GetValue<string>());
        await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = bao.Id, friend_name = "Nora" });
        // Other notices can arrive on the same line, so the invitation is picked by its Code. The
        // join_token in it is the guest's key, as host_token is the host's.
        var invitation = (await news.Expect("push_notification", notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"))["join_token"]!.GetValue<string>();
        using var guest = await SocketLine.Open(service.Address, "/events/play_with_friend", bao.Token, room: invitation);
        Assert.Equal([mira.Id, bao.Id], (await guest.Expect("room_update"))["new_room_data"]!["members"]!.AsObject().Select(member => member.Key));

        // The guest gives the host's id and is refused all the same: who may lead is judged by the
        // connection and not by the host_id in the message.
        Assert.NotEqual(200, (await guest.Ask("host_start_find_match", new { host_id = mira.Id }))["status"]!.GetValue<int>());
        Assert.Equal(200, (await host.Ask("host_start_find_match", new { host_id = mira.Id, spectators = true }))["status"]!.GetValue<int>());
        await guest.Expect("room_update", update => update["content-type"]!.GetValue<string>() == "host_start_find_match" && update["content"]!["spectators"]!.GetValue<bool>());

        // One of the two ids belongs to nobody in the party. It must not keep the search from
        // giving a ticket and finding a match.
        var ticket = await mira.Post("v1/api/mmk", new { mode = "TextMatch", friends = new[] { bao.Id, "somebody else" } });
        // The line for a search is opened with the key from the ticket and not with the player's
        // token.
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", ticket["socket"]!["jwt"]!.GetValue<string>());
        var found = (await lobby.Expect("MatchFoundMessage"))["data"]!;
        // The host passes on nothing but the match's id. The guest's access token therefore can't
        // come from him, and the last two checks show that both get the same match with a token
        // each.
        await host.Ask("host_found_team_match", new { match_id = found["id"]!.GetValue<string>() });
        var own = await guest.Expect("team_match_found_message");
        Assert.Equal(found["id"]!.GetValue<string>(), own["id"]!.GetValue<string>());
        Assert.NotEqual(found["accessToken"]!.GetValue<string>(), own["accessToken"]!.GetValue<string>());
    }

    /// <summary>
    /// The key of one search opens two lines, the second while the first still stands. The later
    /// one has to be told what was said before it came.
    /// </summary>
    [Fact]
    public async Task Whoever_comes_back_to_a_search_hears_what_was_said_meanwhile()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player();
        var key = (await mira.Post("v1/api/mmk", new { mode = "TextMatch" }))["socket"]!["jwt"]!.GetValue<string>();
        using var line = await SocketLine.Open(service.Address, "/events/mmk", key);
        await line.Ask("chat", new { msg = "Good evening!" });
        var said = await line.Expect("message", IsOwn);
        using var next = await SocketLine.Open(service.Address, "/events/mmk", key);
        // Comparing _id and not just the text shows that it is the same message again and not a
        // second one with the same words.
        Assert.Equal((string?)said["_id"], (string?)(await next.Expect("message", IsOwn))["_id"]);

        static bool IsOwn(JsonNode heard) => (string?)heard["data"]!["msg"] == "Good evening!";
    }

    /// <summary>
    /// The room has no password, and nobody asks for villagers: they have to come by themselves
    /// until the number set by the host is reached.
    /// </summary>
    [Fact]
    public async Task Villagers_fill_an_open_room_until_its_match_can_start()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, "/events/play_with_friend", mira.Token, room: key);

        // The cards add up to the number of players: 2 + 1 + 6 = 9.
        var settings = new { room_name = "Nine", room_password = "", room_localization = "EN", setting_max_player = 9, dict_role = new Dictionary<string, int> { ["Zazovuda"] = 2, ["Seer"] = 1, ["Villager"] = 6 }, should_reveal_role_on_death = false };
        await mira.Post("v1/api/play-with-friend/update-custom-mode-data", new { host_id = mira.Id, custom_mode_data = settings });
        // Waits for the new settings first, so that the nine members counted next belong to the
        // room as it is now set up.
        await host.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "host_change_setting");
        // An update without new_room_data makes the whole chain null, and null == 9 is false, so
        // it is passed over instead of throwing.
        await host.Expect("room_update", update => update["new_room_data"]?["members"]!.AsObject().Count == 9);
        Assert.Equal(200, (await host.Ask("host_start_custom_mode", new { host_id = mira.Id }))["status"]!.GetValue<int>());
        var match = (await host.Expect("MatchFoundMessage"))["data"]!;
        Assert.Equal(9, match["matchInstance"]!["dictPlayer"]!.AsObject().Count);

        // A page of two starting at cursor 0 has to return two rooms and the cursor 2, where the
        // next page begins. Mira has made just one room, so the list has to hold at least one that
        // no player opened.
        var rooms = await mira.Get("v1/api/play-with-friend/room-list?last_page_cursor=0&page_size=2");
        Assert.Equal((2, 2), (rooms["page_cursor"]!.GetValue<int>(), rooms["ls_room_data"]!.AsArray().Count));
        var number = rooms["ls_room_data"]![0]!["custom_mode_data"]!["room_number"]!.GetValue<string>();
        await mira.Post("v1/api/play-with-friend/join-with-room-number", new { target_room_number = number, target_room_password = "" });
        Assert.Equal("ROOM_NOT_OPEN", await mira.Refused("v1/api/play-with-friend/join-with-room-number", new { target_room_number = "1", target_room_password = "" }));
    }

    [Fact]
    public async Task A_locked_room_opens_with_its_password_only()
    {
        await using var service = await Village.Start();
        var (mira, bao) = (await service.Player(), await service.Player("Emil"));
        var wish = new { room_name = "Mira's", room_password = "owl", room_localization = "EN" };
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = wish }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, "/events/play_with_friend", mira.Token, room: key);
        // The room is looked for in the list only after its host has had an update, that is, once
        // he is inside.
        await host.Expect("room_update");
        var rooms = await bao.Get("v1/api/play-with-friend/room-list?last_page_cursor=0&page_size=20");
        var locked = rooms["ls_room_data"]!.AsArray().Single(room => room!["custom_mode_data"]!["room_name"]!.GetValue<string>() == "Mira's")!;
        // Searches the whole entry as text, so the password would be found in whichever field it
        // turned up.
        Assert.DoesNotContain("owl", locked.ToJsonString());

        var number = locked["custom_mode_data"]!["room_number"]!.GetValue<string>();
        // Nothing at all, another case and a trailing blank: the password is compared exactly,
        // neither trimmed nor with its case ignored.
        foreach (var guess in new[] { "", "OWL", "owl " })
            Assert.Equal("ROOM_PASSWORD_WRONG", await bao.Refused("v1/api/play-with-friend/join-with-room-number", new { target_room_number = number, target_room_password = guess }));
        await bao.Post("v1/api/play-with-friend/join-with-room-number", new { target_room_number = number, target_room_password = "owl" });
    }

    /// <summary>
    /// Keys and passwords are tried after things have changed: by a stranger, by a guest who was
    /// sent away, and after a new password was set. The host's own key and a newly fetched one have
    /// to go on working.
    /// </summary>
    [Fact]
    public async Task Neither_an_old_key_nor_a_new_one_opens_a_room_to_whom_it_is_closed()
    {
        const string path = "/events/play_with_friend", knock = "v1/api/play-with-friend/join-with-room-number";
        await using var service = await Village.Start();
        var (mira, bao, nora) = (await service.Player(), await service.Player("Emil"), await service.Player("Nora"));
        var own = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "owl", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, path, mira.Token, room: own);
        var room = await host.Expect("room_update");
        var number = room["new_room_data"]!["custom_mode_data"]!["room_number"]!.GetValue<string>();
        // Both keys are fetched while the password is still "owl". Emil's is used before and after
        // he is sent away, Nora's only once the password has changed.
        var (baos, noras) = (await Key(bao, "owl"), await Key(nora, "owl"));

        // a key is of use to nobody else
        await Assert.ThrowsAnyAsync<Exception>(() => SocketLine.Open(service.Address, path, nora.Token, room: baos));

        // sent away: by the old key, by the right password, and by a friend's word
        using (var guest = await SocketLine.Open(service.Address, path, bao.Token, room: baos))
        {
            // The host has to see Emil inside before anybody is sent away, or there might be
            // nobody to remove yet.
            await host.Expect("room_update", update => IsIn(update, bao.Id));
            // The guest tries it first, with the host's id as his authority. That Mira is still
            // the one who can remove him, and is a member at the end, shows that it had no effect.
            await guest.Tell("kick", new { host_id = mira.Id, target_id = mira.Id });
            await host.Tell("kick", new { host_id = mira.Id, target_id = bao.Id });
            await guest.Expect("room_update", update => update["content-type"]!.GetValue<string>() == "remove_player" && !IsIn(update, bao.Id));
        }

        await IsTurnedAway(bao, baos);
        Assert.Equal("YOU_HAS_BEEN_KICKED", await bao.Refused(knock, new { target_room_number = number, target_room_password = "owl" }));

        // the password has changed since the key was given, and whoever is inside stays
        var rules = new { room_name = "Mira's", room_password = "moth", room_localization = "EN", setting_max_player = 8, dict_role = new Dictionary<string, int> { ["Zazovuda"] = 2, ["Villager"] = 6 }, should_reveal_role_on_death = false };
        Assert.Equal("ONLY_ROOM_OWNER_CAN_CHANGE_SETTING", await nora.Refused("v1/api/play-with-friend/update-custom-mode-data", new { host_id = mira.Id, custom_mode_data = rules }));
        await mira.Post("v1/api/play-with-friend/update-custom-mode-data", new { host_id = mira.Id, custom_mode_data = rules });
        await IsTurnedAway(nora, noras);
        // The host comes in again with the key from before the change of password, which holds for
        // him. The members are Mira alone, so neither of the two who were turned away has slipped
        // in.
        using var again = await SocketLine.Open(service.Address, path, mira.Token, room: own);
        Assert.Equal([mira.Id], (await again.Expect("room_update"))["new_room_data"]!["members"]!.AsObject().Select(static member => member.Key));
        using var welcome = await SocketLine.Open(service.Address, path, nora.Token, room: await Key(nora, "moth"));
        Assert.True(IsIn(await welcome.Expect("room_update"), nora.Id));

        async Task<string> Key(Visitor visitor, string password) =>
            (await visitor.Post(knock, new { target_room_number = number, target_room_password = password }))["join_token"]!.GetValue<string>();

        // A key that is no longer good doesn't make Open fail, unlike somebody else's key: the
        // line is opened, and the first room_update on it says that the room is gone.
        async Task IsTurnedAway(Visitor visitor, string key)
        {
            using var line = await SocketLine.Open(service.Address, path, visitor.Token, room: key);
            Assert.Equal("host_destroy_room", (await line.Expect("room_update"))["content-type"]!.GetValue<string>());
        }

        // An update may lack the room or its members; the chain then gives null, and nobody counts
        // as being in.
        static bool IsIn(JsonNode update, string id) => update["new_room_data"]?["members"]?[id] is not null;
    }

    [Fact]
    public async Task A_locked_room_of_fifteen_plays_its_own_deck_without_those_whom_it_keeps_out()
    {
        const string path = "/events/play_with_friend", knock = "v1/api/play-with-friend/join-with-room-number";
        await using var service = await Village.Start();
        var (mira, nora, bao, eve) = (await service.Player(), await service.Player("Nora"), await service.Player("Bertram"), await service.Player("Evie"));
        var own = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "owl", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, path, mira.Token, room: own);
        var number = (await host.Expect("room_update"))["new_room_data"]!["custom_mode_data"]!["room_number"]!.GetValue<string>();
        // The cards add up to the fifteen players of the settings: 4 + 1 + 1 + 2 + 7.
        var deck = new Dictionary<string, int> { ["Zazovuda"] = 4, ["Seer"] = 1, ["Killer"] = 1, ["Cursed"] = 2, ["Villager"] = 7 };
        var rules = new { room_name = "Mira's", room_password = "owl", room_localization = "EN", setting_max_player = 15, dict_role = deck, should_reveal_role_on_death = true };
        await mira.Post("v1/api/play-with-friend/update-custom-mode-data", new { host_id = mira.Id, custom_mode_data = rules });

        // Nora knows the word, Bertram is sent away again, and Evie guesses
        using var friend = await SocketLine.Open(service.Address, path, nora.Token, room: await Key(nora));
        using var other = await SocketLine.Open(service.Address, path, bao.Token, room: await Key(bao));
        await host.Expect("room_update", update => update["new_room_data"]?["members"]?[bao.Id] is not null);
        await host.Tell("kick", new { host_id = mira.Id, target_id = bao.Id });
        Assert.Equal("ROOM_PASSWORD_WRONG", await eve.Refused(knock, new { target_room_number = number, target_room_password = "moth" }));
        // With Bertram sent away, just Mira and Nora are there for fifteen seats, so the start has
        // to be refused.
        Assert.NotEqual(200, (await host.Ask("host_start_custom_mode", new { host_id = mira.Id }))["status"]!.GetValue<int>());
        // Here the host calls the villagers in, and thirteen of them are needed beside Mira and
        // Nora.
        await host.Tell("invite_villagers", new { });
        await host.Expect("room_update", static update => update["new_room_data"]?["members"]!.AsObject().Count == 15);
        Assert.Equal(200, (await host.Ask("host_start_custom_mode", new { host_id = mira.Id }))["status"]!.GetValue<int>());

        var found = (await host.Expect("MatchFoundMessage"))["data"]!.AsObject();
        var players = found["matchInstance"]!["dictPlayer"]!.AsObject().Select(static player => player.Key).ToList();
        Assert.Equal(15, players.Count);
        Assert.Contains(nora.Id, players);
        Assert.DoesNotContain(bao.Id, players);
        Assert.DoesNotContain(eve.Id, players);
        await using var seat = await TestPlayer.Enter(found);
        await using var second = await TestPlayer.Enter((await friend.Expect("MatchFoundMessage"))["data"]!.AsObject());
        // Both people at the table report that they are ready before the deck is waited for.
        await seat.Send("InfoReady", 0);
        await second.Send("InfoReady", 0);
        await seat.Until(() => seat.On("UpdatePublicData").Any(static packet => packet.ContainsKey("gameDeckData")));
        var dealt = (Dictionary<object, object?>)seat.On("UpdatePublicData").First(static packet => packet.ContainsKey("gameDeckData"))["gameDeckData"]!;
        // The deck arrives as a list of role codes. They are turned into names and counted, so
        // that four codes of one role become that name with a 4, and both sides are sorted by name
        // because the order of dealing doesn't matter.
        Assert.Equal(deck.OrderBy(static card => card.Key), ((object[])dealt["lsRole"]!).CountBy(static role => ((RoleCode)Convert.ToInt32(role, null)).ToString()).OrderBy(static card => card.Key));

        async Task<string> Key(Visitor visitor) => (await visitor.Post(knock, new { target_room_number = number, target_room_password = "owl" }))["join_token"]!.GetValue<string>();
    }

    [Fact]
    public async Task Bets_are_paid_at_once_and_pay_by_the_dice()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        var before = (await mira.Bag())["GL"];
        using var table = await SocketLine.Open(service.Address, "/events/qbt", mira.Token, currency: "GL");
        JsonNode room;
        // A bet doesn't necessarily fall into a round that takes it, so it is repeated until a
        // message shows Mira in the current or the last play. More than one bet of 100 may have
        // been taken by then.
        do
        {
            await table.Tell("bet", new { room_id = "table_GL", target = "Seer", amount = 100 });
            // between the rounds the villagers talk
            room = (await table.Expect("message", static message => message["room"] is not null))["room"]!;
        }
        while (!HasBet(room["currentPlayTable"]) && !HasBet(room["lastPlayTable"]));

        // Neither of these may count: one is negative, and the other asks for the whole former
        // balance, of which a part is already staked. With 1,000 before and 100 bet, only 900
        // would be left.
        await table.Tell("bet", new { room_id = "table_GL", target = "Seer", amount = -5 });
        await table.Tell("bet", new { room_id = "table_GL", target = "Seer", amount = before });
        // If the stake lies in the play that is still running, the test waits until that has
        // become the last one, since the result is read from there.
        if (!HasBet(room["lastPlayTable"]))
            room = (await table.Expect("message", message => HasBet(message["room"]?["lastPlayTable"])))["room"]!;
        // The stake is read from the table, because the loop may have placed several bets. It has
        // to be a multiple of 100: had the -5 been taken, it would be 95 after a single bet.
        var stake = room["lastPlayTable"]!["dictPlayerBet"]![mira.Id]!["Seer"]!["amount"]!.GetValue<int>();
        var dice = room["lastPlayTable"]!["result"]!["Seer"]?.GetValue<int>() ?? 0;
        Assert.Equal(0, stake % 100);
        // Without a Seer among the dice the stake is gone; otherwise it comes back with its own
        // amount once more for each die. A stake of 200 leaves 200 less for no die, and for two
        // dice -200 + 200 * 3 = 400 more.
        Assert.Equal(before - stake + (dice > 0 ? stake * (1 + dice) : 0), (await mira.Bag())["GL"]);

        bool HasBet(JsonNode? play) => play?["dictPlayerBet"]![mira.Id] is not null;
    }
}
