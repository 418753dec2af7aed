/*
 * Fetches what concerns the game as a whole, not one player: settings by key, news, maintenance
 * notices, themes and announcements, each by a single Call whose response is returned as it comes.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<Dictionary<string, string>>>> GetTitleData(List<string> lsKey) =>
        Call(Endpoints.GetTitleData, lsKey);

    public Task<HttpResponse<ServerResponseData<TitleNewsData>>> GetTitleNews() =>
        Call(Endpoints.GetTitleNews);

    public Task<HttpResponse<ServerResponseData<List<MaintainNews>>>> GetMaintainNews() =>
        Call(Endpoints.GetMaintainNews);

    public Task<HttpResponse<ServerResponseData<List<ThemeConfig>>>> GetThemeData() =>
        Call(Endpoints.GetThemeData);

    public Task<HttpResponse<ServerResponseData<List<AnnouncementData>>>> GetAnounments() =>
        Call(Endpoints.GetAnounments);
}
