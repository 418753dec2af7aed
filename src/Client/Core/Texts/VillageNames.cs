namespace Duskhollow;

/// <summary>Names for those who can't think of one, such as "Hazel of the mill", in the language of the game.</summary>
public static class VillageNames
{
    /// <summary>All names of a language, as three lines say them: how they are put together, who, and from where.</summary>
    public static IEnumerable<string> All(string language)
    {
        if (TextAssets.Load("names_" + language)?.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) is not [var form, var people, var places])
            return [];
        var separator = places.Contains(',') ? ',' : ' ';
        var from = places.Split(separator, StringSplitOptions.TrimEntries);
        return people.Split(' ').SelectMany(person => from.Select(place => form.Replace("{0}", person).Replace("{1}", place)));
    }

    public static string Draw()
    {
        string[] names = [.. All(Utilities.Language)];
        return names.Length > 0 ? names[Random.Shared.Next(names.Length)] : $"Player{Random.Shared.Next(1000, 10000)}";
    }
}
