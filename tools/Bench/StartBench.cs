using System.Diagnostics;
using Duskhollow.Engine;

namespace Duskhollow.Bench;

/// <summary>How long a player waits for the log-in screen and for home, and how much memory the game takes there. Runs the real program, with a village and players of its own.</summary>
internal static class StartBench
{
    private const int Starts = 3;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("duskhollow-bench-").FullName;
        Console.WriteLine("From the start of the program (a window of 1080 x 1920; the village starts, too)");
        Console.WriteLine($"  {"a new player",-16}{Start(folder, "--tap", "btnLoginGuest,btnCompleted")}");
        for (var i = 1; i <= Starts; i++)
            Console.WriteLine($"  {$"known, time {i}",-16}{Start(folder)}");
        Directory.Delete(folder, recursive: true);
    }

    private static string Start(string folder, params string[] way)
    {
        var game = typeof(Platform).Assembly.Location;
        var virtually = OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null;
        string[] screen = virtually ? ["xvfb-run", "-a", "-s", "-screen 0 1200x2000x24"] : [];
        string[] command = [.. screen, "dotnet", game, "--times", "--size", "1080x1920", "--shot", Path.Combine(folder, "home.png"), "--until", "Menu", .. way];
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = folder;
        using var process = Process.Start(start)!;
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
        var told = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        process.WaitForExit();
        return process.ExitCode == 0 ? string.Join(", ", told) : $"home didn't show (the game ended with {process.ExitCode})";
    }
}
