/*
 * Runs the clan service against a scripted server and checks both directions: the JSON of each
 * request and the value made of each answer. A test calls the service through backend.Run, then
 * Expect takes the received requests from the server's queue one by one. The calls to Expect must
 * therefore follow the order in which the requests were sent.
 */
using Newtonsoft.Json.Linq;

namespace Duskhollow.Client.Tests;

/// <summary>What the clan service says to the game service, and what it makes of the answers.</summary>
public sealed class ClanServiceTests : IDisposable
{
    private static readonly Clan clan = new()
    {
        clanId = "c1",
        clanName = "Owls",
        clanBadge = "badge_2",
        description = "Hoo",
        requireTrophy = 300,
        nickname = "owls",
        currentImage = "owl.jpg",
        clanType = ClanType.Close,
    };

    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;

    /// <summary>
    /// The server's field is initialised before this body runs, so its address is known here.
    /// </summary>
    public ClanServiceTests() => backend = new TestBackend(server.Address).Begin();

    private PlayfabClanService Service => backend.Manager.ClanService;

    public void Dispose()
    {
        backend.Dispose();
        server.Dispose();
    }

    [Fact]
    public void A_new_clan_and_a_changed_one_differ_in_what_is_sent()
    {
        // Only the shared properties, without braces. The trophies differ in type, too: a new clan
        // sends the number 300, a changed one the string "300", and the comparison tells them
        // apart.
        const string both = """ "name":"Owls","badge":"badge_2","description":"Hoo","nickname":"owls","is_open":false """;
        backend.Run(Service.CreateClan(clan));
        backend.Run(Service.ChangeClanInfo(clan, isChangeImage: false));
        backend.Run(Service.ChangeClanInfo(clan, isChangeImage: true));
        Expect("{" + both + """,  "trophy_require":300, "image":"owl.jpg"}""");
        Expect("{" + both + """,  "trophy_require":"300", "id":"c1"}""");
        Expect("{" + both + """,  "trophy_require":"300", "id":"c1", "image":"owl.jpg"}""");
    }

    [Fact]
    public void Members_go_by_the_services_words()
    {
        // GetValues goes through the roles by their numeric value, so the words below have to
        // stand in that order; the last role is sent as an empty word.
        foreach (var role in Enum.GetValues<ClanRole>())
            Assert.True(backend.Run(Service.ChangeClanMemberRole("c1", "p1", role)));
        foreach (var word in (string[])["admins", "elders", "members", ""])
            Expect($$"""{"target_member_id":"p1","clan_id":"c1","destination_role_id":"{{word}}"}""");
        Assert.True(backend.Run(Service.RemoveClanMember("c1", "p1")));
        Expect("""{"ls_member_id":["p1"],"clan_id":"c1"}""");
        Assert.True(backend.Run(Service.DeclineClanMember(new ClanRequest { playerId = "p2" }, "c1")));
        Expect("""{"target_player_id":"p2","clan_id":"c1"}""");
    }

    [Fact]
    public void A_refusal_is_an_answer()
    {
        // The same refusal meets every call below, but only CreateClan hands its message on;
        // LeaveClan turns it into false and the others into null.
        server.Script = static _ => Answer.Refusal("CLAN_NAME_TAKEN");
        Assert.Equal("CLAN_NAME_TAKEN", backend.Run(Service.CreateClan(clan))!.message);
        Assert.False(backend.Run(Service.LeaveClan()));
        Assert.Null(backend.Run(Service.JoinClan("c1")));
        Assert.Null(backend.Run(Service.LevelUpClan()));
        Assert.Null(backend.Run(Service.GetLedgerClanInfoPaging(0, 30)));
    }

    private void Expect(string body)
    {
        // Takes the oldest request off the queue, so a request that no test line expects shifts
        // the ones after it.
        Assert.True(server.Received.TryDequeue(out var request));
        Assert.True(JToken.DeepEquals(Sorted(body), Sorted(request.Text)), request.Text);
    }

    /// <summary>
    /// Orders the top-level properties by name, so that the order in which they were written
    /// doesn't count; nested values stay as parsed.
    /// </summary>
    private static JObject Sorted(string json) => new(JObject.Parse(json).Properties().OrderBy(static property => property.Name, StringComparer.Ordinal));
}
