using SkiaSharp;

namespace Duskhollow;

/// <summary>From which corner of its button a menu grows.</summary>
public enum ShowAnimationType
{
    BottomLeftPivotScale = 0,
    TopLeftPivotScale = 1,
    TopRightPivotScale = 2,
    BottomRightPivotScale = 3,
    BottomLeftSideScale = 4,
    TopLeftSideScale = 5,
    TopRightSideScale = 6,
    BottomRightSideScale = 7,
}

/// <summary>A small menu that grows out of a corner of its button.</summary>
public abstract class ContextMenu : Component
{
    private const string TAG = nameof(ContextMenu);

    // corners of a button, as Box.WorldCorners gives them
    private const int BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3;

    private static readonly Dictionary<ShowAnimationType, (int Corner, SKPoint Pivot)> places = new()
    {
        [ShowAnimationType.BottomLeftPivotScale] = (TopLeft, Constant.PIVOT_BOTTOM_LEFT),
        [ShowAnimationType.TopLeftPivotScale] = (BottomLeft, Constant.PIVOT_TOP_LEFT),
        [ShowAnimationType.TopRightPivotScale] = (BottomRight, Constant.PIVOT_TOP_RIGHT),
        [ShowAnimationType.BottomRightPivotScale] = (TopRight, Constant.PIVOT_BOTTOM_RIGHT),
        [ShowAnimationType.BottomLeftSideScale] = (BottomRight, Constant.PIVOT_BOTTOM_RIGHT),
        [ShowAnimationType.TopLeftSideScale] = (TopRight, Constant.PIVOT_TOP_LEFT),
        [ShowAnimationType.TopRightSideScale] = (TopLeft, Constant.PIVOT_TOP_RIGHT),
        [ShowAnimationType.BottomRightSideScale] = (BottomLeft, Constant.PIVOT_BOTTOM_LEFT),
    };

    [FromTemplate] protected Button _btnTapOut = null!;
    [FromTemplate] protected Box _canvasGroup = null!;
    [FromTemplate] protected Box _rtContextMenu = null!;
    [FromTemplate(Optional = true)] protected float _fadeAnimationDuration = 0.5f;
    [FromTemplate(Optional = true)] protected float _scalingAnimationDuration = 1;
    [FromTemplate(Optional = true)] protected Ease _scalingAnimationEaseType = Ease.OutBack;

    /// <summary>Whether it has grown to its full size.</summary>
    protected bool _isAnimationCompleted { get; private set; }

    /// <summary>Where a menu stands at a button, and around which corner of itself it grows.</summary>
    internal static (SKPoint Position, SKPoint Pivot) PlaceAt(Box button, ShowAnimationType animationType)
    {
        if (places.TryGetValue(animationType, out var place))
            return (button.WorldCorners()[place.Corner], place.Pivot);
        Log.Error(TAG, $"GetContextMenuPivot: animationType={animationType} unsupport");
        return (default, Constant.PIVOT_CENTER);
    }

    /// <param name="position">Where its pivot stands on the screen.</param>
    public virtual void Show(SKPoint position, SKPoint pivot)
    {
        _canvasGroup.Alpha = 0;
        _rtContextMenu.Scale = default;
        _rtContextMenu.Pivot = pivot;
        _rtContextMenu.WorldPosition = position;
        Object.SetActive(true);
        new Sequence(this)
            .Append(_canvasGroup.FadeTo(1, _fadeAnimationDuration))
            .Join(_rtContextMenu.ScaleTo(1, _scalingAnimationDuration).Ease(_scalingAnimationEaseType))
            .Then(OnShowCompleted);
    }

    public virtual void Hide() => _canvasGroup.FadeTo(0, _fadeAnimationDuration)
        .Then(() => Assets.UnloadSceneObject(Object));

    protected virtual void OnShowCompleted() => _isAnimationCompleted = true;

    protected override void OnCreate()
    {
        _btnTapOut.Clicked += Hide;
        Game.Current.Keyboard.ListenForBack(_btnTapOut);
    }

    protected override void OnDestroyed() => _btnTapOut.ClearClicked();
}

/// <summary>What a list knows of one of its rows.</summary>
public class BaseDataCollectionRow
{
    public float Height { get; set; } = 100;

    /// <summary>Which kind of row it is; each screen numbers its own.</summary>
    public int RowType { get; set; }

    public object? data { get; set; }

    public int id { get; set; }
}

/// <summary>A row that fills itself from its record.</summary>
public abstract class BaseCollectionRow : Component
{
    public abstract void SetData(BaseDataCollectionRow data);
}
