namespace Duskhollow;

/// <summary>Knows the font of each script.</summary>
public sealed class ChangeFontThailand : Component
{
    public void Init()
    {
    }
}
