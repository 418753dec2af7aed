namespace Duskhollow;

/// <summary>A proposal, as its popup shows it. Adam is the one who asks.</summary>
public sealed class CoupleProposalData
{
    public string evePlayerId { get; set; } = "";
    public string eveAvatar { get; set; } = "";
    public string adamPlayerId { get; set; } = "";
    public string adamAvatar { get; set; } = "";
    public string adamDisplayName { get; set; } = "";
    public string weddingRingId { get; set; } = "";
}

/// <summary>Somebody has proposed to the player.</summary>
public sealed class CoupleReceivedProposalPopup : BasePopup
{
    [FromTemplate] private Image imgAdamAvatar = null!;
    [FromTemplate] private Image imgEvaAvatar = null!;
    [FromTemplate] private Image imgWeddingRing = null!;
    [FromTemplate] private Text txtDescription = null!;
    [FromTemplate] private Button btnGoTo = null!;

    private CouplePictures pictures = null!;
    [Manager] private CoupleController couples = null!;

    public void SetData(CoupleProposalData data)
    {
        pictures.Show(data.adamPlayerId, data.adamAvatar, data.evePlayerId, data.eveAvatar);
        imgWeddingRing.Sprite = Assets.GetIcon(data.weddingRingId);
        txtDescription.Value = PlayerText.AsWritten($"{Utilities.GetLocalize("COUPLE_RECEIVED_PROPOSAL_DESC")} {data.adamDisplayName}");

        // it may be taken back, or the player says yes to somebody else
        this.RegisterListener<CoupleDataUpdateSignal>(_ =>
        {
            if (!IsClosing && !couples.lsCoupleRequest.Exists(request => request.senderId == data.adamPlayerId))
                Hide();
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        pictures = new CouplePictures(imgAdamAvatar, imgEvaAvatar);
        btnGoTo.Clicked += BtnGoto_OnClicked;
    }

    protected override void OnDestroyed()
    {
        pictures.Dispose();
        base.OnDestroyed();
    }

    private void BtnGoto_OnClicked()
    {
        // the page may be open already, on another tab or under other things
        Game.Current.Find<CouplePopup>()?.Hide();
        Popups.ShowPopup<CouplePopup>(UtilityUI.LowPopupContainerTf!);
        Hide();
    }
}
