using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The last lines of one chat room, oldest first.</summary>
internal sealed class ChatLog : Entity
{
    public const int MostLines = 300;

    public List<ChatLine> Lines { get; set; } = [];

    /// <summary>Whether somebody's request is among them; villagers have none.</summary>
    public bool Has(string sender, string requestId) => requestId != "" && Lines.Exists(line => line.Sender == sender && line.RequestId == requestId);
}

internal sealed record ChatLine(string Id, DateTimeOffset Time, string Sender, string Text, string RequestId);

/// <summary>
/// The chats among friends, in the clan and on a server, and who is online. Villagers answer when they are spoken to.
/// </summary>
internal sealed partial class ChatNamespace : SocketNamespace, IGiftWatcher, IFarewell
{
    private const int PageSize = 30;

    /// <summary>A line counts for so many letters at least: that is what it takes to keep it, with a villager's answer.</summary>
    private const int ShortestLine = 400;

    private readonly Store store;
    private readonly Players players;
    private readonly IPlayers desk;
    private readonly Friends friends;
    private readonly Clans clans;
    private readonly Couples couples;
    private readonly Deeds deeds;
    private readonly Calendar calendar;
    private readonly Regulars villagers;
    private readonly Villagers neighbours;
    private readonly MatchService matches;
    private readonly ServiceOptions options;
    private readonly JsonNode rules;

    private readonly Lock presence = new();

    /// <summary>Which server's chat a connection has asked for.</summary>
    private readonly ConcurrentDictionary<SocketClient, string> servers = new();

    /// <summary>For so many milliseconds whoever has gone is still counted: mostly only his line broke.</summary>
    private const int Lingering = 40_000;

    /// <summary>On which server a player was last, and when he went.</summary>
    private readonly ConcurrentDictionary<string, (string Server, long At)> gone = new();

    public ChatNamespace(
        Store store,
        Players players,
        IPlayers desk,
        Friends friends,
        Clans clans,
        Couples couples,
        Deeds deeds,
        Calendar calendar,
        Regulars villagers,
        Villagers neighbours,
        MatchService matches,
        GameData data,
        ServiceOptions options)
        : base("/events/chat")
    {
        (this.store, this.players, this.desk, this.friends, this.clans, this.couples) = (store, players, desk, friends, clans, couples);
        (this.deeds, this.calendar, this.villagers, this.neighbours, this.matches, this.options) = (deeds, calendar, villagers, neighbours, matches, options);
        rules = data.Title("meta.ClientSetting")["globalChatSetting"]!;

        On("get_ccu", [], (_, _) => SocketAnswer.Ok(CountPeople()));
        On("fetch_player_online_status", ["ls_target_player_id"], (client, data) => SocketAnswer.Ok(new JsonObject((data["ls_target_player_id"] as JsonArray ?? [])
            .Select(id => id?.ToString() ?? "").Distinct().Take(300).Select(id => KeyValuePair.Create<string, JsonNode?>(id, IsHere(id) && MayKnow(client.PlayerId, id))))));
        On("join_room", ["room_type", "receiver"], (_, _) => SocketAnswer.Done);
        On("leave", ["room_type", "receiver", "data", "req_id", "country_code"], (_, _) => SocketAnswer.Done);
        On("fetch_chat_message", ["page_index", "room_type", "receiver", "country_code"], Read);
        On("message", ["room_type", "receiver", "data", "req_id", "country_code"], Write, price: Talk);
    }

    /// <summary>What is said is kept, and accounts are free. So it is the address that can say only so much, in letters.</summary>
    private readonly Budgets voices = new(perSecond: 5000, reserve: 1_000_000);

    /// <summary>In which rooms somebody is about to say thanks for a gift.</summary>
    private readonly ConcurrentDictionary<string, bool> thanked = new();

    /// <summary>A room as its visitor sees it. Without <paramref name="Members"/> it is for the whole server.</summary>
    private sealed record Room(string Id, string Kind, string Server, IReadOnlyList<string>? Members);

    protected internal override string? Admit(SocketClient client) => desk.FromAccessToken(client.Token);

    protected internal override void Joined(SocketClient client)
    {
        ShowOnline(client.PlayerId, true);
        foreach (var (room, line) in store.Run(() => MissedBy(client.PlayerId, HeardUntil(client))))
            client.Send($"new_{room.Kind}_chat", line);
    }

    protected internal override void Left(SocketClient client)
    {
        if (servers.TryRemove(client, out var server))
            gone[client.PlayerId] = (server, Environment.TickCount64);
        if (IsOnline(client.PlayerId))
            return;
        // what was sent into a dead line counts as missed
        var silence = client.HasSaidGoodbye ? 0 : Environment.TickCount64 - client.ReachedUntil;
        store.Run(() => store.Of<FriendBook>(client.PlayerId).LeftChats = calendar.Now.AddMilliseconds(-silence));
        ShowOnline(client.PlayerId, false);
    }

    /// <summary>When a player who comes has last heard everything. The line that his new one replaces may be dead, and nobody has noticed yet.</summary>
    private DateTimeOffset HeardUntil(SocketClient newest) => Clients.Where(other => other != newest && other.PlayerId == newest.PlayerId)
        .Select(other => calendar.Now.AddMilliseconds(other.ReachedUntil - Environment.TickCount64))
        .DefaultIfEmpty(store.Of<FriendBook>(newest.PlayerId).LeftChats).Min();

    /// <summary>
    /// The newest line of each friend who has written while the player was away, so that the game can mark it. What the clan has
    /// said counts only when a break in the line has kept it away.
    /// </summary>
    private List<(Room Room, JsonObject Line)> MissedBy(string playerId, DateTimeOffset since)
    {
        var (book, missed) = (store.Look<FriendBook>(playerId), new List<(Room, JsonObject)>());
        var rooms = book.Ties.Where(static tie => tie.Value.Kind == "friend").Select(static tie => new JsonObject { ["room_type"] = "friend", ["receiver"] = tie.Key });
        if (calendar.Now - since < PushNamespace.Comeback)
            rooms = rooms.Append(new JsonObject { ["room_type"] = "clan" });
        foreach (var data in rooms)
            if (Find(playerId, data) is { } room && store.Find<ChatLog>(room.Id)?.Lines.LastOrDefault() is { } last && last.Sender != playerId && last.Time > since)
                missed.Add((room, Describe(room, last)));
        return missed;
    }

    /// <summary>Tells the friends of a player, and whom he has asked to be one, that he has come or gone.</summary>
    private void ShowOnline(string playerId, bool isOnline)
    {
        var ties = store.Run(() => store.Of<FriendBook>(playerId).Ties.Where(static tie => tie.Value.Kind is "friend" or "pending").Select(static tie => tie.Key).ToList());

        // one after the other: whoever is back at once must not be told as gone after that
        lock (presence)
        {
            if (IsOnline(playerId) != isOnline)
                return;
            foreach (var friend in ties)
                Send(friend, "update_player_on_off", new JsonObject { ["player_id"] = playerId, ["is_online"] = isOnline });
        }
    }

    private bool IsHere(string playerId) => villagers.Find(playerId) is null ? IsOnline(playerId) : neighbours.LastSeen(playerId) > calendar.Now.AddMinutes(-15);

    /// <summary>Whether somebody is online is for his friends and his clan to know, and for those whose friendship he asks for.</summary>
    private bool MayKnow(string playerId, string other) => playerId == other || villagers.Find(other) is not null
        || store.Run(() => friends.AreFriends(playerId, other) || friends.IsAsked(playerId, other) || friends.AreInOneClan(playerId, other));

    /// <summary>So many are online on each server: its share of the villagers, and those who fill a match there at any time.</summary>
    private JsonObject CountPeople()
    {
        var codes = rules["lsServerEnableGlobalChat"]!.AsArray().Select(code => code!.GetValue<string>()).ToList();
        var here = villagers.Cards.Count(card => IsHere(card.PlayerId));
        var people = servers.Select(static entry => (entry.Key.PlayerId, Server: entry.Value))
            .Concat(gone.Where(static entry => Environment.TickCount64 - entry.Value.At < Lingering).Select(static entry => (PlayerId: entry.Key, entry.Value.Server)))
            .DistinctBy(static person => person.PlayerId).ToLookup(static person => person.Server);
        return new JsonObject(codes.Select(code => KeyValuePair.Create<string, JsonNode?>(code, RoomRules.MostSeats + here / codes.Count + people[code].Count())));
    }

    /// <summary>The room that somebody means, if he may enter it.</summary>
    private Room? Find(string playerId, JsonObject data)
    {
        var kind = data.Text("room_type");
        var player = players.Get(playerId)!;
        var (other, server) = (data.Text("receiver"), data.Text("country_code"));
        return kind switch
        {
            "friend" when friends.AreFriends(playerId, other) => new Room(
                $"friend/{string.Join('/', new[] { playerId, other }.Order(StringComparer.Ordinal))}", kind, player.Server, [playerId, other]),
            "clan" when clans.Of(player) is { } clan => new Room("clan/" + clan.Id, kind, player.Server, [.. clan.Members.Keys]),
            "global" when rules["dictLimitGlobalChatLevel"]![server] is { } level && players.LevelOf(player) >= level.GetValue<int>() =>
                new Room("global/" + server, kind, server, null),
            _ => null,
        };
    }

    /// <summary>Answers with a page of older lines; the page with number 0 is the newest.</summary>
    private SocketAnswer Read(SocketClient client, JsonObject data)
    {
        if (data.Text("room_type") == "global")
        {
            servers[client] = data.Text("country_code");
            if (store.Run(() => Find(client.PlayerId, data)) is { } shared)
                Liven(shared, client.PlayerId);
        }

        return store.Run(() =>
        {
            if (Find(client.PlayerId, data) is not { } room)
                return SocketAnswer.Ok(new JsonArray());
            var page = store.Of<ChatLog>(room.Id).Lines.AsEnumerable().Reverse().Page(data.Number("page_index"), PageSize).Reverse();
            return SocketAnswer.Ok(new JsonArray([.. page.Select(line => (JsonNode)Describe(room, line).ToJsonString())]));
        });
    }

    private SocketAnswer Write(SocketClient client, JsonObject data)
    {
        if (!voices.Take(options.AddressOf(client.Context), Math.Max(data.ToJsonString().Length, ShortestLine)))
            return SocketAnswer.Refuse("rate_limit_reached");
        var text = (data["data"] as JsonObject ?? []).Text("msg").Trim();
        var room = store.Run(() => Find(client.PlayerId, data));
        var request = data.Text("req_id");
        if (room is null)
            return SocketAnswer.Refuse(data.Text("room_type") switch { "global" => "BANNED_FROM_GLOBAL_CHAT", "clan" => "PLAYER_NOT_IN_CLAN", _ => "ONLY_FRIENDS_CHAT" });
        if (text.Length is 0 or > 500 || request.Length > 64)
            return SocketAnswer.Refuse("CHARACTER_LIMIT");
        if (store.Run(() => store.Of<ChatLog>(room.Id).Has(client.PlayerId, request)))
        {
            // the answer to the first try got lost
            return SocketAnswer.Done;
        }

        if (room.Members is null && !MayShout(client.PlayerId, room, text))
            return SocketAnswer.Refuse("BANNED_FROM_GLOBAL_CHAT");
        if (!Say(room, client.PlayerId, text, request))
            return SocketAnswer.Done;
        store.Run(() => NoteDeed(players.Get(client.PlayerId)!, room));
        if (Hearer(room, client.PlayerId, text) is var (villager, isMeant))
            options.Follow(Answer(room, villager, text, client.PlayerId, isMeant));
        return SocketAnswer.Done;
    }

    public void Forget(Player player)
    {
        foreach (var room in store.All<ChatLog>().Where(log => log.Lines.Exists(line => line.Sender == player.Id)).Select(static log => log.Id).ToList())
            store.Of<ChatLog>(room).Lines.RemoveAll(line => line.Sender == player.Id);
    }

    /// <summary>A friend from the village says thanks, as long as he isn't showered with presents.</summary>
    public void Given(string giver, string receiver)
    {
        if (villagers.Find(receiver) is null)
            return;
        var room = store.Run(() => Find(giver, new JsonObject { ["room_type"] = "friend", ["receiver"] = receiver }));
        if (room is not null && thanked.TryAdd(room.Id, true))
            options.Follow(Thank(room, receiver, giver));
    }

    private async Task Thank(Room room, string villager, string giver)
    {
        await options.Pause(3, 8);
        thanked.TryRemove(room.Id, out _);
        Come(villager, giver);
        if (matches.Village.Say(villager, room.Server, "ThanksForGift", Recent(room)) is { } line)
            Say(room, villager, line, "");
    }

    private string[] Recent(Room room) => store.Run(() => store.Of<ChatLog>(room.Id).Lines.TakeLast(LongMemory).Select(static line => line.Text).ToArray());

    /// <summary>On a whole server, people have to be brief and patient.</summary>
    private bool MayShout(string playerId, Room room, string text) => store.Run(() =>
        text.Length < rules["globalChatLimit"]!.GetValue<int>()
        && !store.Of<ChatLog>(room.Id).Lines.Exists(line =>
            line.Sender == playerId && line.Time > calendar.Now.AddSeconds(-rules["limitGlobalChatTime"]!.GetValue<int>())));

    private void NoteDeed(Player player, Room room)
    {
        if (room.Kind == "clan")
            deeds.Note(player, "ChatInClan");
        else if (room.Kind == "friend" && couples.Find(player.CoupleId) is { } couple && room.Members!.Contains(couple.PartnerOf(player.Id)))
            couples.Note(player, "ChatWithPartner");
    }

    /// <summary>Whoever is meant always finds something to say, and the others only when they understand it.</summary>
    private async Task Answer(Room room, string villager, string to, string speaker, bool isMeant)
    {
        await options.Pause(2, 7);
        if (room.Kind == "friend")
            Come(villager, speaker);
        if (matches.Village.Say(villager, room.Server, isMeant ? "ChatsBack" : "", Recent(room), to) is { } line)
            Say(room, villager, line, "");
    }

    /// <summary>A villager who is called by a friend comes into the game. Nobody has told the friend when he came by himself.</summary>
    private void Come(string villager, string friend)
    {
        Send(friend, "update_player_on_off", new JsonObject { ["player_id"] = villager, ["is_online"] = true });
        neighbours.Call(villager);
    }

    /// <summary>Tells a line to the room; false when it was told already.</summary>
    private bool Say(Room room, string sender, string text, string requestId)
    {
        var message = store.Run(() =>
        {
            var log = store.Of<ChatLog>(room.Id);
            if (log.Has(sender, requestId))
            {
                // both tries came at the same moment, over the old connection and the new one
                return null;
            }

            // no two lines of a room have the same time, so that everybody sees them in one order
            var time = DateTimeOffset.FromUnixTimeMilliseconds(Math.Max(
                calendar.Now.ToUnixTimeMilliseconds(),
                (log.Lines.LastOrDefault()?.Time.ToUnixTimeMilliseconds() ?? 0) + 1));
            var line = new ChatLine(Guid.NewGuid().ToString("N"), time, sender, text, requestId);
            log.Lines.Add(line);
            log.Lines.RemoveRange(0, Math.Max(0, log.Lines.Count - ChatLog.MostLines));
            return Describe(room, line);
        });
        if (message is null)
            return false;
        foreach (var client in Clients.Where(client => Hears(client, room)))
            client.Send($"new_{room.Kind}_chat", message);
        return true;
    }

    private bool Hears(SocketClient client, Room room) => room.Kind switch
    {
        "friend" or "clan" => room.Members!.Contains(client.PlayerId),
        _ => servers.GetValueOrDefault(client) == room.Server,
    };

    private JsonObject Describe(Room room, ChatLine line)
    {
        var card = desk.Find(line.Sender);
        return new JsonObject
        {
            ["_id"] = line.Id,
            ["iat"] = line.Time.UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fff'Z'", CultureInfo.InvariantCulture),
            ["sender"] = new JsonObject
            {
                ["uid"] = line.Sender,
                ["displayName"] = card?.DisplayName ?? "",
                ["avatar"] = card is null ? new JsonObject() : JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(card)),
                ["clan_role"] = players.Get(line.Sender) is { } sender ? clans.Of(sender)?.Members.GetValueOrDefault(sender.Id)?.Role ?? "" : "",
            },
            ["receiver_id"] = room.Kind == "friend" ? room.Members!.First(id => id != line.Sender) : "",
            ["data"] = new JsonObject { ["msg"] = line.Text },
            ["req_id"] = line.RequestId,
        };
    }
}
