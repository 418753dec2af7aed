/*
 * Serves the battle pass, daily log-in and quests, and the prize wheels with their progress
 * rewards. Each method makes one Call and returns its response untouched, so a new balance or
 * state has to be taken from the answer by the caller. The values go in the endpoint's order,
 * which isn't always the order of the parameters: ClaimRewardBattlePass sends the season last, and
 * ResetRoiSpinner sends the currency before the wheel.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<BattlePassResponse>>> GetBattlePass(int season) =>
        Call(Endpoints.GetBattlePass, season);

    public Task<HttpResponse<ServerResponseData<List<SeasonData>>>> GetSeasonBattlePass() =>
        Call(Endpoints.GetSeasonBattlePass);

    public Task<HttpResponse<ServerResponseData<BattlePassResponse>>> ActiveSeasonBattlePass(int season) =>
        Call(Endpoints.ActiveSeasonBattlePass, season);

    /// <summary>
    /// Names a pack besides the season, whereas ActiveSeasonBattlePass needs the season alone.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<BattlePassResponse>>> ActivePremiumBattlePass(int season, string packId) =>
        Call(Endpoints.ActivePremiumBattlePass, season, packId);

    /// <summary>
    /// Only the season is sent, so the caller can't choose here how many levels are bought or what
    /// they cost.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> LevelUpPurchase(int season) =>
        Call(Endpoints.LevelUpPurchase, season);

    /// <summary>Takes one reward of a level: "free", "premium_1" or "premium_2".</summary>
    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> ClaimRewardBattlePass(int season, int level, string type) =>
        Call(Endpoints.ClaimRewardBattlePass, level, type, season);

    /// <summary>Counts today's log-in and tells the player's day.</summary>
    public Task<HttpResponse<ServerResponseData<DailyLoginResponse>>> GetDailyLogin() =>
        Call(Endpoints.GetDailyLogin);

    /// <summary>
    /// The quest's id is sent even when isBigReward is true; the flag goes with it and doesn't
    /// replace it.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ClaimDailyQuest(string questId, bool isBigReward) =>
        Call(Endpoints.ClaimDailyQuest, questId, isBigReward);

    /// <summary>
    /// Currency and wheel are both strings, in the same order as in ResetRoiSpinner's call. The
    /// answer holds a list, so several spins can come back from one call.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<List<SpinResult>>>> SpinRoiSpinner(int quantity, string currencyId, string spinnerId) =>
        Call(Endpoints.SpinRoiSpinner, quantity, currencyId, spinnerId);

    /// <summary>Changes the skins that a wheel offers.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> ResetRoiSpinner(string spinnerId, string currencyId) =>
        Call(Endpoints.ResetRoiSpinner, currencyId, spinnerId);

    public Task<HttpResponse<ServerResponseData<RoiSpinnerSetting>>> GetRoiSpinnerSetting(string spinnerId) =>
        Call(Endpoints.GetRoiSpinnerSetting, spinnerId);

    public Task<HttpResponse<ServerResponseData<PlayerSpinData>>> GetPlayerSpinData(string spinnerId) =>
        Call(Endpoints.GetPlayerSpinData, spinnerId);

    /// <summary>
    /// The count comes before the wheel's id. ClaimSpinEndgameProgressReward takes only a count,
    /// because its endpoint isn't told of any wheel.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<EventProgressRewardList>>> ClaimRoiSpinProgressReward(int spinCount, string spinId) =>
        Call(Endpoints.ClaimRoiSpinProgressReward, spinCount, spinId);

    public Task<HttpResponse<ServerResponseData<SpinEndgameSetting>>> GetSpinEndgameSetting() =>
        Call(Endpoints.GetSpinEndgameSetting);

    public Task<HttpResponse<ServerResponseData<SpinEndGamePlayerData>>> GetSpinEndgamePlayerData() =>
        Call(Endpoints.GetSpinEndgamePlayerData);

    public Task<HttpResponse<ServerResponseData<GrantedItemsResult>>> ClaimSpinEndgameProgressReward(int spinCount) =>
        Call(Endpoints.ClaimSpinEndgameProgressReward, spinCount);
}
