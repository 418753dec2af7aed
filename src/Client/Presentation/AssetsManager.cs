namespace Duskhollow;

/// <summary>Finds pictures, templates and other content by key.</summary>
public sealed class AssetsManager : Component
{
    /// <summary>Makes everything ready that the start needs.</summary>
    public Task InitializeAssetCatalog() => Task.CompletedTask;

    /// <summary>Makes the pictures of a label known.</summary>
    public Task LoadSpriteAssetsWithLabel(string label) => Task.CompletedTask;
}
