/*
 * Lets a new player settle name and looks, and sends them as a profile. A made-up name is offered
 * at once and checked in the background, while GiveWay swaps it between field and placeholder as
 * the player writes. BtnCompleted_OnClicked checks the name, sends the profile and tells
 * OnCompleteCallback only on success.
 */
namespace Duskhollow;

/// <summary>Where a new player chooses a name, a gender and the first clothes.</summary>
public sealed class NewUserInfoViewController : Component
{
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] private Field ipUserName = null!;
    [FromTemplate] private Button btnRandomUserName = null!;
    [FromTemplate] private Button btnCompleted = null!;
    [FromTemplate] private SimplifiedInventoryViewController simplifiedInventory = null!;

    /// <summary>
    /// The moment of the last activation on the real-time clock, not a length of time.
    /// </summary>
    private double timeSinceEnableInSeconds;
    /// <summary>
    /// Also marks the newest draw: an answer for an older one is recognised by differing from it.
    /// </summary>
    private string suggested = "";

    public delegate void OnCompletedDelegate(bool isSuccess);

    /// <summary>Told when the service has taken the profile.</summary>
    public OnCompletedDelegate? OnCompleteCallback { get; set; }

    protected override void OnCreate()
    {
        btnCompleted.Clicked += BtnCompleted_OnClicked;
        ipUserName.Submitted += _ => btnCompleted.Click();
        ipUserName.FocusChanged += GiveWay;
        btnRandomUserName.Clicked += BtnRandomUserName_OnClicked;
        BtnRandomUserName_OnClicked();
    }

    protected override void OnActivated() => timeSinceEnableInSeconds = Game.Current.Real.Time;

    // the name shows at once, and gives way to another one if it turns out to be somebody's
    private async void BtnRandomUserName_OnClicked()
    {
        var drawn = ipUserName.Value = suggested = Utilities.RandomName();
        var free = await this.Still(PlayerName.Free(drawn));
        // Another name was drawn during the wait, so this answer is out of date.
        if (suggested != drawn)
            return;
        // Updated even if the player is writing, so a field left empty gets the free name; the
        // field itself changes only if it still shows the drawn one.
        suggested = free;
        if (ipUserName.Value == drawn)
            ipUserName.Value = free;
    }

    // whoever wants a name of his own needn't delete the one that is only suggested
    private void GiveWay(bool isWriting)
    {
        if (isWriting && ipUserName.Value == suggested)
            (ipUserName.Placeholder, ipUserName.Value) = (suggested, "");
        else if (!isWriting && ipUserName.Value == "")
            ipUserName.Value = suggested;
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
            // The field is empty if the player confirms while the suggestion stands in the
            // placeholder, so the suggestion is sent. On null, Check has already told the player
            // why, and the finally block frees the button.
            if (await PlayerName.Check(Popups, ipUserName.Value == "" ? suggested : ipUserName.Value) is not { } name)
                return;
            goLoading.SetActive(true);
            var error = await this.Still(Admin.UpdatePlayerProfile(name, simplifiedInventory.GetCurrentGender(), simplifiedInventory.GetFemaleSkins(), simplifiedInventory.GetMaleSkins()));
            if (error == "")
            {
                isReady = true;
                TrackTimeInView();
                OnCompleteCallback?.Invoke(true);
                return;
            }

            // An unlisted error such as "X" is shown as its text followed by " (X)"; a taken name
            // and DISK_ errors go without the code.
            Popups.ShowPopupGenericError(Utilities.GetLocalize(error) + (error == "NAME_TAKEN" || error.StartsWith("DISK_", StringComparison.Ordinal) ? "" : $" ({error})"));
        }
        finally
        {
            if (this.Exists())
            {
                goLoading.SetActive(false);
                // After success the button stays off, so the profile isn't sent twice; after a
                // failure it can be pressed again.
                btnCompleted.Interactable = !isReady;
            }
        }
    }

    private void TrackTimeInView()
    {
        // The cast drops the fraction: 12.9 seconds count as 12.
        var seconds = (int)(Game.Current.Real.Time - timeSinceEnableInSeconds);
        var groups = Admin.clientSettingSystemData.setting.defaultSkinsConfig.dictTrackingGroupSetting;
        // If no group holds the time, the default pair has a null key and "1" is used.
        var group = groups.FirstOrDefault(group => group.Value.Holds(seconds)).Key ?? "1";
        TrackingService.LogEvent(TrackingNewUserDefaultSkinsEventName.NEW_USER_INFO_VIEW_GROUP_EVENT + group);
    }
}
