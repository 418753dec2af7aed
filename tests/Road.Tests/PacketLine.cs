/*
 * Runs a real service, a match for one player and the client's portal in one process, so that a
 * test can break the link between them and compare what was sent with what arrived. Send puts
 * ascending numbers into the stream of P1; the portal hands them to an Ear, which acts as the
 * match's receiver and appends them to Heard. The game moves only when Frame steps it, and Until
 * calls Frame until its condition holds. The constructor returns once the link stands.
 */
using System.Diagnostics;
using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>The client's link to a match of the real service, without any screen. The test sends numbered lines from the one side and reads them on the other.</summary>
internal sealed class PacketLine : IDisposable
{
    private readonly ServiceHost service;
    private readonly MatchRunner match;
    private readonly RealtimeServerPortal portal;
    private int sent;

    public PacketLine()
    {
        // The service announces the link's address as its own, so that the client comes through
        // the link, where it can be cut. Link exists already, as property initializers run before
        // the constructor's body.
        service = ServiceHost.Start(new ServiceOptions { Seed = 1, PublicAddress = Link.Address, Log = static _ => { } }).GetAwaiter().GetResult();
        Link.Target = new Uri(service.Address);
        var matches = service.Services.GetRequiredService<MatchService>();
        match = matches.Start(new Table("TextMatch", 8, [[new PlayerCard("P1", "Rowan", 8, 0, 0, "EN", "avatar_1", "frame_default", "", "Male") { Matches = 50 }]]));
        portal = Bed.Thing.Add<RealtimeServerPortal>();
        portal.Receiver = Ear.Make(portal, Heard);
        // A delay of 1 ms and a limit of 1,000 retries keep a test with many cuts from waiting
        // long or running out of attempts.
        var setting = new TechnicalSetting();
        (setting.gameplay.hub.reconnectRetryDelayInMs, setting.gameplay.hub.reconnectMaxRetry) = (1, 1000);
        JsonObject found = matches.Running("P1")!;
        // Not awaited, because the game needs frames while it connects, and Until supplies them.
        var connecting = portal.Connect((string)found["accessToken"]!, (string)found["hostUrl"]!, Bed.Thing.Add<HubManager>(), setting);
        Until(() => connecting.IsCompleted && IsAtEase, "the link stands");
    }

    public TestBed Bed { get; } = new();

    public Link Link { get; } = new();

    /// <summary>The numbers of the lines that have arrived.</summary>
    public List<int> Heard { get; } = [];

    /// <summary>All that was missed is here, and the clock runs as always.</summary>
    public bool IsAtEase => Ear.Of(portal).Connected && !portal.IsProcessingReconnectPackets && Bed.Game.Clock.Scale == 1;

    public int Sent => sent;

    public Uri Service => new(service.Address);

    /// <summary>
    /// Numbering goes on over all calls: Send(3) and then Send(2) give 1 to 5. A count of zero
    /// sends nothing.
    /// </summary>
    public void Send(int count) => match.Do(running =>
    {
        var stream = running.StreamOf(running.SeatOf("P1")!);
        for (; count > 0; count--)
            stream.Send(new LocalService.InGameChatMessageData((++sent).ToString(CultureInfo.InvariantCulture), 0, 0, 0, LocalService.TimeSystem.Stage.Day, LocalService.VoiceChannel.Public, 0));
    });

    public void Until(Func<bool> condition, string what)
    {
        for (var watch = Stopwatch.StartNew(); !condition();)
        {
            if (watch.Elapsed.TotalSeconds > 60)
                throw new TimeoutException($"waited in vain for: {what}; {Heard.Count} of {sent} lines have arrived, connected={Ear.Of(portal).Connected}, fetching={portal.IsProcessingReconnectPackets}");
            Frame();
        }
    }

    public void Frame()
    {
        Bed.Run(TestGame.Step);
        // Leaves the threads of service and socket a moment between two steps.
        Thread.Sleep(1);
    }

    public void Dispose()
    {
        // The client goes before the service, so that it doesn't try to reconnect to one that has
        // ended.
        Bed.Dispose();
        Task.Run(service.DisposeAsync().AsTask).Wait();
        Link.Dispose();
    }
}

/// <summary>Does what the match does when its link comes and goes, and notes the numbered lines.</summary>
public class Ear : DispatchProxy
{
    private RealtimeServerPortal portal = null!;
    private List<int> heard = null!;

    /// <summary>Whether the link stands.</summary>
    public bool Connected { get; private set; }

    public static IMatchReceiver Make(RealtimeServerPortal portal, List<int> heard)
    {
        // DispatchProxy creates the object itself, so the fields can only be filled afterwards.
        var receiver = Create<IMatchReceiver, Ear>();
        ((Ear)(object)receiver).portal = portal;
        ((Ear)(object)receiver).heard = heard;
        return receiver;
    }

    public static Ear Of(RealtimeServerPortal portal) => (Ear)(object)portal.Receiver!;

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        switch (method!.Name)
        {
            case nameof(IMatchReceiver.OnRealtimeConnected):
                Connected = true;
                // Recovery doesn't start by itself here: the receiver has to ask for it, after the
                // first connection as well as after a later one.
                portal.StartRecoverPacketProcessAfterConnectionFirstEstablish();
                break;
            case nameof(IMatchReceiver.OnRealtimeReconnected):
                Connected = true;
                portal.StartRecoverPacketProcessAfterReconnected();
                break;
            case nameof(IMatchReceiver.OnRealtimeReconnecting):
                Connected = false;
                break;
            // Chat whose text isn't a whole number falls through and isn't counted.
            case nameof(IMatchReceiver.ResponseChatMessage) when int.TryParse(((InGameChatMessageData)arguments![0]!).message, out var number):
                heard.Add(number);
                break;
        }

        return null;
    }
}
