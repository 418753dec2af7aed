/*
 * Draws one goal of the investment plan with its role, progress and gems, and answers a tap on its
 * claim button. SetData works out whether the goal is reached and claimed, and keeps two flags
 * that the tap reads later to choose its message.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A goal of the plan: wins with one role, paid in gems.</summary>
public sealed class InvestmentMission : CellView
{
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtClaim = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Image _imgReward = null!;
    [FromTemplate] private Text _txtReward = null!;

    private bool hasBought;
    private bool canClaim;

    public void SetData(DailyData? dailyData, SettingQuest missionData, int nbWin, bool hasBought)
    {
        this.hasBought = hasBought;
        // Reaching the number is enough, 5 wins of 5, but without the plan wins count for nothing.
        canClaim = hasBought && nbWin >= missionData.reqWin;
        _txtDescription.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("investment_offer_role"), Utilities.GetLocalize(missionData.role?.ToUpperInvariant() ?? ""));
        _imgReward.Sprite = Assets.GetIcon("gem");
        _txtReward.Value = missionData.gem.ToString("N0", CultureInfo.CurrentCulture);
        _txtProgress.Value = string.Create(CultureInfo.InvariantCulture, $"{nbWin}/{missionData.reqWin}");
        // Only a buyer can have claimed a goal. If the daily data is missing, a buyer's goal is
        // treated as claimed and its button is off.
        var isClaimed = hasBought && (dailyData is null || dailyData.investmentQuestStatus?.ContainsKey(missionData.uid ?? "") == true);
        _btnClaim.Interactable = !isClaimed;
        _txtClaim.Value = Utilities.GetLocalize(isClaimed ? "claimed" : "CLAIM");
    }

    /// <summary>Says what is missing. There is nothing yet that pays a goal.</summary>
    public void ClaimInvestmentReward()
    {
        if (!hasBought)
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("investment_not_buy"));
        else if (!canClaim)
            Notices.Show("investment_mission_not_qualify", 1.5f);
    }

    protected override void OnCreate() => _btnClaim.Clicked += ClaimInvestmentReward;
}
