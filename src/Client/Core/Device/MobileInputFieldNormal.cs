namespace Duskhollow;

/// <summary>The field of a chat. The player goes on writing after a message was sent.</summary>
public sealed class MobileInputFieldNormal : Component
{
    private Field _inputObject = null!;

    /// <summary>Return was pressed.</summary>
    public Action? OnReturnPressed { get; set; }

    /// <summary>The player has come to the field, or has left it.</summary>
    public Action<bool>? OnFocusChanged { get; set; }

    /// <summary>Called when the player has tapped beside the field.</summary>
    public Action<bool>? OffKeyboardAction { get; set; }

    /// <summary>Keeps the keyboard at the next tap beside the field.</summary>
    public bool IsNotHide { get; set; }

    /// <summary>What is written, without blanks that nobody sees: they would hide bad words, or send an empty message.</summary>
    public string Text
    {
        get => _inputObject.Value.Replace("\u200B", "", StringComparison.Ordinal);
        set => _inputObject.Value = value;
    }

    /// <summary>What stands in the field as long as nothing is written.</summary>
    public string Placeholder
    {
        set => _inputObject.Placeholder = value;
    }

    public void SetFocus(bool isFocus)
    {
        if (isFocus)
            _inputObject.Focus();
        else
            _inputObject.Leave();
    }

    public void Hide() => SetFocus(false);

    protected override void OnCreate()
    {
        _inputObject = Object.Get<Field>() ?? throw new InvalidOperationException($"there is no field on {Object}");
        _inputObject.Submitted += _ => OnReturnPressed?.Invoke();
        _inputObject.FocusChanged += Told;
    }

    // a tap on a button doesn't end the writing, so the next one mustn't be kept from it
    protected override void Tick()
    {
        if (Game.Current.Pointer.WentUp)
            IsNotHide = false;
    }

    private void Told(bool focused)
    {
        if (!focused && IsNotHide)
        {
            IsNotHide = false;
            Game.Current.Main.Post(_inputObject.Focus);
            return;
        }

        OnFocusChanged?.Invoke(focused);
        if (!focused)
            OffKeyboardAction?.Invoke(true);
    }
}
