namespace Duskhollow;

/// <summary>A button with one look for on and one for off.</summary>
public sealed class ToggleButton : Component
{
    [FromTemplate] private Button _button = null!;
    [FromTemplate] private SceneObject _goOn = null!;
    [FromTemplate] private SceneObject _goOff = null!;
    [FromTemplate(Optional = true)] public bool IsAllowSwitchOff = true;

    private bool _isOn;

    /// <summary>The player has switched it.</summary>
    public event Action<bool>? OnValueChanged;

    public bool GetValue() => _isOn;

    /// <summary>Switches it without telling anybody.</summary>
    public void SetValue(bool on)
    {
        _isOn = on;
        UpdateUI();
    }

    public void UpdateUI()
    {
        _goOn.SetActive(_isOn);
        _goOff.SetActive(!_isOn);
    }

    protected override void OnCreate() => _button.Clicked += () =>
    {
        if (_isOn && !IsAllowSwitchOff)
            return;
        SetValue(!_isOn);
        OnValueChanged?.Invoke(_isOn);
    };
}
