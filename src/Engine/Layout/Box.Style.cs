using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Box
{
    private static readonly Dictionary<string, string> nothing = [];

    private readonly List<Dictionary<string, string>> whens = [];
    private Dictionary<string, string> own = nothing;
    private Dictionary<string, string>? written;
    private bool styleDirty = true;
    private bool styleDirtyInside = true;

    /// <summary>What it was built from.</summary>
    internal TemplateNode? Node { get; set; }

    /// <summary>How much of everything in it shows, from 0 to 1.</summary>
    public float Alpha
    {
        get => Stance.Alpha;
        set => Stance.Alpha = value;
    }

    /// <summary>Size as a factor across and down; -1 mirrors. It doesn't change the layout.</summary>
    public SKPoint Scale
    {
        get => Stance.Scale;
        set => Stance.Scale = value;
    }

    /// <summary>Degrees clockwise.</summary>
    public float Turn
    {
        get => Stance.Turn;
        set => Stance.Turn = value;
    }

    /// <summary>Point around which it scales and turns, as a share of its size from the upper left.</summary>
    public SKPoint Center
    {
        get => Stance.Center;
        internal set => Stance.Center = value;
    }

    /// <summary>Higher ones are drawn above all lower ones of the same screen; null goes with what is around.</summary>
    public int? Order
    {
        get => Stance.Order;
        set => Stance.Order = value;
    }

    /// <summary>The styles of this element, as words.</summary>
    public string Style
    {
        get => own.GetValueOrDefault("style", "");
        set => Write("style", value);
    }

    /// <summary>The ground that it stands on.</summary>
    public Ground Ground { get; } = new();

    /// <summary>How it shows now.</summary>
    internal Stance Stance { get; }

    /// <summary>How much its picture is out of focus.</summary>
    public float Blur { get; private set; }

    /// <summary>Whether it or something around it is out of focus. Nothing moves by itself in there: it would have to be blurred anew all the time.</summary>
    internal bool Hazy { get; private set; }

    /// <summary>Cuts off what stands out at the sides.</summary>
    public bool ClipX { get; protected set; }

    /// <summary>Cuts off what stands out above and below.</summary>
    public bool ClipY { get; protected set; }

    /// <summary>Width of the edges that fade out.</summary>
    public Sides Soft { get; private set; }

    /// <summary>How far it goes with the pointer, as a share of its way.</summary>
    public float Follow { get; private set; }

    /// <summary>The motion with which it appears, with its delay: "pop 0.2".</summary>
    public string? Open { get; private set; }

    /// <summary>The motion that never ends.</summary>
    public string? Idle { get; private set; }

    /// <summary>Seconds between the children when they appear.</summary>
    public float Stagger { get; private set; }

    /// <summary>What the motions of its style do to it at the moment.</summary>
    internal Moving? Moving { get; set; }

    /// <summary>What texts in here look like, as far as something around says it.</summary>
    internal TextWords Letters { get; private set; } = TextWords.None;

    /// <summary>Colours that are called something else in here.</summary>
    internal Renames? Renames { get; private set; }

    internal SKColor? CodeTint { get; private protected set; }

    /// <summary>How the texts in this element look.</summary>
    public TextLook TextLook => Letters.Look(Renames);

    /// <summary>Takes over what the template says of it.</summary>
    internal void Begin(TemplateNode node)
    {
        Node = node;
        own = node.Values;
        if (node.States.Count > 0)
            states = [.. node.States];
    }

    /// <summary>Says a word of the template format anew, as if the template said it.</summary>
    public void Write(string word, string? value)
    {
        if (own.GetValueOrDefault(word) == value)
            return;
        written ??= new Dictionary<string, string>(own);
        if (value is null)
            written.Remove(word);
        else
            written[word] = value;
        own = written;
        Restyle();
    }

    /// <summary>What the template or code says of a word on this very element, or null.</summary>
    public string? Written(string word) => own.GetValueOrDefault(word);

    /// <summary>Everything that styles say here and in the children is worked out anew.</summary>
    public void Restyle()
    {
        for (var at = Outer; at is { styleDirtyInside: false }; at = at.Outer)
            at.styleDirtyInside = true;
        if (styleDirty)
            return;
        styleDirty = true;
        InvalidateLayout();
        Redraw();
    }

    /// <summary>Reads the values that count now. Elements read their own words here.</summary>
    protected virtual void OnStyle(StyleValues style)
    {
        Stance.Read(style);
        Blur = style.Number("blur");
        Hazy = Blur > 0 || Outer?.Hazy == true;
        var clip = style.Text("clip");
        ClipX = clip is "true" or "x";
        ClipY = clip is "true" or "y";
        Soft = style.Sides("soft");
        Follow = Hazy ? 0 : style.Number("follow") / 100;
        Open = style.Text("open");
        Idle = style.Text("idle");
        Stagger = style.Number("stagger");

        Ground.Read(style);
        touch = style.Flag("touch", codeTouch, CatchesPointer);
        ReadLayout(style);
    }

    /// <summary>Whether it catches the pointer when nobody says so: all that draws something does, but for light.</summary>
    protected virtual bool CatchesPointer => !Ground.Empty && !Ground.IsLight;

    /// <summary>The object was activated or deactivated: opening and idle motions begin or end.</summary>
    internal void ShowMotion(bool active)
    {
        Moving?.End();
        Moving = active && !Game.Current.Still ? Moving.Begin(this) : null;
    }

    /// <summary>Brings everything in here up to date that a style, a state or a word has changed.</summary>
    internal void ApplyStyles(bool all = false)
    {
        all |= styleDirty;
        if (all)
        {
            styleDirty = false;
            ReadStyle();
            ForgetSize();
        }
        else if (!styleDirtyInside)
        {
            return;
        }

        styleDirtyInside = false;
        // reading a style may add parts, such as the text of a button
        for (var i = 0; i < Object.Children.Count; i++)
            Object.Children[i].Box?.ApplyStyles(all);
    }

    private void ReadStyle()
    {
        var sheet = Content.Current.Styles;
        var set = sheet.Set(Element, own.GetValueOrDefault("style", ""));
        whens.Clear();
        foreach (var (when, said) in set.Whens)
            if (when.Holds(this))
                whens.Add(said);
        var around = Outer;
        var values = new StyleValues(this, set, own, whens);
        Renames = Renames.Make(around?.Renames, sheet.Paints, [set.Values, own, .. whens]);
        Letters = TextWords.Make(around?.Letters ?? TextWords.None, values);
        OnStyle(values);
        Redraw();
    }
}
