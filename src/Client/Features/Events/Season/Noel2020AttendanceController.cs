/*
 * Shows the season's calendar of daily gifts and lets the player take the next one. The controller
 * copies one cell per reward day when it first appears, and ShowDays then repaints them from the
 * shared DailyData, both after a claim and after an update of that data. A claim asks the service,
 * writes the answer into DailyData and posts a signal by which the popup renews its mark on the
 * tab. Whether a gift waits is decided in Noel2020PopupController.HasGift.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The season's calendar, over the other tabs.</summary>
public sealed class Noel2020AttendanceController : Component
{
    [FromTemplate] private Box tfRewardContainer = null!;
    [FromTemplate] private Pattern<Noel2020AttendanceRewardCellController> goAttendanceCell = null!;
    [FromTemplate] private Button btnClose = null!;
    [FromTemplate] private Button btnClaim = null!;

    private readonly List<Noel2020AttendanceRewardCellController> _lsCell = [];

    protected override void OnFirstFrame()
    {
        // Closing only hides the calendar, so the cells and the subscription stay and the popup
        // can show it again.
        btnClose.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(btnClose);
        btnClaim.Clicked += BtnClaim_OnClicked;
        foreach (var day in Season.Data.lsAttendanceReward)
        {
            var cell = goAttendanceCell.Copy(tfRewardContainer);
            cell.SetData(day);
            _lsCell.Add(cell);
        }

        ShowDays();
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    // at midnight the next gift can be taken
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(DailyData))
            ShowDays();
    }

    private void ShowDays()
    {
        // Missing data gives -1, so no day counts as claimed. With an index of 1, cells 0 and 1
        // are claimed and cell 2 is current, but only while HasGift lets the button be pressed.
        var last = GlobalData.Get<DailyData>()?.seasonAttendance?.seasonClaimedIndex ?? -1;
        btnClaim.Interactable = Noel2020PopupController.HasGift;
        for (var i = 0; i < _lsCell.Count; i++)
            _lsCell[i].SetAsClaimed(i <= last, i == last + 1 && btnClaim.Interactable);
    }

    private async void BtnClaim_OnClicked()
    {
        // Locked until the answer is in, so that a second press can't send another claim
        // meanwhile. ShowDays sets it anew afterwards, also when the claim failed.
        btnClaim.Interactable = false;
        SeasonAttendanceResponse? answer = null;
        await EventScreens.Wait(async () =>
        {
            var response = await EventScreens.Api.ClaimSeasonAttendance(Season.Name);
            answer = response.HasError ? null : response.result?.data;
        });
        if (answer is not null && GlobalData.Get<DailyData>() is { } daily)
        {
            // Stored before the signal goes out and before ShowDays runs, since both lead to
            // HasGift, which reads this value.
            daily.seasonAttendance = answer.seasonAttendance;
            Popups.ShowGrantedReward(answer.reward, tfOverride: UtilityUI.canvasOverlayTf);
            this.PostEvent(new SeasonGiftSignal());
        }

        if (this.Exists())
            ShowDays();
    }
}

/// <summary>One day.</summary>
public sealed class Noel2020AttendanceRewardCellController : Component
{
    [FromTemplate] private SceneObject goCandyReward = null!;
    [FromTemplate] private Text txtCandyQuantity = null!;
    [FromTemplate] private SceneObject goSkinReward = null!;
    [FromTemplate] private Image imgSkin = null!;
    [FromTemplate] private SceneObject imgGenderFemale = null!;
    [FromTemplate] private SceneObject imgGenderMale = null!;
    [FromTemplate] private SceneObject goCurrent = null!;
    [FromTemplate] private SceneObject goClaimed = null!;
    [FromTemplate] private Text txtDay = null!;

    private SkinPicture? picture;

    public void SetData(Noel2020.AttendanceReward reward)
    {
        txtDay.Value = Utilities.GetLocalize("Day") + reward.day.ToString(CultureInfo.CurrentCulture);
        goCandyReward.SetActive(reward.candy > 0);
        txtCandyQuantity.Value = reward.candy.ToString(CultureInfo.CurrentCulture);
        var hasSkin = !string.IsNullOrEmpty(reward.skinId);
        goSkinReward.SetActive(hasSkin);
        if (Object.Get<Image>() is { } ground)
            ground.Sprite = Assets.GetIcon(hasSkin ? nameof(Rarity.Epic) : nameof(Rarity.Common));
        if (!hasSkin)
            return;
        imgSkin.Write("fit", "trim");
        (picture ??= new SkinPicture(imgSkin)).Show(SkinPicture.IconOf(reward.skinId));
        // An id with m_ hides the female sign and one with f_ the male sign: f_face_001 leaves
        // only the female sign, and an id with neither keeps both.
        imgGenderFemale.SetActive(!reward.skinId.Contains("m_"));
        imgGenderMale.SetActive(!reward.skinId.Contains("f_"));
    }

    public void SetAsClaimed(bool claimed, bool current)
    {
        goClaimed.SetActive(claimed);
        goCurrent.SetActive(current);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
