using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Duskhollow;

/// <summary>For whom and for what a number was converted, for the log.</summary>
public sealed record DebugConvert(string playerId, string tag);

public static partial class Utilities
{
    /// <summary>Reads a number and drops its fraction. <see cref="Constant.FailConvertNumber"/> when the text is none.</summary>
    public static int ConvertStringToInt(string? text, DebugConvert? debug = null)
    {
        if (double.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out var number) && !double.IsNaN(number))
            return (int)Math.Clamp(number, int.MinValue, int.MaxValue);
        Log.Error("ConvertStringToInt Fail", $"playerId: {debug?.playerId}, value: {text}, tag: {debug?.tag}");
        return Constant.FailConvertNumber;
    }

    public static string DecodeBase64(string text) => Encoding.UTF8.GetString(Convert.FromBase64String(text));

    /// <summary>32 hexadecimal digits in capitals.</summary>
    public static string GetMD5Checksum(ReadOnlySpan<byte> bytes) => Convert.ToHexString(MD5.HashData(bytes));

    /// <summary>"#RRGGBB".</summary>
    public static string ToRGBHex(SKColor colour) => $"#{colour.Red:X2}{colour.Green:X2}{colour.Blue:X2}";

    /// <summary>Words of a rich text in a colour of their own.</summary>
    public static string Coloured(SKColor colour, string text) => $"<color={ToRGBHex(colour)}>{text}</color>";

    /// <summary>"RRGGBBAA".</summary>
    public static string GetColorHex(SKColor colour) => $"{colour.Red:X2}{colour.Green:X2}{colour.Blue:X2}{colour.Alpha:X2}";

    /// <summary>0 to 1 as 0 to 255, rounded down.</summary>
    public static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);

    /// <summary>Reads a member's name or number; only members that exist count.</summary>
    public static bool EnumTryParseStrict<T>(string? text, bool ignoreCase, out T value)
        where T : struct, Enum
    {
        if (Enum.TryParse(text, ignoreCase, out value) && Enum.IsDefined(value))
            return true;
        value = default;
        return false;
    }

    public static List<T> GetEnumList<T>()
        where T : struct, Enum => [.. Enum.GetValues<T>()];

    public static T[] ConcatArrays<T>(params T[][] arrays) => [.. arrays.SelectMany(array => array)];

    public static void Swap<T>(IList<T> list, int indexA, int indexB) => (list[indexA], list[indexB]) = (list[indexB], list[indexA]);

    public static bool IsErrorStatus(int status) => status is < 200 or > 299;

    public static string GetHostFromUrl(string url) => new Uri(url).Host;

    public static string ReturnPathDevice(string path) => path.Contains("file://") ? path : "file://" + path;
}
