using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>The words that nobody should read, by server.</summary>
public sealed class BadwordData
{
    public Dictionary<string, List<string>> dictCountryCodeToListBadword { get; set; } = [];
}

/// <summary>Finds and hides bad words in what players write. The list is that of the player's server.</summary>
public static class BadWordFilterManager
{
    private static readonly ServerLists<string> lists = new()
    {
        Key = SaveTag.BadWordFilterKey,
        VersionKey = SaveTag.BadWordFilterVersion,
        BuiltIn = new Dictionary<string, string> { ["VI"] = "filter_bad_word_vi", ["TH"] = "filter_bad_word_th", ["EN"] = "filter_bad_word_en" },
        Read = static text => [.. ServerLists<string>.Lines(text)],
        InForce = static () => GlobalData.Get<BadwordData>()?.dictCountryCodeToListBadword,
        Replace = static all => GlobalData.Set(new BadwordData { dictCountryCodeToListBadword = all }),
        Complaints = new(
            "BadWordFilterController",
            "LoadLocalBadwordFilter: called when there is no ListCountryCode saved in local",
            "ProcessNewBadwordSettingFromServer: countryCode={0} exist in lsLocalCountryCode but has no listBadword",
            "ProcessNewBadwordSettingFromServer: Developer ERROR: newBadWordSetting has no dictlink",
            "ProcessNewBadwordSettingFromServer: Remote: failed to download badword filter for countryCode={0} with url={1}"),
    };

    // a long chat asks for the same words again and again
    private static (List<string> Words, Regex Pattern)? known;

    public static void LoadLocalBadWordFilterSetting() => lists.Load();

    public static Task ProcessNewBadwordSettingFromServer(FileDownloadBadWorkSetting newBadWordSetting) => lists.Update(newBadWordSetting.version, newBadWordSetting.dictLink);

    /// <summary>The text with stars in the place of all but the first letter of each bad word.</summary>
    public static string FilterBadWords(string input) => input != "" && Pattern() is { } words ? words.Replace(input, static found => Censor(found.Value)) : input;

    /// <summary>Whether a text holds a bad word, also within a longer one.</summary>
    public static bool CheckBadWords(string input) => Pattern()?.IsMatch(input) == true;

    public static string StarCensor(string word) => word.Length < 2 ? word : word[0] + new string('*', word.Length - 1);

    public static string ShortenWord(string word) => word[0] + "****";

    private static string Censor(string word) => word.Length > Constant.LIMIT_FILTER_WORD ? ShortenWord(word) : StarCensor(word);

    private static Regex? Pattern()
    {
        var words = lists.Own;
        if (words.Count == 0)
            return null;
        if (known?.Words != words)
            known = (words, new Regex($"({string.Join('|', words.Select(Regex.Escape))})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant));
        return known.Value.Pattern;
    }
}
