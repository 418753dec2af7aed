/*
 * Shows a stretch of the offered clothes in one row of cells. The row hands each cell its id,
 * whether it is worn, and the callback; a tap sends the id back through that callback to the
 * controller.
 */
namespace Duskhollow;

/// <summary>One line of clothes for a new player.</summary>
public sealed class SimplifiedTripleItemSkinRow : Component
{
    private List<SimplifiedItemSkinCellView> cells = [];

    public void SetData(int startingDataIndex, IReadOnlyList<string> lsSkinId, SkinCharacter currentSkinCharacter, Action<string> selectSkinCallback)
    {
        // Collected on the first call and then kept; hidden cells count, too.
        if (cells.Count == 0)
            cells = Object.FindAll<SimplifiedItemSkinCellView>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
        {
            // Null past the end: with 9 ids and a start of 8, the first cell gets the ninth id and
            // the rest stay empty.
            var skin = lsSkinId.ElementAtOrDefault(startingDataIndex + i);

            // an empty place keeps its width, so that the last line stands like the others
            cells[i].Box.Alpha = skin is null ? 0 : 1;
            // An invisible cell still takes up its place, so it must not react to taps.
            cells[i].Box.Interactable = skin is not null;
            if (skin is not null)
                cells[i].SetData(skin, currentSkinCharacter.IsSkinEquipped(skin), selectSkinCallback);
        }
    }
}

/// <summary>One piece of clothing for a new player.</summary>
public sealed class SimplifiedItemSkinCellView : Component
{
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Image _imgBottomTextBg = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private SceneObject _goSelected = null!;
    [FromTemplate] private Button _btnSelect = null!;
    [FromTemplate] private Text _txtDebugId = null!;

    /// <summary>
    /// Belongs to this cell: made in OnCreate, disposed of when the cell is destroyed.
    /// </summary>
    private SkinPicture picture = null!;
    private Action<string>? _selectSkinCallback;
    private string _skinId = "";

    public void SetData(string skinId, bool isSelected, Action<string> selectSkinCallback)
    {
        (_skinId, _selectSkinCallback) = (skinId, selectSkinCallback);
        _txtDebugId.Object.SetActive(false);
        // New players' clothes share one look, whatever their own rarity.
        _imgBg.Sprite = Assets.GetIcon(nameof(Rarity.Rare));
        _imgBottomTextBg.Sprite = Assets.GetIcon(nameof(Rarity.Rare) + "_txt_bg");
        _goSelected.SetActive(isSelected);
        picture.Show(SkinPicture.IconOf(skinId));
    }

    protected override void OnCreate()
    {
        picture = new SkinPicture(_imgIcon);
        // Hooked up once and reads the fields at the tap, so a refilled cell reports its current
        // id.
        _btnSelect.Clicked += () => _selectSkinCallback?.Invoke(_skinId);
    }

    protected override void OnDestroyed() => picture.Dispose();
}
