/*
 * Shows one kind of fragment and lets the player combine it into outfits or go on to upgrading it.
 * SetData fills the labels and sets the slider, whose unit is outfits, not fragments; each change
 * of the slider ends in ValueChangeCheck, which rewrites both counters. Combining asks the service
 * first, and only when it has granted something is the local balance lowered and the rewards
 * opened. Upgrading hands the item and its forge rule to UpgradeFragmentPopup. FragmentName turns
 * ids into rarities and rarities into names for both popups.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Makes outfits of fragments. Which ones, nobody knows before.</summary>
public sealed class ItemInBagPopup : BasePopup
{
    /// <summary>So many fragments are one skin.</summary>
    private const int FragmentsForOne = 60;

    /// <summary>With fewer there is nothing to upgrade.</summary>
    private const int FewFragments = 5;

    private const float NoticeSeconds = 2;
    private const float LongNoticeSeconds = 2.5f;

    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private Text _nameFragTxt = null!;
    [FromTemplate] private Button _combineBtn = null!;
    [FromTemplate] private Button _minusBnt = null!;
    [FromTemplate] private Button _plusBtn = null!;
    [FromTemplate] private Button _upgradeBtn = null!;
    [FromTemplate] private Bar _quantitySlider = null!;
    [FromTemplate] private Text _resultCombineTxt = null!;
    [FromTemplate] private Text _resultSliderTxt = null!;
    [FromTemplate] private Image _bgItemImg = null!;
    [FromTemplate] private Image _iconItemImg = null!;
    [FromTemplate] private Text _quantityItemTxt = null!;

    private ForgeFragmentSetting? _forgeSetting;
    private BagItemUiData _itemInBag = new();

    /// <summary>
    /// Outfits chosen, not fragments; the slider moves in whole steps, so the cast drops nothing.
    /// </summary>
    private int Times => (int)_quantitySlider.Value;

    public void SetData(BagItemUiData item)
    {
        _itemInBag = item;
        var rarity = FragmentName.RarityOf(item.itemId);
        // The last rule for this rarity wins. Without one this stays null, and the upgrade button
        // answers with a notice.
        _forgeSetting = GlobalData.Get<ForgeFragment>()?.setting?.FindLast(rule => rule.materialFrag == rarity);
        _iconItemImg.Sprite = Assets.GetIcon(item.itemId.ToLowerInvariant());
        _bgItemImg.Sprite = Assets.GetIcon(rarity);
        _quantityItemTxt.Value = item.quantity.ToString("N0", CultureInfo.CurrentCulture);
        _nameFragTxt.Value = FragmentName.Of(rarity);
        // Whole division: 150 fragments give 2 outfits and a range of 1 to 2, while 59 give 0 and
        // a range of 0 to 0, which CombineClicked turns away.
        var most = item.quantity / FragmentsForOne;
        _quantitySlider.SetRange(Math.Min(1, most), most, whole: true);
        _quantitySlider.Value = most;
        // Called directly because the counters also depend on the item, which can change while the
        // slider's value stays the same.
        ValueChangeCheck();
    }

    /// <summary>Also runs when the player closes it.</summary>
    public void SetCallback(Action? cbClose)
    {
        if (cbClose is null)
            return;
        // Either button may be missing. Each call adds its handler to those already there.
        foreach (var way in new[] { closeBtn, tapOutCloseBtn })
            if (way is not null)
                way.Clicked += cbClose;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _quantitySlider.Changed += _ => ValueChangeCheck();
        _minusBnt.Clicked += () => _quantitySlider.Value--;
        _plusBtn.Clicked += () => _quantitySlider.Value++;
        _combineBtn.Clicked += CombineClicked;
        _upgradeBtn.Clicked += UpgradeBtn_OnClicked;
    }

    private void ValueChangeCheck()
    {
        _resultCombineTxt.Value = $"{Times:N0}/{_quantitySlider.Max:N0}";
        _resultSliderTxt.Value = $"{Times * FragmentsForOne:N0}/{_itemInBag.quantity:N0}";
    }

    private void CombineClicked()
    {
        if (Times < 1 || _itemInBag.quantity < Times * FragmentsForOne)
            Notice(Utilities.GetLocalize("NOT_ENOUGHT_FRAG"), NoticeSeconds);
        else
            Combine(Times);
    }

    /// <summary>
    /// Takes the number of outfits as an argument, so the amount booked after the wait is the
    /// amount that was sent.
    /// </summary>
    private async void Combine(int quantity)
    {
        _loadingObj.SetActive(true);
        try
        {
            var response = await Playfab.ApiService.UseFragment("combine", _itemInBag.itemId, quantity);
            // the player has been told
            if (response.HasError)
                return;
            // An answer without a single granted item counts as a failure, even though the service
            // reported no error.
            if (Utilities.DeserializeObject<GrantedItemsResult>($"{response.result?.data}") is not { lsGrantedItem: { Count: > 0 } granted })
            {
                Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
                if (this.Exists())
                    Hide();
                return;
            }

            // The service was told 2 for two outfits; the local balance loses 2 × 60 = 120
            // fragments. This happens even if the popup has gone during the wait.
            CurrencyManager.Instance.Consume(_itemInBag.itemId, quantity * FragmentsForOne, "combine_frag");
            if (this.Exists())
                Hide();
            Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!).SetDataSkin([.. granted.Select(static item => Find(item.itemId))], "");
        }
        finally
        {
            // Reached after the early returns and after an exception, too; the popup may no longer
            // exist by then.
            if (this.Exists())
                _loadingObj.SetActive(false);
        }
    }

    /// <summary>
    /// A skin missing from the loaded list still appears among the rewards, with nothing but its
    /// id.
    /// </summary>
    private static ItemSkin Find(string id) => GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == id) ?? new ItemSkin { item_id = id };

    private void UpgradeBtn_OnClicked()
    {
        if (_forgeSetting is null)
        {
            Notice(Utilities.GetLocalizeParameter(Utilities.GetLocalize("Cannot_Upgrade_Fragment"), _nameFragTxt.Value), LongNoticeSeconds);
            return;
        }

        // The count must be above the limit: 6 goes on, 5 gets the notice.
        if (_itemInBag.quantity <= FewFragments)
        {
            Notice(Utilities.GetLocalize("NOT_ENOUGHT_FRAG"), LongNoticeSeconds);
            return;
        }

        Popups.ShowPopup<UpgradeFragmentPopup>(UtilityUI.canvasOverlayTf!).SetData(_itemInBag, _forgeSetting);
        Hide();
    }

    private void Notice(string text, float seconds) => Popups.ShowNotice(UtilityUI.canvasOverlayTf, text, seconds);
}

/// <summary>The words in the ids of fragments.</summary>
internal static class FragmentName
{
    /// <summary>
    /// RarityOf cuts by this length without comparing the text, so an id needs at least five
    /// characters or the index throws.
    /// </summary>
    private const string Prefix = "frag";

    /// <summary>"Rare" of "fragRare".</summary>
    public static string RarityOf(string fragmentId) => char.ToUpperInvariant(fragmentId[Prefix.Length]) + fragmentId[(Prefix.Length + 1)..];

    /// <summary>What players call the fragments of a rarity.</summary>
    public static string Of(string rarity) => Utilities.FirstLetterToUpperCase(Utilities.GetLocalize(Prefix + rarity.ToLowerInvariant()))!;
}
