namespace Duskhollow.Engine;

/// <summary>Something to press.</summary>
public partial class Button : Row
{
    public override string Element => "Button";

    /// <summary>The player has pressed it, or code has.</summary>
    public event Action? Clicked;

    protected override bool CatchesPointer => true;

    /// <summary>Presses it from code, also when players can't.</summary>
    public virtual void Click() => Clicked?.Invoke();

    /// <summary>Forgets everybody who waits for clicks.</summary>
    public void ClearClicked() => Clicked = null;
}

/// <summary>A button that is on or off.</summary>
public partial class Toggle : Button
{
    public override string Element => "Toggle";

    /// <summary>Whether it is on. Setting it tells everybody who listens.</summary>
    public bool Chosen
    {
        get => Has("chosen");
        set
        {
            if (Chosen == value)
                return;
            Choose(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>It was switched.</summary>
    public event Action<bool>? Changed;

    /// <summary>Switches it without telling anybody.</summary>
    public void Choose(bool on) => SetState("chosen", on);

    public override void Click()
    {
        Chosen = !Chosen;
        base.Click();
    }
}

/// <summary>One of several pages to choose from.</summary>
public partial class Tab : Toggle
{
    public override string Element => "Tab";

    public override void Click()
    {
        // the chosen one stays chosen
        if (!Chosen)
            base.Click();
    }
}
