using SkiaSharp;

namespace Duskhollow;

/// <summary>Where in the element around a rectangle is fixed.</summary>
public enum AnchorPresetType
{
    TopLeft = 0,
    TopMiddle = 1,
    TopRight = 2,
    MiddleLeft = 3,
    Middle = 4,
    MiddleRight = 5,
    Bottomleft = 6,
    BottomMiddle = 7,
    BottomRight = 8,

    /// <summary>Covers the element around.</summary>
    StretchAll = 9,

    // these six count as the lower left corner
    StretchTopHorizontal = 10,
    StretchBottomHorizontal = 11,
    StretchMiddleHorizontal = 12,
    StretchLeftVertical = 13,
    StretchRightVertical = 14,
    StrecthMiddleVertical = 15,
}

// Points are shares of a rectangle, from its lower left corner.
public static partial class Utilities
{
    public static readonly SKPoint PIVOT_TOP_LEFT = new(0, 1);
    public static readonly SKPoint PIVOT_TOP_RIGHT = new(1, 1);
    public static readonly SKPoint PIVOT_TOP_CENTER = new(0.5f, 1);
    public static readonly SKPoint PIVOT_BOTTOM_LEFT = new(0, 0);
    public static readonly SKPoint PIVOT_BOTTOM_RIGHT = new(1, 0);
    public static readonly SKPoint PIVOT_BOTTOM_CENTER = new(0.5f, 0);
    public static readonly SKPoint PIVOT_LEFT = new(0, 0.5f);
    public static readonly SKPoint PIVOT_RIGHT = new(1, 0.5f);
    public static readonly SKPoint PIVOT_CENTER = new(0.5f, 0.5f);

    private static readonly SKPoint[] anchors =
    [
        PIVOT_TOP_LEFT, PIVOT_TOP_CENTER, PIVOT_TOP_RIGHT, PIVOT_LEFT, PIVOT_CENTER, PIVOT_RIGHT, PIVOT_BOTTOM_LEFT, PIVOT_BOTTOM_CENTER, PIVOT_BOTTOM_RIGHT,
    ];

    /// <summary>Switches an object on or off, if it is there.</summary>
    public static void SetActive(SceneObject? thing, bool active)
    {
        if (thing.Exists())
            thing.SetActive(active);
    }

    /// <summary>Tells whether the pointer went down in or beside a panel in this frame. A panel that doesn't show hears nothing.</summary>
    public static void CheckClickedOutSide(Box panel, Action? outside, Action? inside = null)
    {
        var pointer = Game.Current.Pointer;
        if (pointer.WentDown && panel.Object.Active)
            (panel.Contains(pointer.PressedAt) ? inside : outside)?.Invoke();
    }

    public static void SetAnchorPreset(Box rectangle, AnchorPresetType preset)
    {
        var all = preset == AnchorPresetType.StretchAll;
        var point = anchors.ElementAtOrDefault((int)preset);
        rectangle.Placement = rectangle.Placement with { AnchorMin = point, AnchorMax = all ? PIVOT_TOP_RIGHT : point };
        rectangle.Pivot = all ? PIVOT_CENTER : point;
    }

    public static bool IsAnchorPreset(Box rectangle, AnchorPresetType preset)
    {
        var point = anchors.ElementAtOrDefault((int)preset);
        return Near(rectangle.AnchorMax) && Near(rectangle.AnchorMin);

        bool Near(SKPoint anchor) => SKPoint.DistanceSquared(anchor, point) < 1e-10f;
    }

    // the insets of a stretched rectangle
    public static void SetLeft(Box rectangle, float value) => rectangle.OffsetMin = new(value, rectangle.OffsetMin.Y);

    public static void SetRight(Box rectangle, float value) => rectangle.OffsetMax = new(-value, rectangle.OffsetMax.Y);

    public static void SetTop(Box rectangle, float value) => rectangle.OffsetMax = new(rectangle.OffsetMax.X, -value);

    public static void SetBottom(Box rectangle, float value) => rectangle.OffsetMin = new(rectangle.OffsetMin.X, value);

    /// <summary>The middle of a rectangle on the screen.</summary>
    public static SKPoint GetWorldCenter(Box rectangle) =>
        rectangle.WorldCorners() is [var bottomLeft, _, var topRight, _] ? new((bottomLeft.X + topRight.X) / 2, (bottomLeft.Y + topRight.Y) / 2) : default;

    /// <summary>The point round which a drawing was made, as shares of its size.</summary>
    /// <param name="sprite">Where the drawing lies round that point.</param>
    public static SKPoint GetSpritePivot(SKRect sprite) => new(0.5f - (sprite.MidX / sprite.Width), 0.5f - (sprite.MidY / sprite.Height));

    /// <summary>Covers the element around. Without a scale it gets its full size.</summary>
    public static void FitToParent(Box? rectangle, SKPoint scale = default)
    {
        if (!rectangle.Exists() || rectangle.Outer is null)
            return;
        rectangle.Stretch();
        rectangle.Scale = scale == default ? new(1, 1) : scale;
    }

    /// <summary>Destroys everything in an object, at once.</summary>
    public static void ClearChild(SceneObject parent) => parent.DestroyChildren();

    /// <summary>How high a content would be in a text of some width, but at least so high.</summary>
    public static float CalculateLineHeight(Text textComponent, string content, float width, float minHeight)
    {
        var shown = textComponent.Value;
        textComponent.Value = content;
        var height = textComponent.Measure(width, Box.Endless).Height;
        textComponent.Value = shown;
        return Math.Max(height, minHeight);
    }

    /// <summary>How high a content would be in an object's text as wide as it is; can make it so high.</summary>
    public static float SetHeightOfText(SceneObject thing, string content, bool resize)
    {
        var text = thing.Get<Text>()!;
        var height = CalculateLineHeight(text, content, text.Width, 0);
        if (resize)
            text.Height = height;
        return height;
    }

    /// <summary>A window has no notch.</summary>
    public static bool IsDeviceHaveNotch() => false;
}
