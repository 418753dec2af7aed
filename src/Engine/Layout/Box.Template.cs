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
}
