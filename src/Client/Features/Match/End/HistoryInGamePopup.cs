/*
 * Turns the recorded stages of a match into a column of cards, in the order the records come, with
 * one more card at the bottom for the outcome. SetData parts each stage's events: those that
 * belong to the game's end are gathered across all stages for that last card, the others become
 * lines on the stage's own card. Add copies the item template into the container, and the copy
 * fills in its own texts and tint.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What happened in a match, one card for each stage.</summary>
public sealed class HistoryInGamePopup : BasePopup
{
    /// <summary>
    /// A stage that is missing here, such as Night, yields null, and its card keeps the tint of the
    /// template.
    /// </summary>
    private static readonly Dictionary<TimeSystem.Stage, string> colours = new()
    {
        [TimeSystem.Stage.Day] = "#3F86C8", [TimeSystem.Stage.Voting] = "#A8435F", [TimeSystem.Stage.EndVoting] = "#A8435F", [TimeSystem.Stage.End] = "#B07A2A",
    };

    [FromTemplate] private Pattern<HistoryInGameItem> _historyItem = null!;
    [FromTemplate] private Box _containerTf = null!;

    /// <param name="nameOf">Who sat at a seat, where that is known.</param>
    public void SetData(IReadOnlyList<StageRecord> stages, Func<int, string?>? nameOf = null)
    {
        var end = "";
        foreach (var stage in stages)
        {
            var counted = stage.stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day;
            var name = stage.stage.ToString().ToUpperInvariant();
            // Day and Night carry their iteration, so the second day reads as the text for "Day"
            // followed by 2. Other stages are looked up by their upper-case name, Voting as
            // "VOTING".
            var title = counted ? Utilities.GetLocalize(stage.stage == TimeSystem.Stage.Day ? "Day" : "NIGHT") + stage.iteration.ToString(CultureInfo.InvariantCulture) : Utilities.GetLocalize(name);
            var lines = new List<(int Seat, string Text)>();
            foreach (var happened in stage.lsStageEvent)
            {
                var message = happened.GetLocalizeMessage(nameOf);
                if (happened.IsBelongToGameEndStage())
                    end += message;
                else
                    lines.Add((happened.GetSeatIndex(), message));
            }

            // The sort is stable: events at seats 5, 2, 5 come out as 2, 5, 5, with both of seat 5
            // still in recorded order.
            Add(counted ? $"<sprite name=\"{name}\"> " : "", title, string.Join('\n', lines.OrderBy(static line => line.Seat).Select(static line => line.Text)), stage.stage);
        }

        Add("", Utilities.GetLocalize("MATCH_END_GAME"), end, TimeSystem.Stage.End);
    }

    private void Add(string icon, string title, string text, TimeSystem.Stage stage) =>
        _historyItem.Copy(_containerTf).SetData($"{icon}<color=#FFD84D><b>{title}</b></color>", text, colours.GetValueOrDefault(stage));
}

/// <summary>One stage of the history.</summary>
public sealed class HistoryInGameItem : Component
{
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _contentTxt = null!;
    [FromTemplate] private Image _imgCard = null!;

    public void SetData(string title, string msg, string? colour)
    {
        _titleTxt.Value = title;
        _contentTxt.Value = msg;
        // A stage without lines shows only its title, and takes no room for an empty text.
        _contentTxt.Object.SetActive(msg != "");
        if (colour is not null)
            _imgCard.Write("tint", colour);
    }
}
