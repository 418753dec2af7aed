namespace Duskhollow;

/// <summary>
/// What the game service keeps for players: log-in, records, possessions, friends, boards. It holds nothing itself; the signed-in
/// player's record belongs to <see cref="DataAdmin"/>.
/// </summary>
public sealed partial class PlayfabPlayerService
{
    private const string TAG = "PlayfabPlayerService";

    private PopupManager _popupManager = null!;
    private DataAdmin _dataAdmin = null!;
    private PlayfabManager _playfabManager = null!;
    private FxCurrency _fxCurrency = null!;
    private ClanWorld _clanWorld = null!;
    private RemoteConfigManager _remoteConfigManager = null!;
    private CoupleController _coupleController = null!;

    /// <summary>Something about the signed-in player is new.</summary>
    public event Action? onPlayerDataChange;

    /// <summary>Whom the pack dialog calls after gems were bought during a betting game.</summary>
    public Action? onBuyGemQBTSuccess { get; set; }

    /// <summary>Tells every screen that the signed-in player's record was changed here.</summary>
    public void TellPlayerDataChange() => onPlayerDataChange?.Invoke();

    private PlayfabApiService Api => _playfabManager.ApiService;

    public void Init(
        DataAdmin dataAdmin,
        PlayfabManager playfabManager,
        PopupManager popupManager,
        FxCurrency fxCurrency,
        ClanWorld clanWorld,
        RemoteConfigManager remoteConfigManager,
        CoupleController coupleController)
    {
        _dataAdmin = dataAdmin;
        _playfabManager = playfabManager;
        _popupManager = popupManager;
        _fxCurrency = fxCurrency;
        _clanWorld = clanWorld;
        _remoteConfigManager = remoteConfigManager;
        _coupleController = coupleController;
    }

    public void OnPlayerLogout() => ResetAttractiveGiftCollectionGetTime();

    /// <summary>Logs in as the guest that belongs to this device; the first time makes the account.</summary>
    /// <param name="cbError">Gets how far the question came.</param>
    public async Task<LoginResult?> LoginWithCustomID(Action? cbSuccess, Action<ResponseResult>? cbError)
    {
        var response = await Api.LoginWithCustomId(CreateGetPlayerInfoRequestParam(PlayfabPlatformBase.DeviceId, true, true, true, true));
        if (response.HasError)
        {
            cbError?.Invoke(response.responseResult);
            return null;
        }

        cbSuccess?.Invoke();
        return response.result?.data;
    }

    /// <summary>The body of a log-in, or of a question about a player.</summary>
    public Dictionary<string, object?> CreateGetPlayerInfoRequestParam(string id, bool isForLogin, bool getAccountInfo, bool getUserReadOnlyData, bool getPlayerStatistics)
    {
        var wanted = new Dictionary<string, bool>
        {
            ["GetUserAccountInfo"] = getAccountInfo,
            ["GetUserReadOnlyData"] = getUserReadOnlyData,
            ["GetPlayerStatistics"] = getPlayerStatistics,
        };
        return isForLogin
            ? new() { ["CustomId"] = id, ["CreateAccount"] = true, ["InfoRequestParameters"] = wanted }
            : new() { ["PlayFabId"] = id, ["InfoRequestParameters"] = wanted };
    }

    public async Task<GetPlayerCombinedInfoResult?> GetUserCombinedData(string playerId, bool getAccountInfo, bool getReadOnlyData, bool getStatistics)
    {
        var response = await Api.GetPlayerCombinedInfo(CreateGetPlayerInfoRequestParam(playerId, false, getAccountInfo, getReadOnlyData, getStatistics));
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>Makes the session out of the answer to a log-in, and tells everybody who the player is.</summary>
    public async Task<PlayfabAuthFunction.LoginData> CreateLoginData(LoginResult loginResult)
    {
        // levels are worked out with a table that comes along with the settings
        await _dataAdmin.GetClientSetting();
        if (GlobalData.Get<PlayerLevelConfig>() is null)
            throw new TimeoutException("the settings haven't come");
        var playerData = Convert(loginResult.InfoResultPayload, isOwn: true)
            ?? throw new InvalidOperationException("the answer to the log-in doesn't hold the player's data");
        playerData.playerId = loginResult.PlayFabId;
        playerData.dayActive = loginResult.DayActive;
        playerData.daySinceRegister = loginResult.DaySinceRegister;
        playerData.CountryCode = loginResult.CountryCode;
        _clanWorld.SetClanId(loginResult.ClanId);
        _coupleController.SetCoupleId(loginResult.CoupleId);

        var loginData = new PlayfabAuthFunction.LoginData
        {
            isNewPlayer = loginResult.NewlyCreated,
            playerId = loginResult.PlayFabId,
            email = loginResult.Email,
            isCompleteProfile = loginResult.IsCompleteInitData,
            isHasConfirmServerOnAppThai = loginResult.IsHasConfirmServerOnAppThai,
            isUnlockedVoiceMode = loginResult.DictUnlocked?.GetValueOrDefault("voice_mode") == true
                || !_remoteConfigManager.GetValue<bool>(RemoteConfigName.ENABLE_UNLOCK_VOICE_QUIZ),
        };
        _playfabManager.InvokeEvent(playerData);
        return loginData;
    }

    /// <summary>Reads the signed-in player's record anew. Fails, and keeps the old one, when there is no answer.</summary>
    public async Task LoadCombinedData()
    {
        var answer = await Api.GetPlayerCombinedInfo(CreateGetPlayerInfoRequestParam(_dataAdmin.playerData.playerId, false, true, true, true));
        if (answer.HasError || answer.result?.data is not { } record)
            throw new InvalidOperationException("the player's data can't be read");
        if (Convert(record.InfoResultPayload, isOwn: true) is not { } playerData)
            return;

        // the rest is told by the log-in and with the possessions
        var known = _dataAdmin.playerData;
        (playerData.CountryCode, playerData.dayActive, playerData.daySinceRegister) = (known.CountryCode, known.dayActive, known.daySinceRegister);
        (playerData.gold, playerData.gem, playerData.currencyEvent) = (known.gold, known.gem, known.currencyEvent);
        (playerData.totalPurchase, playerData.totalPurchaseCount) = (known.totalPurchase, known.totalPurchaseCount);
        _dataAdmin.playerData = playerData;
    }

    /// <summary>Reads anew how far the signed-in player has come and how they look, and tells everybody.</summary>
    public async Task ReadProfile()
    {
        var vipPoints = _dataAdmin.playerData.vipData.totalVipPoint;
        await LoadCombinedData();
        if (GlobalData.Get<DailyData>() is { } daily)
            SetAdminDataWithDailyData(daily);
        _playfabManager.InvokeEvent(_dataAdmin.playerData);
        if (_dataAdmin.playerData.vipData.totalVipPoint != vipPoints)
            _playfabManager.InvokeEvent(new UpdateVipPointSignal());
    }

    /// <summary>Reads everything about the signed-in player anew.</summary>
    public async Task LoadDataAdmin()
    {
        await LoadCombinedData();
        if (GlobalData.Get<DailyData>() is { } daily)
            SetAdminDataWithDailyData(daily);
        await GetInventoryData();
        onPlayerDataChange?.Invoke();
    }

    /// <summary>Takes the day's gold and report tickets over into the player's record.</summary>
    public void SetAdminDataWithDailyData(DailyData dailyData)
    {
        if (dailyData.goldBattleToday is { } gold)
            _dataAdmin.playerData.goldBattleToday = gold;
        _dataAdmin.playerData.reportTicket = new()
        {
            normalTicket = dailyData.dailyReportTicket?.remainDailyTicket ?? 0,
            vipTicket = dailyData.dailyReportTicket?.remainVipTicket ?? 0,
        };
    }

    /// <summary>Reads a player's present name. A new, empty record when that fails.</summary>
    public async Task<PlayfabPlayerData> GetAccountInfo(string playerId, PlayfabPlayerData playerData)
    {
        var response = await Api.GetAccountInfo(playerId);
        if (response.HasError)
            return new();
        playerData.displayName = response.result?.data?.TitleInfo?.DisplayName ?? "";
        onPlayerDataChange?.Invoke();
        return playerData;
    }

    /// <inheritdoc cref="GetAccountInfo"/>
    public Task<PlayfabPlayerData> GetPlayerData(string playerId, PlayfabPlayerData playerDataCache) => GetAccountInfo(playerId, playerDataCache);
}
