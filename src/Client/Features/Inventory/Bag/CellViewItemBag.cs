/*
 * Draws one item and reports its taps. SetData first resets what an earlier item may have left,
 * then lets the IBaseItemBag handler chosen by HandlerOf fill in images and quantity text, and
 * last arranges the foot by that text. A tap runs the other way: the handler answers with an
 * action, OnUseItemCallback works on it, and the callback given to SetData tells the owner.
 * UseItem writes what is worn into the player record that IsWorn reads. TripleCellItemBag spreads
 * a list over the cells of a row.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>One thing of the bag, the profile, a clan or a couple. What it shows and does depends on its class.</summary>
public sealed class CellViewItemBag : Component
{
    private const float NotOwnedAlpha = 0.6f;

    // pictures leave room for the foot
    private const float Raised = 30;

    // a frame is fitted round a picture of this size
    private static readonly SKSize framed = new(116, 116);
    private static readonly SKSize usual = new(190, 175);

    [FromTemplate] private Button _tapBtn = null!;
    [FromTemplate] private Image _bgImg = null!;
    [FromTemplate] private Image _iconImg = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private ZodiacGiftBoxController _zodiacGiftBoxController = null!;
    [FromTemplate] private Image _genderImg = null!;
    [FromTemplate] private SceneObject _selectedImg = null!;
    [FromTemplate] private SceneObject _useImg = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private SceneObject _goFoot = null!;
    [FromTemplate] private SceneObject _goBadge = null!;
    [FromTemplate] private Image _imgBadgeRank = null!;
    [FromTemplate] private Image _imgBadgeIcon = null!;
    [FromTemplate] private Button _btnInfoBadge = null!;

    private PlayfabPlayerData? _playerData;
    private BagItemUiData? _itemInBag;
    private IBaseItemBag? _itemBagHandler;
    private Action<ItemBagCallbackParam>? _callback;
    /// <summary>
    /// Made when the first frame is shown, reused for later ones and disposed in OnDestroyed.
    /// </summary>
    private AvatarView? avatar;
    private bool _isOwned;

    public BagItemUiData? Item => _itemInBag;

    /// <summary>Whether the player wears it.</summary>
    public bool IsEquipped { get; private set; }

    /// <param name="data">Null leaves the place empty.</param>
    /// <param name="playerData">Whose things it may be that are worn.</param>
    /// <param name="callback">Told when it was chosen or used.</param>
    public void SetData(BagItemUiData? data, PlayfabPlayerData playerData, Action<ItemBagCallbackParam>? callback, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (_itemInBag, _playerData, _callback, _isOwned) = (data, playerData, callback, isOwned);
        // For null the content is hidden and the rest skipped; the old pictures stay underneath
        // until the next item resets them.
        Object.Children[0].SetActive(data is not null);
        if (data is null)
            return;
        _selectedImg.SetActive(false);
        // Either a quantity or an end time is enough. Quantity 0 with remainingTime 0 makes the
        // cell untappable, and a negative quantity without an end time is set to 0.
        var usable = data.quantity > 0 || data.remainingTime > 0;
        _tapBtn.Interactable = usable;
        if (!usable)
            data.quantity = 0;
        Box.Alpha = isOwned ? 1 : NotOwnedAlpha;
        // EquipableInBag stops drawing these for some classes and hides the icon of a badge, so
        // they are turned on again before the handler runs. Done after it, the reset would undo
        // the handler's choice.
        _bgImg.Drawn = _iconImg.Drawn = true;
        _bgImg.Sprite = requireManagerData.assetsManager.GetIcon(nameof(Rarity.Common));
        _iconImg.Object.SetActive(true);

        // the cell may have shown a frame before
        _iconImg.Object.DestroyChildren();
        _iconImg.Size = data.type is BagItemType.FRAME or BagItemType.CLAN_FRAME ? framed : usual;
        _genderImg.Object.SetActive(true);
        // A clan frame shares the smaller icon size but gets no avatar inside.
        _imgAvatar.Object.SetActive(data.type == BagItemType.FRAME);
        if (data.type == BagItemType.FRAME)
            (avatar ??= new AvatarView(_imgAvatar)).Show(playerData.playerId, playerData.avatar.currentAvatar);
        _goBadge.SetActive(false);
        _btnInfoBadge.Object.SetActive(false);
        IsEquipped = IsWorn(data);
        _useImg.SetActive(IsEquipped);

        _itemBagHandler = HandlerOf(data.type);
        // Has to run before the foot is arranged, because the handler writes the quantity text
        // that decides it.
        _itemBagHandler.SetData(data, new(_zodiacGiftBoxController, _iconImg, _bgImg, _genderImg, _quantityTxt, _imgBadgeRank, _imgBadgeIcon), requireManagerData, isOwned);
        _txtName.Value = RewardCellView.NameOf(data.itemId, data.quantity);
        // EquipableInBag leaves no text for a thing without an end time, while CountedInBag writes
        // a number. Without text the foot goes and both pictures move by 30.
        var hasFoot = _quantityTxt.Value != "";
        _goFoot.SetActive(hasFoot);
        foreach (var picture in new[] { _iconImg, _imgAvatar })
            picture.Shift = new(0, hasFoot ? 0 : Raised);
    }

    /// <summary>The player wears it from now on.</summary>
    public void UseItem()
    {
        _useImg.SetActive(true);
        _selectedImg.SetActive(false);
        IsEquipped = true;
        if (_itemInBag is not { } item || _playerData is not { } player)
            return;
        // These four cases mirror IsWorn, so the next SetData with this record finds the id and
        // marks the cell as worn. Clan classes are looked up in Clan there and aren't stored here.
        switch (item.type)
        {
            case BagItemType.FRAME: player.avatar.frame = item.itemId; break;
            case BagItemType.BADGE: player.avatar.badge = item.itemId; break;
            case BagItemType.INGAME_BUBBLE_CHAT: player.ingameEffect.bubbleChatEffect = item.itemId; break;
            case BagItemType.JOIN_ROOM_EFFECT: player.ingameEffect.joinRoomEffect = item.itemId; break;
        }
    }

    public void Selected() => _selectedImg.SetActive(true);

    public void Deselect() => _selectedImg.SetActive(false);

    /// <summary>Some of it is gone.</summary>
    public void OnQuantityChanged(int quantity)
    {
        if (_itemInBag is not { } item)
            return;
        // The parameter is the amount taken away, not the new balance: 5 less 2 leaves 3.
        item.quantity -= quantity;
        // When nothing is left, the owner is told before the text changes, with the item already
        // at its lowered quantity.
        if (item.quantity < 1)
            _callback?.Invoke(new FragmentCallbackParam { id = item.itemId, isOwned = _isOwned, item = item });
        _quantityTxt.Value = Utilities.ConvertNumberToText(item.quantity);
    }

    // by the time it is used, the cell may show something else
    protected override void OnCreate() => _tapBtn.Clicked += () =>
    {
        var item = _itemInBag!;
        _itemBagHandler?.OnItemClicked(use => OnUseItemCallback(item, use));
    };

    protected override void OnDestroyed() => avatar?.Dispose();

    // classes of things that belong to other features bring their own behaviour
    private static IBaseItemBag HandlerOf(string type) => type switch
    {
        BagItemType.FRAGMENT => new FragmentInBag(),
        BagItemType.GIFT_BOX => new GiftBoxInBag(),
        BagItemType.KEY_ITEM or BagItemType.BATTLE_PASS or BagItemType.CLAN_SUPPORT_GIFT => new NonInteractableItemInBag(),
        BagItemType.CLAN_GIFT_BOX => new ClanGiftBoxItemInBag(),
        BagItemType.ATTRACTIVE_GIFT_BOX => new AttractiveGiftBoxItemInBag(),
        BagItemType.COUPLE_RING => new CoupleRingItemInBag(),
        _ => new EquipableInBag(),
    };

    private bool IsWorn(BagItemUiData item)
    {
        // Null without a clan; the clan cases then give false, as the player cases do without
        // player data.
        var clan = GlobalData.Get<Clan>();
        return item.itemId != "" && item.type switch
        {
            BagItemType.FRAME => _playerData?.avatar.frame == item.itemId,
            BagItemType.BADGE => _playerData?.avatar.badge == item.itemId,
            BagItemType.JOIN_ROOM_EFFECT => _playerData?.ingameEffect.joinRoomEffect == item.itemId,
            BagItemType.INGAME_BUBBLE_CHAT => _playerData?.ingameEffect.bubbleChatEffect == item.itemId,
            BagItemType.CLAN_FRAME => clan?.currentFrame == item.itemId,
            BagItemType.CLAN_TAG => clan?.lsCurrentTag.Contains(item.itemId) == true,
            BagItemType.CLAN_BADGE => clan?.lsClanBadge.Exists(badge => badge.badgeId == item.itemId) == true,
            _ => false,
        };
    }

    // every tap comes back here, from whatever class of things
    private void OnUseItemCallback(BagItemUiData item, ItemBagActionCbParam cbParam)
    {
        if (cbParam.action != ItemBagAction.ViewItemInfo && !item.isClanInventory)
        {
            // Rings are used up through CoupleController. A param that isn't a UseItemCbParam
            // counts as one ring. The plain callback param lets BagPopup rebuild its list for a
            // "ring_" id and stop there.
            if (cbParam.action == ItemBagAction.UseCoupleRing)
            {
                GameInstaller.Instance.GetManager<CoupleController>().ConsumeCoupleRing(item.itemId, (cbParam as UseItemCbParam)?.quantityUse ?? 1);
                _callback?.Invoke(new ItemBagCallbackParam { id = item.itemId });
                return;
            }

            CurrencyManager.Instance.Consume(item.itemId, 1, cbParam.action.ToString());
        }

        // The cell goes along so that the owner can mark it as selected, worn or deselected once
        // it has decided.
        _callback?.Invoke(new EquipableSelectCallbackParam { id = item.itemId, isOwned = _isOwned, item = item, itemCellView = this });
    }
}

/// <summary>The player wants to wear a thing.</summary>
public sealed class EquipableSelectCallbackParam : ItemBagCallbackParam
{
    /// <summary>
    /// BagPopup needs both this and the cell; with either of them null it logs an error and shows a
    /// failure notice.
    /// </summary>
    public BagItemUiData? item { get; set; }

    public CellViewItemBag? itemCellView { get; set; }
}

/// <summary>A line of things.</summary>
public sealed class TripleCellItemBag : Component
{
    private List<CellViewItemBag> cells = [];

    public void SetData(
        IReadOnlyList<BagItemUiData> data, int startingIndex, PlayfabPlayerData playerData, Action<ItemBagCallbackParam>? callback, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        // Searched once and kept, inactive cells included. Their number must match the caller's
        // step for startingIndex, which is three in BagPopup, or things would be skipped or shown
        // twice.
        if (cells.Count == 0)
            cells = Object.FindAll<CellViewItemBag>(inactive: true);
        // Past the end ElementAtOrDefault gives null and the cell goes blank: with 7 things and
        // startingIndex 6, the first cell shows the last thing and the other two stay empty.
        for (var i = 0; i < cells.Count; i++)
            cells[i].SetData(data.ElementAtOrDefault(startingIndex + i), playerData, callback, requireManagerData, isOwned);
    }
}
