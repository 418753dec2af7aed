/*
 * Lists the gifts a player got, one row for each entry. SetData adds rows without clearing earlier
 * ones, so it is meant to be called once per popup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What others have given the player during the match.</summary>
public sealed class DeadGiftPopup : BasePopup
{
    [FromTemplate] private Pattern<DeadGiftRow> _oneRow = null!;
    [FromTemplate] private Box _containerTf = null!;

    public void SetData(IReadOnlyList<DeadSentGiftData> gifts)
    {
        foreach (var gift in gifts)
            _oneRow.Copy(_containerTf).SetData(gift.senderName, gift.giftId, gift.quantity);
    }
}

/// <summary>One gift, and who has sent it.</summary>
public sealed class DeadGiftRow : Component
{
    [FromTemplate] private Text _msgTxt = null!;
    [FromTemplate] private Text _txtGift = null!;
    [FromTemplate] private Image _iconGift = null!;
    [FromTemplate] private SceneObject _imgBg = null!;
    [FromTemplate] private SceneObject _imgPremiumBg = null!;

    public void SetData(string senderName, string giftId, int quantity)
    {
        var attractive = giftId.StartsWith("gift_", StringComparison.Ordinal);
        // Only ids that start with "gift_" are asked about; all others get the plain background.
        var premium = attractive && PlayerAttractiveGiftUtility.IsPremiumGift(giftId);
        _msgTxt.Value = PlayerText.AsWritten(senderName);
        _txtGift.Value = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize(giftId)} x{quantity}");
        // The prefix is tested on the id as it came, before it is put in lower case: "gift_Rose"
        // becomes "small_gift_rose", while "Wine" becomes "wine".
        _iconGift.Sprite = Assets.GetIcon((attractive ? "small_" : "") + giftId.ToLowerInvariant());
        _imgBg.SetActive(!premium);
        _imgPremiumBg.SetActive(premium);
    }
}
