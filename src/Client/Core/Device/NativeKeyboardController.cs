using SkiaSharp;

namespace Duskhollow;

/// <summary>Lifts a chat above the keyboard on the screen, so that the player sees what they write.</summary>
public sealed class NativeKeyboardController : Component
{
    private const string TAG = nameof(NativeKeyboardController);

    private Box? _containerRect;
    private Box? _canvas;
    private MobileInputFieldNormal? _input;
    private bool _isFullOffset;
    private NativeKeyboardSetting _setting = new();
    private Action? _reloadAction;
    private Action? _turnOnAction;
    private Action? _turnOffAction;
    private Tween? _keyboardFxSequence;
    private float _lastHeight;

    /// <summary>Takes the chat that has just opened.</summary>
    /// <param name="container">What is lifted.</param>
    /// <param name="complete">Sends what is written.</param>
    /// <param name="isFullOffset">Whether all of it moves, or only its lower edge.</param>
    /// <param name="reload">Called after each move, for lists that have another height then.</param>
    public void Setup(
        Box container, Box canvas, Action complete, MobileInputFieldNormal input, bool isFullOffset, NativeKeyboardSetting setting,
        Action? reload = null, Action? turnOn = null, Action? turnOff = null)
    {
        (_containerRect, _canvas, _input, _isFullOffset, _setting) = (container, canvas, input, isFullOffset, setting);
        (_reloadAction, _turnOnAction, _turnOffAction) = (reload, turnOn, turnOff);
        _lastHeight = 0;
        input.OnReturnPressed = complete;
        input.OffKeyboardAction = FxTurnOffKeyBoard;
        Log.Info(TAG, "Setup Success");
    }

    /// <summary>Lets go of a chat that closes.</summary>
    public void Release(Box canvas)
    {
        if (_canvas != canvas)
            return;
        (_containerRect, _canvas, _input, _lastHeight) = (null, null, null, 0);
        _reloadAction = _turnOnAction = _turnOffAction = null;
    }

    public void Disable() => FxTurnOffKeyBoard(true);

    /// <summary>The next tap beside the field is on the button that sends: the player goes on writing.</summary>
    public void CheckNotHide()
    {
        if (_lastHeight > 0 && _input.Exists())
            _input.IsNotHide = true;
    }

    public void FxTurnOffKeyBoard(bool needToReload)
    {
        if (!_containerRect.Exists() || _lastHeight <= 0)
            return;
        _lastHeight = 0;
        _turnOffAction?.Invoke();
        Move(_containerRect, 0, _setting.keyboardDownSpeed, needToReload);
    }

    protected override void OnActivated() => Platform.Current.TouchKeyboard.Changed += OnKeyboard;

    protected override void OnDeactivated() => Platform.Current.TouchKeyboard.Changed -= OnKeyboard;

    private void OnKeyboard(bool shown, int height, int screenHeight)
    {
        if (!_containerRect.Exists() || !_canvas.Exists() || !_input.Exists())
            return;
        if (!shown)
        {
            FxTurnOffKeyBoard(true);
            return;
        }

        // what already stands high enough stays
        var below = _input.Box.ToScreen(new SKPoint(0, _input.Box.Size.Height)).Y;
        var target = _canvas.Size.Height * height / screenHeight - (_canvas.ToScreen(new SKPoint(0, _canvas.Size.Height)).Y - below);
        if (_lastHeight > 0 || target < 0)
            return;
        _lastHeight = target;
        _turnOnAction?.Invoke();
        Move(_containerRect, target, _setting.keyboardUpSpeed, true);
    }

    private void Move(Box container, float height, float seconds, bool reload)
    {
        _keyboardFxSequence?.Kill();
        _keyboardFxSequence = _isFullOffset
            ? container.ShiftTo(new SKPoint(container.Shift.X, -height), seconds)
            : container.OffsetsTo(new SKPoint(container.OffsetMin.X, height), container.OffsetMax, seconds);
        if (reload)
            _keyboardFxSequence.Then(() => _reloadAction?.Invoke());
    }
}
