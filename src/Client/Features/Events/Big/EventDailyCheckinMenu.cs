using System.Globalization;

namespace Duskhollow;

/// <summary>The calendar of a big event, two days in a row.</summary>
public sealed class EventDailyCheckinMenu : Component
{
    public const int NUM_DAYS_PER_CELL = 2;

    [FromTemplate] private Pattern<EventDailyReward> _rowTemplate = null!;
    [FromTemplate] private Box _rowGroup = null!;
    [FromTemplate] private List<CharacterPrefab> _winners = null!;

    /// <param name="cb">Runs after each gift.</param>
    public void SetData(EventMenuData eventData, Action cb)
    {
        EventOutfits.Show(_winners, eventData);
        foreach (var days in (eventData.checkInStreak ?? []).Chunk(NUM_DAYS_PER_CELL))
            _rowTemplate.Copy(_rowGroup).SetData(days, eventData, cb);
    }

    /// <summary>Shows anew which gifts are taken, and which one waits.</summary>
    public void ShowDays() => Object.FindAll<EventDailyRewardCell>(inactive: true).ForEach(static day => day.SetClaimStatus());
}

/// <summary>Two days side by side.</summary>
public sealed class EventDailyReward : Component
{
    [FromTemplate] private Pattern<EventDailyRewardCell> _bigCellTemplate = null!;
    [FromTemplate] private Pattern<EventDailyRewardCell> _smallCellTemplate = null!;

    public void SetData(IReadOnlyList<CheckinRewardData> days, EventMenuData eventData, Action cb)
    {
        // days with things stand out from those with money
        foreach (var day in days)
            (day.reward.ContainsKey(eventData.currency) ? _smallCellTemplate : _bigCellTemplate).Copy(Object).SetData(day, eventData, cb);
    }
}

/// <summary>One day.</summary>
public sealed class EventDailyRewardCell : Component
{
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtDay = null!;
    [FromTemplate] private Pattern _imgRewardTemplate = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private Box _rewardGroup = null!;

    private CheckinRewardData _data = new();
    private EventMenuData _eventData = new();
    private Action? _cbClaim;

    public void SetData(CheckinRewardData data, EventMenuData eventData, Action cbClaim)
    {
        (_data, _eventData, _cbClaim) = (data, eventData, cbClaim);
        _txtDay.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("EVENT_CHECKIN_DAY"), data.day.ToString(CultureInfo.CurrentCulture));
        foreach (var (id, amount) in data.reward)
        {
            var icon = _imgRewardTemplate.CopyObject(_rewardGroup.Object);
            icon.Get<Image>()!.Sprite = Assets.GetIcon(id.ToLowerInvariant());
            var count = icon.Find<Text>(inactive: true)!;
            count.Value = "x" + amount.ToString(CultureInfo.CurrentCulture);
            count.Object.SetActive(amount > 1);
        }

        SetClaimStatus();
    }

    /// <summary>Shows whether the day's gift is taken, or waits.</summary>
    public void SetClaimStatus()
    {
        var status = _eventData.eventPlayerData?.checkinStatus ?? new EventCheckinStatus { claim = true };
        var isToday = _data.day == status.day;
        _goClaimed.SetActive(_data.day < status.day || (isToday && status.claim));
        _btnClaim.Interactable = isToday && !status.claim;
    }

    protected override void OnCreate() => _btnClaim.Clicked += OnBtnClicked;

    private async void OnBtnClicked()
    {
        _btnClaim.Interactable = false;
        HttpResponse<ServerResponseData<GrantedItemsResult>>? response = null;
        await this.Still(EventScreens.Wait(async () => response = await EventScreens.Api.ClaimEventCheckinReward(_eventData.eventId)));
        if (response is not { HasError: false })
        {
            _btnClaim.Interactable = true;
            return;
        }

        EventScreens.Notice("CLAIM_SUCCESS");

        // news that was asked for before may have come meanwhile, and said that the gift still waits
        if (_eventData.eventPlayerData?.checkinStatus is { } status && status.day == _data.day)
            status.claim = true;
        SetClaimStatus();

        // all else lies in the bag; what was in a box is worth a look
        if (response.result?.data is { } given && given.lsGrantedItem.Exists(static item => item.lsContainedItem.Count > 0))
            Popups.ShowGrantedReward(given);
        _cbClaim?.Invoke();
        this.PostEvent(new EventProgressSignal());
    }
}
