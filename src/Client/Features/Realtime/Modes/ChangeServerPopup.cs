/*
 * Keeps one chosen server, as a country code and a name, and sends it to the service when the
 * player confirms. The first frame chooses the player's present server and starts the countdown,
 * after which the confirm button grows to full size. Player and login data change only once the
 * service has accepted.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets the player confirm one of two servers. Nobody can do that before a countdown is over.</summary>
public sealed class ChangeServerPopup : BasePopup
{
    private const float TurnSeconds = 0.2f;

    [FromTemplate] private Button btnVN = null!;
    [FromTemplate] private Button btnTH = null!;
    [FromTemplate] private Text txtVN = null!;
    [FromTemplate] private Text txtTH = null!;
    [FromTemplate] private SceneObject goChosenVN = null!;
    [FromTemplate] private SceneObject goChosenTH = null!;
    [FromTemplate] private Button btnConfirm = null!;
    [FromTemplate] private Box boxCountdown = null!;
    [FromTemplate] private Text txtCountdown = null!;

    private string _countryCode = "";
    private string _countryName = "";

    [DeveloperDoor("Server: Vietnam or Thailand")]
    public static void Open() => Popups.ShowPopup<ChangeServerPopup>(UtilityUI.canvasOverlayTf!);

    protected override void OnCreate()
    {
        base.OnCreate();
        // These codes are the ones that Choose compares to show its marks and that the service
        // receives, so they must change together.
        btnVN.Clicked += () => Choose("VI", txtVN.Value);
        btnTH.Clicked += () => Choose("TH", txtTH.Value);
        btnConfirm.Clicked += () => ChangeServer(_countryName, _countryCode);
    }

    /// <summary>
    /// The handlers are attached in OnCreate, so this click goes through Choose like a player's
    /// own. Any code other than TH selects the first server.
    /// </summary>
    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        (Admin.playerData.CountryCode == "TH" ? btnTH : btnVN).Click();
        Start(CountDown);
    }

    private void Choose(string code, string name)
    {
        (_countryCode, _countryName) = (code, name);
        goChosenVN.SetActive(code == "VI");
        goChosenTH.SetActive(code == "TH");
    }

    private async Task CountDown(Routine routine)
    {
        // Zero is shown as well: a setting of 3 gives 3, 2, 1, 0 and lasts four seconds. A
        // negative setting skips the wait.
        for (var left = Admin.clientSettingSystemData.setting.technicalSetting.gameplay.countDownBeforeForceBackToMenu; left >= 0; left--)
        {
            txtCountdown.Value = left.ToString(CultureInfo.InvariantCulture);
            await routine.Seconds(1);
        }

        boxCountdown.ScaleTo(0, TurnSeconds);
        btnConfirm.ScaleTo(1, TurnSeconds);
    }

    private async void ChangeServer(string countryName, string countryCode)
    {
        // A refusal ends here, with the popup open and the local data untouched, so the player can
        // try again.
        if (!await ChooseServerMatching.Change(countryName, countryCode, static (api, code) => api.UpdateUserCountryCodeForThaiApp(code)))
            return;
        Admin.playerData.CountryCode = countryCode;
        Admin.loginSystemData.loginData.isHasConfirmServerOnAppThai = true;
        Hide();
    }
}
