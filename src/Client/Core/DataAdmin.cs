namespace Duskhollow;

/// <summary>Whom everybody asks about the signed-in player.</summary>
public sealed partial class DataAdmin : Component
{
    private const string TAG = "DataAdmin";

    // the setting loader and the log-in stand beside it, on the same object
    private readonly ClientSettingSystem _clientSettingSystem = new();
    private LoginSystem _loginSystem = null!;
    private PlayfabManager _playfabManager = null!;

    /// <summary>The player's record; every posted <see cref="PlayfabPlayerData"/> replaces it.</summary>
    public PlayfabPlayerData playerData { get; set; } = new();

    /// <summary>The ticket for the game service, while the player is logged in.</summary>
    public PlayfabAccessToken? playerAccessToken { get; set; }

    /// <summary>Whether the bonus for the first purchase is still on offer.</summary>
    public bool IsShowDeal { get; set; } = true;

    /// <summary>The match being played, or the last one.</summary>
    public string? currentMatchId { get; set; }

    public LoginSystem.Data loginSystemData { get; } = new();

    public ClientSettingSystem.Data clientSettingSystemData { get; } = new();

    public CustomGameRoomSystem.Data customGameRoomData { get; } = new();

    /// <summary>What went wrong while the session was loaded.</summary>
    public string erroMsg { get; set; } = "";

    /// <summary>The server that the player has chosen.</summary>
    internal static string ServerCode => DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, SaveTag.LANGUAGE_DEFAULT);

    public Task Login(LoginSystem.Data.LoginMethod method, Action? cbSuccess, Action? loadAction, Action? cbError) => method switch
    {
        LoginSystem.Data.LoginMethod.Email => _loginSystem.LoginWithEmail(cbSuccess, loadAction, cbError),
        LoginSystem.Data.LoginMethod.Guest => _loginSystem.LoginAsGuest(cbSuccess, loadAction, cbError),
        _ => Task.CompletedTask,
    };

    public void SetStatusLogout() => _loginSystem.SetStatusLogout();

    /// <summary>Logs out, forgets what belongs to the player, and goes back to the log-in. A refused log-out changes nothing.</summary>
    public async Task Logout()
    {
        if (!await _loginSystem.Logout())
            return;
        playerAccessToken?.ClearAccessToken();
        DataManager.DeleteKey(SaveTag.CurrentGameMode);
        DataManager.DeleteKey(SaveTag.unlockFeatureData);
        DataManager.DeleteKey(SaveTag.HasConfirmServerForThaiApp);
        GlobalData.ClearCache();
        GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_LOGIN);
    }

    /// <summary>Fetches the client setting and the table of levels.</summary>
    public async Task GetClientSetting(Action? callback = null)
    {
        await _clientSettingSystem.GetClientSetting();
        callback?.Invoke();
    }

    /// <summary>Whether the copies of the service's tables on this machine are out of date.</summary>
    public bool IsUpdateGameData()
    {
        var version = DataManager.GetInt(SaveTag.gameDataVersion);
        return version == 0 || version != clientSettingSystemData.setting.gameDataVersion || DataManager.GetString(SaveTag.gameVersion) != DeviceInfo.Version;
    }

    /// <summary>Gives a new player a name, then a gender. Whether the name was taken.</summary>
    public async Task<bool> UpdatePlayerProfile(string displayName, GenderPlayer gender)
    {
        if (!await Rename(displayName))
            return false;
        UpdateGender(gender);
        return true;
    }

    /// <summary>Gives a new player a name, a gender and clothes at once. The error, or nothing.</summary>
    public async Task<string> UpdatePlayerProfile(string displayName, GenderSkin gender, List<string> lsFemaleSkin, List<string> lsMaleSkin)
    {
        var response = await _playfabManager.ApiService.UpdateNewPlayerInfo(displayName, gender, lsFemaleSkin, lsMaleSkin);

        // the profile was set before: that is as good
        if (response.HasError)
            return response.error.Contains("NEW_PLAYER_ONLY_ALLOW_ONCE") ? "" : response.error;
        TakeName(displayName, response.result?.data);
        return "";
    }

    /// <summary>Names a player who came without a name.</summary>
    public Task UpdateDisplayNameIfEmpty(string displayName) => Rename(displayName);

    public async void UpdateGender(GenderPlayer gender)
    {
        var response = await _playfabManager.ApiService.UpdateGenderAfterCreated(gender);
        if (response.HasError)
            Log.Error(TAG, response.error);
    }

    /// <summary>The season that players can play for.</summary>
    public int GetCurrentUnlockBattlePassSeasonId() => GlobalData.Get<List<SeasonData>>()?.Find(season => season.IsUnlock)?.SeasonId ?? 1;

    /// <summary>The row of the level to which the received gifts have brought the player.</summary>
    public PlayerAttractiveLevelSetting? GetAttractiveGiftLevelSetting()
    {
        var levels = GlobalData.Get<List<PlayerAttractiveLevelSetting>>();
        if (levels.IsNullOrEmpty())
        {
            Log.Error(TAG, "GetAttractiveGiftLevelSetting: lsAttractiveLevelSetting is null or empty");
            return null;
        }

        return levels.Find(level => level.maxGiftPoint >= playerData.attractiveGiftData.giftPoint);
    }

    public int GetAttractiveGiftLevel() => playerData.attractiveGiftData is not { giftPoint: > 0 } ? 1
        : GetAttractiveGiftLevelSetting()?.level ?? GlobalData.Get<List<PlayerAttractiveLevelSetting>>()?.LastOrDefault()?.level ?? 1;

    protected override void OnCreate()
    {
        var installer = GameInstaller.Instance;
        _playfabManager = installer.GetManager<PlayfabManager>();
        _loginSystem = Object.Add<LoginSystem>();
        _loginSystem.Setup(this, _playfabManager);
        _rankTimeManager = Object.Add<RankTimeManager>();
        _clientSettingSystem.Setup(installer.GetManager<GameManager>(), this, _playfabManager);
        this.RegisterListener<PlayfabPlayerData>(OnUpdatePlayerData);
    }

    protected override void OnDestroyed() => this.RemoveListener<PlayfabPlayerData>(OnUpdatePlayerData);

    private void OnUpdatePlayerData(PlayfabPlayerData data) => playerData = data;

    private async Task<bool> Rename(string displayName)
    {
        var response = await _playfabManager.ApiService.UpdateDisplayNameAfterCreated(displayName);
        if (response.HasError)
            return false;
        TakeName(displayName, response.result?.data);
        return true;
    }

    // the ticket carries the name, so there is a new one
    private void TakeName(string displayName, UpdatePlayerInfoAfterCreatedResult? answer)
    {
        playerData.displayName = displayName;
        this.PostEvent(playerData);
        if (answer is not null)
            playerAccessToken = new PlayfabAccessToken(answer.VlmToken, _playfabManager);
    }
}
