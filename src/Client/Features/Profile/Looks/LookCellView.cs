namespace Duskhollow;

/// <summary>A tag or a charm in a list.</summary>
public sealed class LookCellView : Component
{
    private const float NotOwnedAlpha = 0.5f;

    // room for the time below it, which only what the player owns has
    private const float Raised = 30;

    [FromTemplate] private Image _rtSpawn = null!;
    [FromTemplate] private Button _btnChoose = null!;
    [FromTemplate] private SceneObject _imgSelected = null!;
    [FromTemplate] private SceneObject _imgCurrentEquipped = null!;
    [FromTemplate] private Text _txtRemainingTime = null!;

    private BagItemUiData _data = new();
    private bool _isOwned;
    private Action<ItemBagCallbackParam>? _cbOnClicked;

    /// <param name="worn">The one that the player wears.</param>
    /// <param name="callback">Told of a tap.</param>
    public void SetData(BagItemUiData item, string worn, Action<ItemBagCallbackParam> callback, bool isOwned)
    {
        if (item.itemId != _data.itemId)
            _rtSpawn.ShowLook(item.itemId);
        (_data, _cbOnClicked, _isOwned) = (item, callback, isOwned);
        _rtSpawn.Alpha = isOwned ? 1 : NotOwnedAlpha;
        _rtSpawn.Shift = new(0, isOwned ? 0 : Raised);
        _txtRemainingTime.Value = isOwned ? Utilities.GetTimeRemain(item.remainingTime) : "";
        _imgCurrentEquipped.SetActive(item.itemId == worn);
    }

    /// <summary>Marks it if it is the chosen one.</summary>
    public void Select(string? chosen) => _imgSelected.SetActive(chosen == _data.itemId);

    protected override void OnCreate() => _btnChoose.Clicked += () => _cbOnClicked?.Invoke(new LookSelectedCallbackParam { id = _data.itemId, isOwned = _isOwned, item = _data });
}

/// <summary>Some tags or charms side by side.</summary>
public sealed class LookRowView : Component
{
    private List<LookCellView> cells = [];

    /// <param name="data">Those of this row.</param>
    public void SetData(IReadOnlyList<BagItemUiData> data, string worn, Action<ItemBagCallbackParam> callback, bool isOwned)
    {
        if (cells.Count == 0)
            cells = Object.FindAll<LookCellView>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
        {
            // an empty place keeps the others as wide as in a full row
            cells[i].Box.Alpha = i < data.Count ? 1 : 0;
            cells[i].Box.BlocksPointer = i < data.Count;
            if (i < data.Count)
                cells[i].SetData(data[i], worn, callback, isOwned);
        }
    }
}

/// <summary>A tag or a charm was chosen.</summary>
public sealed class LookSelectedCallbackParam : ItemBagCallbackParam
{
    public BagItemUiData? item { get; set; }
}
