namespace Duskhollow.Engine;

/// <summary>What a field takes.</summary>
public enum FieldKind
{
    Text,
    Email,
    Number,
    Password,
}

/// <summary>A place to write.</summary>
public partial class Field : Box
{
    public override string Element => "Field";

    public string Placeholder { get; set; } = "";

    /// <summary>What is written in it.</summary>
    public string Value { get; set; } = "";

    public FieldKind Kind { get; private set; }

    /// <summary>Most characters, counted in 16-bit units; 0: no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Lines that show; 1 sends on Return.</summary>
    public int Lines { get; private set; } = 1;

    public bool ReadOnly { get; set; }

    protected override Flow DefaultFlow => Flow.Row;

    protected override bool CatchesPointer => true;
}
