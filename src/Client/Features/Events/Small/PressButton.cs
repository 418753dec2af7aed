namespace Duskhollow;

/// <summary>A button that tells a tap from holding it down.</summary>
public sealed class PressButton : Button
{
    private const float _timeCheckPressed = 0.7f;

    private bool _isInvokeHold;
    private float _timePressed;

    public bool ButtonPressed { get; private set; }

    /// <summary>It has been held for a while; once a press.</summary>
    public Action? PressAction { get; set; }

    /// <summary>It was let go before that.</summary>
    public Action? ClickAction { get; set; }

    /// <summary>It goes down.</summary>
    public Action? TouchAction { get; set; }

    public override void OnPointerDown(PointerEvent press)
    {
        base.OnPointerDown(press);
        (_isInvokeHold, ButtonPressed, _timePressed) = (false, true, 0);
        TouchAction?.Invoke();
    }

    public override void OnPointerUp(PointerEvent press)
    {
        base.OnPointerUp(press);
        if (!ButtonPressed)
            return;
        ButtonPressed = false;
        if (!_isInvokeHold)
            ClickAction?.Invoke();
    }

    protected override void Tick()
    {
        base.Tick();
        if (!ButtonPressed || _isInvokeHold || (_timePressed += (float)Game.Current.Clock.Delta) < _timeCheckPressed)
            return;
        _isInvokeHold = true;
        PressAction?.Invoke();
    }
}
