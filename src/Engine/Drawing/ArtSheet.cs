using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>One picture in one size.</summary>
internal sealed class ArtSheet(string name, string file, SKSize size, int width, int height, bool whole, SKColor tone)
{
    public string Name => name;

    public string File => file;

    /// <summary>Size of the original in units.</summary>
    public SKSize Size => size;

    public int Width => width;

    public int Height => height;

    /// <summary>Whether the empty edges around it count, too.</summary>
    public bool Whole => whole;

    /// <summary>The colour that it was multiplied with when it was made; white for none.</summary>
    public SKColor Tone => tone;

    public long Bytes => Image is null ? 0 : 4L * Image.Width * Image.Height;

    /// <summary>Null until it is drawn.</summary>
    public SKImage? Image { get; set; }

    /// <summary>Where the image begins in the picture.</summary>
    public SKPointI At { get; set; }

    /// <summary>Whether another thread is drawing it.</summary>
    public bool Late { get; set; }

    /// <summary>In which queue it waits for that; -1 for none.</summary>
    public int Turn { get; set; } = -1;

    /// <summary>Whether its file can't be drawn.</summary>
    public bool Broken { get; set; }

    /// <summary>The frame in which it was last shown.</summary>
    public long LastUse { get; set; }

    public List<Box> Waiting { get; } = [];

    /// <summary>The place of the image when the whole picture fills a rectangle.</summary>
    public SKRect Part(SKRect to)
    {
        if (Image is null || (Image.Width == width && Image.Height == height))
            return to;
        float across = to.Width / width, down = to.Height / height;
        return SKRect.Create(to.Left + At.X * across, to.Top + At.Y * down, Image.Width * across, Image.Height * down);
    }
}
