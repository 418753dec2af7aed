/*
 * Fills a cell with the picture, amount and background of one prize. SetData does it all in one
 * call and may be called again with another prize, as it sets the amount, its visibility and the
 * background each time; the SkinPicture is made for the first skin, used again for later ones and
 * disposed with the cell.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One thing that a turn of a wheel has given.</summary>
public sealed class WheelResultCell : Component
{
    [FromTemplate] private Image _itemImg = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Text _itemQuantityTxt = null!;
    [FromTemplate(Optional = true)] private bool _isShowQuantity;
    [FromTemplate(Optional = true)] private Image? _imgGender;
    [FromTemplate(Optional = true)] private Text? _txtName;

    private SkinPicture? picture;

    public void SetData(string itemId, int quantity, bool isSkin)
    {
        // Overwrites what the template gave: 1 hides the amount, 2 or more shows it.
        _isShowQuantity = quantity > 1;
        _itemQuantityTxt.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
        _itemQuantityTxt.Object.SetActive(_isShowQuantity);
        // The name of the rarity is the name of the icon: a skin of unknown rarity gets Epic, and
        // what is no skin gets Common.
        _imgBg.Sprite = Assets.GetIcon((isSkin ? RewardCellView.RarityOf(itemId) ?? Rarity.Epic : Rarity.Common).ToString());
        RewardCellView.ShowWhoseIs(itemId, _imgGender);
        if (_txtName is not null)
            _txtName.Value = RewardCellView.NameOf(itemId, quantity);
        if (isSkin)
            (picture ??= new SkinPicture(_itemImg)).Show(SkinPicture.IconOf(itemId.ToLowerInvariant()));
        else
            _itemImg.Sprite = Assets.GetIcon(itemId.ToLowerInvariant());
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
