/*
 * Shows the couple's love points and its rings, sorted by rarity, in rows of several cells.
 * SetData builds the source list, and the scroller then asks this class, as its owner, for the
 * rows.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The rings that a couple owns.</summary>
public sealed class CoupleItemCollectionViewController : Component, IListOwner
{
    [FromTemplate] private Text txtLovePoint = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<TripleCellItemBag> tripleCellItemBag = null!;
    [FromTemplate] private int nbOfCellsPerRow = 3;

    private List<BagItemUiData> lsDataSource = [];

    public void SetData(CoupleProfileData couple)
    {
        txtLovePoint.Value = couple.lovePoint.ToString("N0", CultureInfo.CurrentCulture);
        lsDataSource = [.. GameInstaller.Instance.GetManager<CoupleController>().ConvertItemCollectionToBagItemUiData(couple.itemCollection).OrderBy(static item => item.rare)];
        // The list has to be replaced before this, because the row count and the rows are read
        // from it.
        scroller.ReloadInPlace();
    }

    /// <summary>
    /// Rounds up so that a last row that is not full still counts: 7 rings with 3 per row give 9 /
    /// 3 = 3 rows, and none give 2 / 3 = 0.
    /// </summary>
    public int GetNumberOfCells(List list) => (lsDataSource.Count + nbOfCellsPerRow - 1) / nbOfCellsPerRow;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(tripleCellItemBag);
        // A row gets the whole list and the index of its first ring: row 2 starts at 6.
        row.SetData(
            lsDataSource, dataIndex * nbOfCellsPerRow, Admin.playerData, null, IBaseItemBag.RequireManagerData.Find(), isOwned: true);
        return row;
    }

    protected override void OnCreate() => scroller.Owner = this;
}
