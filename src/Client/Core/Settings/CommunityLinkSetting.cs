/*
 * Answers which community and admin links this edition of the game shows, and whether their
 * buttons are on. The public methods pass their table and their own name to one of the two Find
 * methods, which look up the running edition and log that name when it is missing. Links builds
 * the starting tables, which the service can replace.
 */
namespace Duskhollow;

/// <summary>Links to the players' groups and to the makers, by edition and country.</summary>
public sealed class CommunityLinkSetting
{
    private const string tag = "ClientSetting";
    /// <summary>
    /// Both a country key and the last resort of the link search, so each table of links needs an
    /// entry for it.
    /// </summary>
    private const string fallback = "EN";

    /// <summary>
    /// Off for all three editions although the links below are filled in; the address and the
    /// button are set separately.
    /// </summary>
    public Dictionary<string, bool> dictEnableFacebookLinkButton { get; set; } = ProxyHostSetting.Editions(false);
    public Dictionary<string, Dictionary<string, string>> dictGroupFacebook { get; set; } = Links("group", "VI", "TH", "PT", fallback);
    public Dictionary<string, bool> dictEnableChatWithAdminButton { get; set; } = ProxyHostSetting.Editions(true);
    public Dictionary<string, Dictionary<string, string>> dictChatWithAdmin { get; set; } = Links("admin", "VI", "TH", fallback);

    private static string Edition => Platform.Current.Deployment.PackageId;

    public string GetGroupFacebookLink(string countryCode) => Find(dictGroupFacebook, countryCode, nameof(GetGroupFacebookLink));

    public string GetChatWithAdminLink(string countryCode) => Find(dictChatWithAdmin, countryCode, nameof(GetChatWithAdminLink));

    public bool IsEnableFacebookLinkButton() => Find(dictEnableFacebookLinkButton, nameof(IsEnableFacebookLinkButton));

    public bool IsEnableAdminChatButton() => Find(dictEnableChatWithAdminButton, nameof(IsEnableAdminChatButton));

    /// <summary>
    /// Tries the country, then the fallback, then gives an empty text. In the Thai edition "VI" has
    /// no entry, so the fallback answers with the Thai page. A country without an entry isn't
    /// logged, but an unknown edition is.
    /// </summary>
    private static string Find(Dictionary<string, Dictionary<string, string>> links, string countryCode, string asked)
    {
        if (links.TryGetValue(Edition, out var byCountry))
            return byCountry.GetValueOrDefault(countryCode) ?? byCountry.GetValueOrDefault(fallback, "");
        Log.Error(tag, $"{asked}: don't have setting for packageName={Edition} countryCode={countryCode}");
        return "";
    }

    private static bool Find(Dictionary<string, bool> switches, string asked)
    {
        if (switches.TryGetValue(Edition, out var enabled))
            return enabled;
        Log.Error(tag, $"{asked}: don't have setting for packageName={Edition}");
        return false;
    }

    private static Dictionary<string, Dictionary<string, string>> Links(string page, params string[] countries)
    {
        // PT keeps its own key but points to the English page.
        var all = countries.ToDictionary(country => country, country => $"https://duskhollow.example/{page}/{(country == "PT" ? fallback : country).ToLowerInvariant()}");
        var thai = $"https://duskhollow.example/{page}/th";
        // The main and second editions share one inner dictionary, so adding a country to one adds
        // it to the other.
        return new()
        {
            [Deployment.MainEdition] = all,
            [Deployment.SecondEdition] = all,
            [Deployment.ThaiEdition] = new() { ["TH"] = thai, [fallback] = thai },
        };
    }
}
