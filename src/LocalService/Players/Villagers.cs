using System.Collections.Concurrent;
using System.Text.Json;

namespace Duskhollow.LocalService;

/// <summary>
/// The people of the village: the regulars whom computer players play in matches, and others from "villagers.tsv" who
/// are met everywhere else. They have a profile, friends and places on the boards like everybody, and change only by
/// what happens to them.
/// </summary>
internal sealed class Villagers(Regulars regulars, GameData data, Calendar calendar)
{
    private static readonly TimeSpan Evening = TimeSpan.FromHours(20);

    private readonly Dictionary<string, PlayerCard> cards = regulars.Cards.ToDictionary(card => card.PlayerId);

    private readonly Dictionary<string, Wardrobe> wardrobes = regulars.Cards.ToDictionary(card => card.PlayerId, card => JsonSerializer.Deserialize<Wardrobe>(card.Equip)!);

    private readonly ConcurrentDictionary<string, DateTimeOffset> called = new();

    public IEnumerable<string> Ids => cards.Keys;

    public bool Knows(string id) => cards.ContainsKey(id);

    public bool HasOneCalled(string name) => cards.Values.Any(card => NameRule.AreSame(card.DisplayName, name));

    /// <summary>When a villager was last in the game. At any time about a third of them are there, and whoever was called.</summary>
    public DateTimeOffset LastSeen(string id)
    {
        var now = calendar.Now;
        var away = Number(id, now.ToUnixTimeSeconds() / 1800) % 3;
        return new[] { now.AddMinutes(away == 0 ? -2 : -40 * away), called.GetValueOrDefault(id) }.Max();
    }

    /// <summary>Somebody has called a villager into the game.</summary>
    public void Call(string id) => called[id] = calendar.Now;

    /// <summary>How much of what today brings him a villager has done by now. Each begins at his own time, and by the evening it is all.</summary>
    public int DoneToday(string id, int whole)
    {
        var passed = Math.Min(1, calendar.Now.TimeOfDay / Evening);
        return (int)((whole * passed) + (Number(id, calendar.Today) % 100 / 100.0));
    }

    /// <summary>A number that looks like chance but is always the same for a villager and a matter, such as a week's board.</summary>
    public static int Number(string id, long matter)
    {
        unchecked
        {
            var hash = 2166136261u;
            foreach (var part in id.Select(letter => (uint)letter).Append((uint)matter).Append((uint)(matter >> 32)))
                hash = (hash ^ part) * 16777619u;
            return (int)((hash ^ (hash >> 15)) & int.MaxValue);
        }
    }

    // everybody has a few roles that they know best
    private static Dictionary<string, int> WinsByRole(string id, int wins)
    {
        var roles = Enum.GetValues<RoleCode>().Where(role => role > RoleCode.Unknown).ToList();
        var won = new Dictionary<string, int>();
        for (var i = 0; wins > 0; i++)
        {
            var share = i == 11 ? wins : (wins + 2) / 3;
            var role = roles[Number(id, i) % roles.Count].ToString();
            won[role] = won.GetValueOrDefault(role) + share;
            wins -= share;
        }

        return won;
    }

    /// <summary>The beginning of a name, without its marks and blanks. A single word that is too long or too short for a nickname gets a number instead.</summary>
    private static string NicknameOf(string id, string name)
    {
        var plain = new string([.. name.ToLowerInvariant().Replace('đ', 'd').Normalize(System.Text.NormalizationForm.FormD).Where(char.IsAsciiLetterOrDigit)]);
        return plain.Length is >= 4 and <= 8 ? plain
            : plain.Length > 8 && name.Contains(' ') ? plain[..8]
            : string.Concat(plain.AsSpan(0, Math.Min(6, plain.Length)), (10 + (Number(id, 1) % 90)).ToString(System.Globalization.CultureInfo.InvariantCulture));
    }

    public Player Make(string id)
    {
        var card = cards[id];
        var wins = card.Matches * 45 / 100;
        return Dress(id, new Player
        {
            DisplayName = card.DisplayName,
            Nickname = NicknameOf(id, card.DisplayName),
            IsVillager = true,
            IsComplete = true,
            Created = calendar.Now.AddDays(-30 - card.Matches),
            LevelPoints = data.Levels.Level.GetValueOrDefault(card.Level.ToString(System.Globalization.CultureInfo.InvariantCulture)),
            VipPoints = data.Levels.Vip.GetValueOrDefault(card.Vip.ToString(System.Globalization.CultureInfo.InvariantCulture)),
            Trophy = card.Trophy,
            Matches = new MatchRecord { Winner = wins, Loser = card.Matches - wins, WinnerAs = WinsByRole(id, wins) },
            Frame = card.Frame,
        });
    }

    /// <summary>A villager who was kept long ago looks like the one who sits in matches today.</summary>
    public Player Dress(string id, Player villager)
    {
        (villager.Avatar, villager.Wardrobe) = (cards[id].Avatar, wardrobes[id]);
        return villager;
    }
}
