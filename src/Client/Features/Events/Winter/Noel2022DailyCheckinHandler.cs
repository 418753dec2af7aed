/*
 * Shows the daily gifts of the snowball event and lets the player claim today's. Init fills the
 * cells from the event's check-in list and then marks each as claimed, claimable or still to come;
 * it can run again whenever fresh data arrives. A tap on a cell runs the callback set in OnCreate,
 * which asks the server and, on success, changes the status in the event data and redraws that
 * cell.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The calendar of the snowball event.</summary>
public sealed class Noel2022DailyCheckinHandler : Component
{
    [FromTemplate] private Text _txtEventName = null!;
    [FromTemplate] private Text _txtEventDuration = null!;
    [FromTemplate] private SceneObject _objReceivedDaily = null!;
    [FromTemplate] private Text _txtCurrencyAmount = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Noel2022RewardCell[] _lsReward = null!;

    private EventMenuData _eventData = new();

    public void Init(EventMenuData news)
    {
        _eventData = news;
        _txtEventName.Value = Utilities.GetLocalize("TITLE_" + news.title.ToUpperInvariant());
        _txtEventDuration.Value = DurationOf(news);
        var earned = news.eventPlayerData?.currencyLimitDaily;
        // An event without a daily limit hides this part.
        _objReceivedDaily.SetActive(earned is not null);
        _txtCurrencyAmount.Value = $"<color=#9CF0BE>{earned?.received}/{earned?.max}</color>";
        // Zip stops at the shorter side: with 7 cells and 5 days only the first 5 cells are
        // filled.
        foreach (var (cell, day) in _lsReward.Zip(news.checkInStreak ?? []))
            cell.SetData(day);
        SetupClaimableButtons();
    }

    /// <summary>From when to when an event runs.</summary>
    public static string DurationOf(EventMenuData data) =>
        // what ends at midnight ends with the day before
        long.TryParse(data.timeStart, CultureInfo.InvariantCulture, out var start) && long.TryParse(data.timeEnd, CultureInfo.InvariantCulture, out var end)
            ? Utilities.DateSpan(Utilities.TimeStampToDateTime(start), Utilities.TimeStampToDateTime(end - 1)) : "";

    protected override void OnCreate()
    {
        _btnInfo.Clicked += static () => Popups.ShowPopup<Noel2022InfoPopup>(UtilityUI.LowPopupContainerTf!);
        // The loop variable is new for each turn, so every callback keeps its own cell.
        foreach (var cell in _lsReward)
            cell.Clicked = () => OnClaimCheckinReward(cell);
    }

    private void SetupClaimableButtons()
    {
        // Without a check-in status the cells keep the look they have.
        if (_eventData.eventPlayerData?.checkinStatus is not { } status)
            return;
        // The server's day counts from 1 and is held within the row: with 7 cells, day 0 gives
        // index 0 and day 9 gives index 6.
        var today = Math.Clamp(status.day, 1, _lsReward.Length) - 1;
        // On day 3 with the gift not taken, cells 0 and 1 look claimed, cell 2 can be claimed and
        // the rest are neither. Once it is taken, cell 2 joins the claimed ones.
        for (var i = 0; i < _lsReward.Length; i++)
            _lsReward[i].SetClaimable(i < today || (i == today && status.claim), i == today && !status.claim);
    }

    private async void OnClaimCheckinReward(Noel2022RewardCell cell)
    {
        // Goes on only when today's gift is still open, and keeps that status object to change it
        // after the wait.
        if (_eventData.eventPlayerData?.checkinStatus is not { claim: false } status)
            return;
        HttpResponse<ServerResponseData<GrantedItemsResult>>? response = null;
        await EventScreens.Wait(async () => response = await EventScreens.Api.ClaimEventCheckinReward(_eventData.eventId));
        // The pattern turns away a response that is still null as well as one with an error, so
        // the gift stays claimable.
        if (response is not { HasError: false })
            return;
        // Set before anything is redrawn, so a second tap stops at the check above and a later
        // SetupClaimableButtons agrees with the cell.
        status.claim = true;
        EventScreens.Notice("CLAIM_SUCCESS");
        this.PostEvent(new EventProgressSignal());
        // The player may have closed the calendar while waiting; the status and the signal don't
        // depend on it, but the cell does.
        if (this.Exists())
            cell.SetClaimable(true, false);
    }
}

/// <summary>One day: snowballs, or parts of outfits.</summary>
public sealed class Noel2022RewardCell : Component
{
    [FromTemplate] private Text _txtDate = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private List<Image> _lsRewardIcon = null!;
    [FromTemplate(Optional = true)] private Text? _txtAmount;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private SceneObject _goCanClaim = null!;
    [FromTemplate] private Button _btnClaimReward = null!;

    /// <summary>
    /// One for each icon, in the same order, made by the first SetData and disposed of with the
    /// cell.
    /// </summary>
    private SkinPicture[] pictures = [];

    /// <summary>Runs when the day is tapped.</summary>
    public Action? Clicked { get; set; }

    public void SetData(CheckinRewardData data)
    {
        _txtDate.Value = $"{Utilities.GetLocalize("Day").Trim()} {data.day.ToString(CultureInfo.CurrentCulture)}";
        var things = data.reward.ToList();
        // SetData runs again with each Init, so the pictures are made once and reused.
        if (pictures.Length == 0)
            pictures = [.. _lsRewardIcon.Select(static icon => new SkinPicture(icon))];
        // Icons without a thing are hidden, and things beyond the number of icons aren't shown.
        for (var i = 0; i < _lsRewardIcon.Count; i++)
        {
            _lsRewardIcon[i].Object.SetActive(i < things.Count);
            if (i >= things.Count)
                continue;
            if (Utilities.IsSkinReward(things[i].Key))
            {
                _lsRewardIcon[i].Write("fit", "trim");
                pictures[i].Show(SkinPicture.IconOf(things[i].Key));
            }
            else
                _lsRewardIcon[i].Sprite = things[i].Key == Currency.FROST_BALL ? "snowball" : Assets.GetIcon(things[i].Key.ToLowerInvariant());
        }

        if (_txtAmount is null)
            return;
        // Only the first thing's amount is written. An empty reward gives a default pair with the
        // value 0, and the next line hides amounts of 1 or less.
        _txtAmount.Value = "x" + things.FirstOrDefault().Value.ToString(CultureInfo.CurrentCulture);
        _txtAmount.Object.SetActive(things.FirstOrDefault().Value > 1);
    }

    public void SetClaimable(bool isClaimed, bool canClaim)
    {
        // Only a claimable cell takes taps, so past and coming days never reach the claim request.
        _btnClaimReward.Interactable = canClaim;
        _goClaimed.SetActive(isClaimed);
        _goCanClaim.SetActive(canClaim);
        foreach (var part in (Box[])[_txtDate, _imgBg, .. _lsRewardIcon])
            part.Alpha = isClaimed ? 0.5f : 1;
    }

    protected override void OnCreate() => _btnClaimReward.Clicked += () => Clicked?.Invoke();

    protected override void OnDestroyed()
    {
        foreach (var picture in pictures)
            picture.Dispose();
    }
}
