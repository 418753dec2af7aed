/*
 * Shows the gift of the day, how many claimed quests it asks for, and a clock that runs to the
 * next UTC midnight. SetData works out the state and starts the clock anew; CountDown ticks each
 * second and raises onTimeOut when nothing is left. A press asks the service, and the gift is
 * marked and its rewards are booked only after it agrees.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The gift of the day, for doing enough quests, and the time that is left for it.</summary>
public sealed class QuestBigRewardController : Component
{
    private const string TAG = nameof(QuestBigRewardController);
    private const float Waiting = 0.5f;

    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtTimeLeft = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Bar _imgProgress = null!;
    [FromTemplate] private Image _imgCheck = null!;

    private BigRewardStatus bigRewardStatus = new();
    /// <summary>
    /// Decides whether a press reaches the service. It is also false while a request is under way.
    /// </summary>
    private bool canClaimReward;
    private long timeLeft;

    /// <summary>The day is over.</summary>
    public event Action? onTimeOut;

    public void SetData(DailyData? dailyData, QuestProgress progress)
    {
        bigRewardStatus = progress.todayBigReward ?? new BigRewardStatus();
        canClaimReward = DailyQuest.HasBigReward(progress);
        var (claimed, needed) = (DailyQuest.CountClaimed(progress), bigRewardStatus.nbQuestCompleteRequired);
        _txtProgress.Value = $"{claimed}/{needed}";
        // 2 of 5 gives 0.4. When nothing is needed the first branch gives a full bar and spares
        // the division by zero.
        _imgProgress.Amount = claimed >= needed ? 1 : (float)claimed / needed;
        ShowClaimed();
        // Counts from the server's time where it is known, otherwise from the device's own UTC
        // clock. At 23:59:30 this gives 30.
        timeLeft = SecondsLeft(dailyData is null ? DateTime.UtcNow : DateTimeOffset.FromUnixTimeSeconds(dailyData.estimatedServerTime).UtcDateTime);
        // SetData runs again with each claim and update, so the earlier countdown must stop before
        // a new one starts.
        Cancel(CountDown);
        Repeat(CountDown, 0, 1);
    }

    /// <summary>Whole seconds until the next day begins.</summary>
    internal static long SecondsLeft(DateTime now) => (long)(now.Date.AddDays(1) - now).TotalSeconds;

    protected override void OnCreate() => _btnClaim.Clicked += BtnClaim_OnClicked;

    private void ShowClaimed()
    {
        _imgCheck.Object.SetActive(bigRewardStatus.status == DailyQuest.CLAIMED);
        _btnClaim.Interactable = bigRewardStatus.status != DailyQuest.CLAIMED;

        // it can be pressed before its time, and says then what is missing
        _btnClaim.Alpha = canClaimReward ? 1 : Waiting;
    }

    private void CountDown()
    {
        _txtTimeLeft.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("refresh_in"), Utilities.GetTimesFormat(timeLeft));
        // The text is written before the count drops: from 3 the player sees 3, 2 and 1, and the
        // day ends in the same tick that shows 1.
        if (--timeLeft > 0)
            return;
        Log.Info(TAG, "Quest End");
        Cancel(CountDown);
        onTimeOut?.Invoke();
    }

    private async void BtnClaim_OnClicked()
    {
        if (!canClaimReward)
        {
            Notices.Show("DailyQuest_BigReward_Not_Completed");
            return;
        }

        // Both are kept from before the wait, because SetData may put another record in the field
        // meanwhile.
        var (status, id) = (bigRewardStatus, bigRewardStatus.rewardId ?? "");
        // Taken back at once so that a second press can't send the claim again; a refusal restores
        // it.
        canClaimReward = false;
        if (await DailyQuest.Claim(id, true, TAG))
        {
            status.status = DailyQuest.CLAIMED;
            if (!this.Exists())
                return;
            ShowClaimed();
            DailyQuest.Earn(DailyQuest.RewardsOf(GlobalData.Get<QuestSetting>()?.dictQuestBigReward?.GetValueOrDefault(id)), _imgCheck.Object);
        }
        else
            canClaimReward = true;
    }
}
