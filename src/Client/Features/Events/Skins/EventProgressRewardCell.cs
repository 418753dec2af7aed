/*
 * Drives one milestone prize. A SetData overload stores the milestone, the event id and the prize
 * ids, and Show turns the state into the claimed and ready marks. A tap claims a prize that is
 * ready through the service, and otherwise previews its ids. A successful claim runs ReadAnew,
 * then marks the cell as taken and shows what was granted. SetData has to run before a tap can do
 * anything, since both paths work with what it stored.
 */
namespace Duskhollow;

/// <summary>A prize for many turns: later, ready or taken.</summary>
public sealed class EventProgressRewardCell : Component
{
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private SceneObject _goReady = null!;
    [FromTemplate(Optional = true)] private SceneObject? _goReward;

    private int _nbSpinCnt;
    private string eventId = "";
    private bool _isUnlock;
    private bool _isClaim;
    private bool isWinter;
    private IReadOnlyList<string> _lsRewardId = [];

    /// <summary>Reads anew what the player has taken. Runs after a claim, and the player waits for it, too.</summary>
    public Func<Task>? ReadAnew { private get; set; }

    /// <summary>A prize of an event's wheel.</summary>
    /// <param name="data">Null before the player is anywhere near.</param>
    public void SetData(int spinCnt, EventMenuData running, EventProgressData? data)
    {
        (_nbSpinCnt, eventId) = (spinCnt, running.eventId);
        // A milestone without an entry in progressReward gives an empty list, and then a tap shows
        // no preview.
        _lsRewardId = [.. running.progressReward?.GetValueOrDefault(spinCnt.ToString(System.Globalization.CultureInfo.InvariantCulture))?.Select(static prize => prize.itemId) ?? []];
        Show(data?.unlock == true, data?.claimed == true);
    }

    /// <summary>A prize of the snowball event, which tells itself what it holds.</summary>
    public void SetData(string wheel, EventProgressStatusData data)
    {
        (_nbSpinCnt, eventId, isWinter) = (data.nbMilestone, wheel, true);
        _lsRewardId = [.. data.eventProgressStatusReward.Select(static prize => prize.strId)];
        Show(data.isUnlock, data.isClaimed);
        _goReward?.SetActive(!data.isClaimed);
    }

    protected override void OnCreate() => _btnClaim.Clicked += OnBtnClaimClick;

    private void Show(bool isReached, bool isTaken)
    {
        (_isUnlock, _isClaim) = (isReached, isTaken);
        _goClaimed.SetActive(isTaken);
        _goReady.SetActive(isReached && !isTaken);
    }

    private void OnBtnClaimClick()
    {
        // Only a prize that is reached and not yet taken leads to a claim, so one that was taken
        // can still be looked at.
        if (_isUnlock && !_isClaim)
            ClaimProgressReward();
        else if (_lsRewardId.Count > 0)
            ShowInfoReward();
    }

    private void ShowInfoReward()
    {
        var popup = Popups.ShowPopup<SpinInfoRewardPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(_lsRewardId);
        if (isWinter)
            popup.SetNoel2022UI();
        Sounds.PlaySound(AUDIOLIST.popup_show);
    }

    private async void ClaimProgressReward()
    {
        // Off until the answer is there, so that a second tap cannot send the same claim again.
        _btnClaim.Interactable = false;
        // Stays null when the service reports an error; the cell then keeps its state and can be
        // tapped again.
        GrantedItemsResult? given = null;
        await this.Still(EventScreens.Wait(async () =>
        {
            var response = await EventScreens.Api.ClaimRoiSpinProgressReward(_nbSpinCnt, eventId);
            if (response.HasError)
                return;
            // Needed only when the answer has no granted block: the list is then built from these,
            // without prizes of quantity 0.
            var prizes = (response.result?.data?.reward_items ?? []).Where(static prize => prize.quantity > 0);
            given = response.result?.data?.granted ?? new()
            {
                lsGrantedItem = [.. prizes.Select(static prize => new GrandedItem { itemId = prize.itemId.Trim(), quantity = prize.quantity })],
            };
            if (ReadAnew is not null)
                await ReadAnew();
        }));
        _btnClaim.Interactable = true;
        if (given is null)
            return;
        // The claim's own success decides here, whatever ReadAnew has put into the cell meanwhile.
        Show(true, true);
        Popups.ShowGrantedReward(given, tfOverride: UtilityUI.canvasOverlayTf);
    }
}
