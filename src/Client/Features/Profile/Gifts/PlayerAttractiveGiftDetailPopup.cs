/*
 * Shows one received gift in detail: name, quantity, rarity, price or event, stars and top giver.
 * SetData joins the player's own numbers with the catalogue entry for the same gift id, then hands
 * the top giver to ShowTopGifter. That draws into the avatar view made in OnCreate, so the popup
 * must be created before it gets data.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>All about one kind of gift that a player has received.</summary>
public sealed class PlayerAttractiveGiftDetailPopup : BasePopup
{
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Text _txtGiftName = null!;
    [FromTemplate] private Image _imgRarityBackground = null!;
    [FromTemplate] private Text _txtTopGifterQuantity = null!;
    [FromTemplate] private Text _txtTopGifterName = null!;
    [FromTemplate] private Image _imgTopGifterAvatar = null!;
    [FromTemplate] private List<Image> _lsGiftStar = [];
    [FromTemplate] private Text _txtGiftQuantity = null!;
    [FromTemplate] private SceneObject _goGiftPriceIcon = null!;
    [FromTemplate] private Text _txtGiftPrice = null!;
    [FromTemplate] private Text _txtGiftEventDesc = null!;
    [FromTemplate] private Text _txtGiftStarDesc = null!;

    private AvatarView avatar = null!;

    public void SetData(PlayerAttractiveGiftData giftData)
    {
        _txtGiftName.Value = Utilities.GetLocalize(giftData.giftId);
        _txtGiftQuantity.Value = $"x{giftData.quantity:N0}";
        _imgGiftIcon.Sprite = Assets.GetIcon("small_" + giftData.giftId);
        // An id that the catalogue lacks gets a default item, so the popup still opens, with that
        // item's default rarity and price.
        var gift = PlayerAttractiveGiftUtility.Catalogue.GetValueOrDefault(giftData.giftId) ?? new();
        _imgRarityBackground.Sprite = $"frame_gift_{gift.rarity.ToString().ToLowerInvariant()}_big";
        var isFromEvent = !string.IsNullOrEmpty(gift.eventId);
        _txtGiftPrice.Value = Utilities.FormatNumberWithCommas(gift.price);
        _txtGiftPrice.Object.SetActive(!isFromEvent);
        _goGiftPriceIcon.SetActive(!isFromEvent);
        _txtGiftEventDesc.Object.SetActive(isFromEvent);
        if (isFromEvent)
        {
            // If EventWith finds an event for the gift, its small title is the text key; otherwise
            // the gift's own event id is looked up as a key.
            var name = AttractiveGiftEventInfoPopup.EventWith(gift) is { } now ? "event_small_title_" + now.eventId : gift.eventId;
            _txtGiftEventDesc.Value = Utilities.GetLocalize("ATTRACTIVE_GIFT_EVENT_ID_DESC").Replace("{event_id}", Utilities.GetLocalize(name));
        }

        // ShowStars draws the stars and also returns how many gifts are missing for the next one:
        // a result of 3 is put into the text, while 0 or less leaves it empty.
        var missing = PlayerAttractiveGiftUtility.ShowStars(_lsGiftStar, giftData.quantity);
        _txtGiftStarDesc.Value = missing > 0 ? Utilities.GetLocalize("ATTRACTIVE_GIFT_NEXT_STAR_DESC").Replace("{quantity}", missing.ToString(CultureInfo.InvariantCulture)) : "";
        ShowTopGifter(giftData.GetTopGifterData());
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(_imgTopGifterAvatar);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowTopGifter(AttractiveGifterData? top)
    {
        _txtTopGifterName.Value = top is null ? Utilities.GetLocalize("ATTRACTIVE_NO_TOP_GIFTER") : GifterHistoryCellViewController.NameOf(top.displayName);
        _txtTopGifterQuantity.Value = top is null ? "" : $"x{top.nbGiftSent:N0}";
        // Without a top giver only the texts change, and the avatar image keeps what it had.
        if (top is not null)
            GifterHistoryCellViewController.ShowFace(avatar, top.playerId, top.avatar);
    }
}
