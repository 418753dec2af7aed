using SkiaSharp;

namespace Duskhollow;

/// <summary>Plays the parts of a moving picture by their names, and tells when they begin and end. It stands beside the picture, on the same element.</summary>
public sealed class SpineAnimationController : Component
{
    private const string TAG = nameof(SpineAnimationController);

    private Effect? _skeletonGraphic;

    /// <summary>Told the name of an animation that begins.</summary>
    public event Action<string>? OnAnimationStart;

    /// <summary>Told the name of an animation that is over; one that goes round and round never is.</summary>
    public event Action<string>? OnAnimationComplete;

    /// <summary>Plays an animation in place of the one that plays.</summary>
    public void PlayAnimation(string animationName, bool isLoop)
    {
        if (_skeletonGraphic?.Play(animationName, isLoop) != true)
            Log.Warning(TAG, $"gameObject={Object.Name} animation={animationName} not found");
    }

    /// <summary>Chooses which of its looks it shows.</summary>
    public void SetSkinName(string skinName)
    {
        if (string.IsNullOrEmpty(skinName))
            Log.Warning(TAG, $"SetInitialSkinName: gameObject={Object.Name} try set null skin name");
        else
            _skeletonGraphic?.Dress(skinName);
    }

    public void SetGraphicColor(SKColor color)
    {
        if (_skeletonGraphic is null)
            Log.Error(TAG, "SetGraphicColor: skeletonGraphic = null");
        else
            _skeletonGraphic.Tint = color;
    }

    /// <summary>Starts the running animation over.</summary>
    public void ResetAnimation()
    {
        if (_skeletonGraphic is null)
            Log.Warning(TAG, "ResetAnimation: Try to reset when Skeleton=null");
        else
            _skeletonGraphic.Rewind();
    }

    /// <summary>Ends everything and shows the picture as it was before.</summary>
    public void ResetToSetupPose()
    {
        if (_skeletonGraphic is null)
            Log.Warning(TAG, "ResetToSetupPose: Try to reset when Skeleton=null");
        else
            _skeletonGraphic.Stop();
    }

    /// <summary>Jumps to the last picture of the running animation, which completes it.</summary>
    public void CompleteCurrentAnimation()
    {
        if (_skeletonGraphic?.IsPlaying == true)
            _skeletonGraphic.JumpToEnd();
        else
            Log.Warning(TAG, "CompleteCurrentAnimation: try to end animation when none is playing");
    }

    /// <summary>A point that moves with the picture, on the screen; the middle of the picture when it has none of that name.</summary>
    public SKPoint GetBoneWorldPosition(string boneName) => _skeletonGraphic?.PlaceOf(boneName) ?? Box.WorldPosition;

    protected override void OnCreate()
    {
        _skeletonGraphic = Object.Get<Effect>();
        if (_skeletonGraphic is null)
            return;
        _skeletonGraphic.Sounded += HandleAnimationStateEvent;
        _skeletonGraphic.Started += HandleAnimationStateStart;
        _skeletonGraphic.Completed += HandleAnimationStateComplete;
    }

    protected override void OnDestroyed()
    {
        if (_skeletonGraphic is null)
            return;
        _skeletonGraphic.Sounded -= HandleAnimationStateEvent;
        _skeletonGraphic.Started -= HandleAnimationStateStart;
        _skeletonGraphic.Completed -= HandleAnimationStateComplete;
    }

    // a sound may be named with the ending of its file
    private void HandleAnimationStateEvent(string audioPath)
    {
        if (audioPath.Length == 0)
            return;
        var pieces = audioPath.Split('.');
        if (pieces.Length > 2)
            Log.Warning(TAG, $"HandleAnimationStateEvent audioPath={audioPath} incorrect format");
        else
            Sounds.PlaySound(pieces[0]);
    }

    private void HandleAnimationStateStart(string animation) => OnAnimationStart?.Invoke(animation);

    private void HandleAnimationStateComplete(string animation) => OnAnimationComplete?.Invoke(animation);
}

/// <summary>Passes on what the clips of the picture beside it call out.</summary>
public sealed class AnimationEventListener : Component
{
    /// <summary>Told the name of the point that a clip has reached.</summary>
    public event Action<string>? OnAnimationEnded;

    public void OnAnimationEnd(string animationEvent) => OnAnimationEnded?.Invoke(animationEvent);

    protected override void OnCreate()
    {
        if (Object.Get<Effect>() is { } effect)
            effect.Happened += OnAnimationEnd;
    }
}
