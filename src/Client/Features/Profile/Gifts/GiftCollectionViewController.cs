namespace Duskhollow;

/// <summary>The kinds of gifts that a player has received, and those still missing.</summary>
public sealed class GiftCollectionViewController : Component
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<AttractiveGiftTripleCellViewController> _tripleCellPrefab = null!;
    [FromTemplate] private Pattern<AttractiveGiftNotOwnedTripleViewController> _notOwnedTripleCellPrefab = null!;
    [FromTemplate] private Pattern<ItemTitleCell> _ownedTitleCell = null!;
    [FromTemplate] private Pattern<ItemTitleCell> _notOwnedTitleCell = null!;
    [FromTemplate] private int nbCellPerRow = 3;

    /// <param name="onSendGiftCallback">Gets the id of a missing gift that the player wants to send.</param>
    public void SetData(PlayerAttractiveGiftCollection collection, bool isViewMineCollection, Action<string> onSendGiftCallback)
    {
        var missing = PlayerAttractiveGiftUtility.Catalogue.Keys.Where(id => !PlayerAttractiveGiftUtility.IsGiftOwned(id, collection));
        var place = _scroller.NormalizedScrollPosition;
        _scroller.Owner = new MixedRows()
            .Add(_ownedTitleCell, static title => title.SetData(Utilities.GetLocalize("ATTRACTIVE_GIFT_OWNED_TITLE")))
            .AddInRows(_tripleCellPrefab, collection.lsGift, nbCellPerRow, static (row, gifts) => row.SetData(gifts))
            .Add(_notOwnedTitleCell, static title => title.SetData(Utilities.GetLocalize("ATTRACTIVE_GIFT_NOT_OWNED_TITLE")))
            .AddInRows(_notOwnedTripleCellPrefab, missing, nbCellPerRow, (row, gifts) => row.SetData(gifts, onSendGiftCallback, isViewMineCollection));

        // a gift that arrives moves nobody away from the others
        _scroller.NormalizedScrollPosition = place;
    }
}

/// <summary>Three received gifts side by side.</summary>
public sealed class AttractiveGiftTripleCellViewController : Component
{
    [FromTemplate] private AttractiveGiftCellViewController[] _lsGiftViewController = null!;

    public void SetData(IReadOnlyList<PlayerAttractiveGiftData> gifts)
    {
        for (var i = 0; i < _lsGiftViewController.Length; i++)
        {
            // an empty place keeps the others as wide as in a full row
            _lsGiftViewController[i].Box.Alpha = i < gifts.Count ? 1 : 0;
            _lsGiftViewController[i].Box.BlocksPointer = i < gifts.Count;
            if (i < gifts.Count)
                _lsGiftViewController[i].SetData(gifts[i]);
        }
    }
}

/// <summary>Three missing gifts side by side.</summary>
public sealed class AttractiveGiftNotOwnedTripleViewController : Component
{
    [FromTemplate] private AttractiveGiftNotOwnedViewController[] _lsGiftViewController = null!;

    public void SetData(IReadOnlyList<string> gifts, Action<string> onSendGiftClicked, bool isViewMineCollection)
    {
        for (var i = 0; i < _lsGiftViewController.Length; i++)
        {
            _lsGiftViewController[i].Box.Alpha = i < gifts.Count ? 1 : 0;
            _lsGiftViewController[i].Box.BlocksPointer = i < gifts.Count;
            if (i < gifts.Count)
                _lsGiftViewController[i].SetData(gifts[i], onSendGiftClicked, isViewMineCollection);
        }
    }
}
