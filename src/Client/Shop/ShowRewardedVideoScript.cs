namespace Duskhollow;

/// <summary>Shows adverts that the player is paid for.</summary>
public sealed class ShowRewardedVideoScript : Component
{
    public void Init()
    {
    }
}
