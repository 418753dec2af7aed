using System.Globalization;

namespace Duskhollow;

/// <summary>A row of things to throw.</summary>
public sealed class RowCellThrowItemCollection : Component
{
    /// <param name="startingIndex">Number of the first one in the row.</param>
    public void SetData(IReadOnlyList<ItemThrow> weapons, int startingIndex, Action<ItemThrow, Action<ItemThrow>> tapItem)
    {
        var cells = Object.FindAll<CellThrowItem>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
        {
            cells[i].TapItemClicked = tapItem;
            cells[i].SetData(weapons.ElementAtOrDefault(startingIndex + i));
        }
    }
}

/// <summary>Something to throw: how many there are, or what a pack costs.</summary>
public sealed class CellThrowItem : Component
{
    [FromTemplate] private SceneObject panel_price = null!;
    [FromTemplate] private Image img_icon_item = null!;
    [FromTemplate] private Image img_currency = null!;
    [FromTemplate] private Text txt_name = null!;
    [FromTemplate] private Text txt_quantity_owner = null!;
    [FromTemplate] private Text txt_price = null!;
    [FromTemplate] private Button btn_tap_item = null!;

    private ItemThrow? _item;

    /// <summary>Something was picked. Whoever listens calls back when its number has changed.</summary>
    public Action<ItemThrow, Action<ItemThrow>>? TapItemClicked { private get; set; }

    /// <param name="item">None leaves the place empty.</param>
    public void SetData(ItemThrow? item)
    {
        _item = item;
        Object.Children[0].SetActive(item is not null);
        if (item is null)
            return;
        img_icon_item.Sprite = "throw/" + item.item_id;
        img_currency.Sprite = item.currency.ToLowerInvariant();
        txt_price.Value = Utilities.FormatNumberWithCommas(item.purchaseCost);
        UpdateItemUI(item);
    }

    public void UpdateItemUI(ItemThrow item)
    {
        if (item != _item)
            return;
        txt_quantity_owner.Value = Math.Max(0, item.quantity).ToString(CultureInfo.InvariantCulture);
        panel_price.SetActive(item.quantity < 1);
        txt_name.Value = item.quantity < 1 ? "" : NameOf(item);
    }

    // the catalogue speaks English only
    private static string NameOf(ItemThrow item)
    {
        var key = "THROW_" + item.item_id.ToUpperInvariant();
        return Utilities.GetLocalize(key) is var name && name == key ? item.tem_name : name;
    }

    protected override void OnCreate() => btn_tap_item.Clicked += () =>
    {
        if (_item is { } item)
            TapItemClicked?.Invoke(item, UpdateItemUI);
    };
}
