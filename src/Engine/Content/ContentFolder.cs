using System.Reflection;

namespace Duskhollow.Engine;

/// <summary>Finds the content: beside the program once it is published, in the source tree before.</summary>
public static class ContentFolder
{
    private static string Beside => Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Whether the program runs from its source tree.</summary>
    public static bool IsSource => !Directory.Exists(Beside);

    public static string Find() =>
        IsSource ? Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>().First(static note => note.Key == "ContentRoot").Value! : Beside;
}
