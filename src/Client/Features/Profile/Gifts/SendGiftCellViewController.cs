/*
 * Draws the rows of the gift choice, each row passing its gifts on to a fixed set of cells. A cell
 * remembers its gift and the callback, and a click hands that gift back to the popup. Cells can be
 * filled again at any time, because the click reads what was stored last.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Three gifts side by side.</summary>
public sealed class SendGiftTripleCellViewController : Component
{
    [FromTemplate] private SendGiftCellViewController[] _lsGiftViewController = null!;

    public void SetData(IReadOnlyList<AttractiveGiftItem> gifts, string selectedId, Action<AttractiveGiftItem> selected)
    {
        // Counts the cells, not the gifts: in a last row with one gift the other cells get null
        // and go blank instead of keeping old content.
        for (var i = 0; i < _lsGiftViewController.Length; i++)
            _lsGiftViewController[i].SetData(gifts.ElementAtOrDefault(i), selectedId, selected);
    }
}

/// <summary>A gift that can be sent.</summary>
public sealed class SendGiftCellViewController : Component
{
    [FromTemplate] private Text _txtGiftName = null!;
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Image _imgRarityBackground = null!;
    [FromTemplate] private Text _txtGiftPrice = null!;
    [FromTemplate] private Text _txtGiftQuantity = null!;
    [FromTemplate] private Image _imgSelected = null!;

    private AttractiveGiftItem? _giftItem;
    private Action<AttractiveGiftItem>? _onSelectGiftCallback;

    /// <param name="gift">None leaves the place empty.</param>
    public void SetData(AttractiveGiftItem? gift, string selectedId, Action<AttractiveGiftItem> selected)
    {
        (_giftItem, _onSelectGiftCallback) = (gift, selected);
        // An empty cell is made transparent and unclickable, not switched off.
        Box.Alpha = gift is null ? 0 : 1;
        Box.Interactable = gift is not null;
        if (gift is null)
            return;
        _txtGiftName.Value = Utilities.GetLocalize(gift.giftId);
        _imgGiftIcon.Sprite = gift.giftId;
        _imgRarityBackground.Sprite = "frame_gift_" + gift.rarity.ToString().ToLowerInvariant();
        _imgSelected.Object.SetActive(gift.giftId == selectedId);
        var owned = SendAttractiveGiftPopup.Owned(gift);
        // Switches the parent, so whatever sits beside the price goes with it. Price and owned
        // quantity exclude each other.
        _txtGiftPrice.Object.Parent!.SetActive(owned is null);
        _txtGiftPrice.Value = Utilities.FormatNumberWithCommas(gift.price);
        _txtGiftQuantity.Object.SetActive(owned is not null);
        // An owned number of 4 is shown with its label, and 0 as not owned. Null also takes the
        // second text, but the object is hidden then.
        _txtGiftQuantity.Value = owned > 0 ? string.Create(CultureInfo.CurrentCulture, $"{Utilities.GetLocalize("QUANTITY")}: {owned}") : Utilities.GetLocalize("not_owned");
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () =>
    {
        if (_giftItem is { } gift)
            _onSelectGiftCallback?.Invoke(gift);
    };
}
