namespace Duskhollow;

/// <summary>Changes the screen behind a cover.</summary>
public sealed class SceneLoaderAsync : Component
{
    /// <summary>Goes to another screen.</summary>
    /// <param name="sceneName">Its template.</param>
    /// <param name="cbLoaded">When it is there.</param>
    /// <param name="cbInBlack">While nothing can be seen.</param>
    public void LoadScene(string sceneName, Action? cbLoaded = null, Action? cbInBlack = null)
    {
    }

    /// <summary>Shows a screen without covering the old one first.</summary>
    public void LoadNormalScene(string sceneName)
    {
    }
}
