/*
 * Shows the clan's gem fund and a paged list of what changed it, with a button to donate and one
 * to watch an advert for the clan. SetData starts a fresh read, and the scroller then asks this
 * view for its rows, which come straight from the clan world's ledger list; later pages go through
 * the same GetLedger. A donation and a paid advert both end in OnDonationSuccess, which raises the
 * event for whoever holds this view. The view doesn't reload itself there, so the advert button
 * and its countdown are set anew when SetData next runs.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The clan's books: what moved its gems, and two ways to bring it more.</summary>
public sealed class LedgerClanPopup : Component, IPagingScrollerDelegate
{
    private const int PAGE_SIZE = 30;
    private const string Advert = "ClanFreeGem";

    [FromTemplate] private PagingScroller _pagingScroller = null!;
    [FromTemplate] private Pattern<LedgerClanItem> _scrollViewItem = null!;
    [FromTemplate] private Button _donateBtn = null!;
    [FromTemplate] private Text _fundTxt = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private Text _txtWatchAds = null!;
    [FromTemplate] private Button _btnWatchAds = null!;
    [FromTemplate] private Text _txtAdsTimeLeft = null!;

    private ClanWorld _clanWorld = null!;
    /// <summary>
    /// The countdown now running, if there is one; CheckAds stops it before it starts another.
    /// </summary>
    private Routine? _coAdsTime;
    /// <summary>
    /// True while GetLedger waits, for the first page as well as for later ones. SetData returns at
    /// once during that time.
    /// </summary>
    private bool isReading;

    /// <summary>The player has brought the clan gems.</summary>
    public event Action? OnDonationSuccessEvent;

    /// <summary>Shows the books from their newest entry on.</summary>
    public async void SetData()
    {
        // reading them tells everybody that something is new, and so this view, too
        if (isReading)
            return;
        _clanWorld.ReadLedgerAnew();
        // Shows the fund known so far, so that the text isn't left waiting for the read; it is
        // written again afterwards in case the figure has changed.
        ShowFund();
        await this.Still(GetLedger());
        // The scroller takes its number of rows from the ledger list, so it is set up after the
        // read has filled that list.
        _pagingScroller.InitScroller(PAGE_SIZE, true);
        _pagingScroller.ReloadData();
        ShowFund();
        CheckAds();
    }

    public int GetNumberOfCells(List list) => _clanWorld.lsClanLedger.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_scrollViewItem);
        row.SetData(_clanWorld.lsClanLedger[dataIndex]);
        return row;
    }

    public async void OnFetchNextPage(int page, Action onSuccess, Action onFailed)
    {
        // The page number isn't passed on: rows are counted and looked up in the world's ledger
        // list, so the scroller need only be told when the read is over.
        await GetLedger();
        onSuccess();
    }

    protected override void OnCreate()
    {
        _clanWorld = ClanScreens.World;
        // Has to be set before SetData, whose reload asks the delegate for counts and rows.
        _pagingScroller.Delegate = this;
        _donateBtn.Clicked += Donate;
        _btnWatchAds.Clicked += BtnWatchAds_OnClicked;

        // what it brings stands in the books
        _btnWatchAds.Object.SetActive(false);
    }

    /// <summary>
    /// Without clan info the fund reads as 0.
    /// </summary>
    private void ShowFund() => _fundTxt.Value = Utilities.FormatNumberWithCommas(_clanWorld.clanInfo?.gemFund ?? 0);

    private async Task GetLedger()
    {
        isReading = true;
        _goLoading.SetActive(true);
        try
        {
            await _clanWorld.GetLedgerClanInfo(isGetClanGem: false);
        }
        finally
        {
            // Cleared in the finally block, since a failed read would otherwise make SetData
            // return early from then on. The loading sign is touched only if the view outlived the
            // wait.
            isReading = false;
            if (this.Exists())
                _goLoading.SetActive(false);
        }
    }

    private void CheckAds()
    {
        var (adverts, now) = (_clanWorld.ledgerAds, Utilities.GetServerEstimateDateTimeAsTimestamp());
        _txtWatchAds.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("clan_donate_ads"), adverts.rewardQuantity.ToString(CultureInfo.InvariantCulture));
        _btnWatchAds.Object.SetActive(true);
        // An old countdown left running would write over the text and could unlock the button too
        // early.
        _coAdsTime?.Stop();
        // The comparison is strict: if the time expires at 1000 and it is 1000 now, the button is
        // still locked, and it opens at 1001.
        _btnWatchAds.Interactable = adverts.tsTimeExpired < now;
        if (_btnWatchAds.Interactable)
            _txtAdsTimeLeft.Value = Utilities.GetLocalize("VIEW_NOW");
        else if (Object.Active)
            _coAdsTime = Start(routine => CountDown(routine, adverts.tsTimeExpired - now));
    }

    private async Task CountDown(Routine routine, long seconds)
    {
        for (; seconds >= 1; seconds--)
        {
            _txtAdsTimeLeft.Value = Utilities.GetShortTimeaFormat(seconds);
            await routine.Seconds(1);
        }

        // One second more than the time left, to match the strict comparison in CheckAds. With 3
        // seconds left the text shows 3, 2 and 1, and the button opens after 4 seconds, the first
        // moment at which the expiry lies in the past.
        await routine.Seconds(1);
        _btnWatchAds.Interactable = true;
        _txtAdsTimeLeft.Value = Utilities.GetLocalize("VIEW_NOW");
    }

    private void BtnWatchAds_OnClicked()
    {
        TrackingService.LogEvent("btn_watch_ads_clan");
        // Holders of the premium monthly card skip the video and go straight to the reward.
        if (Screens.IsHaveActiveMonthlyCardPremium())
        {
            OnWatchAdsCompleted();
            return;
        }

        TrackingService.LogEvent("reward_ad");
        if (Utilities.IsRewardedVideoAvailable())
        {
            ClanScreens.Manager<ShowRewardedVideoScript>().ShowRewardedVideoButtonClicked(OnWatchAdsCompleted);
            return;
        }

        TrackingService.LogEvent("reward_ad_not_available");
    }

    private async void OnWatchAdsCompleted()
    {
        // only now: a video that is closed early pays nothing, and can be seen again
        _btnWatchAds.Interactable = false;
        var isPaid = false;
        // Both calls must come back without an error. If the first has one, the second isn't sent,
        // and isPaid stays false.
        await ClanScreens.Wait(async () => isPaid = !(await ClanScreens.Api.GetAdPlacement(Advert)).HasError && !(await ClanScreens.Api.GetAdRewardActivity(Advert, null)).HasError);
        TrackingService.LogEvent(isPaid ? "reward_ad_success" : "reward_ad_failed_to_confirm");
        if (isPaid)
            OnDonationSuccess();
        else if (this.Exists())
            _btnWatchAds.Interactable = true;
    }

    private void OnDonationSuccess()
    {
        // The donation popup and the reward calls can finish after this view is gone, and then
        // nobody is told.
        if (this.Exists())
            OnDonationSuccessEvent?.Invoke();
    }

    private void Donate() => Popups.ShowPopup<DonateClanPopup>(UtilityUI.LowPopupContainerTf!).SetDonateCallback(OnDonationSuccess);
}

/// <summary>An entry of the clan's books.</summary>
public sealed class LedgerClanItem : CellView
{
    [FromTemplate] private Image _avatar = null!;
    [FromTemplate] private Text _name = null!;
    [FromTemplate] private Text _role = null!;
    [FromTemplate] private Text _ledgerType = null!;
    [FromTemplate] private Text _time = null!;
    [FromTemplate] private Text _gem = null!;

    /// <summary>
    /// Made in OnCreate and disposed of with the row, which owns it. SetData relies on it being
    /// there.
    /// </summary>
    private AvatarView picture = null!;

    public void SetData(ClanLedger entry)
    {
        _name.Value = PlayerText.AsWritten(entry.playerName);
        _gem.Value = Utilities.FormatNumberWithCommas(entry.gemChange);
        _role.Value = Utilities.GetLocalize(entry.clanRole.ToString());
        // The day and time are the player's local ones. The invariant culture keeps the slashes
        // and the colon, which in a format string otherwise turn into the separators of the
        // current culture.
        _time.Value = entry.date.ToLocalTime().ToString("dd/MM/yyyy HH:mm", CultureInfo.InvariantCulture);
        // The key is built from the name of the type, so a value called Donate would look up
        // LEDGER_TYPE_DONATE. A new type needs a text under its own key.
        _ledgerType.Value = Utilities.GetLocalize("LEDGER_TYPE_" + entry.type.ToString().ToUpperInvariant());
        picture.Show(entry.playerId, entry.currentAvatar);
    }

    protected override void OnCreate() => picture = new AvatarView(_avatar);

    protected override void OnDestroyed() => picture.Dispose();
}
