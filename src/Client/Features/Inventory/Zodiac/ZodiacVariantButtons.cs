/*
 * Two cells for the strip of one star sign: a design with picture and name, and the entry for the
 * prizes, which has neither. OnCreate hooks the button once, and SetData only swaps the name and
 * callback that the hook reads when clicked, so a cell can be given another entry without handlers
 * piling up.
 */
namespace Duskhollow;

/// <summary>A design of a star sign.</summary>
public sealed class ZodiacVariantButton : Component
{
    [FromTemplate] private SceneObject normalObj = null!;
    [FromTemplate] private SceneObject selectedObj = null!;
    [FromTemplate] private Image variantImg = null!;
    [FromTemplate] private SceneObject ownedObj = null!;
    [FromTemplate] private Text variantNameTxt = null!;

    private string _variantName = "";
    /// <summary>
    /// Null until SetData has run; a click before that does nothing.
    /// </summary>
    private Action<string>? _onClicked;

    public void SetData(string zodiacVariantName, bool isOwned, bool isSelected, Action<string>? cbOnClicked)
    {
        (_variantName, _onClicked) = (zodiacVariantName, cbOnClicked);
        // The name is the key for both lookups: "leo" asks for the icon "leo_symbol" and the text
        // "leo_variant".
        variantImg.Sprite = Assets.GetIcon(zodiacVariantName + "_symbol");
        variantNameTxt.Value = Utilities.GetLocalize(zodiacVariantName + "_variant");
        ownedObj.SetActive(isOwned);
        normalObj.SetActive(!isSelected);
        SetSelect(isSelected);
    }

    public void SetSelect(bool isSelected) => selectedObj.SetActive(isSelected);

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () => _onClicked?.Invoke(_variantName);
}

/// <summary>The prizes of a star sign.</summary>
public sealed class ZodiacProfileTagButton : Component
{
    [FromTemplate] private SceneObject normalObj = null!;
    [FromTemplate] private SceneObject selectedObj = null!;
    [FromTemplate] private SceneObject ownedObj = null!;

    private string _variantName = "";
    private Action<string>? _onClicked;

    public void SetData(string zodiacVariantName, bool isOwned, bool isSelected, Action<string>? cbOnClicked)
    {
        (_variantName, _onClicked) = (zodiacVariantName, cbOnClicked);
        ownedObj.SetActive(isOwned);
        // Normal and selected are opposites, so exactly one of the two is active after each call.
        normalObj.SetActive(!isSelected);
        selectedObj.SetActive(isSelected);
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () => _onClicked?.Invoke(_variantName);
}
