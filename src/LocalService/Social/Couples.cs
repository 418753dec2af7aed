/*
 * Keeps couples from proposal to parting and answers the game's calls about them. A proposal holds
 * the sender's ring until Marry turns it into a Couple or the ring goes back; after a wedding both
 * players carry the couple's id in CoupleId. Later steps look the couple up through Find, which
 * also dissolves a couple whose parting deadline has passed, so a lookup can change the store.
 * While a parting runs, a background loop repeats that lookup so that the end comes without a
 * request. Quest counters belong to one day, and Open has to run before they are read or raised.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Two players who have found each other. Adam is the one who asked.</summary>
internal sealed class Couple : Entity
{
    /// <summary>Points by matter, period and number of the period, such as "CoupleLovePoint_week 2948".</summary>
    public Dictionary<string, int> Periods { get; set; } = [];

    public string Adam { get; set; } = "";

    public string Eva { get; set; } = "";

    /// <summary>
    /// The ring of the accepted proposal. It stays with the couple, and parting doesn't put it back
    /// into a purse.
    /// </summary>
    public string Ring { get; set; } = "";

    public string Name { get; set; } = "";

    public string Story { get; set; } = "";

    public DateTimeOffset Since { get; set; }

    /// <summary>The other one's proposal, if both had asked: who accepts it at the same moment is married all the same.</summary>
    public string Crossed { get; set; } = "";

    /// <summary>
    /// The total since the wedding. Gather raises it together with the entries in Periods, so
    /// points added here directly would be missing from the week and the month.
    /// </summary>
    public int LovePoints { get; set; }

    public int BlessingPoints { get; set; }

    /// <summary>The last day of which a couple of villagers has its love and its gifts.</summary>
    public int LivedUntil { get; set; }

    /// <summary>Who wants to part, and until when the other one can object.</summary>
    public string PartingBy { get; set; } = "";

    /// <summary>
    /// Counts only while PartingBy is set; an accepted mediation leaves the old time standing here.
    /// </summary>
    public DateTimeOffset PartingEnds { get; set; }

    public bool IsMediationAsked { get; set; }

    /// <summary>Today's common quests: how far each partner is, as "player quest".</summary>
    public int Day { get; set; }

    /// <summary>
    /// Keys join player id and quest id with a space. The counts may run past what a quest asks
    /// for; Quests caps them when it shows them.
    /// </summary>
    public Dictionary<string, int> Quests { get; set; } = [];

    /// <summary>
    /// Ids of the quests claimed on Day. The set belongs to the couple, so a claim by one partner
    /// uses up the quest for both.
    /// </summary>
    public HashSet<string> TakenQuests { get; set; } = [];

    /// <summary>
    /// Expects one of the two ids: anything other than Adam's, even an empty one, yields Adam.
    /// </summary>
    public string PartnerOf(string playerId) => playerId == Adam ? Eva : Adam;
}

/// <summary>A proposal that waits for an answer. The ring is with it.</summary>
internal sealed class Proposal : Entity
{
    public string Sender { get; set; } = "";

    public string Receiver { get; set; } = "";

    public string Ring { get; set; } = "";

    public DateTimeOffset Sent { get; set; }
}

/// <summary>Proposals, the couple's profile, its quests, and parting.</summary>
internal sealed partial class Couples(
    Store store,
    Players players,
    Villagers villagers,
    GameData data,
    Notices notices,
    Courier courier,
    Boards boards,
    Calendar calendar,
    ServiceOptions options) : ICalls, IFactSource, IMatchWatcher, IFarewell
{
    /// <summary>The letter that tells somebody that his ring was declined.</summary>
    public const string Declined = "COUPLE_PROPOSAL_DECLINED";

    /// <summary>
    /// Both names are also the first part of the keys in Periods, so changing one cuts stored
    /// couples off from their earlier points.
    /// </summary>
    public const string Love = "CoupleLovePoint";
    public const string Blessing = "CoupleBlessingPoint";

    private const string Path = "v1/api/pf/couple/";

    /// <summary>How often a couple that parts is looked at.</summary>
    private static readonly TimeSpan Glance = TimeSpan.FromSeconds(2);

    private readonly JsonObject settings = (JsonObject)data.Title("couple_setting");
    /// <summary>
    /// Ids of couples whose parting is being watched, so that each has one loop at a time. It lives
    /// in memory only; Find starts the watch again for a stored couple that is still parting.
    /// </summary>
    private readonly ConcurrentDictionary<string, bool> awaited = new();

    private int Closeness => data.Title("meta.ClientSetting")["technicalSetting"]!["coupleClientSetting"]!["requiredIntimatePointToPropose"]!.GetValue<int>();

    /// <summary>Adds love or blessings to a couple and its periods, today's or those of another <paramref name="day"/>.</summary>
    public void Gather(Couple couple, string matter, int points, int? day = null)
    {
        // Whatever isn't Love counts as a blessing, though the period key below keeps the matter
        // as it was passed.
        if (matter == Love)
            couple.LovePoints += points;
        else
            couple.BlessingPoints += points;
        foreach (var length in new[] { "week", "month" })
        {
            // With the matter "CoupleLovePoint" and week 2948 this gives "CoupleLovePoint_week
            // 2948". Each call thus raises three numbers: the total, one week and one month.
            var key = $"{matter}_{length} {Boards.Period(length, day ?? calendar.Today)}";
            couple.Periods[key] = couple.Periods.GetValueOrDefault(key) + points;
        }
    }

    public void Register(CallTable table)
    {
        boards.Add(this);
        // Other request types get an empty list rather than a refusal.
        table.Get(Path + "get-requests", ["request_type"], call => call.Text("request_type") == "proposal" ? Proposals(call.PlayerId) : []);
        table.Post(Path + "send-proposal", ["eva_user_id", "ring_id"], Propose);
        table.Post(Path + "accept-proposal", ["request_proposal_id"], Accept);
        // Rejecting and cancelling share one path; the function passed along names the only player
        // who may do it, here the receiver and below the sender.
        table.Post(Path + "reject-proposal", ["request_proposal_id"], call => End(call, proposal => proposal.Receiver));
        table.Post(Path + "cancel-proposal", ["request_proposal_id"], call => End(call, proposal => proposal.Sender));
        table.Get(Path + "get-couple", ["couple_id"], call => Find(call.Text("couple_id")) is { } couple ? Profile(couple) : Reply.Refuse("COUPLE_GONE"));
        // The twenty latest weddings, newest first, without couples that are parting.
        table.Get(Path + "get-new-couples", [], _ => new JsonArray([.. All.Where(couple => couple.PartingBy.Length == 0).OrderByDescending(couple => couple.Since).Take(20).Select(Announce)]));
        table.Get(Path + "get-daily-data", [], call => new JsonObject { ["ls_couple_daily_quest"] = Mine(call) is { } couple ? Quests(couple) : [] });
        table.Post(Path + "claim-daily-quest", ["quest_id", "couple_id"], TakeQuest);
        table.Post(Path + "change-info", ["info_type", "new_info"], ChangeInfo);
        table.Post(Path + "send-divorce", ["couple_id"], Part);
        table.Post(Path + "send-mediation", ["couple_id"], AskMediation);
        table.Post(Path + "accept-mediation", ["couple_id"], AcceptMediation);
    }

    public void Tell(Facts facts)
    {
        // Adds nothing when the player has no couple or the partner can't be found, so readers
        // have to cope without CoupleData.
        if (Find(facts.Player.CoupleId) is { } couple && players.Get(couple.PartnerOf(facts.Player.Id)) is { } partner)
            facts.More["CoupleData"] = new JsonObject { ["couple_id"] = couple.Id, ["love_day"] = Days(couple), ["wedding_ring_id"] = couple.Ring, ["partner_data"] = Person(partner) };
    }

    public void Played(Player player, MatchOutcome outcome)
    {
        // Counts for this player alone. If the partner's own result is reported too, it goes under
        // the partner's key, and ProgressOf takes the higher count, so one match isn't counted
        // double.
        if (Find(player.CoupleId) is { } couple && outcome.Others.Contains(couple.PartnerOf(player.Id)))
        {
            Count(couple, player, "PlayWithPartner");
            if (outcome.Won)
                Count(couple, player, "WinWithPartner");
        }

        if (outcome.Won)
            MaybeAsk(player);
    }

    /// <summary>Notes something that a partner has done for the common quests, such as "ChatWithPartner".</summary>
    public void Note(Player player, string deed)
    {
        if (Find(player.CoupleId) is { } couple)
            Count(couple, player, deed);
    }

    /// <summary>
    /// The wedding day is day 1: married on day 100 and looked at on day 102 gives 3.
    /// </summary>
    public int Days(Couple couple) => calendar.Today - Calendar.DayOf(couple.Since) + 1;

    public string RingOf(Player player) => Find(player.CoupleId)?.Ring ?? "";

    /// <summary>The couple with this id, unless it has parted meanwhile.</summary>
    public Couple? Find(string coupleId)
    {
        // An empty id is how a player without a couple is stored, so it is answered before the
        // store is asked.
        if (coupleId.Length == 0 || store.Find<Couple>(coupleId) is not { } couple)
            return null;
        if (couple.PartingBy.Length == 0)
            return couple;
        // Before the deadline the couple still counts in full, so its partners can't propose to
        // others and its quests go on. From the deadline on, the lookup itself carries out the
        // parting and returns null.
        if (calendar.Now < couple.PartingEnds)
        {
            AwaitEnd(couple);
            return couple;
        }

        Part(couple);
        return null;
    }

    public void Forget(Player player)
    {
        // If the deadline has passed already, Find parts the couple and returns null, so Part
        // doesn't run twice.
        if (Find(player.CoupleId) is { } couple)
            Part(couple);
        EndProposals(player);
    }

    /// <summary>Ends what is still open around a player who is taken or gone. Rings go back to those who bought them.</summary>
    private void EndProposals(Player player)
    {
        // The list is copied first because End removes proposals from the store during the loop.
        foreach (var proposal in store.All<Proposal>().Where(proposal => proposal.Sender == player.Id || proposal.Receiver == player.Id).ToList())
            End(proposal, player);
    }

    /// <summary>Ends a proposal without a wedding. The ring goes back to who bought it, and the other one reads why.</summary>
    private void End(Proposal proposal, Player by)
    {
        store.Of<Purse>(proposal.Sender).Add(proposal.Ring, 1, calendar.Now);
        var isUnread = Close(proposal);
        // Decides the wording for both ways of ending: the receiver declines, the sender
        // withdraws. EndProposals relies on this too, so a player who marries somebody else
        // declines what he received and withdraws what he sent.
        var isDeclined = by.Id == proposal.Receiver;
        var other = isDeclined ? proposal.Sender : proposal.Receiver;
        // A sender hears of a refusal in any case. A receiver hears of a withdrawal only if he
        // knew of the proposal; when Close could still recall its notice, there is nothing to
        // explain.
        if (players.Get(other) is { } reader && (isDeclined || !isUnread))
        {
            Tell(other, isDeclined ? "couple_proposal_rejected" : "couple_proposal_canceled", by);
            courier.Tell(reader, "COUPLE", isDeclined ? Declined : "COUPLE_PROPOSAL_WITHDRAWN", by);
        }
    }

    /// <summary>Takes a proposal from the table. True when its receiver hasn't heard of it yet.</summary>
    private bool Close(Proposal proposal)
    {
        store.Remove<Proposal>(proposal.Id);
        return notices.Recall(proposal.Receiver, "couple_proposal_received", proposal.Sender);
    }

    /// <summary>
    /// Ends the couple at once, without looking at the deadline; waiting is up to the callers. Both
    /// players are released before the couple is removed, and one who no longer exists is skipped.
    /// </summary>
    private void Part(Couple couple)
    {
        foreach (var id in new[] { couple.Adam, couple.Eva })
        {
            if (players.Get(id) is { } partner)
                partner.CoupleId = "";
            // what led to it is no news any more
            notices.Recall(id, "couple_divorce_request", couple.PartnerOf(id));
            notices.Recall(id, "couple_mediation_request", couple.PartnerOf(id));
            notices.Leave(id, "couple_divorced", []);
        }

        store.Remove<Couple>(couple.Id);
    }

    // both hear of the end when it comes, not when somebody looks next
    private void AwaitEnd(Couple couple)
    {
        // TryAdd succeeds for the first caller only. Find comes here on each lookup of a parting
        // couple, and without this check every lookup would start another loop.
        if (awaited.TryAdd(couple.Id, true))
            store.Afterwards(() => options.Follow(PartInTime(couple.Id)));
    }

    private async Task PartInTime(string coupleId)
    {
        // Waits first, then looks, so the end comes up to about two seconds after the deadline.
        // Find does the parting itself; the loop stops when the couple is gone, when mediation has
        // emptied PartingBy, or when the store is closed.
        do
        {
            await Task.Delay(Glance);
        }
        while (!store.IsClosed && store.Run(() => Find(coupleId) is { PartingBy.Length: > 0 }));
        // Frees the id, so that a couple reconciled by mediation can be watched again if it parts
        // later.
        awaited.TryRemove(coupleId, out _);
    }

    private static JsonObject Person(Player player) => new()
    {
        ["user_id"] = player.Id,
        ["display_name"] = player.DisplayName,
        ["current_avatar"] = player.Avatar,
        ["skin"] = new JsonObject(player.Wardrobe.Worn.Select(part => KeyValuePair.Create<string, JsonNode?>(part.Key, part.Value))),
    };

    /// <summary>
    /// The couple always comes from the caller's own CoupleId. Calls that also carry a couple_id
    /// don't read it here, so nobody can act on another couple.
    /// </summary>
    private Couple? Mine(Call call) => Find(players.Get(call.PlayerId)!.CoupleId);

    private JsonObject Describe(Proposal proposal)
    {
        var (sender, receiver) = (players.Get(proposal.Sender), players.Get(proposal.Receiver));
        return new JsonObject
        {
            ["_id"] = proposal.Id,
            ["sender_id"] = proposal.Sender,
            ["sender_name"] = sender?.DisplayName,
            ["sender_current_avatar"] = sender?.Avatar,
            ["receiver_id"] = proposal.Receiver,
            ["receiver_name"] = receiver?.DisplayName,
            ["receiver_current_avatar"] = receiver?.Avatar,
            ["request_type"] = "proposal",
            ["status"] = "pending",
            ["data"] = new JsonObject { ["ring_id"] = proposal.Ring },
        };
    }

    private JsonObject Profile(Couple couple)
    {
        // Both players have to exist here, unlike in Announce, which leaves a missing avatar null.
        var (adam, eva) = (players.Get(couple.Adam)!, players.Get(couple.Eva)!);
        return new JsonObject
        {
            ["couple_id"] = couple.Id,
            ["couple_name"] = couple.Name,
            ["couple_nickname"] = couple.Name,
            ["couple_story"] = couple.Story,
            ["love_point"] = couple.LovePoints,
            ["blessing_point"] = couple.BlessingPoints,
            ["love_day"] = Days(couple),
            ["couple_status"] = couple.PartingBy.Length > 0 ? "divorcing" : "active",
            ["wedding_ring_id"] = couple.Ring,
            ["adam_data"] = Person(adam),
            ["eva_data"] = Person(eva),
            ["item_collection"] = new JsonArray(new JsonObject { ["ItemId"] = couple.Ring, ["ItemInstanceId"] = couple.Ring, ["ItemClass"] = "CoupleRing", ["RemainingUses"] = 1 }),
            ["divorce_data"] = couple.PartingBy.Length == 0 ? [] : new JsonObject
            {
                ["initiator_user_id"] = couple.PartingBy,
                ["ts_mediation_deadline"] = couple.PartingEnds.ToUnixTimeMilliseconds(),
                ["mediation_request"] = couple.IsMediationAsked ? Mediation(couple) : null,
            },
        };
    }

    private static JsonObject Deadline(Couple couple) => new() { ["couple_id"] = couple.Id, ["ts_mediation_deadline"] = couple.PartingEnds.ToUnixTimeMilliseconds() };

    /// <summary>
    /// Made from the couple rather than stored, with the couple's id as its own. Makes sense only
    /// during a parting: the one who objects is the sender, the one who wants to part the receiver.
    /// </summary>
    private static JsonObject Mediation(Couple couple) => new()
    {
        ["_id"] = couple.Id,
        ["sender_id"] = couple.PartnerOf(couple.PartingBy),
        ["receiver_id"] = couple.PartingBy,
        ["request_type"] = "mediation",
        ["status"] = "pending",
    };

    public JsonObject Announce(Couple couple) => new()
    {
        ["couple_id"] = couple.Id,
        ["couple_name"] = couple.Name,
        ["adam_player_id"] = couple.Adam,
        ["adam_avatar"] = players.Get(couple.Adam)?.Avatar,
        ["eva_player_id"] = couple.Eva,
        ["eva_avatar"] = players.Get(couple.Eva)?.Avatar,
        ["wedding_ring_id"] = couple.Ring,
    };

    /// <summary>
    /// AdditionalData is JSON written out as a string, not a nested object; without extras it is
    /// "{}".
    /// </summary>
    private void Tell(string playerId, string code, Player from, JsonObject? more = null) => notices.Leave(playerId, code, new JsonObject
    {
        ["From"] = from.Id,
        ["DisplayName"] = from.DisplayName,
        ["Image"] = from.Avatar,
        ["AdditionalData"] = (more ?? []).ToJsonString(),
    });

    private Reply Propose(Call call)
    {
        var (me, other, ring) = (players.Get(call.PlayerId)!, players.Get(call.Text("eva_user_id")), call.Text("ring_id"));
        // A request that is still pending isn't enough; the tie has to be a friendship, and its
        // closeness is checked further down.
        if (other is null || other.Id == me.Id || store.Of<FriendBook>(me.Id).Ties.GetValueOrDefault(other.Id) is not { Kind: "friend" } tie)
            return Reply.Refuse("403");
        if (Find(me.CoupleId) is not null)
            return Reply.Refuse("COUPLE_TAKEN");
        if (tie.Closeness < Closeness)
            return Reply.Refuse("COUPLE_NOT_CLOSE_ENOUGH");
        if (Find(other.CoupleId) is not null)
            return Reply.Refuse("COUPLE_FRIEND_TAKEN");
        if (players.LevelOf(me) < settings.Number("min_level_to_unlock_couple"))
            return Reply.Refuse("NOT_ENOUGH_LEVEL_TO_UNLOCK_COUPLE", details: new JsonObject { ["0"] = $"{settings.Number("min_level_to_unlock_couple")}" });
        // Repeating the same proposal succeeds without taking a second ring. Another ring for the
        // same friend makes a separate proposal.
        if (store.All<Proposal>().Any(open => open.Sender == me.Id && open.Receiver == other.Id && open.Ring == ring))
            return Reply.Done;
        // Comes last because Take already removes the ring: an earlier refusal must not cost one.
        // The class is checked first, so no other item leaves the purse.
        if (data.Catalogue.Find(ring)?.Class != "CoupleRing" || !store.Of<Purse>(me.Id).Take(ring, 1))
            return Reply.Refuse("BAG_TOO_FEW");
        Send(me, other, ring);
        return Reply.Done;
    }

    /// <summary>
    /// Expects that the ring has left the sender's purse, since ending the proposal puts one back.
    /// </summary>
    private void Send(Player me, Player other, string ring)
    {
        var proposal = store.Add(Guid.NewGuid().ToString("N"), new Proposal { Sender = me.Id, Receiver = other.Id, Ring = ring, Sent = calendar.Now });
        Tell(other.Id, "couple_proposal_received", me, new JsonObject { ["ring_id"] = ring });
        if (other.IsVillager)
            LetAnswer(proposal.Id);
    }

    /// <summary>
    /// Marries only if both are still free. Otherwise the id may be that of a crossed proposal:
    /// Adam and Eva ask each other, Eva accepts his and hers is closed; when Adam then accepts
    /// hers, he gets the profile of the couple they already are. The length check keeps an empty id
    /// from matching a couple without a crossing.
    /// </summary>
    private Reply Accept(Call call) =>
        store.Find<Proposal>(call.Text("request_proposal_id")) is { } proposal && proposal.Receiver == call.PlayerId
        && players.Get(proposal.Sender) is { CoupleId: "" } && players.Get(proposal.Receiver) is { CoupleId: "" }
            ? Profile(Marry(proposal))
            : Mine(call) is { } couple && couple.Crossed == call.Text("request_proposal_id") && couple.Crossed.Length > 0 ? Profile(couple)
            : Reply.Refuse("COUPLE_PROPOSAL_GONE");

    private Couple Marry(Proposal proposal)
    {
        var (adam, eva) = (players.Get(proposal.Sender)!, players.Get(proposal.Receiver)!);
        var couple = store.Add(Guid.NewGuid().ToString("N"), new Couple
        {
            Adam = adam.Id,
            Eva = eva.Id,
            Ring = proposal.Ring,
            Name = $"{adam.DisplayName} & {eva.DisplayName}",
            Since = calendar.Now,
        });
        Gather(couple, Love, data.Catalogue.Find(proposal.Ring)!.Custom.Number("love_point"));
        (adam.CoupleId, eva.CoupleId) = (couple.Id, couple.Id);
        // Has to come before EndProposals, which would otherwise treat the accepted proposal as
        // open and give its ring back. The crossing one is closed early as well, so that no letter
        // calls it declined.
        Close(proposal);

        // two who have asked each other both get what they want: nobody was declined
        if (store.All<Proposal>().FirstOrDefault(other => other.Sender == eva.Id && other.Receiver == adam.Id) is { } crossing)
        {
            couple.Crossed = crossing.Id;
            store.Of<Purse>(eva.Id).Add(crossing.Ring, 1, calendar.Now);
            Close(crossing);
        }

        EndProposals(adam);
        EndProposals(eva);
        Tell(adam.Id, "couple_proposal_accepted", eva, new JsonObject { ["couple_id"] = couple.Id, ["ring_id"] = couple.Ring, ["sender_skin"] = Person(eva)["skin"]!.DeepClone() });
        return couple;
    }

    private Reply End(Call call, Func<Proposal, string> who)
    {
        if (store.Find<Proposal>(call.Text("request_proposal_id")) is not { } proposal || who(proposal) != call.PlayerId)
            return Reply.Refuse("COUPLE_PROPOSAL_GONE");
        End(proposal, players.Get(call.PlayerId)!);
        return Reply.Done;
    }

    private void Count(Couple couple, Player player, string deed)
    {
        Open(couple);
        // One deed raises every quest of its type, so a single match can move several forward.
        foreach (var quest in QuestRules.Where(quest => quest.Text("quest_type") == deed))
        {
            var key = player.Id + " " + quest.Text("quest_id");
            couple.Quests[key] = couple.Quests.GetValueOrDefault(key) + 1;
        }
    }

    private IEnumerable<JsonObject> QuestRules => settings["ls_couple_daily_quest_setting"]!.AsArray().OfType<JsonObject>();

    private void Open(Couple couple)
    {
        // There is no timer at midnight: the first count or look on a new day clears the old
        // counters and claims.
        if (couple.Day != calendar.Today)
        {
            couple.Day = calendar.Today;
            couple.Quests.Clear();
            couple.TakenQuests.Clear();
        }
    }

    private int ProgressOf(Couple couple, JsonObject quest)
    {
        // Worked out afresh instead of counted: 1 if both have been active today, otherwise 0. A
        // villager counts as present.
        if (quest.Text("quest_type") == "LoginTogether")
            return new[] { couple.Adam, couple.Eva }.All(id => players.Get(id) is { } partner && (partner.IsVillager || partner.LastActiveDay == calendar.Today)) ? 1 : 0;
        // The partner who is further along decides, and the counts aren't added: 2 and 1 give 2,
        // not 3.
        return new[] { couple.Adam, couple.Eva }.Max(id => couple.Quests.GetValueOrDefault(id + " " + quest.Text("quest_id")));
    }

    private JsonArray Quests(Couple couple)
    {
        Open(couple);
        return new JsonArray([.. QuestRules.Select(quest =>
        {
            // Capped for display: five matches for a quest that asks for three show as 3 and
            // "Completed", until the claim turns it into "Claimed".
            var progress = Math.Min(quest.Number("quantity"), ProgressOf(couple, quest));
            var isTaken = couple.TakenQuests.Contains(quest.Text("quest_id"));
            return new JsonObject { ["quest_id"] = quest.Text("quest_id"), ["progress"] = progress, ["status"] = isTaken ? "Claimed" : progress >= quest.Number("quantity") ? "Completed" : "Doing" };
        })]);
    }

    private Reply TakeQuest(Call call)
    {
        var quest = QuestRules.FirstOrDefault(quest => quest.Text("quest_id") == call.Text("quest_id"));
        if (Mine(call) is not { } couple || quest is null)
            return Reply.Refuse("NOT_IN_COUPLE");
        Open(couple);
        // The order matters: Add marks the quest as taken, so it may run only once the progress
        // suffices. It returns false for a second claim, which is refused like an unfinished
        // quest.
        if (ProgressOf(couple, quest) < quest.Number("quantity") || !couple.TakenQuests.Add(quest.Text("quest_id")))
            return Reply.Refuse("Quest_Not_Complete_Yet");
        Gather(couple, Love, quest.Number("love_point"));
        ShowChange(couple, call.PlayerId);
        return Reply.Done;
    }

    /// <summary>Lets the partner's window read the couple anew.</summary>
    private void ShowChange(Couple couple, string by) => notices.Send(couple.PartnerOf(by), "couple_changed", []);

    private Reply ChangeInfo(Call call)
    {
        if (Mine(call) is not { } couple)
            return Reply.Refuse("NOT_IN_COUPLE");
        var kind = call.Text("info_type");
        var text = call.Text("new_info").Trim();
        // Only these two kinds pass, so the setting names built from them are limited to
        // couple_name_length_limit, change_couple_name_price and the same two for the story.
        // Spaces at the ends don't count towards the length.
        if (kind is not ("couple_name" or "couple_story") || text.Length == 0 || text.Length > settings.Number(kind + "_length_limit"))
            return Reply.Refuse("400");
        if (text == (kind == "couple_name" ? couple.Name : couple.Story))
            return Reply.Done;
        // Paid only after the text has passed every check and differs from the present one, so a
        // refusal or an unchanged text costs nothing.
        if (!store.Of<Purse>(call.PlayerId).Spend("GM", settings.Number($"change_{kind}_price")))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        if (kind == "couple_name")
            couple.Name = text;
        else
            couple.Story = text;
        ShowChange(couple, call.PlayerId);
        return Reply.Done;
    }

    private Reply Part(Call call)
    {
        // Once either partner has asked to part, a second request is refused, so the deadline
        // can't be moved.
        if (Mine(call) is not { PartingBy: "" } couple)
            return Reply.Refuse("NOT_IN_COUPLE");
        couple.PartingBy = call.PlayerId;
        couple.PartingEnds = calendar.Now.AddSeconds(settings.Number("delay_before_process_divorce"));
        couple.IsMediationAsked = false;
        AwaitEnd(couple);
        Tell(couple.PartnerOf(call.PlayerId), "couple_divorce_request", players.Get(call.PlayerId)!, Deadline(couple));
        if (villagers.Knows(couple.PartnerOf(call.PlayerId)))
            LetAskForMediation(couple.Id);
        return Profile(couple);
    }

    private Reply AskMediation(Call call)
    {
        // Only the partner who didn't start the parting can ask, and only while it runs.
        if (Mine(call) is not { PartingBy.Length: > 0 } couple || couple.PartingBy == call.PlayerId)
            return Reply.Refuse("COUPLE_NOT_PARTING");
        AskMediation(couple);
        return Mediation(couple);
    }

    /// <summary>
    /// Needs PartingBy to be set, because both the reader and the sender of the notice are derived
    /// from it.
    /// </summary>
    private void AskMediation(Couple couple)
    {
        couple.IsMediationAsked = true;
        Tell(couple.PartingBy, "couple_mediation_request", players.Get(couple.PartnerOf(couple.PartingBy))!, Deadline(couple));
    }

    private Reply AcceptMediation(Call call)
    {
        // Only the one who wanted to part can accept, and only after being asked. Emptying
        // PartingBy makes the couple active again and lets the watching loop stop at its next
        // look.
        if (Mine(call) is not { IsMediationAsked: true } couple || couple.PartingBy != call.PlayerId)
            return Reply.Refuse("COUPLE_NOT_PARTING");
        (couple.PartingBy, couple.IsMediationAsked) = ("", false);
        // Goes by the caller's id, as PartingBy is already empty here.
        Tell(couple.PartnerOf(call.PlayerId), "couple_mediation_request_accepted", players.Get(call.PlayerId)!);
        return Reply.Done;
    }
}
