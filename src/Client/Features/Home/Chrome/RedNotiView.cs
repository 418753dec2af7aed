namespace Duskhollow;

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
        _redNotiDataCenter = Screens.redNotiDataCenter;
        this.RegisterListener<RedNotiDataHaveUpdatedSignal>(CheckAndToggleRedNoti);
        CheckAndToggleRedNoti(null);
    }

    private void CheckAndToggleRedNoti(RedNotiDataHaveUpdatedSignal? signal) =>
        _redNotiObject.SetActive(_lsKeyNeedToCheckForNoti.TrueForAll(key => _redNotiDataCenter.GetNotiData(key) <= GameTime.UtcNow));
}
