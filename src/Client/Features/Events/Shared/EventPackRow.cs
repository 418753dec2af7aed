using System.Globalization;

namespace Duskhollow;

/// <summary>A pack in the shop of an event: for money, or free for a video.</summary>
public abstract class EventPackRow : CellView
{
    private const string TAG = "EventShopItemCellTag";

    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Button _btnClaimFree = null!;
    [FromTemplate] private Text _txtRemainTime = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private SceneObject _goSale = null!;
    [FromTemplate] private SceneObject _goNoti = null!;
    [FromTemplate] private SceneObject _goSoldOut = null!;
    [FromTemplate] private Text _txtSale = null!;

    private string product = "";

    /// <summary>The template that shows what a bought pack holds.</summary>
    protected abstract string RewardPopup { get; }

    /// <summary>What the pack holds, as it is shown.</summary>
    protected IReadOnlyList<EventProgressRewardData> Rewards { get; set; } = [];

    /// <summary>Reads the shop anew: the pack may be sold out now.</summary>
    protected abstract Task Refresh();

    /// <summary>The service has given the pack; the game's own numbers follow.</summary>
    protected abstract void Credit();

    /// <param name="left">How often the player may still have it.</param>
    /// <param name="sale">What stands on the tag; nothing hides it.</param>
    protected void Offer(string itemId, int left, string sale)
    {
        product = itemId;
        var isFree = IsFree(itemId);
        _btnBuy.Object.SetActive(!isFree && left > 0);
        _btnClaimFree.Object.SetActive(isFree && left > 0);
        _btnClaimFree.Icon = Screens.IsHaveActiveMonthlyCardPremium() ? "" : "video";
        _btnBuy.Interactable = _btnClaimFree.Interactable = true;
        _goNoti.SetActive(isFree && left > 0);
        _goSoldOut.SetActive(left < 1);
        _txtPrice.Value = Utilities.GetPriceLocalize(itemId);
        _txtRemainTime.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("remain_chance_left"), left.ToString(CultureInfo.CurrentCulture));
        _goSale.SetActive(sale != "");
        _txtSale.Value = sale;
    }

    /// <summary>Whether a pack is paid with a video.</summary>
    public static bool IsFree(string itemId) => itemId.Contains("ads");

    protected override void OnCreate()
    {
        _btnBuy.Clicked += BtnBuy_OnClicked;
        _btnClaimFree.Clicked += BtnFree_OnClicked;
    }

    private async void BtnBuy_OnClicked()
    {
        var (bought, isBought) = (product, false);
        _btnBuy.Interactable = false;
        await EventScreens.Wait(async () =>
        {
            isBought = await IAPManager.Instance.Buy(bought);
            if (isBought)
                await Refresh();
        });
        _btnBuy.Interactable = true;
        if (isBought)
            EventScreens.Received(RewardPopup, Rewards, Credit);
        else
            Log.Warning(TAG, "ConfirmBuyPack FAILED " + bought);
    }

    private void BtnFree_OnClicked()
    {
        _btnClaimFree.Interactable = false;
        if (Screens.IsHaveActiveMonthlyCardPremium())
            OnViewAdSuccess();
        else if (Utilities.IsRewardedVideoAvailable())
        {
            // a video that is closed early pays nothing, and can be seen again
            _btnClaimFree.Interactable = true;
            EventScreens.Manager<ShowRewardedVideoScript>().ShowRewardedVideoButtonClicked(OnViewAdSuccess);
        }
        else
            _btnClaimFree.Interactable = true;
    }

    private async void OnViewAdSuccess()
    {
        _btnClaimFree.Interactable = false;
        var isGiven = false;
        await EventScreens.Wait(async () =>
        {
            isGiven = await Report();
            if (isGiven)
                await Refresh();
        });
        if (isGiven)
            Credit();
        else
            _btnClaimFree.Interactable = true;
    }

    private async Task<bool> Report()
    {
        if ((await EventScreens.Api.GetAdPlacement(product)).HasError)
        {
            Log.Error(TAG, "Failed to Request AdPlacement");
            return false;
        }

        if (!(await EventScreens.Api.GetAdRewardActivity(product, "")).HasError)
            return true;
        Log.Error(TAG, "Failed to Request AdReward");
        return false;
    }
}
