/*
 * Turns the text of XML attributes into typed values and stores them in the fields of components.
 * Set reaches the field through the getter and setter that its caller passes: a plain name is read
 * and set whole, while a dotted one is followed by reflection into the object that the field
 * holds. Read picks a parser by type, calling itself for the items of a list and Vector for points
 * and sizes, and answers null for text that doesn't fit.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Xml.Linq;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Reads the plain values that templates give to components.</summary>
internal static class PlainValues
{
    /// <summary>Puts a value into a field. A dot in its name reaches into the record that the field holds.</summary>
    public static void Set(Component owner, Type type, Func<object?> get, Action<object?> set, XAttribute value)
    {
        // In "a.b" the first part is the field itself, which get and set already reach, so the
        // walk below starts at index 1.
        var path = value.Name.LocalName.Split('.');
        if (path.Length == 1)
        {
            if (Read(type, value.Value) is { } read)
                set(read);
            else
                Content.Current.Mistakes.Add(value, $"{owner.GetType().Name} can't read {value.Name.LocalName}=\"{value.Value}\"");
            return;
        }

        var record = get();
        // The new record is stored before the walk, so that what is set inside it belongs to the
        // component.
        if (record is null)
            set(record = Activator.CreateInstance(type));
        for (var i = 1; i < path.Length && record is not null; i++)
        {
            var field = record.GetType().GetField(path[i], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
            var property = record.GetType().GetProperty(path[i], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic);
            var inner = field?.FieldType ?? property?.PropertyType;
            if (inner is null)
            {
                Content.Current.Mistakes.Add(value, $"{record.GetType().Name} has no '{path[i]}'");
                return;
            }

            if (i == path.Length - 1)
            {
                var read = Read(inner, value.Value);
                field?.SetValue(record, read);
                property?.SetValue(record, read);
                return;
            }

            record = field?.GetValue(record) ?? property?.GetValue(record);
        }
    }

    /// <summary>A text as a value of some type; null when it isn't one.</summary>
    public static object? Read(Type type, string text)
    {
        text = text.Trim();
        // An int? is read like an int.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return bool.TryParse(text, out var flag) ? flag : null;
        if (type.IsEnum)
            return Enum.TryParse(type, text, true, out var word) ? word : null;
        if (type == typeof(SKColor))
            return Content.Current.Styles.Paints.Color(text);
        if (type == typeof(Curve))
            return Curve.Parse(text);
        // This has to stand after bool, which is primitive too. ChangeType rounds to the nearest
        // even number at a half, so 2.5 becomes 2 in an int.
        if (type.IsPrimitive)
            return Length.Number(text, out var number) ? Convert.ChangeType(number, type, System.Globalization.CultureInfo.InvariantCulture) : null;
        if (type == typeof(SKPoint) || type == typeof(SKSize) || type == typeof(Vector2) || type == typeof(Vector3))
            return Vector(type, text);
        if (type.IsArray || (type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type)))
        {
            var item = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            // Empty items are dropped, so "1,,2" has two items and an empty text gives an empty
            // array. One item that can't be read makes the whole list null.
            var parts = text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
            var array = Array.CreateInstance(item, parts.Length);
            for (var i = 0; i < parts.Length; i++)
                if (Read(item, parts[i]) is { } value)
                    array.SetValue(value, i);
                else
                    return null;
            // A field of an interface type takes the array itself; a class such as List<T> is
            // built from it.
            return type.IsArray || type.IsInterface ? array : Activator.CreateInstance(type, array);
        }

        return null;
    }

    private static object? Vector(Type type, string text)
    {
        var n = new List<float>();
        foreach (var part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (Length.Number(part, out var number))
                n.Add(number);
            else
                return null;
        // Missing numbers count as zero, so "4" as a point is (4, 0); numbers beyond those that
        // the type needs are ignored.
        while (n.Count < 3)
            n.Add(0);
        return type == typeof(SKPoint) ? new SKPoint(n[0], n[1])
            : type == typeof(SKSize) ? new SKSize(n[0], n[1])
            : type == typeof(Vector2) ? new Vector2(n[0], n[1])
            : new Vector3(n[0], n[1], n[2]);
    }
}
