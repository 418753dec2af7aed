using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The people of the village: players whom the computer plays. They always look the same, and change only by what happens to them.</summary>
internal sealed class Villagers
{
    private readonly Dictionary<string, (string Name, bool IsWoman, int Number)> people = [];
    private readonly GameData data;
    private readonly Calendar calendar;

    public Villagers(GameData data, Calendar calendar)
    {
        this.data = data;
        this.calendar = calendar;
        foreach (var (group, names) in data.Service("villagers").AsObject())
        {
            foreach (var name in names!.AsArray())
            {
                people.Add($"V{people.Count + 1:000}", (name!.GetValue<string>(), group == "women", people.Count));
            }
        }

        Ids = [.. people.Keys];
    }

    public IReadOnlyList<string> Ids { get; }

    public bool Knows(string id) => people.ContainsKey(id);

    /// <summary>When a villager was last in the game. At any time about a third of them are there.</summary>
    public static DateTimeOffset LastSeen(string id, DateTimeOffset now)
    {
        var halfHour = now.ToUnixTimeSeconds() / 1800;
        var away = new Random((int)((int.Parse(id.AsSpan(1), CultureInfo.InvariantCulture) * 7919) + halfHour)).Next(3);
        return now.AddMinutes(away == 0 ? -2 : -40 * away);
    }

    public Player Make(string id)
    {
        var (name, isWoman, number) = people[id];
        var chance = new Random(number);
        var skill = Math.Pow(chance.NextDouble(), 1.7);
        var matches = 5 + (int)(skill * 1400);
        var wins = (int)(matches * (0.38 + (skill * 0.15)));
        var draws = matches / 40;
        var outfit = Outfit(isWoman, skill, chance);
        return new Player
        {
            DisplayName = name,
            Nickname = name.ToLowerInvariant().Replace(' ', '_'),
            IsVillager = true,
            IsComplete = true,
            HasVoice = true,
            Created = calendar.Now.AddDays(-30 - (matches / 3)),
            LastActiveDay = calendar.Today,
            ActiveDays = 1 + (matches / 4),
            LevelPoints = matches * 48,
            VipPoints = chance.Next(4) == 0 ? (int)(skill * 1500) : 0,
            Trophy = (wins * 5) + draws * 2 + (matches - wins - draws),
            Matches = new MatchRecord { Winner = wins, Draw = draws, Loser = matches - wins - draws },
            Avatar = $"avatar_{1 + ((number * 7) % 24)}",
            Frame = skill > 0.25 ? $"frame_{1 + chance.Next(22):000}" : "frame_default",
            Badge = skill > 0.35 ? "badge_survivor" : "",
            Wardrobe = new Wardrobe { Gender = isWoman ? 0 : 1, Male = [outfit, outfit, outfit], Female = [outfit, outfit, outfit] },
        };
    }

    /// <summary>Good players own rarer things.</summary>
    private Dictionary<string, int> Outfit(bool isWoman, double skill, Random chance)
    {
        var finest = skill switch { > 0.8 => Rarity.Legendary, > 0.5 => Rarity.Epic, > 0.15 => Rarity.Rare, _ => Rarity.Common };
        var outfit = new Dictionary<string, int>();
        foreach (var part in new[] { "body", "face", "hat", "outfit", "hand" }.Concat(skill > 0.4 ? ["background"] : []))
        {
            var choice = data.Catalogue.Items
                .Where(item => item.IsInWardrobe && item.Class == part && item.Rarity <= finest && item.Custom.Number("gender") is var gender && (gender == 10 || gender == (isWoman ? 0 : 1)))
                .ToList();
            outfit[choice[chance.Next(choice.Count)].Id] = 1;
        }

        return outfit;
    }
}
