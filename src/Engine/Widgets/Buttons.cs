using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Something to press.</summary>
public partial class Button : Row
{
    public override string Element => "Button";

    /// <summary>The player has pressed it, or code has.</summary>
    public event Action? Clicked;

    /// <summary>Whether anything happens when it is pressed.</summary>
    public virtual bool IsHeard => Clicked is not null || Written("click") is not null;

    protected override bool CatchesPointer => true;

    protected internal override bool TakesPresses => true;

    /// <summary>Whether it also takes the presses of what lies over it in the same box, but for other buttons: a row is pressed wherever one taps it.</summary>
    internal bool Covers { get; private set; }

    protected internal override PointerShape ShapeAt(SKPoint at) => PointerShape.Hand;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        Covers = style.Flag("covers");
    }

    /// <summary>Presses it from code, also when players can't.</summary>
    public virtual void Click()
    {
        Clicked?.Invoke();
        Operations.Call(this, "click");
    }

    /// <summary>Whether its template names this key.</summary>
    public bool Hears(Key key) => Written("key")?.Split(' ').Contains(key.ToString()) == true;

    /// <summary>Forgets everybody who waits for clicks.</summary>
    public void ClearClicked() => Clicked = null;

    public override void OnPointerClick(PointerEvent press)
    {
        base.OnPointerClick(press);
        Press();
    }

    /// <summary>The player presses it, with all that belongs to that.</summary>
    public void Press()
    {
        Game.Current.TellClicked(this);
        Click();
    }
}

/// <summary>A button that is on or off.</summary>
public partial class Toggle : Button
{
    public override string Element => "Toggle";

    /// <summary>Whether it is on. Setting it tells everybody who listens.</summary>
    public bool Chosen
    {
        get => Has("chosen");
        set => Set(value, tell: true);
    }

    /// <summary>It was switched.</summary>
    public event Action<bool>? Changed;

    /// <summary>Switches it without telling anybody.</summary>
    public void Choose(bool on) => Set(on, tell: false);

    public override void Click()
    {
        Switch();
        base.Click();
    }

    /// <summary>What a click does to it.</summary>
    private protected virtual void Switch() => Chosen = !Chosen;

    private protected virtual void Set(bool on, bool tell)
    {
        if (Chosen == on)
            return;
        SetState("chosen", on);
        if (!tell)
            return;
        Changed?.Invoke(on);
        Operations.Call(this, "change", on);
    }
}

/// <summary>One of several pages to choose from. Among <see cref="Tabs"/>, only one is chosen.</summary>
public partial class Tab : Toggle
{
    public override string Element => "Tab";

    public override void OnPointerClick(PointerEvent press)
    {
        // there is nothing new to see on the chosen one
        if (!Chosen)
            base.OnPointerClick(press);
    }

    protected internal override PointerShape ShapeAt(SKPoint at) => Chosen ? PointerShape.Arrow : base.ShapeAt(at);

    private protected override void Switch() => Chosen = true;

    private protected override void Set(bool on, bool tell)
    {
        base.Set(on, tell);
        if (on && Outer is Tabs tabs)
            tabs.DropOthers(this, tell);
    }
}

/// <summary>A row of tabs of which one is chosen.</summary>
public class Tabs : Row
{
    public override string Element => "Tabs";

    /// <summary>The chosen one.</summary>
    public Tab? Chosen
    {
        get
        {
            foreach (var child in Object.Children)
                if (child.Box is Tab { Chosen: true } tab)
                    return tab;
            return null;
        }
    }

    internal void DropOthers(Tab chosen, bool tell)
    {
        foreach (var child in Object.Children.ToArray())
        {
            if (child.Box is not Tab tab || tab == chosen)
                continue;
            if (tell)
                tab.Chosen = false;
            else
                tab.Choose(false);
        }
    }
}
