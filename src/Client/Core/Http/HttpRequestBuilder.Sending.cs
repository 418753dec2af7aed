using System.Collections.Concurrent;
using System.Globalization;
using System.Text;

namespace Duskhollow;

public static partial class HttpRequestBuilder
{
    /// <summary>By this header the service knows a call that it has carried out already, when only its answer was lost.</summary>
    private const string CallId = "x-vlm-call-id";

    /// <summary>By this one it only tells what it has answered to that call.</summary>
    private const string OnlyAnswer = "x-vlm-only-answer";

    /// <summary>So long a call that had no answer keeps its id.</summary>
    private const int MillisecondsToRepeat = 60_000;

    private const string RequestTag = "HttpRequest";
    private const string ErrorTag = "HttpRequestTag";

    // what may have been carried out though no answer came, by what was asked for
    private static readonly ConcurrentDictionary<string, (string Id, long At)> unanswered = new();

    /// <summary>Sends a request until it has an answer or all tries are used up. Calls without shared error handling then try the backup hosts as well.</summary>
    public static async Task<HttpResponse<ServerResponseData<T>>> RequestWithRetry<T>(HttpRequest httpRequest, OnRequestError<T> errorCallback, TechnicalSetting setting)
    {
        var work = WorkOf(httpRequest);
        var id = TakeId(work);
        httpRequest.header[CallId] = id;
        if (httpRequest.isKept)
            OpenCalls.Add(new OpenCall(id, httpRequest.apiCode, httpRequest.urlParam));
        for (var pass = 1;; pass++)
        {
            var response = await TryAgain<T>(httpRequest, setting);
            if (work != "" && response.responseResult == ResponseResult.ConnectionError)
            {
                unanswered[work] = (id, Environment.TickCount64);
                (response.mayBeDone, response.isNeeded) = (!httpRequest.isReading && !httpRequest.isNeeded, httpRequest.isNeeded);
            }
            else
            {
                Settle(httpRequest);
            }

            if (!response.HasError)
            {
                if (httpRequest.isUseBackupUrl)
                    StayOnBackupHost(httpRequest);
                return response;
            }

            if (!httpRequest.isSkipErrorHandler)
            {
                errorCallback(response);
                return response;
            }

            // a host list of one or none allows one pass, a longer one as many passes as it has hosts
            if (!IsWorthRetrying(response) || !MoveOn(httpRequest, response, setting) || pass >= setting.proxyHostSetting.GetListProxyHost().Count)
                return response;
        }
    }

    /// <summary>Whether a request still waits for its answer. Whoever asks for the same again takes that one.</summary>
    public static bool IsUnanswered(HttpRequest httpRequest) => unanswered.TryGetValue(WorkOf(httpRequest), out var lost) && lost.Id == httpRequest.header[CallId];

    /// <summary>Lets a request stand for one that an earlier start of the game has sent, to ask for its answer.</summary>
    public static void StandFor(HttpRequest httpRequest, string id)
    {
        httpRequest.header[CallId] = id;
        unanswered[WorkOf(httpRequest)] = (id, Environment.TickCount64);
    }

    /// <summary>Asks the service for its answer to such a request, if it ever came; null when the line is still broken.</summary>
    public static async Task<HttpResponse<ServerResponseData<T>>?> AskForAnswer<T>(HttpRequest httpRequest, TechnicalSetting setting)
    {
        httpRequest.header[OnlyAnswer] = "1";
        var response = await RequestInternal<T>(httpRequest, setting);
        if (response.responseResult == ResponseResult.ConnectionError || !IsUnanswered(httpRequest))
            return null;
        Settle(httpRequest);
        return response;
    }

    /// <summary>Sends a request that had no answer once more; null when the line is still broken. What the service has done already it only answers.</summary>
    public static async Task<HttpResponse<ServerResponseData<T>>?> Repeat<T>(HttpRequest httpRequest, TechnicalSetting setting)
    {
        var response = await RequestInternal<T>(httpRequest, setting);
        if (IsWorthRetrying(response))
            return null;
        Settle(httpRequest);
        return response;
    }

    /// <summary>Sends a request once, and tells its failure unless the caller does that itself.</summary>
    public static async Task<HttpResponse<ServerResponseData<T>>> RequestOne<T>(HttpRequest httpRequest, TechnicalSetting setting, OnRequestError<T>? errorCallback)
    {
        var response = await RequestInternal<T>(httpRequest, setting);
        if (response.HasError && !httpRequest.isSkipErrorHandler)
            errorCallback?.Invoke(response);
        return response;
    }

    /// <summary>Sends a request once.</summary>
    public static Task<HttpResponse<ServerResponseData<T>>> RequestInternal<T>(HttpRequest httpRequest, TechnicalSetting setting)
    {
        if (HttpRequest.IsSwitchToProxy && setting.proxyHostSetting.GetListProxyHost().ElementAtOrDefault(HttpRequest.proxyIndex) is { } backup)
        {
            httpRequest.ReplaceUrl("https://" + backup, httpRequest.urlParam);
            NameTarget(httpRequest);
        }

        var message = httpRequest.method switch
        {
            HttpRequest.Method.GET => Bare(HttpMethod.Get, httpRequest),
            HttpRequest.Method.POST => SetupPostRequest(httpRequest),
            HttpRequest.Method.PUT => SetupPutRequest(httpRequest),
            HttpRequest.Method.DELETE => SetupDeleteRequest(httpRequest),
            _ => throw new NotSupportedException("Not Supported Method: " + httpRequest.method),
        };
        foreach (var (name, value) in httpRequest.header)
            if (value is not null)
                message.Headers.TryAddWithoutValidation(name, value);

        var api = httpRequest.apiCode.ToString(CultureInfo.InvariantCulture);
        var seconds = setting.dictSpecialApiRequestTimeOutInSecond.GetValueOrDefault(api, setting.defaultApiRequestTimeOutInSecond);
        return Task.Run(() => Exchange<T>(message, TimeSpan.FromSeconds(seconds), Tool.GenerateUniqueId(), api));
    }

    /// <summary>Reads what a finished send brought: the first thing that went wrong is the response's error.</summary>
    public static HttpResponse<ServerResponseData<T>> HandleResponseData<T>(TransportReply operation, string requestId, string requestApi)
    {
        var response = new HttpResponse<ServerResponseData<T>>
        {
            requestId = requestId,
            requestApi = requestApi,
            responseResult = operation.Result,
            responseCode = operation.Status,
        };
        Log.Info("RESPONSE", $"{requestId} {operation.Body.Length} bytes");
        if (operation.Error == HttpTransport.UnknownError)
            response.error = "SERVER_UNKNOWN_ERROR";
        else if (operation.Result == ResponseResult.ConnectionError)
            response.error = "NETWORK_ERROR";
        else if (operation.Status >= 400)
            response.error = operation.Status.ToString(CultureInfo.InvariantCulture);
        else
            ReadEnvelope(response, operation.Body);
        return response;
    }

    /// <summary>The address of the backup host after the given one, or nothing when there is none left.</summary>
    public static string GetBackupProxyUrl(HttpRequest request, string originalUrl, TechnicalSetting technicalSetting)
    {
        var hosts = technicalSetting.proxyHostSetting.GetListProxyHost();
        if (hosts.Count == 0)
        {
            Log.Warning(ErrorTag, "GetBackupProxyUrl: No Backup Host for API");
            return "";
        }

        var next = hosts.IndexOf(originalUrl) + 1;
        if (next == hosts.Count)
            return "";
        request.isUseBackupUrl = true;
        HttpRequest.proxyIndex = next;
        return "https://" + hosts[next];
    }

    public static void TrackBackupHostSuccess(string backupUrl) => Track(TrackingEventName.CHANGE_PROXY_SUCCESS, backupUrl);

    public static void TrackBackupHostFailed(string backupUrl) => Track(TrackingEventName.CHANGE_PROXY_FAILED, backupUrl);

    // what the request wants done, in words that are the same when the player asks again; nothing for what only reads, and for files
    private static string WorkOf(HttpRequest request) => request.method == HttpRequest.Method.GET || request.form.Count + request.multipartForm.Count > 0
        ? ""
        : $"{request.method} {request.urlParam}{request.param}/{request.query} {Utilities.SerializeObject(request.body)}";

    private static void Settle(HttpRequest request)
    {
        unanswered.TryRemove(WorkOf(request), out _);
        if (request.isKept)
            OpenCalls.Remove(request.header[CallId]!);
    }

    // whoever asks again for what had no answer doesn't pay twice
    private static string TakeId(string work) =>
        unanswered.TryRemove(work, out var before) && Environment.TickCount64 - before.At < MillisecondsToRepeat ? before.Id : Tool.GenerateUniqueId();

    // one pass: the same address again and again, with growing waits, as long as the failure may be a passing one
    private static async Task<HttpResponse<ServerResponseData<T>>> TryAgain<T>(HttpRequest request, TechnicalSetting setting)
    {
        for (var failures = 1;; failures++)
        {
            var response = await RequestInternal<T>(request, setting);
            if (!response.HasError || !IsWorthRetrying(response) || failures >= setting.maxRetryWhenApiFailed)
                return response;
            var wait = Utilities.CalculateDelayTimeBeforeRetry(setting.firstRetryIntervalInMilliseconds, setting.backoffCoefficient, failures);
            await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(wait));
        }
    }

    private static bool IsWorthRetrying<T>(HttpResponse<T> response) => response.responseResult == ResponseResult.ConnectionError || response.responseCode == 502;

    /// <summary>Points the request at the next backup host if the failure asks for it; false when there is none left.</summary>
    private static bool MoveOn<T>(HttpRequest request, HttpResponse<T> response, TechnicalSetting setting)
    {
        if (response.responseResult != ResponseResult.ConnectionError && !(request.isUseBackupUrl && setting.proxyHostSetting.isAllowSwitchWhen502))
            return true;
        if (request.isUseBackupUrl)
            TrackBackupHostFailed(request.urlHost);
        var backup = GetBackupProxyUrl(request, HostInUse(request), setting);
        if (backup == "")
            return false;
        request.ReplaceUrl(backup, request.urlParam);
        NameTarget(request);
        return true;
    }

    // the list holds bare names, the gateway's address isn't among them
    private static string HostInUse(HttpRequest request) => request.isUseBackupUrl || HttpRequest.IsSwitchToProxy ? new Uri(request.url).Authority : request.urlHost;

    private static void StayOnBackupHost(HttpRequest request)
    {
        TrackBackupHostSuccess(request.urlHost);
        HttpRequest.IsSwitchToProxy = true;
        HttpRequest.OnSwitchToProxy?.Invoke(HttpRequest.proxyIndex);
    }

    /// <summary>Tells a backup host for whom the request is.</summary>
    private static void NameTarget(HttpRequest request) => request.header.TryAdd(Constant.SERVER_TARGET_HEADER, Utilities.GetHostFromUrl(request.urlHost));

    private static async Task<HttpResponse<ServerResponseData<T>>> Exchange<T>(HttpRequestMessage message, TimeSpan timeout, string requestId, string requestApi)
    {
        using (message)
        {
            Log.Info(RequestTag, $"{requestId} {message.Method} {message.RequestUri}");
            var reply = await HttpTransport.Call(message, timeout).ConfigureAwait(false);
            var response = HandleResponseData<T>(reply, requestId, requestApi);
            Log.Info("HttpResponse", $"{requestId} {message.Method} {message.RequestUri} {response.responseCode} {response.error}");
            return response;
        }
    }

    private static void ReadEnvelope<T>(HttpResponse<ServerResponseData<T>> response, byte[] body)
    {
        try
        {
            response.result = Utilities.DeserializeObject<ServerResponseData<T>>(Encoding.UTF8.GetString(body)) ?? throw new FormatException("no envelope");
            if (response.result.status == HttpSpecialCode.SUCCESS)
                return;
            response.error = string.IsNullOrEmpty(response.result.message)
                ? response.result.status.ToString(CultureInfo.InvariantCulture)
                : response.result.message;
        }
        catch (Exception failure)
        {
            Log.Error(ErrorTag, "Parse data failed: " + failure.Message + "\n" + failure.StackTrace);
            response.error = "PARSING_ERROR";
        }
    }

    private static void Track(string name, string backupUrl) =>
        TrackingService.LogEvent(name, [new("d_service", SERVICE_NAME), new("d_backup_proxy", backupUrl)]);
}
