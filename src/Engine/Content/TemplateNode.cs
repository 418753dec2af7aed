using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>One element of a template with everything put in: what an object is built from, as often as needed.</summary>
internal sealed class TemplateNode
{
    /// <summary>What it is: Box, Text, Button...</summary>
    public required string Element { get; init; }

    /// <summary>Where it was written, for mistakes.</summary>
    public required XElement Source { get; set; }

    /// <summary>Whose names it shares.</summary>
    public required TemplateScope Scope { get; set; }

    /// <summary>For the root of a template with a component: where the names given by its user belong.</summary>
    public TemplateScope? OuterScope { get; set; }

    /// <summary>The template that it is the root of.</summary>
    public string? Key { get; set; }

    public Dictionary<string, string> Values { get; } = [];

    public List<string> Names { get; } = [];

    public List<string> Components { get; } = [];

    public HashSet<string> States { get; } = [];

    public List<XElement> Sets { get; } = [];

    /// <summary>The operations that its words name, and where each was written.</summary>
    public List<(string Word, string Name, XObject Origin)> Operations { get; } = [];

    public List<TemplateNode> Children { get; } = [];

    public bool Active { get; set; } = true;

    /// <summary>Not built with the rest: a field holds it, and code copies it.</summary>
    public bool Pattern { get; set; }

    /// <summary>Number in the order of the file; everything inside has the numbers up to <see cref="End"/>.</summary>
    public int Index { get; private set; }

    public int End { get; private set; }

    public int Number(int next = 0)
    {
        Index = next++;
        foreach (var child in Children)
            next = child.Number(next);
        return End = next;
    }

    public IEnumerable<TemplateNode> All()
    {
        yield return this;
        foreach (var child in Children)
            foreach (var inner in child.All())
                yield return inner;
    }
}

/// <summary>The names of one template: a root with a component keeps them to itself.</summary>
internal sealed class TemplateScope;
