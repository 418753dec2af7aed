namespace Duskhollow.Engine;

/// <summary>A rectangle on the screen and the base of everything that can be seen: it has a place, a ground and children, and it fades and blocks them as a group.</summary>
public partial class Box : Component
{
    /// <summary>Longer than any screen: room without an end.</summary>
    public const float Endless = 1e8f;

    private HashSet<string>? states;
    private bool touch;
    private bool? codeTouch;

    public Box() => Stance = new Stance(this);

    /// <summary>What the element is called in templates and in the style sheet.</summary>
    public virtual string Element => "Box";

    /// <summary>The box around this one.</summary>
    public Box? Outer => Object.Parent?.Box;

    /// <summary>Whether it catches the pointer, instead of letting it through to what lies behind.</summary>
    public bool Touch
    {
        get => touch;
        set => codeTouch = touch = value;
    }

    /// <summary>Whether code has said that the pointer passes through it.</summary>
    private protected bool LetsThrough => codeTouch == false;

    /// <summary>False greys it and all widgets in it and takes them out of use.</summary>
    public bool Interactable
    {
        get => states?.Contains("disabled") != true;
        set => SetState("disabled", !value);
    }

    /// <summary>Whether the element's own drawing shows; its children stay either way.</summary>
    public bool Drawn
    {
        get => drawn;
        set
        {
            if (drawn == value)
                return;
            drawn = value;
            Moved();
        }
    }

    private bool drawn = true;

    /// <summary>Whether it takes a place among its neighbours.</summary>
    public virtual bool TakesPlace => Object.ActiveSelf;

    /// <summary>Adds or takes a word that styles answer to, such as "day" or "own".</summary>
    public void SetState(string word, bool on = true)
    {
        if (on ? !(states ??= []).Add(word) : states?.Remove(word) != true)
            return;
        OnState(word, on);
        Restyle();
    }

    /// <summary>Whether a state holds here. Those that only concern the element itself aren't looked for around it.</summary>
    public bool Has(string word)
    {
        if (states?.Contains(word) == true)
            return true;
        if (Words.OwnStates.Contains(word))
            return false;
        for (var at = Outer; at is not null; at = at.Outer)
            if (at.states?.Contains(word) == true)
                return true;
        return false;
    }

    /// <summary>A state of this element itself has changed.</summary>
    protected virtual void OnState(string word, bool on)
    {
    }

    /// <summary>Whether it is a screen or popup of its own: then orders in here only count among themselves.</summary>
    internal bool OwnsOrders => Node?.Key is not null && Outer is { Node: null };

    internal void ChildrenChanged()
    {
        Moved();
        if (KeepsSize)
            InvalidateInside();
        else
            InvalidateLayout();
    }

    internal void ParentChanged()
    {
        Restyle();
        InvalidateLayout();
    }
}
