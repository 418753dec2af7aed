/*
 * Runs the session holder and the HTTP layer against a scripted server and checks what remains
 * after good, broken, refused and missing answers. A test sets server.Script, starts a call on the
 * backend and runs it to its end; Fetch does this for the settings and levels. Results show in the
 * backend, in GlobalData and in told, which counts the updates of the settings. The rule behind
 * many of the tests is that a bad answer leaves the earlier state in place.
 */
using Newtonsoft.Json;

namespace Duskhollow.Client.Tests.Core;

/// <summary>What the session holder makes of the service's answers.</summary>
public sealed class ServiceAnswerTests : IDisposable
{
    /// <summary>
    /// Comes before the backend, which needs its address.
    /// </summary>
    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;
    private int told;

    public ServiceAnswerTests()
    {
        backend = new TestBackend(server.Address).Begin();
        // Subscribed after Begin, so updates during the start aren't counted.
        backend.Admin.clientSettingSystemData.eventClientSettingUpdated += () => told++;
    }

    public void Dispose()
    {
        // The backend goes first, while the server it talks to is still there.
        backend.Dispose();
        server.Dispose();
    }

    private void Fetch(string setting, string levels)
    {
        // Both parts travel as text inside the JSON answer, so either can be broken without
        // spoiling the answer around it.
        server.Script = _ => Answer.Data(JsonConvert.SerializeObject(new Dictionary<string, string> { ["meta.ClientSetting"] = setting, ["levelConfig"] = levels }));
        backend.Run(backend.Admin.GetClientSetting());
    }

    /// <summary>A file that has moved is found; a call, which carries what the player logs in with, goes nowhere else.</summary>
    [Theory]
    [InlineData("/new", "found")]
    [InlineData("/file", "")]
    [InlineData("ftp://elsewhere.example/new", "")]
    public void Files_of_the_web_may_have_moved(string to, string found)
    {
        // "/file" sends the reader back to itself, so following it has to end at some point. The
        // ftp address is refused for its scheme.
        server.Script = request => request.Line.Contains("/new") ? Answer.Status(200, "found") : Answer.Elsewhere(to);
        var file = new Uri(new Uri(server.Address.ToString()), "/file");
        var reply = backend.Run(HttpTransport.Fetch(file, TimeSpan.FromSeconds(5), 1000));
        // A file that wasn't found has an empty body and a result other than Success.
        Assert.Equal((found, found != ""), (System.Text.Encoding.UTF8.GetString(reply.Body), reply.Result == ResponseResult.Success));
        var call = backend.Run(HttpTransport.Send(new HttpRequestMessage(HttpMethod.Get, file), TimeSpan.FromSeconds(5)));
        // Send doesn't follow the move; the 302 itself comes back.
        Assert.Equal(302, call.Status);
    }

    /// <summary>After one that waits in vain the game trusts none of its connections, but lets them end what they have begun.</summary>
    [Fact]
    public void A_call_that_is_only_slow_outlives_one_that_nobody_answers()
    {
        // Holds the answer to /slow back until /dead has run into its limit.
        using var late = new ManualResetEventSlim();
        server.Script = request =>
        {
            if (request.Line.Contains("/dead"))
                return Answer.Hang;
            late.Wait();
            return Answer.Status(200, "done");
        };
        // Begun but not waited for, so that it is still open while the next call fails.
        var slow = Call("/slow", 30);
        Assert.Equal(ResponseResult.ConnectionError, backend.Run(Call("/dead", 1)).Result);
        // Released after the timeout: if the failure had also closed the connection of /slow, the
        // 200 below couldn't arrive.
        late.Set();
        Assert.Equal(200, backend.Run(slow).Status);

        Task<TransportReply> Call(string path, int seconds) => HttpTransport.Send(new HttpRequestMessage(HttpMethod.Get, new Uri(server.Address, path)), TimeSpan.FromSeconds(seconds));
    }

    [Fact]
    public void Setting_and_levels_come_into_force_and_survive_answers_that_cant_be_read()
    {
        Fetch("""{"gameDataVersion":3,"redPacketPrice":7}""", """{"level":{"1":0}}""");
        Assert.Equal((7, 1, 1), (backend.Setting.redPacketPrice, told, GlobalData.Get<PlayerLevelConfig>()!.level.Count));
        // The closing brace is missing and the levels aren't JSON. The price stays 7, and told
        // stays 1 because no update is announced.
        Fetch("""{"redPacketPrice":8""", "nonsense");
        Assert.Equal((7, 1, 1), (backend.Setting.redPacketPrice, told, GlobalData.Get<PlayerLevelConfig>()!.level.Count));
        server.Script = static _ => Answer.Refusal("no");
        backend.Run(backend.Admin.GetClientSetting());
        Assert.Equal((7, 1), (backend.Setting.redPacketPrice, told));

        // while nothing has changed, the levels of the last time do
        DataManager.SetInt(SaveTag.gameDataVersion, 3);
        // The saved data version and game version now match the next answer, so the saved levels
        // are used: one level remains although two were sent.
        DataManager.SetString(SaveTag.gameVersion, DeviceInfo.Version);
        Fetch("""{"gameDataVersion":3}""", """{"level":{"1":0,"2":9}}""");
        Assert.Single(GlobalData.Get<PlayerLevelConfig>()!.level);
        // Saved levels that can't be read are replaced by the sent ones even when the version is
        // the same.
        DataManager.SetString(SaveTag.levelConfig, "broken");
        Fetch("""{"gameDataVersion":3}""", """{"level":{"1":0,"2":9,"3":20}}""");
        Assert.Equal(3, GlobalData.Get<PlayerLevelConfig>()!.level.Count);
        // Version 4 differs from the saved 3, so the two sent levels take over.
        Fetch("""{"gameDataVersion":4}""", """{"level":{"1":0,"2":9}}""");
        Assert.Equal(2, GlobalData.Get<PlayerLevelConfig>()!.level.Count);
    }

    /// <summary>
    /// The end is sent as the midnight that begins the last day. With 0 that moment has already
    /// passed, yet the event still runs; with -1 it is over. A name the game doesn't know gives no
    /// event, whatever its end.
    /// </summary>
    [Theory]
    [InlineData("Noel2020", 0, EventGame.Noel2020, "candy", "noel")]
    [InlineData("Noel2020", -1, EventGame.none, "", "")]
    [InlineData("Halloween2020", 3, EventGame.Halloween2020, "PK", "halloween")]
    [InlineData("Other", 3, EventGame.none, "", "")]
    public void The_event_of_the_season_runs_to_the_end_of_its_last_day(string name, int days, EventGame game, string currency, string shop)
    {
        // Date keeps the UTC kind, so the offset is zero and the milliseconds don't depend on the
        // time zone of the machine.
        var end = new DateTimeOffset(DateTime.UtcNow.Date.AddDays(days)).ToUnixTimeMilliseconds();
        Fetch(JsonConvert.SerializeObject(new { ongoingEvent = new { name, endTime = end } }), "{}");
        var running = GameInstaller.Instance.GetManager<GameManager>().eventData;
        Assert.Equal((game, currency, shop), (running.eventGame, running.currencyName1, running.shopType));
    }

    [Fact]
    public void A_new_player_gets_a_name_and_with_it_a_new_token()
    {
        server.Script = static _ => Answer.Data("""{"new_access_token":"new.token.1"}""");
        // An empty text means success; otherwise the refusal's message comes back.
        Assert.Equal("", backend.Run(backend.Admin.UpdatePlayerProfile("Mira", GenderSkin.female, ["f_body_001"], [])));
        Assert.Equal(("Mira", "new.token.1"), (backend.Admin.playerData.displayName, backend.Admin.playerAccessToken!.Get()));

        // This refusal counts as success for the caller, but the name isn't taken over: Mira is
        // still there at the end.
        server.Script = static _ => Answer.Refusal("NEW_PLAYER_ONLY_ALLOW_ONCE");
        Assert.Equal("", backend.Run(backend.Admin.UpdatePlayerProfile("Owl", GenderSkin.female, [], [])));
        server.Script = static _ => Answer.Refusal("NAME_TAKEN");
        Assert.Equal("NAME_TAKEN", backend.Run(backend.Admin.UpdatePlayerProfile("Owl", GenderSkin.female, [], [])));
        // The overload with GenderPlayer reports the same refusal as false.
        Assert.False(backend.Run(backend.Admin.UpdatePlayerProfile("Owl", GenderPlayer.Female)));
        Assert.Equal("Mira", backend.Admin.playerData.displayName);
    }

    [Fact]
    public void Monthly_cards_are_read_once_and_a_refusal_keeps_the_old_ones()
    {
        var manager = GameInstaller.Instance.GetManager<GameManager>();
        server.Script = static _ => Answer.Data("""{"item":[{"item_id":"a"}]}""");
        backend.Run(manager.GetDataMonthlyCard(false));
        // The cards are there already, so this call sends nothing and the server has seen one
        // request.
        backend.Run(manager.GetDataMonthlyCard(false));
        Assert.Single(server.Received);
        server.Script = static _ => Answer.Refusal("no");
        // True asks again in spite of the cards at hand; the refusal then leaves the old list
        // untouched.
        backend.Run(manager.GetDataMonthlyCard(true));
        Assert.Equal("a", Assert.Single(GlobalData.Get<List<MonthlyCardData>>()!).ItemId);
    }

    [Fact]
    public void A_picture_of_the_web_comes_or_fails_once()
    {
        // The width of 20 shows up in "good 20" and proves that the picture was decoded.
        using var bitmap = new SkiaSharp.SKBitmap(20, 10);
        var png = bitmap.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100).ToArray();
        var told = new List<string>();
        // The answer is put together from bytes because a picture isn't text; Content-Length has
        // to match the PNG exactly.
        server.Script = request => request.Line.Contains("good") ? new Answer([.. System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 -\r\nContent-Length: {png.Length}\r\n\r\n"), .. png])
            : Answer.Status(request.Line.Contains("bad") ? 404 : 200, request.Line.Contains("empty") ? "" : "no picture");
        foreach (var name in (string[])["good", "bad", "empty", "text"])
            Load($"{server.Address}{name}");
        Load("file:///etc/hostname");
        Load("");
        // Six loads give five reports, as the empty address calls neither callback.
        backend.Until(() => told.Count == 5);
        // A 404 and a body that is no picture give the image callback a null, while an empty body
        // and a file address end in the failure callback. Sorted, because the loads run side by
        // side and may end in another order.
        Assert.Equal(["bad none", "empty failed", "good 20", "hostname failed", "text none"], told.Order());

        void Load(string url) => backend.Start(routine => Utilities.IDownLoadImageFromURL(routine, url,
            image => told.Add($"{url.Split('/')[^1]} {image?.Width.ToString() ?? "none"}"), () => told.Add($"{url.Split('/')[^1]} failed")));
    }
}
