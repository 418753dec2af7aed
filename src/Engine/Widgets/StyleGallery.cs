/*
 * Builds a gallery of styles in which tabs switch between pages. Open makes the object, and
 * OnCreate then builds the Kit page and one page for each element in the style sheet. StylesOf
 * gives each style a label and a grid, and Sample puts one element in one state into a cell of it.
 * All pages are made at once, and the local Choose afterwards only switches them on and off.
 */
namespace Duskhollow.Engine;

/// <summary>Shows every widget, and every style of the style sheet in every state, for the people who build screens.</summary>
public sealed class StyleGallery : Component
{
    /// <summary>
    /// The empty one is the look at rest and always gets a sample; the others are set by SetState
    /// and shown only for styles that react to states.
    /// </summary>
    private static readonly string[] states = ["", "pressed", "chosen", "focused", "disabled", "wrong"];

    /// <summary>Opens the gallery over everything that shows.</summary>
    public static StyleGallery Open(SceneObject parent)
    {
        // Inactive until its inset, fill and gallery are there, so that it doesn't show half made.
        var page = new SceneObject("Gallery", parent, active: false);
        var box = page.Add<Box>();
        box.Write("inset", "0");
        box.Write("fill", "Night3 Night2@12 Night1");
        var gallery = page.Add<StyleGallery>();
        page.SetActive(true);
        return gallery;
    }

    protected override void OnCreate()
    {
        var tabs = Make<Tabs>(Object, ("left", "24"), ("right", "24"), ("top", "24"), ("maxWidth", "1032"));
        var kit = Page();
        // Without such a template the Kit page stays, but empty.
        if (Content.Current.Templates.Has("Kit"))
            new Previews(Content.Current).Show("Kit", kit.Object);
        // The place in this list is also the place of the tab in all, which Choose relies on; Kit
        // is always 0.
        var pages = new List<(string Name, Scroll Page)> { ("Kit", kit) };
        foreach (var element in Content.Current.Styles.Styles.Select(static style => style.Element).Distinct())
            pages.Add((element, StylesOf(element)));

        // two rows of tabs hold all the elements
        var second = Make<Tabs>(Object, ("left", "24"), ("right", "24"), ("top", "140"), ("maxWidth", "1032"));
        var all = new List<Tab>();
        for (var i = 0; i < pages.Count; i++)
        {
            // The first row gets the odd one: of 7 pages, 4 tabs stand above and 3 below.
            var tab = Make<Tab>((i < (pages.Count + 1) / 2 ? tabs : second).Object, ("text", pages[i].Name), ("font", "30 700"));
            // A copy for each turn, because the handlers would share i and all find it at
            // pages.Count when clicked.
            var number = i;
            tab.Clicked += () => Choose(number);
            all.Add(tab);
        }

        // Has to wait until each page has its tab, since Choose goes through both lists. It also
        // hides the pages that aren't chosen.
        Choose(0);

        void Choose(int number)
        {
            for (var i = 0; i < pages.Count; i++)
            {
                all[i].Choose(i == number);
                pages[i].Page.Object.SetActive(i == number);
            }
        }
    }

    private Scroll StylesOf(string element)
    {
        var page = Page();
        foreach (var style in Content.Current.Styles.Styles.Where(style => style.Element == element))
        {
            Make<Text>(page.Object, ("style", "label"), ("text", style.Name == "" ? "(default)" : style.Name), ("color", "TextSoft"));
            // The six states fill two rows of three, or three rows of two for the elements that
            // get more width.
            var row = Make<Grid>(page.Object, ("columns", element is "Button" or "Toggle" or "Tab" or "Field" ? "3" : "2"), ("gap", "24"));
            // A style without conditions, neither in Whens nor in a shape, would look the same in
            // each state, so it gets one sample only.
            foreach (var state in states)
                if (state == "" || style.Whens.Count > 0 || style.Shapes.Exists(static shape => shape.ContainsKey("when")))
                    Sample(row.Object, style, state);
        }

        return page;
    }

    private static void Sample(SceneObject row, Style style, string state)
    {
        var cell = Make<Box>(row, ("minHeight", "60"));
        // The class is found by the element's name at run time. It must be a Box with a public
        // constructor without parameters, or opening the gallery throws here.
        var box = (Box)Activator.CreateInstance(TemplateLibrary.TypeOf(style.Element))!;
        new SceneObject(style.Name, cell.Object).Add(box);
        box.Write("style", style.Name);
        // Elements with words show the name of their state. Those that have nothing inside get a
        // height of 120, unless the style itself brings a height or a size, which has to show as
        // it is.
        if (style.Element is "Text" or "Button" or "Tab" or "Row")
            box.Write("text", state == "" ? "Sample" : state);
        else if (style.Element is "Box" or "Column" or "Grid" or "Image" or "Scroll" or "List" && !style.Values.ContainsKey("height") && !style.Values.ContainsKey("size"))
            box.Write("height", "120");
        // The conditions after the pattern hold for both elements: an Image or a Box gets this
        // width only if its style gives neither width nor size.
        if (style.Element is "Image" or "Box" && !style.Values.ContainsKey("width") && !style.Values.ContainsKey("size"))
            box.Write("width", "300");
        if (state != "")
            box.SetState(state);
    }

    /// <summary>
    /// Begins at 260, below the rows of tabs at 24 and 140, and reaches down to the lower edge.
    /// </summary>
    private Scroll Page() => Make<Scroll>(Object, ("left", "24"), ("right", "24"), ("top", "260"), ("bottom", "0"), ("maxWidth", "1080"), ("gap", "24"), ("padding", "0 0 80"), ("soft", "30 0"));

    /// <summary>
    /// Makes an object named after the type, adds the element and then writes the words in the
    /// order given, as a template would set them.
    /// </summary>
    private static T Make<T>(SceneObject parent, params (string Word, string Value)[] words)
        where T : Box, new()
    {
        var box = new SceneObject(typeof(T).Name, parent).Add<T>();
        foreach (var (word, value) in words)
            box.Write(word, value);
        return box;
    }
}
