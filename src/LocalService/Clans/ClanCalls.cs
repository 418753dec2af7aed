using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Finding, founding and joining clans, and who may do what in them.</summary>
internal sealed class ClanCalls(Store store, Players players, Clans clans, Pictures pictures, GameData data, Calendar calendar) : ICalls, IFarewell
{
    private const string Path = "v1/api/pf/clan/";
    private const int MostFound = 30;

    public void Register(CallTable table)
    {
        store.Run(clans.FoundFirst);
        table.Get(Path + "my-clan-info", [], call => Mine(call) is { } clan ? new JsonObject { ["ClanInfo"] = Describe(clan, call.PlayerId) } : Reply.Refuse("PLAYER_NOT_IN_CLAN"));
        table.Post(Path + "Group/GroupDetail", ["clan_id"], call => clans.Find(call.Text("clan_id")) is { } clan ? Describe(clan, call.PlayerId) : Reply.Refuse("404"));
        table.Get(Path + "Group/PlayerInfo", ["clan_id"], GetMembers);
        table.Get(Path + "Group/Applications", [], call => Mine(call) is { } clan && IsElder(clan, call.PlayerId) ? new JsonObject { ["applications"] = new JsonArray([.. clan.Applications.Select(players.Get).OfType<Player>().Select(Person)]) } : new JsonObject { ["applications"] = new JsonArray() });
        table.Get(Path + "Group/LevelSettings", [], _ => data.Call("clan-levels").DeepClone());
        table.Post(Path + "group-update", ["name", "badge", "description", "trophy_require", "nickname", "image", "is_open", "id"], call => call.Text("id").Length == 0 ? Found(call) : Edit(call));
        table.Post(Path + "join", ["clan_id"], Join);
        table.Post(Path + "leave", [], Leave);
        table.Post(Path + "accept-group-application", ["EntityToken", "target_player_id", "clan_id"], call => Answer(call, accept: true));
        table.Post(Path + "Group/RemoveGroupApplication", ["target_player_id", "clan_id"], call => Answer(call, accept: false));
        table.Post(Path + "Group/ChangeMemberRole", ["target_member_id", "clan_id", "destination_role_id"], ChangeRole);
        table.Post(Path + "Group/RemoveMembers", ["ls_member_id", "clan_id"], RemoveMembers);
        table.Post(Path + "Group/News", ["content"], call => AsElder(call, clan => clan.News = Short(call.Text("content"), 500), "CANNOT_EDIT_CLAN_NEWS"));
    }

    /// <summary>Clans whose name or nickname holds a text.</summary>
    public JsonArray Search(string text) => new([.. clans.All.Select(clan => clans.Find(clan.Id)!)
        .Where(clan => clan.Name.Contains(text, StringComparison.OrdinalIgnoreCase) || clan.Nickname.Equals(text, StringComparison.OrdinalIgnoreCase) || clan.Id == text)
        .OrderByDescending(clan => clan.WeekPoints).Take(MostFound).Select(clan => Describe(clan, ""))]);

    private static string Short(string text, int length) => text[..Math.Min(text.Length, length)];

    private static bool IsLeader(Clan clan, string playerId) => clan.Members.GetValueOrDefault(playerId)?.Role == "admins";

    private static bool IsElder(Clan clan, string playerId) => clan.Members.GetValueOrDefault(playerId)?.Role is "admins" or "elders";

    private Clan? Mine(Call call) => clans.Of(players.Get(call.PlayerId)!);

    private Reply AsElder(Call call, Action<Clan> change, string refusal)
    {
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId))
        {
            return Reply.Refuse(refusal);
        }

        change(clan);
        return Reply.Done;
    }

    private int Places(Clan clan) => clans.Rule(clan).Number("maxMembers");

    /// <summary>A clan in both forms that clients read.</summary>
    private JsonObject Describe(Clan clan, string readerId)
    {
        var role = clan.Members.GetValueOrDefault(readerId)?.Role;
        return new JsonObject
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
            ["MaxMember"] = Places(clan),
            ["upgradePrice"] = clans.Rule(clan).Number("upgradePrice"),
            ["ClanRank"] = clans.All.Count(other => other.WeekPoints > clan.WeekPoints) + 1,
            ["Nickname"] = clan.Nickname,
            ["CurrentImage"] = clan.Image,
            ["Avatar"] = new JsonObject { ["current_avatar"] = clan.Avatar, ["frame"] = clan.Frame },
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
        };
    }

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
        var clan = call.Text("clan_id") is { Length: > 0 } id ? clans.Find(id) : Mine(call);
        return clan is null ? Reply.Refuse("404") : new JsonObject
        {
            ["members"] = new JsonArray([.. clan.Members.Select(pair => (Player: players.Get(pair.Key), Member: pair.Value)).Where(pair => pair.Player is not null).Select(pair =>
            {
                var (person, member) = (Person(pair.Player!), pair.Member);
                person["donation"] = member.Donated;
                person["active_point"] = member.ActivePoints;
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
                return new JsonObject { ["clan_info"] = new JsonObject { ["role"] = member.Role, ["name"] = clan.Name, ["badge"] = clan.Badge, ["level"] = clan.Level }, ["player_info"] = person };
            })]),
        };
    }

    private bool Fill(Clan clan, Call call)
    {
        var name = call.Text("name").Trim();
        var image = call.Text("image") is { Length: > 0 } chosen ? chosen : clan.Image;
        if (name.Length is < 3 or > 40 || !NameRule.IsSound(name) || !NameRule.IsId(call.Text("badge")) || call.Text("description").Length > 500 || call.Text("nickname").Length > 20
            || (image != clan.Image && !NameRule.IsId(image) && !pictures.Use(call.PlayerId, image)))
        {
            return false;
        }

        (clan.Name, clan.Description, clan.Nickname) = (name, call.Text("description"), call.Text("nickname"));
        (clan.Badge, clan.TrophyRequired, clan.IsOpen) = (call.Text("badge"), Math.Max(0, call.Number("trophy_require")), call.Flag("is_open"));
        clan.Image = image;
        return true;
    }

    private Reply Found(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        var clan = new Clan();
        if (me.ClanId.Length > 0 || !Fill(clan, call))
        {
            return Reply.Refuse("CREATE_CLAN_FAILED");
        }

        if (!store.Of<Purse>(me.Id).Spend("GM", data.Economy.Clan.FoundPriceGems))
        {
            return Reply.Refuse("not_enough_gem");
        }

        (clan.Day, clan.Week) = (calendar.Today, Boards.Period("week", calendar.Today));
        clan.Members[me.Id] = new ClanMember("admins");
        me.ClanId = store.Add(Guid.NewGuid().ToString("N")[..16], clan).Id;
        return new JsonObject { ["groupName"] = clan.Name, ["group"] = new JsonObject { ["Id"] = clan.Id, ["Type"] = "group" } };
    }

    private Reply Edit(Call call)
    {
        if (Mine(call) is not { } clan || clan.Id != call.Text("id") || !IsElder(clan, call.PlayerId) || !Fill(clan, call))
        {
            return Reply.Refuse("403");
        }

        return clans.Book(clan, call.PlayerId, "UPDATE", -data.Economy.Clan.EditPriceClanGems)
            ? new JsonObject { ["groupName"] = clan.Name, ["group"] = new JsonObject { ["Id"] = clan.Id, ["Type"] = "group" } }
            : Reply.Refuse("NotEnoughGemsInFund");
    }

    private Reply Join(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        if (me.ClanId.Length > 0 || clans.Find(call.Text("clan_id")) is not { } clan)
        {
            return Reply.Refuse("404");
        }

        if (clan.Members.Count >= Places(clan))
        {
            return Reply.Refuse("CLAN_FULL_MEMBER");
        }

        if (me.Trophy < clan.TrophyRequired)
        {
            return Reply.Refuse("CLAN_TOO_FEW_TROPHIES");
        }

        if (clan.IsOpen)
        {
            Enter(clan, me);
        }
        else if (!clan.Applications.Contains(me.Id))
        {
            clan.Applications.Add(me.Id);
        }

        return new JsonObject { ["code"] = "200", ["status"] = "success" };
    }

    private void Enter(Clan clan, Player player)
    {
        foreach (var other in clans.All.Where(other => other.Applications.Contains(player.Id)).ToList())
        {
            clans.Find(other.Id)!.Applications.Remove(player.Id);
        }

        clan.Members[player.Id] = new ClanMember("members") { Since = calendar.Today };
        player.ClanId = clan.Id;
    }

    /// <summary>A leader leaves a clan with other members only when somebody else leads it.</summary>
    private Reply Leave(Call call)
    {
        if (Mine(call) is not { } clan)
        {
            return Reply.Refuse("PLAYER_NOT_IN_CLAN");
        }

        if (IsLeader(clan, call.PlayerId) && clan.Members.Count > 1 && clan.Members.Count(member => member.Value.Role == "admins") == 1)
        {
            return Reply.Refuse("CLAN_NEEDS_A_LEADER");
        }

        Remove(clan, call.PlayerId);
        return Reply.Done;
    }

    /// <summary>Who led the clan alone leaves it to the member who has done most for it.</summary>
    public void Forget(Player player)
    {
        if (clans.Of(player) is not { } clan)
        {
            return;
        }

        Remove(clan, player.Id);
        if (clan.Members.Count > 0 && clan.Members.All(member => member.Value.Role != "admins"))
        {
            var (heir, member) = clan.Members.MaxBy(member => (member.Value.Role == "elders", member.Value.ActivePoints));
            clan.Members[heir] = member with { Role = "admins" };
        }
    }

    private void Remove(Clan clan, string playerId)
    {
        clan.Members.Remove(playerId);
        if (players.Get(playerId) is { } player)
        {
            player.ClanId = "";
        }

        if (clan.Members.Count == 0)
        {
            store.Remove<Clan>(clan.Id);
        }
    }

    private Reply Answer(Call call, bool accept)
    {
        var id = call.Text("target_player_id");
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId) || !clan.Applications.Remove(id))
        {
            return Reply.Refuse("403");
        }

        if (!accept)
        {
            return Reply.Done;
        }

        if (clan.Members.Count >= Places(clan) || players.Get(id) is not { ClanId: "" } player)
        {
            return Reply.Refuse("CLAN_FULL_MEMBER");
        }

        Enter(clan, player);
        return Reply.Done;
    }

    private Reply ChangeRole(Call call)
    {
        var (id, role) = (call.Text("target_member_id"), call.Text("destination_role_id"));
        if (Mine(call) is not { } clan || !IsLeader(clan, call.PlayerId) || role is not ("admins" or "elders" or "members")
            || clan.Members.GetValueOrDefault(id) is not { Role: not "admins" } member)
        {
            return Reply.Refuse("403");
        }

        // When all places of leaders are taken, the one who appoints steps back.
        if (role == "admins" && clan.Members.Count(other => other.Value.Role == "admins") >= Math.Max(1, clans.Rule(clan).Number("maxMayor")))
        {
            clan.Members[call.PlayerId] = clan.Members[call.PlayerId] with { Role = "elders" };
        }

        clan.Members[id] = member with { Role = role };
        return Reply.Done;
    }

    private Reply RemoveMembers(Call call)
    {
        var ids = call.Texts("ls_member_id").ToList();
        if (Mine(call) is not { } clan || !IsElder(clan, call.PlayerId))
        {
            return Reply.Refuse("403");
        }

        var isLeader = IsLeader(clan, call.PlayerId);
        if (ids.Any(id => clan.Members.GetValueOrDefault(id) is not { } member || member.Role == "admins" || (member.Role == "elders" && !isLeader)))
        {
            return Reply.Refuse("403");
        }

        ids.ForEach(id => Remove(clan, id));
        return Reply.Done;
    }
}
