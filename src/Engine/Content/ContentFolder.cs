using System.Reflection;

namespace Duskhollow.Engine;

/// <summary>Finds the content: beside the program once it is published, in the source tree before.</summary>
public static class ContentFolder
{
    public static string Find()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside))
            return beside;
        return Assembly.GetExecutingAssembly().GetCustomAttributes<AssemblyMetadataAttribute>().First(static note => note.Key == "ContentRoot").Value!;
    }
}
