using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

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
internal sealed partial class ChatNamespace : SocketNamespace, IGiftWatcher
{
    private const int PageSize = 30;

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

    public ChatNamespace(Store store, Players players, IPlayers desk, Friends friends, Clans clans, Couples couples, Deeds deeds, Calendar calendar, Regulars villagers, Villagers neighbours, MatchService matches, GameData data, ServiceOptions options)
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

    /// <summary>The newest line of each friend who has written while the player was away, so that the game can mark it. What the clan has said counts only when it was kept away by a break.</summary>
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
            "friend" when friends.AreFriends(playerId, other) => new Room($"friend/{string.Join('/', new[] { playerId, other }.Order(StringComparer.Ordinal))}", kind, player.Server, [playerId, other]),
            "clan" when clans.Of(player) is { } clan => new Room("clan/" + clan.Id, kind, player.Server, [.. clan.Members.Keys]),
            "global" when rules["dictLimitGlobalChatLevel"]![server] is { } level && players.LevelOf(player) >= level.GetValue<int>() => new Room("global/" + server, kind, server, null),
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
        var audience = (room.Members ?? [.. villagers.Cards.Select(card => card.PlayerId)]).Where(id => id != client.PlayerId && villagers.Find(id) is not null && (room.Kind == "friend" || IsHere(id))).ToList();

        // whoever talks about his last match hears from somebody who was there
        if (room.Kind != "friend" && Conversation.OfPastMatch().IsMatch(text) && matches.Ear.Understand(text, [], -1).IsAboutMatch && audience.Intersect(matches.Shared.LastWith(client.PlayerId)).ToList() is { Count: > 0 } witnesses)
            audience = witnesses;
        if (room.Kind != "friend" && Hearer(room, client.PlayerId, text) is var (hearer, said))
            options.Follow(Answer(room, hearer, said, client.PlayerId));
        else if (audience.Count > 0 && (room.Members is not null || IsFirstLine(client.PlayerId, room) || Random.Shared.Next(3) > 0))
            options.Follow(Answer(room, villagers.Get(audience[Random.Shared.Next(audience.Count)])!, text, client.PlayerId));
        return SocketAnswer.Done;
    }

    /// <summary>A friend from the village says thanks, as long as he isn't showered with presents.</summary>
    public void Given(string giver, string receiver)
    {
        if (villagers.Find(receiver) is null)
            return;
        var room = store.Run(() => Find(giver, new JsonObject { ["room_type"] = "friend", ["receiver"] = receiver }));
        if (room is not null && thanked.TryAdd(room.Id, true))
            options.Follow(Thank(room, villagers.Get(receiver)!, giver));
    }

    private async Task Thank(Room room, Regular villager, string giver)
    {
        await options.Pause(3, 8);
        thanked.TryRemove(room.Id, out _);
        Come(villager.Card.PlayerId, giver);
        var (lines, language) = store.Run(() => (store.Of<ChatLog>(room.Id).Lines.TakeLast(LongMemory).Select(static line => line.Text).ToHashSet(), store.Of<ChatLog>(room.Id).Lines.FindLast(line => line.Sender == giver)?.Text ?? ""));
        string[] words = [.. matches.PhrasesFor(room.Server, language).For(Occasion.ThanksForGift, villager)];
        string[] fresh = [.. words.Where(line => !lines.Contains(line))];
        if (fresh.Length > 0)
            Say(room, villager.Card.PlayerId, fresh[Random.Shared.Next(fresh.Length)], "");
    }

    /// <summary>Whoever says hello for the first time isn't left standing there.</summary>
    private bool IsFirstLine(string playerId, Room room) => store.Run(() => store.Of<ChatLog>(room.Id).Lines.Count(line => line.Sender == playerId) == 1);

    /// <summary>On a whole server, people have to be brief and patient.</summary>
    private bool MayShout(string playerId, Room room, string text) => store.Run(() =>
        text.Length < rules["globalChatLimit"]!.GetValue<int>()
        && !store.Of<ChatLog>(room.Id).Lines.Exists(line => line.Sender == playerId && line.Time > calendar.Now.AddSeconds(-rules["limitGlobalChatTime"]!.GetValue<int>())));

    private void NoteDeed(Player player, Room room)
    {
        if (room.Kind == "clan")
            deeds.Note(player, "ChatInClan");
        else if (room.Kind == "friend" && couples.Find(player.CoupleId) is { } couple && room.Members!.Contains(couple.PartnerOf(player.Id)))
            couples.Note(player, "ChatWithPartner");
    }

    private async Task Answer(Room room, Regular villager, string to, string speaker)
    {
        await options.Pause(2, 7);
        var friend = room.Kind == "friend" ? room.Members!.First(id => id != villager.Card.PlayerId) : null;
        if (friend is not null)
            Come(villager.Card.PlayerId, friend);
        var recent = store.Run(() => store.Of<ChatLog>(room.Id).Lines.TakeLast(LongMemory).ToArray());
        string[] told = [.. recent.Where(line => line.Sender == villager.Card.PlayerId).TakeLast(ShortMemory).Select(static line => line.Text)];
        string[] asked = [.. recent.Where(line => line.Sender == speaker).Select(static line => line.Text)];

        // "pleeease!" asks for the same again
        if (Pleads().IsMatch(to) && asked is [.., var plea, _])
            to = plea;
        var words = matches.PhrasesFor(room.Server, to, asked);

        // "I'm fine, and you?" is sent in two lines, mostly
        var said = matches.Ear.AsksAgain(to, []) ? new Remark(Topic.Asks) { Question = Question.Health } : Hear(matches.Ear, to, words, told, asked is [.., var before, _] ? before : "");

        // "did you like the ship?", which he has sent himself
        if (said.Topic == Topic.Asks && LikesGift().IsMatch(to) && HasGiven(speaker, villager.Card.PlayerId))
            said = new Remark(Topic.Asks) { Question = Question.Gift };
        var sequel = GoOn(said, to, words, told);
        if (sequel is null && said.Question is not (Question.More or Question.Play) && said.Topic != Topic.Leaves && matches.Recall(speaker, villager.Card.PlayerId, to) is { } memory)
        {
            Say(room, villager.Card.PlayerId, memory, "");
            return;
        }

        var isFavourite = said.Question == Question.Favourite;
        var neighbour = isFavourite ? Favourite(villager, room) : Neighbour(villager, to, said.Topic is Topic.Praises or Topic.Insults);
        var isAtHome = room.Kind == "clan";
        var (clan, members, news) = said.Question == Question.Clan || (isAtHome && OfClanLife().IsMatch(to)) ? TellOfClan(villager, speaker, to, isAtHome) : default;
        var (partner, vow) = friend is not null && neighbour is null && (OfRing().IsMatch(to) || OfLove().IsMatch(to)) ? AnswerSuitor(villager.Card.PlayerId, speaker, to, isNews: said.Topic == Topic.Boasts || said.Question == Question.Fun) : default;
        var occasion = vow is { } answer ? answer : clan is not null ? news : neighbour is not null ? (isFavourite ? Occasion.NamesFavourite : Occasion.SpeaksOfNeighbour)
            : MissedGift(villager.Card.PlayerId, speaker, said, to) ?? AnswerTo(said, to, friend is not null, matches.Ear.IsNoise(to));
        var line = sequel ?? words.Fresh(occasion, villager, [.. recent.Select(static earlier => earlier.Text)]);
        Say(room, villager.Card.PlayerId, words.Fill(line, partner ?? clan ?? neighbour ?? "", said.Role, number: members, second: said.Mentions, asked: said.Words), "");
    }

    /// <summary>What a villager says who is thanked for a gift that he has never sent, or asked about one that has never come; null when there was one.</summary>
    private Occasion? MissedGift(string villager, string person, Remark said, string text) =>
        said.Question == Question.GiftReason || (said.Topic == Topic.Thanks && OfGift().IsMatch(text)) ? (HasGiven(villager, person) ? null : Occasion.NeverGave)
        : said.Question == Question.Gift && !HasGiven(person, villager) ? Occasion.MissesGift
        : null;

    /// <summary>Whether somebody may have sent another one a gift: nobody knows who the secret givers were.</summary>
    private bool HasGiven(string giver, string receiver) => store.Run(() =>
        new[] { receiver, players.Get(receiver)?.CoupleId ?? "" }.Any(shelf => store.Look<GiftShelf>(shelf).Gifts.Values.Any(givers => givers.ContainsKey(giver) || givers.ContainsKey("")))
        || store.Look<Mailbox>(receiver).Letters.Exists(letter => letter.SenderId == giver));

    /// <summary>What a villager says to a friend who asks for his hand, or why he has declined it, and the name of his partner when that is another one.</summary>
    private (string? Partner, Occasion? Answer) AnswerSuitor(string villager, string suitor, string line, bool isNews) => store.Run<(string?, Occasion?)>(() =>
        couples.Find(players.Get(villager)!.CoupleId)?.PartnerOf(villager) is { } partner && (partner == suitor || OfRing().IsMatch(line))
            ? partner != suitor ? (Conversation.Plain(players.Get(partner)!.DisplayName), Occasion.IsTaken) : (null, OfLove().IsMatch(line) ? Occasion.LovesPartner : Occasion.TellsPartner)

            // "I'm so happy!" says nothing of a ring, and "I'm married now!" asks for none
            : isNews || !OfRing().IsMatch(line) ? default((string?, Occasion?))
            : (null, store.Look<Mailbox>(suitor).Letters.Exists(letter => letter.SenderId == villager && letter.Message == Couples.Declined) ? Occasion.TakesTime : Occasion.AwaitsRing));

    [GeneratedRegex(@"\b(?:marry|married|wedding|engaged|propos(?:e|ed|al)(?: to (?:me|you))?\W*$|my proposal|(?:my|the|a|that|your) ring\b|be (?:an? |my )?couple|we(?:'?re| are)? (?:an? |now )*couple|be my (?:wife|husband|girlfriend|boyfriend|valentine)|(?:turn(?:ed)? me down|reject(?:ed)? me|declined? me|say no to me))|cầu hôn|\bcưới\b|\bnhẫn\b|làm (?:vợ|chồng|người yêu) (?:mình|tui|tôi|nha|nhé)|thành (?:một )?(?:đôi|cặp)|แต่งงาน|แหวน|เป็นแฟนกัน|เป็นคู่กัน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfRing();

    /// <summary>What one says to somebody with whom one is happy.</summary>
    [GeneratedRegex(@"\bare (?:you|u) (?:also )?happy\b|\bi(?:'?m| am) (?:(?:so|very|really|also) )*happy\b|\b(?:i|you|u) (?:(?:really|also|still) )?love (?:me|you|u)\b|\bmy (?:dear|darling|love|sweetheart)\b|\b(?:you|u) make me (?:(?:so|very) )*happy\b|\b(?:you(?:'ve)?|u) said yes\b|\bsaying yes\b|\bhappy anniversary\b|\bhoneymoon\b|(?:bạn|em|anh) (?:có )?(?:vui|hạnh phúc) không|\b(?:mình|em|anh) (?:vui|hạnh phúc) quá|\byêu (?:bạn|em|anh)\b|มีความสุข|รักเธอ|ที่รัก", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfLove();

    [GeneratedRegex(@"\b(?:join|come (?:in)?to|enter|be in|move to|switch to) (?:my|our|this|the) (?:\w+ )?clan\b|\bleave (?:your|ur) clan\b|\b(?:vào|qua|gia nhập) (?:hội|clan|bang) (?:của )?(?:mình|tui|tôi|này)|(?:เข้า|มาอยู่|ย้ายมา)(?:ใน)?แคลน(?:ของ)?(?:เรา|ฉัน|ผม)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex InvitesToClan();

    /// <summary>What a villager tells of his clan: its name, or when <paramref name="asker"/> is in it, too, who leads it, or how many they are. Nothing when he is in none.</summary>
    private (string? Name, int Members, Occasion Occasion) TellOfClan(Regular villager, string asker, string question, bool isAtHome) => store.Run(() =>
        clans.Of(players.Get(villager.Card.PlayerId)!) is not { } clan ? default
        : !clan.Members.ContainsKey(asker) || !(isAtHome || OfOurClan().IsMatch(question)) ? (clan.Name, clan.Members.Count, InvitesToClan().IsMatch(question) ? Occasion.KeepsClan : Occasion.TellsClan)
        : OfName().IsMatch(question) ? (clan.Name, clan.Members.Count, Occasion.TellsClan)
        : OfQuests().IsMatch(question) ? (clan.Name, clan.Members.Count, Occasion.RefersToClanQuests)
        : OfLeader().IsMatch(question) && desk.Find(clan.Members.First(static member => member.Value.Role == Clans.Leader).Key) is { } leader ? (leader.DisplayName, clan.Members.Count, leader.PlayerId == villager.Card.PlayerId ? Occasion.Leads : leader.PlayerId == asker ? Occasion.NamesAskerLeader : Occasion.NamesLeader)
        : (clan.Name, clan.Members.Count, Occasion.TellsOurClan));

    [GeneratedRegex(@"\b(?:our|this|the|my) clan\b(?!(?:'?s)? name)|\bwe\b|(?:hội|clan) (?:của )?(?:mình|này|ta)|hội trưởng|hoi truong|(?:chủ|chu|trưởng|truong|đứng đầu|dung dau) (?:clan|hội|hoi|bang)|\bclan quests?\b|(?:nhiệm vụ|nhiem vu) (?:clan|hội|hoi|bang)|(?:เควส|ภารกิจ)แคลน|แคลน(?:ของ)?เรา|แคลนนี้|หัวหน้าแคลน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfOurClan();

    [GeneratedRegex(@"\b(?:leads?|leader|leading|boss|runs?|in charge|founded|founder|made|mayor|owns?|owner)\b|hội trưởng|hoi truong|trưởng|truong|chủ|\bchu\b|đứng đầu|dung dau|dẫn dắt|lập hội|หัวหน้า|นำ|ตั้ง|คุม", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfLeader();

    [GeneratedRegex(@"\b(?:called|name)\b|\btên\b|\bten\b|ชื่อ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfName();

    /// <summary>What is asked about the clan in its own chat, where nobody has to name it.</summary>
    [GeneratedRegex(@"\bwho\b.*\b(?:leader|boss|in charge|leads|founder|founded|promotes?)\b|\bhow many\b.*\b(?:members|people|players|of us|are we)\b|\b(?:clan )?quests?\b.*\?|\b(?:which|what|how many) (?:clan )?quests?\b|\bhelp (?:the|our|this) clan\b|\b(?:have|need) to do (?:here|in (?:the|our|this) clan)\b|phải làm gì|ต้องทำอะไร|\bai\b.*(?:trưởng|đứng đầu)|bao nhiêu (?:người|thành viên)|\b(?:hội|clan|bang) (?:mình |này |ta )?(?:tên|đứng thứ)|ใคร.*หัวหน้า|กี่คน|แคลนเราชื่อ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfClanLife();

    [GeneratedRegex(@"\b(?:gifts?|presents?|flowers?|roses?|daisy|lollipop|teddy|perfume)\b|\bquà\b|\bhoa\b|bông hồng|gấu bông|nước hoa|ของขวัญ|ดอกไม้|กุหลาบ|ตุ๊กตา|น้ำหอม", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfGift();

    [GeneratedRegex(@"\b(?:(?:did|do|does|have) (?:you|u|your \w+) (?:\w+ )?(?:like|love|enjoy|get|got|use|wear|have|open|opened|received?|tried|try)|happy with)\b.*\b(?:rose|ring|crown|balloon|ship|boat|star|jar|carriage|pumpkin|castle|daisy|lollipop|cake|teddy|bear|perfume|lantern|music box|kitten|(?:my|the|that|this) (?:\w+ )?(?:gift|present|surprise|box|chest|parcel|package))\b|\b(?:thích|mở|nhận)\b.*(?:quà|hộp|rương|hoa|nhẫn|vương miện|khinh khí cầu|thuyền|ngôi sao|xe bí ngô|lâu đài|kẹo|bánh|gấu|nước hoa|đèn|hộp nhạc|mèo)|(?:ชอบ|เปิด|ได้รับ).*(?:ของขวัญ|กล่อง|กุหลาบ|แหวน|มงกุฎ|บอลลูน|เรือ|ดาว|รถม้า|ปราสาท|เดซี่|อมยิ้ม|เค้ก|หมี|น้ำหอม|โคม|กล่องดนตรี|แมว)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex LikesGift();

    [GeneratedRegex(@"\bhelp (?:the|our|this) clan\b|\b(?:have|need) to do (?:here|in (?:the|our|this) clan)\b|phải làm gì|ต้องทำอะไร|\bquests?\b|\bmissions?\b|\btasks?\b|nhiệm vụ|nhiem vu|เควส|ภารกิจ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    internal static partial Regex OfQuests();

    /// <summary>
    /// What a line means between matches: in "we won! I was the Witch" the victory counts, and nobody doubts the card, and
    /// "that was fun! I must go now" is a goodbye. Whoever has just <paramref name="told">told</paramref> of his soup is asked about it by "what soup?",
    /// and after "I sent you a gift" as the line <paramref name="before"/>, "did it arrive?" asks about that.
    /// </summary>
    internal static Remark Hear(Ear ear, string line, Phrasebook words, IEnumerable<string> told, string before = "")
    {
        if (before.Length > 0 && AsksOn().IsMatch(line) && ear.Understand(before, [], -1, language: words.Language) is { Question: Question.Gift or Question.Play or Question.Clan or Question.Request } subject)
            return subject.Question == Question.Clan ? new Remark(Topic.Asks) { Question = Question.Clans } : subject;

        // "shall we play a round later?" "When?"
        if (told.LastOrDefault() is { } proposal && AsksOn().IsMatch(line) && ear.Understand(proposal, [], -1, language: words.Language) is { Question: Question.Play } plan)
            return plan;

        // "Honey buns!" "Can I have one?"
        if (WantsSome().IsMatch(line) && told.LastOrDefault() is { } dish && words.SequelTo(dish) is { } offer && !told.Contains(offer))
            return new Remark(Topic.Asks) { Question = Question.More };

        if (WantsTime().IsMatch(line))
            return new Remark(Topic.Leaves) { Answer = Occasion.HasTime };
        var said = ear.Understand(line, [], -1, language: words.Language);

        // "hello! How is your soup?" wants to hear about the soup
        if (said.Topic == Topic.Greets && Greeting().Match(line) is { Success: true } greeting && line[greeting.Length..] is var rest && rest.Contains('?'))
            return Hear(ear, rest, words, told);

        // "Nell bit me! Do you want to play with me?" waits for a yes
        if (said.Question != Question.Play && Wording.Sentence().Split(line) is [_, .., var last] && last.Contains('?') && ear.Understand(last, [], -1, language: words.Language) is { Question: Question.Play } invitation)
            return invitation;

        // whoever has lost a goat in a blue scarf hears gladly where somebody saw it
        if (said is { Topic: Topic.SmallTalk, Also: [] } && told.Any(earlier => words.SequelTo(earlier) is { } sequel && !told.Contains(sequel) && words.Remarkable(line).Intersect(words.Remarkable(earlier)).Count() > 1))
            return new Remark(Topic.Asks) { Question = Question.More };

        // and whoever has asked who took his lantern, where one lies
        if (!line.Contains('?') && !SoundsLikeQuestion().IsMatch(line) && SawThing().IsMatch(line) && told.Any(earlier => Misses().IsMatch(earlier) && words.Remarkable(line, between: true).Intersect(words.Remarkable(earlier, between: true)).Any()))
            return new Remark(Topic.Asks) { Question = Question.Belongings, Answer = Occasion.GetsBack };

        // whoever has wanted to have a card explained gets it at last
        if (told.Any(earlier => WantsToKnow().IsMatch(earlier) && words.SequelTo(earlier) is { } reply && !told.Contains(reply) && words.Remarkable(line, between: true).Intersect(words.Remarkable(earlier, between: true)).Any()))
            return new Remark(Topic.Asks) { Question = Question.More };

        // "let's try the Bodyguard... who joins us?" invites to a match
        if (said.Topic == Topic.Asks && Invites().IsMatch(line))
            return new Remark(Topic.Asks) { Question = Question.Play };

        // a shovel has nothing to do with the last match
        if (said.Topic == Topic.Asks && OfThings().IsMatch(line))
            return new Remark(Topic.Asks) { Question = Question.More };
        if (said is { Topic: Topic.Asks, Question: not Question.Belongings } && ((said with { Also = [] }).IsIdle || said is { Question: Question.Name } or { Question: Question.Suspect or Question.Opinion, Seat: < 0 }) && words.Remarkable(line, between: true).Intersect(told.SelectMany(earlier => words.Remarkable(earlier, between: true))).Any())
            return new Remark(Topic.Asks) { Question = Question.More };

        // "I've fed the hens." "Do they have names?"
        if (said is { Topic: Topic.Asks, Question: Question.None, IsPersonal: false } && OfThem().IsMatch(line) && told.LastOrDefault() is { } latest && words.SequelTo(latest) is { } untold && !told.Contains(untold))
            return new Remark(Topic.Asks) { Question = Question.More };

        // "what does the Witch do?", "and the Fool?"
        if (((said.Topic == Topic.Claims && line.TrimEnd().EndsWith('?')) || said is { Question: Question.WhoHasRole or Question.Dealt, Role: not RoleCode.Unknown }) && ear.GoesOn(line))
            return new Remark(Topic.Asks, Role: said.Role) { Question = Question.Meaning, Words = line };

        // Thai has blanks between thoughts
        Remark[] thoughts = [.. line.Split(['!', '.', ',', .. line.Any(ThaiWords.IsThai) ? " " : ""], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(part => ear.Understand(part, [], -1, language: words.Language))];
        return thoughts is [_, .., { Topic: Topic.Leaves } goodbye] && !line.Contains('?') ? goodbye
            : said.Topic is Topic.Claims or Topic.Greets or Topic.SmallTalk ? thoughts.FirstOrDefault(static thought => thought.Topic is Topic.Boasts or Topic.Moans, said)
            : said;
    }

    /// <summary>How a villager goes on with what he has <paramref name="told"/> when somebody takes it up: "she still brings cookies", "what cookies?", or "what's the best role for a beginner?", "try the Bodyguard!"; null when that was all.</summary>
    internal static string? GoOn(Remark said, string line, Phrasebook words, IReadOnlyList<string> told) =>
        said.Question == Question.More || (said.Question == Question.Meant && told.LastOrDefault() is { } latest && words.SequelTo(latest) is not null) || (told.LastOrDefault() is { } question && Conversation.AsksAround().IsMatch(question) && ((said.Topic == Topic.SmallTalk && line.Length <= Conversation.ShortAnswer) || (said.Topic is not (Topic.Asks or Topic.Leaves) && (SoundsLikeAnswer().IsMatch(line) || (said.Topic == Topic.SmallTalk && OfRoles().IsMatch(question) && words.NamesRole(line)))))) ? WhichOf(told, line, words).Select(words.SequelTo).LastOrDefault(sequel => sequel is not null && !told.Contains(sequel)) : null;

    /// <summary>Which of his tales somebody means: "what does your cat see?" is about the cat, whatever he has told since.</summary>
    private static IEnumerable<string> WhichOf(IReadOnlyList<string> told, string line, Phrasebook words) =>
        told.Where(earlier => words.Remarkable(earlier, between: true).Intersect(words.Remarkable(line, between: true)).Any()).ToArray() is { Length: > 0 } meant ? meant : told;

    /// <summary>How villagers answer between matches. A mere "ok" ends a subject, and they begin another one.</summary>
    internal static Occasion AnswerTo(Remark said, string line, bool isFriend, bool isNoise) =>
        line.Length == 0 ? Occasion.Greets
        : isNoise && said.Topic == Topic.SmallTalk ? Occasion.Chats
        : isFriend && said.Question == Question.Play ? Occasion.ChatsPlay
        : said.Question == Question.Clans && AsksUse().IsMatch(line) ? Occasion.PraisesClans
        : OfModes().IsMatch(line) ? Occasion.TellsModes
        : said.Topic is Topic.Praises or Topic.Greets && Welcomes().IsMatch(line) ? Occasion.IsWelcomed

        // "I'm new here" asks for no rules
        : said is { Question: Question.Help, IsAboutAsker: true } && !line.Contains('?') && IsNew().IsMatch(line) ? Occasion.CheersNewcomer

        // "do you think he likes me?" wants more than "tell me more"
        : said.Question == Question.Agreement && (line.Contains('?') || SoundsLikeQuestion().IsMatch(line)) ? Occasion.HasNoAnswer
        : said.Question is Question.Guilt or Question.OwnRole && Conversation.OfEarlierMatch().IsMatch(line) ? Occasion.ForgetsMatch
        : (isFriend || said.Question is Question.Home or Question.Riches or Question.OwnRole or Question.Seen or Question.Why or Question.Buttons ? said.FriendlyAnswer : said.PoliteAnswer) is var answer && answer == Occasion.Replies ? (line.Contains('?') ? Occasion.ChatsPuzzled : Occasion.ChatsBack)
        : answer is Occasion.HasNoAnswer or Occasion.AnswersName or Occasion.TrustsAsker && said is { Topic: Topic.Asks, IsAboutMatch: true } && Conversation.OfPastMatch().IsMatch(line) ? Occasion.ForgetsMatch
        : answer == Occasion.HasNoAnswer && said.Question == Question.None && !SoundsLikeQuestion().IsMatch(line) ? (line.Contains('?') ? Occasion.ChatsPuzzled : Occasion.ChatsBack)
        : answer;

    [GeneratedRegex(@"\bfor (?:having|accepting|taking|welcoming|adding|letting) me\b|\bi(?:'?m| am) (?:\w+ )?new\b(?!.*\b(?:how|what|help|explain|tell me)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsNew();

    [GeneratedRegex(@"^\W*(?:(?:hi|hello|hey)\W+)*(?:a )?(?:(?:very|warm|big) )*welcome\b(?! back)|\bchào mừng\b|ยินดีต้อนรับ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Welcomes();

    [GeneratedRegex(@"\bfor\W*$|\b(?:good for|use of|point of|why (?:should|would|do|does)|benefits?|advantages?|what do (?:i|you|we) get)\b|\b(?:để làm gì|có lợi gì|có gì vui)\b|มีไว้ทำ|ดียังไง|มีประโยชน์", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksUse();

    [GeneratedRegex(@"\bhow many (?:players?|people) (?:are (?:there )?|play |does it take )?(?:in|per|for) (?:an?|one|each|the) (?:\w+ )?(?:match|game|round|campfire|village)\b|\bwhat(?:'?s| is) (?:the )?(?:campfire|classic(?: village)?)(?: mode| match)?\W*\?|\bdifference between\b.*\b(?:campfire|classic|modes?)\b|\b(?:một|1) (?:ván|trận) (?:có )?(?:mấy|bao nhiêu) người\b|(?:ตา|รอบ|แมตช์)(?:นึง|หนึ่ง|ละ)?(?:มี|เล่น)?กี่คน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfModes();

    /// <summary>Asks for a piece of what the other one has just spoken of.</summary>
    [GeneratedRegex(@"^\W*(?:(?:oh|yes|mm+|wow|ok|yummy)\W+)*(?:(?:can|could|may) i (?:(?:please|also) )?(?:have|get|try|taste|buy) (?:one|some|a (?:piece|bite))|i(?:'?d| would)? (?:want|like|love|need|take|buy) (?:one|some)|(?:please )?(?:save|keep) (?:me )?(?:one|some|a piece)|do (?:you|u) (?:still )?have (?:any|some|one)(?: left)?|(?:is|are) there any left)(?: (?:for me|please|too|left|as well))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WantsSome();

    /// <summary>"one moment please, I'm inviting a friend"</summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|oh|sorry|hey|yes|please|guys|and|just|wait|hold on)\W+)*(?:(?:(?:give me|wait|need|i need|in) )?(?:just )?(?:an?|one|1|two|2|five|5) (?:(?:more|short|little) )?(?:moment|minutes?|mins?|sec(?:ond)?s?)|wait(?: for me)?|hold on)\b(?!.*(?:\?|\bago\b))|^\W*(?:đợi|chờ) (?:mình|tui|tôi|chút|xíu|tí)|^\W*(?:แป๊บ|รอแป๊บ|รอเดี๋ยว|เดี๋ยวนะ|รอก่อน)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WantsTime();

    /// <summary>What only makes sense after something else was said: "did it arrive?", "can I join?", "great! Now?"</summary>
    [GeneratedRegex(@"^\W*(?:(?:great|good|ok|okay|cool|nice|and|so|fine|thanks|yes|oh|but|well)\W+)*(?:(?:did|has|is) (?:it|that|she|he) (?:\w+ )?(?:arrived?|come|came|there|fit|here|work(?:ed)?)|now|right now|when|where|today|tomorrow|tonight|at what time|what time|(?:can|may|could) i (?:join|come|come in|come along|enter)(?: you| too| it| in)?)(?: (?:already|yet|then|too|ok))*\W*\?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksOn();

    /// <summary>What somebody says who misses something.</summary>
    [GeneratedRegex(@"\b(?:who (?:took|has)|(?:has )?anybody seen|lost|missing|where(?:'s| is)) my\b|\bai (?:lấy|thấy|cầm)\b.*\bmình\b|ใคร(?:เอา|เห็น|หยิบ).*เรา", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Misses();

    [GeneratedRegex(@"\bexplain\b.*\bto me\b|\bgiải thích\b.*\b(?:mình|cho)\b|อธิบาย.*(?:ให้|เรา)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WantsToKnow();

    /// <summary>"I saw a lantern by the well", "there's a boot in my garden"</summary>
    [GeneratedRegex(@"\b(?:saw|seen|found|spotted|there(?:'?s| is| was)|l(?:ies|ying|ay)|stands?|hangs?|(?:is|was|it'?s) (?:in|on|under|next|behind|at|by|near|beside)|i(?:'ve| have) (?:got )?(?:your|ur|it)|here(?:'?s| is))\b|\b(?:thấy|tìm được|nhặt được|nằm|ở (?:trên|dưới|trong|cạnh|gần|sau|ngoài|nhà))\b|เห็น|เจอ|วางอยู่|อยู่(?:ที่|ใต้|บน|ข้าง|ใน|หลัง)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SawThing();

    [GeneratedRegex(@"\b(?:did|do|are|were|will) (?:you|u) (?:do|doing) with (?!.*\b(?:votes?|potions?|poison|powers?|abilit\w+|bullets?|shots?|cards?|roles?|me|him|her|them)\b)|\blàm gì với (?!.*(?:phiếu|thuốc|bình|quyền|đạn|lá|vai|mình|tôi|nó))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfThings();

    [GeneratedRegex(@"\b(?:who(?:'?s| is| wants| will| would| else)?|any(?:one|body)|some(?:one|body))(?: (?:else|all|here|also|wants?|likes?|would|to|like|care|up|in|for|is))* (?:join(?:s|ing)?|com(?:es?|ing) (?:along|with)|play(?:s|ing)? (?:with|along)|with)(?: (?:me|us|in|along|too))*\W*$|\bwho(?:'?s| is) in\W*$|\bai (?:vào|chơi|tham gia)(?: chung| cùng| với)?(?: mình| tụi mình)?(?: không| nào| nè)?\W*$|ใคร(?:จะ)?(?:มา|เล่น|ร่วม|เข้า)(?:ด้วย|กับเรา|กัน)(?:บ้าง|ไหม|มั้ย)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Invites();

    [GeneratedRegex(@"^\W*(?:(?:oh|but|come on|aw+|pretty)\W+)*(?:ple+a+s+e+|pls+|plz+|come on|i beg you|(?:just|only) (?:one|1|a few|a little|a bit))\W*$|^\W*(?:đi mà|năn nỉ(?: mà| đó)?|làm ơn(?: đi)?)\W*$|^\W*(?:น้า+|นะ(?:นะ|ๆ)+|ขอร้อง(?:ล่ะ|นะ)?)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Pleads();

    [GeneratedRegex(@"\b(?:they|them|their|it|its|that one)\b|\b(?:nó|chúng|tụi nó)\b|มัน|พวกนั้น", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfThem();

    [GeneratedRegex(@"^[^?!.,]{2,20}[!.,]+\s*(?=\S)", RegexOptions.CultureInvariant)]
    private static partial Regex Greeting();

    [GeneratedRegex(@"^\s*(?:(?:who|what|when|where|why|how|which)(?:'?s|'?re)?|do|does|did|are|is|can|could|will|would|have|has|should|was|were)\b|\b(?:ai|gì|sao|đâu|nào|mấy|nhiêu|không|chưa|hả)\W*$|^(?:ai|sao|khi nào|bao giờ) |ใคร|อะไร|ไหน|ยังไง|ทำไม|ไหม|มั้ย|เท่าไหร่|เมื่อไหร่", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SoundsLikeQuestion();

    [GeneratedRegex(@"^\W*(?:i'?d |i would |i say |you should |(?:yes|no|well|hm+|oh)\W+)*(?:yes|no|nope|yeah|sure|try|take|play|pick|choose|go for|maybe|definitely|always|never|not me|me too|i (?:(?:really|always|usually|personally|also) )?(?:like|love|prefer|recommend|suggest|enjoy|play|take)|my favou?rite)\b|^\W*(?:có|không|thử|chọn|chắc|cũng|ổn|khỏe|bình thường)\b|^(?:ลอง|เลือก|ใช่|ไม่)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SoundsLikeAnswer();

    [GeneratedRegex(@"\b(?:roles?|cards?)\b|\b(?:vai|lá bài)\b|บท|การ์ด", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfRoles();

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
            var time = DateTimeOffset.FromUnixTimeMilliseconds(Math.Max(calendar.Now.ToUnixTimeMilliseconds(), (log.Lines.LastOrDefault()?.Time.ToUnixTimeMilliseconds() ?? 0) + 1));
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
