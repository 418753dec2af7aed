/*
 * Maps the short names used in templates to component types. Add lists the concrete classes of an
 * assembly by name, and Find turns a name into a type on demand and remembers the answer. Add
 * assemblies in order of rising precedence, since the last component of a name wins.
 */
using System.Reflection;
using System.Reflection.Metadata;

namespace Duskhollow.Engine;

/// <summary>Knows the components that templates may name. A type is loaded when it is first asked for: to load them all takes longer than to open a screen.</summary>
public sealed class ComponentTypes
{
    private readonly Dictionary<string, List<(Assembly Assembly, string FullName)>> names = [];
    private readonly Dictionary<string, Type?> found = [];

    /// <summary>Adds all components of an assembly, and those of the engine.</summary>
    public void Add(Assembly assembly)
    {
        // what the game calls the same goes first
        if (names.Count == 0 && assembly != typeof(Component).Assembly)
            Add(typeof(Component).Assembly);
        // An answer found earlier, even "none", may be different with the new assembly.
        found.Clear();
        foreach (var (name, fullName) in ClassesOf(assembly))
        {
            if (!names.TryGetValue(name, out var places))
                names[name] = places = [];
            places.Add((assembly, fullName));
        }
    }

    public Type? Find(string name)
    {
        // Unknown names are remembered as null too. Classes that are no components are sifted out
        // here, so one that shares a component's name doesn't hide it.
        if (!found.TryGetValue(name, out var type))
            found[name] = type = names.GetValueOrDefault(name)?
                .Select(static place => place.Assembly.GetType(place.FullName))
                .LastOrDefault(static type => type?.IsAssignableTo(typeof(Component)) == true);
        return type;
    }

    private static unsafe IEnumerable<(string Name, string FullName)> ClassesOf(Assembly assembly)
    {
        // Reading the metadata loads no types; without it, GetTypes has to load them.
        if (!assembly.TryGetRawMetadata(out var start, out var length))
            return assembly.GetTypes().Where(static type => type is { IsAbstract: false, IsGenericTypeDefinition: false }).Select(static type => (type.Name, type.FullName!)).ToList();
        var reader = new MetadataReader(start, length);
        var classes = new List<(string, string)>(reader.TypeDefinitions.Count);
        foreach (var handle in reader.TypeDefinitions)
        {
            var type = reader.GetTypeDefinition(handle);
            if ((type.Attributes & (TypeAttributes.Abstract | TypeAttributes.Interface)) == 0 && type.GetGenericParameters().Count == 0)
                classes.Add((reader.GetString(type.Name), FullNameOf(reader, type)));
        }

        return classes;
    }

    private static string FullNameOf(MetadataReader reader, TypeDefinition type)
    {
        var name = reader.GetString(type.Name);
        // Assembly.GetType wants nested types with a plus, and their namespace stands on the
        // outermost type: Slot inside Game.Bag becomes "Game.Bag+Slot".
        if (type.GetDeclaringType() is { IsNil: false } outer)
            return $"{FullNameOf(reader, reader.GetTypeDefinition(outer))}+{name}";
        return type.Namespace.IsNil ? name : $"{reader.GetString(type.Namespace)}.{name}";
    }
}
