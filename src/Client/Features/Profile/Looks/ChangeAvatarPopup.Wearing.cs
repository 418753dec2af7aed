/*
 * Handles the thing chosen in a tab: a tap sets _selectedItem, moves the mark and previews it, and
 * the two buttons send a change to the service through Wear. The player's records change only
 * after the service has agreed; then the listeners are told and, while the popup exists, the rows
 * and the preview are brought up to date. ShowWorn puts the choice and the preview back to what
 * the record says.
 */
namespace Duskhollow;

// Choosing things, trying them on, wearing them and taking them off.
public sealed partial class ChangeAvatarPopup
{
    // badges of these kinds share what is told about them
    private static readonly string[] badgeFamilies = ["badge_rich", "badge_playranked", "badge_attractive", "badge_toplbcompensate"];

    private BagItemUiData? _selectedItem;
    /// <summary>
    /// Has a meaning only while _selectedItem is set: ShowWorn may clear that and leave this as it
    /// was, so test for null first.
    /// </summary>
    private bool _isSelectedOwned;

    /// <summary>
    /// Null becomes "", and so does the picture tab, so callers need only one test for nothing
    /// worn.
    /// </summary>
    private string Worn(AvatarTab tab) => tab switch
    {
        AvatarTab.Frame => _playerData.avatar.frame,
        AvatarTab.Badge => _playerData.avatar.badge,
        AvatarTab.ProfileTag => _playerData.profileTag,
        AvatarTab.Charm => _playerData.charm,
        _ => "",
    } ?? "";

    private void OnEquipableSelected(ItemBagCallbackParam param)
    {
        var item = (param as EquipableSelectCallbackParam)?.item ?? (param as LookSelectedCallbackParam)?.item;
        (_selectedItem, _isSelectedOwned) = (item, param.isOwned);
        MarkChosen(_scroller);
        if (item is not null)
            Preview(item.itemId, param.isOwned);
    }

    // rows are used again for others, so the mark follows the thing
    private void MarkChosen(Component rows)
    {
        // The same three cases that UseBtn_OnClicked answers with a notice; keep the two in step.
        _btnUse.SetState("silent", _selectedItem is null || !_isSelectedOwned || _selectedItem.itemId == Worn(_currentTab));
        foreach (var cell in rows.Object.FindAll<CellViewItemBag>())
            if (cell.Item is { } item && item.itemId == _selectedItem?.itemId)
                cell.Selected();
            else
                cell.Deselect();
        foreach (var cell in rows.Object.FindAll<LookCellView>())
            cell.Select(_selectedItem?.itemId);
    }

    // what the player wears stands for itself until another thing is chosen
    private void ShowWorn()
    {
        var worn = Worn(_currentTab);
        _selectedItem = null;
        // Only a worn tag or charm is selected here; a worn frame or badge stays unselected, so
        // the info button then answers not_selected_item.
        if (_currentTab is AvatarTab.ProfileTag or AvatarTab.Charm && worn != "")
            (_selectedItem, _isSelectedOwned) = (new() { itemId = worn, type = ConvertAvatarTabToBagItemType(_currentTab) }, true);
        _btnUnequip.Interactable = worn != "";
        MarkChosen(_scroller);
        Preview(worn, isOwned: true);
    }

    private void Preview(string id, bool isOwned)
    {
        // A fresh avatar takes the try-on, so the player's record stays as it is until Wear
        // succeeds.
        var avatar = new PlayfabPlayerAvatar { frame = Worn(AvatarTab.Frame), badge = Worn(AvatarTab.Badge), gift_point = GlobalData.Get<BattlePassResponse>()?.processGiftPoint.gift_point ?? 0 };
        switch (_currentTab)
        {
            case AvatarTab.Frame:
                avatar.frame = id;
                break;
            case AvatarTab.Badge:
                avatar.badge = id;
                break;
            case AvatarTab.ProfileTag:
                _rtPreviewProfileTagView.ShowLook(id);
                break;
            case AvatarTab.Charm:
                _rtCharmSpawn.ShowLook(id);
                break;
        }

        // The badge counts as not owned only while such a one is tried on in its own tab;
        // elsewhere the preview holds the worn one.
        _tfFrame.ShowFrame(avatar, 0, isBadgeOwned: isOwned || _currentTab != AvatarTab.Badge);
    }

    private void UseBtn_OnClicked()
    {
        if (_selectedItem is not { } item)
            Notices.Show("not_selected_item");
        else if (!_isSelectedOwned)
            Notices.Show("not_owned_item");
        else if (item.itemId == Worn(_currentTab))
            Notices.Show("item_already_equipped");
        else
            Wear(_currentTab, item.itemId, isRemove: false);
    }

    private void UnEquippedBtn_OnClicked()
    {
        if (Worn(_currentTab) is { Length: > 0 } worn)
            Wear(_currentTab, worn, isRemove: true);
    }

    private async void Wear(AvatarTab tab, string id, bool isRemove)
    {
        var api = Playfab.ApiService;
        // The tab is a parameter, since the player may open another one during the wait. Frames
        // and badges share one call.
        var response = await Waiting.For(tab switch
        {
            AvatarTab.ProfileTag => isRemove ? api.UnequipProfileTag(id) : api.EquipProfileTag(id),
            AvatarTab.Charm => isRemove ? api.UnequipCharm(id) : api.EquipCharm(id),
            _ => api.EquipAccessory(id, isRemove),
        });
        if (response.HasError)
            return;

        // the record may be a copy that a profile has read
        PutOn(_playerData, tab, isRemove ? "" : id);
        PutOn(Admin.playerData, tab, isRemove ? "" : id);
        Playfab.InvokeEvent(Admin.playerData);
        OnItemChanged?.Invoke(tab);
        Notices.Show(isRemove ? "unequipped_success" : "equipped_success");
        _checkRefreshTokenAction?.Invoke();
        // The records and listeners above are served even if the popup was closed meanwhile; only
        // its own rows need it alive.
        if (!this.Exists())
            return;
        _scroller.ReloadInPlace();
        ShowWorn();
    }

    private static void PutOn(PlayfabPlayerData player, AvatarTab tab, string id)
    {
        switch (tab)
        {
            case AvatarTab.Frame: player.avatar.frame = id; break;
            case AvatarTab.Badge: player.avatar.badge = id; break;
            case AvatarTab.ProfileTag: player.profileTag = id; break;
            case AvatarTab.Charm: player.charm = id; break;
        }
    }

    private void ItemInfo_OnClicked()
    {
        if (_selectedItem is not { } item)
        {
            Notices.Show("not_selected_item");
            return;
        }

        if (IsRankBadge(item.itemId))
        {
            // For badge_rank_12 the text is badge_rank_info, with 12 as its parameter.
            var end = item.itemId.LastIndexOf('_');
            Popups.ShowPopupGenericInfo(Utilities.GetLocalizeParameter(Utilities.GetLocalize(item.itemId[..end] + "_info"), item.itemId[(end + 1)..]));
            return;
        }

        // An id that contains a family name is cut to its second part: badge_rich_3 gives
        // badge_rich_info. Others use their whole id.
        var about = Array.Exists(badgeFamilies, item.itemId.Contains) ? $"badge_{item.itemId.Split('_')[1]}" : item.itemId;
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize(about + "_info"));
    }
}
