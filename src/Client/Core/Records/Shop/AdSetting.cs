namespace Duskhollow;

/// <summary>By which account the adverts of an edition are shown.</summary>
public sealed class AdSetting
{
    public string userId { get; set; } = "";

    /// <summary>The edition's key at the adverts' service.</summary>
    public string ISAndroidId { get; set; } = "";
}
