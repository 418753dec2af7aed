namespace Duskhollow;

/// <summary>Haptic feedback: shakes the device in the player's hand.</summary>
public interface IVibration
{
    /// <param name="milliseconds">Null takes the device's usual time.</param>
    void Vibrate(int? milliseconds);
}

/// <summary>A desktop doesn't shake.</summary>
public sealed class NoVibration : IVibration
{
    public void Vibrate(int? milliseconds)
    {
    }
}
