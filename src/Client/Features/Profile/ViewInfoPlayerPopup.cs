/*
 * Loads one player's record and spreads it over the views of the profile. Open creates the popup,
 * OnCreate puts it into its loading state and attaches the handlers, and InitData reads the
 * record, decides whether the player's privacy setting applies and fills either the full or the
 * limited set of views. The record, the user id and the flags for own and hidden are shared with
 * the action handlers in the other half of the class. Hide renews the access token, if something
 * asked for that, before the popup closes.
 */
namespace Duskhollow;

/// <summary>The profile of a player, the own one or another's.</summary>
public sealed partial class ViewInfoPlayerPopup : BasePopup
{
    private const string TAG = nameof(ViewInfoPlayerPopup);

    [FromTemplate] private SceneObject mainObj = null!;
    [FromTemplate] private SceneObject achievementObj = null!;
    [FromTemplate] private AchievementDetailViewController achievementDetailViewController = null!;
    [FromTemplate] private Button hideDetailAchievementBtn = null!;
    [FromTemplate] private Button moreInfoAchievementBtn = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goPrivateInfoMatchTitle = null!;
    [FromTemplate] private SceneObject rtContent = null!;
    [FromTemplate] private Button _btnCopyPlayerId = null!;
    [FromTemplate] private Text _txtCopyPlayerId = null!;
    [FromTemplate] private Text _txtPlayerId = null!;
    [FromTemplate] private PlayerInfoView _playerInfoView = null!;
    [FromTemplate] private PlayerInfoView _playerLimitedInfoView = null!;
    [FromTemplate] private PlayerClanInfoView _playerClanInfoView = null!;
    [FromTemplate] private PlayerAttractiveGiftInfoViewController _playerAttractiveGiftInfoViewController = null!;
    [FromTemplate] private PlayerCharmInfoViewController _playerCharmInfoViewController = null!;
    [FromTemplate] private PlayerSkinShowcaseView _playerSkinShowcaseView = null!;
    [FromTemplate] private PlayerAchievementInfoView _playerAchievementInfoView = null!;
    [FromTemplate] private PlayerBadgeShowcaseView _playerBadgeShowcaseView = null!;
    [FromTemplate] private PlayerFrameShowcaseView _playerFrameShowcaseView = null!;
    [FromTemplate] private PlayerBattleStatsInfoView _playerBattleStatsInfoView = null!;

    [FromTemplate] private PlayerCoupleInfoViewController _playerCoupleInfoViewController = null!;

    /// <summary>
    /// Null until InitData has read the record, so handlers that can run earlier have to check it.
    /// </summary>
    private PlayfabPlayerData? _playerData;
    private PlayerAttractiveGiftCollection? _playerGiftCollection;
    private string _userId = "";
    private bool _isMine;
    /// <summary>
    /// Outlives InitData because ShowFriendship needs it at each later update of the friend list.
    /// </summary>
    private bool _isHidden;
    private bool _isNeedRefreshToken;
    /// <summary>
    /// Runs from OnDestroyed, not from Hide. Passing null to SetCbWhenDestroy keeps the callback
    /// that was set before.
    /// </summary>
    private Action? _cbWhenDestroy;

    /// <summary>Opens the profile of a player.</summary>
    /// <param name="isEnableOpenClanBtn">Whether the clan's card leads to the clan.</param>
    /// <param name="isIgnorePrivateDataSetting">Shows all of it, whatever the player wants to be seen during a match.</param>
    public static void Open(string? userId, bool isEnableOpenClanBtn = true, bool isIgnorePrivateDataSetting = false)
    {
        var popup = Popups.LoadViewInfoPlayer(null);
        if (popup?.Get<ViewInfoPlayerPopup>() is { } profile)
            profile.InitData(userId, isEnableOpenClanBtn: isEnableOpenClanBtn, isIgnorePrivateDataSetting: isIgnorePrivateDataSetting);
        else
            Log.Error(TAG, "GO LoadViewInfoPlayer null");
    }

    /// <summary>Reads a player's record and shows it. What can't be read closes the profile.</summary>
    /// <param name="spr_avatar">The player's picture, when the caller has it already.</param>
    /// <param name="isEnableOpenClanBtn">Whether the clan's card leads to the clan.</param>
    /// <param name="isIgnorePrivateDataSetting">Shows all of it, whatever the player wants to be seen during a match.</param>
    public async void InitData(string? userId, Sprite? spr_avatar = null, bool isEnableOpenClanBtn = true, bool isIgnorePrivateDataSetting = false)
    {
        var id = userId ?? "";
        // A null id has become an empty string by now. The flag is set first because the tracking
        // event, the friendship buttons and the privacy rule all depend on it.
        _isMine = id == Admin.playerData.playerId;
        TrackingService.LogEvent(_isMine ? TrackingEventName.ENTER_PROFILE_EVENT : TrackingEventName.ENTER_OTHER_PROFILE_EVENT, TrackingService.BuildAllScreenParameter(Admin.playerData));
        _userId = id;
        isOverChat = Popups.IsShowPopupChatFriend;
        // Needs _isMine, _userId and isOverChat, which are set above. It doesn't wait for the
        // record, so the friendship buttons are right while the rest is loading.
        ShowFriendship();
        var service = Playfab.PlayerService;
        var payload = (await this.Still(service.GetUserCombinedData(id, true, true, true)))?.InfoResultPayload;
        _playerData = service.GetPlayfabPlayerDataFromCombinedInfo(payload);
        // The loading sign stays on here, so the buttons that ask IsLoading keep refusing while
        // the popup closes.
        if (payload is null || _playerData is null)
        {
            Hide();
            return;
        }

        // All four conditions must hold. A player with the private setting is hidden when opened
        // in the game scene with the default arguments, but not from another scene, not when the
        // caller ignores the setting, and not on the own profile.
        var hidden = _isHidden = _playerData.isPrivateInfoInMatch && Screens.IsSceneGame() && !isIgnorePrivateDataSetting && !_isMine;
        // A hidden profile doesn't ask for the gifts at all. Otherwise the loading sign stays
        // until they have arrived.
        _playerGiftCollection = hidden ? null : await this.Still(GetGiftCollection(id));
        // From here on IsLoading lets the buttons act, which is right only because _playerData has
        // been set and checked.
        _goLoading.SetActive(false);
        rtContent.SetActive(true);
        ShowParts(hidden);
        _txtPlayerId.Value = _playerData.playerId;
        _btnCopyPlayerId.Object.SetActive(true);
        var rank = new PlayerRankShowcaseData();
        // A player without a rank is shown with the empty rank data made above.
        if (payload.PlayerRank is { } ranked)
            rank.SetData(ranked, payload.PlayerRankBattleInfo);
        (hidden ? _playerLimitedInfoView : _playerInfoView).SetData(_playerData, spr_avatar, rank, _isMine, SetNeedRefreshToken, () => ShowFrameBadgePopup(AvatarTab.Avatar), hidden);
        _playerSkinShowcaseView.SetData(payload.Equipment);
        var couple = hidden ? null : _playerData.playerCoupleData;
        // Exactly one of the two is seen: the couple part for a non-empty couple id, this one
        // otherwise. For a hidden profile the couple counts as null, so the player stands alone,
        // whether or not they have a partner.
        _playerSkinShowcaseView.Object.SetActive(couple is not { coupleId.Length: > 0 });
        _playerCoupleInfoViewController.SetData(payload.Equipment, couple);
        // Filling the remaining parts would undo ShowParts, since several switch themselves on:
        // Fold shows a badge row again as soon as it has one item.
        if (hidden)
            return;
        _playerClanInfoView.SetData(_playerData, isEnableOpenClanBtn);
        ShowDeeds(payload, _playerData);
    }

    /// <summary>Runs when the profile is gone, so that whoever has made room for it can come back.</summary>
    public void SetCbWhenDestroy(Action? cb) => _cbWhenDestroy = cb ?? _cbWhenDestroy;

    /// <inheritdoc/>
    public override async void Hide(Action? onComplete = null)
    {
        // The renewal comes before the closing, so the popup stays open until it has finished.
        // Without a pending change there is nothing to renew.
        await this.Still(RefreshTokenIfNeeded());
        base.Hide(onComplete);
        this.PostEvent(new SetActiveHomeCharacterPrefabHomeSignal(true));
    }

    /// <summary>Something has changed that the access token tells; it is renewed when the profile closes.</summary>
    public void SetNeedRefreshToken() => _isNeedRefreshToken = true;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Hide posts the same signal with true; the two have to stay a pair.
        this.PostEvent(new SetActiveHomeCharacterPrefabHomeSignal(false));
        Popups.LsPopup.Add(Object);
        _playerCoupleInfoViewController.Object.SetActive(false);
        rtContent.SetActive(false);
        _playerInfoView.Object.SetActive(false);
        _btnCopyPlayerId.Object.SetActive(false);
        // The loading sign doubles as the state that IsLoading reads. It is on from the start so
        // that no action runs before InitData has the record.
        _goLoading.SetActive(true);
        // The friend manager isn't owned by this popup, so OnDestroyed has to detach the handler,
        // or a closed profile would still be called.
        Friends.OnListFriendUpdatedEvent += ShowFriendship;
        this.RegisterListener<PlayfabPlayerData>(OnOwnProgress);
        _btnAddFriend.Clicked += AddFriend;
        _btnMessageFriend.Clicked += OnChatFriend;
        _btnSendAttractiveGift.Clicked += BtnSendAttractiveGift_OnClicked;
        _btnReportProfile.Clicked += BtnReportProfile_OnClicked;
        _btnCopyPlayerId.Clicked += BtnCopyPlayerId_OnClicked;
        hideDetailAchievementBtn.Clicked += () => ShowWins(false);
        moreInfoAchievementBtn.Clicked += () => Popups.ShowPopup<InfoAchievementPopup>(UtilityUI.canvasOverlayTf!);
        _playerAchievementInfoView.Asked += () => ShowWins(true);
    }

    protected override void OnDestroyed()
    {
        Friends.OnListFriendUpdatedEvent -= ShowFriendship;
        _cbWhenDestroy?.Invoke();
    }

    /// <summary>
    /// While the list of wins is open, going back closes only that list and reports the step as
    /// handled. A popup that is already closing leaves the answer to the base class.
    /// </summary>
    protected override bool GoBack()
    {
        // from the list of wins to the profile first
        if (IsClosing || !achievementObj.Active)
            return base.GoBack();
        ShowWins(false);
        return true;
    }

    private async Task<PlayerAttractiveGiftCollection?> GetGiftCollection(string id)
    {
        if (!_isMine)
            return await Playfab.PlayerService.GetOtherAttractiveGiftCollection(id);
        // The own collection isn't taken from this call's result but from GlobalData afterwards,
        // so the call has to be awaited first.
        await Playfab.PlayerService.GetMyAttractiveGiftCollection(false);
        return GlobalData.Get<PlayerAttractiveGiftCollection>();
    }

    /// <summary>
    /// Called only for a profile that isn't hidden, after the gift collection has been stored.
    /// </summary>
    private void ShowDeeds(GetPlayerCombinedInfoResultPayload payload, PlayfabPlayerData player)
    {
        _playerAttractiveGiftInfoViewController.SetData(player, player.attractiveGiftData, _playerGiftCollection);
        _playerCharmInfoViewController.SetData(player, () => ShowFrameBadgePopup(AvatarTab.Charm));
        ShowMatches(player);
        // A missing list becomes an empty one, and Fold then takes the whole part away.
        _playerBadgeShowcaseView.SetData([.. (payload.ListBadge ?? []).Select(static item => item.ItemId)], player.avatar.gift_point, () => ShowFrameBadgePopup(AvatarTab.Badge));
        _playerFrameShowcaseView.SetData([.. (payload.ListFrame ?? []).Select(static item => item.ItemId)], () => ShowFrameBadgePopup(AvatarTab.Frame));
    }

    private void ShowMatches(PlayfabPlayerData player)
    {
        var wins = AchievementDetail.Of(player.battleStatData);
        // The table doesn't change yet. It reads this list when ShowWins next calls LoadScroll.
        achievementDetailViewController.achievements = wins;
        _playerAchievementInfoView.SetData(wins);
        // A player without statistics gets an empty record, so the view always has something to
        // count.
        _playerBattleStatsInfoView.SetData(player.battleStatData ?? new());
    }

    // a match may end without the player, while he looks at himself
    private void OnOwnProgress(PlayfabPlayerData player)
    {
        // The message carries the user's own data, which must not be drawn over another player's
        // profile. It may also come before the record has been read.
        if (!_isMine || _playerData is null)
            return;
        _playerInfoView.ShowProgress(player);
        ShowMatches(player);
    }

    private void ShowParts(bool hidden)
    {
        _goPrivateInfoMatchTitle.SetActive(hidden);
        _playerLimitedInfoView.Object.SetActive(hidden);
        _playerInfoView.Object.SetActive(!hidden);
        // Nothing is switched on for the full profile: its parts decide that themselves when they
        // are filled.
        if (!hidden)
            return;
        Component[] parts =
        [
            _playerClanInfoView, _playerAttractiveGiftInfoViewController, _playerCharmInfoViewController, _playerAchievementInfoView, _playerBadgeShowcaseView, _playerFrameShowcaseView,
            _playerBattleStatsInfoView, _btnAddFriend, _btnReportProfile, _btnSendAttractiveGift,
        ];
        foreach (var part in parts)
            part.Object.SetActive(false);
    }

    private void ShowWins(bool show)
    {
        // With the close button away, the list is left through its own button or by going back,
        // and both lead to the profile first.
        closeBtn!.Object.SetActive(!show);
        mainObj.SetActive(!show);
        achievementObj.SetActive(show);
        if (show)
            achievementDetailViewController.LoadScroll();
    }

    private async Task RefreshTokenIfNeeded()
    {
        // Without a token the flag stays set, so a later Hide would try again.
        if (!_isNeedRefreshToken || Admin.playerAccessToken is not { } token)
            return;
        // Cleared before the wait, so that a second Hide in the meantime doesn't start another
        // renewal.
        _isNeedRefreshToken = false;
        await Waiting.For(token.RefreshToken());
    }
}
