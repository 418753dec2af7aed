/*
 * Takes a templated Dropdown through its life in a TestGame: options are set, one is chosen by
 * code, the list is opened and tapped, and it is closed in three ways. Changed is recorded before
 * the first choice, so that a player's choice can be told from one made by code.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class DropdownTests
{
    [Fact]
    public void It_opens_a_list_to_choose_from()
    {
        using var game = new TestGame(ContentFolder.Find());
        Content.Current.Components.Add(typeof(Dropdown).Assembly);
        var drop = Content.Current.Templates.Make("DropDown", game.Game.Root)!.Get<Dropdown>()!;
        drop.Box.Width = 420;
        game.Pass(0.1);
        var told = new List<int>();
        drop.Changed += told.Add;
        drop.Options = [.. Enumerable.Range(1, 40).Select(static number => $"{number} pieces")];
        Assert.Equal("1 pieces", drop.Caption.Value);
        drop.Choose(30);
        game.Tap("openBtn");
        // the list begins at what is chosen
        var rows = drop.Object.FindAll<CellView>();
        Assert.Contains(rows, static row => row.DataIndex == 30 && row.Object.Get<Button>()!.Has("chosen"));
        var other = rows.Find(static row => row.DataIndex == 29)!.Box;
        game.Tap(other.ToScreen(new SKPoint(other.Frame.Width / 2, other.Frame.Height / 2)));
        // Indexes start at 0, so 29 is "30 pieces". The earlier Choose(30) isn't in the list,
        // because choosing by code is quiet.
        Assert.Equal([29], told);
        Assert.Equal(("30 pieces", false), (drop.Caption.Value, drop.IsOpen));
        foreach (var close in (Action[])[() => game.Tap(new SKPoint(1000, 1800)), () => game.Press(Key.Escape), () => game.Tap("openBtn")])
        {
            game.Tap("openBtn");
            Assert.True(drop.IsOpen);
            close();
            Assert.False(drop.IsOpen);
        }

        drop.Options = ["yes", "no"];
        drop.Open();
        game.Pass(0.1);
        // Two rows of 76 and 24 besides make 176, so the list shrinks to fit a few options.
        Assert.Equal(2 * 76 + 24, drop.Object.Named("listObj")!.Box!.Frame.Height);
        Assert.Empty(game.Failures);
    }
}
