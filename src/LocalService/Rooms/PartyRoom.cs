using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A room in which people gather before they play together: a party of friends, or an open room with a deck of its own.</summary>
internal sealed class PartyRoom(string id, PlayerCard host, RoomRules? rules)
{
    /// <summary>A party of friends is small; an open room says itself how many it takes.</summary>
    private const int PartySize = 5;

    private const int LinesKept = 50;

    public string Id => id;

    public string HostId => host.PlayerId;

    /// <summary>The open room's settings; null for a party of friends.</summary>
    public RoomRules? Rules { get; set; } = rules;

    /// <summary>Everybody in the order of arrival.</summary>
    public List<PartyMember> Members { get; } = [new(host)];

    /// <summary>Whoever was sent away doesn't come back by himself.</summary>
    public HashSet<string> SentAway { get; } = [];

    /// <summary>Those who have left of their own will. An old connection that comes back to say so doesn't bring them back in; a new key does.</summary>
    public HashSet<string> Gone { get; } = [];

    /// <summary>Everybody who was asked in. Those who aren't here may still have the invitation before their eyes.</summary>
    public HashSet<string> Invited { get; } = [];

    /// <summary>Changes with the password, so that an old key doesn't open the new lock.</summary>
    public int Lock { get; set; }

    /// <summary>Whether people from the village take the free places.</summary>
    public bool IsOpenToVillagers { get; set; } = rules is { Password: "" };

    /// <summary>Whether people are in the room, so that things happen there.</summary>
    public bool IsAlive { get; set; }

    /// <summary>When somebody has come or gone last, or was given a key.</summary>
    public DateTimeOffset Changed { get; set; }

    /// <summary>How far the host's search is; null while he doesn't search.</summary>
    public RoomSearch? Search { get; set; }

    /// <summary>Whether the others only watch the host's matches.</summary>
    public bool Watches { get; set; }

    /// <summary>Whether they will only watch the next one, as the host has chosen it.</summary>
    public bool WillWatch { get; set; }

    /// <summary>Invitations to friends who weren't there to hear them, by id. They wait as long as the room is open.</summary>
    public Dictionary<string, JsonObject> Unheard { get; } = [];

    /// <summary>What was said last, with the number of each line. Whoever comes back reads what he has missed.</summary>
    public List<RoomLine> Talk { get; } = [];

    /// <summary>The number of the last line.</summary>
    public int LinesSaid => Talk.Count > 0 ? Talk[^1].Number : 0;

    /// <summary>How often its password may still be tried, whoever tries.</summary>
    public Budget Guesses { get; } = new(perSecond: 10 / 60.0, reserve: 20);

    /// <summary>Whether a villager is the host, who begins when his guests say that they are ready.</summary>
    public bool WaitsForReady { get; init; }

    public int Size => Rules?.Seats ?? PartySize;

    public bool IsFull => Members.Count >= Size;

    /// <summary>Notes what is said or told in the room.</summary>
    public JsonObject Note(string type, JsonObject content)
    {
        content["number"] = LinesSaid + 1;
        content["type"] = type;
        var line = new RoomLine(LinesSaid + 1, content);
        Talk.Add(line);
        if (Talk.Count > LinesKept)
            Talk.RemoveAt(0);
        return line.Describe();
    }

    public PartyMember? Find(string playerId) => Members.Find(member => member.Id == playerId);

    /// <summary>All that is so in the room now. Whoever comes back needs nothing else to know it.</summary>
    public JsonObject Describe() => new()
    {
        ["host_id"] = HostId,
        ["members"] = new JsonObject(Members.Select(member => KeyValuePair.Create<string, JsonNode?>(member.Id, member.Describe(member.Id == HostId)))),
        ["custom_mode_data"] = Rules?.Describe(),
        ["search"] = Search is null ? null : new JsonObject { ["nb_player_now"] = Search.Now, ["max_player"] = Search.Seats, ["mode"] = Search.Mode, ["spectators"] = Watches },
        ["waits_for_ready"] = WaitsForReady,
        ["will_watch"] = WillWatch,
    };

    /// <summary>How a list of rooms shows it, without the password.</summary>
    public JsonObject Advertise()
    {
        var card = new JsonObject { ["host_id"] = HostId, ["members"] = Describe()["members"]!.DeepClone() };
        card["custom_mode_data"] = new JsonObject
        {
            ["room_number"] = Rules!.Number,
            ["room_name"] = Rules.Name,
            ["setting_max_player"] = Rules.Seats,
            ["should_reveal_role_on_death"] = Rules.RevealsRoles,
            ["require_password"] = Rules.Password.Length > 0,
        };
        return card;
    }
}

/// <summary>A host's search: how many wait together, for how many seats, and in which queue. As long as he only chooses what to play, there are none.</summary>
internal sealed record RoomSearch(int Now, int Seats, string Mode);

/// <summary>Something that was said or told in a room.</summary>
internal sealed record RoomLine(int Number, JsonObject Content)
{
    public string Text => Content.Text("message");

    public JsonObject Describe() => Content.DeepClone().AsObject();
}

internal sealed class PartyMember(PlayerCard card)
{
    public string Id => card.PlayerId;

    public string Name => card.DisplayName;

    public IEnumerable<string> Names => Regulars.NamesOf(card);

    public IEnumerable<string> Clothes => Regulars.ClothesOf(card);

    public bool IsOnline { get; private set; }

    /// <summary>How often he has come. Whoever waits for somebody who is away can tell by it whether he has been here meanwhile.</summary>
    public int Visits { get; private set; }

    public bool IsInMatch { get; set; }

    /// <summary>Whether he has left a match and doesn't see the room yet: he reads the result or his rewards.</summary>
    public bool IsOnTheWay { get; set; }

    /// <summary>Whether a guest of a villager wants the next match to begin.</summary>
    public bool IsReady { get; set; }

    /// <summary>The last line that was said before he came into the room.</summary>
    public int CameAfter { get; init; }

    /// <summary>Whether he leaves when his place is needed, or the room gets smaller.</summary>
    public bool GivesWay { get; init; }

    /// <summary>Whether somebody in the room has asked for him.</summary>
    public bool IsInvited { get; init; }

    /// <summary>The match to which he was brought last.</summary>
    public string BroughtTo { get; set; } = "";

    /// <summary>The match from which a villager has yet to come back, or has come back last; null before anybody has looked.</summary>
    public string? PlaysIn { get; set; }

    /// <summary>Whether the match in which he is belongs to the host, and he only looks on.</summary>
    public bool IsWatching { get; set; }

    /// <summary>He has changed his clothes, his name or his picture.</summary>
    public void Change(PlayerCard changed) => card = changed;

    public void Come()
    {
        IsOnline = true;
        Visits++;
    }

    public void Go() => IsOnline = IsReady = false;

    public JsonObject Describe(bool isHost) => new()
    {
        ["player_id"] = Id,
        ["is_host"] = isHost,
        ["is_online"] = IsOnline,
        ["is_in_match"] = IsInMatch,
        ["is_watching"] = IsWatching,
        ["is_on_the_way"] = IsOnTheWay,
        ["is_ready"] = IsReady,
        ["came_after"] = CameAfter,
        ["gives_way"] = GivesWay,
        ["profile"] = new JsonObject
        {
            ["playerId"] = Id,
            ["displayName"] = Name,
            ["level"] = card.Level,
            ["vip"] = card.Vip,
            ["skin"] = new JsonObject(FoundMatch.SkinOf(card).Keys.DistinctBy(KindOf).Select(static part => KeyValuePair.Create<string, JsonNode?>(KindOf(part), part))),
            ["avatar"] = JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(card)),
        },
    };

    /// <summary>What a piece of clothing is: "hat" for "m_hat_005", and "pet" for "pet_001".</summary>
    private static string KindOf(string part) => part.Split('_').First(static word => word.Length > 1);
}

/// <summary>The settings of an open room. <paramref name="Deck"/> maps role names to numbers of cards.</summary>
internal sealed record RoomRules(string Number, string Name, string Password, string Server, int Seats, IReadOnlyDictionary<string, int> Deck, bool RevealsRoles)
{
    public const int LeastSeats = 8;
    public const int MostSeats = 15;

    /// <summary>The rules of a new room, with the usual deck.</summary>
    public static RoomRules New(string number, Random chance, int seats) =>
        new(number, "", "", "", seats, Decks.Deal(DeckKind.Classic, seats, chance).CountBy(role => role.ToString()).ToDictionary(), RevealsRoles: true);

    /// <summary>
    /// These rules with whatever the host has set; null when he asks for the impossible. For a new room he doesn't set the seats
    /// yet, nor anything about the game.
    /// </summary>
    public RoomRules? With(JsonObject wish)
    {
        var deck = (wish["dict_role"] as JsonObject ?? []).ToDictionary(
            card => card.Key,
            card => card.Value is JsonValue value && value.TryGetValue<int>(out var count) ? count : -1);
        var changed = this with { Name = wish.Text("room_name").Trim(), Password = wish.Text("room_password").Trim(), Server = wish.Text("room_localization") };
        if (wish.Number("setting_max_player") is > 0 and var seats)
            changed = changed with { Seats = seats, Deck = deck, RevealsRoles = wish.Flag("should_reveal_role_on_death") };
        var isPossible = changed.Seats is >= LeastSeats and <= MostSeats && changed.Name.Length <= 60 && changed.Password.Length <= 30 && changed.Server.Length <= 4
            && deck.All(card => card.Value is >= 0 and <= MostSeats && Enum.TryParse<RoleCode>(card.Key, out _));
        return isPossible ? changed : null;
    }

    public JsonObject Describe() => new()
    {
        ["room_name"] = Name,
        ["room_password"] = Password,
        ["room_number"] = Number,
        ["room_localization"] = Server,
        ["setting_max_player"] = Seats,
        ["dict_role"] = new JsonObject(Deck.Select(card => KeyValuePair.Create<string, JsonNode?>(card.Key, card.Value))),
        ["should_reveal_role_on_death"] = RevealsRoles,
    };
}
