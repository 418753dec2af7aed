/*
 * Checks how villagers behave towards a player: they ask for friendship, bring gifts, invite to a
 * party, and stop after being refused or ignored. Matches aren't played but paid out directly
 * through IPlayers.Pay, after which the tests read the store or the HTTP answers to see what the
 * villagers did. The remaining tests cover the gems a gift box adds to the Rich total, and the way
 * villagers from an older save take on the looks of their current card.
 */
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Villagers who like somebody, and know when to stop.</summary>
public sealed class VillageFriendTests
{
    [Fact]
    public async Task Gems_for_a_box_count_as_spent_on_gifts()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        service.Give(mira, "GM", 1000);
        service.LetGrow(mira);
        await mira.Post("v1/api/pf/inventory/send-gift", new { ItemID = "SmallBox", Message = "", PlayFabId = nora.Id, SenderName = "", Type = "SMALL_BOX" });
        // The expected sum is read from the catalogue, so a changed price doesn't break the test.
        var price = service.Parts.GetRequiredService<GameData>().Catalogue.Find("SmallBox")!.Price("GM");
        var store = service.Parts.GetRequiredService<Store>();
        Assert.Equal(price, store.Run(() => service.Parts.GetRequiredService<Boards>().Total(store.Find<Player>(mira.Id)!, "Rich")));
    }

    /// <summary>
    /// The steps build on each other: a friendship is accepted before gifts are looked for, and the
    /// player whose invitations go unanswered is the one who finally joins a party.
    /// </summary>
    [Fact]
    public async Task Villagers_ask_for_friendship_bring_gifts_invite_and_take_no_for_an_answer()
    {
        await using var service = await Village.Start();
        var store = service.Parts.GetRequiredService<Store>();
        var (friendly, lonely) = (await service.Player("Friendly"), await service.Player("Lonely"));

        Play(friendly);
        var waiting = Requests(friendly);
        Assert.InRange(waiting.Length, 1, 2);
        await friendly.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = waiting[0] });
        Play(friendly);
        var shelf = (await friendly.Post("v1/api/pf/player/get_attractive_gift", new { player_id = friendly.Id }))["ls_gift"]!.AsArray();
        Assert.NotEmpty(shelf);

        var refused = new List<string>();
        // An evening is one pass of 40 matches, and the test doesn't move the clock between them.
        // Every request found is turned down at once.
        for (var evening = 0; evening < 6; evening++)
        {
            Play(lonely);
            foreach (var villager in Requests(lonely))
            {
                refused.Add(villager);
                await lonely.Post("v1/api/pf/friend", new { type = "-1", friend_playfab_id = villager });
            }
        }

        // Six evenings bring three or four requests in all, so the villagers give up on somebody
        // who keeps refusing. The next check shows that nobody asks twice.
        Assert.InRange(refused.Count, 3, 4);
        Assert.Equal(refused.Count, refused.Distinct().Count());

        using var news = await SocketLine.Open(service.Address, "/events/push_notification", friendly.Token);
        // A hundred chances to invite, none of them answered.
        for (var evening = 0; evening < 100; evening++)
        {
            Play(friendly, matches: 1);
            await service.Parts.GetRequiredService<PartyRooms>().AskToComeAlong(friendly.Id);
        }

        // Only three invitations count as missed after a hundred chances, so they stop at the
        // third.
        Assert.Equal(3, Missed());
        var invitation = await news.Expect("push_notification", notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND");

        // whoever has invited somebody doesn't sit down at another table before the answer
        Assert.True(service.Parts.GetRequiredService<MatchService>().IsBusy(invitation["inviter_id"]!.GetValue<string>()));
        var key = invitation["join_token"]!.GetValue<string>();
        // The token from the invitation serves as the room key.
        using var party = await SocketLine.Open(service.Address, "/events/play_with_friend", friendly.Token, room: key);
        // The join has succeeded once a room update lists the player among the members; only then
        // does leaving make sense.
        await party.Expect("room_update", update => update["new_room_data"]?["members"]![friendly.Id] is not null);
        await party.Ask("leave", new { });
        // Coming along once clears the count of missed invitations, even though the player left
        // again.
        Assert.Equal(0, Missed());

        int Missed() => store.Run(() => store.Of<FriendBook>(friendly.Id).PartiesMissed);

        void Play(Visitor player, int matches = 40)
        {
            for (var match = 0; match < matches; match++)
            {
                // Each match gets a fresh id, while the seven others are the same villagers every
                // time, so the player keeps meeting familiar faces.
                service.Parts.GetRequiredService<IPlayers>().Pay(player.Id, new MatchOutcome(Guid.NewGuid().ToString("N"), "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, service.Clock.Now)
                {
                    Others = [.. Enumerable.Range(0, 7).Select(service.Villager)],
                });
            }
        }

        // ToArray copies the keys inside Run, so callers can answer requests, which changes the
        // ties, while they loop over the result.
        string[] Requests(Visitor player) =>
            store.Run(() => store.Of<FriendBook>(player.Id).Ties.Where(tie => tie.Value.Kind == "invitation").Select(tie => tie.Key).ToArray());
    }

    [Fact]
    public async Task A_villager_who_was_kept_long_ago_is_dressed_as_today_and_wears_one_thing_of_each_kind()
    {
        await using var service = await Village.Start();
        var cards = service.Parts.GetRequiredService<Regulars>().Cards.ToList();
        var grandma = cards.Single(static card => card.DisplayName == "Grandma Hilda");
        var (store, players) = (service.Parts.GetRequiredService<Store>(), service.Parts.GetRequiredService<Players>());
        // Plays the part of an old save: an outdated portrait, an old hat in the first outfit and
        // nothing in the other two.
        store.Run(() => store.Add(grandma.PlayerId, new Player { IsVillager = true, Avatar = "avatar_13", Wardrobe = new Wardrobe { Gender = 0, Female = [new() { ["f_hat_000"] = 1 }, [], []] } }));

        // Reading through Players, not the store, is what brings the record up to date. If nothing
        // came back, the default would fail the next check.
        var (portrait, outfits) = store.Run(() => players.Get(grandma.PlayerId) is { } kept ? (kept.Avatar, kept.Wardrobe.Female) : default);
        Assert.Equal(grandma.Avatar, portrait);
        // Single throws on two hats as well as on none, so the old hat must be replaced and not
        // merely joined by the new one, and the empty outfits must be filled.
        Assert.All(outfits, static outfit => Assert.Equal("f_hat_004", outfit.Keys.Single(static part => part.Contains("_hat_"))));

        // The kind is the second-to-last piece of a part's name: f_hat_004 splits into f, hat and
        // 004, which gives hat. Two parts of one kind would make the distinct count smaller than
        // the outfit.
        foreach (var card in cards)
            foreach (var outfit in store.Run(() => players.Look(card.PlayerId)!.Wardrobe is var worn ? worn.Male.Concat(worn.Female).ToList() : []))
                Assert.Equal(outfit.Count, outfit.Keys.Select(static part => part.Split('_')[^2]).Distinct().Count());
    }
}
