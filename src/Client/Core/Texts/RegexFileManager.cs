using System.Text.RegularExpressions;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What is written behind an abbreviation.</summary>
public sealed class RegexPatternAndReplaceValue
{
    [JsonConverter(typeof(PatternConverter))] public required Regex regex { get; init; }
    public required string replaceValue { get; init; }

    /// <summary>Keeps a pattern as "/pattern/options".</summary>
    private sealed class PatternConverter : JsonConverter<Regex>
    {
        public override Regex? ReadJson(JsonReader reader, Type objectType, Regex? existingValue, bool hasExistingValue, JsonSerializer serializer)
        {
            var text = (string)reader.Value!;
            var end = text.LastIndexOf('/');
            return RegexFileManager.Compile(text[1..end], text[end..]);
        }

        public override void WriteJson(JsonWriter writer, Regex? value, JsonSerializer serializer) =>
            writer.WriteValue($"/{value}/{(value!.Options.HasFlag(RegexOptions.IgnoreCase) ? "i" : "")}{(value.Options.HasFlag(RegexOptions.Multiline) ? "m" : "")}");
    }
}

/// <summary>Writes the full words behind the abbreviations in a chat, and reads patterns that come from settings.</summary>
public static class RegexFileManager
{
    private const string tag = "RegexFileManagerTag";

    /// <summary>Words that explain each other would never come to an end.</summary>
    private const int LongestText = 2000;

    // patterns from afar run over every chat line, so none may take long
    private static readonly TimeSpan patience = TimeSpan.FromMilliseconds(100);

    private static readonly ServerLists<RegexPatternAndReplaceValue> lists = new()
    {
        Key = SaveTag.RegexFileKey,
        VersionKey = SaveTag.RegexFileVersion,
        BuiltIn = new Dictionary<string, string> { ["VI"] = "acronym_vi" },
        Read = ReadRules,
        InForce = static () => GlobalData.Get<RegexData>()?.dictCountryCodeToListReplaceAndRegex,
        Replace = static all => GlobalData.Set(new RegexData { dictCountryCodeToListReplaceAndRegex = all }),
        Complaints = new(
            tag,
            "LoadLocalRegexFile: called when there is no ListCountryCode saved in local",
            "ProcessRegexSettingFromServer: countryCode={0} exist in lsLocalCountryCode but has no dictRegex",
            "ProcessNewRegexFileSettingFromServer: Developer ERROR: newRegexSetting has no dictlinkRegexPerCountry",
            "ProcessNewRegexSettingFromServer: Remote: failed to download regex file for countryCode={0} with url={1}"),
    };

    public static void LoadLocalRegexFile() => lists.Load();

    public static Task ProcessNewRegexFileSettingFromServer(FileDownloadRegexSetting newRegexFileSetting) =>
        lists.Update(newRegexFileSetting.version, newRegexFileSetting.dictlinkRegexPerCountry);

    /// <summary>The text with the full words behind each abbreviation that the player's server knows.</summary>
    public static string AddFullTextBehindAcronym(string input)
    {
        foreach (var rule in lists.Own)
            try
            {
                if (input.Length <= LongestText)
                    input = rule.regex.Replace(input, found => $"{found.Value} {rule.replaceValue}");
            }
            catch (RegexMatchTimeoutException)
            {
                // a pattern that takes too long finds nothing
            }

        return input;
    }

    /// <summary>Reads "/pattern/options". A text of another form is the pattern itself; one that is no pattern at all never matches.</summary>
    public static Regex CreateRegexFromPattern(string text)
    {
        try
        {
            var parts = text.Split('/');
            return Compile(parts[1], parts[2]);
        }
        catch (Exception error) when (error is ArgumentException or IndexOutOfRangeException)
        {
            Log.Error(tag, $"CreateRegexFromPattern error with msg={error.Message} for pattern={text}");
        }

        try
        {
            return Compile(text, "");
        }
        catch (ArgumentException)
        {
            return new Regex("(?!)");
        }
    }

    /// <param name="flags">"i" for letters of any case, "m" for the ends of lines.</param>
    internal static Regex Compile(string pattern, string flags) =>
        new(pattern, (flags.Contains('i') ? RegexOptions.IgnoreCase : 0) | (flags.Contains('m') ? RegexOptions.Multiline : 0), patience);

    // a pattern, a tab and what it means; a line without a tab means itself
    private static List<RegexPatternAndReplaceValue> ReadRules(string text) =>
    [
        .. ServerLists<RegexPatternAndReplaceValue>.Lines(text)
            .Select(static line => line.Split('\t', StringSplitOptions.RemoveEmptyEntries))
            .Where(static pieces => pieces.Length > 0)
            .Select(static pieces => new RegexPatternAndReplaceValue { regex = CreateRegexFromPattern(pieces[0]), replaceValue = pieces[^1] }),
    ];

    /// <summary>The abbreviations of each server.</summary>
    public sealed class RegexData
    {
        public Dictionary<string, List<RegexPatternAndReplaceValue>> dictCountryCodeToListReplaceAndRegex { get; set; } = [];
    }
}
