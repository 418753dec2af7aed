using System.Diagnostics;
using System.Globalization;

namespace Duskhollow;

/// <summary>Writes down when each screen showed, counted from the start of the program, and how much memory and processor time the game takes.</summary>
internal sealed class Timekeeper(Window window)
{
    // longer ones are seen as a stutter
    private const double SlowFrame = 0.033;

    // for so many seconds it looks back when it tells how busy the game is
    private const int Span = 5;

    private static readonly string[] screens = [Constant.SCENE_LOGIN, Constant.SCENE_LOADING, Constant.SCENE_MENU, Constant.SCENE_GAME];

    private readonly DateTime start = Process.GetCurrentProcess().StartTime;
    private readonly Queue<(double Time, double Worked)> seconds = [];
    private double next;
    private string last = "";
    private int slowFrames;

    /// <summary>Looks once a frame.</summary>
    public void Look()
    {
        slowFrames += window.Worked > SlowFrame ? 1 : 0;
        if (Game.Current.Real.Time >= next)
        {
            next = Game.Current.Real.Time + 1;
            seconds.Enqueue((Game.Current.Real.Time, Environment.CpuUsage.TotalTime.TotalSeconds));
            if (seconds.Count > Span)
                seconds.Dequeue();
        }

        foreach (var screen in UtilityUI.canvasMainTf?.Object.Children ?? [])
            if (screen.Name != last && Array.IndexOf(screens, screen.Name) >= 0 && IsUncovered())
            {
                last = screen.Name;
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{last} {(DateTime.Now - start).TotalMilliseconds:0} ms"));
            }
    }

    /// <summary>Writes what the process holds, and how busy it was lately.</summary>
    public void Weigh()
    {
        using var process = Process.GetCurrentProcess();
        var (time, worked) = seconds.Peek();
        var busy = (Environment.CpuUsage.TotalTime.TotalSeconds - worked) / Math.Max(0.001, Game.Current.Real.Time - time);
        Console.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"memory {process.WorkingSet64 >> 20} MB, of it objects {GC.GetTotalMemory(false) >> 20}"
            + $" MB, pictures {Content.Current.Art.Count.Bytes >> 20} MB"));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"busy {busy * 100:0} % of a core, {slowFrames} frames above {SlowFrame * 1000:0} ms"));
    }

    // the picture of the start and the cover fade; half of it is enough to see the screen
    private bool IsUncovered()
    {
        var loader = GameInstaller.Instance.GetManager<SceneLoaderAsync>();
        return loader.loadingCG is not { Object.Active: true, Alpha: > 0.5f } && loader.SplashScreen is not { Active: true, Box.Alpha: > 0.5f };
    }
}
