namespace Duskhollow;

/// <summary>Any couple of the village, with a way to send it a gift.</summary>
public sealed class ViewOtherCouplePopup : BasePopup
{
    [FromTemplate] private CoupleInfoViewController coupleInfoViewController = null!;
    [FromTemplate] private Button btnSendGift = null!;
    [FromTemplate] private SceneObject goLoading = null!;

    private CoupleProfileData? couple;
    private CoupleGiftCollectionData? gifts;

    /// <summary>Opens the page of a couple.</summary>
    public static void Open(string coupleId) => Popups.ShowPopup<ViewOtherCouplePopup>(UtilityUI.LowPopupContainerTf!).SetData(coupleId);

    public async void SetData(string coupleId)
    {
        var controller = _gameInstaller.GetManager<CoupleController>();
        goLoading.SetActive(true);
        btnSendGift.Interactable = false;
        couple = await controller.GetCoupleDataFromServer(coupleId, false);
        gifts = couple is null ? null : await this.Still(controller.GetGiftCollectionFromServer(coupleId));
        if (couple is null || gifts is null)
        {
            Hide();
            return;
        }

        coupleInfoViewController.SetData(couple, gifts);
        goLoading.SetActive(false);
        btnSendGift.Interactable = true;
    }

    /// <summary>A gift of the player has arrived: the page shows it without asking again.</summary>
    /// <param name="gemPrice">Gems for the whole of it.</param>
    /// <param name="giver">Null when the name stays hidden.</param>
    public void OnSendGiftSuccess(string targetPlayerId, string giftId, int quantity, int gemPrice, PlayfabPlayerData? giver)
    {
        _gameInstaller.GetManager<CoupleController>().ForgetBoards();
        this.PostEvent(new CoupleDataUpdateSignal());
        if (couple is null || gifts is null)
            return;
        couple.blessingPoint += gemPrice;
        PlayerAttractiveGiftUtility.UpdateGiftCollectionLocally(new() { lsGift = gifts.lsGift, lsLatestGifter = gifts.lsLatestGifter }, giftId, quantity, giver);
        if (this.Exists())
            coupleInfoViewController.SetData(couple, gifts);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        btnSendGift.Clicked += BtnSendGift_OnClicked;
    }

    private void BtnSendGift_OnClicked()
    {
        if (couple is null)
            return;
        var popup = Popups.ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        popup.SetData(couple.coupleId, couple.coupleName, "", "couple", !Screens.IsSceneGame(), OnSendGiftSuccess);
    }
}
