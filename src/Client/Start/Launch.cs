using System.Globalization;

namespace Duskhollow;

/// <summary>What was asked for on the command line.</summary>
public sealed record Launch
{
    /// <summary>What the command line understands. Whoever got the game without its source has no ./play.</summary>
    public static string Help => Environment.ProcessPath is { } own && Path.GetFileNameWithoutExtension(own) != "dotnet" ? Usage.Replace("./play", Path.GetFileName(own)) : Usage;

    private const string Usage = """
        Duskhollow

          ./play                            starts the game, with a village of its own
          ./play --profile NAME             as another player of the same village, beside a running game
          ./play --gateway HOST             plays on the service at that host; http://HOST:PORT when it speaks without TLS
          ./play --day SECONDS              lets a day pass in so many seconds, such as 60, in a village of its own
          ./play --date YYYY-MM-DD          begins on that day, in a village of its own, to see its season
          ./play --event NAME,NAME ...      starts events, such as pumpkin_night, when the village wakes up
          ./play LINK                       opens a view of home, such as duskhollow://open/dkv/menu?Leaderboard
          ./play --gallery                  shows every widget and style
          ./play --shot FILE --until NAME   saves a picture as soon as that screen or template shows, and ends
          ./play --tap NAME,NAME ...        taps these on the way there, each as soon as it can be
          ./play --stay SECONDS             looks at that screen for so long before it takes the picture
          ./play --times                    writes when each screen showed, and with --shot the memory, the processor time and the slow frames until there
          ./play --size 1080x1920           size of the window
          ./play --software                 draws without the GPU
          ./play --developer                with short cuts for developers; the key ` shows the log
        """;

    /// <summary>Whose data is used; each profile is a player of its own.</summary>
    public string Profile { get; init; } = "default";

    /// <summary>Host of the game's gateway; null plays in the own village on this machine.</summary>
    public string? Gateway { get; init; }

    /// <summary>A link that names the view to open; a running window takes it over.</summary>
    public string? Link { get; init; }

    /// <summary>Where to save a picture.</summary>
    public string? Shot { get; init; }

    /// <summary>The screen or template to take it of.</summary>
    public string? Until { get; init; }

    /// <summary>What to tap on the way there.</summary>
    public IReadOnlyList<string> Taps { get; init; } = [];

    /// <summary>Seconds to look at it before that.</summary>
    public double Stay { get; init; }

    /// <summary>How long a day takes; null for a real one.</summary>
    public double? SecondsADay { get; init; }

    /// <summary>The day on which the village begins; null for today.</summary>
    public string? Date { get; init; }

    /// <summary>Events that begin with the village, with commas between them.</summary>
    public string? Event { get; init; }

    public bool Gallery { get; init; }

    public bool Software { get; init; }

    public bool Developer { get; init; }

    /// <summary>Whether to write down how long the start takes.</summary>
    public bool Times { get; init; }

    public (int Width, int Height)? Size { get; init; }

    /// <summary>Reads the command line; null when something in it makes no sense.</summary>
    public static Launch? Read(IReadOnlyList<string> args)
    {
        var launch = new Launch();
        for (var i = 0; i < args.Count; i++)
        {
            var value = i + 1 < args.Count ? args[i + 1] : null;
            switch (args[i])
            {
                case var link when link.StartsWith("duskhollow://", StringComparison.Ordinal):
                    launch = launch with { Link = link };
                    continue;
                case "--gallery":
                    launch = launch with { Gallery = true };
                    continue;
                case "--software":
                    launch = launch with { Software = true };
                    continue;
                case "--developer":
                    launch = launch with { Developer = true };
                    continue;
                case "--times":
                    launch = launch with { Times = true };
                    continue;
                case "--profile" when value is not null && IsName(value) && !IsTaken(value):
                    launch = launch with { Profile = value };
                    break;
                case "--gateway" when value is not null:
                    launch = launch with { Gateway = value };
                    break;
                case "--day" when double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var day) && day is >= 1 and <= 86400:
                    launch = launch with { SecondsADay = day };
                    break;
                case "--date" when DateTime.TryParseExact(value, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out _):
                    launch = launch with { Date = value };
                    break;
                case "--event" when value is not null && value.Split(',').All(IsName):
                    launch = launch with { Event = value };
                    break;
                case "--shot" when value is not null:
                    launch = launch with { Shot = value };
                    break;
                case "--until" when value is not null:
                    launch = launch with { Until = value };
                    break;
                case "--tap" when value is not null:
                    launch = launch with { Taps = value.Split(',') };
                    break;
                case "--stay" when double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 0 and <= 3600:
                    launch = launch with { Stay = seconds };
                    break;
                case "--size" when value?.Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height) && width > 0 && height > 0:
                    launch = launch with { Size = (width, height) };
                    break;
                default:
                    return null;
            }

            i++;
        }

        return launch.Shot is null == launch.Until is null && (launch.Taps.Count == 0 || launch.Shot is not null) ? launch : null;
    }

    // folders beside those of the players
    private static bool IsTaken(string profile) => profile is "village" or "drawn" || profile.StartsWith("day-", StringComparison.Ordinal);

    // it becomes a folder
    private static bool IsName(string text) => text.Length is > 0 and <= 40 && text.All(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_');
}
