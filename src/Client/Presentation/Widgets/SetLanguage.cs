namespace Duskhollow;

/// <summary>A button that makes the game speak another language.</summary>
public sealed class SetLanguage : Component
{
    private const string key = "Language";

    /// <summary>The language, as the text table names it.</summary>
    [FromTemplate(Optional = true)] public string language = "";

    /// <summary>Speaks the language of the last time, or that of the machine.</summary>
    public static void Restore()
    {
        if (Content.Current.Texts.Offered(DataManager.GetString(key, Platform.Current.Device.Language)) is { } known)
            Use(known);
    }

    public void OnClick() => ApplyLanguage();

    /// <summary>Changes the language, if the game has it, and tells everybody.</summary>
    public void ApplyLanguage() => Speak(this, language);

    /// <inheritdoc cref="ApplyLanguage"/>
    public static void Speak(Component asker, string language)
    {
        if (Content.Current.Texts.Offered(language) is not { } known)
            return;
        Use(known);
        DataManager.SetString(key, known);
        asker.PostEvent(new OnChangeLanguageSignal(language));
    }

    private static void Use(string known)
    {
        if (known != Content.Current.Texts.Language)
            Content.Current.Texts.Use(known);
        Writing.Follow(known);
    }

    protected override void OnCreate()
    {
        if (Object.Get<Button>() is { } button)
            button.Clicked += OnClick;
    }
}
