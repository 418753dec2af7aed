/*
 * Fills a popup with cards for gold, gems or outfits. Each setter has Add copy the pattern card,
 * shows the one face it needs and writes the value on it. Cards are only ever added, so a second
 * call puts its cards beside those of the first.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows on cards what the New Year wheel has given.</summary>
public sealed class NewYearRewardPopup : BasePopup
{
    /// <summary>
    /// The last number is the alpha: 100 of 255, so the picture is about 39 percent opaque.
    /// </summary>
    private static readonly SKColor owned = new(255, 255, 225, 100);

    [FromTemplate] private Pattern cardObj = null!;
    [FromTemplate] private Box cardMain_tran = null!;
    [FromTemplate] private SceneObject backgroundEff_obj = null!;
    [FromTemplate] private SceneObject reward_txt = null!;
    [FromTemplate] private string[] bingoSprList = null!;

    /// <summary>The faces of a card, by their places in it.</summary>
    private enum Face
    {
        /// <summary>
        /// These are indexes into the card's children. The order here must follow the template, and
        /// child 0 is left alone.
        /// </summary>
        Item = 1,
        Gold,
        Gem,
        Text,
    }

    public void SetRewardGold(int gold) => ShowMoney(Face.Gold, "txtGold", gold);

    public void SetRewardGem(int gem) => ShowMoney(Face.Gem, "txtGem", gem);

    /// <summary>Outfits, each with its letter. Those that the player has are paled, with their price.</summary>
    public void SetRewardItem(IReadOnlyList<string> items)
    {
        var inventory = _gameInstaller.GetManager<InventoryManager>();
        var setting = Admin.clientSettingSystemData.setting;
        foreach (var item in items)
        {
            var card = Add(Face.Item);
            var picture = card.Named("imgItem")!.Get<Image>()!;
            picture.Sprite = Assets.GetIcon(item);
            // The letter follows from the outfit's place in the wheel's list. An outfit that is
            // not in it gives -1 and shows no letter.
            var letter = setting.spinRewardItemList.IndexOf(item);
            card.Named("imgLetter")!.SetActive(letter >= 0);
            // Starts again at the first picture when there are more outfits than letters: with
            // five pictures, place 7 takes picture 2.
            if (letter >= 0)
                card.Named("imgLetter")!.Get<Image>()!.Sprite = bingoSprList[letter % bingoSprList.Length];
            // A single outfit is never paled. The New Year Draw enters a win as collected before
            // it returns it, so a fresh win would otherwise look like an old one.
            if (items.Count == 1 || !(setting.bingoItemCollected.Contains(item) || inventory.IsOwner(item)))
                continue;
            picture.Tint = owned;
            var price = card.Named("txtPrice")!;
            price.SetActive(true);
            price.Get<Text>()!.Value = inventory.GetPrice(item, true).ToString("N0", CultureInfo.CurrentCulture);
        }

        // The text is only for several outfits. An empty list adds no card but still turns the
        // background on.
        reward_txt.SetActive(items.Count > 1);
        backgroundEff_obj.SetActive(true);
    }

    private void ShowMoney(Face face, string text, int amount)
    {
        // The name has to belong to the face that is shown, as with Gold and "txtGold", or the
        // amount would land on a hidden one.
        Add(face).Named(text)!.Get<Text>()!.Value = amount.ToString("N0", CultureInfo.CurrentCulture);
        reward_txt.SetActive(false);
        backgroundEff_obj.SetActive(true);
    }

    private SceneObject Add(Face shown)
    {
        var card = cardObj.CopyObject(cardMain_tran.Object);
        foreach (var face in Enum.GetValues<Face>())
            card.Children[(int)face].SetActive(face == shown);
        // Off on each new card. Only SetRewardItem turns it on again, for outfits with a letter.
        card.Named("imgLetter")!.SetActive(false);

        // a tap anywhere closes it
        card.Get<Button>()!.Clicked += () => Hide();
        return card;
    }
}
