/*
 * Listens at the push socket and at the store to learn which changes of records are told, and to
 * whom. The first test makes two players friends, opens a socket for one of them and one for a
 * stranger, and then reads the pushes in the order in which the calls should cause them. Next
 * takes one push from a line, so a push too many shows up as a wrong answer at a later step. The
 * second test counts what the store itself reports while a player merely reads.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

public sealed class CrierTests
{
    private const string Friend = "v1/api/pf/friend";

    /// <summary>Whoever has changed it, and only those whom it concerns; a refusal and a look change nothing.</summary>
    [Fact]
    public async Task Players_hear_which_of_their_records_have_changed()
    {
        await using var service = await Village.Start();
        var (mira, nora, stranger) = (await service.Player("Mira"), await service.Player("Nora"), await service.Player("Theo"));
        await mira.Post(Friend, new { type = "1", friend_playfab_id = nora.Id });
        await nora.Post(Friend, new { type = "2", friend_playfab_id = mira.Id });
        service.MakeRich(nora);
        // The friendship and the riches come before the sockets open, so that their pushes don't
        // stand in line ahead of the ones that are awaited below.
        using var atMira = await SocketLine.Open(service.Address, "/events/push_notification", mira.Token);
        using var atStranger = await SocketLine.Open(service.Address, "/events/push_notification", stranger.Token);

        // she herself
        await mira.Post("p/ex/Client/UpdateUserPublisherData", new { Data = new { note = "nobody shows it" }, Permission = 1 });
        // Neither this refusal nor the note before it may push anything: if one did, Next would
        // return its kinds instead of "Wardrobe".
        Assert.NotEqual("", await mira.Refused("v1/api/pf/player/change-display-name", new { new_user_name = "x" }));
        await mira.Post("p/ex/Client/UpdateUserData", new { Gender = "Male" });
        Assert.Equal("Wardrobe", await Next(atMira));

        // somebody else
        await nora.Post("v1/api/pf/player/change-display-name", new { new_user_name = "Nora Noon" });
        Assert.Equal("FriendBook", await Next(atMira));
        await nora.Post("v1/api/pf/inventory/send-gift", new { ItemID = "SmallBox", Message = "", PlayFabId = mira.Id, SenderName = "", Type = 0 });
        Assert.Contains("Mailbox", (await Next(atMira)).Split(','));
        service.Win(mira);
        // Except leaves the kinds that were expected and not heard; further kinds in the same push
        // do no harm.
        Assert.Empty(new[] { "Player", "Purse", "PassRecord", "QuestRecord" }.Except((await Next(atMira)).Split(',')));

        // the clock
        service.Clock.Now += TimeSpan.FromDays(1);
        Assert.Equal("Day", await Next(atMira));
        // This is the first push that is read for the stranger, so it also shows that he heard
        // nothing of what the friends did.
        Assert.Equal("Day", await Next(atStranger));
    }

    [Fact]
    public async Task Whoever_reads_what_has_changed_changes_nothing_more()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        service.Win(mira);
        var store = service.Parts.GetRequiredService<Store>();
        List<string> changes = [];
        store.Changed += kept => changes.AddRange(kept.Select(static change => $"{change.Value.GetType().Name} {change.Value.Id}"));
        for (var look = 0; look < 2; look++)
        {
            // What the first look changes is thrown away here, since it may note something for the
            // day. Only the changes of the second look are left for the assertion.
            changes.Clear();
            foreach (var path in (string[])["p/ex/Client/GetUserInventory", "p/ex/Client/GetFriendsList", "v1/api/pf/auth/daily-login"])
                await mira.Post(path);
            await mira.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = mira.Id, InfoRequestParameters = new { } });
            await mira.Post("v1/api/battle_pass", new { season = 2 });
            foreach (var path in (string[])["v1/api/pf/player/list-mail?page_index=0&page_size=50", "v1/api/denounce/mail?page_index=0&page_size=50", "v1/api/battle_pass/season", "v1/api/events", "v1/api/event-small/get-event", "v1/api/monthly_card/get_list", "v1/api/pf/couple/get-daily-data"])
                await mira.Get(path);
        }

        Assert.Empty(changes);
    }

    /// <summary>
    /// The kinds of one push come as a single text with commas between them, so callers split it
    /// wherever more than one may be named.
    /// </summary>
    private static async Task<string> Next(SocketLine line) =>
        (await line.Expect("push_notification", static push => push["Code"]!.GetValue<string>() == "records_changed"))["kinds"]!.GetValue<string>();
}
