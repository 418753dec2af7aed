using System.Globalization;

namespace Duskhollow;

/// <summary>How far a player is on the pass, in a bar, a star and a line of text. What has changed since it was last shown moves.</summary>
public sealed class PassProgress(Bar bar, Text txtLevel, Text txtProgress)
{
    private const float Seconds = 0.5f;
    private const float Pulse = 2;

    private int _oldExp;
    private int _oldLevel;

    /// <summary>The part of the present level that is done, and how it reads.</summary>
    public static (float Share, string Text) Of(ProgressStar progress)
    {
        var (points, span) = (progress.Current - progress.TargetOld, progress.Target - progress.TargetOld);
        return points >= span
            ? (1, "MAX")
            : ((float)(points / span), string.Format(CultureInfo.CurrentCulture, "{0:N0} / {1:N0}", (long)points, (long)span));
    }

    public void Show(ProgressStar progress)
    {
        var (share, text) = Of(progress);
        var (exp, level) = ((int)progress.Current, (int)progress.Level);
        var (oldExp, oldLevel) = (_oldExp, _oldLevel);
        (_oldExp, _oldLevel) = (exp, level);
        txtProgress.Value = text;
        if (oldExp == 0 && oldLevel == 0)
        {
            bar.Amount = share;
            ShowLevel();
        }
        else if (level != oldLevel)
        {
            bar.AmountTo(1, Seconds).Then(() =>
            {
                bar.Amount = 0;
                ShowLevel();
                txtLevel.ScaleTo(Pulse, Seconds).Then(() => txtLevel.ScaleTo(1, Seconds));
                if (share > 0)
                    bar.AmountTo(share, Seconds);
            });
        }
        else
        {
            ShowLevel();
            bar.AmountTo(share, Seconds);
        }

        void ShowLevel() => txtLevel.Value = level.ToString(CultureInfo.CurrentCulture);
    }
}
