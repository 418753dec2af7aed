namespace Duskhollow;

/// <summary>Knows where something new waits for the player. Whoever changes it posts a <see cref="RedNotiDataHaveUpdatedSignal"/> afterwards.</summary>
public sealed class RedNotiDataCenter
{
    private readonly Dictionary<string, DateTime> _redNotiData = [];

    /// <summary>There is something new under a key.</summary>
    public void UpdateNotiData(string key) => _redNotiData[key] = GameTime.UtcNow;

    /// <summary>The player has seen it.</summary>
    public void RemoveNotiData(string key) => _redNotiData.Remove(key);

    /// <summary>Since when there is something new; null when there is nothing.</summary>
    public DateTime? GetNotiData(string key) => _redNotiData.TryGetValue(key, out var time) ? time : null;
}

/// <summary>The marks may have to change.</summary>
public sealed record RedNotiDataHaveUpdatedSignal;

/// <summary>A red dot that shows while there is news under all of its keys.</summary>
public sealed class RedNotiView : Component
{
    [FromTemplate] private SceneObject _redNotiObject = null!;
    [FromTemplate(Optional = true)] private List<string> _lsKeyNeedToCheckForNoti = [];

    private RedNotiDataCenter _redNotiDataCenter = null!;

    /// <summary>Stands for other news from now on.</summary>
    public void SetLsKeyNeedToCheckForNoti(List<string> keys)
    {
        _lsKeyNeedToCheckForNoti = keys;
        CheckAndToggleRedNoti(null);
    }

    protected override void OnCreate()
    {
        _redNotiDataCenter = GameInstaller.Instance.GetManager<GameManager>().redNotiDataCenter;
        this.RegisterListener<RedNotiDataHaveUpdatedSignal>(CheckAndToggleRedNoti);
        CheckAndToggleRedNoti(null);
    }

    protected override void OnDestroyed() => this.RemoveListener<RedNotiDataHaveUpdatedSignal>(CheckAndToggleRedNoti);

    private void CheckAndToggleRedNoti(RedNotiDataHaveUpdatedSignal? signal) =>
        _redNotiObject.SetActive(_lsKeyNeedToCheckForNoti.TrueForAll(key => _redNotiDataCenter.GetNotiData(key) <= GameTime.UtcNow));
}
