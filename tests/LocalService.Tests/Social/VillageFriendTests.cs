using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Villagers who like somebody, and know when to stop.</summary>
public sealed class VillageFriendTests
{
    [Fact]
    public async Task Villagers_ask_for_friendship_bring_gifts_and_take_no_for_an_answer()
    {
        await using var service = await Village.Start();
        var (friendly, lonely) = (await service.Player("Friendly"), await service.Player("Lonely"));

        Play(friendly);
        var waiting = Requests(friendly);
        Assert.InRange(waiting.Length, 1, 2);
        await friendly.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = waiting[0] });
        Play(friendly);
        var shelf = (await friendly.Post("v1/api/pf/player/get_attractive_gift", new { player_id = friendly.Id }))["ls_gift"]!.AsArray();
        Assert.NotEmpty(shelf);

        var refused = new List<string>();
        for (var evening = 0; evening < 6; evening++)
        {
            Play(lonely);
            foreach (var villager in Requests(lonely))
            {
                refused.Add(villager);
                await lonely.Post("v1/api/pf/friend", new { type = "-1", friend_playfab_id = villager });
            }
        }

        Assert.InRange(refused.Count, 3, 4);
        Assert.Equal(refused.Count, refused.Distinct().Count());

        void Play(Visitor player)
        {
            for (var match = 0; match < 40; match++)
            {
                service.Parts.GetRequiredService<IPlayers>().Pay(player.Id, new MatchOutcome(Guid.NewGuid().ToString("N"), "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, service.Clock.Now)
                {
                    Others = [.. Enumerable.Range(0, 7).Select(service.Villager)],
                });
            }
        }

        string[] Requests(Visitor player)
        {
            var store = service.Parts.GetRequiredService<Store>();
            return store.Run(() => store.Of<FriendBook>(player.Id).Ties.Where(tie => tie.Value.Kind == "invitation").Select(tie => tie.Key).ToArray());
        }
    }
}
