namespace Duskhollow;

/// <summary>Knows where something new waits for the player. Whoever changes it posts a <see cref="RedNotiDataHaveUpdatedSignal"/> afterwards.</summary>
public sealed class RedNotiDataCenter
{
    private readonly Dictionary<string, DateTime> _redNotiData = [];

    /// <summary>There is something new under a key.</summary>
    public void UpdateNotiData(string key) => _redNotiData[key] = GameTime.UtcNow;

    /// <summary>The player has seen it.</summary>
    public void RemoveNotiData(string key) => _redNotiData.Remove(key);

    /// <summary>Another player has other news.</summary>
    public void Clear() => _redNotiData.Clear();

    /// <summary>Since when there is something new; null when there is nothing.</summary>
    public DateTime? GetNotiData(string key) => _redNotiData.TryGetValue(key, out var time) ? time : null;
}

/// <summary>The marks may have to change.</summary>
public sealed record RedNotiDataHaveUpdatedSignal;
