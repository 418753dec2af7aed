namespace Duskhollow;

/// <summary>Leads a new player from home into the first match: the language, then Play. Who wants to can try a match with a guide before.</summary>
public sealed partial class TutorialFirstGame : BasePopup
{
    private const string DefaultServer = "VI";

    private const int PLAYER_CHOOSE_LANGUAGE_STEP = 202;
    private const int PLAY_A_ONLINE_MATCH_STEP = 203;
    private const int START_MANDATORY_TUTORIAL_STEP = 1000;

    [FromTemplate] private SceneObject selectLanguageObj = null!;
    [FromTemplate] private TextWriter _selectLanguageDescWriter = null!;
    [FromTemplate] private Button selectLanguageBtn = null!;
    [FromTemplate] private Button btnKeepLanguage = null!;
    [FromTemplate] private Image _imgLanguageIcon = null!;
    [FromTemplate] private Text txtLanguage = null!;
    [FromTemplate] private SceneObject quickPlayObj = null!;
    [FromTemplate] private TextWriter _quickPlayDescWriter = null!;
    [FromTemplate] private Button quickPlayBtn = null!;
    [FromTemplate] private SceneObject _panelTutorial = null!;
    [FromTemplate] private BattleType _battleType = BattleType.Normal;

    [Manager] private SoundManager _soundManager = null!;
    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private TrackingNewUser _trackingNewUser = null!;
    [Manager] private PlayfabManager _playfabManager = null!;
    private HomeMatch? sceneMenuManager;
    private Dictionary<int, Action> steps = [];
    private int _step;
    private bool isServerKnown;

    /// <summary>The player only wants to see the lesson again: it isn't counted, and ends where it would lead on.</summary>
    public bool IsReplay { get; set; }

    /// <summary>Does what the present step asks for. Each step says which one follows; a number without a step does nothing.</summary>
    public void NextStep()
    {
        if (_step == ENCOURAGE_TO_PLAY_QUICKMATCH_STEP)
        {
            _step = START_MANDATORY_TUTORIAL_STEP;
            ShowEncourageToPlayQuickMatch();
            return;
        }

        if (_step == START_MANDATORY_TUTORIAL_STEP)
            _step = PLAYER_CHOOSE_LANGUAGE_STEP;
        steps.GetValueOrDefault(_step)?.Invoke();
    }

    // however the lesson ends, home has its music again
    public override void Hide(Action? onComplete = null)
    {
        if (isPractising)
            EndPractice();
        base.Hide(onComplete);
    }

    /// <summary>Leaves the lesson for the real thing.</summary>
    public void SkipTutorial()
    {
        EndPractice();
        _step = START_MANDATORY_TUTORIAL_STEP;
        NextStep();
    }

    /// <summary>The newcomer has found the way and isn't led again.</summary>
    public void SetTutorialComplete()
    {
        TrackingService.LogTutorialComplete();
        _dataAdmin.clientSettingSystemData.setting.isTutorialQuickPlayComplete = true;
        _ = _playfabManager.PlayerService.UpdateUserPublishData(new() { [PlayFabEquipmentKey.TutorialChoose] = "True" }, UserDataPermission.Public);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        steps = new(Lesson)
        {
            [PLAYER_CHOOSE_LANGUAGE_STEP] = OnPlayerChooseServerStep,
            [PLAY_A_ONLINE_MATCH_STEP] = OnPlayOnlineMatchStep,
        };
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

    protected override void OnDestroyed()
    {
        PlayerTutorialController.onDeath -= OnPlayerDeath;
        base.OnDestroyed();
    }

    private static string ServerCode => DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, DefaultServer);

    // one Escape too many, and the newcomer would never be led again: the way out is a button
    protected override bool GoBack()
    {
        // the lesson asks first, and a second press takes that back
        if (_btnSkip is { Usable: true, Object.Active: true })
            _tutorialSkipPopupViewer.Toggle();
        Insist();
        return true;
    }

    // a match that was found another way doesn't wait for the lesson
    private void OnHomeDestroy(OnHomeDestroySignal signal) => Object.Destroy();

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

        _imgLanguageIcon.Sprite = _assetsManager.GetIcon(ServerCode);
        txtLanguage.Value = DataManager.GetString(SaveTag.SERVER_NAME_MATCHING, SaveTag.NAME_LANGUAGE_DEFAULT);
        _panelTutorial.SetActive(false);
        selectLanguageObj.SetActive(true);
        _selectLanguageDescWriter.AddText(Utilities.GetLocalize("tutorial_choose_server"));
    }

    private void SelectLanguageClicked()
    {
        var popup = _assetsManager.LoadSceneObject(Constant.PATH_CHOOSE_SERVER_MATCHING_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ChooseServerMatching>()!.InitData(ChooseSeverSuccess, ClosePopupChooseServerCallback);
    }

    private void ChooseSeverSuccess(string name, string code, int online)
    {
        _soundManager.PlaySound(AUDIOLIST.btn_tap);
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
        var popup = _assetsManager.LoadSceneObject(Constant.PATH_CHOOSE_GAME_MODE_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ChooseGameModePopup>()!.ShowTutorial();
    }
}
