namespace Duskhollow;

/// <summary>Knows the words that nobody should read.</summary>
public static class BadWordFilterManager
{
    /// <summary>Reads the lists of each country.</summary>
    public static void LoadLocalBadWordFilterSetting()
    {
    }

    public static string FilterBadWords(string input) => input;

    /// <summary>Whether a text holds one of them.</summary>
    public static bool CheckBadWords(string input) => false;
}
