namespace Duskhollow;

/// <summary>Tells the analytics service that a screen was opened.</summary>
public sealed class FBScreen : Component
{
    // all screens show inside the one scene
    protected override void OnFirstFrame() => TrackingService.LogEvent("zScene" + Constant.SCENE_INIT);
}
