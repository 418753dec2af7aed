/*
 * Offers a button for each supported language that is switched on, applies the one clicked, and
 * closes. The buttons are made in OnCreate; OnActivated marks the current language anew and takes
 * the Escape key, which OnDeactivated gives back.
 */
namespace Duskhollow;

/// <summary>The languages that the game speaks.</summary>
public sealed class LanguageSettingPopup : Component
{
    private const float FadeSeconds = 0.2f;

    [FromTemplate] private Box _rtContent = null!;
    [FromTemplate] private Pattern<Button> _goLanguageButtonPrefab = null!;
    [FromTemplate] private SetLanguage _setLanguage = null!;
    [FromTemplate] private Button _btnClose = null!;

    private readonly Dictionary<string, Button> _dictLanguageBtn = [];

    /// <summary>The panel was closed, perhaps with another language.</summary>
    public event Action? OnClosed;

    public void OnBtnLanguageClicked(string languageCode)
    {
        _setLanguage.language = languageCode.ToLowerInvariant();
        _setLanguage.ApplyLanguage();
        // Choosing closes the panel, too. The language is applied before OnClosed is raised, so
        // SettingPopup.ShowLanguage asks for its icon after the change.
        BtnClose_OnClicked();
    }

    public void BtnClose_OnClicked()
    {
        Utilities.FadeOutPanel(Object, FadeSeconds);
        OnClosed?.Invoke();
    }

    protected override void OnCreate()
    {
        foreach (var (code, enabled) in Admin.clientSettingSystemData.setting.dictSupportedLanguages)
        {
            if (!enabled)
                continue;
            var button = _dictLanguageBtn[code] = _goLanguageButtonPrefab.Copy(_rtContent);
            button.Object.Find<Image>(inactive: true)!.Sprite = Assets.GetIcon(code);
            button.Object.Find<Text>(inactive: true)!.Value = "LANGUAGE_SERVER_" + code;
            button.Clicked += () => OnBtnLanguageClicked(code);
        }

        _btnClose.Clicked += BtnClose_OnClicked;
    }

    protected override void OnActivated()
    {
        // Case is ignored because OnBtnLanguageClicked lowers the code before applying it, while
        // these keys keep the spelling of the settings: "EN" and "en" are the same language.
        foreach (var (code, button) in _dictLanguageBtn)
            button.SetState("own", code.Equals(Utilities.Language, StringComparison.OrdinalIgnoreCase));
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            BtnClose_OnClicked();
            return true;
        });
    }

    protected override void OnDeactivated() => Game.Current.Keyboard.Forget(this);
}
