/*
 * Checks friendships, private profiles and received gifts from more than one player's side. Each
 * test starts its own village and acts through requests, with a local function that reads the
 * state back in a short form (Tie, Look, Shelf), so that the same view can be compared after each
 * step. The steps within a test build on one another: a friendship, a running match or a gift left
 * by one step is what the next one starts from.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>What players are to each other, and what they may know of each other.</summary>
public sealed class SocialTests
{
    [Fact]
    public async Task A_friendship_stands_in_both_books_from_the_request_to_the_end()
    {
        await using var service = await Village.Start();
        var (mira, bao) = (await service.Player("Mira"), await service.Player("Theo"));
        // Gives tag and points for each entry in one player's list, such as "friend 15", and an
        // empty string when the list is empty.
        async Task<string> Tie(Visitor one) => string.Join(' ', (await one.Post("p/ex/Client/GetFriendsList"))["Friends"]!.AsArray().Select(friend => $"{friend!["Tags"]![0]} {friend["IntimatePoint"]}"));
        // The type says what happens: "1" asks, "2" accepts, and "-1" declines, takes back or
        // ends, depending on how the two stand.
        Task Do(Visitor one, string what, Visitor other) => one.Post("v1/api/pf/friend", new { type = what, friend_playfab_id = other.Id });

        await Do(mira, "1", bao);
        Assert.Equal(("pending 0", "invitation 0"), (await Tie(mira), await Tie(bao)));
        // Whoever asked cannot accept for the other; only the invited side has a request to
        // answer.
        Assert.Equal("FRIEND_REQUEST_GONE", await mira.Refused("v1/api/pf/friend", new { type = "2", friend_playfab_id = bao.Id }));
        await Do(bao, "-1", mira);
        Assert.Equal(("", ""), (await Tie(mira), await Tie(bao)));

        // two who ask each other at the same time are friends
        await Do(bao, "1", mira);
        await Do(mira, "1", bao);
        service.MakeRich(mira);
        await mira.Post("v1/api/pf/player/send_attractive_gift", new { target_player_id = bao.Id, gift_id = "gift_4", quantity = 3, is_anonymous = false, target_type = "player", match_id = "", is_player_alive = false, is_target_player_alive = false });
        // Three gifts bring 15 points, 5 for each, and they stand on both sides although only mira
        // gave.
        Assert.Equal(("friend 15", "friend 15"), (await Tie(mira), await Tie(bao)));

        // a box is a gift, too
        service.LetGrow(mira);
        await mira.Post("v1/api/pf/inventory/send-gift", new { ItemID = "SmallBox", Message = "", PlayFabId = bao.Id, SenderName = "", Type = "SMALL_BOX" });
        // The box adds 45 to the 15 from before.
        Assert.Equal(("friend 60", "friend 60"), (await Tie(mira), await Tie(bao)));
        await Do(bao, "-1", mira);
        Assert.Equal(("", ""), (await Tie(mira), await Tie(bao)));

        // a request that is taken back while the other one accepts it
        await Do(mira, "1", bao);
        await Do(bao, "2", mira);
        // The tie names what mira still believed she was ending. As the request has become a
        // friendship meanwhile, the call is refused instead of ending it.
        Assert.Equal("FRIEND_REQUEST_ACCEPTED", await mira.Refused("v1/api/pf/friend", new { type = "-1", friend_playfab_id = bao.Id, tie = "pending" }));
        // The new friendship starts at 0; the 60 points of the ended one do not come back.
        Assert.Equal(("friend 0", "friend 0"), (await Tie(mira), await Tie(bao)));
        // Without a tie the same type ends the friendship, whatever it was before.
        await Do(mira, "-1", bao);
        Assert.Equal(("", ""), (await Tie(mira), await Tie(bao)));
    }

    [Fact]
    public async Task A_profile_that_is_private_in_matches_is_kept_from_those_at_the_table_only()
    {
        await using var service = await Village.Start();
        var (mira, bao, other) = (await service.Player("Mira"), await service.Player("Theo"), await service.Player("Nora"));
        async Task<JsonNode> Look(Visitor viewer) => (await viewer.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = mira.Id, InfoRequestParameters = new { } }))["InfoResultPayload"]!;

        await mira.Post("p/ex/Client/WritePlayerEvent", new { EventName = "SettingPrivateDataInMatch", Body = new { is_enable_private_data_in_match = true } });
        // The setting alone hides nothing: until the two share a match, the stats stay visible.
        Assert.NotNull((await Look(bao))["UserReadOnlyData"]!["battleStats"]);
        // Seats mira and bao in one match and leaves the third player out, which gives the checks
        // below one viewer inside and one outside.
        service.Parts.GetRequiredService<MatchService>().StartRoom(new RoomMatch([mira.Id, bao.Id], 8, new Dictionary<string, int> { ["Killer"] = 1 }, RevealRolesOnDeath: false));

        var seen = await Look(bao);
        Assert.Equal("Mira", seen["UserReadOnlyData"]!["displayName"]!["Value"]!.GetValue<string>());
        Assert.Null(seen["UserReadOnlyData"]!["battleStats"]);
        Assert.Null(seen["ClanInfo"]);
        // The records can also be asked for directly by key, and that way must hide them too.
        Assert.Empty((await bao.Post("p/ex/Client/GetUserReadOnlyData", new { Keys = new[] { "battleStats", "charm" }, PlayFabId = mira.Id }))["Data"]!.AsObject());
        Assert.NotNull((await Look(other))["UserReadOnlyData"]!["battleStats"]);
        // Mira sits at the table herself, but her own profile stays open to her.
        Assert.NotNull((await Look(mira))["UserReadOnlyData"]!["battleStats"]);
    }

    [Fact]
    public async Task A_villager_has_the_gifts_that_the_board_tells_of_and_keeps_new_ones()
    {
        await using var service = await Village.Start();
        var (mira, villager) = (await service.Player("Mira"), service.Villager());
        // Reads the same gifts in two ways: the points told in the profile, and the list of gifts
        // valued at their GM price. Roses is the number of gift_1 in that list, 0 if there is
        // none.
        async Task<(int Points, int Worth, int Roses)> Shelf()
        {
            var told = JsonNode.Parse((await mira.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = villager, InfoRequestParameters = new { } }))["InfoResultPayload"]!["UserReadOnlyData"]!["attractive_gift_data"]!["Value"]!.GetValue<string>())!;
            var gifts = (await mira.Post("v1/api/pf/player/get_attractive_gift", new { player_id = villager }))["ls_gift"]!.AsArray().ToDictionary(gift => gift!["gift_id"]!.GetValue<string>(), gift => gift!["quantity"]!.GetValue<int>());
            return (told["gift_point"]!.GetValue<int>(), gifts.Sum(gift => gift.Value * service.PriceOf(gift.Key, "GM")), gifts.GetValueOrDefault("gift_1"));
        }

        var before = await Shelf();
        // A villager must start with gifts, or the comparison that follows would hold for an empty
        // shelf.
        Assert.True(before.Points > 100);
        Assert.Equal(before.Points, before.Worth);
        service.MakeRich(mira);
        await mira.Post("v1/api/pf/player/send_attractive_gift", new { target_player_id = villager, gift_id = "gift_1", quantity = 2, is_anonymous = false, target_type = "player", match_id = "", is_player_alive = false, is_target_player_alive = false });
        // Two of gift_1 at a price of 1 add 2 to the points, the worth and the count alike, on top
        // of what was there.
        Assert.Equal((before.Points + 2, before.Worth + 2, before.Roses + 2), await Shelf());
    }
}
