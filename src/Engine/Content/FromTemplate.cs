namespace Duskhollow.Engine;

/// <summary>The engine fills the field from the template: with the element of the same name, or with a value of a Set.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FromTemplateAttribute : Attribute
{
    /// <summary>The template may leave it out.</summary>
    public bool Optional { get; set; }
}

/// <summary>A prefab inside a template: an element that isn't shown itself; code makes as many copies as it needs.</summary>
public class Pattern
{
    internal Pattern(TemplateLibrary library, TemplateNode node)
    {
        Library = library;
        Node = node;
    }

    internal TemplateLibrary Library { get; }

    internal TemplateNode Node { get; }

    /// <summary>Makes an object from the pattern, as the last child of a parent.</summary>
    public SceneObject CopyObject(SceneObject parent, bool active = true) => Library.Build(Node, parent, active);
}

/// <summary>A pattern with a component by which code speaks to its copies.</summary>
public sealed class Pattern<T> : Pattern
    where T : class
{
    internal Pattern(TemplateLibrary library, TemplateNode node)
        : base(library, node)
    {
    }

    /// <summary>Makes a copy as the last child of a parent.</summary>
    public T Copy(SceneObject parent, bool active = true) =>
        CopyObject(parent, active).Get<T>() ?? throw new InvalidOperationException($"the pattern '{string.Join(' ', Node.Names)}' has no {typeof(T).Name}");

    /// <inheritdoc cref="Copy(SceneObject, bool)"/>
    public T Copy(Box parent, bool active = true) => Copy(parent.Object, active);
}
