/*
 * Switches one view between the list of star signs and the packs of a single sign. ZodiacSigns
 * draws the list and reports taps, ZodiacPacks on the same object draws the packs, and the close
 * button leads back. The list and the packs take turns: each handler hides one before showing the
 * other.
 */
namespace Duskhollow;

/// <summary>The collection of star signs in one view: all signs, then the packs of one.</summary>
public sealed class ZodiacMenuController : Component
{
    private const string TAG = nameof(ZodiacMenuController);

    [FromTemplate] private SceneObject _goCategory = null!;
    [FromTemplate] private ZodiacCategoryButton[] _lsCategoryBtn = null!;
    [FromTemplate] private ZodiacRewardCell _rewardFemale = null!;
    [FromTemplate] private ZodiacRewardCell _rewardMale = null!;
    [FromTemplate] private Button _btnClose = null!;

    private ZodiacSigns signs = null!;
    private ZodiacPacks packs = null!;

    /// <summary>Opens a sign, as a tap on it does.</summary>
    public void ShowTab(ZodiacShopType shopType) => _lsCategoryBtn.ElementAtOrDefault((int)shopType)?.Clicked();

    protected override void OnCreate()
    {
        packs = Object.Get<ZodiacPacks>()!;
        signs = new(TAG, _lsCategoryBtn, _rewardFemale, _rewardMale, OnCategoryButtonClicked);
        _btnClose.Clicked += CloseBtn_OnClicked;
        // Brings the view into its starting state by the same way as closing a sign. Both packs
        // and signs must be set by now, since the handler uses them.
        CloseBtn_OnClicked();
        signs.SetCategoryButton();
    }

    protected override void OnDestroyed() => signs.Stop();

    private void OnCategoryButtonClicked(string zodiacName)
    {
        _goCategory.SetActive(false);
        _btnClose.Object.SetActive(true);
        packs.Show(zodiacName);
    }

    // back to all signs
    private void CloseBtn_OnClicked()
    {
        _btnClose.Object.SetActive(false);
        packs.Hide();
        _goCategory.SetActive(true);
        // Draws the rewards anew on each return to the list, so progress made among the packs
        // shows up.
        signs.SetRewardData();
    }
}
