namespace Duskhollow;

/// <summary>A line of text that comes and goes by itself.</summary>
public sealed class NoticePopup : Component
{
    private const float LeaveSeconds = 0.4f;

    [FromTemplate] private Text _txtDesc = null!;

    /// <param name="seconds">How long it stays.</param>
    public void Init(string des, float seconds)
    {
        _txtDesc.Value = des;
        Later(UnloadSceneObject, seconds);
    }

    /// <summary>Lets it go before its time.</summary>
    public void UnloadSceneObject()
    {
        Box.ShiftTo(new(0, -100), LeaveSeconds);
        GameInstaller.Instance.GetManager<AssetsManager>().UnloadSceneObject(Object, fadeSeconds: LeaveSeconds);
    }
}
