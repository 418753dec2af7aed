namespace Duskhollow;

// what a player can do when the game doesn't start
public sealed partial class SplashScreenController
{
    protected override void OnCreate()
    {
        _btnRestart.Clicked += AppManager.Restart;
        GameInstaller.Instance.GetManager<UserSupportController>().Use(_btnSendSupport);
    }
}
