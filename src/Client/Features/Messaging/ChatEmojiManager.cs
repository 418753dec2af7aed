using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Makes sure that every emoji of a message can be seen: the known ones show a little larger, and one that this machine can't draw gets a picture of the game.</summary>
public sealed partial class ChatEmojiManager : Component
{
    private const string CHECKED_SUPPORT_EMOJI = "CheckedSupportEmoji";
    private const string CHECKED_SUPPORT_FALLBACK_EMOJI = "CheckedSupportFallbackEmoji";
    private const string CHECKED_NOT_SUPPORT_EMOJI = "CheckedNotSupportEmoji";
    private const string defaultEmoji = "<size=125%><sprite name=\"ZAZOVUDA\"></size>";

    // what this machine can draw is found out once for each character
    private readonly HashSet<int> pictured = [];
    private readonly HashSet<int> lettered = [];
    private readonly HashSet<int> missing = [];

    public string ReplaceEmojiInMessageIfNeeded(string message) => AnyEmoji().Replace(message, found =>
    {
        var character = char.ConvertToUtf32(found.Value, 0);
        if (!pictured.Contains(character) && !lettered.Contains(character) && !missing.Contains(character))
            Check(character);
        return pictured.Contains(character) ? FormatEmoji(found.Value) : lettered.Contains(character) ? found.Value : defaultEmoji;
    });

    protected override void OnCreate()
    {
        Read(CHECKED_SUPPORT_EMOJI, pictured);
        Read(CHECKED_SUPPORT_FALLBACK_EMOJI, lettered);
        Read(CHECKED_NOT_SUPPORT_EMOJI, missing);
    }

    private static string FormatEmoji(string emoji) => $"<size=125%>{emoji}</size>";

    private static void Read(string key, HashSet<int> list)
    {
        if (DataManager.GetString(key) is { Length: > 0 } stored)
            list.UnionWith(Utilities.DeserializeObject<List<int>>(stored) ?? []);
    }

    private void Check(int character)
    {
        // signs such as the degree stand in fonts of letters and look right as they are
        var (key, list) = Emoji.Has(character) ? (CHECKED_SUPPORT_EMOJI, pictured)
            : Emoji.IsWritten(character) ? (CHECKED_SUPPORT_FALLBACK_EMOJI, lettered)
            : (CHECKED_NOT_SUPPORT_EMOJI, missing);
        list.Add(character);
        DataManager.SetString(key, Utilities.SerializeObject(list));
    }

    // joined ones count as one, such as a shrug and the sign for a man; so do a flag and the hidden letters that say whose it is
    private const string One = @"(?:\p{So}|[\uD800-\uDBFF][\uDC00-\uDFFF])(?:\uD83C[\uDFFB-\uDFFF])?\uFE0F?(?:\uDB40[\uDC20-\uDC7F])*";

    [GeneratedRegex(One + @"(?:\p{Cf}" + One + ")*")]
    private static partial Regex AnyEmoji();
}
