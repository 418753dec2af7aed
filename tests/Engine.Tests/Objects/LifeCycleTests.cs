/*
 * Checks in which order objects and their components are told of creation, activation, frames and
 * destruction. Teller writes each callback with its object's name into the static list told, and
 * the tests compare that list after a few frames. The constructor empties the list and makes a new
 * game for each test; failures inside callbacks land in errors.
 */
namespace Duskhollow.Engine.Tests;

public sealed class LifeCycleTests : IDisposable
{
    /// <summary>
    /// Static because the nested Teller has no reference to the test instance. It is shared by all
    /// tests of the class, so they must not run side by side.
    /// </summary>
    private static readonly List<string> told = [];
    private readonly List<Exception> errors = [];
    private readonly Game game;

    public LifeCycleTests()
    {
        told.Clear();
        game = new Game(errors.Add);
    }

    public void Dispose() => game.Dispose();

    private class Teller : Component
    {
        protected override void OnCreate() => Tell("create");

        protected override void OnActivated() => Tell("on");

        protected override void OnFirstFrame() => Tell("first");

        protected override void Tick() => Tell("tick");

        protected override void LateTick() => Tell("late");

        protected override void OnDeactivated() => Tell("off");

        protected override void OnDestroyed() => Tell("gone");

        private void Tell(string what) => told.Add($"{Object.Name} {what}");
    }

    private sealed class Hider : Component
    {
        protected override void OnCreate() => Object.SetActive(false);
    }

    [Fact]
    public void Callbacks_come_in_their_order()
    {
        var parent = new SceneObject("a", game.Root, active: false);
        parent.Add<Teller>();
        new SceneObject("b", parent).Add<Teller>();
        Assert.Empty(told);
        parent.SetActive(true);
        game.Frame(0.01);
        // Destroy only marks the object: it ticks through one more frame and goes at the end of
        // it. Both are switched off parent first, but the child is gone before its parent.
        parent.Destroy();
        game.Frame(0.01);
        Assert.Equal(
            ["a create", "a on", "b create", "b on", "a first", "b first", "a tick", "b tick", "a late", "b late",
             "a tick", "b tick", "a late", "b late", "a off", "b off", "b gone", "a gone"], told);
        Assert.False(parent.Exists());
    }

    [Fact]
    public void Who_never_woke_isnt_told_of_the_end_and_who_hides_itself_hides_its_children()
    {
        var sleeper = new SceneObject("sleeper", game.Root, active: false);
        sleeper.Add<Teller>();
        // DestroyNow works at once. The object was never active, so it had no "create" and must
        // not get "off" or "gone" either.
        sleeper.DestroyNow();
        var hider = new SceneObject("hider", game.Root, active: false);
        hider.Add<Hider>();
        new SceneObject("child", hider).Add<Teller>();
        // The hider switches itself off in its own OnCreate, before activation reaches the child,
        // so the child's Teller isn't even created.
        hider.SetActive(true);
        game.Frame(0.01);
        Assert.Empty(told);
        Assert.False(hider.Active);
        Assert.Empty(errors);
    }

    [Fact]
    public void A_callback_that_fails_is_reported_and_the_others_go_on()
    {
        // Added first so that its failure comes before the good one's tick; one frame gives
        // exactly one error.
        new SceneObject("bad", game.Root).Add<Failing>();
        new SceneObject("good", game.Root).Add<Teller>();
        game.Frame(0.01);
        Assert.Contains("good tick", told);
        Assert.Single(errors);
    }

    [Fact]
    public void A_game_that_nobody_has_ended_makes_room_for_the_next_test()
    {
        // The constructor's game is still running here, since Dispose comes only after the test.
        // The newer one must become the current game all the same.
        using var next = new TestGame();
        Assert.Same(next.Game, Game.Current);
    }

    private sealed class Failing : Component
    {
        protected override void Tick() => throw new InvalidOperationException("broken");
    }
}
