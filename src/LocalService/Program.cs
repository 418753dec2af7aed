using System.Globalization;
using Duskhollow.LocalService;

const string Usage = "Usage: LocalService [--port N] [--folder DIR | --village DIR] [--day SECONDS] [--pace quick] [--role NAME] [--matches N]";

var options = new ServiceOptions { Port = 7001, Folder = "service-folder" };
double? secondsADay = null;
var isVillage = false;
for (var i = 0; i < args.Length; i += 2)
{
    var value = i + 1 < args.Length ? args[i + 1] : "";
    switch (args[i])
    {
        case "--port" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var port) && port < 65536:
            options = options with { Port = port };
            break;
        case "--folder" when value.Length > 0:
            options = options with { Folder = value };
            break;
        case "--village" when value.Length > 0:
            options = options with { Folder = value };
            isVillage = true;
            break;
        case "--day" when double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 1 and <= 86400:
            secondsADay = seconds;
            break;
        case "--pace" when value == "quick":
            options = options with { Pace = MatchPace.Quick };
            break;
        case "--role" when Enum.TryParse<RoleCode>(value, ignoreCase: true, out var role):
            options = options with { OwnRole = (int)role };
            break;
        case "--matches" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var matches) && matches > 0:
            new Rehearsal(options).Print(matches, Console.Out);
            return 0;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}

if (secondsADay is { } day)
{
    options = options with { Clock = new FastClock(day, options.Folder) };
}

if (isVillage)
{
    await VillageKeeper.Run(options);
    return 0;
}

await using var service = await ServiceHost.Start(options);
options.Tell($"The service listens at {service.Address}. Ctrl+C stops it.");

var stop = new TaskCompletionSource();
Console.CancelKeyPress += (_, press) =>
{
    press.Cancel = true;
    stop.TrySetResult();
};
await stop.Task;
return 0;
