namespace Duskhollow;

/// <summary>The events that have screens of their own.</summary>
public enum EventGame
{
    none = 0,
    Halloween2020 = 1,
    Noel2020 = 2,
    LunaNewYear2021 = 3,
    Summer2021 = 4,
    Halloween2022 = 5,
    Winter2022 = 6,
}

/// <summary>The event of the season and what one pays with in it.</summary>
public sealed class CurrentEventData
{
    public string currencyName1 { get; set; } = "";
    public string currencyName2 { get; set; } = "";
    public string shopType { get; set; } = "";
    public EventGame eventGame { get; set; }
}

/// <summary>Where players find help while the game is closed.</summary>
public sealed class MaintainData
{
    /// <summary>The page of each country's group.</summary>
    public Dictionary<string, string> dictLinkGroupFB { get; set; } = [];

    /// <summary>The page for a country, or the first one that there ever was, or nothing.</summary>
    public string? GetMaintainUrl(string countryCode) =>
        dictLinkGroupFB.GetValueOrDefault(countryCode) ?? dictLinkGroupFB.GetValueOrDefault(SaveTag.LANGUAGE_DEFAULT);
}
