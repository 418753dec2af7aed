using System.Globalization;

namespace Duskhollow;

/// <summary>The way from home into a match: Play, the search, the server on which it happens, the rank, and the rooms of friends.</summary>
public sealed class HomeMatch : HomePart
{
    private const float PanelSeconds = 0.3f;
    private const float SecondsBeforeSearch = 1;
    private const float _delayCheckNextSeason = 60;

    [FromTemplate] private Button _btnGameMode = null!;
    [FromTemplate] private SceneObject _goMatching = null!;
    [FromTemplate] private SceneObject _goMatchingRank = null!;
    [FromTemplate] private Button btn_server_matching = null!;
    [FromTemplate] private Image img_server_matching = null!;
    [FromTemplate] private Text nameLanguageSeverMatchingTxt = null!;
    [FromTemplate] private Text quantityPlayerOnlineByContryTxt = null!;
    [FromTemplate] private RankMenu _rankMenu = null!;
    [FromTemplate] private Button rolesBtn = null!;
    [FromTemplate] private GlobalChatMenu _globalChatMenu = null!;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private PlayerCountSystem _playerCountSystem = null!;
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private GlobalChatManager _globalChatManager = null!;

    private Task _taskGetRank = Task.CompletedTask;
    private Routine? _coNextSeason;
    private bool isRankOpen;

    /// <summary>Whether the player waits for a match.</summary>
    public bool IsSearching => _goMatching.Active || _goMatchingRank.Active;

    public void ChooseServerSuccess(string nameLanguage, string codeCountry, int quantityOnline) => Waiting.During(nameof(HomeMatch), async () =>
    {
        LoadIconServerMatching();
        await _globalChatManager.ReConnectChatWhenUpdateClientSetting();
        _playerCountSystem.UpdateCCU().Forget();
        _globalChatMenu.Setup();
        await GetPlayerRankAsync();
    }).Forget();

    /// <summary>Reads the rank for the chosen server and shows it.</summary>
    public async Task GetPlayerRankAsync()
    {
        isRankOpen = Admin.IsRankEnabled();
        if (isRankOpen)
        {
            await GetPlayerRank();
            if (!this.Exists())
                return;
            UpdateUIRank();
        }
        else
        {
            rolesBtn.Object.SetActive(true);
            _rankMenu.ShowLocked(Setting.minimumLevelRequireToPlayRankGame, () => Popups.ShowPopupGenericInfo(Admin.RankRefusal));
        }

        // a party that was left by a restart takes the player back
        _pWFManager.ReconnectPWF();
    }

    /// <summary>Reads the rank anew, if the player has one.</summary>
    public async Task ReadRank()
    {
        if (!Admin.IsRankEnabled())
            return;
        await GetPlayerRank();
        if (this.Exists())
            UpdateUIRank();
    }

    /// <summary>Shows the way to ranked play, if it is open to the player.</summary>
    public async Task ShowRank()
    {
        var unlocked = homeManager.featureManager.IsFeatureUnlocked(Feature.Rank, false);
        await _taskGetRank;
        if (this.Exists())
            _rankMenu.Object.SetActive(isRankOpen || (unlocked && !Admin.IsGameModeLocked(BattleType.Rank, DataAdmin.ServerCode)));
    }

    protected override void OnCreate()
    {
        _btnGameMode.Clicked += BtnGameMode_OnClicked;
        this.RegisterListener<SearchMatchSignal>(MatchingGame);
        _playerCountSystem.OnUpdateUserOnline += OnPlayerOnlineUpdated;
        _vlmMatchmaking.RegisterRefreshTokenAction();
        _vlmMatchmaking.OnDisableMatching += DisableMatching;
        this.RegisterListener<PlayfabPlayerData>(OnPlayerDataChange);
        this.RegisterListener<OnChangeLanguageSignal>(OnLanguageChanged);
        ListenToParty();
        _pWFManager.ReconnectRoom();
        _taskGetRank = GetPlayerRankAsync();
    }

    protected override void OnFirstFrame()
    {
        btn_server_matching.Clicked += ServerMatchingClicked;
        rolesBtn.Clicked += LearnRolesClick;
        LoadIconServerMatching();
        _globalChatMenu.Setup();
        OnPlayerOnlineUpdated();
        _playerCountSystem.StartUpdatePlayerOnlineRoutine();
    }

    protected override void OnDestroyed()
    {
        _playerCountSystem.OnUpdateUserOnline -= OnPlayerOnlineUpdated;
        _playerCountSystem.StopUpdatePlayerOnlineRoutine();
        _vlmMatchmaking.RemoveRefreshTokenAction();
        StopListeningToParty();
        _vlmMatchmaking.OnDisableMatching -= DisableMatching;
        Admin.StopRankTime();
    }

    private async void OnPlayerDataChange(PlayfabPlayerData playerData)
    {
        // a level, or that of a good customer, has opened ranked play
        if (Admin.IsRankEnabled() != isRankOpen)
            await GetPlayerRankAsync();
    }

    // texts that code has written stay in the old language
    private void OnLanguageChanged(OnChangeLanguageSignal signal)
    {
        LoadIconServerMatching();
        _taskGetRank = GetPlayerRankAsync();
    }

    private void BtnGameMode_OnClicked() => Popups.ShowPopup<ChooseGameModePopup>(canvasMenuTf).OpenSavedTab();

    private void BtnRankMode_OnClicked() => Popups.ShowPopup<ChooseGameModePopup>(canvasMenuTf).OpenRank();

    private void MatchingGame(SearchMatchSignal search)
    {
        Playfab.PlayerService.GetDailyData();
        ShowMatchingPopup();
        Start(async routine =>
        {
            await routine.Seconds(SecondsBeforeSearch);
            // who has left the panel by then doesn't look for a match any more
            if (_goMatching.Active)
                await _vlmMatchmaking.FindMatchByBattleType(search.battleType, _pWFManager.IsPlaySameGang() ? _pWFManager.GetLsFriend() : null, search.seniorMode);
        });
    }

    private void ShowMatchingPopup()
    {
        Utilities.FadeInPanel(_goMatching, PanelSeconds);
        ScreenTracking.FindMatch();
    }

    private void DisableMatching()
    {
        _goMatching.SetActive(false);
        _goMatchingRank.SetActive(false);
    }

    private void ServerMatchingClicked()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Popups.ShowPopup<ChooseServerMatching>(Constant.PATH_CHOOSE_SERVER_MATCHING_POPUP, canvasOverlayTf).InitData(ChooseServerSuccess, null);
    }

    private void LoadIconServerMatching()
    {
        img_server_matching.Sprite = Assets.GetIcon(DataAdmin.ServerCode);
        nameLanguageSeverMatchingTxt.Value = DataManager.GetString(SaveTag.SERVER_NAME_MATCHING, SaveTag.NAME_LANGUAGE_DEFAULT);
    }

    private void OnPlayerOnlineUpdated()
    {
        var count = _playerCountSystem.CountData.onlinePlayersTotal;
        quantityPlayerOnlineByContryTxt.Value = count.ToString(CultureInfo.InvariantCulture);
        quantityPlayerOnlineByContryTxt.Outer!.Object.SetActive(count > 0);
    }

    private void LearnRolesClick()
    {
        Ping();
        Popups.ShowViewRolePopup();
    }

    private async Task GetPlayerRank()
    {
        var response = await Playfab.ApiService.GetFullRankData();
        if (response.HasError || response.result?.data is not { } rank)
            Admin.LoadRankData();
        else
            await Take(rank);
    }

    // the stored copy stays behind in a new season: by that the choice of modes sees that there is one
    private async Task Take(Rank.FullRankData rank)
    {
        Admin.playerRank = rank;
        if (DataAdmin.LoadRank().season_data.season_index is > 0 and var known && known < rank.season_data.season_index)
            return;
        rank.other_rank = await LeaderboardUtil.GetRankData(Playfab, Admin, (int)rank.player_rank.rank_point, "", true);
        Admin.SaveRankData();
    }

    private void UpdateUIRank()
    {
        var rank = Admin.playerRank;
        _rankMenu.UpdateRankUI((int)rank.player_rank.rank_point, (int)rank.player_rank.last_rank_point, BtnRankMode_OnClicked);
        Admin.StartRankTime(rank.season_data.end_time, rank.season_data.restart_time, NextSeasonCheck);

        // good customers may play for it before its button is due
        _rankMenu.Object.SetActive(true);
        rolesBtn.Object.SetActive(false);
    }

    private async void NextSeasonCheck(Action? nextseasonAction)
    {
        var response = await this.Still(Playfab.ApiService.GetFullRankData());
        if (response.result?.data is not { } rank)
        {
            Admin.LoadRankData();
        }
        else if (rank.season_data.season_index > Admin.playerRank.season_data.season_index)
        {
            await Take(rank);
            nextseasonAction?.Invoke();
            if (this.Exists())
                UpdateUIRank();
            return;
        }

        // the service is late: ask again until it has the new season
        _coNextSeason?.Stop();
        _coNextSeason = Start(async routine =>
        {
            await routine.Seconds(_delayCheckNextSeason);
            NextSeasonCheck(nextseasonAction);
        });
    }

    private void ListenToParty()
    {
        _pWFManager.OnJoinPWFStarted += JoinPWFStarted;
        _pWFManager.OnJoinCustomRoomStarted += JoinCustomModeStarted;
        _pWFManager.OnReconnectPWFSuccess += ReconnectPWFRoom;
    }

    private void StopListeningToParty()
    {
        _pWFManager.OnJoinPWFStarted -= JoinPWFStarted;
        _pWFManager.OnJoinCustomRoomStarted -= JoinCustomModeStarted;
        _pWFManager.OnReconnectPWFSuccess -= ReconnectPWFRoom;
    }

    private void JoinPWFStarted()
    {
        LoadPWFPopup();
        ClearView();
    }

    private void JoinCustomModeStarted()
    {
        LoadCustomModePopup();
        ClearView();
    }

    // whoever follows an invitation wants to see the room, not what he was reading
    private void ClearView()
    {
        Popups.LeaveChatFriend();
        Popups.Uncover();

        // it opens anew when he leaves the room; and a hero waits for no call there
        foreach (var choice in canvasMenuTf.Object.FindAll<ChooseGameModePopup>())
            choice.Hide();
    }

    // it fills itself with what the room says; a party that comes back shows at once who was there
    private void ReconnectPWFRoom(PWFSaveData saveData) => Start(async routine =>
    {
        // home itself may just be coming into being
        await routine.NextFrame();
        if (saveData.CustomData is not { } rules)
        {
            LoadPWFPopup().HandleRoomUpdateMessage(saveData.RoomDetail ?? new());
            return;
        }

        var room = LoadCustomModePopup();
        room.HandleRoomUpdateMessage(saveData.RoomDetail ?? new());
        room.HandRoomUpdateCustomMessage(rules);
    });

    private CreateRoomPopup LoadCustomModePopup() => Popups.ShowPopup<CreateRoomPopup>(canvasMenuTf);

    private PlayWithFriendRoomPopup LoadPWFPopup()
    {
        var popup = Popups.ShowPopup<PlayWithFriendRoomPopup>(canvasMenuTf);
        popup._backOrFindMatchAction = BtnGameMode_OnClicked;
        return popup;
    }
}
