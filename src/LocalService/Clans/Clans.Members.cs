using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

// Who comes and goes, and what clans do together.
internal sealed partial class Clans
{
    public const string Leader = "admins";
    public const string Elder = "elders";
    public const string Member = "members";

    /// <summary>The parts of outfits that are sold to clans alone.</summary>
    private const int ClanShop = 1;

    public int Places(Clan clan) => Rule(clan).MaxMembers;

    /// <summary>Whether villagers run it.</summary>
    public bool IsOfVillagers(Clan clan) => clan.Members.Where(member => member.Value.Role != Member).All(member => villagers.Knows(member.Key));

    /// <summary>Last week's place, counted from 0; -1 for a clan that did nothing.</summary>
    public int RankOf(Clan clan) => Active("week", Boards.Period("week", calendar.Today) - 1).ToList().FindIndex(row => row.Clan.Id == clan.Id);

    /// <summary>The clans that have done something in a day, a week or a month, the most active first.</summary>
    public IEnumerable<(Clan Clan, int Value)> Active(string length, int period) => Rank(clan => length == "day" ? clan.DayPoints : ActivityIn(clan, length, period));

    public IEnumerable<(Clan Clan, int Value)> Rank(Func<Clan, int> count) => All.Select(clan => Find(clan.Id)!).Select(clan => (Clan: clan, Value: count(clan)))
        .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.Clan.Id, StringComparer.Ordinal);

    /// <summary>What the members have done in a week or a month. While nobody looked, the villagers among them did their share.</summary>
    public int ActivityIn(Clan clan, string length, int period) => clan.Periods.GetValueOrDefault($"{length} {period}")?.Values.Sum()
        ?? (period == Boards.Period(length, calendar.Today) ? 0 : clan.Members
            .Where(member => villagers.Knows(member.Key) && Boards.Period(length, member.Value.Since) < period)
            .Sum(member => (length == "week" ? 7 : 30) * (Villagers.Number(member.Key, period) % 25)));

    /// <summary>The weeks or months in which somebody has done something for the clan.</summary>
    public static IEnumerable<int> PeriodsOf(Clan clan, string playerId, string length) => clan.Periods
        .Where(period => period.Key.StartsWith(length, StringComparison.Ordinal) && period.Value.ContainsKey(playerId)).Select(period => NumberOf(period.Key, length));

    private static int NumberOf(string key, string length) => int.Parse(key[length.Length..], CultureInfo.InvariantCulture);

    /// <summary>Lets somebody in. He leaves the clan in which he was, and gets the outfits of this one.</summary>
    public void Enter(Clan clan, Player player, string role = Member)
    {
        if (Of(player) is { } old)
            Remove(old, player.Id);
        foreach (var other in All.Where(other => other.Applications.Contains(player.Id)).ToList())
            Find(other.Id)!.Applications.Remove(player.Id);
        var before = player.IsVillager ? null : today.Of(player.Id).LeftClan;
        clan.Members[player.Id] = (before?.Today ?? new ClanMember(role)) with { Role = role, Since = calendar.Today };
        player.ClanId = clan.Id;
        Dress(clan, player);
    }

    /// <summary>Lets somebody go, with an empty hand. The last one closes the clan.</summary>
    public void Remove(Clan clan, string playerId)
    {
        clan.Members.Remove(playerId, out var member);
        if (players.Get(playerId) is { } player)
        {
            if (!player.IsVillager)
                today.Of(playerId).LeftClan = member;
            player.ClanId = "";
            Undress(player);
        }

        if (clan.Members.Count == 0)
            store.Remove<Clan>(clan.Id);
    }

    /// <summary>An account is deleted for good. What it has brought its clans stays theirs, without a name. If it led the clan, the elder or member who has done most leads it now.</summary>
    public void Forget(Player player)
    {
        foreach (var known in All.Select(clan => Find(clan.Id)!))
        {
            known.Applications.Remove(player.Id);
            known.Fund = known.Fund.ConvertAll(entry => entry.PlayerId == player.Id ? entry with { PlayerId = "" } : entry);
            foreach (var done in known.Periods.Values)
                if (done.Remove(player.Id, out var points))
                    done[""] = done.GetValueOrDefault("") + points;
        }

        if (Of(player) is not { } clan)
            return;
        Remove(clan, player.Id);
        if (clan.Members.Count > 0 && clan.Members.All(member => member.Value.Role != Leader))
        {
            var (heir, member) = clan.Members.MaxBy(member => (member.Value.Role == Elder, member.Value.ActivePoints));
            clan.Members[heir] = member with { Role = Leader };
        }

        Announce(clan);
    }

    /// <summary>Lends a member what the clan has bought and he doesn't own.</summary>
    public void Dress(Clan clan, Player player)
    {
        if (player.IsVillager)
            return;
        var purse = store.Of<Purse>(player.Id);
        foreach (var part in clan.Skins.SelectMany(PartsOf).Where(part => purse.Count(part) == 0))
            purse.Items[part] = new Stock(1) { IsLent = true };
    }

    /// <summary>The parts of an outfit of the clans' shop.</summary>
    public IEnumerable<string> PartsOf(string skinId) => data.Call("clan-shop")["list_clan_skin"]!.AsArray().OfType<JsonObject>()
        .Where(skin => skin.Text("ItemId") == skinId).SelectMany(skin => skin["Container"]!["ItemContents"]!.AsArray().Select(part => part!.GetValue<string>()));

    /// <summary>Tells the members at once that something about their clan is new, except the one who has done it.</summary>
    public void Announce(Clan clan, string exceptId = "")
    {
        foreach (var id in clan.Members.Keys.Where(id => id != exceptId && !villagers.Knows(id)))
            AnnounceTo(id, clan.Id);
    }

    /// <summary>Tells somebody in which clan he is now.</summary>
    public void AnnounceTo(string playerId, string clanId) => notices.Send(playerId, "clan_updated", new JsonObject { ["clan_id"] = clanId });

    /// <summary>How far the members are together with the quests of the clan's level, in the form of the client.</summary>
    public void DescribeCommonQuests(Clan clan, JsonObject answer)
    {
        JsonObject points = [], states = [];
        foreach (var quest in CommonQuests(clan))
        {
            var (id, done) = (quest.Text("questId"), PointsOf(clan, quest));
            points[id] = done;
            states[id] = clan.CommonTaken.Contains(id) ? 2 : done >= TargetOf(clan, quest) ? 1 : 0;
        }

        (answer["QuestPoint"], answer["QuestStatus"], answer["ClanExp"]) = (points, states, clan.Exp);
    }

    /// <summary>Takes the reward of something that the members have done together; false when it isn't done or was taken.</summary>
    public bool TakeCommonQuest(Clan clan, string playerId, string questId)
    {
        if (CommonQuests(clan).FirstOrDefault(quest => quest.Text("questId") == questId) is not { } quest
            || clan.CommonTaken.Contains(questId) || PointsOf(clan, quest) < TargetOf(clan, quest))
            return false;
        clan.CommonTaken.Add(questId);
        clan.Exp += AmountOf("meta.ClanQuestExpSetting");
        return Book(clan, playerId, "QUEST", AmountOf("meta.ClanQuestRewardSetting"));

        int AmountOf(string table) => data.Title(table).AsArray().OfType<JsonObject>().FirstOrDefault(row => row["questId"]!.ToString() == questId)?.Number($"{clan.Level}") ?? 0;
    }

    private IEnumerable<JsonObject> CommonQuests(Clan clan)
    {
        var cycle = Rule(clan).QuestCycle.Split(',');
        return data.Title("meta.ClanQuestSetting").AsArray().OfType<JsonObject>().Where(quest => cycle.Contains(quest.Text("questId")));
    }

    private static int TargetOf(Clan clan, JsonObject quest) =>
        quest["target"]!.AsArray().OfType<JsonObject>().FirstOrDefault(target => target.Number("level") == clan.Level)?.Number("point") ?? int.MaxValue;

    private static int PointsOf(Clan clan, JsonObject quest) => Math.Min(TargetOf(clan, quest), clan.CommonQuests.GetValueOrDefault(quest.Text("name")));

    private static void AdvanceTogether(Clan clan, int won, int played, int trophies)
    {
        foreach (var (quest, points) in new[] { ("clan_old_quest_win", won), ("clan_old_quest_play", played), ("clan_old_quest_trophy", trophies) })
            clan.CommonQuests[quest] = clan.CommonQuests.GetValueOrDefault(quest) + points;
    }

    private bool IsForClans(string part) => data.Catalogue.Find(part)?.Custom.Number("shopType") == ClanShop;

    private void Undress(Player player)
    {
        var purse = store.Of<Purse>(player.Id);
        foreach (var (part, stock) in purse.Items.Where(item => item.Value.IsLent || IsForClans(item.Key)).ToList())
        {
            // he has got one of his own since
            if (stock is { IsLent: true, Quantity: > 1 })
            {
                purse.Items[part] = new Stock(stock.Quantity - 1);
                continue;
            }

            purse.Items.Remove(part);
            foreach (var outfit in player.Wardrobe.Male.Concat(player.Wardrobe.Female).Where(outfit => outfit.Remove(part)))
                foreach (var kind in new[] { "_hat_", "_outfit_" }.Where(part.Contains))
                    outfit[part[..1] + kind + "000"] = 1;
        }
    }
}
