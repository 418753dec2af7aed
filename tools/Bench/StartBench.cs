using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.Bench;

/// <summary>How long a player waits for home, how often the game stutters on the first way through it, and how busy and large it is while home is at rest. Runs the real program, with a village and players of its own.</summary>
internal static class StartBench
{
    private const int Rounds = 3;

    /// <summary>What is measured, the size of the window, the way there, and where the program tells the figure.</summary>
    private static readonly (string Name, string Size, string Way, string Figure)[] courses =
    [
        ("slow frames, first way", "1080x1920", "--until _btnGameMode --tap btnLoginGuest,btnCompleted,shopTabBtn,inventoryTabBtn,friendTabBtn,clanTabBtn,homeTabBtn", @"(\d+) frames above"),
        ("to home, known player", "1080x1920", "--until Menu", @"Menu (\d+) ms"),
        ("home at rest", "1080x1920", "--until _btnGameMode --tap shopTabBtn,homeTabBtn --stay 10", @"busy (\d+) %"),
        ("home at rest, wide", "1920x1080", "--until _btnGameMode --tap shopTabBtn,homeTabBtn --stay 10", @"busy (\d+) %"),
    ];

    /// <param name="other">Another build of the game (its Duskhollow.dll) that runs in turn with this one.</param>
    public static void Run(string? other)
    {
        string[] games = other is null ? [typeof(Platform).Assembly.Location] : [typeof(Platform).Assembly.Location, other];
        var folders = Array.ConvertAll(games, static _ => Directory.CreateTempSubdirectory("duskhollow-bench-").FullName);
        Console.WriteLine($"{"The whole program",-26}{"",7}{"figure",8}{"pieces",8}   (a piece is a fixed amount of work: it tells busy minutes from quiet ones)");
        foreach (var course in courses)
            for (var round = 0; round < Rounds; round++)
                for (var i = 0; i < games.Length; i++)
                {
                    var before = Yardstick.Measure();
                    // everybody is new only once
                    var told = Play(games[i], Path.Combine(folders[i], course == courses[0] ? $"new{round}" : "new0"), course.Size, course.Way);
                    var piece = (before + Yardstick.Measure()) / 2;
                    var figure = Regex.Match(told, course.Figure) is { Success: true } match ? double.Parse(match.Groups[1].Value, CultureInfo.InvariantCulture) : double.NaN;
                    Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{course.Name,-26}{(i == 0 ? "this" : "other"),7}{figure,8:0}{figure / piece,8:0.00}   {told}"));
                }

        foreach (var folder in folders)
            Directory.Delete(folder, recursive: true);
    }

    private static string Play(string game, string folder, string size, string way)
    {
        var virtually = OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null;
        string[] screen = virtually ? ["xvfb-run", "-a", "-s", $"-screen 0 {size}x24"] : [];
        Directory.CreateDirectory(folder);
        string[] command = [.. screen, "dotnet", game, "--software", "--times", "--size", size, "--shot", Path.Combine(folder, "home.png"), .. way.Split(' ')];
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = folder;
        using var process = Process.Start(start)!;
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
        var told = process.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        process.WaitForExit();
        return process.ExitCode == 0 ? string.Join(", ", told) : $"the end of the way wasn't reached (the game ended with {process.ExitCode})";
    }
}
