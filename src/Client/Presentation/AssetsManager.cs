namespace Duskhollow;

/// <summary>Finds pictures, templates and other content by key.</summary>
public sealed class AssetsManager : Component;
