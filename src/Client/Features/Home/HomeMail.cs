/*
 * Reads letters and news, and keeps the marks on the letterbox, the news button and the bag.
 * OnCreate starts both readings, and their results are turned into marks when they arrive, when a
 * letter comes in, or when a popup closes. The news and bag marks go through MarkShelf, which also
 * keeps the notice on the three dots in step; the letterbox has a mark of its own.
 */
namespace Duskhollow;

/// <summary>The letterbox, the news and the bag: what is new stands behind the three dots.</summary>
public sealed class HomeMail : HomePart
{
    /// <summary>
    /// The limit for ordinary and for report letters separately, so one reading may ask for up to
    /// 100.
    /// </summary>
    private const int MailsAtOnce = 50;

    [FromTemplate] private Button inboxMailBtn = null!;
    [FromTemplate] private Button newsBtn = null!;
    [FromTemplate] private SceneObject notificationNewsObj = null!;
    [FromTemplate] private SceneObject notificationBagObj = null!;
    [FromTemplate] private SceneObject _goShelfNotice = null!;

    [Manager] private NewsManager _newsManager = null!;
    [Manager] private ReportWorld _reportWorld = null!;

    /// <summary>Marks the bag: there is something new in it.</summary>
    public void SetNotificationForBag(bool isShow)
    {
        DataManager.SetBool(SaveTag.NOTI_BAG, isShow);
        MarkShelf(notificationBagObj, isShow);
    }

    public void ShowNewsPopupIfNeeded()
    {
        // Only a list that hasn't been read is refused; an empty one still opens the popup.
        if (GlobalData.Get<List<TitleNews>>() is null)
        {
            Notices.Show("LOADING_DATA");
            return;
        }

        Part<HomeQueue>().Queue(Constant.PATH_NEWS_POPUP, canvasOverlayTf, popup =>
        {
            Part<HomeController>().OpenView = PopupHomeType.News;
            ((NewsPopup)popup).SetData();
            popup.CallbackClosePopup += () =>
            {
                // Worked out again on closing, since reading the news may have changed what counts
                // as new.
                MarkShelf(notificationNewsObj, _newsManager.IsNotifyNewsMenuButton());
                Part<HomeController>().OpenView = PopupHomeType.None;
            };
        });
    }

    protected override void OnCreate()
    {
        _reportWorld.reportMessage.OnReceiveMail += CheckNotificationNewInboxMail;
        this.RegisterListener<BuyZodiacSuccessSignal>(OnStarSignBought);
        this.RegisterListener<OnChangeLanguageSignal>(_ => UpdateNewsUI());
        GetMailAsync().Forget();
        GetTitleNewsIfNeeded();
    }

    protected override void OnFirstFrame()
    {
        newsBtn.Clicked += ShowNewsPopupIfNeeded;
        inboxMailBtn.Clicked += OpenMailbox;
    }

    /// <summary>
    /// The report world's event would otherwise keep a reference to this home and go on calling it.
    /// </summary>
    protected override void OnDestroyed() => _reportWorld.reportMessage.OnReceiveMail -= CheckNotificationNewInboxMail;

    private void OnStarSignBought(BuyZodiacSuccessSignal signal) => SetNotificationForBag(true);

    /// <summary>Reads the letters, and marks the letterbox.</summary>
    public async Task GetMailAsync()
    {
        // Both kinds are read before the mark is set once. The mark comes from the report database
        // and the saved number of gift letters, not from this object.
        var inbox = new InboxModel();
        inbox.Init();
        await inbox.GetMail(0, MailsAtOnce);
        await inbox.GetReportMail(0, MailsAtOnce);
        CheckNotificationNewInboxMail();
    }

    /// <summary>
    /// The mark is the third child of the letterbox button, found by its position, so reordering
    /// the children in the template would switch the wrong object.
    /// </summary>
    private void CheckNotificationNewInboxMail()
    {
        // home may be read while the party's room lies over it
        if (this.Exists())
            inboxMailBtn.Object.Children[2].SetActive(_reportWorld.reportDatabase.IsNewMail() || DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) > 0);
    }

    private void OpenMailbox()
    {
        Ping();
        // The class name doubles as the asset's name, so renaming the class changes what is
        // loaded.
        var made = Assets.LoadSceneObject(nameof(MailboxPopup), canvasMenuTf);
        made.Get<MailboxPopup>()!.InitData(CheckNotificationNewInboxMail);
    }

    /// <summary>Reads which articles there are now.</summary>
    public async Task ReadNews()
    {
        // Asks the server even when a list is already held. If that fails the old list stays, and
        // the mark is worked out from it.
        await GetTitleNewsAsync();
        UpdateNewsUI();
    }

    private void GetTitleNewsIfNeeded() => LoadOnce("GetTitleNews", static () => GlobalData.Get<List<TitleNews>>() is not null, GetTitleNewsAsync, UpdateNewsUI);

    private async Task GetTitleNewsAsync()
    {
        var response = await Playfab.ApiService.GetTitleNews();
        if (!response.HasError && response.result?.data?.news is { } news)
            GlobalData.Set(news.ToList());
    }

    private void UpdateNewsUI()
    {
        if (!this.Exists())
            return;
        // The list is handed over first, because the manager's answer on the next line is what
        // sets the mark.
        _newsManager.SetListNews(GlobalData.Get<List<TitleNews>>());
        MarkShelf(notificationNewsObj, _newsManager.IsNotifyNewsMenuButton());
    }

    // the three dots tell of what is new behind them
    private void MarkShelf(SceneObject mark, bool isNew)
    {
        // Must come before the next line, which reads both marks: if the news is read but the bag
        // still holds something new, the dots stay marked.
        mark.SetActive(isNew);
        _goShelfNotice.SetActive(notificationNewsObj.Active || notificationBagObj.Active);
    }
}
