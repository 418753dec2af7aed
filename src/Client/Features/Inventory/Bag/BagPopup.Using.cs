/*
 * Decides what follows when a cell reports back. OnEquipableSelected sorts the report by its id:
 * keys and battle passes leave the bag, a used ring rebuilds the list, and wearable things go on
 * to EquipEffect. That asks the server first, and marks the cell and the player record after a
 * good answer.
 */
namespace Duskhollow;

// What the things in the bag are good for.
public sealed partial class BagPopup
{
    /// <summary>
    /// True from just before the server call until it ends. Meanwhile taps on wearable things are
    /// dropped, so two calls can't overlap.
    /// </summary>
    private bool isEquipping;

    private void OnEquipableSelected(ItemBagCallbackParam param)
    {
        if (param.id.Contains("key_"))
        {
            // A key that isn't listed maps to None, and the bag still closes.
            Leave(param.id switch
            {
                "key_change_avatar" => PopupHomeType.ChangeAvatar,
                "key_rename" => PopupHomeType.ChangeName,
                "key_event_spin" => PopupHomeType.EventResale,
                "key_dragon_spin" => PopupHomeType.DragonSpin,
                _ => PopupHomeType.None,
            });
            return;
        }

        // No return here: a used ring comes with a plain ItemBagCallbackParam, which the type test
        // further down stops.
        if (param.id.Contains("ring_"))
            OnItemDataChanged(0);
        if (param.id.Contains(Constant.pack_iap_battle_pass_25))
        {
            Leave(PopupHomeType.BattlePass);
            return;
        }

        if (param.id.Contains(GiftBoxInBag.Prefix) || param is not EquipableSelectCallbackParam chosen)
            return;
        if (chosen.item is not { } item || chosen.itemCellView is not { } cell)
        {
            Log.Error(TAG, "OnEquipableSelected: itemData null");
            Notices.Show("CLAN_EQUIP_BADGE_FAIL");
        }
        else if (item.type is not (BagItemType.INGAME_BUBBLE_CHAT or BagItemType.JOIN_ROOM_EFFECT or BagItemType.FRAME or BagItemType.BADGE))
        {
            Log.Error(TAG, "OnEquipableSelected: itemData invalid type=" + item.type);
            Notices.Show("CLAN_EQUIP_BADGE_FAIL");
        }
        else if (!isEquipping)
        {
            cell.Selected();
            EquipEffect(item, cell);
        }
    }

    private async void EquipEffect(BagItemUiData item, CellViewItemBag cell)
    {
        if (cell.IsEquipped)
        {
            cell.Deselect();
            Notices.Show("item_already_equipped");
            return;
        }

        isEquipping = true;
        try
        {
            var calls = Playfab.ApiService.Quietly;
            var response = await this.Still(Waiting.For(item.type is BagItemType.FRAME or BagItemType.BADGE ? calls.EquipAccessory(item.itemId, false) : calls.EquipIngameEffect(item.itemId, false)));
            if (!response.HasError)
            {
                // UseItem writes the id into the player record, so it has to come before the event
                // that hands out that record.
                cell.UseItem();
                Playfab.InvokeEvent(Admin.playerData);
                Notices.Show("equipped_success");
                return;
            }

            // The result's message is preferred; error stands in when it is null or empty.
            var reason = response.result?.message is { Length: > 0 } message ? message : response.error;
            Log.Error(TAG, "Equip badge: " + reason);
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("UNKNOWN_ERROR") + "\n" + Utilities.GetLocalize(reason));
            cell.Deselect();
        }
        finally
        {
            // Also reached on the early return and on an exception. Otherwise one failed call
            // would block equipping for as long as this popup lives.
            isEquipping = false;
        }
    }

    private void Leave(PopupHomeType type)
    {
        GoTo.View(type);
        Hide();
    }
}
