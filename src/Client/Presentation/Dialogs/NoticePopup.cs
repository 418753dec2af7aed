using System.Globalization;

namespace Duskhollow;

/// <summary>A line of text that comes and goes by itself.</summary>
public sealed class NoticePopup : Component
{
    private const float LeaveSeconds = 0.4f;
    private const float Gap = 14;

    [FromTemplate] private Text _txtDesc = null!;

    private bool isLeaving;

    /// <param name="seconds">How long it stays.</param>
    public void Init(string des, float seconds)
    {
        _txtDesc.Value = des;
        StandBelowOthers();
        Later(UnloadSceneObject, seconds);
    }

    // what is still being read isn't covered; the same text twice is one
    private void StandBelowOthers()
    {
        var top = 0f;
        Game.Current.LayoutNow();
        foreach (var other in Object.Parent!.Children.ToList())
        {
            if (other == Object || other.Get<NoticePopup>() is not { isLeaving: false } notice)
                continue;
            if (notice._txtDesc.Value == _txtDesc.Value)
                other.Destroy();
            else
                top = Math.Max(top, notice.Box.Frame.Bottom + Gap);
        }

        if (top > 0)
            Box.Write("top", top.ToString(CultureInfo.InvariantCulture));
    }

    private void UnloadSceneObject()
    {
        isLeaving = true;
        Box.ShiftTo(new(0, -100), LeaveSeconds);
        GameInstaller.Instance.GetManager<AssetsManager>().UnloadSceneObject(Object, fadeSeconds: LeaveSeconds);
    }
}
