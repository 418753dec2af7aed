namespace Duskhollow;

/// <summary>
/// The one way to the game service: an operation for each call, named as in <see cref="Endpoints"/>. A failure is part of the
/// answer, and the player has been told of it by then; screens add nothing to that.
/// </summary>
public sealed partial class PlayfabApiService : ApiCaller
{
    /// <summary>The same calls for whoever has words of their own for a failure, or needs none: nothing is told here.</summary>
    public PlayfabApiService Quietly
    {
        get
        {
            var quiet = (PlayfabApiService)MemberwiseClone();
            quiet.IsQuiet = true;
            return quiet;
        }
    }

    /// <summary>For developers: a success with what stands in a file, without asking anybody.</summary>
    public HttpResponse<ServerResponseData<T>> GetTaskMockResponse<T>(string responseName)
    {
        var data = Utilities.DeserializeObject<T>(TextAssets.Load("Mock/Response/" + responseName));
        return new HttpResponse<ServerResponseData<T>>
        {
            result = new ServerResponseData<T> { status = HttpSpecialCode.SUCCESS, message = "", data = data },
        };
    }

    protected override void OnFailure<T>(HttpResponse<ServerResponseData<T>> response) => this.OnRequestErrorHandler(response);
}
