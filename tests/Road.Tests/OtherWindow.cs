using System.Diagnostics;

namespace Duskhollow.Road.Tests;

/// <summary>A second window in the same village: a process of its own, in which another player follows a script. Each of the two has a line of its own.</summary>
internal sealed class OtherWindow : IDisposable
{
    private const string Village = "DUSKHOLLOW_OTHER_VILLAGE";
    private const string Front = "DUSKHOLLOW_OTHER_FRONT";
    private const string Friend = "DUSKHOLLOW_OTHER_FRIEND";
    private const string Notes = "DUSKHOLLOW_OTHER_NOTES";

    private readonly string folder = Directory.CreateTempSubdirectory("duskhollow-other-").FullName;
    private readonly Process process;
    private readonly Task<string> output;

    /// <param name="player">Who sits at the first window, and is home already.</param>
    /// <param name="script">The name of the explicit test that plays the other one.</param>
    /// <param name="microphone">What the other one's microphone hears, as samples.</param>
    public OtherWindow(Traveller player, string script, byte[]? microphone = null)
    {
        var start = new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet", [typeof(OtherWindow).Assembly.Location, "--explicit", "only", "--filter-method", "*." + script, "--no-ansi", "--progress", "off"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment[Village] = player.Link.Target!.ToString();
        start.Environment[Front] = player.Link.Address.ToString();
        start.Environment[Friend] = GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId;
        start.Environment[Notes] = Path.Combine(folder, "notes");
        if (microphone is not null)
        {
            var sound = Path.Combine(folder, "sound");
            File.WriteAllBytes(sound, microphone);
            start.Environment["SDL_AUDIO_DRIVER"] = "disk";
            start.Environment["SDL_AUDIO_DISK_INPUT_FILE"] = sound;
            start.Environment["SDL_AUDIO_DISK_OUTPUT_FILE"] = "/dev/null";
        }

        process = Process.Start(start)!;
        output = process.StandardOutput.ReadToEndAsync();
        _ = process.StandardError.ReadToEndAsync();
    }

    /// <summary>In the other window: who sits at the first one.</summary>
    public static string FriendId => Environment.GetEnvironmentVariable(Friend)!;

    /// <summary>In the other window: a game that finds the village, through a line of its own.</summary>
    public static Traveller Open(string? album = null)
    {
        var player = new Traveller(album: album, village: new Uri(Environment.GetEnvironmentVariable(Village) ?? throw new InvalidOperationException("Only another test starts this one.")));
        // the service gives everybody the address of the first line
        HostTable.Map(new Uri(Environment.GetEnvironmentVariable(Front)!).Authority, player.Link.Address);
        return player;
    }

    /// <summary>In the other window: leaves word for the first one.</summary>
    public static void Note(IEnumerable<string> lines) => File.WriteAllLines(Environment.GetEnvironmentVariable(Notes)!, lines);

    /// <summary>Waits for the end of the script, and returns what it has noted.</summary>
    public string[] End(Traveller player)
    {
        player.Until(() => process.HasExited, "the other window has done its part");
        Assert.True(process.ExitCode == 0, output.Result);
        return File.ReadAllLines(Path.Combine(folder, "notes"));
    }

    public void Dispose()
    {
        if (!process.HasExited)
        {
            process.Kill(entireProcessTree: true);
            process.WaitForExit();
        }

        if (process.ExitCode != 0)
            TestContext.Current.TestOutputHelper?.WriteLine(output.Result);

        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
