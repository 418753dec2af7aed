/*
 * Times a press by polling: pointer down stores the start time and sets a flag, Tick measures the
 * time since then, and the flag falls at the release or once the hold is long enough, whichever
 * comes first.
 */
namespace Duskhollow;

/// <summary>A button that also tells when it is held down for a while.</summary>
public sealed class HoldableButton : Button
{
    [FromTemplate(Optional = true)] private float _holdToActiveTime = 2;

    private float _timeStartHolding;
    private bool _isHoldingDown;

    /// <summary>Called once a press.</summary>
    public Action? OnHoldingActive { get; set; }

    public override void OnPointerDown(PointerEvent press)
    {
        base.OnPointerDown(press);
        _timeStartHolding = (float)Game.Current.Real.Time;
        _isHoldingDown = true;
    }

    public override void OnPointerUp(PointerEvent press)
    {
        _isHoldingDown = false;
        base.OnPointerUp(press);
    }

    protected override void Tick()
    {
        if (!_isHoldingDown || (float)Game.Current.Real.Time - _timeStartHolding < _holdToActiveTime)
            return;
        Log.Info(nameof(HoldableButton), "Button is Holding and Ready To Active");
        // Cleared before the callback runs, so the next Tick can't call it again, even if it
        // throws.
        _isHoldingDown = false;
        OnHoldingActive?.Invoke();
    }
}
