using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Children side by side; may begin with a picture and a text of its own.</summary>
public class Row : Box
{
    private string? codeIcon;
    private string? codeText;
    private Image? iconPart;
    private Text? textPart;

    public override string Element => "Row";

    /// <summary>The picture at its beginning.</summary>
    public string? Icon
    {
        get => iconPart?.Sprite;
        set
        {
            codeIcon = value ?? "";
            Restyle();
        }
    }

    /// <summary>Its own text, behind the picture.</summary>
    public string Caption
    {
        get => codeText ?? textPart?.Value ?? "";
        set
        {
            codeText = value;
            Restyle();
        }
    }

    protected override Flow DefaultFlow => Flow.Row;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        var icon = style.Text("icon", codeIcon);
        var text = style.Text("text", codeText);
        var at = 0;
        if (Part(ref iconPart, !string.IsNullOrEmpty(icon), at))
        {
            iconPart!.IsIcon = true;
            iconPart.Sprite = icon!;
            at++;
        }

        if (Part(ref textPart, !string.IsNullOrEmpty(text), at))
        {
            textPart!.Value = text!;
            textPart.Write("lines", style.Text("lines"));
            textPart.Write("shrink", style.Text("shrink"));
        }
    }

    // the part exists only while there is something to show
    private bool Part<T>(ref T? part, bool wanted, int place)
        where T : Box, new()
    {
        if (wanted && !part.Exists())
        {
            part = new SceneObject(typeof(T).Name, Object).Add<T>();
            part.Object.SiblingIndex = place;
        }

        if (part.Exists())
            part.Object.SetActive(wanted);
        return wanted;
    }
}

/// <summary>Children below each other; where the template lets it fold, in several columns as soon as there is room.</summary>
public class Column : Box
{
    // least and most width of each column
    private SKSize? fold;

    public override string Element => "Column";

    protected override Flow DefaultFlow => Flow.Column;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        fold = style.Pair("fold");
    }

    protected override SKSize MeasureContent(float roomAcross, float roomDown) =>
        fold is { } widths && roomAcross < Endless ? Folds.Measure(this, Line, roomAcross, widths) : base.MeasureContent(roomAcross, roomDown);

    protected override void ArrangeLine(SKRect inner)
    {
        if (fold is { } widths)
            Folds.Arrange(this, Line, inner, widths);
        else
            base.ArrangeLine(inner);
    }
}

/// <summary>Children in cells, row by row.</summary>
public class Grid : Box
{
    private int? codeColumns;
    private SKSize? codeCell;

    public override string Element => "Grid";

    /// <summary>How many cells stand in a row; 0: as many as fit.</summary>
    public int Columns
    {
        get => columns;
        set
        {
            codeColumns = columns = value;
            InvalidateLayout();
        }
    }

    private int columns;

    /// <summary>Size of a cell; without a height it is as high as the tallest of its row, without any size the width is shared evenly.</summary>
    public SKSize? Cell
    {
        get => cell;
        set
        {
            codeCell = cell = value;
            InvalidateLayout();
        }
    }

    private SKSize? cell;

    protected override Flow DefaultFlow => Flow.Grid;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        columns = codeColumns ?? (int)style.Number("columns");
        cell = codeCell ?? style.Pair("cell");
    }
}

/// <summary>Shows in the middle of a list while that has no rows.</summary>
public class Empty : Box
{
    public override string Element => "Empty";

    private protected override bool AlwaysPinned => true;
}
