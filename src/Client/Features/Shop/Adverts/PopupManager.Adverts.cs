using System.Globalization;

namespace Duskhollow;

// dialogs that offer a video
public partial class PopupManager
{
    private const int PrestigeToPlay = 80;

    /// <summary>Tells how long the player has to wait for a match. A video makes it shorter.</summary>
    public virtual void ShowPopupWaiting(int timeWaiting) => Confirm(Constant.PATH_CONFIRM_POPUP, popup =>
    {
        var text = Utilities.GetLocalizeParameter(
            Utilities.GetLocalize("NOT_ENOUGH_PRESTIGE_PLAY_GAME"), PrestigeToPlay.ToString(CultureInfo.InvariantCulture), Utilities.GetTimesFormat(timeWaiting));
        if (Utilities.IsRewardedVideoAvailable())
            popup.InitData(false, "NOTICE", text + Utilities.GetLocalize("WATCH_VIDEO_ADS_SHORTEN_BANNED_TIME"), Watch, titleYes: Utilities.GetLocalize("VIEW_VIDEO_ADS"));
        else
            popup.InitData(false, "NOTICE", text);
    });

    // the service shortens the time by itself
    private static void Watch() => GameInstaller.Instance.GetManager<ShowRewardedVideoScript>().ShowRewardedVideoButtonClicked(static () => { });
}
