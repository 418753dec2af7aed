namespace Duskhollow;

/// <summary>A part of a profile that shows one line of things, and on demand all.</summary>
public abstract class FoldedShowcase : Component
{
    private const int ItemsPerRow = 5;

    [FromTemplate] private Button btnShowAll = null!;
    [FromTemplate] private Button btnHideAll = null!;

    private readonly List<SceneObject> items = [];

    /// <summary>Takes the next thing in.</summary>
    protected void Add(Component item) => items.Add(item.Object);

    /// <summary>Makes room for others.</summary>
    protected void Clear()
    {
        items.ForEach(static item => item.Destroy());
        items.Clear();
    }

    /// <summary>Shows one line. Without anything in it the whole part is away.</summary>
    protected void Fold()
    {
        Object.SetActive(items.Count > 0);
        Show(all: false);
    }

    protected override void OnCreate()
    {
        btnShowAll.Clicked += () => Show(all: true);
        btnHideAll.Clicked += () => Show(all: false);
    }

    private void Show(bool all)
    {
        for (var i = ItemsPerRow; i < items.Count; i++)
            items[i].SetActive(all);
        btnShowAll.Object.SetActive(!all && items.Count > ItemsPerRow);
        btnHideAll.Object.SetActive(all);
    }
}
