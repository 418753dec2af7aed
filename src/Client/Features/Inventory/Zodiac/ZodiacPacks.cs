namespace Duskhollow;

/// <summary>Everything that there is of one sign: its designs, and the packs or the prizes of the chosen one. Two menus show it.</summary>
internal sealed class ZodiacPacks
{
    private const float NoticeSeconds = 2;

    private readonly string tag;
    private readonly Parts parts;
    private readonly PopupManager popups = GameInstaller.Instance.GetManager<PopupManager>();
    private readonly AssetsManager assets = GameInstaller.Instance.GetManager<AssetsManager>();
    private string sign = "";

    public ZodiacPacks(string tag, Parts parts)
    {
        (this.tag, this.parts) = (tag, parts);
        parts.Bar.OnVariantClicked += UpdateUI;
        parts.Bar.OnProfileTagClicked += OnProfileTagClicked;
        parts.Info.Clicked += InfoZodiacClicked;
        parts.Prizes.Clicked += () =>
        {
            if (parts.Tags.Object.ActiveSelf)
                ShowPacks();
            else
                OnProfileTagClicked(sign);
        };
        Hide();
    }

    /// <summary>Shows a sign in its first design.</summary>
    public void Show(string zodiacName)
    {
        sign = zodiacName;
        parts.LeftSign.Sprite = parts.RightSign.Sprite = assets.GetIcon(zodiacName.ToLowerInvariant() + "_symbol");
        parts.Title.Value = Utilities.GetLocalize(zodiacName.ToLowerInvariant());
        ShowPacks();
        var variants = ZodiacCollection.VariantsOf(zodiacName, tag);
        if (variants.Count == 0)
        {
            ShowComingSoon();
            return;
        }

        // a sign with one design has no bar, and its prizes a button of their own
        parts.Prizes.Object.SetActive(variants.Count == 1);
        parts.Bar.SetData(zodiacName, variants);
    }

    public void Hide()
    {
        parts.Content.SetActive(false);
        parts.Bar.Object.SetActive(false);
        parts.Tags.Object.SetActive(false);
        parts.Prizes.Object.SetActive(false);
    }

    private void UpdateUI(string zodiacVariantName)
    {
        TrackingService.LogEvent("btn_" + zodiacVariantName);
        ShowPacks();
        var packs = ZodiacCollection.PacksOf(zodiacVariantName);
        if (packs.Count == 0)
            ShowComingSoon();
        for (var i = 0; i < parts.Cells.Length; i++)
        {
            parts.Cells[i].Object.SetActive(i < packs.Count);
            if (i < packs.Count)
                parts.Cells[i].SetData(zodiacVariantName.ToLowerInvariant(), packs[i], ZodiacCollection.Boxes);
        }
    }

    private void OnProfileTagClicked(string zodiacName)
    {
        if (parts.Tags.Object.ActiveSelf)
            return;
        parts.Content.SetActive(false);
        parts.Tags.Object.SetActive(true);
        parts.Tags.SetData(sign, InfoZodiacClicked);
    }

    private void ShowPacks()
    {
        parts.Tags.Object.SetActive(false);
        parts.Content.SetActive(true);
    }

    private void InfoZodiacClicked() => popups.ShowPopupGenericInfo(Utilities.GetLocalize("InfoZodiac"));

    private void ShowComingSoon() => popups.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("COMING_SOON"), NoticeSeconds);

    /// <summary>What it is made of, in the template of its menu.</summary>
    public sealed record Parts(
        SceneObject Content, ZodiacPackCell[] Cells, ZodiacVariantController Bar, ZodiacProfileTagInfoController Tags, Text Title, Image LeftSign, Image RightSign, Button Info, Button Prizes);
}
