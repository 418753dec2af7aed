/*
 * Sells the season's gift boxes, lets the player try on the outfits of the season, and tracks
 * which sets are complete. The shop copies a cell for each box and hands it OnBuyBoxSuccess. That
 * callback travels through BuyAndOpen into the reward popup and runs when the cards lie open, so
 * the ticks on the sets and the badge are looked at again only then. Sending a box to a friend
 * takes another path and doesn't run it. A separate popup lists all sets.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The gift boxes of the season, and a room to try on what may lie in them.</summary>
public sealed class Noel2020ShopGiftBoxController : Component
{
    /// <summary>
    /// Offset between the two numberings of a set: the female figure wears 1 to 3 and the male one
    /// 4 to 6, so male set 2 is stored as number 5.
    /// </summary>
    private const int SetsForHer = 3;
    private const string Badge = "badge_summer2021";

    [FromTemplate] private Box tfProductBoxContainer = null!;
    [FromTemplate] private Pattern<Noel2020ProductBoxCellController> productBoxCell = null!;
    [FromTemplate] private SceneObject goBanner = null!;
    [FromTemplate] private Text _txtEventTime = null!;
    [FromTemplate] private SceneObject goTrySkinRoom = null!;
    [FromTemplate] private CharacterPrefab character = null!;
    [FromTemplate] private Button btnTrySet1 = null!;
    [FromTemplate] private Button btnTrySet2 = null!;
    [FromTemplate] private Button btnTrySet3 = null!;
    [FromTemplate] private SceneObject _imgSet1Checked = null!;
    [FromTemplate] private SceneObject _imgSet2Checked = null!;
    [FromTemplate] private SceneObject _imgSet3Checked = null!;
    [FromTemplate] private Button btnTryMale = null!;
    [FromTemplate] private Button btnTryFemale = null!;
    [FromTemplate] private Button btnSkinSetCollection = null!;

    /// <summary>
    /// Taken when the shop is made, so that a badge earned earlier is not announced again.
    /// </summary>
    private bool hadBadge = HasBadge;
    private int _trySet = 1;
    private GenderSkin _tryGender = GenderSkin.male;

    protected override void OnFirstFrame()
    {
        ShowTimeLeft();
        Repeat(ShowTimeLeft, 1, 1);
        var key = Season.Money == Currency.PEARL ? "summer" : "";
        foreach (var box in Season.Data.dictProductBoxData.Values)
            productBoxCell.Copy(tfProductBoxContainer).SetData(box, key, Season.Money, OnBuyBoxSuccess);
        CheckSets();
        btnTrySet1.Clicked += () => TrySkin(1, _tryGender);
        btnTrySet2.Clicked += () => TrySkin(2, _tryGender);
        btnTrySet3.Clicked += () => TrySkin(3, _tryGender);
        btnTryMale.Clicked += () => TrySkin(_trySet, GenderSkin.male);
        btnTryFemale.Clicked += () => TrySkin(_trySet, GenderSkin.female);
        btnSkinSetCollection.Clicked += static () => Popups.ShowPopup<EventSkinCollectionPopup>(UtilityUI.canvasOverlayTf!).SetData();
    }

    protected override void Tick()
    {
        // whoever tries something on takes the place of the boxes, unless there is room on the square
        var isWide = Box.Has("wide");
        // On a wide layout the room opens by itself with the set and gender last chosen, at first
        // set 1 for the male figure. Checked at each tick, so a change of layout is followed.
        if (isWide && !goTrySkinRoom.ActiveSelf)
            TrySkin(_trySet, _tryGender);
        goBanner.SetActive(isWide || !goTrySkinRoom.ActiveSelf);
    }

    private void ShowTimeLeft()
    {
        var left = EventScreens.SecondsTo((Season.Times?.endTime ?? 0) / 1000);
        _txtEventTime.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("End_After_Short_Time"), Utilities.GetTimesFormat(left).Trim());
    }

    private void TrySkin(int set, GenderSkin gender)
    {
        (_trySet, _tryGender) = (set, gender);
        goTrySkinRoom.SetActive(true);
        var number = gender == GenderSkin.male ? set + SetsForHer : set;
        var figure = Utilities.ConvertListToSkinCharacter(Season.Data.lsSkinData.Where(skin => skin.set == number).Select(static skin => skin.skinId));
        figure.gender = gender;
        // A set without a face part would leave the figure's face empty, so a default one of the
        // chosen gender is filled in.
        if (figure.face == "")
            figure.face = gender == GenderSkin.male ? "m_face_001" : "f_face_001";
        character.SetData(figure);
    }

    private static bool HasBadge => GlobalData.Get<BagData>()?.GetItemQuantity(Badge, BagItemType.BADGE) > 0;

    /// <summary>
    /// Renews the three ticks as well as answering whether all sets are complete. The &amp;=
    /// doesn't stop at the first incomplete set, so each tick gets its value.
    /// </summary>
    private bool CheckSets()
    {
        var isComplete = true;
        foreach (var (set, mark) in ((int, SceneObject)[])[(1, _imgSet1Checked), (2, _imgSet2Checked), (3, _imgSet3Checked)])
        {
            mark.SetActive(CheckSetCompleted(set));
            isComplete &= mark.ActiveSelf;
        }

        return isComplete;
    }

    private static bool CheckSetCompleted(int set)
    {
        var wardrobe = EventScreens.Manager<InventoryManager>();
        // Both halves count: set 2 needs the skins numbered 2 and 5. Skins of other sets are
        // passed over, and a set with no skins listed counts as complete.
        return Season.Data.lsSkinData.TrueForAll(skin => (skin.set != set && skin.set != set + SetsForHer) || wardrobe.IsSkinOwned(skin.skinId));
    }

    private void OnBuyBoxSuccess()
    {
        // The order matters: CheckSets stands before the badge tests so that the ticks are renewed
        // even for a player who has the badge already. Exists comes first because the shop may be
        // gone when the cards lie open.
        if (!this.Exists() || !CheckSets() || hadBadge || !HasBadge)
            return;
        hadBadge = true;
        var popup = Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetDataEquipable(new Dictionary<string, long> { [Badge] = 1 }, Utilities.GetLocalize("Summer_Badge_Reward_Desc"));
    }
}

/// <summary>One kind of box: open it, or send it to a friend.</summary>
public sealed class Noel2020ProductBoxCellController : Component
{
    [FromTemplate] private Button btnInfo = null!;
    [FromTemplate] private Image imgBg = null!;
    [FromTemplate] private Image imgBox = null!;
    [FromTemplate] private Text txtPriceCandy = null!;
    [FromTemplate] private Button btnBuyAndOpen = null!;
    [FromTemplate] private Button btnBuyAndSend = null!;
    [FromTemplate] private Text txtCountSpin = null!;
    [FromTemplate] private SceneObject goLight = null!;

    private Noel2020.ProductBoxData boxData = new();
    private Action? _cbBuyBox;
    /// <summary>
    /// Built from the event key and the spin count, for pictures, texts and dialogs; purchases go
    /// by boxData.boxId.
    /// </summary>
    private string _actualBoxId = "";
    private string _currency = "";

    public void SetData(Noel2020.ProductBoxData boxData, string eventKey, string currency, Action cbBuyBox)
    {
        (this.boxData, _currency, _cbBuyBox) = (boxData, currency, cbBuyBox);
        // The key summer and nine spins give box_summer_x9. The invariant culture keeps the id
        // independent of the device's settings, whereas the label below follows them.
        _actualBoxId = $"box_{eventKey}_x{boxData.spinCount.ToString(CultureInfo.InvariantCulture)}";
        imgBox.Sprite = Assets.GetIcon(_actualBoxId);
        // The last character of the box id picks the background: box_noel_x9 gives 9. The id must
        // not be empty.
        imgBg.Sprite = Assets.GetIcon($"platform_gift_{eventKey}_{boxData.boxId[^1]}");
        txtPriceCandy.Value = boxData.candy.ToString("N0", CultureInfo.CurrentCulture);
        txtCountSpin.Value = "x" + boxData.spinCount.ToString(CultureInfo.CurrentCulture);
        goLight.SetActive(boxData.spinCount > 1);
    }

    /// <summary>Buys a box and turns over what lies in it.</summary>
    /// <param name="opened">Runs when everything has been seen.</param>
    public static async Task<bool> BuyAndOpen(Noel2020.ProductBoxData box, string currency, Action? opened)
    {
        if (await Season.Buy(box.boxId, box.candy, currency) is not { } given)
            return false;
        // Book counts the currencies before the popup is shown. True is then returned at once,
        // without waiting for the cards to turn.
        var rewards = Noel2020RewardPopup.Book(given);
        Popups.ShowPopup<Noel2020RewardPopup>(UtilityUI.canvasOverlayTf!).SetData(rewards, opened);
        return true;
    }

    protected override void OnCreate()
    {
        btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("PRODUCT_BOX_INFO_" + _actualBoxId));
        btnBuyAndOpen.Clicked += () =>
        {
            var popup = Popups.ShowPopup<BuySingleVirtualGoodPopup>(UtilityUI.canvasOverlayTf!);
            popup.SetData(_actualBoxId, _currency, boxData.candy, true, () => BuyAndOpen(boxData, _currency, _cbBuyBox).Forget());
        };
        btnBuyAndSend.Clicked += () =>
        {
            if (!SendGiftPopup.IsAllowed())
                return;
            // Checked before the friend dialog opens, so that nobody fills it in for nothing. The
            // price is taken by the callback below, not by Season.Buy.
            if (!CurrencyManager.Instance.HasEnough(_currency, boxData.candy))
            {
                Season.TellTooPoor(_currency);
                return;
            }

            var popup = Popups.ShowPopup<SendGiftPopup>(UtilityUI.canvasOverlayTf!);
            popup.SetupNoel2020(boxData.boxId, _actualBoxId, boxData.candy, _currency, () => CurrencyManager.Instance.Consume(_currency, boxData.candy, boxData.boxId));
        };
    }
}

/// <summary>All outfits of the season, with what the player still lacks.</summary>
public sealed class EventSkinCollectionPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;

    public void SetData()
    {
        var skins = Season.Data.lsSkinData;
        var wardrobe = _gameInstaller.GetManager<InventoryManager>();
        // Skins of the sets 4, 1, 1 and 2 give the rows 1, 2 and 4. Each row gets the whole list
        // of skins along with its own number.
        _scroller.Show<SkinSetView, int>([.. skins.Select(static skin => skin.set).Distinct().Order()], (row, set) => row.SetData(set, skins, wardrobe, Assets));
    }
}
