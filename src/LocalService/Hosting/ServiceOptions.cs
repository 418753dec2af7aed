using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>How one local service runs.</summary>
public sealed record ServiceOptions
{
    /// <summary>Folder of the players' database and of what the service draws from its data files once; null keeps everything in memory.</summary>
    public string? Folder { get; init; }

    /// <summary>Folder with title data, catalogue and events.</summary>
    public string DataFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "service-data");

    /// <summary>Folder with the pictures that news, banners and events show.</summary>
    public string PictureFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "service-data", "pictures");

    /// <summary>The name by which clients know the service. Addresses inside the data carry it, as "https://name/...".</summary>
    public string HostName { get; init; } = "gateway.duskhollow.example";

    /// <summary>Port on the loopback address; 0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>How windows on this machine speak to the village: the address stands for a socket in its folder, and no network knows it.</summary>
    public const string VillageAddress = "http://village.invalid";

    /// <summary>A Unix domain socket to listen at instead of a port: its path in the file system.</summary>
    internal string? UnixSocket { get; init; }

    /// <summary>By which game, and on which terms, the village was woken up.</summary>
    internal string? Mark { get; init; }

    /// <summary>Where clients find the service when something stands in front of it; null for its own address.</summary>
    public Uri? PublicAddress { get; init; }

    /// <summary>How fast matches run.</summary>
    public MatchPace Pace { get; init; } = MatchPace.Relaxed;

    /// <summary>How many seconds night, day and vote of a quick match last: longer for whoever wants to do something in them.</summary>
    public int QuickStage { get; init; } = 1;

    /// <summary>How long a party keeps the place of somebody whose connection is lost.</summary>
    public TimeSpan PartyPatience { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>Fixes the roles of the next matches by number, seat 0 first; empty deals a deck.</summary>
    public IReadOnlyList<int> Deck { get; init; } = [];

    /// <summary>Fixes the role that the first person in a match gets; 0 leaves it to chance.</summary>
    public int OwnRole { get; init; }

    /// <summary>Whether the log tells why computer players vote as they do. It gives their roles away.</summary>
    public bool ExplainsVotes { get; init; }

    /// <summary>Events that begin with the service, whenever their turn would be, with commas between them.</summary>
    public string? Event { get; init; }

    /// <summary>Seed for everything that the service leaves to chance; null takes a new one.</summary>
    public int? Seed { get; init; }

    /// <summary>What time it is for the service. Tests turn it to reach another day.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>The time by which matches run.</summary>
    internal TimeProvider MatchClock { get; init; } = TimeProvider.System;

    /// <summary>The clock, except that it never runs fast: for what is counted in seconds, such as a round of bets.</summary>
    internal TimeProvider WallClock => Clock is FastClock ? TimeProvider.System : Clock;

    /// <summary>A time as long in life as it says, on a clock that may run fast.</summary>
    internal TimeSpan InLife(TimeSpan time) => Clock is FastClock fast ? time * fast.Speed : time;

    /// <summary>Gets each line that the service tells; by default they go to the console.</summary>
    public Action<ServiceLine>? Log { get; init; }

    /// <summary>Gets each code that would go out by mail, with its address, when the game runs the service within itself. The log tells it as well.</summary>
    public Action<string, string>? CodeSent { get; init; }

    /// <summary>
    /// Where somebody calls from. A web server in front of the service adds that to the end of a list. Of the long addresses only
    /// the first half counts: whoever has one has all that begin like it.
    /// </summary>
    internal string AddressOf(HttpContext context)
    {
        var address = PublicAddress is null ? "" : context.Request.Headers["X-Forwarded-For"].ToString().Split(',')[^1].Trim();
        return !IPEndPoint.TryParse(address, out var end) ? context.Connection.RemoteIpAddress?.ToString() ?? ""
            : end.AddressFamily == AddressFamily.InterNetworkV6 && !end.Address.IsIPv4MappedToIPv6 ? Convert.ToHexString(end.Address.GetAddressBytes().AsSpan(0, 8))
            : end.Address.ToString();
    }

    /// <summary>The service has ended. What still goes on by itself finds its parts gone.</summary>
    internal bool IsOver { get; set; }

    /// <summary>So many letters of a line are written at most.</summary>
    private const int LongestLine = 4000;

    /// <summary>Clients can cause lines without pause. So many letters go to the console: a million at once, and then what a disk holds for years.</summary>
    private readonly Budget letters = new(perSecond: 500, reserve: 1_000_000);

    /// <summary>Writes a line to the log.</summary>
    /// <param name="isAwaited">Whether somebody looks for just this line: it is written however much there was before.</param>
    public void Tell(string text, bool unknown = false, bool isAwaited = false)
    {
        // parts of it may come from clients, who could write lines of their own
        text = text[..Math.Min(text.Length, LongestLine)].ReplaceLineEndings("\n    ");
        var line = new ServiceLine(string.Concat(text.Where(static letter => letter == '\n' || !char.IsControl(letter))), unknown);
        if (Log is not null)
        {
            Log(line);
            return;
        }

        if (!isAwaited && letters.Take(line.Text.Length, patience: 0) is null)
            return;
        try
        {
            Console.WriteLine(unknown ? "UNKNOWN: " + line.Text : line.Text);
        }
        catch (IOException)
        {
            // the disk of the log may be full, and matches go on
        }
    }
}

/// <summary>Stage lengths: for people, or for tests.</summary>
public enum MatchPace
{
    Relaxed,
    Quick,
}

/// <summary>One line of the service's log. <paramref name="Unknown"/> marks a call, key or packet that the service doesn't know: tests fail on it.</summary>
public sealed record ServiceLine(string Text, bool Unknown = false);
