namespace Duskhollow;

/// <summary>Shows the profile of a player.</summary>
public sealed class ViewInfoPlayerPopup : BasePopup
{
    private const string TAG = "LogView";

    /// <summary>Opens the profile of a player.</summary>
    public static async Task Open(string? userId, string? displayName = null)
    {
        var popup = await GameInstaller.Instance.GetManager<PopupManager>().LoadViewInfoPlayer(null);
        if (popup?.Get<ViewInfoPlayerPopup>() is { } profile)
            profile.InitData(displayName, userId);
        else
            Log.Error(TAG, "GO LoadViewInfoPlayer null");
    }

    public void InitData(string? displayName, string? userId, string nickname = "")
    {
    }
}
