using System.Globalization;

namespace Duskhollow;

/// <summary>Where the player meets others: each server has its language.</summary>
public sealed class ChooseServerMatching : BasePopup
{
    private const string TAG = "ChooseServerMatchingTag";

    [FromTemplate] private Button btnVI = null!;
    [FromTemplate] private Button btnEN = null!;
    [FromTemplate] private Button btnTH = null!;
    [FromTemplate] private Button btnPT = null!;

    private Action<string, string, int>? callbackSuccess;

    /// <param name="callbackSuccess">Gets name, code and players of the new server.</param>
    /// <param name="callbackFailed">Called whenever the popup closes.</param>
    public void InitData(Action<string, string, int>? callbackSuccess, Action? callbackFailed)
    {
        this.callbackSuccess = callbackSuccess;
        CallbackClosePopup = callbackFailed;
        SetQuantityOnline(btnVI, "VI");
        SetQuantityOnline(btnEN, "EN");
        SetQuantityOnline(btnTH, "TH");
        SetQuantityOnline(btnPT, "PT");
    }

    /// <summary>Writes to the makers about a language that is missing.</summary>
    public void BtnSendMail_OnClicked()
    {
        var support = Admin.clientSettingSystemData.setting.customerSupportSetting;
        OutsideLink.Mail(support.email ?? "", support.templateSubject ?? "");
    }

    private void SetQuantityOnline(Button button, string code)
    {
        // whoever plays on a server sees it, even if this edition doesn't offer it
        var isOwn = code == DataAdmin.ServerCode;
        button.SetState("own", isOwn);
        if (!isOwn && Admin.clientSettingSystemData.setting.dictDisplayFlag.TryGetValue(Platform.Current.Deployment.PackageId, out var shown) && !shown.GetValueOrDefault(code))
        {
            button.Object.SetActive(false);
            return;
        }

        if (!_gameInstaller.GetManager<PlayerCountSystem>().CountData.nbOnlineByLanguage.TryGetValue(code, out var online))
            Log.Error(TAG, "SetQuantityOnline Fail with Country: " + code);

        var name = button.Object.Children[0].Get<Text>()!.Value;
        button.Object.Children[1].Find<Text>()!.Value = online.ToString("N0", CultureInfo.CurrentCulture);
        button.Clicked += () => BtnCountry_OnClicked(name, code, online);
    }

    private async void BtnCountry_OnClicked(string countryName, string countryCode, int onlineQty)
    {
        if (countryCode == DataAdmin.ServerCode)
        {
            Hide();
            return;
        }

        if (!await Change(countryName, countryCode, static (api, code) => api.UpdateUserCountryCode(code)))
            return;
        callbackSuccess?.Invoke(countryName, countryCode, onlineQty);
        Hide();
    }

    /// <summary>Moves the player to another server, here and at the service. False when that didn't work; then nothing has changed here.</summary>
    internal static async Task<bool> Change(string countryName, string countryCode, Func<PlayfabApiService, string, Task<HttpResponse<ServerResponseData<object>>>> ask)
    {
        if (!await Waiting.For(Tell()))
            return false;
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, countryCode);
        DataManager.SetString(SaveTag.SERVER_NAME_MATCHING, countryName);
        GameInstaller.Instance.GetManager<PlayerCountSystem>().OnServerChanged();
        return true;

        async Task<bool> Tell()
        {
            if ((await ask(Playfab.ApiService, countryCode)).HasError
                || !await Playfab.PlayerService.UpdateUserPublishData(new() { ["CodeCountry"] = countryCode }, UserDataPermission.Public))
                return false;
            if (Admin.playerAccessToken is { } token)
                await token.RefreshToken();
            return true;
        }
    }
}
