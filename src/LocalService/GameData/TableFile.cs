namespace Duskhollow.LocalService;

/// <summary>Data files with one record a line, and tabs between its values.</summary>
internal static class TableFile
{
    /// <summary>The rows without the head.</summary>
    public static IEnumerable<string[]> Read(string file) => File.ReadLines(file).Skip(1).Where(static line => line.Length > 0).Select(static line => line.Split('\t'));
}
