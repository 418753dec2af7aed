/*
 * Checks how calls are repeated, moved to backup hosts, identified and sent in batches when the
 * service fails or is slow. The scripted server plays the service, and its queue of received
 * requests tells how often a call came and under which x-vlm-call-id. Further servers play backup
 * hosts once backend.Map has tied them to a name. The constructor cuts the usual timeout to one
 * second and starts without backups, so calls stay with the main server unless a test names others
 * through SetBackups before it sends.
 */
namespace Duskhollow.Client.Tests;

/// <summary>What becomes of calls that go wrong on the way.</summary>
public sealed class SendingTests : IDisposable
{
    /// <summary>
    /// These names lead to a server only after a test has mapped them.
    /// </summary>
    private const string FirstBackup = "backup-1.test";
    private const string SecondBackup = "backup-2.test";

    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;

    public SendingTests()
    {
        backend = new TestBackend(server.Address).Begin();
        backend.Technical.defaultApiRequestTimeOutInSecond = 1;
        SetBackups();
    }

    public void Dispose()
    {
        backend.Dispose();
        server.Dispose();
    }

    /// <summary>
    /// Each row has the kind of failure, the number of requests it causes and the error that the
    /// caller gets. A broken connection, something that isn't HTTP and a 502 are tried three times.
    /// Whatever came through whole is final, even a 500 or a text that can't be parsed. A refusal
    /// gives its message as the error, or its status 400 if the message is empty.
    /// </summary>
    public static TheoryData<string, int, string> Failures => new()
    {
        { nameof(Answer.Cut), 3, "NETWORK_ERROR" },
        { nameof(Answer.Half), 3, "NETWORK_ERROR" },
        { nameof(Answer.Rubbish), 3, "NETWORK_ERROR" },
        { "502", 3, "502" },
        { "404", 1, "404" },
        { "500", 1, "500" },
        { "empty", 1, "PARSING_ERROR" },
        { "words", 1, "PARSING_ERROR" },
        { "refused", 1, "CLAN_FULL" },
        { "refused without a word", 1, "400" },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void A_failure_is_tried_again_only_when_it_may_pass(string kind, int tries, string error)
    {
        server.Script = _ => kind switch
        {
            nameof(Answer.Cut) => Answer.Cut,
            nameof(Answer.Half) => Answer.Half,
            nameof(Answer.Rubbish) => Answer.Rubbish,
            "empty" => Answer.Status(200),
            "words" => Answer.Status(200, "the owl is out"),
            "refused" => Answer.Refusal("CLAN_FULL"),
            "refused without a word" => Answer.Refusal(""),
            _ => Answer.Status(int.Parse(kind)),
        };
        var response = backend.Run(backend.Api.LeaveClan());
        Assert.Equal(error, response.error);
        Assert.Equal(tries, server.Received.Count);
        // Repeats carry the id of the first try; with a new one they would look like further calls
        // to the service.
        Assert.Single(server.Received.Select(request => request["x-vlm-call-id"]).Distinct());
        Assert.Equal($"{Utilities.GetLocalize("UNKNOWN_ERROR")}\n[107]{Utilities.GetLocalize(error)} ({error})", Assert.Single(backend.Popups.Shown));
    }

    [Fact]
    public void Waits_grow_between_the_tries_and_the_first_good_answer_counts()
    {
        // A request is in the queue before the script sees it, so the first finds a count of 1.
        // The first two get a 502 and the third the token.
        server.Script = request => server.Received.Count < 3 ? Answer.Status(502) : Answer.Data("{\"VlmToken\":\"new\"}");
        var call = backend.Api.RefreshAccessToken();
        backend.Until(() => server.Received.Count == 1);
        // The comparison draws the waits one after the other, as Select is lazy: about one second
        // before the second request and two before the third, cut down to whole seconds.
        Assert.Equal([1, 2], new[] { 2, 3 }.Select(WaitForRequest));
        Assert.Equal("new", backend.Run(call).result?.data?.VlmToken);
        Assert.Empty(backend.Popups.Shown);

        // whole seconds of the game's real time until so many requests have come
        int WaitForRequest(int count)
        {
            var start = Game.Current.Real.Time;
            backend.Until(() => server.Received.Count == count);
            return (int)(Game.Current.Real.Time - start);
        }
    }

    [Fact]
    public void A_service_that_hangs_is_given_up_after_the_calls_own_time()
    {
        backend.Technical.maxRetryWhenApiFailed = 1;
        // The catalog call gets 60 seconds of its own, the other keeps the one second from the
        // constructor. The impatient one can thus fail while the patient one, sent earlier, is
        // still waiting.
        backend.Technical.dictSpecialApiRequestTimeOutInSecond = new() { [$"{PlayfabApiCode.API_GET_CATALOG_ITEMS}"] = 60 };
        server.Script = static _ => Answer.Hang;
        var patient = backend.Api.GetCatalogItems("1.0");
        Assert.Equal("NETWORK_ERROR", backend.Run(backend.Api.LeaveClan()).error);
        Assert.False(patient.IsCompleted);
    }

    [Fact]
    public void The_game_is_busy_until_a_quiet_call_has_its_answer_too()
    {
        server.Script = static _ => Answer.Data("null");
        var call = backend.Api.Quietly.LeaveClan();
        Assert.True(backend.Api.IsBusy);
        backend.Run(call);
        // The answer may reach the caller a little before the game stops being busy, hence the
        // wait instead of a plain check.
        backend.Until(() => !backend.Api.IsBusy);
    }

    [Fact]
    public void A_quiet_call_moves_to_a_backup_host_and_takes_all_others_along()
    {
        using var backup = new ScriptedServer();
        backend.Map(FirstBackup, backup.Address);
        SetBackups(FirstBackup, SecondBackup);
        server.Script = static _ => Answer.Cut;
        var index = -1;
        backend.Manager.RegisterListener<SwitchToProxySignal>(signal => index = signal.proxyIndex);

        Assert.False(backend.Run(backend.Api.GetMyClanData()).HasError);
        // Three tries fail at the main server before the first backup, index 0, gets the call and
        // answers it. The index started at -1, so 0 also proves that the signal was sent.
        Assert.Equal((3, 1, 0), (server.Received.Count, backup.Received.Count, index));
        Assert.False(backend.Run(backend.Api.GetListEvents()).HasError);
        // Still 3, so the second call went straight to the backup and didn't try the main server
        // again.
        Assert.Equal(3, server.Received.Count);
        // A backup learns from this header which gateway a call is meant for, since the address of
        // the request is its own.
        Assert.All(backup.Received, static request => Assert.Equal(TestBackend.Gateway, request["x-vlm-server-target"]));
        Assert.Equal("GET /v1/api/events", backup.Received.Last().Call);
        Assert.Empty(backend.Popups.Shown);
    }

    [Fact]
    public void Backup_hosts_are_tried_one_after_the_other()
    {
        using var first = new ScriptedServer { Script = static _ => Answer.Status(502) };
        using var second = new ScriptedServer();
        backend.Map(FirstBackup, first.Address);
        backend.Map(SecondBackup, second.Address);
        // No server is mapped to the third name. The second backup answers, so the search must end
        // before it.
        SetBackups(FirstBackup, SecondBackup, "backup-3.test");
        server.Script = static _ => Answer.Cut;

        Assert.False(backend.Run(backend.Api.GetMyClanData()).HasError);
        // Each host gets its three tries before the next one is asked, and a 502 counts as much as
        // a broken connection.
        Assert.Equal((3, 3, 1), (server.Received.Count, first.Received.Count, second.Received.Count));
    }

    /// <summary>A web server in front of the service answers in its place when that dies in the midst of a call.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_buys_again_what_had_no_answer_buys_it_once(bool isBehindWebServer)
    {
        server.Script = _ => isBehindWebServer ? Answer.Status(502) : Answer.Half;
        Assert.True(backend.Run(backend.Api.BuyItemShopDaily("hat")).HasError);
        server.Script = static _ => Answer.Data("null");
        Assert.False(backend.Run(backend.Api.BuyItemShopDaily("shoes")).HasError);
        Assert.False(backend.Run(backend.Api.BuyItemShopDaily("hat")).HasError);
        Assert.False(backend.Run(backend.Api.BuyItemShopDaily("hat")).HasError);

        // the second hat is another one
        var ids = server.Received.Select(request => request["x-vlm-call-id"]).TakeLast(4).ToList();
        // The last four requests are the final try of the failed hat, the shoes, the hat again and
        // one more hat. The repeat takes over the id of the failed purchase, even with the shoes
        // in between. Once it has succeeded that id is used up, so the last hat gets a new one:
        // three ids in four requests.
        Assert.Equal(ids[0], ids[2]);
        Assert.Equal(3, ids.Distinct().Count());

        // so does whoever takes an event's gift, though that is a GET
        server.Received.Clear();
        server.Script = static _ => Answer.Half;
        Assert.True(backend.Run(backend.Api.ClaimEventCheckinReward("fair")).HasError);
        server.Script = static _ => Answer.Data("null");
        Assert.False(backend.Run(backend.Api.ClaimEventCheckinReward("fair")).HasError);
        // This counts the failed tries and the later repeat together, so one id has to hold over
        // both calls.
        Assert.Single(server.Received.Select(static request => request["x-vlm-call-id"]).Distinct());
    }

    /// <summary>The first room has closed by then, and the first search is over.</summary>
    [Fact]
    public void Whoever_asks_again_for_what_soon_ends_gets_a_new_one()
    {
        var api = backend.Api;
        // A Uri turned into text ends with a slash, which has to go before paths are added to the
        // host.
        backend.Manager.SetSocketHost(new HostSetting { PWF = server.Address.ToString().TrimEnd('/') });
        foreach (var ask in (Func<Task>[])[() => api.HostPWFRoom(null), () => api.UpdatePWFCustomRoom("me", new()), () => api.JoinPWFCustomRoom("12", ""), () => api.GetMatchmakingTicket("token", []), () => api.CancelReconnectMatch("token", "")])
        {
            server.Received.Clear();
            server.Script = static _ => Answer.Half;
            backend.Run(ask());
            server.Script = static _ => Answer.Data("null");
            backend.Run(ask());
            var ids = server.Received.Select(static request => request["x-vlm-call-id"]).ToList();
            // More than two requests mean that the failed call was itself repeated. Those tries
            // share one id and the second call has another, so there are two in all and the first
            // differs from the last. Unlike a purchase, a new request here must not take over the
            // old id.
            Assert.True(ids.Count > 2);
            Assert.Equal(2, ids.Distinct().Count());
            Assert.NotEqual(ids[0], ids[^1]);
        }
    }

    [Fact]
    public void A_purchase_that_may_have_gone_through_is_repeated_under_its_own_id_only()
    {
        SetBackups(FirstBackup, SecondBackup);
        // the answer can't be read, so the gems may be gone
        server.Script = static _ => Answer.Status(200, "<html>");
        Assert.Equal("PARSING_ERROR", backend.Run(backend.Api.BuyItemShopDaily("hat")).error);
        // An answer that came but can't be read ends the call at once, although backups are named:
        // the purchase may be done, and sending it on would risk a second one.
        Assert.Single(server.Received);

        server.Received.Clear();
        // Two broken answers and then a good one: the purchase is repeated within one call, and
        // all three requests must have the same id.
        server.Script = _ => server.Received.Count < 3 ? Answer.Half : Answer.Data("null");
        Assert.False(backend.Run(backend.Api.BuyItemShopDaily("hat")).HasError);
        Assert.Equal(3, server.Received.Count);
        Assert.Single(server.Received.Select(request => request["x-vlm-call-id"]).Distinct());
    }

    [Fact]
    public void Nothing_secret_reaches_the_log()
    {
        // The lowest level lets the most lines through, so that a leak can't hide behind a
        // setting. The check for lines below keeps the test from passing on an empty log.
        Log.level = LogLevel.Debug;
        backend.Admin.playerAccessToken = new PlayfabAccessToken("secret-token", backend.Manager);
        // Each answer takes another way through the client: a bad status, a body that can't be
        // parsed, a good one and a broken connection. Token, arguments, bodies and device id all
        // contain "secret", so one search finds any of them.
        foreach (var answer in (Answer[])[Answer.Status(404), Answer.Status(200, "secret-body"), Answer.Data("\"secret-body\""), Answer.Cut])
        {
            server.Script = _ => answer;
            backend.Run(backend.Api.VerifyCodeOTP("secret-code", "secret-address"));
            backend.Run(backend.Api.GetUserInventory());
        }

        PlayfabPlatformBase.OverrideDeviceId("secret-device");
        Assert.NotEmpty(backend.Lines);
        Assert.DoesNotContain(backend.Lines, line => line.Contains("secret") || line.Contains(Platform.Current.Device.Id));
    }

    [Fact]
    public void Each_batch_lets_a_few_calls_go_in_their_order()
    {
        // only the batches of this test
        (backend.Technical.delayTimeBetweenBatchInSecond, backend.Technical.maxApiCallPerBatch) = (1e6f, 5);
        // With a pause of a million seconds the backend starts no further batches of its own.
        // These frames let one that still had the old pause go by before the calls are queued.
        for (var i = 0; i < 30; i++)
            backend.Frame();
        var runner = backend.Popups.Object.Add<Runner>();
        // The list is needed: it makes the twelve calls once and in order, while a lazy sequence
        // would make new ones each time it is counted.
        var calls = Enumerable.Range(0, 12).Select(number => backend.Api.GetAccountInfo($"{number}")).ToList();
        // At most five go per batch, so twelve calls need 5 + 5 + 2. The fourth batch finds
        // nothing left and must send nothing.
        foreach (var sent in (int[])[5, 10, 12, 12])
        {
            backend.Run(runner.Run(backend.Api.ExcuteBatch).Done);
            backend.Until(() => calls.Count(static call => call.IsCompleted) >= sent);
            Assert.Equal(sent, server.Received.Count);
        }

        Assert.Equal(Enumerable.Range(0, 12).Select(number => $"{{\"PlayFabId\":\"{number}\"}}").Order(), server.Received.Select(request => request.Text).Order());
        // Calls of one batch may arrive in any order, so only the last two requests are looked at
        // together. Texts are compared here, and a 9 left over for this batch would be greater
        // than 11 and fail the test.
        Assert.Equal("{\"PlayFabId\":\"11\"}", server.Received.Skip(10).Select(request => request.Text).Max());
    }

    /// <summary>Home asks for 25 things: a frame for each would be half a second.</summary>
    [Theory]
    [InlineData(0.001f, true)]
    [InlineData(0.02f, false)]
    public void Calls_wait_for_a_frame_only_when_their_pauses_are_as_long(float pause, bool atOnce)
    {
        (backend.Technical.delayTimeBetweenBatchInSecond, backend.Technical.maxApiCallPerBatch, backend.Technical.delayTimeBeforeNextAPICallInSecond) = (1e6f, 50, pause);
        for (var i = 0; i < 30; i++)
            backend.Frame();
        for (var i = 0; i < 12; i++)
            _ = backend.Api.GetAccountInfo($"{i}");
        var batch = backend.Popups.Object.Add<Runner>().Run(backend.Api.ExcuteBatch).Done;
        // Twelve pauses of 0.001 seconds make 0.012, less than a frame, so the batch is done as
        // soon as Run returns. With 0.02 each it has to wait for frames and can't be done yet.
        Assert.Equal(atOnce, batch.IsCompleted);
        // A finished batch has only sent its calls; they may reach the server a little later.
        backend.Until(() => server.Received.Count == 12);
    }

    /// <summary>
    /// Replaces the whole table, so a call without hosts leaves an empty list and thereby no
    /// backups. The hosts are found by environment and bundle id, and both keys have to fit for the
    /// client to see them.
    /// </summary>
    private void SetBackups(params List<string> hosts) =>
        backend.Technical.proxyHostSetting.dictProxyHostByEnv2 = new() { ["prod"] = new() { [DeviceInfo.BundleId] = hosts } };

    /// <summary>
    /// A component that lets a test start a routine from outside and wait for its Done.
    /// </summary>
    private sealed class Runner : Component
    {
        public Routine Run(Func<Routine, Task> body) => Start(body);
    }
}
