using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Remembers where the player has put the window, how large, and whether it filled the screen.</summary>
internal sealed class WindowPlace(Preferences preferences)
{
    private const string Key = "WINDOW_PLACE";

    private string[] Words => preferences.GetText(Key).Split(' ');

    /// <summary>Where it was when the game was closed last; null for somebody new.</summary>
    public SKRectI? Last =>
        Words.Take(4).Select(static number => int.TryParse(number, CultureInfo.InvariantCulture, out var value) ? value : (int?)null).ToArray() is [{ } left, { } top, { } width, { } height]
            ? SKRectI.Create(left, top, width, height) : null;

    public ScreenFill Fills => Enum.TryParse<ScreenFill>(Words[^1], out var fills) && Enum.IsDefined(fills) && Words.Length == 5 ? fills : ScreenFill.No;

    public void Keep(Window window) =>
        preferences.SetText(Key, string.Create(CultureInfo.InvariantCulture, $"{window.Bounds.Left} {window.Bounds.Top} {window.Bounds.Width} {window.Bounds.Height} {window.Fills}"));
}
