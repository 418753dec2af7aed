/*
 * Turns the XML of a template into a tree of TemplateNode. Read prepares the parameters of the
 * outermost template; Build then settles whether and how often an element stands there, One makes
 * a node of a known element or passes a template's name to Use, and Inside returns to Build for
 * the children. Surroundings goes along as the link from a template to its user, so that slot
 * content is read with the user's parameters and scope. Mistakes are noted and reading goes on;
 * the nodes are numbered last.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>The parser of templates. It turns their files into nodes: puts in parameters, slots, other templates and repeats, and tells every unknown word.</summary>
internal sealed partial class TemplateReader(Content content, Func<string, XElement?> find)
{
    /// <summary>
    /// Keys of the templates being read now. Read and Use push a key before building its root and
    /// pop it afterwards; a key left behind would make One refuse that template from then on.
    /// </summary>
    private readonly Stack<string> open = new();

    private Mistakes Mistakes => content.Mistakes;

    /// <summary>Reads a template as code or a preview uses it: the parameters come from there, or are the defaults.</summary>
    public TemplateNode? Read(string key, XElement? preview = null)
    {
        if (find(key) is not { } root)
            return null;
        // The outermost user has no parameters and no User of its own, so a Slot within the
        // preview's content is filled with nothing.
        var user = new Surroundings(new TemplateScope());
        var inner = new Surroundings(user.Scope) { Slot = [.. preview?.Elements().Where(static x => x.Name.LocalName != "Copy") ?? []], User = user };
        foreach (var param in root.Elements("Param"))
            if (param.Attribute("name")?.Value is { } name)
                inner.Values[name] = preview?.Attribute(name)?.Value ?? param.Attribute("default")?.Value ?? "";
        open.Push(key);
        // Only the first node counts: a repeat on the root adds nothing to the result, and an if
        // that fails there makes it null.
        var node = Build(root, inner).FirstOrDefault();
        open.Pop();
        if (node is null)
            return null;
        // Replaces the key that Use has set when the root is itself a use of another template.
        node.Key = key;
        // Has to wait for the whole tree, since a node's End depends on everything inside it.
        node.Number();
        return node;
    }

    /// <summary>
    /// Gives no node, one or several. The if is weighed first, so repeat and content of an element
    /// that is left out aren't read.
    /// </summary>
    private List<TemplateNode> Build(XElement x, Surroundings around)
    {
        if (x.Attribute("if") is { } condition)
        {
            var value = Fill(condition, around);
            // With an empty parameter, "{a}" is left out, while "!{a}" becomes "!", whose rest is
            // empty and turned round, and stays. "!true" is left out.
            var not = value.StartsWith('!');
            if ((value.TrimStart('!') is "" or "false" or "0") != not)
                return [];
        }

        var times = 1;
        // A failed TryParse sets times to 0, so a wrong repeat gives a mistake and no nodes. Zero
        // and negative numbers give none either, without a mistake.
        if (x.Attribute("repeat") is { } repeat && !int.TryParse(Fill(repeat, around), out times))
            Mistakes.Add(repeat, "repeat needs a whole number");
        var nodes = new List<TemplateNode>();
        for (var i = 0; i < times; i++)
            if (One(x, around) is { } node)
                nodes.Add(node);
        return nodes;
    }

    private TemplateNode? One(XElement x, Surroundings around)
    {
        var name = x.Name.LocalName;
        // Elements come before templates: a template that bears the name of an element isn't
        // reached from here.
        if (Words.Elements.ContainsKey(name))
        {
            var node = new TemplateNode { Element = name, Source = x, Scope = around.Scope };
            foreach (var attribute in x.Attributes())
                Take(node, attribute, around);
            Inside(node, x.Elements(), around);
            return node;
        }

        // If A uses B and B uses A, both keys are open when A comes again. Stopping here, before
        // find, keeps the reading from going round without end.
        if (open.Contains(name))
        {
            Mistakes.Add(x, $"{name} stands inside itself");
            return null;
        }

        if (find(name) is { } root)
            return Use(x, name, root, around);
        Mistakes.Add(x, $"no element and no template is called {name}");
        return null;
    }

    /// <summary>
    /// Builds the template's root with its own parameters, then lays what the user wrote over that
    /// node. The result is the root's node itself, with no extra node around it.
    /// </summary>
    private TemplateNode? Use(XElement x, string key, XElement root, Surroundings around)
    {
        var own = root.Attribute("component") is not null;
        // A Slot among the user's elements is kept, so that a template can pass its own slot
        // content on to one that it uses.
        var inner = new Surroundings(own ? new TemplateScope() : around.Scope)
        {
            User = around,
            Slot = [.. x.Elements().Where(static k => k.Name.LocalName is "Slot" || !Words.Notes.Contains(k.Name.LocalName))],
        };
        foreach (var param in root.Elements("Param"))
            GiveParam(x, key, param, inner, around);
        open.Push(key);
        var node = Build(root, inner).FirstOrDefault();
        open.Pop();
        if (node is null)
            return null;
        if (own)
            node.OuterScope = around.Scope;
        // These come after the template's own attributes, so the user's plain values replace them,
        // while names, components, states and styles add up. Parameters are skipped, as they have
        // already gone into the template.
        foreach (var attribute in x.Attributes())
            if (!inner.Values.ContainsKey(attribute.Name.LocalName))
                Take(node, attribute, around);
        // Without a Slot the content goes to the end of the root. A Slot in a part that its if
        // left out was never reached and doesn't count as used.
        if (!inner.SlotUsed)
            Inside(node, inner.Slot, around);
        node.Sets.AddRange(x.Elements("Set"));
        // When templates are nested at the root, the innermost key stays, whereas Source moves out
        // to the outermost use.
        node.Key ??= key;
        node.Source = x;
        return node;
    }

    // what the user of a template says for one of its parameters, or else its default
    private void GiveParam(XElement user, string key, XElement param, Surroundings inner, Surroundings around)
    {
        if (param.Attribute("name")?.Value is not { } name)
        {
            Mistakes.Add(param, "a Param needs a name");
        }
        else if (user.Attribute(name) is { } given)
        {
            inner.Values[name] = Fill(given, around);
            inner.Origins[name] = Origin(given, around);
        }
        else if (param.Attribute("default") is { } otherwise)
        {
            // A default is filled from the template's own parameters, so it can name those
            // declared before it, not those after.
            inner.Values[name] = Fill(otherwise, inner);
        }
        else
        {
            Mistakes.Add(user, $"{key} needs '{name}'");
            // The empty value keeps Fill from reporting the same parameter again wherever the
            // template names it.
            inner.Values[name] = "";
        }
    }

    private void Inside(TemplateNode node, IEnumerable<XElement> elements, Surroundings around)
    {
        foreach (var x in elements)
            switch (x.Name.LocalName)
            {
                case "Param":
                    break;
                case "Preview":
                    if (x.Parent != x.Document?.Root)
                        Mistakes.Add(x, "Preview stands right below the root");
                    break;
                case "Set":
                    // parameters may stand in plain values, too
                    node.Sets.Add(around.Values.Count == 0 ? x : Filled(x, around));
                    break;
                // The content is read in the surroundings of the user, not of the template. A
                // second Slot builds it again, with new nodes.
                case "Slot":
                    around.SlotUsed = true;
                    if (around.User is { } user)
                        Inside(node, around.Slot, user);
                    break;
                default:
                    foreach (var child in Build(x, around))
                    {
                        // What a List holds is a pattern, except Empty. The check is on the built
                        // element, so a template whose root is Empty counts as Empty.
                        child.Pattern |= node.Element == "List" && child.Element != "Empty";
                        node.Children.Add(child);
                    }

                    break;
            }
    }

    /// <summary>
    /// Puts one attribute on a node. For a template's root it runs first with the template's
    /// attributes and then with the user's, so a later call must be able to add to or replace an
    /// earlier one.
    /// </summary>
    private void Take(TemplateNode node, XAttribute attribute, Surroundings around)
    {
        var word = attribute.Name.LocalName;
        var value = Fill(attribute, around);
        var origin = Origin(attribute, around);
        switch (word)
        {
            case "name":
                node.Names.AddRange(Split(value));
                return;
            case "component":
                node.Components.AddRange(Split(value));
                return;
            case "state":
                node.States.UnionWith(Split(value));
                return;
            // Build has already dealt with both.
            case "if" or "repeat":
                return;
            case "style":
                foreach (var style in Split(value))
                    if (content.Styles.Find(node.Element, style) is null)
                        Mistakes.Add(origin, $"{node.Element} has no style '{style}'");
                node.Values["style"] = node.Values.TryGetValue("style", out var before) ? $"{before} {value}" : value;
                return;
        }

        if (Fault(node.Element, word, value) is { } fault)
            Mistakes.Add(origin, fault);
        else
            Put(node, word, value);
        if (!Operations.Words.Contains(word))
            return;
        // One entry for a word: the user's operation replaces the template's, and an empty value
        // only takes it away.
        node.Operations.RemoveAll(named => named.Word == word);
        if (value.Length > 0)
            node.Operations.Add((word, value, origin));
    }

    /// <summary>
    /// Says what is wrong with a word or its value, or null. The element must be a key of
    /// Words.Elements, which One makes sure of before it creates a node.
    /// </summary>
    private string? Fault(string element, string word, string value)
    {
        if (!Words.Elements[element].Contains(word) && !content.Styles.IsOwnWord(word) && !content.Styles.Paints.Colors.ContainsKey(word))
            return $"{element} doesn't know '{word}'";
        if (Words.Fault(word, value, content.Styles) is { } fault)
            return fault;
        // Names are looked up only where they can be told from other values: a sprite with "$" in
        // front passes, and so does a text not shaped like a key.
        return word switch
        {
            "sprite" or "icon" when value.Length > 0 && !value.StartsWith('$') && !content.Sprites.Has(value) => $"no sprite is called '{value}'",
            "text" or "placeholder" when LooksLikeKey().IsMatch(value) && !content.Texts.Has(value) => $"no text has the key '{value}'",
            "open" or "idle" when value is not ("" or "none") && !content.Styles.Motions.ContainsKey(Split(value)[0]) => $"no motion is called '{Split(value)[0]}'",
            _ => null,
        };
    }

    private static void Put(TemplateNode node, string word, string value)
    {
        switch (word)
        {
            case "pattern":
                node.Pattern = value == "true";
                break;
            case "active":
                node.Active = value != "false";
                break;
            case "chosen":
                Switch("chosen", value == "true");
                break;
            case "enabled":
                // Kept as the opposite state: enabled="false" adds "disabled", and any other value
                // removes it, even if the template had set it.
                Switch("disabled", value == "false");
                break;
            default:
                node.Values[word] = value;
                break;
        }

        void Switch(string state, bool on)
        {
            if (on)
                node.States.Add(state);
            else
                node.States.Remove(state);
        }
    }

    private string Fill(XAttribute attribute, Surroundings around)
    {
        if (!attribute.Value.Contains('{'))
            return attribute.Value;
        // Goes over the text once, so braces inside a parameter's value aren't filled again. With
        // n as 3, "Row{n}" becomes "Row3".
        return Parameter().Replace(attribute.Value, match =>
        {
            if (around.Values.TryGetValue(match.Groups[1].Value, out var value))
                return value;
            Mistakes.Add(attribute, $"the template has no Param '{match.Groups[1].Value}'");
            return "";
        });
    }

    private XElement Filled(XElement set, Surroundings around)
    {
        if (!set.Attributes().Any(static attribute => attribute.Value.Contains('{')))
            return set;
        // The copy leaves the element of the file with its braces, to be filled with other values
        // at the next use. Mistakes still point to the attributes in the file.
        var copy = new XElement(set);
        foreach (var attribute in set.Attributes())
            copy.SetAttributeValue(attribute.Name, Fill(attribute, around));
        return copy;
    }

    // a value that came in as a parameter is wrong where it was written
    private static XObject Origin(XAttribute attribute, Surroundings around) =>
        WholeParameter().Match(attribute.Value) is { Success: true } match && around.Origins.TryGetValue(match.Groups[1].Value, out var origin) ? origin : attribute;

    private static string[] Split(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    [GeneratedRegex(@"\{([A-Za-z]\w*)\}")]
    private static partial Regex Parameter();

    [GeneratedRegex(@"^\{(\w+)\}$")]
    private static partial Regex WholeParameter();

    /// <summary>
    /// Needs at least one underscore: "QUEST_DONE" is checked as a key, "PLAY" is not.
    /// </summary>
    [GeneratedRegex("^[A-Z0-9]+(_[A-Z0-9]+)+$")]
    private static partial Regex LooksLikeKey();

    /// <summary>What holds around an element while it is read: parameters, and what stands in the slot.</summary>
    private sealed class Surroundings(TemplateScope scope)
    {
        public TemplateScope Scope => scope;

        public Dictionary<string, string> Values { get; } = [];

        /// <summary>
        /// Holds only parameters that a user gave. For a default there is no entry, so a mistake
        /// points into the template.
        /// </summary>
        public Dictionary<string, XObject> Origins { get; } = [];

        public List<XElement> Slot { get; init; } = [];

        public Surroundings? User { get; init; }

        public bool SlotUsed { get; set; }
    }
}
