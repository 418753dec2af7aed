/*
 * Switches the dice screen between the menu and the two boards, of which at most one is active.
 * The event is read once at the first frame; from then on _data changes only when the same event
 * comes with a later end, and that leads back to the menu. Choosing a road hides the menu and
 * fills the board of that gender, and the board's OnClose returns through OnMenuView. The reading
 * of the event and the mark on home are handed in as callbacks, which have to be set before the
 * menu is first filled.
 */
namespace Duskhollow;

/// <summary>The dice board: whose road to walk, and the two roads.</summary>
public sealed class NewBigEventMenuController : Component
{
    [FromTemplate] private BigEventMenuView _menuView = null!;
    [FromTemplate] private BigEventGameView _gameView_Male = null!;
    [FromTemplate] private BigEventGameView _gameView_Female = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Text _txtTimeLeft = null!;

    /// <summary>
    /// Null until the first frame, and for good if there was no event then; updates are ignored in
    /// that case.
    /// </summary>
    private BigEventData? _data;
    private bool isClosing;

    /// <summary>Runs when the screen closes.</summary>
    public Action? CallbackClose { get; set; }

    /// <summary>Reads the event anew.</summary>
    public Func<string, Task>? CbGetBigEvent { get; set; }

    /// <summary>The mark on home's button has to follow.</summary>
    public Action? CbRefreshNoti { get; set; }

    /// <summary>Whether the running event is over.</summary>
    public static bool IsExpired => GlobalData.Get<BigEventData>() is not { } data || EventScreens.SecondsTo(data.tsEndDate) <= 0;

    protected override void OnCreate()
    {
        _btnClose.Clicked += OnClose;
        _btnInfo.Clicked += () =>
        {
            TrackingService.LogEvent($"eb_{_data?.eventId}_btn_view_info");
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("big_event_info"));
        };
        _gameView_Male.OnClose = _gameView_Female.OnClose = OnMenuView;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    protected override void OnFirstFrame()
    {
        // Without an event the menu stays hidden and no countdown starts, but the close button
        // still works.
        _data = GlobalData.Get<BigEventData>();
        _menuView.Object.SetActive(_data is not null);
        if (_data is null)
            return;
        TrackingService.LogEvent($"eb_{_data.eventId}_open");
        OnMenuView();
        // The end is read through _data each time it is asked for, so the countdown follows when
        // the event is extended.
        Start(routine => EventScreens.CountDown(routine, _txtTimeLeft, () => _data.tsEndDate));
    }

    // whoever is on the road begins anew with the event
    private void OnGlobalDataUpdated(Type type)
    {
        // Rolls and claims also store the event, but with the same end date; the check on a later
        // end keeps them from throwing the player off the road.
        if (type != typeof(BigEventData) || _data is null || GlobalData.Get<BigEventData>() is not { } now || now.eventId != _data.eventId || now.tsEndDate <= _data.tsEndDate)
            return;
        _data = now;
        OnMenuView();
    }

    private Task GetBigEvent(string eventId) => CbGetBigEvent?.Invoke(eventId) ?? Task.CompletedTask;

    private void OnMenuView()
    {
        _gameView_Male.Object.SetActive(false);
        _gameView_Female.Object.SetActive(false);
        _menuView.Object.SetActive(true);
        // Filled anew on each return, so rounds and prizes won on the road show up in the menu.
        _menuView.SetData(OnPlayClicked, GetBigEvent, CbRefreshNoti);
    }

    private void OnPlayClicked(GenderSkin gender)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        // Never null here, because the menu gets this callback only from OnMenuView, which runs
        // after the event has been read.
        TrackingService.LogEvent($"eb_{_data!.eventId}_{(gender == GenderSkin.male ? "m" : "f")}");
        _menuView.Object.SetActive(false);
        var board = gender == GenderSkin.male ? _gameView_Male : _gameView_Female;
        board.Object.SetActive(true);
        board.SetData(gender, GetBigEvent);
    }

    /// <summary>
    /// Goes with home, without the sound and without CallbackClose.
    /// </summary>
    private void OnHomeDestroy(OnHomeDestroySignal signal) => Assets.UnloadSceneObject(Object);

    private bool GoBack()
    {
        // The key counts as handled while the game waits for an answer, and nothing closes.
        if (UtilityUI.IsWaiting)
            return true;
        // On a board the key takes the same way as its back button, which refuses while a roll or
        // walk is going on.
        if (_menuView.Object.ActiveSelf)
            OnClose();
        else
            (_gameView_Male.Object.ActiveSelf ? _gameView_Male : _gameView_Female).BtnBack_OnClicked();
        return true;
    }

    private void OnClose()
    {
        // Set once and never cleared, so a second click or key press cannot run CallbackClose
        // again.
        if (isClosing)
            return;
        isClosing = true;
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        CallbackClose?.Invoke();
        Assets.UnloadSceneObject(Object);
    }
}
