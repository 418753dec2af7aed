/*
 * Keeps two recording choices that are read from and written to `DataManager`. Setting a property
 * changes only this object until SaveToPlayerPref is called.
 */
namespace Duskhollow;

public enum ScreenRecordQuality
{
    /// <summary>
    /// The number is what gets stored, so renumbering would change the meaning of saved settings.
    /// </summary>
    Low = 0,
    Normal = 1,
    High = 2,
}

/// <summary>Whether and how the player wants matches to be recorded.</summary>
public sealed class ScreenRecordSetting
{
    public bool isEnableAutoRecording { get; set; }
    public ScreenRecordQuality recordQuality { get; set; } = ScreenRecordQuality.Normal;

    /// <summary>
    /// Comes out as "ScreenRecordSetting.isEnableAutoRecording"; renaming the class or the property
    /// changes the key, and the saved choice is no longer found.
    /// </summary>
    private static string AutoKey => $"{nameof(ScreenRecordSetting)}.{nameof(isEnableAutoRecording)}";

    public static ScreenRecordSetting LoadFromPlayerPref() => new()
    {
        isEnableAutoRecording = DataManager.GetBool(AutoKey),
        recordQuality = (ScreenRecordQuality)DataManager.GetInt(SaveTag.RecordQuality, (int)ScreenRecordQuality.Normal),
    };

    public void SaveToPlayerPref()
    {
        DataManager.SetBool(AutoKey, isEnableAutoRecording);
        DataManager.SetInt(SaveTag.RecordQuality, (int)recordQuality);
    }
}
