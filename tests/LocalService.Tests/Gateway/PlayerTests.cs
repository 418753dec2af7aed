/*
 * Takes one guest through two starts of the service on the same folder, so whatever the second
 * start knows must have been kept there. The first block creates the guest, sets up the figure and
 * fills the bag; id, token and bag are carried over in locals and compared in the second block.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService.Tests;

/// <summary>From the first start to the bag, over real HTTP.</summary>
public sealed class PlayerTests
{
    [Fact]
    public async Task A_new_guest_chooses_a_figure_once_and_is_the_same_player_after_a_restart()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        string id, token;
        Dictionary<string, int> bag;
        await using (var service = await Village.Start(folder))
        {
            var guest = service.Guest();
            var first = await guest.Login();
            Assert.True(first["NewlyCreated"]!.GetValue<bool>());
            Assert.False(first["IsCompleteInitData"]!.GetValue<bool>());

            // The spaces around the name must be gone when it is read back as "Mira", and of the
            // two parts asked for only the body may be worn later.
            var mine = new { DisplayName = "  Mira  ", Gender = "Female", lsFemaleSkin = new[] { "f_body_002", "f_outfit_022" }, lsMaleSkin = Array.Empty<string>() };
            guest.Token = (await guest.Post("p/ex/Client/UpdateNewPlayerInfo", mine))["new_access_token"]!.GetValue<string>();
            Assert.Equal("NEW_PLAYER_ONLY_ALLOW_ONCE", await guest.Refused("p/ex/Client/UpdateNewPlayerInfo", mine));
            var second = service.Guest("second");
            await second.Login();
            Assert.Equal("NAME_TAKEN", await second.Refused("p/ex/Client/UpdateNewPlayerInfo", mine));
            await guest.Post("p/ex/Client/PurchaseItem", new { ls_purchase_request = new[] { new { ItemId = "tomato", ItemQuantity = 10, Price = 0, VirtualCurrency = "GL" } } });
            (id, token, bag) = (guest.Id, guest.Token, await guest.Bag());
        }

        await using (var service = await Village.Start(folder))
        {
            var guest = service.Guest();
            guest.Token = token;
            // The old token is used before any new login, so it has to outlive the restart by
            // itself.
            Assert.Equal(bag, await guest.Bag());

            var again = await guest.Login();
            Assert.Equal(id, guest.Id);
            Assert.True(again["IsCompleteInitData"]!.GetValue<bool>());
            var records = again["InfoResultPayload"]!["UserReadOnlyData"]!;
            Assert.Equal("Mira", records["displayName"]!["Value"]!.GetValue<string>());
            // The record's value is JSON held in a string, so it needs a parse of its own before
            // the outfit can be read.
            var outfit = JsonNode.Parse(records["equip"]!["Value"]!.GetValue<string>())!["lsFemaleSet"]![0]!.AsObject();
            Assert.Contains("f_body_002", outfit.Select(part => part.Key));
            Assert.DoesNotContain("f_outfit_022", outfit.Select(part => part.Key));
        }
        Directory.Delete(folder, true);
    }
}
