using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What a field takes.</summary>
public enum FieldKind
{
    Text,
    Email,

    /// <summary>Only digits.</summary>
    Number,
    Password,
}

/// <summary>A text field.</summary>
public partial class Field : Row
{
    private readonly TextEditor editor = new();
    private string? codePlaceholder;
    private string placeholder = "";
    private int? codeLimit;
    private bool readOnly;
    private bool telling;

    public override string Element => "Field";

    /// <summary>Shows as long as nothing is written: a key of the text table, or English words.</summary>
    public string Placeholder
    {
        get => placeholder;
        set
        {
            codePlaceholder = placeholder = value;
            Redraw();
        }
    }

    /// <summary>What is written in it. Setting it tells everybody who listens.</summary>
    public string Value
    {
        get => editor.Text;
        set
        {
            if (Value == value)
                return;
            Fill(value);
            Tell();
        }
    }

    public FieldKind Kind => editor.Kind;

    /// <summary>Most characters that can be written, counted in 16-bit units; 0: no limit.</summary>
    public int Limit
    {
        get => editor.Limit;
        set => codeLimit = editor.Limit = value;
    }

    /// <summary>Lines that show; 1 sends on Return.</summary>
    public int Lines { get; private set; } = 1;

    /// <summary>Where the next letter goes, counted in 16-bit units.</summary>
    public int Caret => editor.Caret;

    /// <summary>Whether it has the keyboard.</summary>
    public bool Focused => Game.Current.Keyboard.Field == this;

    /// <summary>The text has changed. A listener may set another one.</summary>
    public event Action<string>? Changed;

    /// <summary>Return was pressed.</summary>
    public event Action<string>? Submitted;

    /// <summary>The writing has ended: the keyboard went elsewhere.</summary>
    public event Action<string>? Ended;

    /// <summary>It got or lost the keyboard.</summary>
    public event Action<bool>? FocusChanged;

    protected override bool CatchesPointer => true;

    protected internal override bool TakesPresses => true;

    protected internal override PointerShape ShapeAt(SKPoint at) => PointerShape.Text;

    /// <summary>Sets the text without telling anybody.</summary>
    public void Fill(string text)
    {
        // what a listener makes of a text can still be undone
        editor.Set(text, forget: !telling);
        composing = "";
        Blink();
    }

    /// <summary>Gives it the keyboard.</summary>
    public void Focus()
    {
        if (Object.Active && this.Usable)
            Game.Current.Keyboard.Give(this);
    }

    /// <summary>Ends the writing.</summary>
    public void Leave()
    {
        if (Focused)
            Game.Current.Keyboard.Give(null);
    }

    /// <summary>Presses Return in it. False when nobody waits for that.</summary>
    public bool Submit()
    {
        var heard = Submitted is not null;
        Submitted?.Invoke(Value);
        if (Operations.Call(this, "submit", Value) || heard)
            return true;
        // a button in the field is there to send it
        foreach (var child in Object.Children)
            if (child.Box is Button { Usable: true } button && child.Active)
            {
                button.Click();
                return true;
            }

        return false;
    }

    internal void GetKeyboard()
    {
        SetState("focused");
        this.Reveal();
        Blink();
        FocusChanged?.Invoke(true);
    }

    internal void LoseKeyboard()
    {
        Compose("", 0);
        editor.Go(editor.Caret, select: false);
        SetState("focused", false);
        Redraw();
        FocusChanged?.Invoke(false);
        Ended?.Invoke(Value);
    }

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        placeholder = codePlaceholder ?? style.Text("placeholder") ?? "";
        editor.Kind = style.Choice("kind", FieldKind.Text);
        editor.Limit = codeLimit ?? (int)style.Number("limit");
        Lines = Math.Max(1, (int)style.Number("lines", null, 1));
        editor.ManyLines = Lines > 1;
        readOnly = style.Flag("readOnly");
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        if (Has("focused"))
            Game.Current.Keyboard.Give(null);
    }

    private void Tell()
    {
        // a listener that sets another text isn't told of its own change
        if (telling)
            return;
        telling = true;
        try
        {
            Changed?.Invoke(Value);
            Operations.Call(this, "change", Value);
        }
        finally
        {
            telling = false;
        }
    }
}
