using System.Diagnostics.CodeAnalysis;

namespace Duskhollow;

/// <summary>A component of which the scene holds one, found from everywhere.</summary>
public abstract class SingletonMono<T> : Component
    where T : SingletonMono<T>
{
    private static T? _instance;

    /// <summary>The one component, or null as long as there is none. It is never made here.</summary>
    public static T Instance
    {
        get
        {
            if (_instance.Exists())
                return _instance;
            var found = Game.Current.Root.FindAll<T>(inactive: true);
            _instance = found.FirstOrDefault();
            if (found.Count > 1)
                EngineLog.Error($"There is more than one {typeof(T).Name} in the scene.");
            if (_instance is null)
                EngineLog.Error($"Null instance {typeof(T).Name} in the scene");
            return _instance!;
        }
    }

    /// <summary>Whether nobody has found the component yet; doesn't look for it.</summary>
    public static bool IsNull() => !_instance.Exists();

    protected override void OnDestroyed() => _instance = null;
}

/// <summary>A component that is made when it is first asked for, and outlives the scene.</summary>
public abstract class SingletonPersistent<T> : Component
    where T : SingletonPersistent<T>, new()
{
    private static T? instance;

    [AllowNull]
    public static T Instance
    {
        get
        {
            if (instance.Exists())
                return instance;
            var found = Game.Current.Root.FindAll<T>(inactive: true);
            if (found.Count == 1)
            {
                instance = found[0];
                instance.Object.Name = typeof(T).Name;
                return instance;
            }

            if (found.Count > 1)
            {
                EngineLog.Error($"Class {typeof(T).Name} exists multiple times in violation of singleton pattern. Destroying all copies");
                foreach (var copy in found)
                    copy.Object.DestroyNow();
            }

            return instance = new SceneObject(typeof(T).Name).Add<T>();
        }
        set => instance = value;
    }

    // what has no parent doesn't belong to the scene
    protected override void OnCreate() => Object.SetParent(null);
}

/// <summary>A plain object of which there is one, made when it is first asked for.</summary>
public abstract class Singleton<T>
    where T : Singleton<T>, new()
{
    private static T? _instance;

    public static T Instance => _instance ??= new T();
}
