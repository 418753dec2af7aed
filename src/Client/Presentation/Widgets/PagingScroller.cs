namespace Duskhollow;

/// <summary>Answers a paged list what it shows, and loads further pages for it.</summary>
public interface IPagingScrollerDelegate : IListOwner
{
    /// <summary>Adds the items of a page to what it answers, then calls one of the two.</summary>
    void OnFetchNextPage(int page, Action onSuccess, Action onFailed);
}

/// <summary>Lets a list load its rows page by page, as the player scrolls to its end.</summary>
public class PagingScroller : Component, IListOwner
{
    private const string Tag = "PagingScroller";

    [FromTemplate] private Pattern<CellView> _loadingCellPrefab = null!;
    [FromTemplate(Optional = true)] private int _maxItems = 210;

    private int _currentPage;
    private int _pageSize;
    private int _itemSize;
    private bool _isFetchingData;

    /// <summary>With this many items no further page is loaded; -1 knows no limit.</summary>
    public int MaxItems
    {
        get => _maxItems;
        set => _maxItems = value;
    }

    public IPagingScrollerDelegate? Delegate { get; set; }

    public List Scroller { get; private set; } = null!;

    /// <summary>Whether there may be further pages.</summary>
    public bool IsFetchNewPage { get; private set; } = true;

    protected override void OnCreate() => Scroller = Object.Get<List>() ?? throw new InvalidOperationException($"{Object} is no list");

    protected override void Tick()
    {
        if (_isFetchingData || Scroller.Count == 0 || Scroller.LastVisible < Scroller.Count - 1)
            return;
        _isFetchingData = true;
        FetchNextPage();
    }

    /// <summary>Goes on from the items that are there.</summary>
    /// <param name="isFetchNewPage">False when it is known that there are no others.</param>
    public void InitScroller(int pageSize, bool isFetchNewPage)
    {
        _pageSize = pageSize;
        IsFetchNewPage = isFetchNewPage;
        _isFetchingData = false;
        ReadItemSize();
        _currentPage = Math.Max(0, (_itemSize + pageSize - 1) / pageSize - 1);
        CheckIfReachLastPage();
        Log.Info(Tag, $"InitScroller current page {_currentPage}");
    }

    /// <summary>Shows what has changed, and stays where it is.</summary>
    public void ReloadData()
    {
        // before the first page there is nothing to say, not even that there is nothing
        if (Scroller.Owner is null)
            Scroller.Owner = this;
        Scroller.ReloadInPlace();
    }

    public bool IsLastPage() => _maxItems != -1 && _itemSize >= _maxItems;

    public bool IsShowLoadingCell() => IsFetchNewPage && !IsLastPage();

    public int GetNumberOfCells(List list)
    {
        ReadItemSize();
        return _itemSize > 0 && IsShowLoadingCell() ? _itemSize + 1 : _itemSize;
    }

    public float GetCellViewSize(List list, int dataIndex) => dataIndex < _itemSize ? Delegate!.GetCellViewSize(list, dataIndex) : List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex) =>
        dataIndex < _itemSize ? Delegate!.GetCellView(list, dataIndex, cellIndex) : list.GetCellView(_loadingCellPrefab);

    public object? GetKey(int dataIndex) => dataIndex < _itemSize ? Delegate!.GetKey(dataIndex) : null;

    private void FetchNextPage()
    {
        if (!IsShowLoadingCell())
        {
            Log.Info(Tag, $"Fetch next page SKIP {IsFetchNewPage}");
            return;
        }

        ReadItemSize();
        _currentPage++;
        Log.Info(Tag, $"Fetch next page {_currentPage}");
        Delegate!.OnFetchNextPage(_currentPage, OnFetchPageSuccess, OnFetchPageFailed);
    }

    private void OnFetchPageSuccess()
    {
        Log.Info(Tag, $"OnFetchPageSuccess {_currentPage}");
        // the screen may have closed while the page was on its way
        if (!this.Exists())
            return;
        CheckIfReachLastPage();
        ReloadData();
        _isFetchingData = false;
    }

    private void OnFetchPageFailed()
    {
        Log.Info(Tag, $"OnFetchPageFailed {_currentPage}");
        if (!this.Exists())
            return;
        _isFetchingData = false;
        IsFetchNewPage = false;
        Scroller.ReloadData(1);
    }

    private void CheckIfReachLastPage()
    {
        ReadItemSize();
        if (!IsLastPage() && _itemSize >= (_currentPage + 1) * _pageSize)
            return;
        Log.Info(Tag, $"Reach last page - size:{_itemSize}");
        IsFetchNewPage = false;
    }

    private void ReadItemSize() => _itemSize = Delegate?.GetNumberOfCells(Scroller) ?? 0;
}
