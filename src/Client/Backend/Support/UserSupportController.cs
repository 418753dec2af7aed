using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Duskhollow;

/// <summary>The support button, and the last lines of the log for a report.</summary>
public sealed class UserSupportController : Component
{
    /// <summary>What reports are called.</summary>
    public const string LogFile = "savelog.txt";

    private const string TAG = nameof(UserSupportController);
    private const int _maxLogCount = 10000;

    // the newest one last, so that a line costs the same however many there are
    private readonly List<Logs> captured = [];
    private string _playerEmail = "";
    private Button? _btnSendSupport;

    /// <summary>The captured lines, the newest one first.</summary>
    public LogInfo LogInfo
    {
        get
        {
            lock (captured)
                return new() { lsLog = [.. captured.AsEnumerable().Reverse()] };
        }
    }

    /// <summary>The address with which the player tries to log in.</summary>
    public void SetPlayerEmail(string email) => _playerEmail = email;

    /// <summary>Takes the button by which players ask for help.</summary>
    public void Use(Button button)
    {
        _btnSendSupport = button;
        button.Clicked += SendSupport;
    }

    /// <summary>Hides the button.</summary>
    public void Hide()
    {
        if (_btnSendSupport.Exists())
            _btnSendSupport.Object.SetActive(false);
    }

    /// <summary>Asks whether the player wants to write to the makers, and opens the way with a prepared report.</summary>
    public void SendSupport() => Popups.ShowPopupGenericConfirm(
        Utilities.GetLocalize("SEND_SUPPORT_DESC"),
        () => OutsideLink.Open(Platform.Current.Deployment.SupportLink.Replace("{0}", Uri.EscapeDataString(GetMessageFormat(Utilities.GetLocalize("USER_SUPPORT_DESC"))))),
        "NOTICE");

    /// <summary>What the makers have to know, with the player's own words at the end.</summary>
    public string GetMessageFormat(string message)
    {
        const string line = "---------------------\n";
        var installer = GameInstaller.Instance;
        var screen = Screens.screen;
        var machine = Platform.Current.Device;
        var text = new StringBuilder(line).Append("Player Id: ").Append(Admin.playerData.playerId);
        if (screen == ScreenGame.LoggingEmail)
            text.Append("\nPlayer Email: ").Append(_playerEmail);
        text.Append("\nApplication Build Version: ").Append(DeviceInfo.Version)
            .Append("\nDevice System Language: ").Append(CultureInfo.GetCultureInfo(machine.Language).EnglishName)
            .Append("\nPlatform: ").Append(SystemInfoUtils.GetOSName())
            .Append("\nDevice Model: ").Append(machine.Model)
            .Append("\nDevice OS: ").Append(installer.GetManager<NativePluginService>().GetOSVersion())
            .Append("\nMemory size: ").Append(machine.MemoryInMegabytes)
            .Append("\nDevice Id: ").Append(Fingerprint(machine.Id));
        return text.Append($"\n{line}Screen: {screen}\n{line}\n\n{message} \n").ToString();
    }

    /// <summary>Puts the log and the report into a file that the player can send. False when there is no log.</summary>
    public bool SendLogToVlmMail(string message)
    {
        try
        {
            DataSaver.SaveData(LogInfo, LogFile);
            if (DataSaver.LoadData<LogInfo>(LogFile) is not { lsLog.Count: > 0 })
            {
                Log.Warning(TAG, "SendLogToVlmMail: save log file corrupted");
                return false;
            }

            var path = DataSaver.PathOf(LogFile);
            SafeFile.Write(path, [.. Encoding.UTF8.GetBytes(GetMessageFormat(message) + "\n"), .. File.ReadAllBytes(path)]);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"SendLogToVlmMail: failed with ex={error.Message}");
            return false;
        }
    }

    protected override void OnActivated() => EngineLog.Received += Capture;

    protected override void OnDeactivated()
    {
        EngineLog.Received -= Capture;
        _playerEmail = "";
    }

    // the id itself would let whoever reads the report log in as this guest
    private static string Fingerprint(string deviceId) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(deviceId)))[..12];

    private void Capture(LogKind kind, string text, string stack)
    {
        // answers of the service are read on other threads, and what goes wrong there is worth most
        lock (captured)
        {
            captured.Add(new(text, stack, kind, DateTime.Now.ToString("yyyy-MM-ddTHH:mm:sszzz", CultureInfo.InvariantCulture)));
            if (captured.Count > _maxLogCount)
                captured.Clear();
        }
    }
}
