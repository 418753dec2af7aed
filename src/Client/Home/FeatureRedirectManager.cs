namespace Duskhollow;

/// <summary>Brings the player to the view that a link names.</summary>
public sealed class FeatureRedirectManager : Component
{
    public void Init(GameManager gameManager)
    {
    }
}
