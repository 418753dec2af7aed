/*
 * Init shows this panel instead of the log-in when the deployment has developer tools, and
 * start-up then waits for GoClick, since waiting calls are batched only once OpenLogin has set
 * IsInitialized.
 */
namespace Duskhollow;

// Developers may go to another service, or as another device, before they log in.
public sealed partial class PlayfabManager
{
    private const string URL_PREFIX = "https://";

    private ServerPanel? _goDebugServerUrl;

    /// <summary>Takes the written address, with or without its scheme.</summary>
    public void BtnUpdateServerUrl_OnClicked()
    {
        // An empty field leaves the host as it was; the host is kept without its scheme.
        if (_goDebugServerUrl is { Url: { Length: > 0 } url })
            apiGatewaySetting.host = url.Contains(URL_PREFIX) ? url[URL_PREFIX.Length..] : url;
    }

    public void BtnServerUrl_Clicked(string debugUrl)
    {
        apiGatewaySetting.host = debugUrl;
        if (_goDebugServerUrl is not null)
            _goDebugServerUrl.Url = debugUrl;
    }

    public void DeviceIdClick()
    {
        if (_goDebugServerUrl is { Device: { Length: > 0 } device })
            PlayfabPlatformBase.OverrideDeviceId(device);
    }

    public void GoClick()
    {
        // Must come before OpenLogin, because the guest log-in sends PlayfabPlatformBase.DeviceId
        // as its CustomId.
        DeviceIdClick();
        OpenLogin();
        _goDebugServerUrl?.Object.SetActive(false);
    }

    private void ShowServerPanel()
    {
        // Needs the splash screen to exist still, as the panel is made with its object.
        var splash = Game.Current.Find<SplashScreenController>()!.Object;
        _goDebugServerUrl = Content.Current.Templates.Make(nameof(ServerPanel), splash)!.Get<ServerPanel>()!;
        _goDebugServerUrl.Use(this);
    }
}
