/*
 * Turns the story of an ended match into JSON text and gives it back by match id. With a folder,
 * each match is a file of its own under "matches"; without one, the texts stay in a dictionary
 * until the process ends. Reading parses the text afresh, so each caller gets a tree that he may
 * change. Writing and reading both hold the lock on the dictionary, even when they work on files.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Keeps the histories of the last matches, in the service's folder or in memory.</summary>
internal sealed partial class Chronicle(string? folder)
{
    private const int MostMatches = 300;

    private readonly string? folder = folder is null ? null : Path.Combine(folder, "matches");
    private readonly Dictionary<string, string> memory = [];

    /// <param name="names">Of the players, seat by seat.</param>
    public void Write(string matchId, Story story, IEnumerable<string> names)
    {
        var chapters = ToJson(story);
        // The names go into the first chapter alone; a story without chapters is kept as an empty
        // array, without names.
        if (chapters.FirstOrDefault() is JsonObject first)
            first["lsName"] = new JsonArray([.. names.Select(static name => (JsonNode)name)]);
        var text = chapters.ToJsonString();
        lock (memory)
        {
            if (folder is null)
            {
                memory[matchId] = text;
                return;
            }

            if (!PrivateFolder.Write(PathOf(matchId), text))
                return;
            // Runs only after a successful write: with 301 files, the one written longest ago
            // goes.
            foreach (var old in new DirectoryInfo(folder).GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(MostMatches))
                old.Delete();
        }
    }

    /// <summary>The stages of a match; null for an id that no match ever had.</summary>
    public JsonArray? Read(string matchId)
    {
        // The id becomes part of a file name, so its form is checked before a path is built.
        if (!MatchId().IsMatch(matchId))
            return null;
        lock (memory)
        {
            var text = folder is null ? memory.GetValueOrDefault(matchId) : File.Exists(PathOf(matchId)) ? File.ReadAllText(PathOf(matchId)) : null;
            return text is null ? null : JsonNode.Parse(text)!.AsArray();
        }
    }

    private string PathOf(string matchId) => Path.Combine(folder!, matchId + ".json");

    private static JsonArray ToJson(Story story) => [.. story.Chapters.Select(chapter => new JsonObject
    {
        ["stage"] = (int)chapter.Stage,
        ["iteration"] = chapter.Iteration,
        ["lsStageEvent"] = new JsonArray([.. chapter.LsStageEvent.Select(line => new JsonObject
        {
            ["localizeKey"] = line.LocalizeKey,
            ["dictLocalizeKeyValue"] = new JsonObject(line.DictLocalizeKeyValue.Select(value => KeyValuePair.Create(value.Key, ToJson(value.Value)))),
        })]),
    })];

    /// <summary>
    /// An enum value ends up as its number; a value that can't be converted throws.
    /// </summary>
    private static JsonNode? ToJson(object value) => value switch
    {
        string text => text,
        bool flag => flag,
        _ => Convert.ToInt32(value, null),
    };

    [GeneratedRegex("^m[0-9a-f]{16}$")]
    private static partial Regex MatchId();
}
