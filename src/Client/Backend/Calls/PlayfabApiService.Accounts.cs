namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    /// <summary>Changes the present token for a fresh one.</summary>
    public Task<HttpResponse<ServerResponseData<VlmAuthData>>> RefreshAccessToken() =>
        Call(Endpoints.RefreshAccessToken);

    /// <summary>Tells where messages reach this device. The id goes into the given dictionary.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> RegisterPushNotifcation(string firebaseAppInstanceId, Dictionary<string, object?> body)
    {
        body["app_instance_id"] = firebaseAppInstanceId;
        return Send(Endpoints.RegisterPushNotifcation, body);
    }

    public Task<HttpResponse<ServerResponseData<LoginResult>>> LoginWithCustomId(Dictionary<string, object?> body) =>
        Send(Endpoints.LoginWithCustomId, body);

    public Task<HttpResponse<ServerResponseData<SendMailResponseData>>> SendMailOTP(string email) =>
        Call(Endpoints.SendMailOTP, email);

    /// <summary>Logs in with the code from the e-mail.</summary>
    public Task<HttpResponse<ServerResponseData<LoginResult>>> VerifyCodeOTP(string otp, string email) =>
        Call(Endpoints.VerifyCodeOTP, email, otp);

    /// <summary>Logs a player in again who came by e-mail, with the stored token.</summary>
    public Task<HttpResponse<ServerResponseData<LoginResult>>> RefreshAccessTokenForEmail() =>
        Call(Endpoints.RefreshAccessTokenForEmail, Token);

    /// <summary>Sends a code to an address that shall belong to the account.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> LinkEmail(string email) =>
        Call(Endpoints.LinkEmail, email);

    public Task<HttpResponse<ServerResponseData<object>>> ConfirmLinkEmail(string email, string otp) =>
        Call(Endpoints.ConfirmLinkEmail, email, otp);

    public Task<HttpResponse<ServerResponseData<object>>> Logout() =>
        Call(Endpoints.Logout);

    /// <summary>Asks for the signed-in player's account to be deleted; the id isn't sent.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> DeleteAccount(string playerId) =>
        Call(Endpoints.DeleteAccount);

    /// <summary>Keeps an account that was about to be deleted.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> RestoreAccount(string playerId) =>
        Call(Endpoints.RestoreAccount, playerId);

    public Task<HttpResponse<ServerResponseData<UserAccountInfo>>> GetAccountInfo(string playerId) =>
        Call(Endpoints.GetAccountInfo, playerId);

    public Task<HttpResponse<ServerResponseData<CheckLogInMulDeviceResponse>>> CheckLoginMultipleDevices() =>
        Call(Endpoints.CheckLoginMultipleDevices);

    public Task<HttpResponse<ServerResponseData<object>>> UpdateUserCountryCode(string newCountryCode) =>
        Call(Endpoints.UpdateUserCountryCode, newCountryCode);

    public Task<HttpResponse<ServerResponseData<object>>> UpdateUserCountryCodeForThaiApp(string newCountryCode) =>
        Call(Endpoints.UpdateUserCountryCodeForThaiApp, newCountryCode);
}
