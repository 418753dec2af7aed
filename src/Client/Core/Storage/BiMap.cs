namespace Duskhollow;

/// <summary>A bidirectional map: pairs that can be looked up from both sides.</summary>
public sealed class BiMap<T1, T2>
    where T1 : notnull
    where T2 : notnull
{
    private readonly Dictionary<T1, T2> _forward = [];
    private readonly Dictionary<T2, T1> _reverse = [];

    public BiMap()
    {
        Forward = new(_forward);
        Reverse = new(_reverse);
    }

    public Indexer<T1, T2> Forward { get; set; }

    public Indexer<T2, T1> Reverse { get; set; }

    /// <summary>Adds a pair of which neither side is there yet.</summary>
    public void Add(T1 t1, T2 t2)
    {
        if (_forward.ContainsKey(t1) || _reverse.ContainsKey(t2))
            throw new ArgumentException($"{t1} or {t2} is paired already");
        _forward.Add(t1, t2);
        _reverse.Add(t2, t1);
    }

    public void Remove(T1 t1)
    {
        _reverse.Remove(_forward[t1]);
        _forward.Remove(t1);
    }

    public void Remove(T2 t2)
    {
        _forward.Remove(_reverse[t2]);
        _reverse.Remove(t2);
    }

    /// <summary>One direction of the map.</summary>
    public sealed class Indexer<T3, T4>(Dictionary<T3, T4> dictionary)
        where T3 : notnull
    {
        /// <summary>Setting a value changes this direction alone.</summary>
        public T4 this[T3 key]
        {
            get => dictionary[key];
            set => dictionary[key] = value;
        }

        public bool Contains(T3 key) => dictionary.ContainsKey(key);
    }
}
