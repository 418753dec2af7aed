/*
 * Shows a board of prizes with two tabs, one paid from the clan's fund and one from the player's
 * gems. SetData receives the clan and its settings, fits the cells to the screen and calls
 * ShowTab, which fills header, prices and board for currentTab. The clan's prizes come with the
 * settings, the player's are fetched when that tab first needs them. The spin buttons lead to Spin
 * in the other half of the class; spinState is shared with it and keeps the tab fixed while the
 * light runs.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

public enum ClanSpinTab
{
    Player = 0,
    Clan = 1,
}

/// <summary>
/// Goes from NotStart to SpinPlayingAnimation when the light begins, and back to NotStart when the
/// turn ends. SpinComplete comes only from the skip button and tells the animation to start no
/// further run.
/// </summary>
public enum ClanSpinState
{
    NotStart = 0,
    SpinPlayingAnimation = 1,
    SpinComplete = 2,
}

/// <summary>A board of prizes over which a light runs: one paid by the clan, one by the player.</summary>
public sealed partial class ClanSpinViewController : Component
{
    private const float SCREEN_TOP_OFFET = 130;
    private const float SCREEN_BOTTOM_OFFET = 130;
    private const float Locked = 0.5f;
    private const float SMALL_SCREEN_HEIGHT = 1920;
    private const float MEDIUM_SCREEN_HEIGHT = 2144;

    [FromTemplate] private ClanHeaderCellViewController _clanHeaderCellViewController = null!;
    /// <summary>
    /// Their order is the path of the light, and their number sets the length of a round.
    /// </summary>
    [FromTemplate] private DiceGameCell[] lsDiceCellData = [];
    [FromTemplate] private Grid _gridBoard = null!;
    [FromTemplate] private Tab _btnTabPlayer = null!;
    [FromTemplate] private Tab _btnTabClan = null!;
    [FromTemplate] private SceneObject _imgPlayerBg = null!;
    [FromTemplate] private SceneObject _imgClanBg = null!;
    [FromTemplate] private SceneObject _goPlayerDecor = null!;
    [FromTemplate] private SceneObject _goClanDecor = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtCurrency = null!;
    [FromTemplate] private Button _btnSpinOne = null!;
    [FromTemplate] private Image _imgSpinOne = null!;
    [FromTemplate] private Text _txtSpinOne = null!;
    [FromTemplate] private Button _btnSpinTen = null!;
    [FromTemplate] private Image _imgSpinTen = null!;
    [FromTemplate] private Text _txtSpinTen = null!;
    [FromTemplate] private Button _btnSpinSkip = null!;
    [FromTemplate(Optional = true)] private ClanSpinTab currentTab = ClanSpinTab.Player;
    [FromTemplate(Optional = true)] private SKSize cellSizeSmall = new(95, 95);
    [FromTemplate(Optional = true)] private SKSize cellSizeMedium = new(140, 140);
    [FromTemplate(Optional = true)] private SKSize cellSizeLarge = new(180, 180);
    [FromTemplate(Optional = true)] private int textSizeSmall = 28;
    [FromTemplate(Optional = true)] private int textSizeMedium = 32;
    [FromTemplate(Optional = true)] private int textSizeLarge = 32;

    private ClanWorld _clanWorld = null!;
    /// <summary>
    /// Null until the service has given it, then kept for later visits to the tab. After a null
    /// answer it is asked for again the next time the player's tab is shown.
    /// </summary>
    private RoiSpinnerSetting? memberSpinner;
    private ClanSpinV2Setting clanSpinV2Setting = new();
    private Clan clan = new();
    private ClanSpinState spinState;
    private int textSize;

    /// <summary>The light begins to run; nothing else may be opened until it stands.</summary>
    public event Action? OnSpinStart;

    public event Action? OnSpinComplete;

    /// <summary>
    /// The first price row counts. Null while the setting hasn't arrived, or when it has no rows.
    /// </summary>
    private RoiSpinnerPriceData? MemberPrice => memberSpinner?.LsRoiSpinnerPriceData.FirstOrDefault();

    public void SetData(Clan clanData, ClanSpinV2Setting clanSpinV2Setting)
    {
        (clan, this.clanSpinV2Setting) = (clanData, clanSpinV2Setting);
        _clanHeaderCellViewController.SetData(clan, isMyClan: true, isShowBackground: true);
        // The offsets add 260 to the height of the box, so a box of up to 1660 gets small cells,
        // one of up to 1884 medium ones, and a taller one large ones.
        var (cell, text) = (Box.Height + SCREEN_TOP_OFFET + SCREEN_BOTTOM_OFFET) switch
        {
            <= SMALL_SCREEN_HEIGHT => (cellSizeSmall, textSizeSmall),
            <= MEDIUM_SCREEN_HEIGHT => (cellSizeMedium, textSizeMedium),
            _ => (cellSizeLarge, textSizeLarge),
        };
        _gridBoard.Cell = cell;
        // Must be set before ShowTab, because SetSpinBoard gives this size to the cells.
        textSize = text;
        ShowTab();
    }

    protected override void OnCreate()
    {
        // Fetched here, before the buttons are wired, since Spin and Grant use it.
        _clanWorld = ClanScreens.World;
        _btnTabPlayer.Clicked += () => Choose(ClanSpinTab.Player);
        _btnTabClan.Clicked += () => Choose(ClanSpinTab.Clan);
        _btnSpinOne.Clicked += () => Spin(1);
        _btnSpinTen.Clicked += () => Spin(10);
        _btnSpinSkip.Clicked += () =>
        {
            _btnSpinSkip.Object.SetActive(false);
            spinState = ClanSpinState.SpinComplete;
        };
    }

    private void Choose(ClanSpinTab tab)
    {
        // While the light runs, the tab stays, as another one would put other prizes under it.
        // ShowTab is called all the same, so that the marked tab button agrees with currentTab.
        if (spinState != ClanSpinState.SpinPlayingAnimation)
            currentTab = tab;
        ShowTab();
    }

    private void ShowTab()
    {
        var isClan = currentTab == ClanSpinTab.Clan;
        (isClan ? _btnTabClan : _btnTabPlayer).Choose(true);
        foreach (var part in new[] { _imgClanBg, _goClanDecor })
            part.SetActive(isClan);
        foreach (var part in new[] { _imgPlayerBg, _goPlayerDecor })
            part.SetActive(!isClan);

        // they can be pressed before their time, and say then what is missing
        SetSpinButtonVisable(spinState == ClanSpinState.NotStart);
        // Dimming is only a sign: Spin itself checks the level and shows the notice.
        _btnSpinOne.Alpha = _btnSpinTen.Alpha = clan.level < ClanScreens.Setting.unlockSpinLevel ? Locked : 1;
        if (isClan)
            SetDataForClanTab();
        else
            SetDataForPlayerTab();
    }

    private void SetDataForClanTab()
    {
        var price = clanSpinV2Setting.spinPriceSetting;
        ShowMoney("cg", clan.gemFund, price.spinOnePrice, price.spinTenPrice);
        // A prize that lasts for days shows the days in place of its quantity, as Grant does for
        // the items won: 7 days and quantity 1 appear as 7.
        SetSpinBoard(clanSpinV2Setting.lsClanSpinReward.ConvertAll(static prize => new DiceCellData
        {
            reward = prize.rewardId,
            quantity = prize.rewardDayDuration >= 1 ? prize.rewardDayDuration : prize.quantity,
            rate = prize.rate,
            spinCellNormal = "spin_cell_clan",
            spinCellSpecial = "spin_cell_special",
        }));
    }

    /// <summary>
    /// The first visit waits for the service, so the rest of the method may run after ShowTab has
    /// returned. Later visits find the setting and fill the board at once.
    /// </summary>
    private async void SetDataForPlayerTab()
    {
        if (memberSpinner is null)
            await ClanScreens.Wait(async () => memberSpinner = await Playfab.PlayerService.GetClanSpinSetting());

        // the player may have gone to the other tab meanwhile
        if (!this.Exists() || currentTab != ClanSpinTab.Player)
            return;
        if (MemberPrice is not { } price)
        {
            // Without a price there is nothing to pay with, and SpinPlayer relies on MemberPrice
            // being there, so the buttons are taken away.
            SetSpinButtonVisable(false);
            return;
        }

        // The prices are cut to whole numbers, just as SpinPlayer does when it charges, so the
        // label and the charge agree.
        ShowMoney(price.currencyId.ToLowerInvariant(), CurrencyManager.Instance.Shown(Currency.GEM), (int)price.oneTimePrice, (int)price.tenTimesPrice);
        SetSpinBoard(memberSpinner!.LsItemReward.ConvertAll(static prize => new DiceCellData
        {
            reward = prize.reward ?? "",
            quantity = prize.quantity,
            rate = prize.rate,
            spinCellNormal = "spin_cell_member",
            spinCellSpecial = "spin_cell_special",
        }));
    }

    private void ShowMoney(string icon, int balance, int one, int ten)
    {
        _imgCurrency.Sprite = _imgSpinOne.Sprite = _imgSpinTen.Sprite = Assets.GetIcon(icon);
        ShowBalance(balance);
        _txtSpinOne.Value = one.ToString(CultureInfo.InvariantCulture);
        _txtSpinTen.Value = ten.ToString(CultureInfo.InvariantCulture);
        // Each button is judged by its own price: with a balance of 50 and prices of 10 and 90,
        // only the one for ten turns becomes silent. An exact balance is enough.
        _btnSpinOne.SetState("silent", balance < one);
        _btnSpinTen.SetState("silent", balance < ten);
    }

    private void ShowBalance(int balance) => _txtCurrency.Value = Utilities.FormatNumberWithCommas(balance);

    private void SetSpinBoard(List<DiceCellData> cells)
    {
        // Stops at the shorter of the two: prizes beyond the last cell aren't shown, and cells
        // without a prize keep what they had.
        for (var i = 0; i < Math.Min(cells.Count, lsDiceCellData.Length); i++)
        {
            lsDiceCellData[i].SetData(cells[i], Assets);
            lsDiceCellData[i].SetTextSize(textSize);
        }
    }

    private void SetSpinButtonVisable(bool visible)
    {
        _btnSpinOne.Object.SetActive(visible);
        _btnSpinTen.Object.SetActive(visible);
    }
}
