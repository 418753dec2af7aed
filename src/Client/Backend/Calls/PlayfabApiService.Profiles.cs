/*
 * Reads and changes what describes a player: names, gender, pictures, stored data, and the gifts
 * sent and collected. Most methods pass values to Call in the endpoint's order, while those with a
 * ready body use Send. UploadCustomAvatar prepares its own request, since a picture travels as a
 * form. A custom picture takes several calls, as uploading, handing in for approval and changing
 * the avatar are separate operations. Optional values go through Given or become LeftOut, and
 * enums are turned into the text or number that the endpoint takes.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<EquipResponse>>> SendGift(Dictionary<string, object?> body) =>
        Send(Endpoints.SendGift, body);

    /// <summary>Sends a picture to the host that takes pictures, which is not the gateway.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> UploadCustomAvatar(byte[] imageRawData, string imageFileName, string imageMimeType, string checksum) =>
        Send(Endpoints.UploadCustomAvatar, Prepare(Endpoints.UploadCustomAvatar, Token)
            .AddMultipartFileForm("file", imageRawData, imageFileName, imageMimeType)
            .AddMultipartDataForm("checksum", checksum));

    /// <summary>Hands an uploaded picture in for approval.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> ApplyAvatarForValidate(string imageServerPath) =>
        Call(Endpoints.ApplyAvatarForValidate, imageServerPath);

    /// <summary>Takes one of the game's pictures by its id, or an uploaded one by its path.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> ChangeAvatar(string? avatarId, string? path) =>
        Call(Endpoints.ChangeAvatar, Given(avatarId), Given(path));

    /// <summary>
    /// The caller's body decides which parts of the player's record are asked for, so fields
    /// missing from the result may just not have been requested.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<GetPlayerCombinedInfoResult>>> GetPlayerCombinedInfo(Dictionary<string, object?> body) =>
        Send(Endpoints.GetPlayerCombinedInfo, body);

    /// <summary>What only the service writes about a player.</summary>
    public Task<HttpResponse<ServerResponseData<GetUserDataResult>>> GetuserReadOnlyData(List<string> lsKey, string playerId) =>
        Call(Endpoints.GetuserReadOnlyData, lsKey, playerId);

    public Task<HttpResponse<ServerResponseData<UpdatePlayerInfoAfterCreatedResult>>> UpdateDisplayNameAfterCreated(string displayName) =>
        Call(Endpoints.UpdateDisplayNameAfterCreated, displayName);

    /// <summary>
    /// The gender goes out exactly as its member is spelt. UpdateNewPlayerInfo changes the first
    /// letter, so the two forms aren't interchangeable.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> UpdateGenderAfterCreated(GenderPlayer gender) =>
        Call(Endpoints.UpdateGenderAfterCreated, gender.ToString());

    /// <summary>
    /// The name may be null, so it goes through Given; ChangeUsername does the same for the other
    /// name.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ChangeNickname(string? newNickname) =>
        Call(Endpoints.ChangeNickname, Given(newNickname));

    public Task<HttpResponse<ServerResponseData<object>>> ChangeUsername(string? newUsername) =>
        Call(Endpoints.ChangeUsername, Given(newUsername));

    /// <summary>
    /// The cast sends the permission as a number, unlike the genders, which go as text. Its member
    /// values matter here, not their names.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> UpdateUserPublisherData(Dictionary<string, string> dictData, UserDataPermission permission) =>
        Call(Endpoints.UpdateUserPublisherData, dictData, (int)permission);

    /// <summary>What the game itself has written down for a player.</summary>
    public Task<HttpResponse<ServerResponseData<GetUserDataResult>>> GetUserPublisherData(List<string> lsKey, string playerId) =>
        Call(Endpoints.GetUserPublisherData, lsKey, playerId);

    /// <summary>
    /// The gender's first letter is made a capital, so a member spelt "male" goes out as "Male".
    /// The two skin lists have the same type, so only their order, female before male, tells them
    /// apart.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<UpdatePlayerInfoAfterCreatedResult>>> UpdateNewPlayerInfo(string displayName, GenderSkin gender, List<string> lsFemaleSkin, List<string> lsMaleSkin) =>
        Call(Endpoints.UpdateNewPlayerInfo, displayName, Utilities.FirstLetterToUpperCase(gender.ToString()), lsFemaleSkin, lsMaleSkin);

    /// <summary>
    /// An event without details passes LeftOut instead of null; an empty dictionary is still passed
    /// on as it is.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> WritePlayerEvent(string eventName, Dictionary<string, object?>? eventBody) =>
        Call(Endpoints.WritePlayerEvent, eventName, eventBody ?? LeftOut);

    public Task<HttpResponse<ServerResponseData<object>>> GetReadOnlyData(List<string> lsKey, string scope) =>
        Call(Endpoints.GetReadOnlyData, lsKey, scope);

    public Task<HttpResponse<ServerResponseData<PlayerAttractiveGiftCollection>>> GetPlayerAttractiveGiftCollection(string playerId) =>
        Call(Endpoints.GetPlayerAttractiveGiftCollection, playerId);

    /// <summary>Gives something to a player or a couple. The states of giver and receiver count only within a match.</summary>
    public Task<HttpResponse<ServerResponseData<SendAttractiveGiftResponse>>> SendAttractiveGift(
        string playerId,
        string giftId,
        int quantity,
        bool isAnonymous,
        string? matchId,
        string targetType,
        bool isPlayerAliveInMatch,
        bool isTargetAliveInMatch)
    {
        // Null and "" both mean that there is no match. It is worked out once so that both states
        // below are sent or left out together.
        var inMatch = !string.IsNullOrEmpty(matchId);
        // The order differs from the parameter list: targetType comes before matchId, and as both
        // are strings a mix-up would compile. With match "m1" and the states true and false, the
        // last three values are "m1", true and false. Without a match both states are LeftOut,
        // even if the caller passed true.
        return Call(Endpoints.SendAttractiveGift, playerId, giftId, quantity, isAnonymous, targetType,
            Given(matchId), inMatch ? isPlayerAliveInMatch : LeftOut, inMatch ? isTargetAliveInMatch : LeftOut);
    }
}
