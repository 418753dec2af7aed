namespace Duskhollow;

/// <summary>The profile of a player, the own one or another's.</summary>
public sealed class ViewInfoPlayerPopup : BasePopup
{
    private const string TAG = nameof(ViewInfoPlayerPopup);
    private const float NoticeSeconds = 2;

    [FromTemplate] private SceneObject mainObj = null!;
    [FromTemplate] private SceneObject achievementObj = null!;
    [FromTemplate] private AchievementDetailViewController achievementDetailViewController = null!;
    [FromTemplate] private Button hideDetailAchievementBtn = null!;
    [FromTemplate] private Button moreInfoAchievementBtn = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goPrivateInfoMatchTitle = null!;
    [FromTemplate] private SceneObject rtContent = null!;
    [FromTemplate] private Button _btnAddFriend = null!;
    [FromTemplate] private Button _btnCopyPlayerId = null!;
    [FromTemplate] private Text _txtPlayerId = null!;
    [FromTemplate] private PlayerInfoView _playerInfoView = null!;
    [FromTemplate] private PlayerInfoView _playerLimitedInfoView = null!;
    [FromTemplate] private PlayerSkinShowcaseView _playerSkinShowcaseView = null!;
    [FromTemplate] private PlayerAchievementInfoView _playerAchievementInfoView = null!;
    [FromTemplate] private PlayerBadgeShowcaseView _playerBadgeShowcaseView = null!;
    [FromTemplate] private PlayerFrameShowcaseView _playerFrameShowcaseView = null!;
    [FromTemplate] private PlayerBattleStatsInfoView _playerBattleStatsInfoView = null!;

    // what other rooms of the village will fill one day
    [FromTemplate] private SceneObject _playerClanInfoView = null!;
    [FromTemplate] private SceneObject _playerAttractiveGiftInfoViewController = null!;
    [FromTemplate] private SceneObject _playerCharmInfoViewController = null!;
    [FromTemplate] private SceneObject _playerCoupleInfoViewController = null!;
    [FromTemplate] private SceneObject _btnMessageFriend = null!;
    [FromTemplate] private SceneObject _btnSendAttractiveGift = null!;
    [FromTemplate] private SceneObject _btnReportProfile = null!;

    private PlayfabPlayerData? _playerData;

    /// <summary>Opens the profile of a player.</summary>
    public static async Task Open(string? userId, string? displayName = null)
    {
        var popup = await GameInstaller.Instance.GetManager<PopupManager>().LoadViewInfoPlayer(null);
        if (popup?.Get<ViewInfoPlayerPopup>() is { } profile)
            profile.InitData(displayName, userId);
        else
            Log.Error(TAG, "GO LoadViewInfoPlayer null");
    }

    /// <summary>Reads a player's record and shows it. What can't be read closes the profile.</summary>
    /// <param name="isIgnorePrivateDataSetting">Shows all of it, whatever the player wants to be seen during a match.</param>
    public async void InitData(string? displayName, string? userId, string nickname = "", bool isIgnorePrivateDataSetting = false)
    {
        var admin = _gameInstaller.GetManager<DataAdmin>();
        var isMine = userId == admin.playerData.playerId;
        TrackingService.LogEvent(isMine ? TrackingEventName.ENTER_PROFILE_EVENT : TrackingEventName.ENTER_OTHER_PROFILE_EVENT, TrackingService.BuildAllScreenParameter(admin.playerData));
        _btnAddFriend.Object.SetActive(!isMine);
        var service = _gameInstaller.GetManager<PlayfabManager>().PlayerService;
        var payload = (await service.GetUserCombinedData(userId ?? "", true, true, true))?.InfoResultPayload;
        if (!this.Exists())
            return;
        _playerData = service.GetPlayfabPlayerDataFromCombinedInfo(payload);
        if (payload is null || _playerData is null)
        {
            Hide();
            return;
        }

        var hidden = _playerData.isPrivateInfoInMatch && _gameInstaller.GetManager<GameManager>().IsSceneGame() && !isIgnorePrivateDataSetting && !isMine;
        _goLoading.SetActive(false);
        rtContent.SetActive(true);
        ShowParts(hidden);
        _txtPlayerId.Value = _playerData.playerId;
        (hidden ? _playerLimitedInfoView : _playerInfoView).SetData(_playerData, payload, hidden);
        _playerSkinShowcaseView.SetData(payload.Equipment);
        if (!hidden)
            ShowDeeds(payload, _playerData);
    }

    /// <inheritdoc/>
    public override void Hide(Action? onComplete = null)
    {
        base.Hide(onComplete);
        this.PostEvent(new SetActiveHomeCharacterPrefabHomeSignal(true));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.PostEvent(new SetActiveHomeCharacterPrefabHomeSignal(false));
        _gameInstaller.GetManager<PopupManager>().LsPopup.Add(Object);
        foreach (var later in new[] { _playerClanInfoView, _playerAttractiveGiftInfoViewController, _playerCharmInfoViewController, _playerCoupleInfoViewController, _btnMessageFriend, _btnSendAttractiveGift, _btnReportProfile })
            later.SetActive(false);
        rtContent.SetActive(false);
        _playerInfoView.Object.SetActive(false);
        _goLoading.SetActive(true);
        _btnAddFriend.Clicked += AddFriend;
        _btnCopyPlayerId.Clicked += () =>
        {
            Game.Current.Platform.Clipboard = _txtPlayerId.Value;
            Notice("COPIED");
        };
        hideDetailAchievementBtn.Clicked += () => ShowWins(false);
        moreInfoAchievementBtn.Clicked += () => _ = _gameInstaller.GetManager<PopupManager>().ShowPopup<InfoAchievementPopup>(UtilityUI.canvasOverlayTf!);
        _playerAchievementInfoView.Asked += () => ShowWins(true);
    }

    private void ShowDeeds(GetPlayerCombinedInfoResultPayload payload, PlayfabPlayerData player)
    {
        var wins = AchievementDetail.Of(player.battleStatData);
        achievementDetailViewController.achievements = wins;
        _playerAchievementInfoView.SetData(wins);
        _playerBadgeShowcaseView.SetData([.. (payload.ListBadge ?? []).Select(static item => item.ItemId)], player.avatar.gift_point);
        _playerFrameShowcaseView.SetData([.. (payload.ListFrame ?? []).Select(static item => item.ItemId)]);
        _playerBattleStatsInfoView.SetData(player.battleStatData ?? new());
    }

    private void ShowParts(bool hidden)
    {
        _goPrivateInfoMatchTitle.SetActive(hidden);
        _playerLimitedInfoView.Object.SetActive(hidden);
        _playerInfoView.Object.SetActive(!hidden);
        if (!hidden)
            return;
        foreach (Component part in new Component[] { _playerAchievementInfoView, _playerBadgeShowcaseView, _playerFrameShowcaseView, _playerBattleStatsInfoView, _btnAddFriend })
            part.Object.SetActive(false);
    }

    private void ShowWins(bool show)
    {
        closeBtn!.Object.SetActive(!show);
        mainObj.SetActive(!show);
        achievementObj.SetActive(show);
        if (show)
            achievementDetailViewController.LoadScroll();
    }

    private async void AddFriend()
    {
        TrackingService.LogEvent("btn_add_friend_profile");
        if (_playerData is null)
            return;
        _btnAddFriend.Interactable = false;
        UtilityUI.ShowLoadingWaiting(true);
        var response = await _gameInstaller.GetManager<PlayfabManager>().ApiService.DoFriendAction("1", _playerData.playerId);
        UtilityUI.ShowLoadingWaiting(false);
        if (!response.HasError)
            Notice("AddFriendSuccess");
        else if (this.Exists())
            _btnAddFriend.Interactable = true;
    }

    private void Notice(string text) => _gameInstaller.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(text), NoticeSeconds);
}
