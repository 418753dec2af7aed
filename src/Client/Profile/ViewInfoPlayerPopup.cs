namespace Duskhollow;

/// <summary>Shows the profile of a player.</summary>
public sealed class ViewInfoPlayerPopup : BasePopup
{
    private const float NoticeSeconds = 2;

    /// <summary>Opens the profile of a player. Profiles aren't open yet, and the player hears that.</summary>
    public static Task Open(string? userId, string? displayName = null)
    {
        GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("COMING_SOON"), NoticeSeconds);
        return Task.CompletedTask;
    }

    public void InitData(string? displayName, string? userId, string nickname = "")
    {
    }
}
