/*
 * Reads the command line as pairs of option and value, then runs in one of three ways: a rehearsal
 * of matches, a village, or the plain service until a signal stops it. The options are an
 * immutable record that each case replaces with a changed copy, so a repeated option's last value
 * holds. The exit code is 2 for a bad command line; the plain service gives 0 after a stop and 1
 * when its port or folder can't be had.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Duskhollow.LocalService;
using Microsoft.AspNetCore.Connections;

const string Usage = """
    The service of Duskhollow. It lets in only this machine; for others it needs a web server with TLS in front of it.

      LocalService --port N           listens at 127.0.0.1:N, 7001 when nothing is said
                   --address URL      how players reach it from outside, such as https://play.example.org
                   --folder DIR       where it keeps its players
                   --village DIR      the same for the windows of one person on this machine, which start it themselves
                   --mark TEXT        what they know their village by; it makes room for one with another mark
                   --day SECONDS      lets a day pass in so many seconds
                   --date YYYY-MM-DD  begins on that day, to see its season
                   --pace quick       hurries matches
                   --event NAMES      starts events of data/calls/events.json, such as pumpkin_night,Noel2020
                   --role NAME        the role of the first person in each match
                   --explain votes    tells in the log why computer players vote as they do
                   --matches N        lets computer players play N matches and tells how they went
    """;

// what it writes goes to programs, and people read it in their own languages
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
var options = new ServiceOptions { Port = 7001, Folder = "service-folder" };
double? secondsADay = null;
DateTimeOffset? date = null;
var isVillage = false;
for (var i = 0; i < args.Length; i += 2)
{
    // An option at the end without its value fails its guard below and so ends in the usage text.
    var value = i + 1 < args.Length ? args[i + 1] : "";
    switch (args[i])
    {
        // NumberStyles.None takes digits only, so a sign or a blank is refused; with the limit
        // this leaves 0 to 65535.
        case "--port" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var port) && port < 65536:
            options = options with { Port = port };
            break;
        case "--folder" when value.Length > 0:
            options = options with { Folder = value };
            break;
        case "--address" when Uri.TryCreate(value, UriKind.Absolute, out var address) && address.Scheme is "http" or "https":
            options = options with { PublicAddress = address };
            break;
        case "--village" when value.Length > 0:
            options = options with { Folder = value };
            isVillage = true;
            break;
        case "--mark" when value.Length > 0:
            options = options with { Mark = value };
            break;
        // 86400 is a real day's length, so time can be hurried but not slowed: 3600 makes a day
        // pass in an hour.
        case "--day" when double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 1 and <= 86400:
            secondsADay = seconds;
            break;
        // The date is read as midnight UTC and moved to noon, which keeps the same calendar day in
        // zones up to almost twelve hours away.
        case "--date" when DateTimeOffset.TryParseExact(value, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var chosen):
            date = chosen.AddHours(12);
            break;
        case "--pace" when value == "quick":
            options = options with { Pace = MatchPace.Quick };
            break;
        case "--event" when value.Length > 0:
            options = options with { Event = value };
            break;
        case "--role" when Enum.TryParse<RoleCode>(value, ignoreCase: true, out var role):
            options = options with { OwnRole = (int)role };
            break;
        case "--explain" when value == "votes":
            options = options with { ExplainsVotes = true };
            break;
        // Runs at once, inside the loop: options to its left count, those to its right aren't
        // read, and the clock made below doesn't reach it.
        case "--matches" when int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var matches) && matches > 0:
            new Rehearsal(options).Print(matches, Console.Out);
            return 0;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}

// Waits for the end of the loop, so that the clock gets the final folder wherever --folder stood.
// With a date alone, a day keeps its 86400 seconds.
if (secondsADay is not null || date is not null)
    options = options with { Clock = new FastClock(secondsADay ?? TimeSpan.FromDays(1).TotalSeconds, options.Folder, date) };
if (isVillage)
    return await VillageKeeper.Run(options);

var stop = new TaskCompletionSource();
// Registered before the service starts, so a signal during the start isn't lost: the wait below
// then ends at once.
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
try
{
    // Disposed on leaving the try block, so the service has shut down before the exit code is
    // returned.
    await using var service = await ServiceHost.Start(options);
    options.Tell($"The service listens at {service.Address}. Ctrl+C stops it.");
    await stop.Task;
    return 0;
}
catch (IOException error) when (error.InnerException is AddressInUseException)
{
    Console.Error.WriteLine($"Another program listens at port {options.Port}.");
}
catch (Exception error) when (error is FolderInUseException || DiskTrouble.Of(error) is not null)
{
    Console.Error.WriteLine(error.Message);
}

// Reached only from the two handlers above; an exception that neither filter accepts ends the
// process unhandled.
return 1;

void Stop(PosixSignalContext signal)
{
    // Without this the signal's default action would end the process before the service is
    // disposed. A second signal is harmless to TrySetResult, where SetResult would throw.
    signal.Cancel = true;
    stop.TrySetResult();
}
