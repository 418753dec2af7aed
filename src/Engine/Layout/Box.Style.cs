using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Box
{
    private static readonly Dictionary<string, string> nothing = [];

    private readonly List<Dictionary<string, string>> whens = [];
    private Dictionary<string, string> own = nothing;
    private Dictionary<string, string>? written;
    private StyleValues? values;
    private bool styleDirty = true;
    private bool styleDirtyInside = true;
    private bool touch;
    private float alpha = 1;
    private float? codeAlpha;
    private SKPoint scale = new(1, 1);
    private SKPoint? codeScale;
    private float turn;
    private float? codeTurn;
    private SKPoint center = new(0.5f, 0.5f);
    private SKPoint? codeCenter;
    private int? layer;
    private int? codeOrder;

    /// <summary>What it was built from.</summary>
    internal TemplateNode? Node { get; set; }

    /// <summary>How much of everything in it shows, from 0 to 1.</summary>
    public float Alpha
    {
        get => codeAlpha ?? alpha;
        set
        {
            codeAlpha = value;
            Show(ref alpha, value, "alpha");
        }
    }

    /// <summary>Size as a factor across and down; -1 mirrors. It doesn't change the layout.</summary>
    public SKPoint Scale
    {
        get => codeScale ?? scale;
        set
        {
            codeScale = value;
            Show(ref scale, value, "scale");
        }
    }

    /// <summary>Degrees clockwise.</summary>
    public float Turn
    {
        get => codeTurn ?? turn;
        set
        {
            codeTurn = value;
            Show(ref turn, value, "turn");
        }
    }

    /// <summary>How large and how far turned it shows now, with the state's word counted.</summary>
    internal (SKPoint Scale, float Turn) VisibleTransform => (scale, turn);

    /// <summary>The styles of this element, as words.</summary>
    public string Style
    {
        get => own.GetValueOrDefault("style", "");
        set => Write("style", value);
    }

    /// <summary>Higher ones are drawn above all lower ones of the same screen; null goes with what is around.</summary>
    public int? Order
    {
        get => codeOrder ?? layer;
        set
        {
            codeOrder = layer = value;
            Moved();
        }
    }

    /// <summary>The ground that it stands on.</summary>
    public Ground Ground { get; } = new();

    /// <summary>Point around which it scales and turns, as a share of its size from the upper left.</summary>
    public SKPoint Center
    {
        get => center;
        internal set
        {
            codeCenter = center = value;
            Moved();
        }
    }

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
        alpha = style.Number("alpha", codeAlpha, 1);
        Blur = style.Number("blur");
        Hazy = Blur > 0 || Outer?.Hazy == true;
        var factor = style.Number("scale", null, 1);
        var flip = style.Text("flip") ?? "";
        scale = codeScale is { } set && !style.Ruled("scale") ? set : new SKPoint(flip.Contains('x') ? -factor : factor, flip.Contains('y') ? -factor : factor);
        turn = style.Number("turn", codeTurn);
        layer = codeOrder ?? (style.Text("order") is { } text && Length.Number(text, out var number) ? (int)number : null);
        center = codeCenter ?? style.Point("pivot") ?? new SKPoint(0.5f, 0.5f);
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

    // code has said something; a state that rules the word goes before it
    private void Show<T>(ref T shown, T value, string word)
        where T : struct, IEquatable<T>
    {
        if (shown.Equals(value) || (whens.Count > 0 && values?.Ruled(word) == true))
            return;
        shown = value;
        Moved();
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
        values = new StyleValues(this, set, own, whens);
        Renames = Renames.Make(around?.Renames, sheet.Paints, [set.Values, own, .. whens]);
        Letters = TextWords.Make(around?.Letters ?? TextWords.None, values);
        OnStyle(values);
        Redraw();
    }
}

/// <summary>The words about texts that hold in an element. A colour's name gets its meaning only where a text uses it.</summary>
internal sealed class TextWords
{
    public static readonly TextWords None = new();

    private readonly Dictionary<string, string> words = [];
    private (Renames? Renames, StyleSheet Sheet, float Smallest, TextLook Look)? last;

    public static TextWords Make(TextWords around, StyleValues style)
    {
        TextWords? own = null;
        foreach (var word in Words.TextWords)
            if (style.Text(word) is { } value and not "auto")
            {
                if (own is null)
                {
                    own = new TextWords();
                    foreach (var (name, said) in around.words)
                        own.words[name] = said;
                }

                own.words[word] = value;
            }

        return own ?? around;
    }

    public TextLook Look(Renames? renames)
    {
        var sheet = Content.Current.Styles;
        var smallest = Game.Current.SmallestFont;
        if (last is { } known && known.Renames == renames && known.Sheet == sheet && known.Smallest == smallest)
            return known.Look;
        var paints = sheet.Paints;
        var font = (Get("font") ?? "36 400").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var size = font.Length > 0 && Length.Number(font[0], out var s) ? s : 36;
        var weight = font.Length > 1 && Length.Number(font[1], out var w) ? (int)w : 400;
        var look = new TextLook(
            new Font(Math.Max(size, smallest), weight, font.Contains("italic")),
            paints.Color(Tone("color")) ?? SKColors.White,
            paints.Color(Tone("shade")),
            paints.Outline(Tone("outline")),
            Get("textAlign") switch { "center" => TextAlign.Center, "right" => TextAlign.Right, _ => TextAlign.Left });
        last = (renames, sheet, smallest, look);
        return look;

        string? Get(string word) => words.GetValueOrDefault(word) ?? sheet.TextDefault(word);
        string? Tone(string word) => Get(word) is { } text && renames is not null ? renames.Apply(text) : Get(word);
    }
}

/// <summary>Names of colours that mean other colours within an element: so the same rows work on dark and on light ground.</summary>
internal sealed class Renames
{
    private readonly Dictionary<string, string> names;
    private readonly Dictionary<string, string> done = [];

    private Renames(Dictionary<string, string> names) => this.names = names;

    public static Renames? Make(Renames? around, PaintBox paints, ReadOnlySpan<IReadOnlyDictionary<string, string>> layers)
    {
        Dictionary<string, string>? names = null;
        foreach (var layer in layers)
            foreach (var (word, value) in layer)
                if (char.IsAsciiLetterUpper(word[0]) && paints.Colors.ContainsKey(word))
                    (names ??= around is null ? [] : new Dictionary<string, string>(around.names))[word] = value;
        return names is null ? around : new Renames(names);
    }

    /// <summary>Puts the new names into a paint, a border or the like.</summary>
    public string Apply(string text)
    {
        if (done.TryGetValue(text, out var result))
            return result;
        var parts = text.Split(' ');
        for (var i = 0; i < parts.Length; i++)
        {
            var end = 0;
            while (end < parts[i].Length && char.IsAsciiLetterOrDigit(parts[i][end]))
                end++;
            if (end > 0 && names.TryGetValue(parts[i][..end], out var name))
                parts[i] = name + parts[i][end..];
        }

        return done[text] = string.Join(' ', parts);
    }
}
