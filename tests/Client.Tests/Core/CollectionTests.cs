/*
 * Pins down the edge cases of the collection helpers: duplicate keys in an authored map, the two
 * directions of a BiMap, copying into arrays that may be too short, and lookups and sets that meet
 * missing or repeated items. The bed collects the log, which is where the duplicate keys are
 * reported.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class CollectionTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void Authored_maps_tell_keys_that_are_there_twice()
    {
        var map = new SerializableDictionary<TypeSkin, string> { _lsEntry = [new(TypeSkin.hat, "a"), new(TypeSkin.face, "b"), new(TypeSkin.hat, "c"), new(TypeSkin.body, "d")] };
        map.OnBeforeSave();
        Assert.EndsWith("keys has duplicates { Element = hat, Count = 2 }", Assert.Single(bed.Lines));
        // Loading stops at the second hat. Hat and face are in by then, while body, which stands
        // after it, is missing; the checks below build on that half-filled map.
        Assert.Throws<ArgumentException>(map.OnAfterLoad);
        Assert.Equal([TypeSkin.hat, TypeSkin.face], map.Select(pair => pair.Key));
        // Adding a key that is there neither throws nor replaces: hat keeps "a".
        map.Add(TypeSkin.hat, "new");
        Assert.Equal("a", map.Get(TypeSkin.hat));
        Assert.Equal("Not Contain Key body", Assert.Throws<KeyNotFoundException>(() => map.Get(TypeSkin.body)).Message);
    }

    [Fact]
    public void Pairs_stay_in_step()
    {
        var map = new BiMap<int, string>();
        map.Add(1, "a");
        // The value "a" is taken, so the pair is refused as a whole and key 2 must not remain in
        // the forward direction.
        Assert.Throws<ArgumentException>(() => map.Add(2, "a"));
        Assert.False(map.Forward.Contains(2));
        Assert.Equal((1, "a"), (map.Reverse["a"], map.Forward[1]));
        map.Remove("a");
        Assert.Equal((false, false), (map.Forward.Contains(1), map.Reverse.Contains("a")));
    }

    [Fact]
    public void Arrays_grow_when_they_have_to()
    {
        int[]? grown = null;
        // A null target is created with room for the offset and the items: 2 + 3 = 5 places, the
        // first two zero.
        new[] { 1, 2, 3 }.Copy(ref grown, destinationIndex: 2);
        Assert.Equal([0, 0, 1, 2, 3], grown);
        int[]? kept = [9, 9, 9, 9, 9, 9];
        // Six places are enough for 1 + 2, so the length stays. Erasing clears what follows the
        // copied items and spares the 9 before them.
        new List<int> { 1, 2 }.Copy(ref kept, destinationIndex: 1, eraseRemainder: true);
        Assert.Equal([9, 1, 2, 0, 0, 0], kept);
    }

    [Fact]
    public void Missing_keys_and_repeated_ids()
    {
        var lists = new Dictionary<string, List<int>>();
        // The list made for a missing key is also stored, otherwise the next lookup would find an
        // empty one.
        lists.GetDefault("a").Add(1);
        Assert.Single(lists.GetDefault("a"));
        // The first character is the key, so "1c" falls to "1a", which came first.
        Assert.Equal(["1a", "2b"], new[] { "1a", "2b", "1c" }.Distinct(text => text[0]));
        var set = new HashSet<int> { 1 };
        Assert.Same(set, set.ToHashSet(avoidClone: true));
        Assert.Null(((List<int>?)null).ToHashSet(allowNull: true));
        // Without allowNull a null source throws, even when no copy is wanted.
        Assert.Throws<ArgumentNullException>(() => ((List<int>?)null).ToHashSet(avoidClone: true));
    }
}
