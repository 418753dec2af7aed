using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What people can edit in the data folder: settings, catalogue, events and the economy. Read once, never changed.</summary>
internal sealed class GameData
{
    private static readonly JsonSerializerOptions Snake = new(JsonSerializerDefaults.Web) { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower };

    private readonly Dictionary<string, JsonNode> title;
    private readonly Dictionary<string, JsonNode> calls;
    private readonly Dictionary<string, JsonNode> service;

    public GameData(ServiceOptions options)
    {
        title = ReadAll(Path.Combine(options.DataFolder, "title"));
        calls = ReadAll(Path.Combine(options.DataFolder, "calls"));
        service = ReadAll(Path.Combine(options.DataFolder, "service"));
        Economy = Read<Economy>(Path.Combine(options.DataFolder, "service", "economy.json"), JsonNamingPolicy.SnakeCaseLower);
        Levels = Title<LevelTable>("levelConfig");
        Settings = Title<ClientSettings>("meta.ClientSetting");
        Vip = Title<VipRule[]>("Vip");
        ClanLevels = Title<ClanLevel[]>("meta.ClanLevelSetting");
        Clans = Title<ClanSettings>("clan_setting", isSnake: true);
        GiftBoxes = Title<GiftBox[]>("meta.GiftBox");
        FragmentsForSpares = Title("skinDetachFragment")["data"].Deserialize<Dictionary<string, int>>()!;
        Catalogue = new Catalogue(options.DataFolder);
    }

    public Economy Economy { get; }

    public LevelTable Levels { get; }

    public ClientSettings Settings { get; }

    public IReadOnlyList<VipRule> Vip { get; }

    /// <summary>By their numbers: clans begin on the first one, not the one before it.</summary>
    public IReadOnlyList<ClanLevel> ClanLevels { get; }

    public ClanSettings Clans { get; }

    public IReadOnlyList<GiftBox> GiftBoxes { get; }

    /// <summary>How many a spare part is worth, by its rarity.</summary>
    public IReadOnlyDictionary<string, int> FragmentsForSpares { get; }

    public Catalogue Catalogue { get; }

    /// <summary>The settings that clients ask for by name.</summary>
    public IReadOnlyDictionary<string, JsonNode> TitleData => title;

    public JsonNode Title(string key) => title[key];

    /// <summary>The same as records, for what the service itself goes by.</summary>
    /// <param name="isSnake">How the keys are written: "season_timing" or "seasonTiming".</param>
    public T Title<T>(string key, bool isSnake = false) => title[key].Deserialize<T>(isSnake ? Snake : JsonSerializerOptions.Web)!;

    /// <summary>One of the smaller settings that travel together, such as "ForgeFragment".</summary>
    public JsonNode Setting(string name) => title["meta.AppSetting"].AsArray().First(entry => entry!["uid"]!.GetValue<string>() == name)!["setting"]!;

    /// <summary>What stands in "calls/" under this name, with its markers.</summary>
    public JsonNode Call(string name) => calls[name];

    /// <summary>The same as records, for what the service itself goes by.</summary>
    public T Call<T>(string name) => calls[name].Deserialize<T>(Snake)!;

    /// <summary>A record in the form in which the files have it.</summary>
    public static JsonNode Write<T>(T record) => JsonSerializer.SerializeToNode(record, Snake)!;

    /// <summary>What stands in "service/" under this name: rules that clients never see.</summary>
    public JsonNode Service(string name) => service[name];

    internal static T Read<T>(string path, JsonNamingPolicy naming) =>
        JsonSerializer.Deserialize<T>(File.ReadAllText(path), new JsonSerializerOptions(JsonSerializerDefaults.Web) { PropertyNamingPolicy = naming })
            ?? throw new InvalidDataException($"{path} is empty.");

    private static Dictionary<string, JsonNode> ReadAll(string folder) =>
        Directory.GetFiles(folder, "*.json").ToDictionary(file => Path.GetFileNameWithoutExtension(file), file => JsonNode.Parse(File.ReadAllText(file))!);
}

/// <summary>How many points each level and VIP level begins with.</summary>
internal sealed record LevelTable(IReadOnlyDictionary<string, int> Level, IReadOnlyDictionary<string, int> Vip)
{
    /// <summary>The player's level, as the client works it out: by the table up to 7, then one for every so many points.</summary>
    public int LevelOf(int points) => points > Level["7"]
        ? 7 + ((points - Level["7"]) / Math.Max(1, Level["uper"]))
        : Highest(Level, points, 1);

    public int VipOf(int points) => Highest(Vip, points, 0);

    private static int Highest(IReadOnlyDictionary<string, int> table, int points, int lowest)
    {
        foreach (var (key, start) in table)
            if (start <= points && int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out var level) && level > lowest)
                lowest = level;
        return lowest;
    }
}
