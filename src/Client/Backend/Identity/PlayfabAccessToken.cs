namespace Duskhollow;

/// <summary>The token that lets the player into the game service, from one log-in to the next. It is kept in the secure store and shown nowhere.</summary>
public sealed class PlayfabAccessToken
{
    private readonly PlayfabManager _playfabManager;
    private string _accessToken;
    private bool _isRefreshingToken;

    public PlayfabAccessToken(string accessToken, PlayfabManager playfabManager)
    {
        _playfabManager = playfabManager;
        _accessToken = Stored = accessToken;
    }

    /// <summary>Told when there is a new token.</summary>
    public event Action? OnRefreshAccessToken;

    /// <summary>The token of the last log-in, also of an earlier run; empty after a log-out.</summary>
    internal static string Stored
    {
        get => Platform.Current.Data.Secrets.Get(SaveTag.VlmJwt) ?? "";
        private set => Platform.Current.Data.Secrets.Set(SaveTag.VlmJwt, value);
    }

    public string Get() => _accessToken != "" ? _accessToken : _accessToken = Stored;

    /// <summary>Gets a new token, after something has changed that the token tells: clan, server, country.</summary>
    public async Task RefreshToken()
    {
        if (_isRefreshingToken)
            return;
        _isRefreshingToken = true;
        try
        {
            var response = await _playfabManager.ApiService.RefreshAccessToken();
            if (response.HasError || string.IsNullOrEmpty(response.result?.data?.VlmToken))
                return;
            _accessToken = Stored = response.result.data.VlmToken;
        }
        finally
        {
            _isRefreshingToken = false;
        }

        OnRefreshAccessToken?.Invoke();
    }

    public void ClearAccessToken() => _accessToken = Stored = "";
}
