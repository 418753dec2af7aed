/*
 * Shows one outfit as a row of skin cells under a title that counts down while the outfit is new.
 * SetData may be called again for another outfit: it restarts the countdown, reuses the cells it
 * has and copies more only when they run short. The two buttons hand the current skins to
 * OnTryOutSet and OnEquipSet.
 */
namespace Duskhollow;

/// <summary>An outfit whose parts belong together, among the sets of the wardrobe.</summary>
public sealed class SkinSetCellViewController : Component
{
    [FromTemplate] private Text setNameTxt = null!;
    [FromTemplate] private Button tryOutBtn = null!;
    [FromTemplate] private Button equipSetBtn = null!;
    [FromTemplate] private Box contentRt = null!;
    [FromTemplate] private Pattern<CellViewItemSkin> skinCellPrefab = null!;

    private readonly List<CellViewItemSkin> cells = [];
    private IReadOnlyList<ItemSkin> _skins = [];
    private string _skinSetName = "";
    private long _tsExpired;

    /// <summary>The player wears all of it.</summary>
    public Action<IReadOnlyList<ItemSkin>>? OnEquipSet { get; set; }

    /// <summary>The player looks at himself in it.</summary>
    public Action<IReadOnlyList<ItemSkin>>? OnTryOutSet { get; set; }

    /// <param name="tsExpired">Until when it counts as new, in Unix seconds.</param>
    public void SetData(
        IReadOnlyList<ItemSkin> skins, string skinSetName, string selectedId, IBuyStrategy buyStrategy,
        CellViewItemSkin.SkinAction buyAction, Action<ItemSkin> equipAction, long tsExpired)
    {
        (_skins, _skinSetName, _tsExpired) = (skins, skinSetName, tsExpired);
        // Ends the countdown of the previous outfit, which would otherwise go on beside the new
        // one.
        Cancel(ShowTitle);
        ShowTitle();
        if (tsExpired > Utilities.GetServerEstimateDateTimeAsTimestamp())
            Repeat(ShowTitle, 1, 1);
        while (cells.Count < skins.Count)
            cells.Add(skinCellPrefab.Copy(contentRt));
        for (var i = 0; i < cells.Count; i++)
        {
            // Cells beyond the current outfit are hidden and kept: after 5 skins, an outfit of 3
            // leaves cells 3 and 4 inactive.
            cells[i].Object.SetActive(i < skins.Count);
            if (i >= skins.Count)
                continue;
            cells[i].SetData(skins[i], selectedId, buyStrategy);
            cells[i].EquippedItemSkin = equipAction;
            cells[i].BuyItemSkinClicked = buyAction;
        }

        // One part that is not owned is enough to hide the button.
        equipSetBtn.Object.SetActive(skins.All(static skin => skin.is_owned));
    }

    protected override void OnCreate()
    {
        // Reads the field at the time of the tap, so one subscription serves each later SetData.
        tryOutBtn.Clicked += () => OnTryOutSet?.Invoke(_skins);
        equipSetBtn.Clicked += () => OnEquipSet?.Invoke(_skins);
    }

    /// <summary>
    /// Only SetData starts the countdown again; activating the cell does not.
    /// </summary>
    protected override void OnDeactivated() => Cancel(ShowTitle);

    private void ShowTitle()
    {
        var name = Utilities.GetLocalize(_skinSetName);
        var left = _tsExpired - Utilities.GetServerEstimateDateTimeAsTimestamp();
        // With no full second left the title loses its bracket and the repetition ends itself.
        if (left < 1)
        {
            setNameTxt.Value = name;
            Cancel(ShowTitle);
            return;
        }

        setNameTxt.Value = $"{name} ({Utilities.EndsIn(left)})";
    }
}
