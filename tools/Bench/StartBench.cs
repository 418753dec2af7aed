using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.Bench;

/// <summary>How long a player waits for home, how often the game stutters on the first way through it and in the first match, how busy it is at rest and by night, and how much memory matches leave behind. Runs the real program, with a village and players of its own.</summary>
internal static class StartBench
{
    private const int Rounds = 3;
    private const string Tall = "1080x1920";
    private const string Wide = "1920x1080";
    private const string New = "--tap btnLoginGuest,btnCompleted,closeBtn,";
    private const string FirstMatch = "_btnGameMode,btnStart," + Ending;
    private const string NextMatch = "_btnGameMode,btnTextMode," + Ending;
    private const string Ending = "_btnViewGameOverBtnNoVoiceMode,_btnContinue,btn_claim_reward";
    private const string Slow = @"(\d+) frames above";
    private const string Busy = @"busy (\d+) %";
    private const string Memory = @"memory (\d+) MB";

    private static readonly Course[] courses =
    [
        new("slow frames, first way", Tall, New + "shopTabBtn,inventoryTabBtn,friendTabBtn,clanTabBtn,homeTabBtn --until _btnGameMode", Slow),
        new("slow frames, first match", Tall, New + FirstMatch + " --until _btnGameMode", Slow, "--pace quick --role Seer"),
        new("to home, known player", Tall, "--until Menu", @"Menu (\d+) ms", IsKnown: true),
        new("home at rest", Tall, "--until _btnGameMode --tap shopTabBtn,homeTabBtn --stay 10", Busy, IsKnown: true),
        new("home at rest, wide", Wide, "--until _btnGameMode --tap shopTabBtn,homeTabBtn --stay 10", Busy, IsKnown: true),
        new("first night", Tall, New + "_btnGameMode,btnStart --until _goCurtainFirstNight --stay 6", Busy, "--role Seer"),
        new("first night, wide", Wide, New + "_btnGameMode,btnStart --until _goCurtainFirstNight --stay 6", Busy, "--role Seer"),
        new("memory at home", Tall, New[..^1] + " --until _btnGameMode --stay 30", Memory),
        new("memory after 5 matches", Tall, New + FirstMatch + string.Concat(Enumerable.Repeat("," + NextMatch, 4)) + " --until _btnGameMode --stay 30", Memory, "--pace quick"),
    ];

    /// <param name="other">Another build of the game (its Duskhollow.dll) that runs in turn with this one.</param>
    /// <param name="only">Words in the names of the courses to run; none runs all.</param>
    public static void Run(string? other, IReadOnlyCollection<string> only)
    {
        string[] games = other is null ? [typeof(Platform).Assembly.Location] : [typeof(Platform).Assembly.Location, other];
        var folder = Directory.CreateTempSubdirectory("duskhollow-bench-").FullName;
        Console.WriteLine($"{"The whole program",-26}{"",7}{"figure",8}{"pieces",8}   (a piece is a fixed amount of work: it tells busy minutes from quiet ones)");
        foreach (var course in courses.Where(course => only.Count == 0 || only.Any(course.Name.Contains)))
        {
            var figures = Array.ConvertAll(games, static _ => new List<double>());
            for (var round = 0; round < Rounds; round++)
                for (var i = 0; i < games.Length; i++)
                {
                    // everybody is new only once
                    var player = Path.Combine(folder, course.IsKnown ? $"known{i}" : $"{course.Name} {round} {i}");
                    if (course.IsKnown && !Directory.Exists(player))
                        Play(games[i], player, courses[0]);
                    var before = Yardstick.Measure();
                    var told = Play(games[i], player, course);
                    var piece = (before + Yardstick.Measure()) / 2;
                    var figure = Regex.Matches(told, course.Figure) is [.., var last] ? double.Parse(last.Groups[1].Value, CultureInfo.InvariantCulture) : double.NaN;
                    figures[i].Add(figure);
                    Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{course.Name,-26}{(i == 0 ? "this" : "other"),7}{figure,8:0}{figure / piece,8:0.00}   {told}"));
                }

            Console.WriteLine($"{course.Name,-26} median {string.Join(" against ", figures.Select(static all => all.Order().ElementAt(Rounds / 2)))}");
        }

        Directory.Delete(folder, recursive: true);
    }

    private static string Play(string game, string folder, Course course)
    {
        Directory.CreateDirectory(folder);
        using var village = course.Village is { } wishes
            ? Start(folder, ["dotnet", Path.Combine(Path.GetDirectoryName(game)!, "Duskhollow.LocalService.dll"), "--port", "0", "--folder", Path.Combine(folder, "village"), .. wishes.Split(' ')])
            : null;
        string[] gateway = [];
        if (village is not null)
        {
            var awake = new TaskCompletionSource<string>();
            village.OutputDataReceived += (_, line) => awake.TrySetResult(line.Data ?? "");
            village.BeginOutputReadLine();
            gateway = ["--gateway", Regex.Match(awake.Task.Result, @"http://[\d.:]+\d").Value];
        }

        var virtually = OperatingSystem.IsLinux() && Environment.GetEnvironmentVariable("DISPLAY") is null && Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is null;
        string[] screen = virtually ? ["xvfb-run", "-a", "-s", $"-screen 0 {course.Size}x24"] : [];
        using var process = Start(folder, [.. screen, "dotnet", game, "--software", "--times", "--size", course.Size, "--shot", Path.Combine(folder, "end.png"), .. gateway, .. course.Way.Split(' ')]);
        // only its figures: it also tells what goes on
        var told = process.StandardOutput.ReadToEnd().Split('\n').Where(static line => Regex.IsMatch(line, @"^(\w+ \d+ ms|memory |busy )"));
        process.WaitForExit();
        village?.Kill();
        village?.WaitForExit();
        return process.ExitCode == 0 ? string.Join(", ", told) : $"the end of the way wasn't reached (the game ended with {process.ExitCode})";
    }

    private static Process Start(string folder, string[] command)
    {
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true, RedirectStandardError = true };
        start.Environment["XDG_DATA_HOME"] = folder;
        var process = Process.Start(start)!;
        process.ErrorDataReceived += static (_, _) => { };
        process.BeginErrorReadLine();
        return process;
    }

    /// <param name="Size">Of the window.</param>
    /// <param name="Way">What is tapped, and where it ends.</param>
    /// <param name="Figure">Where the program tells the figure.</param>
    /// <param name="Village">What a village of its own is told; null leaves that to the game.</param>
    /// <param name="IsKnown">Whether the player was there before.</param>
    private sealed record Course(string Name, string Size, string Way, string Figure, string? Village = null, bool IsKnown = false);
}
