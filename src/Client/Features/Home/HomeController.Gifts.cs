namespace Duskhollow;

// The gift of the day and the dragon's wheel.
public sealed partial class HomeController
{
    private const string DragonSpinTask = "GetDragonSpinData";

    [FromTemplate] private SceneObject _goNotifyDailyLogin = null!;
    [FromTemplate] private SceneObject _goDragonSpinnerNotice = null!;

    private static bool HasNewGift => GlobalData.Get<DailyData>()?.todayRewards.dailyLogin?.isNewClaim == true;

    /// <summary>Opens the dragon's wheel, when its prizes are known.</summary>
    public void ShowDragonSpin()
    {
        if (GlobalData.Get<RoiSpinnerSetting>() is null || GlobalData.Get<PlayerSpinData>() is null)
        {
            Notice("LOADING_DATA");
            GetDragonSpinDataIfNeeded();
            return;
        }

        Ping();
        _assetsManager.LoadSceneObject(Constant.PATH_DRAGON_SPINNER_PREFAB, canvasMenuTf);
    }

    private void SetUpGifts()
    {
        _dailyLoginBtn.Clicked += () => ShowDailyLogin(true);
        _dragonSpinnerBtn.Clicked += ShowDragonSpin;
        _goNotifyDailyLogin.SetActive(HasNewGift);
        GetDragonSpinDataIfNeeded();
    }

    /// <param name="isClosable">Without this, the player takes the gift with a button.</param>
    private void ShowDailyLogin(bool isClosable) => Queue(Constant.PATH_DAILY_LOGIN_POPUP, canvasMenuTf, popup => ((DailyLoginPopup)popup).SetData(isClosable));

    // the day begins with its gift
    private void GreetWithGift()
    {
        if (HasNewGift)
            ShowDailyLogin(false);
    }

    private void GetDragonSpinDataIfNeeded()
    {
        ShowDragonSpinNotifyIfNeeded();
        if (GlobalData.Get<RoiSpinnerSetting>() is null || GlobalData.Get<PlayerSpinData>() is null)
            _backgroundTaskController.RunTask(DragonSpinTask, async () =>
            {
                await _playfabManager.PlayerService.GetDragonSpin();
                await _playfabManager.PlayerService.GetDragonSpinPlayerData();
            });
    }

    // today's first turn has its own price, most days none
    private void ShowDragonSpinNotifyIfNeeded() =>
        Utilities.SetActive(_goDragonSpinnerNotice, GlobalData.Get<PlayerSpinData>()?.playerSpinDailyData.numberSpinToday <= 0);
}
