namespace Duskhollow.Engine;

/// <summary>A column, or a row, that scrolls when it is too long.</summary>
public partial class Scroll : Box
{
    public override string Element => "Scroll";

    /// <summary>Whether it scrolls sideways.</summary>
    public bool Across { get; private set; }

    protected override Flow DefaultFlow => Across ? Flow.Row : Flow.Column;

    protected override bool Free => true;

    protected override void OnStyle(StyleValues style)
    {
        Across = style.Text("direction") == "across";
        base.OnStyle(style);
        ClipX = ClipY = true;
    }
}

/// <summary>A scroll area that holds only the rows in sight.</summary>
public partial class List : Scroll
{
    public override string Element => "List";
}

/// <summary>Children side by side, of which one is in sight.</summary>
public partial class Pages : Scroll
{
    public override string Element => "Pages";

    protected override Flow DefaultFlow => Flow.Row;
}
