/*
 * Fills the view of one star sign and switches it between packs and prizes. Show sets the title
 * and symbols and gives the designs to the variant bar; the bar's events lead to UpdateUI for
 * packs or OnProfileTagClicked for prizes. ShowPacks and OnProfileTagClicked keep content and
 * prizes from being active together, and each ends in ShowWay, which sets the two switch buttons.
 * Hide clears it all away.
 */
namespace Duskhollow;

/// <summary>Everything that there is of one sign: its designs, and the packs or the prizes of the chosen one. Two menus show it.</summary>
public sealed class ZodiacPacks : Component
{
    private const string TAG = nameof(ZodiacPacks);

    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private ZodiacPackCell[] _lsPackCell = null!;
    [FromTemplate] private ZodiacVariantController _zodiacVariantController = null!;
    [FromTemplate] private ZodiacProfileTagInfoController _profileTagInfoController = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgLeftSign = null!;
    [FromTemplate] private Image _imgRightSign = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnPrizes = null!;
    [FromTemplate] private Button _btnPacks = null!;

    private string title = "";
    private string sign = "";
    /// <summary>
    /// Tells whether the variant bar offers the way to the prizes. It is also true while Show has
    /// no designs yet, which keeps both switch buttons hidden for a sign that has none.
    /// </summary>
    private bool hasBar;

    /// <summary>Shows a sign in its first design.</summary>
    public void Show(string zodiacName)
    {
        (sign, hasBar) = (zodiacName, true);
        _imgLeftSign.Sprite = _imgRightSign.Sprite = Assets.GetIcon(zodiacName.ToLowerInvariant() + "_symbol");
        _txtTitle.Value = Utilities.GetLocalize(zodiacName.ToLowerInvariant());
        ShowPacks();
        var variants = ZodiacCollection.VariantsOf(zodiacName, TAG);
        if (variants.Count == 0)
        {
            ShowComingSoon();
            return;
        }

        // a sign with one design has no bar, and its prizes a button of their own
        hasBar = variants.Count > 1;
        // hasBar is settled before this call because a variant event leads through UpdateUI to
        // ShowWay, which reads it.
        _zodiacVariantController.SetData(zodiacName, variants);
    }

    /// <summary>Makes room for the signs.</summary>
    public void Hide()
    {
        _txtTitle.Value = title;
        _goContent.SetActive(false);
        _zodiacVariantController.Object.SetActive(false);
        _profileTagInfoController.Object.SetActive(false);
        _btnPrizes.Object.SetActive(false);
        _btnPacks.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        // Keeps the template's title before Show overwrites it. Hide writes it back, so this has
        // to precede the Hide below.
        title = _txtTitle.Value;
        _zodiacVariantController.OnVariantClicked += UpdateUI;
        _zodiacVariantController.OnProfileTagClicked += OnProfileTagClicked;
        _btnInfo.Clicked += InfoZodiacClicked;
        // The lambda reads sign when tapped, so it follows the latest Show.
        _btnPrizes.Clicked += () => OnProfileTagClicked(sign);
        _btnPacks.Clicked += ShowPacks;
        Hide();
    }

    private void UpdateUI(string zodiacVariantName)
    {
        TrackingService.LogEvent("btn_" + zodiacVariantName);
        ShowPacks();
        var packs = ZodiacCollection.PacksOf(zodiacVariantName);
        if (packs.Count == 0)
            ShowComingSoon();
        // Runs over the cells, not the packs: with 3 packs the cells from index 3 on are switched
        // off, and packs beyond the last cell are not shown.
        for (var i = 0; i < _lsPackCell.Length; i++)
        {
            _lsPackCell[i].Object.SetActive(i < packs.Count);
            if (i < packs.Count)
                _lsPackCell[i].SetData(zodiacVariantName.ToLowerInvariant(), packs[i], ZodiacCollection.Boxes);
        }
    }

    private void OnProfileTagClicked(string zodiacName)
    {
        // A second tap while the prizes are open changes nothing and spares loading their models
        // again.
        if (_profileTagInfoController.Object.ActiveSelf)
            return;
        _goContent.SetActive(false);
        _profileTagInfoController.Object.SetActive(true);
        // Uses the sign kept by Show, not the name that came with the event.
        _profileTagInfoController.SetData(sign, InfoZodiacClicked);
        ShowWay();
    }

    private void ShowPacks()
    {
        _profileTagInfoController.Object.SetActive(false);
        _goContent.SetActive(true);
        ShowWay();
    }

    private void ShowWay()
    {
        // Without a bar exactly one of the two buttons shows: prizes while the packs are visible,
        // packs while they are not. With a bar both stay hidden.
        _btnPrizes.Object.SetActive(!hasBar && _goContent.ActiveSelf);
        _btnPacks.Object.SetActive(!hasBar && !_goContent.ActiveSelf);
    }

    private void InfoZodiacClicked() => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("InfoZodiac"));

    private void ShowComingSoon() => Notices.Show("COMING_SOON");
}
