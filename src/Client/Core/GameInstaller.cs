namespace Duskhollow;

/// <summary>The service locator: holds the managers that live as long as the game, and hands them out by their type.</summary>
public sealed partial class GameInstaller : SingletonMono<GameInstaller>
{
    private readonly SerializableDictionary<Component> _dictManager = new();

    /// <summary>Ends when all managers have started, or when that failed.</summary>
    public Task Started { get; private set; } = Task.CompletedTask;

    /// <summary>The manager of exactly this type.</summary>
    public T GetManager<T>()
        where T : Component => (T)GetManager(typeof(T));

    /// <summary>Says once, before anything is created, which managers there are.</summary>
    internal void Register(IEnumerable<Component> managers)
    {
        _dictManager.entries = [.. managers.Select(manager => new SerializableDictionary<Component>.KeyValueEntry(manager))];
        _dictManager.OnAfterLoad();
        Game.Current.Equip = component => ManagerAttribute.Fill(component, GetManager);
    }

    private Component GetManager(Type type) =>
        _dictManager.Contain(type) ? _dictManager.Get(type) : throw new InvalidOperationException($"Missing {type.Name}");
}
