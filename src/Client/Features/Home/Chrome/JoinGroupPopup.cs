/*
 * Offers two ways out of the game, a Facebook group and a Discord server, and closes once one is
 * taken or home is destroyed. The Facebook button opens its link at once, while the Discord button
 * asks for confirmation first. Both end in the same helper, which reports the click under its own
 * key.
 */
namespace Duskhollow;

/// <summary>Invites the player to where the others meet outside the game.</summary>
public sealed class JoinGroupPopup : BasePopup
{
    [FromTemplate] private Button _btnJoinFbGroup = null!;
    [FromTemplate] private Button _btnJoinDiscordGroup = null!;

    private ClientSetting setting = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        setting = Admin.clientSettingSystemData.setting;
        _btnJoinFbGroup.Clicked += BtnJoinFbGroup_OnClicked;
        _btnJoinDiscordGroup.Clicked += BtnJoinDiscordGroup_OnClicked;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
    }

    protected override void OnFirstFrame() => TrackingService.LogEvent("xShowBannerJoinGroupFb");

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private void BtnJoinFbGroup_OnClicked()
    {
        // The group depends on the server code saved for matching, with "EN" handed over as the
        // default.
        OutsideLink.Open(setting.communityLinkSetting.GetGroupFacebookLink(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "EN")));
        TrackingService.LogEvent("xJoinGroupFbClicked");
        Hide();
        UpdateJoinGroupClickedIfNeeded(SaveTag.ClickJoinFacebook);
    }

    /// <summary>
    /// Link, closing and report all sit in the callback, so the click alone records nothing.
    /// </summary>
    private void BtnJoinDiscordGroup_OnClicked() => Popups.ShowPopupGenericConfirm(
        Utilities.GetLocalize("REDIRECT_TO_DISCORD"),
        () =>
        {
            OutsideLink.Open(setting.discordUrl);
            Hide();
            UpdateJoinGroupClickedIfNeeded(SaveTag.ClickJoinDiscord);
        },
        "NOTICE");

    // the service hears of it once
    private void UpdateJoinGroupClickedIfNeeded(string key)
    {
        if (DataManager.GetString(key) == "1")
            return;
        // Saved before the update is sent, and the result isn't awaited: later clicks stop at the
        // check above.
        DataManager.SetString(key, "1");
        Playfab.PlayerService.UpdateUserPublishData(new() { [key] = "1" }, UserDataPermission.Public).Forget();
    }
}
