using System.Globalization;

namespace Duskhollow;

/// <summary>How a call gets to the game service and back: where it goes, who asks, what it carries, and when its turn comes.</summary>
public abstract class ApiCaller
{
    private const double SecondsToCount = 0.2;

    /// <summary>In place of a value whose key isn't sent at all.</summary>
    protected static readonly object LeftOut = new();

    private static readonly AsyncLocal<bool> isUnasked = new();

    private static readonly HashSet<int> gifts =
        [PlayfabApiCode.API_SEND_GIFT, PlayfabApiCode.API_SEND_ATTRACTIVE_GIFT, PlayfabApiCode.API_SEND_GIFT_TO_CLAN, PlayfabApiCode.API_CLAN_SEND_GIFT_TO_MEMBERS];

    private PlayfabManager _playfabManager = null!;
    private ApiThrottler _apiThrottler = null!;
    private readonly Traffic traffic = new();

    private readonly List<LostAnswer> lost = [];
    private List<OpenCall> openBefore = [];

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
        openBefore = [.. OpenCalls.All];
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
        // whoever still runs from before the game began anew ends here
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
        _apiThrottler.AddRequest<T>(request, static _ => { }, async response =>
        {
            // while there is hope, the player is only told that the game keeps trying
            if (IsWorthWaiting(response) && ((isTold && isAsked) || endpoint.Is(CallTraits.Pays)))
                response = await KeepTrying(request, response);

            // a ban or an update concerns the player also when he has asked for nothing, and another device whoever has asked
            if (response.HasError && ((isTold && (isAsked || response.HasSpecialError)) || (response.responseCode == HttpSpecialCode.CONFLICTED && IsLoggedIn)))
                OnFailure(response);
            traffic.Pending--;
            traffic.Answered = Game.Current.Real.Time;
            if (response is { HasError: false, result.possessions: { } news })
                PossessionsTold?.Invoke(news);
            if (response.isPromised || (response.mayBeDone && endpoint.Is(CallTraits.Pays)))
                lost.Add(new LostAnswer(request, () => AskForAnswer<T>(request)));
            done.SetResult(response);
        }, endpoint.Is(CallTraits.AtOnce));
        return done.Task;
    }

    private bool IsLoggedIn => Player.loginSystemData.loginStatus == LoginSystem.Data.LoginStatus.LoggedIn;

    // log-in and loading screen have words of their own for a broken line
    private bool IsWorthWaiting<T>(HttpResponse<T> response) =>
        (response.mayBeDone || response.isNeeded) && IsLoggedIn && !Screens.IsLoadingGame();

    /// <summary>Waits for the line to come back, so that whatever the player has begun goes on as if it had never been away.</summary>
    private async Task<HttpResponse<ServerResponseData<T>>> KeepTrying<T>(HttpRequest request, HttpResponse<ServerResponseData<T>> failed)
    {
        var setting = Player.clientSettingSystemData.setting.technicalSetting;
        var end = Game.Current.Real.Time + setting.secondsToKeepTrying;
        UtilityUI.KeepWaiting(request, true);
        try
        {
            while (Game.Current.Real.Time < end)
            {
                await Game.Current.Main.Delay(TimeSpan.FromSeconds(1));
                if (await HttpRequestBuilder.Repeat<T>(request, setting) is { } answer)
                    return answer;
            }
        }
        finally
        {
            UtilityUI.KeepWaiting(request, false);
        }

        return failed;
    }

    /// <summary>Asks what became of all that the player was promised to hear about.</summary>
    public async Task<IReadOnlyList<LateAnswer>> AskForLostAnswers()
    {
        var answers = new List<LateAnswer>();
        lost.RemoveAll(static answer => !HttpRequestBuilder.IsUnanswered(answer.Request));
        foreach (var (_, ask) in lost.ToArray())
            if (await ask() is { } answer)
                answers.Add(answer);
        return answers;
    }

    /// <summary>
    /// Asks for the answers before which the game had ended. Only what has brought something is worth a word, and a gift that hasn't gone out: the rest can be seen.
    /// </summary>
    public async Task<LateAnswer?> AskForOpenCalls()
    {
        while (openBefore is [var call, ..])
        {
            var at = call.Path.IndexOf('/');
            var request = Prepare(new Endpoint<object>(HttpRequest.Method.POST, call.Code, call.Path[..at], call.Path[(at + 1)..], CallTraits.Quiet), Token);
            HttpRequestBuilder.StandFor(request, call.Id);
            if (await AskForAnswer<object>(request) is not { } answer)
                return null;
            openBefore.Remove(call);
            if (answer.IsDone ? answer.Changed.Any(static thing => thing.came > 0) : gifts.Contains(call.Code))
                return answer with { IsGift = gifts.Contains(call.Code) };
        }

        return null;
    }

    private async Task<LateAnswer?> AskForAnswer<T>(HttpRequest request) =>
        await HttpRequestBuilder.AskForAnswer<T>(request, Player.clientSettingSystemData.setting.technicalSetting) is { } response ? new LateAnswer(!response.HasError, response.result?.possessions?.changed ?? []) : null;

    /// <summary>A call has failed, and whoever made it leaves it to the service to tell the player.</summary>
    protected abstract void OnFailure<T>(HttpResponse<ServerResponseData<T>> response);

    /// <summary>A request with everything but its parameters.</summary>
    private protected HttpRequest Prepare(Endpoint endpoint, string token, string id = "")
    {
        var request = HttpRequest.Create(endpoint.Verb, endpoint.Code, true)
            .SetAuthenticate(false)
            .SetSkipErrorHandler(IsQuiet || endpoint.Is(CallTraits.Quiet));
        (request.isReading, request.isNeeded) = (endpoint.Is(CallTraits.Reads), endpoint.Is(CallTraits.Needed));
        request.isKept = endpoint.Verb == HttpRequest.Method.POST && !endpoint.Is(CallTraits.Reads | CallTraits.Needed | CallTraits.Rooms | CallTraits.Upload | CallTraits.FunctionKey);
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

    private sealed record LostAnswer(HttpRequest Request, Func<Task<LateAnswer?>> Ask);

    /// <summary>Shared with those that call quietly.</summary>
    private sealed class Traffic
    {
        public int Pending { get; set; }

        public double Answered { get; set; }
    }
}

/// <summary>What became of a call whose answer was lost, and what it has changed of the player's possessions.</summary>
public sealed record LateAnswer(bool IsDone, IReadOnlyList<ChangedThing> Changed)
{
    /// <summary>Whether the call was to give something to somebody.</summary>
    public bool IsGift { get; init; }

    /// <summary>What the player reads until then.</summary>
    public static string Promise => $"{Utilities.GetLocalize("NETWORK_ERROR")}\n{Utilities.GetLocalize("MAY_BE_DONE")}";
}
