/*
 * Turns one stage value into what a seat of the voice room shows. Its owner hands over two
 * callbacks through Init, then calls Seat for an occupant or sets micState for a free or locked
 * seat. The micState setter does the switching and empties a seat that becomes ready. Clicks only
 * run a callback or show a notice, so the stage stays as it is until somebody sets it.
 */
namespace Duskhollow;

/// <summary>A seat of the clan's voice room: free, taken or still locked.</summary>
public sealed class VoiceClanSlot : Component
{
    [FromTemplate] private Button btnJoin = null!;
    [FromTemplate] private Button btnLeave = null!;
    [FromTemplate] private Button btnLock = null!;
    [FromTemplate] private SceneObject goJoined = null!;
    [FromTemplate] private SceneObject goSpeaking = null!;
    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Text txtName = null!;

    private Action? cbJoinMic;
    private Action? cbLeaveMic;
    private AvatarView picture = null!;

    /// <summary>Who sits here; empty when nobody does.</summary>
    public string idPlayer { get; private set; } = "";

    public bool isJoinedMic { get; private set; }

    public MicStage micState
    {
        get;
        set
        {
            field = value;
            isJoinedMic = value == MicStage.joined;
            // Waiting is stored and ends isJoinedMic, but the objects keep showing the stage
            // before it.
            if (value == MicStage.waiting)
                return;
            btnJoin.Object.SetActive(value == MicStage.ready);
            btnLock.Object.SetActive(value == MicStage.lockMic);
            goJoined.SetActive(value == MicStage.joined);
            goSpeaking.SetActive(value == MicStage.joined);
            if (value == MicStage.ready)
                ResetDataMic();
        }
    }

    public void Init(Action cbLeaveMic, Action cbJoinMic)
    {
        this.cbLeaveMic = cbLeaveMic;
        this.cbJoinMic = cbJoinMic;
    }

    /// <summary>Lets a player sit here.</summary>
    /// <param name="member">Who that is, when it is known.</param>
    public void Seat(string playerId, ClanMember? member)
    {
        idPlayer = playerId;
        micState = MicStage.joined;
        // A player missing from the member list still takes the seat, with a blank name and no
        // avatar value.
        txtName.Value = member is null ? "" : PlayerText.AsWritten(member.playerName);
        picture.Show(playerId, member?.avatar.currentAvatar);
    }

    public void ResetDataMic()
    {
        idPlayer = "";
        txtName.Value = Utilities.GetLocalize("Available");
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(imgAvatar);
        micState = MicStage.lockMic;
        // The callback fields are read at the click, not here, so Init may run after this; until
        // then a click does nothing.
        btnJoin.Clicked += () => cbJoinMic?.Invoke();
        btnLeave.Clicked += () => cbLeaveMic?.Invoke();
        btnLock.Clicked += () => Notices.Show(VoiceClanViewController.IsOpen ? "LevelUpClanOpenSlotMic" : "COMING_SOON");
    }

    protected override void OnDestroyed() => picture.Dispose();
}
