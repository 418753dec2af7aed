/*
 * Lists one kind of shop packs in rows, with a head, a countdown and, for gems, the VIP progress.
 * SetData picks the packs by id, starts the countdown if the kind has an end, and starts
 * BuildRows, which replaces the rows a frame later. ReloadData then fills the rows from the stored
 * fields, and UpdateUI, handed to each row as a callback, repeats that after a purchase. When time
 * runs out, starter offers show that they have expired, while the other kinds call back with their
 * id.
 */
namespace Duskhollow;

/// <summary>One kind of packs in rows of three: gems, or offers that end with the day, the week, the month or a newcomer's first days.</summary>
public sealed class OffersPanel : Component
{
    private const int PacksPerRow = 3;

    // which free pack is new, in the caller's bits
    private const uint DailyBit = 1;
    private const uint WeeklyBit = 2;
    private const uint MonthlyBit = 4;

    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgBanner = null!;
    [FromTemplate] private Text _txtCountdown = null!;
    [FromTemplate] private SceneObject _goDeal = null!;
    [FromTemplate] private SceneObject _goVip = null!;
    [FromTemplate] private Text _txtVip = null!;
    [FromTemplate] private Text _txtVipTitle = null!;
    [FromTemplate] private Text _txtVipProgress = null!;
    [FromTemplate] private Bar _imgVipProgress = null!;
    [FromTemplate] private Text _txtVipLevel = null!;
    [FromTemplate] private Button _btnVip = null!;
    [FromTemplate] private Column _content = null!;
    [FromTemplate] private Pattern<PacksCellView> _rowTemplate = null!;
    [FromTemplate(Optional = true)] private List<string> _lsBanners = [];

    private readonly List<PacksCellView> rows = [];
    private List<VipModel> levels = [];
    private List<ItemShop> packs = [];
    private PlayfabPlayerData player = new();
    private DailyData? _dailyData;
    private Action<string>? _timeoutCB;
    private Routine? building;
    private DateTime dealEnd;
    /// <summary>
    /// Set once from the server's time and then counted down by CountDown, not measured again.
    /// </summary>
    private long secondsLeft;
    private bool isDeal;
    private bool isFreePackNew;

    /// <summary>The kind that shows.</summary>
    public string ShopId { get; private set; } = "";

    /// <param name="id">"gem", "daily", "weekly", "monthly" or "starter".</param>
    /// <param name="timeoutCB">Called with the id when the period of the offers ends.</param>
    /// <param name="showNotify">Says which free packs are new; the one that shows is taken out.</param>
    public void SetData(string id, PlayfabPlayerData playerInfo, ShopPack? shopPack, ShopIAP? shopIAP, DailyData? dailyData, Action<string>? timeoutCB, ref uint showNotify)
    {
        (ShopId, player, _dailyData, _timeoutCB) = (id, playerInfo, dailyData, timeoutCB);
        levels = shopPack?.lsVipModel ?? [];
        isDeal = false;
        // Ends the countdown of the kind shown before; gems have none and would otherwise keep it.
        Cancel(CountDown);
        var all = shopIAP?.lsShopPack ?? [];
        var today = Utilities.GetServerEstimatedDateTime();
        switch (id)
        {
            case "gem":
                Head("gems", 0, isVip: true);
                ShowVip();
                // The deal holds until something with "_gem" in its id was bought. Without daily
                // data no purchase is known, and the deal counts as open.
                isDeal = dailyData?.dictPurchaseCount.Keys.Any(static bought => bought.Contains("_gem")) != true;
                packs = all.FindAll(static pack => pack.shop == TypeShop.Gems && pack.onlyAvailableInEvent != 1);
                break;
            case "daily":
                Period("daily_offer", 1, TypeShop.DailyOffer, DailyBit, ref showNotify);
                break;
            case "weekly":
                Period("weekly_offer", 2, TypeShop.WeeklyOffer, WeeklyBit, ref showNotify);
                break;
            case "monthly":
                Period("monthly_offer", 3, TypeShop.MonthlyOffer, MonthlyBit, ref showNotify);
                break;
            case "starter":
                Head("starter_pack", 4, isVip: false);
                packs = all.FindAll(static pack => pack.shop == TypeShop.LimitedOffer && pack.unlockAdvancementQuest < 1);
                if (dailyData is not null && packs.Count > 0)
                {
                    // The day of creation is the first day: with a duration of 7, six days are
                    // added. The duration is that of the first pack in the shop's order, as
                    // sorting comes later.
                    dealEnd = Utilities.GetDateTimeFromTimeStamp(dailyData.creationDate).AddDays(packs[0].duration - 1);
                    SetTimeLeft(today, dealEnd);
                }

                break;
            default:
                packs = [];
                break;
        }

        // FindAll has made a new list, so the shop's own order stays untouched.
        packs.Sort(static (one, other) => one.vipPoint.CompareTo(other.vipPoint));
        ShowDeal();
        // A second SetData within the same frame would otherwise leave two builds running.
        building?.Stop();
        building = Start(BuildRows);

        void Period(string title, int banner, string shop, uint bit, ref uint notify)
        {
            Head(title, banner, isVip: false);
            packs = all.FindAll(pack => pack.shop == shop);
            dealEnd = OfferPeriod.DayOf(shop);
            // DayOf gives the last day at midnight, and the offers last through that day. For
            // daily offers at 22:00, one day more leaves 7200 seconds.
            SetTimeLeft(today, dealEnd.AddDays(1));
            // The bit is read before it is cleared. With 5 coming in, the monthly kind finds its 4
            // set, and the caller gets 1 back.
            isFreePackNew = (notify & bit) != 0;
            notify &= ~bit;
        }
    }

    /// <summary>Something was bought here: level, deal and cells show it.</summary>
    public void UpdateUI()
    {
        ShowVip();
        // The gem deal ends with the purchase itself, without looking into the daily data again.
        if (ShopId == "gem")
            isDeal = false;
        ShowDeal();
        ReloadData();
    }

    public void ShowVipInfo() => VipInfoPopup.Open(levels);

    protected override void OnCreate()
    {
        _btnVip.Clicked += ShowVipInfo;
        this.RegisterListener<UpdateVipPointSignal>(_ =>
        {
            // Takes the present player data in place of what SetData was given, so that the new
            // points show.
            player = Admin.playerData;
            ShowVip();
        });
    }

    private void Head(string title, int banner, bool isVip)
    {
        _txtTitle.Value = Utilities.GetLocalize(title);
        // Banners stand in the order gems, daily, weekly, monthly, starter. A kind without one
        // keeps the picture that is there.
        if (banner < _lsBanners.Count)
            _imgBanner.Sprite = _lsBanners[banner];
        _txtCountdown.Object.SetActive(!isVip);
        _goVip.SetActive(isVip);
    }

    private void ShowVip()
    {
        VipProgress.Show(player, levels, _txtVipLevel, _txtVip, _txtVipProgress, _imgVipProgress);
        _txtVipTitle.Value = VipProgress.Title(player, levels);
    }

    private void ShowDeal() => _goDeal.SetActive(isDeal && Admin.IsShowDeal);

    // what doesn't fill a row stays away
    private async Task BuildRows(Routine routine)
    {
        await routine.NextFrame();
        foreach (var row in rows)
            row.Object.Destroy();
        rows.Clear();
        // Whole-number division: seven packs make two rows, and the seventh is not shown.
        for (var i = 0; i < packs.Count / PacksPerRow; i++)
            rows.Add(_rowTemplate.Copy(_content));
        ReloadData();
    }

    private void ReloadData()
    {
        // Each row gets the full list and its first place in it: row 0 starts at 0, row 1 at 3,
        // row 2 at 6.
        for (var i = 0; i < rows.Count; i++)
            rows[i].SetData(_dailyData, packs, i * PacksPerRow, dealEnd, isFreePackNew, isDeal, UpdateUI);
    }

    private void SetTimeLeft(DateTime from, DateTime to)
    {
        secondsLeft = (long)(to - from).TotalSeconds;
        // A starter offer whose time has passed gets its expired text at once, with no countdown.
        if (secondsLeft > 0)
            Repeat(CountDown, 0, 1);
        else
            End();
    }

    private void CountDown()
    {
        _txtCountdown.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(ShopId == "starter" ? "expires_in" : "refresh_in"), Utilities.GetTimesFormat(secondsLeft));
        // Compares first and lowers afterwards: from 3 the ticks show 3, 2 and 1, and the tick
        // that shows 1 also ends it.
        if (secondsLeft-- > 1)
            return;
        Cancel(CountDown);
        End();
    }

    private void End()
    {
        if (ShopId == "starter")
            _txtCountdown.Value = Utilities.GetLocalize("offers_expired");
        else
            _timeoutCB?.Invoke(ShopId);
    }
}
