namespace Duskhollow;

/// <summary>The packs of one star sign.</summary>
public sealed class ZodiacPacksMenuController : BasePopup
{
    private const string TAG = nameof(ZodiacPacksMenuController);

    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private ZodiacPackCell[] _lsPackCell = null!;
    [FromTemplate] private ZodiacVariantController _zodiacVariantController = null!;
    [FromTemplate] private ZodiacProfileTagInfoController _profileTagInfoController = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgLeftSign = null!;
    [FromTemplate] private Image _imgRightSign = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnPrizes = null!;

    private ZodiacPacks packs = null!;

    public void SetData(string zodiacName) => packs.Show(zodiacName);

    protected override void OnCreate()
    {
        base.OnCreate();
        packs = new(TAG, new(_goContent, _lsPackCell, _zodiacVariantController, _profileTagInfoController, _txtTitle, _imgLeftSign, _imgRightSign, _btnInfo, _btnPrizes));
    }
}
