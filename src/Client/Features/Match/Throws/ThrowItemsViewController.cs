/*
 * Shows one of four pages at a time and turns a pick into the item that the match holds ready for
 * a target. TapItem and GiftClicked check whether the pick is allowed, and both end in Select,
 * which stores the item in the shared match data, turns on the hints at the seats and closes the
 * sheet. A throwable item that has run out is bought as a pack instead, and needs another tap to
 * be selected. OnCreate fills the pages and the model's list before the scroller gets its owner;
 * OnActivated then refreshes money and page whenever the sheet is activated.
 */
namespace Duskhollow;

/// <summary>The pages of the sheet with emoji and throws.</summary>
public enum TabItem
{
    Emoji = 0,
    Throw = 1,
    Gift = 2,
    EmojiRole = 3,
}

/// <summary>The sheet from which the player picks what to send to another seat: emoji, things to throw, gifts.</summary>
public sealed class ThrowItemsViewController : Component, IListOwner
{
    private const float FadeSeconds = 0.2f;
    private const float StripSeconds = 2.5f;

    // most purchases are over before anybody wonders
    private const float QuickSeconds = 0.4f;

    [FromTemplate] private Tab btn_emoji_tab = null!;
    [FromTemplate] private Tab btn_throw_tab = null!;
    [FromTemplate] private Tab btn_gift_tab = null!;
    [FromTemplate] private Tab btn_emojiRole_tab = null!;
    [FromTemplate] private SceneObject panel_emoji = null!;
    [FromTemplate] private SceneObject panel_throw = null!;
    [FromTemplate] private SceneObject panel_gift = null!;
    [FromTemplate] private SceneObject panel_emojiRole = null!;
    [FromTemplate] private SceneObject obj_loading = null!;
    [FromTemplate] private SceneObject obj_noti = null!;
    [FromTemplate] private Text txtNoti = null!;
    [FromTemplate] private Button smallBoxBtn = null!;
    [FromTemplate] private Button bigBoxBtn = null!;
    [FromTemplate] private Button _btnSendAttractiveGift = null!;
    [FromTemplate] private Text txtGiftsLocked = null!;
    [FromTemplate] private Text smallPriceTxt = null!;
    [FromTemplate] private Text bigPriceTxt = null!;
    [FromTemplate] private Text _txtGem = null!;
    [FromTemplate] private Text _txtGold = null!;
    [FromTemplate] private List _throwItemScroller = null!;
    [FromTemplate] private Pattern<RowCellThrowItemCollection> _rowThrowItem = null!;
    /// <summary>
    /// Has to be at least 1, because GetNumberOfCells divides by it, and has to match the cells in
    /// the row template: with fewer cells items would be skipped, with more they would appear
    /// twice.
    /// </summary>
    [FromTemplate] private int numberOfCellsPerRow = 4;
    [FromTemplate] private Dictionary<RoleCode, Button> _dictEmojiRoleButtons = null!;
    [FromTemplate] private Button _btnTapOut = null!;

    private InGameDataAdmin _ingame = null!;
    private (TabItem Item, Tab Tab, SceneObject Page)[] pages = [];
    private Routine? strip;
    /// <summary>
    /// True from the start of a purchase until its answer, so that only one runs at a time.
    /// </summary>
    private bool isBuying;

    /// <summary>The page that shows.</summary>
    public TabItem tab_item { get; private set; }

    private static ThrowItemsModel Model => ThrowItemsModel.Instance;

    /// <summary>
    /// Keeps the choice in tab_item, which OnActivated passes in again, so the sheet reopens on the
    /// page that was shown last.
    /// </summary>
    public void ChangeTab(TabItem item)
    {
        tab_item = item;
        foreach (var page in pages)
        {
            page.Tab.Choose(page.Item == item);
            page.Page.SetActive(page.Item == item);
        }

        txtGiftsLocked.Object.SetActive(item == TabItem.Gift && !SendGiftPopup.IsUnlocked);
        // The rows are built anew each time the page is shown, so they carry the present
        // quantities.
        if (item == TabItem.Throw)
            LoadScrollWeapon();
        else if (item == TabItem.EmojiRole)
            ShowRolesOfDeck();
    }

    /// <summary>
    /// Rounds up, so that a last row that is only partly filled still counts: with 4 per row, 9
    /// items give 12 / 4 = 3 rows, 8 give 11 / 4 = 2, and none give 3 / 4 = 0.
    /// </summary>
    public int GetNumberOfCells(List list) => (Model.listThrowItems.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_rowThrowItem);
        // Row 2 with 4 per row starts at item 8. Places beyond the end of the list get no item and
        // stay empty.
        row.SetData(Model.listThrowItems, dataIndex * numberOfCellsPerRow, TapItem);
        return row;
    }

    /// <summary>The player wants to throw something; without any left, buys a pack of it.</summary>
    public async void TapItem(ItemThrow item, Action<ItemThrow> response)
    {
        if (_ingame.playerControllerMine is null || _ingame.IsMuted)
        {
            Notices.Show("SILENCED_CANNOT_USE_THROW_ITEM");
            return;
        }

        // When spirits are kept apart, a dead player can throw only at other dead ones, so at
        // least one other dead seat is needed.
        if (_ingame.AreSpiritsApart && _ingame.playerControllerMine.isDead && !_ingame.Seats().Any(static seat => seat is { isMine: false, isDead: true }))
        {
            Notices.Show("THROW_NO_SPIRIT");
            return;
        }

        if (item.quantity >= 1)
        {
            Select(item);
            return;
        }

        // Checked only after the stock, so items the player still has can be picked while a
        // purchase runs.
        if (isBuying)
            return;
        if (!CurrencyManager.Instance.HasEnough(item.currency, item.purchaseCost))
        {
            ShowStrip(item.currency == Currency.GEM ? "NOT_ENOUGH_GEM" : "NOT_ENOUGH_GOLD");
            return;
        }

        isBuying = true;
        // A purchase that takes 0.2 seconds never shows the loading sign, because the call is
        // cancelled below; one that takes a second shows it from 0.4 seconds on, and it is then
        // switched off.
        Later(ShowLoading, QuickSeconds);
        var bought = false;
        // An error counts as a failed purchase. If it escaped here, isBuying would stay true and
        // block later purchases.
        try
        {
            bought = await Waiting.Patiently(Model.BuyWeapon(item));
        }
        catch (Exception error)
        {
            Log.Exception(nameof(ThrowItemsViewController), error);
        }

        isBuying = false;
        // The sheet may be gone by the time the answer comes, and then its texts must not be
        // touched.
        if (!this.Exists())
            return;
        Cancel(ShowLoading);
        obj_loading.SetActive(false);
        ShowStrip(bought ? "BUY_SUCCESS" : "BUY_FAILED");
        ShowMoney();
        // The cell redraws its number only if it still shows this item, as scrolling may have
        // given it another one meanwhile.
        response(item);
    }

    /// <summary>The player has picked a gift, and chooses for whom next.</summary>
    public void GiftClicked(ItemThrow item)
    {
        if (!SendGiftPopup.IsAllowed())
            return;
        // The price is only compared here. For a box, the model's BuyBoxAndSend takes the gems
        // once it has been sent.
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, item.price))
        {
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
            Sounds.PlaySound(AUDIOLIST.not_ready);
            return;
        }

        Select(item);
        if (item.item_id == nameof(TypeLotteryBox.AttractiveGift))
            Notices.Show("GIFT_FOR_WHOM");
    }

    public void HidePanel()
    {
        if (Object.ActiveSelf)
            Utilities.FadeOutPanel(Object, FadeSeconds);
    }

    protected override void OnCreate()
    {
        _ingame = GameWorld.Instance.inGameDataAdmin;
        pages =
        [
            (TabItem.Emoji, btn_emoji_tab, panel_emoji), (TabItem.Throw, btn_throw_tab, panel_throw),
            (TabItem.Gift, btn_gift_tab, panel_gift), (TabItem.EmojiRole, btn_emojiRole_tab, panel_emojiRole),
        ];
        foreach (var page in pages)
            page.Tab.Clicked += () => ChangeTab(page.Item);
        _btnTapOut.Clicked += HidePanel;
        Game.Current.Keyboard.ListenForBack(_btnTapOut);
        foreach (var (role, button) in _dictEmojiRoleButtons)
            button.Clicked += () => this.PostEvent(new SendEmojiSignal("Roles", "EmojiRole" + role));
        PrepareGifts();
        // False when the shop's or the player's list is missing; the loading sign then stays on
        // beside the error message.
        var known = Model.GetThrowItemsList();
        obj_loading.SetActive(!known);
        if (!known)
            Popups.ShowPopupGenericError(Utilities.GetLocalize("GET_THROW_ITEM_LIST_FAILED"));
        _throwItemScroller.Owner = this;
    }

    protected override void OnActivated()
    {
        ShowMoney();
        ChangeTab(tab_item);
    }

    private void ShowLoading() => obj_loading.SetActive(true);

    private void PrepareGifts()
    {
        // Same order as the model's listGiftItems, since button and gift are matched by index.
        Button[] buttons = [smallBoxBtn, bigBoxBtn, _btnSendAttractiveGift];
        for (var i = 0; i < buttons.Length; i++)
        {
            // The handler needs a local of its own: i would be 3 by the time of a click, past the
            // end of the list.
            var gift = Model.listGiftItems[i];
            buttons[i].Clicked += () => GiftClicked(gift);

            // what has no price can't be bought; the player's own choice has its prices elsewhere
            buttons[i].Object.SetActive(gift.price > 0 || gift.item_id == nameof(TypeLotteryBox.AttractiveGift));
        }

        smallPriceTxt.Value = Utilities.FormatNumberWithCommas(Model.listGiftItems[0].price);
        bigPriceTxt.Value = Utilities.FormatNumberWithCommas(Model.listGiftItems[1].price);
    }

    private void LoadScrollWeapon() => _throwItemScroller.ReloadData();

    private void ShowMoney()
    {
        _txtGem.Value = Utilities.FormatNumberWithCommas(CurrencyManager.Instance.Shown(Currency.GEM));
        _txtGold.Value = Utilities.FormatNumberWithCommas(CurrencyManager.Instance.Shown(Currency.GOLD));
    }

    private void ShowRolesOfDeck()
    {
        // The villager's button is always offered, the others only if their role is in this match.
        foreach (var (role, button) in _dictEmojiRoleButtons)
            button.Object.SetActive(role == RoleCode.Villager || _ingame.IsHasRoleInMatch(role));
    }

    // every other seat offers itself as a target now
    private void Select(ItemThrow item)
    {
        // Stored before the hints go on, so whoever answers them already finds the item. The
        // quantity doesn't change here.
        _ingame.itemThrow = item;
        InGameEventManager.Instance.ShowHintItemThrow(true);
        HidePanel();
    }

    private void ShowStrip(string key)
    {
        txtNoti.Value = Utilities.GetLocalize(key);
        // The earlier routine would otherwise hide the new message too soon: one shown 2 seconds
        // after another would vanish after half a second instead of 2.5.
        strip?.Stop();
        strip = Start(async routine =>
        {
            obj_noti.SetActive(true);
            await routine.Seconds(StripSeconds);
            obj_noti.SetActive(false);
        });
    }
}
