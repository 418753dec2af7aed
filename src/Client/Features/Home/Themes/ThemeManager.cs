namespace Duskhollow;

/// <summary>Knows which theme the game wears today. The screens dress themselves with it.</summary>
public sealed class ThemeManager : Component
{
    private const string TAG = "ThemeManagerTag";

    /// <summary>The theme of today, if there is one.</summary>
    public ThemeSetting? Setting { get; private set; }

    /// <summary>Whether there is a theme to wear.</summary>
    public bool IsNeedUpdateUI() => Setting is not null;

    /// <summary>Chooses the theme whose time it is. Of several, the last one of the schedule counts.</summary>
    public void LoadTheme()
    {
        Setting = null;
        var now = Utilities.GetServerEstimatedDateTime();
        if (GlobalData.Get<List<ThemeConfig>>()?.FindLast(theme => theme.startTime.ToUniversalTime() <= now && now < theme.endTime.ToUniversalTime()) is not { themeId: { } id })
            return;
        try
        {
            var themes = Utilities.DeserializeObject<Dictionary<string, Dictionary<string, string>>>(Assets.LoadTextFileFromResources("themes.json"));
            Setting = new ThemeSetting(id, themes![id]);
        }
        catch (Exception error) when (error is KeyNotFoundException or NullReferenceException)
        {
            Log.Error(TAG, "Load Theme Failed " + error.Message);
        }
    }

    protected override void OnCreate() => this.RegisterListener<LogoutSignal>(OnLogout);

    private void OnLogout(LogoutSignal signal) => Setting = null;
}
