namespace Duskhollow;

/// <summary>Floats: sinks a little and rises again, as long as it can be seen.</summary>
public sealed class MoveUpDownYoyo : Component
{
    private const float RestSeconds = 0.5f;
    private const float _time = 3;
    private const float _down = 14;

    protected override void OnActivated() => Box.ShiftTo(new(0, _down), _time).After(RestSeconds).Loop(andBack: true);

    protected override void OnDeactivated()
    {
        Box.StopTweens();
        Box.Shift = default;
    }
}
