/*
 * Tests a list that loads its content page by page. Shelf is the delegate: it says how many books
 * there are, notes which pages are asked for and keeps the two callbacks, so a test decides when
 * and how a request ends. Begin starts the list with pages of 30 and ToTheEnd scrolls to where the
 * next page is requested. While more pages may come, the list has one row beyond the books, the
 * loading cell.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class PagingTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly Shelf shelf;
    private readonly PagingScroller pages;

    public PagingTests()
    {
        var screen = bed.Show("""
            <Box inset="0" component="Shelf">
              <List name="list" component="PagingScroller" inset="0">
                <Box name="book" height="100" />
                <Box name="_loadingCellPrefab" height="160" />
                <Empty name="nothing"><Text text="Nothing" /></Empty>
              </List>
            </Box>
            """);
        shelf = screen.Find<Shelf>()!;
        pages = shelf.list;
        pages.Delegate = shelf;
    }

    public void Dispose()
    {
        // Checked after the tests too, because a late callback would fail inside the bed and not
        // in the test's own lines.
        Assert.Empty(bed.Failures);
        bed.Dispose();
    }

    public sealed class Shelf : Component, IPagingScrollerDelegate
    {
        [FromTemplate] public PagingScroller list = null!;
        [FromTemplate] private Pattern<CellView> book = null!;

        public int Books { get; set; }

        public List<int> Asked { get; } = [];

        /// <summary>
        /// Does nothing until a page has been asked for, so an early call is harmless.
        /// </summary>
        public Action Succeed { get; private set; } = static () => { };

        public Action Fail { get; private set; } = static () => { };

        public int GetNumberOfCells(List list) => Books;

        public float GetCellViewSize(List list, int dataIndex) => 100;

        public Component GetCellView(List list, int dataIndex, int cellIndex) => list.GetCellView(book);

        /// <summary>
        /// The request stays open after this returns; it ends when the test calls Succeed or Fail.
        /// </summary>
        public void OnFetchNextPage(int page, Action onSuccess, Action onFailed)
        {
            Asked.Add(page);
            (Succeed, Fail) = (onSuccess, onFailed);
        }
    }

    private void Begin(int books, bool more = true)
    {
        shelf.Books = books;
        pages.InitScroller(30, more);
        pages.ReloadData();
        // Layout needs a moment of running time before rows and positions can be read.
        bed.Run(0.1);
    }

    private void ToTheEnd()
    {
        pages.Scroller.NormalizedScrollPosition = 1;
        bed.Run(0.1);
    }

    /// <summary>
    /// A full last page gets the loading row: 30 gives 31 and 60 gives 61. 29 and 209 end in a page
    /// that isn't full, and 210 is full (7 × 30) but has reached the limit.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(29, 29)]
    [InlineData(30, 31)]
    [InlineData(60, 61)]
    [InlineData(209, 209)]
    [InlineData(210, 210)]
    public void Only_full_pages_below_the_limit_let_further_ones_come(int books, int rows)
    {
        Begin(books);
        Assert.Equal(rows, pages.Scroller.Count);
        ToTheEnd();
        // Pages count from zero, so with 30 books the next is page 1 and with 60 it is page 2.
        Assert.Equal(rows > books ? [books / 30] : [], shelf.Asked);
    }

    [Fact]
    public void A_list_says_that_it_is_empty_only_once_that_is_known()
    {
        var nothing = pages.Object.Named("nothing")!;
        bed.Run(0.1);
        Assert.False(nothing.Active);
        Begin(0);
        Assert.True(nothing.Active);
    }

    [Fact]
    public void Each_page_is_asked_for_once_and_leaves_the_view_where_it_is()
    {
        Begin(30);
        Assert.Empty(shelf.Asked);
        ToTheEnd();
        // The view rests on the loading row for a whole second, and the open request must not be
        // repeated.
        bed.Run(1);
        Assert.Equal([1], shelf.Asked);

        var at = pages.Scroller.ScrollPosition;
        // The count has to grow before Succeed, since the list then asks the delegate how many
        // rows there are.
        shelf.Books = 60;
        shelf.Succeed();
        bed.Run(0.1);
        // 60 books and the loading row make 61. The position stays, so the new rows lie below the
        // view and page 2 isn't asked for yet.
        Assert.Equal((61, at), (pages.Scroller.Count, pages.Scroller.ScrollPosition));
        Assert.Equal([1], shelf.Asked);

        ToTheEnd();
        // 75 isn't a multiple of 30, so this page was the last and the loading row goes.
        shelf.Books = 75;
        shelf.Succeed();
        ToTheEnd();
        Assert.Equal([1, 2], shelf.Asked);
        Assert.Equal(75, pages.Scroller.Count);
    }

    [Fact]
    public void A_failed_page_ends_the_paging_until_the_screen_begins_anew()
    {
        Begin(30);
        ToTheEnd();
        shelf.Fail();
        ToTheEnd();
        Assert.Equal([1], shelf.Asked);
        // The loading row is gone after the failure, which is why scrolling to the end again asks
        // for nothing.
        Assert.Equal(30, pages.Scroller.Count);
        Assert.Equal(1, pages.Scroller.NormalizedScrollPosition);

        Begin(30);
        ToTheEnd();
        Assert.Equal([1, 1], shelf.Asked);
        Assert.Equal(31, pages.Scroller.Count);
    }

    [Fact]
    public void Whoever_reads_a_list_anew_at_its_end_gets_its_next_page()
    {
        // Leaves the view at the end of 75 rows. When the list is read anew with 60 books, the
        // loading row is in view at once and page 2 is asked for without scrolling.
        Begin(75, more: false);
        ToTheEnd();
        Begin(60);
        Assert.Equal([2], shelf.Asked);
    }

    [Fact]
    public void A_page_may_come_after_the_screen_has_gone()
    {
        Begin(30);
        ToTheEnd();
        // The answer outlives its list; both callbacks must then do nothing, and Dispose looks for
        // failures.
        shelf.Object.Destroy();
        bed.Run(0.1);
        shelf.Succeed();
        shelf.Fail();
    }

    [Fact]
    public void Without_a_limit_the_pages_go_on()
    {
        // A negative limit means none: 300 books, well above 210, still get a loading row unless
        // the caller says that no more will come.
        pages.MaxItems = -1;
        Begin(300);
        Assert.Equal(301, pages.Scroller.Count);
        Begin(300, more: false);
        Assert.Equal(300, pages.Scroller.Count);
    }
}
