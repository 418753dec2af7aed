/*
 * Decides which of six ability buttons the player sees in a stage, with its icon, notice and
 * count. SetUIButtonAbility looks up the panel of the own role, takes the Face for the stage and
 * hands it to Lay, which sets the icons and calls Show to switch the buttons. Icons and count read
 * the stage from _ingameDataAdmin and not from the parameter, so gameStage has to be up to date
 * before SetUIButtonAbility is called. OnFirstFrame settles whether the voice or the text set of
 * buttons is in use.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The buttons by which the player uses the ability of their role. What a role finds there stands in <see cref="AbilityPanel"/>.</summary>
public sealed partial class GameAbilityController : Component
{
    private const int LittleGirlNights = 2;

    [FromTemplate] private Button _btnHintAbility = null!;
    [FromTemplate] private Button _btnActiveTargetAbility = null!;
    [FromTemplate] private Button _btnCancelTargetAbility = null!;
    [FromTemplate] private Button _btnUseAbilityImmediately = null!;
    [FromTemplate] private Button _btnUsedAbility = null!;
    [FromTemplate] private Button _btnSwitchAbility = null!;
    [FromTemplate] private Text _txtCountAbilityVoice = null!;
    [FromTemplate] private Button _btnHintAbilityNoVoice = null!;
    [FromTemplate] private Button _btnActiveTargetAbilityNoVoice = null!;
    [FromTemplate] private Button _btnCancelTargetAbilityNoVoice = null!;
    [FromTemplate] private Button _btnUseAbilityImmediatelyNoVoice = null!;
    [FromTemplate] private Button _btnUsedAbilityNoVoice = null!;
    [FromTemplate] private Button _btnSwitchAbilityNoVoice = null!;
    [FromTemplate] private Text _txtCountAbilityNoVoice = null!;
    [FromTemplate] private Text txtAbility = null!;
    [FromTemplate] private Image imgOtherTime = null!;

    private InGameDataAdmin _ingameDataAdmin = null!;
    private InGameEventManager _ingameEventManager = null!;
    private string _msgUsedAbility = "UsedAbility";

    // their buttons are wide enough to carry their own caption
    private static bool IsText => GameManager.battleType == BattleType.Text;

    private PlayerController? Mine => _ingameDataAdmin.playerControllerMine;

    private RoleCode OwnRole => Mine?.playerData.roleCode ?? RoleCode.Unknown;

    private TimeSystem.Stage Stage => _ingameDataAdmin.gameStage;

    /// <summary>What the server lets the player do in this stage.</summary>
    private Ability.Code Given => Stage == TimeSystem.Stage.Night ? _ingameDataAdmin.abilityNight : _ingameDataAdmin.abilityDay;

    /// <summary>Whoever watches a friend sees what the friend's role is, and uses nothing of it.</summary>
    private static bool IsWatching => GameInstaller.Instance.GetManager<PWFManager>().IsFriend();

    /// <summary>
    /// True only while numberNight is below 2, so 0 and 1 pass and 2 doesn't, and only for a role
    /// of the Zazovuda gang. A dead seat whose role is known to be LittleGirl ends it early.
    /// </summary>
    private bool IsWatchedByLittleGirl =>
        Stage == TimeSystem.Stage.Night && _ingameDataAdmin.isHasLittleGirlInDeck && _ingameDataAdmin.numberNight < LittleGirlNights && Utilities.GetGangCode(OwnRole) == GangCode.Zazovuda
        && !_ingameDataAdmin.Seats().Any(static seat => seat is { isDead: true, playerData.roleCode: RoleCode.LittleGirl });

    private bool CanCast => Stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day or TimeSystem.Stage.Voting;

    /// <summary>A stage has begun: shows what the own role can do in it.</summary>
    public void SetUIButtonAbility(TimeSystem.Stage stage)
    {
        var role = OwnRole;
        CloseQuestion();
        TakeBackSentence();
        if (stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day)
            (oldChoice, choosesAnew) = ((_ingameDataAdmin.nbSeatChoose1, _ingameDataAdmin.nbSeatChoose2), false);
        SetUIAbilityCount(role);
        // A role without a panel is logged, and the buttons stay as the last stage left them.
        if (AbilityPanel.Of(role) is not { } panel)
        {
            Log.Error(nameof(GameAbilityController), $"ROLE CODE: {role}");
            return;
        }

        if (Mine is { isDead: true } || IsWatching)
        {
            _ingameEventManager.EndChoice();
            // The dead and those who watch get no usable face: nothing at all if the role's Rest
            // is None, else Quiet.
            Lay(panel.Rest == AbilityPanel.None ? panel.Rest : AbilityPanel.Quiet, role);
            return;
        }

        // a choice ends with its stage
        if (stage is TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting)
            _ingameEventManager.EndChoice();
        // Comes after EndChoice, because Lay may begin a new aim, which EndChoice would otherwise
        // end at once.
        Lay(panel.At(stage, _ingameDataAdmin), role);
        if (IsWatchedByLittleGirl)
            _ingameEventManager.WhenCaughtUp(() =>
            {
                // Asked again, as the night may be over or the girl dead by the time this runs.
                if (IsWatchedByLittleGirl)
                    Notices.Show("DECK_HAS_LITTLE_GIRL");
            });
    }

    /// <summary>How often the ability can still be used, or when.</summary>
    public void SetUIAbilityCount(RoleCode roleCode)
    {
        // Null means that there is nothing to count: no own player, the match at its end, or a
        // role without Count. Only null hides the text, so a count of 0 is still shown as "0".
        var count = Mine is null || Stage == TimeSystem.Stage.End ? null : AbilityPanel.Of(roleCode)?.Count?.Invoke(_ingameDataAdmin);
        var text = IsText ? _txtCountAbilityNoVoice : _txtCountAbilityVoice;
        text.Value = count?.ToString(CultureInfo.InvariantCulture) ?? "";
        text.Object.SetActive(count is not null);
    }

    /// <summary>The number of gifts has changed.</summary>
    public void SetUIAbilitySantaClaus(TimeSystem.Stage stage, RoleCode roleCode)
    {
        if (roleCode == RoleCode.SantaClaus)
            SetUIButtonAbility(stage);
    }

    public void ShowGameOverUI()
    {
        Show(PanelButton.None);
        SetUIAbilityCount(OwnRole);
    }

    protected override void OnCreate()
    {
        _ingameDataAdmin = GameWorld.Instance.inGameDataAdmin;
        _ingameEventManager = InGameEventManager.Instance;
    }

    protected override void OnFirstFrame()
    {
        Button[] voice = [_btnHintAbility, _btnActiveTargetAbility, _btnCancelTargetAbility, _btnUseAbilityImmediately, _btnUsedAbility, _btnSwitchAbility];
        Button[] noVoice =
        [
            _btnHintAbilityNoVoice, _btnActiveTargetAbilityNoVoice, _btnCancelTargetAbilityNoVoice,
            _btnUseAbilityImmediatelyNoVoice, _btnUsedAbilityNoVoice, _btnSwitchAbilityNoVoice,
        ];
        // From here on the fields named for voice hold whichever set is in use; in a text match
        // _btnHintAbility is the NoVoice button. Both arrays must keep the same order, as the
        // fields are filled by index. The count texts aren't swapped, so SetUIAbilityCount picks
        // its own.
        var (used, others) = IsText ? (noVoice, voice) : (voice, noVoice);
        foreach (var button in others)
            button.Object.SetActive(false);
        buttons = used;
        (_btnHintAbility, _btnActiveTargetAbility, _btnCancelTargetAbility, _btnUseAbilityImmediately, _btnUsedAbility, _btnSwitchAbility) = (used[0], used[1], used[2], used[3], used[4], used[5]);
        // The handlers are added after the swap, so that they land on the set in use.
        _btnHintAbility.Clicked += () => Press(OnHintAbilityClicked);
        _btnActiveTargetAbility.Clicked += () => Press(OnActiveTargetAbilityClicked);
        _btnCancelTargetAbility.Clicked += OnTakeBackClicked;
        _btnUseAbilityImmediately.Clicked += () => Press(OnUseAbilityImmediatelyClicked);
        _btnUsedAbility.Clicked += () => Press(OnUsedAbilityClicked);
        _btnSwitchAbility.Clicked += SwitchAnesthetic;
        Game.Current.Keyboard.Listen(Key.Escape, this, StopChoosing);
    }

    private void Lay(Face face, RoleCode role)
    {
        laid = face;
        // Keep leaves icons, message and buttons as they are, except that an open Cancel turns
        // back into Target.
        if (face.Shows == PanelButton.Keep)
        {
            // the vote has taken the seats, but the choice can begin anew
            if (_btnCancelTargetAbility.Object.ActiveSelf)
                Show(PanelButton.Target);
            return;
        }

        _msgUsedAbility = face.Spent;
        SetIcons(role, face);
        // SwitchAnesthetic takes over from here, so neither the notice nor the aiming below
        // applies to this face.
        if (face.Shows == PanelButton.Switch)
        {
            SwitchAnesthetic();
            return;
        }

        if (face.Notice is { } notice)
            Notices.Show(notice);
        // A face that aims and is also UseNow goes through Target first, so that the aiming below
        // starts from that button. The aiming is skipped for a robbed player, and for a living one
        // whose ability is used and not locked.
        Show(face.Aims && face.Shows == PanelButton.UseNow ? PanelButton.Target : face.Shows);

        // pressed for the player, who sees at once whom to choose
        if (face.Aims && !IsRobbed && Mine is not { isDead: false, playerData: { isLockedAbility: false, isAbilityUsed: true } })
            OnActiveTargetAbilityClicked();
        // The aiming may have changed the button, so UseNow is put back last.
        if (face.Shows == PanelButton.UseNow)
            Show(PanelButton.UseNow);
    }

    private void SetIcons(RoleCode role, Face face)
    {
        // Only the hint can borrow the icon of another role through As; the other buttons keep the
        // own role.
        SetIcon(_btnHintAbility, face.As ?? role, face.Lit);
        _btnHintAbility.SetState("quiet", !face.Lit);
        SetIcon(_btnActiveTargetAbility, role, lit: true);
        SetIcon(_btnCancelTargetAbility, role, lit: false);
        SetIcon(_btnUseAbilityImmediately, role, lit: true);
        SetIcon(_btnUsedAbility, role, lit: false);
    }

    private void SetIcon(Button button, RoleCode role, bool lit) => button.Icon = Assets.GetIcon(AbilityIcons.Button(role, Stage, lit));

    /// <summary>
    /// Each button is compared with the one value, so at most one of the six is active, and None
    /// hides them all. The tutorial hears of every change, with true only when Cancel is shown,
    /// which is while the player aims.
    /// </summary>
    private void Show(PanelButton shown)
    {
        this.shown = shown;
        txtAbility.Object.SetActive(!IsText && shown != PanelButton.None);
        _btnHintAbility.Object.SetActive(shown == PanelButton.Hint);
        _btnActiveTargetAbility.Object.SetActive(shown == PanelButton.Target);
        _btnCancelTargetAbility.Object.SetActive(shown == PanelButton.Cancel);
        _btnUseAbilityImmediately.Object.SetActive(shown == PanelButton.UseNow);
        _btnUsedAbility.Object.SetActive(shown == PanelButton.Used);
        _btnSwitchAbility.Object.SetActive(shown == PanelButton.Switch);
        GameWorld.Instance.gameTutorialController.OnAiming(shown == PanelButton.Cancel);
    }
}
