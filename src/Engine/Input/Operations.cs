using System.Reflection;

namespace Duskhollow.Engine;

/// <summary>Event handlers: the operations of components that templates name, click="Hide".</summary>
internal static class Operations
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The words of a template that name an operation.</summary>
    public static readonly string[] Words = ["click", "change", "submit"];

    /// <summary>Calls what the template names in a word, on the nearest component around that has it. False when it names nothing.</summary>
    /// <param name="value">Goes along if the operation takes one.</param>
    public static bool Call(Box from, string word, object? value = null)
    {
        if (from.Written(word) is not { Length: > 0 } name)
            return false;
        if (!CallNamed(from, name, value))
            Game.Current.Report(new MissingMethodException($"nothing around {from.Object} has an operation '{name}'"));
        return true;
    }

    /// <summary>Calls an operation by its name on the nearest component around that has it. False when nothing has.</summary>
    public static bool CallNamed(Box from, string name, object? value = null)
    {
        for (var at = from.Object; at is not null; at = at.Parent)
            foreach (var component in at.Components)
                if (Find(component.GetType(), name, value?.GetType()) is { } operation)
                {
                    Invoke(operation, component, value);
                    return true;
                }

        return false;
    }

    /// <summary>The operation of that name that a component brings along, besides those that all elements have.</summary>
    /// <param name="value">Type of what is at hand; an operation may also do without.</param>
    public static MethodInfo? Find(Type type, string name, Type? value)
    {
        for (var at = type; at is not null && at != typeof(Component) && !IsElement(at); at = at.BaseType)
            foreach (var member in at.GetMember(name, MemberTypes.Method, Own))
                if (member is MethodInfo { IsGenericMethodDefinition: false } method && Takes(method.GetParameters(), value))
                    return method;
        return null;
    }

    /// <summary>What an element gives along with a word, or null.</summary>
    public static Type? ValueOf(Type element, string word) =>
        word == "click" ? null : element.IsAssignableTo(typeof(Toggle)) ? typeof(bool) : element.IsAssignableTo(typeof(Bar)) ? typeof(float) : typeof(string);

    private static bool IsElement(Type type) => type.IsAssignableTo(typeof(Box)) && type.Assembly == typeof(Box).Assembly;

    private static bool Takes(ParameterInfo[] parameters, Type? value)
    {
        for (var i = 0; i < parameters.Length; i++)
            if (!parameters[i].IsOptional && !(i == 0 && value is not null && parameters[0].ParameterType.IsAssignableFrom(value)))
                return false;
        return true;
    }

    private static void Invoke(MethodInfo operation, Component component, object? value)
    {
        var parameters = operation.GetParameters();
        var arguments = new object?[parameters.Length];
        for (var i = 0; i < arguments.Length; i++)
            arguments[i] = i == 0 && value is not null && parameters[0].ParameterType.IsInstanceOfType(value) ? value : Type.Missing;
        if (operation.Invoke(component, BindingFlags.OptionalParamBinding | BindingFlags.DoNotWrapExceptions, null, arguments, null) is Task task)
            Watch(task);
    }

    private static async void Watch(Task task)
    {
        try
        {
            await task;
        }
        catch (OperationCanceledException)
        {
            // whatever it waited for is gone
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }
}
