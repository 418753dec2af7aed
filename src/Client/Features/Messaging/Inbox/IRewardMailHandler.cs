namespace Duskhollow;

/// <summary>Knows how the letters of one kind look when they are open, and what their buttons do.</summary>
public interface IRewardMailHandler
{
    /// <summary>Does what a button of the letter says. True when the letter is done.</summary>
    /// <param name="action">"claim" or "delete".</param>
    Task<bool> HandleMail(GiftMail mail, string action, RequireManagerData requireManagerData);

    /// <summary>Fills the open letter.</summary>
    void SetMailUI(GiftMail mail, MailDetailUIElementData mailDetailUIElementData, RequireManagerData requireManagerData);

    /// <summary>What a handler may use.</summary>
    public sealed record RequireManagerData(AssetsManager assetsManager, PopupManager popupManager, PlayfabManager playfabManager, InventoryManager inventoryManager, DataAdmin dataAdmin);
}

/// <summary>The parts of an open letter.</summary>
/// <param name="imgGift">Its first child shows boxes of star signs, which <paramref name="zodiacGiftBox"/> fills.</param>
public sealed record MailDetailUIElementData(
    Image imgGift, ZodiacGiftBoxController zodiacGiftBox, Text txtGiftQuantity, Text txtMailMessage, Text txtMailTitle, Button btnDelete, Button btnClaim, Text claimTxt, Text txtNotice)
{
    /// <summary>Shows a picture for the gift.</summary>
    public void ShowGift(string icon)
    {
        imgGift.Sprite = icon;
        imgGift.Drawn = true;
        imgGift.Object.Children[0].SetActive(false);
    }

    /// <summary>Shows a box of a star sign by its id, such as "giftbox_zodiac_leo_female".</summary>
    public void ShowZodiacGift(string giftId)
    {
        imgGift.Drawn = false;
        imgGift.Object.Children[0].SetActive(true);
        ShowZodiacBox(zodiacGiftBox, giftId);
    }

    /// <summary>Says which of the two buttons there is.</summary>
    public void SetButtons(bool claim, string claimKey)
    {
        btnClaim.Object.SetActive(claim);
        btnDelete.Object.SetActive(!claim);
        claimTxt.Value = Utilities.GetLocalize(claimKey);
    }

    internal static void ShowZodiacBox(ZodiacGiftBoxController box, string giftId)
    {
        const string prefix = "giftbox_zodiac_";
        box.SetData(giftId.Length > prefix.Length ? giftId[prefix.Length..].Split('_')[0] : "", giftId.Contains("_female") ? "female" : "male");
    }
}
