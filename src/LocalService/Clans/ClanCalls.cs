/*
 * Answers the requests by which players look at, found, join, run and leave clans. Register ties
 * each path to its handler. A handler that works on the caller's own clan gets it through Mine,
 * tests the role with IsLeader or IsElder where one is needed, and only then changes the Clan
 * object in place. Founding and editing share Fill, which writes the clan's fields only when all
 * of them have passed, and the price is taken after that. Entering, removing, booking on the fund
 * and announcing are left to Clans, while Describe and Person build the JSON for clients.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Finding, founding and joining clans, and who may do what in them.</summary>
internal sealed partial class ClanCalls(
    Store store,
    Players players,
    Clans clans,
    ClanNeighbours neighbours,
    Pictures pictures,
    Notices notices,
    Courier courier,
    GameData data,
    Calendar calendar) : ICalls
{
    private const string Path = "v1/api/pf/clan/";
    private const int MostFound = 30;
    /// <summary>
    /// A closed clan keeps this many open applications; Join drops the oldest beyond it.
    /// </summary>
    private const int MostApplications = 50;
    /// <summary>
    /// Describe sends this many empty texts as "micInfo".
    /// </summary>
    private const int MicrophonesShown = 8;

    /// <summary>Stands for no cover.</summary>
    private const string NoCover = "image_1";

    /// <summary>
    /// The first clans are founded in a store run of their own before any path is added, so no call
    /// is answered ahead of them.
    /// </summary>
    public void Register(CallTable table)
    {
        store.Run(clans.FoundFirst);
        table.Get(Path + "my-clan-info", [], call => Mine(call) is { } clan ? new JsonObject { ["ClanInfo"] = Describe(clan, call.PlayerId) } : Reply.Refuse("PLAYER_NOT_IN_CLAN"));
        // Anybody may look at any clan here. Describe itself holds back what only members may
        // read.
        table.Post(Path + "Group/GroupDetail", ["clan_id"], call => clans.Find(call.Text("clan_id")) is { } clan ? Describe(clan, call.PlayerId) : Reply.Refuse("404"));
        table.Get(Path + "Group/PlayerInfo", ["clan_id"], GetMembers);
        // Somebody without the rank gets an empty list, not a refusal. Applicants whose player
        // can't be found fall out through OfType, which skips nulls.
        table.Get(Path + "Group/Applications", [], call => Mine(call) is { } clan && IsElder(clan, call.PlayerId)
            ? new JsonObject { ["applications"] = new JsonArray([.. clan.Applications.Select(players.Get).OfType<Player>().Select(Person)]) }
            : new JsonObject { ["applications"] = new JsonArray() });
        // A JsonNode can have only one parent and can be changed, so the reply gets its own copy
        // and the shared game data stays as it is.
        table.Get(Path + "Group/LevelSettings", [], _ => data.Call("clan-levels").DeepClone());
        // One path serves two purposes: without an id the call founds a clan, with one it edits
        // the clan of that id.
        table.Post(
            Path + "group-update",
            ["name", "badge", "description", "trophy_require", "nickname", "image", "is_open", "id"],
            call => call.Text("id").Length == 0 ? Found(call) : Edit(call));
        table.Post(Path + "join", ["clan_id"], Join);
        table.Post(Path + "leave", [], Leave);
        table.Post(Path + "accept-group-application", ["EntityToken", "target_player_id", "clan_id"], call => Answer(call, accept: true));
        table.Post(Path + "Group/RemoveGroupApplication", ["target_player_id", "clan_id"], call => Answer(call, accept: false));
        table.Post(Path + "Group/ChangeMemberRole", ["target_member_id", "clan_id", "destination_role_id"], ChangeRole);
        table.Post(Path + "Group/RemoveMembers", ["ls_member_id", "clan_id"], RemoveMembers);
        table.Post(Path + "Group/News", ["content"], ChangeNews);
    }

    /// <summary>Clans whose name or nickname holds a text.</summary>
    public JsonArray Search(string text) => new([.. clans.All.Select(clan => clans.Find(clan.Id)!)
        .Where(clan =>
            clan.Name.Contains(text, StringComparison.OrdinalIgnoreCase)
            || clan.Nickname.Equals(text, StringComparison.OrdinalIgnoreCase)
            || clan.Id == text)
        .OrderByDescending(clan => clan.WeekPoints).Take(MostFound).Select(clan => Describe(clan, ""))]);

    /// <summary>
    /// Cuts a text to at most the given length. A shorter one comes back whole, since the smaller
    /// of both lengths is taken: 3 characters with a limit of 500 give text[..3].
    /// </summary>
    private static string Short(string text, int length) => text[..Math.Min(text.Length, length)];

    /// <summary>
    /// Somebody who isn't a member has no role here, and null equals no role, so the answer is
    /// false.
    /// </summary>
    private static bool IsLeader(Clan clan, string playerId) => clan.Members.GetValueOrDefault(playerId)?.Role == Clans.Leader;

    /// <summary>
    /// Leaders pass as well, so a right given to elders needs no second test for leaders.
    /// </summary>
    private static bool IsElder(Clan clan, string playerId) => clan.Members.GetValueOrDefault(playerId)?.Role is Clans.Leader or Clans.Elder;

    /// <summary>
    /// Null when the caller is in no clan, which the handlers turn into their own refusals. The
    /// caller's player record has to exist.
    /// </summary>
    private Clan? Mine(Call call) => clans.Of(players.Get(call.PlayerId)!);

    private Reply ChangeNews(Call call)
    {
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId))
            return Reply.Refuse("CANNOT_EDIT_CLAN_NEWS");
        // News that are too long are cut, not refused.
        clan.News = Short(call.Text("content"), 500);
        clans.Announce(clan, call.PlayerId);
        return Reply.Done;
    }

    /// <summary>A clan in both forms that clients read.</summary>
    private JsonObject Describe(Clan clan, string readerId)
    {
        // Null for a reader outside the clan, which blanks the news and sets "MyRole" and
        // "is_member". Search passes an empty reader id and so gets the stranger's view.
        var role = clan.Members.GetValueOrDefault(readerId)?.Role;
        var answer = new JsonObject
        {
            ["ClanId"] = clan.Id,
            ["ClanName"] = clan.Name,
            ["ClanNews"] = role is null ? "" : clan.News,
            ["Badge"] = clan.Badge,
            ["Description"] = clan.Description,
            ["ClanDescription"] = clan.Description,
            ["ClanType"] = clan.IsOpen ? "Open" : "Close",
            ["ClanTrophy"] = clan.Members.Keys.Sum(id => players.Get(id)?.Trophy ?? 0),
            ["ClanActivePoint"] = clan.ActivePoints,
            ["LevelProgressActivePoint"] = clan.LevelPoints,
            ["TrophyRequire"] = clan.TrophyRequired,
            ["ClanGem"] = clan.Gems,
            ["ClanLevel"] = clan.Level,
            ["member"] = clan.Members.Count,
            ["NumMember"] = clan.Members.Count,
            ["MaxMember"] = clans.Places(clan),
            ["upgradePrice"] = clans.Rule(clan).UpgradePrice,
            ["ClanRank"] = clans.RankOf(clan),
            ["Nickname"] = clan.Nickname,
            ["CurrentImage"] = clan.Image,
            ["Avatar"] = new JsonObject
            {
                ["current_avatar"] = clan.Picture,
                ["frame"] = clan.Frame,
                ["profile"] = clan.OwnAvatar.Length == 0 ? new JsonArray()
                    : new JsonArray(new JsonObject { ["avatar_id"] = "custom_1", ["path"] = clan.OwnAvatar, ["status"] = "accepted" }),
            },
            ["CurrentFrame"] = clan.Frame,
            ["LsTag"] = new JsonArray([.. clan.Tags.Select(tag => (JsonNode)tag)]),
            ["LsBadge"] = Clans.BadgesOf(clan),
            ["MyRole"] = role is null ? null : new JsonObject { ["RoleId"] = role, ["RoleName"] = role },
            ["WeeklyData"] = new JsonObject { ["active_point"] = clan.WeekPoints },
            ["DailyData"] = new JsonObject { ["active_point"] = clan.DayPoints, ["nb_spin_today"] = clan.TurnsToday },
            ["DictBuySkinClan"] = new JsonObject(clan.Skins.Select(skin => KeyValuePair.Create<string, JsonNode?>(skin, 1))),
            ["Members"] = new JsonArray([.. clan.Members.Select(member => new JsonObject { ["playerId"] = member.Key, ["Role"] = member.Value.Role })]),
            ["is_member"] = role is not null,
            ["is_applied"] = clan.Applications.Contains(readerId),
            ["micInfo"] = new JsonArray([.. Enumerable.Repeat("", MicrophonesShown).Select(free => (JsonNode)free)]),
        };
        // Adds to the finished object, so it has to come after the answer is built.
        clans.DescribeCommonQuests(clan, answer);
        return answer;
    }

    /// <summary>
    /// Builds a new object at each call. GetMembers relies on that when it adds a member's own
    /// figures to it.
    /// </summary>
    private JsonObject Person(Player player) => new()
    {
        ["user_id"] = player.Id,
        ["display_name"] = player.DisplayName,
        ["nickname"] = player.Nickname,
        ["avatar"] = player.Avatar,
        ["frame"] = player.FrameAndBadge(),
        ["level"] = players.LevelOf(player),
        ["level_vip"] = players.VipOf(player),
        ["trophy"] = player.Trophy,
    };

    private Reply GetMembers(Call call)
    {
        // An empty id means the caller's own clan. An unknown id, or no clan at all, ends in the
        // same "404".
        var clan = call.Text("clan_id") is { Length: > 0 } id ? clans.Find(id) : Mine(call);
        // Members whose player can't be found are left out, so this list can be shorter than the
        // "NumMember" that Describe counts.
        return clan is null ? Reply.Refuse("404") : new JsonObject
        {
            ["members"] = new JsonArray([.. clan.Members.Select(pair => (Player: players.Get(pair.Key), Member: pair.Value)).Where(pair => pair.Player is not null).Select(pair =>
            {
                var (person, member) = (Person(pair.Player!), pair.Member);
                person["donation"] = member.Donated;
                person["active_point"] = member.ActivePoints;
                // The same figure as "active_point", under a second key.
                person["star_contributed"] = member.ActivePoints;
                person["clan_contribution"] = new JsonObject
                {
                    ["weekly_clan_gem"] = member.WeekGems,
                    ["weekly_clan_trophy"] = member.WeekTrophies,
                    ["weekly_active_point"] = member.WeekPoints,
                    ["daily_clan_gem"] = member.DayGems,
                    ["daily_clan_trophy"] = member.DayTrophies,
                    ["daily_active_point"] = member.DayPoints,
                };
                return new JsonObject
                {
                    ["clan_info"] = new JsonObject
                    {
                        ["role"] = member.Role,
                        ["name"] = clan.Name,
                        ["badge"] = clan.Badge,
                        ["level"] = clan.Level,
                    },
                    ["player_info"] = person,
                };
            })]),
        };
    }

    /// <summary>Writes down what a clan shall be, or refuses when something about it can't be.</summary>
    private Reply? Fill(Clan clan, Call call, string refusal)
    {
        // Only the name is trimmed; the other texts are judged and kept just as they came.
        var (name, about, nickname, badge) = (call.Text("name").Trim(), call.Text("description"), call.Text("nickname"), call.Text("badge"));
        // No picture, or one that Pictures holds to be the same as the present one, leaves the
        // present value. The tests below then see no change, and nothing is used or dropped.
        var image = call.Text("image") is { Length: > 0 } chosen && !pictures.AreSame(chosen, clan.Image) ? chosen : clan.Image;
        if (!NameRule.IsSound(name))
            return Reply.Refuse("CLAN_NAME_UNSEEN");

        // a clan that shares its name since long ago may keep it
        if (name != clan.Name && clans.All.Any(other => other.Id != clan.Id && NameRule.AreSame(other.Name, name)))
            return Reply.Refuse("NAME_TAKEN");
        // The clan itself needs no exception here, because its own nickname never gets past the
        // first half. An empty nickname for a new clan skips this test, but fails the pattern
        // below.
        if (nickname != clan.Nickname && clans.All.Any(other => other.Nickname == nickname))
            return Reply.Refuse("NICKNAME_TAKEN");
        // Pictures.Use stands last in the chain, so it is called only for a changed picture other
        // than NoCover and only when all texts have passed. A name of 3 characters is refused
        // before the picture is touched.
        if (name.Length is < 4 or > 60 || about.Length is < 4 or > 200 || !Nickname().IsMatch(nickname) || !Badge().IsMatch(badge)
            || (image != clan.Image && image != NoCover && !pictures.Use(call.PlayerId, image)))
            return Reply.Refuse(refusal);
        // The old picture goes only now, when nothing can refuse the new one any more. This must
        // stay ahead of the assignment below, which overwrites the old value.
        if (image != clan.Image)
            pictures.Drop(clan.Image);
        (clan.Name, clan.Description, clan.Nickname, clan.Badge, clan.Image) = (name, about, nickname, badge, image);
        (clan.TrophyRequired, clan.IsOpen) = (Math.Max(0, call.Number("trophy_require")), call.Flag("is_open"));
        // Null means that the clan has been filled; callers pass on anything else as their reply.
        return null;
    }

    private Reply Found(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        var clan = new Clan();
        if (me.ClanId.Length > 0)
            return Reply.Refuse("CREATE_CLAN_FAILED");
        if (Fill(clan, call, "CREATE_CLAN_FAILED") is { } fault)
            return fault;
        // Paid after Fill, so that a name or picture that is refused costs nothing, and before the
        // clan enters the store, so that nobody founds one without paying.
        if (!store.Of<Purse>(me.Id).Spend("GM", data.Economy.Clan.FoundPriceGems))
            return Reply.Refuse("not_enough_gem");
        (clan.Day, clan.Week) = (calendar.Today, Boards.Period("week", calendar.Today));
        // The id is the first 16 hex digits of a new GUID. The founder enters as leader, without
        // whom nobody could appoint others.
        clans.Enter(store.Add(Guid.NewGuid().ToString("N")[..16], clan), me, Clans.Leader);
        return new JsonObject { ["groupName"] = clan.Name, ["group"] = new JsonObject { ["Id"] = clan.Id, ["Type"] = "group" } };
    }

    private Reply Edit(Call call)
    {
        // The id in the call must be that of the caller's own clan; an elder can't edit another
        // one by naming it.
        if (Mine(call) is not { } clan || clan.Id != call.Text("id") || !IsElder(clan, call.PlayerId))
            return Reply.Refuse("403");
        // Taken before Fill, which overwrites these values in the same object.
        var before = PapersOf(clan);
        if (Fill(clan, call, "403") is { } fault)
            return fault;
        // Saving without a change is free: equal papers end the test before Book is called. The
        // price is booked as a negative amount, and a false answer from Book means a refusal.
        if (PapersOf(clan) != before && !clans.Book(clan, call.PlayerId, "UPDATE", -data.Economy.Clan.EditPriceClanGems))
            return Reply.Refuse("NotEnoughGemsInFund");
        clans.Announce(clan, call.PlayerId);
        return new JsonObject { ["groupName"] = clan.Name, ["group"] = new JsonObject { ["Id"] = clan.Id, ["Type"] = "group" } };
    }

    /// <summary>
    /// What an edit is paid for. Tuples compare value by value, so the one taken before Fill can be
    /// held against the one after it. A new field that Fill writes has to be added here too, or
    /// changing it alone would cost nothing.
    /// </summary>
    private static (string, string, string, string, string, int, bool) PapersOf(Clan clan) =>
        (clan.Name, clan.Description, clan.Nickname, clan.Badge, clan.Image, clan.TrophyRequired, clan.IsOpen);

    private Reply Join(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        if (me.ClanId.Length > 0 || clans.Find(call.Text("clan_id")) is not { } clan)
            return Reply.Refuse("404");
        // This and the trophies are tested for closed clans too, so nobody can apply to a clan
        // that is full at that moment.
        if (clan.Members.Count >= clans.Places(clan))
            return Reply.Refuse("CLAN_FULL_MEMBER");
        if (me.Trophy < clan.TrophyRequired)
            return Reply.Refuse("CLAN_TOO_FEW_TROPHIES");
        // An open clan takes the player in at once, a closed one notes an application. Whoever has
        // applied already isn't noted twice, but still gets the reply for success.
        if (clan.IsOpen)
        {
            clans.Enter(clan, me);
        }
        else if (!clan.Applications.Contains(me.Id))
        {
            clan.Applications.Add(me.Id);
            // New applications stand at the end, so the oldest go from the front. With 51 of them
            // one is removed; with 50 or fewer the count would be zero or negative, and Math.Max
            // makes it zero.
            clan.Applications.RemoveRange(0, Math.Max(0, clan.Applications.Count - MostApplications));
            // For a clan of villagers, the neighbours are asked to answer straight away.
            if (clans.IsOfVillagers(clan))
                neighbours.Answer(clan.Id, me.Id);
        }

        clans.Announce(clan, me.Id);

        return new JsonObject { ["code"] = "200", ["status"] = "success" };
    }

    /// <summary>A leader leaves a clan with other members only when somebody else leads it.</summary>
    private Reply Leave(Call call)
    {
        if (Mine(call) is not { } clan)
            return Reply.Refuse("PLAYER_NOT_IN_CLAN");
        // The only leader among three members is refused. He may go when he is alone in the clan,
        // or when a second leader stays.
        if (IsLeader(clan, call.PlayerId) && clan.Members.Count > 1 && clan.Members.Count(member => member.Value.Role == Clans.Leader) == 1)
            return Reply.Refuse("CLAN_NEEDS_A_LEADER");
        clans.Remove(clan, call.PlayerId);
        clans.Announce(clan);
        return Reply.Done;
    }

    /// <summary>
    /// Accepts or declines an application, for both paths. Any elder or leader of the clan may do
    /// it, and "clan_id" isn't read: the caller's own clan counts.
    /// </summary>
    private Reply Answer(Call call, bool accept)
    {
        var id = call.Text("target_player_id");
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId))
            return Reply.Refuse("403");
        // Tests and takes out in one step, so of two elders who answer the same application, the
        // second is told that it is gone.
        if (!clan.Applications.Remove(id))
            return Reply.Refuse("CLAN_REQUEST_GONE");
        // Without a player there is nobody to take in or to tell; the application has just been
        // cleared away, and that is enough.
        if (players.Get(id) is not { } player)
            return Reply.Done;
        if (!accept)
        {
            // Only villagers are remembered as turned away; other players may apply again.
            if (player.IsVillager)
                clan.Declined.Add(id);
            courier.Tell(player, "inventory_tag_clan", "CLAN_REQUEST_DECLINED", players.Get(call.PlayerId)!);
            clans.Announce(clan, call.PlayerId);
            return Reply.Done;
        }

        // A player may have joined another clan since he applied, and can't be in two. A villager
        // may still be accepted from another clan. Both refusals carry the same code.
        if (clan.Members.Count >= clans.Places(clan) || (player.ClanId.Length > 0 && !player.IsVillager))
            return Reply.Refuse("CLAN_FULL_MEMBER");
        // Taking in anybody, villager or not, empties the whole list of those turned away.
        clan.Declined.Clear();
        clans.Enter(clan, player);
        clans.Announce(clan, call.PlayerId);
        return Reply.Done;
    }

    /// <summary>
    /// Only a leader may change roles, and only those of members who aren't leaders, so he can't
    /// change his own. With one place for leaders and one leader, appointing another makes the
    /// caller an elder; a MaxMayor of 0 counts as 1. With two places and one leader, both lead.
    /// </summary>
    private Reply ChangeRole(Call call)
    {
        var (id, role) = (call.Text("target_member_id"), call.Text("destination_role_id"));
        if (Mine(call) is not { } clan || !IsLeader(clan, call.PlayerId) || role is not (Clans.Leader or Clans.Elder or Clans.Member)
            || clan.Members.GetValueOrDefault(id) is not { Role: not Clans.Leader } member)
            return Reply.Refuse("403");
        // When all places of leaders are taken, the one who appoints steps back.
        if (role == Clans.Leader && clan.Members.Count(other => other.Value.Role == Clans.Leader) >= Math.Max(1, clans.Rule(clan).MaxMayor))
            clan.Members[call.PlayerId] = clan.Members[call.PlayerId] with { Role = Clans.Elder };
        // Records are copied, not changed, so the member's other figures stay. The caller's entry,
        // perhaps rewritten just above, has another key.
        clan.Members[id] = member with { Role = role };
        // The variable still holds the role from before, so giving somebody the role he has sends
        // no message.
        if (role != member.Role)
            courier.Tell(
                players.Get(id)!,
                "inventory_tag_clan",
                role switch { Clans.Leader => "CLAN_MADE_LEADER", Clans.Elder => "CLAN_MADE_ELDER", _ => "CLAN_MADE_MEMBER" },
                players.Get(call.PlayerId)!);
        clans.Announce(clan, call.PlayerId);
        return Reply.Done;
    }

    private Reply RemoveMembers(Call call)
    {
        var ids = call.Texts("ls_member_id").ToList();
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId))
            return Reply.Refuse("403");
        var isLeader = IsLeader(clan, call.PlayerId);
        // The whole list is tested before anybody is removed, so one bad id stops all of it.
        // Leaders can't be removed here at all, elders only by a leader. That also keeps callers
        // from removing themselves.
        if (ids.Any(id => clan.Members.GetValueOrDefault(id) is not { } member || member.Role == Clans.Leader || (member.Role == Clans.Elder && !isLeader)))
            return Reply.Refuse("403");
        // An id that is named twice passes the test above, but must be removed and told only once.
        foreach (var id in ids.Distinct())
        {
            clans.Remove(clan, id);
            clans.AnnounceTo(id, "");
            // Leave, unlike the public Send, keeps the notice among the player's WaitingNotices
            // when he isn't connected, so he learns of it at a later log-in.
            notices.Leave(id, "player_report_mail", new JsonObject { ["Type"] = "kick_out_clan_message", ["reasonReport"] = "" });
        }

        // Once for the whole list, after the last removal.
        clans.Announce(clan, call.PlayerId);
        return Reply.Done;
    }

    /// <summary>
    /// One to eight small letters or digits. An empty nickname fails, so every clan that passes
    /// Fill has one.
    /// </summary>
    [GeneratedRegex("^[a-z0-9]{1,8}$")]
    private static partial Regex Nickname();

    /// <summary>
    /// Lets through the numbers 0 to 19: "badge_7" and "badge_15" pass, "badge_20" and "badge_07"
    /// don't.
    /// </summary>
    [GeneratedRegex("^badge_1?[0-9]$")]
    private static partial Regex Badge();
}
