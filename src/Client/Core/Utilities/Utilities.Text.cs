using System.Globalization;
using System.Net.Mail;
using System.Text.RegularExpressions;

namespace Duskhollow;

public static partial class Utilities
{
    private static readonly string[] suffixes = ["", "K", "M", "B", "T"];

    /// <summary>The display names of the servers.</summary>
    private static readonly Dictionary<string, string> serverNames = new()
    {
        ["VI"] = SaveTag.NAME_LANGUAGE_DEFAULT, ["EN"] = "English", ["TH"] = "ไทย", ["PT"] = "Português",
    };

    /// <summary>The language in which the game speaks: "en", "vi" or "th".</summary>
    public static string Language => Content.Current.Texts.Language;

    /// <summary>The text of a key, or an English sentence in the player's language; what neither table knows comes back as it is.</summary>
    public static string GetLocalize(string key) =>
        Content.Current.Texts.Find(key) is { Length: > 0 } text ? text : Content.Current.Texts.Get(key) is { Length: > 0 } label ? label : key;

    /// <summary>Fills {0} to {3}, or {1} to {4} in a text without {0}. The first value always goes in, the others only when they aren't empty.</summary>
    public static string GetLocalizeParameter(string text, string? value1, string? value2 = null, string? value3 = null, string? value4 = null)
    {
        var first = text.Contains("{0}") ? 0 : 1;
        text = Fill(text, $"{{{first}}}", value1);
        string?[] others = [value2, value3, value4];
        for (var i = 0; i < others.Length; i++)
            if (!string.IsNullOrEmpty(others[i]))
                text = Fill(text, $"{{{first + i + 1}}}", others[i]);
        return text;
    }

    /// <summary>"Ada, Bram and Kit".</summary>
    public static string InWords(IReadOnlyList<string> names) =>
        names.Count < 2 ? string.Concat(names) : GetLocalizeParameter(GetLocalize("{0} and {1}"), string.Join(", ", names.SkipLast(1)), names[^1]);

    /// <summary>Puts a value into its gap. Between Thai words there are no blanks, but a foreign one stands apart from them.</summary>
    public static string Fill(string text, string gap, string? value)
    {
        return text.Split(gap).Aggregate((left, right) => Join(Join(left, value ?? ""), right));

        static string Join(string left, string right) =>
            left.Length > 0 && right.Length > 0 && ((IsThai(left[^1]) && char.IsAsciiLetterOrDigit(right[0])) || (char.IsAsciiLetterOrDigit(left[^1]) && IsThai(right[0])))
                ? $"{left} {right}"
                : left + right;

        static bool IsThai(char letter) => letter is >= '\u0E00' and <= '\u0E7F';
    }

    /// <summary>Fills {key} with the value: a date as a date, a key of the text table in the player's language, anything else as it is.</summary>
    public static string GetLocalizeWithParam(string message, IReadOnlyDictionary<string, string> parameters)
    {
        foreach (var (key, value) in parameters)
            if (message.Contains($"{{{key}}}"))
                message = Fill(message, $"{{{key}}}", DateTime.TryParse(value, CultureInfo.InvariantCulture, out var date)
                    ? date.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture)
                    : GetLocalize(value));
        return message;
    }

    /// <summary>1500 as "1.5K".</summary>
    public static string FormatNumberWithSuffix(long number)
    {
        if (number < 1000)
            return number.ToString(CultureInfo.InvariantCulture);
        var scaled = (float)number;
        var steps = 0;
        while (scaled >= 1000 && steps < suffixes.Length - 1)
        {
            scaled /= 1000;
            steps++;
        }

        return scaled.ToString("0.#", CultureInfo.CurrentCulture) + suffixes[steps];
    }

    /// <inheritdoc cref="FormatNumberWithSuffix"/>
    public static string ConvertNumberToText(long number) => FormatNumberWithSuffix(number);

    public static string FormatNumberWithCommas(long number) => number.ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>What a product costs in the player's money, or "???" while the store doesn't say.</summary>
    public static string GetPriceLocalize(string productId) => IAPManager.Instance.Service?.GetProductMetadata(productId)?.localizedPriceString ?? "???";

    public static void SetPriceLocalize(string productId, Text textField) => textField.Value = GetPriceLocalize(productId);

    public static string RemoveRichTextTag(string text) => AnyTag().Replace(text, "");

    /// <summary>Takes the markup that a pattern finds, and all closing tags, out of a name.</summary>
    public static string GetDisplayNameAfterRemoveColorHtml(string name, Regex pattern)
    {
        var found = new List<string>();
        try
        {
            found.AddRange(pattern.Matches(name).Select(match => match.Value).Where(tag => tag.Length > 0));
        }
        catch (RegexMatchTimeoutException)
        {
            // a pattern that takes too long finds nothing
        }

        foreach (var tag in (string[])["</color>", "</i>", "</u>", "</b>", .. found])
            name = name.Replace(tag, "");
        return name;
    }

    public static bool IsEmailValid(string? text) => MailAddress.TryCreate(text, out var address) && address.Address == text;

    /// <summary>A name for somebody who has none yet.</summary>
    public static string RandomName() => $"Player{Random.Shared.Next(1000, 10000)}";

    /// <summary>At most so many characters, and "..." for the rest. No letter is cut in two.</summary>
    public static string SubString(string? text, int maxChar) =>
        string.IsNullOrEmpty(text) ? "" : text.Length > maxChar ? text[..StringInfo.ParseCombiningCharacters(text).Last(letter => letter <= maxChar)] + "..." : text;

    public static string? FirstLetterToUpperCase(string? text) => string.IsNullOrEmpty(text) ? text : char.ToUpper(text[0], CultureInfo.CurrentCulture) + text[1..];

    public static string StrikeThrough(string text) => string.Concat(text.Select(letter => $"{letter}\u0336"));

    /// <summary>Tells the log when something isn't as it should be.</summary>
    public static void Assert(bool condition, string format, params object?[] values)
    {
        if (!condition)
            Log.Info("Assert", string.Format(CultureInfo.InvariantCulture, format, values), SkiaSharp.SKColors.Red);
    }

    /// <summary>Whether the player doesn't want to see a popup again.</summary>
    public static bool IsEnableDontShowAgain(string popupName) => DataManager.GetString(SaveTag.DontShowAgain).Contains(popupName);

    public static void SaveDontShowAgainOption(string popupName, bool isDontShowAgain)
    {
        var names = DataManager.GetString(SaveTag.DontShowAgain);
        if (names.Contains(popupName) == isDontShowAgain)
            return;
        DataManager.SetString(SaveTag.DontShowAgain, isDontShowAgain ? $"{names};{popupName}" : names.Replace($";{popupName}", ""));
    }

    /// <summary>Chooses the server whose players speak the machine's language, when none was chosen yet; English is for everybody else.</summary>
    public static void SetLanguageByDeviceSetting()
    {
        if (DataManager.GetString(SaveTag.SERVER_CODE_MATCHING).Length > 0)
            return;
        var language = Platform.Current.Device.Language.ToUpperInvariant();
        var code = serverNames.ContainsKey(language) ? language : "EN";
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, code);
        DataManager.SetString(SaveTag.SERVER_NAME_MATCHING, serverNames[code]);
    }

    public static string GetServerName(string code)
    {
        if (serverNames.TryGetValue(code, out var name))
            return name;
        Log.Error("GetServerName", $"Not Found Server Name For code: {code}");
        return serverNames["EN"];
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex AnyTag();
}
