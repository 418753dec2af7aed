namespace Duskhollow;

/// <summary>The player's own phrases, for each server apart.</summary>
internal static class QuickChatPhrases
{
    private const char _charSplit = '|';
    private const int Samples = 6;

    private static string Key => SaveTag.QuickChat + DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "VI");

    /// <summary>The stored phrases; without any, those that the game proposes.</summary>
    public static List<string> Load() => DataManager.GetString(Key) is { Length: > 0 } stored
        ? [.. stored.Split(_charSplit)]
        : [.. Enumerable.Range(1, Samples).Select(static number => Utilities.GetLocalize($"chat_sample_{number}"))];

    /// <summary>Keeps the phrases. False when there are too many.</summary>
    public static bool Save(IReadOnlyCollection<string> phrases)
    {
        if (phrases.Count >= Constant.MaximumRowChatAdd)
            return false;

        // the sign that parts them can't be in one
        DataManager.SetString(Key, string.Join(_charSplit, phrases.Select(static phrase => phrase.Replace(_charSplit, '/'))));
        return true;
    }
}
