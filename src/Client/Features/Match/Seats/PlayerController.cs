using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>One seat of a match: shows its player and all that lies on them, and lets the own player aim at it.</summary>
public sealed partial class PlayerController : Component, IHasFigure
{
    private const string TAG = "ControllerPlayer";
    private const string UsualTombstone = "tombstone_001";
    private const float CurtainSeconds = 0.5f;

    // the plate of the dead is dark
    private static readonly SKColor ownNameDead = new(0xFF, 0x9A, 0x9A);

    [FromTemplate] private Pattern<CharacterPrefab> _goSkinPrefab = null!;
    [FromTemplate] private Box _goSkin = null!;
    [FromTemplate] private Text _txtDisplayName = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtSeat = null!;
    [FromTemplate] private Image _imgVoteBoard = null!;
    [FromTemplate] private SceneObject _goScene = null!;
    [FromTemplate] private Image _imgScene = null!;
    [FromTemplate] private Image _imgBgNightTime = null!;
    [FromTemplate] private Image _imgBgDayTime = null!;
    [FromTemplate] private Effect _goCurtainFirstNight = null!;
    [FromTemplate] private SceneObject _goNap = null!;
    [FromTemplate] private SceneObject _goHeroCurtain = null!;
    [FromTemplate] private Image _goCrown = null!;
    [FromTemplate] private SceneObject _goAttractiveCrown = null!;
    [FromTemplate] private Box _tfAnimation = null!;
    [FromTemplate] private Box _tfEffect = null!;
    [FromTemplate] private float _textModeHintTargetPadding = 50;

    private SkinReference? tombstone;
    private bool _isDead;

    private InGameDataAdmin _ingameDataAdmin = null!;
    private InGameEventManager _ingameEventManager = null!;
    private GameThemeUIController _themeUIController = null!;
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private TrackingNewUser _trackingNewUser = null!;
    [Manager] private SkinCachingController _skinCachingController = null!;
    private ChatInGameColorSetting _chatInGameColorSetting = null!;

    /// <summary>Whose seat it is. Until the first news of the seat that is nobody.</summary>
    public PlayerData playerData { get; private set; } = new();

    /// <summary>Whether it is the own seat.</summary>
    public bool isMine { get; private set; }

    /// <summary>The number that the seat shows.</summary>
    public int SeatIndex { get; private set; }

    public bool isDead
    {
        get => _isDead;
        set
        {
            _isDead = value;
            Box.SetState("dead", value);
            _btnDeadInfo.Object.SetActive(value);
            if (!isMine)
                return;
            _txtDisplayName.Color = value ? ownNameDead : null;
            GameWorld.Instance.inGameChatLogController.ShowWhoHears();
        }
    }

    public SeatPresence Presence => Object.Get<SeatPresence>()!;

    public SeatVotes Votes => Object.Get<SeatVotes>()!;

    public SeatAim Aiming => Object.Get<SeatAim>()!;

    public SeatAnswers Answers => Object.Get<SeatAnswers>()!;

    public SeatMarks Marks => Object.Get<SeatMarks>()!;

    public SeatBombs Bombs => Object.Get<SeatBombs>()!;

    public SeatLove Love => Object.Get<SeatLove>()!;

    public SeatCounters Counters => Object.Get<SeatCounters>()!;

    public SeatScenes Scenes => Object.Get<SeatScenes>()!;

    public SeatGestures Gestures => Object.Get<SeatGestures>()!;

    private SeatPart[] Parts => [Presence, Votes, Aiming, Answers, Marks, Bombs, Love, Counters, Scenes, Gestures];

    internal CharacterPrefab? Figure { get; private set; }

    /// <summary>What the effects on the seat move.</summary>
    Box? IHasFigure.Figure => _goSkin;

    /// <summary>Seat number and name, as the log heads its lines about a player.</summary>
    internal string Title => string.Create(CultureInfo.InvariantCulture, $"{SeatIndex}. {PlayerText.Clean(playerData.displayName)}");

    /// <summary>The same inside a sentence: a dot would end it, and a number before a name would count.</summary>
    internal string Mention => string.Create(CultureInfo.InvariantCulture, $"{PlayerText.Clean(playerData.displayName)} ({SeatIndex})");

    private static bool IsPast => GameWorld.Instance.realTimeManagerPortal.IsCatchingUp;

    /// <summary>Gives the seat to a player.</summary>
    public void Init(PlayerData playerData, bool isMine)
    {
        this.playerData = playerData;
        this.isMine = isMine;
        _txtDisplayName.Value = _txtName.Value = PlayerText.AsWritten(playerData.displayName);
        SeatIndex = playerData.displaySeatIndex != -1 ? playerData.displaySeatIndex : playerData.seatIdx + 1;
        _txtSeat.Value = SeatIndex.ToString(CultureInfo.InvariantCulture);
        Presence.SetUIOnlinePlayerSeat(Presence.isOnline);
        if (GameManager.battleType == BattleType.Text)
        {
            Aiming.Pad(Number((int)_textModeHintTargetPadding));
            Answers.Pad(Number((int)_textModeHintTargetPadding));
        }

        if (isMine)
        {
            Box.SetState("own");
            _txtDisplayName.Write("font", "30 900");
            _imgVoteBoard.Sprite = Assets.GetIcon(Constant.PATH_VOTE_BOARD_MINE);
        }

        _goSkin.Object.SetActive(true);
        _goSkin.Object.DestroyChildren();
        Figure = _goSkinPrefab.Copy(_goSkin);
        Figure.SetData(playerData.skin_character);
        ActiveBackgroundFx(false);
        _goCrown.Object.SetActive(false);
        if (playerData.avatar?.crown is { Length: > 0 } crown)
            _goCrown.Sprite = Assets.GetIcon(crown);
        ShowTombstone();
    }

    /// <summary>Takes what everybody learns of the seat.</summary>
    public void OnUpdatePlayerChannelPublic(PlayerInfoData row) => WhenSeated(row, () =>
    {
        Presence.SetUIOnlinePlayerIfNeeded(row);
        Votes.SetUIVillagerVotingIfNeeded(row);
        SetUIPlayerDeadIfNeeded(row);
        Marks.SetUIInfectedAbilityIfNeeded(row);
        ShowUIRolePublicIfNeeded(row);
        SetDataWinningStatusPlayer(row);
        ShowUIRoleOriginalToPublicIfNeeded(row);
        Counters.ShowArmorManScar(row);
        Counters.OnShowTargetAugur(row);
    });

    /// <summary>Takes what only the own player feels.</summary>
    public void OnUpdatePlayerChannelPrivate(PlayerInfoData row) => WhenSeated(row, () => Marks.SetUIInfectedAbilityIfNeeded(row));

    public void OnChangeStage(TimeSystem.Stage stage)
    {
        switch (stage)
        {
            case TimeSystem.Stage.Night:
                ResetAtNight();
                ChangeBackgroundPhase(true);
                break;
            case TimeSystem.Stage.Day:
                ResetAtDay();
                ChangeBackgroundPhase(false);
                Gestures.ShowNoticeIfNeeded();
                break;
            case TimeSystem.Stage.Voting or TimeSystem.Stage.EndVoting or TimeSystem.Stage.DelayResultVoting:
                ChangeBackgroundPhase(false, 0);
                break;
            default:
                Log.Debug(TAG, $"null stage: {stage}");
                break;
        }
    }

    /// <summary>Takes away what the day has left on the seat.</summary>
    public void ResetAtNight() => Array.ForEach(Parts, static part => part.ResetAtNight());

    /// <summary>Takes away what the night has left on the seat.</summary>
    public void ResetAtDay()
    {
        Array.ForEach(Parts, static part => part.ResetAtDay());
        // who comes back by day hasn't seen the end of the night
        HideCurtainFirstNight();
        _goCrown.Object.SetActive(playerData.avatar?.crown is { Length: > 0 });
        _goAttractiveCrown.SetActive(playerData.isHasAttractiveCrown);
    }

    /// <summary>In the first night everybody sleeps behind a curtain. Friends who play as one gang see one another.</summary>
    public void ShowCurtainFirstNight()
    {
        if (_pWFManager.IsPlaySameGang() && _pWFManager.GetLsFriend().Contains(playerData.id))
        {
            Nap(true);
            return;
        }

        _goCurtainFirstNight.Object.SetActive(true);
        // wings and staffs are wider than the curtain, which draws the figure itself
        _goSkin.FadeTo(0, CurtainSeconds);
        ActiveBackgroundFx(false);
    }

    public void HideCurtainFirstNight()
    {
        _goCurtainFirstNight.Object.SetActive(false);
        _goSkin.FadeTo(1, 0);
        ActiveBackgroundFx(true);
    }

    /// <summary>Has the figure drawn while it still sleeps, so that nobody stands there undressed when the curtain opens.</summary>
    public void Dress()
    {
        if (!isDead && playerData.skin_character is { } skin)
            _skinCachingController.Warm(skin.ToList());
    }

    /// <summary>In later nights the others wear sleep masks, but for those who have company.</summary>
    public void Nap(bool sleeps) => _goNap.SetActive(sleeps && !isDead && playerData is { isImprisoned: false, isMoonLadyInvite: false });

    /// <summary>Somebody has taken over the seat.</summary>
    public void ShowCurtainHero() => _goHeroCurtain.SetActive(true);

    protected override void OnCreate()
    {
        var world = GameWorld.Instance;
        _ingameDataAdmin = world.inGameDataAdmin;
        _themeUIController = world.themeUIController;
        _ingameEventManager = InGameEventManager.Instance;
        _chatInGameColorSetting = Admin.clientSettingSystemData.setting.chatInGameColorSetting;

        // all curtains close together; one of them is loud enough
        _goCurtainFirstNight.Sounded += sound =>
        {
            if (_ingameDataAdmin.Seats().First(static seat => seat._goCurtainFirstNight.Object.ActiveSelf) == this)
                Sounds.PlaySound(sound);
        };
    }

    protected override void OnFirstFrame()
    {
        _btnDeadInfo.Clicked += ShowInfoDeadClicked;
        Presence.SetUIOnlinePlayerSeat(true);
    }

    protected override void OnDestroyed() => tombstone?.Dispose();

    /// <summary>Whether most abilities could be aimed at this seat.</summary>
    public bool CanPlayerUseAbility(PlayerController pcMine, bool isAllowCastOnSelf) =>
        !isDead && (isAllowCastOnSelf || this != pcMine) && !pcMine.playerData.isLockedAbility;

    private static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    // news can come before it is known which seat is the own one
    private void WhenSeated(PlayerInfoData row, Action apply)
    {
        if (row.seatIndex == playerData.seatIdx)
            Start(_ingameDataAdmin.WaitHasPlayerControllerMine(apply));
    }

    private void ShowTombstone()
    {
        if (playerData.skin_character is not { } skin)
            return;
        if (string.IsNullOrEmpty(skin.tombstone))
            skin.tombstone = UsualTombstone;
        tombstone?.Dispose();
        tombstone = _skinCachingController.LoadSprite(skin.tombstone);
        _goDead.Fill("tombstone", tombstone?.sprSkin ?? Assets.DefaultSpr);
    }

    private void ChangeBackgroundPhase(bool isNightPhase, float time = -1) =>
        _imgBgNightTime.FadeTo(isNightPhase ? 1 : 0, time < 0 ? Constant.TIME_ANIMATION : time);

    // a background that is worn fills the card
    private void ActiveBackgroundFx(bool isActive)
    {
        _imgScene.Sprite = playerData.skin_character?.background ?? "";
        _goScene.SetActive(isActive && _imgScene.Sprite != "");
    }

    internal void OnApplyThemeUI()
    {
        _imgBgNightTime.Sprite = _themeUIController.sprPlayerNightBg;
        _imgBgDayTime.Sprite = _themeUIController.sprPlayerDayBg;
    }
}
