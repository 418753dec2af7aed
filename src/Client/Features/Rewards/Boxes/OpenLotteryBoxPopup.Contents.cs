/*
 * Turns each form of box contents into the one rewards list that the popup plays back. Every Setup
 * first lets SetBox pick the drawn box and refuse what can't be opened, then fills rewards and
 * books what is its to book, and then calls Begin. Begin comes after the filling because it takes
 * its count from the list. It chooses between three showings: a figure for a gift box, a plain
 * list when no box is drawn, and otherwise the box that opens tap by tap.
 */
using System.Globalization;

namespace Duskhollow;

// What is in the box, in the forms in which the game's features know it. All of it is decided before the box opens.
public sealed partial class OpenLotteryBoxPopup
{
    private const int BigGold = 1000;
    private const int SmallGold = 500;

    /// <summary>A box with skins and, by the words "biggold" and "smallgold", with gold.</summary>
    /// <param name="isDailyClaim">Whether the day's claim books it.</param>
    /// <param name="isNeedToUnlockReward">Whether it is booked here.</param>
    /// <param name="lsCurrency">What else was in it; that is booked already.</param>
    public void Setup(TypeLotteryBox typeLotteryBox, IReadOnlyList<string>? lsRewards, bool isDailyClaim, bool isNeedToUnlockReward, IReadOnlyList<GrantedCurrency>? lsCurrency)
    {
        if (!SetBox(typeLotteryBox, lsRewards))
            return;
        // The words add up to a single entry: "biggold", "smallgold" and a skin id give 1000 + 500
        // + 0 = 1500. It goes into the list first, so it is also the first to come out.
        var gold = lsRewards!.Sum(static word => word == "biggold" ? BigGold : word == "smallgold" ? SmallGold : 0);
        if (gold > 0)
        {
            rewards.Add(new(Currency.GOLD, gold, null));
            // Gold is earned here only if the caller asks for booking and the day's claim doesn't
            // do it; otherwise it is just shown.
            if (isNeedToUnlockReward && !isDailyClaim)
                CurrencyManager.Instance.Earn(Currency.GOLD, gold);
        }

        rewards.AddRange((lsCurrency ?? []).Select(static currency => new Reward(currency.currencyId, currency.quantity, null)));
        AddSkins(lsRewards!.Where(static word => word is not ("biggold" or "smallgold")), isNeedToUnlockReward, isDailyClaim);
        Begin(typeLotteryBox);
        _inventoryManager.ReloadDataInventory();
    }

    /// <summary>An event's box.</summary>
    public void Setup(TypeLotteryBox typeLotteryBox, IReadOnlyList<RewardItemInBox>? lsRewardInput, bool isDailyClaim)
    {
        if (!SetBox(typeLotteryBox, lsRewardInput))
            return;
        foreach (var item in lsRewardInput!)
        {
            // The underscore tells the two kinds apart. With one, ItemName is a skin and
            // ItemObject the name of its rarity, Common if it can't be read. Without one, ItemName
            // is a currency and ItemObject its amount, so "250" earns 250; an entry whose amount
            // isn't a whole number is left out.
            if (item.ItemName.Contains('_'))
            {
                UnlockSkinById(item.ItemName, isDailyClaim);
                rewards.Add(new(item.ItemName, 1, Enum.TryParse<Rarity>(item.ItemObject, out var shine) ? shine : Rarity.Common));
            }
            else if (int.TryParse(item.ItemObject, CultureInfo.InvariantCulture, out var amount))
            {
                CurrencyManager.Instance.Earn(item.ItemName, amount);
                rewards.Add(new(item.ItemName, amount, null));
            }
        }

        Begin(typeLotteryBox);
        _inventoryManager.ReloadDataInventory();
    }

    /// <summary>A gift of the game. A newcomer wears it at once.</summary>
    public void Setup(TypeLotteryBox typeLotteryBox, RewardDetail reward, bool isRewardNewbie, bool isDailyClaim)
    {
        txtNewbieTitle.SetActive(isRewardNewbie);
        // Filled before Begin, because GetReward and Hide read it: a skin in this set gets the
        // worn mark in place of a toggle.
        worn = isRewardNewbie ? [.. reward.SkinBundle ?? []] : [];
        // A missing bundle counts as an empty one here, so a gift of gold alone still opens.
        if (!SetBox(typeLotteryBox, reward.SkinBundle ?? []))
            return;
        if (reward.Gold > 0)
            rewards.Add(new(Currency.GOLD, reward.Gold, null));
        AddSkins(reward.SkinBundle ?? [], isNeedToUnlockReward: true, isDailyClaim);
        Begin(typeLotteryBox);
        if (isRewardNewbie)
            SetRewardsIntoInventory();
        else
            _inventoryManager.ReloadDataInventory();
    }

    // false when there is nothing to open
    private bool SetBox<T>(TypeLotteryBox type, IReadOnlyList<T>? contents)
    {
        // Null stands for a kind without a drawn box. Begin relies on that to fall back to the
        // list.
        currentBoxObj = type switch
        {
            TypeLotteryBox.SmallBox => goCommonBox,
            TypeLotteryBox.BigBox => goRareBox,
            TypeLotteryBox.HugeBox => goLegendaryBox,
            TypeLotteryBox.SantaClausBox => goNoelBox,
            TypeLotteryBox.AdminBox => goAdminBox,
            _ => null,
        };
        // A gem pack is no box and removes the popup silently, whereas missing contents show an
        // error and go through Hide, which runs closeCb.
        if (type == TypeLotteryBox.gempack)
        {
            Object.Destroy();
            return false;
        }

        if (contents is not null)
            return true;
        Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
        Hide();
        return false;
    }

    /// <summary>
    /// Each id becomes one reward of quantity 1. A skin takes its rarity from the catalogue, or
    /// Common if it isn't listed. Anything else gets a null rarity, which later keeps it off the
    /// figure and without a toggle.
    /// </summary>
    private void AddSkins(IEnumerable<string> ids, bool isNeedToUnlockReward, bool isDailyClaim)
    {
        foreach (var id in ids)
        {
            if (isNeedToUnlockReward)
                UnlockSkinById(id, isDailyClaim);
            // a letter may bring a frame or a name tag along: nothing for the figure
            rewards.Add(new(id, 1, Utilities.IsSkinReward(id) ? Catalogued(id)?.rarity ?? Rarity.Common : null));
        }
    }

    /// <summary>
    /// Gives null both when no catalogue is stored and when the id isn't in it, so each caller
    /// brings its own fallback.
    /// </summary>
    private static ItemSkin? Catalogued(string id) => GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == id);

    private void UnlockSkinById(string idSkin, bool isDailyClaim)
    {
        if (isDailyClaim)
            Log.Info(TAG, "the day's claim books " + idSkin);
        else
            _inventoryManager.UnlockSkinById(idSkin);
    }

    /// <summary>
    /// Expects the complete rewards list. GiftBox is asked for first because SetBox finds no box
    /// for it either, and it would otherwise end up as a list.
    /// </summary>
    private void Begin(TypeLotteryBox type)
    {
        nbRemainingRewardToReceived = rewards.Count;
        SetRewardQuantityText();
        if (type == TypeLotteryBox.GiftBox)
        {
            ShowOutfit();
        }
        else if (currentBoxObj is null)
        {
            ShowAsList();
        }
        else
        {
            // The animation reports back through this reference, so it has to be set before the
            // first opening, which starts by itself after ClosedSeconds.
            currentBoxObj.openLotteryBoxPopup = this;
            currentBoxObj.Object.SetActive(true);
            currentBoxObj.cardContainer.Object.SetActive(false);
            txtTapHint.SetActive(false);
            Later(OpenNext, ClosedSeconds);
        }
    }

    // a whole outfit is worn by a figure
    private void ShowOutfit()
    {
        btnSkip.Object.SetActive(false);
        goCount.SetActive(false);
        txtTapHint.SetActive(false);
        confetti.SetActive(true);
        Sounds.PlaySound("combine_fragment");
        Later(CanClosePanel, OpenSeconds);
        var figure = Assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, characterContainer);
        figure.Get<CharacterPrefab>()!.SetData(Utilities.ConvertListToSkinCharacter(rewards.Where(static reward => reward.Rarity is not null).Select(static reward => reward.Id)), characterContainer);
    }

    // nobody has drawn this kind of box
    private void ShowAsList()
    {
        var list = Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!);
        // The callback moves to the list, so it runs when that one closes. It is cleared here
        // because Hide below would otherwise run it at once.
        var callback = closeCb;
        closeCb = null;
        list.CallbackClosePopup = callback;
        list.SetDataItem(
            rewards.Where(static reward => reward.Rarity is null).ToDictionary(static reward => reward.Id, static reward => reward.Quantity),
            Utilities.GetLocalize("you_received"));
        list.SetDataSkin(
            [
                .. rewards.Where(static reward => reward.Rarity is not null)
                    .Select(static reward => Catalogued(reward.Id) ?? new ItemSkin { item_id = reward.Id }),
            ],
            Utilities.GetLocalize("you_received"));
        Hide();
    }

    private void SetRewardsIntoInventory()
    {
        _inventoryManager.GetAllItemShopSkin(null, "");
        // Ids that the catalogue doesn't know come back as null, and OfType drops them.
        _inventoryManager.EquipListSkin(worn.Select(Catalogued).OfType<ItemSkin>());
        _inventoryManager.EquipSetSkin();
    }
}
