namespace Duskhollow;

public enum PermissionStatus
{
    NotRequest = 0,
    Granted = 1,
    Declined = 2,
}

/// <summary>Asks the player for what the system doesn't allow by itself, above all the microphone.</summary>
public static class PermissionManager
{
    /// <summary>Wireless headsets need it on newer systems.</summary>
    public const string BLUETOOTH_CONNECT_ANDROID_PERMISSION = "android.permission.BLUETOOTH_CONNECT";

    private const string TAG = "PermissionManagerTag";

    public static string MicrophonePermission => "android.permission.RECORD_AUDIO";

    /// <summary>Asks for a permission, unless it is there already.</summary>
    /// <returns>Granted or Declined, once the player has answered.</returns>
    public static async Task<PermissionStatus> RequestPermission(string permission)
    {
        if (IsPermissionGranted(permission))
        {
            Log.Info(TAG, permission + " already granted");
            return PermissionStatus.Granted;
        }

        var answer = await Platform.Current.Permissions.Request(permission);
        Log.Info(TAG, $"{answer} {permission}");
        return answer == PermissionAnswer.Granted ? PermissionStatus.Granted : PermissionStatus.Declined;
    }

    public static bool IsPermissionGranted(string permission) => Platform.Current.Permissions.IsGranted(permission);

    /// <summary>Opens the page on which the player can change an earlier answer.</summary>
    public static void ShowAppPermissionSetting() => GameInstaller.Instance.GetManager<AndroidPlugin>().OpenAppSetting();
}
