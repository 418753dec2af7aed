/*
 * Puts widgets into a TestBed and moves its time on by frames to check writing, layout, animations
 * and presses. Make hangs a component on a new object under the root or a given parent. bed.Frame
 * gives a single step and bed.Run a span of time, so a state in the middle of an animation can be
 * looked at. Small helpers, Written and Watch, note what the code under test calls.
 */
using SkiaSharp;

namespace Duskhollow.Client.Tests.Core;

public sealed class WidgetTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    private T Make<T>(string name = "box", SceneObject? parent = null)
        where T : Component, new() => new SceneObject(name, parent ?? bed.Game.Root).Add<T>();

    [Fact]
    public void Texts_are_written_letter_by_letter_at_their_own_pace()
    {
        var text = Make<Text>();
        var writer = text.Object.Add(new TextWriter { timePerCharacter = 1 });
        var finished = 0;
        writer.AddText("abc", () => finished++);
        // The first letter comes with the first frame, and the next needs a full second, so
        // nothing has changed at 0.9 s. The rest is there but transparent, which keeps the line
        // from shifting as it is written.
        bed.Game.Frame(0.1);
        Assert.Equal("a<color=#00000000>bc</color>", text.Value);
        bed.Run(0.8);
        Assert.Equal("a<color=#00000000>bc</color>", text.Value);
        bed.Run(2.5);
        Assert.Equal(("abc<color=#00000000></color>", 1), (text.Value, finished));

        // An empty text has nothing to finish, so its callback isn't called.
        writer.AddText("", () => finished++);
        bed.Run(2);
        Assert.Equal(1, finished);
    }

    [Fact]
    public void A_long_frame_writes_everything_and_tells_it_once()
    {
        var shown = new List<string>();
        var finished = 0;
        var service = new Written(shown) { OnFinishRender = () => finished++ };
        service.AddText("abc");
        // Five seconds are enough for all three letters in one update. Each is still shown in
        // turn, and the second update must not tell the end again.
        service.OnUpdate(5);
        service.OnUpdate(5);
        Assert.Equal(["a", "ab", "abc"], shown);
        Assert.Equal(1, finished);
    }

    private sealed class Written(List<string> shown) : WriterService(isShowInvisibleCharacters: false)
    {
        public override void RenderText(string text) => shown.Add(text);
    }

    [Fact]
    public void A_writer_without_a_text_says_so_and_stays_silent()
    {
        // The missing Text is logged, not thrown, and the writer then has nothing to do.
        bed.Thing.Add<TextWriter>().AddText("abc", () => Assert.Fail("there is nothing to finish"));
        bed.Run(1);
        Assert.Equal([$"Error TextWriterTag: {bed.Thing} has no Text"], bed.Lines);
    }

    [Fact]
    public void Rectangles_are_fixed_and_stretched()
    {
        var outer = Make<Box>();
        outer.Size = new(400, 300);
        var box = Make<Box>("inner", outer.Object);
        box.Size = new(40, 30);
        Utilities.SetAnchorPreset(box, AnchorPresetType.TopRight);
        Assert.True(Utilities.IsAnchorPreset(box, AnchorPresetType.TopRight));
        Assert.False(Utilities.IsAnchorPreset(box, AnchorPresetType.Middle));
        Assert.Equal(new SKPoint(1, 1), box.Pivot);

        Utilities.FitToParent(box);
        Utilities.SetLeft(box, 10);
        Utilities.SetRight(box, 20);
        Utilities.SetTop(box, 30);
        Utilities.SetBottom(box, 40);
        // The parent is 400 by 300. Insets of 10 and 20 leave a width of 370, those of 30 and 40 a
        // height of 230.
        Assert.Equal(SKRect.Create(10, 30, 370, 230), (box.Size, box.Frame).Frame);
        var corner = Utilities.GetWorldCenter(outer);
        var middle = Utilities.GetWorldCenter(box);
        // The box has its middle at 195 and 145 from the top left, the parent at 200 and 150. The
        // height differs by plus 5 because world coordinates grow upwards.
        Assert.Equal((-5, 5), (middle.X - corner.X, middle.Y - corner.Y));
        Utilities.SetAnchorPreset(box, AnchorPresetType.StretchLeftVertical);
        Assert.Equal((default, default, default), (box.AnchorMin, box.AnchorMax, box.Pivot));
        // The pivot is where the origin lies in the rectangle: 50 of 100 across and 0 of 200 down.
        Assert.Equal(new SKPoint(0.5f, 0), Utilities.GetSpritePivot(new SKRect(-50, 0, 50, 200)));
        Utilities.FitToParent(null);
        Utilities.SetActive(null, true);
    }

    [Fact]
    public void The_glitter_of_an_offer_rests_while_the_offer_moves()
    {
        bed.StartGame();
        var offer = Content.Current.Templates.Make("HomeOffer", bed.Game.Root)!;
        var glitter = offer.Named("_goStarFx")!.Get<Effect>()!;
        glitter.Object.SetActive(true);
        bed.Run(0.1);
        Assert.True(glitter.IsPlaying);
        // The move takes half a second, so the first look falls into it and the second comes after
        // its end.
        offer.Box!.ShiftTo(new(0, 200), 0.5f);
        bed.Run(0.3);
        Assert.False(glitter.IsPlaying);
        bed.Run(0.3);
        Assert.True(glitter.IsPlaying);
    }

    [Fact]
    public void A_text_can_be_measured_without_showing_it()
    {
        var text = Make<Text>();
        text.Width = 300;
        text.Value = "short";
        var low = Utilities.CalculateLineHeight(text, "word", 300, 0);
        var high = Utilities.CalculateLineHeight(text, string.Join(' ', Enumerable.Repeat("word", 60)), 300, 0);
        Assert.True(high > 4 * low && low > 0);
        // The last argument is a least height, and measuring must leave the shown text as it was.
        Assert.Equal((500, "short"), (Utilities.CalculateLineHeight(text, "word", 300, 500), text.Value));
    }

    [Fact]
    public void A_pressed_button_ends_as_it_was()
    {
        var button = Make<Button>();
        Utilities.FxButtonPress(null, button);
        bed.Run(0.05);
        // Pressed again while still shrunk: the button has to return to full size, not to the size
        // it had at this moment.
        Utilities.FxButtonPress(null, button);
        bed.Run(0.05);
        Assert.True(button.Scale.X < 1);
        bed.Run(0.5);
        Assert.Equal(new SKPoint(1, 1), button.Scale);
    }

    [Fact]
    public void A_panel_that_is_shown_again_while_it_leaves_stays()
    {
        var panel = Make<Box>().Object;
        var told = new List<string>();
        Utilities.FadeOutPanel(panel, 0.2f, 0.1f, () => told.Add("gone"));
        bed.Run(0.15);
        Utilities.ActiveObjectScale(panel, () => told.Add("shown"));
        // Both have been told without another frame, the leaving first, so whoever waits for the
        // end of a fade isn't left waiting when it is cut short.
        Assert.Equal(["gone", "shown"], told);
        bed.Run(1);
        // Nothing of the fade may go on behind the new animation, or the panel would be hidden or
        // pale after a second.
        Assert.Equal((true, 1f, 1f), (panel.Active, panel.Box!.Alpha, panel.Box.Scale.X));
        Utilities.DeactivateObjectScale(panel);
        bed.Run(0.1);
        // The object is switched off when the shrinking is over, not at its start.
        Assert.True(panel.Active);
        bed.Run(0.2);
        Assert.False(panel.Active);
        Utilities.FadeInPanel(panel, 0.2f, () => told.Add("in"));
        bed.Run(0.3);
        Assert.Equal((true, 1f, "in"), (panel.Active, panel.Box.Alpha, told[^1]));
    }

    [Fact]
    public void A_press_beside_a_panel_is_told_from_one_inside()
    {
        var panel = Make<Box>();
        panel.Size = new(200, 200);
        var watch = panel.Object.Add<Watch>();
        bed.Game.Frame(0.1);
        bed.Tap(panel.ToScreen(new(100, 100)));
        // The panel is 200 wide, so this lies 10 beyond its edge.
        bed.Tap(panel.ToScreen(new(210, 100)));
        Assert.Equal(["inside", "outside"], watch.Heard);
    }

    private sealed class Watch : Component
    {
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Asked on each tick, since a press beside the panel is no event of the panel itself.
        /// </summary>
        protected override void Tick() => Utilities.CheckClickedOutSide(Box, () => Heard.Add("outside"), () => Heard.Add("inside"));
    }
}
