namespace Duskhollow;

/// <summary>Reminds the player while the game is closed.</summary>
public sealed class MobileNotificationManager : Component
{
    public void Init()
    {
    }
}
