using System.Globalization;
using SkiaSharp;
using static Duskhollow.GamePlayer;

namespace Duskhollow;

/// <summary>A seat of the practice match. It looks like a real one, but only the lesson moves it; the player's vote is all it hears.</summary>
public sealed class PlayerTutorialController : Component
{
    private const string UsualTombstone = "tombstone_001";
    private const float TombstoneSeconds = 2.2f;
    private const float DeathSeconds = 1.5f;
    private const float FocusScale = 1.05f;
    private const float HandScale = 1.2f;

    /// <summary>The colour of a voice, by microphone.</summary>
    private static readonly SKColor[] voices = [new(0xDD, 0x99, 0xF7), new(0xFD, 0x8E, 0x81), new(0x62, 0xD4, 0xE4)];

    [FromTemplate] private Pattern<CharacterPrefab> _goSkinPrefab = null!;
    [FromTemplate] private Box _goSkin = null!;
    [FromTemplate] private SceneObject _goCurtainFirstNight = null!;
    [FromTemplate] private Text _txtDisplayName = null!;
    [FromTemplate] private Text _txtSeat = null!;
    [FromTemplate] private SceneObject _goRoleOriginal = null!;
    [FromTemplate] private Image _imgRoleOriginal = null!;
    [FromTemplate] private SceneObject _goHindTargetAbility = null!;
    [FromTemplate] private Button _btnVoting = null!;
    [FromTemplate] private SceneObject _goAmountVoting = null!;
    [FromTemplate] private Text _txtAmountVoting = null!;
    [FromTemplate] private SceneObject _goSeatIndexVoting = null!;
    [FromTemplate] private Text _txtSeatIndexVoting = null!;
    [FromTemplate] private Box _tfAnimation = null!;
    [FromTemplate] private Effect _goDead = null!;
    [FromTemplate] private Image _focusFx = null!;
    [FromTemplate] private Image _voteFx = null!;
    [FromTemplate] private SceneObject _goJoinedMic = null!;
    [FromTemplate] private Image _goAnimMic = null!;
    [FromTemplate] private Box uiChatBox = null!;
    [FromTemplate] private Text txtContentChat = null!;
    [FromTemplate] private Image _imgBgNightTime = null!;

    private Sequence? _sequence;
    private Routine? chat;
    private int votingNumber;

    /// <summary>The player has voted for this seat.</summary>
    public event Action<int>? OnMineClickVote;

    public PlayerData playerData { get; private set; } = new();

    public bool isMine { get; private set; }

    public bool isDead { get; private set; }

    private int SeatIndex => playerData.seatIdx + 1;

    /// <summary>Gives the seat to somebody, behind the curtain of the first night.</summary>
    public void Init(PlayerData playerData, bool isMine)
    {
        this.playerData = playerData;
        this.isMine = isMine;
        _txtDisplayName.Value = PlayerText.Clean(playerData.displayName);
        _txtSeat.Value = SeatIndex.ToString(CultureInfo.InvariantCulture);
        if (isMine)
            Box.SetState("own");
        var figure = _goSkinPrefab.Copy(_goSkin);
        figure.SetData(playerData.skin_character, Box);
        figure.GetTransform(TypeSkin.background).Object.SetActive(false);
        _goDead.Fill("tombstone", UsualTombstone);
        ActiveSkin(false);
    }

    /// <summary>Opens the curtain, or closes it.</summary>
    public void ActiveSkin(bool isActive)
    {
        _goCurtainFirstNight.SetActive(!isActive);

        // hats are higher than the curtain
        _goSkin.FadeTo(isActive ? 1 : 0, 0);
    }

    /// <summary>Shows everybody's eyes the role.</summary>
    public void ActiveRole()
    {
        _goRoleOriginal.SetActive(true);
        _imgRoleOriginal.Sprite = Assets.GetIcon(playerData.roleCodeOriginal.Key());
    }

    public void Reveal()
    {
        ActiveRole();
        ActiveSkin(true);
    }

    /// <summary>Marks somebody whom the Zazovudas may bite.</summary>
    public void ShowHint(bool isActive) => _goHindTargetAbility.SetActive(isActive);

    /// <summary>Says something for some seconds.</summary>
    public void ShowChat(string content, float time)
    {
        chat?.Stop();
        txtContentChat.Value = content;
        uiChatBox.Object.SetActive(true);
        chat = Start(async routine =>
        {
            await routine.Seconds(time);
            uiChatBox.Object.SetActive(false);
        });
    }

    /// <summary>Talks on a microphone for some seconds.</summary>
    public void Talk(int microphone, float time)
    {
        _goJoinedMic.SetActive(true);
        _goAnimMic.Tint = voices[microphone];
        _goAnimMic.Object.SetActive(true);
        Later(StopTalking, time);
    }

    /// <summary>Lets the player vote for this seat.</summary>
    public void ActiveButtonVotingOtherPlayer(bool isActive) => _btnVoting.Object.SetActive(isActive);

    /// <summary>One more vote lies on this seat.</summary>
    public void BotVote()
    {
        votingNumber++;
        _goAmountVoting.SetActive(true);
        _txtAmountVoting.Value = votingNumber.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows whom this player votes for.</summary>
    public void ShowSeatIndexVoting(int seatIndex)
    {
        _goSeatIndexVoting.SetActive(true);
        _txtSeatIndexVoting.Value = seatIndex.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The vote is over.</summary>
    public void ClearVotes()
    {
        votingNumber = 0;
        _goAmountVoting.SetActive(false);
        _goSeatIndexVoting.SetActive(false);
    }

    /// <summary>Dies.</summary>
    /// <param name="onDeath">Everybody has seen it: the tombstone has stood for a moment.</param>
    public void ShowFxAndAnimationDead(DeathCause deathCause, Action onDeath)
    {
        ActiveSkin(true);
        ActiveButtonVotingOtherPlayer(false);
        isDead = true;
        DeathEffects.TryFind(deathCause, out var death);
        SceneObject? effect = null;
        try
        {
            effect = Assets.LoadSceneObject(death.Effect, _tfAnimation);
            DeathEffects.GiveVoice(effect, playerData.gender);
        }
        catch (KeyNotFoundException)
        {
            // the lesson goes on without the picture
        }

        Later(() =>
        {
            if (effect.Exists())
                Assets.UnloadSceneObject(effect);
            _goSkin.Object.SetActive(false);
            _goDead.Object.SetActive(true);
            ActiveRole();
            Later(onDeath, DeathSeconds);
        }, TombstoneSeconds);
    }

    /// <summary>Night is over for this seat.</summary>
    public void ResetAtDay()
    {
        ClearVotes();
        ShowHint(false);
        ActiveSkin(true);
    }

    public void ChangeBackgroundPhase(bool isNightPhase) => _imgBgNightTime.FadeTo(isNightPhase ? 1 : 0, Constant.TIME_ANIMATION);

    /// <summary>Draws the eye to this seat.</summary>
    public void ShowFocusFx() => Focus(_focusFx, FocusScale);

    public void StopFocusFx() => StopFocus(_focusFx);

    /// <summary>Points at this seat: it is to be voted for.</summary>
    public void ShowHandVotingFx() => Focus(_voteFx, HandScale);

    public void HideHandVotingFx() => StopFocus(_voteFx);

    protected override void OnFirstFrame() => _btnVoting.Clicked += () =>
    {
        ActiveButtonVotingOtherPlayer(false);
        BotVote();
        OnMineClickVote?.Invoke(SeatIndex);
    };

    private void StopTalking()
    {
        _goJoinedMic.SetActive(false);
        _goAnimMic.Object.SetActive(false);
    }

    private void Focus(Image what, float scale)
    {
        _sequence?.Kill();
        what.Object.SetActive(true);
        _sequence = new Sequence(what);
        TutorialEffectManager.FocusLoopingFx(_sequence, what, 1, new(scale, scale));
    }

    private void StopFocus(Image what)
    {
        _sequence?.Kill();
        what.Object.SetActive(false);
    }
}
