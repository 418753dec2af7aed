/*
 * Builds a template and fills it with the sample data in its Preview elements. Show builds and
 * lays out the object, lets the templates inside fill themselves, then applies the chosen preview,
 * so what is said further out overrides what was said further in. Fill passes each sample
 * attribute to Assign, which finds a box by its path, and Give decides from the value and the kind
 * of box what the text means. Copy makes rows from patterns, and PutInside calls Show again for a
 * template named as a value. Layout runs through Game.Current, so a game must be there.
 */
using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>Shows templates with the samples that their authors gave them: for tools, pictures and tests, never for the game.</summary>
public sealed class Previews(Content content)
{
    /// <summary>The names of a template's previews; an unnamed one is the empty text.</summary>
    public IReadOnlyList<string> Names(string key) =>
        [.. content.Templates.Document(key)?.Elements("Preview").Select(static preview => preview.Attribute("of")?.Value ?? "") ?? []];

    /// <summary>An attribute of a preview, such as "over" or "size".</summary>
    public string? Note(string key, string? of, string word) => Find(key, of)?.Attribute(word)?.Value;

    /// <summary>Makes a template under a parent and fills it with one of its previews, by default the first.</summary>
    /// <param name="empty">Without sample texts and rows.</param>
    public SceneObject? Show(string key, SceneObject parent, string? of = null, bool empty = false)
    {
        // The preview goes into the reading of the node, because it may carry the template's
        // parameters. A named preview that isn't found leaves the plain template, unfilled.
        var preview = Find(key, of);
        var node = preview is null ? content.Templates.Node(key) : content.Templates.Node(key, preview);
        if (node is null)
            return null;
        var thing = content.Templates.Build(node, parent, active: true);
        // styles bring some of the parts that samples speak of
        Game.Current.LayoutNow();
        FillInner(thing.Box!, thing.Box!);
        if (preview is not null && !empty)
            Fill(thing.Box!, preview);
        // After the filling, so that effects brought in by samples get their time too.
        if (preview?.Attribute("at") is { } at && Length.Number(at.Value, out var second))
            foreach (var effect in thing.FindAll<Effect>())
                effect.Time = second;
        // An Empty shows only while no sibling is active. It comes last because the samples decide
        // that: two sample rows hide it, and with none it shows.
        foreach (var list in thing.FindAll<Empty>(inactive: true))
            list.Object.SetActive(!list.Object.Parent!.Children.Any(child => child != list.Object && child.ActiveSelf));
        return thing;
    }

    private XElement? Find(string key, string? of)
    {
        var previews = content.Templates.Document(key)?.Elements("Preview").ToList() ?? [];
        // With no name asked for, null equals the missing "of", so an unnamed preview wins
        // wherever it stands; only without one does the first count. A name that isn't there gives
        // null.
        return previews.Find(preview => preview.Attribute("of")?.Value == of) ?? (of is null ? previews.FirstOrDefault() : null);
    }

    // templates in use show their own unnamed preview, the innermost first
    private void FillInner(Box box, Box root)
    {
        foreach (var child in box.Object.Children.ToArray())
            if (child.Box is { } inside)
                FillInner(inside, root);
        // The root is left out, since its caller picks the preview for it.
        if (box != root && box.Node?.Key is { } key && content.Templates.Document(key)?.Elements("Preview").FirstOrDefault(static preview => preview.Attribute("of") is null) is { } own)
            Fill(box, own);
    }

    private void Fill(Box root, XElement preview)
    {
        // The preview named by "like" is applied first, so that this one's own attributes override
        // it.
        if (preview.Attribute("like")?.Value is { } like && preview.Parent!.Elements("Preview").FirstOrDefault(other => other.Attribute("of")?.Value == like) is { } first)
            Fill(root, first);
        // Parameters are meant for the template as a whole and name no box, so they must not reach
        // Assign.
        var parameters = preview.Parent!.Elements("Param").Select(static param => param.Attribute("name")?.Value).ToHashSet();
        foreach (var attribute in preview.Attributes())
            if (attribute.Name.LocalName is not ("of" or "like" or "over" or "size" or "at") && !parameters.Contains(attribute.Name.LocalName))
                Assign(root, attribute);
        foreach (var copy in preview.Elements("Copy"))
            Copy(root, copy);
    }

    private void Copy(Box root, XElement copy)
    {
        // "drop.itemPrefab": a pattern in a template inside
        var path = copy.Attribute("of")?.Value ?? "";
        var dot = path.LastIndexOf('.');
        // "drop.itemPrefab" looks for the pattern "itemPrefab" inside the box "drop"; without a
        // dot the whole path is the pattern's name, looked for from the root.
        var around = dot < 0 ? root : Find(root, path[..dot]);
        var pattern = around is null ? null : Pattern(around, path[(dot + 1)..]);
        // code can also copy what is already there
        if (pattern is null && Find(root, path) is { Node: { } existing, Outer: { } home })
            pattern = (home, existing);
        // An "in" that leads nowhere is told as a mistake; the pattern's own place doesn't step in
        // for it.
        var place = copy.Attribute("in") is { } into ? Find(root, into.Value) : pattern?.Place;
        if (pattern is not { } found || place is null)
        {
            content.Mistakes.Add(copy, "no such pattern or place");
            return;
        }

        place.Object.SetActive(true);
        // A missing or unreadable "times" makes one copy, and zero makes none, though the place is
        // active by now.
        for (var i = int.TryParse(copy.Attribute("times")?.Value ?? "1", out var times) ? times : 1; i > 0; i--)
        {
            var made = content.Templates.Build(found.Node, place.Object, active: true).Box!;
            Game.Current.LayoutNow();
            FillInner(made, made);
            if (made.Node!.Key is { } key)
            {
                var like = copy.Attribute("like")?.Value;
                // Without "like" this is the unnamed preview, as null equals the missing "of".
                if (content.Templates.Document(key)?.Elements("Preview").FirstOrDefault(preview => preview.Attribute("of")?.Value == like) is { } sample)
                    Fill(made, sample);
            }

            // The copy's own attributes come last and so override the sample.
            foreach (var attribute in copy.Attributes())
                if (attribute.Name.LocalName is not ("of" or "in" or "times" or "like"))
                    Assign(made, attribute);
        }
    }

    /// <summary>
    /// Without a dot only "state" and "active" act on the root itself; other words need a box named
    /// before them.
    /// </summary>
    private void Assign(Box root, XAttribute attribute)
    {
        var name = attribute.Name.LocalName;
        // A box found by the whole path goes first; only then is the last part taken as a word.
        // "title.color" is a box "color" inside "title" if there is one, else the color of
        // "title".
        if (Find(root, name) is { } target)
        {
            Give(target, attribute.Value, attribute);
            return;
        }

        var dot = name.LastIndexOf('.');
        var owner = dot < 0 ? root : Find(root, name[..dot]);
        var word = name[(dot + 1)..];
        if (owner is not null && word == "state")
            foreach (var state in attribute.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                owner.SetState(state);
        else if (owner is not null && word == "active")
            owner.Object.SetActive(attribute.Value == "true");
        else if (owner is not null && dot > 0 && (Words.Elements[owner.Element].Contains(word) || content.Styles.IsOwnWord(word)))
            owner.Write(word, attribute.Value);
        else
            content.Mistakes.Add(attribute, $"nothing is called '{name}'");
    }

    /// <summary>
    /// Tries the meanings in a fixed order: visibility, states, colour, then content. A text whose
    /// sample is the name of a colour is therefore tinted, not written. Anything but "hide" also
    /// makes the box active.
    /// </summary>
    private void Give(Box box, string value, XAttribute source)
    {
        box.Object.SetActive(value != "hide");
        if (value is "hide" or "show")
            return;
        var words = value.Split(' ');
        if (words.All(static word => Words.OwnStates.Contains(word) || word == "plain"))
        {
            // All of these states are set on or off, so a value replaces the earlier ones and
            // "plain" clears them.
            foreach (var state in Words.OwnStates)
                box.SetState(state, words.Contains(state));
            return;
        }

        // Only the part before the first '/', '+' or '-' has to be a known colour.
        if (value.StartsWith('#') || content.Styles.Paints.Colors.ContainsKey(value.Split('/', '+', '-')[0]))
        {
            box.Write(box is Text ? "color" : "tint", value);
            return;
        }

        switch (box)
        {
            case Text text:
                text.Value = value;
                return;
            case Field field:
                field.Value = value;
                return;
            // A number has to be tried before the sprite names, or it would be told as a missing
            // sprite.
            case Image image when Length.Number(value, out var amount):
                image.Amount = amount;
                return;
            case Image image:
                if (!content.Sprites.Has(value))
                    content.Mistakes.Add(source, $"no sprite is called '{value}'");
                image.Sprite = value;
                return;
            // A row passes the value on to the first text directly inside it; a row without one
            // goes on to PutInside.
            case Row when box.Object.Children.Select(static child => child.Box).OfType<Text>().FirstOrDefault() is { } label:
                Give(label, value, source);
                return;
        }

        PutInside(box, value, source);
    }

    // a template, perhaps with one of its previews, or a sprite
    private void PutInside(Box box, string value, XAttribute source)
    {
        var key = value.Split(':');
        if (content.Templates.Has(key[0]))
        {
            // Only what an earlier sample put here goes away; the box's own children stay. The
            // array is needed because destroying changes the list of children.
            foreach (var old in box.Object.Children.Where(static child => child.Tag == "sample").ToArray())
                old.DestroyNow();
            var made = Show(key[0], box.Object, key.Length > 1 ? key[1] : null)!;
            made.Tag = "sample";
        }
        else if (content.Sprites.Has(value))
        {
            var image = new SceneObject(value, box.Object).Add<Image>();
            image.Sprite = value;
            image.Write("inset", "0");
        }
        else
        {
            content.Mistakes.Add(source, $"'{value}' is no template, sprite, colour or state for {box.Object.Name}");
        }
    }

    /// <summary>
    /// Follows a path step by step. A number counts children from 0, so "list.2.title" looks for
    /// "title" in the third child; a name is searched for at any depth, first outside of other
    /// components.
    /// </summary>
    private static Box? Find(Box from, string path)
    {
        Box? at = from;
        foreach (var step in path.Split('.'))
        {
            if (at is null)
                return null;
            at = int.TryParse(step, out var number)
                ? at.Object.Children.ElementAtOrDefault(number)?.Box
                : Search(at, step, true, false) ?? Search(at, step, true, true);
        }

        return at;
    }

    // the nearest first: outside of other components, then inside them; a template with a component of its own keeps its names
    private static Box? Search(Box box, string name, bool top, bool deep)
    {
        if (box.Node is { } node)
        {
            if (Named(node, name))
                return box;
            // Such a box can be found by its own name, but what lies below it stays hidden. The
            // box where the search starts is exempt.
            if (!top && (node.OuterScope is not null || (!deep && node.Components.Count > 0)))
                return null;
        }

        foreach (var child in box.Object.Children)
            if (child.Box is { } inside && Search(inside, name, false, deep) is { } found)
                return found;
        return null;
    }

    private static (Box Place, TemplateNode Node)? Pattern(Box box, string name, bool top = true)
    {
        if (box.Node is { } node)
        {
            // Patterns are skipped when objects are built, so they are looked up in the template's
            // nodes, and the box of the node that holds one becomes its place.
            foreach (var child in node.Children)
                if (child.Pattern && Named(child, name))
                    return (box, child);
            if (!top && node.OuterScope is not null)
                return null;
        }

        foreach (var child in box.Object.Children)
            if (child.Box is { } inside && Pattern(inside, name, false) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// "row" also matches "row[3]". A name that starts with the wanted one without being equal is
    /// longer, so the index is within it.
    /// </summary>
    private static bool Named(TemplateNode node, string name) =>
        node.Names.Exists(own => own == name || (own.StartsWith(name, StringComparison.Ordinal) && own[name.Length] == '['));
}
