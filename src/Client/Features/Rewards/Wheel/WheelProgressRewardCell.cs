/*
 * Shows one gift as claimed, ready or still out of reach, and fetches it on a click. The wheel
 * hands over the gift and its own player record with SetData; since that record is shared, the
 * wheel needs only UpdateData after more turns. A claim writes into the same record, and
 * UpdateData then draws it.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A gift of fragments for many turns of the dragon's wheel.</summary>
public sealed class WheelProgressRewardCell : Component
{
    [FromTemplate] private Button _btn = null!;
    [FromTemplate] private Text _rewardTxt = null!;
    [FromTemplate] private SceneObject _goCanClaim = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private Image _imgGift = null!;
    [FromTemplate] private string _clClaimed = "";
    [FromTemplate] private string _clCanClaim = "";
    [FromTemplate] private string _clNoClaim = "";

    private SpinProgressReward? _rewardData;
    private PlayerSpinData _player = new();

    /// <summary>
    /// Serves both as the shown number and as the key into progressData, hence the invariant form:
    /// 50 turns are "50" whatever the culture.
    /// </summary>
    private string Milestone => (_rewardData?.spinCount ?? 0).ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// A missing record, a missing entry and an unclaimed entry all count as not claimed.
    /// </summary>
    private bool IsClaimed => _player.progressData?.GetValueOrDefault(Milestone)?.claimed == true;

    public void SetData(SpinProgressReward rewardData, PlayerSpinData player)
    {
        (_rewardData, _player) = (rewardData, player);
        _rewardTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("spin_progress_reward_txt"), Milestone);
        UpdateData();
    }

    /// <summary>Shows whether the player has come so far.</summary>
    public void UpdateData()
    {
        // Reaching the number is enough: for 50 turns, 49 is too few and 50 opens the gift.
        var canClaim = _rewardData is not null && !IsClaimed && _player.playerSpinStates.spinProgress >= _rewardData.spinCount;
        _btn.Interactable = canClaim;
        _goCanClaim.SetActive(canClaim);
        _goClaimed.SetActive(IsClaimed);
        _imgGift.Write("tint", IsClaimed ? _clClaimed : canClaim ? _clCanClaim : _clNoClaim);
    }

    protected override void OnCreate() => _btn.Clicked += ProgressRewardCell_OnClicked;

    private async void ProgressRewardCell_OnClicked()
    {
        if (_rewardData is not { } reward)
            return;
        _btn.Interactable = false;
        try
        {
            var response = await Waiting.For(Playfab.ApiService.ClaimRoiSpinProgressReward(reward.spinCount, WheelMenuController.DragonSpin));
            if (response.HasError)
                return;
            (_player.progressData ??= [])[Milestone] = new() { unlock = true, claimed = true };
            GlobalData.Set(_player);
            var popup = Assets.LoadSceneObject(Constant.PATH_REWARDS_POPUP, UtilityUI.canvasOverlayTf!);
            // Kinds with a count of 0 are left out of the popup.
            var parts = new OrderedDictionary<string, int> { [Currency.FRAG_COMMON] = reward.fragCommon, [Currency.FRAG_RARE] = reward.fragRare, [Currency.FRAG_EPIC] = reward.fragEpic };
            popup.Get<RewardsPopup>()!.SetDataCurrency(parts.Where(static part => part.Value > 0).ToDictionary(), "");
        }
        finally
        {
            // Runs after an error answer and an exception too. The button comes back if the gift
            // is still open, and stays off once claimed is set.
            if (this.Exists())
                UpdateData();
        }
    }
}
