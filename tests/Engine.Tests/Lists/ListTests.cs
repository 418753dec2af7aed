/*
 * Tests a List that makes cells only for rows in or near the view, whether an Owner answers its
 * questions or Show hands it items and a way to fill a row. The tests open a SmallScreen on a
 * template, scroll, jump or change the data, and compare which rows stand where. Seen collects
 * those places for the lists that Owner fills. The screen is 1080 wide and 1920 high, and the
 * expected numbers follow from that, the sizes of the rows, the gaps and the padding.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class ListTests
{
    /// <summary>
    /// The padding is 20 above and below and nothing at the sides, so the first row begins at 20.
    /// "small" and "large" are the patterns that Owner chooses from, and what stands in Empty shows
    /// only while the list has no rows.
    /// </summary>
    private const string Template = """
        <List name="list" inset="0" gap="10" padding="20 0" component="Owner">
          <Box name="small" component="Row"><Text name="title" /></Box>
          <Box name="large" component="Row" fill="#202020"><Text name="title" /></Box>
          <Empty><Text name="nobody" text="Nobody" /></Empty>
        </List>
        """;

    public sealed class Row : CellView
    {
        [FromTemplate] public Text title = null!;

        public int Deactivated { get; private set; }

        /// <summary>
        /// Lets a test tell a row that was left alone from one that was taken away and shown again.
        /// </summary>
        protected override void OnDeactivated() => Deactivated++;
    }

    /// <summary>Every third row is large; sizes may be changed.</summary>
    public sealed class Owner : Component, IListOwner
    {
        [FromTemplate] private Pattern<Row> small = null!;
        [FromTemplate] private Pattern<Row> large = null!;

        public List List => Object.Get<List>()!;

        public int Count { get; set; } = 10000;

        /// <summary>
        /// Only the length comes from here. Which pattern a row gets is decided by its number in
        /// GetCellView, so a test may change the one without the other.
        /// </summary>
        public Func<int, float> Size { get; set; } = static i => i % 3 == 0 ? 200 : 90;

        /// <summary>
        /// Called while the list is still waiting for the cell, so a test can change or reload the
        /// list in the middle of its work.
        /// </summary>
        public Action<int>? Filled { get; set; }

        public int Made { get; private set; }

        /// <summary>
        /// From here on the list puts its questions about count, size and cells to this component.
        /// </summary>
        protected override void OnCreate() => List.Owner = this;

        public int GetNumberOfCells(List list) => Count;

        public float GetCellViewSize(List list, int dataIndex) => Size(dataIndex);

        public Component? GetCellView(List list, int dataIndex, int cellIndex)
        {
            // Counts how often the list asks for a cell, which isn't the number of rows in the
            // tree.
            Made++;
            var row = list.GetCellView(dataIndex % 3 == 0 ? large : small);
            row.title.Value = $"row {dataIndex}";
            Filled?.Invoke(dataIndex);
            return row;
        }
    }

    /// <summary>The rows that can be seen: number and place on the screen, from above.</summary>
    private static List<(int Number, float Top)> Seen(SmallScreen screen)
    {
        // Rows above or below the screen and rows without height are left out. The title must
        // agree with DataIndex, so this is only for lists filled by Owner. The check of the order
        // sorts by top alone; OrderBy keeps equals as they were, so rows side by side pass it as
        // well.
        var seen = new List<(int, float)>();
        foreach (var row in screen.Root.FindAll<Row>())
        {
            var top = row.Box.ToScreen(default).Y;
            if (top >= 1920 || top + row.Box.Frame.Height <= 0 || row.Box.Frame.Height == 0)
                continue;
            Assert.Equal($"row {row.DataIndex}", row.title.Value);
            seen.Add((row.DataIndex, top));
        }

        // the tree has them in their order, too
        Assert.Equal(seen.OrderBy(static row => row.Item2), seen);
        return seen;
    }

    [Fact]
    public void Ten_thousand_mixed_rows_cost_what_can_be_seen()
    {
        using var screen = new SmallScreen(Template);
        var owner = screen.Root.Find<Owner>()!;
        var list = owner.List;
        // three rows and their gaps are 410 long
        foreach (var (position, first, last) in ((float, int, int)[])[(0, 0, 13), (4100, 29, 43), (9000000, 9986, 9999), (1000, 6, 21)])
        {
            // 9000000 is far beyond the end. The rows take 3333 * 410 + 200 and the padding 40,
            // together 1366770, so the list stops at 1364850, a screen's height before that. This
            // is why the places below are reckoned from list.ScrollPosition and not from position.
            list.ScrollPosition = position;
            screen.Play.Game.Frame(0.01);
            var seen = Seen(screen);
            // At 4100, row 29 runs from 4020 to 4110, so its last 10 units are still in sight. Row
            // 43 begins at 5970, which is 1870 on the screen, and row 44 would begin below the
            // edge.
            Assert.Equal(Enumerable.Range(first, last - first + 1), seen.Select(static row => row.Number));
            Assert.Equal((first, last), (list.FirstVisible, list.LastVisible));
            foreach (var (number, top) in seen)
                Assert.Equal(20 + number / 3 * 410 + (number % 3 == 0 ? 0 : 110 + number % 3 * 100) - list.ScrollPosition, top, 0.6f);
        }

        // Inactive rows count too, so cells that are merely put away can't hide a growing number.
        // The four views show 14, 15, 14 and 16 rows, 59 in all, which leaves the list some room
        // to make more than is seen.
        Assert.True(screen.Root.FindAll<Row>(inactive: true).Count < 70);
        Assert.True(owner.Made < 150);
    }

    [Fact]
    public void Scrolling_over_known_rows_makes_and_changes_nothing()
    {
        using var screen = new SmallScreen(Template);
        var owner = screen.Root.Find<Owner>()!;
        var list = owner.List;
        var game = screen.Play.Game;
        // The first swing meets all the rows and may allocate. The second goes the same way, and
        // only that one is measured.
        Swing();
        var made = owner.Made;
        var before = GC.GetAllocatedBytesForCurrentThread();
        Swing();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(made, owner.Made);

        void Swing()
        {
            for (var i = 0; i < 200; i++)
            {
                // One swing takes 100 steps, so this goes twice between 600 and 1400, and rows
                // leave the view and come back.
                list.ScrollPosition = 1000 + 400 * MathF.Sin(i * MathF.PI / 50);
                game.Frame(0.01);
            }
        }
    }

    /// <summary>Where a row comes to stand, by the place in the view and in the row.</summary>
    [Theory]
    [InlineData(300, 0, 0, 20)]
    [InlineData(300, 0.5f, 0.5f, 860)]
    [InlineData(300, 1, 1, 1700)]
    [InlineData(0, 0.5f, 0.5f, 20)]
    [InlineData(9999, 0, 0, 1700)]
    public void A_jump_brings_a_row_to_its_place(int row, float inView, float inRow, float top)
    {
        using var screen = new SmallScreen(Template);
        var list = screen.Root.Find<Owner>()!.List;
        var arrived = 0;
        list.JumpToDataIndex(row, inView, inRow, done: () => arrived++);
        // Read without a frame in between: a jump without a duration places its rows at once. Row
        // 300 is 200 high, so its middle in the middle of the view means 960 - 100 = 860, and its
        // end at the end means 1920 - 20 - 200 = 1700, as the padding is kept. Rows 0 and 9999
        // can't go further than the ends of the list allow.
        Assert.Equal(top, Seen(screen).Find(seen => seen.Number == row).Top, 0.6f);
        // Far from either target, so that the second jump has a way to go. It calls done only on
        // arrival: the count is still 1 after 0.1 seconds and 2 after 0.4.
        list.ScrollPosition = 60000;
        list.JumpToDataIndex(row, inView, inRow, seconds: 0.3f, done: () => arrived++);
        screen.Play.Pass(0.1);
        Assert.True(list.IsScrolling);
        Assert.Equal(1, arrived);
        screen.Play.Pass(0.3);
        Assert.Equal(2, arrived);
        Assert.Equal(top, Seen(screen).Find(seen => seen.Number == row).Top, 0.6f);
    }

    [Fact]
    public void A_reload_stands_where_it_is_told()
    {
        using var screen = new SmallScreen(Template);
        var owner = screen.Root.Find<Owner>()!;
        var list = owner.List;
        list.ScrollPosition = 4100;
        var shown = (Row)list.CellOf(31)!;
        var before = shown.Deactivated;
        owner.Count = 100;
        // A hundred rows are still 13770 long, so 4100 remains a possible position and nothing has
        // to move.
        list.ReloadInPlace();
        Assert.Equal(4100, list.ScrollPosition);
        // who shows the same as before isn't disturbed
        Assert.Same(shown, list.CellOf(31));
        Assert.Equal(before, shown.Deactivated);
        list.ReloadData(1);
        Assert.Equal((99, 1f), (list.LastVisible, list.NormalizedScrollPosition));
        // This one counts from the end upwards, so it is 0 where NormalizedScrollPosition is 1.
        Assert.Equal(0, list.NormalizedPosition.Y);
        owner.Count = 3;
        list.ReloadInPlace();
        Assert.Equal([0, 1, 2], Seen(screen).Select(static row => row.Number));
        list.ReloadData();
        Assert.False(screen.Root.Named("nobody")!.Active);
        // Count is still 3 here. Clearing takes the rows away without asking the owner again, and
        // the content of Empty appears.
        list.ClearAll();
        Assert.Empty(Seen(screen));
        Assert.True(screen.Root.Named("nobody")!.Active);
    }

    [Fact]
    public void A_row_may_reload_the_list_while_it_is_filled()
    {
        using var screen = new SmallScreen(Template);
        var owner = screen.Root.Find<Owner>()!;
        // The reload asks for cells again while row 105 is being filled. The check for 120 keeps
        // that from going on without end.
        owner.Filled = row =>
        {
            // as when the last page turns out to be short
            if (row != 105 || owner.Count == 120)
                return;
            owner.Count = 120;
            owner.List.ReloadInPlace();
        };
        owner.List.JumpToDataIndex(100);
        screen.Play.Game.Frame(0.01);
        Assert.Equal(120, owner.List.Count);
        // Row 100 stands at 20 below a gap of 10, so the last 10 units of row 99 are in sight and
        // have to be skipped.
        Assert.Equal(Enumerable.Range(100, 14), Seen(screen).Select(static row => row.Number).SkipWhile(static number => number < 100).Take(14));
    }

    [Fact]
    public void A_row_may_shorten_its_list_while_it_is_filled()
    {
        using var screen = new SmallScreen("""<List name="list" inset="0"><Box name="row" component="Row" height="100"><Text name="title" /></Box></List>""");
        var list = screen.Get<List>("list");
        List<string> people = [.. Enumerable.Range(0, 100).Select(static i => $"{i}")];
        Show();
        list.JumpToDataIndex(70);
        screen.Play.Pass(0.1);
        Assert.Equal(20, list.Count);
        Assert.Equal("19", list.CellOf(19)!.Object.Get<Row>()!.title.Value);

        // Hands over a copy, because people is shortened while the list is still working through
        // what it was given.
        void Show() => list.Show<Row, string>([.. people], (row, person) =>
        {
            row.title.Value = person;
            // Row 75 is among those in sight after the jump to 70. Once 20 people are left the
            // condition stops a further call, and the shorter list is the one that must remain.
            if (person != "75" || people.Count == 20)
                return;
            people.RemoveRange(20, 80);
            Show();
        }, key: static person => person);
    }

    [Fact]
    public void The_bar_stays_in_the_hand_while_others_come_in_above()
    {
        using var screen = new SmallScreen("""<List name="list" inset="0" scrollbar="true"><Box name="row" component="Row" height="100"><Text name="title" /></Box></List>""");
        var list = screen.Get<List>("list");
        Show(0);
        screen.Push(PointerPhase.Down, 1070, 900);
        Move(960);
        // Thirty rows come in above. Keeping the rows in sight where they are would move the
        // position from 4040 of 8080 to 7040 of 11080, which is 0.64. While the bar is held the
        // pointer decides, so it must stay near 0.5.
        Show(-30);
        Move(961);
        Assert.Equal(0.5f, list.NormalizedScrollPosition, 0.05f);

        // The upper end is fixed: -30 gives the 130 numbers from -30 to 99, so the rows already
        // known keep their keys.
        void Show(int first) => list.Show<Row, int>([.. Enumerable.Range(first, 100 - first)], static (row, number) => row.title.Value = $"{number}", key: static number => number);

        void Move(int y)
        {
            screen.Push(PointerPhase.Move, 1070, y);
            screen.Play.Game.Frame(0.01);
        }
    }

    [Fact]
    public void A_row_without_length_leaves_no_gap()
    {
        using var screen = new SmallScreen(Template);
        var owner = screen.Root.Find<Owner>()!;
        owner.Size = static i => i is 1 or 2 ? 0 : 100;
        owner.List.ReloadData();
        // Row 0 ends at 120 and row 3 begins at 130: rows 1 and 2 take neither length nor a gap.
        // With a spacing of 30 that becomes 150.
        Assert.Equal([(0, 20f), (3, 130f), (4, 240f)], Seen(screen).Take(3));
        owner.List.Spacing = 30;
        screen.Play.Game.Frame(0.01);
        Assert.Equal([(0, 20f), (3, 150f), (4, 280f)], Seen(screen).Take(3));
    }

    [Fact]
    public void Rows_as_high_as_their_content_stay_where_they_are_while_others_come_into_sight()
    {
        using var screen = new SmallScreen("""
            <List name="list" inset="0" gap="10" valign="bottom"><Column name="row" component="Row" padding="10"><Text name="title" leading="40" /><Box name="more" height="300" active="false" /></Column></List>
            """);
        var list = screen.Get<List>("list");
        // The lengths run from 1 to 90 words in a mixed order, so the height of a row can't be
        // told from its neighbours.
        var items = Enumerable.Range(0, 500).Select(static i => string.Join(' ', Enumerable.Repeat("word", 1 + i * 37 % 90))).ToList();
        list.Show<Row, string>(items, static (row, item) => row.title.Value = item);
        // a chat begins at its end
        Assert.Equal(499, list.LastVisible);
        Assert.Equal(1920, Bottom(499), 0.6f);
        for (var i = 0; i < 60; i++)
        {
            var anchor = list.LastVisible;
            var before = Bottom(anchor);
            // Rows come into sight above whose height follows from their text. The places on the
            // screen are compared, not the position, as it is the reader's row that must move by
            // exactly 150.
            list.ScrollPosition -= 150;
            Assert.Equal(before + 150, Bottom(anchor), 0.6f);
        }

        // the same under a finger
        screen.Push(PointerPhase.Down, 500, 100);
        for (var y = 120; y < 1800; y += 140)
        {
            var anchor = list.FirstVisible;
            var before = Bottom(anchor);
            screen.Push(PointerPhase.Move, 500, y);
            screen.Play.Game.Frame(0.01);
            // The first move, of 20 units, doesn't scroll yet. After it the rows follow the finger
            // by the full 140 each time.
            Assert.Equal(before + (y == 120 ? 0 : 140), Bottom(anchor), 0.6f);
        }

        screen.Push(PointerPhase.Cancel, 500, 1800);
        // Time to come to rest, so that no movement is left over for the checks below.
        screen.Play.Pass(5);

        // one that grows above the view leaves everything in sight where it is
        list.ScrollPosition = list.StartOf(list.FirstVisible) + 5;
        var first = list.CellOf(list.FirstVisible)!;
        var last = list.LastVisible;
        var place = Bottom(last);
        // Makes the first row 300 higher. It begins above the upper edge, so the growth has to go
        // upwards, out of sight.
        first.Object.Named("more")!.SetActive(true);
        screen.Play.Game.Frame(0.01);
        Assert.Equal(place, Bottom(last), 0.6f);
        // new ones below don't move a reader who isn't at the end
        items.Add("new");
        list.Show<Row, string>(items, static (row, item) => row.title.Value = item);
        Assert.Equal(place, Bottom(last), 0.6f);
        // Now the reader is at the end, and there the list follows: with two items added to 500,
        // the last row is 501.
        list.ReloadData(1);
        items.Add("newer");
        list.Show<Row, string>(items, static (row, item) => row.title.Value = item);
        Assert.Equal(501, list.LastVisible);

        // The lower edge of a row on the screen. The row must have a cell at that moment, so
        // callers take a number that is in sight.
        float Bottom(int number)
        {
            var row = list.CellOf(number)!.Box;
            return row.ToScreen(new SKPoint(0, row.Frame.Height)).Y;
        }
    }

    [Fact]
    public void A_press_is_meant_for_whom_it_has_met()
    {
        using var screen = new SmallScreen("""<List name="list" inset="0"><Button name="row" component="Row" height="100"><Text name="title" /></Button></List>""");
        var list = screen.Get<List>("list");
        List<string> people = [.. Enumerable.Range(0, 60).Select(static i => $"{i}")];
        var chosen = "";
        Show();

        // who moves away from under the finger isn't chosen, and neither is the one who comes there
        Press(() => people.RemoveAt(2));
        // The finger is on the fifth row, "4". Without "2" that row moves up and "5" comes under
        // the finger, but the release counts for neither.
        Assert.Equal("", chosen);
        // Only the places 10 to 29 are turned round, so "5" stays under the finger and is chosen.
        Press(() => people.Reverse(10, 20));
        Assert.Equal("5", chosen);

        // further down everybody stays when others come in before them or leave, and nobody is followed who goes elsewhere alone
        list.ScrollPosition = 3030;
        screen.Play.Pass(0.1);
        // At 3030 the finger is on place 34, which holds "35", and "31" is the first row in sight,
        // cut by the upper edge. Each change works on the result of the one before. When "31" goes
        // to the front alone, the list must not go after it.
        foreach (var change in (Action[])
        [
            () => people.InsertRange(0, ["new", "newer"]),
            () => people.Remove("7"),
            () => people = ["newest", .. people.Where(static person => person != "50")],
            () => people = ["31", .. people.Where(static person => person != "31")],
        ])
        {
            Press(change);
            Assert.Equal("35", chosen);
        }

        // in a new order the list stays where it is
        var place = list.ScrollPosition;
        people.Reverse();
        Show();
        Assert.Equal(place, list.ScrollPosition);

        void Show() => list.Show<Row, string>([.. people], (row, person) =>
        {
            row.title.Value = person;
            var button = row.Object.Get<Button>()!;
            // A row may be filled more than once. Without this the handlers would pile up, and an
            // older one could still name the person shown before.
            button.ClearClicked();
            button.Clicked += () => chosen = person;
        }, key: static person => person);

        // Presses at 450, changes the people while the finger is down, shows them again and
        // releases at the same point. chosen is emptied first, so it tells only of this press.
        void Press(Action meanwhile)
        {
            chosen = "";
            screen.Push(PointerPhase.Down, 540, 450);
            screen.Play.Game.Frame(0.01);
            meanwhile();
            Show();
            screen.Push(PointerPhase.Up, 540, 450);
            screen.Play.Pass(1);
        }
    }

    [Fact]
    public void Where_there_is_room_rows_stand_side_by_side()
    {
        using var screen = new SmallScreen(Template.Replace("name=\"list\"", "name=\"list\" fold=\"400 500\""));
        // Two columns of at least 400 fit into 1080, three with their gaps don't.
        var list = screen.Root.Find<Owner>()!.List;
        // a line is as long as the longer of its two rows: 200, 200, 90 and their gaps for six of them
        Assert.Equal([(0, 20), (1, 20), (2, 230), (3, 230), (4, 440), (5, 440)], Seen(screen).Take(6));
        list.JumpToDataIndex(603);
        // Row 603 shares its line with 602, so both stand at 20. The line before them may still
        // show its last units, hence the filter.
        Assert.Equal([(602, 20), (603, 20), (604, 230), (605, 230)], Seen(screen).Where(static row => row.Number > 601).Take(4));
        // Two columns of 500 and a gap of 10 make 1010. The remaining 70 are shared by both sides,
        // so the columns begin at 35 and at 35 + 510 = 545.
        Assert.Equal([35, 545], screen.Root.FindAll<Row>().Where(static row => row.DataIndex is 602 or 603).OrderBy(static row => row.DataIndex).Select(static row => row.Box.ToScreen(default).X));

        // in a narrower place each has a line of its own, and who was in sight stays there
        list.Write("width", "500");
        list.Write("right", "auto");
        screen.Play.Pass(0.1);
        Assert.Equal((602, 20f), Seen(screen).First(static row => row.Number > 601));
        list.JumpToDataIndex(0);
        Assert.Equal(0, Seen(screen)[0].Number);
    }

    [Fact]
    public void A_list_without_an_end_goes_round_both_ways()
    {
        using var screen = new SmallScreen("""
            <List name="list" direction="across" loop="true" width="400" height="100" component="Owner"><Box name="small" component="Row"><Text name="title" /></Box><Box name="large" component="Row"><Text name="title" /></Box></List>
            """);
        // Five cells of 400, each as wide as the list, so just one is in sight at rest.
        var owner = screen.Root.Find<Owner>()!;
        (owner.Count, owner.Size) = (5, static _ => 400);
        var list = owner.List;
        list.ReloadData();
        // A jump takes the shorter way round: from 1 to 4 it is two cells back, not three forward.
        // The expected way is added to the old position, so the count must run on past the seam
        // from 4 to 0.
        foreach (var (to, way) in ((int, float)[])[(4, -400), (0, 400), (1, 400), (4, -800)])
        {
            var from = list.ScrollPosition;
            list.JumpToDataIndex(to);
            Assert.Equal((to, from + way), (list.FirstVisible, list.ScrollPosition));
            Assert.Equal(list.Box.ToScreen(default).X, list.CellOf(to)!.Box.ToScreen(default).X);
        }
    }

    [Fact]
    public void Lists_stand_in_rows_of_lists()
    {
        using var screen = new SmallScreen("""
            <List name="outer" inset="0"><Column name="group" component="Group"><List name="inner" drag="false" gap="5"><Box name="row" component="Row" height="50" fill="#202020"><Text name="title" /></Box></List></Column></List>
            """);
        var outer = screen.Get<List>("outer");
        // An inner list gets between 1 and 7 rows, by the number of its group. Its template names
        // no height, so that has to come from its rows.
        outer.Show<Group, int>([.. Enumerable.Range(1, 300)], static (group, lines) => group.inner.Show<Row, int>([.. Enumerable.Range(0, lines % 7 + 1)], static (row, line) => row.title.Value = $"{line}"));
        var groups = screen.Root.FindAll<Group>();
        foreach (var group in groups)
        {
            // Group itself is no CellView; the number comes from the one on the same object. The
            // items begin at 1, hence the + 1.
            var lines = (group.Object.Get<CellView>()!.DataIndex + 1) % 7 + 1;
            // Each line is 50 high with a gap of 5, and the last has no gap after it: three lines
            // make 160.
            Assert.Equal(lines * 55 - 5, group.Box.Frame.Height);
            Assert.Equal(lines, group.Object.FindAll<Row>().Count);
        }

        // A group is 215 high on average, so about nine fill the screen. The upper bound shows
        // that far from all 300 were made.
        Assert.InRange(groups.Count, 8, 40);
        // a finger on an inner list scrolls the outer one
        screen.Play.Drag(new SKPoint(500, 900), new SKPoint(500, 500));
        Assert.True(outer.ScrollPosition > 200);
    }

    public sealed class Group : Component
    {
        [FromTemplate] public List inner = null!;
    }
}
