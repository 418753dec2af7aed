using System.Globalization;

namespace Duskhollow;

// What the first screen shows while the program starts.
public sealed partial class PlayfabManager
{
    private const string TEXT_LOADING_FORMAT = "Loading Assets {0}%";
    private const float longestStart = 20;

    private Routine? _coFakeLoading;

    public void StartFakeLoading() => _coFakeLoading = Start(PlayFakeLoading);

    public void StopFakeLoading() => _coFakeLoading?.Stop();

    // nobody knows how long it takes: quick at first, then ever slower, and never quite there
    private async Task PlayFakeLoading(Routine routine)
    {
        for (var elapsed = 0f; elapsed <= longestStart; elapsed += Game.Current.Clock.Delta)
        {
            var left = 1 - elapsed / longestStart;
            ShowLoading(Math.Clamp((1 - left * left) * 100, 1, 98));
            await routine.NextFrame();
        }
    }

    private static void ShowLoading(float percent)
    {
        if (Game.Current.Find<SplashScreenController>() is { } splash)
            splash.Progress = string.Format(CultureInfo.InvariantCulture, Content.Current.Texts.Get(TEXT_LOADING_FORMAT), MathF.Round(percent));
    }
}
