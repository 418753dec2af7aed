/*
 * Holds the buttons of the profile that act on its player: befriending, chatting, sending gifts,
 * reporting, copying the id and, on the own profile, changing the looks. The handlers are attached
 * in OnCreate and rely on the fields that InitData fills. Those that need the player's record
 * first ask IsLoading, and those that make no sense on oneself ask IsOwn. After a wait they check
 * that the popup still exists before they touch it.
 */
namespace Duskhollow;

// What can be done about the player whom a profile shows.
public sealed partial class ViewInfoPlayerPopup
{
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnMessageFriend = null!;
    [FromTemplate] private Button _btnSendAttractiveGift = null!;
    [FromTemplate] private Button _btnReportProfile = null!;

    /// <summary>Whether the profile lies over the chat with its player.</summary>
    private bool isOverChat;

    private static FriendManager Friends => GameInstaller.Instance.GetManager<FriendManager>();

    /// <summary>
    /// Runs at the start of InitData, whenever the friend list is updated and after a removal, so
    /// it must work before the player's record has been read.
    /// </summary>
    private void ShowFriendship()
    {
        var known = Friends.GetFriend(_userId);
        _btnMessageFriend.Object.SetActive(known?.Info.Tags?.Contains(FriendTag.ACCEPTED_FRIEND) == true && !isOverChat && !Screens.IsCurrentScreen(ScreenGame.InGame));
        // A friend entry without the accepted tag shows neither button: it is known, so it can't
        // be added, and it can't be messaged yet. The hidden flag matters for later updates of the
        // friend list, which would otherwise bring back the button that ShowParts has switched
        // off.
        _btnAddFriend.Object.SetActive(!_isMine && known is null && !_isHidden);
    }

    private async void AddFriend()
    {
        TrackingService.LogEvent("btn_add_friend_profile");
        if (IsLoading() || _playerData is null)
            return;
        // Stays off until the request is done, so that a second tap can't send another.
        _btnAddFriend.Interactable = false;
        await FriendRequest.Send(_playerData);
        if (this.Exists())
            _btnAddFriend.Interactable = true;
    }

    private void OnChatFriend()
    {
        if (Friends.GetFriend(_userId) is { } friend)
            Popups.ShowPopupChatFriend(friend, null, ActionBtnRemoveFriend, null, null);

        // in a wide window the chat covers only half of the profile, also when the window has just become so wide
        Start(async routine =>
        {
            // The wait ends in one of two ways. Either the window is wide while the chat is open,
            // and the profile closes; or the chat has gone, and the profile stays. In a narrow
            // window the profile therefore waits beneath the chat.
            await routine.Until(() => Box.Has("wide") || !Popups.IsShowPopupChatFriend);
            if (Popups.IsShowPopupChatFriend)
                Hide();
        });
    }

    private async void ActionBtnRemoveFriend(FriendData friend)
    {
        await Waiting.For(Friends.RemoveFriend(friend.Info.FriendPlayFabId));
        if (this.Exists())
            ShowFriendship();
    }

    private void BtnCopyPlayerId_OnClicked()
    {
        Game.Current.Platform.Clipboard = _txtPlayerId.Value;
        _txtCopyPlayerId.Value = "Copied";
        Notices.Show("COPIED");
    }

    private void BtnSendAttractiveGift_OnClicked()
    {
        // The order matters: once IsLoading is false the record has been read, which is why
        // _playerData is used below without a check.
        if (IsLoading() || IsOwn("ATTRACTIVE_SEND_GIFT_CANNOT_SEND_TO_SELF"))
            return;
        var gifts = Popups.ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        gifts.SetData(_playerData!.playerId, _playerData.displayName, "", SendAttractiveGiftTargetType.Player, !Screens.IsSceneGame(), OnSendGiftSuccess);
    }

    // the service has counted the same
    private void OnSendGiftSuccess(string targetPlayerId, string giftId, int quantity, int gemPrice, PlayfabPlayerData? giver)
    {
        if (!this.Exists() || _playerData is null)
            return;
        // The price is added as it comes and not multiplied: 3 gifts with a gemPrice of 30 add 30
        // points and 3 gifts. The view is then drawn again without another request.
        _playerData.attractiveGiftData.giftPoint += gemPrice;
        _playerData.attractiveGiftData.nbGiftReceived += quantity;
        _playerGiftCollection = PlayerAttractiveGiftUtility.UpdateGiftCollectionLocally(_playerGiftCollection, giftId, quantity, giver);
        _playerAttractiveGiftInfoViewController.SetData(_playerData, _playerData.attractiveGiftData, _playerGiftCollection);
    }

    // the own looks can be changed, but not in the middle of a match
    private void ShowFrameBadgePopup(AvatarTab tab)
    {
        // The frame, badge, charm and avatar parts call this on any profile, so the check for the
        // own one has to be here.
        if (!_isMine || Screens.IsCurrentScreen(ScreenGame.InGame))
            return;
        var looks = Popups.ShowPopup<ChangeAvatarPopup>(UtilityUI.canvasOverlayTf!);
        looks.OnItemChanged += OnItemChanged;
        looks.SetData(_playerData!, SetNeedRefreshToken, tab);
    }

    private void OnItemChanged(AvatarTab changedTab)
    {
        if (!this.Exists())
            return;
        _playerInfoView.RefreshByAvatarTab(changedTab);
        // The charm is drawn by a view of its own, outside the player info view refreshed above.
        if (changedTab == AvatarTab.Charm)
            _playerCharmInfoViewController.ReloadCharmData();
    }

    private void BtnReportProfile_OnClicked()
    {
        if (IsLoading() || IsOwn("CANNOT_REPORT_SELF"))
            return;

        var report = Popups.ShowPopup<ReportProfilePopup>(UtilityUI.canvasOverlayTf!);
        report.InitData(new() { id = _playerData!.playerId, displayName = _playerData.displayName, avatar = new() { current_avatar = _playerData.avatar.currentAvatar } });
    }

    /// <summary>
    /// Besides answering, this tells the user to wait, so it should be asked only in response to a
    /// tap.
    /// </summary>
    private bool IsLoading()
    {
        if (_goLoading.ActiveSelf)
            Notices.Show("LOADING_DATA");
        return _goLoading.ActiveSelf;
    }

    /// <summary>
    /// Shows the given refusal when the profile is the user's own, and returns true so that the
    /// caller stops.
    /// </summary>
    private bool IsOwn(string refusal)
    {
        if (_isMine)
            Notices.Show(refusal);
        return _isMine;
    }
}
