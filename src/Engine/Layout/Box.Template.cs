namespace Duskhollow.Engine;

public partial class Box
{
    /// <summary>What it was built from.</summary>
    internal TemplateNode? Node { get; private set; }

    /// <summary>Takes over what the template says of it.</summary>
    internal void Begin(TemplateNode node)
    {
        Node = node;
        own = node.Values;
        if (node.States.Count > 0)
            states = [.. node.States];
    }

    /// <summary>The template has changed while this shows: its words count, as far as the same elements are still there.</summary>
    internal void TakeOver(TemplateNode node)
    {
        var before = Node!;
        var inside = Object.Children.Where(static child => child.Box?.Node is not null).ToLookup(static child => child.Box!.Node, static child => child.Box!);
        // what the user of the template said on its root stays
        foreach (var (word, value) in node.Values)
            if (node.Key is null || !before.Source.Attributes(word).Any())
                Write(word, value);
        // code may have moved some of them elsewhere
        foreach (var (old, child) in before.Children.Zip(node.Children))
            if (!child.Pattern && old.Element == child.Element)
                inside[old].FirstOrDefault()?.TakeOver(child);
        Node = node;
        Restyle();
    }
}
