/*
 * Picks one of four template-filled sets of match sprites and colours by the running season event.
 * ApplyThemeEvent reads Screens.eventData.eventGame when the component is created and keeps the
 * choice in themeCurrent. A later change of the event has no effect here until ApplyThemeEvent is
 * called again.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>How a match looks in one season.</summary>
public sealed class SeasonThemeInGame
{
    public string sprBackgroundDayNormal { get; set; } = "";
    public string sprBackgroundNightNormal { get; set; } = "";
    public SKColor clMainBgNight { get; set; }
    public SKColor clMainBgDay { get; set; }
    public SKColor clTopGradientBgNight { get; set; }
    public SKColor clBotGradientBgNight { get; set; }
    public SKColor clTopGradientBgDay { get; set; }
    public SKColor clBotGradientBgDay { get; set; }
    public SKColor clTopDeadGradient { get; set; }
    public SKColor clBotDeadGradient { get; set; }
}

/// <summary>Chooses the look of the match by the event of the season.</summary>
public sealed class InGameThemeEvent : Component
{
    [FromTemplate] private SeasonThemeInGame themeNormal = new();
    [FromTemplate] private SeasonThemeInGame themeSummer2021 = new();
    [FromTemplate] private SeasonThemeInGame themeHalloween2022 = new();
    [FromTemplate] private SeasonThemeInGame themeNoel2022 = new();

    /// <summary>
    /// Before ApplyThemeEvent has run this is a blank theme with empty sprite names, not
    /// themeNormal.
    /// </summary>
    public SeasonThemeInGame themeCurrent { get; private set; } = new();

    public void ApplyThemeEvent()
    {
        var running = Screens.eventData.eventGame;
        EngineLog.Info($"Event game: {running}");
        // An event without a case falls back to themeNormal, so a new theme needs both a field and
        // a case here.
        themeCurrent = running switch
        {
            EventGame.Winter2022 => themeNoel2022,
            EventGame.Halloween2022 => themeHalloween2022,
            EventGame.Summer2021 => themeSummer2021,
            _ => themeNormal,
        };
    }

    protected override void OnCreate() => ApplyThemeEvent();
}
