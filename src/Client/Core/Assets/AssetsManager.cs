namespace Duskhollow;

/// <summary>Finds pictures, templates and other content by key, and lets screens and popups appear and go.</summary>
public sealed class AssetsManager : Component
{
    private const string TAG = nameof(AssetsManager);
    private const float PopInSeconds = 0.3f;

    /// <summary>Items that have no template of their own: what their ids begin with, the template that shows them, and the parameter that takes the id.</summary>
    private static readonly (string Prefix, string Template, string Parameter)[] dressed =
    [
        ("frame", "HomeFrame", "sprite"),
        ("Emoji", "SeatEmoji", "sprite"),
    ];

    /// <summary>Badges that show how many passes were given away.</summary>
    public List<string> LsBattlePassBadgeId { get; } = [];

    /// <summary>Shows where no picture has the wanted name.</summary>
    public string DefaultSpr => "no_image";

    private static Content Content => Content.Current;

    /// <summary>Whether a template can be opened: it is there, and what it names as its class has come to life.</summary>
    public static bool Opens(string key) => Content.Templates.Opens(key);

    /// <summary>Makes everything ready that the start needs. Whatever goes wrong is logged: the game goes on without it.</summary>
    public async Task InitializeAssetCatalog()
    {
        try
        {
            DataManager.SetString(SaveTag.SavedVersion, DeviceInfo.Version);
            await LoadSpriteAssetsWithLabel("Caching");
        }
        catch (Exception error)
        {
            Log.Error(TAG, error.Message);
        }
    }

    /// <summary>Makes the pictures of a label known. All of them lie on this machine, so there is nothing to wait for.</summary>
    public Task LoadSpriteAssetsWithLabel(string label) => Task.CompletedTask;

    /// <summary>Content that has changed since it was fetched: none, it came with the game.</summary>
    public Task<IReadOnlyList<string>> GetCatalogsHaveUpdate() => Task.FromResult<IReadOnlyList<string>>([]);

    /// <summary>Fetches changed content; false when that failed.</summary>
    public Task<bool> UpdateCatalog(IReadOnlyList<string> catalogs) => Task.FromResult(true);

    /// <summary>The picture of an id, or the one for pictures that don't exist.</summary>
    public string GetIcon(string id) => Content.Sprites.Has(id) ? id : DefaultSpr;

    /// <summary>Makes a template under a parent, above all that is there.</summary>
    /// <param name="callback">Called when it has popped in, or at once without that.</param>
    /// <param name="isAnimationScale">Whether it pops in.</param>
    /// <exception cref="KeyNotFoundException">There is no such template, or nothing would answer in it.</exception>
    public Task<SceneObject> LoadSceneObject(string key, Box parent, Action? callback = null, bool isAnimationScale = true)
    {
        // without its class nothing could ever close it again
        if (Content.Templates.Has(key) && !Opens(key))
        {
            Log.Error(TAG, $"{key} isn't opened: its class is missing");
            return Task.FromException<SceneObject>(new KeyNotFoundException(key));
        }

        if (Instantiate(key, parent.Object) is not { } made)
            return Task.FromException<SceneObject>(new KeyNotFoundException(key));
        var box = made.Box!;
        if (!isAnimationScale)
        {
            callback?.Invoke();
            return Task.FromResult(made);
        }

        // most templates know themselves what of them moves: the dimming behind a dialog shouldn't
        if (!Moves(made))
        {
            box.Scale = new(0.8f, 0.8f);
            box.ScaleTo(1, PopInSeconds).Ease(Ease.OutBack);
        }

        if (callback is not null)
            Tweens.Value(box, 0, 1, PopInSeconds, static _ => { }).Then(callback);
        return Task.FromResult(made);
    }

    /// <summary>Lets something fade out and destroys it.</summary>
    /// <param name="callback">Called in between.</param>
    public void UnloadSceneObject(SceneObject thing, Action? callback = null, float fadeSeconds = 0.2f, float delaySeconds = 0)
    {
        if (!thing.Exists())
            return;
        // a second tap on a button that fades would do everything twice
        thing.Box!.BlocksPointer = false;
        thing.Box.FadeTo(0, fadeSeconds).After(delaySeconds).Then(() =>
        {
            callback?.Invoke();
            thing.DestroyNow();
        });
    }

    /// <summary>Makes the look of an item under a parent: a frame, a tag, a badge, a part of a figure. Null when there is none of that key, so that the caller falls back.</summary>
    public Task<SceneObject?> LoadSkinPrefab(string key, SceneObject parent, bool isAddressable) => Task.FromResult(Instantiate(key, parent));

    /// <summary>A text file that came with the game; empty when it isn't there.</summary>
    public string LoadTextFileFromResources(string path)
    {
        // names of files are the game's own, but nothing may lead out of the folder
        var folder = Path.GetFullPath(Path.Combine(Content.Folder, "data"));
        var file = Path.GetFullPath(Path.Combine(folder, path));
        if (file.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file))
            return File.ReadAllText(file);
        Log.Error(TAG, $"LoadTextFileFromResources: textFile={path} load failed");
        return "";
    }

    // ids come from other players, too: they are looked up, never used as a path
    private static SceneObject? Instantiate(string key, SceneObject parent)
    {
        if (Content.Templates.Make(key, parent) is { } made)
            return made;
        if (MakeEffect(key, parent) is { } effect)
            return effect;
        var id = key[(key.LastIndexOf('/') + 1)..];
        if (!Content.Sprites.Has(id))
        {
            Log.Error(TAG, $"Instantiate failed. Error: there is no {key}");
            return null;
        }

        foreach (var (prefix, template, parameter) in dressed)
            if (id.StartsWith(prefix, StringComparison.OrdinalIgnoreCase))
                return Content.Templates.Make(template, parent, (parameter, id));
        var image = new SceneObject(id, parent).Add<Image>();
        image.Sprite = id;
        image.Touch = false;
        image.Write("inset", "0");
        if (Content.Sprites.Has(id + "_bot"))
            image.Object.Add(new LoadItemSkinHatBot { Piece = id + "_bot" });
        return image.Object;
    }

    // effects need no template each; of thrown gifts, only the picture differs
    private static SceneObject? MakeEffect(string key, SceneObject parent)
    {
        const string Thrown = "throw_", Gift = "throw_gift";
        var effect = key.StartsWith(Gift, StringComparison.Ordinal) ? Gift : key;
        if (!Content.Effects.Has(effect))
            return null;
        var made = Content.Templates.Make(key.StartsWith(Thrown, StringComparison.Ordinal) ? "PlayThing" : "PlayEffect", parent, ("effect", effect));
        if (effect == Gift)
            foreach (var half in made!.FindAll<Effect>(inactive: true))
                half.Fill("item", key[Thrown.Length..]);
        return made;
    }

    private static bool Moves(SceneObject thing) =>
        thing.Box is Effect or { Open: not null } || thing.Children.Any(child => child.ActiveSelf && (child.Box is { Open: not null } || child.Children.Any(static inner => inner is { ActiveSelf: true, Box.Open: not null })));
}
