/*
 * Fills the seats from a list of player ids in which the position is the seat and an empty string
 * means nobody. The lists arrive through the clan controller's refreshMicClan, and the last one is
 * kept so that a change of the clan's info can draw it again. VivoxStatus decides which connection
 * objects show, and it also gates the seat buttons. OnCreate subscribes to the clan world and
 * OnDestroyed takes those subscriptions back.
 */
namespace Duskhollow;

public enum VivoxConnectionStatus
{
    NotConnect = 0,
    Connecting = 1,
    Connected = 2,
    Mute = 3,
}

/// <summary>The clan's voice room: its seats, of which more open with the clan's level.</summary>
public sealed class VoiceClanViewController : Component
{
    [FromTemplate] private VoiceClanSlot[] voiceClanSlots = [];
    [FromTemplate] private Button connectBtn = null!;
    [FromTemplate] private Button disconnectBtn = null!;
    [FromTemplate] private SceneObject waitingObj = null!;

    private ClanWorld _clanWorld = null!;
    private IReadOnlyList<string>? infoMic;

    /// <summary>The player's own seat; -1 without one.</summary>
    public int indexMicMineJoined { get; private set; } = -1;

    public VivoxConnectionStatus VivoxStatus
    {
        get;
        private set
        {
            field = value;
            waitingObj.SetActive(value == VivoxConnectionStatus.Connecting);
            connectBtn.Object.SetActive(value == VivoxConnectionStatus.NotConnect);
            // Connecting shows this button too, so an attempt can be broken off; Mute shows none
            // of the three objects.
            disconnectBtn.Object.SetActive(value is VivoxConnectionStatus.Connecting or VivoxConnectionStatus.Connected);
        }
    }

    internal static bool IsOpen => Admin.clientSettingSystemData.setting.isAllowClanVoiceChat;

    /// <summary>Shows who sits where. None changes nothing.</summary>
    public void RefreshUIMicClan(IReadOnlyList<string>? infoMics)
    {
        if (infoMics is null)
            return;
        infoMic = infoMics;
        // Cleared before the seats are walked, so a player who is no longer in the list doesn't
        // keep an old index.
        indexMicMineJoined = -1;
        // Without a clan, or without data for its level, no seat counts as open and the empty ones
        // are locked.
        var open = _clanWorld.clanInfo is { } clan ? ClanWorld.GetLevel(clan.level)?.maxVoiceMic ?? 0 : 0;
        // The shorter length wins: ids beyond the last seat are ignored, and seats beyond the list
        // keep their stage.
        for (var i = 0; i < Math.Min(infoMics.Count, voiceClanSlots.Length); i++)
        {
            var slot = voiceClanSlots[i];
            if (!IsOpen)
            {
                slot.micState = MicStage.lockMic;
                return;
            }

            if (infoMics[i] == "")
            {
                // With 3 open, empty seats 0 to 2 become ready and seat 3 is locked. Only empty
                // seats are checked, so an occupant is shown even past that limit.
                slot.micState = i < open ? MicStage.ready : MicStage.lockMic;
                continue;
            }

            slot.Seat(infoMics[i], _clanWorld.clanMembers.Find(member => member.playerId == infoMics[i]));
            if (infoMics[i] == Admin.playerData.playerId)
                indexMicMineJoined = i;
        }
    }

    public void LoginClanVivox()
    {
        VivoxStatus = VivoxConnectionStatus.NotConnect;
        VivoxStatus = VivoxConnectionStatus.Connecting;
    }

    public void LeaveAndDisconnectVivox() => VivoxStatus = VivoxConnectionStatus.NotConnect;

    protected override void OnCreate()
    {
        _clanWorld = ClanScreens.World;
        foreach (var slot in voiceClanSlots)
            slot.Init(AskForSeat, AskForSeat);
        VivoxStatus = VivoxConnectionStatus.NotConnect;
        connectBtn.Clicked += () =>
        {
            if (IsOpen)
                LoginClanVivox();
            else
                Notices.Show("COMING_SOON");
        };
        disconnectBtn.Clicked += LeaveAndDisconnectVivox;
        // Object is stored as the owner because OnDestroyed finds this entry by it.
        _clanWorld.notifyWhenInfoChange.Add((Refresh, Object));
        _clanWorld.controllerClan.refreshMicClan += RefreshUIMicClan;
        _clanWorld.controllerClan.leaveAndDisconnectVivox += LeaveAndDisconnectVivox;
    }

    protected override void OnDestroyed()
    {
        _clanWorld.notifyWhenInfoChange.RemoveAll(entry => entry.Owner == Object);
        if (!_clanWorld.Exists())
            return;
        _clanWorld.controllerClan.refreshMicClan -= RefreshUIMicClan;
        _clanWorld.controllerClan.leaveAndDisconnectVivox -= LeaveAndDisconnectVivox;
    }

    /// <summary>
    /// Before the first list arrives infoMic is null, and the call changes nothing.
    /// </summary>
    private void Refresh() => RefreshUIMicClan(infoMic);

    // coming and going both need the connection
    private void AskForSeat()
    {
        if (VivoxStatus != VivoxConnectionStatus.Connected)
            Notices.Show("NotConnectVoiceSystem");
    }
}
