/*
 * Plays courtship and marriage through the service's HTTP endpoints, from the proposal that costs
 * a ring to the divorce that takes days. Tests start a Village of their own, get players who hold
 * one ring each from Ready, and write friendships straight into the store with Befriend, since a
 * proposal is made to a friend. Propose sends the question, ProposalOf looks up its id in the
 * request list, and that id goes to accept-proposal or cancel-proposal. Ring counts in the bag
 * then show whether a proposal was spent or handed back. Where time matters, the test moves the
 * service's clock instead of waiting.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

public sealed class CoupleTests
{
    /// <summary>
    /// Relative and with its closing slash, so that an endpoint's name can be appended directly.
    /// </summary>
    private const string Path = "v1/api/pf/couple/";
    private const string Ring = "ring_rose";

    /// <summary>
    /// Finn holds two proposals and has sent one himself when he says yes to Mira. That one answer
    /// has to settle the three others that touch either of them: Kofi to Finn, Finn to Nora, and
    /// Mira to Nora.
    /// </summary>
    [Fact]
    public async Task A_yes_ends_every_other_proposal_and_no_ring_is_lost()
    {
        await using var service = await Village.Start();
        var (mira, finn, kofi, nora) = (await Ready(service, "Mira"), await Ready(service, "Finn"), await Ready(service, "Kofi"), await Ready(service, "Nora"));
        Befriend(service, mira, finn);
        Befriend(service, kofi, finn);
        Befriend(service, finn, nora);
        await Propose(mira, finn);
        await Propose(kofi, finn);
        await Propose(finn, nora);

        // who has a second ring can ask a second friend
        Befriend(service, mira, nora);
        // A ring leaves the bag when the proposal is sent, not when it is accepted. Mira's only
        // one is with Finn, so this is refused until she is given another.
        Assert.Equal("BAG_TOO_FEW", await mira.Refused(Path + "send-proposal", new { eva_user_id = nora.Id, ring_id = Ring }));
        service.Give(mira, Ring, 1);
        await Propose(mira, nora);
        // The list holds proposals a player has sent as well as those received: Mira has received
        // none here and still counts two.
        Assert.Equal(2, (await mira.Get(Path + "get-requests?request_type=proposal")).AsArray().Count);

        // Finn is away from the push socket, and hears of everything when he is back
        using (var news = await SocketLine.Open(service.Address, "/events/push_notification", finn.Token))
        {
            // The proposals were sent before this socket was opened, so the notice must have been
            // kept for Finn and delivered on connecting.
            Assert.Equal("couple_proposal_received", (await news.Expect("push_notification"))["Code"]!.GetValue<string>());
        }

        var couple = await finn.Post(Path + "accept-proposal", new { request_proposal_id = await ProposalOf(finn, mira) });
        // Sorting the names leaves open which partner is listed as adam and which as eva.
        Assert.Equal(["Finn", "Mira"], new[] { "adam_data", "eva_data" }.Select(partner => couple[partner]!["display_name"]!.GetValue<string>()).Order());
        // Mira was given two rings and spent one on Finn, so the one sent to Nora has come back.
        // Kofi and Finn each get back the only ring they had sent. A missing entry reads as 0 and
        // would fail here.
        Assert.Equal([1, 1, 1], new[] { mira, kofi, finn }.Select(player => player.Bag().Result.GetValueOrDefault(Ring)));
        Assert.Empty((await nora.Get(Path + "get-requests?request_type=proposal")).AsArray());

        // whoever is taken is taken
        Befriend(service, nora, finn);
        // The two refusals differ by who is married: COUPLE_FRIEND_TAKEN when it is the one being
        // asked, COUPLE_TAKEN when it is the one asking.
        Assert.Equal("COUPLE_FRIEND_TAKEN", await nora.Refused(Path + "send-proposal", new { eva_user_id = finn.Id, ring_id = Ring }));
        Assert.Equal("COUPLE_TAKEN", await finn.Refused(Path + "send-proposal", new { eva_user_id = nora.Id, ring_id = Ring }));
        // Both still hold their ring, so a refused proposal costs nothing.
        Assert.Equal([1, 1], new[] { nora, finn }.Select(player => player.Bag().Result[Ring]));
    }

    [Fact]
    public async Task Two_who_ask_each_other_marry_without_a_no()
    {
        await using var service = await Village.Start();
        var (mira, finn) = (await Ready(service, "Mira"), await Ready(service, "Finn"));
        Befriend(service, mira, finn);
        await Propose(mira, finn);
        await Propose(finn, mira);
        // Both ids are read before anybody answers, because the first yes ends the other proposal
        // and takes it off the list.
        var (hers, his) = (await ProposalOf(finn, mira), await ProposalOf(mira, finn));
        var couple = await finn.Post(Path + "accept-proposal", new { request_proposal_id = hers });

        // she has tapped at the same moment
        Assert.Equal(couple["couple_id"]!.ToString(), (await mira.Post(Path + "accept-proposal", new { request_proposal_id = his }))["couple_id"]!.ToString());
        // Finn's own proposal ended because they married, so neither of them may find a letter
        // about it.
        Assert.Empty(await mira.Letters());
        Assert.Empty(await finn.Letters());
        // Mira's ring went into the accepted proposal, hence 0. Finn's came back from the one that
        // fell away, hence 1.
        Assert.Equal((0, 1), ((await mira.Bag()).GetValueOrDefault(Ring), (await finn.Bag()).GetValueOrDefault(Ring)));
    }

    /// <summary>The line breaks right after the answers, so nobody knows whether she has heard the questions, and her game begins anew.</summary>
    [Fact]
    public async Task What_has_been_answered_is_asked_no_more()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await Ready(service, "Mira"), await Ready(service, "Nora"));
        using (var dying = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token))
        {
            await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = nora.Id });
            Assert.Equal("add_friend", Code(await dying.Expect("push_notification")));
            // In this call type 1 asks for friendship, 2 accepts it and -1 ends it or turns it
            // down.
            await nora.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = mira.Id });
            // Overwrites the fresh tie on both sides with the one the other tests use for
            // proposals.
            Befriend(service, mira, nora);
            await Propose(mira, nora);
            Assert.Equal("couple_proposal_received", Code(await dying.Expect("push_notification")));
            await nora.Post(Path + "accept-proposal", new { request_proposal_id = await ProposalOf(nora, mira) });
        }

        var notices = service.Parts.GetRequiredService<Notices>();
        // The server notices a closed socket only after a moment. Opening the next one earlier
        // could let it overlap with the old, and the test would no longer show what a new
        // connection is sent.
        Assert.True(SpinWait.SpinUntil(() => !notices.Reaches(nora.Id), TimeSpan.FromSeconds(10)));
        using var next = await SocketLine.Open(service.Address, "/events/push_notification", nora.Token);
        await mira.Post("v1/api/pf/friend", new { type = "-1", friend_playfab_id = nora.Id });
        // The deletion serves as a marker. If the answered friend request or proposal were sent
        // again on connecting, it would arrive first and its code would not match.
        Assert.Equal("delete_friend", Code(await next.Expect("push_notification")));

        static string Code(JsonNode news) => news["Code"]!.GetValue<string>();
    }

    [Fact]
    public async Task Villagers_who_answer_late_see_what_the_first_of_them_has_said()
    {
        await using var service = await Village.Start();
        var mira = await Ready(service, "Mira");
        // Together with the ring from Ready she has two, one for each villager she is about to
        // ask.
        service.Give(mira, Ring, 1);
        var store = service.Parts.GetRequiredService<Store>();
        // Only villagers without a partner will do, as somebody already in a couple would refuse
        // for a different reason. Married ones are skipped until two have been asked.
        foreach (var villager in service.Parts.GetRequiredService<Villagers>().Ids.Where(id => store.Run(() => store.Look<Player>(id).CoupleId == "")).Take(2))
        {
            // Only Mira's own book gets the tie here, unlike Befriend, which writes both sides.
            store.Run(() => store.Of<FriendBook>(mira.Id).Ties[villager] = new Tie("friend", 50_000));
            await mira.Post(Path + "send-proposal", new { eva_user_id = villager, ring_id = Ring });
        }

        // their answers were lost with the service
        service.Clock.Now += TimeSpan.FromMinutes(1);
        Assert.Empty((await mira.Get(Path + "get-requests?request_type=proposal")).AsArray());
        // Two rings went out. One is spent on the marriage and the other returned, which leaves
        // one, just as the single couple below demands.
        Assert.Equal(1, (await mira.Bag())[Ring]);
        Assert.Single(store.Run(() => store.All<Couple>().Where(couple => couple.Adam == mira.Id)));
    }

    [Fact]
    public async Task A_gift_to_the_own_couple_blesses_it_and_lifts_only_the_partner()
    {
        await using var service = await Village.Start();
        var (mira, finn) = (await Ready(service, "Mira"), await Ready(service, "Finn"));
        Befriend(service, mira, finn);
        await Propose(mira, finn);
        var couple = (await finn.Post(Path + "accept-proposal", new { request_proposal_id = await ProposalOf(finn, mira) }))["couple_id"]!.GetValue<string>();
        // The target is the couple's id, not a player's, and target_type says so.
        await mira.Post("v1/api/pf/player/send_attractive_gift", new { gift_id = "gift_1", quantity = 999, target_player_id = couple, target_type = "couple" });
        var blessing = (await mira.Get($"{Path}get-couple?couple_id={couple}"))["blessing_point"]!.GetValue<int>();
        Assert.True(blessing > 0);
        var board = (await mira.Post("p/ex/Client/GetLeaderboard", new { StatisticName = "EN_Attractive_day", StartPosition = 0, MaxResultsCount = 100 }))["Leaderboard"]!.AsArray();
        // The filter lets through rows of either partner, yet exactly one value is expected. So
        // just one of the two rises on the board, by the same amount as the couple's blessing.
        Assert.Equal([blessing], board.Where(row => new[] { mira.Id, finn.Id }.Contains(row!["PlayFabId"]!.GetValue<string>())).Select(static row => row!["StatValue"]!.GetValue<int>()));
    }

    /// <summary>
    /// Four withdrawals and one acceptance race for the same proposal. Whichever comes first
    /// decides, and the other four must be refused.
    /// </summary>
    [Fact]
    public async Task An_answer_that_crosses_a_withdrawal_comes_too_late()
    {
        await using var service = await Village.Start();
        var (mira, finn) = (await Ready(service, "Mira"), await Ready(service, "Finn"));
        Befriend(service, mira, finn);
        await Propose(mira, finn);
        var id = new { request_proposal_id = await ProposalOf(finn, mira) };
        var answers = await Task.WhenAll(
            Enumerable.Range(0, 4).Select(_ => mira.Send(HttpMethod.Post, Path + "cancel-proposal", id)).Append(finn.Send(HttpMethod.Post, Path + "accept-proposal", id)));
        // An empty message in the envelope means success.
        Assert.Single(answers, static answer => answer.Envelope!["message"]!.GetValue<string>() == "");
        // Task.WhenAll keeps the order of its tasks, and the acceptance was appended last, so the
        // last answer is Finn's.
        var isCouple = answers[^1].Envelope!["message"]!.GetValue<string>() == "";
        // If they married, the ring is spent. If a withdrawal won, it comes back exactly once,
        // although four were sent.
        Assert.Equal(isCouple ? 0 : 1, (await mira.Bag()).GetValueOrDefault(Ring));
    }

    [Fact]
    public async Task Parting_takes_days_in_which_both_can_change_their_minds()
    {
        await using var service = await Village.Start();
        var (mira, finn) = (await Ready(service, "Mira"), await Ready(service, "Finn"));
        Befriend(service, mira, finn);
        await Propose(mira, finn);
        var couple = new { couple_id = (await finn.Post(Path + "accept-proposal", new { request_proposal_id = await ProposalOf(finn, mira) }))["couple_id"]!.GetValue<string>() };
        await mira.Post(Path + "send-divorce", couple);
        // Whoever asked for the divorce can't also offer the mediation. That is up to the partner,
        // and the one who asked then accepts it.
        Assert.Equal("COUPLE_NOT_PARTING", await mira.Refused(Path + "send-mediation", couple));
        await finn.Post(Path + "send-mediation", couple);
        await mira.Post(Path + "accept-mediation", couple);
        service.Clock.Now += TimeSpan.FromDays(4);
        // Four days are enough to complete a divorce, as the second half shows, so a status still
        // active proves that the mediation cancelled it.
        Assert.Equal("active", (await finn.Get($"{Path}get-couple?couple_id={couple.couple_id}"))["couple_status"]!.GetValue<string>());

        await finn.Post(Path + "send-divorce", couple);
        service.Clock.Now += TimeSpan.FromDays(4);
        Assert.Equal("NOT_IN_COUPLE", await mira.Refused(Path + "change-info", new { info_type = "couple_name", new_info = "Us" }));
        // Her first ring was spent on the marriage. With a new one she can ask the same friend
        // again, so the finished divorce has freed both.
        service.Give(mira, Ring, 1);
        await Propose(mira, finn);
    }

    [Fact]
    public async Task Couples_of_the_village_fill_the_boards_and_have_a_page()
    {
        await using var service = await Village.Start();
        var mira = await Ready(service, "Mira");
        // The second pass jumps 40 days, more than any month has, so the monthly boards must fill
        // again in a new period.
        foreach (var days in new[] { 0, 40 })
        {
            service.Clock.Now += TimeSpan.FromDays(days);
            mira = await Ready(service, $"Mira {days}");
            foreach (var (matter, total) in new[] { (Couples.Love, "love_point"), (Couples.Blessing, "blessing_point") })
            {
                var month = (await mira.Post("p/ex/Client/GetLeaderboard", new { StatisticName = $"EN_{matter}_month", StartPosition = 0, MaxResultsCount = 50 }))["Leaderboard"]!.AsArray();
                Assert.InRange(month.Count, 5, 50);
                // On these boards PlayFabId carries a couple's id. What a couple gained this month
                // is at least 1 and can't exceed the total on its page.
                foreach (var row in month)
                    Assert.InRange(row!["StatValue"]!.GetValue<int>(), 1, (await mira.Get($"{Path}get-couple?couple_id={row["PlayFabId"]}"))[total]!.GetValue<int>());
            }
        }

        var board = await mira.Post("p/ex/Client/GetLeaderboard", new { StatisticName = "EN_CoupleLovePoint_week", StartPosition = 0, MaxResultsCount = 50 });
        var rows = board["Leaderboard"]!.AsArray();
        Assert.InRange(rows.Count, 5, 50);
        Assert.Equal(rows.Select(static row => row!["StatValue"]!.GetValue<int>()).OrderDescending(), rows.Select(static row => row!["StatValue"]!.GetValue<int>()));
        // AdditionalData is a string that itself contains JSON, so it has to be parsed a second
        // time.
        Assert.NotEmpty(JsonNode.Parse(rows[0]!["AdditionalData"]!.GetValue<string>())!["couple_name"]!.GetValue<string>());
        var couple = await mira.Get($"{Path}get-couple?couple_id={rows[0]!["PlayFabId"]}");
        var store = service.Parts.GetRequiredService<Store>();
        // A couple has a gift shelf under its own id, and the blessing on its page must equal the
        // points kept there.
        Assert.Equal(couple["blessing_point"]!.GetValue<int>(), store.Run(() => store.Of<GiftShelf>(rows[0]!["PlayFabId"]!.GetValue<string>()).Points));
    }

    /// <summary>
    /// Tests count on exactly one ring per player. Whoever is to propose twice needs another from
    /// Give.
    /// </summary>
    private static async Task<Visitor> Ready(Village service, string name)
    {
        var player = await service.Player(name);
        service.MakeRich(player);
        service.Give(player, Ring, 1);
        return player;
    }

    private static void Befriend(Village service, Visitor one, Visitor other)
    {
        var store = service.Parts.GetRequiredService<Store>();
        // Both books are changed within one Run, so that the friendship doesn't exist on one side
        // only.
        store.Run(() =>
        {
            store.Of<FriendBook>(one.Id).Ties[other.Id] = new Tie("friend", 5000);
            store.Of<FriendBook>(other.Id).Ties[one.Id] = new Tie("friend", 5000);
        });
    }

    private static Task Propose(Visitor one, Visitor other) => one.Post(Path + "send-proposal", new { eva_user_id = other.Id, ring_id = Ring });

    /// <summary>
    /// The sender must be matched because the list may also hold the receiver's own proposals, as
    /// when two ask each other. First throws if there is no such proposal.
    /// </summary>
    private static async Task<string> ProposalOf(Visitor receiver, Visitor sender) =>
        (await receiver.Get(Path + "get-requests?request_type=proposal")).AsArray().First(request => request!["sender_id"]!.GetValue<string>() == sender.Id)!["_id"]!.GetValue<string>();
}
