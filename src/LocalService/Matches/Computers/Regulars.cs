using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// The characters whom computer players play, from "regulars.tsv". They stay the same from match to match, so the
/// gateway can show their profiles: <see cref="Find"/> gives the card of a computer player's id.
/// </summary>
public sealed class Regulars
{
    // villagers without a portrait show an animal: the face of another one would be taken for theirs
    private const int FirstAnimal = 13;
    private const int Animals = 12;

    private readonly Regular[] all;
    private readonly Dictionary<string, Regular> byId;

    public Regulars(ServiceOptions options)
    {
        // regulars have portraits of their own, which show what they wear on the seats
        all =
        [
            .. Read(options.DataFolder, "regulars.tsv")
                .Select(regular => regular with { Card = regular.Card with { Avatar = "avatar_" + regular.Key } }),
        ];
        byId = all.Concat(Read(options.DataFolder, "villagers.tsv")).ToDictionary(regular => regular.Card.PlayerId);
    }

    private sealed record Part(string Id, string Kind, string Gender, string Set);

    /// <summary>The card of a computer player; null for anybody else.</summary>
    public PlayerCard? Find(string playerId) => Get(playerId)?.Card;

    /// <summary>Everybody, also those villagers who play only when a friend or a room brings them along.</summary>
    public IEnumerable<PlayerCard> Cards => byId.Values.Select(regular => regular.Card);

    internal Regular? Get(string playerId) => byId.GetValueOrDefault(playerId);

    /// <summary>Who of some villagers is called by name in a line; null for nobody.</summary>
    internal string? Called(string line, IEnumerable<string> ids) => ids.FirstOrDefault(id =>
        Find(id) is { } card
        && Regex.IsMatch(
            line,
            $@"(?<![^\W\p{{IsThai}}]){Regex.Escape(Conversation.Plain(card.DisplayName))}(?![^\W\p{{IsThai}}])",
            RegexOptions.IgnoreCase));

    /// <summary>
    /// Some regulars by lot, none of them twice. Who is called or dressed like one of <paramref name="people"/> comes last, and
    /// so does who <paramref name="plays">sits at another table</paramref>.
    /// </summary>
    internal IReadOnlyList<Regular> Invite(int count, Random chance, IEnumerable<PlayerCard>? people = null, Func<string, bool>? plays = null)
    {
        PlayerCard[] guests = [.. people ?? []];
        var (called, worn) = (guests.SelectMany(NamesOf).ToHashSet(StringComparer.OrdinalIgnoreCase), guests.SelectMany(ClothesOf).ToHashSet());
        return
        [
            .. all
                .OrderBy(regular => NamesOf(regular.Card).Any(called.Contains))
                .ThenBy(regular => plays?.Invoke(regular.Card.PlayerId))
                .ThenBy(regular => ClothesOf(regular.Card).Any(worn.Contains))
                .ThenBy(_ => chance.Next())
                .Take(count),
        ];
    }

    /// <summary>The words of a name. "Jonas" would also call Brother Jonas, so the two better don't sit at one table.</summary>
    internal static string[] NamesOf(PlayerCard card) => card.DisplayName.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>What makes two players look alike: the outfit, whether it is cut for him or for her.</summary>
    internal static IEnumerable<string> ClothesOf(PlayerCard card) =>
        FoundMatch.SkinOf(card).Keys.Where(part => part.Contains("outfit")).Select(part => part[1..]);

    /// <summary>The characters of a table file, dressed.</summary>
    private static IEnumerable<Regular> Read(string dataFolder, string file)
    {
        var wardrobe = TableFile.Read(Path.Combine(dataFolder, "skins.tsv")).Select(row => new Part(row[0], row[1], row[2], row[4])).ToArray();
        return TableFile.Read(Path.Combine(dataFolder, file)).Select(row => Dress(row, wardrobe));
    }

    private static Regular Dress(string[] row, Part[] wardrobe)
    {
        var (key, name, gender, mood, set, face, body, level) =
            (row[0], row[1], row[2], row[3], row[4], row[5], row[6], int.Parse(row[7], CultureInfo.InvariantCulture));

        // some sets are cut for him or for her only; anybody may wear them all the same
        var cut = wardrobe.Any(part => part.Kind == "outfit" && part.Set == set && part.Gender == gender) ? gender : gender == "m" ? "f" : "m";

        // what somebody is known by takes the place of the set's part
        Part[] own =
        [
            .. row.Length > 8
                ? row[8].Split(',', StringSplitOptions.RemoveEmptyEntries).Select(id => wardrobe.Single(part => part.Id == id))
                : [],
        ];
        string[] kinds = ["hat", "outfit", "hand", "beard", "glasses", "necklet", "earrings", "pet", "wing"];
        var parts = kinds.Except(own.Select(static part => part.Kind))
            .Select(kind => wardrobe.FirstOrDefault(part =>
                part.Kind == kind && part.Set == set && (part.Gender == (kind == "beard" ? gender : cut) || part.Gender == "both")))
            .OfType<Part>().Concat(own).Select(part => part.Id)
            .Concat([$"{gender}_face_{face}", $"{cut}_body_{body}", "tombstone_001"])
            .ToDictionary(id => id, _ => 1);
        foreach (var (kind, plain) in new[] { ("hat", "hat_000"), ("outfit", "outfit_000") })
            if (!parts.Keys.Any(id => id.Contains(kind)))
                parts[$"{cut}_{plain}"] = 1;

        // the best clothes, those for every day, and the best without all that goes with them
        string[] skin = [$"{gender}_face_{face}", $"{cut}_body_{body}", .. own.Where(static part => part.Kind != "outfit").Select(static part => part.Id)];
        if (!own.Any(static part => part.Kind == "hat"))
            skin = [.. skin, $"{cut}_hat_000"];
        Dictionary<string, int>[] sets = [parts, Outfit($"{cut}_outfit_000"), Outfit(parts.Keys.First(static id => id.Contains("outfit")))];
        Dictionary<string, int>[] none = [[], [], []];
        var isMan = cut == "m";
        var equip = JsonSerializer.Serialize(new
        {
            lsMaleSet = isMan ? sets : none,
            lsFemaleSet = isMan ? none : sets,
            maleSetIndex = 0,
            femaleSetIndex = 0,
            sex = isMan ? 1 : 0,
        });
        var id = "X" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)))[..16];
        var card = new PlayerCard(
            id, name, level, level / 12, level * 7, "",
            $"avatar_{FirstAnimal + (id[5] + id[9]) % Animals}", $"frame_{id[3] % 18 + 1:000}", equip, gender == "m" ? "Male" : "Female")
        {
            Matches = level * 9,
        };
        return new Regular(key, Enum.Parse<Mood>(mood, ignoreCase: true), card);

        Dictionary<string, int> Outfit(string clothes) => skin.Append(clothes).ToDictionary(static id => id, static _ => 1);
    }
}
