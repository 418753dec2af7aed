using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Explains real matches to new players: panels at the first night and day, and short hints that suit the own role.</summary>
public sealed class GameTutorialController : Component
{
    private const string TUTORIAL_ZAZOVUDA_NIGHT = nameof(TUTORIAL_ZAZOVUDA_NIGHT);
    private const string TUTORIAL_JAILER_NIGHT = nameof(TUTORIAL_JAILER_NIGHT);
    private const string TUTORIAL_HUNTER_NIGHT = nameof(TUTORIAL_HUNTER_NIGHT);
    private const string TUTORIAL_MEDIUM_NIGHT = nameof(TUTORIAL_MEDIUM_NIGHT);
    private const string TUTORIAL_FOOL_DAY = nameof(TUTORIAL_FOOL_DAY);
    private const string TUTORIAL_JAILER_DAY = nameof(TUTORIAL_JAILER_DAY);
    private const string TUTORIAL_MAYOR_DAY = nameof(TUTORIAL_MAYOR_DAY);
    private const string TUTORIAL_HUNTER_DAY = nameof(TUTORIAL_HUNTER_DAY);
    private const string TUTORIAL_MIC_DAY = nameof(TUTORIAL_MIC_DAY);
    private const string TUTORIAL_TEXT_DAY = nameof(TUTORIAL_TEXT_DAY);
    private const string TUTORIAL_VOTING = nameof(TUTORIAL_VOTING);
    private const string TUTORIAL_VOTE_ON_ITS_WAY = nameof(TUTORIAL_VOTE_ON_ITS_WAY);
    private const string TUTORIAL_VOTED = nameof(TUTORIAL_VOTED);
    private const string TUTORIAL_DEAD_DAY = nameof(TUTORIAL_DEAD_DAY);
    private const string TUTORIAL_DEAD_DAY_ALONE = nameof(TUTORIAL_DEAD_DAY_ALONE);
    private const string TUTORIAL_DEAD_NIGH_MEDIUM = nameof(TUTORIAL_DEAD_NIGH_MEDIUM);
    private const string TUTORIAL_DEAD_NIGHT_NOT_MEDIUM = nameof(TUTORIAL_DEAD_NIGHT_NOT_MEDIUM);
    private const string TUTORIAL_DEAD_NIGHT = nameof(TUTORIAL_DEAD_NIGHT);
    private const string TUTORIAL_EXLPAIN_ROLE = nameof(TUTORIAL_EXLPAIN_ROLE);

    private const int MatchesOfANewcomer = 3;
    private const int SeatsInARow = 3;
    private const float HintFadeSeconds = 0.3f;
    private const float ExplainFadeSeconds = 0.2f;
    private const float HintSeconds = 10;
    private const float PanelSeconds = 16;
    private const float OwnSeatSeconds = 2.5f;

    // between the own seat and the guide who speaks of it, and where the buttons below the seats begin
    private const float GuideGap = 56;
    private const float EndOfSeats = 1463;

    // the chat of text battles is larger and has its newest lines at the end
    private const string BottomInText = "100%-1220";

    [FromTemplate] private Box obj_explain_mic_ = null!;
    [FromTemplate] private Text txt_explain_mic_ = null!;
    [FromTemplate] private Box obj_explain_role_ = null!;
    [FromTemplate] private Text txt_explain_role_ = null!;
    [FromTemplate] private Box obj_explain_ability_day_ = null!;
    [FromTemplate] private Text txt_explain_ability_day_ = null!;
    [FromTemplate] private Box obj_explain_role_in_game_ = null!;
    [FromTemplate] private int max_tutorial_ = 1;

    [FromTemplate] private SceneObject _tutorialPanelDay = null!;
    [FromTemplate] private Button _tutorialDayBtn = null!;
    [FromTemplate] private SceneObject _tutorialPanelNight = null!;
    [FromTemplate] private Button _tutorialNightBtn = null!;
    [FromTemplate] private SceneObject _tutorialNightLeft = null!;
    [FromTemplate] private SceneObject _tutorialNightRight = null!;
    [FromTemplate] private Text _nightRoleLeftTxt = null!;
    [FromTemplate] private Text _nightRoleRightTxt = null!;
    [FromTemplate] private Button _nightRoleLeftBtn = null!;
    [FromTemplate] private Button _nightRoleRightBtn = null!;
    [FromTemplate] private Box _nightRoleTf = null!;
    [FromTemplate] private Box _nightRoleUnmaskTf = null!;
    [FromTemplate] private SceneObject _firstNightObj = null!;
    [FromTemplate] private Button _firstNightBtn = null!;
    [FromTemplate] private Box _firstNightMaskTf = null!;
    [FromTemplate] private Button _resetTutorialBtn = null!;

    private GameWorld _gameWorld = null!;
    private InGameDataAdmin _inGameDataAdmin = null!;
    private int _numberMatch;
    private SKPoint placedAt;

    // what this match has shown already
    private bool is_show_tutorial_alive_night_;
    private bool is_show_tutorial_dead_night_;
    private bool is_show_tutorial_alive_day_;
    private bool is_show_tutorial_dead_day_;
    private bool _isShowDay;
    private bool _isShowNight;

    // still to come, unlike the two above
    private bool _isShowFirstNight;

    // the hint of the vote was there when the player took aim
    private bool givesWayToAim;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    private Box[] Hints => [obj_explain_mic_, obj_explain_role_, obj_explain_ability_day_, obj_explain_role_in_game_];

    private PlayerController? Mine => _inGameDataAdmin.playerControllerMine;

    /// <summary>Whoever only watches a friend has nothing to do that needs a hint.</summary>
    private static bool IsWatching => GameInstaller.Instance.GetManager<PWFManager>().IsFriend();

    private bool IsFirstNight => _inGameDataAdmin.numberNight == 0;

    private bool IsSilent => IsWatching || _gameWorld.realTimeManagerPortal.IsCatchingUp;

    /// <summary>Gives a hint for the night that suits the own role.</summary>
    public void CheckTutorialNight()
    {
        if (Mine is not { } mine || IsSilent)
            return;
        if (mine.isDead)
        {
            if (is_show_tutorial_dead_night_ || IsText)
                return;
            ShowTutorialMicNight(NightOfTheDead(mine));
            is_show_tutorial_dead_night_ = true;
            return;
        }

        // who is held tonight can do nothing of it
        if (is_show_tutorial_alive_night_ || mine.playerData.isLockedAbility)
            return;
        switch (mine.playerData.roleCode)
        {
            case RoleCode.Jailer when IsFirstNight:
            case RoleCode.Medium when !_inGameDataAdmin.HasSpirits():
            case RoleCode.Zazovuda when _inGameDataAdmin.IsLastOfPack():
                return;
            case RoleCode.Zazovuda:
                ShowTutorialMicNight(TUTORIAL_ZAZOVUDA_NIGHT);
                break;
            case RoleCode.Hunter when IsFirstNight:
                ShowTutorialExplainNight(TUTORIAL_HUNTER_NIGHT);
                break;
            case RoleCode.Jailer:
                ShowTutorialExplainNight(TUTORIAL_JAILER_NIGHT);
                break;
            case RoleCode.Medium:
                ShowTutorialExplainNight(TUTORIAL_MEDIUM_NIGHT);
                break;
            default:
                if (CountOnce(TUTORIAL_EXLPAIN_ROLE))
                    Show(obj_explain_role_in_game_, ExplainFadeSeconds);
                break;
        }

        is_show_tutorial_alive_night_ = true;
    }

    private string NightOfTheDead(PlayerController mine) => mine.playerData.roleCode == RoleCode.Medium ? TUTORIAL_DEAD_NIGH_MEDIUM
        : _inGameDataAdmin.IsHasRoleInMatch(RoleCode.Medium) ? TUTORIAL_DEAD_NIGHT_NOT_MEDIUM
        : TUTORIAL_DEAD_NIGHT;

    private string DayOfTheDead(PlayerController mine) => CanOthersWin(mine.playerData.SideNow()) ? TUTORIAL_DEAD_DAY : TUTORIAL_DEAD_DAY_ALONE;

    // the small teams know each other
    private bool CanOthersWin(GangCode side) =>
        side is GangCode.Villager or GangCode.Cupid || _inGameDataAdmin.Seats().Any(seat => !seat.isDead && Utilities.GetGangCode(seat.playerData.roleCode) == side);

    /// <summary>A spirit who talks with the others needn't be told that he can.</summary>
    public void OnTalked() => is_show_tutorial_dead_night_ |= Mine is { isDead: true };

    /// <summary>Gives a hint for the day that suits the own role.</summary>
    public void CheckTutorialDay()
    {
        if (Mine is not { } mine || IsSilent)
            return;
        if (mine.isDead)
        {
            // whoever was sent away has been told what that means
            if (!is_show_tutorial_dead_day_ && mine.playerData.winningStatus != WinningStatus.Root)
                ShowTutorialMicNight(DayOfTheDead(mine));
            is_show_tutorial_dead_day_ = true;
            return;
        }

        // the silenced can do nothing of it today
        if (is_show_tutorial_alive_day_ || mine.playerData.isSilencerMuted)
            return;
        is_show_tutorial_alive_day_ = true;
        switch (mine.playerData.roleCode)
        {
            case RoleCode.Fool when !mine.playerData.HasChangedSides():
                ShowTutorialExplainNight(TUTORIAL_FOOL_DAY);
                break;
            case RoleCode.Hunter:
                ShowTutorialAbilityDay(TUTORIAL_HUNTER_DAY);
                break;
            case RoleCode.Jailer:
                ShowTutorialAbilityDay(TUTORIAL_JAILER_DAY);
                break;
            case RoleCode.Mayor:
                ShowTutorialAbilityDay(TUTORIAL_MAYOR_DAY);
                break;
            default:
                // whoever has no microphone writes in a match by voice, too
                ShowTutorialMicDay(IsText || !PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission) ? TUTORIAL_TEXT_DAY : TUTORIAL_MIC_DAY);
                break;
        }
    }

    /// <summary>Shows newcomers their seat and role at their first night; others only their seat.</summary>
    public void ShowTutorialNight()
    {
        _tutorialPanelDay.SetActive(false);
        if (IsSilent || !IsFirstNight)
            return;
        if (_isShowFirstNight)
        {
            ActiveFirstNight();
            _isShowFirstNight = false;
        }
        else if (!_isShowNight && !IsText)
        {
            ActiveNightTutorial();
            _isShowNight = true;
        }
    }

    /// <summary>Explains their first day to newcomers.</summary>
    public void ShowTutorialDay()
    {
        _firstNightObj.SetActive(false);
        _tutorialPanelNight.SetActive(false);

        // neither the dead nor the silenced can talk and vote
        if (_isShowDay || IsText || IsSilent || _inGameDataAdmin.numberDay > 1 || Mine is { isDead: true } or { playerData.isSilencerMuted: true })
            return;
        ActiveDayTutorial();
        _isShowDay = true;
    }

    /// <summary>The player has something better to do.</summary>
    public void HidePanels()
    {
        HideFirstNight();
        HideNight();
        HideDay();
    }

    /// <summary>The stage is over, and so are its hints.</summary>
    public void TutorialReset()
    {
        givesWayToAim = false;
        StopRoutines();
        foreach (var hint in Hints)
            hint.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        _gameWorld = GameWorld.Instance;
        _inGameDataAdmin = _gameWorld.inGameDataAdmin;
        InGameEventManager.Instance.OnStageBegun += OnStageBegun;
        _gameWorld.realTimeManagerPortal.OnCaughtUp += OnCaughtUp;
    }

    protected override void OnFirstFrame()
    {
        if (!IsText)
            return;
        _resetTutorialBtn.Interactable = false;
        foreach (var hint in Hints)
            hint.Write("bottom", BottomInText);
    }

    protected override void OnActivated()
    {
        _tutorialPanelDay.SetActive(false);
        _tutorialPanelNight.SetActive(false);
        _tutorialDayBtn.Clicked += HideDay;
        _tutorialNightBtn.Clicked += HideNight;
        _nightRoleLeftBtn.Clicked += ActiveRoleInfo;
        _nightRoleRightBtn.Clicked += ActiveRoleInfo;
        _resetTutorialBtn.Clicked += ResetTutorial;
        _firstNightBtn.Clicked += HideFirstNight;
        _numberMatch = Admin.playerData.TotalMatch;
        _isShowDay = _isShowNight = _isShowFirstNight = _numberMatch > MatchesOfANewcomer;
        _resetTutorialBtn.Object.SetActive(!IsText);
    }

    protected override void OnDeactivated()
    {
        _tutorialDayBtn.Clicked -= HideDay;
        _tutorialNightBtn.Clicked -= HideNight;
        _nightRoleLeftBtn.Clicked -= ActiveRoleInfo;
        _nightRoleRightBtn.Clicked -= ActiveRoleInfo;
        _resetTutorialBtn.Clicked -= ResetTutorial;
        _firstNightBtn.Clicked -= HideFirstNight;
    }

    private void OnStageBegun(TimeSystem.Stage stage)
    {
        // what is over needs no explanation
        if (stage == TimeSystem.Stage.End)
        {
            _resetTutorialBtn.Object.SetActive(false);
            TutorialReset();
            HidePanels();
        }

        if (stage != TimeSystem.Stage.Voting || _numberMatch > MatchesOfANewcomer || IsWatching || Mine is not { isDead: false, playerData.isSilencerMuted: false })
            return;
        TutorialReset();
        HideDay();
        ShowTutorialAbilityDay(TUTORIAL_VOTING);
    }

    // a stage that began during a break has its hints now, not a day later
    private void OnCaughtUp()
    {
        if (_inGameDataAdmin.gameStage == TimeSystem.Stage.Night)
            CheckTutorialNight();
        else if (_inGameDataAdmin.gameStage == TimeSystem.Stage.Day)
            CheckTutorialDay();
    }

    /// <summary>Who has done what the hint says isn't asked for it again while the line is slow, unless it didn't count.</summary>
    public void OnVoteOnItsWay(bool isOnItsWay)
    {
        if (obj_explain_ability_day_.Object.ActiveSelf)
            txt_explain_ability_day_.Value = Utilities.GetLocalize(isOnItsWay ? TUTORIAL_VOTE_ON_ITS_WAY : TUTORIAL_VOTING);
    }

    /// <summary>Who has just done what the hint says learns what has come of it.</summary>
    public void OnVoted()
    {
        if (!obj_explain_ability_day_.Object.ActiveSelf)
            return;
        TutorialReset();
        ShowTutorialAbilityDay(TUTORIAL_VOTED);
    }

    /// <summary>While an ability is aimed, the next tap on a seat is no vote: who is told to vote would strike.</summary>
    public void OnAiming(bool isAiming)
    {
        if (_inGameDataAdmin.gameStage != TimeSystem.Stage.Voting)
            return;
        if (isAiming && obj_explain_ability_day_.Object.ActiveSelf)
        {
            TutorialReset();
            givesWayToAim = true;
        }
        else if (!isAiming && givesWayToAim && _inGameDataAdmin.nbSeatVoteChoose == -1)
            ShowAnyway(TUTORIAL_VOTING, obj_explain_ability_day_, txt_explain_ability_day_);
    }

    /// <summary>The own role is open, so nobody needs to be told where it is.</summary>
    public void OnRoleRead()
    {
        if (obj_explain_role_in_game_.Object.ActiveSelf)
            TutorialReset();
    }

    private void HideDay() => _tutorialPanelDay.SetActive(false);

    private void HideNight() => _tutorialPanelNight.SetActive(false);

    private void HideFirstNight() => _firstNightObj.SetActive(false);

    private void ShowTutorialMicNight(string key) => ShowHint(key, obj_explain_mic_, txt_explain_mic_);

    private void ShowTutorialMicDay(string key) => ShowHint(key, obj_explain_mic_, txt_explain_mic_);

    private void ShowTutorialExplainNight(string key) => ShowHint(key, obj_explain_role_, txt_explain_role_);

    private void ShowTutorialAbilityDay(string key) => ShowHint(key, obj_explain_ability_day_, txt_explain_ability_day_);

    private void ShowHint(string key, Box panel, Text label)
    {
        if (CountOnce(key))
            ShowAnyway(key, panel, label);
    }

    private void ShowAnyway(string key, Box panel, Text label)
    {
        Show(panel, HintFadeSeconds);
        label.Value = Utilities.GetLocalize(key);
    }

    // a hint lies over the chat, so it goes when it must have been read
    private void Show(Box hint, float fadeSeconds)
    {
        // all stand in the same place, and over a slow line the one of the night may still be there
        TutorialReset();
        Utilities.FadeInPanel(hint.Object, fadeSeconds);
        Start(async routine =>
        {
            await routine.Until(() => !_tutorialPanelNight.ActiveSelf && !_tutorialPanelDay.ActiveSelf && !_firstNightObj.ActiveSelf);
            await routine.Seconds(HintSeconds);
            if (hint.Object.ActiveSelf)
                Utilities.FadeOutPanel(hint.Object, fadeSeconds);
        });
    }

    /// <summary>Counts a hint on this machine. False when it has been seen often enough.</summary>
    private bool CountOnce(string key)
    {
        var count = DataManager.GetInt(key);
        if (count > max_tutorial_)
            return false;
        DataManager.SetInt(key, count + 1);
        return true;
    }

    private void ActiveFirstNight()
    {
        if (Mine is not { } mine)
            return;
        ShowForAWhile(_firstNightObj, HideFirstNight, OwnSeatSeconds);
        Follow(mine);
    }

    private void ActiveNightTutorial()
    {
        if (Mine is not { } mine)
            return;
        var role = Utilities.GetLocalize(mine.playerData.roleCode.ToString().ToUpperInvariant());
        var text = Utilities.GetLocalizeParameter(Utilities.GetLocalize("tutorial_night_2"), role).ToUpper(CultureInfo.CurrentCulture);
        var right = (mine.playerData.seatIdx + 1) % SeatsInARow == 0;
        (right ? _nightRoleRightTxt : _nightRoleLeftTxt).Value = text;
        _tutorialNightRight.SetActive(right);
        _tutorialNightLeft.SetActive(!right);
        ShowForAWhile(_tutorialPanelNight, HideNight);
        Follow(mine);
    }

    protected override void LateTick()
    {
        // the window may change its size meanwhile
        if ((_firstNightObj.ActiveSelf || _tutorialPanelNight.ActiveSelf) && Mine is { } mine && mine.Box.ToScreen(default) != placedAt)
            Follow(mine);
    }

    private void Follow(PlayerController mine)
    {
        placedAt = mine.Box.ToScreen(default);
        foreach (var frame in (Box[])[_firstNightMaskTf, _nightRoleTf, _nightRoleUnmaskTf])
            PlaceOver(mine, frame);
        PlaceBeside(_nightRoleUnmaskTf, (_tutorialNightRight.ActiveSelf ? _tutorialNightRight : _tutorialNightLeft).Box!);
    }

    private void ActiveDayTutorial() => ShowForAWhile(_tutorialPanelDay, HideDay);

    // a panel covers the match, which goes on behind it
    private void ShowForAWhile(SceneObject panel, Action hide, float seconds = PanelSeconds)
    {
        panel.SetActive(true);
        foreach (var key in (Key[])[Key.Return, Key.Space, Key.Escape])
            Game.Current.Keyboard.Listen(key, panel.Box!, () =>
            {
                // a popup that was open before
                if (panel.Box!.Overlaid)
                    return false;
                hide();
                return true;
            });
        Cancel(hide);
        Later(hide, seconds);
    }

    private void ActiveRoleInfo()
    {
        HideNight();
        _gameWorld.gameMiscController.OnAllRoleInGameClicked();
    }

    private void ResetTutorial()
    {
        if (Mine is { isDead: true } mine)
        {
            // the others are told to vote, and he can't
            ShowAnyway(_inGameDataAdmin.gameStage == TimeSystem.Stage.Night ? NightOfTheDead(mine) : DayOfTheDead(mine), obj_explain_mic_, txt_explain_mic_);
            return;
        }

        _isShowDay = _isShowNight = false;
        switch (_inGameDataAdmin.gameStage)
        {
            case TimeSystem.Stage.Night:
                _isShowNight = true;
                ActiveNightTutorial();
                break;
            case TimeSystem.Stage.Day or TimeSystem.Stage.Voting:
                _isShowDay = true;
                ActiveDayTutorial();
                break;
        }
    }

    // seats are smaller in some battles, and bows and crowns stand out of them
    private static void PlaceOver(PlayerController seat, Box frame)
    {
        var size = seat.Box.Size;
        var (from, to) = (seat.Box.ToScreen(default), seat.Box.ToScreen(new(size.Width, size.Height)));
        if (seat.Figure is { } figure)
            from.Y = Math.Min(from.Y, figure.Box.ToScreen(default).Y);
        frame.Size = new(to.X - from.X, to.Y - from.Y);
        frame.MoveTo(from);
    }

    /// <summary>Puts the guide below the own seat, or above when there is no room.</summary>
    private static void PlaceBeside(Box frame, Box guide)
    {
        var (seat, height) = (frame.Frame, guide.Size.Height);
        var below = seat.Bottom + GuideGap;
        guide.Write("top", FormattableString.Invariant($"{(below + height <= EndOfSeats ? below : seat.Top - GuideGap - height)}"));
    }
}
