namespace Duskhollow;

/// <summary>Grows and fades away each time its picture appears, and hides then.</summary>
public sealed class DisableObjectAfterSeconds : Component
{
    private const float Grown = 1.3f;
    private const float FadeSeconds = 0.1f;

    [FromTemplate(Optional = true)] public float seconds = 0.3f;

    protected override void OnActivated()
    {
        Box.StopTweens();
        (Box.Scale, Box.Alpha) = (new(1, 1), 1);
        Box.ScaleTo(Grown, seconds);
        Box.FadeTo(0, FadeSeconds).After(seconds).Then(() => Object.SetActive(false));
    }
}

/// <summary>Removes its object some seconds after its first frame; 0 lets it stay.</summary>
public sealed class SelfDestruct : Component
{
    [FromTemplate(Optional = true)] public float selfdestruct_in = 4;

    protected override void OnFirstFrame()
    {
        if (selfdestruct_in != 0)
            Object.Destroy(selfdestruct_in);
    }
}

/// <summary>Gives a picture the size in which it was drawn.</summary>
public sealed class SetNativeSizeImage : Component
{
    [FromTemplate(Optional = true)] public float timeDelay = 0.1f;

    protected override void OnCreate() => Later(SetNativeSize, timeDelay);

    private void SetNativeSize()
    {
        if (Object.Get<Image>() is { Sprite: { } sprite } image && Content.Current.Sprites.Size(sprite) is { } size)
            image.Size = size;
    }
}

/// <summary>A panel that closes by its cross and by a tap beside it.</summary>
public class ClosePanel : Component
{
    [FromTemplate(Optional = true)] private Button? closeBtn;
    [FromTemplate(Optional = true)] private Button? blackPanelCloseBtn;

    /// <summary>Lets the panel fade out and removes it.</summary>
    public virtual void onCloseClick() => Assets.UnloadSceneObject(Object);

    protected override void OnCreate()
    {
        foreach (var way in new[] { closeBtn, blackPanelCloseBtn })
            if (way is not null)
                way.Clicked += () => onCloseClick();
    }
}

/// <summary>A list that only the game moves, never the player's hand.</summary>
public sealed class NoDragScrollRect : Component
{
    protected override void OnCreate() => Object.Get<Scroll>()?.Write("drag", "false");
}
