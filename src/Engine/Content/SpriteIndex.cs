using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Knows each picture by its name, whatever the case; a name that is there twice is told apart by its folder: "ui/star".</summary>
public sealed partial class SpriteIndex
{
    private readonly Dictionary<string, string> files = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, SKSize?> sizes = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<int, string> emoji = [];

    public SpriteIndex(string folder)
    {
        if (!Directory.Exists(folder))
            return;
        // of two pictures of the same name the one whose folder stands first in order.txt needs no folder
        var order = Path.Combine(folder, "order.txt") is var list && File.Exists(list) ? File.ReadAllLines(list) : [];
        foreach (var file in Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories).OrderBy(Rank).ThenBy(static file => file, StringComparer.Ordinal))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            files.TryAdd(name, file);
            files.TryAdd(Path.GetFileName(Path.GetDirectoryName(file)) + "/" + name, file);
        }

        int Rank(string file)
        {
            var room = Path.GetRelativePath(folder, file).Split(Path.DirectorySeparatorChar)[0];
            return Array.IndexOf(order, room) is var at && at < 0 ? order.Length : at;
        }

        var aliases = Path.Combine(folder, "aliases.tsv");
        if (!File.Exists(aliases))
            return;
        foreach (var line in File.ReadLines(aliases))
            if (line.Split('\t') is [var name, var target, ..] && files.TryGetValue(target, out var file) && files.TryAdd(name, file) &&
                name.StartsWith("u+", StringComparison.OrdinalIgnoreCase) && int.TryParse(name.AsSpan(2), NumberStyles.AllowHexSpecifier, null, out var character))
                emoji[character] = name;
    }

    public bool Has(string name) => files.ContainsKey(name);

    /// <summary>The picture that stands for a character, called by its number: "u+1f602". Null when there is none.</summary>
    public string? EmojiOf(int character) => emoji.GetValueOrDefault(character);

    /// <summary>The file of a picture, or null.</summary>
    public string? FileOf(string name) => files.GetValueOrDefault(name);

    /// <summary>The size in which a picture was drawn, or null when there is none of that name.</summary>
    public SKSize? Size(string name)
    {
        if (sizes.TryGetValue(name, out var size))
            return size;
        return sizes[name] = FileOf(name) is { } file ? Read(file) : null;
    }

    /// <summary>Told the file of a picture that was drawn anew.</summary>
    public event Action<string>? Changed;

    internal void Reload(string file)
    {
        sizes.Clear();
        var name = Path.GetFileNameWithoutExtension(file);
        files.TryAdd(name, file);
        files.TryAdd(Path.GetFileName(Path.GetDirectoryName(file)) + "/" + name, file);
        Changed?.Invoke(file);
    }

    private static SKSize Read(string file)
    {
        using var reader = new StreamReader(file);
        var head = new char[800];
        var text = new string(head, 0, reader.ReadBlock(head, 0, head.Length));
        if (ViewBox().Match(text) is { Success: true } match && Length.Number(match.Groups[1].Value, out var wide) && Length.Number(match.Groups[2].Value, out var high))
            return new SKSize(wide, high);
        return new SKSize(256, 256);
    }

    [GeneratedRegex("""viewBox="[-\d.]+[ ,]+[-\d.]+[ ,]+([\d.]+)[ ,]+([\d.]+)""")]
    private static partial Regex ViewBox();
}
