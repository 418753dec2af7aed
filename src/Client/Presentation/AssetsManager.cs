namespace Duskhollow;

/// <summary>Finds pictures, templates and other content by key.</summary>
public sealed class AssetsManager : Component
{
    /// <summary>Badges that show how many passes were given away.</summary>
    public List<string> LsBattlePassBadgeId { get; } = [];

    /// <summary>Makes everything ready that the start needs.</summary>
    public Task InitializeAssetCatalog() => Task.CompletedTask;

    /// <summary>Makes the pictures of a label known.</summary>
    public Task LoadSpriteAssetsWithLabel(string label) => Task.CompletedTask;

    /// <summary>The picture of an id.</summary>
    public string GetIcon(string id) => id;

    /// <summary>Makes a template under a parent; null when there is none of that key.</summary>
    public Task<SceneObject?> LoadSkinPrefab(string id, SceneObject parent, bool isAddressable) => Task.FromResult(Content.Current.Templates.Make(id, parent));
}
