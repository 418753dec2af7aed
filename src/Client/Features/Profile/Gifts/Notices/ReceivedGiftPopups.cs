using System.Globalization;

namespace Duskhollow;

/// <summary>Celebrates a gift that is worth a lot.</summary>
public sealed class PremiumAttractiveGiftReceivePopup : BasePopup
{
    private const float SecondsInMatch = 4;

    [FromTemplate] private Image _imgGiftIcon = null!;

    [FromTemplate] private Text _txtGifter = null!;

    /// <param name="gifter">The name, as the service gives it.</param>
    public void SetData(string giftId, string gifter)
    {
        _imgGiftIcon.Sprite = Assets.GetIcon(giftId);
        _txtGifter.Value = $"{GifterHistoryCellViewController.NameOf(gifter)} {Utilities.GetLocalize("SENT_GIFT")} {Utilities.GetLocalize(giftId)}";

        // the village may be voting behind it
        if (Screens.IsSceneGame())
            Later(() => Hide(), SecondsInMatch);
    }
}

/// <summary>Tells of a gift and who has sent it.</summary>
public sealed class ReceivedAttractiveGiftPopup : BasePopup
{
    [FromTemplate] private Image _imgGift = null!;
    [FromTemplate] private Text _txtGiftDesc = null!;
    [FromTemplate] private Text _txtSender = null!;

    public void SetData(FriendInfo sender, string giftId, int quantity)
    {
        _imgGift.Sprite = Assets.GetIcon(giftId);
        _txtGiftDesc.Value = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize(giftId)} x{quantity}");
        _txtSender.Value = PlayerText.AsWritten($"{Utilities.GetLocalize("received_gift_from")} {sender.TitleDisplayName}");
    }
}
