/*
 * Shows the investment plan with its price and the list of goals, and sells it. SetData finds the
 * plan among the shop's packs, hides the panel if there is none, and fills the rows. A purchase
 * ends in OnBuySuccess, which notes it in the daily data and redraws price and goals.
 */
namespace Duskhollow;

/// <summary>A plan that is bought once. Then wins with different roles bring gems.</summary>
public sealed class InvestmentPanel : Component
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<InvestmentMission> _missionTemplate = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtTitle = null!;

    private List<SettingQuest> missions = [];
    private IReadOnlyDictionary<string, int> wins = new Dictionary<string, int>();
    private DailyData? _dailyData;
    private ItemShop? pack;
    private bool hasBought;

    /// <param name="dictRolesWin">Wins by the name of the role.</param>
    public void SetData(List<SettingQuest> lsSettingQuests, IReadOnlyDictionary<string, int> dictRolesWin, ShopIAP? shopPack, DailyData? dailyData)
    {
        (wins, _dailyData) = (dictRolesWin, dailyData);
        // The plan is the first limited offer with an unlockAdvancementQuest above zero;
        // OffersPanel lists those below one as starter packs.
        pack = shopPack?.lsShopPack?.Find(static pack => pack is { shop: TypeShop.LimitedOffer, unlockAdvancementQuest: > 0 });
        Object.SetActive(pack is not null);
        if (pack?.uid is not { } uid)
            return;
        // Sorts the caller's own list in place, easiest goal first.
        lsSettingQuests.Sort(static (one, other) => one.reqWin.CompareTo(other.reqWin));
        missions = lsSettingQuests;
        _txtTitle.Value = Utilities.GetLocalize(uid);
        _txtDescription.Value = Utilities.GetLocalize("desc_for_investment_offer");
        Utilities.SetPriceLocalize(uid, _txtPrice);
        // Comes after the price, whose text it replaces, and before the rows, which read
        // hasBought.
        if (dailyData?.dictPurchaseCount.ContainsKey(uid) == true)
            ShowBought();
        ShowMissions();
    }

    public void BuyInvestment()
    {
        if (pack is null)
            return;
        Utilities.FxButtonPress(Sounds, _btnBuy, false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        BuyIAPPackPopup.Open(pack, OnBuySuccess);
    }

    protected override void OnCreate() => _btnBuy.Clicked += BuyInvestment;

    private void OnBuySuccess()
    {
        Log.Info(nameof(InvestmentPanel), "Buy success cb for " + pack!.uid);
        // Noted before the check below, so that a panel opened later with this data knows of the
        // purchase even if this one is gone. Only the key is looked up here, not the time.
        if (_dailyData is not null)
            _dailyData.dictPurchaseCount[pack.uid!] = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        if (!this.Exists())
            return;
        ShowBought();
        ShowMissions();
    }

    private void ShowBought()
    {
        hasBought = true;
        _txtPrice.Value = Utilities.GetLocalize("PURCHASED");
        _btnBuy.Interactable = false;
    }

    /// <summary>
    /// A role without an entry in the wins counts as zero.
    /// </summary>
    private void ShowMissions() => _scroller.Show<InvestmentMission, SettingQuest>(
        missions, (row, mission) => row.SetData(_dailyData, mission, wins.GetValueOrDefault(mission.role ?? ""), hasBought), _missionTemplate);
}
