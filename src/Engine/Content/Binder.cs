/*
 * Turns names in a template into filled fields of the components built from it. Make resolves the
 * FromTemplate members of one component type at one node into a Plan: values of a Set first, then
 * named elements, then the node itself. A plan holds template nodes rather than objects, so it
 * serves later builds of the same node, and Bind replays it on the objects just built. Check makes
 * the same plans without objects, to report mistakes beforehand. When templates change, Forget has
 * to be called, or old plans stay in use.
 */
using System.Collections;
using System.Reflection;
using System.Xml.Linq;

namespace Duskhollow.Engine;

/// <summary>Data binding: fills the fields of components with the parts and values of their template, and tells which ones find nothing.</summary>
internal sealed class Binder(TemplateLibrary library, Content content)
{
    /// <summary>
    /// Depends on the type alone, so binders share it and it outlives Forget.
    /// </summary>
    private static readonly Dictionary<Type, List<Member>> membersOf = [];

    /// <summary>
    /// Mistakes are noted while a plan is made, so a pair reports them once until Forget, whether
    /// Check or Bind came first.
    /// </summary>
    private readonly Dictionary<(TemplateNode, Type), Plan> plans = [];

    /// <summary>Fills all components of a freshly built object.</summary>
    public void Bind(TemplateNode root, SceneObject?[] built)
    {
        foreach (var thing in built)
        {
            if (thing is null)
                continue;
            // An engine component on a node that names no components is passed over, and its
            // template fields stay as they are.
            var node = thing.Box!.Node!;
            foreach (var component in thing.Components)
                if (component.GetType().Assembly != typeof(Component).Assembly || node.Components.Count > 0)
                    PlanFor(node, component.GetType()).Fill(component, built, root.Index);
        }
    }

    /// <summary>Templates have changed: fields are looked for anew.</summary>
    public void Forget() => plans.Clear();

    /// <summary>Looks for mistakes without building anything.</summary>
    public void Check(TemplateNode root)
    {
        foreach (var node in root.All())
        {
            // Plans are made here for their side effect, the mistakes; a name without a known type
            // is skipped.
            foreach (var name in node.Components)
                if (content.Components.Find(name) is { } type)
                    PlanFor(node, type);
            // the values of a Set must be for somebody
            foreach (var set in node.Sets)
                foreach (var attribute in set.Attributes())
                    if (attribute.Name.LocalName != "of" && Targets(node, set).ToList() is { Count: > 0 } types &&
                        !types.Exists(type => Members(type).Exists(member => member.Name == attribute.Name.LocalName.Split('.')[0])))
                        content.Mistakes.Add(attribute, $"{string.Join(" or ", types.Select(static type => type.Name))} has no field '{attribute.Name.LocalName}'");
        }
    }

    /// <summary>
    /// Without an "of", a Set is meant for the node's components, otherwise for the one so named.
    /// Names without a type are left out; if nothing remains, Check doesn't judge the Set.
    /// </summary>
    private IEnumerable<Type> Targets(TemplateNode node, XElement set)
    {
        var of = set.Attribute("of")?.Value;
        foreach (var name in node.Components)
            if ((of is null || of == name) && content.Components.Find(name) is { } type)
                yield return type;
    }

    private Plan PlanFor(TemplateNode node, Type type)
    {
        if (plans.TryGetValue((node, type), out var plan))
            return plan;
        return plans[(node, type)] = Make(node, type);
    }

    /// <summary>
    /// The first source that yields something wins, even if it proves unfit: an element with the
    /// right name and the wrong type is a mistake, not a reason to look further.
    /// </summary>
    private Plan Make(TemplateNode node, Type type)
    {
        var plan = new Plan(library);
        var members = Members(type);
        if (members.Count == 0)
            return plan;
        // On a node with two scopes, a component written by the user searches the outer one and
        // others the inner one. With a single scope, both cases end at node.Scope.
        var scope = node.OuterScope is not null && !WrittenByUser(node, type) ? node.Scope : node.OuterScope ?? node.Scope;
        var outside = new Dictionary<string, List<TemplateNode>>();
        var inside = new Dictionary<string, List<TemplateNode>>();
        Gather(node, scope, true, false, outside, inside);
        foreach (var member in members)
        {
            if (ValueOf(node, type, member) is { } values)
            {
                foreach (var value in values)
                    plan.Values.Add((member, value));
                // Done with this member: it must not land in Parts too, or Fill would write it
                // twice.
                continue;
            }

            var found = Named(member.Name, outside);
            if (found.Count == 0)
                found = Named(member.Name, inside);
            if (found.Count > 0)
            {
                // One unfit element drops the whole member: the field isn't set, and the mistake
                // is noted at the first element found.
                if (Fault(member.Type, found, node) is { } fault)
                    content.Mistakes.Add(found[0].Node.Source, $"{type.Name}.{member.Name}: {fault}");
                else
                    plan.Parts.Add((member, found));
            }
            else if (typeof(Component).IsAssignableFrom(member.Type) && members.Count(other => other.Type == member.Type) == 1 && Fault(member.Type, [(null, node)], node) is null)
            {
                // Nothing has the name, so a component on the same node will do. This holds just
                // for a type that one member asks for; two Button fields "yes" and "no" would
                // otherwise both get the same button unnoticed.
                plan.Parts.Add((member, [(null, node)]));
            }
            else if (!member.Attribute.Optional && !Plain(member.Type))
            {
                // A plain field without a value, such as a number, isn't a mistake and keeps what
                // its constructor gave it.
                content.Mistakes.Add(node.Source, $"{type.Name} finds no '{member.Name}'");
            }
        }

        return plan;
    }

    // the elements called "name" or "name[word]", in the order of the template
    private static List<(string? Word, TemplateNode Node)> Named(string name, Dictionary<string, List<TemplateNode>> names)
    {
        var hits = new List<(string? Word, TemplateNode Node)>();
        foreach (var (key, nodes) in names)
            if (key == name || (key.StartsWith(name, StringComparison.Ordinal) && key[name.Length] == '['))
                foreach (var hit in nodes)
                    hits.Add((key.Length > name.Length ? key[(name.Length + 1)..].TrimEnd(']') : null, hit));
        // The names come grouped by key: row[a] at 5 and 9 and row[b] at 7 arrive as 5, 9, 7.
        // Sorting restores 5, 7, 9, which arrays and lists rely on.
        hits.Sort(static (a, b) => a.Node.Index.CompareTo(b.Node.Index));
        return hits;
    }

    // a component that the user of a template adds to its root sees the user's names
    private static bool WrittenByUser(TemplateNode node, Type type) =>
        node.Source.Attribute("component")?.Value.Split(' ').Contains(type.Name) == true && node.Key is not null && node.Source.Name.LocalName == node.Key;

    /// <summary>
    /// Sorts names by distance: "outside" takes those reached without passing through another
    /// component's node, "inside" those below one. If a child "list" has a component and holds
    /// "row", then "list" is outside and "row" inside. Children are walked even where the node
    /// itself belongs to another scope, as deeper ones may match again.
    /// </summary>
    private static void Gather(TemplateNode node, TemplateScope scope, bool top, bool within, Dictionary<string, List<TemplateNode>> outside, Dictionary<string, List<TemplateNode>> inside)
    {
        if (node.Scope == scope || node.OuterScope == scope)
            foreach (var name in node.Names)
            {
                var names = within ? inside : outside;
                if (!names.TryGetValue(name, out var nodes))
                    names[name] = nodes = [];
                nodes.Add(node);
            }

        // What a nested pattern holds doesn't exist until it is copied, so just its own name is
        // gathered. At the top, the component sits on the pattern itself and needs its insides.
        if (node.Pattern && !top)
            return;
        foreach (var child in node.Children)
            Gather(child, scope, false, within || (!top && node.Components.Count > 0), outside, inside);
    }

    /// <summary>
    /// Gives the first reason why an element can't go into the field, or null if they fit.
    /// </summary>
    private string? Fault(Type field, List<(string? Word, TemplateNode Node)> found, TemplateNode own)
    {
        var item = Item(field);
        foreach (var (_, node) in found)
        {
            if (typeof(Pattern).IsAssignableFrom(item))
            {
                if (!node.Pattern)
                    return "the element isn't a pattern";
                continue;
            }

            // a copy of a pattern is an element like any other, also for its own component
            if (node.Pattern && node != own)
                return "the element is a pattern, so the field has to be one";
            // An interface isn't checked here; if no component implements it, One later yields
            // null.
            if (item == typeof(SceneObject) || item.IsInterface)
                continue;
            var element = TemplateLibrary.TypeOf(node.Element);
            if (item.IsAssignableFrom(element))
                continue;
            var known = node.Components.ConvertAll(content.Components.Find);
            if (!known.Exists(type => type is not null && item.IsAssignableFrom(type)))
                return $"{string.Join(' ', node.Names)} is no {item.Name}";
        }

        return null;
    }

    /// <summary>
    /// For a member "size" it takes "size" and "size.x" but not "sizes", in the order written. Null
    /// instead of an empty list tells Make to look for elements.
    /// </summary>
    private List<XAttribute>? ValueOf(TemplateNode node, Type type, Member member)
    {
        List<XAttribute>? found = null;
        foreach (var set in node.Sets)
            if (set.Attribute("of")?.Value is not { } of || of == type.Name)
                foreach (var attribute in set.Attributes())
                    if (attribute.Name.LocalName == member.Name || attribute.Name.LocalName.StartsWith(member.Name + ".", StringComparison.Ordinal))
                        (found ??= []).Add(attribute);
        return found;
    }

    private static bool Plain(Type type) => !typeof(Component).IsAssignableFrom(Item(type)) && Item(type) != typeof(SceneObject) && !typeof(Pattern).IsAssignableFrom(Item(type));

    /// <summary>What a list or map of the field's type holds, or the type itself.</summary>
    private static Type Item(Type type)
    {
        if (type.IsArray)
            return type.GetElementType()!;
        // The last type argument is the content: a Dictionary from string to Button gives Button.
        // A generic Pattern is no IEnumerable and so stays itself.
        if (type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type))
            return type.GetGenericArguments()[^1];
        return type;
    }

    private static List<Member> Members(Type type)
    {
        if (membersOf.TryGetValue(type, out var members))
            return members;
        members = [];
        // Reflection on a derived type leaves out private fields of its bases, so the loop climbs
        // and asks each class for its own.
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // the runtime would keep all methods that were asked for, some 10 MB of them
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
            foreach (var member in at.GetFields(Own).Concat<MemberInfo>(at.GetProperties(Own)))
                if (member.GetCustomAttribute<FromTemplateAttribute>() is { } attribute)
                    members.Add(new Member(member, attribute));
        return membersOf[type] = members;
    }

    private sealed record Member(MemberInfo Info, FromTemplateAttribute Attribute)
    {
        public string Name => Info.Name;

        public Type Type => Info is FieldInfo info ? info.FieldType : ((PropertyInfo)Info).PropertyType;

        public object? Get(object of) => Info is FieldInfo info ? info.GetValue(of) : ((PropertyInfo)Info).GetValue(of);

        /// <summary>
        /// A property needs a setter, else SetValue throws.
        /// </summary>
        public void Set(object of, object? value)
        {
            if (Info is FieldInfo info)
                info.SetValue(of, value);
            else
                ((PropertyInfo)Info).SetValue(of, value);
        }
    }

    /// <summary>What goes into which field of one component at one place of a template.</summary>
    private sealed class Plan(TemplateLibrary library)
    {
        public List<(Member Member, List<(string? Word, TemplateNode Node)> Found)> Parts { get; } = [];

        public List<(Member Member, XAttribute Value)> Values { get; } = [];

        public void Fill(Component component, SceneObject?[] built, int first)
        {
            foreach (var (member, found) in Parts)
                member.Set(component, Whole(member.Type, found, built, first));
            foreach (var (member, value) in Values)
                PlainValues.Set(component, member.Type, () => member.Get(component), made => member.Set(component, made), value);
        }

        private object? Whole(Type type, List<(string? Word, TemplateNode Node)> found, SceneObject?[] built, int first)
        {
            var item = Item(type);
            // A single field takes the first element in template order, even if several share the
            // name.
            if (type == item)
                return One(item, found[0].Node, built, first);
            if (type.IsGenericType && type.GetGenericArguments().Length == 2)
            {
                var keys = type.GetGenericArguments()[0];
                var map = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(keys, item))!;
                // An element without a word in brackets goes under the key read from "". Of two
                // with the same key, the later one in the template stays.
                foreach (var (word, node) in found)
                    map[PlainValues.Read(keys, word ?? "")!] = One(item, node, built, first);
                return map;
            }

            var array = Array.CreateInstance(item, found.Count);
            for (var i = 0; i < found.Count; i++)
                array.SetValue(One(item, found[i].Node, built, first), i);
            // An array already fits interfaces such as IReadOnlyList; another collection, such as
            // List, must have a constructor that takes the items.
            return type.IsArray || type.IsInterface ? array : Activator.CreateInstance(type, array);
        }

        private object? One(Type type, TemplateNode node, SceneObject?[] built, int first)
        {
            // The constructors of patterns are internal, so the search has to include non-public
            // ones.
            if (typeof(Pattern).IsAssignableFrom(type))
                return Activator.CreateInstance(type, BindingFlags.Instance | BindingFlags.NonPublic, null, [library, node], null);
            // Positions in built count from the root: with the root at index 40, node 43 is
            // built[3]. A node outside the array, or one that wasn't built, gives null.
            var thing = node.Index - first is var at && at >= 0 && at < built.Length ? built[at] : null;
            if (type == typeof(SceneObject))
                return thing;
            if (thing is null)
                return null;
            foreach (var component in thing.Components)
                if (type.IsInstanceOfType(component))
                    return component;
            return null;
        }
    }
}
