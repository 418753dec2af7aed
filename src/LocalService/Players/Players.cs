using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>The players' book. Its players are for the running piece of work only.</summary>
internal sealed class Players(Store store, Tokens tokens, OpenLines lines, Villagers villagers, GameData data, Calendar calendar)
{
    public const string AccessToken = "access";

    private static readonly TimeSpan AccessLife = TimeSpan.FromDays(30);

    /// <summary>The player with this id, villagers included, or null.</summary>
    public Player? Get(string playerId) => villagers.Knows(playerId)
        ? villagers.Dress(playerId, store.Of(playerId, () => villagers.Make(playerId)))
        : TakeOff(store.Find<Player>(playerId));

    /// <summary>The same, to be read only.</summary>
    public Player? Look(string playerId) => villagers.Knows(playerId)
        ? villagers.Dress(playerId, store.Look(playerId, () => villagers.Make(playerId)))
        : TakeOff(store.Find<Player>(playerId));

    /// <summary>Everybody who isn't played by the computer, to be read; who changes one asks for him by his id.</summary>
    public IEnumerable<Player> People => store.All<Player>().Where(player => !player.IsVillager).Select(player => TakeOff(player)!);

    /// <summary>Whether somebody else, villagers included, has this name.</summary>
    public bool IsTaken(string name, Player by) => villagers.HasOneCalled(name) || People.Any(other => other.Id != by.Id && NameRule.AreSame(other.DisplayName, name));

    public string IssueToken(Player player) =>
        tokens.Issue(AccessToken, player.Id, AccessLife, new Dictionary<string, object> { ["session"] = player.Session });

    /// <summary>Finds out who sent a token: status 200 and his id, 401 for a token that isn't valid, 409 when he has logged in on another device since.</summary>
    public int SignIn(string? token, out string playerId)
    {
        playerId = "";
        if (tokens.Read(AccessToken, token) is not { } claims)
            return StatusCodes.Status401Unauthorized;
        var id = claims.Text("sub");
        var session = store.Run(() => store.Find<Player>(id)?.Session);
        if (session is null)
            return StatusCodes.Status401Unauthorized;
        playerId = id;
        return session == claims.Number("session") ? StatusCodes.Status200OK : StatusCodes.Status409Conflict;
    }

    /// <summary>Ends the session everywhere: its tokens and tickets open nothing any more, and its connections close.</summary>
    public void EndSession(Player player)
    {
        player.Session++;
        store.Afterwards(() =>
        {
            tokens.EndSession(player.Id);
            lines.CloseAll(player.Id);
        });
    }

    /// <summary>Makes an account with what every player starts with.</summary>
    public Player Create()
    {
        var now = calendar.Now;
        var player = store.Add(Convert.ToHexString(RandomNumberGenerator.GetBytes(8)), new Player { Created = now });
        player.Wardrobe = DefaultWardrobe();

        var purse = store.Of<Purse>(player.Id);
        var start = data.Economy.Start;
        foreach (var (currency, amount) in start.Currencies)
            purse.Earn(currency, amount);
        foreach (var (item, quantity) in start.Items.Concat(start.Skins.Select(skin => KeyValuePair.Create(skin, 1))))
            purse.Add(item, quantity, now);
        return player;
    }

    /// <summary>Counts the days on which he came.</summary>
    public void NoteVisit(Player player)
    {
        if (player.LastActiveDay != calendar.Today)
        {
            player.LastActiveDay = calendar.Today;
            player.ActiveDays++;
        }
    }

    /// <summary>Frames, badges and the like that have run out show nowhere any more.</summary>
    private Player? TakeOff(Player? player)
    {
        if (player is null or { IsVillager: true })
            return player;
        var purse = store.Look<Purse>(player.Id);
        player.Frame = Holds(player.Frame) ? player.Frame : Player.DefaultFrame;
        player.Badge = Holds(player.Badge) ? player.Badge : "";
        player.Tag = Holds(player.Tag) ? player.Tag : "";
        player.Charm = Holds(player.Charm) ? player.Charm : "";
        player.ChatBubble = Holds(player.ChatBubble) ? player.ChatBubble : "";
        player.JoinEffect = Holds(player.JoinEffect) ? player.JoinEffect : "";
        return player;

        bool Holds(string id) => id.Length == 0 || purse.Holds(id, calendar.Now);
    }

    /// <summary>Deletes an account for good.</summary>
    public void Remove(Player player)
    {
        // what was paid stays in the books, though nobody can tell by whom
        if (store.Find<ReceiptBook>(player.Id) is { } payments)
            store.Add(Guid.NewGuid().ToString("N"), payments);
        store.RemoveAllOf(player.Id);
    }

    public int LevelOf(Player player) => data.Levels.LevelOf(player.LevelPoints);

    public int VipOf(Player player) => data.Levels.VipOf(player.VipPoints);

    /// <summary>What the player's VIP level brings.</summary>
    public VipRule VipRule(Player player) => data.Vip.FirstOrDefault(rule => rule.Level == VipOf(player)) ?? LocalService.VipRule.None;

    /// <summary>A device's id as it is kept: enough to know it again, useless to anybody who reads it.</summary>
    public static string Fingerprint(string device) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes("device " + device)));

    private Wardrobe DefaultWardrobe()
    {
        var skins = data.Economy.Start.Skins;
        Dictionary<string, int> Outfit(string gender) => skins
            .Where(skin => skin.StartsWith(gender, StringComparison.Ordinal) || skin.Split('_').Length == 2)
            .GroupBy(skin => skin.Split('_')[^2]).ToDictionary(parts => parts.First(), _ => 1);
        return new Wardrobe
        {
            Male = [Outfit("m_"), Outfit("m_"), Outfit("m_")],
            Female = [Outfit("f_"), Outfit("f_"), Outfit("f_")],
        };
    }
}
