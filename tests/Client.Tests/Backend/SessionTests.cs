/*
 * Checks the client's calls end to end against a service started in the same process. The
 * constructor starts the service and points the backend's gateway host at it. Tests log in with
 * LogIn and, where they need gold or the catalogue, go on to LoadSession, which builds on that
 * login. Two tests turn the gateway host over to a ScriptedServer in mid-session to spoil the
 * answers. Note gathers the lines that the service marks as unknown, and Dispose fails the test if
 * there are any.
 */
using System.Net;
using System.Net.Sockets;
using Duskhollow.LocalService;

namespace Duskhollow.Client.Tests;

/// <summary>A guest on the game's own service, over real connections, in good and in bad weather.</summary>
public sealed class SessionTests : IDisposable
{
    private readonly List<string> unknown = [];
    private readonly ServiceHost service;
    private readonly TestBackend backend;

    public SessionTests()
    {
        service = ServiceHost.Start(new ServiceOptions { Seed = 1, Log = Note }).GetAwaiter().GetResult();
        backend = new TestBackend(new Uri(service.Address)).Begin();
    }

    public void Dispose()
    {
        backend.Dispose();
        // The disposal runs on a pool thread, so its continuations don't need the test's thread,
        // which is blocked in Wait. The list is read only after the service has stopped, so lines
        // written up to then count too.
        Task.Run(() => service.DisposeAsync().AsTask()).Wait();
        Assert.Empty(unknown);
    }

    [Fact]
    public void A_guest_logs_in_and_finds_everything_in_its_place()
    {
        var session = LogIn();
        Assert.Equal((true, false), (session.isNewPlayer, session.isCompleteProfile));
        var player = backend.Admin.playerData;
        Assert.Equal(session.playerId, player.playerId);
        Assert.Equal(1, player.levelData.level);
        Assert.StartsWith("http://127.0.0.1:", backend.Manager.GetSocket("Push"));
        Assert.True(backend.Technical.timeoutWaitingScene > 0);
        Assert.Throws<InvalidOperationException>(() => backend.Manager.GetSocket("Lobby"));

        LoadSession();
        Assert.True(player.gold > 0);
        Assert.NotEmpty(GlobalData.Get<BagData>()![BagItemType.FRAME]);
        Assert.InRange(GlobalData.Get<DailyData>()!.estimatedServerTime - DateTimeOffset.UtcNow.ToUnixTimeSeconds(), -2, 2);
        Assert.NotEqual("", GlobalData.Get<SkinCollection>()!.skinFemaleA.face);

        // the same device is the same player
        Assert.False(LogIn().isNewPlayer);
        Assert.Equal(session.playerId, backend.Admin.playerData.playerId);
        Assert.Empty(backend.Popups.Shown);
    }

    [Fact]
    public void The_service_knows_every_call()
    {
        LogIn();
        backend.Technical.maxApiCallPerBatch = 1000;

        // some are refused, and that's fine: what the service doesn't know is noted
        var calls = CallTableTests.calls.FindAll(call => call.Operation is not (nameof(Endpoints.Logout) or nameof(Endpoints.DeleteAccount)));
        // There is no assertion here because the verdict falls in Dispose: a call that the service
        // doesn't know has left a line in the list by then. A call that throws still fails the
        // test, since Run rethrows.
        backend.Run(Task.WhenAll(calls.ConvertAll(call => call.Send(backend.Api))));
    }

    [Fact]
    public void The_game_gets_through_every_kind_of_outage()
    {
        LogIn();
        LoadSession();
        var gold = backend.Admin.playerData.gold;
        // Until gives up after 30 seconds on the wall clock, so a hanging call has to run out of
        // time and retries well before that.
        backend.Technical.defaultApiRequestTimeOutInSecond = 1;
        backend.Technical.maxRetryWhenApiFailed = 2;
        using var storm = new ScriptedServer();
        foreach (var (weather, error) in new (Answer?, string)[]
        {
            (Answer.Status(502), "502"),
            (Answer.Hang, "NETWORK_ERROR"),
            (Answer.Cut, "NETWORK_ERROR"),
            (Answer.Rubbish, "NETWORK_ERROR"),
            (Answer.Status(200, "<html>out of order</html>"), "PARSING_ERROR"),
            (null, "NETWORK_ERROR"),
        })
        {
            // Cleared for each kind of weather, so that Assert.Single counts the dialogs of this
            // round alone: one for the failed call, however often it was retried, and none for the
            // call that works afterwards.
            backend.Popups.Shown.Clear();
            storm.Script = _ => weather!;
            // Without weather the host leads to a closed port, so the script, which would hand out
            // null, isn't asked.
            backend.Map(TestBackend.Gateway, weather is null ? Nowhere() : storm.Address);
            Assert.Equal(error, backend.Run(backend.Api.LeaveClan()).error);
            Assert.Contains(Utilities.GetLocalize(error), Assert.Single(backend.Popups.Shown));
            Assert.Equal(gold, backend.Admin.playerData.gold);

            backend.Map(TestBackend.Gateway, new Uri(service.Address));
            Assert.Equal("ok", backend.Run(backend.Players.GetInventoryData()));
            Assert.Single(backend.Popups.Shown);
        }
    }

    [Fact]
    public void A_purchase_whose_answer_is_lost_is_paid_once()
    {
        LogIn();
        LoadSession();
        var gold = backend.Admin.playerData.gold;
        var item = GlobalData.Get<Dictionary<string, CatalogItem>>()!.Values.First(static item => item.ItemClass == "throw" && item.VirtualCurrencyPrices?.ContainsKey("GL") == true);
        var price = (int)item.VirtualCurrencyPrices!["GL"];

        using var relay = new ScriptedServer();
        // The pattern is always true and only forces the order: the service handles the request
        // first, and then its answer is cut. Requests 1 and 2 lose their answers, and the third
        // gets through.
        relay.Script = request => Answer.From(service.Address, request) is var answer && relay.Received.Count < 3 ? Answer.Cut : answer;
        backend.Map(TestBackend.Gateway, relay.Address);
        Assert.NotNull(backend.Run(backend.Players.PurchaseItem(item.ItemId, 1, price, "GL")));
        Assert.Equal(3, relay.Received.Count);
        Assert.Equal("ok", backend.Run(backend.Players.GetInventoryData()));
        // The service has seen the purchase three times, yet the gold falls by one price: at a
        // price of 50 it drops by 50, not 150.
        Assert.Equal(gold - price, backend.Admin.playerData.gold);
    }

    private PlayfabAuthFunction.LoginData LogIn()
    {
        var answer = backend.Run(backend.Players.LoginWithCustomID(null, static _ => Assert.Fail("the guest isn't let in")))!;
        // The token has to be in place before further calls, which carry it as their
        // authorization.
        backend.Admin.playerAccessToken = new PlayfabAccessToken(answer.VlmToken, backend.Manager);
        backend.Manager.SetSocketHost(answer.Host);
        var session = backend.Run(backend.Players.CreateLoginData(answer));
        backend.Manager.InvokeEvent(new OnLoginCompletedSignal(session.playerId, ""));
        return session;
    }

    private void LoadSession()
    {
        var catalogue = backend.Run(backend.Players.GetCatalogItems())!;
        // The purchase test picks its item from this dictionary. Two entries with the same ItemId
        // would throw here.
        GlobalData.Set(catalogue.ToDictionary(static item => item.ItemId));
        backend.Run(backend.Players.GetDailyLoginAsync(null));
        backend.Run(Task.WhenAll(backend.Players.GetInventoryData(), backend.Players.GetSkinCollection()));
        Assert.NotEmpty(backend.Run(backend.Players.GetTitleData(["rank_setting", "Vip"]))!);
    }

    /// <summary>A port on which nobody listens.</summary>
    private static Uri Nowhere()
    {
        // Port 0 lets the system pick a free port. The address is built while the listener is
        // still open, and leaving the method closes it, so a later connection finds nobody.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return new Uri($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}");
    }

    private void Note(ServiceLine line)
    {
        if (line.Unknown)
            unknown.Add(line.Text);
    }
}
