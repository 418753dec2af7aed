/*
 * Folds and unfolds the left column of PanelMainMenu on a small screen built for the test, and
 * checks its height, scroll position and arrow while buttons come and go. LeftClicked switches
 * between folded and open, and the local Show changes the number of active tiles.
 */
namespace Duskhollow.Client.Tests.Home;

public sealed class ColumnTests : IDisposable
{
    private readonly TestBed bed = new();

    /// <summary>
    /// The test framework disposes the class after each test, so failures collected by the bed fail
    /// a test whose own checks passed.
    /// </summary>
    public void Dispose()
    {
        Assert.Empty(bed.Failures);
        bed.Dispose();
    }

    [Fact]
    public void A_folded_column_opens_to_all_its_buttons_grows_with_them_and_never_loses_its_arrow()
    {
        // The folded state is a saved setting, so it is set before the panel is built.
        DataManager.SetBool(SaveTag.extentLeft, false);
        var tiles = string.Concat(Enumerable.Range(0, 6).Select(static i => $"""<Box name="tile{i}" width="100" height="100" active="{(i < 2 ? "true" : "false")}" />"""));
        var screen = bed.Show($"""
            <Box inset="0" component="PanelMainMenu">
              <Scroll name="_tfLeftPanel" left="0" top="0" width="138">{tiles}</Scroll><Column name="_tfRightPanel" right="0" top="0" />
              <Button name="_leftBtn" x="0" top="0"><Box size="10" /></Button><Button name="_rightBtn" x="0" top="100" />
              <Button name="_extentBtn" x="0" top="200" /><Button name="_closeExtentBtn" x="0" top="300" /><Box name="_extentRect" x="0" top="400"><Box name="_extentCg" /></Box>
            </Box>
            """);
        var (panel, column) = (screen.Find<PanelMainMenu>()!, screen.Named("_tfLeftPanel")!.Box!);
        bed.Run(0.5);
        // Two tiles of 100 need 200, more than the 192 of the folded column.
        Assert.Equal(192, column.Height);
        Assert.True(bed.Game.Shows("_leftBtn"));

        // what has come meanwhile has its room
        Show(5);
        panel.LeftClicked();
        bed.Run(1);
        // Open, the column is as high as its active tiles: 5 * 100 here, 6 * 100 below without
        // another click.
        Assert.Equal(500, column.Height);
        Assert.True(DataManager.GetBool(SaveTag.extentLeft));
        Show(6);
        bed.Run(0.1);
        Assert.Equal(600, column.Height);

        // folded, it stands at its first button whatever the wheel does
        panel.LeftClicked();
        bed.Run(1);
        ((Scroll)column).ScrollPosition = 150;
        bed.Run(0.1);
        Assert.Equal(0, ((Scroll)column).ScrollPosition);
        panel.LeftClicked();
        bed.Run(1);

        // few are left while it is folded, then it needs no arrow any more
        panel.LeftClicked();
        bed.Run(1);
        Show(3);
        Assert.True(bed.Game.Shows("_leftBtn"));
        panel.LeftClicked();
        bed.Run(1);
        Assert.Equal(300, column.Height);
        Assert.False(bed.Game.Shows("_leftBtn"));

        void Show(int count)
        {
            // Show(3) leaves tiles 0 to 2 active; the panel measures only after all six are set.
            for (var i = 0; i < 6; i++)
                screen.Named($"tile{i}")!.SetActive(i < count);
            panel.UpdateContentSize();
        }
    }
}
