/*
 * Shows a countdown beside the number of players, then runs the given action and hides itself.
 * Both forms of SetData end in the one that takes a plain action; it fills in the texts and starts
 * CountDown, which does the rest.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Counts the last seconds before a match down.</summary>
public sealed class RankMatchDelayPopup : BasePopup
{
    [FromTemplate] private float _time = 5;
    [FromTemplate] private SKColor _blueColor;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private Text _txtNumberPlayer = null!;

    private Action? _action;

    public override bool Holds => true;

    public void SetData(MatchingData matchingData, Action<MatchingData> action, string title) =>
        SetData(() => action(matchingData), matchingData.lsParticipants.Count, title);

    public void SetData(Action action, int numberPlayer, string title)
    {
        _titleTxt.Value = title;
        // nobody starts before the last seat is taken, however many there are
        _txtNumberPlayer.Value = $"{numberPlayer}/{numberPlayer}";
        _action = action;
        Start(CountDown);
    }

    private async Task CountDown(Routine routine)
    {
        // Zero is shown for a second too, so the default of 5 gives six steps, and the action runs
        // about six seconds after SetData.
        for (var seconds = _time; seconds >= 0; seconds--)
        {
            _txtTime.Value = $"{Utilities.GetLocalize("start_in")} {Utilities.Coloured(_blueColor, seconds.ToString(CultureInfo.InvariantCulture) + Utilities.GetLocalize("ACRONYM_SECOND"))}...";
            await routine.Seconds(1);
        }

        // Called before hiding, so the popup is still there while the action begins.
        _action?.Invoke();
        Hide();
    }
}
