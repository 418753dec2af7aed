/*
 * Shows the details of one couple, and the edit and parting controls when it is the player's own.
 * SetData fills everything from the profile and lets ShowParting choose between the story and the
 * divorce panel. Button clicks go through Ask, which waits for a CoupleController call and on
 * success runs SetData again with the controller's profile.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Names, ring, points and story of a couple. While the two part, the story gives way to what can still be done.</summary>
public sealed class CoupleDetailInfoViewController : Component
{
    [FromTemplate] private Text txtCoupleName = null!;
    [FromTemplate] private Text txtCoupleNickname = null!;
    [FromTemplate] private Text txtLoveDay = null!;
    [FromTemplate] private Text txtLoveDayDesc = null!;
    [FromTemplate] private Text txtLovePoint = null!;
    [FromTemplate] private Text txtBlessingPoint = null!;
    [FromTemplate] private Text txtAdamName = null!;
    [FromTemplate] private Text txtEvaName = null!;
    [FromTemplate] private Text txtStory = null!;
    [FromTemplate] private Text txtStoryPlaceholder = null!;
    [FromTemplate] private Text txtDivorce = null!;
    [FromTemplate] private Image imgAdamAvatar = null!;
    [FromTemplate] private Image imgEvaAvatar = null!;
    [FromTemplate] private Image imgWeddingRing = null!;
    [FromTemplate] private SceneObject goStory = null!;
    [FromTemplate] private SceneObject goDivorceAndMediation = null!;
    [FromTemplate] private Button btnEditName = null!;
    [FromTemplate] private Button btnEditStory = null!;
    [FromTemplate] private Button btnSendMediation = null!;
    [FromTemplate] private Button btnAcceptMediation = null!;
    [FromTemplate] private Button btnMediationSent = null!;

    private CoupleProfileData couple = new();
    private CouplePictures pictures = null!;
    [Manager] private CoupleController _coupleController = null!;

    public void SetData(CoupleProfileData coupleProfileData)
    {
        couple = coupleProfileData;
        var days = couple.loveDay.ToString(CultureInfo.CurrentCulture);
        txtCoupleName.Value = PlayerText.AsWritten(couple.coupleName);
        // Left empty when it equals the name, so that the same words don't stand there twice.
        txtCoupleNickname.Value = couple.coupleNickname == couple.coupleName ? "" : PlayerText.AsWritten(couple.coupleNickname);
        txtLoveDay.Value = days;
        txtLoveDayDesc.Value = Utilities.GetLocalize("COUPLE_LOVE_DAY_DESC").Replace("{day}", days);
        txtLovePoint.Value = couple.lovePoint.ToString("N0", CultureInfo.CurrentCulture);
        txtBlessingPoint.Value = couple.blessingPoint.ToString("N0", CultureInfo.CurrentCulture);
        imgWeddingRing.Sprite = Assets.GetIcon(couple.weddingRingId);
        // A partner without data is replaced by an empty one, so the names and portraits below can
        // be read without null checks.
        var (adam, eva) = (couple.adamData ?? new(), couple.evaData ?? new());
        txtAdamName.Value = PlayerText.AsWritten(adam.displayName);
        txtEvaName.Value = PlayerText.AsWritten(eva.displayName);
        pictures.Show(adam.playerId, adam.avatar, eva.playerId, eva.avatar);
        txtStory.Value = PlayerText.AsWritten(couple.coupleStory);
        txtStory.Object.SetActive(couple.coupleStory != "");
        txtStoryPlaceholder.Object.SetActive(couple.coupleStory == "");
        // Another couple's page, reached with the same view, gets no edit buttons, and its parting
        // is not shown even when it is divorcing.
        var isMine = couple.coupleId == _coupleController.CoupleId;
        btnEditName.Object.SetActive(isMine);
        btnEditStory.Object.SetActive(isMine);
        ShowParting(isMine && couple.coupleStatus == CoupleStatus.DIVORCING);
    }

    protected override void OnCreate()
    {
        // Has to be made before the first SetData, which shows the portraits through it.
        pictures = new CouplePictures(imgAdamAvatar, imgEvaAvatar);
        btnEditName.Clicked += () => Edit(CoupleInfoType.CoupleName);
        btnEditStory.Clicked += () => Edit(CoupleInfoType.CoupleStory);
        // The lambdas read couple at the moment of the click, so they act on the couple shown last
        // although they are attached once.
        btnSendMediation.Clicked += () => Ask(() => _coupleController.SendMediationRequest(couple.coupleId));
        btnAcceptMediation.Clicked += () => Ask(() => _coupleController.AcceptMediationRequest(couple.coupleId));
    }

    protected override void OnDestroyed() => pictures.Dispose();

    private void ShowParting(bool parting)
    {
        goStory.SetActive(!parting);
        goDivorceAndMediation.SetActive(parting);
        // The divorce data is read from here on, so that a couple which is not parting needs none.
        if (!parting)
            return;
        var divorce = couple.divorceData;
        var isMyWish = divorce.initiatorUserId == Admin.playerData.playerId;
        var isAsked = divorce.mediationRequest is not null;
        // At most one of the three buttons shows. The one who asked to part can accept a mediation
        // once it has been requested, and sees no button before that. The other can request one,
        // and afterwards sees that it was sent. For example, if the partner wants to part and the
        // player has already asked for mediation, the flags are (false, true): btnMediationSent
        // and COUPLE_MEDIATION_SENT_DESC.
        btnAcceptMediation.Object.SetActive(isMyWish && isAsked);
        btnSendMediation.Object.SetActive(!isMyWish && !isAsked);
        btnMediationSent.Object.SetActive(!isMyWish && isAsked);
        var text = (isMyWish, isAsked) switch
        {
            (true, false) => "COUPLE_DIVORCE_STATUS_DESC",
            (true, true) => "COUPLE_MEDIATION_DATA_DESC",
            (false, false) => "COUPLE_DIVORCE_DATA_DESC",
            _ => "COUPLE_MEDIATION_SENT_DESC",
        };
        txtDivorce.Value = Utilities.GetLocalize(text).Replace("{remain_time}", Utilities.GetTimeRemain(divorce.tsMediationDeadline));
    }

    /// <summary>
    /// The popup gives back a text that has passed its checks; sending it and showing the result
    /// happen here, through Ask.
    /// </summary>
    private void Edit(string kind) => Popups.ShowPopup<ChangeCoupleInfoPopup>(UtilityUI.LowPopupContainerTf!)
        .SetData(couple, kind, (type, text) => Ask(() => _coupleController.ChangeCoupleInfo(type, text)));

    /// <summary>
    /// Three things must hold before the view is filled again: the call succeeded, the view still
    /// exists after the wait, and the controller has a profile. Otherwise what is shown stays as it
    /// was.
    /// </summary>
    private async void Ask(Func<Task<bool>> call)
    {
        if (await Waiting.For(call()) && this.Exists() && _coupleController.coupleProfileData is { } changed)
            SetData(changed);
    }
}
