/*
 * Holds the vocabulary for checking templates and styles: tables of which words an element takes,
 * and a test of whether a value suits its word. The tables are built once from strings of words
 * parted by spaces and are only read here. Fault sorts a word into a group (lengths, numbers,
 * paints, flags, choices) and judges the value by that group's rule. It doesn't look at Elements,
 * so whether an element knows the word at all has to be asked separately. Base isn't used to build
 * Elements either: a word given to Row doesn't reach Button by itself.
 */
namespace Duskhollow.Engine;

/// <summary>The words that templates and styles may use, and what kind of value belongs to each.</summary>
internal static class Words
{
    /// <summary>
    /// Pieces are joined before they are split, so each but the last ends in a space; without it
    /// "repeat" and "left" would become the one word "repeatleft".
    /// </summary>
    private const string Common =
        "name style component active enabled state touch alpha blur clip soft order scale turn flip pivot follow open close idle pattern if repeat " +
        "left right top bottom inset x y width height size minWidth minHeight maxWidth maxHeight grow fit " +
        "fill border radius lip shadow sink font color shade outline textAlign";

    /// <summary>
    /// The space in front parts "padding" from the "textAlign" that ends Common; lists that start
    /// with Inside get it from here.
    /// </summary>
    private const string Inside = " padding gap align valign stagger iconSize";
    private const string Pressed = Inside + " icon text flow click key lines shrink covers";
    private const string Rolling = Inside + " direction scrollbar elastic wheel drag slow";

    /// <summary>What each element understands.</summary>
    public static readonly IReadOnlyDictionary<string, HashSet<string>> Elements = new Dictionary<string, string>
    {
        ["Box"] = Inside,
        ["Row"] = Inside + " icon text lines shrink",
        ["Column"] = Inside + " fold",
        ["Grid"] = Inside + " columns cell",
        ["Scroll"] = Rolling,
        ["List"] = Rolling + " loop fold",
        ["Pages"] = Rolling + " loop dots every",
        ["Empty"] = Inside,
        ["Image"] = Inside + " sprite tint slice amount from",
        ["Bar"] = Inside + " sprite tint slice amount from drag change bar shine thick",
        ["Text"] = " padding text lines leading shrink rich valign",
        ["Button"] = Pressed,
        ["Toggle"] = Pressed + " chosen change",
        ["Tab"] = Pressed + " chosen change",
        ["Tabs"] = Inside,
        ["Field"] = Inside + " placeholder kind limit lines readOnly icon change submit",
        ["Effect"] = " effect part",
    }.ToDictionary(entry => entry.Key, entry => (Common + entry.Value).Split(' ').ToHashSet());

    /// <summary>What each element is besides itself: a style for that one fits it too.</summary>
    public static readonly IReadOnlyDictionary<string, string> Base = new Dictionary<string, string>
    {
        ["Tab"] = "Toggle", ["Toggle"] = "Button", ["Button"] = "Row", ["Row"] = "Box", ["Tabs"] = "Row",
        ["List"] = "Scroll", ["Pages"] = "Scroll", ["Scroll"] = "Box", ["Bar"] = "Image", ["Image"] = "Box",
        ["Column"] = "Box", ["Grid"] = "Box", ["Text"] = "Box", ["Field"] = "Box", ["Effect"] = "Box", ["Empty"] = "Box",
    };

    /// <summary>
    /// A list of its own, not built from Common: "path", "when" and "layer" stand only here.
    /// </summary>
    public static readonly HashSet<string> Shape =
        [.. "left right top bottom inset x y width height size radius fill border blur alpha path sprite tint turn clip when layer".Split(' ')];

    /// <summary>Elements of a template that are no part of the tree.</summary>
    public static readonly HashSet<string> Notes = ["Param", "Slot", "Set", "Preview", "Copy"];

    /// <summary>The states that count for an element alone; all other words also hold for what is inside.</summary>
    public static readonly HashSet<string> OwnStates = ["pressed", "hover", "focused", "chosen", "disabled", "wrong"];

    /// <summary>
    /// All of these are in Common too, so even an element without text accepts them.
    /// </summary>
    public static readonly HashSet<string> TextWords = ["font", "color", "shade", "outline", "textAlign"];

    /// <summary>
    /// These may have a percent sign, unlike the numbers below. The two sets share no word; one in
    /// both would lose its percent.
    /// </summary>
    private static readonly HashSet<string> lengths =
        [.. "left right top bottom inset x y width height size minWidth minHeight maxWidth maxHeight".Split(' ')];

    private static readonly HashSet<string> numbers =
        [.. "grow scale turn alpha blur soft order follow gap padding sink iconSize columns cell fold amount lines shrink leading slice limit elastic slow wheel every thick stagger".Split(' ')];

    private static readonly HashSet<string> paints = [.. "fill color shade tint bar shine".Split(' ')];

    private static readonly HashSet<string> flags = [.. "active touch enabled rich chosen scrollbar drag loop dots readOnly pattern covers".Split(' ')];

    /// <summary>
    /// "clip" is here and not among the flags because it also takes an axis. Case counts: "Left" is
    /// no "left".
    /// </summary>
    private static readonly Dictionary<string, string[]> choices = new()
    {
        ["align"] = ["left", "center", "right", "spread", "fill"],
        ["valign"] = ["top", "middle", "bottom", "spread", "fill"],
        ["textAlign"] = ["left", "center", "right"],
        ["direction"] = ["down", "across"],
        ["flow"] = ["row", "column", "box"],
        ["from"] = ["left", "right", "center", "bottom", "clock"],
        ["kind"] = ["text", "email", "number", "password"],
        ["fit"] = ["contain", "cover", "fill", "none", "trim"],
        ["clip"] = ["true", "false", "x", "y"],
        ["flip"] = ["x", "y", "xy"],
    };

    /// <summary>What is wrong with a value, or null.</summary>
    public static string? Fault(string word, string value, StyleSheet sheet)
    {
        // Comes before all groups, so "none" fits even a length. One '$' anywhere lets the whole
        // value pass: in "4 $gap" the 4 isn't looked at either.
        if (value is "" or "none" or "auto" || value.Contains('$'))
            return null;
        if (lengths.Contains(word) || numbers.Contains(word))
        {
            // a second number would let the first one go unheard as well
            if (lengths.Contains(word) && word != "inset" && value.Contains(' '))
                return $"{word} is one number, not '{value}'";
            // Several parts are fine for numbers and "inset": "padding" with "4 50%" passes the 4
            // and fails at "50%". A number word with nothing but spaces has no parts and passes.
            foreach (var part in value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (!Length.TryParse(part, out _) || (numbers.Contains(word) && part.Contains('%')))
                    return $"{word}: '{part}' is no number";
            return null;
        }

        if (paints.Contains(word))
            return sheet.Paints.Fault(value) is { } fault ? $"{word}: {fault}" : null;
        if (flags.Contains(word))
            return value is "true" or "false" ? null : $"{word} is true or false, not '{value}'";
        // A word in no group, such as "placeholder", ends here with null: its value isn't judged.
        return choices.TryGetValue(word, out var allowed) && !allowed.Contains(value) ? $"{word} can't be '{value}', only {string.Join(", ", allowed)}" : null;
    }
}
