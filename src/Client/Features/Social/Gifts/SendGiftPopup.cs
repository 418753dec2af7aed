/*
 * Sends one box to one friend and settles the cost afterwards. One of the setup methods must first
 * fix the box, its letter and what follows a success; the friend comes from the caller or from
 * GetFriendSendGift through its Chosen event. ShowPanelSendGift keeps that friend and swaps the
 * list for the sending panel. SendGiftToFriend then waits for SendGiftBoxHandler, and only a
 * success leads to payment, callback, notice and closing.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Sends a box to a friend, with a few words.</summary>
public sealed class SendGiftPopup : BasePopup
{
    [FromTemplate] private GetFriendSendGift getFriendSendGift = null!;
    [FromTemplate] private SceneObject sendGiftObj = null!;
    [FromTemplate] private Image avatarImg = null!;
    [FromTemplate] private Text displayNameTxt = null!;
    [FromTemplate] private Button changeFriendBtn = null!;
    [FromTemplate] private Field messageIp = null!;
    [FromTemplate] private Button sendGiftBtn = null!;
    [FromTemplate] private SceneObject goPrice = null!;
    [FromTemplate] private Text priceTxt = null!;
    [FromTemplate] private Image currencyImg = null!;
    [FromTemplate] private Text nameBoxTxt = null!;
    [FromTemplate] private Image giftImg = null!;
    [FromTemplate] private ZodiacGiftBoxController _goZodiacGiftBox = null!;
    [FromTemplate] private SceneObject loadingObj = null!;

    private FriendInfo? friendReceiverGift;
    private AvatarView avatar = null!;
    private string _giftId = "";
    /// <summary>
    /// Sent along as the type of letter. Boxes without a kind of their own, such as the huge one,
    /// keep this value.
    /// </summary>
    private string mailType = SendGiftBoxHandler.LEADERBOARD_REWARD;
    /// <summary>
    /// Set only for boxes of the shop. It stays 0 for those from the bag or an event, and then no
    /// gems are taken here.
    /// </summary>
    private int _price;
    private Action? _cbSendGiftSuccess;

    /// <summary>A box of the shop. The player pays for it in gems when it is sent.</summary>
    /// <param name="friend">Gets it; without one the player chooses.</param>
    public void Setup(ShopInGamePack lotteryBox, FriendInfo? friend = null)
    {
        (_giftId, _price) = (lotteryBox.uid.ToString(), lotteryBox.price);
        (nameBoxTxt.Value, mailType) = lotteryBox.uid switch
        {
            TypeLotteryBox.SmallBox => (Utilities.GetLocalize("SMALL_BOX"), SendGiftBoxHandler.SMALL_BOX),
            TypeLotteryBox.BigBox => (Utilities.GetLocalize("BIG_BOX"), SendGiftBoxHandler.BIG_BOX),
            TypeLotteryBox.HugeBox => (Utilities.GetLocalize("HUGE_BOX"), mailType),
            _ => (Utilities.GetLocalize("RedPacket"), mailType),
        };
        ShowPrice(lotteryBox.price, Currency.GEM);
        giftImg.Sprite = Assets.GetIcon(_giftId.ToLowerInvariant());
        if (friend is not null)
            ShowPanelSendGift(friend);
    }

    /// <summary>A box of a star sign, out of the player's bag.</summary>
    /// <param name="cbUpdateGiftBoxInBag">Told when it is gone.</param>
    public void Setup(SkinGiftBoxData giftBoxData, Action<ItemBagActionCbParam>? cbUpdateGiftBoxInBag)
    {
        // The bag's id becomes the id to send by swapping one word: "giftbox" turns into "iap" and
        // the rest stays.
        var id = giftBoxData.uid ?? "";
        (_giftId, mailType) = (id.Replace("giftbox", "iap"), SendGiftBoxHandler.GIFT_BOX);
        _cbSendGiftSuccess = () => cbUpdateGiftBoxInBag?.Invoke(new UseItemCbParam { action = ItemBagAction.UseGiftBox, quantityUse = 1 });
        goPrice.SetActive(false);
        giftImg.Object.SetActive(false);
        _goZodiacGiftBox.Object.SetActive(true);
        // What follows the prefix must split into exactly two parts: "leo_male" gives the variant
        // "leo", the gender "male" and the name key "leo_variant". With any other number of parts
        // the name and drawing aren't set, while the id and callback above already are.
        if (id.Replace(GiftBoxInBag.Prefix, "").Split('_') is not [var variant, var gender])
            return;
        nameBoxTxt.Value = Utilities.GetLocalize(variant + "_variant");
        _goZodiacGiftBox.SetData(variant, gender);
    }

    /// <summary>A box of an event. Whoever opens the dialog takes the price.</summary>
    public void SetupNoel2020(string boxId, string iconBoxId, int price, string currency, Action? cbSendGiftSuccess)
    {
        (_giftId, _cbSendGiftSuccess) = (boxId, cbSendGiftSuccess);
        // Only shows the price. _price is left alone, so that the success callback can take the
        // payment and it isn't taken twice.
        ShowPrice(price, currency);
        giftImg.Sprite = Assets.GetIcon(iconBoxId);
    }

    /// <summary>Whether the player's level is high enough to send boxes.</summary>
    public static bool IsUnlocked => Admin.playerData.levelData.level >= Constant.LevelMinSendGift;

    /// <summary>Whether the player may send boxes already; if not, he is told before he has chosen anything.</summary>
    public static bool IsAllowed()
    {
        if (IsUnlocked)
            return true;
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize("LEVER_MINIMUM_SEND_GIFT"));
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(avatarImg);
        getFriendSendGift.Chosen += ShowPanelSendGift;
        changeFriendBtn.Clicked += () => ShowPanel(isFriendChosen: false);
        sendGiftBtn.Clicked += SendGiftToFriend;
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowPrice(int price, string currency)
    {
        priceTxt.Value = price.ToString("N0", CultureInfo.CurrentCulture);
        currencyImg.Sprite = Assets.GetIcon(Utilities.GetCurrencyIconId(currency));
    }

    private void ShowPanelSendGift(FriendInfo friend)
    {
        // Kept for SendGiftToFriend, which does nothing as long as no friend is set.
        friendReceiverGift = friend;
        avatar.Show(friend.FriendPlayFabId, friend.Avatar);
        displayNameTxt.Value = PlayerText.AsWritten(friend.TitleDisplayName);
        ShowPanel(isFriendChosen: true);
    }

    private void ShowPanel(bool isFriendChosen)
    {
        // The two are opposites, so either the list or the sending panel is visible.
        sendGiftObj.SetActive(isFriendChosen);
        getFriendSendGift.Object.SetActive(!isFriendChosen);
    }

    private async void SendGiftToFriend()
    {
        // The local keeps the receiver fixed, even if another friend is chosen during the wait.
        if (friendReceiverGift is not { } friend)
            return;
        loadingObj.SetActive(true);
        // Locked until the answer is there, so that a second press doesn't send a second box.
        sendGiftBtn.Interactable = false;
        var isSent = await SendGiftBoxHandler.SendGiftToFriend(friend.FriendPlayFabId, _giftId, messageIp.Value.Trim(), mailType);
        // The popup may be closed during the wait. Only its own controls depend on that; payment,
        // callback and notice below still follow for a box that was sent.
        if (this.Exists())
        {
            loadingObj.SetActive(false);
            sendGiftBtn.Interactable = true;
        }

        if (!isSent)
            return;
        // Comes after the success check, so a failed sending costs nothing: a box at 50 takes 50
        // gems only once it has been sent.
        if (_price != 0)
            CurrencyManager.Instance.Consume(Currency.GEM, _price, _giftId);
        _cbSendGiftSuccess?.Invoke();
        Notices.Show("SEND_GIFT_SUCCESS", 1.5f);
        if (this.Exists())
            Hide();
    }
}
