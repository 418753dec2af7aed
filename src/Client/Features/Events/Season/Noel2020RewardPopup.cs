/*
 * Turns what a bought gift box contained into cards and shows them one after another. Book must
 * run once per purchase: it adds the currencies to the balance and builds the list from which
 * SetData makes the cards. OpenCard then turns them over in order, brings up the buttons and runs
 * the callback handed in. From there the player leaves or buys the box of nine, which opens a new
 * popup with the same callback and closes this one.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>An opened gift box: its cards turn over one after the other.</summary>
public sealed class Noel2020RewardPopup : Component
{
    [FromTemplate] private Box tfRewardContainer = null!;
    [FromTemplate] private Pattern<Noel2020BoxRewardCellController> cellControllerNormal = null!;
    [FromTemplate] private Pattern<Noel2020BoxRewardCellController> cellControllerSkin = null!;
    [FromTemplate] private Button btnTapOut = null!;
    [FromTemplate] private Button btnOpenX9 = null!;
    [FromTemplate] private Text _txtX9Price = null!;
    [FromTemplate] private Image _imgX9Price = null!;
    [FromTemplate] private Box cgBtn = null!;
    [FromTemplate] private float _timeOpenCardNormal;
    [FromTemplate] private float _timeOpenCardSkin;

    private readonly List<(Noel2020BoxRewardCellController Card, bool IsSkin)> lsCard = [];
    private Action? _cbBuyAgain;
    private bool isClosing;

    private static Noel2020.ProductBoxData? Nine => Season.Data.dictProductBoxData.GetValueOrDefault("box_noel_x9");

    /// <summary>Counts what the service has given, and lists it card by card.</summary>
    public static List<ClientRewardData> Book(GrantedItemsResult given)
    {
        var cards = new List<ClientRewardData>();
        // A granted container is replaced by what it holds, and an item that holds nothing stands
        // for itself: one box with three things in it gives three cards. Granted currencies follow
        // after the items.
        var things = given.lsGrantedItem.SelectMany(static item => item.lsContainedItem.Count > 0 ? item.lsContainedItem : [item]).Select(static item => (item.itemId, item.quantity));
        foreach (var (id, quantity) in things.Concat(given.lsGrantedCurrency.Select(static money => (money.currencyId, money.quantity))))
        {
            var isSkin = !CurrencyManager.Instance.IsCurrency(id);
            if (!isSkin)
                CurrencyManager.Instance.Earn(id, quantity);
            cards.Add(new() { rewardId = id, quantity = quantity, rewardType = isSkin ? ClientRewardData.Type.Skin : ClientRewardData.Type.Fragment });
        }

        return cards;
    }

    /// <param name="cbBuyAgain">Runs when all cards lie open.</param>
    public void SetData(IReadOnlyList<ClientRewardData> lsReward, Action? cbBuyAgain)
    {
        _cbBuyAgain = cbBuyAgain;
        btnOpenX9.Object.SetActive(Nine is not null);
        _imgX9Price.Sprite = Assets.GetIcon(Season.Money);
        _txtX9Price.Value = (Nine?.candy ?? 0).ToString("N0", CultureInfo.CurrentCulture);
        foreach (var reward in lsReward)
        {
            var isSkin = reward.rewardType == ClientRewardData.Type.Skin;
            var card = (isSkin ? cellControllerSkin : cellControllerNormal).Copy(tfRewardContainer);
            card.SetData(reward);
            // Squeezed to no width, the card can't be seen until OpenCard widens it.
            card.Box.Scale = new(0, 1);
            lsCard.Add((card, isSkin));
        }

        Sounds.PlaySound("open_gift_box_noel");
        Start(OpenCard);
    }

    protected override void OnCreate()
    {
        // Paired with the LetGo near the end of OpenCard, which names the same object once the
        // buttons are shown.
        EventScreens.Manager<Possessions>().Hold(this);
        cgBtn.Alpha = 0;
        cgBtn.Object.SetActive(false);
        btnTapOut.Clicked += GoOn;
        btnOpenX9.Clicked += OpenX9Again;
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            GoOn();
            return true;
        });
    }

    private async Task OpenCard(Routine routine)
    {
        foreach (var (card, isSkin) in lsCard)
        {
            if (isSkin)
                Sounds.PlaySound("get_skin_noel");
            card.Box.ScaleTo(1, 0.25f).Ease(Ease.OutBack);

            // a part of an outfit is looked at for a while
            await routine.Seconds(isSkin ? _timeOpenCardSkin : _timeOpenCardNormal);
        }

        await routine.Seconds(1);
        // Judged by the balance after this box was booked. Season.Buy checks the balance again
        // when the button is pressed.
        btnOpenX9.SetState("silent", !CurrencyManager.Instance.HasEnough(Season.Money, Nine?.candy ?? 0));
        cgBtn.Object.SetActive(true);
        cgBtn.FadeTo(1, 1);
        EventScreens.Manager<Possessions>().LetGo(this);
        _cbBuyAgain?.Invoke();
    }

    private async void OpenX9Again()
    {
        if (Nine is not { } box)
            return;
        btnOpenX9.Interactable = false;
        // The callback is handed on, so the shop hears of the next box too. On success this popup
        // closes; on failure the button is freed, unless the popup is gone by then.
        if (await Noel2020ProductBoxCellController.BuyAndOpen(box, Season.Money, _cbBuyAgain))
            Leave();
        else if (this.Exists())
            btnOpenX9.Interactable = true;
    }

    // a tap too early would hide what is still to be seen
    private void GoOn()
    {
        // The buttons' box becomes active only after the last card, so it serves as the sign that
        // all have been seen. Without cards there is nothing to wait for.
        if (lsCard.Count == 0 || cgBtn.Object.ActiveSelf)
            Leave();
    }

    private void Leave()
    {
        // A tap, Escape and a finished purchase can all lead here, so the flag keeps the object
        // from being unloaded twice.
        if (isClosing || !this.Exists())
            return;
        isClosing = true;
        Assets.UnloadSceneObject(Object);
    }
}

/// <summary>One card.</summary>
public sealed class Noel2020BoxRewardCellController : Component
{
    [FromTemplate] private Image imgGround = null!;
    [FromTemplate] private Image imgIcon = null!;
    [FromTemplate] private Text txtQuantity = null!;
    [FromTemplate] private Text txtName = null!;
    [FromTemplate(Optional = true)] private Image? imgGender;

    /// <summary>
    /// Made at the first skin, reused if the card is filled again, and disposed with the card.
    /// </summary>
    private SkinPicture? picture;

    public void SetData(ClientRewardData reward)
    {
        var (id, isSkin) = (reward.rewardId ?? "", reward.rewardType == ClientRewardData.Type.Skin);
        txtName.Value = RewardCellView.NameOf(id, reward.quantity);
        txtQuantity.Object.SetActive(!isSkin);
        txtQuantity.Value = reward.quantity.ToString("N0", CultureInfo.CurrentCulture);
        RewardCellView.ShowWhoseIs(isSkin ? id : "", imgGender);
        imgIcon.Write("fit", isSkin ? "trim" : null);
        if (isSkin)
        {
            imgGround.Sprite = Assets.GetIcon((RewardCellView.RarityOf(id) ?? Rarity.Common).ToString());
            (picture ??= new SkinPicture(imgIcon)).Show(SkinPicture.IconOf(id));
        }
        else
            imgIcon.Sprite = Assets.GetIcon(id.ToLowerInvariant());
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
