using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What people can edit in the data folder: settings, catalogue, events and the economy. Read once, never changed.</summary>
internal sealed class GameData
{
    private readonly Dictionary<string, JsonNode> title;
    private readonly Dictionary<string, JsonNode> calls;
    private readonly Dictionary<string, JsonNode> service;

    public GameData(ServiceOptions options)
    {
        title = ReadAll(Path.Combine(options.DataFolder, "title"));
        calls = ReadAll(Path.Combine(options.DataFolder, "calls"));
        service = ReadAll(Path.Combine(options.DataFolder, "service"));
        Economy = Read<Economy>(Path.Combine(options.DataFolder, "service", "economy.json"), JsonNamingPolicy.SnakeCaseLower);
        Levels = Title("levelConfig").Deserialize<LevelTable>(JsonSerializerOptions.Web)!;
        Catalogue = new Catalogue(options.DataFolder);
    }

    public Economy Economy { get; }

    public LevelTable Levels { get; }

    public Catalogue Catalogue { get; }

    /// <summary>The settings that clients ask for by name.</summary>
    public IReadOnlyDictionary<string, JsonNode> TitleData => title;

    public JsonNode Title(string key) => title[key];

    /// <summary>One of the smaller settings that travel together, such as "ForgeFragment".</summary>
    public JsonNode Setting(string name) => title["meta.AppSetting"].AsArray().First(entry => entry!["uid"]!.GetValue<string>() == name)!["setting"]!;

    /// <summary>What stands in "calls/" under this name, with its markers.</summary>
    public JsonNode Call(string name) => calls[name];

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
