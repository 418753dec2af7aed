namespace Duskhollow;

/// <summary>Fetches the pictures of players.</summary>
public sealed class ManagerAvatar : Component
{
    public void Init(AssetsManager assetsManager, DataAdmin dataAdmin)
    {
    }
}
