/*
 * Runs the wheel that a player may turn once after a match. The spin button starts the video,
 * GetSpinReward then asks the service for the prize and stores it in the SpinTurn, and the claim
 * button lets RotateSpin turn the wheel to that prize and show it. The result is thus fixed before
 * the wheel moves, and LateRewards holds it in between in case the popup is closed early. UpdateUI
 * derives the buttons from the turn and refreshes the progress view, whose milestones give further
 * gifts for many turns.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What has become of the one turn that a match gives.</summary>
public sealed class SpinTurn
{
    public bool isHasWatchSpinAds { get; set; }
    public bool isHasClaimedReward { get; set; }

    /// <summary>The prize that the service has drawn; -1 before.</summary>
    public int rewardIndex { get; set; } = -1;

    /// <summary>What it has brought; null before.</summary>
    public GrantedItemsResult? Prize { get; set; }
}

/// <summary>One turn of a wheel after a match, for a video.</summary>
public sealed class SpinPopup : BasePopup
{
    private const string HOMEADS = "SpinAds";
    private const int nbPartSpin = 8;
    /// <summary>
    /// Eight whole rounds of 360 degrees, which don't change where the wheel stops.
    /// </summary>
    private const int FullTurns = 2880;
    private const float timeSpinMin = 3.4f;

    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button spinBtn = null!;
    [FromTemplate] private Button claimBtn = null!;
    [FromTemplate] private Box spinTf = null!;
    [FromTemplate] private SceneObject loadingObj = null!;
    [FromTemplate] private SpinRewardCellViewController[] _lsRewardCellView = null!;
    [FromTemplate] private SpinProgressRewardViewController _progressRewardViewController = null!;
    [Manager] private Possessions _possessions = null!;
    [Manager] private LateRewards _lateRewards = null!;

    private readonly SpinEndgameSetting setting = GlobalData.Get<SpinEndgameSetting>() ?? new();
    private SpinTurn turn = new();
    private Action<Action>? watch;

    /// <param name="watch">Shows a video and calls back when it was seen.</param>
    /// <param name="asksForVideo">False for whoever needn't watch it.</param>
    public void SetData(SpinTurn turn, Action<Action> watch, bool asksForVideo = true)
    {
        spinBtn.Icon = asksForVideo ? "video" : "";
        // The caller's object is kept, not a copy, so a popup opened again with the same turn goes
        // on where the last one stopped.
        this.turn = turn;
        this.watch = watch;
        UpdateUI();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // LateRewards tells nothing while possessions are held, so it can't give the prize away
        // before the wheel stops. RotateSpin lets go.
        _possessions.Hold(this);
        _btnInfo.Clicked += () => Popups.ShowPopupGenericConfirmBig(Utilities.GetLocalize("ENDGAME_SPIN_REWARD_INFO"), null, "NOTICE");
        spinBtn.Clicked += () => watch?.Invoke(GetSpinReward);
        claimBtn.Clicked += RotateSpin;
        // Zip ends with the shorter list, so surplus cells or prizes are passed over.
        foreach (var (cell, prize) in _lsRewardCellView.Zip(setting.lsReward))
            cell.SetData(prize.type ?? "", prize.quantity);
    }

    private void UpdateUI()
    {
        _progressRewardViewController.SetData(setting.progressReward);
        // Before the video the spin button shows, between video and claim the claim button, and
        // after the claim the spin button again, but locked.
        var canTurn = turn is { isHasWatchSpinAds: true, isHasClaimedReward: false };
        spinBtn.Object.SetActive(!canTurn);
        spinBtn.Interactable = !turn.isHasWatchSpinAds && setting.lsReward.Count > 0;
        claimBtn.Object.SetActive(canTurn);
    }

    private async void GetSpinReward()
    {
        loadingObj.SetActive(true);
        // Locked before the request, so that a second tap can't ask for another prize meanwhile.
        spinBtn.Interactable = false;
        var granted = await Playfab.PlayerService.WatchAds("dkv", HOMEADS, false);
        loadingObj.SetActive(false);
        if (granted is null)
        {
            Log.Error("GetSpinnerInfo", "Failed to Request GameSparks for Reward");
            TrackingService.LogEvent("reward_ad_failed_to_confirm");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("VIEW_VIDEO_ADS_FAILED"));
            Hide();
            return;
        }

        turn.rewardIndex = granted.rewardIndex;
        // An index outside the list leaves Prize null, which RotateSpin answers with an error.
        // Keep comes before the wheel can be turned, so the prize outlasts a closed popup.
        if (setting.lsReward.ElementAtOrDefault(turn.rewardIndex) is { } drawn)
            _lateRewards.Keep(turn.Prize = Granted(drawn, granted));
        turn.isHasWatchSpinAds = true;
        TrackingService.LogEvent("spin_reward_" + (SpinReward)granted.rewardIndex);
        TrackingService.LogEvent("reward_ad");
        TrackingService.LogEvent(TrackingEndgameEventName.SPIN_ADS_CLICKED);
        UpdateUI();
    }

    private async void RotateSpin()
    {
        claimBtn.Interactable = false;
        if (turn.Prize is not { } prize)
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            return;
        }

        Sounds.PlaySound("spin_wheel");
        // Aims at the middle of a 45 degree part, in whole numbers: for index 2 it is 3 × 360 / 8
        // = 135, less 360 / 16 = 22, so 113, plus 2880 makes 2993, turned in the negative
        // direction.
        await spinTf.TurnTo(-(((turn.rewardIndex + 1) * 360 / nbPartSpin) - (360 / (2 * nbPartSpin)) + FullTurns), timeSpinMin).Ease(Ease.InOutCubic).Done;

        // the party has gone on into its next match
        if (!IsClosing && !this.Exists())
            return;
        // If the method has returned above, the prize is still with LateRewards and is told later.
        // A popup that is merely closing comes this far and finishes the claim.
        turn.isHasClaimedReward = true;
        if (GlobalData.Get<SpinEndGamePlayerData>() is { } progress)
        {
            // after the last gift the count begins anew; what wasn't taken comes by letter
            if (progress.count >= setting.progressReward.maxSpinCount)
            {
                // With a maximum of 10, a count of 10 falls to 0 and is raised to 1 below, and the
                // milestones can be claimed anew.
                progress.count = 0;
                progress.progressData.Clear();
            }

            progress.count++;
        }

        UpdateUI();
        _possessions.LetGo(this);
        // Must come before ShowGrantedReward, which keeps a box again until it is unpacked;
        // afterwards it would remove that entry as well.
        _lateRewards.Seen(prize);
        Popups.ShowGrantedReward(prize, tfOverride: UtilityUI.canvasOverlayTf);
        if (Utilities.GetTypeSkin(setting.lsReward[turn.rewardIndex].type ?? "") == TypeSkin.unknown)
            Sounds.PlaySound("get_gold");
    }

    /// <summary>
    /// Gives the drawn prize the form that ShowGrantedReward expects. Boxes are matched first, as
    /// they carry contents from the service's answer; of the rest, what is no known kind of skin
    /// counts as currency.
    /// </summary>
    private static GrantedItemsResult Granted(SpinEndgameRewardSetting prize, RewardAdsData won) => prize.type switch
    {
        "SmallBox" or "BigBox" => new() { lsGrantedItem = [new() { itemId = prize.type, quantity = 1, lsContainedItem = InBox(won) }] },
        var id when Utilities.GetTypeSkin(id ?? "") == TypeSkin.unknown => new() { lsGrantedCurrency = [new() { currencyId = id ?? "", quantity = prize.quantity }] },
        var id => new() { lsGrantedItem = [new() { itemId = id ?? "", quantity = prize.quantity }] },
    };

    // a box tells what was in it
    private static List<GrandedItem> InBox(RewardAdsData won)
    {
        List<GrandedItem> items = [.. won.Items.Select(static id => new GrandedItem { itemId = id, quantity = 1 })];
        // Gold goes in as an item under its currency id, and the booking sorts it out from the
        // skins by that id.
        if (won.Gold > 0)
            items.Add(new() { itemId = Currency.GOLD, quantity = won.Gold });
        return items;
    }
}

/// <summary>A prize on the wheel.</summary>
public sealed class SpinRewardCellViewController : Component
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtQuantity = null!;

    /// <summary>
    /// Made at the first skin and reused by later calls of SetData; it stays null for a cell that
    /// has shown plain icons.
    /// </summary>
    private SkinPicture? picture;

    public void SetData(string reward, int quantity)
    {
        if (Utilities.IsSkinReward(reward))
            (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(reward));
        else
            _imgIcon.Sprite = Assets.GetIcon(reward.ToLowerInvariant());
        _txtQuantity.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
        // A single piece needs no number.
        _txtQuantity.Object.SetActive(quantity != 1);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}

/// <summary>The gifts for many turns.</summary>
public sealed class SpinProgressRewardViewController : Component
{
    [FromTemplate] private Text _txtProgressSpinCount = null!;
    [FromTemplate] private SpinProgressRewardMilestoneViewController[] _lsMilestoneController = null!;

    private SpinEndgameProgressRewardSetting setting = new();

    /// <summary>
    /// Read anew at each use, so a count that the wheel has raised shows at the next SetData.
    /// Without stored data it is an empty record.
    /// </summary>
    private static SpinEndGamePlayerData Player => GlobalData.Get<SpinEndGamePlayerData>() ?? new();

    public void SetData(SpinEndgameProgressRewardSetting setting)
    {
        // Kept so that a claim can redraw the row with the same milestones.
        this.setting = setting;
        _txtProgressSpinCount.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("CountSpinWheel"), Player.count.ToString(CultureInfo.InvariantCulture));
        for (var i = 0; i < _lsMilestoneController.Length; i++)
        {
            _lsMilestoneController[i].Object.SetActive(i < setting.lsReward.Count);
            if (i < setting.lsReward.Count)
                _lsMilestoneController[i].SetData(Player, setting.lsReward[i], OnClaimedProgressReward);
        }
    }

    private async void OnClaimedProgressReward(SpinEndgameProgressRewardData milestone)
    {
        // The button can be pressed too early on purpose of this notice; the service isn't asked
        // then.
        if (Player.count < milestone.spinCount)
        {
            Notices.Show("DailyQuest_BigReward_Not_Completed");
            return;
        }

        var response = await Waiting.For(Playfab.ApiService.ClaimSpinEndgameProgressReward(milestone.spinCount));
        // On an error nothing is marked, so the milestone stays open for another try.
        if (response.HasError || response.result?.data is not { } granted)
            return;
        // Marked locally before the redraw, under the same culture-free number that the
        // milestone's SetData looks up.
        Player.progressData[milestone.spinCount.ToString(CultureInfo.InvariantCulture)] = new() { claimed = true };
        SetData(setting);
        Popups.ShowGrantedReward(granted, tfOverride: UtilityUI.canvasOverlayTf);
    }
}

/// <summary>A gift for so many turns.</summary>
public sealed class SpinProgressRewardMilestoneViewController : Component
{
    [FromTemplate] private string _clClaimed = "";
    [FromTemplate] private string _clCanClaim = "";
    [FromTemplate] private string _clNoClaim = "";
    [FromTemplate] private Text _txtProgressSpinCount = null!;
    [FromTemplate] private SceneObject _goCanClaim = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private Button _btnClaimReward = null!;
    [FromTemplate] private Text _txtRewardQuantity = null!;
    [FromTemplate] private Image _imgReward = null!;
    [FromTemplate] private Image _imgItem = null!;

    private Action? claim;

    public void SetData(SpinEndGamePlayerData player, SpinEndgameProgressRewardData milestone, Action<SpinEndgameProgressRewardData> claimed)
    {
        // Each SetData replaces the action, while OnCreate subscribes to the button once, so
        // redrawing doesn't pile up handlers.
        claim = () => claimed(milestone);
        var count = milestone.spinCount.ToString(CultureInfo.InvariantCulture);
        // A milestone without an entry counts as unclaimed.
        var isClaimed = player.progressData.GetValueOrDefault(count)?.claimed == true;
        // With a count of 12, an unclaimed milestone for 10 can be taken and one for 15 can't.
        var canClaim = !isClaimed && player.count >= milestone.spinCount;
        _imgItem.Sprite = Assets.GetIcon((milestone.reward ?? "").ToLowerInvariant());
        _txtRewardQuantity.Value = "+" + milestone.rewardQuantity.ToString("N0", CultureInfo.CurrentCulture);
        _txtRewardQuantity.Object.SetActive(milestone.rewardQuantity > 1);
        _txtProgressSpinCount.Value = count;
        _goClaimed.SetActive(isClaimed);
        _goCanClaim.SetActive(canClaim);
        // It stays pressable before the goal is reached, so that the tap can bring up the notice.
        _btnClaimReward.Interactable = !isClaimed;
        _imgReward.Write("tint", isClaimed ? _clClaimed : canClaim ? _clCanClaim : _clNoClaim);
    }

    protected override void OnCreate() => _btnClaimReward.Clicked += () => claim?.Invoke();
}
