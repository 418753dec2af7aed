/*
 * Trades fragments of one rarity for fewer of the next, by the forge rule that SetData receives.
 * The slider counts the fragments to be made; Used derives the cost from it, and
 * OnSlideValueChanged rewrites the three amounts. The upgrade goes to the service first, and only
 * a success lowers the local balance and opens the rewards. Closing the rewards or confirming the
 * error ends in Close, which hides this popup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Turns fragments into fewer, better ones.</summary>
public sealed class UpgradeFragmentPopup : BasePopup
{
    private const string TAG = "UpgradeFragmentPopupTag";

    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private Image _currentLevelBgImg = null!;
    [FromTemplate] private Image _currentLevelImg = null!;
    [FromTemplate] private Text _currentLevelNameTxt = null!;
    [FromTemplate] private Text _currentLevelQtyTxt = null!;
    [FromTemplate] private Image _nextLevelBgImg = null!;
    [FromTemplate] private Image _nextLevelImg = null!;
    [FromTemplate] private Text _nextLevelNameTxt = null!;
    [FromTemplate] private Text _nextLevelQtyTxt = null!;
    [FromTemplate] private Button _upgradeBtn = null!;
    [FromTemplate] private Button _minusBtn = null!;
    [FromTemplate] private Button _plusBtn = null!;
    [FromTemplate] private Bar _slider = null!;
    [FromTemplate] private Text _consumedTxt = null!;

    /// <summary>
    /// Empty objects until SetData, so that Used and the labels can be worked out without null
    /// checks.
    /// </summary>
    private ForgeFragmentSetting _setting = new();
    private BagItemUiData _item = new();

    private int Made => (int)_slider.Value;

    /// <summary>
    /// What the upgrade costs: with 10 required for one, making 4 uses 40.
    /// </summary>
    private int Used => Made * _setting.materialFragRequired;

    public void SetData(BagItemUiData item, ForgeFragmentSetting setting)
    {
        (_item, _setting) = (item, setting);
        var (rarity, better) = (FragmentName.RarityOf(item.itemId), setting.forgedFrag ?? "");
        Show(_currentLevelBgImg, _currentLevelImg, _currentLevelNameTxt, rarity);
        Show(_nextLevelBgImg, _nextLevelImg, _nextLevelNameTxt, better);
        // A rule that requires nothing would divide by zero, so it allows nothing. Otherwise 45
        // fragments at 10 each give 4 and a range of 1 to 4; 9 give 0, and the button answers with
        // a notice.
        var most = setting.materialFragRequired > 0 ? item.quantity / setting.materialFragRequired : 0;
        _slider.SetRange(Math.Min(1, most), most, whole: true);
        _slider.Value = most;
        OnSlideValueChanged();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _slider.Changed += _ => OnSlideValueChanged();
        _minusBtn.Clicked += () => _slider.Value--;
        _plusBtn.Clicked += () => _slider.Value++;
        _upgradeBtn.Clicked += UpgradeBtn_OnClicked;
    }

    /// <summary>
    /// The rarity comes from an item's id or from the rule. The icon is looked up in lower case,
    /// the ground with the rarity just as it is given.
    /// </summary>
    private void Show(Image ground, Image icon, Text name, string rarity)
    {
        ground.Sprite = Assets.GetIcon(rarity);
        icon.Sprite = Assets.GetIcon("frag" + rarity.ToLowerInvariant());
        name.Value = FragmentName.Of(rarity);
    }

    private void OnSlideValueChanged()
    {
        // What would be left after the upgrade, not what is owned: 45 less 40 shows 5.
        _currentLevelQtyTxt.Value = (_item.quantity - Used).ToString("N0", CultureInfo.CurrentCulture);
        _nextLevelQtyTxt.Value = Made.ToString("N0", CultureInfo.CurrentCulture);
        _consumedTxt.Value = Used.ToString("N0", CultureInfo.CurrentCulture);
    }

    // it stays covered: when the player closes the answer, this closes, too
    private async void UpgradeBtn_OnClicked()
    {
        // Copied before the wait, so that the balance and the rewards match what was sent.
        var (made, used) = (Made, Used);
        if (made < 1)
        {
            Notices.Show("NOT_ENOUGHT_FRAG");
            return;
        }

        _loadingObj.SetActive(true);
        // The service gets the number to be made, not the number used up.
        var response = await Waiting.For(Playfab.ApiService.Quietly.UseFragment("upgrade", _item.itemId, made));
        if (response.HasError)
        {
            // The service's own message comes first; the general error stands in when that is
            // missing or empty.
            var reason = response.result?.message is { Length: > 0 } message ? message : response.error;
            Log.Error(TAG, "Upgrade Failed\n" + reason);
            Popups.ShowPopupGenericError(Utilities.GetLocalize(reason), cbOK: Close);
            return;
        }

        // the settings write some names differently
        var better = "frag" + _setting.forgedFrag;
        // Compares without regard to case, so that the rewards get the spelling of Currency. A
        // name that isn't among these five goes through as it was put together.
        var code = Array.Find(
            [Currency.FRAG_COMMON, Currency.FRAG_RARE, Currency.FRAG_EPIC, Currency.FRAG_LEGENDARY, Currency.FRAG_MYTHICAL],
            known => known.Equals(better, StringComparison.OrdinalIgnoreCase));
        CurrencyManager.Instance.Consume(_item.itemId, used, "upgrade_frag");
        var rewards = Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!);
        rewards.SetDataCurrency(new Dictionary<string, int> { [code ?? better] = made }, "");
        rewards.CallbackClosePopup = Close;
    }

    private void Close()
    {
        // Runs from callbacks of other popups, by which time this one may be gone.
        if (this.Exists())
            Hide();
    }
}
