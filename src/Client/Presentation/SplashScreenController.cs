namespace Duskhollow;

/// <summary>The first picture, while the game starts. It also tells when it can't.</summary>
public sealed partial class SplashScreenController : Component
{
    [FromTemplate] private SceneObject _goThaiTitle = null!;
    [FromTemplate] private SceneObject _goVietnameseTitle = null!;
    [FromTemplate] private SceneObject _spinner = null!;
    [FromTemplate] private Text _txtLoadingAssets = null!;
    [FromTemplate] private Button _btnRestart = null!;
    [FromTemplate] private Button _btnSendSupport = null!;

    /// <summary>How far the start is, in words.</summary>
    public string Progress
    {
        get => _txtLoadingAssets.Value;
        set => _txtLoadingAssets.Value = value;
    }

    /// <summary>Says that the game can't start. A tap begins anew, and there is a way to ask for help.</summary>
    public void ShowFailure()
    {
        Progress = Utilities.GetLocalize("START_FAILED");
        _spinner.SetActive(false);
        _btnRestart.Object.SetActive(true);
        _btnSendSupport.Object.SetActive(true);
    }

    protected override void OnDeactivated() => Progress = "";

    protected override void OnFirstFrame()
    {
        var thai = DeviceInfo.BundleId == Deployment.ThaiEdition;
        _goThaiTitle.SetActive(thai);
        _goVietnameseTitle.SetActive(!thai);
    }
}
