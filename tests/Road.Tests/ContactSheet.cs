/*
 * Collects pictures and pastes them into numbered PNG sheets, up to twelve in rows of six. Add
 * writes a sheet as soon as it is full, and Dispose writes the rest, so without it the last
 * pictures are lost. A picture handed to Add belongs to the sheet, which disposes of it after
 * drawing.
 */
using SkiaSharp;

namespace Duskhollow.Road.Tests;

/// <summary>Many pictures side by side in one file, each with its number, for whoever looks through them.</summary>
internal sealed class ContactSheet(string folder) : IDisposable
{
    private const int Columns = 6;
    private const int Pictures = 12;
    private const int Height = 760;
    private readonly List<(string Title, SKImage Picture)> waiting = [];
    private int sheets;

    public void Add(string title, SKImage picture)
    {
        waiting.Add((title, picture));
        if (waiting.Count == Pictures)
            Save();
    }

    public void Dispose() => Save();

    private void Save()
    {
        if (waiting.Count == 0)
            return;
        // The widest picture sets the column width: 1080 by 1920 scales to 427 by 760.
        var width = waiting.Max(static one => Height * one.Picture.Width / one.Picture.Height);
        // Rounds the rows up: 7 pictures give (7 + 5) / 6 = 2 rows, 6 give 1.
        using var surface = SKSurface.Create(new SKImageInfo(width * Columns, Height * ((waiting.Count + Columns - 1) / Columns)));
        using var font = new SKFont(SKTypeface.Default, 26);
        using var paint = new SKPaint { Color = SKColors.Yellow };
        for (var i = 0; i < waiting.Count; i++)
        {
            var (title, picture) = waiting[i];
            var place = SKRect.Create(i % Columns * width, i / Columns * Height, Height * picture.Width / picture.Height, Height);
            surface.Canvas.DrawImage(picture, place, new SKSamplingOptions(SKCubicResampler.Mitchell));
            surface.Canvas.DrawText(title, place.Left + 4, place.Top + 24, SKTextAlign.Left, font, paint);
            picture.Dispose();
        }

        waiting.Clear();
        using var sheet = surface.Snapshot();
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        Directory.CreateDirectory(folder);
        File.WriteAllBytes(Path.Combine(folder, $"{++sheets:00}.png"), data.ToArray());
    }
}
