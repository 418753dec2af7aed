/*
 * Draws the round prizes of one road and lets the player claim them. The outer view spreads the
 * prizes over its fixed cells, and each cell works out from the current round and the claimed flag
 * whether its prize is later, ready or taken. A click on a ready prize asks the service, has the
 * event read anew, and only then marks the prize and shows the reward popup; a click on any other
 * opens a preview.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the rounds of a road bring.</summary>
public sealed class BigEventProgressView : Component
{
    [FromTemplate] private BigEventProgressReward[] _lsCells = null!;

    /// <param name="cbClaim">Gets what was taken.</param>
    public void SetData(string eventId, GenderSkin gender, BigEventGameData data, Func<string, Task> cbGetBigEvent, Action<BigEventProgressRewardData>? cbClaim)
    {
        for (var i = 0; i < _lsCells.Length; i++)
        {
            // Spare cells are hidden: with five cells and three prizes, the last two go dark.
            // Prizes beyond the last cell are not drawn.
            _lsCells[i].Object.SetActive(i < data.rewards.Count);
            if (i < data.rewards.Count)
                _lsCells[i].SetData(eventId, gender, data.round, data.rewards[i], cbClaim, cbGetBigEvent);
        }
    }
}

/// <summary>The prize of a round: later, ready or taken.</summary>
public sealed class BigEventProgressReward : Component
{
    [FromTemplate] private Button _btn = null!;
    [FromTemplate] private SceneObject _goCanClaim = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private Text _txtRound = null!;

    private string _eventId = "";
    private GenderSkin _gender;
    private int _currentRound;
    private BigEventProgressRewardData _data = new();
    /// <summary>
    /// May be null; both the board view and the menu tab pass none.
    /// </summary>
    private Action<BigEventProgressRewardData>? _cbClaimed;
    private Func<string, Task>? _cbGetBigEvent;

    /// <summary>
    /// Reaching the round is enough: in round 3 the prizes of rounds 1 to 3 can be claimed, that of
    /// round 4 cannot.
    /// </summary>
    private bool CanClaim => !_data.isClaim && _currentRound >= _data.round;

    public void SetData(string eventId, GenderSkin gender, int currentRound, BigEventProgressRewardData data, Action<BigEventProgressRewardData>? cbClaimed, Func<string, Task> cbGetBigEvent)
    {
        (_eventId, _gender, _currentRound, _data, _cbClaimed, _cbGetBigEvent) = (eventId, gender, currentRound, data, cbClaimed, cbGetBigEvent);
        _txtRound.Value = $"{Utilities.GetLocalize("event_round")} {data.round.ToString(CultureInfo.CurrentCulture)}";
        UpdateUI();
    }

    protected override void OnCreate() => _btn.Clicked += BtnClaim_OnClicked;

    private void UpdateUI()
    {
        _goCanClaim.SetActive(CanClaim);
        _goClaimed.SetActive(_data.isClaim);
        _txtRound.Alpha = _data.isClaim ? 0.5f : 1;
    }

    private void BtnClaim_OnClicked()
    {
        if (!CanClaim)
        {
            EventScreens.Preview(Constant.PATH_EVENT_REWARD_POPUP, _data.rewards);
            return;
        }

        TrackingService.LogEvent($"eb_{_eventId}_{(_gender == GenderSkin.male ? "m" : "f")}_claimed_{_data.round}");
        ClaimReward();
    }

    private async void ClaimReward()
    {
        // the row may be filled anew while the service answers
        var (taken, claimed) = (_data, _cbClaimed);
        var isTaken = false;
        await EventScreens.Wait(async () =>
        {
            // On an error isTaken stays false, so the event is not read anew and the prize remains
            // open.
            isTaken = !(await EventScreens.Api.ClaimBigEventProgress(_eventId, _gender, taken.round)).HasError;
            if (isTaken)
                await (_cbGetBigEvent?.Invoke(_eventId) ?? Task.CompletedTask);
        });
        if (!isTaken)
            return;
        taken.isClaim = true;
        EventScreens.Received(Constant.PATH_EVENT_REWARD_POPUP, taken.rewards, () =>
        {
            // The reload may have given this cell another _data, and UpdateUI draws the one it
            // holds now, not necessarily the one just taken.
            if (this.Exists())
                UpdateUI();
            claimed?.Invoke(taken);
        });
        Sounds.PlaySound(AUDIOLIST.buy_item_success);
    }
}
