namespace Duskhollow;

/// <summary>What a theme brings along: the picture, template or sound for each place of the screens that it dresses. An empty one leaves its place as it is.</summary>
public sealed class ThemeSetting(string id, IReadOnlyDictionary<string, string> assets)
{
    public string Id { get; } = id;

    /// <exception cref="KeyNotFoundException">The theme doesn't know this place, and the screen stays as it was from there on.</exception>
    public string GetThemeAsset(string id) => assets.TryGetValue(id, out var asset) ? asset : throw new KeyNotFoundException($"Load Theme Asset {id} failed");

    public bool IsContain(string id) => assets.ContainsKey(id);
}
