/*
 * Waiting code is tested in a game whose time moves only when a test calls Frame. A Probe is an
 * empty component that routines, delayed calls and waits for tasks belong to. What they do is
 * written to told, in its order, and exceptions that the game reports go to errors, so a wait that
 * is ended on purpose must leave errors empty. The cases differ in the clock that is followed and
 * in what ends a wait.
 */
namespace Duskhollow.Engine.Tests;

public sealed class RoutineTests : IDisposable
{
    private readonly List<Exception> errors = [];
    private readonly Game game;
    private readonly List<string> told = [];

    public RoutineTests() => game = new Game(errors.Add);

    public void Dispose() => game.Dispose();

    private sealed class Probe : Component;

    [Fact]
    public void It_runs_at_once_up_to_its_first_wait_and_goes_on_when_its_time_has_come()
    {
        var probe = new SceneObject("probe", game.Root).Add<Probe>();
        probe.Start(async routine =>
        {
            told.Add("start");
            await routine.NextFrame();
            told.Add("frame");
            await routine.Seconds(0.25f);
            told.Add("seconds");
            await routine.Until(() => told.Contains("sign"));
            told.Add("condition");
        });
        // No frame has passed yet, so Start itself has run the code up to its first await.
        Assert.Equal(["start"], told);
        game.Frame(0.1);
        Assert.Equal(["start", "frame"], told);
        // The wait of 0.25 began in the last frame. 0.2 isn't enough, and 0.1 more makes 0.3.
        game.Frame(0.2);
        Assert.Equal(2, told.Count);
        game.Frame(0.1);
        told.Add("sign");
        game.Frame(0.1);
        Assert.Equal(["start", "frame", "seconds", "sign", "condition"], told);
        Assert.Empty(errors);
    }

    /// <summary>A laptop that slept for an hour, and a disk that stood for a tenth of a second.</summary>
    [Theory]
    [InlineData(3600, 0.25)]
    [InlineData(0.1, 0.1)]
    public void After_a_long_stop_the_game_goes_on_where_it_was(double stop, double passed)
    {
        game.Frame(0.1);
        var (before, real) = (game.Clock.Time, game.Real.Time);
        // The game clock takes at most 0.25 from a single frame, so the hour is left out of the
        // game, while the real clock counts all of it.
        game.Frame(stop);
        Assert.Equal((passed, stop), (game.Clock.Time - before, game.Real.Time - real), static (one, other) => Math.Abs(one.Item1 - other.Item1) < 1e-5 && Math.Abs(one.Item2 - other.Item2) < 1e-5);
    }

    [Theory]
    [InlineData(false, "finally after")]
    [InlineData(true, "finally")]
    public void Whoever_still_waits_when_the_component_is_gone_ends_there(bool isGone, string expected)
    {
        var probe = new SceneObject("probe", game.Root).Add<Probe>();
        var answer = new TaskCompletionSource<string>();
        // The same wait runs twice, under an async void and under a forgotten task, as both have
        // to end without an error. Distinct below folds their equal words into one.
        Ask();
        Wait().Forget();
        if (isGone)
            probe.Object.DestroyNow();
        answer.SetResult("after");
        for (var i = 0; i < 5; i++)
            game.Frame(0.1);
        Assert.Equal(expected, string.Join(' ', told.Distinct()));
        Assert.Empty(errors);

        async void Ask() => await Wait();

        async Task Wait()
        {
            var said = "";
            try
            {
                // If the component is gone, this await throws instead of giving the answer: the
                // finally block runs, but the line after it doesn't.
                said = await probe.Still(answer.Task);
            }
            finally
            {
                told.Add("finally");
            }

            told.Add(said);
        }
    }

    [Fact]
    public void What_a_forgotten_task_throws_is_reported()
    {
        Break().Forget();
        for (var i = 0; i < 3; i++)
            game.Frame(0.1);
        // The delay is over within the three frames, and Single also makes sure that the exception
        // isn't reported twice.
        Assert.Equal("broken", Assert.Single(errors).Message);

        static async Task Break()
        {
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(0.1));
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void Delayed_calls_come_in_their_time_and_end_with_their_component()
    {
        var probe = new SceneObject("probe", game.Root).Add<Probe>();
        probe.Later(() => told.Add("once"), 0.15f);
        probe.Repeat(() => told.Add("again"), 0.25f, 0.1f);
        // Delayed calls go on while their object is inactive, unlike routines, which end then.
        probe.Object.SetActive(false);
        for (var i = 0; i < 4; i++)
            game.Frame(0.1);
        // Frames end at 0.1, 0.2, 0.3 and 0.4. The call for 0.15 comes at 0.2, and the repeated
        // ones for 0.25 and 0.35 at 0.3 and 0.4.
        Assert.Equal(["once", "again", "again"], told);
        probe.Later(() => told.Add("too late"), 0.1f);
        probe.Object.DestroyNow();
        for (var i = 0; i < 4; i++)
            game.Frame(0.1);
        // Destroying the object ends both the new call and the repeated one, which would have gone
        // on otherwise.
        Assert.Equal(3, told.Count);
    }

    [Theory]
    [InlineData("stopped")]
    [InlineData("deactivated")]
    [InlineData("hidden by its parent")]
    [InlineData("destroyed")]
    public void It_ends_with_its_finally_blocks(string how)
    {
        var parent = new SceneObject("parent", game.Root);
        var probe = new SceneObject("probe", parent).Add<Probe>();
        // The outer routine is the handle for Stop and Running. Within the lambda its parameter of
        // the same name hides it.
        var routine = probe.Start(async routine =>
        {
            try
            {
                await routine.Seconds(10);
                told.Add("went on");
            }
            finally
            {
                told.Add("finally");
            }
        });
        game.Frame(0.1);
        switch (how)
        {
            case "stopped":
                routine.Stop();
                break;
            case "deactivated":
                probe.Object.SetActive(false);
                break;
            case "hidden by its parent":
                parent.SetActive(false);
                break;
            default:
                probe.Object.DestroyNow();
                break;
        }

        game.Frame(20);
        // The finally block has run, but nothing after the wait, however the routine was ended.
        Assert.Equal(["finally"], told);
        Assert.False(routine.Running);
        Assert.Empty(errors);
    }

    [Fact]
    public void Waits_follow_the_game_clock_and_tasks_the_real_one()
    {
        var probe = new SceneObject("probe", game.Root).Add<Probe>();
        game.Clock.Scale = 2;
        probe.Start(async routine =>
        {
            await routine.Seconds(0.2f);
            told.Add("routine");
        });
        Wait();
        game.Frame(0.11);
        // A frame of no length lets code go on whose wait is over, without moving either clock.
        game.Frame(0);
        // At double speed 0.11 is 0.22 for the routine, past its 0.2, but still 0.11 for the task,
        // which needs the second frame.
        Assert.Equal(["routine"], told);
        game.Frame(0.11);
        game.Frame(0);
        Assert.Equal(["routine", "task"], told);

        async void Wait()
        {
            // whoever waits for an answer as well doesn't depend on the thread pool either
            await Task.WhenAny(new TaskCompletionSource().Task, game.Main.Delay(TimeSpan.FromSeconds(0.2)));
            told.Add("task");
        }
    }
}
