namespace Duskhollow;

// What can be done about the player whom a profile shows.
public sealed partial class ViewInfoPlayerPopup
{
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnMessageFriend = null!;
    [FromTemplate] private Button _btnSendAttractiveGift = null!;
    [FromTemplate] private Button _btnReportProfile = null!;

    private static FriendManager Friends => GameInstaller.Instance.GetManager<FriendManager>();

    private void SetupFriends(string id)
    {
        _btnMessageFriend.Object.SetActive(!_popupManager.IsShowPopupChatFriend && Friends.GetFriend(id)?.Info.Tags?.Contains(FriendTag.ACCEPTED_FRIEND) == true);
        _btnAddFriend.Object.SetActive(!_isMine && !Friends.IsFriend(id));
        _btnSendAttractiveGift.Object.SetActive(!_isMine);
        _btnReportProfile.Object.SetActive(!_isMine);
    }

    private void OnChatFriend()
    {
        if (_playerData is not null && Friends.GetFriend(_playerData.playerId) is { } friend)
            _popupManager.ShowPopupChatFriend(friend, null, ActionBtnRemoveFriend, null, null);
    }

    private void ActionBtnRemoveFriend(FriendData friend)
    {
        this.PostEvent(new OnRemoveFriendHomeSignal(friend));
        if (this.Exists())
            _btnMessageFriend.Object.SetActive(false);
    }

    private async void AddFriend()
    {
        TrackingService.LogEvent("btn_add_friend_profile");
        if (_playerData is null)
            return;
        _btnAddFriend.Interactable = false;
        if (!await FriendRequest.Send(_playerData) && this.Exists())
            _btnAddFriend.Interactable = true;
    }

    private void BtnCopyPlayerId_OnClicked()
    {
        Game.Current.Platform.Clipboard = _txtPlayerId.Value;
        _txtCopyPlayerId.Value = "Copied";
        Notice("COPIED");
    }

    private async void BtnSendAttractiveGift_OnClicked()
    {
        if (IsLoading())
            return;

        _btnSendAttractiveGift.Interactable = false;
        var gifts = await _popupManager.ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!);
        gifts.SetData(_playerData!.playerId, _playerData.displayName, "", SendAttractiveGiftTargetType.Player, !_gameManager.IsSceneGame(), OnSendGiftSuccess);
        if (this.Exists())
            _btnSendAttractiveGift.Interactable = true;
    }

    // the service has counted the same
    private void OnSendGiftSuccess(string targetPlayerId, string giftId, int quantity, int gemPrice)
    {
        if (!this.Exists() || _playerData is null)
            return;
        _playerData.attractiveGiftData.giftPoint += gemPrice;
        _playerData.attractiveGiftData.nbGiftReceived += quantity;
        _playerGiftCollection = PlayerAttractiveGiftUtility.UpdateGiftCollectionLocally(_playerGiftCollection, giftId, quantity, _dataAdmin.playerData);
        _playerAttractiveGiftInfoViewController.SetData(_playerData, _playerData.attractiveGiftData, _playerGiftCollection);
    }

    // the own looks can be changed, but not in the middle of a match
    private async void ShowFrameBadgePopup(AvatarTab tab)
    {
        if (!_isMine || _gameManager.IsCurrentScreen(ScreenGame.InGame))
            return;
        var looks = await _popupManager.ShowPopup<ChangeAvatarPopup>(UtilityUI.canvasOverlayTf!);
        looks.OnItemChanged += OnItemChanged;
        looks.SetData(_playerData!, SetNeedRefreshToken, tab);
    }

    private void OnItemChanged(AvatarTab changedTab)
    {
        if (!this.Exists())
            return;
        _playerInfoView.RefreshByAvatarTab(changedTab);
        if (changedTab == AvatarTab.Charm)
            _playerCharmInfoViewController.ReloadCharmData();
    }

    private async void BtnReportProfile_OnClicked()
    {
        if (IsLoading())
            return;

        var report = await _popupManager.ShowPopup<ReportProfilePopup>(UtilityUI.canvasOverlayTf!);
        report.InitData(new() { id = _playerData!.playerId, displayName = _playerData.displayName, avatar = new() { current_avatar = _playerData.avatar.currentAvatar } });
    }

    private bool IsLoading()
    {
        if (_goLoading.ActiveSelf)
            Notice("LOADING_DATA");
        return _goLoading.ActiveSelf;
    }

    private void Notice(string text) => _popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(text), NoticeSeconds);
}
