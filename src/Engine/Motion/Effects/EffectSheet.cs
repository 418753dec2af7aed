/*
 * Reads the effects of the content from a JSON file, one property of the root object for each, and
 * looks them up by key. Load hands the text to Read, which first deserializes the effects, then
 * prepares and checks them, and at last puts others in the place of those that name one in Like.
 * JSON and reading errors end up in the list of mistakes instead of reaching the caller, who gets
 * a sheet with whatever could be read.
 */
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>All effects of the content, by their keys.</summary>
public sealed class EffectSheet
{
    /// <summary>
    /// Compared with Fills, which Prepare has already cut off at the colon.
    /// </summary>
    private static readonly string[] filled = ["@figure", "@copy", "@tombstone", "@icon", "@item", "@text"];
    private readonly Dictionary<string, EffectTimeline> effects = [];

    public IReadOnlyCollection<string> Keys => effects.Keys;

    public bool Has(string key) => effects.ContainsKey(key);

    /// <summary>Reads a file and tells everything that is wrong in it.</summary>
    internal static EffectSheet Load(string file, SpriteIndex sprites, Mistakes mistakes)
    {
        var sheet = new EffectSheet();
        // A missing file is no mistake: the sheet is just empty.
        if (!File.Exists(file))
            return sheet;
        // Declared outside the try because Tell searches it for line numbers.
        var text = "";
        try
        {
            text = File.ReadAllText(file);
            sheet.Read(text, sprites, Tell);
        }
        catch (JsonException error)
        {
            // The exception counts lines and bytes from 0, a mistake counts from 1. Broken syntax
            // ends up here before any effect is read.
            mistakes.Add(new Mistake(Path.GetFileName(file), (int)(error.LineNumber ?? 0) + 1, (int)(error.BytePositionInLine ?? 0) + 1, error.Message));
        }
        catch (IOException error)
        {
            mistakes.Add(new Mistake(Path.GetFileName(file), 0, 0, error.Message));
        }

        return sheet;

        void Tell(string key, string reason)
        {
            var line = text.AsSpan(0, Math.Max(0, text.IndexOf($"\"{key}\":", StringComparison.Ordinal))).Count('\n') + 1;
            mistakes.Add(new Mistake(Path.GetFileName(file), line, 1, $"{key}: {reason}"));
        }
    }

    internal EffectTimeline? Find(string key) => effects.GetValueOrDefault(key);

    private void Read(string text, SpriteIndex sprites, Action<string, string> tell)
    {
        using var document = JsonDocument.Parse(text);
        foreach (var effect in document.RootElement.EnumerateObject())
            try
            {
                // Caught one by one, so an effect with wrong words is left out and the others
                // still load.
                effects[effect.Name] = effect.Value.Deserialize<EffectTimeline>(EffectWords.Options)!;
            }
            catch (JsonException error)
            {
                tell(effect.Name, error.Message);
            }

        foreach (var (key, effect) in effects)
        {
            // Has to come before Check, which needs the Fills, Usual and full sprite names that it
            // works out. Both wait until all effects are read, as one may use another further
            // down.
            effect.Prepare();
            Check(effect, sprites, reason => tell(key, reason));
        }

        // Walks a copy, since it writes to the dictionary. Afterwards both keys lead to the same
        // timeline.
        foreach (var (key, effect) in effects.ToList())
            if (effect.Like is { } other && effects.TryGetValue(other, out var found))
                effects[key] = found;
    }

    // also finds the effects that others are made of
    private void Check(EffectTimeline effect, SpriteIndex sprites, Action<string> tell)
    {
        // Telling a mistake doesn't take the effect out of the sheet.
        if (effect.Like is { } like && !Has(like))
            tell($"no effect is called '{like}'");
        foreach (var layer in effect.Layers)
        {
            if (layer.Fills is { } name && !filled.Contains(name))
                tell($"nobody fills in '{name}'");
            foreach (var sprite in layer.Fills is null ? layer.Sprite : layer is { Usual: { } usual, Fills: not "@text" } ? [usual] : [])
                if (!sprites.Has(sprite))
                    tell($"no sprite is called '{sprite}'");
            if (layer.Use is not { } key)
                continue;
            layer.Used = Find(key);
            // a piece made of pieces could go round in a circle
            if (layer.Used is null || Array.Exists(layer.Used.Layers, static inner => inner.Use is not null))
                tell(layer.Used is null ? $"no effect is called '{key}'" : $"'{key}' uses other effects itself");
        }
    }
}
