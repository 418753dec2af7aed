/*
 * Draws one pack of an offer, with its rewards and a claim button, and passes a tap on to the
 * popup that owns it. The popup calls SetData with the pack, the player's state for it and a
 * callback; the view hands each reward slot its reward and picks the label from price and state. A
 * tap on the button either explains why nothing can be taken or runs the callback, which does the
 * paying. The view itself changes no state.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A pack of an offer: what is in it, and how to get it.</summary>
public sealed class EventIAPPackView : Component
{
    [FromTemplate] private List<EventIAPRewardView> _lsRewardView = [];
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtClaim = null!;
    [FromTemplate] private Box _rtTxtClaim = null!;
    [FromTemplate] private float _txtClaimRightPosNormal;
    [FromTemplate] private float _txtClaimRightPosLocked;
    [FromTemplate] private SceneObject _imgIAP = null!;
    [FromTemplate] private SceneObject _imgFree = null!;
    [FromTemplate] private SceneObject _imgClaimed = null!;
    [FromTemplate] private SceneObject _imgLocked = null!;

    private EventIAPPackData _packData = new();
    /// <summary>
    /// The popup's own record, not a copy: once the popup marks it claimed, a tap here sees that
    /// even before the next SetData.
    /// </summary>
    private PlayerEventIAPPackData state = new();
    private Action<EventIAPPackData>? _onClaim;

    public void SetData(EventIAPPackData packData, PlayerEventIAPPackData playerEventIAPPackData, Action<EventIAPPackData> onClaim)
    {
        (_packData, state, _onClaim) = (packData, playerEventIAPPackData, onClaim);
        // The number of slots is fixed by the template. With two rewards and four slots the last
        // two get null and hide; rewards beyond the slots are not shown.
        for (var i = 0; i < _lsRewardView.Count; i++)
            _lsRewardView[i].SetData(packData.lsReward.ElementAtOrDefault(i));
        var isFree = packData.price == EventIAPController.Free;
        _imgLocked.SetActive(!state.isUnlocked);
        _rtTxtClaim.Write("right", (state.isUnlocked ? _txtClaimRightPosNormal : _txtClaimRightPosLocked).ToString(CultureInfo.InvariantCulture));
        // The button stays usable for claimed and locked packs too, because the tap is what tells
        // the player the reason.
        _btnClaim.Interactable = true;
        _imgFree.SetActive(isFree);
        _imgIAP.SetActive(!isFree);
        _imgClaimed.SetActive(state.isClaimed);
        // Claimed goes before free, and free before a price, so a free pack that was taken reads
        // "claimed".
        _txtClaim.Value = state.isClaimed ? Utilities.GetLocalize("claimed") : isFree ? Utilities.GetLocalize("free") : Utilities.GetPriceLocalize(packData.price);
    }

    public void BtnClaim_OnClicked()
    {
        if (state.isClaimed || !state.isUnlocked)
            Notices.Show(state.isClaimed ? "claimed" : "EventIAPItemLocked");
        else
            _onClaim?.Invoke(_packData);
    }

    protected override void OnCreate() => _btnClaim.Clicked += BtnClaim_OnClicked;
}

/// <summary>One thing in a pack. A tap shows it more closely.</summary>
public sealed class EventIAPRewardView : Component
{
    [FromTemplate] private Button _btnPreview = null!;
    [FromTemplate] private Image _imgReward = null!;
    [FromTemplate] private Text _txtRewardQuantity = null!;

    private EventIAPRewardData? _rewardData;

    public void SetData(EventIAPRewardData? data)
    {
        _rewardData = data;
        Object.SetActive(data is not null);
        if (data is null)
            return;
        _txtRewardQuantity.Value = data.rewardQuantity.ToString("N0", CultureInfo.CurrentCulture);
        _imgReward.Sprite = Assets.GetIcon(data.rewardId.ToLowerInvariant());
    }

    public void BtnPreview_OnClicked()
    {
        // An empty slot, a fragment, a currency or one of these two boxes opens no preview.
        if (_rewardData?.rewardId is not { } id || id.Contains("frag") || id is Currency.GEM or Currency.GOLD or nameof(TypeLotteryBox.SmallBox) or nameof(TypeLotteryBox.BigBox))
            return;
        var view = Assets.LoadSceneObject(Constant.PATH_PREVIEW_POPUP_VIEW, UtilityUI.LowPopupContainerTf!);
        view.Get<PreviewViewController>()!.SetData(id, null, Utilities.GetLocalize(id + "_desc"));
    }

    protected override void OnCreate() => _btnPreview.Clicked += BtnPreview_OnClicked;
}
