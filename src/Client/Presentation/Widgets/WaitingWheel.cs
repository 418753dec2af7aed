namespace Duskhollow;

/// <summary>The sign that something in its place is being waited for. One for the whole screen takes its part.</summary>
public sealed class WaitingWheel : Component
{
    private bool isWhole;

    protected override void OnCreate() => isWhole = UtilityUI._goLoadingWaiting is { } whole && Object.IsIn(whole);

    protected override void LateTick() => Box.Alpha = UtilityUI.IsWaiting && !isWhole ? 0 : 1;
}
