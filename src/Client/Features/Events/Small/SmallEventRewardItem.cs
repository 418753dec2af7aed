using System.Globalization;

namespace Duskhollow;

/// <summary>Something that a small event gives or costs, with its number.</summary>
public sealed class SmallEventRewardItem : Component
{
    [FromTemplate] private Image _imgCell = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate(Optional = true)] private Button? _btnSelect;
    [FromTemplate(Optional = true)] private Image? _imgFemale;
    [FromTemplate(Optional = true)] private Image? _imgMale;

    private SkinPicture? picture;

    /// <param name="cbReview">Runs when it is tapped.</param>
    /// <param name="gender">For whom it is.</param>
    public void SetData(string cellIcon, string icon, int quantity, Action? cbReview = null, GenderSkin gender = GenderSkin.both)
    {
        _imgCell.Sprite = Assets.GetIcon(cellIcon);
        var id = icon.ToLowerInvariant();
        var isSkin = Utilities.IsSkinReward(icon) && !icon.Contains("frame_");

        // a skin's picture is as large as the whole figure
        _imgIcon.Write("fit", isSkin ? "trim" : null);
        if (isSkin)
            (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(id));
        else
        {
            // a skin that is still on its way mustn't take the place
            picture?.Dispose();
            _imgIcon.Sprite = Assets.GetIcon(id);
        }

        _txtQuantity.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
        if (_btnSelect is not null)
        {
            _btnSelect.ClearClicked();
            _btnSelect.Object.SetActive(cbReview is not null);
            _btnSelect.Clicked += () => cbReview?.Invoke();
        }

        _imgFemale?.Object.SetActive(gender == GenderSkin.female);
        _imgMale?.Object.SetActive(gender == GenderSkin.male);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
