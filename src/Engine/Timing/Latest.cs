namespace Duskhollow.Engine;

/// <summary>Recognises answers that come too late: of everything that is begun with it, only the last counts.</summary>
public sealed class Latest
{
    private int last;

    /// <summary>What counts now.</summary>
    public Turn Current => new(this, last);

    /// <summary>Begins anew. Whatever was begun before is over.</summary>
    public Turn Next() => new(this, ++last);

    /// <summary>Something that was begun, and what it may still say.</summary>
    public readonly record struct Turn(Latest Of, int Number)
    {
        /// <summary>Whether something newer has been begun meanwhile.</summary>
        public bool IsOver => Of.last != Number;
    }
}
