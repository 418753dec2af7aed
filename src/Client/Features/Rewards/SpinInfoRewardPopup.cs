/*
 * Shows the possible contents of a gift as a row of icons. SetData puts the first id into the
 * template's image and creates further images for the rest, all through Load, which draws skins
 * with a SkinPicture and other things with a plain icon.
 */
namespace Duskhollow;

/// <summary>Shows what a gift can bring: one thing or several.</summary>
public sealed class SpinInfoRewardPopup : BasePopup
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Box _tfRewardHolder = null!;
    [FromTemplate] private Image iconSkinImg = null!;
    [FromTemplate] private Image _imgPopupUI = null!;
    [FromTemplate] private string _sprNoel2022 = "";

    private readonly List<SkinPicture> pictures = [];

    public void SetData(string icon) => SetData([icon]);

    public void SetData(IReadOnlyList<string> lsIcon)
    {
        // The list must hold at least one id, or the index throws.
        Load(iconSkinImg, lsIcon[0]);
        foreach (var id in lsIcon.Skip(1))
        {
            var icon = new SceneObject(id, _tfRewardHolder.Object).Add<Image>();
            icon.Size = iconSkinImg.Size;
            Load(icon, id);
        }
    }

    /// <summary>Puts the winter's frame round it.</summary>
    public void SetNoel2022UI() => _imgPopupUI.Sprite = _sprNoel2022;

    protected override void OnCreate()
    {
        base.OnCreate();
        _txtTitle.Value = Utilities.GetLocalize("REWARD");
    }

    /// <summary>
    /// The popup owns the pictures that Load has made and has to dispose of them.
    /// </summary>
    protected override void OnDestroyed() => pictures.ForEach(static picture => picture.Dispose());

    private void Load(Image image, string id)
    {
        if (!Utilities.IsSkinReward(id))
        {
            image.Sprite = Assets.GetIcon(id);
            return;
        }

        image.Write("fit", "trim");
        var picture = new SkinPicture(image);
        pictures.Add(picture);
        picture.Show(SkinPicture.IconOf(id));
    }
}
