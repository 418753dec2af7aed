using System.Collections.Immutable;

namespace Duskhollow;

/// <summary>
/// The event bus: brings signals to those who listen for their type, at once and in the order in which they registered. A component
/// listens to a type at most once, and until it is destroyed.
/// </summary>
public sealed class EventDispatcher
{
    private const string TAG = "EventDispatcher";

    // a list is replaced, never changed, so a listener may come or go while a signal is on its way
    private readonly Dictionary<Type, ImmutableArray<CallbackDescriptor>> _dictListener = [];
    private readonly HashSet<Component> watched = [];

    public void RegisterListener(Type eventType, Action<object?> callback, Component target, string actionName)
    {
        var callbacks = _dictListener.GetValueOrDefault(eventType, []);
        if (Find(callbacks, target) is not null)
        {
            Log.Error(TAG, $"RegisterListener Already have callback key {Key(eventType, target)}");
            return;
        }

        _dictListener[eventType] = callbacks.Add(new CallbackDescriptor(target, callback, actionName));
        if (watched.Add(target))
            target.Gone += () => Forget(target);
    }

    public void PostEvent(Type eventType, object? signal)
    {
        // whoever posts doesn't care whether somebody listens
        foreach (var item in _dictListener.GetValueOrDefault(eventType, []))
        {
            if (item.Removed)
                continue;
            try
            {
                item.Callback(signal);
            }
            catch (Exception error)
            {
                Log.ErrorWithDetail(TAG, $"PostEvent: item.ActionName={item.ActionName} invoke failed with error={error.Message}", $"trace={error.StackTrace}");
            }
        }
    }

    public void RemoveListener(Type eventType, Component target)
    {
        if (!_dictListener.TryGetValue(eventType, out var callbacks))
        {
            Log.Warning(TAG, $"RemoveListener, not found key : {eventType.FullName}");
            return;
        }

        if (Find(callbacks, target) is not { } found)
        {
            Log.Error("RemoveListener", $"Not have callback key {Key(eventType, target)}");
            return;
        }

        Remove(eventType, callbacks, found);
    }

    /// <summary>Forgets everybody.</summary>
    public void ClearAllListener() => _dictListener.Clear();

    private void Forget(Component target)
    {
        watched.Remove(target);
        foreach (var (eventType, callbacks) in _dictListener.ToArray())
            if (Find(callbacks, target) is { } found)
                Remove(eventType, callbacks, found);
    }

    private void Remove(Type eventType, ImmutableArray<CallbackDescriptor> callbacks, CallbackDescriptor found)
    {
        // the signal that is on its way doesn't reach it any more either
        found.Removed = true;
        _dictListener[eventType] = callbacks.Remove(found);
    }

    private static CallbackDescriptor? Find(ImmutableArray<CallbackDescriptor> callbacks, Component target)
    {
        foreach (var item in callbacks)
            if (item.Target == target)
                return item;
        return null;
    }

    private static string Key(Type eventType, Component target) => $"{eventType.Name}_{target.GetType().Name}_{target.Object.Id}";

    private sealed class CallbackDescriptor(Component target, Action<object?> callback, string actionName)
    {
        public Component Target => target;

        public Action<object?> Callback => callback;

        public string ActionName => actionName;

        public bool Removed { get; set; }
    }
}

/// <summary>The one signal bus of the game, as operations of every component.</summary>
public static class EventDispatcherExtension
{
    private static readonly EventDispatcher _eventDispatcher = new();

    /// <summary>Listens to signals of type <typeparamref name="T"/> until <see cref="RemoveListener{T}"/>, at the latest until the component is destroyed.</summary>
    public static void RegisterListener<T>(this Component target, Action<T> callback) =>
        _eventDispatcher.RegisterListener(typeof(T), signal => callback((T)signal!), target, callback.Method.Name);

    public static void RemoveListener<T>(this Component target, Action<T> callback) => _eventDispatcher.RemoveListener(typeof(T), target);

    /// <summary>Tells all listeners of exactly the type <typeparamref name="T"/>.</summary>
    public static void PostEvent<T>(this Component sender, T signal) => _eventDispatcher.PostEvent(typeof(T), signal);
}
