using SkiaSharp;
using Svg;
using Svg.Skia;

namespace Duskhollow.Engine;

/// <summary>Work with single pictures, such as a photo that becomes an avatar. Any thread may call it.</summary>
public static class Pictures
{
    /// <summary>Widest and highest picture that is read from elsewhere.</summary>
    public const int LargestSide = 4096;

    static Pictures() => (SvgDocument.ResolveExternalImages, SvgDocument.ResolveExternalElements, SvgDocument.ResolveExternalXmlEntites) = (ExternalType.None, ExternalType.None, ExternalType.None);

    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>The picture in a file of any usual kind, the right way up; null when it is none, is damaged or far too large.</summary>
    public static SKImage? Read(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        return codec is null ? null : Read(codec, codec.Info.Size);
    }

    /// <summary>The same for a photo that may be larger than needed: where its kind allows it, only every few of its pixels are read.</summary>
    /// <param name="side">About how wide or high it shall be; it never gets smaller than that.</param>
    public static SKImage? ReadSmall(ReadOnlySpan<byte> file, int side)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec is null)
            return null;
        var scale = (float)side / Math.Max(1, Math.Min(codec.Info.Width, codec.Info.Height));
        return Read(codec, scale < 1 ? codec.GetScaledDimensions(scale) : codec.Info.Size);
    }

    /// <summary>A drawing (SVG) as a picture in its own size; null when it is none. It gets no files and addresses that it may name.</summary>
    public static SKImage? ReadDrawing(byte[] file)
    {
        // a photo would only make the reader complain
        if (file.AsSpan(0, Math.Min(file.Length, 256)).IndexOf("<svg"u8) < 0)
            return null;
        try
        {
            using var drawing = new SKSvg();
            using var stream = new MemoryStream(file);
            if (drawing.Load(stream) is not { } picture || picture.CullRect is not { Width: >= 1 and <= LargestSide, Height: >= 1 and <= LargestSide } size)
                return null;
            return Draw((int)size.Width, (int)size.Height, canvas => canvas.DrawPicture(picture, -size.Left, -size.Top));
        }
        catch (Exception error) when (error is System.Xml.XmlException or FormatException or InvalidOperationException or ArgumentException)
        {
            return null;
        }
    }

    private static SKImage? Read(SKCodec codec, SKSizeI size)
    {
        if (size.Width > LargestSide || size.Height > LargestSide)
            return null;
        using var pixels = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        if (codec.GetPixels(pixels.Info, pixels.GetPixels()) != SKCodecResult.Success)
            return null;
        return Upright(pixels, codec.EncodedOrigin);
    }

    /// <summary>A picture in another size.</summary>
    public static SKImage Resize(SKImage picture, int width, int height) => Draw(width, height, canvas => canvas.DrawImage(picture, new SKRect(0, 0, width, height), smooth));

    /// <summary>Its pixels, to be read and changed.</summary>
    public static SKBitmap Copy(SKImage picture)
    {
        var copy = new SKBitmap(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var pixels = copy.PeekPixels();
        picture.ReadPixels(pixels);
        return copy;
    }

    /// <summary>A picture as a JPEG of the best quality; what is transparent becomes white.</summary>
    public static byte[] Jpeg(SKImage picture)
    {
        using var solid = Draw(picture.Width, picture.Height, canvas =>
        {
            canvas.Clear(SKColors.White);
            canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        });
        using var data = solid.Encode(SKEncodedImageFormat.Jpeg, 100);
        return data.ToArray();
    }

    // phones store photos lying on their side and say so
    private static SKImage Upright(SKBitmap pixels, SKEncodedOrigin origin)
    {
        using var picture = SKImage.FromBitmap(pixels);
        float wide = picture.Width, high = picture.Height;
        var place = origin switch
        {
            SKEncodedOrigin.TopRight => new SKMatrix(-1, 0, wide, 0, 1, 0, 0, 0, 1),
            SKEncodedOrigin.BottomRight => new SKMatrix(-1, 0, wide, 0, -1, high, 0, 0, 1),
            SKEncodedOrigin.BottomLeft => new SKMatrix(1, 0, 0, 0, -1, high, 0, 0, 1),
            SKEncodedOrigin.LeftTop => new SKMatrix(0, 1, 0, 1, 0, 0, 0, 0, 1),
            SKEncodedOrigin.RightTop => new SKMatrix(0, -1, high, 1, 0, 0, 0, 0, 1),
            SKEncodedOrigin.RightBottom => new SKMatrix(0, -1, high, -1, 0, wide, 0, 0, 1),
            SKEncodedOrigin.LeftBottom => new SKMatrix(0, 1, 0, -1, 0, wide, 0, 0, 1),
            _ => SKMatrix.Identity,
        };
        return Draw((int)(place.SkewX == 0 ? wide : high), (int)(place.SkewX == 0 ? high : wide), canvas =>
        {
            canvas.Concat(place);
            canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default);
        });
    }

    private static SKImage Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Clear();
        draw(surface.Canvas);
        return surface.Snapshot();
    }
}
