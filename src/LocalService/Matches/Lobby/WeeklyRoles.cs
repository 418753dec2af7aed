/*
 * Parses the weekly role settings afresh from disk on each call and turns the current group's role
 * names into codes.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The roles that this week's group brings into normal matches.</summary>
internal static class WeeklyRoles
{
    public static IReadOnlyList<RoleCode> Read(string dataFolder)
    {
        var setting = JsonNode.Parse(File.ReadAllText(Path.Combine(dataFolder, "title", "RoleGroupWeekly.json")))!["normal"]!;
        var groups = setting["lsWeeklyRoleGroup"]!.AsArray();
        var index = (int)setting["currentRoleGroupIndex"]!;
        // An index outside the list, such as -1, gives no roles, but an unknown role name throws.
        return index < 0 || index >= groups.Count ? []
            : [.. groups[index]!["lsRole"]!.AsArray().Select(role => Enum.Parse<RoleCode>((string)role!))];
    }
}
