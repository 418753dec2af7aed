/*
 * Lets the player pick a close friend and sends that friend a proposal with a chosen ring. SetData
 * shows the ring and hands CloseFriends to the friend list, together with OnSendProposal as
 * callback. A tap in a friend's cell runs that callback, which asks the CoupleController to send
 * the request. Only on success are the caller's callback run, the notice shown and the popup
 * hidden. The search works on the list given at SetData and asks no server.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Offers a ring to one of the player's close friends.</summary>
public sealed class SendProposalPopup : BasePopup
{
    [FromTemplate] private Button btnInfo = null!;
    [FromTemplate] private Image imgRingIcon = null!;
    [FromTemplate] private Image imgRingBackground = null!;
    [FromTemplate] private Text txtRingName = null!;
    [FromTemplate] private Text txtRingDesc = null!;
    [FromTemplate] private SendProposalFriendViewController sendProposalFriendViewController = null!;

    private CoupleRingItem _coupleRingItem = new();
    private Action? _cbProposalSent;
    /// <summary>
    /// Held for the whole popup, so a tap on a second friend is ignored while the first request is
    /// under way.
    /// </summary>
    private bool isSending;

    /// <summary>Those to whom the player can propose.</summary>
    public static List<FriendData> CloseFriends => [.. FriendManager.Instance.LsAcceptedFriend.Where(static friend => friend.IntimatePoint >= Closeness)];

    /// <summary>How close two have to be.</summary>
    internal static int Closeness => Admin.clientSettingSystemData.setting.technicalSetting.coupleClientSetting.requiredIntimatePointToPropose;

    /// <param name="cbProposalSent">Called when the ring is on its way.</param>
    public void SetData(CoupleRingItem coupleRingItem, Action? cbProposalSent)
    {
        (_coupleRingItem, _cbProposalSent) = (coupleRingItem, cbProposalSent);
        imgRingIcon.Sprite = Assets.GetIcon(coupleRingItem.ringId);
        // The rarity's enum name becomes part of the icon's name: Epic gives "frame_small_Epic".
        // Renaming an enum member would change the icon that is looked up.
        imgRingBackground.Sprite = Assets.GetIcon("frame_small_" + coupleRingItem.rarity);
        txtRingName.Value = Utilities.GetLocalize(coupleRingItem.ringId);
        txtRingDesc.Value = Utilities.GetLocalize(coupleRingItem.ringId + "_desc");
        // CloseFriends is worked out here once; friends who become close enough later do not
        // appear until SetData is called again.
        sendProposalFriendViewController.SetData(CloseFriends, OnSendProposal);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("SEND_PROPOSAL_INFO_TITLE"));
    }

    private async void OnSendProposal(FriendData friend)
    {
        // one ring is offered once
        if (isSending)
            return;
        isSending = true;
        try
        {
            // On a refusal the popup stays open and the finally block clears the flag, so the
            // player can try again.
            if (!await Waiting.For(_gameInstaller.GetManager<CoupleController>().SendCoupleRequest(friend.Info.FriendPlayFabId, _coupleRingItem.ringId)))
                return;
            // Runs before the check for existence, so the caller hears of the success even if this
            // popup is gone by now.
            _cbProposalSent?.Invoke();
            Notices.Show("SEND_PROPOSAL_SUCCESS");
            if (this.Exists())
                Hide();
        }
        finally
        {
            isSending = false;
        }
    }
}

/// <summary>The friends who are close enough for a proposal.</summary>
public sealed class SendProposalFriendViewController : Component
{
    [FromTemplate] private Field inputSearch = null!;
    [FromTemplate] private Button btnSearch = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<SendProposalFriendCellViewController> friendCell = null!;
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] private Text txtCloseness = null!;

    private IReadOnlyList<FriendData> _lsFriendData = [];
    private Action<FriendData>? _cbSendProposal;

    public void SetData(IReadOnlyList<FriendData> friendData, Action<FriendData> cbSendProposal)
    {
        (_lsFriendData, _cbSendProposal) = (friendData, cbSendProposal);
        Show(friendData);
        goLoading.SetActive(false);
        // Fills the text only when nobody is close enough but there is at least one accepted
        // friend. If 1,000 points are needed and two friends have 300 and 800, it names the one
        // with 800.
        if (friendData.Count == 0 && FriendManager.Instance.LsAcceptedFriend.MaxBy(static friend => friend.IntimatePoint) is { } closest)
            txtCloseness.Value = Utilities.GetLocalizeParameter(
                Utilities.GetLocalize("COUPLE_NOT_CLOSE"), Number(SendProposalPopup.Closeness), PlayerText.AsWritten(closest.Info.TitleDisplayName), Number(closest.IntimatePoint));
        static string Number(int points) => points.ToString("N0", CultureInfo.CurrentCulture);
    }

    protected override void OnCreate()
    {
        btnSearch.Clicked += BtnSearch_OnClicked;
        inputSearch.Submitted += _ => BtnSearch_OnClicked();
    }

    private void BtnSearch_OnClicked()
    {
        var text = inputSearch.Value;
        // Names are tried first, ignoring case; ids are searched only when no name fits, and there
        // case counts. "ann" finds "Anna" and "Joanna" and never reaches the ids. An empty text is
        // contained in every name and so brings back the full list.
        var named = _lsFriendData.Where(friend => friend.Info.TitleDisplayName.Contains(text, StringComparison.CurrentCultureIgnoreCase)).ToList();
        Show(named.Count > 0 ? named : [.. _lsFriendData.Where(friend => friend.Info.FriendPlayFabId.Contains(text, StringComparison.Ordinal))]);
    }

    /// <summary>
    /// The row callback reads _cbSendProposal when a row is filled, so SetData stores it before it
    /// calls this.
    /// </summary>
    private void Show(IReadOnlyList<FriendData> friends) => scroller.Show(friends, (row, friend) => row.SetData(friend, _cbSendProposal), friendCell);
}

/// <summary>A friend to whom the ring can be offered.</summary>
public sealed class SendProposalFriendCellViewController : Component
{
    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Text txtDisplayName = null!;
    [FromTemplate] private Text txtIntimatePoint = null!;
    [FromTemplate] private Button btnPropose = null!;

    private AvatarView avatar = null!;
    private FriendData _friend = new();
    private Action<FriendData>? propose;

    public void SetData(FriendData friend, Action<FriendData>? cbSendProposal)
    {
        (_friend, propose) = (friend, cbSendProposal);
        txtDisplayName.Value = PlayerText.AsWritten(friend.Info.TitleDisplayName);
        txtIntimatePoint.Value = $"{Utilities.GetLocalize("INTIMATE_POINT")}: {friend.IntimatePoint:N0}";
        avatar.Show(friend.Info.FriendPlayFabId, friend.Info.Avatar);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        // Attached once, and reads the fields at the tap, so a cell that is filled again offers
        // the ring to its current friend.
        btnPropose.Clicked += () => propose?.Invoke(_friend);
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
