/*
 * Covers the panel on which a developer picks server and device before the log-in, its absence for
 * players, and answers read from a file. The panel is worked as a user would, by finding its boxes
 * by name and clicking them.
 */
namespace Duskhollow.Client.Tests;

/// <summary>The short cuts for developers.</summary>
public sealed class DeveloperTests
{
    /// <summary>
    /// No test here needs an answer from the service, so nobody has to listen at this address.
    /// </summary>
    private static readonly Uri nobody = new("http://127.0.0.1:9");

    [Fact]
    public void A_developer_chooses_server_and_device_before_the_log_in()
    {
        using var backend = new TestBackend(nobody, developer: true);
        Content.Current.Templates.Make(Constant.SCENE_INIT, Game.Current.Root);
        backend.Begin();
        // The log-in screen has to wait until the panel's go button is pressed.
        Assert.Empty(backend.Screens.Opened);

        var panel = Game.Current.Find<ServerPanel>()!;
        Assert.Equal(TestBackend.Gateway, panel.Url);
        // A scheme is cut off, a bare host is taken as it is, and an empty text leaves the host
        // from the step before.
        foreach (var (written, host) in ((string, string)[])[("https://a.test", "a.test"), ("b.test", "b.test"), ("", "b.test")])
        {
            panel.Url = written;
            Press(panel, "_btnUpdateServerUrl");
            Assert.Equal(host, backend.Manager.apiGatewaySetting.host);
        }

        Press(panel, "_devBtn");
        Assert.Equal("dev.duskhollow.example", panel.Url);
        Assert.Equal("dev.duskhollow.example", backend.Manager.apiGatewaySetting.host);
        Named<Field>(panel, "_deviceInput").Value = "another device";
        Press(panel, "_goBtn");
        Assert.Equal("another device", PlayfabPlatformBase.DeviceId);
        Assert.Equal([Constant.SCENE_LOGIN], backend.Screens.Opened);
        Assert.False(panel.Object.ActiveSelf);
    }

    [Fact]
    public void Players_never_see_that()
    {
        using var backend = new TestBackend(nobody).Begin();
        Assert.Equal([Constant.SCENE_LOGIN], backend.Screens.Opened);
        // Searches inactive objects too, so a panel that is merely hidden would fail the test.
        Assert.Null(Game.Current.Find<ServerPanel>(inactive: true));
    }

    [Fact]
    public void A_file_answers_in_place_of_the_service()
    {
        using var backend = new TestBackend(nobody).Begin();
        var folder = Directory.CreateDirectory(Platform.Current.Data.Under("Mock", "Response"));
        // The file is named after the argument of the call below and holds only the data; status
        // 200 and the empty message are put around it.
        File.WriteAllText(Path.Combine(folder.FullName, "Fund.txt"), """{"clan_free_gem_ads":5}""");
        var response = backend.Api.GetTaskMockResponse<FundHistoryData>("Fund");
        Assert.Equal((200, "", 5), (response.result!.status, response.result.message, response.result.data!.freeGemAds));
    }

    private static void Press(Component panel, string name) => Named<Button>(panel, name).Click();

    /// <summary>
    /// Single fails when no box or more than one bears the name.
    /// </summary>
    private static T Named<T>(Component panel, string name)
        where T : Box => panel.Object.FindAll<T>().Single(box => box.Object.Name == name);
}
