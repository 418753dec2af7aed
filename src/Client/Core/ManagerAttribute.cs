using System.Collections.Concurrent;
using System.Reflection;

namespace Duskhollow;

/// <summary>Dependency injection: the game fills the field with the manager of its type, before <c>OnCreate</c>.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ManagerAttribute : Attribute
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, (Type Manager, Action<object, object> Set)[]> members = [];

    /// <summary>Fills all marked members of a component, also the private ones of its base classes.</summary>
    internal static void Fill(Component component, Func<Type, Component> manager)
    {
        foreach (var member in members.GetOrAdd(component.GetType(), static type => [.. Marked(type)]))
            member.Set(component, manager(member.Manager));
    }

    private static IEnumerable<(Type Manager, Action<object, object> Set)> Marked(Type type)
    {
        for (var home = type; home is not null && home != typeof(Component); home = home.BaseType)
        {
            foreach (var field in home.GetFields(Own).Where(static field => field.IsDefined(typeof(ManagerAttribute))))
                yield return (field.FieldType, field.SetValue);
            foreach (var property in home.GetProperties(Own).Where(static property => property.IsDefined(typeof(ManagerAttribute))))
                yield return (property.PropertyType, property.SetValue);
        }
    }
}
