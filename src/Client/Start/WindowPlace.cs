using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Remembers where the player has put the window, and how large.</summary>
internal sealed class WindowPlace(Preferences preferences)
{
    private const string Key = "WINDOW_PLACE";

    /// <summary>Where it was when the game was closed last; null for somebody new.</summary>
    public SKRectI? Last =>
        preferences.GetText(Key).Split(' ').Select(static number => int.TryParse(number, CultureInfo.InvariantCulture, out var value) ? value : (int?)null).ToArray() is [{ } left, { } top, { } width, { } height]
            ? SKRectI.Create(left, top, width, height) : null;

    public void Keep(SKRectI bounds) =>
        preferences.SetText(Key, string.Create(CultureInfo.InvariantCulture, $"{bounds.Left} {bounds.Top} {bounds.Width} {bounds.Height}"));
}
