using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>A service with its gateway, for one test. A call, key or packet that it doesn't know fails the test.</summary>
internal sealed class Village : IAsyncDisposable
{
    private readonly ServiceHost host;
    private readonly ConcurrentQueue<ServiceLine> log;

    private Village(ServiceHost host, ConcurrentQueue<ServiceLine> log, TestClock clock)
    {
        this.host = host;
        this.log = log;
        Clock = clock;
    }

    public TestClock Clock { get; }

    public string Address => host.Address;

    public IServiceProvider Parts => host.Services;

    public IEnumerable<string> Log => log.Select(line => line.Text);

    public static async Task<Village> Start(string? folder = null, int seed = 1, TestClock? clock = null, MatchPace pace = MatchPace.Quick, string? running = null, TimeSpan? patience = null)
    {
        var log = new ConcurrentQueue<ServiceLine>();
        clock ??= new TestClock();
        var options = new ServiceOptions { Folder = folder, Seed = seed, Clock = clock, Pace = pace, Event = running, PartyPatience = patience ?? TimeSpan.FromMinutes(1), Log = log.Enqueue };
        return new Village(await ServiceHost.Start(options), log, clock);
    }

    /// <summary>Waits for what the service does by itself.</summary>
    public static async Task Until(Func<Task<bool>> isSo)
    {
        for (var tries = 0; !await isSo(); tries++)
        {
            Assert.True(tries < 400, "it never came to that");
            await Task.Delay(50);
        }
    }

    public Visitor Guest(string device = "device") => new(Address, device);

    /// <summary>A guest who has logged in and chosen a name.</summary>
    public async Task<Visitor> Player(string name = "Mira")
    {
        var player = Guest(name);
        await player.Login();
        player.Token = (await player.Post("p/ex/Client/UpdateNewPlayerInfo", new { DisplayName = name, Gender = "Female" }))["new_access_token"]!.GetValue<string>();
        return player;
    }

    /// <summary>Lets a player call without the gateway, who lets nobody ask for more than twenty things a second.</summary>
    public Visitor InAHurry(Visitor player)
    {
        var entries = Parts.GetRequiredService<CallTable>().Entries.ToLookup(static entry => $"{entry.Verb} {entry.Path}");
        player.Straight = (verb, path, body) =>
        {
            var question = path.IndexOf('?', StringComparison.Ordinal);
            foreach (var pair in question < 0 ? [] : path[(question + 1)..].Split('&').Select(static pair => pair.Split('=')))
                body[pair[0]] = pair[1];
            var entry = entries[$"{verb} {(question < 0 ? path : path[..question])}"].Single();
            var answer = Parts.GetRequiredService<Store>().Run(() => entry.Run(new Call(body, player.Id, "", player.Device, "")) is var reply ? (Gateway.Write(reply), reply.IsGood) : default, static result => result.IsGood).Item1;
            return (answer.Status, JsonNode.Parse(answer.Body)!.AsObject());
        };
        return player;
    }

    /// <summary>The id of somebody whom the service plays itself.</summary>
    public string Villager(int number = 0) => Parts.GetRequiredService<Regulars>().Cards.ElementAt(number).PlayerId;

    /// <summary>Pays a player for a won match, as the matches do at their end.</summary>
    /// <param name="throws">How often he has thrown something at others.</param>
    public MatchPay Win(Visitor player, int throws = 0) => Parts.GetRequiredService<IPlayers>().Pay(player.Id,
        new MatchOutcome(Guid.NewGuid().ToString("N"), "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, Clock.Now) { Deeds = new Dictionary<string, int> { ["ThrowWeapon"] = throws } });

    /// <summary>Puts something into a player's bag.</summary>
    public void Give(Visitor player, string id, int quantity)
    {
        var store = Parts.GetRequiredService<Store>();
        store.Run(() => Parts.GetRequiredService<Rewards>().Give(player.Id, [KeyValuePair.Create(id, quantity)]));
    }

    /// <summary>Gives a player plenty of everything, and the highest VIP level, whose rewards would come beside those of a purchase.</summary>
    public void MakeRich(Visitor player)
    {
        foreach (var id in new[] { "GM", "GL", "fragCommon" })
            Give(player, id, 20_000);
        Parts.GetRequiredService<Store>().Run(() =>
        {
            var record = Parts.GetRequiredService<Players>().Get(player.Id)!;
            (record.VipPoints, record.LevelPoints) = (1_000_000, 1_000_000);
        });
    }

    /// <summary>Takes a player to the level from which boxes can be sent.</summary>
    public void LetGrow(Visitor player) =>
        Parts.GetRequiredService<Store>().Run(() => Parts.GetRequiredService<Players>().Get(player.Id)!.LevelPoints = Parts.GetRequiredService<GameData>().Levels.Level["5"]);

    public int PriceOf(string id, string currency) => Parts.GetRequiredService<GameData>().Catalogue.Find(id)!.Price(currency)!.Value;

    /// <summary>Forgives what the test has made on purpose.</summary>
    public IEnumerable<string> TakeUnknown()
    {
        var unknown = log.Where(line => line.Unknown).Select(line => line.Text).ToList();
        log.Clear();
        return unknown;
    }

    public async ValueTask DisposeAsync()
    {
        await host.DisposeAsync();
        Assert.DoesNotContain(log, line => line.Unknown);
    }
}

/// <summary>A clock that stands still until a test turns it.</summary>
internal sealed class TestClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2030, 5, 6, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>Somebody who speaks to the service as the game does: over HTTP, with the game's headers.</summary>
internal sealed class Visitor(string address, string device)
{
    private static readonly HttpClient Http = new();

    public string Token { get; set; } = "";

    public string Id { get; private set; } = "";

    public string Device => device;

    /// <summary>What the last answer has told of changes in the player's money and things; null for nothing.</summary>
    public JsonArray? Changed { get; private set; }

    /// <summary>Answers in place of the gateway.</summary>
    public Func<HttpMethod, string, JsonObject, (int, JsonObject?)>? Straight { get; set; }

    /// <summary>A good answer's data; fails the test when the call is refused.</summary>
    public async Task<JsonNode> Post(string path, object? body = null) => Good(await Send(HttpMethod.Post, path, body), path);

    public async Task<JsonNode> Get(string path) => Good(await Send(HttpMethod.Get, path), path);

    /// <summary>The key of the text with which a call is refused, or the HTTP status that stands for it.</summary>
    public async Task<string> Refused(string path, object? body = null)
    {
        var (status, envelope) = await Send(HttpMethod.Post, path, body);
        return envelope is null ? status.ToString(CultureInfo.InvariantCulture) : envelope["message"]!.GetValue<string>();
    }

    public async Task<JsonNode> Login()
    {
        var answer = await Post("p/ex/Client/LoginWithCustomID", new { CustomId = device, CreateAccount = true, InfoRequestParameters = new { GetUserAccountInfo = true, GetUserReadOnlyData = true, GetPlayerStatistics = true } });
        Token = answer["VlmToken"]!.GetValue<string>();
        Id = answer["PlayFabId"]!.GetValue<string>();
        return answer;
    }

    public async Task<(int Status, JsonObject? Envelope)> Send(HttpMethod verb, string path, object? body = null, string? callId = null)
    {
        if (Straight is not null)
            return Straight(verb, path, System.Text.Json.JsonSerializer.SerializeToNode(body) as JsonObject ?? []);
        using var request = new HttpRequestMessage(verb, $"{address}/{path}");
        request.Headers.TryAddWithoutValidation("Authorization", Token);
        request.Headers.Add("x-vlm-deviceid", device);
        if (callId is not null)
            request.Headers.Add("x-vlm-call-id", callId);
        if (body is not null)
            request.Content = new StringContent(body as string ?? System.Text.Json.JsonSerializer.Serialize(body), Encoding.UTF8, "application/json");
        using var response = await Http.SendAsync(request);
        var text = await response.Content.ReadAsStringAsync();
        var envelope = response.IsSuccessStatusCode ? JsonNode.Parse(text)!.AsObject() : null;
        Changed = envelope?["possessions"]?["changed"]!.AsArray();
        return ((int)response.StatusCode, envelope);
    }

    /// <summary>The post, newest first.</summary>
    public async Task<JsonArray> Letters() => (await Get("v1/api/pf/player/list-mail?page_index=0&page_size=30")).AsArray();

    /// <summary>Money and things, by their ids.</summary>
    public async Task<Dictionary<string, int>> Bag()
    {
        var bag = await Post("p/ex/Client/GetUserInventory");
        return bag["VirtualCurrency"]!.AsObject().Select(money => (money.Key, money.Value!.GetValue<int>()))
            .Concat(bag["Inventory"]!.AsArray().Select(item => (item!["ItemId"]!.GetValue<string>(), item["RemainingUses"]!.GetValue<int>())))
            .ToDictionary(pair => pair.Item1, pair => pair.Item2);
    }

    /// <summary>What a gift brings into the bag, by ids. Boxes are open already, so that what was in them counts.</summary>
    public static Dictionary<string, int> Contents(JsonNode haul)
    {
        var contents = haul["ListGrantedCurrency"]!.AsArray().GroupBy(static part => part!["CurrencyId"]!.GetValue<string>()).ToDictionary(static parts => parts.Key, static parts => parts.Sum(static part => part!["Quantity"]!.GetValue<int>()));
        Add(haul["ListGrantedItem"]!.AsArray());
        return contents;

        void Add(JsonArray items)
        {
            foreach (var item in items)
            {
                if (item!["ListContainedItem"] is JsonArray inside)
                {
                    Add(inside);
                    continue;
                }

                var id = item["ItemId"]!.GetValue<string>();
                contents[id] = contents.GetValueOrDefault(id) + item["Quantity"]!.GetValue<int>();
            }
        }
    }

    private static JsonNode Good((int Status, JsonObject? Envelope) answer, string path)
    {
        Assert.True(answer.Status == 200, $"{path}: HTTP {answer.Status}");
        Assert.True(answer.Envelope!["status"]!.GetValue<int>() == 200 && answer.Envelope["message"]!.GetValue<string>() == "", $"{path}: {answer.Envelope["message"]}");
        return answer.Envelope["data"] ?? new JsonObject();
    }
}
