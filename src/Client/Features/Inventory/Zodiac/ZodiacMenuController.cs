namespace Duskhollow;

/// <summary>The collection of star signs in one view: all signs, then the packs of one.</summary>
public sealed class ZodiacMenuController : Component
{
    private const string TAG = nameof(ZodiacMenuController);

    [FromTemplate] private SceneObject _goCategory = null!;
    [FromTemplate] private ZodiacCategoryButton[] _lsCategoryBtn = null!;
    [FromTemplate] private ZodiacRewardCell _rewardFemale = null!;
    [FromTemplate] private ZodiacRewardCell _rewardMale = null!;
    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private ZodiacPackCell[] _lsPackCell = null!;
    [FromTemplate] private ZodiacVariantController _zodiacVariantController = null!;
    [FromTemplate] private ZodiacProfileTagInfoController _profileTagInfoController = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgLeftSign = null!;
    [FromTemplate] private Image _imgRightSign = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnPrizes = null!;
    [FromTemplate] private Button _btnClose = null!;

    private ZodiacSigns signs = null!;
    private ZodiacPacks packs = null!;
    private string title = "";

    /// <summary>Opens a sign, as a tap on it does.</summary>
    public void ShowTab(ZodiacShopType shopType) => _lsCategoryBtn.ElementAtOrDefault((int)shopType)?.Clicked();

    protected override void OnCreate()
    {
        title = _txtTitle.Value;
        signs = new(TAG, _lsCategoryBtn, _rewardFemale, _rewardMale, OnCategoryButtonClicked);
        packs = new(TAG, new(_goContent, _lsPackCell, _zodiacVariantController, _profileTagInfoController, _txtTitle, _imgLeftSign, _imgRightSign, _btnInfo, _btnPrizes));
        _btnClose.Clicked += CloseBtn_OnClicked;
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
        _txtTitle.Value = title;
        _btnClose.Object.SetActive(false);
        packs.Hide();
        _goCategory.SetActive(true);
        signs.SetRewardData();
    }
}
