/*
 * Two cells of the gift collection, one for a received gift and one for a missing gift. In both,
 * OnCreate subscribes the button once and SetData only replaces the stored gift, so a cell can be
 * filled again without piling up handlers. A tap on a received gift opens its details, while a tap
 * on a missing one hands its id to the callback.
 */
namespace Duskhollow;

/// <summary>A kind of gift that a player has received.</summary>
public sealed class AttractiveGiftCellViewController : Component
{
    [FromTemplate] private Text _txtGiftName = null!;
    [FromTemplate] private Image _imgTopGifterAvatar = null!;
    [FromTemplate] private Text _txtGiftQuantity = null!;
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Image _imgRarityBackground = null!;
    [FromTemplate] private List<Image> _lsGiftStar = [];
    [FromTemplate] private Button _btnViewGiftInfo = null!;

    private PlayerAttractiveGiftData _giftData = new();
    /// <summary>
    /// Wraps the image of the top giver. It is created in OnCreate, which has to run before
    /// SetData, and is disposed together with the cell.
    /// </summary>
    private AvatarView avatar = null!;

    public void SetData(PlayerAttractiveGiftData giftData)
    {
        _giftData = giftData;
        _txtGiftName.Value = Utilities.GetLocalize(giftData.giftId);
        _txtGiftQuantity.Value = $"x{giftData.quantity:N0}";
        _imgGiftIcon.Sprite = Assets.GetIcon("small_" + giftData.giftId);
        // A gift that the catalogue doesn't know still gets a frame, that of Rarity.Common,
        // "frame_gift_common".
        var gift = PlayerAttractiveGiftUtility.Catalogue.GetValueOrDefault(giftData.giftId);
        _imgRarityBackground.Sprite = "frame_gift_" + (gift?.rarity ?? Rarity.Common).ToString().ToLowerInvariant();
        PlayerAttractiveGiftUtility.ShowStars(_lsGiftStar, giftData.quantity);
        var top = giftData.GetTopGifterData();
        // Without a top giver the picture is hidden, so that a refilled cell doesn't keep the face
        // of the gift before.
        _imgTopGifterAvatar.Object.SetActive(top is not null);
        if (top is not null)
            GifterHistoryCellViewController.ShowFace(avatar, top.playerId, top.avatar);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgTopGifterAvatar);
        _btnViewGiftInfo.Clicked += () =>
            Popups.ShowPopup<PlayerAttractiveGiftDetailPopup>(UtilityUI.canvasOverlayTf!).SetData(_giftData);
    }

    protected override void OnDestroyed() => avatar.Dispose();
}

/// <summary>A kind of gift that a player doesn't have yet.</summary>
public sealed class AttractiveGiftNotOwnedViewController : Component
{
    [FromTemplate] private Button _btnSendGift = null!;
    [FromTemplate] private Text _txtGiftName = null!;
    [FromTemplate] private Image _imgGiftIcon = null!;

    private Action<string>? _onSendGiftClicked;
    private string _giftId = "";

    public void SetData(string giftId, Action<string> onSendGiftClicked, bool isViewMineCollection)
    {
        (_giftId, _onSendGiftClicked) = (giftId, onSendGiftClicked);
        _txtGiftName.Value = Utilities.GetLocalize(giftId);
        _imgGiftIcon.Sprite = Assets.GetIcon("small_" + giftId);
        // Nobody sends gifts to themselves, so the button is hidden in the player's own
        // collection.
        _btnSendGift.Object.SetActive(!isViewMineCollection);
    }

    protected override void OnCreate() => _btnSendGift.Clicked += () => _onSendGiftClicked?.Invoke(_giftId);
}
