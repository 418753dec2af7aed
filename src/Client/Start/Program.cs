/*
 * Takes the game from the command line to its exit code. It settles the player's folder and the
 * service first, wakes the village and reads the content while the window opens, then loads the
 * first scene or the gallery and stays in window.Run until the window closes. Photographer and
 * Timekeeper hang on the window's Framed event. The exit code is 2 for a command line that makes
 * no sense, and 1 when the folder, the window or the picture fails.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Duskhollow;

// on Windows the game has no console of its own, but may have been started from one
if (OperatingSystem.IsWindows())
    AttachConsole(-1);

if (args is ["--help" or "-h"])
{
    Console.WriteLine(Launch.Help);
    return 0;
}

if (Launch.Read(args) is not { } launch)
{
    Console.Error.WriteLine(Launch.Help);
    return 2;
}

Memory.Share();
CultureInfo.DefaultThreadCurrentCulture = Writing.On(CultureInfo.CurrentCulture);
// Without DoNotVerify a missing folder would give an empty path, and home would then lie in the
// working directory.
var home = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Duskhollow");
if (launch.Date is { } date)
    home = Path.Combine(home, "date-" + date);
if (launch.SecondsADay is { } day)
{
    // its players have a life of their own
    home = Path.Combine(home, FormattableString.Invariant($"day-{day}"));
    // --day 60 gives 86400 / 60 = 1440. Launch.Read lets only 1 to 86400 through, so day is never
    // zero and the speed never below 1.
    GameTime.Speed = TimeSpan.FromDays(1).TotalSeconds / day;
}

var deployment = Deployment.Load(Path.Combine(AppContext.BaseDirectory, "deployment.json"));
if (launch.Gateway is not null && !deployment.SendTo(launch.Gateway))
{
    Console.Error.WriteLine(Launch.Help);
    return 2;
}

// The with expression makes a copy, so this has to come before the platform takes the deployment.
if (launch.Developer)
    deployment = deployment with { DeveloperTools = true };

var own = Path.Combine(home, launch.Profile);
OpenedLinks? links;
DataFolder data;
try
{
    // Stands before DataFolder, so a second start for the same player ends here without opening
    // the folder that the first one uses.
    links = OpenedLinks.Receive(own, launch.Link, isGuest: launch.Shot is not null || launch.Gallery);
    if (links is null)
    {
        Console.WriteLine("This player's window is open already, and comes to the front. --profile NAME opens one for another player.");
        return 0;
    }

    data = new DataFolder(own);
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException)
{
    // there is no window yet that could tell it
    var texts = new TextTable(Path.Combine(ContentFolder.Find(), "texts"));
    texts.Use(texts.Offered(CultureInfo.CurrentCulture.TwoLetterISOLanguageName) ?? texts.Language);
    Console.Error.WriteLine(error.Message);
    Window.Tell("Duskhollow", (texts.Find("FOLDER_CLOSED") ?? "{0}").Replace("{0}", own));
    return 1;
}

// Variables declared with using end in reverse order: watcher, speaker, game, window, village, and
// the platform last.
using var platform = new Duskhollow.Platform(data)
{
    Deployment = deployment,
    Links = links,
    Permissions = new DesktopPermissions(),
    RemoteValues = new LocalRemoteValues(data.Under("remote-values.json"), LocalRemoteValues.ForPlayers),
};
Duskhollow.Platform.Current = platform;

// the service wakes up while the window opens
using var village = launch.Gallery || launch.Gateway is not null ? null : Village.Enter(Path.Combine(home, "village"), new VillageWishes
{
    Device = static () => DeviceInfo.DeviceId,
    CodeCame = LoginSystem.BringCode,
    EndsWithWindow = launch.Shot is not null,
    SecondsADay = launch.SecondsADay,
    Date = launch.Date,
    Event = launch.Event,
    ExplainsVotes = launch.Developer,
});
if (village is not null)
    deployment.SendTo(Village.Address);

// the content is read while the window opens
var reading = Task.Run(static () =>
{
    var content = Content.Load(ContentFolder.Find());
    content.ReadAhead();
    content.Components.Add(typeof(FirstScene).Assembly);
    return content;
});
// With --shot or --size the remembered place is neither used nor, after the run, overwritten.
var place = launch.Shot is null && launch.Size is null ? new WindowPlace(platform.Data.Preferences) : null;
Window opened;
try
{
    opened = new Window("Duskhollow", launch.Software, launch.Size, last: place?.Last, fills: place?.Fills ?? ScreenFill.No) { PausesWhenMinimised = deployment.PausesWhenMinimised };
}
catch (InvalidOperationException error)
{
    Window.Tell("Duskhollow", error.Message);
    return 1;
}

using var window = opened;

// ends before the window, which takes the sound system along
using var game = new Game(static error =>
{
    EngineLog.Exception(error);
    Duskhollow.Platform.Current.CrashReports.Report(error);
});
using var speaker = new Speaker(game.Mixer);
// Blocks until the content is there; if reading it failed, that same exception comes out here.
var content = reading.GetAwaiter().GetResult();
using (var icon = content.Art.Bitmap("app", 256, 256))
    if (icon is not null)
        window.SetIcon(icon);
using var watcher = ContentWatcher.Begin(content);
if (watcher is not null)
{
    watcher.Mistaken += static mistake => Console.Error.WriteLine(mistake);
    window.Framed += watcher.Look;
}

var photographer = launch is { Shot: { } file, Until: { } name } ? new Photographer(window, game, file, name, launch.Taps, launch.Stay) : null;
if (photographer is not null)
    window.Framed += photographer.Look;

var timekeeper = launch.Times && !launch.Gallery ? new Timekeeper(window) : null;
if (timekeeper is not null)
{
    window.Framed += timekeeper.Look;
    // Arrived comes after at least a second of rest, so Look has already put a sample into the
    // queue at which Weigh peeks.
    if (photographer is not null)
        photographer.Arrived += timekeeper.Weigh;
}

if (launch.Gallery)
{
    content.Components.Add(typeof(StyleGallery).Assembly);
    StyleGallery.Open(game.Root);
}
else
{
    TrackingService.LogEvent(TrackingEventName.INIT_GAME_EVENT);
    FirstScene.Load();
}

links.Called += () => game.Main.Post(window.Raise);

// whoever shuts the computer down, or logs out, ends the game as well as somebody who closes the window
using (PosixSignalRegistration.Create(PosixSignal.SIGTERM, End))
using (PosixSignalRegistration.Create(PosixSignal.SIGINT, End))
using (PosixSignalRegistration.Create(PosixSignal.SIGHUP, End))
    window.Run(game);
place?.Keep(window);

// Closing the window by hand before the picture is saved also leads to 1. Next names the tap still
// to be made, or the screen itself once all taps are through.
if (photographer is null or { Done: true })
    return 0;
Console.Error.WriteLine($"{photographer.Next} couldn't be reached within a minute.");
return 1;

void End(PosixSignalContext signal)
{
    // Keeps the signal from ending the process at once, so that Run returns, the window's place is
    // kept and the using variables are disposed.
    signal.Cancel = true;
    window.Close();
}

[DllImport("kernel32.dll")]
static extern bool AttachConsole(int process);
