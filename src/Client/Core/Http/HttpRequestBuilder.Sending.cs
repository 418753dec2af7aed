using System.Collections.Concurrent;
using System.Globalization;
using System.Text;

namespace Duskhollow;

public static partial class HttpRequestBuilder
{
    /// <summary>By this header the service knows a call that it has carried out already, when only its answer was lost.</summary>
    private const string CallId = "x-vlm-call-id";

    /// <summary>So long after it has failed a call that had no answer keeps its id. The service remembers its answers for a day: the computer may have slept meanwhile.</summary>
    private const int MillisecondsToRepeat = 600_000;

    private const string RequestTag = "HttpRequest";
    private const string ErrorTag = "HttpRequestTag";

    // what may have been carried out though no answer came, by what was asked for
    private static readonly ConcurrentDictionary<string, (string Id, long Since, string Matter)> unanswered = new();

    /// <summary>Sends a request until it has an answer or all tries are used up. Calls without shared error handling then try the backup hosts as well.</summary>
    public static async Task<HttpResponse<ServerResponseData<T>>> RequestWithRetry<T>(HttpRequest httpRequest, OnRequestError<T> errorCallback, TechnicalSetting setting)
    {
        var work = WorkOf(httpRequest);
        var call = TakeId(work, MatterOf(httpRequest));
        httpRequest.header[CallId] = call.Id;
        for (var pass = 1;; pass++)
        {
            var response = await TryAgain<T>(httpRequest, setting);
            if (work != "" && IsUnanswered(response))
                unanswered[work] = call with { Since = Environment.TickCount64 };
            else
                unanswered.TryRemove(work, out _);
            if (!response.HasError || IsUnanswered(response))
                ForgetOthers(work, call.Matter);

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
            if (!IsUnanswered(response) || !MoveOn(httpRequest, response, setting) || pass >= setting.proxyHostSetting.GetListProxyHost().Count)
                return response;
        }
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
        else if (operation.Status >= 400)
            response.error = operation.Status.ToString(CultureInfo.InvariantCulture);
        else if (operation.Result == ResponseResult.ConnectionError)
            response.error = "NETWORK_ERROR";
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

    // what the request wants done, in words that are the same when the player asks again; nothing for what only looks or soon ends, and for files
    private static string WorkOf(HttpRequest request) => request.isFleeting || request.form.Count + request.multipartForm.Count > 0
        ? ""
        : $"{request.method} {request.urlParam}{request.param}/{request.query} {Utilities.SerializeObject(request.body)}";

    // what a setting is about, such as the player's clan; nothing for all other calls
    private static string MatterOf(HttpRequest request) => request.isSetting ? string.Join('/', request.urlParam.Split('/').Take(4)) : "";

    // whoever asks again for what had no answer doesn't pay twice
    private static (string Id, long Since, string Matter) TakeId(string work, string matter) =>
        unanswered.TryRemove(work, out var before) && Environment.TickCount64 - before.Since < MillisecondsToRepeat ? before : (Tool.GenerateUniqueId(), Environment.TickCount64, matter);

    // what was set before isn't so any more: the old answer to it would be a lie
    private static void ForgetOthers(string work, string matter)
    {
        foreach (var (other, call) in unanswered)
            if (matter != "" && other != work && call.Matter == matter)
                unanswered.TryRemove(other, out _);
    }

    // one pass: the same address again and again, with growing waits, as long as the failure may be a passing one
    private static async Task<HttpResponse<ServerResponseData<T>>> TryAgain<T>(HttpRequest request, TechnicalSetting setting)
    {
        for (var failures = 1;; failures++)
        {
            var response = await RequestInternal<T>(request, setting);
            if (!response.HasError || !IsUnanswered(response) || failures >= setting.maxRetryWhenApiFailed)
                return response;
            var wait = Utilities.CalculateDelayTimeBeforeRetry(setting.firstRetryIntervalInMilliseconds, setting.backoffCoefficient, failures);
            await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(wait));
        }
    }

    private static bool IsUnanswered<T>(HttpResponse<T> response) => response.responseResult == ResponseResult.ConnectionError;

    /// <summary>Points the request at the next backup host if the failure asks for it; false when there is none left.</summary>
    private static bool MoveOn<T>(HttpRequest request, HttpResponse<T> response, TechnicalSetting setting)
    {
        if (response.responseCode == HttpTransport.NobodyBehind && !(request.isUseBackupUrl && setting.proxyHostSetting.isAllowSwitchWhen502))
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
