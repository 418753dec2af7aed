using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Something on its way from one seat to another.</summary>
public sealed class ThrowItemPrefab : Component
{
    // the figure of the seat for which things are drawn; all figures stand at the lower edge
    private const float FigureWidth = 236;
    private const float FigureHeight = 247;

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
        // larger faces are hit by larger things
        var scale = Growth(to) * SKPoint.Distance(to.ToScreen(default), to.ToScreen(new(1, 0)));
        Box.Scale = new(scale, scale);
        Box.WorldPosition = Face(from);
        Box.WorldTo(Face(to), time_fly).After(time_delay).Ease(Ease.InQuad).Then(() =>
        {
            obj_item.SetActive(false);
            obj_finish?.SetActive(true);
            if (onCompleted is not null)
                Later(onCompleted, timeDelayOnCompleted);
        });
    }

    private static float Growth(Box seat) => Math.Min(seat.Width / FigureWidth, seat.Height / FigureHeight);

    private static SKPoint Face(Box seat) => Engine.Box.ToWorld(seat.ToScreen(new(seat.Width / 2, seat.Height - (Growth(seat) * FigureHeight / 2))));

    public void SetQuantity(int quantity)
    {
        if (_txtQuantity is null)
            return;
        _txtQuantity.Value = "x" + quantity.ToString(CultureInfo.InvariantCulture);
        _txtQuantity.Object.SetActive(quantity > 1);
    }
}
