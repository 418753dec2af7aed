namespace Duskhollow;

/// <summary>Changes the screen behind a cover.</summary>
public sealed class SceneLoaderAsync : Component;
