/*
 * Reads the dependency manifest beside the built client and fails when the name of a package
 * listed there does not occur in NOTICES.txt, one level above the content folder.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.Client.Tests;

/// <summary>What others have made may be given away only with its notice.</summary>
public sealed class LicenceTests
{
    [Fact]
    public void Every_package_in_the_game_stands_in_the_notices()
    {
        var notices = File.ReadAllText(Path.Combine(ContentFolder.Find(), "..", "NOTICES.txt"));
        var libraries = JsonNode.Parse(File.ReadAllText(Path.ChangeExtension(typeof(Platform).Assembly.Location, "deps.json")))!["libraries"]!.AsObject();
        List<string> packages = [.. libraries.Where(static library => library.Value!["type"]!.GetValue<string>() == "package").Select(static library => library.Key.Split('/')[0])];
        // Guards the next check, which would pass on an empty list.
        Assert.Contains("SkiaSharp", packages);
        Assert.DoesNotContain(packages, package => !notices.Contains(package));
    }
}
