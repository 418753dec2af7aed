using System.Globalization;

namespace Duskhollow;

/// <summary>What happened in a match, one card for each stage.</summary>
public sealed class HistoryInGamePopup : BasePopup
{
    private static readonly Dictionary<TimeSystem.Stage, string> colours = new()
    {
        [TimeSystem.Stage.Day] = "#3F86C8", [TimeSystem.Stage.Voting] = "#A8435F", [TimeSystem.Stage.End] = "#B07A2A",
    };

    [FromTemplate] private Pattern<HistoryInGameItem> _historyItem = null!;
    [FromTemplate] private Box _containerTf = null!;

    /// <param name="nameOf">Who sat at a seat, where that is known.</param>
    public void SetData(IReadOnlyList<StageRecord> stages, Func<int, string?>? nameOf = null)
    {
        var end = "";
        for (var i = 0; i < stages.Count; i++)
        {
            var stage = stages[i];
            var counted = stage.stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day;
            var name = stage.stage.ToString().ToUpperInvariant();
            var title = counted ? Utilities.GetLocalize(stage.stage == TimeSystem.Stage.Day ? "Day" : "NIGHT") + stage.iteration.ToString(CultureInfo.InvariantCulture) : Utilities.GetLocalize(name);
            var icon = counted ? $"<sprite name=\"{name}\"> " : "";

            // what was done while the village voted stands before the result. Older matches tell both in one, and one that was decided meanwhile has none
            var isVote = stage.stage == TimeSystem.Stage.Voting && i + 1 < stages.Count;
            string[] lines = isVote && stages[i + 1].stage == TimeSystem.Stage.EndVoting ? [.. LinesOf(stage, false), .. LinesOf(stages[++i], true)] : LinesOf(stage, isVote);
            Add(icon, title, string.Join('\n', lines), stage.stage);
        }

        Add("", Utilities.GetLocalize("MATCH_END_GAME"), end, TimeSystem.Stage.End);

        string[] LinesOf(StageRecord stage, bool hasResult)
        {
            // a deed comes before what has come of it, and that stays in the order in which it happened; but what was chosen by day works after the vote's result,
            // unless the one who chose it is voted out himself: the dead do nothing
            var victim = stage.lsStageEvent.Find(static happened => happened.IsVotedOut)?.Target;
            var lines = new List<(int Turn, int Seat, string Text)>();
            foreach (var happened in stage.lsStageEvent)
            {
                var message = happened.GetLocalizeMessage(nameOf);
                if (happened.IsBelongToGameEndStage())
                    end += message;
                else
                    lines.Add((happened.IsVerdict ? 0 : happened.IsDeed ? happened.IsPlea || (happened.Source is { } doer && doer == victim) ? -1 : 1 : 2, happened.IsDeed ? happened.GetSeatIndex() : 0, message));
            }

            if (hasResult && !stage.lsStageEvent.Exists(static happened => happened.IsVerdict))
                lines.Add((0, 0, Utilities.GetLocalize("SERVER_MESSAGE_NOBODY_VOTED_OUT")));
            return [.. lines.OrderBy(static line => line.Turn).ThenBy(static line => line.Seat).Select(static line => line.Text)];
        }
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
        _contentTxt.Object.SetActive(msg != "");
        if (colour is not null)
            _imgCard.Write("tint", colour);
    }
}
