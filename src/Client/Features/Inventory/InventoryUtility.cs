namespace Duskhollow;

/// <summary>Reads what a skin's id tells.</summary>
public static class InventoryUtility
{
    private const string TAG = nameof(InventoryUtility);

    /// <summary>The part that a skin dresses: the middle one of three words, else the first.</summary>
    public static TypeSkin GetSkinType(string skinId)
    {
        var words = skinId.Split('_');
        var word = words.Length == 3 ? words[1] : words[0];

        // a number would pass for the value of a name
        if (word.Length > 0 && char.IsLetter(word[0]) && Enum.TryParse<TypeSkin>(word, ignoreCase: true, out var type))
            return type;
        Log.Error(TAG, $"GetSkinType: {skinId} have undefined type");
        return TypeSkin.unknown;
    }

    public static GenderSkin GetSkinGender(string skinId) =>
        skinId.StartsWith("f_", StringComparison.Ordinal) ? GenderSkin.female : skinId.StartsWith("m_", StringComparison.Ordinal) ? GenderSkin.male : GenderSkin.both;
}
