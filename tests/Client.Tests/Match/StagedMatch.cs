using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>The screen of a match whose server is the test. The own player is "p0", with the number 1.</summary>
internal sealed class StagedMatch : IDisposable
{
    private int lastPacket;

    /// <param name="meanwhile">What happens while the match opens.</param>
    public StagedMatch(int players = 4, BattleType battleType = BattleType.Text, Action<MatchFoundMessage>? meanwhile = null)
    {
        var installer = Bed.StartGame();
        var data = installer.GetManager<DataAdmin>();
        data.playerData.playerId = "p0";
        data.clientSettingSystemData.setting.isConnectRealTimeServerPortal = false;
        var found = new MatchFoundMessage
        {
            matchInstance = new MatchInstance
            {
                Id = "m1",
                mode = battleType == BattleType.Text ? nameof(MatchMakingCode.TextMatch) : nameof(MatchMakingCode.QuickMatch),
                dictPlayer = Enumerable.Range(0, players).ToDictionary(static i => $"p{i}", static i => new MatchPlayer
                {
                    peerId = i + 1, profile = new PlayerProfile { playerId = $"p{i}", displayName = $"Player {i}", skin = new() { ["m_body_001"] = 1 } },
                }),
            },
        };
        _ = installer.GetManager<VlmMatchmaking>().HandleMatchFoundMessage(found);
        meanwhile?.Invoke(found);
        Bed.Until(() => Bed.Game.Shows("_goLoadingConnect"), "the match begins");
    }

    public TestBed Bed { get; } = new();

    public GameWorld World => GameWorld.Instance;

    public InGameDataAdmin Match => World.inGameDataAdmin;

    public RealTimeManagerPortal Portal => World.realTimeManagerPortal;

    /// <summary>Sends a message as the server does, and lives on until it was taken.</summary>
    /// <param name="number">That of an earlier one for a repetition.</param>
    public int Send(string channel, object data, int? number = null)
    {
        var packet = new PacketSentToPlayer { packetId = number ?? ++lastPacket, targetChannel = channel, packet = data };
        Portal.Object.Get<RealtimeServerPortal>()!.EnqueueDirectPacket(packet);
        Bed.Run(0.6);
        return packet.packetId;
    }

    /// <summary>Tells who sits where, each at the seat of their number.</summary>
    public void Seat() => Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
    {
        lsPlayerData = [.. Enumerable.Range(0, Match.lsPlayerController.Length).Select(static i => new Dictionary<PlayerPublic, int> { [PlayerPublic.SeatIndex] = i, [PlayerPublic.PeerId] = i + 1 })],
    });

    public void Tell(params (PlayerPrivate Key, int Value)[] values) =>
        Send(EventName.UPDATE_PRIVATE_DATA, new PrivateData { playerData = values.ToDictionary(static entry => entry.Key, static entry => entry.Value) });

    public int Begin(TimeSystem.Stage stage, int milliseconds = 60000, int night = 1) =>
        Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { timeData = new TimeData { stage = stage, stageDuration = milliseconds, nightCount = night } });

    public void Dispose() => Bed.Dispose();
}
