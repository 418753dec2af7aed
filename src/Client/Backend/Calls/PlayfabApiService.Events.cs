/*
 * Gathers the requests for timed events: the general event list, big events, small events, the
 * season's calendar and the newcomer event. Most methods give an endpoint and their values to Call
 * in parameter order; two use Send with an empty body and the event id as a named argument. Tasks
 * are returned unawaited, and amounts, rounds and indexes aren't checked here, so callers see to
 * valid values and to the response.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<List<EventMenuData>>>> GetListEvents() =>
        Call(Endpoints.GetListEvents);

    /// <summary>
    /// The event id travels through Send's id argument and not in the body, which is a new empty
    /// collection on each call.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<EventMenuData>>> GetEventDetails(string eventId) =>
        Send(Endpoints.GetEventDetails, [], id: eventId);

    /// <summary>
    /// Built like GetEventDetails, with an empty body and the event named by id alone.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> ClaimEventCheckinReward(string eventId) =>
        Send(Endpoints.ClaimEventCheckinReward, [], id: eventId);

    public Task<HttpResponse<ServerResponseData<BigEventData>>> GetEventBig(string eventId) =>
        Call(Endpoints.GetEventBig, eventId);

    public Task<HttpResponse<ServerResponseData<BigEventShopResponseData>>> GetEventBigShop(string eventId) =>
        Call(Endpoints.GetEventBigShop, eventId);

    public Task<HttpResponse<ServerResponseData<BigEventConfigData>>> GetEventBigConfig() =>
        Call(Endpoints.GetEventBigConfig);

    /// <summary>
    /// The gender is passed as the text that ToString gives, so renaming a value of GenderSkin
    /// could change what the backend receives.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<BigEventRollResult>>> RollEventBig(string eventId, GenderSkin gender) =>
        Call(Endpoints.RollEventBig, eventId, gender.ToString());

    public Task<HttpResponse<ServerResponseData<ExchangeBigEventCurrencyResponse>>> ExchangeBigEventCurrency(string eventId, int amount) =>
        Call(Endpoints.ExchangeBigEventCurrency, eventId, amount);

    /// <summary>
    /// Takes the gender as text, as RollEventBig does, while round stays a number and goes last.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<BigEventClaimProgressResponseData>>> ClaimBigEventProgress(string eventId, GenderSkin gender, int round) =>
        Call(Endpoints.ClaimBigEventProgress, eventId, gender.ToString(), round);

    /// <summary>
    /// Gives a list of the same config type of which GetEventBigConfig returns a single one.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<List<BigEventConfigData>>>> GetEventSmallConfig() =>
        Call(Endpoints.GetEventSmallConfig);

    /// <summary>
    /// Needs no event id, though the small-event actions below do, so their callers must have the
    /// id at hand.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<SmallEventData>>> GetEventSmall() =>
        Call(Endpoints.GetEventSmall);

    public Task<HttpResponse<ServerResponseData<List<EventProgressRewardData>>>> ClaimEventSmallCheckin(string eventId, string checkinId) =>
        Call(Endpoints.ClaimEventSmallCheckin, eventId, checkinId);

    public Task<HttpResponse<ServerResponseData<SmallSpinRewardResponse>>> SpinEventSmall(string eventId, int quantity) =>
        Call(Endpoints.SpinEventSmall, eventId, quantity);

    /// <summary>
    /// Event, then exchange, then quantity; the first two are both strings and easily swapped
    /// unnoticed.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<SmallEventExchangeRewardResponse>>> ExchangeEventSmall(string eventId, string exchangeId, int quantity) =>
        Call(Endpoints.ExchangeEventSmall, eventId, exchangeId, quantity);

    public Task<HttpResponse<ServerResponseData<PurchaseEventSmallTicketResponse>>> PurchaseEventSmallTicket(string eventId, int amount) =>
        Call(Endpoints.PurchaseEventSmallTicket, eventId, amount);

    public Task<HttpResponse<ServerResponseData<SmallEventShopData>>> GetEventSmallShop(string eventId) =>
        Call(Endpoints.GetEventSmallShop, eventId);

    /// <summary>Takes the day's gift out of the season's calendar.</summary>
    public Task<HttpResponse<ServerResponseData<SeasonAttendanceResponse>>> ClaimSeasonAttendance(string season) =>
        Call(Endpoints.ClaimSeasonAttendance, season);

    public Task<HttpResponse<ServerResponseData<Dictionary<string, NewComerPlayerEventData>>>> GetNewComerEventData() =>
        Call(Endpoints.GetNewComerEventData);

    public Task<HttpResponse<ServerResponseData<NewComerPlayerEventSetting>>> GetNewComerEventSetting(string eventId) =>
        Call(Endpoints.GetNewComerEventSetting, eventId);

    /// <summary>
    /// questIndex is passed on without a shift, so it must already count the way the backend does.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> ClaimNewComerReward(string eventId, int questIndex) =>
        Call(Endpoints.ClaimNewComerReward, eventId, questIndex);
}
