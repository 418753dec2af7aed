namespace Duskhollow;

/// <summary>A part of the home screen. All of them stand on its root element, and each has its own buttons and marks.</summary>
public abstract class HomePart : Component
{
    private readonly Dictionary<string, (Func<bool> IsKnown, Action Again)> loaded = [];

    [Manager] protected BackgroundTaskController _backgroundTaskController { get; private set; } = null!;

    /// <summary>The screens and lists that home holds.</summary>
    public HomeManager homeManager => Part<HomeManager>();

    protected ClientSetting Setting => Admin.clientSettingSystemData.setting;

    protected PlayfabPlayerData Player => Admin.playerData;

    protected static Box canvasOverlayTf => UtilityUI.canvasOverlayTf!;

    protected static Box canvasMenuTf => UtilityUI.LowPopupContainerTf!;

    protected static long Now => Utilities.GetServerEstimateDateTimeAsTimestamp();

    /// <summary>Another part of the same home.</summary>
    protected T Part<T>()
        where T : Component => Object.Get<T>()!;

    /// <summary>Tells friends that the player is there.</summary>
    protected void Ping() => Playfab.PlayerService.UpdateUserOnlineLastTime();

    /// <summary>Binds a button to the view that it opens.</summary>
    protected void Lead(Button button, string key, Box parent, string? screenEvent = null) => button.Clicked += () =>
    {
        Ping();
        Assets.LoadSceneObject(key, parent);
        if (screenEvent is not null)
            ScreenTracking.Enter(screenEvent);
    };

    protected void ShowEntry(Button entry, bool isActive)
    {
        entry.Object.SetActive(isActive);
        homeManager.panelMenu.UpdateContentSize();
    }

    /// <summary>Fetches once more what <see cref="LoadOnce"/> couldn't get.</summary>
    public void LoadMissing()
    {
        foreach (var (isKnown, again) in loaded.Values.ToArray())
            if (!isKnown())
                again();
    }

    /// <summary>Fetches something that every later home knows as well, and shows it.</summary>
    protected void LoadOnce(string task, Func<bool> isKnown, Func<Task> load, Action? show = null)
    {
        loaded[task] = (isKnown, () => Load(task, isKnown, load, show));
        Load(task, isKnown, load, show);
    }

    private void Load(string task, Func<bool> isKnown, Func<Task> load, Action? show) => Start(async routine =>
    {
        // the home before this one may still be asking
        await routine.Until(() => !_backgroundTaskController.IsTaskRunning(task));
        if (isKnown())
            show?.Invoke();
        else
            _backgroundTaskController.RunTask(task, load, show);
    });
}
