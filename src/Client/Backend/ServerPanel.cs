/*
 * Shows the service address and device id for editing and hands each click to PlayfabManager,
 * which does the work. Use must run before the buttons do anything: it fills in the current host
 * and connects them.
 */
namespace Duskhollow;

/// <summary>Where a developer chooses the service and the device before the log-in.</summary>
public sealed class ServerPanel : Component
{
    [FromTemplate] private Field _ipDebugServerUrl = null!;
    [FromTemplate] private Button _btnUpdateServerUrl = null!;
    [FromTemplate] private Button _greenBtn = null!;
    [FromTemplate] private Button _blueBtn = null!;
    [FromTemplate] private Button _devBtn = null!;
    [FromTemplate] private Button _apiBtn = null!;
    [FromTemplate] private string _greenUrl = "";
    [FromTemplate] private string _blueUrl = "";
    [FromTemplate] private string _devUrl = "";
    [FromTemplate] private string _apiUrl = "";
    [FromTemplate] private Field _deviceInput = null!;
    [FromTemplate] private Button _deviceIdBtn = null!;
    [FromTemplate] private Button _goBtn = null!;

    /// <summary>
    /// The input field itself is the storage, so a read returns whatever has been typed since Use
    /// set it.
    /// </summary>
    public string Url
    {
        get => _ipDebugServerUrl.Value;
        set => _ipDebugServerUrl.Value = value;
    }

    /// <summary>The id of the device to log in as; empty for this one.</summary>
    public string Device => _deviceInput.Value;

    /// <summary>Lets the buttons work.</summary>
    public void Use(PlayfabManager manager)
    {
        Url = manager.apiGatewaySetting.host;
        // Each call of Use adds the handlers again, so call it once for a panel; after a second
        // call one click would act twice.
        _btnUpdateServerUrl.Clicked += manager.BtnUpdateServerUrl_OnClicked;
        _greenBtn.Clicked += () => manager.BtnServerUrl_Clicked(_greenUrl);
        _blueBtn.Clicked += () => manager.BtnServerUrl_Clicked(_blueUrl);
        _devBtn.Clicked += () => manager.BtnServerUrl_Clicked(_devUrl);
        _apiBtn.Clicked += () => manager.BtnServerUrl_Clicked(_apiUrl);
        _deviceIdBtn.Clicked += manager.DeviceIdClick;
        _goBtn.Clicked += manager.GoClick;
    }
}
