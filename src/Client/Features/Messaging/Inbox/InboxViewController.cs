/*
 * Runs the two lists of the mailbox and keeps them up to date. OnCreate reads both kinds of
 * letters, wires the tabs and opens one of them; the scroller then asks this class for its rows.
 * currentTab decides which list answers, so it has to be set before the scroller is reloaded.
 * Further pages come through OnFetchNextPage, while ReadAnew, ReadAgain and ShowReports bring in
 * what arrives later. After an await the code checks that the component still exists before it
 * touches the controls.
 */
namespace Duskhollow;

/// <summary>The mailbox: news about reports on one tab, letters with gifts on the other.</summary>
public sealed partial class InboxViewController : Component, IPagingScrollerDelegate, IReadsAgain
{
    private const int PAGE_SIZE = 30;

    [FromTemplate] private PagingScroller _pagingScroller = null!;
    [FromTemplate] private Tab _btnReportTab = null!;
    [FromTemplate] private Tab _btnGiftTab = null!;
    [FromTemplate] private SceneObject _goGiftTabNoti = null!;
    [FromTemplate] private SceneObject _goTabBlock = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goBlock = null!;
    [FromTemplate] private Pattern<ReportMailRow> _reportMailRow = null!;
    [FromTemplate] private Pattern<GiftMailRow> _giftMailRow = null!;

    private readonly InboxModel model = new();
    /// <summary>
    /// What reportDatabase returned at the last GetReportMail. Gift letters have no such field and
    /// are read straight from the model.
    /// </summary>
    private List<ReportMail> listReportMail = [];
    private MailTab currentTab = MailTab.Report;
    /// <summary>
    /// Handed to the scroller at each InitScroller. It turns false when a further page of reports
    /// fails, and isFetchGiftMail does the same for gifts.
    /// </summary>
    private bool isFetchReportMail = true;
    private bool isFetchGiftMail = true;
    private ReportDatabase reportDatabase = null!;
    private ReportMessage reports = null!;
    private IRewardMailHandler.RequireManagerData managers = null!;

    // whoever has scrolled down stays there when the letters are read anew
    private int SizeSoFar => Math.Max(1, (model.lsGiftMail.Count + PAGE_SIZE - 1) / PAGE_SIZE) * PAGE_SIZE;

    /// <summary>What the mailbox shows.</summary>
    public enum MailTab
    {
        Report = 0,
        Gift = 1,
    }

    public int GetNumberOfCells(List list) => currentTab == MailTab.Report ? listReportMail.Count : model.lsGiftMail.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        if (currentTab == MailTab.Report)
        {
            var news = list.GetCellView(_reportMailRow);
            // Assigned and not added, so a row has one reaction however often it is filled.
            news.ReadMailClicked = ReportMailRow_ReadMailClicked;
            news.SetData(listReportMail[dataIndex]);
            return news;
        }

        var letter = list.GetCellView(_giftMailRow);
        letter.ReadMailClicked = GiftMailRow_ReadMailClicked;
        letter.SetData(model.lsGiftMail[dataIndex]);
        return letter;
    }

    /// <summary>
    /// The letter's own id and not its index, so the key stays with the letter when others are
    /// added or removed above it.
    /// </summary>
    public object GetKey(int dataIndex) => currentTab == MailTab.Report ? listReportMail[dataIndex].ID : model.lsGiftMail[dataIndex].id;

    public async void OnFetchNextPage(int page, Action onSuccess, Action onFailed)
    {
        // Remembered before the await, because the player can change tabs while the page is
        // loading and the result must be booked to the tab that asked.
        var tab = currentTab;
        _goBlock.SetActive(true);
        // Only the callback raises this, so a call that ends without it counts as failed.
        var good = false;
        if (tab == MailTab.Gift)
            await model.GetMail(page, PAGE_SIZE, () => good = true);
        else
            await model.GetReportMail(0, PAGE_SIZE, () => good = true);
        if (!this.Exists())
            return;
        _goBlock.SetActive(false);
        if (!good && tab == MailTab.Gift)
            isFetchGiftMail = false;
        else if (!good)
            isFetchReportMail = false;
        // the list may show the other tab by now
        if (tab == currentTab)
            (good ? onSuccess : onFailed)();
    }

    /// <summary>Letters have come while the mailbox is open.</summary>
    public async Task ReadAnew()
    {
        // The first reading is still running while the tabs are blocked, and Handle reads the
        // letters itself when it ends.
        if (_goTabBlock.ActiveSelf || isHandling)
            return;
        // SizeSoFar rounds up to whole pages: with 31 letters (31 + 29) / 30 gives 2, so 60 are
        // asked for; with none the minimum of one page gives 30.
        await model.GetMail(0, SizeSoFar);
        if (!this.Exists())
            return;
        MarkGifts();
        if (currentTab == MailTab.Gift)
            GetGiftMail();
    }

    public async void ReadAgain()
    {
        await ReadLetters();
        // Open hides only the panel of the other tab, so a letter being read on this one stays
        // open.
        if (this.Exists())
            Open(currentTab);
    }

    protected override async void OnCreate()
    {
        var installer = GameInstaller.Instance;
        (reportDatabase, reports) = (installer.GetManager<ReportWorld>().reportDatabase, installer.GetManager<ReportWorld>().reportMessage);
        managers = new(
            Assets, Popups, Playfab, installer.GetManager<InventoryManager>(), Admin);
        _pagingScroller.Delegate = this;
        BindDetails();
        model.Init();
        _goTabBlock.SetActive(true);
        _goLoading.SetActive(true);
        await this.Still(ReadLetters());
        _goLoading.SetActive(false);
        _goTabBlock.SetActive(false);
        // The tabs are wired only after the first reading, so a click can't open a list before its
        // letters are there.
        _btnReportTab.Clicked += () => Open(MailTab.Report);
        _btnGiftTab.Clicked += () => Open(MailTab.Gift);
        // whoever has only letters sees them at once
        Open(reportDatabase.GetListInboxReportMail().Count == 0 && model.lsGiftMail.Count > 0 ? MailTab.Gift : MailTab.Report);
        reports.OnReceiveMail += ShowReports;
    }

    /// <summary>
    /// Without this, reports would keep a reference to the destroyed mailbox and go on calling it.
    /// </summary>
    protected override void OnDestroyed() => reports.OnReceiveMail -= ShowReports;

    private async Task ReadLetters()
    {
        // Both readings run side by side. If either throws, the gift mark stays as it was.
        await Task.WhenAll(model.GetMail(0, SizeSoFar), model.GetReportMail(0, PAGE_SIZE));
        if (this.Exists())
            MarkGifts();
    }

    /// <summary>
    /// Goes by the stored number and not by the letters in the model; GetGiftMail clears the mark
    /// when the model has none.
    /// </summary>
    private void MarkGifts() => _goGiftTabNoti.SetActive(DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) > 0);

    // also those that come while the mailbox is open
    private void ShowReports()
    {
        // On the gift tab nothing is lost, since GetReportMail asks the database again when the
        // report tab is opened.
        if (currentTab == MailTab.Report)
            GetReportMail();
    }

    private void Open(MailTab tab)
    {
        // what is open belongs to its own list
        (tab == MailTab.Report ? _goGiftDetail : _goReportDetail).SetActive(false);
        // Must come before the loading below, as LoadDataScroll and the row methods all go by this
        // field.
        currentTab = tab;
        (tab == MailTab.Report ? _btnReportTab : _btnGiftTab).Choose(true);
        if (tab == MailTab.Report)
            GetReportMail();
        else
            GetGiftMail();
    }

    private void GetReportMail()
    {
        listReportMail = reportDatabase.GetListInboxReportMail();
        LoadDataScroll();
    }

    private void GetGiftMail()
    {
        if (model.lsGiftMail.Count == 0)
            _goGiftTabNoti.SetActive(false);
        LoadDataScroll();
    }

    private void LoadDataScroll()
    {
        _pagingScroller.InitScroller(PAGE_SIZE, currentTab == MailTab.Report ? isFetchReportMail : isFetchGiftMail);
        _pagingScroller.ReloadData();
    }
}
