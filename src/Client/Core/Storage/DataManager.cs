/*
 * Passes each call on to the preferences of the current platform and keeps no values itself, so a
 * read sees what the store holds at that moment. Booleans are stored as integers and share their
 * keys with them.
 */
namespace Duskhollow;

/// <summary>The small values that the game keeps on this machine, under the keys of <see cref="SaveTag"/>.</summary>
public static class DataManager
{
    /// <summary>
    /// Looked up anew on each call, so a replaced platform takes effect at once.
    /// </summary>
    private static Preferences Store => Platform.Current.Data.Preferences;

    public static int GetInt(string key, int defaultValue = 0) => Store.GetInt(key, defaultValue);

    public static void SetInt(string key, int value) => Store.SetInt(key, value);

    public static float GetFloat(string key, float defaultValue = 0) => Store.GetFloat(key, defaultValue);

    public static void SetFloat(string key, float value) => Store.SetFloat(key, value);

    public static string GetString(string key, string defaultValue = "") => Store.GetText(key, defaultValue);

    public static void SetString(string key, string value) => Store.SetText(key, value);

    /// <summary>
    /// Any number but 0 reads as true, so a stored 2 does too.
    /// </summary>
    public static bool GetBool(string key, bool defaultValue = false) => Store.GetInt(key, defaultValue ? 1 : 0) != 0;

    public static void SetBool(string key, bool value) => Store.SetInt(key, value ? 1 : 0);

    public static bool HasKey(string key) => Store.Has(key);

    public static void DeleteKey(string key) => Store.Delete(key);

    public static void DeleteAll() => Store.DeleteAll();
}
