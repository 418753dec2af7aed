namespace Duskhollow;

/// <summary>Finds pictures, templates and other content by key, and lets screens and popups appear and go.</summary>
public sealed partial class AssetsManager : Component
{
    private const string TAG = nameof(AssetsManager);

    /// <summary>Badges that show how many passes were given away.</summary>
    public List<string> LsBattlePassBadgeId { get; } = [];

    /// <summary>Shows where no picture has the wanted name.</summary>
    public string DefaultSpr => "no_image";

    private static Content Content => Content.Current;

    /// <summary>Whether a template can be opened: it is there, and what it names as its class has come to life.</summary>
    public static bool Opens(string key) => Content.Templates.Opens(key);

    /// <summary>The picture of an id, or the one for pictures that don't exist.</summary>
    public string GetIcon(string id) => Content.Sprites.Has(id) ? id : DefaultSpr;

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
}
