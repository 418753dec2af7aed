namespace Duskhollow;

/// <summary>Leads a new player from home into the first match: with whom, then Play. Who wants to can try a match with a guide before.</summary>
public sealed partial class TutorialFirstGame : BasePopup
{
    private const string DefaultServer = "VI";

    /// <summary>After so long the search stands.</summary>
    private const float SecondsUntilSearch = 1;

    private const int PLAYER_CHOOSE_LANGUAGE_STEP = 202;
    private const int PLAY_A_ONLINE_MATCH_STEP = 203;

    [FromTemplate] private SceneObject selectLanguageObj = null!;
    [FromTemplate] private TextWriter _selectLanguageDescWriter = null!;
    [FromTemplate] private Button selectLanguageBtn = null!;
    [FromTemplate] private Button btnKeepLanguage = null!;
    [FromTemplate] private Image _imgLanguageIcon = null!;
    [FromTemplate] private Text txtLanguage = null!;
    [FromTemplate] private SceneObject quickPlayObj = null!;
    [FromTemplate] private TextWriter _quickPlayDescWriter = null!;
    [FromTemplate] private Button quickPlayBtn = null!;
    [FromTemplate] private Button btnPractice = null!;
    [FromTemplate] private SceneObject _panelTutorial = null!;
    [FromTemplate] private BattleType _battleType = BattleType.Normal;

    [Manager] private TrackingNewUser _trackingNewUser = null!;
    private HomeMatch? sceneMenuManager;
    private int _step;
    private bool isServerKnown;

    /// <summary>The player only wants to see the lesson again: it isn't counted, and ends where it would lead on.</summary>
    public bool IsReplay { get; set; }

    private TutorialLesson Lesson => Object.Get<TutorialLesson>()!;

    /// <summary>Does what the present step asks for. Each step says which one follows.</summary>
    public void NextStep()
    {
        if (Lesson.IsUnderWay)
            Lesson.NextStep();
        else if (_step == PLAY_A_ONLINE_MATCH_STEP)
            OnPlayOnlineMatchStep();
        else
            OnPlayerChooseServerStep();
    }

    // however the lesson ends, home has its music again
    public override void Hide(Action? onComplete = null)
    {
        Lesson.End();
        base.Hide(onComplete);
    }

    /// <summary>Leaves the lesson for the real thing.</summary>
    public void SkipTutorial()
    {
        Lesson.End();
        _step = PLAYER_CHOOSE_LANGUAGE_STEP;
        NextStep();
    }

    /// <summary>The newcomer has found the way and isn't led again.</summary>
    public void SetTutorialComplete()
    {
        TrackingService.LogTutorialComplete();
        Admin.clientSettingSystemData.setting.isTutorialQuickPlayComplete = true;
        Playfab.PlayerService.UpdateUserPublishData(new() { [PlayFabEquipmentKey.TutorialChoose] = "True" }, UserDataPermission.Public).Forget();
    }

    /// <summary>Tells how far the player is in the lesson, unless it is only seen again.</summary>
    public void TrackEvent(string eventName)
    {
        if (!IsReplay)
            TrackingService.LogEvent(eventName);
    }

    /// <summary>From the lesson into a match. Whoever has had the lesson needn't be shown the way to it.</summary>
    internal void PlayNow()
    {
        if (!IsReplay)
            SetTutorialComplete();

        // all of them would show through each other: the lesson stays in front until the search stands behind it
        Popups.ShowPopup<ChooseGameModePopup>(UtilityUI.canvasMainTf!).PlayFirst();
        Later(() => Hide(), SecondsUntilSearch);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        btnPractice.Clicked += StartPractice;
        selectLanguageBtn.Clicked += SelectLanguageClicked;
        btnKeepLanguage.Clicked += ClosePopupChooseServerCallback;
        quickPlayBtn.Clicked += OnQuickPlayBtnClicked;
    }

    protected override void OnFirstFrame()
    {
        sceneMenuManager = Game.Current.Root.Find<HomeMatch>();
        selectLanguageObj.SetActive(false);
        quickPlayObj.SetActive(false);
        if (IsReplay)
            StartPractice();
        else
            StartTutorial();
    }

    private static string ServerCode => DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, DefaultServer);

    // one Escape too many, and the newcomer would never be led again: where a button is the way out, only that is
    protected override bool GoBack()
    {
        var isAsked = Lesson.AskToLeave();
        if (IsReplay || !(isAsked || closeBtn is { Usable: true, Object.Active: true }))
            Insist();
        return true;
    }

    // a match that was found another way doesn't wait for the lesson
    private void OnHomeDestroy(OnHomeDestroySignal signal) => Object.Destroy();

    private void StartPractice()
    {
        quickPlayObj.SetActive(false);
        closeBtn!.Object.SetActive(false);
        btnPractice.Object.SetActive(false);
        _panelTutorial.SetActive(true);
        _step = PLAYER_CHOOSE_LANGUAGE_STEP;
        Lesson.Begin();
    }

    private void StartTutorial()
    {
        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_START_TUTORIAL);
        _step = PLAYER_CHOOSE_LANGUAGE_STEP;
        NextStep();
    }

    private void OnPlayerChooseServerStep()
    {
        if (IsReplay)
        {
            Hide();
            return;
        }

        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_TUTORIAL_STEP_1);
        if (isServerKnown || ServerCode == DefaultServer)
        {
            ClosePopupChooseServerCallback();
            return;
        }

        _imgLanguageIcon.Sprite = Assets.GetIcon(ServerCode);
        txtLanguage.Value = DataManager.GetString(SaveTag.SERVER_NAME_MATCHING, SaveTag.NAME_LANGUAGE_DEFAULT);
        _panelTutorial.SetActive(false);
        selectLanguageObj.SetActive(true);
        _selectLanguageDescWriter.AddText(Utilities.GetLocalize("tutorial_choose_server"));
    }

    private void SelectLanguageClicked()
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_CHOOSE_SERVER_MATCHING_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ChooseServerMatching>()!.InitData(ChooseSeverSuccess, ClosePopupChooseServerCallback);
    }

    private void ChooseSeverSuccess(string name, string code, int online)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        sceneMenuManager?.ChooseServerSuccess(name, code, online);
    }

    // also when the player has kept the old one
    private void ClosePopupChooseServerCallback()
    {
        isServerKnown = true;
        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_TUTORIAL_STEP_2);
        _step = PLAY_A_ONLINE_MATCH_STEP;
        NextStep();
    }

    private void OnPlayOnlineMatchStep()
    {
        _panelTutorial.SetActive(false);
        selectLanguageObj.SetActive(false);
        quickPlayObj.SetActive(true);
        closeBtn!.Object.SetActive(true);
        _quickPlayDescWriter.AddText(Utilities.GetLocalize("tutorial_button_quick_play"));
    }

    private void OnQuickPlayBtnClicked()
    {
        _trackingNewUser.TrackNewUserEvent(TrackingEventName.Z_TUTORIAL_STEP_3);
        NavigateToGameModePopup();
        SetTutorialComplete();
        Hide();
    }

    private void NavigateToGameModePopup()
    {
        GameManager.battleType = _battleType;
        var popup = Assets.LoadSceneObject(Constant.PATH_CHOOSE_GAME_MODE_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ChooseGameModePopup>()!.ShowTutorial();
    }
}
