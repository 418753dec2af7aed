/*
 * Holds the popup that raises the clan's level and the one that sells support packs. Both check
 * what they can on the client first, then call the service under ClanScreens.Wait, and call
 * ClanScreens.ReadAnew before they tell their opener through the callback given to SetData. Each
 * pack cell only checks the daily limit and raises OnBuyPack; the popup around it does the buying.
 * Because a popup can close during a wait, its own display is touched only after Exists is asked.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the clan's next level asks for, and the way to it.</summary>
public sealed class ClanLevelUpPopup : BasePopup
{
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Toggle _tgActivePoint = null!;
    [FromTemplate] private Text _txtActivePointCondition = null!;
    [FromTemplate] private Toggle _tgSkin = null!;
    [FromTemplate] private SceneObject _goSkinCondition = null!;
    [FromTemplate] private Text _txtSkinCondition = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Button _btnLevelUp = null!;

    private Clan clan = new();
    private ClanSetting currentLevelSetting = new();
    private Action? onLevelUpSuccess;

    public void SetData(Clan clanData, Action onLevelUpSuccess)
    {
        (clan, this.onLevelUpSuccess) = (clanData, onLevelUpSuccess);
        // Both rows must exist, but the conditions come from the present level's row: a clan at
        // level 3 pays what row 3 asks in order to reach level 4. Without a row 4 the popup shows
        // the notice and closes.
        if (ClanWorld.GetLevel(clan.level + 1) is null || ClanWorld.GetLevel(clan.level) is not { } setting)
        {
            Notices.Show("Clan_Level_Up_Max_Level");
            Hide();
            return;
        }

        currentLevelSetting = setting;
        _txtPrice.Value = Utilities.FormatNumberWithCommas(setting.upgradePrice);
        _txtActivePointCondition.Value = Fill("CLAN_LEVEL_UP_ACTIVE_POINT_CONDITION", setting.activePointRequired);
        _tgActivePoint.Choose(clan.levelProgressActivePoint >= setting.activePointRequired);
        // A level that asks for no skins hides this condition, and BtnLevelUp_OnClicked skips the
        // matching check.
        _goSkinCondition.SetActive(setting.skinRequired > 0);
        _txtSkinCondition.Value = Fill("CLAN_LEVEL_UP_SKIN_CONDITION", setting.skinRequired);
        ShowSkins();

        // others see how far the clan is
        _txtDesc.Value = ClanScreens.MayDecide ? Fill("CLAN_LEVEL_UP_DESC", clan.level, clan.level + 1) : Fill("CLAN_LEVEL_UP_OTHERS", clan.level + 1);
        _btnLevelUp.Object.SetActive(ClanScreens.MayDecide);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnLevelUp.Clicked += BtnLevelUp_OnClicked;
        // Skins are judged from the shop's data, which can arrive after SetData, so the toggle is
        // set again on each update. OnDestroyed has to detach the handler, or the world would go
        // on calling a popup that is gone.
        ClanScreens.World.ClanShopUpdated += ShowSkins;
    }

    protected override void OnDestroyed() => ClanScreens.World.ClanShopUpdated -= ShowSkins;

    private static string Fill(string key, int first, int? second = null) =>
        Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), first.ToString(CultureInfo.InvariantCulture), second?.ToString(CultureInfo.InvariantCulture));

    // the shop may still be on its way
    private void ShowSkins() => _tgSkin.Choose(ClanScreens.World.IsClanBoughtAllSkin(currentLevelSetting.skinRequired));

    private void BtnLevelUp_OnClicked()
    {
        // The conditions are tried in the order points, fund, skins, and only the first that fails
        // gives a notice. The price is held against the clan's gemFund, not the player's own gems:
        // a fund of 500 and a price of 800 stop at the second notice.
        if (clan.levelProgressActivePoint < currentLevelSetting.activePointRequired)
            Notices.Show("CLAN_LEVEL_UP_NOT_ENOUGH_ACTIVE_POINT");
        else if (clan.gemFund < currentLevelSetting.upgradePrice)
            Notices.Show("NotEnoughGemsInFund");
        else if (currentLevelSetting.skinRequired >= 1 && !ClanScreens.World.IsClanBoughtAllSkin(currentLevelSetting.skinRequired))
            Notices.Show("CLAN_LEVEL_UP_NOT_ENOUGH_SKIN");
        else
            ClanScreens.Wait(LevelUp).Forget();
    }

    private async Task LevelUp()
    {
        // A null answer leaves the popup open, so the player can try again.
        if (await ClanScreens.Service.LevelUpClan() is null)
            return;
        if (this.Exists())
            Hide();
        // The opener is told only if reading anew succeeded, as it redraws from the world's clan.
        if (await ClanScreens.ReadAnew())
            onLevelUpSuccess?.Invoke();
    }
}

/// <summary>Packs by which a player brings the clan activity.</summary>
public sealed class ClanSupportPackPopup : BasePopup
{
    [FromTemplate] private ClanSupportPackViewController[] _lsSupportPack = [];

    private Action? onBuySupportPackSuccess;

    public void SetData(Action onBuySupportPackSuccess)
    {
        this.onBuySupportPackSuccess = onBuySupportPackSuccess;
        ShowPacks();
    }

    private void ShowPacks()
    {
        var (setting, today) = (ClanScreens.Setting, GlobalData.Get<PlayerClanDailyData>() ?? new());
        var packs = setting.lsClanGiftBox;
        // The template fixes the number of slots. With four slots and three packs the fourth is
        // hidden; a fifth pack would not be shown.
        for (var i = 0; i < _lsSupportPack.Length; i++)
        {
            _lsSupportPack[i].Object.SetActive(i < packs.Count);
            if (i < packs.Count)
                _lsSupportPack[i].SetData(setting, packs[i], today);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The event carries the pack that the cell holds at the time of the tap, so refilling the
        // cells in ShowPacks needs no new subscription.
        foreach (var pack in _lsSupportPack)
            pack.OnBuyPack += box => ClanScreens.Wait(() => OnBuyPack(box)).Forget();
    }

    private async Task OnBuyPack(ClanGiftBoxSetting box)
    {
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, box.price))
        {
            Notices.Show("NOT_ENOUGH_GEM");
            return;
        }

        // The gems are taken from the player's balance only after the service has accepted the
        // gift, so an error costs nothing here.
        if ((await ClanScreens.Api.SendClanGift(box.giftId)).HasError)
            return;
        CurrencyManager.Instance.Consume(Currency.GEM, box.price, "BuyClanSupportPack");
        await ClanScreens.ReadAnew();
        // ShowPacks fetches the daily record again, so that the cells check the limit against the
        // newest points. The callback below runs even if the popup has closed, since the page
        // behind it still has to be redrawn.
        if (this.Exists())
            ShowPacks();
        onBuySupportPackSuccess?.Invoke();
        Notices.Show("BUY_SUCCESS");
    }
}

/// <summary>A pack that brings the clan activity.</summary>
public sealed class ClanSupportPackViewController : Component
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtReward = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Button _btnBuyPack = null!;

    private ClanV2Setting clanV2Setting = new();
    private ClanGiftBoxSetting supportPackSetting = new();
    private PlayerClanDailyData playerClanDailyData = new();

    public event Action<ClanGiftBoxSetting>? OnBuyPack;

    public void SetData(ClanV2Setting clanV2Setting, ClanGiftBoxSetting supportPackSetting, PlayerClanDailyData playerClanDailyData)
    {
        (this.clanV2Setting, this.supportPackSetting, this.playerClanDailyData) = (clanV2Setting, supportPackSetting, playerClanDailyData);
        _txtName.Value = Utilities.GetLocalize(supportPackSetting.giftId);
        _txtReward.Value = supportPackSetting.actionPoint.ToString("N0", CultureInfo.CurrentCulture);
        _imgIcon.Sprite = Assets.GetIcon(supportPackSetting.giftId);
        _txtPrice.Value = Utilities.FormatNumberWithCommas(supportPackSetting.price);
    }

    protected override void OnCreate() => _btnBuyPack.Clicked += () =>
    {
        // Compares what was earned so far, without the pack's own points: at a limit of 1000, a
        // player with 990 may still buy a pack of 100, but one with 1000 may not.
        if (playerClanDailyData.earnedActivePoint >= clanV2Setting.maxDailySupportActivePointPerMember)
            Notices.Show("CLAN_DAILY_ACTIVE_POINT_MAX_REACHED");
        else
            OnBuyPack?.Invoke(supportPackSetting);
    };
}
