namespace Duskhollow;

/// <summary>Would shake a phone.</summary>
public sealed class VibrationManager : Component
{
    public void VibrateWithKey(string key)
    {
    }
}
