/*
 * Follows tracking events from TrackingService and TrackingNewUser to an analytics receiver that
 * writes them down. Events logged before SetupAfterFirebaseInitialized wait and are delivered by
 * it, so each test decides when to call it. The constructor first empties what waits from earlier
 * games, then builds the bed whose platform carries the counter.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class TrackingTests : IDisposable
{
    private readonly Counter counter = new();
    private readonly TestBed bed;

    public TrackingTests()
    {
        // what an earlier game has left waiting
        using (new TestBed())
            TrackingService.SetupAfterFirebaseInitialized();
        bed = new TestBed(data => new Platform(data) { Analytics = counter });
    }

    public void Dispose() => bed.Dispose();

    private sealed class Counter : IAnalytics
    {
        public List<string> Events { get; } = [];

        public string UserId { get; set; } = "";

        /// <summary>
        /// One line for each event, with the parameters in the order they came, so that a
        /// comparison covers both.
        /// </summary>
        public void LogEvent(string name, IReadOnlyList<TrackingParameter> parameters) =>
            Events.Add(string.Join(' ', [name, .. parameters.Select(parameter => $"{parameter.ParameterName}={parameter}")]));
    }

    [Fact]
    public void Events_arrive_in_order_with_their_parameters()
    {
        TrackingService.LogSpendCurrency("hat", "GL", 30);
        TrackingService.SetupAfterFirebaseInitialized();
        TrackingService.LogLevelUp(4);
        TrackingService.LogEvent("e_screen_home");
        Assert.Equal(["spend_virtual_currency item_name=hat virtual_currency_name=GL value=30", "level_up character=main level=4", "e_screen_home"], counter.Events);
    }

    [Fact]
    public void Newcomers_are_counted_once_for_each_step_also_after_a_restart()
    {
        TrackingService.SetupAfterFirebaseInitialized();
        // Drops whatever the setup itself has delivered.
        counter.Events.Clear();
        var tracking = FirstScene.Load().GetManager<TrackingNewUser>();
        tracking.TrackNewUserEvent("a");
        tracking.TrackNewUserEvent("a");
        tracking.TrackNewUserRepeatEvent("z_screen_gp_", 3);
        tracking.TrackNewUserRepeatEvent("no_mark", 3);
        // The pause comes before the scene is loaded anew, and the step "a" must still be known
        // afterwards.
        bed.Game.Pause(true);

        var installer = FirstScene.Load();
        tracking = installer.GetManager<TrackingNewUser>();
        tracking.TrackNewUserEvent("a");
        tracking.TrackNewUserEvent("b");
        tracking.TrackNewUserQuitFirstFindMatchIfNeeded();
        // With four defeats the player is no newcomer any more, so "c" is not counted.
        installer.GetManager<DataAdmin>().playerData.battleStatData = new() { Loser = 4 };
        tracking.TrackNewUserEvent("c");
        Assert.Equal(["a", "z_screen_gp_3", "b", "z_btn_stop_find_match_1"], counter.Events);
    }

    /// <summary>
    /// A parameter is not converted: asking a text for a number, or the reverse, throws.
    /// </summary>
    [Fact]
    public void A_parameter_is_read_as_what_it_is()
    {
        Assert.Equal("TRACKING_PARAM_TYPE_NOT_LONG", Assert.Throws<InvalidOperationException>(() => new TrackingParameter("a", "1").GetLong()).Message);
        Assert.Equal("TRACKING_PARAM_TYPE_NOT_STRING", Assert.Throws<InvalidOperationException>(() => new TrackingParameter("a", 1).GetString()).Message);
    }
}
