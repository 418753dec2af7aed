/*
 * Shows a loading progress that follows the clock and not the work done. PlayFakeLoading moves the
 * bar along a curve and starts the hints, StopFakeLoading halts the bar, and IncreasePercent runs
 * bar and number to a given value and then calls back. Stop the first before the last, since both
 * write the same bar and text.
 */
using System.Globalization;

namespace Duskhollow;

// What the player sees meanwhile: a bar that goes by the clock, and a hint now and then.
public sealed partial class SceneLoadingManager
{
    private const float FullAt = 98;
    private const float LastSeconds = 0.3f;
    private const float SecondsPerHint = 6;
    private const int HintCount = 27;

    [FromTemplate] private Bar _progressBar = null!;
    [FromTemplate] private Text _percentTxt = null!;
    [FromTemplate] private Text _hintTxt = null!;
    [FromTemplate] private Curve _animationCurve = null!;

    private Routine? _coFakeLoading;
    private Tween? _loadingTween;

    private void PlayFakeLoading()
    {
        _coFakeLoading = Start(async routine =>
        {
            var duration = (float)Technical.loadingSceneFakeLoadingDurationInSeconds;
            for (var timer = 0f; timer <= duration; timer += Game.Current.Clock.Delta)
            {
                // The number stays between 1 and 98, while the bar is scaled to be full at 98: at
                // 49 percent it stands at 0.5.
                var percent = Math.Clamp(_animationCurve.At(timer / duration) * 100, 1, FullAt);
                _progressBar.Amount = percent / FullAt;
                ShowPercent(MathF.Round(percent));
                await routine.NextFrame();
            }
        });
        Start(ShowHints);
    }

    private void StopFakeLoading() => _coFakeLoading?.Stop();

    private async Task ShowHints(Routine routine)
    {
        for (var last = 0; ;)
        {
            var hint = Random.Shared.Next(1, HintCount);
            // Next gives 1 to 26, and moving up whatever reaches the last number skips that one:
            // after 5, draws 1 to 4 stay and 5 to 26 become 6 to 27. So no hint comes twice in a
            // row.
            last = hint >= last ? hint + 1 : hint;
            _hintTxt.Value = _nbRetry > 0 ? "LOADING_SLOW" : FormattableString.Invariant($"HINT_{last}");
            await routine.Seconds(SecondsPerHint);
        }
    }

    private void IncreasePercent(int from, int to, Action onDone)
    {
        _loadingTween?.Kill();
        _loadingTween = _progressBar.AmountTo(to / 100f, LastSeconds).Then(onDone);
        Start(routine => CountNumber(routine, from, to, LastSeconds));
    }

    private async Task CountNumber(Routine routine, int from, int to, float duration)
    {
        for (var timer = 0f; timer < duration; timer += Game.Current.Clock.Delta)
        {
            ShowPercent((int)(from + (to - from) * (timer / duration)));
            await routine.NextFrame();
        }

        // The loop ends on a frame that may fall short of the target, so the exact number is set
        // here.
        ShowPercent(to);
    }

    private void ShowPercent(float percent) => _percentTxt.Value = string.Format(CultureInfo.InvariantCulture, "{0}%", percent);
}
