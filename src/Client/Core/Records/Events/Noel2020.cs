namespace Duskhollow;

/// <summary>The records of the winter event.</summary>
public static partial class Noel2020
{
    /// <summary>What the event sells and gives away.</summary>
    public sealed partial class Data;
}
