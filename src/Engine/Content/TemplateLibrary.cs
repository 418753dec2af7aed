using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>All templates by their keys, and the making of objects from them.</summary>
public sealed class TemplateLibrary
{
    private static readonly Dictionary<string, Func<Box>> elements = new()
    {
        ["Box"] = static () => new Box(), ["Row"] = static () => new Row(), ["Column"] = static () => new Column(), ["Grid"] = static () => new Grid(),
        ["Scroll"] = static () => new Scroll(), ["List"] = static () => new List(), ["Pages"] = static () => new Pages(), ["Empty"] = static () => new Empty(),
        ["Image"] = static () => new Image(), ["Bar"] = static () => new Bar(), ["Text"] = static () => new Text(), ["Button"] = static () => new Button(),
        ["Toggle"] = static () => new Toggle(), ["Tab"] = static () => new Tab(), ["Tabs"] = static () => new Tabs(), ["Field"] = static () => new Field(),
        ["Effect"] = static () => new Effect(),
    };

    private readonly Content content;
    private readonly string folder;
    private readonly Dictionary<string, string> files = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, XElement?> documents = new(StringComparer.OrdinalIgnoreCase);
    private readonly Dictionary<string, TemplateNode?> nodes = new(StringComparer.OrdinalIgnoreCase);
    private readonly Binder binder;

    internal TemplateLibrary(Content content, string folder)
    {
        this.content = content;
        this.folder = folder;
        binder = new Binder(this, content);
        if (!Directory.Exists(folder))
            return;
        // the first folder is the subsystem; what follows is the key
        foreach (var room in Directory.EnumerateDirectories(folder))
            foreach (var file in Directory.EnumerateFiles(room, "*.xml", SearchOption.AllDirectories))
                files[Path.GetRelativePath(room, file)[..^4].Replace('\\', '/')] = file;
    }

    /// <summary>The keys of all templates.</summary>
    public IReadOnlyCollection<string> Keys => files.Keys;

    public bool Has(string key) => files.ContainsKey(key);

    /// <summary>Adds a template that lies elsewhere, for tools.</summary>
    internal void Add(string key, string file) => files[key] = file;

    /// <summary>Whether a template is there, together with one of the components that it names for itself. One that names none needs none.</summary>
    public bool Opens(string key)
    {
        for (var root = Document(key); root is not null; root = Document(root.Name.LocalName))
            if (root.Attribute("component")?.Value.Split(' ') is { } names)
                return Array.Exists(names, name => content.Components.Find(name) is not null);
            else if (root.Name.LocalName == key || elements.ContainsKey(root.Name.LocalName))
                return true;
        return false;
    }

    /// <summary>Reads a template before it is needed.</summary>
    public void ReadAhead(string key) => Node(key);

    /// <summary>Lets go of all that was read; what is needed again is read again, in a few milliseconds.</summary>
    public void Forget()
    {
        documents.Clear();
        nodes.Clear();
        binder.Forget();
    }

    /// <summary>Makes an object from a template, as the last child of a parent; null when there is none of that key. Its components wake up at once when it is active.</summary>
    public SceneObject? Make(string key, SceneObject parent, bool active = true) =>
        Node(key) is { } node ? Build(node, parent, active && node.Active) : null;

    /// <summary>Makes an object from a template that needs parameters.</summary>
    public SceneObject? Make(string key, SceneObject parent, params ReadOnlySpan<(string Name, string Value)> parameters)
    {
        var full = new System.Text.StringBuilder(key);
        foreach (var (name, value) in parameters)
            full.Append('|').Append(name).Append('=').Append(value);
        var id = full.ToString();
        if (!nodes.TryGetValue(id, out var node))
        {
            var given = new XElement("Preview");
            foreach (var (name, value) in parameters)
                given.SetAttributeValue(name, value);
            nodes[id] = node = Node(key, given);
        }

        return node is null ? null : Build(node, parent, node.Active);
    }

    /// <summary>Reads every template and gathers what is wrong in them.</summary>
    public IReadOnlyList<Mistake> CheckAll()
    {
        // a piece may leave its operations to whoever uses it, so it is looked at there
        var pieces = files.Keys.Select(Document).SelectMany(static root => root?.Descendants() ?? []).Select(static x => x.Name.LocalName).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var key in files.Keys)
            if (Node(key) is { } node)
            {
                binder.Check(node);
                if (pieces.Contains(key))
                    continue;
                CheckOperations(node, []);
                foreach (var inner in node.All())
                    if (inner.Element == "Effect" && (inner.Values.GetValueOrDefault("effect") ?? inner.Names.FirstOrDefault()) is { } effect && !content.Effects.Has(effect))
                        content.Mistakes.Add(inner.Source, $"no effect is called '{effect}'");
            }

        return content.Mistakes.All;
    }

    // every operation must belong to a component around; who stands in nothing known is built into something by code
    private void CheckOperations(TemplateNode node, List<Type?> around)
    {
        var all = node.Components.Count == 0 ? around : [.. around, .. node.Components.Select(content.Components.Find)];
        if (all.Count > 0 && !all.Contains(null))
            foreach (var (word, name, origin) in node.Operations)
                if (!all.Exists(type => Operations.Find(type!, name, Operations.ValueOf(TypeOf(node.Element), word)) is not null))
                    content.Mistakes.Add(origin, $"no component around has an operation '{name}'");
        foreach (var child in node.Children)
            CheckOperations(child, all);
    }

    /// <summary>The class behind the name of an element.</summary>
    internal static Type TypeOf(string element) => elements[element]().GetType();

    /// <summary>The root element of a template's file.</summary>
    internal XElement? Document(string key)
    {
        if (!documents.TryGetValue(key, out var root))
            documents[key] = root = files.TryGetValue(key, out var file) ? content.Mistakes.Load(file)?.Root : null;
        return root;
    }

    internal TemplateNode? Node(string key)
    {
        if (!nodes.TryGetValue(key, out var node))
            nodes[key] = node = new TemplateReader(content, Document).Read(key, Example(key));
        return node;
    }

    // a piece that can't do without parameters is only ever looked at alone: then its first preview gives them
    private XElement? Example(string key) =>
        Document(key) is { } root && root.Elements("Param").Any(static param => param.Attribute("default") is null)
            ? root.Elements("Preview").FirstOrDefault() : null;

    /// <summary>A template as one of its previews uses it.</summary>
    internal TemplateNode? Node(string key, XElement preview) => new TemplateReader(content, Document).Read(key, preview);

    /// <summary>Reads a changed template again. What shows of it takes over the new words; new or missing elements come when it is opened next.</summary>
    internal void Reload(string file)
    {
        var key = Path.GetRelativePath(folder, file).Replace('\\', '/') is var path && path.IndexOf('/') is > 0 and var slash ? path[(slash + 1)..^4] : null;
        if (key is null)
            return;
        files[key] = file;
        Forget();
        Update(Game.Current.Root, null);
    }

    private void Update(SceneObject thing, TemplateNode? around)
    {
        // a template that is used within another one has changed together with it
        if (thing.Box?.Node is { Key: { } key } old && around?.Children.Contains(old) != true && Node(key) is { } now && now.Element == old.Element)
            TakeOver(thing.Box, now);
        foreach (var child in thing.Children)
            Update(child, thing.Box?.Node);
    }

    // the new words count, as far as the same elements are still there
    private static void TakeOver(Box box, TemplateNode node)
    {
        var before = box.Node!;
        var inside = box.Object.Children.Where(static child => child.Box?.Node is not null).ToLookup(static child => child.Box!.Node, static child => child.Box!);
        // what the user of the template said on its root stays
        foreach (var (word, value) in node.Values)
            if (node.Key is null || !before.Source.Attributes(word).Any())
                box.Write(word, value);
        // code may have moved some of them elsewhere
        foreach (var (old, child) in before.Children.Zip(node.Children))
            if (!child.Pattern && old.Element == child.Element && inside[old].FirstOrDefault() is { } same)
                TakeOver(same, child);
        box.Node = node;
        box.Restyle();
    }

    internal SceneObject Build(TemplateNode node, SceneObject parent, bool active)
    {
        // everything is there, in its styles, before the first component wakes up
        var nursery = new SceneObject("Nursery", null, active: false);
        var built = new SceneObject?[node.End - node.Index];
        var root = Build(node, nursery, node.Index, built, active: false);
        binder.Bind(node, built);
        root.SetParent(parent);
        root.Box!.ApplyStyles();
        root.SetActive(active);
        return root;
    }

    private SceneObject Build(TemplateNode node, SceneObject parent, int first, SceneObject?[] built, bool active)
    {
        var thing = new SceneObject(node.Names.Count > 0 ? node.Names[0].Split('[')[0] : node.Key ?? node.Element, parent, active);
        built[node.Index - first] = thing;
        var box = elements[node.Element]();
        Component? own = null;
        foreach (var name in node.Components)
            if (content.Components.Find(name) is { } type && type.IsAssignableTo(box.GetType()))
                own = box = (Box)Activator.CreateInstance(type)!;
        thing.Attach(box);
        box.Begin(node);
        foreach (var name in node.Components)
            if (content.Components.Find(name) is { } type && type != own?.GetType())
                thing.Attach((Component)Activator.CreateInstance(type)!);
        foreach (var child in node.Children)
            if (!child.Pattern)
                Build(child, thing, first, built, child.Active);
        return thing;
    }
}
