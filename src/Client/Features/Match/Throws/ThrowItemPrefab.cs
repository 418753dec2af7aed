using System.Globalization;

namespace Duskhollow;

/// <summary>Something on its way from one seat to another.</summary>
public sealed class ThrowItemPrefab : Component
{
    [FromTemplate(Optional = true)] private Text? _txtQuantity;
    [FromTemplate] private SceneObject obj_item = null!;
    [FromTemplate(Optional = true)] private SceneObject? obj_finish;
    [FromTemplate(Optional = true)] private float timeDelayOnCompleted;
    [FromTemplate(Optional = true)] private float time_delay = 2;
    [FromTemplate(Optional = true)] private float time_fly = 1;

    /// <summary>Lets it fly, faster and faster.</summary>
    /// <param name="onCompleted">Called a moment after it has arrived.</param>
    public void SetData(Box from, Box to, Action? onCompleted)
    {
        Box.WorldPosition = Utilities.GetWorldCenter(from);
        Box.WorldTo(Utilities.GetWorldCenter(to), time_fly).After(time_delay).Ease(Ease.InQuad).Then(() =>
        {
            obj_item.SetActive(false);
            obj_finish?.SetActive(true);
            if (onCompleted is not null)
                Later(onCompleted, timeDelayOnCompleted);
        });
    }

    public void SetQuantity(int quantity)
    {
        if (_txtQuantity is null)
            return;
        _txtQuantity.Value = "x" + quantity.ToString(CultureInfo.InvariantCulture);
        _txtQuantity.Object.SetActive(quantity > 1);
    }
}
