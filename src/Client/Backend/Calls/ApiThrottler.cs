namespace Duskhollow;

/// <summary>Spaces out the calls of the game: they wait in a queue, of which each batch starts a few.</summary>
public sealed class ApiThrottler
{
    private const string TAG = "ApiThrottlerTag";
    private const float ShortestWait = 1 / 60f;

    private readonly Queue<ApiCallData> _apiCallQueue = [];
    private TechnicalSetting _setting;

    public ApiThrottler(DataAdmin dataAdmin) => _setting = dataAdmin.clientSettingSystemData.setting.technicalSetting;

    /// <summary>Takes the setting that came with the log-in. It also counts for calls that wait already.</summary>
    public void UpdateSetting(DataAdmin dataAdmin) => _setting = dataAdmin.clientSettingSystemData.setting.technicalSetting;

    /// <summary>Puts a call into the queue, or starts it at once. The answer, good or bad, goes to <paramref name="onCompleted"/>.</summary>
    public void AddRequest<T>(HttpRequest httpRequest, OnRequestError<T> onRequestError, Action<HttpResponse<ServerResponseData<T>>>? onCompleted, bool isProcessImmediately)
    {
        var call = new ApiCallData(httpRequest, () => Excute(httpRequest, onRequestError, onCompleted).Forget());
        if (isProcessImmediately)
        {
            call.ExcuteCall();
            return;
        }

        Log.Info(TAG, "AddRequest: " + typeof(T).FullName);
        _apiCallQueue.Enqueue(call);
    }

    /// <summary>Starts the next calls, a moment apart, without waiting for their answers.</summary>
    public async Task ExcuteBatch(Routine routine)
    {
        var pause = 0f;
        for (var i = 0; i < _setting.maxApiCallPerBatch && _apiCallQueue.TryDequeue(out var call); i++)
        {
            call.ExcuteCall();
            // no wait is shorter than a frame, so short pauses are added up
            pause += _setting.delayTimeBeforeNextAPICallInSecond;
            if (pause < ShortestWait)
                continue;
            await routine.Seconds(pause);
            pause = 0;
        }
    }

    private async Task Excute<T>(HttpRequest request, OnRequestError<T> onRequestError, Action<HttpResponse<ServerResponseData<T>>>? onCompleted)
    {
        HttpResponse<ServerResponseData<T>> response;
        try
        {
            response = await HttpRequestBuilder.RequestWithRetry(request, onRequestError, _setting);
        }
        catch (Exception error)
        {
            // whoever asked must go on, whatever happened here
            Log.Exception(TAG, error);
            response = new() { error = "SERVER_UNKNOWN_ERROR" };
        }

        Log.Info(TAG, "ExcuteCall: " + typeof(T).FullName);
        onCompleted?.Invoke(response);
    }

    /// <summary>A call that waits for its batch.</summary>
    public sealed record ApiCallData(HttpRequest request, Action ExcuteCall);
}
