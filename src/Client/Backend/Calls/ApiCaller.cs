using System.Globalization;

namespace Duskhollow;

/// <summary>How a call gets to the game service and back: where it goes, who asks, what it carries, and when its turn comes.</summary>
public abstract class ApiCaller
{
    private const double SecondsToCount = 0.2;

    /// <summary>In place of a value whose key isn't sent at all.</summary>
    protected static readonly object LeftOut = new();

    private static readonly AsyncLocal<bool> isUnasked = new();

    private PlayfabManager _playfabManager = null!;
    private ApiThrottler _apiThrottler = null!;
    private readonly Traffic traffic = new();

    /// <summary>Told what a call has changed of the player's possessions, before whoever has called goes on.</summary>
    public event Action<PossessionNews>? PossessionsTold;

    /// <summary>Who is signed in.</summary>
    internal DataAdmin Player { get; private set; } = null!;

    /// <summary>Where the player is told of a failure.</summary>
    internal PopupManager Popups { get; private set; } = null!;

    /// <summary>Whether nobody is told of failures.</summary>
    protected bool IsQuiet { get; set; }

    /// <summary>Whether an answer is on its way, or has only just come: then what it has brought may still have to be counted.</summary>
    public bool IsBusy => traffic.Pending > 0 || Game.Current.Real.Time - traffic.Answered < SecondsToCount;

    protected string Token => Player.playerAccessToken?.Get() ?? PlayfabAccessToken.Stored;

    /// <summary>Calls the service on the game's own account. The player hasn't asked for anything, so a failure isn't told to him.</summary>
    public static async Task Unasked(Func<Task> work)
    {
        isUnasked.Value = true;
        await work();
    }

    public void Init(DataAdmin dataAdmin, PlayfabManager playfabManager, PopupManager popupManager)
    {
        Player = dataAdmin;
        _playfabManager = playfabManager;
        Popups = popupManager;
        _apiThrottler = new ApiThrottler(dataAdmin);
        HttpRequest.OnSwitchToProxy = OnSwitchToProxy;
    }

    /// <summary>Takes the setting that came with the log-in.</summary>
    public void UpdateClientSetting(DataAdmin dataAdmin)
    {
        Player = dataAdmin;
        _apiThrottler.UpdateSetting(dataAdmin);
    }

    /// <summary>Starts the next calls of the queue.</summary>
    public Task ExcuteBatch(Routine routine) => _apiThrottler.ExcuteBatch(routine);

    public void OnSwitchToProxy(int proxyIndex) => _playfabManager.InvokeEvent(new SwitchToProxySignal(proxyIndex));

    /// <summary>The value of a key that isn't sent when it is empty.</summary>
    protected static object Given(string? value) => string.IsNullOrEmpty(value) ? LeftOut : value;

    /// <summary>Sends a call with the values of its keys, in the order of the table.</summary>
    private protected Task<HttpResponse<ServerResponseData<T>>> Call<T>(Endpoint<T> endpoint, params ReadOnlySpan<object?> values)
    {
        var parameters = new Dictionary<string, object?>(values.Length);
        for (var i = 0; i < values.Length; i++)
            if (values[i] != LeftOut)
                parameters.Add(endpoint.Keys[i], values[i]);
        return Send(endpoint, parameters);
    }

    /// <summary>Sends a call with keys of the caller's choice.</summary>
    /// <param name="token">Instead of the player's present token.</param>
    /// <param name="id">Goes into the path.</param>
    private protected Task<HttpResponse<ServerResponseData<T>>> Send<T>(Endpoint<T> endpoint, Dictionary<string, object?> parameters, string? token = null, string id = "")
    {
        // while the program starts again, only what is left of the run before asks: nobody hears the answer
        if (Player is null)
            return new TaskCompletionSource<HttpResponse<ServerResponseData<T>>>().Task;
        var request = Prepare(endpoint, token ?? Token, id);
        return Send(endpoint, endpoint.Verb == HttpRequest.Method.POST ? request.AddJson(parameters) : request.AddParam(Query(parameters)));
    }

    private protected Task<HttpResponse<ServerResponseData<T>>> Send<T>(Endpoint<T> endpoint, HttpRequest request)
    {
        var done = new TaskCompletionSource<HttpResponse<ServerResponseData<T>>>();
        var (isTold, isAsked) = (!request.isSkipErrorHandler, !isUnasked.Value);
        traffic.Pending++;
        _apiThrottler.AddRequest<T>(request, static _ => { }, response =>
        {
            // a ban, an update or another device concerns the player also when he has asked for nothing
            if (response.HasError && isTold && (isAsked || response.HasSpecialError))
                OnFailure(response);
            traffic.Pending--;
            traffic.Answered = Game.Current.Real.Time;
            if (response is { HasError: false, result.possessions: { } news })
                PossessionsTold?.Invoke(news);
            done.SetResult(response);
        }, endpoint.Is(CallTraits.AtOnce));
        return done.Task;
    }

    /// <summary>A call has failed, and whoever made it leaves it to the service to tell the player.</summary>
    protected abstract void OnFailure<T>(HttpResponse<ServerResponseData<T>> response);

    /// <summary>A request with everything but its parameters.</summary>
    private protected HttpRequest Prepare(Endpoint endpoint, string token, string id = "")
    {
        var request = HttpRequest.Create(endpoint.Verb, endpoint.Code, true)
            .SetAuthenticate(false)
            .SetSkipErrorHandler(IsQuiet || endpoint.Is(CallTraits.Quiet));
        var onlyLooks = endpoint.Verb == HttpRequest.Method.GET && !endpoint.Is(CallTraits.Takes);
        (request.isSetting, request.isFleeting) = (endpoint.Is(CallTraits.Sets), onlyLooks || endpoint.Is(CallTraits.Fleeting));
        if (endpoint.Is(CallTraits.FunctionKey))
            request.AddHeader("x-functions-key", Platform.Current.Deployment.FunctionKeys.GetValueOrDefault(endpoint.Action));
        else
            request.AddHeader("Authorization", token);

        var action = endpoint.Action.Replace("{0}", Uri.EscapeDataString(id));
        if (endpoint.Is(CallTraits.Rooms))
            return request.SetUrlWithFullPath(_playfabManager.GetSocket(Constant.PWF_SOCKET_KEY), endpoint.Controller, action, HttpRequestBuilder.SERVICE_NAME);
        var gateway = _playfabManager.apiGatewaySetting;
        var host = endpoint.Is(CallTraits.Upload) ? Player.clientSettingSystemData.setting.uploadAvatarHost : gateway.CurrentHost;
        return request.SetUrl(host, endpoint.Controller, action, endpoint.Is(CallTraits.OwnScheme) ? gateway.prefix : "https", gateway.suffix);
    }

    private static string Query(Dictionary<string, object?> parameters) => parameters.Count == 0 ? "" : "?" + string.Join('&', parameters.Select(static pair =>
        pair.Key + "=" + Uri.EscapeDataString(Convert.ToString(pair.Value, CultureInfo.InvariantCulture) ?? "")));

    /// <summary>Shared with those that call quietly.</summary>
    private sealed class Traffic
    {
        public int Pending { get; set; }

        public double Answered { get; set; }
    }
}
