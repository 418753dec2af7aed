namespace Duskhollow.Engine;

/// <summary>An object pool: keeps things for reuse. They stand at the top of the tree until somebody gives them a parent.</summary>
public sealed class Pool<T>(Func<T> make, Action<T>? reuse = null, Action<T>? unuse = null)
    where T : Component
{
    private readonly Stack<T> idle = new();

    /// <summary>Hands out an idle one, or a new one.</summary>
    public T Reuse()
    {
        T? thing = null;
        while (thing is null && idle.TryPop(out var found))
            thing = found.Exists() ? found : null;
        thing ??= make();
        thing.Object.SetActive(true);
        reuse?.Invoke(thing);
        return thing;
    }

    /// <summary>Takes one back and hides it.</summary>
    public void Unuse(T thing)
    {
        if (!thing.Exists() || idle.Contains(thing))
            return;
        unuse?.Invoke(thing);
        thing.Object.SetActive(false);
        thing.Object.SetParent(null);
        idle.Push(thing);
    }
}
