/*
 * Reads the style sheet from XML and answers what an element looks like with the styles named on
 * it. Load gathers own words and colours before any style, because each attribute is checked
 * against them, and stores a Style per element and name. Set then merges the default and the named
 * styles into one StyleSet, in which later styles win, and keeps it for the next caller. A
 * Condition tells whether a state-bound part holds for a box. The merged sets are never dropped
 * here, so the styles must be complete before Set is first called.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>A selector, such as "chosen, disabled" or "day !own": when a look holds.</summary>
public sealed class Condition
{
    /// <summary>
    /// The outer array holds alternatives, the inner ones words that must all hold: "chosen,
    /// disabled" is two alternatives of one word, "day !own" one alternative of two.
    /// </summary>
    private readonly (string Word, bool Not)[][] either;

    public Condition(string text) =>
        either = [.. text.Split(',').Select(all => all.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(word => word[0] == '!' ? (word[1..], true) : (word, false)).ToArray())];

    /// <summary>
    /// One alternative that holds is enough. An alternative without words holds for every box, and
    /// so does an empty selector.
    /// </summary>
    public bool Holds(Box box)
    {
        foreach (var all in either)
        {
            var holds = true;
            // A plain word asks for the state to be there, a negated one for it to be missing.
            foreach (var (word, not) in all)
                holds &= box.Has(word) != not;
            if (holds)
                return true;
        }

        return false;
    }
}

/// <summary>One entry of the style sheet: what it says of an element, always or in a state.</summary>
internal sealed class Style
{
    public required string Element { get; init; }

    /// <summary>
    /// Empty for the default look of the element.
    /// </summary>
    public required string Name { get; init; }

    /// <summary>
    /// Makes the style drop the ground, shapes and state looks of the styles merged before it.
    /// </summary>
    public bool Bare { get; set; }

    public Dictionary<string, string> Values { get; } = [];

    /// <summary>
    /// The attributes of each Shape as written; its condition, if any, is still text under "when".
    /// </summary>
    public List<Dictionary<string, string>> Shapes { get; } = [];

    public List<(Condition When, Dictionary<string, string> Values)> Whens { get; } = [];
}

/// <summary>The cascade: all that the styles named on an element say together.</summary>
internal sealed class StyleSet
{
    public Dictionary<string, string> Values { get; } = [];

    /// <summary>
    /// When is null for a shape without a condition.
    /// </summary>
    public List<(Condition? When, Dictionary<string, string> Values)> Shapes { get; } = [];

    public List<(Condition When, Dictionary<string, string> Values)> Whens { get; } = [];
}

/// <summary>Every look of the game: colours, motions and the styles of all elements.</summary>
public sealed partial class StyleSheet
{
    /// <summary>
    /// The values that a bare style takes away from those before it.
    /// </summary>
    private static readonly HashSet<string> groundWords = ["fill", "border", "lip", "shadow", "shade", "sink"];

    private readonly Dictionary<(string Element, string Name), Style> styles = [];
    /// <summary>
    /// The words are kept as written, since their order decides which style wins: "a b" and "b a"
    /// are two entries.
    /// </summary>
    private readonly Dictionary<(string Element, string Words), StyleSet> sets = [];
    private readonly Dictionary<string, MotionStyle> motions = [];
    private readonly Dictionary<string, Condition> conditions = [];
    private HashSet<string> ownWords = [];

    /// <summary>The colours, and everything that is made of them.</summary>
    public PaintBox Paints { get; } = new();

    public IReadOnlyDictionary<string, MotionStyle> Motions => motions;

    internal IEnumerable<Style> Styles => styles.Values;

    /// <summary>Reads a style sheet and tells everything that is wrong in it.</summary>
    public static StyleSheet Load(string file, Mistakes mistakes)
    {
        var sheet = new StyleSheet();
        // A missing or unreadable file leaves an empty sheet, so callers always get one.
        if (File.Exists(file) && mistakes.Load(file)?.Root is { } root)
            sheet.Read(root, mistakes);
        return sheet;
    }

    /// <summary>Whether some style uses the word as a value of its own: $face.</summary>
    internal bool IsOwnWord(string word) => ownWords.Contains(word);

    /// <summary>
    /// Equal texts share one Condition, which is parsed only the first time.
    /// </summary>
    internal Condition When(string text)
    {
        if (!conditions.TryGetValue(text, out var condition))
            conditions[text] = condition = new Condition(text);
        return condition;
    }

    /// <summary>The style of that name for an element, or for what the element is made of.</summary>
    internal Style? Find(string element, string name)
    {
        // Goes from the element down through its bases, so the style nearest to the element wins.
        for (var at = element; at is not null; at = Words.Base.GetValueOrDefault(at))
            if (styles.TryGetValue((at, name), out var style))
                return style;
        return null;
    }

    /// <summary>What the default of an element and the styles named on it say together.</summary>
    internal StyleSet Set(string element, string words)
    {
        if (sets.TryGetValue((element, words), out var set))
            return set;
        var all = new List<Style>();
        // the default look of texts counts last of all: what stands around a text goes before it
        if (element != "Text" && styles.TryGetValue((element, ""), out var own))
            all.Add(own);
        // Named styles come after the default and in the order written, so the last one has the
        // final say. Unlike the default, they may come from a base of the element.
        foreach (var word in words.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (Find(element, word) is { } style)
                all.Add(style);
        set = new StyleSet();
        foreach (var style in all)
        {
            // This happens before the style's own values are added, so those survive. A default
            // with fill and color, followed by a bare style with a border, leaves color and
            // border.
            if (style.Bare)
            {
                foreach (var word in groundWords)
                    set.Values.Remove(word);
                set.Shapes.Clear();
                set.Whens.Clear();
            }

            foreach (var (word, value) in style.Values)
                set.Values[word] = value;
            // Shapes and state looks pile up in order, while plain values replace each other.
            foreach (var shape in style.Shapes)
                set.Shapes.Add((shape.TryGetValue("when", out var when) ? When(when) : null, shape));
            set.Whens.AddRange(style.Whens);
        }

        // Each later call gets this same object, so callers must not change it.
        return sets[(element, words)] = set;
    }

    /// <summary>What texts look like where nothing says otherwise.</summary>
    internal string? TextDefault(string word) => styles.TryGetValue(("Text", ""), out var style) ? style.Values.GetValueOrDefault(word) : null;

    private void Read(XElement root, Mistakes mistakes)
    {
        // Searches the whole sheet beforehand, so a style may set a word that only a later one
        // uses with a $.
        ownWords = [.. OwnWord().Matches(root.ToString()).Select(match => match.Groups[1].Value)];
        // colours first: everything else names them
        foreach (var color in root.Elements("Color"))
            if (color.Attribute("name")?.Value is { } name && PaintBox.TryHex(color.Attribute("value")?.Value, out var value))
                Paints.Name(name, value);
            else
                mistakes.Add(color, "a Color needs a name and a value such as #FFB238");
        foreach (var x in root.Elements())
            if (x.Name.LocalName == "Motion")
                ReadMotion(x, mistakes);
            else if (x.Name.LocalName != "Color")
                ReadStyle(x, mistakes);
    }

    private void ReadStyle(XElement x, Mistakes mistakes)
    {
        var element = x.Name.LocalName;
        // An unknown element is passed over with all that it holds, as there is no list of words
        // to check it against.
        if (!Words.Elements.TryGetValue(element, out var words))
        {
            mistakes.Add(x, $"no element is called {element}");
            return;
        }

        var style = new Style { Element = element, Name = x.Attribute("style")?.Value ?? "" };
        foreach (var attribute in x.Attributes())
            if (attribute.Name.LocalName == "bare")
                style.Bare = attribute.Value == "true";
            else if (attribute.Name.LocalName != "style")
                Take(attribute, style.Values);
        foreach (var inner in x.Elements())
            if (inner.Name.LocalName == "Shape")
                style.Shapes.Add(ReadShape(inner, mistakes));
            else if (inner.Name.LocalName == "When" && inner.Attribute("state")?.Value is { } state)
                style.Whens.Add((When(state), ReadWhen(inner)));
            else
                mistakes.Add(inner, "a style holds Shape, and When with a state");

        // The first of two styles with the same name stays; the second is told and dropped.
        if (!styles.TryAdd((element, style.Name), style))
            mistakes.Add(x, $"{element} '{style.Name}' is there twice");

        Dictionary<string, string> ReadWhen(XElement when)
        {
            var values = new Dictionary<string, string>();
            foreach (var attribute in when.Attributes())
                if (attribute.Name.LocalName != "state")
                    Take(attribute, values);
            return values;
        }

        // Stores a value only if the word is known and the value has no fault, so one bad
        // attribute costs only itself. Known are the element's words, own words used with a $, and
        // the names of colours.
        void Take(XAttribute attribute, Dictionary<string, string> values)
        {
            var word = attribute.Name.LocalName;
            if (!words.Contains(word) && !ownWords.Contains(word) && !Paints.Colors.ContainsKey(word))
                mistakes.Add(attribute, $"{element} doesn't know '{word}'");
            else if (Words.Fault(word, attribute.Value, this) is { } fault)
                mistakes.Add(attribute, fault);
            else
                values[word] = attribute.Value;
        }
    }

    /// <summary>
    /// Checks only the names of the attributes; the values are taken over as they are.
    /// </summary>
    private static Dictionary<string, string> ReadShape(XElement x, Mistakes mistakes)
    {
        var values = new Dictionary<string, string>();
        foreach (var attribute in x.Attributes())
            if (Words.Shape.Contains(attribute.Name.LocalName))
                values[attribute.Name.LocalName] = attribute.Value;
            else
                mistakes.Add(attribute, $"Shape doesn't know '{attribute.Name.LocalName}'");
        return values;
    }

    private void ReadMotion(XElement x, Mistakes mistakes)
    {
        var motion = new MotionStyle { Name = x.Attribute("name")?.Value ?? "" };
        // The name passes through motion.Read like the rest. An attribute that can't be read is
        // told, and the motion is kept without it.
        foreach (var attribute in x.Attributes())
            if (!motion.Read(attribute.Name.LocalName, attribute.Value))
                mistakes.Add(attribute, $"Motion can't read {attribute.Name.LocalName}=\"{attribute.Value}\"");
        // Unlike with styles, the later of two motions with the same name replaces the earlier.
        motions[motion.Name] = motion;
    }

    /// <summary>
    /// The group leaves out the sign, so $face gives "face".
    /// </summary>
    [GeneratedRegex(@"\$(\w+)")]
    private static partial Regex OwnWord();
}
