using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.Engine;

/// <summary>The localisation: the words of the game in the language of the player. In capitals stands a key; anything else is English and its own key.</summary>
public sealed partial class TextTable
{
    private readonly string folder;
    private readonly Lazy<Thai> thai;
    private readonly Dictionary<string, Dictionary<string, string>> corrections = [];
    private Dictionary<string, string> keys = [];
    private Dictionary<string, string> labels = [];

    public TextTable(string folder)
    {
        this.folder = folder;
        thai = new(() => new Thai(Path.Combine(folder, "words.th.txt")));
        Use("en");
    }

    /// <summary>Knows where Thai lines may end.</summary>
    internal Thai Thai => thai.Value;

    /// <summary>The language in use: "en", "vi" or "th".</summary>
    public string Language { get; private set; } = "en";

    /// <summary>The language of the table for one as the system names it, such as "vi-VN"; null when there is none.</summary>
    public string? Offered(string language)
    {
        var code = language.Split('-', '_')[0].ToLowerInvariant();
        return code.All(char.IsAsciiLetter) && File.Exists(Path.Combine(folder, code + ".tsv")) ? code : null;
    }

    /// <summary>Another language was chosen.</summary>
    public event Action? Changed;

    /// <summary>Changes the language of everything that shows.</summary>
    public void Use(string language)
    {
        Language = language;
        keys = Read($"{language}.tsv", unescape: true);
        labels = Read($"labels.{language}.tsv", unescape: false);
        foreach (var (key, text) in corrections.GetValueOrDefault(language) ?? [])
            keys[key] = text;
        Changed?.Invoke();
    }

    public bool Has(string key) => keys.ContainsKey(key);

    /// <summary>For whom texts are worded: with "watched", LEARNED_ROLE.watched stands in for LEARNED_ROLE. Null for the player himself.</summary>
    public string? Wording { get; set; }

    /// <summary>The text of a key, or null.</summary>
    public string? Find(string key) => (Wording is null ? null : keys.GetValueOrDefault($"{key}.{Wording}")) ?? keys.GetValueOrDefault(key);

    /// <summary>What to show for a text of a template or of code.</summary>
    public string Get(string text)
    {
        if (IsKey(text) && Find(text) is { } found)
            return found;
        return labels.GetValueOrDefault(text, text);
    }

    /// <summary>Puts texts that came from elsewhere, such as the service, over those of the files. They stay when the language changes.</summary>
    public void Correct(IEnumerable<(string Language, string Key, string Text)> texts)
    {
        foreach (var (language, key, text) in texts)
        {
            if (!corrections.TryGetValue(language.ToLowerInvariant(), out var corrected))
                corrections[language.ToLowerInvariant()] = corrected = [];
            corrected[key] = Unescape(text);
        }

        Use(Language);
    }

    private static bool IsKey(string text)
    {
        var letters = false;
        foreach (var c in text)
        {
            if (char.IsLower(c) || char.IsWhiteSpace(c))
                return false;
            letters |= char.IsLetter(c);
        }

        return letters;
    }

    private Dictionary<string, string> Read(string name, bool unescape)
    {
        var table = new Dictionary<string, string>();
        var file = Path.Combine(folder, name);
        if (!File.Exists(file))
            return table;
        foreach (var line in File.ReadLines(file))
        {
            var tab = line.IndexOf('\t');
            if (tab <= 0)
                continue;
            var text = line[(tab + 1)..];
            table[line[..tab]] = unescape ? Unescape(text) : text;
        }

        return table;
    }

    private static string Unescape(string text) => text.Contains('\\') ? Escape().Replace(text, static match => Letter(match.Value)) : text;

    // \u may be one half of a letter; what is no letter at all stays as it was written
    private static string Letter(string escape)
    {
        var code = uint.Parse(escape.AsSpan(2), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture);
        return escape[1] == 'u' ? ((char)code).ToString() : Rune.IsValid(code) ? new Rune(code).ToString() : escape;
    }

    // \u and four digits, or \U and eight, unless the backslash has one before it
    [GeneratedRegex(@"(?<!\\)\\(?:u[0-9a-fA-F]{4}|U[0-9a-fA-F]{8})")]
    private static partial Regex Escape();
}
