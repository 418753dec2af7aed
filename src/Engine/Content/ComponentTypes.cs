using System.Reflection;

namespace Duskhollow.Engine;

/// <summary>Knows the components that templates may name.</summary>
public sealed class ComponentTypes
{
    private readonly Dictionary<string, Type> types = [];

    /// <summary>Adds all components of an assembly, and those of the engine.</summary>
    public void Add(Assembly assembly)
    {
        // what the game calls the same goes first
        if (types.Count == 0 && assembly != typeof(Component).Assembly)
            Add(typeof(Component).Assembly);
        foreach (var type in assembly.GetTypes())
            if (type.IsAssignableTo(typeof(Component)) && !type.IsAbstract && !type.IsGenericTypeDefinition)
                types[type.Name] = type;
    }

    /// <summary>Whether any were added: without them, templates show but do nothing.</summary>
    public bool Any => types.Count > 0;

    public Type? Find(string name) => types.GetValueOrDefault(name);
}
