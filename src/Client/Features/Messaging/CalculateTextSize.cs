namespace Duskhollow;

/// <summary>How much room a text takes.</summary>
/// <param name="lsTextWidthPerLine">The width of each line.</param>
public sealed record TextSizeInfo(float width, float height, IReadOnlyList<float> lsTextWidthPerLine);

/// <summary>Measures texts before they show.</summary>
public sealed class CalculateTextSize : Component
{
    // letters may lean out of their places
    private const float ROW_WIDTH_OFFSET = 5;
    private const int Normal = 400;
    private const int Bold = 700;

    /// <summary>Measures a text with tags in a row of some width.</summary>
    public TextSizeInfo GetTextSizeInfo(string text, float rowMaxWidth, float rowMinHeight, float fontSize, bool bold = false)
    {
        var layout = Typesetter.Set(text, new TextStyle(new Font(fontSize, bold ? Bold : Normal), Rich: true), rowMaxWidth);
        List<float> widths = text.Length == 0 ? [] : [.. layout.Lines.Select(line => Math.Min(line.Width + ROW_WIDTH_OFFSET, rowMaxWidth))];
        return new(widths.DefaultIfEmpty().Max(), Math.Max(text.Length == 0 ? 0 : layout.Height, rowMinHeight), widths);
    }

    /// <summary>The width of a text in one line, without its tags for styles and colours.</summary>
    public float GetTextSizeWithSymbol(string text, float fontSize, bool bold)
    {
        var pattern = Admin.clientSettingSystemData.setting.chatMessageRowSettings.regexToCheckDisplayname;
        return Typesetter.Set(Utilities.GetDisplayNameAfterRemoveColorHtml(text, pattern), new TextStyle(new Font(fontSize, bold ? Bold : Normal))).Width + ROW_WIDTH_OFFSET;
    }
}
