namespace Duskhollow;

// the log-in and log-out, and what the service knows of a new player
public sealed partial class DataAdmin
{
    private readonly ClientSettingSystem _clientSettingSystem = new();

    // a component of the same object
    private LoginSystem _loginSystem = null!;

    /// <summary>The ticket for the game service, while the player is logged in.</summary>
    public PlayfabAccessToken? playerAccessToken { get; set; }

    public LoginSystem.Data loginSystemData { get; } = new();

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

    /// <inheritdoc cref="ClientSettingSystem.FollowSeason"/>
    public Task FollowSeason(Func<Task<bool>> readTables) => _clientSettingSystem.FollowSeason(readTables);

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
        var response = await Playfab.ApiService.UpdateNewPlayerInfo(displayName, gender, lsFemaleSkin, lsMaleSkin);

        if (!response.HasError)
            TakeName(displayName, response.result?.data);
        else if (response.error.Contains("NEW_PLAYER_ONLY_ALLOW_ONCE"))
            // the profile was set before, and the answer to that was lost. Whoever can't read it now is no less welcome
            await Playfab.PlayerService.ReadProfile().ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        else
            return response.error;
        return "";
    }

    /// <summary>Names a player who came without a name.</summary>
    public Task UpdateDisplayNameIfEmpty(string displayName) => Rename(displayName);

    public async void UpdateGender(GenderPlayer gender)
    {
        var response = await Playfab.ApiService.UpdateGenderAfterCreated(gender);
        if (response.HasError)
            Log.Error(TAG, response.error);
    }

    protected override void OnCreate()
    {
        _loginSystem = Object.Add<LoginSystem>();
        _loginSystem.Setup(this, Playfab);
        _rankTimeManager = Object.Add<RankTimeManager>();
        _clientSettingSystem.Setup(Screens, this, Playfab);
        this.RegisterListener<PlayfabPlayerData>(OnUpdatePlayerData);
    }

    private void OnUpdatePlayerData(PlayfabPlayerData data) => playerData = data;

    private async Task<bool> Rename(string displayName)
    {
        var response = await Playfab.ApiService.UpdateDisplayNameAfterCreated(displayName);
        if (response.HasError)
            return false;
        TakeName(displayName, response.result?.data);
        return true;
    }

    // the ticket carries the name, so there is a new one
    private void TakeName(string displayName, UpdatePlayerInfoAfterCreatedResult? answer)
    {
        playerData.displayName = displayName;
        if (answer is { Avatar: { Length: > 0 } picture })
            playerData.avatar.currentAvatar = picture;
        this.PostEvent(playerData);
        if (answer is not null)
            playerAccessToken = new PlayfabAccessToken(answer.VlmToken, Playfab);
    }
}
