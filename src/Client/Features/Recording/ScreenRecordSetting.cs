namespace Duskhollow;

public enum ScreenRecordQuality
{
    Low = 0,
    Normal = 1,
    High = 2,
}

/// <summary>Whether and how the player wants matches to be recorded.</summary>
public sealed class ScreenRecordSetting
{
    public bool isEnableAutoRecording { get; set; }
    public ScreenRecordQuality recordQuality { get; set; } = ScreenRecordQuality.Normal;

    private static string AutoKey => $"{nameof(ScreenRecordSetting)}.{nameof(isEnableAutoRecording)}";

    private static string QualityKey => $"{nameof(ScreenRecordSetting)}.{nameof(recordQuality)}";

    public static ScreenRecordSetting LoadFromPlayerPref() => new()
    {
        isEnableAutoRecording = DataManager.GetBool(AutoKey),
        recordQuality = (ScreenRecordQuality)DataManager.GetInt(QualityKey, (int)ScreenRecordQuality.Normal),
    };

    public void SaveToPlayerPref()
    {
        DataManager.SetBool(AutoKey, isEnableAutoRecording);
        DataManager.SetInt(QualityKey, (int)recordQuality);
    }
}
