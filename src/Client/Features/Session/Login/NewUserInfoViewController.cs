namespace Duskhollow;

/// <summary>Where a new player chooses a name, a gender and the first clothes.</summary>
public sealed class NewUserInfoViewController : Component
{
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] private Field ipUserName = null!;
    [FromTemplate] private Button btnRandomUserName = null!;
    [FromTemplate] private Button btnCompleted = null!;
    [FromTemplate] private SimplifiedInventoryViewController simplifiedInventory = null!;

    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private PopupManager _popupManager = null!;
    private double timeSinceEnableInSeconds;

    public delegate void OnCompletedDelegate(bool isSuccess);

    /// <summary>Told when the service has taken the profile.</summary>
    public OnCompletedDelegate? OnCompleteCallback { get; set; }

    protected override void OnCreate()
    {
        btnCompleted.Clicked += BtnCompleted_OnClicked;
        ipUserName.Submitted += _ => btnCompleted.Click();
        btnRandomUserName.Clicked += BtnRandomUserName_OnClicked;
        BtnRandomUserName_OnClicked();
    }

    protected override void OnActivated() => timeSinceEnableInSeconds = Game.Current.Real.Time;

    // the name shows at once, and gives way to another one if it turns out to be somebody's
    private async void BtnRandomUserName_OnClicked()
    {
        var drawn = ipUserName.Value = Utilities.RandomName();
        var free = await PlayerName.Free(drawn);
        if (this.Exists() && ipUserName.Value == drawn)
            ipUserName.Value = free;
    }

    private async void BtnCompleted_OnClicked()
    {
        // Return may press it while the first answer is on its way
        if (!btnCompleted.Interactable)
            return;
        btnCompleted.Interactable = false;
        var isReady = false;
        try
        {
            if (await PlayerName.Check(_popupManager, ipUserName.Value) is not { } name)
                return;
            goLoading.SetActive(true);
            var error = await _dataAdmin.UpdatePlayerProfile(name, simplifiedInventory.GetCurrentGender(), simplifiedInventory.GetFemaleSkins(), simplifiedInventory.GetMaleSkins());
            if (!this.Exists())
                return;
            if (error == "")
            {
                isReady = true;
                TrackTimeInView();
                OnCompleteCallback?.Invoke(true);
                return;
            }

            _popupManager.ShowPopupGenericError(Utilities.GetLocalize(error) + (error == "NAME_TAKEN" || error.StartsWith("DISK_", StringComparison.Ordinal) ? "" : $" ({error})"));
        }
        finally
        {
            if (this.Exists())
            {
                goLoading.SetActive(false);
                btnCompleted.Interactable = !isReady;
            }
        }
    }

    private void TrackTimeInView()
    {
        var seconds = (int)(Game.Current.Real.Time - timeSinceEnableInSeconds);
        var groups = _dataAdmin.clientSettingSystemData.setting.defaultSkinsConfig.dictTrackingGroupSetting;
        var group = groups.FirstOrDefault(group => group.Value.Holds(seconds)).Key ?? "1";
        TrackingService.LogEvent(TrackingNewUserDefaultSkinsEventName.NEW_USER_INFO_VIEW_GROUP_EVENT + group);
    }
}
