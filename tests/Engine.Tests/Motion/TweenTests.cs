/*
 * Checks tweens, sequences and eases on a single box in a game without content. The constructor
 * makes both anew for each test, and errors collects what the game reports. Time passes only
 * through game.Frame, so the tests can stop at exact moments, often in steps of 0.25 seconds, and
 * compare the box and the callbacks.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    private readonly List<Exception> errors = [];
    private readonly Game game;
    private readonly Box box;

    public TweenTests()
    {
        game = new Game(errors.Add);
        box = new SceneObject("box", game.Root).Add<Box>();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void It_starts_from_where_things_stand_when_its_delay_is_over_and_calls_back_once()
    {
        var ends = 0;
        box.FadeTo(0, 1).After(0.5f).Ease(Ease.Linear).Then(() => ends++);
        // Set after the tween was made but before its delay is over, so the fade must run from
        // 0.5. Half a second into it that leaves 0.25.
        box.Alpha = 0.5f;
        game.Frame(0.25);
        Assert.Equal(0.5f, box.Alpha);
        game.Frame(0.25);
        game.Frame(0.25);
        game.Frame(0.25);
        Assert.Equal(0.25f, box.Alpha, 3);
        // These frames go well beyond the end, to show that the callback doesn't come again.
        for (var i = 0; i < 5; i++)
            game.Frame(0.25);
        Assert.Equal((0f, 1), (box.Alpha, ends));
    }

    [Fact]
    public void It_runs_on_while_its_object_is_hidden_and_ends_with_it()
    {
        var tween = box.ScaleTo(2, 0.5f);
        box.Object.SetActive(false);
        game.Frame(0.25);
        game.Frame(0.25);
        Assert.Equal(new SKPoint(2, 2), box.Scale);
        Assert.False(tween.Running);
        // The callback would leave an error behind, so the empty list proves that destroying the
        // object ends the tween without calling it.
        var lost = box.TurnTo(90, 1).Then(() => errors.Add(new InvalidOperationException()));
        box.Object.DestroyNow();
        game.Frame(0.25);
        Assert.False(lost.Running);
        Assert.Empty(errors);
    }

    [Fact]
    public void The_last_one_started_wins_and_loops_run_back_and_forth()
    {
        box.TurnTo(100, 1).Ease(Ease.Linear);
        box.TurnTo(-100, 1).Ease(Ease.Linear);
        game.Frame(0.25);
        Assert.True(box.Turn < 0);
        // Each direction counts as one of the 2 loops, 0.4 seconds in all. At 0.3 it is halfway
        // back, and at 0.5 it is over and rests at 0.
        Tweens.Value(box, 0, 1, 0.2f, value => box.Alpha = value).Ease(Ease.Linear).Loop(2, andBack: true);
        game.Frame(0.1);
        game.Frame(0.2);
        Assert.Equal(0.5f, box.Alpha, 3);
        game.Frame(0.2);
        Assert.Equal(0, box.Alpha);
    }

    [Fact]
    public void What_began_earlier_and_takes_longer_gives_way_but_still_calls_back()
    {
        var ends = 0;
        box.FadeTo(0, 1).Then(() => ends++);
        var idle = new Sequence(box).Append(box.ScaleTo(2, 1)).Append(box.ScaleTo(1, 1)).Loop();
        game.Frame(0.25);
        // A duration of 0 takes effect with the next frame. The older fade goes on without
        // touching alpha, and its callback still comes when its second is over.
        box.FadeTo(1, 0);
        box.ScaleTo(5, 0.25f);
        game.Frame(0.25);
        Assert.Equal((1f, 5f), (box.Alpha, box.Scale.X));
        for (var i = 0; i < 4; i++)
            game.Frame(0.25);
        Assert.Equal((1f, 1), (box.Alpha, ends));
        // The short tween is long over. The sequence has gone on to its second part, which has the
        // scale again.
        Assert.InRange(box.Scale.X, 1, 2);
        Assert.True(idle.Running);
    }

    [Fact]
    public void A_sequence_plays_its_parts_in_their_order()
    {
        var told = new List<string>();
        // Join starts together with the part before it, and the wait counts from the end of the
        // longer one: 0.2 + 0.2 = 0.4. The last frame leads to 0.5, so both the call and the end
        // come in it.
        new Sequence(box)
            .Append(box.FadeTo(0.5f, 0.2f).Then(() => told.Add("fade")))
            .Join(box.ScaleTo(3, 0.1f).Then(() => told.Add("scale")))
            .Wait(0.2f)
            .Call(() => told.Add("call"))
            .Then(() => told.Add("end"));
        game.Frame(0.15);
        Assert.Equal(["scale"], told);
        game.Frame(0.15);
        Assert.Equal(["scale", "fade"], told);
        game.Frame(0.2);
        Assert.Equal(["scale", "fade", "call", "end"], told);
    }

    [Fact]
    public void A_sequence_repeats_its_parts_and_leaves_none_of_them_out()
    {
        var beats = 0;
        var pulse = new Sequence(box);
        pulse.Append(box.ScaleTo(2, 0.5f).Ease(Ease.Linear)).Append(box.ScaleTo(1, 0.5f).Ease(Ease.Linear).Then(() => beats++)).Loop(3);
        game.Frame(0.25);
        Assert.Equal(1.5f, box.Scale.X, 3);
        for (var i = 0; i < 4; i++)
            game.Frame(0.25);
        // the frame before ended just at the seam
        Assert.Equal((1.5f, 1), (box.Scale.X, beats));
        // This leads to 3.25 seconds. Loop(3) means three rounds of one second in all, not three
        // more after the first.
        for (var i = 0; i < 8; i++)
            game.Frame(0.25);
        Assert.Equal((1f, 3, false), (box.Scale.X, beats, pulse.Running));
    }

    [Fact]
    public void A_routine_can_wait_for_a_tween_that_is_stopped()
    {
        var over = false;
        box.Start(async routine =>
        {
            await routine.For(box.FadeTo(0, 5));
            over = true;
        });
        game.Frame(0.25);
        Assert.False(over);
        // Stopping leaves alpha where it is, yet it must release the waiting routine, which goes
        // on in the next frame.
        box.StopTweens();
        game.Frame(0.25);
        Assert.True(over);
        Assert.True(box.Alpha > 0);
    }

    [Theory]
    [InlineData(Ease.Linear, 0.5, 0.5)]
    [InlineData(Ease.InCubic, 0.5, 0.125)]
    [InlineData(Ease.OutCubic, 0.5, 0.875)]
    [InlineData(Ease.InOutQuad, 0.25, 0.125)]
    [InlineData(Ease.OutBack, 0.5, 1.0877)]
    [InlineData(Ease.OutElastic, 0.5, 1.0156)]
    public void Eases_follow_their_curves(Ease ease, float time, float value)
    {
        // Back and elastic eases go beyond 1 on their way, so a value above 1 is right here.
        Assert.Equal(value, ease.At(time), 3);
        // The start must be exactly 0, while the end may be off by a rounding error.
        Assert.Equal((0f, 1f), (ease.At(0), MathF.Round(ease.At(1), 4)));
    }
}
