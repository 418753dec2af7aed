/*
 * Answers calls to the game service on the spot, with tasks that are already complete. Callers go
 * through PlayfabManager to one of its two services. Answers of PlayfabApiService carry an error
 * and no result, so check HasError before reading one; title data comes back as an empty
 * dictionary.
 */
namespace Duskhollow;

/// <summary>The way to the game service.</summary>
public sealed class PlayfabManager : Component
{
    public PlayfabApiService ApiService { get; } = new();

    public PlayfabPlayerService PlayerService { get; } = new();

    public Task Init(DataAdmin dataAdmin, SceneLoaderAsync sceneLoaderAsync, PopupManager popupManager, FxCurrency fxCurrency, AndroidPlugin androidPlugin, ClanWorld clanWorld, RemoteConfigManager remoteConfigManager) => Task.CompletedTask;
}

public sealed class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<UpdatePlayerInfoAfterCreatedResult>>> UpdateDisplayNameAfterCreated(string displayName) => None<UpdatePlayerInfoAfterCreatedResult>();

    public Task<HttpResponse<ServerResponseData<UpdatePlayerInfoAfterCreatedResult>>> UpdateNewPlayerInfo(string displayName, GenderSkin gender, List<string> lsFemaleSkin, List<string> lsMaleSkin) => None<UpdatePlayerInfoAfterCreatedResult>();

    public Task<HttpResponse<ServerResponseData<object>>> UpdateGenderAfterCreated(GenderPlayer gender) => None<object>();

    public Task<HttpResponse<ServerResponseData<MonthlyCardDataResponse>>> GetMonthlyCard() => None<MonthlyCardDataResponse>();

    /// <summary>
    /// The text "0" is not empty, so HasError is true, while result stays null.
    /// </summary>
    private static Task<HttpResponse<ServerResponseData<T>>> None<T>() => Task.FromResult(new HttpResponse<ServerResponseData<T>> { error = "0" });
}

public sealed class PlayfabPlayerService
{
    /// <summary>
    /// Ignores the keys and makes a new dictionary for each call. Indexing it by a key throws, so
    /// callers have to test for emptiness first, as GetClientSetting does.
    /// </summary>
    public Task<Dictionary<string, string>> GetTitleData(List<string> keys) => Task.FromResult(new Dictionary<string, string>());
}

/// <summary>The ticket for the game service.</summary>
public sealed class PlayfabAccessToken(string accessToken, PlayfabManager playfabManager)
{
    public PlayfabManager Manager => playfabManager;

    public string Get() => accessToken;

    public void ClearAccessToken()
    {
    }
}

public sealed class HttpResponse<T>
{
    public T? result;
    public string error = "";

    /// <summary>
    /// Looks at the text alone: false doesn't promise that result or its data is there.
    /// </summary>
    public bool HasError => error != "";
}

public sealed class ServerResponseData<T>
{
    public T? data;
}

public sealed class CurrencyManager : Singleton<CurrencyManager>
{
    public void Init(DataAdmin dataAdmin)
    {
    }
}
