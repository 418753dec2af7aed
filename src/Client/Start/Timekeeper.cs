using System.Diagnostics;
using System.Globalization;

namespace Duskhollow;

/// <summary>Writes down when each screen showed, counted from the start of the program, and how much memory the game takes.</summary>
internal sealed class Timekeeper()
{
    private static readonly string[] screens = [Constant.SCENE_LOGIN, Constant.SCENE_LOADING, Constant.SCENE_MENU, Constant.SCENE_GAME];

    private readonly DateTime start = Process.GetCurrentProcess().StartTime;
    private string last = "";

    /// <summary>Looks once a frame.</summary>
    public void Look()
    {
        foreach (var screen in UtilityUI.canvasMainTf?.Object.Children ?? [])
            if (screen.Name != last && Array.IndexOf(screens, screen.Name) >= 0 && IsUncovered())
            {
                last = screen.Name;
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{last} {(DateTime.Now - start).TotalMilliseconds:0} ms"));
            }
    }

    /// <summary>Writes how much memory the process holds.</summary>
    public void Weigh()
    {
        using var process = Process.GetCurrentProcess();
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"memory {process.WorkingSet64 >> 20} MB, of it objects {GC.GetTotalMemory(false) >> 20} MB, pictures {Content.Current.Art.Count.Bytes >> 20} MB"));
    }

    // the picture of the start and the cover fade; half of it is enough to see the screen
    private bool IsUncovered()
    {
        var loader = GameInstaller.Instance.GetManager<SceneLoaderAsync>();
        return loader.loadingCG is not { Object.Active: true, Alpha: > 0.5f } && loader.SplashScreen is not { Active: true, Box.Alpha: > 0.5f };
    }
}
