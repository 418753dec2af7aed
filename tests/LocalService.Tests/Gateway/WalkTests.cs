/*
 * Plays the script calls.txt line by line against one Village, then checks that every registered
 * call has occurred in it. A line names a player, a verb, a path and perhaps a body, " !key" for
 * an expected refusal and " => name=steps" for values to keep. Later lines use those as $name, so
 * their order matters. Faults are gathered and reported together.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Walks through everything that clients ever call, on one afternoon in the village.</summary>
public sealed class WalkTests
{
    [Fact]
    public async Task Every_call_gets_a_good_answer()
    {
        await using var service = await Village.Start(running: "winter_market");
        var players = new Dictionary<string, Visitor> { ["mira"] = await service.Player("Mira"), ["nora"] = await service.Player("Nora"), ["emil"] = service.Guest("Emil") };
        await players["emil"].Login();
        var names = new Dictionary<string, string> { ["mira"] = players["mira"].Id, ["nora"] = players["nora"].Id, ["villager"] = service.Villager() };
        var seen = new HashSet<string>();
        var faults = new List<string>();
        foreach (var line in File.ReadLines(Path.Combine(AppContext.BaseDirectory, "Gateway", "calls.txt")).Where(line => line.Length > 0 && line[0] != '#'))
        {
            // An unknown $name stays as it is. The limit of 4 keeps a body with spaces in one
            // piece.
            var words = Regex.Replace(line, @"\$(\w+)", name => names.GetValueOrDefault(name.Groups[1].Value, name.Value)).Split(' ', 4);
            var (player, verb, path) = (players[words[0]], words[1], words[2]);
            if (verb == "GIVE")
            {
                service.Give(player, path, int.Parse(words[3]));
                continue;
            }

            if (verb == "WAIT")
            {
                service.Clock.Now += TimeSpan.FromDays(int.Parse(path));
                continue;
            }

            if (verb == "PLAY")
            {
                for (var i = int.Parse(path); i > 0; i--)
                    service.Win(player);
                continue;
            }

            // The space in front lets a line without a body match as well: "=> a=Id" becomes " =>
            // a=Id" and splits into "" and "a=Id".
            var parts = (words.Length > 3 ? " " + words[3] : "").Split(" => ");
            var refusal = Regex.Match(parts[0], @" !(\w+)$");
            parts[0] = parts[0][..^refusal.Length].Trim();
            var (status, envelope) = await player.Send(new HttpMethod(verb), path, parts[0].Length > 0 ? parts[0] : null);
            seen.Add($"{verb} {path.Split('?')[0].TrimEnd('/')}");
            if (status != 200 || envelope!["message"]!.GetValue<string>() != refusal.Groups[1].Value)
            {
                // TakeUnknown also empties the log, so disposing the Village doesn't fail over the
                // same line and hide this list.
                faults.Add($"{line}: {status} {envelope?["message"]} {string.Join(' ', service.TakeUnknown())}");
                continue;
            }

            foreach (var wish in parts.Skip(1))
            {
                var (name, where) = (wish.Split('=')[0], wish.Split('=')[1]);
                // "list.0.Id" goes by key, index and key; a step that leads nowhere gives null,
                // kept as "".
                var node = where.Split('.').Aggregate(envelope["data"], (node, step) => node is JsonArray list ? list.ElementAtOrDefault(int.Parse(step)) : node?[step]);
                names[name] = node?.ToString() ?? "";
            }
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        var table = new CallTable();
        foreach (var calls in service.Parts.GetServices<ICalls>())
            calls.Register(table);
        // Each {part} of a path stands for one segment without a slash.
        Assert.Empty(table.Entries.Where(entry => !seen.Any(call => Regex.IsMatch(call, $"^{entry.Verb} {Regex.Replace(entry.Path, @"\{\w+\}", "[^/]+")}$"))).Select(entry => $"{entry.Verb} {entry.Path} {string.Join(' ', entry.Keys)}"));
    }
}
