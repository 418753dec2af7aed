namespace Duskhollow;

/// <summary>Shows adverts between matches.</summary>
public sealed class AdsManager : Component
{
    /// <summary>Tells the adverts' service who plays.</summary>
    public void Initialized(string userId, AdSetting setting)
    {
    }
}
