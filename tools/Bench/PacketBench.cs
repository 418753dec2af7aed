/*
 * Times how long packets take to decode, and how long frames of a running match take while those
 * packets stream in. Run starts a game in a temporary folder, OpenMatch leads it into a match by
 * day, and Measure then goes through the same portal twice, first to warm up. No network is in
 * between: packets are handed to the portal directly, and the frames that follow give the game its
 * turn to apply them.
 */
using System.Diagnostics;
using Duskhollow.Engine;
using MessagePack;
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Bench;

/// <summary>A second of a match at its worst: 5,000 packets, a hundred of them for each step of the clock.</summary>
internal static class PacketBench
{
    private const int Players = 15;
    /// <summary>
    /// Both the total and the rate per second: Measure multiplies it by the step, so at a hundred a
    /// step the sending alone fills 50 frames.
    /// </summary>
    private const int Packets = 5000;
    /// <summary>
    /// Shared by Tell and Packet and not set back between them, so ids keep rising from the opening
    /// of the match through both measurements.
    /// </summary>
    private static int lastPacket;

    public static void Run()
    {
        EngineLog.Console = null;
        Log.level = LogLevel.Error;
        var folder = Directory.CreateTempSubdirectory("duskhollow-bench-").FullName;
        using var platform = new Platform(new DataFolder(folder));
        Platform.Current = platform;
        using (var test = new TestGame(ContentFolder.Find()))
        {
            Content.Current.Components.Add(typeof(Platform).Assembly);
            var portal = OpenMatch(test);
            Measure(test, portal, "warm-up");
            Measure(test, portal, "measured");
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void Measure(TestGame test, RealtimeServerPortal portal, string name)
    {
        // Written before the watch starts, and ToArray makes the lazy query run here, so that only
        // the reading below is timed.
        var written = Enumerable.Range(0, Packets).Select(static i => MessagePackSerializer.Serialize(Packet(i), PacketSerializer.Options)).ToArray();
        var watch = Stopwatch.StartNew();
        var packets = written.Select(static bytes => MessagePackSerializer.Deserialize<PacketSentToPlayer>(bytes, PacketSerializer.Options)).ToArray();
        var decoded = watch.Elapsed.TotalMilliseconds;

        var frames = new List<double>();
        var sent = 0;
        // Goes on after the last packet is handed over until the portal has none waiting, so a
        // backlog shows as more frames.
        while (sent < Packets || portal.Waiting > 0)
        {
            // they come evenly, as long as there are any
            for (var now = Math.Min(Packets, sent + (int)(Packets * TestGame.Step)); sent < now; sent++)
                portal.EnqueueDirectPacket(packets[sent]);
            watch.Restart();
            test.Game.Frame(TestGame.Step);
            frames.Add(watch.Elapsed.TotalMilliseconds);
        }

        frames.Sort();
        // The time for applying is game time, frames times step, not time on the watch. Of 50
        // frames the median is index 25, and one in a hundred is index 49, the slowest.
        Console.WriteLine($"{name,-10} {Packets} packets: decoded in {decoded:0} ms, applied within {frames.Count * TestGame.Step:0.00} s; a frame takes {frames[frames.Count / 2]:0.0} ms, one in a hundred {frames[frames.Count * 99 / 100]:0.0} ms");
    }

    /// <summary>What a match mostly tells: votes, lines and emoji.</summary>
    private static PacketSentToPlayer Packet(int i)
    {
        var seat = i % Players;
        // For packet 17 the seat is 2 and the remainder 1, so seat 2 with peer 3 is told to be
        // online. One packet in four is a chat line. The cast to object gives both arms a common
        // type.
        var (channel, data) = (i % 4) switch
        {
            0 => (EventName.SHOW_MESSAGE, (object)new InGameChatMessageData { message = $"I saw number {i}", seatIdx = seat, stage = (int)TimeSystem.Stage.Day, chanel = (int)VoiceChannel.Type.Public, snitchingStatus = SnitchingStatus.NotSnitching }),
            _ => (EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = seat, [PlayerPublic.PeerId] = seat + 1, [PlayerPublic.IsOnline] = 1 }] }),
        };
        return new PacketSentToPlayer { packetId = ++lastPacket, targetChannel = channel, packet = data };
    }

    private static RealtimeServerPortal OpenMatch(TestGame test)
    {
        var installer = FirstScene.Load();
        test.Until(() => installer.Started.IsCompleted, "the game has started");
        var data = installer.GetManager<DataAdmin>();
        data.playerData.playerId = "p0";
        data.clientSettingSystemData.setting.isConnectRealTimeServerPortal = false;
        // Not awaited: Until below watches for the screen instead. The local player is p0 from
        // above, and peer ids are the seat plus one, as in Packet.
        _ = installer.GetManager<VlmMatchmaking>().HandleMatchFoundMessage(new MatchFoundMessage
        {
            matchInstance = new MatchInstance
            {
                Id = "m1",
                mode = nameof(MatchMakingCode.TextMatch),
                dictPlayer = Enumerable.Range(0, Players).ToDictionary(static i => $"p{i}", static i => new MatchPlayer { peerId = i + 1, profile = new PlayerProfile { playerId = $"p{i}", displayName = $"Player {i}" } }),
            },
        });
        test.Until(() => test.Game.Shows("_goLoadingConnect"), "the match begins");
        var portal = GameWorld.Instance.realTimeManagerPortal.Object.Get<RealtimeServerPortal>()!;
        Tell(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsPlayerData = [.. Enumerable.Range(0, Players).Select(static i => new Dictionary<PlayerPublic, int> { [PlayerPublic.SeatIndex] = i, [PlayerPublic.PeerId] = i + 1 })],
        });
        Tell(EventName.UPDATE_PRIVATE_DATA, new PrivateData { playerData = new() { [PlayerPrivate.RoleNow] = (int)RoleCode.Villager, [PlayerPrivate.GangNow] = (int)GangCode.Villager } });
        Tell(EventName.UPDATE_PUBLIC_DATA, new PublicData { timeData = new TimeData { stage = TimeSystem.Stage.Day, stageDuration = 600000, nightCount = 1 } });
        test.Pass(5);
        return portal;

        void Tell(string channel, object content)
        {
            // Takes its id from the same counter as Packet, then lets 0.6 s of game time pass
            // before the next message.
            portal.EnqueueDirectPacket(new PacketSentToPlayer { packetId = ++lastPacket, targetChannel = channel, packet = content });
            test.Pass(0.6);
        }
    }
}
