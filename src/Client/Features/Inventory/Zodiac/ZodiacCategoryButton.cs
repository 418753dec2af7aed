/*
 * Draws one star sign with its notification, sale mark and the two icons that tell whether the
 * female and male outfits are owned. SetData stores the callback and the tag; OpenShop later
 * passes that tag to the callback.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A star sign. A tap opens its packs.</summary>
public sealed class ZodiacCategoryButton : Component
{
    [FromTemplate] private SceneObject notifyObj = null!;
    [FromTemplate] private Image femaleOwnedImg = null!;
    [FromTemplate] private Image maleOwnedImg = null!;
    [FromTemplate] private SceneObject saleObj = null!;
    [FromTemplate] private Text saleTxt = null!;

    private Action<string>? _onClicked;
    private string _tag = "";

    /// <param name="isOpen">Whether the sign is on sale yet.</param>
    /// <param name="tag">Name of the sign, which the callback gets.</param>
    public void SetData(AssetsManager assetsManager, Action<string> onClicked, bool isShowNotify, bool isOpen, string tag, bool isFemaleOwned, float salePercent, bool isMaleOwned)
    {
        (_onClicked, _tag) = (onClicked, tag);
        notifyObj.SetActive(isShowNotify);
        // A sign not yet open is only dimmed here, and loses both outfit icons below; the button
        // itself is not disabled.
        Box.Alpha = isOpen ? 1 : 0.5f;
        saleObj.SetActive(salePercent > 0);
        saleTxt.Value = salePercent.ToString("0.##", CultureInfo.CurrentCulture) + "%";
        femaleOwnedImg.Object.SetActive(isOpen);
        maleOwnedImg.Object.SetActive(isOpen);
        femaleOwnedImg.Sprite = assetsManager.GetIcon("icon_female_" + (isFemaleOwned ? "enable" : "disable"));
        maleOwnedImg.Sprite = assetsManager.GetIcon("icon_male_" + (isMaleOwned ? "enable" : "disable"));
    }

    /// <summary>
    /// Clears the notification first, so it is gone once the packs open. Before SetData there is no
    /// callback to call.
    /// </summary>
    public void OpenShop()
    {
        notifyObj.SetActive(false);
        _onClicked?.Invoke(_tag);
    }

    /// <summary>
    /// Presses the Button on the same object from code, as ZodiacMenuController.ShowTab does;
    /// without one nothing happens.
    /// </summary>
    public void Clicked() => Object.Get<Button>()?.Click();
}
