namespace Duskhollow;

/// <summary>The advert between a match and the menu. There is none unless the settings say so, and then not after every match.</summary>
public static class EndMatchAdvert
{
    private const string TAG = nameof(EndMatchAdvert);

    /// <summary>Shows an advert if one is due, and goes on in any case.</summary>
    /// <param name="goOn">Runs once.</param>
    public static void Show(Action goOn)
    {
        var adverts = GameInstaller.Instance.GetManager<AdsManager>();
        var (matches, last) = (Admin.playerData.TotalMatch, DataManager.GetInt(SaveTag.LastMatchShowEndgameAds));
        if (!Admin.IsAllowShowInterstitialAds() || matches - last < Admin.clientSettingSystemData.setting.endMatchAdSetting.matchCountPerAds
            || !adverts.IsAdsAvailable(AdType.INTERSTITIAL))
        {
            goOn();
            return;
        }

        var hasBegun = false;
        try
        {
            var countdown = Assets.LoadSceneObject(nameof(AdsBreakPopup), UtilityUI.canvasOverlayTf!);
            var pause = countdown.Get<AdsBreakPopup>()!;
            pause.SetData(Play);

            // who closes it has had enough
            pause.CallbackClosePopup = () =>
            {
                if (!hasBegun)
                    goOn();
            };
            DataManager.SetInt(SaveTag.LastMatchShowEndgameAds, matches);
        }
        catch (Exception error)
        {
            Log.Info(TAG, "Show Ads failed " + error.Message);
            goOn();
        }

        void Play()
        {
            hasBegun = true;
            UtilityUI.ShowLoadingWaiting(true);
            adverts.OnShowAdsError = (type, error) =>
            {
                Log.Info(TAG, $"Show Ads {type} Error {error.Message}");
                End();
            };
            adverts.OnInterstitialAdsHide = End;
            adverts.ShowInterstitialAds();
        }

        void End()
        {
            UtilityUI.ShowLoadingWaiting(false);
            adverts.OnShowAdsError = null;
            adverts.OnInterstitialAdsHide = null;
            goOn();
        }
    }
}
