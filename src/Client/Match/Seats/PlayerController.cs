namespace Duskhollow;

/// <summary>One seat of a match: shows its player and all that lies on them, and lets the own player aim at it.</summary>
public sealed partial class PlayerController : Component
{
    private const string TAG = "ControllerPlayer";

    [FromTemplate] private Pattern<CharacterPrefab> _goSkinPrefab = null!;
    [FromTemplate] private Box _goSkin = null!;
    [FromTemplate] private Text _txtDisplayName = null!;
    [FromTemplate] private Text _txtSeat = null!;
    [FromTemplate] private Image _imgBgNightTime = null!;

    private bool _isDead;

    /// <summary>Whose seat it is. Until the first news of the seat that is nobody.</summary>
    public PlayerData playerData { get; private set; } = new();

    /// <summary>Whether it is the own seat.</summary>
    public bool isMine { get; private set; }

    public bool isOnline { get; private set; } = true;

    /// <summary>The number that the seat shows.</summary>
    public int SeatIndex { get; private set; }

    public bool isDead
    {
        get => _isDead;
        set => _isDead = value;
    }

    public int VampireBiteRemain { get; set; }

    /// <summary>Number of the day on which the player has sent the last gift.</summary>
    public int SantaClausLastSendIteration { get; set; } = -1;

    public int SantaClausTotalGiftSent { get; set; }

    /// <summary>Gives the seat to a player.</summary>
    public void Init(PlayerData playerData, PlayerHelper playerHelper, bool isMine)
    {
        this.playerData = playerData;
        this.isMine = isMine;
        _txtDisplayName.Value = playerData.displayName ?? "";
        SeatIndex = playerData.displaySeatIndex != -1 ? playerData.displaySeatIndex : playerData.seatIdx + 1;
        _txtSeat.Value = SeatIndex.ToString(System.Globalization.CultureInfo.InvariantCulture);
        foreach (var child in _goSkin.Object.Children.ToArray())
            child.DestroyNow();
        _goSkinPrefab.Copy(_goSkin).SetData(playerData.skin_character, Box.Outer);
    }

    /// <summary>Whoever holds a microphone is there, whatever was said before.</summary>
    public void PresentAsOnlineIfNeeded(int[] lsMicSlot)
    {
    }

    public void OnInfoPong()
    {
    }

    /// <summary>Takes what everybody learns of the seat.</summary>
    public void OnUpdatePlayerChannelPublic(PlayerInfoData row)
    {
    }

    /// <summary>Takes what only the own player feels.</summary>
    public void OnUpdatePlayerChannelPrivate(PlayerInfoData row)
    {
    }

    public void OnChangeStage(TimeSystem.Stage stage) => _imgBgNightTime.FadeTo(stage == TimeSystem.Stage.Night ? 1 : 0, Constant.TIME_ANIMATION);

    public void ResetAtDay()
    {
    }

    public void ShowCurtainFirstNight()
    {
    }

    public void HideCurtainFirstNight()
    {
    }

    public void ShowCurtainHero()
    {
    }
}
