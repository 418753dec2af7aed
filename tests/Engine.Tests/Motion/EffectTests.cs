/*
 * Checks that effects described as JSON timelines of layers, keys, events and loops draw and
 * report what their text says. The small cases go through Show, which puts an effect called "it"
 * into a box of 400 x 400 on a screen of its own. The test then lets time pass and asks Middle
 * where the pixels of one colour lie. An unmoved sprite has its middle at (200, 200), so an
 * expected position is 200 plus the movement. Two tests load the game's own content folder
 * instead, to play its effects through and to measure what drawing allocates.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class EffectTests
{
    /// <summary>
    /// A plain square of 100 x 100 in pure red, so that Middle can look for exactly this colour and
    /// an offset in the JSON can be read straight from the result.
    /// </summary>
    private const string Red = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><path d="M0 0h100v100H0z" fill="#FF0000"/></svg>""";

    /// <summary>
    /// Receives the operation that an effect's event names. Roar has no caller in C#: the text
    /// "Roar" in the events leads to it, so renaming the method breaks the test.
    /// </summary>
    private sealed class Seat : Component
    {
        public List<string> Told { get; } = [];

        private void Roar() => Told.Add("roar");
    }

    /// <summary>The game's own effects: each can be read, plays to its end, calls out its events in their order, and shows something on the way.</summary>
    [Fact]
    public void Every_effect_of_the_game_plays_to_its_end()
    {
        using var play = new TestGame(ContentFolder.Find());
        // Without this an empty or wrong folder would pass, since the loop below would have
        // nothing to check.
        Assert.True(Content.Current.Effects.Keys.Count > 90);
        Assert.Empty(Content.Current.Mistakes.All);
        using var surface = SKSurface.Create(new SKImageInfo(108, 192));
        // The place of 1080 x 1920 fits the small surface at a tenth of its size, which keeps
        // drawing every effect cheap.
        surface.Canvas.Scale(0.1f);
        var place = new SceneObject("place", play.Game.Root).Add<Box>();
        place.Size = new SKSize(1080, 1920);
        var figure = new SceneObject("figure", place.Object).Add<Image>();
        figure.Sprite = "tombstone_001";
        foreach (var key in Content.Current.Effects.Keys)
        {
            var timeline = Content.Current.Effects.Find(key)!;
            var happened = new List<string>();
            var completed = 0;
            // The object's name selects the effect. It starts inactive so that the figure and both
            // handlers are in place before activation starts the timeline; otherwise an early
            // event could be missed.
            var thing = new SceneObject(key, place.Object, active: false);
            var effect = thing.Add<Effect>();
            effect.Figure = figure;
            effect.Happened += happened.Add;
            effect.Completed += _ => completed++;
            thing.SetActive(true);
            var shown = false;
            // The 0.3 seconds on top carry the clock beyond the last moment in spite of steps of
            // 0.1. A loop may end later than the length, so the later of the two counts.
            var end = timeline.Endless ? 12 : Math.Max(timeline.Length, timeline.Loop?.To ?? 0) + 0.3f;
            for (var time = 0f; time < end; time += 0.1f)
            {
                play.Game.Frame(0.1);
                // One visible frame is enough, but the frames must go on so that the later events
                // and the end are reached.
                if (shown)
                    continue;
                // its art is drawn beside the game
                do
                {
                    // Drawing can ask for art that isn't ready yet. Finish tells whether there was
                    // some to complete, and then the picture is drawn again from a cleared
                    // surface.
                    surface.Canvas.Clear(SKColors.Transparent);
                    effect.DrawContent(surface.Canvas);
                }
                while (Content.Current.Art.Finish());
                using var picture = surface.PeekPixels();
                // The surface was cleared to transparent, which is zero in all bytes, so any other
                // byte means that something was drawn.
                shown = picture.GetPixelSpan().ContainsAnyExcept((byte)0);
            }

            // some only move what stands in the element
            Assert.True(shown || timeline.Layers.All(static layer => layer.Fills == "@text"), $"{key} shows nothing");
            // what happens in a loop happens again
            Assert.Equal(timeline.Events.Select(static one => one.Name), happened.Take(timeline.Events.Length));
            // Without a loop the effect completes once and stops; with one it never completes and
            // is still playing when the time is up.
            Assert.Equal(timeline.Loop is null ? (1, false) : (0, true), (completed, effect.IsPlaying));
            thing.DestroyNow();
            // Destroying the effect has to release the figure, which the next effect in the loop
            // borrows again.
            Assert.Null(figure.LentTo);
        }

        Assert.Empty(play.Failures);
    }

    /// <summary>
    /// The cases start from (200, 200). A linear key is halfway at 0.5, giving 250. With "inQuad"
    /// 0.3 of 0.6 seconds have passed, so y moves by 80 x 0.25 = 20 and cancels the -20. The turn
    /// swings the square round its lower left corner, from upper right to lower right. With
    /// "repeat" 0.9 is 0.1 into the third round, 10 units on. Of the three copies only the second
    /// shows at 0.7: the first ended at 0.4, the third begins at 1. The used piece adds its own 100
    /// to the layer's 30.
    /// </summary>
    [Theory]
    [InlineData("""{ "sprite": "red", "keys": { "x": [[0, 0], [1, 100, "linear"]] } }""", 0.5, 250, 200)]
    [InlineData("""{ "sprite": "red", "at": [50, -20], "start": 0.2, "scale": 2, "keys": { "y": [[0, 0], [0.6, 80, "inQuad"]] } }""", 0.5, 250, 200)]
    [InlineData("""{ "sprite": "red", "pivot": [0, 1], "rotation": 90 }""", 0.1, 250, 250)]
    [InlineData("""{ "sprite": "red", "repeat": 0.4, "keys": { "x": [[0, 0], [0.4, 40, "linear"]] } }""", 0.9, 210, 200)]
    [InlineData("""{ "sprite": "red", "count": 3, "each": { "start": 0.5, "x": 200 }, "end": 0.4 }""", 0.7, 400, 200)]
    [InlineData("""{ "use": "piece", "at": [30, 0], "start": 0.3 }""", 0.5, 230, 300)]
    public void A_layer_stands_where_its_words_say(string layer, double time, float x, float y)
    {
        using var screen = Show($$"""{ "it": { "length": 2, "layers": [{{layer}}] }, "piece": { "length": 1, "layers": [{ "sprite": "red", "at": [0, 100] }] } }""");
        screen.Play.Pass(time);
        Assert.Equal((x, y), Middle(screen, SKColors.Red));
    }

    [Fact]
    public void It_begins_anew_when_it_appears_goes_round_in_its_loop_and_calls_operations()
    {
        using var screen = Show("""{ "it": { "length": 0.5, "loop": [1, 2], "layers": [{ "sprite": "red", "keys": { "x": [[0, 0], [2, 200, "linear"]] } }], "events": [[0.25, "Roar"], [1.25, "Roar"]] } }""");
        var seat = screen.Root.Add<Seat>();
        var effect = screen.Get<Effect>("it");
        // The loop from 1 to 2 turns 2.5 into 1.5, which puts x at 150. The event at 0.25 lies
        // before the loop and comes once; the one at 1.25 comes again at 2.25.
        screen.Play.Pass(2.5);
        Assert.Equal((350, 200), Middle(screen, SKColors.Red));
        // once before the loop, and in each of two rounds
        Assert.Equal(["roar", "roar", "roar"], seat.Told);
        seat.Told.Clear();
        effect.Object.SetActive(false);
        effect.Object.SetActive(true);
        // Half a second after it reappears x is 50 and only the event at 0.25 has come, so neither
        // the old time nor the old round was kept.
        screen.Play.Pass(0.5);
        Assert.Equal((250, 200), Middle(screen, SKColors.Red));
        Assert.Equal(["roar"], seat.Told);
        effect.Stop();
        Assert.Null(Middle(screen, SKColors.Red));
    }

    /// <summary>Dust that has settled must not hang in the air because the frame in which it did so was a long one.</summary>
    [Fact]
    public void It_is_drawn_once_more_when_it_comes_to_rest()
    {
        // A loop from 1 to 1 has no length: the effect stays at its last position without
        // completing.
        using var screen = Show("""{ "it": { "length": 1, "loop": [1, 1], "layers": [{ "sprite": "red", "keys": { "x": [[0, 0], [1, 100, "linear"]] } }] } }""");
        // The first frame of 0.1 leads past the end at 1, so it must still ask for drawing to show
        // the final position. The second changes nothing and must not.
        screen.Get<Effect>("it").Time = 0.95f;
        Assert.Equal((true, false), (Draws(), Draws()));

        // The flag is cleared first, so that the answer tells of this one frame alone.
        bool Draws()
        {
            screen.Play.Game.NeedsDrawing = false;
            screen.Play.Game.Frame(0.1);
            return screen.Play.Game.NeedsDrawing;
        }
    }

    [Fact]
    public void Parts_and_states_play_by_name_and_tell_when_they_are_over()
    {
        using var screen = Show("""
            {
              "it": { "length": 0.5, "loop": [0.5, 1], "layers": [{ "sprite": "red", "keys": { "x": [[0, 0], [1, 100, "linear"]] } }] },
              "it/Open": { "length": 0.4, "layers": [{ "sprite": "red", "at": [0, 50] }] },
              "it/Shut": { "length": 0.4, "layers": [{ "sprite": "red", "at": [0, -50] }] }
            }
            """);
        var effect = screen.Get<Effect>("it");
        var told = new List<string>();
        effect.Started += part => told.Add($"start of {part}");
        effect.Completed += part => told.Add($"end of {part}");
        // A name that is neither a part nor a state is refused, and no start is reported for it.
        Assert.False(effect.Play("dance"));
        effect.Play("start");
        screen.Play.Pass(1);
        // it stays as it was at the end of its opening
        Assert.Equal((250, 200), Middle(screen, SKColors.Red));
        effect.Play("loop", again: true);
        // The loop lasts 0.5 seconds, so 1.25 is 0.25 into its third round: time 0.75 and x at 75.
        screen.Play.Pass(1.25);
        Assert.Equal((275, 200), Middle(screen, SKColors.Red));
        effect.Play("start");
        // Jumping gives the same position as playing to the end, and it reports the completion
        // too.
        effect.JumpToEnd();
        Assert.Equal((250, 200), Middle(screen, SKColors.Red));
        effect.Trigger("Open");
        Assert.True(effect.Outer!.Has("Open"));
        // A new state replaces the one that is still playing. Open therefore never reports an end,
        // and only the sprite of Shut, 50 above the middle, is seen.
        effect.Trigger("Shut");
        screen.Play.Pass(0.1);
        Assert.Equal((false, (200, 150)), (effect.Outer.Has("Open"), Middle(screen, SKColors.Red)));
        screen.Play.Pass(0.4);
        // the next time it appears as it is
        effect.Object.SetActive(false);
        effect.Object.SetActive(true);
        Assert.Equal((200, 200), Middle(screen, SKColors.Red));
        // Since nothing was named for the last start, no part follows "start of". The loop was
        // replaced before it could end, so it has a start only.
        Assert.Equal(["start of start", "end of start", "start of loop", "start of start", "end of start", "start of Open", "start of Shut", "end of Shut", "start of "], told);
    }

    [Fact]
    public void A_throw_ends_where_its_finish_begins()
    {
        // The finish begins at 0.2 + 0.4 = 0.6, just where the event and the second layer begin,
        // and lasts the remaining 0.9 seconds.
        using var screen = Show("""
            {
              "it": {
                "length": 1.5, "sound": "splash", "throw": { "delay": 0.2, "fly": 0.4 }, "events": [[0.6, "PlaySound1"]],
                "layers": [{ "sprite": "red", "at": [-50, 0] }, { "sprite": "red", "at": [50, 0], "start": 0.6, "on": "finish" }]
              }
            }
            """, """<Effect name="end" effect="it" part="finish" inset="0" active="false" />""");
        var (thing, end) = (screen.Get<Effect>("it"), screen.Get<Effect>("end"));
        var heard = new List<string>();
        screen.Play.Game.EffectSounds += heard.Add;
        thing.Play("flight");
        // One second is longer than the flight of 0.6, yet the flight holds its end: the left
        // sprite alone is seen, and the sound that lies on the border isn't played.
        screen.Play.Pass(1);
        Assert.Equal((150, 200), Middle(screen, SKColors.Red));
        thing.Object.SetActive(false);
        end.Object.SetActive(true);
        // Activation alone makes no sound; the event comes with the first frame of the finish.
        Assert.Empty(heard);
        screen.Play.Pass(0.1);
        // If the left sprite showed here as well, the middle of both would be at 200.
        Assert.Equal((250, 200), Middle(screen, SKColors.Red));
        Assert.Equal(["splash"], heard);
        // Together with the 0.1 before this makes 1.2 seconds, more than the 0.9 of the finish.
        screen.Play.Pass(1.1);
        Assert.False(end.IsPlaying);
    }

    [Fact]
    public void What_falls_is_there_from_the_start_and_never_ends()
    {
        using var screen = Show("""
            { "it": { "length": 0, "endless": true, "begin": 8, "layers": [{ "sprite": "red", "particles": { "count": 1, "life": [10, 10], "speed": [20, 20], "angle": [0, 0], "repeat": 10 } }] } }
            """);
        // Even without any time passing the particle is 8 seconds old and has gone 8 x 20 = 160
        // units to the right.
        screen.Play.Game.Frame(0);
        Assert.Equal((360, 200), Middle(screen, SKColors.Red));
        // At 11 seconds the particle, which repeats every 10, is 1 second into its second life and
        // 20 units from its origin.
        screen.Play.Pass(3);
        Assert.Equal((220, 200), Middle(screen, SKColors.Red));
        // An endless effect must not keep the game from counting as at rest, or whoever waits for
        // rest would wait forever.
        Assert.True(screen.Play.Game.AtRest);
    }

    [Fact]
    public void A_fountain_begins_again_and_again_for_its_time()
    {
        using var screen = Show("""{ "it": { "length": 1, "layers": [{ "sprite": "red", "keys": { "y": [[0, 0], [1, 100, "linear"]] } }] } }""");
        var effect = screen.Get<Effect>("it");
        var ends = 0;
        effect.Completed += _ => ends++;
        (effect.Duration, effect.Rate) = (1, 2);
        effect.Play();
        screen.Play.Pass(0.9);
        // one is there since 0.9 seconds, one since 0.4: together they are 150 high
        Assert.Equal((200, 265), Middle(screen, SKColors.Red));
        // At 1.9 seconds those begun at 0 and 0.5 are over. The one begun at 1 is 0.9 old and
        // stands alone at 200 + 90, so nothing has completed yet.
        screen.Play.Pass(1);
        Assert.Equal(((200, 290), 0), (Middle(screen, SKColors.Red), ends));
        // At 2.3 seconds the last one has ended too. Completed comes once for the whole fountain,
        // not once for each beginning.
        screen.Play.Pass(0.4);
        Assert.Equal((false, 1), (effect.IsPlaying, ends));
    }

    [Fact]
    public void Nothing_moves_by_itself_where_it_is_out_of_focus()
    {
        // The blur on the outer box must hold back three kinds of movement inside it: following
        // the scroll, the idle motion and the effect.
        using var screen = new SmallScreen(
            """<Box blur="5" inset="0"><Image name="layer" follow="7" idle="sway" size="10" /><Effect name="it" inset="0" /></Box>""",
            styles: """<Motion name="sway" time="1" x="0 100" loop="back" />""",
            files: [("effects.json", """{ "it": { "length": 9, "layers": [{ "sprite": "red" }] } }"""), ("art/fx/red.svg", Red)]);
        var before = screen.Get<Box>("layer").ToScreen(default);
        screen.Play.Game.Parallax.Scrolled = 400;
        screen.Play.Pass(0.5);
        Assert.Equal((before, false), (screen.Get<Box>("layer").ToScreen(default), screen.Get<Effect>("it").IsPlaying));
    }

    [Fact]
    public void It_moves_a_figure_of_the_screen_and_gives_it_back()
    {
        // The foot of the effect and that of the figure both lie at (200, 400). Twice as large,
        // the figure spans 100 to 300 across, and moved by 120 it spans 220 to 420. The box cuts
        // this to 220 to 250, whose middle is 235.
        using var screen = Show("""
            { "it": { "length": 0.5, "size": [400, 400], "foot": [200, 400], "layers": [{ "sprite": "@figure", "keys": { "x": [[0, 120]], "scale": [[0, 2]] } }] } }
            """, """<Box left="150" top="300" size="100" clip="true"><Image name="figure" fill="#00FF00" inset="0" /></Box>""");
        var effect = screen.Get<Effect>("it");
        Assert.Equal((200, 350), Middle(screen, new SKColor(0, 255, 0)));
        effect.Figure = screen.Get<Box>("figure");
        effect.Play();
        screen.Play.Pass(0.2);
        // twice as large round its foot, and still cut off by the box around it
        Assert.Equal((235, 350), Middle(screen, new SKColor(0, 255, 0)));
        // it doesn't fade with the rest
        screen.Play.Pass(0.4);
        Assert.Equal((235, 350), Middle(screen, new SKColor(0, 255, 0)));
        screen.Play.Pass(1);
        Assert.Equal((200, 350), Middle(screen, new SKColor(0, 255, 0)));

        // nor when the effect is taken away
        effect.Play();
        screen.Play.Pass(0.2);
        // Halfway through this fade the figure must already stand in its own place in its full
        // colour.
        effect.FadeTo(0, 0.2f);
        screen.Play.Pass(0.1);
        Assert.Equal((200, 350), Middle(screen, new SKColor(0, 255, 0)));
    }

    /// <summary>A seat grows in height alone: what lies beside its figure would hang over the next one.</summary>
    [Theory]
    [InlineData(100, 50)]
    [InlineData(300, 71)]
    public void In_a_narrow_place_it_grows_no_further_than_its_figure(int height, int aside)
    {
        using var screen = new SmallScreen(
            $"""<Effect name="it" width="100" height="{height}" />""",
            files: [("effects.json", """{ "it": { "length": 9, "size": [100, 100], "foot": [50, 100], "places": { "foot": [50, 100], "aside": [100, 100] }, "layers": [{ "sprite": "red" }] } }"""), ("art/fx/red.svg", Red)]);
        var effect = screen.Get<Effect>("it");
        Assert.Equal(aside, effect.PlaceOf("aside")!.Value.X - effect.PlaceOf("foot")!.Value.X, 1f);
    }

    [Fact]
    public void Playing_needs_no_memory()
    {
        using var play = new TestGame(ContentFolder.Find());
        var effect = new SceneObject("KillerGangWin", play.Game.Root).Add<Effect>();
        play.Game.Frame(0);
        using var surface = SKSurface.Create(new SKImageInfo(54, 60));
        surface.Canvas.Scale(0.05f);
        long before = 0;
        // The time runs from 1.5 to 4.4 in rounds of 30 pictures. Each round draws the same
        // moments, so what the third one allocates isn't the first use of anything.
        for (var i = 0; i < 90; i++)
        {
            // all that is kept was made in the first two rounds
            if (i == 60)
                before = GC.GetAllocatedBytesForCurrentThread();
            effect.Time = 1.5f + i % 30 * 0.1f;
            effect.DrawContent(surface.Canvas);
        }

        // The counter covers this thread alone, so work on other threads neither spoils nor shows
        // in the result.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Mistakes_are_told_with_effect_and_line()
    {
        using var screen = Show("""
            {
              "it": { "length": 1, "layers": [{ "sprite": "red" }] },
              "lost": { "length": 1, "layers": [{ "sprite": "blue" }, { "use": "nothing" }] },
              "odd": { "length": 1, "layers": [{ "sprite": "red", "colour": "#FF0000" }] }
            }
            """, mistakes: true);
        // The lines count from the opening brace. The unknown word "colour" comes first although
        // it stands below: the missing sprite and the missing piece of "lost" are reported after
        // it, one mistake each.
        Assert.Equal([(4, "odd"), (3, "lost"), (3, "lost")], Content.Current.Mistakes.All.Select(static mistake => (mistake.Line, mistake.Reason.Split(':')[0])));
    }

    // the effect fills a place of 400 x 400 at the upper left
    private static SmallScreen Show(string effects, string more = "", bool mistakes = false) =>
        new($"""<Box left="0" top="0" size="400"><Effect name="it" inset="0" />{more}</Box>""", mayFail: mistakes, files: [("effects.json", effects), ("art/fx/red.svg", Red)]);

    // the middle of everything of one colour, in units
    private static (float X, float Y)? Middle(SmallScreen screen, SKColor color)
    {
        // At a width of 1080 one pixel is one unit, so pixel positions can be compared with the
        // numbers in the JSON.
        using var picture = screen.Play.Picture(1080);
        using var pixels = SKBitmap.FromImage(picture);
        var found = SKRectI.Empty;
        // Only the upper left 600 x 600 pixels are searched; anything beyond them would go
        // unnoticed.
        for (var y = 0; y < 600; y++)
            for (var x = 0; x < 600; x++)
                if (pixels.GetPixel(x, y) == color)
                    found = found.IsEmpty ? SKRectI.Create(x, y, 1, 1) : SKRectI.Union(found, SKRectI.Create(x, y, 1, 1));
        // Right and bottom lie one past the last pixel, so a square from 150 to 250 gives exactly
        // 200. Several shapes give the middle of the rectangle around them, and null means that
        // the colour is nowhere.
        return found.IsEmpty ? null : ((found.Left + found.Right) / 2f, (found.Top + found.Bottom) / 2f);
    }
}
