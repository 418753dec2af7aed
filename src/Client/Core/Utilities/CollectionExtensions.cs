using System.Diagnostics.CodeAnalysis;

namespace Duskhollow;

/// <summary>What collections lack.</summary>
public static class CollectionExtensions
{
    /// <summary>Whether there is nothing in it, or no collection at all.</summary>
    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IReadOnlyCollection<T>? self) => self is null || self.Count == 0;

    /// <summary>Whether an element is equal to the item, by the item's own judgement.</summary>
    public static bool Contains<T>(this IReadOnlyCollection<T> self, T item)
    {
        foreach (var element in self)
            if (item is not null && EqualityComparer<T>.Default.Equals(item, element))
                return true;
        return false;
    }

    /// <summary>The value of a key; a missing one is added as new.</summary>
    public static TValue GetDefault<TKey, TValue>(this IDictionary<TKey, TValue> self, TKey key)
        where TValue : new() => self.TryGetValue(key, out var value) ? value : self[key] = new TValue();

    /// <summary>The value of a key; a missing one is added with the default.</summary>
    public static TValue GetDefault<TKey, TValue>(this IDictionary<TKey, TValue> self, TKey key, TValue defaultValue) =>
        self.TryGetValue(key, out var value) ? value : self[key] = defaultValue;

    /// <summary>The first item of each id.</summary>
    public static IEnumerable<TItem> Distinct<TItem, TId>(this IEnumerable<TItem> self, Func<TItem, TId> getId) => self.DistinctBy(getId);

    /// <summary>A set of the items. A missing source is an error unless one of the flags says otherwise.</summary>
    /// <param name="self">The items.</param>
    /// <param name="allowNull">Nothing stays nothing.</param>
    /// <param name="avoidClone">What is a set already is given back itself.</param>
    /// <param name="nullAsEmpty">Nothing becomes an empty set.</param>
    [return: NotNullIfNotNull(nameof(self))]
    public static HashSet<T>? ToHashSet<T>(this IEnumerable<T>? self, bool allowNull = false, bool avoidClone = false, bool nullAsEmpty = false)
    {
        if (allowNull && nullAsEmpty)
            throw new ArgumentException("allowNull and nullAsEmpty cannot both be true.");
        if (self is null)
            return allowNull ? null : nullAsEmpty ? [] : throw new ArgumentNullException(nameof(self));
        return avoidClone && self is HashSet<T> set ? set : new HashSet<T>(self);
    }

    /// <summary>Copies items into an array, which is replaced by a longer one when it has to be.</summary>
    public static void Copy<T, U>(this IReadOnlyList<T> source, [NotNull] ref U[]? destination, int sourceIndex = 0, int destinationIndex = 0, int? length = null, bool eraseRemainder = false)
    {
        var count = length ?? source.Count - sourceIndex;
        var end = destinationIndex + count;
        if (destination is null || destination.Length < end)
        {
            var longer = new U[end];
            destination?.AsSpan(0, Math.Min(destinationIndex, destination.Length)).CopyTo(longer);
            destination = longer;
        }

        if (source is T[] array)
            Array.Copy(array, sourceIndex, destination, destinationIndex, count);
        else
            for (var i = 0; i < count; i++)
                destination[destinationIndex + i] = (U)(object)source[sourceIndex + i]!;
        if (eraseRemainder && end < destination.Length)
            destination.Clear(end);
    }

    /// <summary>Sets a part of an array to the default.</summary>
    public static void Clear<T>(this T[] array, int startIndex = 0, int? length = null) => Array.Clear(array, startIndex, length ?? array.Length - startIndex);
}
