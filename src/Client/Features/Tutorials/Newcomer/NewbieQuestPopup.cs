/*
 * Shows a newcomer's quests in a list with the latest day on top, and a countdown to the deadline.
 * SetData has to come before Show, because it stores the quests and the index that Show uses to
 * scroll. The list then asks this class, as its owner, for the rows. The popup hides itself when
 * the time is up.
 */
namespace Duskhollow;

/// <summary>The quests of a new player's first days: so many matches each, one a day, until a deadline.</summary>
public sealed class NewbieQuestPopup : BasePopup, IListOwner
{
    private const float LowInView = 0.75f;

    [FromTemplate] private Image _bannerImg = null!;
    [FromTemplate] private Text _timeLeftTxt = null!;
    [FromTemplate] private Text _eventNameTxt = null!;
    [FromTemplate] private Pattern<NewbieQuestRow> _rowPrefab = null!;
    [FromTemplate] private List _enhancedScroller = null!;

    private NewComerPlayerEventData _playerEventData = new();
    private List<NewComerPlayerEventQuest> _lsQuest = [];
    private AvatarView? banner;
    private int _questIndexFinish = -1;

    /// <summary>
    /// Seconds until the deadline. Without daily data the server time counts as 0, so the deadline
    /// looks far away and the popup stays open.
    /// </summary>
    private long TimeLeft => _playerEventData.tsCompletionDeadline - (GlobalData.Get<DailyData>()?.estimatedServerTime ?? 0);

    /// <param name="questIndexFinish">The quest to show first; -1 for the one that runs.</param>
    public void SetData(NewComerPlayerEventData playerEventData, NewComerPlayerEventSetting eventSetting, int questIndexFinish)
    {
        (_playerEventData, _questIndexFinish, _lsQuest) = (playerEventData, questIndexFinish, eventSetting.lsQuest ?? []);
        _eventNameTxt.Value = Utilities.GetLocalize(eventSetting.eventId);
        // With less than a second left, neither banner nor countdown is started.
        if (TimeLeft < 1)
        {
            Hide();
            return;
        }

        (banner ??= new AvatarView(_bannerImg)).Show(eventSetting.eventId, eventSetting.bannerUrl, "banner_newcomer");
        Start(CountDownTime);
    }

    public override void Show()
    {
        base.Show();
        ShowClaimableReward(_questIndexFinish);
        TrackingService.LogEvent(TrackingEventName.NEWCOMER_EVENT_SHOW);
    }

    public int GetNumberOfCells(List list) => _lsQuest.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_rowPrefab);
        // The list runs backwards, so the day before is one entry further down. Past the end this
        // gives null, which marks the first day.
        row.SetData(_lsQuest[dataIndex], _playerEventData, _lsQuest.ElementAtOrDefault(dataIndex + 1));
        return row;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _enhancedScroller.Owner = this;
    }

    protected override void OnDestroyed() => banner?.Dispose();

    private async Task CountDownTime(Routine routine)
    {
        // Reads the time left afresh on each round instead of counting down a copy, so a corrected
        // server time shows within a second.
        while (TimeLeft is >= 1 and var left)
        {
            _timeLeftTxt.Value = FormatTimeLeft(TimeSpan.FromSeconds(left));
            await routine.Seconds(1);
        }

        await routine.Seconds(1);
        Hide();
    }

    /// <summary>
    /// The first matching unit wins, and at most three are shown: 90061 seconds give 1 day, 1 hour
    /// and 1 minute, without the last second.
    /// </summary>
    private static string FormatTimeLeft(TimeSpan time) => time switch
    {
        { Days: > 0 } => Utilities.InLetters((time.Days, "DAY"), (time.Hours, "HOUR"), (time.Minutes, "MINUTE")),
        { Hours: > 0 } => Utilities.InLetters((time.Hours, "HOUR"), (time.Minutes, "MINUTE"), (time.Seconds, "SECOND")),
        { Minutes: > 0 } => Utilities.InLetters((time.Minutes, "MINUTE"), (time.Seconds, "SECOND")),
        _ => Utilities.InLetters((time.Seconds, "SECOND")),
    };

    private void ShowClaimableReward(int questIndex)
    {
        _enhancedScroller.ReloadData();
        // Turns a quest index into a row of the reversed list. Of 7 quests, index 2 is in row 4;
        // that is more than 7 / 2 = 3, so it is placed low in the view. Index 5 is in row 1 and
        // goes to the top.
        var row = _lsQuest.Count - 1 - (questIndex >= 0 ? questIndex : (int)_playerEventData.currentQuestIndex);
        _enhancedScroller.JumpToDataIndex(row, row > _lsQuest.Count / 2 ? LowInView : 0);
    }
}
