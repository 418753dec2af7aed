namespace Duskhollow;

/// <summary>A record that is kept on this machine, in the collection of its class.</summary>
public abstract class BaseEntity
{
    /// <summary>The record's class, for people who look into the file.</summary>
    public string typeName { get; set; } = "";

    /// <summary>Its key; no two records of a collection have the same.</summary>
    public abstract string id { get; set; }
}
