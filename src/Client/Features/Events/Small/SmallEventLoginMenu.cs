/*
 * Lists the check-in days of a small event and claims their gifts. SetData and LoadData turn the
 * popup's LoginData into sorted rows; a row's claim button calls back into OnClaim, which asks the
 * service, marks the day and books event money and tickets through SmallEventPopup. After that the
 * list and the tab marks are drawn anew. The base SetData must run first, since EventId and the
 * balances are read through MainPopup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The gifts for visiting a small event.</summary>
public sealed class SmallEventLoginMenu : SmallEventMenu
{
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private SmallEventRewardItem _itemCurrency = null!;
    [FromTemplate] private SmallEventRewardItem _itemTicket = null!;
    [FromTemplate] private List _scroller = null!;

    public override void SetData(SmallEventPopup popup)
    {
        base.SetData(popup);
        _txtDes.Value = Utilities.GetLocalize("event_small_login_des");
        LoadData();
    }

    public override void UpdateCurrency(int currency, int ticket)
    {
        ShowBalance(_itemCurrency, 1, Constant.SMALL_EVENT_CURRENCY, currency);
        ShowBalance(_itemTicket, 2, Constant.SMALL_EVENT_TICKET_BIG, ticket);
    }

    /// <summary>Lists the days: what can be taken stands first, what was taken last.</summary>
    public void LoadData()
    {
        // False sorts before true, so open gifts (isClaim false, canClaim true) lead, days not yet
        // reached follow and claimed ones end the list. The sorts are stable: days with the same
        // two flags keep the order they came in.
        List<CheckinProccess> days = [.. MainPopup.LoginData.checkinProcess.OrderBy(static day => day.isClaim).ThenBy(static day => !day.canClaim)];
        _scroller.Show<SmallEventLoginCell, CheckinProccess>(days, (row, day) => row.SetData(EventId, day, OnClaim));
    }

    private async void OnClaim(CheckinProccess day)
    {
        if (!IsOn())
            return;
        HttpResponse<ServerResponseData<List<EventProgressRewardData>>>? response = null;
        await this.Still(EventScreens.Wait(async () => response = await EventScreens.Api.ClaimEventSmallCheckin(EventId, day.id)));
        // A response that is still null counts as a failure too, so nothing is marked or booked
        // without a good answer.
        if (response is not { HasError: false })
            return;
        EventScreens.Notice("CLAIM_SUCCESS");
        // Must be set before LoadData and CheckNotify, as the sorting and the login tab's mark
        // both read it.
        day.isClaim = true;
        // Ids are matched by a part of their text, money before tickets, so one reward is never
        // booked as both.
        foreach (var reward in day.rewards)
            if (reward.itemId.Contains(Constant.SMALL_EVENT_CURRENCY_SERVER))
                MainPopup.AddCurrency(reward.quantity);
            else if (reward.itemId.Contains(Constant.SMALL_EVENT_TICKET))
                MainPopup.AddTicket(reward.quantity);
        LoadData();
        MainPopup.CheckNotify();

        // all else lies in the bag; what was in a box is worth a look
        if (day.rewards.Exists(static reward => Enum.TryParse<TypeLotteryBox>(reward.itemId, out _)) && response.result?.data is { Count: > 0 } given)
            EventScreens.Received(Constant.PATH_SMALL_EVENT_REWARD_POPUP, EventScreens.Sum(given.Select(part => (SmallEventUtils.GetItemSprite(EventId, part.itemId), part.quantity))));
    }
}

/// <summary>One day with its gift.</summary>
public sealed class SmallEventLoginCell : CellView
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Bar _progressBar = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private SmallEventRewardItem[] _cells = null!;
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Button _btnNotClaim = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private SceneObject _goNoti = null!;
    [FromTemplate] private Image _imgCellBg = null!;

    private CheckinProccess _data = new();
    private Action<CheckinProccess>? _claim;

    public void SetData(string eventId, CheckinProccess data, Action<CheckinProccess> claim)
    {
        (_data, _claim) = (data, claim);
        _txtTitle.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("small_event_checkin_des"), data.day.ToString(CultureInfo.CurrentCulture));
        _imgCellBg.Sprite = SmallEventUtils.GetCellBgSprite(eventId);
        // A claimed day counts as reached even if canClaim is false, so its bar stays at 1/1.
        var reached = data.canClaim || data.isClaim ? 1 : 0;
        _progressBar.Value = reached;
        _txtProgress.Value = $"{reached}/1";
        for (var i = 0; i < _cells.Length; i++)
        {
            _cells[i].Object.SetActive(i < data.rewards.Count);
            if (i < data.rewards.Count)
                _cells[i].SetData(SmallEventUtils.GetCellNormalSprite(eventId), SmallEventUtils.GetItemSprite(eventId, data.rewards[i].itemId), data.rewards[i].quantity);
        }

        // The two flags give three states, and exactly one of the claimed mark, the claim button
        // and the "not yet" button shows. If both flags are set, claimed wins.
        var canClaim = data is { canClaim: true, isClaim: false };
        _goClaimed.SetActive(data.isClaim);
        _btnClaim.Object.SetActive(canClaim);
        _goNoti.SetActive(canClaim);
        _btnNotClaim.Object.SetActive(!data.canClaim && !data.isClaim);
    }

    protected override void OnCreate()
    {
        // Wired once, but the fields are read at the tap, so a row that was filled again claims
        // the day it shows now.
        _btnClaim.Clicked += () => _claim?.Invoke(_data);
        _btnNotClaim.Clicked += static () => EventScreens.Notice("event_small_claim_login_notice");
    }
}
