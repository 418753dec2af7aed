/*
 * Tests the on-screen log. The console is made from its template, the tests write to EngineLog,
 * and after a short run the lines are read back from the cells of the list, newest first. The bed
 * must run between writing or clicking and reading, because the list isn't updated at once.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class ScreenConsoleTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly SceneObject console;
    private readonly List list;

    public ScreenConsoleTests()
    {
        console = Content.Current.Templates.Make("ScreenConsole", bed.Game.Root)!;
        list = console.Find<List>()!;
    }

    public void Dispose()
    {
        Assert.Empty(bed.Failures);
        bed.Dispose();
    }

    private string[] Shown() => [.. Enumerable.Range(0, list.Count).Select(i => list.CellOf(i)!.Object.Get<Text>()!.Value)];

    [Fact]
    public void The_newest_lines_of_the_log_stand_on_top_and_repeated_ones_can_be_left_out()
    {
        Parallel.Invoke(static () => EngineLog.Info("first"));
        EngineLog.Warning("again");
        EngineLog.Warning("again");
        // A long line is cut to 1000 characters, so 2000 come back as half.
        EngineLog.Error(new string('x', 2000));
        bed.Run(0.1);
        Assert.Equal([new string('x', 1000), "again", "again", "first"], Shown());
        // The toggle also works on lines already shown: of the two "again" one remains, and four
        // rows become three.
        console.Find<Toggle>()!.Click();
        bed.Run(0.1);
        Assert.Equal([new string('x', 1000), "again", "first"], Shown());
        console.Named("btnClear")!.Get<Button>()!.Click();
        bed.Run(0.1);
        Assert.Equal(0, list.Count);
    }

    [Fact]
    public void Only_the_last_hundred_lines_are_kept()
    {
        for (var i = 0; i < 130; i++)
            EngineLog.Info($"{i}");
        bed.Run(0.1);
        Assert.Equal(100, list.Count);
        Assert.Equal("129", list.CellOf(0)!.Object.Get<Text>()!.Value);
    }

    [Fact]
    public void A_key_and_a_button_hide_it()
    {
        var window = console.Named("window")!;
        bed.Press(Key.Backquote);
        Assert.False(window.Active);
        // The button must lie outside the window, since it has to be clickable while the window is
        // hidden.
        console.Named("btnToggle")!.Get<Button>()!.Click();
        Assert.True(window.Active);
    }
}
