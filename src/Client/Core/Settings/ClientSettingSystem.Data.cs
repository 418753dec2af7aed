namespace Duskhollow;

public sealed partial class ClientSettingSystem
{
    /// <summary>The setting in force.</summary>
    public sealed class Data
    {
        /// <summary>Told each time another setting comes into force.</summary>
        public event Action? eventClientSettingUpdated;

        public ClientSetting setting { get; private set; } = new();

        public void SetSetting(ClientSetting setting)
        {
            this.setting = setting;
            eventClientSettingUpdated?.Invoke();
        }

        /// <summary>For players who have paid for peace.</summary>
        public void DisableAllowShowAds()
        {
            setting.isAllowShowBannerAds = false;
            setting.endMatchAdSetting.isAllowToShowInterstitialAds = false;
        }
    }
}
