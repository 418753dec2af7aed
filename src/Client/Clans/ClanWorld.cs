namespace Duskhollow;

/// <summary>Knows the player's clan.</summary>
public sealed class ClanWorld : Component
{
    public void Init()
    {
    }
}
