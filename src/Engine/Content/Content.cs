namespace Duskhollow.Engine;

/// <summary>Everything that a player sees, hears and reads, loaded from one folder.</summary>
public sealed class Content
{
    private static Content? current;

    private Lazy<EffectSheet> effects;

    private Content(string folder, string? drawn = null)
    {
        Folder = folder;
        Sprites = new SpriteIndex(Path.Combine(folder, "art"));
        Art = new Art(Sprites, drawn ?? ArtFolder.Usual);
        Texts = new TextTable(Path.Combine(folder, "texts"));
        Texts.Changed += static () =>
        {
            if (Game.Exists)
                Game.Current.Root.Box!.Restyle();
        };
        Styles = StyleSheet.Load(Path.Combine(folder, "styles.xml"), Mistakes);
        effects = ReadEffects(Path.Combine(folder, "effects.json"));
        Templates = new TemplateLibrary(this, Path.Combine(folder, "templates"));
    }

    /// <summary>The content in use; before any is loaded, there is just none of anything.</summary>
    public static Content Current => current ??= new Content(Path.Combine(AppContext.BaseDirectory, "no-content"));

    public string Folder { get; }

    /// <summary>Everything wrong that was found in the files so far.</summary>
    public Mistakes Mistakes { get; } = new();

    public StyleSheet Styles { get; private set; }

    public TemplateLibrary Templates { get; private set; }

    /// <summary>The effects, read when the first one is needed.</summary>
    public EffectSheet Effects => effects.Value;

    public SpriteIndex Sprites { get; }

    /// <summary>The components that templates may name.</summary>
    public ComponentTypes Components { get; } = new();

    public TextTable Texts { get; }

    /// <summary>Draws the pictures.</summary>
    public Art Art { get; }

    /// <summary>Loads a folder and makes it the one in use.</summary>
    /// <param name="drawn">Where drawn pictures are kept; usually with the player's own data.</param>
    public static Content Load(string folder, string? drawn = null)
    {
        // other pictures and words may stand in the same texts
        Typesetter.Forget();
        return current = new Content(folder, drawn);
    }

    /// <summary>Reads on another thread what the first screens will ask for, while the program has other things to do.</summary>
    public void ReadAhead() => ThreadPool.UnsafeQueueUserWorkItem(static effects => _ = effects.Value, effects, preferLocal: false);

    /// <summary>Reads a file again that has changed, and shows it everywhere.</summary>
    public void Reload(string file)
    {
        var name = Path.GetFileName(file);
        Mistakes.Forget(name);
        if (name == "styles.xml")
            Styles = StyleSheet.Load(file, Mistakes);
        else if (name == "effects.json")
            effects = ReadEffects(file);
        else if (file.EndsWith(".xml", StringComparison.Ordinal))
            Templates.Reload(file);
        else if (file.EndsWith(".svg", StringComparison.Ordinal))
        {
            Sprites.Reload(file);
            Typesetter.Forget();
        }
        else if (file.EndsWith(".tsv", StringComparison.Ordinal))
            Texts.Use(Texts.Language);
        else
            return;
        Game.Current.Root.Box!.Restyle();
    }

    private Lazy<EffectSheet> ReadEffects(string file) => new(() => EffectSheet.Load(file, Sprites, Mistakes));
}
